// What the map's buttons, and every window that names a place, want done: jumps, attacks, recalls and the city's moves.

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "map/MapBuildingEntity.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/MapProxy.h"
#include "map/MapScenceController.h"
#include "map/MapZoneMgr.h"
#include "map/PopUpMenuMgr.h"
#include "map/UnionAreaDescWnd.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchProxy.h"
#include "model/military/MarchRootVO.h"
#include "model/military/MarchWindowType.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame::Map {
namespace {

// The call returns at once and "confirmed" runs later, if the player agrees, so it has to carry by
// value whatever it needs.
void AskThen(const char* key, Action confirmed) {
  UIMgr::Instance()->MsgBox(UIUtil::XLAT(key), MB::COMMON).OnConfirm(std::move(confirmed));
}

// Troops in an ally's castle are called back in another way than all others.
void RecallTroopsFrom(int serverID, bool isReinforcement) {
  // Both requests take the number of the place where the troops stand, not the number of a march.
  // The flag comes from the tapped tile being a castle, or from the queue entry's action being
  // Reinforce.
  if (isReinforcement) return MapUnionProxy::Instance()->SendRecallDefenseReq(serverID);
  MarchProxy::Instance()->SendQuitEntityReq(serverID);
}

}  // namespace

// Keeps no fields of its own. Its handlers read the tapped tile, the followed march or what the
// notice carries at the moment they run, and end in a service's request, a further notice or a
// window. The tile therefore has to be set as the current one before a button sends its notice.
class MapMediator : public BaseMediator<MapMediator, Component> {
 public:
  MapMediator();

  void TransmitCoordinate(const CurrentCoordinateVOPtr& vo);
  static int ParseMoveLimit();  // the castle's level up to which it may not move next to a resource tower
  static void PlayCastleMoved();

 private:
  void HandleTransmitCoordinate(const CurrentCoordinateVOPtr& vo);
  void HandleMarchQueueTransmitCoordinate(const CurrentCoordinateVOPtr& vo);
  bool CanJumpHere(const CurrentCoordinateVOPtr& vo);
  void CompleteJump(const CurrentCoordinateVO& vo);
  void HandleSendUpdateViewReq(Vec2 pos);

  void HandleCallBackMarchArmy();
  void HandleCallBackMarchArmyInQueue(const MapMarchQueueVOPtr& entry);
  void HandleAttackEntity();
  void HandleMassingAttackEntity();
  bool MayAttackClickedTile();
  void HandleMsgGroupAid();

  void HandleMapMoveCity();
  void HandleInvitedMapMoveCity();
  void BeginPlacement(MoveCityType type);
  void HandleMapMoveCityEnd(Vec2 pos);
  void HandleMoveCityToTerritoryEnd(Vec2 pos);
  void ConfirmMove(Vec2 pos, void (MapProxy::*send)(Vec2));
  void HandleMapRandMoveCity();

  void HandleShowLordDetailWindow();
  void HandleQueryMarchSoliderDetail();
  void HandleExplain();
  void HandleMsgAllianceAreaDesc();
  void HandleSpyMagicOre();
};
KORV_MEDIATOR(MapMediator)

MapMediator::MapMediator() {
  namespace Notices = MapNotifyPublic;
  // What a notice carries arrives as the handler's parameter, a coordinate, a queue entry or a
  // tile. Handlers without a parameter look up the current tile or march themselves.
  On(Notices::TransmitCoordinate, &MapMediator::HandleTransmitCoordinate);
  On(Notices::MarchQueueTransmitCoordinate, &MapMediator::HandleMarchQueueTransmitCoordinate);
  On(Notices::CallBackMarchArmy, &MapMediator::HandleCallBackMarchArmy);
  On(Notices::CallBackMarchArmyInQueue, &MapMediator::HandleCallBackMarchArmyInQueue);
  On(Notices::MessageAttackEntity, &MapMediator::HandleAttackEntity);
  On(Notices::MessageMassingAttackEntity, &MapMediator::HandleMassingAttackEntity);
  On(Notices::MsgGroupAid, &MapMediator::HandleMsgGroupAid);
  On(MapNetNotifyPublic::MsgEventUpdateViewReq, &MapMediator::HandleSendUpdateViewReq);
  On(Notices::ShowLordDetailWindow, &MapMediator::HandleShowLordDetailWindow);
  On(Notices::MessageMapMoveCity, &MapMediator::HandleMapMoveCity);
  On(Notices::MessageMapInvitedMoveCity, &MapMediator::HandleInvitedMapMoveCity);
  On(Notices::MessageMapMoveCityEnd, &MapMediator::HandleMapMoveCityEnd);
  On(Notices::MessageMoveCityToTerritoryEnd, &MapMediator::HandleMoveCityToTerritoryEnd);
  On(Notices::MessageMapRandMoveCity, &MapMediator::HandleMapRandMoveCity);
  On(Notices::MessageQueryMarchSoliderDetail, &MapMediator::HandleQueryMarchSoliderDetail);
  On(Notices::MessageExplain, &MapMediator::HandleExplain);
  On(Notices::MsgAllianceAreaDesc, &MapMediator::HandleMsgAllianceAreaDesc);
  On(Notices::MsgSpyMagicOre, &MapMediator::HandleSpyMagicOre);
}

