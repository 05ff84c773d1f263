/*
 * Holds the gift lists of the shop and what the player has bought, and works out how a ladder of
 * super gifts is shown. Server data either replaces a whole list or marks a single purchase in it.
 * GetSuperGiftListByType joins the purchase records to the table rows and changes neither. The
 * next-day event clears the day's purchases but keeps the highest one, so a ladder is climbed over
 * several days. Init may run again, since it begins with Clear.
 */
#include "model/shop/ActivityDataCenter.h"

#include <algorithm>
#include <ranges>

#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "login/FromAbove.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_FILLS(ActivityDataCenter, Init)

namespace {

// An id that isn't in the list changes nothing.
void MarkBought(std::vector<GiftState>& gifts, int id) {
  if (const auto gift = std::ranges::find(gifts, id, &GiftState::id); gift != gifts.end()) gift->set_is_buy(true);
}

std::vector<SupergiftVo> UnclimbedLadder(const SuperGiftTable::Rows& rows) {
  std::vector<SupergiftVo> list;
  // list.empty() is read before the row goes in, so the first row alone can be bought. The rows
  // have to come in rising levels for that to be the lowest one.
  for (auto& row : rows) list.push_back({row, false, list.empty()});
  return list;
}

// Rows from firstLevel up keep the table's order, and the lower ones follow backwards. Of levels 1
// to 5, with firstLevel 3 and lastOpenLevel 4, the list is 3, 4, 5, 2, 1 and only 5 is locked.
std::vector<SupergiftVo> LadderFrom(const SuperGiftTable::Rows& rows, int firstLevel, int lastOpenLevel) {
  std::vector<SupergiftVo> list;
  for (auto& row : rows)
    if (row->lv() >= firstLevel) list.push_back({row, false, row->lv() <= lastOpenLevel});
  for (auto row = rows.rbegin(); row != rows.rend(); ++row)
    if ((*row)->lv() < firstLevel) list.push_back({*row, false, true});
  return list;
}

}  // namespace

void ActivityDataCenter::Init() {
  HOTFIX(this);
  // Clear also takes the day handler off, so a second Init doesn't leave two of them.
  Clear();
  InitSuperGiftWhole();
  TimeDataMgr::Instance()->OnNextDayEvent.Add({this, &ActivityDataCenter::OnNextDay});
}

void ActivityDataCenter::Clear() {
  HOTFIX(this);
  GoldGifts.clear();
  DailyGifts.clear();
  _recentSuperGifts.clear();
  SetMysteriousGifIsOpen(false);
  TimeDataMgr::Instance()->OnNextDayEvent.Remove({this, &ActivityDataCenter::OnNextDay});
}

void ActivityDataCenter::InitSuperGiftWhole() {
  HOTFIX(this);
  AllSuperGiftTypes = TableDataMgr::GetTable<SuperGiftTypeTable>()->GetAllData();
  std::erase_if(AllSuperGiftTypes, [](auto& row) { return row->isopen() != 1; });
  std::ranges::stable_sort(AllSuperGiftTypes, {}, &SuperGiftTypePB::sort);
}

// ---- news from the server ----

void ActivityDataCenter::UpdateAllGoldGifts(std::vector<GiftState> gifts) {
  HOTFIX(this, gifts);
  GoldGifts = std::move(gifts);
}

void ActivityDataCenter::UpdateAllDailyGifts(std::vector<GiftState> gifts) {
  HOTFIX(this, gifts);
  DailyGifts = std::move(gifts);
}

void ActivityDataCenter::UpdateSuperGifts(std::vector<AffordGift> gifts) {
  HOTFIX(this, gifts);
  _recentSuperGifts = std::move(gifts);
}

void ActivityDataCenter::UpdateOneGoldGift(const GiftPush& push) {
  HOTFIX(this, push);
  MarkBought(GoldGifts, push.id());
}

void ActivityDataCenter::UpdateOneDailyGift(const GiftPush& push) {
  HOTFIX(this, push);
  MarkBought(DailyGifts, push.id());
  if (!IsMysteriousGift(push.id())) return;
  // The flag goes down before the notification, so that a listener already reads the closed state.
  SetMysteriousGifIsOpen(false);
  AppFacade::Instance()->SendNotification(ActivityNotifyPublic::UpdateActivityCenterTips);
}

