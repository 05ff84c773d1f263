/*
 * Sends the player's march requests and passes on what the server answers or pushes. OnRegister
 * ties replies and pushes to their handlers. Requests that take soldiers along read the choice
 * from MapMarchDataCenter at the moment of sending, so it has to be complete by then. Replies with
 * something to show lead to notifications, broadcasts or toasts; pushes about the march queue go
 * into the stores first and are announced afterwards. News of single lines is dropped outside the
 * map scene.
 */
#include "model/military/MarchProxy.h"

#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/city/OverviewDataMgr.h"
#include "model/map/Coordinate.h"
#include "model/map/FromAbove.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/FromAbove.h"
#include "model/military/MapMarchDataCenter.h"
#include "net/NetSocketMgr.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_PROXY(MarchProxy)
KORV_FILLS(MarchProxy, SendMarchQueueInfoReq)

using namespace PB::Proto;

namespace {

// Takes the choice as it stands now, with the companion's id, which is 0 when he stays at home.
// Request must have the soldiers and take_pet_id fields.
template <class Request>
Request WithChosenTroops() {
  return MapMarchDataCenter::Instance()->WithChosenTroops<Request>();
}

bool AreLinesShown() {
  return SceneMgr::Instance()->CurrSceneType() == SceneType::Map;
}

}  // namespace

void MarchProxy::OnRegister() {
  HOTFIX(this);
  const auto pushesTell = [](const auto&) {};  // what came of it
  AddMapping<DecLineTimeReq, DecLineTimeResp>({this, &MarchProxy::HandleDecLineTimeResp});
  AddMapping<RecallReq, RecallResp>({this, &MarchProxy::HandleRecallResp});
  AddMapping<MarchQueueInfoReq, MarchQueueInfoResp>(pushesTell);
  AddMapping<QuitEntityReq, QuitEntityResp>({this, &MarchProxy::HandleQuitEntityResp});
  AddMapping<ReconReq, ReconResp>(pushesTell);
  AddMapping<CampReq, CampResp>(pushesTell);
  AddMapping<ConquestReq, ConquestResp>(pushesTell);
  AddMapping<RepatriateGarrisonReq, RepatriateGarrisonResp>({this, &MarchProxy::HandleRepatriateResp});
  AddMapping<ArmyLineDetailsReq, ArmyLineDetailsResp>({this, &MarchProxy::HandleArmyLineDetailsResp});
  AddMapping<GetGroupMonsterActionReq, GetGroupMonsterActionResp>({this, &MarchProxy::HandleGetGroupMonsterActionResp});
  AddPushListen<NewLineResp>({this, &MarchProxy::HandleNewLineResp});
  AddPushListen<DestoryLineResp>({this, &MarchProxy::HandleDestoryLineResp});
  AddPushListen<PushMarchQueueInfo>({this, &MarchProxy::HandlePushMarchQueueInfo});
  AddPushListen<PushMarchQueueState>({this, &MarchProxy::HandlePushMarchQueueState});
}

// ---- setting out ----

void MarchProxy::SendConquestReq(int id, MarchActionType action) {
  HOTFIX(this, id, action);
  Debuger::Log("SendConquestReq id={0} action={1}", id, int(action));
  auto request = WithChosenTroops<ConquestReq>();
  request.set_id(id);
  request.set_client_action(int(action));
  SendRequest(request, ConnectType::Game, /*isWaiting=*/false);
}

void MarchProxy::SendGroupToReq(int id, int gatherSeconds, MarchActionType action) {
  HOTFIX(this, id, gatherSeconds, action);
  auto request = WithChosenTroops<GroupToReq>();
  request.set_id(id);
  request.set_time_option(gatherSeconds);
  request.set_client_action(int(action));
  SendRequest(request);
}

void MarchProxy::SendCampReq(Vec2 tile) {
  HOTFIX(this, tile);
  auto request = WithChosenTroops<CampReq>();
  *request.mutable_pos() = PositionOfTile(tile);
  SendRequest(request);
}

void MarchProxy::SendReconReq(int id, MarchActionType action) {
  HOTFIX(this, id, action);
  ReconReq request;
  request.set_id(id);
  request.set_client_action(int(action));
  SendRequest(request);
}

// ---- hurrying and calling home ----

void MarchProxy::SendRecallReq(int lineID, int itemID) {
  HOTFIX(this, lineID, itemID);
  // The request sends only the line's id, so the item is kept here until the reply names that
  // line. A second recall of the same line overwrites the first item.
  recallItems_[lineID] = itemID;
  RecallReq request;
  request.set_id(lineID);
  SendRequest(request);
}

void MarchProxy::HandleRecallResp(const RecallResp& resp) {
  HOTFIX(this, resp);
  Debuger::Log("RecallResp id={0}", resp.id());
  // Extracting also forgets the entry, so a repeated reply for the same line shows no second tip.
  // An unknown line gives an empty handle, which stays silent, as does a stored item of 0.
  const auto used = recallItems_.extract(resp.id());
  if (used && used.mapped()) SendNotification(NotifyPublic::ITEM_BUY_AND_USE_TIPS, used.mapped());
}

void MarchProxy::SendDecLineTimeReq(int lineID, int itemID) {
  HOTFIX(this, lineID, itemID);
  Debuger::Log("SendDecLineTimeReq item={0}", itemID);
  DecLineTimeReq request;
  request.set_id(lineID);
  request.set_item_id(itemID);
  SendRequest(request);
}

