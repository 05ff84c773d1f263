/*
 * Keeps what the server has said of the activities, for the windows and the red marks to read. The
 * proxies store whole pushes and answers here, and after a claim they adjust the stored copy
 * through the smaller methods. Clear puts everything back to its defaults, so data has to be
 * stored after it.
 */
#include "model/events/ActivityDataMgr.h"

#include <algorithm>
#include <climits>

#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "model/events/WelfareDataMgr.h"
#include "state/UserDataMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

void ActivityDataMgr::Clear() {
  HOTFIX(this);
  *this = ActivityDataMgr();
}

void ActivityDataMgr::ActivityListSort() {
  HOTFIX(this);
  const auto priority = [](const PB::Proto::ActivityInfo& info) {
    const auto row = TableDataMgr::GetTable<ActivityDataTable>()->GetDataById(info.activity_id());
    // An activity without a row in the table goes to the end of its list and is not dropped.
    return row ? row->priority() : INT_MAX;
  };
  // Stable, so that activities of equal priority keep the server's order.
  std::ranges::stable_sort(startActivitList, {}, priority);
  std::ranges::stable_sort(notStartActivityList, {}, priority);
}

void ActivityDataMgr::SetShareAwardState(int state) {
  HOTFIX(this, state);
  shareActivityInfo.set_award_state(state);
}

void ActivityDataMgr::SetShareRead() {
  HOTFIX(this);
  shareActivityInfo.set_unread_red(false);
}

void ActivityDataMgr::UpdateExchangeActivityInfo(const PB::Proto::ExchangeActivityPush& push) {
  HOTFIX(this, push);
  exchangeActivityInfo = push;
  // Without this, a box missing from the new push would keep its old count.
  exchangeNum.clear();
  for (auto& box : push.exchange_num()) exchangeNum[box.item_id()] = box.count();
}

void ActivityDataMgr::AddExchangeNum(int box_id) {
  HOTFIX(this, box_id);
  // A box not yet counted starts from 0, so its first exchange gives 1.
  ++exchangeNum[box_id];
}

int ActivityDataMgr::GetExchangeBoxNum(int box_id) const {
  HOTFIX(this, box_id);
  const auto found = exchangeNum.find(box_id);
  return found == exchangeNum.end() ? 0 : found->second;
}

void ActivityDataMgr::AddChristmasSevenDayInfo(int day) {
  HOTFIX(this, day);
  // A repeated answer for the same day leaves the list as it is.
  if (!std::ranges::count(christmasSevenDayInfo.receive_lst(), day)) christmasSevenDayInfo.add_receive_lst(day);
}

bool ActivityDataMgr::LuckyDrawIsRun() const {
  HOTFIX(this);
  // A run lapses by itself after 10 units of server time, even if it is never switched off:
  // started at 100, it still counts at 109 but not at 110.
  return luckyDrawIsRun && TimeDataMgr::Instance()->ServerTime() - luckyDrawLastTime < 10;
}

void ActivityDataMgr::SetLuckyDrawIsRun(bool isRun) {
  HOTFIX(this, isRun);
  luckyDrawIsRun = isRun;
  luckyDrawLastTime = isRun ? TimeDataMgr::Instance()->ServerTime() : 0;
}

void ActivityDataMgr::AddRedReadLst(int type) {
  HOTFIX(this, type);
  if (GetTypeIsReadRed(type)) activityGiftReadRedLst.push_back(type);
}

bool ActivityDataMgr::GetTypeIsReadRed(int type) const {
  HOTFIX(this, type);
  // True means that the type is not in the list, so it is still unread.
  return !std::ranges::count(activityGiftReadRedLst, type);
}

bool ActivityDataMgr::GetActivityIsUnreadRed() const {
  HOTFIX(this);
  // One unread type is enough. Sharing has its own mark, which counts only while that activity is
  // open.
  return GetTypeIsReadRed(ActivityGiftRedType::GOLD_ACTIVITY) || GetTypeIsReadRed(ActivityGiftRedType::PVE_ACTIVITY) ||
         GetTypeIsReadRed(ActivityGiftRedType::RES_CONSUME_ACTIVITY) ||
         GetTypeIsReadRed(ActivityGiftRedType::LUCKY_DRAW_ACTIVITY) ||
         (shareActivityIsOpen && shareActivityInfo.unread_red());
}

bool ActivityDataMgr::GetGiftIsUnreadRed() const {
  HOTFIX(this);
  // The growth fund's reminder counts only while IsGrowthFund is false.
  return GetTypeIsReadRed(ActivityGiftRedType::MONSTER_CARD_GIFT) ||
         GetTypeIsReadRed(ActivityGiftRedType::GOLD_CONSUME_ACTIVITY) ||
         (!UserDataMgr::Instance()->IsGrowthFund() && WelfareDataMgr::Instance()->GrowthFundRemind());
}

}  // namespace KorvGame
