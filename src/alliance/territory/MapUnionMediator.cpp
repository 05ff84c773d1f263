// What the map's buttons do for an alliance. Most of them act on the tile that was tapped last. Those that need troops
// have two steps: the first opens the march window, whose start button sends the second.

#include "config/WorldTables.h"
#include "core/Mediator.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/TerritoryMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapEntityVO.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/military/MarchProxy.h"
#include "model/military/MassDataMgr.h"
#include "model/military/MassProxy.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

namespace {

// Turns the notices of the map's buttons into server requests or into notices that open other
// windows. Most handlers look up the last tapped tile anew, through the helpers here, and do
// nothing when it is missing or of the wrong kind. Where troops are needed, the first handler
// passes a window type to ChooseTroops, and a second handler sends the request once the march
// window reports back. What the second step cannot get from the tile is stored in between: the
// plan in this mediator, the convene time and the joined rally in MapMarchDataCenter.
Map::TileDataPtr CommandTile(const char* command) {
  auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  if (!tile) Debuger::LogError("MapUnionMediator {0}() tileData is null", command);
  return tile;
}

// Its number when the tile holds that kind of thing, else 0.
int TappedID(Map::MapEntityType type, const char* command) {
  // A missing tile and a tile of another kind both give 0, so callers can test the number in an if
  // and send nothing.
  const auto tile = CommandTile(command);
  return tile && tile->Type == type ? tile->ServerID : 0;
}

// Null when there is no tile or when no union building is found under its ServerID. The tile's
// Type is not looked at here, unlike in TappedID.
std::shared_ptr<UnionBuildingEntityVO> CommandBuilding(const char* command) {
  const auto tile = CommandTile(command);
  return tile ? MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(tile->ServerID) : nullptr;
}

}  // namespace

class MapUnionMediator : public BaseMediator<MapUnionMediator, Component> {
 public:
  MapUnionMediator() {
    using namespace MapNotifyPublic;
    using M = MapUnionMediator;
    // The first two notices open the march window. The six after them send what was prepared:
    // MassingAttack, BeginGroupMonster and MassingAid launch, and the three that start with Join
    // join.
    On(LauchMassSelectSoldiers, &M::HandleLauchMassSelectSoldiers);
    On(JionMassSelectSoldiers, &M::HandleJionMassSelectSoldiers);
    On(MassingAttack, &M::HandleMassingAttack);
    On(BeginGroupMonster, &M::HandleGroupMonster);
    On(JoinGroupMonster, &M::HandleJoinGroupMonstr);
    On(MassingAid, &M::HandleMassingAid);
    On(JoinMassingAttack, &M::HandleJoinMassingAttack);
    On(JoinMassingAid, &M::HandleJoinMassingAid);
    On(MessagePlaceEntity, &M::HandlePlaceEntity);
    On(MessagePlaceEntityEnd, &M::HandlePlaceEntityEnd);
    On(MessageQueryUnionBuildingDetail, &M::HandleQueryUnionBuildingDetail);
    On(MessageQueryUnionBuildingSoldiers, &M::HandleQueryUnionBuildingSoldiers);
    On(MessageBuildUnionBuilding, &M::HandleBuildUnionBuilding);
    On(StartBuildUnionBuilding, &M::HandleStartBuildUnionBuilding);
    On(MessageGarrisonSoliders, &M::HandleGarrisonSoliders);
    On(StartGarrisonSoliders, &M::HandleStartGarrisonSoliders);
    On(StartReinforce, &M::HandleStartReinforce);
    On(MessageDesmantleUnionBuilding, &M::HandleDesmantleUnionBuilding);
    On(StartDesmantleUnionBuilding, &M::HandleStartDesmantleUnionBuilding);
    On(MessageLookUnionBuilding, &M::HandleLookUnionBuilding);
    On(MessageMagicMineInvest, &M::HandleMagicMineInvest);
    On(MessageMagicMineCharge, &M::HandleMagicMineCharge);
    On(MessageMagicMineActive, &M::HandleMagicMineActive);
    On(MessageMaintainUnionBuilding, &M::HandleMaintainUnionBuilding);
    On(MessageCheckExplain, &M::HandleCheckExplain);
    On(MessageCheckSuperMine, &M::HandleCheckSuperMine);
  }