// ---- jumps ----

void MapMediator::HandleTransmitCoordinate(const CurrentCoordinateVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // A followed march is let go first, because the scene controller hands its troop to the camera
  // again on every camera update and would work against the jump. This happens even when the
  // coordinate then proves invalid.
  if (MapScenceController::Instance()->CurrentCameraLookAtMarch())
    MapScenceController::Instance()->SetCurrentCameraLookAtMarch(nullptr);
  if (!CanJumpHere(vo)) return;
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  TransmitCoordinate(vo);
}

void MapMediator::HandleMarchQueueTransmitCoordinate(const CurrentCoordinateVOPtr& vo) {
  HOTFIX(this, vo);
  // The jump from the march queue makes the same checks, but leaves a followed march and the main
  // window as they are.
  if (vo && CanJumpHere(vo)) TransmitCoordinate(vo);
}

// From the city or the campaign the map is loaded first, and then makes the jump itself.
bool MapMediator::CanJumpHere(const CurrentCoordinateVOPtr& vo) {
  HOTFIX(this, vo);
  // The coordinate is judged before the scene, so a bad one brings up the message everywhere and
  // never loads the map. The result is true only when the caller has to make the jump now; in the
  // city and the campaign the target travels on with GoToMap.
  const SceneType scene = SceneMgr::Instance()->CurrSceneType();
  if (!TileGridDataMgr::IsTilePosValid(vo->X, vo->Y))
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("InvalidCoordinates"), MB::COMMON);
  else if (scene == SceneType::City || scene == SceneType::PVEStage)
    SendNotification(NotifyPublic::GoToMap, vo);
  else
    return true;
  return false;
}

void MapMediator::TransmitCoordinate(const CurrentCoordinateVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("The jump to a coordinate has failed");
  // The jump is done by whoever listens to this broadcast, and CompleteJump waits until that
  // listener runs the action. The action holds the shared pointer, so the target lives as long as
  // it is needed.
  GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::GlobalTransmitCoordinate, vo->X, vo->Y,
                                        Action(this, [this, vo] { CompleteJump(*vo); }));
}

void MapMediator::CompleteJump(const CurrentCoordinateVO& vo) {
  HOTFIX(this, vo);
  PopUpMenuMgr::Instance()->HidePopUpMenu();  // its tile goes out of sight
  // A jump with a simulated tap and a queue type other than 0 ends here, with the menu closed.
  // With queue type 0 it goes on to the two follow-ups below, of which at most one is sent: the
  // invited move comes before the placing of an entity.
  if (vo.IsSimulateClickTile && vo.QueueType != 0) return;
  if (vo.IsInvitedMoveCity)
    SendNotification(MapNotifyPublic::MessageMapInvitedMoveCity);
  else if (vo.IsPlaceEntity && vo.Territory)
    SendNotification(MapNotifyPublic::MessagePlaceEntity, vo.Territory);
}

void MapMediator::HandleSendUpdateViewReq(Vec2 pos) {
  HOTFIX(this, pos);
  // The scene controller sends this notice with the tile in the middle of the screen, after its
  // own checks of speed and distance.
  MapProxy::Instance()->SendUpdateViewReq(pos);
}

// ---- troops ----

void MapMediator::HandleCallBackMarchArmy() {
  HOTFIX(this);
  // A followed march comes before the tapped tile: the recall window takes over and nothing is
  // asked here.
  if (MapDataUtil::FollowedMarchVO()) return SendNotification(MapNotifyPublic::ShowRecallWindow);
  AskThen("Recall_doublecheck_tips", [] {
    // The tile is looked up when the player confirms, not when the box opens, so a missing tile or
    // one without an entity is caught here and ends the recall silently.
    const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    if (tile && tile->MapEntity) RecallTroopsFrom(tile->ServerID, tile->Type == MapEntityType::Castle);
  });
}

