/*
 * Puts one figure of a marching army on the map and turns, fades and fights with it. InitEntity
 * dresses the pooled object for the march and remembers its sorting, which Destroy puts back
 * before the base class ends the entity. Turning runs through Rotate, which stores direction and
 * state in the animation component and then has it play the matching clip. SetPosition and Attack
 * take places local to the troop's object.
 */
#include "map/marches/ArmyEntity.h"

#include "fsm/AIUtil.h"
#include "fsm/MoveBase.h"
#include "util/ComUtil.h"

namespace KorvGame::Map {

// ---- the clips ----

ArmyAnimationComponent::ArmyAnimationComponent(ArmyEntity* owner) : EntityOwner(owner) {
  HOTFIX_CONSTRUCTED(this, owner);
}

void ArmyAnimationComponent::Init() {
  HOTFIX(this);
  if (!EntityOwner || !EntityOwner->EntityObj) return;
  MAnimator = EntityOwner->EntityObj->Get<ModelAnimator>();
  if (!MAnimator) return;
  _npcAniMono = NpcAniMonoBinding::Get(MAnimator->Object());
  _npcAniMono->AddBinding(this);
}

void ArmyAnimationComponent::Refresh() {
  HOTFIX(this);
  PlayAnimatorByDir();
}

void ArmyAnimationComponent::StartAnimator(Vec2 dir, MarchState state) {
  HOTFIX(this, dir, state);
  SetDir(dir).SetState(state);
}

ArmyAnimationComponent& ArmyAnimationComponent::SetDir(Vec2 dir) {
  HOTFIX(this, dir);
  TileDir = dir;
  return *this;
}

ArmyAnimationComponent& ArmyAnimationComponent::SetState(MarchState state) {
  HOTFIX(this, state);
  _state = state;
  return *this;
}

// Setting direction or state plays nothing by itself; this turns the stored pair into a clip name.
// An empty name leaves the animator as it is.
void ArmyAnimationComponent::PlayAnimatorByDir() {
  HOTFIX(this);
  if (!MAnimator) return;
  _animationName = AIUtil::GetAnimatorName(TileDir, int(_state));
  if (!_animationName.empty()) MAnimator->Play(_animationName);
}

void ArmyAnimationComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  if (_npcAniMono) _npcAniMono->End();
  // With isDestroyData false the owner and the animator are kept, and only the binding ends.
  if (!isDestroyData) return;
  EntityOwner = nullptr;
  MAnimator = nullptr;
}

// ---- the figure ----

ArmyEntity::ArmyEntity(MarchRootEntity* root, ArmyData data)
    : rootEntity(root), armydata(std::move(data)), missileSystem(MissileSystem::Of(armydata.ArmyMissile)) {
  HOTFIX_CONSTRUCTED(this, root);
}

void ArmyEntity::Create(MarchRootVOPtr vo, LoadComplete loadComplete) {
  HOTFIX(this, vo, loadComplete);
  Entity::Create(std::move(vo), /*isUsePool=*/true, std::move(loadComplete));
}

std::string ArmyEntity::GetResPath() {
  HOTFIX(this);
  return armydata.PrefabPath;
}

// Looks the picture up anew on each call. It gives null while no object is loaded, so callers test
// the result.
ScenePicture* ArmyEntity::Picture() const {
  HOTFIX(this);
  return EntityObj ? EntityObj->GetBelow<ScenePicture>(/*inactiveToo=*/true) : nullptr;
}

void ArmyEntity::InitEntity() {
  HOTFIX(this);
  ComUtil::AttachIdentity(rootEntity->Holder(), EntityObj.Get());
  EntityObj->SetLocalScale({armydata.UnitLocalScale, armydata.UnitLocalScale, 1});
  EntityObj->SetName(std::to_string(EntityVO()->ServerID()));
  animControl = AddComponent<ArmyAnimationComponent>(std::make_unique<ArmyAnimationComponent>(this));
  for (MoveBase* walker : EntityObj->GetAllBelow<MoveBase>()) walker->SetEnabled(false);
  if (ScenePicture* picture = Picture()) {
    // Must be read before the next two lines overwrite it, since Destroy puts this pair back.
    sortingBefore_ = {picture->SortingLayerName(), picture->SortingOrder()};
    picture->SetSortingLayer("Effect");
    picture->SetSortingOrder(0);
    // A figure can finish loading after its march was hidden; it then starts clear and waits for
    // Show.
    picture->SetAlpha(rootEntity->IsHidden ? 0 : 1);
  }
}