  // For scripts: the menu's own button goes to the march window's controller.
  void HandleReinforce() {
    HOTFIX(this);
    // A tile has one type, so at most one of the two requests goes out. A castle is first asked
    // for its defence info, while a resource tower is sent a conquest request straight away.
    if (const int castle = TappedID(Kind::Castle, __func__)) MapUnionProxy::Instance()->SendDefenseInfoReq(castle);
    if (const int tower = TappedID(Kind::ResourceTower, __func__))
      MarchProxy::Instance()->SendConquestReq(tower, MarchActionType::Attack);
  }

 private:
  using Kind = Map::MapEntityType;

  // ---- placing ----

  void HandlePlaceEntity(const std::shared_ptr<TerritoryVO>& vo) {
    HOTFIX(this, vo);
    // Returning here leaves an earlier plan in place, since nothing has been stored yet.
    if (!vo) return;
    Debuger::Log("MapUnionMediator places plan {0}", vo->PlanID);
    // Kept because the notice that ends the placing brings only a position, and
    // HandlePlaceEntityEnd needs the PlanID as well.
    unionBuildingPlan = vo;
    SendNotification(MapNotifyPublic::ShowPlaceWindow, Map::MoveCityType::Normal);
    SendNotification(MapNotifyPublic::MessagePlaceLoadObject, vo->BuildID);
  }
  void HandlePlaceEntityEnd(Vec2 centerPos) {
    HOTFIX(this, centerPos);
    Debuger::Log("MapUnionMediator has placed at {0},{1}", centerPos.x, centerPos.y);
    // A PlanID of -1 counts as no plan. The stored plan is not cleared after sending, so a further
    // end notice sends the same PlanID with its own position.
    if (unionBuildingPlan && unionBuildingPlan->PlanID != -1)
      MapUnionProxy::Instance()->SendLayoutBuildReq(centerPos, unionBuildingPlan->PlanID);
  }

  // ---- looking ----

  void HandleQueryUnionBuildingDetail() {
    HOTFIX(this);
    if (const int id = TappedID(Kind::UnionBuilding, __func__)) MapUnionProxy::Instance()->SendReadBuildingReq(id);
  }
  void HandleQueryUnionBuildingSoldiers() {
    HOTFIX(this);
    const auto tile = CommandTile(__func__);
    // One button serves two kinds of tile, each with its own request: the soldiers in a union
    // building or the defence list of a castle. Other kinds send nothing.
    if (tile && tile->Type == Kind::UnionBuilding) MapUnionProxy::Instance()->SendReadBuildSoldierReq(tile->ServerID);
    if (tile && tile->Type == Kind::Castle) MapUnionProxy::Instance()->SendDefenseListReq(tile->ServerID);
  }
  void HandleLookUnionBuilding() {
    HOTFIX(this);
    // The building is looked up only as a condition. The notice carries no data, so its receiver
    // has to find the building by itself.
    if (CommandBuilding(__func__)) SendNotification(MapNotifyPublic::ShowBuildLookWnd);
  }
  void HandleCheckExplain() {
    HOTFIX(this);
    const auto building = CommandBuilding(__func__);
    if (!building) return;
    // A building may have no PlayerInfo, and then the alliance part of the text is empty. The name
    // is escaped so that brackets in it are not read as markup.
    const std::string alliance = building->PlayerInfo ? EscapeMarkup(building->PlayerInfo->union_name()) : "";
    UIMgr::Instance()->MsgBox(
        StrUtil::FormatSafe(UIUtil::XLAT("ViewOthers"), alliance, UIUtil::XLAT(building->WorldProp->name())),
        MB::NO_CANCEL_COMMON);
  }
  void HandleCheckSuperMine() {
    HOTFIX(this);
    const auto tile = CommandTile(__func__);
    if (!tile) return;
    // The class found under the ServerID decides, not the tile's Type: a union building opens the
    // mine window with the tile, a kingdom building gets only a toast.
    if (MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(tile->ServerID))
      SendNotification(MapNotifyPublic::ShowUnionSuperMine, tile);
    if (MapDataUtil::GetEntityVO<KingdomBuildingVO>(tile->ServerID)) ToastOfKey("WishingNotOpen");
  }

