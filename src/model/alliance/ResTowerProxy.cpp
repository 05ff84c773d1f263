/*
 * Keeps the client's view of the contest: its step, when that step ends and the list of towers.
 * The answer to SendResTowerActReq and the server's push both end in UpdateActivity, which
 * replaces all three and announces the step. After that the clock's tick makes the one change the
 * client decides itself, from WaitHide to WaitShow. Questions about a single tower go out with its
 * number, and their answers are passed on to listeners without being kept, except for the count of
 * trades left.
 */
#include "model/alliance/ResTowerProxy.h"

#include "config/AllianceTables.h"
#include "config/TableDataMgr.h"
#include "core/GlobalEventMgr.h"
#include "login/FromAbove.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_PROXY(ResTowerProxy)
KORV_FILLS(ResTowerProxy, SendResTowerActReq)

void ResTowerProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  using P = ResTowerProxy;
  // The answers to a trade and to an allotment change nothing here, so their handlers are empty.
  AddMapping<ResTowerTradeReq, ResTowerTradeResp>([](const ResTowerTradeResp&) {});
  AddMapping<ResTowerActReq, ResTowerActResp>({this, &P::OnResTowerActResp});
  AddMapping<ResTowerKingReq, ResTowerKingResp>({this, &P::OnResTowerKingResp});
  AddMapping<ResTowerLogReq, ResTowerLogResp>({this, &P::OnResTowerLogResp});
  AddMapping<ResTowerTaxReq, ResTowerTaxResp>({this, &P::OnResTowerTaxResp});
  AddMapping<ResTowerAllocReq, ResTowerAllocResp>([](const ResTowerAllocResp&) {});
  AddMapping<ResTowerTradeInfoReq, ResTowerTradeInfoResp>({this, &P::OnResTowerTradeInfoResp});
  AddMapping<ResTowerMemberReq, ResTowerMemberResp>({this, &P::OnResTowerMemberResp});
  AddPushListen<ResTowerStatePush>({this, &P::OnResTowerStatePush});
  // Until the server has spoken both end times stay at INT_MAX, and OnSecond does nothing in this
  // step.
  CurrentStep = ResTowerActiveStep::WaitShow;
}

void ResTowerProxy::OnRemove() {
  HOTFIX(this);
  // Undoes the Add in UpdateActivity; left in place, the clock would go on calling a proxy that
  // has been removed.
  TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &ResTowerProxy::OnSecond});
}

// ---- the steps ----

void ResTowerProxy::ReadCfgData() {
  HOTFIX(this);
  const auto row = TableDataMgr::GetTable<ActivityResTowerTable>()->GetOnlyCfg();
  // Without a row the earlier values stay, which at first are zero lengths and empty keys; the
  // request is sent all the same.
  if (!row) return;
  FirstPreShowDay = row->firstforeshow();
  PreShowStepLen = row->state(2).p2();
  // The table lists its keys as fight, allot, wait, the reverse of the enum's numbers 50 to 52.
  FightStepKey = row->statekey(0);
  AllotStepKey = row->statekey(1);
  WaitStepKey = row->statekey(2);
}

void ResTowerProxy::SendResTowerActReq() {
  HOTFIX(this);
  // Comes before the request because UpdateActivity needs the lengths from the table when the
  // answer arrives.
  ReadCfgData();
  SendRequest(PB::Proto::ResTowerActReq());
}

void ResTowerProxy::OnResTowerActResp(const PB::Proto::ResTowerActResp& resp) {
  HOTFIX(this, resp);
  // Has to be set before UpdateActivity, which chooses the length of the announcement by it.
  IsFirstAct = resp.is_first();
  UpdateActivity(resp.state(), resp.timestamp(), resp.towers());
}

void ResTowerProxy::OnResTowerStatePush(const PB::Proto::ResTowerStatePush& push) {
  HOTFIX(this, push);
  // After a push the announcement is measured by PreShowStepLen, whatever the last answer said
  // about a first contest.
  IsFirstAct = false;
  UpdateActivity(push.state(), push.time_stamp(), push.towers());
}

void ResTowerProxy::UpdateActivity(int state, int endTime,
                                   const google::protobuf::RepeatedPtrField<PB::Proto::TowerInfo>& towers) {
  HOTFIX(this, state, endTime, towers);
  auto* clock = TimeDataMgr::Instance();
  StepEndTime = endTime;
  CurrentStep = ResTowerActiveStep(state);
  if (CurrentStep == ResTowerActiveStep::WaitShow) {
    // For the waiting step endTime is the start of the contest, so the announcement lies one lead
    // time before it. With endTime 1000000 and PreShowStepLen 86400 it falls at 913600: a server
    // time of 900000 gives WaitHide, 913600 or later stays WaitShow.
    ShowStepEndTime = endTime - (IsFirstAct ? FirstPreShowDay * TimeDataMgr::DaySeconds : PreShowStepLen);
    if (clock->ServerTime() < ShowStepEndTime) CurrentStep = ResTowerActiveStep::WaitHide;
  }
  // Not at registration: services are made before there is a clock, and outlive it.
  if (!clock->OnSecondEvent.Has({this, &ResTowerProxy::OnSecond}))
    clock->OnSecondEvent.Add({this, &ResTowerProxy::OnSecond});
  // The whole list is replaced, so a pointer from GetTowerInfo is dead after this even if the step
  // is the same. It is done before TellStep so that listeners find the new towers.
  Towers.assign(towers.begin(), towers.end());
  TellStep();
}

