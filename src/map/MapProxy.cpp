/*
 * Sends the map's requests and spreads the server's answers and pushes over the managers that keep
 * the map. For a view, it sends the new centre and clears what was pushed before; entities,
 * territories and lines then go to the view manager as they come, and the answer makes it update
 * the map. When the city has moved, the castle's tiles and the grid's own position are set from
 * the server's answer, never from the tile that was asked for. Some messages are only passed on as
 * notices.
 */
#include "map/MapProxy.h"

#include "login/FromAbove.h"
#include "map/MapBuildingEntity.h"
#include "map/MapEntityMgr.h"
#include "map/MapViewMgr.h"
#include "map/MapZoneMgr.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapSpyMgr.h"
#include "model/map/TileGridDataMgr.h"
#include "model/map/TowerMediator.h"
#include "model/settings/SetDataMgr.h"
#include "net/NetSocketMgr.h"
#include "scenes/FromAbove.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_PROXY(MapProxy)
KORV_FILLS(MapProxy, SendUpdateViewReq)
KORV_FILLS(MapProxy, SendRemoveViewReq)
KORV_FILLS(MapProxy, SendReconEntityListReq)

namespace {

// The castle's tiles move at once; its model follows with its next record. Outside the map there is no castle.
void SettleCastleAt(const PB::Proto::Position& place) {
  auto* grid = TileGridDataMgr::Instance();
  const Vec2 tile{float(place.x()), float(place.y())};
  // The castle may not be among the known entities, so the grid's position is set outside this
  // condition.
  if (auto* castle = MapEntityMgr::Instance()->GetMapBuildingEntity(grid->SelfCastleID())) castle->MoveFootprint(tile);
  grid->SetSelfCastlePos(tile);
}

void JumpToNewCity(const PB::Proto::Position& place) {
  // Uses the common jump notice, so that a player who is in the city or the campaign gets the map
  // loaded first.
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          PlaceOnMap(place.x(), place.y(), /*isTapped=*/true));
}

// Whoever marched on the old place finds nobody there.
void ForgetMarchWarnings() {
  // An empty push takes the way of a real one from the server, so the tower's mediator needs no
  // special call for this.
  TowerMediator::Instance()->NetWarnRemindPush({});
}

}  // namespace

void MapProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  BaseProxy::OnRegister();
  // A mapping ties a request to the type of its answer, while the push listeners below take
  // messages that come unasked.
  AddMapping<UpdateViewReq, UpdateViewResp>({this, &MapProxy::HandleUpdateViewResp});
  AddMapping<RemoveViewReq, RemoveViewResp>({this, &MapProxy::HandleRemoveViewResp});
  AddMapping<ReadFieldReq, ReadFieldResp>({this, &MapProxy::HandleReadFieldResp});
  AddMapping<MoveCityReq, MoveCityResp>({this, &MapProxy::HandleMoveCityResp});
  AddMapping<RandMoveCityReq, RandMoveCityResp>({this, &MapProxy::HandleRandMoveCityResp});
  AddMapping<MoveCityToTerritoryReq, MoveCityToTerritoryResp>({this, &MapProxy::HandleMoveCityToTerritoryResp});
  AddMapping<ReconEntityListReq, ReconEntityListResp>({this, &MapProxy::HandleReconEntityListResp});
  AddMapping<ReadCapacityInfoReq, ReadCapacityInfoResp>({this, &MapProxy::HandleReadCapacityInfoResp});
  // This and the next two are named like answers but belong to no request here, so they are
  // registered as pushes.
  AddPushListen<MapEventResp>({this, &MapProxy::HandleMapEventResp});
  AddPushListen<NewEntityResp>({this, &MapProxy::HandleNewEntityResp});
  AddPushListen<DestoryEntityResp>({this, &MapProxy::HandleDestoryEntityResp});
  AddPushListen<PushCityFall>({this, &MapProxy::HandlePushCityFall});
  AddPushListen<PushUpdateViewEntity>({this, &MapProxy::HandlePushUpdateViewEntity});
  AddPushListen<PushUpdateViewLine>({this, &MapProxy::HandlePushUpdateViewLine});
  AddPushListen<PushReconEntity>({this, &MapProxy::HandlePushReconEntity});
  AddPushListen<PushNewTerritory>({this, &MapProxy::HandlePushNewTerritory});
  AddPushListen<PushDestroyTerritory>({this, &MapProxy::HandlePushDestroyTerritory});
}

