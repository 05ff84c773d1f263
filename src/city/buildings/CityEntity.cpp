/*
 * Builds a city building around its scene object and keeps it in step with its record. InitEntity
 * places the object and adds the displays that suit the kind, UpdateEntity brings in a newer
 * record, and Destroy takes the building down. The state machine reaches the displays through
 * fields such as Res and Product, which stay null for kinds without them.
 */
#include "model/city/CityEntity.h"

#include "city/CityScene.h"
#include "city/buildings/CityBuffComponent.h"
#include "city/buildings/CityDisplays.h"
#include "city/buildings/CityFSMComponent.h"
#include "config/CityTables.h"
#include "core/AppFacade.h"
#include "engine/SceneParts.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/FromAbove.h"
#include "model/player/BuffMgr.h"
#include "util/BaseCalls.h"

namespace KorvGame {

// The initializer runs for its side effect, which puts the HUD's method behind the operation; the
// constant itself is never read.
[[maybe_unused]] static const bool kFillsRefreshUpgrade =
    (Above::CityHUDComponent::RefreshUpgrade.Fill(&CityHUDComponent::RefreshUpgrade), true);

using CityEntityBase = Entity::Entity<CityEntityVO>;
KORV_BASE_CALL(CityEntityBase, UpdateEntity)
KORV_BASE_CALL(CityEntityBase, Destroy)

namespace {

// The castle grows with its levels; their rows name its picture.
void DressCastle(SceneObject* model, const CityEntityVO& vo) {
  // A castle without a level row keeps the picture it has.
  if (!model || vo.Type != BuildType::Castle || !vo.LvData) return;
  if (auto* picture = model->Get<Engine::ScenePicture>()) picture->SetSpriteName("Build_" + vo.LvData->buildmodel());
}

}  // namespace

void CityEntity::Create(CityEntityVOPtr vo, LoadComplete loadComplete) {
  HOTFIX(this, vo, loadComplete);
  Create(std::move(vo), /*isUsePool=*/true, std::move(loadComplete));
}

std::string CityEntity::GetResPath() {
  HOTFIX(this);
  return "Prefabs/Scene/City/Build/" + EntityVO()->BuildData->name();
}

void CityEntity::InitEntity() {
  HOTFIX(this);
  const CityEntityVOPtr vo = EntityVO();
  Model = EntityObj->Find("Model");
  if (!Model) {
    Debuger::LogError("CityBuild {0}->{1} Not Find Model", EnumName(vo->Type), vo->PositionID);
    return Destroy(true);
  }
  EntityObj->SetName(std::to_string(vo->PositionID));  // taps find the building by it
  EntityObj->SetParent(CityScene::BuildTrans());
  EntityObj->SetPosition(vo->Position);
  // The states hang their effects on EntityTrans, so it is set before the displays are added.
  vo->EntityTrans = EntityObj;
  AddDisplays();
  DressCastle(Model.Get(), *vo);
}

template <class T, class As>
As* CityEntity::AddDisplay() {
  // Made as T but registered and returned as As, so the tavern's own tip fits the same Tip field
  // as the plain one.
  HOTFIX(this);
  return AddComponent<As>(std::make_unique<T>(this));
}

// Their order is that in which they follow a new record: the lock comes after the state it hides.
void CityEntity::AddDisplays() {
  HOTFIX(this);
  const BuildType type = EntityVO()->Type;
  if (CityMgr::IsResField(type)) Res = AddDisplay<CityResComponent>();
  if (CityMgr::IsBarrack(type) || type == BuildType::University || type == BuildType::Hospital)
    Product = AddDisplay<CityProductComponent>();
  if (type == BuildType::Walls) AddDisplay<CityWallsComponent>();
  Tip = type == BuildType::Tavern ? AddDisplay<TavernTipComponent, CityTipComponent>() : AddDisplay<CityTipComponent>();
  AddDisplay<CityInfoComponent>();
  Buff = AddDisplay<CityBuffComponent>();
  HUD = AddDisplay<CityHUDComponent>();
  Help = AddDisplay<CityHelpComponent>();
  Progress = AddDisplay<CityProgressComponent>();
  // Its states drive the tip, help, bar, product and field displays through the fields set above,
  // and skip one that is null, so those come first.
  FSM = AddDisplay<CityFSMComponent>();
  Lock = AddDisplay<CityLockComponent>();
}

void CityEntity::UpdateEntity(CityEntityVOPtr vo) {
  HOTFIX(this, vo);
  // The new record takes over the scene object, or later effects would have nothing to hang on.
  // This and the castle's picture must come before the move, which leaves vo empty.
  if (EntityVO()) vo->EntityTrans = EntityVO()->EntityTrans;
  DressCastle(Model.Get(), *vo);
  Entity::UpdateEntity(std::move(vo));
}

void CityEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The components belong to the entity and the fields merely point at them, so they are cleared
  // once the base has finished.
  Entity::Destroy(isDestroyData);
  Buff = nullptr;
  FSM = nullptr;
  HUD = nullptr;
  Tip = nullptr;
  Help = nullptr;
  Res = nullptr;
  Product = nullptr;
  Progress = nullptr;
  Lock = nullptr;
}

void CityEntity::OnClick() {
  HOTFIX(this);
  if (EntityVO()->Type == BuildType::Tavern && Tip && !Tip->DoTipClick())
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_BUILD_FUNCTION, EntityVO());
}

// ---- boosts ----

void CityBuffComponent::Init() {
  HOTFIX(this);
  _entity->CityBuff = CityBuff = std::make_shared<BuffMgr>();
  CityBuff->Init(_entity.Get());
  EntityBuffMgr::Instance()->AddToViewBuff(_entity.Get(), _entity->EntityVO()->ServerID());
}

void CityBuffComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The effects go whether or not the data does, and before the base may drop the building.
  if (CityBuff) CityBuff->DestoryAllEffect();
  CityComponent::Destroy(isDestroyData);
}

}  // namespace KorvGame