// Every other change of step is the server's.
void ResTowerProxy::OnSecond(int st) {
  HOTFIX(this, st);
  // The tick equal to ShowStepEndTime still returns: with 913600 the change comes at 913601. In
  // the other steps a tick has no effect.
  if (CurrentStep != ResTowerActiveStep::WaitHide || st <= ShowStepEndTime) return;
  CurrentStep = ResTowerActiveStep::WaitShow;
  TellStep();
}

// Runs for each answer and push, even when the step has not changed, so listeners must bear being
// told the same step twice.
void ResTowerProxy::TellStep() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->Broadcast(ResTowerNotifyPublic::ResTower_ActivityStepChange, CurrentStep);
  SendNotification(ResTowerNotifyPublic::ResTower_ActivityStepChange, CurrentStep);
}

std::string ResTowerProxy::GetCurrentActKey() const {
  HOTFIX(this);
  switch (CurrentStep) {
    case ResTowerActiveStep::WaitHide:
    case ResTowerActiveStep::WaitShow:
      return WaitStepKey;
    case ResTowerActiveStep::Allot:
      return AllotStepKey;
    case ResTowerActiveStep::Fight:
      return FightStepKey;
  }
  // Reached when the server sends a number outside the enum, since UpdateActivity casts it
  // unchecked.
  return "";
}

// Takes the number from the tables, not the entityId used by the requests below, and gives null
// for a tower that is not in the last list.
const PB::Proto::TowerInfo* ResTowerProxy::GetTowerInfo(int cfgId) const {
  HOTFIX(this, cfgId);
  const auto found = std::ranges::find(Towers, cfgId, &PB::Proto::TowerInfo::cfg_id);
  return found == Towers.end() ? nullptr : &*found;
}

// ---- one tower ----

template <class Request>
void ResTowerProxy::AskAbout(int entityId) {
  HOTFIX(this, entityId);
  // Serves the requests that need nothing but tower_id. The request's type settles, through the
  // mappings in OnRegister, which handler gets the answer.
  Request req;
  req.set_tower_id(entityId);
  SendRequest(req);
}

void ResTowerProxy::SendMenberReq(int entityId) {
  HOTFIX(this, entityId);
  AskAbout<PB::Proto::ResTowerMemberReq>(entityId);
}

void ResTowerProxy::SendResTowerTaxReq(int entityId) {
  HOTFIX(this, entityId);
  AskAbout<PB::Proto::ResTowerTaxReq>(entityId);
}

void ResTowerProxy::SendResTowerTradeInfoReq(int entityId) {
  HOTFIX(this, entityId);
  AskAbout<PB::Proto::ResTowerTradeInfoReq>(entityId);
}

void ResTowerProxy::SendResTowerTradeReq(int id) {
  HOTFIX(this, id);
  // The answer is dropped, so TodayRemainTimes does not move here; it is refreshed by the answer
  // to SendResTowerTradeInfoReq.
  AskAbout<PB::Proto::ResTowerTradeReq>(id);
}

void ResTowerProxy::SendResTowerWarRecordReq(int entityId) {
  HOTFIX(this, entityId);
  AskAbout<PB::Proto::ResTowerLogReq>(entityId);
}

void ResTowerProxy::SendResTowerEnsureAllotReq(int entityId, const std::vector<PB::Proto::AttrKV>& amounts) {
  HOTFIX(this, entityId, amounts);
  PB::Proto::ResTowerAllocReq req;
  req.set_tower_id(entityId);
  // The amounts are copied as they stand; neither their sum nor an empty list is checked here.
  req.mutable_alloc_items()->Add(amounts.begin(), amounts.end());
  SendRequest(req);
}

// Asks nobody: the map's record names the holder, and one receiver for four towers would mix up their answers.
void ResTowerProxy::SendResTowerOwnerReq(int entityId, OwnerReceiver callback) {
  HOTFIX(this, entityId, callback);
}

void ResTowerProxy::OnResTowerKingResp(const PB::Proto::ResTowerKingResp& resp) {
  HOTFIX(this, resp);
  if (_resTowerKingReqAction) return std::exchange(_resTowerKingReqAction, {})(resp);
  // A tower without a holder is told as a null pointer, which listeners must test for. Otherwise
  // they share a copy that may outlive the answer.
  GlobalEventMgr::Instance()->Broadcast(
      ResTowerNotifyPublic::ResTower_WinnerResp,
      resp.has_player() ? std::make_shared<PB::Proto::BitPlayer>(resp.player()) : nullptr);
}

void ResTowerProxy::OnResTowerLogResp(const PB::Proto::ResTowerLogResp& resp) {
  HOTFIX(this, resp);
  GlobalEventMgr::Instance()->Broadcast(ResTowerNotifyPublic::ResTower_WarRecordResp, resp);
}

void ResTowerProxy::OnResTowerTaxResp(const PB::Proto::ResTowerTaxResp& resp) {
  HOTFIX(this, resp);
  // Sent as a notification only, so a listener at GlobalEventMgr does not hear it; the members'
  // answer below goes the same way.
  SendNotification(ResTowerNotifyPublic::ResTowerTaxResp, resp);
}

void ResTowerProxy::OnResTowerTradeInfoResp(const PB::Proto::ResTowerTradeInfoResp& resp) {
  HOTFIX(this, resp);
  // Stored before the broadcast, so that a listener reading the proxy sees the new count.
  TodayRemainTimes = resp.remain_times();
  GlobalEventMgr::Instance()->Broadcast(ResTowerNotifyPublic::ResTower_TradeInfoResp, resp);
}

void ResTowerProxy::OnResTowerMemberResp(const PB::Proto::ResTowerMemberResp& resp) {
  HOTFIX(this, resp);
  SendNotification(ResTowerNotifyPublic::ResTowerMemberResp, resp);
}

}  // namespace KorvGame
