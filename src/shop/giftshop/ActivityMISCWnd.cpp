// The gift shop: gold, the packs of the day and super gifts, each on a page of its own.

#include "core/NotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/shop/ActivityDataCenter.h"
#include "model/shop/ShopNotifyPublic.h"
#include "shop/giftshop/GiftShopPages.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/ComUtil.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// A dot for each advert or type, with a marker on the one that shows.
class ActivityDotCmp : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void ResetDots(int num, int defIndex) {
    HOTFIX(this, num, defIndex);
    // One page needs no dot, so 0 and 1 both lead to none; OnSwitchTab hides the dots with
    // ResetDots(1, 0).
    const size_t wanted = num > 1 ? num : 0;
    // Dots are added but not destroyed, as the surplus is switched off below. Without a template
    // to copy the loop stops, and _count falls back to the dots that exist.
    while (show.size() < wanted && Trans()["dot"])
      show.push_back(Trans()["dot"].gameObject()->Copy(Trans()["dotGrid"].gameObject()));
    for (size_t i = 0; i < show.size(); ++i) show[i]->SetActive(i < wanted);
    _count = int(std::min(wanted, show.size()));
    curIndex = 0;
    Nodes::LayOut(Trans()["dotGrid"]);
    // An index outside the dots hides the marker: with 2 dots and -1, TurnToIndex still moves it
    // to dot 1, but it stays off.
    Trans()["highlightDot"].SetActiveSelf(defIndex >= 0 && defIndex < _count);
    TurnToIndex(defIndex);
  }
  void TurnToIndex(int index) {
    HOTFIX(this, index);
    if (!_count) return;
    // Wraps both ways, since % keeps the sign in C++: with 3 dots, -1 gives (-1 + 3) % 3 = 2, and
    // 3 gives 0.
    curIndex = (index % _count + _count) % _count;
    ComUtil::AttachIdentity(show[curIndex].Get(), Trans()["highlightDot"].gameObject());
  }
  void TurnToRight() {
    HOTFIX(this);
    TurnToIndex(curIndex + 1);
  }
  void TurnToLeft() {
    HOTFIX(this);
    TurnToIndex(curIndex - 1);
  }

 private:
  std::vector<Ref<SceneObject>> show;  // spare ones are switched off
  int _count = 0, curIndex = 0;
};
KORV_COMPONENT(ActivityDotCmp)

// Lists the types of super gifts, to jump to one.
class ActivityDropDownCmp : public FindNoder {
 public:
  Callbacks<int> OnBarClick;  // the type

  void OnInit() override { HOTFIX(this); }
  void Show() {
    HOTFIX(this);
    Object()->SetActive(true);
    const SceneObject* pattern = Trans()["scrollView/grid/droplistItem"].gameObject();
    // The entries are made on the first call and kept, so later calls just switch the panel on. If
    // there were no types or no pattern, the list is still empty and the next call tries again.
    if (!show.empty() || !pattern) return;
    for (auto& type : ActivityDataCenter::Instance()->AllSuperGiftTypes) {
      const UITransform& entry = show.emplace_back(pattern->Copy(pattern->Parent()));
      entry.SetActiveSelf(true);
      entry.SetText(UIUtil::XLAT(type->gifttypename(), true, true));
      entry.SetOnClick({this, [this, type] { OnBarClick(type->type()), Hide(); }});
    }
    Nodes::ShowFromStart(Trans()["scrollView/grid"], Trans()["scrollView"]);
  }
  void Hide() {
    HOTFIX(this);
    Object()->SetActive(false);
  }

 private:
  std::vector<UITransform> show;
};
KORV_COMPONENT(ActivityDropDownCmp)