// ---- the view ----

void MapProxy::SendUpdateViewReq(Vec2 tile) {
  HOTFIX(this, tile);
  // A tile of (12.7, 30.2) asks for the view around (12, 30).
  SendUpdateViewReq(PositionOfTile(tile));
}

void MapProxy::SendUpdateViewReq(const PB::Proto::Position& center) {
  HOTFIX(this, center);
  PB::Proto::UpdateViewReq request;
  *request.mutable_center() = center;
  // Sent without waiting, because it goes out again and again while the player slides over the
  // map.
  SendRequest(request, ConnectType::Game, /*isWaiting=*/false);
  MapViewMgr::Instance()->UpdateViewPosition(center);
  // The old data is cleared as soon as the request is out. Doing it in the answer's handler would
  // throw away what was pushed for the new view in the meantime.
  MapViewMgr::Instance()->ClearPushMapData();
  Debuger::Log("SendUpdateViewReq Center=({0},{1})", center.x(), center.y());
}

void MapProxy::HandlePushUpdateViewEntity(const PB::Proto::PushUpdateViewEntity& push) {
  HOTFIX(this, push);
  MapViewMgr::Instance()->UpdatePushMapEntity(push.entitys());
  MapViewMgr::Instance()->UpdatePushMapTerritory(push.territories());
}
void MapProxy::HandlePushUpdateViewLine(const PB::Proto::PushUpdateViewLine& push) {
  HOTFIX(this, push);
  MapViewMgr::Instance()->UpdatePushArmyLine(push.lines());
}
void MapProxy::HandleUpdateViewResp(const PB::Proto::UpdateViewResp& resp) {
  HOTFIX(this, resp);
  // The answer's own content is not read: what is to be shown has come through the pushes, and
  // this is the signal to use it.
  MapViewMgr::Instance()->UpdateMapView();
}

void MapProxy::SendRemoveViewReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::RemoveViewReq());
}
void MapProxy::HandleRemoveViewResp(const PB::Proto::RemoveViewResp& resp) {
  HOTFIX(this, resp);
}

// ---- what comes and goes ----

void MapProxy::HandleNewEntityResp(const PB::Proto::NewEntityResp& push) {
  HOTFIX(this, push);
  MapViewMgr::Instance()->PushNewEntity(push.entitys());
}
void MapProxy::HandleDestoryEntityResp(const PB::Proto::DestoryEntityResp& push) {
  HOTFIX(this, push);
  // Unlike new entities, which go straight to the view manager, a removal is only announced here
  // and carried out by whoever listens.
  SendNotification(MapNetNotifyPublic::MsgEventDestoryEntityResp, push);
}
void MapProxy::HandlePushNewTerritory(const PB::Proto::PushNewTerritory& push) {
  HOTFIX(this, push);
  if (push.has_territory()) MapViewMgr::Instance()->PushNewTerritory(push.territory());
}
void MapProxy::HandlePushDestroyTerritory(const PB::Proto::PushDestroyTerritory& push) {
  HOTFIX(this, push);
  // The territory has to leave both the view's data and the zones, which know it by the same
  // number.
  MapViewMgr::Instance()->ForgetTerritory(push.id());
  MapZoneMgr::Instance()->ClearMapZone(push.id());
}
void MapProxy::HandleMapEventResp(const PB::Proto::MapEventResp& push) {
  HOTFIX(this, push);
  SendNotification(MapNetNotifyPublic::MsgEventMapEventResp, push);
}

// ---- questions ----

void MapProxy::SendReadFieldReq(int fieldID) {
  HOTFIX(this, fieldID);
  PB::Proto::ReadFieldReq request;
  request.set_id(fieldID);
  SendRequest(request);
}
void MapProxy::HandleReadFieldResp(const PB::Proto::ReadFieldResp& resp) {
  HOTFIX(this, resp);
  Debuger::Log("ReadFieldResp id={0} produce_speed={1} produce_value={2} time={3}", resp.id(), resp.produce_speed(),
               resp.produce_value(), resp.time());
  SendNotification(MapNetNotifyPublic::MsgEventReadFieldResp, resp);
}