void ArmyEntity::StartEntity() {
  HOTFIX(this);
  InitAnimator();
}

void ArmyEntity::UpdateEntity(MarchRootVOPtr vo) {
  HOTFIX(this, vo);
  NpcEntity::UpdateEntity(std::move(vo));
  // The new record may point another way, so the walking clip is chosen again.
  InitAnimator();
}

void ArmyEntity::InitAnimator() {
  HOTFIX(this);
  if (rootEntity && rootEntity->EntityVO()) Rotate(rootEntity->EntityVO()->WorldDir, MarchState::Move);
}

void ArmyEntity::SetPosition(Vec2 place) {
  HOTFIX(this, place);
  if (EntityObj) EntityObj->SetLocalPosition(place);
}

void ArmyEntity::Rotate(Vec2 dir, MarchState state) {
  HOTFIX(this, dir, state);
  if (!animControl) return;
  animControl->StartAnimator(dir, state);
  animControl->PlayAnimatorByDir();
}

void ArmyEntity::Hide() {
  HOTFIX(this);
  if (ScenePicture* picture = Picture()) picture->SetAlpha(0);
}

void ArmyEntity::Show() {
  HOTFIX(this);
  // A running fade would go on changing the alpha set below, so it is switched off first.
  if (faderTweener) faderTweener->SetEnabled(false);
  if (ScenePicture* picture = Picture()) picture->SetAlpha(1);
}

void ArmyEntity::FadeIn(float delay) {
  HOTFIX(this, delay);
  Fade(0, 1, delay);
}

void ArmyEntity::FadeOut(float delay) {
  HOTFIX(this, delay);
  Fade(1, 0, delay);
}

void ArmyEntity::Fade(float from, float to, float delay) {
  HOTFIX(this, from, to, delay);
  if (!Picture()) return;
  faderTweener = AlphaTween::Make(Picture()->Object(), from, to, 0.2f);
  faderTweener->delay = delay;
  faderTweener->SetEnabled(true);
}

void ArmyEntity::Attack(Vec2 deltaPos, float radius) {
  HOTFIX(this, deltaPos, radius);
  if (!animControl || !EntityObj) return;
  // deltaPos is local to the troop, so it is compared with the local position: going from (0.225,
  // 0) to (0.725, 0), the figure faces (0.5, 0).
  Rotate(deltaPos - Vec2(EntityObj->LocalPosition()), MarchState::Move);
  const auto strike = [this] {
    // The target is kept in world units, so the aim on arrival starts from the world position.
    if (EntityObj) Rotate(EntityVO()->WorldTargetPos - Vec2(EntityObj->Position()), MarchState::Action);
  };
  PositionTween::Begin(EntityObj.Get(), deltaPos, 0.5f)->onFinished.Add({this, strike});
}

// The figure stays in its cell and faces along the march. Without a missile system it still plays
// the striking clip but shoots nothing.
void ArmyEntity::MissileAttack() {
  HOTFIX(this);
  Rotate(EntityVO()->WorldDir, MarchState::Action);
  if (!missileSystem || !EntityObj) return;
  missileSystem->Shoot(EntityObj->Position(), EntityVO()->WorldTargetPos, 0.2f);
  TimeDataMgr::Instance()->DelayedExecute(MarchConfig::ActionTime, {missileSystem.get(), &MissileSystem::Clear});
}

// Whoever takes the figure from the pool next must find it whole and at rest.
void ArmyEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The steps from here to the sorting work on what the figure still holds, so they come before
  // the base class's Destroy.
  if (missileSystem) missileSystem->Clear();
  PositionTween::Stop(EntityObj.Get());
  Show();
  if (ScenePicture* picture = Picture()) {
    picture->SetSortingLayer(sortingBefore_.first);
    picture->SetSortingOrder(sortingBefore_.second);
  }
  NpcEntity::Destroy(isDestroyData);
  // From here on Rotate and Attack return at once, until InitEntity adds a new component.
  animControl = nullptr;
}

}  // namespace KorvGame::Map