class ActivityMISCWnd : public UIFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    _dotcmp = Trans()["dotNode"].GetComponent<ActivityDotCmp>();
    _dropcmp = Trans()["dropPanel/dropdownBg"].GetComponent<ActivityDropDownCmp>();
    _childWin1 = Trans()["ChargeCoinWnd"].GetComponent<ChargeCoinWnd>();
    _childWin2 = Trans()["ChargeDailyGiftWnd"].GetComponent<ChargeDailyGiftWnd>();
    _childWin3 = Trans()["ChargeSuperGiftWnd"].GetComponent<ChargeSuperGiftWnd>();
    _childWin1->OnCenterIndex.Add({this, &ActivityMISCWnd::OnChildCenterIndex1});
    _childWin3->OnCenterIndex.Add({this, &ActivityMISCWnd::OnChildCenterIndex3});
    _dropcmp->OnBarClick.Add({this, &ActivityMISCWnd::OnDropListSelect});
    Trans()["dropdownBtn"].SetOnClick({this, &ActivityMISCWnd::OnDropDownBtn});
    BindTitleBar();
    SetTitleName("Top/NameLabel", "GiftShop");
    // Here tab = tab gives each handler a copy of its own; in C++17 a structured binding can't be
    // captured by its name alone.
    for (auto [tab, key] : {std::pair{GiftShopTab::Gold, "ChargeCoin"},
                            {GiftShopTab::Daily, "DailyGift"},
                            {GiftShopTab::Super, "SuperGift"}})
      Tabs::Bind(TabNode(tab), key, {this, [this, tab = tab] { _onSwitchTab(tab); }});
  }
  void Started() override {
    HOTFIX(this);
    OnSwitchTab(openTab, openType);
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    _childWin1->ReleaseItems();
    _childWin2->ReleaseItems();
  }

  void SetOpenArgs(int tab, int type) {
    HOTFIX(this, tab, type);
    // A number below Gold opens Gold, and one above Super opens Super.
    openTab = std::clamp<int>(tab, GiftShopTab::Gold, GiftShopTab::Super);
    openType = type;
    // Until Started shows the first page _curTab is 0, and the arguments are only stored for
    // Started to use. Afterwards the switch happens at once.
    if (_curTab) OnSwitchTab(openTab, openType);
  }

  // ---- news, for the page that shows ----
  void RefreshChargeCoin() {
    HOTFIX(this);
    if (_curTab == GiftShopTab::Gold) _childWin1->Show();
  }
  void RefreshDailyGift() {
    HOTFIX(this);
    if (_curTab == GiftShopTab::Daily) _childWin2->Show();
  }
  void RefreshSuperGift(int typeIndex, int keepIndex) {
    HOTFIX(this, typeIndex, keepIndex);
    // A keepIndex of 1 passes 0 in place of the type, the same argument that a click on the tab
    // leads to.
    if (_curTab == GiftShopTab::Super) _childWin3->OpenWithType(keepIndex == 1 ? 0 : typeIndex);
  }
  void UpdateFreeDailyView() {
    HOTFIX(this);
    if (_curTab == GiftShopTab::Daily)
      _childWin2->UpdateFreeAward(WelfareDataMgr::Instance()->GetFreeDailyDealData()->isdraw());
  }
  void DrawFreeDailyResp() {
    HOTFIX(this);
    // The answer itself means that the gift is drawn, so the store isn't asked, unlike in
    // UpdateFreeDailyView.
    if (_curTab == GiftShopTab::Daily) _childWin2->UpdateFreeAward(true);
  }

 private:
  UITransform& TabNode(int tab) {
    HOTFIX(this, tab);
    return Trans()[Format("TypeToggle/tab{0}", tab)];
  }
  void OnSwitchTab(int tab, int arg) {
    HOTFIX(this, tab, arg);
    // Set before anything else, because the calls below compare with it: the advert dots, the
    // refreshes and, should selecting the tab call back, _onSwitchTab, which then finds nothing to
    // do.
    _curTab = tab;
    ForceToToggle(tab);
    _childWin1->Object()->SetActive(tab == GiftShopTab::Gold);
    _childWin2->Object()->SetActive(tab == GiftShopTab::Daily);
    _childWin3->Object()->SetActive(tab == GiftShopTab::Super);
    // Gold gets its dots back with the marker on the advert last centred. The other pages start
    // without dots; the super gifts set theirs when they report a centred index.
    tab == GiftShopTab::Gold ? OnChildCenterIndex1(_childWin1->centredAd) : _dotcmp->ResetDots(1, 0);
    // Each of these three tests _curTab, so only the page that shows is filled.
    RefreshChargeCoin();
    RefreshDailyGift();
    RefreshSuperGift(arg, 0);
  }
  void OnChildCenterIndex1(int i) {
    HOTFIX(this, i);
    if (_curTab == GiftShopTab::Gold) _dotcmp->ResetDots(ChargeCoinWnd::AdCount, i);
  }
  void OnChildCenterIndex3(int i) {
    HOTFIX(this, i);
    _dotcmp->ResetDots(int(ActivityDataCenter::Instance()->AllSuperGiftTypes.size()), i);
  }
  void ForceToToggle(int tab) {
    HOTFIX(this, tab);
    Tabs::Select(TabNode(tab));
  }
  void _onSwitchTab(int tab) {
    HOTFIX(this, tab);
    // A click on the tab of the page that shows leaves that page as it is.
    if (tab == _curTab) return;
    _dropcmp->Hide();
    OnSwitchTab(tab, 0);
  }
  void OnDropDownBtn() {
    HOTFIX(this);
    _dropcmp->Object()->ActiveSelf() ? _dropcmp->Hide() : _dropcmp->Show();
  }
  void OnDropListSelect(int type) {
    HOTFIX(this, type);
    // Goes round _onSwitchTab, which would ignore the choice whenever the super gifts already
    // show.
    OnSwitchTab(GiftShopTab::Super, type);
  }

  Ref<ActivityDotCmp> _dotcmp;
  Ref<ActivityDropDownCmp> _dropcmp;
  Ref<ChargeCoinWnd> _childWin1;
  Ref<ChargeDailyGiftWnd> _childWin2;
  Ref<ChargeSuperGiftWnd> _childWin3;
  int _curTab = 0, openTab = GiftShopTab::Gold, openType = 0;
};
KORV_COMPONENT(ActivityMISCWnd)

