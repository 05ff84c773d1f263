/*
 * Loads the pieces that hang on a castle's or field's model and fills them from the entity's
 * record. Init finds the model's nodes before the loads that need them, and each load but the
 * flag's has a callback that fills the piece on arrival. Refresh calls the same update methods
 * directly, so they must bear being run while their piece is still absent. A field's gathering
 * mark is set through ChangeResFieldOccupyStateHUD, which keeps the state for a mark still
 * loading.
 */
#include "map/objects/MapBuildingHUDComponent.h"

#include "assets/EffectMgr.h"
#include "config/WorldTables.h"
#include "core/GlobalEventMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "model/map/MapSpyMgr.h"
#include "state/UserDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame::Map {

// False without a record, so code behind a true answer may count on VO().
bool MapBuildingHUDComponent::Is(MapEntityType kind) const {
  HOTFIX(this, kind);
  const auto vo = VO();
  return vo && vo->WorldProp->type() == int(kind);
}

void MapBuildingHUDComponent::Init() {
  HOTFIX(this);
  if (!EntityOwner) return;
  transHUDInfo = EntityOwner->Node("hudInfo");
  transHUDLevel = EntityOwner->Node("hudLevel");
  if (Is(MapEntityType::Castle)) InitCastle();
  if (Is(MapEntityType::ResourceField)) InitField();
}

void MapBuildingHUDComponent::Refresh() {
  HOTFIX(this);
  if (Is(MapEntityType::Castle)) {
    UpdateCastleInfoHUD();
    UpdateCastleLevelHUD();
    LoadShieldAndFire();
  } else if (Is(MapEntityType::ResourceField)) {
    UpdateResFieldLevelHUD();
    ChangeResFieldOccupyStateHUD(ResFieldState::IdleState);  // until the field has chosen its state
  }
}

void MapBuildingHUDComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  GlobalEventMgr::Instance()->RemoveListener(MapNotifyPublic::MessageOnReconInfoChange,
                                             {this, &MapBuildingHUDComponent::OnReconInfoChange});
  UserDataMgr::Instance()->OnUnionIdChanged.Remove({this, &MapBuildingHUDComponent::OnUnionChanged});
  // Goes before the release, while the mark's object can still be switched; it also puts
  // fieldState_ back to idle, so that a mark loaded later does not start with the old holder.
  ChangeResFieldOccupyStateHUD(ResFieldState::IdleState);
  for (MapPiece* piece : {&flag_, &hudObjInfo, &hudObjLevel, &hudResOccupyState, &shieldObj, &fireEffect})
    piece->Release();
  MapComponent::Destroy(isDestroyData);
}

// Castle and field share hudObjLevel, but their pieces name the text differently, hence the path
// as argument. Nothing is written while the text or the record is absent.
void MapBuildingHUDComponent::ShowLevel(const char* label) {
  HOTFIX(this, label);
  const auto vo = VO();
  if (SceneText* text = hudObjLevel.Text(label); text && vo) text->SetText(std::to_string(vo->WorldProp->lv()));
}

// ---- castles ----

void MapBuildingHUDComponent::InitCastle() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->AddListener(MapNotifyPublic::MessageOnReconInfoChange,
                                          {this, &MapBuildingHUDComponent::OnReconInfoChange});
  UserDataMgr::Instance()->OnUnionIdChanged.Add({this, &MapBuildingHUDComponent::OnUnionChanged});
  transShield = EntityOwner->Node("shield");
  transFire = EntityOwner->Node("fire");
  // The model may last have served a placement, which hides these.
  for (const auto& anchor : {transHUDInfo, transHUDLevel, transShield}) SetShown(anchor.Get(), true);
  hudObjInfo.Load(MapHUDPath::CastleInfoHUD, transHUDInfo.Get(), {this, &MapBuildingHUDComponent::UpdateCastleInfoHUD});
  hudObjLevel.Load(MapHUDPath::CastleLevelHUD, transHUDLevel.Get(),
                   {this, &MapBuildingHUDComponent::UpdateCastleLevelHUD});
  LoadShieldAndFire();
}

// Needs a record, as VO() is not tested here; both callers come by way of Is(), which is false
// without one. Releasing first removes a shield or fire that has ended.
void MapBuildingHUDComponent::LoadShieldAndFire() {
  HOTFIX(this);
  shieldObj.Release();
  fireEffect.Release();
  if (VO()->IsProtected())
    shieldObj.Load(MapEntityPath::ShieldBlue, transShield.Get(), {this, &MapBuildingHUDComponent::UpdateShield});
  if (VO()->IsBurning())
    fireEffect.Load(EffectName::BattleFire, transFire.Get(), {this, &MapBuildingHUDComponent::UpdateFire});
}

void MapBuildingHUDComponent::UpdateShield() {
  HOTFIX(this);
  if (const auto castle = VO()) SetShown(shieldObj.Object(), castle->IsProtected());
}

void MapBuildingHUDComponent::UpdateFire() {
  HOTFIX(this);
  const auto castle = VO();
  if (!castle || !fireEffect.Object()) return;
  // InitCastle leaves this node out of those it shows, so it is switched on here. When the fire
  // ends, only the effect below it is hidden.
  if (castle->IsBurning()) SetShown(transFire.Get(), true);
  SetShown(fireEffect.Object(), castle->IsBurning());
}

void MapBuildingHUDComponent::UpdateCastleLevelHUD() {
  HOTFIX(this);
  ShowLevel("CastleLevelBg/TextLevel");
}

