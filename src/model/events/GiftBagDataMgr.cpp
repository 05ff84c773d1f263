/*
 * Keeps the list of free gifts in giftInfo and, apart from it, the ids that can be drawn now in
 * drawGift. The Update methods store what a gift's state is and have WriteEntry build its entry.
 * The online gift is watched by a timer handler, which moves it into drawGift once its time is up.
 * Changes to drawGift pass through UpdateDrawGiftLst, which broadcasts them, except for
 * ClearAllGift. UpdateData begins a new day.
 */
#include "model/events/GiftBagDataMgr.h"

#include <algorithm>

#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "config/WelfareTables.h"
#include "core/GlobalEventMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

KORV_FILLS(GiftBagDataMgr, Clear)

// ---- the list ----

void GiftBagDataMgr::AddGiftInfo(int giftId, const GiftBagCondition& giftBag) {
  HOTFIX(this, giftId, giftBag);
  giftInfo.Set(giftId, giftBag);
}

void GiftBagDataMgr::RemoveGiftInfo(int giftId) {
  HOTFIX(this, giftId);
  giftInfo.Remove(giftId);
}

void GiftBagDataMgr::ClearGiftInfo() {
  HOTFIX(this);
  giftInfo.Clear();
}

void GiftBagDataMgr::WriteEntry(int giftId, int drawCondition, const NoticeName& opener) {
  HOTFIX(this, giftId, drawCondition, opener);
  const auto grade = TableDataMgr::GetTable<GiftGradeTable>()->GetDataById(giftId);
  // A gift without a grade row still gets its entry, with importance 0.
  AddGiftInfo(giftId, {giftId, drawCondition, std::string(opener.name), grade ? grade->importance() : 0});
}

// Starts the clock of one online gift. An id without a row means that no gift is left: both times
// become 0 and the gift leaves both lists.
void GiftBagDataMgr::UpdateOnLineTimeInfo(int open_time, int gift_id) {
  HOTFIX(this, open_time, gift_id);
  const auto row = TableDataMgr::GetTable<OnLineGiftTable>()->GetDataById(gift_id);
  auto* clock = TimeDataMgr::Instance();
  onLineTimeInfo->SetStartTime(row ? open_time : 0);
  onLineTimeInfo->SetTotalTime(row ? row->time() : 0);
  // Has to follow the two setters and come before IsTimeEnd is asked below, so that the answer
  // belongs to the new times.
  clock->GetProgress(onLineTimeInfo.get());
  onLineGiftBagId = gift_id;
  // Taken off first in any case, so that a second call doesn't leave the handler registered twice
  // and a call without a row leaves it unregistered.
  clock->OnTimerEvent.Remove({this, &GiftBagDataMgr::AwaitOnLineGift});
  if (!row) {
    RemoveGiftInfo(GiftBagType::OnLineGift);
    return RemoveDrawGift(GiftBagType::OnLineGift);
  }
  // A gift whose time is already up gets condition 0 here but isn't in drawGift yet; the next
  // timer event puts it there.
  WriteEntry(GiftBagType::OnLineGift, onLineTimeInfo->IsTimeEnd() ? 0 : 1, GiftBagNotifyPublic::SHOW_ON_LINE_AWARD_WND);
  clock->OnTimerEvent.Add({this, &GiftBagDataMgr::AwaitOnLineGift});
}

void GiftBagDataMgr::AwaitOnLineGift(TimerProgress progress) {
  HOTFIX(this, progress);
  progress(onLineTimeInfo.get());
  if (!onLineTimeInfo->IsTimeEnd()) return;
  // The work is done after one hit; the next UpdateOnLineTimeInfo registers the handler again.
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &GiftBagDataMgr::AwaitOnLineGift});
  if (giftInfo.Contains(GiftBagType::OnLineGift)) AddDrawGift(GiftBagType::OnLineGift);
}

void GiftBagDataMgr::UpdateSginGiftInfo(int num, int isdraw) {
  HOTFIX(this, num, isdraw);
  signIngift.set_drawnum(num);
  signIngift.set_isdraw(isdraw);
  // Only adds. With isdraw 1 the gift isn't taken off drawGift here; that is RemoveDrawGift's
  // part.
  if (isdraw != 1) AddDrawGift(GiftBagType::SignInGift);
  WriteEntry(GiftBagType::SignInGift, isdraw, GiftBagNotifyPublic::SHOW_SIGN_IN_WND);
}

