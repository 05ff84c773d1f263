// The two packs that are sold once: for the first purchase, and for building the city.

#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "config/WelfareType.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/city/ResFieldProxy.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/events/WelfareDataMgr.h"
#include "model/shop/ActivityChargeProxy.h"
#include "state/UserDataMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

// One reward of a pack.
class FirstAndCityItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(const PB::Table::ItemField& item) {
    HOTFIX(this, item);
    // The count is set only when ShowItem gives back a block, so a missing one is passed over.
    if (BlockView* block = RewardBlocks::ShowItem(Trans()["BlockItem"], item.itemid(), true))
      block->SetCount(ToBold(item.count()));
  }
};
KORV_COMPONENT(FirstAndCityItem)

class FirstAndCityWindow : public UIFullScreen {
 public:
  // The price travels as the table's text; the mediator puts it through PriceOf just before the
  // request.
  static constexpr Notice<int, std::string> FRBuyBtnClick{"FRBuyBtnClick"},
      CBBuyBtnClick{"CBBuyBtnClick"};  // pack, price

  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["List/Table/First/Buy"].SetOnClick({this, &FirstAndCityWindow::OnFRBuyBtnClick});
    Trans()["List/Table/City/Buy"].SetOnClick({this, &FirstAndCityWindow::OnCBBuyBtnClick});
    // The detail box is up only while the button is held: press shows it, release hides it.
    Trans()["List/Table/City/DetailBtn"].SetOnPress({this, &FirstAndCityWindow::OnCBDetailBtnPress});
    Trans()["List/Table/City/DetailBtn"].SetOnRelease({this, &FirstAndCityWindow::OnCBDetailBtnonRelease});
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    _firstRewards.Release();
    _cityRewards.Release();
  }

  // Fills both sections, each of which hides itself when its pack is no longer on offer. The
  // layout is run last, once it is settled which sections are visible and which rewards they hold.
  void InitView() {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "FirstRecharge");
    InitFirstRecharge(WelfareDataMgr::Instance()->GetTitleName(WelfareType::FirstRecharge));
    InitCityBuild(WelfareDataMgr::Instance()->GetTitleName(WelfareType::CityBuildGift));
    LayOut();
  }
  // Lays the list out itself, because the mediator also calls this on an open window, outside
  // InitView.
  void HiedFRView() {
    HOTFIX(this);
    Trans()["List/Table/First"].SetActiveSelf(false);
    LayOut();
  }
  void HideCBView() {
    HOTFIX(this);
    Trans()["List/Table/City"].SetActiveSelf(false);
    LayOut();
  }
  void SetFRBuyBtnEnable(bool isEnabled) {
    HOTFIX(this, isEnabled);
    UIUtil::SetBtnGray(Trans()["List/Table/First/Buy"], !isEnabled);
  }
  void SetCBBuyBtnEnable(bool isEnabled) {
    HOTFIX(this, isEnabled);
    UIUtil::SetBtnGray(Trans()["List/Table/City/Buy"], !isEnabled);
  }

 private:
  void InitFirstRecharge(const std::string& title) {
    HOTFIX(this, title);
    // True means the first purchase has already been made, so the section is hidden and nothing in
    // it is filled.
    if (UserDataMgr::Instance()->IsFirstPay()) return HiedFRView();
    _FRData = WelfareDataMgr::Instance()->GetFirstRechargeData();
    if (_FRData)
      ShowPack(Trans()["List/Table/First"], *_FRData, title,
               StrUtil::FormatSafe(UIUtil::XLAT(_FRData->desc()), _FRData->bonus()), _firstRewards);
    OfferLooks::ShowBanner(Trans()["List/Table/First/Picture"], "Textures/Activity/Welfare_First", this);
  }
  void InitCityBuild(const std::string& title) {
    HOTFIX(this, title);
    // This test has the opposite sense to IsFirstPay above: true means the pack may still be
    // shown.
    if (!UserDataMgr::Instance()->IsBuildReduceCanShow()) return HideCBView();
    _CBData = WelfareDataMgr::Instance()->GetCityBuildGiftData();
    if (_CBData) ShowPack(Trans()["List/Table/City"], *_CBData, title, UIUtil::XLAT(_CBData->desc()), _cityRewards);
    Trans()["List/Table/City/Detail/Label"].SetText(UIUtil::XLAT("CityBuildGiftTxt_desc"));
    OfferLooks::ShowBanner(Trans()["List/Table/City/Picture"], "Textures/Activity/Welfare_Builder", this);
  }
  // Both sections go through here, so the nodes below them must carry the same names. The pool is
  // passed in so that each section keeps its own rows, which OnPreClose releases.
  void ShowPack(const UITransform& section, const FirstRechargePB& pack, const std::string& title,
                const std::string& desc, PoolRows<FirstAndCityItem>& rewards) {
    HOTFIX(this, section, pack, title, desc, rewards);
    // An earlier hide may have switched the section off, so it is switched on again before it is
    // filled.
    section.SetActiveSelf(true);
    section["Picture/Title"].SetText(UIUtil::XLAT(title, true, true));
    section["Picture/Tips"].SetText(UIUtil::XLAT("FirstRechargeGift_Limit", true));
    section["Desc"].SetText(desc);
    section["Buy"].SetText(OfferLooks::PriceText(pack.id(), pack.price()));
    rewards.Fill(section["Grid/Item"], section["Grid"], pack.giftreward().items(),
                 [](FirstAndCityItem& block, auto& item) {
                   block.Object()->SetLocalScale({0.6f, 0.6f, 0.6f});
                   block.InitView(item);
                 });
  }
  void LayOut() {
    HOTFIX(this);
    Nodes::ShowFromStart(Trans()["List/Table"], Trans()["List"]);
  }
  void OnFRBuyBtnClick() {
    HOTFIX(this);
    if (!_FRData || UserDataMgr::Instance()->IsFirstPay()) return;
    // The graying comes before the broadcast: if a failed payment were answered while the
    // broadcast still ran, graying afterwards would undo the button's release.
    SetFRBuyBtnEnable(false);
    Broadcast(FRBuyBtnClick, _FRData->id(), _FRData->price());
  }
  void OnCBDetailBtnPress() {
    HOTFIX(this);
    Trans()["List/Table/City/Detail"].SetActiveSelf(true);
  }
  void OnCBDetailBtnonRelease() {
    HOTFIX(this);
    Trans()["List/Table/City/Detail"].SetActiveSelf(false);
  }
  void OnCBBuyBtnClick() {
    HOTFIX(this);
    // The data is empty until InitCityBuild has found the pack on offer, so a tap before that does
    // nothing.
    if (!_CBData || UserDataMgr::Instance()->IsSecondPay()) return;
    SetCBBuyBtnEnable(false);
    Broadcast(CBBuyBtnClick, _CBData->id(), _CBData->price());
  }

  FirstRechargeTable::Row _FRData, _CBData;
  PoolRows<FirstAndCityItem> _firstRewards, _cityRewards;
};
KORV_COMPONENT(FirstAndCityWindow)

