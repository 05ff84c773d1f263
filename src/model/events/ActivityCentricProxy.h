/*
 * Gives the rest of the client one Send method for each request about activities and keeps the
 * handlers of the answers private. A Send method returns nothing: the result arrives later in a
 * handler, so a caller has to listen for the notification or read ActivityDataMgr. The handlers
 * are reached through the entries made in OnRegister, and the groups of private methods follow the
 * order of the public ones.
 */
#pragma once

#include <vector>

#include "core/Proxy.h"
#include "protocol/Activity.pb.h"

namespace KorvGame {

// The service of all activities. What it hears goes to ActivityDataMgr, or to the windows by ActivityNotifyPublic.
class ActivityCentricProxy : public BaseProxy<ActivityCentricProxy> {
 public:
  // Answers and pushes reach the private handlers only through the entries made here.
  void OnRegister() override;

  // ---- the centre and its red marks ----
  void SendActivityGiftRedRemindReadReq(int type, bool is_activity);
  // The answer leads either to a place on the map or to a message box.
  void SendMagicminActivityReq();

  // ---- the great deeds ----
  void SendGoldActivityReq();
  // The answer is announced with the id of the box alone.
  void SendGoldActivityBoxDrawReq(int box_id, int type);
  void SendGoldSubActivityRankReq();
  void SendGoldTotalActivityRankReq();

  // ---- signing in ----
  void SendSignInSevenDaysDrawReq();

  // ---- lord honour ----
  void SendActiveListReq(int type);
  // The type has to be the one under which the id was listed.
  void SendActiveReciveReq(int type, int id);

  // ---- the road of the first seven days ----
  void Send7DayEndTimeReq();
  // An empty list is sent as it is.
  void SendRoad7DayTaskDetailReq(const std::vector<int>& taskIds);
  void SendRecvRoad7DayRewardReq(int taskId);
  // Takes no id, unlike the reward of a single task.
  void SendRoad7DayFinalRewardReq();

  // ---- spending ----
  void SendCumulativeResourceReq();
  // Leads to a second request, as the state is asked for again after the claim.
  void SendDrawCumulativeResourceAwardReq(int id);

  // ---- sharing ----
  void SendShareActivityAchieveReq();
  void SendShareActivityDrawAwardsReq();
  // The unread mark goes when the answer comes, not with this call.
  void SendTodayReadReq();

  // ---- exchanges ----
  void SendExchangeAwardsReq(int box_id);

  // ---- the holidays ----
  void SendDrawChristmasAwardsReq(int day);

  // ---- the wheel ----
  void SendLuckyDrawActivityReq(bool is_group);
  // The box is noted as drawn only once the answer has come.
  void SendLuckyDrawBoxDrawReq(int box_id);

 private:
  void HandleActivityListPush(const PB::Proto::ActivityListPush& push);
  void HandActivityGiftRedRemindPush(const PB::Proto::ActivityGiftRedRemindPush& push);
  void HandActivityGiftRedRemindReadResp(const PB::Proto::ActivityGiftRedRemindReadResp& resp);
  void HandMagicminActivityResp(const PB::Proto::MagicminActivityResp& resp);

  void HandGoldActivityResp(const PB::Proto::GoldActivityResp& resp);
  void HandGoldActivityBoxDrawResp(const PB::Proto::GoldActivityBoxDrawResp& resp);
  void HandGoldSubActivityRankResp(const PB::Proto::GoldSubActivityRankResp& resp);
  void HandGoldTotalActivityRankResp(const PB::Proto::GoldTotalActivityRankResp& resp);

  // Changes the day from counting from 1 to counting from 0.
  void HandleSignInSevenDaysPush(const PB::Proto::SignInSevenDaysPush& push);
  void HandleSignInSevenDaysDrawResp(const PB::Proto::SignInSevenDaysDrawResp& resp);

  void HandleActiveListResp(const PB::Proto::ActiveListResp& resp);
  void HandleActiveReciveResp(const PB::Proto::ActiveReciveResp& resp);

  void Handle7DayEndTimeResp(const PB::Proto::SevenDayActivityTimeResp& resp);
  void HandleRoad7DayTaskDetailResp(const PB::Proto::ActivitySevenDayResp& resp);
  // Ignores an answer that has no task state.
  void HandleRecvRoad7DayResp(const PB::Proto::DrawSevenDayActivityResp& resp);
  void HandleRoad7DayFinalRewardResp(const PB::Proto::DrawSevenDayTotalAwardsResp& resp);
  // Tells the listeners only if there is something unclaimed.
  void HandleRoad7DayNoticePush(const PB::Proto::PushSevenDayUnclaimedLst& push);

  void HandleCumulativiResourceResp(const PB::Proto::CumulativeResourceResp& resp);
  void HandleDrawCumulativiResourceResp(const PB::Proto::DrawCumulativeResourceAwardResp& resp);

  // Also marks the activity as open.
  void HandShareActivityPush(const PB::Proto::ShareActivityPush& push);
  void HandTodayReadResp(const PB::Proto::TodayReadResp& resp);
  void HandShareActivityAchieveResp(const PB::Proto::ShareActivityAchieveResp& resp);
  void HandShareActivityDrawAwardsResp(const PB::Proto::ShareActivityDrawAwardsResp& resp);

  void HandExchangeActivityPush(const PB::Proto::ExchangeActivityPush& push);
  void HandExchangeAwardsResp(const PB::Proto::ExchangeAwardsResp& resp);

  // The first push also shows the trees in the city.
  void HandChristmasSevenDayPush(const PB::Proto::ChristmasSevenDayPush& push);
  void HandDrawChristmasAwardsResp(const PB::Proto::DrawChristmasAwardsResp& resp);

  void HandLuckyDrawActivityPush(const PB::Proto::LuckyDrawActivityPush& push);
  // Keeps the free turns and the total up to date between pushes.
  void HandLuckyDrawActivityResp(const PB::Proto::LuckyDrawActivityResp& resp);
  void HandLuckyDrawBoxDrawResp(const PB::Proto::LuckyDrawBoxDrawResp& resp);
};

}  // namespace KorvGame
