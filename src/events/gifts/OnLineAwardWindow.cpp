// What the next gift for staying online holds, and when it can be had.

#include "config/WelfareTables.h"
#include "core/Subscriptions.h"
#include "events/EventWindow.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/GiftBagProxy.h"
#include "widgets/OnLineAwardItem.h"

namespace KorvGame {

// Shows the gifts and follows the countdown kept in GiftBagDataMgr. A tap on the button goes
// through get_award to the mediator, which sends the request and closes the window only when the
// draw notice comes back.
class OnLineAwardWindow : public EventPopup {
 public:
  static constexpr Notice<> get_award{"get_award"};

  void OnInit() override {
    HOTFIX(this);
    Relay("bgSpr/getBtn", get_award);
    // Draws the countdown and the button once right away. As isReady_ is still empty, this first
    // call always sets the button.
    OnTimer({TimeDataMgr::Instance(), &TimeDataMgr::GetProgress});
  }
  void Started() override {
    HOTFIX(this);
    Trans()["bgSpr/titleSpr/titleLbl"].SetText(UIUtil::XLAT("OnlineGift", true, true));
  }
  void Enabled() override {
    HOTFIX(this);
    // Follows the timer only while switched on; Disabled drops the subscription, so turning the
    // window on again does not add a second one.
    clock_.Add(TimeDataMgr::Instance()->OnTimerEvent, {this, &OnLineAwardWindow::OnTimer});
  }
  void Disabled() override {
    HOTFIX(this);
    clock_.Clear();
  }
  void UpdateItem() {
    HOTFIX(this);
    OnlineInfo = GiftBagDataMgr::Instance()->GetOnLineGiftRewards();
    if (!OnlineInfo) return;
    // Shows at most six gifts: of nine, the first six; of four, all of them.
    cells_.Fill(EventUI::Template(GameDefine::UIPathDefine::OnLineAwardItem), Trans()["bgSpr/Grid"],
                std::vector(OnlineInfo->gift().kv().begin(),
                            OnlineInfo->gift().kv().begin() + std::min(6, OnlineInfo->gift().kv_size())),
                [](OnLineAwardItem& cell, const auto& award) { cell.UpdateView(award); });
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    cells_.Release();
  }

 private:
  // Brings the shared time record up to date before UpdateBtn reads it. The online gift's row in
  // the gift list works on the same record.
  void OnTimer(TimerProgress progress) {
    HOTFIX(this, progress);
    progress(GiftBagDataMgr::Instance()->onLineTimeInfo.get());
    UpdateBtn();
  }
  void UpdateBtn() {
    HOTFIX(this);
    const TimeInfo& time = *GiftBagDataMgr::Instance()->onLineTimeInfo;
    // A start time of 0 counts as not ready, even if IsTimeEnd is true.
    const bool isReady = time.IsTimeEnd() && time.StartTime() != 0;
    Trans()["bgSpr/residueTimeLbl"].SetText(LocalizationMgr::ConcatLanguageText(
        "{0}:{1}", UIUtil::XLAT("CountdownReward"), DataUtil::SecondsFormat(time.RemainTime(), true)));
    // The countdown text above is renewed on each tick, but the button only when readiness
    // changes. The empty starting value equals neither state, so the first call gets past this
    // line.
    if (std::exchange(isReady_, isReady) == isReady) return;
    isReady ? RevealGetBtnView() : GrayGetBtnView();
  }
  void RevealGetBtnView() {
    HOTFIX(this);
    ShowReady(true);
  }
  void GrayGetBtnView() {
    HOTFIX(this);
    ShowReady(false);
  }
  void ShowReady(bool isReady) {
    HOTFIX(this, isReady);
    // The countdown and a claimable button exclude each other.
    Trans()["bgSpr/residueTimeLbl"].SetActiveSelf(!isReady);
    Trans()["bgSpr/getBtn/Label"].SetText(UIUtil::XLAT("Receive", isReady, true));
    UIUtil::SetBtnGray(Trans()["bgSpr/getBtn"], !isReady);
  }

  OnLineGiftTable::Row OnlineInfo;
  std::optional<bool> isReady_;  // as the button shows it
  PoolRows<OnLineAwardItem> cells_;
  Subscriptions clock_;
};
KORV_COMPONENT(OnLineAwardWindow)

class OnLineAwardMediator : public WindowMediator<OnLineAwardMediator, OnLineAwardWindow> {
 public:
  OnLineAwardMediator() {
    On(GiftBagNotifyPublic::SHOW_ON_LINE_AWARD_WND, &OnLineAwardMediator::OpenWnd);
    On(GiftBagNotifyPublic::ON_LINE_GIFT_DRAW_RESP, &OnLineAwardMediator::UpdateItems);
    On(GiftBagNotifyPublic::ZERO_UPDATE_GIFT, &OnLineAwardMediator::ZeroUpdateView);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    // When OpenOnce returns false, neither the button is hooked up again nor the gifts refilled.
    if (!OpenOnce(GameDefine::UIPathDefine::OnLineAwardPanel, UIMgr::Layer::UI)) return;
    Hear(OnLineAwardWindow::get_award, &OnLineAwardMediator::OnBtnGetAwade);
    View()->UpdateItem();
  }
  void OnBtnGetAwade() {
    HOTFIX(this);
    GiftBagProxy::Instance()->SendOnlineGiftDrawReq();
  }
  // The gift was drawn.
  void UpdateItems() {
    HOTFIX(this);
    CloseView();
  }
  void ZeroUpdateView() {
    HOTFIX(this);
    // The gift to be shown may be another one after the daily update, so it is fetched again from
    // the store.
    if (View()) View()->UpdateItem();
  }
};
KORV_MEDIATOR(OnLineAwardMediator)

}  // namespace KorvGame
