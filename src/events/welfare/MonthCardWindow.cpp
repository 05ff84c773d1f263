// Cards that give gold every day while they run.

#include "config/PurchaseType.h"
#include "config/WelfareType.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "events/welfare/CarouselsWnd.h"
#include "events/welfare/MonthCardDetailMediator.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareVO.h"
#include "model/shop/ActivityChargeProxy.h"
#include "ui/Countdown.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One card: to buy, to draw from, or counting down to the next draw.
class MonthCardItem : public UIBase {
 public:
  // The handlers read _card at the time of the tap, so they follow the card that InitView stored
  // last. Receive goes through the detail mediator, which keeps the draw request in one place.
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick(
        {this, [this] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MONTHCARD_DETAIL, _card); }});
    Trans()["Receive"].SetOnClick(
        {this, [this] { MonthCardDetailMediator::Instance()->OnReceiveBtnClick(_card->ID); }});
    Trans()["Buy"].SetOnClick({this, &MonthCardItem::OnBuy});
  }
  // Disabled removed the listener and stopped the countdown, so the card is fetched and drawn
  // again to catch up with what changed meanwhile. On the first call there may be no card yet.
  void Enabled() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->AddListener(NotifyPublic::MONTHCARD_UPDATE, {this, &MonthCardItem::UpdateView});
    if (_card) UpdateView(_card->ID);
  }
  void Disabled() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->RemoveListener(NotifyPublic::MONTHCARD_UPDATE, {this, &MonthCardItem::UpdateView});
    CloseTimer();
  }

  // SetTimeInfo must run before SetButtonState: it clears IsBuy and IsReceive on a card that has
  // run out, and the buttons are chosen from these flags.
  void InitView(const std::shared_ptr<MonthCardVO>& card) {
    HOTFIX(this, card);
    _card = card;
    Object()->SetName(std::to_string(card->ID));
    SetMonthCardInfo();
    SetTimeInfo();
    SetButtonState();
  }
  // The notice carries the ID of one card, so the other items ignore it. A card that can no longer
  // be found leaves the item as it was.
  void UpdateView(int id) {
    HOTFIX(this, id);
    if (const auto card = _card && id == _card->ID ? WelfareDataMgr::Instance()->GetMonthCardVO(id) : nullptr)
      InitView(card);
  }

 private:
  void SetMonthCardInfo() {
    HOTFIX(this);
    Trans()["Icon"].SetSpriteName(_card->Data->icon());
    Trans()["Name"].SetText(UIUtil::XLAT(_card->Data->cardname()));
    Trans()["Total"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT("Welfare_MonthCard_totalprice_desc_p1"), _card->Data->totalgold()));
    Trans()["Gold"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("Welfare_MonthCard_get_desc_p1"), _card->Data->gold()));
  }
  void SetTimeInfo() {
    HOTFIX(this);
    // RemainTime is a point in server time, not a length. The text counts whole days: with 200,000
    // seconds left it shows 2, and with less than a day left it shows 0.
    const int remainTime = _card->RemainTime - TimeDataMgr::Instance()->ServerTime();
    // Below one second the card counts as not bought, and a card that is not bought cannot have
    // been drawn from. The flags are written to the shared card, so whoever else holds it sees the
    // change too.
    if (remainTime < 1) _card->IsBuy = false;
    if (!_card->IsBuy) _card->IsReceive = false;
    Trans()["Time"].SetText(
        _card->IsBuy
            ? StrUtil::FormatSafe(UIUtil::XLAT("Welfare_MonthCard_remain_p1"), remainTime / TimeDataMgr::DaySeconds)
            : StrUtil::FormatSafe(UIUtil::XLAT("Welfare_MonthCard_Valid_p1"), _card->Data->time()));
  }
  void SetButtonState() {
    HOTFIX(this);
    // The old countdown has to stop first, or it would go on writing the time over the label that
    // is set below.
    CloseTimer();
    Trans()["Buy"].SetActiveSelf(!_card->IsBuy);
    Trans()["Buy/Label"].SetText(OfferLooks::PriceText(_card->ID, _card->Data->price()));
    SetBtnEnable(true);
    Trans()["Receive"].SetActiveSelf(_card->IsBuy);
    // Puts the word back after OnTimer has replaced it with a time. If the card was drawn from,
    // the countdown started below takes the label over again.
    Trans()["Receive/Label"].SetText(UIUtil::XLAT("Receive", true, true));
    UIUtil::SetButtonGray(Trans()["Receive"], _card->IsReceive, {0, 0, 0, 1}, false);
    // Runs after today's draw and counts towards the end of the card. When it ends, UpdateView
    // fetches the card anew, and SetTimeInfo then decides whether it is still bought.
    if (_card->IsReceive)
      _timer.Start(_card->RemainTime, {this, &MonthCardItem::OnTimer}, {this, [this] { UpdateView(_card->ID); }});
  }
  // Cards end at midnight, so without its days this is the time to the next draw.
  void OnTimer(int left) {
    HOTFIX(this, left);
    Trans()["Receive/Label"].SetText(Format("[30D78B]{0}[-]", DataUtil::SecondsFormat(left)));
  }
  void CloseTimer() {
    HOTFIX(this);
    _timer.Stop();
  }
  void SetBtnEnable(bool enable) {
    HOTFIX(this, enable);
    UIUtil::SetBtnGray(Trans()["Buy"], !enable);
  }
  // The button is greyed before the request and enabled again if the payment fails. After a paid
  // purchase the card is redrawn through MONTHCARD_UPDATE.
  void OnBuy() {
    HOTFIX(this);
    SetBtnEnable(false);
    ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::MonthCard, _card->ID,
                                                     OfferLooks::PriceOf(_card->ID, _card->Data->price()),
                                                     {this, [this](bool paid) {
                                                        if (!paid) SetBtnEnable(true);
                                                      }});
  }

  // Shared with the data manager's callers and handed to the detail popup when the item is tapped.
  // It is empty until InitView.
  std::shared_ptr<MonthCardVO> _card;
  Countdown _timer;
};
KORV_COMPONENT(MonthCardItem)

