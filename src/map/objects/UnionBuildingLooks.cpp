/*
 * Shows how an alliance building stands, once as text on a plate over it and once through its
 * model and a work effect. The plate component loads its piece with a callback, remembers the last
 * state it was given and writes it when the texts are found. The effect components share a base
 * with a single effect slot. Their Init must run before UpdateState, because it looks up the nodes
 * and animators that UpdateState switches. Castles and super mines follow MapUnionBuildingState,
 * magic mines MapUnionBuildingGlobalState.
 */
#include "map/objects/UnionBuildingLooks.h"

#include "assets/EffectMgr.h"
#include "config/WorldTables.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapPaths.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"

namespace KorvGame::Map {

// ---- in words ----

void UnionBuildingHUDComponent::Init() {
  HOTFIX(this);
  // Without a hud node no plate is loaded; the update methods then store the state and write
  // nothing.
  if (EntityOwner) hud = EntityOwner->Node("hud");
  if (hud) LoadHUD();
}

void UnionBuildingHUDComponent::Refresh() {
  HOTFIX(this);
  UpdateHUDName();
}

void UnionBuildingHUDComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  ReleaseHUD();
  MapComponent::Destroy(isDestroyData);
}

void UnionBuildingHUDComponent::LoadHUD() {
  HOTFIX(this);
  ReleaseHUD();
  hudObj.Load(MapHUDPath::UnionBuildingHUD, hud.Get(), {this, &UnionBuildingHUDComponent::LoadHUDResComplete});
}

void UnionBuildingHUDComponent::ReleaseHUD() {
  HOTFIX(this);
  hudObj.Release();
  // The texts belong to the plate, so they are dropped with it. Until the next load finds them
  // again, updates skip writing, while buildState and buildGlobalState keep their values for that
  // load.
  nameTextMesh = stateTextMesh = nullptr;
}

SceneText* UnionBuildingHUDComponent::FindLine(const char* name) const {
  HOTFIX(this, name);
  SceneText* line = hudObj.Text(name);
  // A second lookup tells the two causes apart: a node that exists but holds no text logs
  // "TextMesh", a missing node logs "Text Transform".
  if (!line)
    Debuger::LogError("UnionBuildingHUD Not Find {0} {1}", name, hudObj.Find(name) ? "TextMesh" : "Text Transform");
  return line;
}

void UnionBuildingHUDComponent::LoadHUDResComplete() {
  HOTFIX(this);
  if (!VO() || !(nameTextMesh = FindLine("Name")) || !(stateTextMesh = FindLine("State"))) return;
  UpdateHUDName();
  // Mines and other buildings report through different enums, so the kind of building decides
  // which remembered state is written. Passing the field to its own setter stores the same value
  // again and fills the text.
  MapDataUtil::IsUnionMine(VO()->WorldProp->child()) ? UpdateMaginMineState(buildGlobalState)
                                                     : UpdateHUDState(buildState);
}

void UnionBuildingHUDComponent::UpdateHUDName() {
  HOTFIX(this);
  const auto vo = VO();
  if (!nameTextMesh || !vo || !vo->PlayerInfo) return;
  const PB::Proto::BitPlayer& owner = *vo->PlayerInfo;
  // An alliance with an empty name goes by its id: id 42 reads "(42)" beside the building's name.
  const std::string alliance = owner.union_name().empty() ? std::to_string(owner.union_id()) : owner.union_name();
  nameTextMesh->SetText(LocalizationMgr::ConcatLanguageText(Format("({0})", EscapeMarkup(alliance)),
                                                            UIUtil::XLAT(vo->WorldProp->name())));
}

void UnionBuildingHUDComponent::UpdateHUDState(MapUnionBuildingState state) {
  HOTFIX(this, state);
  // Stored before the text is tested, so that LoadHUDResComplete can still write a state that came
  // early.
  buildState = state;
  if (stateTextMesh) stateTextMesh->SetText(Format("({0})", MapDataUtil::GetUnionBuildingStateStr(state)));
}

void UnionBuildingHUDComponent::UpdateMaginMineState(MapUnionBuildingGlobalState state) {
  HOTFIX(this, state);
  buildGlobalState = state;
  if (stateTextMesh) stateTextMesh->SetText(Format("({0})", MapDataUtil::GetUnionBuildingGlobalStateStr(state)));
}

// ---- work going on ----

void BuildEffectComponent::Init() {
  HOTFIX(this);
  buildeffect = EntityOwner->Node("buildeffect");
}
void BuildEffectComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  ReleaseEffect();
  MapComponent::Destroy(isDestroyData);
}
void BuildEffectComponent::ReleaseEffect() {
  HOTFIX(this);
  // The loaders below all fill this one slot, so a caller can end the effect without knowing which
  // one is running.
  effect_.Release();
}
void BuildEffectComponent::LoadUnFinishedEffect() {
  HOTFIX(this);
  effect_.Load(EffectName::BuildUnFinished, buildeffect.Get());
}
void BuildEffectComponent::LoadBuildingEffect() {
  HOTFIX(this);
  effect_.Load(EffectName::BuildWorking, buildeffect.Get());
}
void BuildEffectComponent::LoadUnderDismantlingEffect() {
  HOTFIX(this);
  effect_.Load(EffectName::DismantlingWorking, buildeffect.Get());
}