void MapBuildingHUDComponent::UpdateCastleInfoHUD() {
  HOTFIX(this);
  constexpr int kLongest = 18;
  constexpr float kPlateHeight = 0.24f;
  const auto castle = VO();
  if (!castle || !hudObjInfo.Object()) return;
  if (!castle->PlayerInfo) return Debuger::LogError("The castle's player information is missing");
  const std::string owner = castle->IsSelf() ? UIUtil::XLAT("MyCity") : castle->PlayerInfo->name();
  const std::string whole = GameExtensions::CombineAllianceName(owner, castle->PlayerInfo->union_name());
  // Another player's combined name with a length of 17 stays as it is, while one of 18 goes to the
  // cut and gets the dots.
  const bool fits = castle->IsSelf() || StrUtil::GetRealLength(whole) < kLongest;  // the game's own word stays whole
  const std::string name = fits ? whole : StrUtil::SubByBytesLength(whole, kLongest) + "...";
  SceneText* label = hudObjInfo.Text("PlayerName");
  if (!label)
    return Debuger::LogError("MapBuildingHUDComponent ID {0} Not Find Text->Renderer Transform", castle->ServerID());
  // Escaped after the cut, because the added characters would otherwise count towards the limit
  // and might be split by it.
  label->SetText(EscapeMarkup(name));
  label->SetColor(castle->IsSelf()    ? ConstColor::HUDLightBlue
                  : castle->IsUnion() ? ConstColor::HUDLightGreen
                                      : Color());

  // Measured after SetText, so it is the new name's width. A name 1.5 wide gets a plate of 1.74 by
  // 0.24.
  const float width = label->Width();
  if (const SceneObject* plate = hudObjInfo.Find("bg"); plate && plate->Get<ScenePicture>())
    plate->Get<ScenePicture>()->SetSize({width + kPlateHeight, kPlateHeight});
  UpdateFlagAndSpyMark(*castle, width);
}

// The flag stands left of the name, and the mark as far to its right.
void MapBuildingHUDComponent::UpdateFlagAndSpyMark(const MapBuildingEntityVO& castle, float nameWidth) {
  HOTFIX(this, castle, nameWidth);
  const auto moveTo = [](SceneObject* node, float x) {
    node->SetLocalPosition({x, node->LocalPosition().y, node->LocalPosition().z});
  };
  SceneObject* hudFlag = hudObjInfo.Find("Flag");
  if (!hudFlag) return;
  // Half the name and a gap of 0.2: for a width of 1.5 the flag goes to -0.95 and the mark to
  // 0.95. Both count on the name being centred on zero.
  const float left = -0.5f * nameWidth - 0.2f;
  moveTo(hudFlag, left);
  // The old flag goes even if no new one follows, as with an alliance icon of 0. Icon 3 loads the
  // piece whose name ends in TY_QiZhi03.
  flag_.Release();
  if (const int icon = castle.PlayerInfo->union_icon(); icon > 0)
    flag_.Load(Format("{0}TY_QiZhi0{1}", MapHUDPath::UnionFlag, icon), hudFlag);
  if (SceneObject* spyMarkObj = hudObjInfo.Find("SpyMark")) {
    moveTo(spyMarkObj, -left);
    spyMarkObj->SetActive(MapSpyMgr::Instance()->HasEffectiveInfo(castle.ServerID()));
  }
}

void MapBuildingHUDComponent::OnReconInfoChange(int entityID, bool hasInfo) {
  HOTFIX(this, entityID, hasInfo);
  if (const auto castle = VO(); castle && castle->ServerID() == entityID) SetShown(hudObjInfo.Find("SpyMark"), hasInfo);
}

// Allies' names have their own colour.
void MapBuildingHUDComponent::OnUnionChanged(int unionId) {
  HOTFIX(this, unionId);
  UpdateCastleInfoHUD();
}

// ---- fields ----

void MapBuildingHUDComponent::InitField() {
  HOTFIX(this);
  transHUDResOccupyState = EntityOwner->Node("hudOccupyState");
  if (!transHUDResOccupyState) return Debuger::LogError("hudOccupyState is not found");
  hudObjLevel.Load(MapHUDPath::ResFieldLevelHUD, transHUDLevel.Get(),
                   {this, &MapBuildingHUDComponent::UpdateResFieldLevelHUD});
  // The lambda reads fieldState_ when the mark arrives, so it shows the latest state and not the
  // one at the time of loading.
  hudResOccupyState.Load(MapHUDPath::ResFieldOccupyStateHUD, transHUDResOccupyState.Get(),
                         {this, [this] { ChangeResFieldOccupyStateHUD(fieldState_); }});
}

void MapBuildingHUDComponent::UpdateResFieldLevelHUD() {
  HOTFIX(this);
  ShowLevel("ResFieldLevelBg/TextLevel");
}

void MapBuildingHUDComponent::ChangeResFieldOccupyStateHUD(ResFieldState state) {
  HOTFIX(this, state);
  // The bounds are the enum's first and last values, so a state added after FriendCollecting needs
  // a new upper bound. A value outside leaves mark and fieldState_ as they were.
  if (state < ResFieldState::IdleState || state > ResFieldState::FriendCollecting) return;
  fieldState_ = state;
  if (!hudResOccupyState.Object()) return;
  SceneObject* own = hudResOccupyState.Find("SelfResFieldOccupyed");
  SceneObject* enemy = hudResOccupyState.Find("EnemyResFieldOccupyed");
  SceneObject* ally = hudResOccupyState.Find("FriendResFieldOccupyed");
  if (!own) return Debuger::LogError("selfOccupy is not found");
  if (!enemy || !ally) return Debuger::LogError("enemyOccupy is not found");
  // At most one is shown, and IdleState matches none, so it hides all three.
  own->SetActive(state == ResFieldState::SelfCollecting);
  enemy->SetActive(state == ResFieldState::EnemyCollecting);
  ally->SetActive(state == ResFieldState::FriendCollecting);
}

}  // namespace KorvGame::Map
