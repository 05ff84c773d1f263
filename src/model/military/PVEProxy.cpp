/*
 * Carries the campaign's requests to the server and hands the replies to PVEDataMgr or on to the
 * listeners. OnRegister ties the handlers to their requests and pushes. Stage lists, battles and
 * attempts end up in PVEDataMgr, while the two rankings are passed on as they come. As long as a
 * march is shown, isMarching keeps a stage list from giving its result away.
 */
#include "model/military/PVEProxy.h"

#include "core/GlobalEventMgr.h"
#include "login/FromAbove.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/military/PVEDataMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "net/NetSocketMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_PROXY(PVEProxy)
KORV_FILLS(PVEProxy, SendPVEStageListReq)

void PVEProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<PVEStageListReq, PVEStageListResp>({this, &PVEProxy::HandlePVEStageListResp});
  AddMapping<PVEStageBattleReq, PVEStageBattleResp>({this, &PVEProxy::HandlePVEStageBattleResp});
  AddMapping<PVEBatchingBattleReq, PVEBatchingBattleResp>({this, &PVEProxy::HandlePVEBatchingBattleResp});
  AddMapping<PVEWinPassRankReq, PVEWinPassRankResp>({this, &PVEProxy::HandlePVEWinPassRankResp});
  AddMapping<PVEActScoreRankReq, PVEActScoreRankResp>({this, &PVEProxy::HandlePVEActScoreRankResp});
  AddMapping<PVERankTholdsReq, PVERankTholdsResp>({this, &PVEProxy::HandlePVERankTholdsResp});
  AddPushListen<PVERemainNumPush>({this, &PVEProxy::HandlePVERemainNumPush});
  AddPushListen<PVELeaderboardPush>({this, &PVEProxy::HandlePVELeaderboardPush});
}

void PVEProxy::SendPVEStageListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::PVEStageListReq());
}

// fightStageID must be set before the call, for the stage comes from nowhere else.
// WithChosenTroops then completes the request.
void PVEProxy::SendPVEStageBattleReq() {
  HOTFIX(this);
  PB::Proto::PVEStageBattleReq request;
  request.set_id(PVEDataMgr::Instance()->fightStageID);
  SendRequest(MapMarchDataCenter::Instance()->WithChosenTroops(request));
}

void PVEProxy::SendPVEBatchingBattleReq(int id, int count) {
  HOTFIX(this, id, count);
  PB::Proto::PVEBatchingBattleReq request;
  request.set_id(id);
  request.set_batching_num(count);
  SendRequest(request);
}

void PVEProxy::SendPVEWinPassRankReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::PVEWinPassRankReq());
}

void PVEProxy::SendPVEActScoreRankReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::PVEActScoreRankReq());
}

void PVEProxy::SendPVERankTholdsReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::PVERankTholdsReq());
}

// A list that comes during the march already holds its result, which the player isn't to see yet.
void PVEProxy::HandlePVEStageListResp(const PB::Proto::PVEStageListResp& resp) {
  HOTFIX(this, resp);
  // A list is dropped whole during a march: ApplyResult brings the stars, score and attempts from
  // the battle's own reply once it is shown.
  if (auto* campaign = PVEDataMgr::Instance(); !campaign->isMarching) {
    campaign->ResetStarData(resp.info());
    campaign->UpdateRemainNum(resp.remain_num());
  }
  // Sent even when the list was dropped, so listeners must cope with unchanged data.
  SendNotification(PVENotifyPublic::UpdatePVEChapterData);
}

void PVEProxy::HandlePVEStageBattleResp(const PB::Proto::PVEStageBattleResp& resp) {
  HOTFIX(this, resp);
  SendNotification(PVENotifyPublic::MessagePVEStageAttack);
  auto* campaign = PVEDataMgr::Instance();
  // fightStageID may already be another stage when the reply comes, so the stage is asked of the
  // request that it answers.
  campaign->ShowPveStageResultWindow(Net::Answered(&PB::Proto::PVEStageBattleReq::id, campaign->fightStageID), resp);
}

void PVEProxy::HandlePVEBatchingBattleResp(const PB::Proto::PVEBatchingBattleResp& resp) {
  HOTFIX(this, resp);
  // The attempts are stored at once; only the window with the items waits.
  PVEDataMgr::Instance()->UpdateRemainNum(resp.remain_num());
  // Takes a copy of the reply, since the lambda runs half a second later, when the reference may
  // no longer hold.
  const auto show = [this, resp] {
    SendNotification(PVENotifyPublic::ShowBatchingFightResultWindow, resp.id(),
                     std::vector(resp.items().begin(), resp.items().end()));
  };
  TimeDataMgr::Instance()->DelayedExecute(0.5f, {this, show});
}

void PVEProxy::HandlePVEWinPassRankResp(const PB::Proto::PVEWinPassRankResp& resp) {
  HOTFIX(this, resp);
  GlobalEventMgr::Instance()->Broadcast(PVENotifyPublic::LevelRankResp, resp);
}

void PVEProxy::HandlePVEActScoreRankResp(const PB::Proto::PVEActScoreRankResp& resp) {
  HOTFIX(this, resp);
  GlobalEventMgr::Instance()->Broadcast(PVENotifyPublic::ScoreRankResp, resp);
}

void PVEProxy::HandlePVERankTholdsResp(const PB::Proto::PVERankTholdsResp& resp) {
  HOTFIX(this, resp);
  // The rewards reach their listeners as ShowRankReward, which InitStageRewardList broadcasts.
  PVEDataMgr::Instance()->InitStageRewardList({resp.tholds().begin(), resp.tholds().end()});
}

void PVEProxy::HandlePVERemainNumPush(const PB::Proto::PVERemainNumPush& push) {
  HOTFIX(this, push);
  PVEDataMgr::Instance()->UpdateRemainNum(push.remain_num());
  SendNotification(PVENotifyPublic::UpdatePveRemainNum, push.remain_num());
  const auto& asked = QuickBuyUseDataMgr::Instance()->msg;
  // Only a quick-buy message about this kind of item is followed up; with none, or one about
  // another item, the push ends here.
  if (!asked || asked->subType != ItemSubType::PveTrialStone) return;
  // A new body, so that the stored one is left as it was.
  const auto now = std::make_shared<QuickBuyMsgBody>(ItemSubType::PveTrialStone);
  now->ownNum = push.remain_num();
  SendNotification(QuickBuyUseNotifyPub::UPDATE_QUICKBUYUSE_WINDOW, now);
}

void PVEProxy::HandlePVELeaderboardPush(const PB::Proto::PVELeaderboardPush& push) {
  // Passes the push on without storing it; PVERankData changes through UpdateActInfo, which isn't
  // called here.
  HOTFIX(this, push);
  SendNotification(PVENotifyPublic::LeaderboardPush, push);
}

}  // namespace KorvGame