void MapMediator::HandleCallBackMarchArmyInQueue(const MapMarchQueueVOPtr& entry) {
  HOTFIX(this, entry);
  if (!entry) return;
  // Here the entry itself is kept until the player confirms, so the tile that is current by then
  // plays no part.
  AskThen("Recall_doublecheck_tips",
          [entry] { RecallTroopsFrom(entry->TargetID, entry->ActionType == MarchActionType::Reinforce); });
}

// The common gate for a single attack and a massed one. It is true only when the tapped tile is
// known and neither protection applies; without a tile it refuses silently, otherwise it tells the
// player why.
bool MapMediator::MayAttackClickedTile() {
  HOTFIX(this);
  const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  if (!tile) return false;
  // Only resource fields are tested against the towers' areas. A field without its coordinate
  // skips this test and goes on to the castle's protection. The whole numbers are turned into
  // floats because the zone manager takes a Vec2.
  if (tile->Type == MapEntityType::ResourceField && tile->CoordinateKXY &&
      MapZoneMgr::Instance()->IsResTowerArea({float(tile->CoordinateKXY->X), float(tile->CoordinateKXY->Y)}, 1))
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("restower_gather_protect"), MB::CONFIRM);
  else if (TileGridDataMgr::Instance()->IsCurrentClickCastleProtected())
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("ProtectTips"), MB::NO_CANCEL_COMMON);
  else
    return true;
  return false;
}

void MapMediator::HandleAttackEntity() {
  HOTFIX(this);
  // MarchWindowType::None opens the march window without a special purpose.
  if (MayAttackClickedTile()) SendNotification(MapNotifyPublic::ShowMarchWindow, MarchWindowType::None);
}

void MapMediator::HandleMassingAttackEntity() {
  HOTFIX(this);
  if (MayAttackClickedTile()) SendNotification(MapNotifyPublic::StartMass);
}

void MapMediator::HandleMsgGroupAid() {
  HOTFIX(this);
  // Group aid needs an alliance; a UnionID of 0 means there is none, and the player gets a message
  // instead.
  if (UserDataMgr::Instance()->UnionID()) return SendNotification(MapNotifyPublic::StartGroupAid);
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("ResTower_NotAllowJoin"), MB::NO_CANCEL_COMMON);
}

// ---- the city moves ----

void MapMediator::HandleMapMoveCity() {
  HOTFIX(this);
  Debuger::Log("The city is to be moved");
  // Without a configuration number for the own castle there is no model to place, so the move does
  // not begin.
  if (!TileGridDataMgr::Instance()->SelfCastleCfgID()) return;
  const Vec2 tile = TileGridDataMgr::Instance()->CurrentClickTile();
  // Sent as a notice so that it passes through HandleTransmitCoordinate, with its check of the
  // tile, the release of a followed march and the call for the main window.
  SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(tile));
  BeginPlacement(MoveCityType::Normal);
}

void MapMediator::HandleInvitedMapMoveCity() {
  HOTFIX(this);
  Debuger::Log("The city is invited to move");
  // CompleteJump sends this notice once the camera has arrived, so unlike the normal move it needs
  // no jump of its own.
  if (TileGridDataMgr::Instance()->SelfCastleCfgID()) BeginPlacement(MoveCityType::Invited);
}

void MapMediator::BeginPlacement(MoveCityType type) {
  HOTFIX(this, type);
  // The window is asked for before the castle's model that is to be placed with it. Both callers
  // have made sure that the configuration number is not 0.
  SendNotification(MapNotifyPublic::ShowPlaceWindow, type);
  SendNotification(MapNotifyPublic::MessagePlaceLoadObject, TileGridDataMgr::Instance()->SelfCastleCfgID());
}

void MapMediator::HandleMapMoveCityEnd(Vec2 pos) {
  HOTFIX(this, pos);
  // Both kinds of move share the checks and questions of ConfirmMove and differ only in the
  // request that is sent at the end.
  ConfirmMove(pos, &MapProxy::SendMoveCityReq);
}
void MapMediator::HandleMoveCityToTerritoryEnd(Vec2 pos) {
  HOTFIX(this, pos);
  ConfirmMove(pos, &MapProxy::SendMoveCityToTerritoryReq);
}