class ActivityMISCMediator : public WindowMediator<ActivityMISCMediator, ActivityMISCWnd> {
 public:
  ActivityMISCMediator() {
    using M = ActivityMISCMediator;
    On(NotifyPublic::OpenActivityMISC, &M::OpenWindow);
    On(NotifyPublic::SHOW_RECHARGE_GIFT_WIN, &M::OpenGold);
    On(NotifyPublic::FREE_DAILY_DEAL_PUSH, &M::UpdateFreeDailyView);
    On(NotifyPublic::FREE_DAILY_DEAL_DRAW_RESP, &M::DrawRespFreeDaily);
    On(ShopNotifyPublic::RefreshChargeCoin, &M::RefreshChargeCoin);
    On(ShopNotifyPublic::RefreshDailyGift, &M::RefreshDailyGift);
    On(ShopNotifyPublic::RefreshSuperGift, &M::RefreshSuperGift);
  }

 private:
  // Its adverts lead to windows that lead back here, so it may lie covered.
  void OpenWindow(int tab, int type) {
    // A window in plain sight logs an error and keeps its page, a covered one is raised, and
    // otherwise a new one is opened. The last two then get the tab and type, provided there is a
    // view.
    HOTFIX(this, tab, type);
    if (View() && !IsCovered()) return Debuger::LogError("ActivityMISCWnd is open already");
    if (!OpenOnce("Prefabs/UI/Panel/Activity/MISC/ActivityMISCPanel", UIMgr::Layer::UI)) RaiseView();
    if (View()) View()->SetOpenArgs(tab, type);
  }
  // It may be on all the same: a window that is raised again hides none.
  bool IsCovered() const {
    HOTFIX(this);
    const auto& windows = UIMgr::Instance()->LayerOf(UIMgr::Layer::UI).List();
    // The search runs from the end of the list, where the topmost window lies, and passes over
    // empty entries and windows that aren't Full. With the shop, a full window and a popup in the
    // list, the second is found and the shop counts as covered; with just the shop and a popup it
    // doesn't.
    const auto topmost = std::find_if(windows.rbegin(), windows.rend(),
                                      [](auto& window) { return window && window->mUIType == UIType::Full; });
    return topmost != windows.rend() && topmost->Get() != View();
  }
  void OpenGold() {
    HOTFIX(this);
    OpenWindow(GiftShopTab::Gold, 0);
  }
  void RefreshChargeCoin() {
    HOTFIX(this);
    if (View()) View()->RefreshChargeCoin();
  }
  void RefreshDailyGift() {
    HOTFIX(this);
    if (View()) View()->RefreshDailyGift();
  }
  void RefreshSuperGift(int typeIndex, int keepIndex) {
    HOTFIX(this, typeIndex, keepIndex);
    if (View()) View()->RefreshSuperGift(typeIndex, keepIndex);
  }
  void UpdateFreeDailyView() {
    HOTFIX(this);
    if (View()) View()->UpdateFreeDailyView();
  }
  void DrawRespFreeDaily() {
    HOTFIX(this);
    if (View()) View()->DrawFreeDailyResp();
  }
};
KORV_MEDIATOR(ActivityMISCMediator)

}  // namespace KorvGame
