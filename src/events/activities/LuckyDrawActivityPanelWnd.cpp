// The lucky wheel: a ring of prizes that light up in turn, and five chests for spinning it often.

#include <algorithm>

#include "config/GoldActivityTables.h"
#include "config/ItemTables.h"
#include "events/EventWindow.h"
#include "events/activities/LuckyDraw.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "ui/Countdown.h"
#include "widgets/ItemRow.h"

namespace KorvGame {

// A prize of the ring.
class LuckyDrawItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(const GoldTurntableDropTable::Row& row) {
    HOTFIX(this, row);
    // Stored before the item is looked up, so GetDataId answers even for a slot that is hidden
    // because its item is missing.
    _data = row;
    SetHighLightSpr(false);
    const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(row->goodsid().itemid());
    Object()->SetActive(bool(item));
    if (!item) return;
    const int count = row->goodsid().count();
    ItemRow::ShowIcon(Trans()["Icon"], item->icon());
    Trans()["Quality"].SetSpriteName(DataUtil::GetPropQualityName(item->quality()));
    Trans()["CountBg"].SetActiveSelf(count >= 1);
    Trans()["CountBg/CountLab"].SetText(UIUtil::GetBoldBBCodeString(DataUtil::NumberFormat(count)));
    Trans()["ValueBg"].SetActiveSelf(!item->artfont().empty());
    Trans()["ValueBg"].SetText(UIUtil::GetBoldBBCodeString(item->artfont()));
  }
  void SetHighLightSpr(bool isLit) {
    HOTFIX(this, isLit);
    Trans()["HighLightSpr"].SetActiveSelf(isLit);
  }
  // Gives 0 until InitView has run. Rotate compares this id with the ids won.
  int GetDataId() const {
    HOTFIX(this);
    return _data ? _data->id() : 0;
  }

 private:
  GoldTurntableDropTable::Row _data;
};
KORV_COMPONENT(LuckyDrawItem)

class LuckyDrawActivityPanelWnd : public EventWindow {
 public:
  void OnInit() override;
  void Started() override;
  void Enabled() override;
  void Disabled() override;
  bool StepBack() override;
  void ShowRotateResult(const std::vector<int>& ids);
  void UpdateView();
  void UpdateBoxView();
  void UpdateGoldView();
  void ResetView();

 private:
  static constexpr int kBoxes = 5;

  void InitBlockView(const PB::Proto::LuckyDrawActivityPush& wheel);
  void ShowTime(int secondsLeft);
  void OnOneBuyBtn();
  void OnGroupBuyBtn();
  void OnBoxBtnClick(int index);
  Routine Rotate(std::vector<int> ids);
  void Finish(const std::vector<int>& ids);

  std::vector<Ref<LuckyDrawItem>> blockViews;  // round the ring
  // Used until ReadPrices finds the constant, and kept if it doesn't.
  int one_price = 200, group_price = 1800;
  // Filled together by UpdateBoxView, so one index stands for the same box in both and for its
  // button.
  std::vector<int> box_ids, box_states;
  bool is_break = false;  // the player doesn't want to watch
  Countdown activityTimeInfo;
};
KORV_COMPONENT(LuckyDrawActivityPanelWnd)

void LuckyDrawActivityPanelWnd::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  Trans()["drawBtnLst/singleBtn"].SetOnClick({this, &LuckyDrawActivityPanelWnd::OnOneBuyBtn});
  Trans()["drawBtnLst/groupBtn"].SetOnClick({this, &LuckyDrawActivityPanelWnd::OnGroupBuyBtn});
  // Only raises a flag. Rotate looks at it between its steps and goes on to Finish itself, so the
  // prizes are still shown.
  Trans()["closeRotateBtn"].SetOnClick({this, [this] { is_break = true; }});
  // Each handler keeps its own i, counted from 0, while the buttons are named from 1: i = 0
  // belongs to boxBtn01.
  for (int i = 0; i < kBoxes; ++i)
    Trans()[Format("Grid/boxBtn0{0}", i + 1)].SetOnClick({this, [this, i] { OnBoxBtnClick(i); }});
}

