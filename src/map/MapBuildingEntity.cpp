/*
 * Runs castles, resource fields and march tents: which components they get, how a new record
 * changes them, and what a tap on them does. A new record passes through UpdateEntity, which
 * compares it with the old one, so that a moved castle rewrites its tiles and a field changes its
 * collecting state. A tap on a field opens the menu and asks the server for its yield; the answer
 * comes back later through OnQueryResField, which uses the item remembered at the tap.
 */
#include "map/MapBuildingEntity.h"

#include "assets/EffectMgr.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "map/MapProxy.h"
#include "map/PopUpMenuMgr.h"
#include "map/objects/MapBuildingHUDComponent.h"
#include "map/objects/MapResFieldFSMComponent.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame::Map {

void MapBuildingEntity::InitEntity() {
  HOTFIX(this);
  InitObjTransform();
  const MapEntityType type = EntityVO()->Type;
  // Both references point to the same component: LogicComponent serves whoever handles taps, Logic
  // those who need the concrete type.
  LogicComponent = Logic = AddComponent<MapBuildingLogicComponent>(std::make_unique<MapBuildingLogicComponent>(this));
  if (type == MapEntityType::ResourceField || type == MapEntityType::Castle)
    hud = AddComponent<MapBuildingHUDComponent>(std::make_unique<MapBuildingHUDComponent>(this));
  if (type == MapEntityType::ResourceField)
    fieldFsm = AddComponent<MapResFieldFSMComponent>(std::make_unique<MapResFieldFSMComponent>(this));
}

void MapBuildingEntity::UpdateEntity(VOPtr vo) {
  HOTFIX(this, vo);
  // Taken before the base call replaces the record, since a castle's move shows only in comparing
  // the two.
  const auto before = EntityVO();
  BaseMapEntity::UpdateEntity(std::move(vo));
  const auto now = EntityVO();
  if (!before || !now) return;
  if (now->Type == MapEntityType::Castle) UpdateCastle(*before, *now);
  if (now->Type == MapEntityType::ResourceField && fieldFsm) UpdateField(now);
}

// Its plates have drawn themselves anew already, as with every record.
void MapBuildingEntity::UpdateCastle(const MapBuildingEntityVO& before, const MapBuildingEntityVO& now) {
  HOTFIX(this, before, now);
  if (before.TilePosition == now.TilePosition || !EntityObj) return;
  // The old tiles are cleared before the new ones are written, because UpdateTileData sets a new
  // footprint and the old place would be forgotten.
  ClearFootprint();
  UpdateTileData();
}

void MapBuildingEntity::UpdateField(const std::shared_ptr<MapBuildingEntityVO>& vo) {
  HOTFIX(this, vo);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateResourceFieldOccupyDescriptionWindow, vo);
  // A field without a player is free and goes idle. Otherwise the player's own claim is asked
  // first, so it wins even where IsUnion would hold too.
  if (!vo->PlayerInfo) return fieldFsm->ChangeState(ResFieldState::IdleState);
  fieldFsm->ChangeState(vo->IsSelf()    ? ResFieldState::SelfCollecting
                        : vo->IsUnion() ? ResFieldState::FriendCollecting
                                        : ResFieldState::EnemyCollecting,
                        {vo->PlayerInfo});
}

TileDataPtr MapBuildingEntity::UpdateTileData() {
  HOTFIX(this);
  const TileDataPtr data = BaseMapEntity::UpdateTileData();
  const auto vo = EntityVO();
  // PlayerInfo may be null here, as it is for a free field.
  vo->BelongOccuyStateType = data->BelongOccuyStateType =
      MapDataUtil::GetMapBelongOccuyState(vo->PlayerInfo.get(), vo->Type);
  if (vo->Type == MapEntityType::Castle && vo->IsSelf())
    TileGridDataMgr::Instance()->SetSelfCastleCfgID(vo->ConfigID());
  return data;
}