class MonthCardWindow : public CarouselsHost {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    CarouselsHost::OnPreClose();
    _cards.Release();
  }
  // Fills the list from the manager's pairs, whose second half is the card, and returns to the top
  // of the list.
  void InitView() {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", WelfareDataMgr::Instance()->GetTitleName(WelfareType::MonthCard));
    _cards.Fill(Trans()["List/Grid/Item"], Trans()["List/Grid"], WelfareDataMgr::Instance()->GetMonthCardData(),
                [](MonthCardItem& item, auto& card) { item.InitView(card.second); });
    Nodes::ScrollToStart(Trans()["List"]);
  }
  // Fills the whole list again, so cards that came or went are covered as well. The list also
  // jumps back to its start.
  void UpdateView() {
    HOTFIX(this);
    InitView();
  }

 private:
  PoolRows<MonthCardItem> _cards;
};
KORV_COMPONENT(MonthCardWindow)

class MonthCardMediator : public WindowMediator<MonthCardMediator, MonthCardWindow> {
 public:
  MonthCardMediator() {
    On(NotifyPublic::SHOW_MONTHCARD, &MonthCardMediator::HandleShow);
    On(NotifyPublic::MONTHCARD_UPDATE, &MonthCardMediator::HandleUpdate);
    // These three notices change what the banners may offer, not the cards. The last one comes
    // from the growth fund mediator when its final reward was collected.
    for (auto& ended : {NotifyPublic::FIRST_RECHARGE_PAY_PUSH, NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH,
                        NotifyPublic::GROWTH_FUND_FINISHED})
      On(ended, &MonthCardMediator::HandlePayPush);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // A window that is already open is brought to the front as it is, without filling it again.
    if (View()) return RaiseView();
    if (!OpenOnce(GameDefine::UIPathDefine::MonthCardPanel, UIMgr::Layer::UI)) return;
    View()->InitCarousels();
    View()->InitView();
  }
  // The enabled items also listen for MONTHCARD_UPDATE themselves, by card ID. This handler takes
  // no ID and refills the window as a whole.
  void HandleUpdate() {
    HOTFIX(this);
    if (View()) View()->UpdateView();
  }
  void HandlePayPush() {
    HOTFIX(this);
    if (View()) View()->UpdateCarousels();
  }
};
KORV_MEDIATOR(MonthCardMediator)

}  // namespace KorvGame