void LuckyDrawActivityPanelWnd::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "luckywheel_title");
  Trans()["Texture/explainLbl"].SetText(UIUtil::XLAT("luckywheel_txt8"));
  Trans()["drawBtnLst/groupBtn/groupLbl"].SetText(Format(UIUtil::XLAT("luckywheel_txt12"), LuckyDraw::GroupSize));
  UpdateView();
}

void LuckyDrawActivityPanelWnd::UpdateView() {
  HOTFIX(this);
  // Comes before UpdateGoldView, because InitBlockView reads the prices that are shown there.
  if (const auto wheel = ActivityDataMgr::Instance()->LuckyDrawActivityInfo()) InitBlockView(*wheel);
  UpdateBoxView();
  UpdateGoldView();
}

// A spin ends when another window hides this one, and its skip area would stay over all buttons.
void LuckyDrawActivityPanelWnd::Enabled() {
  HOTFIX(this);
  Trans()["closeRotateBtn"].SetActiveSelf(false);
  ResetView();
  UpdateGoldView();
}

void LuckyDrawActivityPanelWnd::Disabled() {
  HOTFIX(this);
  // A spin cut short by hiding doesn't reach Finish, which otherwise clears this flag. Left set,
  // it would make IsBusy refuse every later spin, here and in the popup.
  ActivityDataMgr::Instance()->SetLuckyDrawIsRun(false);
}

// Out of a spin to its prizes, as a tap anywhere.
bool LuckyDrawActivityPanelWnd::StepBack() {
  HOTFIX(this);
  // The skip area is visible only while Rotate runs, so it tells whether there is a spin to cut
  // short. Otherwise the step back is left to the base window.
  if (!Trans()["closeRotateBtn"].activeSelf()) return EventWindow::StepBack();
  is_break = true;
  return true;
}

void LuckyDrawActivityPanelWnd::InitBlockView(const PB::Proto::LuckyDrawActivityPush& wheel) {
  HOTFIX(this, wheel);
  // The countdown takes the moment of the end, not a duration: a start at 1000 and a total of 600
  // give 1600.
  activityTimeInfo.Start(wheel.progress().begin_time() + wheel.progress().total_time(),
                         {this, &LuckyDrawActivityPanelWnd::ShowTime});
  LuckyDraw::ReadPrices(one_price, group_price);
  // Emptied before the counts are compared. If they differ, the ring stays empty, and a spin then
  // passes straight through Rotate to Finish.
  blockViews.clear();
  const auto prizes = TableDataMgr::GetTable<GoldTurntableDropTable>()->GetDataByState(wheel.activity_type());
  const SceneObject* ring = Trans()["itmes"].gameObject();
  const int slots = ring ? ring->ChildCount() : 0;
  if (std::ssize(prizes) != slots)
    return Debuger::LogError("Wheel {0} has {1} prizes for {2} slots", wheel.activity_type(), prizes.size(), slots);
  for (int i = 0; i < slots; ++i) {
    // This runs on every UpdateView, so a slot that already has its component is reused and only
    // gets new data.
    blockViews.push_back(ring->Child(i)->GetOrAdd<LuckyDrawItem>());
    blockViews.back()->InitView(prizes[i]);
  }
}

void LuckyDrawActivityPanelWnd::ShowTime(int secondsLeft) {
  HOTFIX(this, secondsLeft);
  Trans()["explainTitle/titleLbl"].SetText(secondsLeft > 0 ? DataUtil::SecondsFormat(secondsLeft, true)
                                                           : UIUtil::XLAT("GoldActivity_Txt02"));
}