void GiftBagDataMgr::UpdateNewGiftBagInfo(int num, int isdraw, int isshow) {
  HOTFIX(this, num, isdraw, isshow);
  newGiftBagInfo.set_drawnum(num);
  newGiftBagInfo.set_isdraw(isdraw);
  newGiftBagInfo.set_isshow(isshow);
  // Unlike the sign-in gift, this one isn't added to drawGift here, so UpdateData adds it itself.
  WriteEntry(GiftBagType::NewPlayerGift, isdraw, GiftBagNotifyPublic::SHOW_NEW_GIFT_BAG_WND);
}

void GiftBagDataMgr::UpdateMonthCardInfo(int isbuy, int isdraw, int remainingdays, int nexttime) {
  HOTFIX(this, isbuy, isdraw, remainingdays, nexttime);
  WriteEntry(GiftBagType::MonthCardGift, isdraw, GiftBagNotifyPublic::SHOW_MONTH_CARD_WND);
}

// A day that was missed, or the seventh, begins a new run of signing in. The new player's gift waits for him.
void GiftBagDataMgr::UpdateData() {
  HOTFIX(this);
  // The chain of online gifts starts over at row 1, counted from now.
  UpdateOnLineTimeInfo(TimeDataMgr::Instance()->ServerTime(), 1);
  // Drawn yesterday with drawnum 3: the run goes on at 3. With drawnum 7, or with isdraw still 0,
  // it starts again at 0.
  const bool goesOn = signIngift.isdraw() == 1 && signIngift.drawnum() < LadderDays;
  UpdateSginGiftInfo(goesOn ? signIngift.drawnum() : 0, 0);
  std::vector<int> added = {GiftBagType::SignInGift};
  if (giftInfo.Contains(GiftBagType::NewPlayerGift) && newGiftBagInfo.isdraw() == 1) {
    UpdateNewGiftBagInfo(newGiftBagInfo.drawnum(), 0, 1);
    added.push_back(GiftBagType::NewPlayerGift);
  }
  UpdateDrawGiftLst({GiftBagType::OnLineGift}, added);
}

void GiftBagDataMgr::Clear() {
  HOTFIX(this);
  *onLineTimeInfo = {};
  onLineGiftBagId = 0;
  signIngift.Clear();
  newGiftBagInfo.Clear();
  ClearGiftInfo();
  ClearAllGift();
}

// ---- those that have something to draw ----

void GiftBagDataMgr::AddDrawGift(int gift) {
  HOTFIX(this, gift);
  // The check spares listeners a broadcast when nothing would change.
  if (!IsDrawGift(gift)) UpdateDrawGiftLst({}, {gift});
}

void GiftBagDataMgr::RemoveDrawGift(int gift) {
  HOTFIX(this, gift);
  if (IsDrawGift(gift)) UpdateDrawGiftLst({gift}, {});
}

void GiftBagDataMgr::UpdateDrawGiftLst(const std::vector<int>& removed, const std::vector<int>& added) {
  HOTFIX(this, removed, added);
  // Removal comes first, so a gift named in both lists ends up in drawGift.
  for (int gift : removed) std::erase(drawGift, gift);
  for (int gift : added)
    if (!IsDrawGift(gift)) drawGift.push_back(gift);
  GlobalEventMgr::Instance()->Broadcast(GiftBagNotifyPublic::UPDATE_DRAW_GIFT_ICON);
}

void GiftBagDataMgr::ClearAllGift() {
  HOTFIX(this);
  // No broadcast here: icons don't hear of it until the next change.
  drawGift.clear();
}

int GiftBagDataMgr::CountDrawGift() const {
  HOTFIX(this);
  return int(drawGift.size());
}

bool GiftBagDataMgr::IsDrawGift(int gift) const {
  HOTFIX(this, gift);
  return std::ranges::count(drawGift, gift) != 0;
}

// ---- what the online gift holds ----

// The table has the whole chain three times: for castles up to level 9, up to 14, and above.
int GiftBagDataMgr::GiftRank() {
  HOTFIX();
  int rowsBefore = 0;
  for (int band : {9, 14})
    if (UserDataMgr::Instance()->CastleLv() > band)
      rowsBefore += int(TableDataMgr::GetTable<OnLineGiftTable>()->GetDataByState(band).size());
  // If the first two bands had 10 rows each, a castle of level 9 would get 0, level 12 would get
  // 10 and level 15 would get 20.
  return rowsBefore;
}

OnLineGiftTable::Row GiftBagDataMgr::GetOnLineGiftRewards() const {
  HOTFIX(this);
  // onLineGiftBagId counts within the first band, and the rank moves it to the same gift in the
  // player's band: with 10 rows before it, gift 3 becomes row 13. This works only while the bands
  // follow one another by id with their gifts in the same order.
  return TableDataMgr::GetTable<OnLineGiftTable>()->GetDataById(onLineGiftBagId + GiftRank());
}

}  // namespace KorvGame