  // ---- troops for a building ----

  void HandleBuildUnionBuilding() {
    HOTFIX(this);
    if (CommandTile(__func__)) ChooseTroops(MarchWindowType::BuildUnionBuilding);
  }
  void HandleMaintainUnionBuilding() {
    HOTFIX(this);
    // The same window type as for building, so the notice does not tell upkeep from construction,
    // and both go on to the same start button.
    ChooseTroops(MarchWindowType::BuildUnionBuilding);
  }
  void HandleStartBuildUnionBuilding() {
    HOTFIX(this);
    // The second step reads the tapped tile again instead of remembering the one from the first
    // step, so the target is the tile that is current when the march starts.
    if (const auto building = CommandBuilding(__func__))
      MapUnionProxy::Instance()->SendBuildingReq(building->ServerID());
  }
  void HandleGarrisonSoliders() {
    HOTFIX(this);
    ChooseTroops(MarchWindowType::GarrisonSoliders);
  }
  void HandleStartGarrisonSoliders() {
    HOTFIX(this);
    if (const int id = TappedID(Kind::UnionBuilding, __func__)) MapUnionProxy::Instance()->SendGarrisonReq(id);
  }
  void HandleDesmantleUnionBuilding() {
    HOTFIX(this);
    ChooseTroops(MarchWindowType::DesmantleUnionBuilding);
  }
  void HandleStartDesmantleUnionBuilding() {
    HOTFIX(this);
    // Dismantling is sent as a conquest through MarchProxy, told apart by its action type, whereas
    // building and garrisoning go through MapUnionProxy.
    if (const int id = TappedID(Kind::UnionBuilding, __func__))
      MarchProxy::Instance()->SendConquestReq(id, MarchActionType::UnionDismantle);
  }
  void HandleStartReinforce() {
    HOTFIX(this);
    // Only a castle can be reinforced this way; troops for a union building go through
    // HandleStartGarrisonSoliders.
    if (const int id = TappedID(Kind::Castle, __func__)) MapUnionProxy::Instance()->SendJoinDefReq(id);
  }
  // The first step of each troop command ends here. Only the window type is passed on, so anything
  // else the second step needs must be stored before this call.
  void ChooseTroops(MarchWindowType type) {
    HOTFIX(this, type);
    SendNotification(MapNotifyPublic::ShowMarchWindow, type);
  }

  // ---- the magic mine ----

  void HandleMagicMineInvest() {
    HOTFIX(this);
    const auto tile = CommandTile(__func__);
    if (!tile) return;
    // Stored before the notice, which carries no data, so that the id is already there when the
    // receiver reads it.
    MagicMineDataMgr::Instance()->BuildID = tile->ServerID;
    SendNotification(MapNotifyPublic::ShowMagicMineInvestWin);
  }
  void HandleMagicMineCharge() {
    HOTFIX(this);
    ShowActiveInvest(ActiveInvestState::PowerInto);
  }
  void HandleMagicMineActive() {
    HOTFIX(this);
    ShowActiveInvest(ActiveInvestState::Active);
  }
  void ShowActiveInvest(ActiveInvestState state) {
    HOTFIX(this, state);
    // Charging and activating differ only in the state handed over; the building's id and
    // WorldProp are found the same way for both.
    if (const auto mine = CommandBuilding(__func__))
      SendNotification(MapNotifyPublic::ShowActiveInvestWin, ActiveInvestVO{mine->ServerID(), mine->WorldProp, state});
  }

  // ---- rallies, group aid and hunts ----

