#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/records/CellRecords.pb.h"
#include "core/PlayerStore.h"
#include "model/events/ActivityType.h"
#include "protocol/Activity.pb.h"
#include "util/Property.h"

namespace KorvGame {

// A chest of the great deeds, as its popup shows it.
struct GoldActivityBoxInfo {
  int boxId = 0;
  std::string title;
  google::protobuf::RepeatedPtrField<PB::Table::ItemField> fields;
  int drawState = DrawState::Locked;
};

// What the server last said of the activities, and which of their red marks the player has seen.
class ActivityDataMgr : public PlayerStore<ActivityDataMgr> {
 public:
  using Activities = std::vector<PB::Proto::ActivityInfo>;
  using Ranking = std::vector<PB::Proto::GoldActivityInfo>;
  using BoxStates = std::array<int, 3>;  // DrawState
  using Notifications = std::map<int, std::string>;

  void Clear();  // for the next login

  // ---- running and announced ----
  KORV_PROPERTY(const Activities&, StartActivitList, startActivitList)
  KORV_PROPERTY(const Activities&, NotStartActivityList, notStartActivityList)
  KORV_PROPERTY(const Notifications&, ActivityPath, activityPath)  // what the button of an ActivityItem sends
  void ActivityListSort();

  // ---- the great deeds ----
  KORV_PROPERTY(int, MyGoldSubRank, myGoldSubRank)
  KORV_PROPERTY(int, MyGoldTotalRank, myGoldTotalRank)
  KORV_PROPERTY(const PB::Proto::GoldActivityResp&, MyGoldActivityInfo, myGoldActivityInfo)
  KORV_PROPERTY(const Ranking&, GoldSubActivityRankInfo, goldSubActivityRankInfo)
  KORV_PROPERTY(const Ranking&, GoldTotalActivityRankInfo, goldTotalActivityRankInfo)
  KORV_PROPERTY(const BoxStates&, BoxDrawState, boxDrawState)
  KORV_PROPERTY(const BoxStates&, GoldUnionBoxDrawState, goldUnionBoxDrawState)

  // ---- sharing ----
  KORV_PROPERTY(const PB::Proto::ShareActivityPush&, ShareActivityInfo, shareActivityInfo)
  KORV_PROPERTY(bool, ShareActivityIsOpen, shareActivityIsOpen)
  void SetShareAwardState(int state);
  void SetShareRead();

  // ---- exchanges ----
  KORV_READER(const PB::Proto::ExchangeActivityPush&, ExchangeActivityInfo, exchangeActivityInfo)
  void UpdateExchangeActivityInfo(const PB::Proto::ExchangeActivityPush& push);
  void AddExchangeNum(int box_id);
  int GetExchangeBoxNum(int box_id) const;

  // ---- the holidays ----
  KORV_PROPERTY(const PB::Proto::ChristmasSevenDayPush&, ChristmasSevenDayInfo, christmasSevenDayInfo)
  KORV_PROPERTY(bool, IsShowChristmasKeyGift, isShowChristmasKeyGift)
  void AddChristmasSevenDayInfo(int day);

  // ---- the wheel ----
  KORV_PROPERTY(std::shared_ptr<PB::Proto::LuckyDrawActivityPush>, LuckyDrawActivityInfo, luckyDrawActivityInfo)
  bool LuckyDrawIsRun() const;  // lapses by itself, in case no answer comes
  void SetLuckyDrawIsRun(bool isRun);

  // ---- red marks, by ActivityGiftRedType ----
  KORV_PROPERTY(const std::vector<int>&, ActivityGiftReadRedLst, activityGiftReadRedLst)
  void AddRedReadLst(int type);
  bool GetTypeIsReadRed(int type) const;  // true while it is NOT read, so that its mark shows
  bool GetActivityIsUnreadRed() const;
  bool GetGiftIsUnreadRed() const;

 private:
  int myGoldSubRank = 0, myGoldTotalRank = 0;
  PB::Proto::GoldActivityResp myGoldActivityInfo;
  Ranking goldSubActivityRankInfo, goldTotalActivityRankInfo;
  Activities startActivitList, notStartActivityList;
  Notifications activityPath;
  BoxStates boxDrawState{1, 1, 1}, goldUnionBoxDrawState{1, 1, 1};
  PB::Proto::ShareActivityPush shareActivityInfo;
  bool shareActivityIsOpen = false;
  PB::Proto::ExchangeActivityPush exchangeActivityInfo;
  std::map<int, int> exchangeNum;
  PB::Proto::ChristmasSevenDayPush christmasSevenDayInfo;
  bool luckyDrawIsRun = false;
  int luckyDrawLastTime = 0;
  std::shared_ptr<PB::Proto::LuckyDrawActivityPush> luckyDrawActivityInfo;  // none before the first push
  bool isShowChristmasKeyGift = false;
  std::vector<int> activityGiftReadRedLst;
};

}  // namespace KorvGame