void MarchProxy::HandleDecLineTimeResp(const DecLineTimeResp& resp) {
  HOTFIX(this, resp);
  // The item is read from the answered request, unlike the recall, which needs its own map. With
  // 0, the fallback, no tip appears.
  if (const int item = Net::Answered(&DecLineTimeReq::item_id, 0))
    SendNotification(NotifyPublic::ITEM_BUY_AND_USE_TIPS, item);
}

void MarchProxy::SendQuitEntityReq(int id) {
  HOTFIX(this, id);
  // Goes out at once, without waiting for the server; EntityLeft is broadcast only when the reply
  // arrives.
  SendNotification(MapNotifyPublic::MessageQuitEntity);
  QuitEntityReq request;
  request.set_id(id);
  SendRequest(request);
}

void MarchProxy::HandleQuitEntityResp(const QuitEntityResp& resp) {
  HOTFIX(this, resp);
  GlobalEventMgr::Instance()->Broadcast(EntityLeft, resp.id());
}

void MarchProxy::SendRepatriateReq(int buildID, int playerID) {
  HOTFIX(this, buildID, playerID);
  RepatriateGarrisonReq request;
  request.set_build_id(buildID);
  request.set_player_id(playerID);
  SendRequest(request);
}

void MarchProxy::HandleRepatriateResp(const RepatriateGarrisonResp& resp) {
  HOTFIX(this, resp);
  SendNotification(MapNetNotifyPublic::MsgRepatriateResp);
}

// ---- asking ----

void MarchProxy::SendArmyLineDetailsReq(int lineID) {
  HOTFIX(this, lineID);
  ArmyLineDetailsReq request;
  request.set_line_id(lineID);
  SendRequest(request);
}

void MarchProxy::HandleArmyLineDetailsResp(const ArmyLineDetailsResp& resp) {
  HOTFIX(this, resp);
  // The player may have left the map while the reply was on its way, so the scene is checked now
  // and not when asking.
  if (!resp.has_line() || !AreLinesShown()) return;
  // The window is opened from the callback, so it waits until ShowLine calls back.
  Above::MapMarchMgr::ShowLine(resp.line(),
                               {this, [this] { SendNotification(MapNotifyPublic::ShowMarchTroopDetailWindow); }});
}

void MarchProxy::Send_GetGroupMonsterActionReq(int actionID, int initiatorID) {
  HOTFIX(this, actionID, initiatorID);
  GetGroupMonsterActionReq request;
  request.set_action_id(actionID);
  request.set_initiator_id(initiatorID);
  SendRequest(request);
}

void MarchProxy::HandleGetGroupMonsterActionResp(const GetGroupMonsterActionResp& resp) {
  HOTFIX(this, resp);
  if (resp.is_group())
    SendNotification(MapNotifyPublic::ShowMassWnd);
  else
    ToastOfKey("Monster_Mass_End");
}

void MarchProxy::SendMarchQueueInfoReq() {
  HOTFIX(this);
  // The reply's handler is empty; the list reaches the stores through HandlePushMarchQueueInfo.
  SendRequest(MarchQueueInfoReq());
}

// ---- pushes ----

void MarchProxy::HandleNewLineResp(const NewLineResp& push) {
  HOTFIX(this, push);
  if (!AreLinesShown()) return;
  Above::MapViewMgr::PushNewLine(push.lines());
}

void MarchProxy::HandleDestoryLineResp(const DestoryLineResp& push) {
  HOTFIX(this, push);
  if (AreLinesShown()) SendNotification(MapNetNotifyPublic::MsgEventDestoryLineResp, push);
}

void MarchProxy::HandlePushMarchQueueInfo(const PushMarchQueueInfo& push) {
  HOTFIX(this, push);
  // The store comes before the notification, so whoever reacts to UpdateMarchQueue finds the new
  // list. The same order holds for OverviewDataMgr and UPDATE_MARCH_QUEUE_DATA below. Unlike the
  // line pushes, this doesn't depend on the scene.
  MapMarchQueueMgr::Instance()->UpdateMarchQueue(push.queue());
  for (const MarchQueue& entry : push.queue())
    Debuger::Log("MarchQueue id={0} pos={1},{2} rate={3} time={4}/{5} type={6} action={7} state={8} dest={9}",
                 entry.id(), entry.pos().x(), entry.pos().y(), entry.progress().line_pos_rate(),
                 entry.progress().pass_time(), entry.progress().total_time(), entry.type(), entry.client_action(),
                 entry.state_pairs().empty() ? "null" : std::to_string(entry.state_pairs(0).id()), entry.dest_id());
  SendNotification(MapNotifyPublic::UpdateMarchQueue);
  // Gets the raw records, including those that MapMarchQueueMgr leaves out as over or without an
  // action.
  OverviewDataMgr::Instance()->UpdateMarchQueue(push.queue());
  SendNotification(NotifyPublic::UPDATE_MARCH_QUEUE_DATA);
}

void MarchProxy::HandlePushMarchQueueState(const PushMarchQueueState& push) {
  HOTFIX(this, push);
  // No notification is sent here: the store tells its own listeners through OnMarchStateChanged,
  // and does nothing for a march it doesn't know or for states that give no action.
  MapMarchQueueMgr::Instance()->UpdateOneQueueState(push.queue());
}

}  // namespace KorvGame
