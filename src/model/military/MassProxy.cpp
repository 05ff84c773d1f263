/*
 * Carries requests about the alliance's fights to the server and passes the answers on. OnRegister
 * ties each request to the handler of its answer and adds two pushes that come unasked. Where a
 * handler stores what arrived, in MassDataMgr or UnionHelper, it does so before it notifies, so
 * that listeners find the new state. The push of a single fight is only broadcast, and the answers
 * to recalling, disbanding and kicking end in LeaveWith.
 */
#include "model/military/MassProxy.h"

#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionHelper.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MapMarchDataCenter.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_PROXY(MassProxy)

using namespace PB::Proto;

void MassProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<UnionMemberFightingListReq, UnionMemberFightingListResp>({this, &MassProxy::HandleFightLstResp});
  AddMapping<GroupKickReq, GroupKickResp>({this, &MassProxy::HandleKickResp});
  AddMapping<DismissGroupReq, DismissGroupResp>({this, &MassProxy::HandleDisbandMassResp});
  AddMapping<UnionFightingLogReq, UnionFightingLogResp>({this, &MassProxy::HandleFightRecordResp});
  AddMapping<RecallGroupReq, RecallGroupResp>({this, &MassProxy::HandleRecallMassResp});
  AddMapping<SubscribeWarsReq, SubscribeWarsResp>({this, &MassProxy::HandleSubWarsResp});
  AddMapping<JoinGroupFightingReq, JoinGroupFightingResp>({this, &MassProxy::HandJoinGroupFightingResp});
  AddPushListen<UnionFightingPush>({this, &MassProxy::HandleFightingPush});
  AddPushListen<UnionFightingNoticePush>({this, &MassProxy::HandleUnionFightingNoticePush});
}

// ---- following the fights ----

void MassProxy::SendFightLstReq() {
  HOTFIX(this);
  SendRequest(UnionMemberFightingListReq());
}

void MassProxy::HandleFightLstResp(const UnionMemberFightingListResp& resp) {
  HOTFIX(this, resp);
  // The answer replaces the whole list, and Dict is emptied with it because its entries belong to
  // rows of fights that may be gone.
  MassDataMgr::Instance()->FightingLst.assign(resp.reports().begin(), resp.reports().end());
  MassDataMgr::Instance()->Dict.clear();
  SendNotification(MapNetNotifyPublic::MsgFightLstResp);
}

void MassProxy::SendDisableSubReq() {
  HOTFIX(this);
  SubscribeWarsReq request;
  request.set_enable(false);
  SendRequest(request);
}

// Each open window takes it in by itself.
void MassProxy::HandleFightingPush(const UnionFightingPush& push) {
  HOTFIX(this, push);
  // The stored FightingLst stays as it was; only the listeners get the report.
  GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::MassFightPushMsg, push.report());
}

void MassProxy::HandleUnionFightingNoticePush(const UnionFightingNoticePush& push) {
  HOTFIX(this, push);
  Debuger::Log("UnionFightingNoticePush {0}", push.fighting_num());
  UnionHelper::Instance()->warNum = push.fighting_num();
  SendNotification(MapNotifyPublic::UnionFightNoticePush);
}

void MassProxy::SendFightRecordReq() {
  HOTFIX(this);
  UnionFightingLogReq request;
  // The stored page moves on only when an answer arrives, so two requests in a row ask for the
  // same one: with page 2 stored, both ask for 3. After ResetFightRecord the first asks for 0.
  request.set_page(MassDataMgr::Instance()->CurFightRecordPage + 1);
  SendRequest(request);
}

void MassProxy::HandleFightRecordResp(const UnionFightingLogResp& resp) {
  HOTFIX(this, resp);
  auto* data = MassDataMgr::Instance();
  // The first answer with page 3 stores 3, and the second is dropped here, or its logs would be in
  // the record twice. A dropped answer sends no notification.
  if (resp.page() <= data->CurFightRecordPage) return;  // it was asked for twice
  data->CurFightRecordPage = resp.page();
  data->AddFightRecordData(resp.logs());
  SendNotification(MapNetNotifyPublic::MsgFightRecordResp);
}

// ---- steering a rally ----

void MassProxy::SendJoinGroupFightingReq(int id, int castle_id, int client_action,
                                         const std::vector<SoldierInfo>& soldiers) {
  HOTFIX(this, id, castle_id, client_action, soldiers);
  JoinGroupFightingReq request;
  request.set_id(id);
  request.set_castle_id(castle_id);
  request.set_client_action(client_action);
  request.mutable_soldiers()->Add(soldiers.begin(), soldiers.end());
  // The soldiers come from the caller, but the pet is the one MapMarchDataCenter holds at the
  // moment of sending, so it has to be chosen before this call.
  request.set_take_pet_id(MapMarchDataCenter::Instance()->CurrentLionId());
  SendRequest(request);
}

void MassProxy::SendRecallMassReq(int MassID) {
  HOTFIX(this, MassID);
  RecallGroupReq request;
  request.set_action_id(MassID);
  SendRequest(request);
}

void MassProxy::SendDisbandMassReq(int MassID) {
  HOTFIX(this, MassID);
  DismissGroupReq request;
  request.set_id(MassID);
  SendRequest(request);
}

void MassProxy::SendKickReq(int MassID, int UserID) {
  HOTFIX(this, MassID, UserID);
  GroupKickReq request;
  request.set_id(MassID);
  request.set_pid(UserID);
  SendRequest(request);
}

void MassProxy::HandleRecallMassResp(const RecallGroupResp& resp) {
  HOTFIX(this, resp);
  LeaveWith("RecallSuccess");
}

void MassProxy::HandleDisbandMassResp(const DismissGroupResp& resp) {
  HOTFIX(this, resp);
  LeaveWith("DisbandSuccess");
}

void MassProxy::HandleKickResp(const GroupKickResp& resp) {
  HOTFIX(this, resp);
  LeaveWith("KickMemberSuccesss");
}

// Changes no stored fight: after any of the three answers FightingLst is as it was before.
void MassProxy::LeaveWith(const char* toastKey) {
  HOTFIX(this, toastKey);
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  ToastOfKey(toastKey);
}

}  // namespace KorvGame