// Next to a resource tower only large castles may stand, and are warned once more.
void MapMediator::ConfirmMove(Vec2 pos, void (MapProxy::*send)(Vec2)) {
  HOTFIX(this, pos, send);
  // Runs after this method has returned, so it holds copies of the tile and of the chosen request.
  const Action move = [=] {
    (MapProxy::Instance()->*send)(pos);
    // The animation starts along with the request and does not wait for the answer. The tiles move
    // later, when MapProxy gets the new position.
    if (MapMarchMgr::Instance()->IsCanMoveCity()) PlayCastleMoved();
  };
  if (!MapZoneMgr::Instance()->IsResTowerArea(pos, 4)) {
    Debuger::Log("The city is placed at ({0},{1})", pos.x, pos.y);
    // Away from the towers one question is enough.
    AskThen("AdvTeleportConfirm", move);
  } else if (const int limit = ParseMoveLimit(); UserDataMgr::Instance()->CastleLv() <= limit) {
    // The limit itself is still refused: with a limit of 10, a castle of level 10 gets this
    // message and one of level 11 goes on to the questions below.
    UIMgr::Instance()->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("ResTower_MoveLimit"), limit), MB::CONFIRM);
  } else {
    // The second question opens only from the first one's confirmation, so the request goes out
    // after two agreements and a refusal of either one ends the move.
    AskThen("AdvTeleportConfirm", [move] { AskThen("MoveCastle_Burning", move); });
  }
}

void MapMediator::HandleMapRandMoveCity() {
  HOTFIX(this);
  Debuger::Log("The city is to be moved by chance");
  AskThen("RandomTeleportConfirm", [] {
    // No tile is checked beforehand, since the new place is known only from the server's answer.
    MapProxy::Instance()->SendRandMoveCityReq();
    if (MapMarchMgr::Instance()->IsCanRandMoveCity()) PlayCastleMoved();
  });
}

int MapMediator::ParseMoveLimit() {
  HOTFIX();
  // A configuration without this entry gives a limit of 10.
  return Helper::FindArgs("restower_move_limit").value_or(10);
}

void MapMediator::PlayCastleMoved() {
  HOTFIX();
  // The entity manager gives none while the castle is unknown or has not loaded its model yet; the
  // animation is then left out and the move goes on all the same.
  if (auto* castle = MapEntityMgr::Instance()->GetMapBuildingEntity(TileGridDataMgr::Instance()->SelfCastleID()))
    castle->PlayCastleMove(true);
}

// ---- windows about what was tapped ----

void MapMediator::HandleShowLordDetailWindow() {
  HOTFIX(this);
  const int id = MapDataUtil::GetCurrentClickedPalyerID();
  // 0 means that the tapped tile belongs to no player, and no window opens.
  if (!id) return;
  if (UserDataMgr::Instance()->IsSelf(id)) return SendNotification(NotifyPublic::SHOW_LORD_DETAIL_WIN, id);
  SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, id);
}

void MapMediator::HandleQueryMarchSoliderDetail() {
  HOTFIX(this);
  // A followed march is asked about by its own number. Only without one does the tapped tile
  // count, and then just for tents and resource towers, whose soldiers the alliance's service
  // reads.
  if (const auto march = MapDataUtil::FollowedMarchVO())
    return MarchProxy::Instance()->SendArmyLineDetailsReq(march->ServerID());
  const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  if (!tile || (tile->Type != MapEntityType::MarchTent && tile->Type != MapEntityType::ResourceTower)) return;
  MapUnionProxy::Instance()->SendReadBuildSoldierReq(tile->ServerID);
}

void MapMediator::HandleExplain() {
  HOTFIX(this);
  using enum MapEntityType;
  const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  // The kind is taken from the entity's record and not from the tile. Things without a record, and
  // kinds not named below, open nothing.
  const auto vo = tile ? MapDataUtil::GetEntityVO(tile->ServerID) : nullptr;
  if (!vo) return;
  if (vo->Type == ResourceField)
    SendNotification(MapNotifyPublic::ShowResourceFieldGatherDescriptionWindow);
  else if (vo->Type == ResourceTower || vo->Type == Throne || vo->Type == ThroneDefender)
    SendNotification(MapNotifyPublic::ShowKingdomBuildingDescriptionWnd);
}

void MapMediator::HandleMsgAllianceAreaDesc() {
  HOTFIX(this);
  // An alliance number of 0 means that the player has none, and there is no area to describe.
  if (UnionDataMgr::Instance()->Info().id() == 0) return;
  auto* window =
      UIMgr::Instance()->PushUI<UnionAreaDescWnd>(GameDefine::UIPathDefine::UnionAreaDescWnd, UIMgr::Layer::UI);
  // PushUI may give no window, so the level is filled in only when there is one.
  if (window) window->InitView(UnionDataMgr::Instance()->Info().level());
}

void MapMediator::HandleSpyMagicOre() {
  HOTFIX(this);
  SendNotification(MapNotifyPublic::ShowSpyMagicOreWin);
}

}  // namespace KorvGame::Map