void LuckyDrawActivityPanelWnd::UpdateBoxView() {
  HOTFIX(this);
  const auto wheel = ActivityDataMgr::Instance()->LuckyDrawActivityInfo();
  if (!wheel) return;
  const auto& boxes = TableDataMgr::GetTable<GoldTurntableRewardTable>()->GetAllData();
  // A wrong count is logged but doesn't stop the update. With 3 rows the last two buttons are
  // hidden, and with 7 only the first five rows are used.
  if (boxes.size() != kBoxes) Debuger::LogError("GoldTurntableRewardTable count error count:{0}", boxes.size());
  box_ids.clear();
  box_states.clear();
  for (int i = 0; i < kBoxes; ++i) {
    const UITransform& button = Trans()[Format("Grid/boxBtn0{0}", i + 1)];
    button.SetActiveSelf(i < std::ssize(boxes));
    if (i >= std::ssize(boxes)) continue;
    // A box opens on reaching its number: for 10 spins it is locked at 9 and open at 10.
    const bool isLocked = wheel->total_num() < boxes[i]->num();
    // A locked box never counts as claimed, so each box has exactly one of the three states stored
    // below.
    const bool isClaimed = !isLocked && std::ranges::count(wheel->draw_box_lst(), boxes[i]->id());
    UIUtil::SetBtnGray(button, isLocked || isClaimed, /*isBoxcollider=*/true);
    button[Format("boxLbl0{0}", i + 1)].SetText(isLocked ? Format(UIUtil::XLAT("luckywheel_txt12"), boxes[i]->num())
                                                         : UIUtil::XLAT(isClaimed ? "HasBeenReceived" : "Receive"));
    box_ids.push_back(boxes[i]->id());
    box_states.push_back(isLocked ? DrawState::Locked : isClaimed ? DrawState::Claimed : DrawState::Claimable);
  }
}

// Shows either the free label or the price on the single button. PriceText looks at the player's
// gold each time, so the colours are only as fresh as the last call.
void LuckyDrawActivityPanelWnd::UpdateGoldView() {
  HOTFIX(this);
  const auto wheel = ActivityDataMgr::Instance()->LuckyDrawActivityInfo();
  const bool isFree = wheel && wheel->remain_free() >= 1;
  Trans()["drawBtnLst/singleBtn/singleLbl"].SetActiveSelf(isFree);
  Trans()["drawBtnLst/singleBtn/singleLbl"].SetText(UIUtil::XLAT("Free"));
  Trans()["drawBtnLst/singleBtn/goldLbl"].SetActiveSelf(!isFree);
  Trans()["drawBtnLst/singleBtn/goldLbl"].SetText(LuckyDraw::PriceText(one_price));
  Trans()["drawBtnLst/groupBtn/goldGroupLbl"].SetText(LuckyDraw::PriceText(group_price));
}

void LuckyDrawActivityPanelWnd::OnOneBuyBtn() {
  HOTFIX(this);
  if (!LuckyDraw::IsBusy()) LuckyDraw::Spin(false, one_price);
}

void LuckyDrawActivityPanelWnd::OnGroupBuyBtn() {
  HOTFIX(this);
  if (!LuckyDraw::IsBusy()) LuckyDraw::Spin(true, group_price);
}

void LuckyDrawActivityPanelWnd::OnBoxBtnClick(int index) {
  HOTFIX(this, index);
  // A box without a table row has no entry, and before the first UpdateBoxView none has, so such a
  // tap is ignored.
  if (index < std::ssize(box_ids))
    Notify(ActivityNotifyPublic::ShowLuckyDrrawBoxWin, box_ids[index], box_states[index]);
}

// ---- a spin ----

void LuckyDrawActivityPanelWnd::ShowRotateResult(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  StartRoutine(Rotate(ids));
}

