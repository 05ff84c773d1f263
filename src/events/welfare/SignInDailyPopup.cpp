// One popup for the two things that are free once a day: the sign-in, and the gift shop's free deal.

#include "config/WelfareType.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareProxy.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardLine.h"

namespace KorvGame {

class SignInDailyItem : public RewardLine {
 public:
  // The count goes in as plain digits: 1500 becomes "1500", with no separators.
  void InitView(const ItemsField& item) {
    HOTFIX(this, item);
    Show(item.item_id(), std::to_string(item.count()));
  }
};
KORV_COMPONENT(SignInDailyItem)

class SignInDailyPopup : public UIPopup {
 public:
  // Tells the mediator that a claim was asked for. The popup sends no request itself, because only
  // the mediator maps the kind to a request.
  static constexpr Notice<> ReceiveBtnClick{"ReceiveBtnClick"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["Receive"].SetOnClick({this, &SignInDailyPopup::OnReceiveClick});
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Listeners hear of the closing while the reward rows are still in place; the rows are given
    // back after that.
    Broadcast(PreClose);
    _rewards.Release();
  }

  // Any kind other than these two leaves the popup unchanged.
  void UpdateView(WelfareType kind) {
    HOTFIX(this, kind);
    if (kind == WelfareType::SignInDaily) SingInDailyInitView();
    if (kind == WelfareType::FreeDailyDealGift) FreeDailyDealInitView();
  }
  void SetButtonState(bool isGrey) {
    HOTFIX(this, isGrey);
    // Greying is a matter of looks; this flag is what makes OnReceiveClick ignore a press once the
    // gift is taken.
    _canReceive = !isGrey;
    OfferLooks::ShowReceive(Trans()["Receive"], isGrey, isGrey);
  }

 private:
  void SingInDailyInitView() {
    HOTFIX(this);
    const auto vo = WelfareDataMgr::Instance()->GetSignInDailyVO();
    // Items can be absent, and then an empty list takes its place, so the popup still opens with
    // its title and button.
    ShowGift(WelfareDataMgr::Instance()->GetTitleName(WelfareType::RechargeActivity), vo->IsReceive,
             vo->Items.value_or(Received<ItemsField>()));
  }
  void FreeDailyDealInitView() {
    HOTFIX(this);
    const auto deal = WelfareDataMgr::Instance()->GetFreeDailyDealData();
    ShowGift("FreeGift_title", deal->isdraw(), deal->items());
  }
  // Both kinds end here. Title, text, button and rewards are all set again, so one open popup can
  // change from one kind to the other.
  void ShowGift(const std::string& title, bool isReceived, const Received<ItemsField>& items) {
    HOTFIX(this, title, isReceived, items);
    SetPopUpTitle(title);
    Trans()["Desc"].SetText(UIUtil::XLAT("Welfare_SignInDaily_desc"));
    SetButtonState(isReceived);
    _rewards.Fill(Trans()["Rewards/Grid/Item"], Trans()["Rewards/Grid"], items,
                  [](SignInDailyItem& line, auto& item) { line.InitView(item); });
    Nodes::ScrollToStart(Trans()["Rewards"]);
  }
  void OnReceiveClick() {
    HOTFIX(this);
    if (_canReceive) Broadcast(ReceiveBtnClick);
  }

  // False until ShowGift has run, so a press before there is anything to show sends nothing.
  bool _canReceive = false;
  PoolRows<SignInDailyItem> _rewards;
};
KORV_COMPONENT(SignInDailyPopup)

class SignInDailyMediator : public WindowMediator<SignInDailyMediator, SignInDailyPopup> {
 public:
  SignInDailyMediator() {
    On(NotifyPublic::SHOW_SIGNINDAILY, &SignInDailyMediator::HandleShowSignInDaily);
    On(NotifyPublic::SIGN_IN_DAILY_PUSH, &SignInDailyMediator::HandleSignInDailyPush);
    On(NotifyPublic::FREE_DAILY_DEAL_PUSH, &SignInDailyMediator::HandFreeDailyDealPush);
    On(NotifyPublic::FREE_DAILY_DEAL_DRAW_RESP, &SignInDailyMediator::GrayBtn);
  }

 private:
  void HandleShowSignInDaily(int kind) {
    HOTFIX(this, kind);
    // Stored before the window opens, since the push handlers and the claim both go by it.
    _type = WelfareType(kind);
    // The notice is hooked up only when OpenOnce succeeds. The update below stands outside this
    // condition, so a popup that is already open still switches to the new kind.
    if (OpenOnce(GameDefine::UIPathDefine::SignInDailyPopup, UIMgr::Layer::UI))
      Hear(SignInDailyPopup::ReceiveBtnClick, &SignInDailyMediator::OnReceiveBtnClick);
    if (View()) View()->UpdateView(_type);
  }
  // At midnight both kinds are pushed; only the one that shows counts.
  bool Shows(WelfareType kind) const {
    HOTFIX(this, kind);
    // _type keeps its last value after the popup has closed, so the view has to be tested as well.
    return View() && _type == kind;
  }
  void HandleSignInDailyPush() {
    HOTFIX(this);
    if (Shows(WelfareType::SignInDaily)) View()->UpdateView(_type);
  }
  void HandFreeDailyDealPush() {
    HOTFIX(this);
    if (Shows(WelfareType::FreeDailyDealGift)) View()->UpdateView(_type);
  }
  void GrayBtn() {
    HOTFIX(this);
    // The answer to a draw changes only the button; the rewards stay in sight. It concerns the
    // free deal alone, so a popup showing the sign-in is left as it is.
    if (Shows(WelfareType::FreeDailyDealGift)) View()->SetButtonState(true);
  }
  void OnReceiveBtnClick() {
    HOTFIX(this);
    // Goes by the kind shown last. The button is not greyed here but by the push or the draw
    // response.
    if (_type == WelfareType::SignInDaily) WelfareProxy::Instance()->SendSignInDailyDrawReq();
    if (_type == WelfareType::FreeDailyDealGift) WelfareProxy::Instance()->SendFreeDailyDealDrawReq();
  }

  WelfareType _type{};
};
KORV_MEDIATOR(SignInDailyMediator)

}  // namespace KorvGame