  void HandleLauchMassSelectSoldiers(int conveneTime, MarchActionType action) {
    HOTFIX(this, conveneTime, action);
    // The actions that can start a rally, each with its march window; CasterGroupAidOut, for
    // example, opens MassAid. A new kind of rally needs an entry here and a handler that calls
    // Launch.
    static const std::map<MarchActionType, MarchWindowType> windows = {
        {MarchActionType::LaunchRallyAttack, MarchWindowType::MassAttack},
        {MarchActionType::CasterGroupAidOut, MarchWindowType::MassAid},
        {MarchActionType::BeginGroupMonster, MarchWindowType::BeginGroupMonster}};
    // Checked before anything is stored, so an unknown action leaves the previous convene time
    // alone, and at() below cannot throw.
    if (!windows.contains(action)) return Debuger::LogError("a error param in group attack/aid");
    // Launch reads this when the march window's start button is pressed; the later notice has no
    // arguments to bring it along.
    MapMarchDataCenter::Instance()->MassingAttackConveneTime = conveneTime;
    ChooseTroops(windows.at(action));
  }
  void HandleMassingAttack() {
    HOTFIX(this);
    Launch(MarchActionType::LaunchRallyAttack);
  }
  void HandleGroupMonster() {
    HOTFIX(this);
    Launch(MarchActionType::BeginGroupMonster);
  }
  void HandleMassingAid() {
    HOTFIX(this);
    Launch(MarchActionType::CasterGroupAidOut);
  }
  void Launch(MarchActionType action) {
    HOTFIX(this, action);
    // Any kind of tile will do as a target, provided it has a ServerID; 0 means there is nothing
    // on it to march to, and no request is sent.
    if (const auto tile = CommandTile(__func__); tile && tile->ServerID)
      MarchProxy::Instance()->SendGroupToReq(tile->ServerID, MapMarchDataCenter::Instance()->MassingAttackConveneTime,
                                             action);
  }
  void HandleJionMassSelectSoldiers(const std::shared_ptr<JoinMassVO>& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("JoinMassVO is null");
    // Must be set before the march window opens, because Join takes its whole target from here and
    // never looks at the tapped tile.
    MapMarchDataCenter::Instance()->JoinMassVo = vo;
    // The rally carries the action it was launched with. Group aid and hunts have their own
    // windows, and every other value, a rally attack included, opens the one for attacks.
    switch (MarchActionType(vo->ActionType)) {
      case MarchActionType::CasterGroupAidOut:
        return ChooseTroops(MarchWindowType::JoinMassAid);
      case MarchActionType::BeginGroupMonster:
        return ChooseTroops(MarchWindowType::JoinGroupMonster);
      default:
        return ChooseTroops(MarchWindowType::JoinMassAttack);
    }
  }
  void HandleJoinGroupMonstr() {
    HOTFIX(this);
    Join(MarchActionType::JoinGroupMonster);
  }
  void HandleJoinMassingAttack() {
    HOTFIX(this);
    Join(MarchActionType::PartakeRally);
  }
  void HandleJoinMassingAid() {
    HOTFIX(this);
    Join(MarchActionType::ActorGroupAidTo);
  }
  // Joining uses a different action from launching: a rally begun with LaunchRallyAttack is joined
  // with PartakeRally, CasterGroupAidOut with ActorGroupAidTo, and BeginGroupMonster with
  // JoinGroupMonster.
  void Join(MarchActionType action) {
    HOTFIX(this, action);
    auto* march = MapMarchDataCenter::Instance();
    // Without a stored rally nothing is sent. The soldiers are read at this moment, so the request
    // holds the choice as it stands when the start button is pressed.
    if (const auto rally = march->JoinMassVo)
      MassProxy::Instance()->SendJoinGroupFightingReq(rally->MassID, rally->EnemyEntityId, int(action),
                                                      march->GetChosenSoldiers());
  }

  // The plan being placed, null until the first HandlePlaceEntity and replaced by each later one.
  std::shared_ptr<TerritoryVO> unionBuildingPlan;
};
KORV_MEDIATOR(MapUnionMediator)

}  // namespace KorvGame
