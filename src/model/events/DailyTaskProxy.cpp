/*
 * Carries the daily tasks between the server and DailyTaskDataCenter. Replies and pushes come in
 * through the handlers set up in OnRegister. Each handler writes to the store first and sends its
 * notification afterwards, so that a listener reading the store finds the new values.
 */
#include "model/events/DailyTaskProxy.h"

#include "core/NotifyPublic.h"
#include "model/events/DailyTaskDataCenter.h"
#include "model/events/Rewards.h"
#include "net/NetSocketMgr.h"
#include "protocol/DailyTask.pb.h"

namespace KorvGame {

KORV_PROXY(DailyTaskProxy)

void DailyTaskProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<DailyTaskListReq, DailyTaskListResp>({this, &DailyTaskProxy::HandleListResp});
  AddMapping<RecvDailyTaskRewardReq, RecvDailyTaskRewardResp>({this, &DailyTaskProxy::HandleRewardResp});
  AddPushListen<DailyTaskScoreIncreasePush>({this, &DailyTaskProxy::HandleScorePush});
  AddPushListen<DailyTaskBoxChangePush>({this, &DailyTaskProxy::HandleBoxChangePush});
}

void DailyTaskProxy::SendQueryDailyTaskListReq() {
  HOTFIX(this);
  // Changes nothing in the store; HandleListResp does that when the reply comes.
  SendRequest(PB::Proto::DailyTaskListReq());
}

void DailyTaskProxy::SendQueryRecvDailyTaskRewardReq(int id) {
  HOTFIX(this, id);
  // Kept for HandleRewardResp, which needs the id to mark the chest.
  rewardID = id;
  PB::Proto::RecvDailyTaskRewardReq request;
  request.set_id(id);
  SendRequest(request);
}

void DailyTaskProxy::HandleListResp(const PB::Proto::DailyTaskListResp& resp) {
  HOTFIX(this, resp);
  auto* day = DailyTaskDataCenter::Instance();
  day->ResetData(resp.item());
  day->ResetBoxState(resp.stateitem());
  day->UpdateTotalScore(resp.total_score());
  // The opening and end times aren't put in the store, so this notification is the one place where
  // listeners get them.
  SendNotification(NotifyPublic::UPDATE_DAILY_TASK_DATA,
                   DailyTaskVO{resp.total_score(), resp.open_time(), resp.end_time()});
}

void DailyTaskProxy::HandleRewardResp(const PB::Proto::RecvDailyTaskRewardResp& resp) {
  HOTFIX(this, resp);
  // Has no effect if the last list of states didn't contain the chest.
  DailyTaskDataCenter::Instance()->UpdateBoxState(Net::Answered(&PB::Proto::RecvDailyTaskRewardReq::id, rewardID));
  Rewards::Show(resp.item());
  SendNotification(NotifyPublic::UPDATE_BOX_BTN_STATE);
}

// The total waits for the next list.
void DailyTaskProxy::HandleScorePush(const PB::Proto::DailyTaskScoreIncreasePush& push) {
  HOTFIX(this, push);
  // Replaces all the states, so a chest left out of this push reads as claimed from now on.
  DailyTaskDataCenter::Instance()->ResetBoxState(push.stateitem());
  SendNotification(NotifyPublic::DAILY_TASK_SCORE_INCREASE_TIPS, push.increase_score());
}

void DailyTaskProxy::HandleBoxChangePush(const PB::Proto::DailyTaskBoxChangePush& push) {
  HOTFIX(this, push);
  DailyTaskDataCenter::Instance()->SetReceiveBoxNum(push.receive_num());
  SendNotification(NotifyPublic::DAILY_TASK_BOX_CHANGE_PUSH);
}

}  // namespace KorvGame