void ActivityDataCenter::UpdateOneSuperGift(const GiftPush& push) {
  HOTFIX(this, push);
  const auto known = std::ranges::find(_recentSuperGifts, push.subtype(), &AffordGift::type);
  AffordGift& record = known != _recentSuperGifts.end() ? *known : _recentSuperGifts.emplace_back();
  record.set_type(push.subtype());
  // The highest id stays when a lower step is bought again: after 12, buying 11 leaves 12 here but
  // still adds 11 to today's.
  record.set_purchased_max_id(std::max(record.purchased_max_id(), push.id()));
  record.add_today_purchase_ids(push.id());
}

// ---- the mysterious gift ----

void ActivityDataCenter::AddMysteriousGif(const GiftState& gift) {
  HOTFIX(this, gift);
  // A gift that comes again replaces its old entry and moves to the front.
  std::erase_if(DailyGifts, [&](auto& listed) { return listed.id() == gift.id(); });
  DailyGifts.insert(DailyGifts.begin(), gift);
}

void ActivityDataCenter::UpdateMysteriousGifTime(const PB::Proto::Progress& progress) {
  HOTFIX(this, progress);
  SetMysteriousGifIsOpen(true);
  MysteriousGifTime()->SetStartTime(progress.begin_time());
  MysteriousGifTime()->SetTotalTime(progress.total_time());
}

void ActivityDataCenter::RemoveMysteriousGift() {
  HOTFIX(this);
  const auto last = std::ranges::find_if(DailyGifts.rbegin(), DailyGifts.rend(), IsMysteriousGift, &GiftState::id);
  // base() of a reverse iterator points one element further on, so std::next is needed to erase
  // the gift that was found.
  if (last != DailyGifts.rend()) DailyGifts.erase(std::next(last).base());
}

// ---- super gifts ----

std::vector<SupergiftVo> ActivityDataCenter::GetSuperGiftListByType(int type) const {
  HOTFIX(this, type);
  const auto* table = TableDataMgr::GetTable<SuperGiftTable>();
  const auto rows = table->GetDataByType(type);
  const auto record = std::ranges::find(_recentSuperGifts, type, &AffordGift::type);
  if (record == _recentSuperGifts.end() || !record->purchased_max_id()) return UnclimbedLadder(rows);
  const auto highest = table->GetData(record->purchased_max_id());
  if (!highest) {
    Debuger::LogError("SuperGiftTable not find id--->{0}", record->purchased_max_id());
    return UnclimbedLadder(rows);
  }
  const auto& today = record->today_purchase_ids();
  // With level 3 reached and none bought today, the list is 3, 4, 5, 2, 1 with 3 and 4 open. An
  // empty list must leave here, as std::ranges::max needs an element.
  if (today.empty()) return LadderFrom(rows, highest->lv(), highest->lv() + 1);
  // The highest id is taken for the highest level, so within a type ids have to rise with levels.
  const auto highestToday = table->GetData(std::ranges::max(today));
  if (!highestToday) return UnclimbedLadder(rows);

  // Until today's purchases reach the record level, the list starts at that level. If 3 is the
  // record and was bought today, it starts at 4 and reads 4, 5, 3, 2, 1 with 5 locked.
  auto list = highestToday->lv() < highest->lv() ? LadderFrom(rows, highest->lv(), highest->lv() + 1)
                                                 : LadderFrom(rows, highestToday->lv() + 1, highestToday->lv() + 1);
  for (auto& gift : list) gift.HasBuy = std::ranges::count(today, gift.Data->id()) > 0;
  return list;
}

// ---- midnight ----

void ActivityDataCenter::OnNextDay() {
  HOTFIX(this);
  ResetDailyGift();
  ResetSuperGift();
  WelfareDataMgr::Instance()->ResetRechargeAct();
}

void ActivityDataCenter::ResetDailyGift() {
  HOTFIX(this);
  for (auto& gift : DailyGifts)
    if (!IsMysteriousGift(gift.id())) gift.set_is_buy(false);  // that one is sold once
}

void ActivityDataCenter::ResetSuperGift() {
  HOTFIX(this);
  // purchased_max_id stays, so tomorrow's ladder starts from the level already reached.
  for (auto& record : _recentSuperGifts) record.clear_today_purchase_ids();
}

}  // namespace KorvGame
