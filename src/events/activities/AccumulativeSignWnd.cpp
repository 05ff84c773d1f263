// Seven days of signing in, with one button for today's gift.

#include "core/OpenRequest.h"
#include "events/EventWindow.h"
#include "model/events/AccumulativeSignDataMgr.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Activity.pb.h"
#include "ui/AdpaterTitle.h"

namespace KorvGame {

// One day.
class AccumulativeSignItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  // Serves both the first filling of the list and later refreshes of a single day, so it sets the
  // state nodes both on and off and leaves none as an earlier call put it.
  void UpdateSignItem(const AccumulativeSignData& day, ScrollView* scrollView) {
    HOTFIX(this, day, scrollView);
    const bool isClaimed = day.FetchedState == AccumulativeSignState::HasFetched;
    // TotalTimes counts from 0 and doubles as the row's index: the day with 2 is labelled as day
    // 3.
    Trans()["LabelTimes"].SetText(UIUtil::GetDayIndexString(day.TotalTimes + 1));
    Trans()["Spritehook"].SetActiveSelf(isClaimed);
    Trans()["HighLightSprSel"].SetActiveSelf(day.FetchedState == AccumulativeSignState::CanFetched);
    Trans()["BlockItem"].SetActiveSelf(day.ItemAward.has_value());
    BlockView* block = day.ItemAward ? RewardBlocks::Show(Trans()["BlockItem"], {day.ItemAward->itemid(), 0}) : nullptr;
    // A day without an award, or one whose block can't be shown, ends here with its label and
    // marks already set.
    if (!block) return;
    block->SetCount(Format("[b]{0}[-]", day.ItemAward->count()));
    block->SetGray(isClaimed);
    block->Object()->GetOrAdd<DragRelay>()->view = scrollView;
  }
};
KORV_COMPONENT(AccumulativeSignItem)

class AccumulativeSignWnd : public EventWindow {
 public:
  static constexpr Notice<> ButtonFetch{"scrollView/ButtonFetch"};

  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["scrollView/ButtonFetch"].SetOnClick({this, [this] {
                                                    // The window sends nothing itself: the mediator
                                                    // hears ButtonFetch and makes the request. The
                                                    // button goes grey at the tap, and ResetFetchedBtn
                                                    // lights it again if the claim has to be offered
                                                    // anew.
                                                    Broadcast(ButtonFetch);
                                                    SetGray(true);
                                                  }});
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "SignIn7days");
    Trans()["TextureTop/SpriteTop/LabelTitle1"].SetText(UIUtil::XLAT("ActivityCenter_banner_txt"));
    SetHeading("scrollView/AdapterTitleBottom", UIUtil::XLAT("Signin7daysdesc"));
    Trans()["scrollView/LabelDescribeBottom"].SetText(UIUtil::XLAT("SignIn7daysDescDetail"));
    Trans()["scrollView/ButtonFetch/LabelFetch"].SetText(UIUtil::XLAT("SigninContinues", true));
  }
  void UpdateWithAccumulativeSignData(const AccumulativeSignDataList& list) {
    HOTFIX(this, list);
    UpdateTitleTopText(list.CountOfSigned());
    ShowClaimed(list.IsFetched);
    // The rows follow the order of signDatas, and UpdateOneItem later finds a row by TotalTimes,
    // so the list must hold its days in that order, beginning with 0.
    days_.Fill(EventUI::Template(GameDefine::UIPathDefine::AccumulativeSignItem),
               Trans()["scrollView/Container/SignGrid"], list.signDatas,
               [&](auto& row, const auto& day) { row.UpdateSignItem(day, Trans()["scrollView"].scrollView()); });
  }
  void UpdateOneItem(const AccumulativeSignData& day) {
    HOTFIX(this, day);
    // With seven rows, 6 reaches the last one and 7 is passed over, as is a day whose row is null.
    // std::ssize keeps the comparison signed.
    if (day.TotalTimes < std::ssize(days_.Rows()) && days_.Rows()[day.TotalTimes])
      days_.Rows()[day.TotalTimes]->UpdateSignItem(day, Trans()["scrollView"].scrollView());
  }
  void UpdateFetchedBtn(const AccumulativeSignVO& vo) {
    HOTFIX(this, vo);
    ShowClaimed(vo.IsFetched);
  }
  void ResetFetchedBtn() {
    HOTFIX(this);
    SetGray(false);
  }
  void UpdateTitleTopText(int times) {
    HOTFIX(this, times);
    SetHeading("AdapterTitleTop", StrUtil::FormatSafe(UIUtil::XLAT("SignInContinueDays"), times));
  }
  void OnAwardItemsAdded(const Rewards::Items& items) {
    HOTFIX(this, items);
    Rewards::Show(items);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    days_.Release();
  }

 private:
  // Today's gift; it counts as claimed before the server has answered.
  void ShowClaimed(bool isClaimed) {
    HOTFIX(this, isClaimed);
    // A request still under way keeps the button grey too, so a window opened again before the
    // answer doesn't offer the same gift twice.
    SetGray(isClaimed || Net::IsOpen<PB::Proto::SignInSevenDaysDrawReq>());
  }
  void SetGray(bool isGray) {
    HOTFIX(this, isGray);
    UIUtil::SetBtnGray(Trans()["scrollView/ButtonFetch"], isGray);
  }
  void SetHeading(const char* path, const std::string& text) {
    HOTFIX(this, path, text);
    if (auto* heading = Trans()[path].GetComponent<AdpaterTitle>()) heading->SetTitle(text);
  }

  PoolRows<AccumulativeSignItem> days_;
};
KORV_COMPONENT(AccumulativeSignWnd)

