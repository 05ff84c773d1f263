#pragma once

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class DailyTaskBoxChangePush;
class DailyTaskListResp;
class DailyTaskScoreIncreasePush;
class RecvDailyTaskRewardResp;
}  // namespace PB::Proto

// The service of the daily tasks. Every list that it asks for opens the task window.
class DailyTaskProxy : public BaseProxy<DailyTaskProxy> {
 public:
  void OnRegister() override;
  void SendQueryDailyTaskListReq();
  void SendQueryRecvDailyTaskRewardReq(int id);

 private:
  void HandleListResp(const PB::Proto::DailyTaskListResp& resp);
  void HandleRewardResp(const PB::Proto::RecvDailyTaskRewardResp& resp);
  void HandleScorePush(const PB::Proto::DailyTaskScoreIncreasePush& push);
  void HandleBoxChangePush(const PB::Proto::DailyTaskBoxChangePush& push);

  int rewardID = 0;  // the chest asked for last: the reply doesn't name it
};

}  // namespace KorvGame