// ---- castles and towers ----

void UnionBuildingEffectComponent::Init() {
  HOTFIX(this);
  BuildEffectComponent::Init();
  normal = EntityOwner->Node("normal");
  damaged = EntityOwner->Node("damaged");
}

// The state picks the effect first, then the model. Repairing and UnderBuilding share the building
// effect, but Repairing shows the damaged model and UnderBuilding the normal one.
void UnionBuildingEffectComponent::UpdateState(MapUnionBuildingState state) {
  HOTFIX(this, state);
  using enum MapUnionBuildingState;
  switch (state) {
    case UnFinished:
      LoadUnFinishedEffect();
      break;
    case UnderBuilding:
    case Repairing:
      LoadBuildingEffect();
      break;
    case Dismantling:
      LoadUnderDismantlingEffect();
      break;
    case Finished:
    case Garrison:
    case Damaged:
      ReleaseEffect();
      break;
    default:
      // A state not listed above leaves both effect and model as they were.
      return;
  }
  const bool isBroken = state == Dismantling || state == Damaged || state == Repairing;
  SetShown(normal.Get(), !isBroken);
  SetShown(damaged.Get(), isBroken);
}

// ---- super mines ----

void UnionSuperMineEffectComponent::Init() {
  HOTFIX(this);
  BuildEffectComponent::Init();
  // Inactive animators are collected too, or those switched off at this moment would be missed by
  // later starts and stops.
  if (const SceneObject* moving = EntityOwner->Node("Animator"))
    for (ModelAnimator* animator : moving->GetAllBelow<ModelAnimator>(/*inactiveToo=*/true))
      animators.push_back(animator);
}

// Damaged ends the effect but leaves the animators as they are. Dismantling and Repairing match no
// branch and change nothing.
void UnionSuperMineEffectComponent::UpdateState(MapUnionBuildingState state) {
  HOTFIX(this, state);
  using enum MapUnionBuildingState;
  if (state == UnFinished || state == UnderBuilding) {
    StopAnimators();
    return state == UnFinished ? LoadUnFinishedEffect() : LoadBuildingEffect();
  }
  if (state == Finished || state == Garrison) StartAnimators();
  if (state == Finished || state == Garrison || state == Damaged) ReleaseEffect();
}

void UnionSuperMineEffectComponent::StartAnimators() {
  HOTFIX(this);
  for (const auto& animator : animators)
    if (animator) animator->SetEnabled(true);
}
void UnionSuperMineEffectComponent::StopAnimators() {
  HOTFIX(this);
  for (const auto& animator : animators)
    if (animator) animator->SetEnabled(false);
}

// ---- magic mines ----

void MagicMineEffectComponent::Init() {
  HOTFIX(this);
  BuildEffectComponent::Init();
  active = EntityOwner->Node("Active");
  inactive = EntityOwner->Node("InActive");
  unfinished = EntityOwner->Node("Unfinished");
  finish = EntityOwner->Node("finish");
  prepare = EntityOwner->Node("prepare");
  if (const SceneObject* text = EntityOwner->Node("prepare/Text")) PrepTxtMesh = text->Get<SceneText>();
}

void MagicMineEffectComponent::UpdateState(MapUnionBuildingGlobalState state) {
  HOTFIX(this, state);
  using enum MapUnionBuildingGlobalState;
  // Runs before the state is tested, so even a state without a look of its own ends the old
  // effect, while the nodes stay as they were.
  ReleaseEffect();
  // Prepare still shows the unfinished model. On the step from Prepare to Actived, unfinished goes
  // off and active comes on, while the prepare node with its text stays shown.
  const bool isBare = state == UnFinished || state == UnderBuilding || state == Prepare;
  if (!isBare && state != Finished && state != DeActived && state != Actived) return;
  SetShown(unfinished.Get(), isBare);
  SetShown(inactive.Get(), state == DeActived);
  SetShown(active.Get(), state == Actived);
  SetShown(finish.Get(), state == Finished);
  SetShown(prepare.Get(), state == Actived || state == Prepare);
  if (state == UnFinished) LoadUnFinishedEffect();
  if (state == UnderBuilding) LoadUnderBuildingEffect();
}

void MagicMineEffectComponent::LoadUnderBuildingEffect() {
  HOTFIX(this);
  LoadBuildingEffect();
}

void MagicMineEffectComponent::SetPrepUpdTxt(int RemainTime) {
  HOTFIX(this, RemainTime);
  if (PrepTxtMesh) PrepTxtMesh->SetText(DataUtil::SecondsFormat(RemainTime, /*isShowDay=*/true));
}

}  // namespace KorvGame::Map