void MapProxy::SendReadCapacityInfoReq(int buildID, Delegate<void(int)> onLimit) {
  HOTFIX(this, buildID, onLimit);
  // There is one place for the callback, so a new question replaces the callback of the one
  // before.
  _readCapacityInfoReqAction = std::move(onLimit);
  PB::Proto::ReadCapacityInfoReq request;
  request.set_map_build_id(buildID);
  SendRequest(request);
}
void MapProxy::HandleReadCapacityInfoResp(const PB::Proto::ReadCapacityInfoResp& resp) {
  HOTFIX(this, resp);
  // If A and then B are asked, A's answer finds B's request still open and is dropped, as the
  // stored callback is already B's. The callback is taken out before it runs, so it may ask anew
  // without its new callback being wiped.
  if (!Net::IsOpen<PB::Proto::ReadCapacityInfoReq>())
    std::exchange(_readCapacityInfoReqAction, nullptr)(resp.top_limit());
}

void MapProxy::SendReconEntityListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::ReconEntityListReq());
}
void MapProxy::HandleReconEntityListResp(const PB::Proto::ReconEntityListResp& resp) {
  HOTFIX(this, resp);
  MapSpyMgr::Instance()->InitSpyInfo(resp.entitys());
}
void MapProxy::HandlePushReconEntity(const PB::Proto::PushReconEntity& push) {
  HOTFIX(this, push);
  if (push.has_entity()) MapSpyMgr::Instance()->NewRecon(push.entity());
}

// ---- the city moves ----

void MapProxy::SendMoveCityReq(Vec2 tile) {
  HOTFIX(this, tile);
  PB::Proto::MoveCityReq request;
  *request.mutable_pos() = PositionOfTile(tile);
  SendRequest(request);
}
void MapProxy::HandleMoveCityResp(const PB::Proto::MoveCityResp& resp) {
  HOTFIX(this, resp);
  // An answer without a position moves nothing and leaves the daily free move unspent.
  if (!resp.has_pos()) return Debuger::LogError("HandleMoveCityResp is null");
  SetDataMgr::Instance()->SetIsDailyFreeMoveCity(false);
  Debuger::Log("MoveCityResp Pos=({0},{1})", resp.pos().x(), resp.pos().y());
  SettleCastleAt(resp.pos());
  ForgetMarchWarnings();
}

void MapProxy::SendRandMoveCityReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::RandMoveCityReq());
}
void MapProxy::HandleRandMoveCityResp(const PB::Proto::RandMoveCityResp& resp) {
  HOTFIX(this, resp);
  if (!resp.has_pos()) return Debuger::LogError("HandleRandMoveCityResp is null");
  SettleCastleAt(resp.pos());
  // The player could not know the new place beforehand, so the camera is taken there; after a move
  // to a chosen tile this is not needed.
  JumpToNewCity(resp.pos());
  ForgetMarchWarnings();
}

void MapProxy::SendMoveCityToTerritoryReq(Vec2 tile) {
  HOTFIX(this, tile);
  PB::Proto::MoveCityToTerritoryReq request;
  *request.mutable_pos() = PositionOfTile(tile);
  SendRequest(request);
}
void MapProxy::HandleMoveCityToTerritoryResp(const PB::Proto::MoveCityToTerritoryResp& resp) {
  HOTFIX(this, resp);
  // Without a position the castle stays where it is.
  if (resp.has_pos()) SettleCastleAt(resp.pos());
}

void MapProxy::HandlePushCityFall(const PB::Proto::PushCityFall& push) {
  HOTFIX(this, push);
  if (!push.has_new_location()) return;
  // The castle moves at once, but the camera follows only when the player has confirmed the
  // message. The place is copied into the callback because the push may be gone by then.
  SettleCastleAt(push.new_location());
  UIMgr::Instance()
      ->MsgBox(UIUtil::XLAT("WallDefenseToZeroInfo"), MB::NO_CANCEL_COMMON)
      .OnConfirm([place = push.new_location()] { JumpToNewCity(place); });
}

}  // namespace KorvGame