// Two quick laps, and a slow one that stops at each prize.
Routine LuckyDrawActivityPanelWnd::Rotate(std::vector<int> ids) {
  HOTFIX_ROUTINE(this, ids);
  // Reset at the start, or a skip from the last spin would end this one at once.
  is_break = false;
  Trans()["closeRotateBtn"].SetActiveSelf(true);
  // A copy, because InitBlockView clears and refills blockViews. If that happened during a wait, a
  // loop over the field itself would go on with broken iterators.
  const auto slots = blockViews;
  for (int lap = 1; lap <= 2 && !is_break; ++lap) {
    for (auto& slot : slots) {
      slot->SetHighLightSpr(true);
      // The first lap stays 0.03 seconds on each slot and the second 0.06, so a ring of 10 takes
      // about 0.3 and then 0.6 seconds. A skip is noticed only between laps here.
      co_await Seconds{0.03f * float(lap)};
      slot->SetHighLightSpr(false);
    }
  }
  // Prizes are struck off this copy as the light reaches them, while ids stays whole for Finish.
  std::vector<int> id_lst = ids;
  for (auto& slot : slots) {
    if (is_break) break;
    slot->SetHighLightSpr(true);
    const auto won = std::ranges::find(id_lst, slot->GetDataId());
    if (won == id_lst.end()) {
      co_await Seconds{0.1f};
      slot->SetHighLightSpr(false);
      continue;
    }
    // Removes one entry only. For ids 3 and 3 the slot is met once, one 3 remains, and the lap
    // runs on to the last slot.
    id_lst.erase(won);
    // A won slot isn't put out again, so earlier prizes stay lit while the light moves on. It
    // waits half a second at each and a full second at the last, then leaves the lap.
    co_await Seconds{id_lst.empty() ? 1 : 0.5f};
    if (id_lst.empty()) break;
  }
  Finish(ids);
}

// Reached both when the laps end and when they are skipped. The flag is cleared before the prizes
// are shown, so that the popup's button for five more spins isn't refused as busy.
void LuckyDrawActivityPanelWnd::Finish(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  Trans()["closeRotateBtn"].SetActiveSelf(false);
  ActivityDataMgr::Instance()->SetLuckyDrawIsRun(false);
  // One prize goes to the common reward popup. Any other number goes to the popup of the wheel,
  // which can offer the next group.
  if (ids.size() == 1)
    LuckyDraw::ShowPrizes(ids);
  else
    Notify(ActivityNotifyPublic::ShowLuckyAwardsPopup, ids);
  // Puts out the won slots while blockViews still holds them, since UpdateView empties it.
  // UpdateView then shows the new spin count, the boxes and the prices.
  ResetView();
  UpdateView();
}

void LuckyDrawActivityPanelWnd::ResetView() {
  HOTFIX(this);
  for (auto& slot : blockViews) slot->SetHighLightSpr(false);
}

class LuckyDrawActivityPanelMediator
    : public WindowMediator<LuckyDrawActivityPanelMediator, LuckyDrawActivityPanelWnd> {
 public:
  LuckyDrawActivityPanelMediator() {
    using M = LuckyDrawActivityPanelMediator;
    On(ActivityNotifyPublic::ShowLuckyDrawActivityWnd, &M::OpenWnd);
    On(ActivityNotifyPublic::LuckyDrawActivityResp, &M::OnLuckyDrawActivityResp);
    On(ActivityNotifyPublic::LuckyDrawBoxDrawResp, &M::OnLuckyDrawBoxDrawResp);
    On(ActivityNotifyPublic::UpdateAcivityCenterState, &M::OnActivities);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    // Without a wheel the window would have no prizes or end time to show, so the player gets a
    // toast instead.
    if (!ActivityDataMgr::Instance()->LuckyDrawActivityInfo()) return ToastOfKey("luckywheel_txt11");
    OpenOnce(GameDefine::UIPathDefine::LuckyDrawActivityPanel, UIMgr::Layer::UI);
  }
  void OnLuckyDrawActivityResp(const std::vector<int>& ids) {
    HOTFIX(this, ids);
    // If the window was closed before the answer came, there is no ring to turn, and the prizes
    // are shown directly.
    View() ? View()->ShowRotateResult(ids) : LuckyDraw::ShowPrizes(ids);
  }
  void OnLuckyDrawBoxDrawResp() {
    HOTFIX(this);
    // A claimed box changes only the chests, so the ring and the countdown aren't rebuilt.
    if (View()) View()->UpdateBoxView();
  }
  void OnActivities() {  // at midnight too, which brings a free spin or another wheel; a spin shows it at its end
    HOTFIX(this);
    // Rebuilding in the middle of a spin would put out the lit slots, because InitView darkens
    // each one.
    if (View() && !ActivityDataMgr::Instance()->LuckyDrawIsRun()) View()->UpdateView();
  }
};
KORV_MEDIATOR(LuckyDrawActivityPanelMediator)

}  // namespace KorvGame
