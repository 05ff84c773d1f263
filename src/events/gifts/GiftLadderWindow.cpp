/*
 * Draws a ladder of seven days, where the days up to drawNum are taken and at most the next one
 * can be claimed. The window fills its list from a row template; each row asks its derived class
 * for the day's gifts, the player's standing and what a tap does. UpdateView redraws all days from
 * the current standing, while ShowReceived marks a single row after a claim. Rows and gift cells
 * come from pools, and the window gives its rows back in ReleaseToPool.
 */
#include "events/gifts/GiftLadderWindow.h"

#include "widgets/Nodes.h"

namespace KorvGame {

// ---- a day ----

void GiftLadderItem::OnInit() {
  HOTFIX(this);
  Trans()["getBtn"].SetOnClick({this, &GiftLadderItem::OnGetBtn});
}

void GiftLadderItem::UpdateView(int day, ScrollView* parentScroll, int depth) {
  HOTFIX(this, day, parentScroll, depth);
  if (Panel* panel = Trans()["ScrollViewBg/Scroll View"].panel()) panel->SetDepth(depth);
  const Standing own = OwnStanding();
  // With drawNum 2, days 1 and 2 are received, day 3 can be claimed and days 4 to 7 are grey. Once
  // isDraw is 1, day 3 is grey too.
  if (day <= own.drawNum)
    ShowReceived();
  else
    ShowButton("Receive", day == own.drawNum + 1 && own.isDraw != 1);
  const Day row = DayOf(day);
  // A day without a table row has an empty caption, which is not looked up as a language key.
  Trans()["daySpr/dayLbl"].SetText(row.caption.empty() ? "" : UIUtil::XLAT(row.caption, true, true));
  cells_.Fill(EventUI::Template(GameDefine::UIPathDefine::GiftAwardItem), Trans()["ScrollViewBg/Scroll View/Grid"],
              row.gifts.kv(), [&](OnLineAwardItem& cell, const auto& gift) { ShowGift(cell, gift, parentScroll); });
  Nodes::ScrollToStart(Trans()["ScrollViewBg/Scroll View"]);
}

// A cell has two relays: sideways it moves the day's gifts, up and down the list of days.
void GiftLadderItem::ShowGift(OnLineAwardItem& cell, const PB::Table::KvField& gift, ScrollView* parentScroll) {
  HOTFIX(this, cell, gift, parentScroll);
  cell.Object()->SetLocalScale({0.75f, 0.75f, 1});
  cell.UpdateView(gift);
  // A reused cell may bring its relays along, so only the missing ones are added. Both targets are
  // set each time, as the cell may have served another day before.
  auto relays = SwitchedOn<DragRelay>(cell.Object());
  while (relays.size() < 2) relays.push_back(cell.Object()->Add<DragRelay>());
  relays[0]->view = Trans()["ScrollViewBg/Scroll View"].scrollView();
  relays[1]->view = parentScroll;
}

void GiftLadderItem::ShowReceived() {
  HOTFIX(this);
  ShowButton("HasBeenReceived", false);
}

// One flag drives both the caption's style and the colour, so the text cannot look claimable on a
// grey button.
void GiftLadderItem::ShowButton(const char* key, bool canDraw) {
  HOTFIX(this, key, canDraw);
  Trans()["getBtn/getLbl"].SetText(UIUtil::XLAT(key, canDraw));
  UIUtil::SetBtnGray(Trans()["getBtn"], !canDraw);
}

// ---- the window ----

GiftLadderWindow::GiftLadderWindow(const char* titleKey, const char* explainKey, const char* dayTemplate)
    : titleKey_(titleKey), explainKey_(explainKey), dayTemplate_(dayTemplate) {
  HOTFIX_CONSTRUCTED(this, titleKey, explainKey, dayTemplate);
}

void GiftLadderWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar("bgSpr/Top");
}

void GiftLadderWindow::Started() {
  HOTFIX(this);
  SetTitleName("bgSpr/Top/NameLabel", titleKey_);
  Trans()["bgSpr/explainLbl"].SetText(UIUtil::XLAT(explainKey_));
  UpdateView();
}

void GiftLadderWindow::UpdateView() {
  HOTFIX(this);
  const UITransform& list = Trans()["bgSpr/ScrollViewBg/ScrollView"];
  // The rows need this panel's depth, so without it nothing is filled.
  if (!list.panel()) return;
  // Each day's own scroll panel goes one depth above the list's, so that it is not covered by the
  // panel that holds it.
  items.Fill(EventUI::Template(dayTemplate_), list["Grid"], std::array{1, 2, 3, 4, 5, 6, 7},
             [&](GiftLadderItem& row, int day) { row.UpdateView(day, list.scrollView(), list.panel()->Depth() + 1); });
}

void GiftLadderWindow::ShowReceived(int day) {
  HOTFIX(this, day);
  // Day 1 is row 0. Before the list is filled there are no rows, so any day ends here with the
  // error.
  if (day < 1 || day > std::ssize(items.Rows())) return Debuger::LogError("The gifts have no day {0}", day);
  if (const auto& row = items.Rows()[day - 1]) row->ShowReceived();
}

void GiftLadderWindow::ReleaseToPool() {
  HOTFIX(this);
  items.Release();
}

}  // namespace KorvGame