// It keeps the days up to date, whether the window is open or not.
class AccumulativeSignMediator : public WindowMediator<AccumulativeSignMediator, AccumulativeSignWnd> {
 public:
  AccumulativeSignMediator() {
    using M = AccumulativeSignMediator;
    On(ActivityNotifyPublic::ShowAccumulativeSignWnd, &M::OpenWnd);
    On(ActivityNotifyPublic::UpdateAccumulativeSignState, &M::HandleState);
    On(ActivityNotifyPublic::AccumulativeSignFetched, &M::HandleFetched);
    On(GiftBagNotifyPublic::ZERO_UPDATE_GIFT, &M::HandleNewDay);
  }

 private:
  static AccumulativeSignDataList& Days() {
    // A reference to the manager's own list: what the handlers change here is what the next
    // opening of the window shows.
    HOTFIX();
    return AccumulativeSignDataMgr::Instance()->signDataList;
  }
  void OpenWnd() {
    HOTFIX(this);
    if (!OpenOnce(GameDefine::UIPathDefine::AccumulativeSignPanel, UIMgr::Layer::UI)) return;
    View()->UpdateWithAccumulativeSignData(Days());
    Hear(AccumulativeSignWnd::ButtonFetch, &AccumulativeSignMediator::OnFetch);
  }
  void HandleState(const AccumulativeSignVO& vo) {
    HOTFIX(this, vo);
    // The shared list takes the news first, even with no window; today's entry is then read from
    // it, so the row shows the new state.
    Days().UpdateSignState(vo);
    const AccumulativeSignData* today = Days().Item(vo.CurrentDay);
    if (!View() || !today) return;
    View()->UpdateOneItem(*today);
    View()->UpdateFetchedBtn(vo);
  }
  void OnFetch() {
    HOTFIX(this);
    const auto offerAgain = [this] {
      // The window may have been closed between the request and this call.
      if (View()) View()->ResetFetchedBtn();
    };
    if (claim_.Begin({this, offerAgain})) ActivityCentricProxy::Instance()->SendSignInSevenDaysDrawReq();
  }
  void HandleFetched() {
    HOTFIX(this);
    // CurrentSignTime is still the index of the day just claimed and moves on below. With 2, the
    // third day is marked, the counter becomes 3 and the title shows 3. One call stands for one
    // claim: a second would mark the day after.
    AccumulativeSignData* today = Days().Item(Days().CurrentSignTime);
    if (!today) return Debuger::LogError("Signing in has no day {0}", Days().CurrentSignTime + 1);
    today->FetchedState = AccumulativeSignState::HasFetched;
    if (today->ItemAward)
      Rewards::Show(Rewards::Items{Rewards::Of(today->ItemAward->itemid(), today->ItemAward->count())});
    Days().IsFetched = true;
    ++Days().CurrentSignTime;
    if (!View()) return;
    View()->UpdateOneItem(*today);
    View()->UpdateTitleTopText(Days().CurrentSignTime);
  }
  void HandleNewDay() {
    HOTFIX(this);
    if (!View()) return;
    Days().IsFetched = false;
    View()->ResetFetchedBtn();
  }

  // Kept by the mediator, so that closing the window doesn't lose track of a claim under way.
  OpenRequest claim_;
};
KORV_MEDIATOR(AccumulativeSignMediator)

}  // namespace KorvGame