void MapBuildingEntity::PlayCastleMove(bool isShow) {
  HOTFIX(this, isShow);
  constexpr float kSeconds = 2;  // a move that is refused must not leave it on
  if (!EntityObj) return;
  if (isShow)
    EffectMgr::Instance()->PlayOnceEffect(EffectName::CastleMoved, EntityObj.Get(), {0, -0.1f, 1}, kSeconds);
  else
    EffectMgr::Instance()->RemoveEffect(EffectName::CastleMoved, EntityObj.Get());
}

void MapBuildingEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The effect hangs on the model, so it has to be taken off while EntityObj is still there.
  // Without a model this does nothing.
  PlayCastleMove(false);
  BaseMapEntity::Destroy(isDestroyData);
  hud = nullptr;
  fieldFsm = nullptr;
  Logic = nullptr;
}

// ---- taps ----

void MapBuildingLogicComponent::Init() {
  HOTFIX(this);
  if (EntityOwner) fieldFsm = EntityOwner->GetComponent<MapResFieldFSMComponent>();
}

void MapBuildingLogicComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  MapComponent::Destroy(isDestroyData);
  if (isDestroyData) fieldFsm = nullptr;
}

void MapBuildingLogicComponent::OnClick(const TileDataPtr& tileData) {
  HOTFIX(this, tileData);
  const auto vo = VO();
  if (!IsTapOn(tileData, vo.get())) return;
  // A castle covers two by two tiles, so its menu opens in their middle: a castle at (10, 20)
  // gives (10.5, 20.5). A field whose ResProp is missing doesn't answer the tap.
  if (vo->Type == MapEntityType::Castle)
    PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition + Vec2{0.5f, 0.5f}, FloorAreaType::FourGrid, true);
  else if (vo->Type == MapEntityType::MarchTent)
    PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition, FloorAreaType::OneGrid, true);
  else if (vo->Type == MapEntityType::ResourceField && vo->ResProp)
    ClickField(*vo);
}

void MapBuildingLogicComponent::ClickField(const MapBuildingEntityVO& field) {
  HOTFIX(this, field);
  // With a limit of 10, a castle of level 9 gets only the toast, with neither a request nor a
  // menu; level 10 passes.
  if (const int limit = field.ResProp->levellimit(); UserDataMgr::Instance()->CastleLv() < limit)
    return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("ResourceTileOpenLv"), limit));
  MapProxy::Instance()->SendReadFieldReq(field.ServerID());
  PopUpMenuMgr::Instance()->OpenPopUpMenu(field.TilePosition, FloorAreaType::OneGrid, true);
  // Kept for OnQueryResField, since the server's answer is combined with this item. The icon is
  // sent after the menu has been opened.
  ResFieldItemPB = TableDataMgr::GetTable<ItemTable>()->GetData(field.ResProp->type());
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateWorldMapPopUpMenuResIcon, ResFieldItemPB);
}

void MapBuildingLogicComponent::OnQueryResField(const std::shared_ptr<ResFieldProductionInfo>& info) {
  HOTFIX(this, info);
  const auto vo = VO();
  if (!vo) return Debuger::LogError("The resource field's data is lost");
  // An answer about another field is dropped.
  if (!info || info->ServerID != vo->ServerID()) return;
  vo->GatherInfo = nullptr;  // the report gets a copy of the field: holding each other, neither would ever go
  vo->GatherInfo = std::make_shared<ResFieldGatherInfo>(
      ResFieldGatherInfo{ResFieldItemPB, info, std::make_shared<MapBuildingEntityVO>(*vo)});
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateWorldMapPopUpMenuResYield, vo->GatherInfo);
}

void MapBuildingLogicComponent::OnMapEvent(const PB::Proto::MapEvent& event) {
  HOTFIX(this, event);
}

// ---- for scripts: no thing of the game's own has this one ----

enum class MapBuildingState { Normal = 0 };

class MapBuildingFSMComponent : public FSM::StateMachine<MapBuildingState, MapBuildingFSMComponent>,
                                public MapComponent<MapBuildingEntity> {
 public:
  using MapComponent::MapComponent;
  // The update inherited from MapComponent does nothing, so without this override the state
  // machine would stand still.
  void Update() override {
    HOTFIX(this);
    UpdateState();
  }
};

}  // namespace KorvGame::Map