class FirstAndCityMediator : public WindowMediator<FirstAndCityMediator, FirstAndCityWindow> {
  using M = FirstAndCityMediator;

 public:
  FirstAndCityMediator() {
    On(NotifyPublic::SHOW_FIRST_RECHARGE, &M::HandleShowFirstAndCityGift);
    On(NotifyPublic::SHOW_CITY_BUILD_GIFT, &M::HandleShowFirstAndCityGift);
    On(NotifyPublic::FIRST_RECHARGE_PAY_PUSH, &M::HandleGiftPayPush);
    On(NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH, &M::HandleGiftPayPush);
    On(NotifyPublic::SECOND_PAY_PUSH, &M::HandSecondPayPush);
  }

 private:
  // Uses the same two tests by which the window hides its sections; if they drift apart, the
  // window could open with nothing in it.
  static bool IsAnyOnOffer() {
    HOTFIX();
    return !UserDataMgr::Instance()->IsFirstPay() || UserDataMgr::Instance()->IsBuildReduceCanShow();
  }

  void HandleShowFirstAndCityGift(FirstRechargeUIFrom from) {
    HOTFIX(this, from);
    // Stored even when the window is already open, so the latest caller decides where
    // HandleGiftPayPush leads afterwards.
    _uiFrom = from;
    RaiseView();
    if (OpenOnce(GameDefine::UIPathDefine::FirstAndCityPanel, UIMgr::Layer::UI)) {
      Hear(FirstAndCityWindow::FRBuyBtnClick, &M::OnFRBuyBtnClick);
      Hear(FirstAndCityWindow::CBBuyBtnClick, &M::OnCBBuyBtnClick);
    }
    if (View()) View()->InitView();
  }
  // Once a login the window opens by itself, but not for somebody who has only just begun.
  void HandSecondPayPush() {
    HOTFIX(this);
    // The IsShowFirstAndCityGift flag tells that the window has already opened by itself, not that
    // a pack is on offer; IsAnyOnOffer answers that. The flag is set only after the showing, so a
    // push turned away by one of the other tests leaves a later push free to try again.
    if (UserDataMgr::Instance()->IsFirst() || NewbieGuideDataMgr::Instance()->IsOpenNewbieGuide() ||
        WelfareDataMgr::Instance()->IsShowFirstAndCityGift() || !IsAnyOnOffer())
      return;
    HandleShowFirstAndCityGift(FirstRechargeUIFrom::Main);
    WelfareDataMgr::Instance()->SetIsShowFirstAndCityGift(true);
  }
  void HandleGiftPayPush() {
    HOTFIX(this);
    if (!View()) return;
    // Each pack is checked on its own: with the first purchase made and the city pack still open,
    // one section goes and the window stays. Only when neither is left does it close and hand over
    // to another screen.
    if (UserDataMgr::Instance()->IsFirstPay()) View()->HiedFRView();
    if (!UserDataMgr::Instance()->IsBuildReduceCanShow()) View()->HideCBView();
    if (IsAnyOnOffer()) return;
    CloseView();
    // Main and Woeker each have their own way back; any other origin leads to the welfare window.
    SendNotification(_uiFrom == FirstRechargeUIFrom::Main     ? NotifyPublic::ACTIVE_MAIN_WIN
                     : _uiFrom == FirstRechargeUIFrom::Woeker ? NotifyPublic::SHOW_WORKER
                                                              : NotifyPublic::SHOW_WELFARE_MAIN);
  }

  void OnFRBuyBtnClick(int id, const std::string& price) {
    HOTFIX(this, id, price);
    OnBuyButtonClick(PurchaseType::FirstRecharge, id, price);
  }
  void OnCBBuyBtnClick(int id, const std::string& price) {
    HOTFIX(this, id, price);
    OnBuyButtonClick(PurchaseType::CityBuildGift, id, price);
  }
  void OnBuyButtonClick(PurchaseType type, int id, const std::string& price) {
    HOTFIX(this, type, id, price);
    // The callback enables the button again only after a failed payment. After a paid one it stays
    // gray, and the pay push takes care of the section. If the window was closed in the meantime,
    // View() is empty and nothing is touched.
    ActivityChargeProxy::Instance()->SendPurchaseReq(
        type, id, OfferLooks::PriceOf(id, price),
        {this, [this, type](bool paid) {
           if (paid || !View()) return;
           type == PurchaseType::FirstRecharge ? View()->SetFRBuyBtnEnable(true) : View()->SetCBBuyBtnEnable(true);
         }});
  }

  FirstRechargeUIFrom _uiFrom = FirstRechargeUIFrom::Main;
};
KORV_MEDIATOR(FirstAndCityMediator)

}  // namespace KorvGame
