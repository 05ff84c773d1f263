/*
 * Shows one of four resources at a time: the amount held, the part the storehouse covers, and a
 * list of items that can be used or bought. The window and its rows draw and report clicks, while
 * ResSupplyMediator decides what follows. Both sides read ResSupplyDataMgr, which holds the
 * current tab and its items, so the tab has to be set there before anything is drawn. A separate
 * popup explains the protection with fixed texts.
 */
#include "city/resources/ResSupplyWindow.h"

#include "config/AttrID.h"
#include "config/BuildType.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/player/BagNotifyPublic.h"
#include "model/shop/ShopProxy.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "widgets/BlockView.h"
#include "widgets/ItemRow.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(ResSupplyItem)
KORV_COMPONENT(ResSupplyWindow)
KORV_COMPONENT(ResourceExplainPanelWnd)

namespace {

using W = ResSupplyWindow;
// Ties a resource to its tab, its caption and the building that yields it. OnInit and InitItemView
// both work from this table, so a resource is described in one place.
struct Tab {
  int type;
  std::string_view toggle, label;
  const char* key;
  BuildType field;
  const char* lockedKey;  // shown while the castle is too low for such fields
};
// Farm and sawmill have no locked text, which means that food and wood are never treated as
// locked.
constexpr Tab kTabs[] = {
    {ItemSubType::Food, W::FoodTab, W::FoodLabel, "Food", BuildType::Farm, nullptr},
    {ItemSubType::Wood, W::WoodTab, W::WoodLabel, "Wood", BuildType::Sawmill, nullptr},
    {ItemSubType::Iron, W::IronTab, W::IronLabel, "Iron", BuildType::IronMine, "WishingIronStartTips"},
    {ItemSubType::Silver, W::SilverTab, W::SilverLabel, "Silver", BuildType::SilverMine, "WishingSilverStartTips"},
};

using E = ResourceExplainPanelWnd;
constexpr std::pair<std::string_view, const char*> kExplanation[] = {
    {E::protectResNumLbl, "res_title1"}, {E::protectResLbl, "res_txt1"},        {E::boxProtectResNumLbl, "res_title2"},
    {E::boxProtectResLbl, "res_txt2"},   {E::unProtectResNumLbl, "res_title3"}, {E::unprotectResLbl, "res_txt3"}};

}  // namespace

// ---- a row ----

void ResSupplyItem::OnInit() {
  HOTFIX(this);
  Trans()[UseButton].SetOnClick({this, &ResSupplyItem::OnUse});
  Trans()[BuyButton].SetOnClick({this, &ResSupplyItem::OnBuy});
}

void ResSupplyItem::InitView(int index) {
  HOTFIX(this, index);
  // The list counts its rows from 1 and the data manager its items from 0, so row 1 shows item 0.
  vo = ResSupplyDataMgr::Instance()->GetItemVOByIndex(index - 1);
  if (!vo) return Debuger::LogError("ResSupplyItem InitView() no item {0}", index);
  ItemRow::Describe({Trans()[BlockItem], Trans()[NameLabel], Trans()[DescLabel]}, vo->ItemInfo->id(), vo->ItemNum,
                    /*isCircle=*/true);
  // The two buttons exclude each other: an item at hand shows the one for use, an item to be
  // bought the one with the price.
  Trans()[UseButton].SetActiveSelf(!vo->IsNeedBuy);
  Trans()[BuyButton].SetActiveSelf(vo->IsNeedBuy);
  if (!vo->IsNeedBuy) return Trans()[UseLabel].SetText(UIUtil::XLAT("Use"));
  ItemRow::ShowPrice(Trans()[BuyLabel], vo->Gold, DataUtil::NumberFormat(vo->Gold));
}

void ResSupplyItem::OnUse() {
  HOTFIX(this);
  if (vo) AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagUseItemWindow, vo->ItemInfo->id(), 0);
}

void ResSupplyItem::OnBuy() {
  HOTFIX(this);
  // The mediator has no hold on single rows, so the click goes through the global events, where
  // ResSupplyMediator watches for it.
  GlobalEventMgr::Instance()->Broadcast(ResSupplyBuyClick, vo);
}

// ---- the window ----

void ResSupplyWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar(BackButton, CloseButton);
  Relay(HelpBtn, ResExplain);
  for (const Tab& tab : kTabs) {
    UIUtil::SetToggleLabelGraySwitch(Trans()[tab.toggle]);
    Trans()[tab.label].SetText(UIUtil::XLAT(tab.key));
    // The callback outlives this loop, but the reference stays valid because kTabs has static
    // storage.
    Trans()[tab.toggle].SetToggleOnChange({this, [this, &tab] { OnTab(tab.type); }});
  }
  SetTitleName(NameLabel, "Resources");
  _resQuantity = UIUtil::XLAT("ResourcesQuantity");
  if (!Trans()[ResLoopTool].loopTool()) Debuger::LogError("ResSupplyWindow has no list");
}

void ResSupplyWindow::OnCloseBtnClick() {
  HOTFIX(this);
  Broadcast(CloseButtonClick);
}

void ResSupplyWindow::OnTab(int type) {
  HOTFIX(this, type);
  const Toggle* toggle = Toggle::Current();
  // Going from one tab to another changes two toggles. The one that went off is ignored, so a
  // switch is reported once. Without a current toggle the call counts as a choice.
  if (!toggle || toggle->Value()) Broadcast(SwitchTab, type);
}

void ResSupplyWindow::InitBaseItemView(const ResSupplyVO& vo) {
  HOTFIX(this, vo);
  Trans()[Icon].SetSpriteName(vo.Icon);
  Trans()[ResNameLabel].SetText(UIUtil::XLAT(vo.Name));
  Trans()[ResNumLabel].SetText(
      LocalizationMgr::ConcatLanguageText("{0}: {1}", _resQuantity, DataUtil::NumberFormatShort(vo.OwnNum)));
  UpdateUnProtectedView();
}

// The storehouse covers as much of the open amount as it can.
void ResSupplyWindow::UpdateUnProtectedView() {
  HOTFIX(this);
  auto* supply = ResSupplyDataMgr::Instance();
  // Asks for the amount before the storehouse is taken off, as the split is made below. With 500
  // open and room for 300, the lines stand for 300/300 covered and 200 left. With 200 open they
  // stand for 200/300 and 0.
  const int open = supply->GetUnProtectedResNum(supply->TabType(), /*is_minus_box=*/false);
  const int store = UserDataMgr::Instance()->GetHeroAttr(AttrID::WarehouseProtectStore);
  const auto Short = [](int amount) { return DataUtil::NumberFormatShort(amount); };
  const auto Line = [](const char* format, const char* key, const std::string& amount) {
    return LocalizationMgr::ConcatLanguageText(format, UIUtil::XLAT(key), amount);
  };
  const std::string kept = LocalizationMgr::ConcatLanguageText("{0}/{1}", Short(std::min(open, store)), Short(store));
  Trans()[boxProtectLbl].SetText(store < 0 ? "" : Line("{0}:{1}", "WarehouseProtectStore", kept));
  // An amount of -1 leaves this line empty. Otherwise the rest is held at 0 when the storehouse
  // has more room than is needed.
  Trans()[UnsafetyResNum].SetText(
      open == -1 ? "" : Line("{0}: {1}", "resource_unprotect_desc", Short(std::max(open - store, 0))));
}

void ResSupplyWindow::InitItemView(int count) {
  HOTFIX(this, count);
  const int type = ResSupplyDataMgr::Instance()->TabType();
  const Tab* tab = std::ranges::find(kTabs, type, &Tab::type);
  // A type without a tab leaves the window as it was.
  if (tab == std::end(kTabs)) return;
  // The window can be opened on any resource by a notice, without a click on a tab, so the toggles
  // are brought in line with the manager's type here.
  for (const Tab& each : kTabs)
    if (Toggle* toggle = Trans()[each.toggle].toggle()) toggle->SetSilently(&each == tab);
  // The level is asked for just when the tab has a locked text. With iron below its level, the
  // list gives way to the text of "WishingIronStartTips".
  const bool isLocked = tab->lockedKey && !ResSupplyDataMgr::Instance()->IsResOpenLv(int(tab->field));
  Trans()[OpenLabel].SetActiveSelf(isLocked);
  Trans()[ResLoopTool].SetActiveSelf(!isLocked);
  if (isLocked)
    Trans()[OpenLabel].SetText(UIUtil::XLAT(tab->lockedKey));
  else if (LoopTool* list = Trans()[ResLoopTool].loopTool())
    list->Init(count);
}

// ---- its controller ----

class ResSupplyMediator : public WindowMediator<ResSupplyMediator, ResSupplyWindow> {
 public:
  ResSupplyMediator() {
    // These notices can arrive while no window is open, so their handlers check View() before they
    // draw.
    On(NotifyPublic::SHOW_RES_SUPPLY, &ResSupplyMediator::HandleShowResSupply);
    On(NotifyPublic::UNPROTECTED_RES_RESP, &ResSupplyMediator::HandleUnprotectedResResp);
  }

  void HandleShowResSupply(int type) {
    HOTFIX(this, type);
    // The open amount is requested on each show. The window is filled meanwhile with what the data
    // manager has, and HandleUnprotectedResResp redraws that part later.
    ShopProxy::Instance()->SendGetUnProtectedResReq();
    // The listeners are added when OpenOnce returns true, not on each show.
    if (OpenOnce("Prefabs/UI/Panel/ResSupply/ResSupply Panel", UIMgr::Layer::UI)) AddEvent();
    // A type outside the range from Food to Silver stops here, before the data manager is touched.
    if (!View() || type < ItemSubType::Food || type > ItemSubType::Silver) return;
    ResSupplyDataMgr::Instance()->InitData();
    // Has to come before Fill, which names no type and takes whatever the manager's current tab
    // yields.
    ResSupplyDataMgr::Instance()->SetTabType(type);
    Fill();
  }

  void HandleUnprotectedResResp() {
    HOTFIX(this);
    // Redraws the protection lines alone, so the list keeps its place.
    if (View()) View()->UpdateUnProtectedView();
  }

 private:
  void AddEvent() {
    HOTFIX(this);
    Hear(ResSupplyWindow::CloseButtonClick, &ResSupplyMediator::OnCloseButtonClick);
    Hear(ResSupplyWindow::SwitchTab, &ResSupplyMediator::OnSwitchTab);
    Hear(ResSupplyWindow::ResExplain, &ResSupplyMediator::OnResExplain);
    Watch(ResSupplyItem::ResSupplyBuyClick, &ResSupplyMediator::OnBuyClick);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &ResSupplyMediator::OnItemChanged);
  }

  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
  }

  void Fill() {
    HOTFIX(this);
    auto* supply = ResSupplyDataMgr::Instance();
    View()->InitBaseItemView(supply->GetBaseItemInfo());
    const auto* list = supply->GetResList();
    // A missing list is drawn like an empty one.
    View()->InitItemView(list ? int(list->size()) : 0);
  }

  void OnCloseButtonClick() {
    HOTFIX(this);
    CloseView();
  }

  void OnSwitchTab(int type) {
    HOTFIX(this, type);
    // Choosing the tab that is already shown would just rebuild the same list.
    if (!View() || ResSupplyDataMgr::Instance()->TabType() == type) return;
    ResSupplyDataMgr::Instance()->SetTabType(type);
    Fill();
  }

  void OnResExplain() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_RESOURCE_EXPLAIN_WND);
  }

  void OnBuyClick(const ResSupplyItemVOPtr& vo) {
    HOTFIX(this, vo);
    // Gold equal to the price is enough: at a price of 100, holding 100 opens the purchase and
    // holding 99 doesn't.
    if (vo && vo->IsNeedBuy && vo->Gold <= GoldHeld())
      SendNotification(NotifyPublic::SHOW_SHOP_BUY_ITEM, vo->ItemInfo->shopid(), false);
    else
      Helper::GoldUnEnough();
  }

  void OnItemChanged(int id, int count, int variable) {
    HOTFIX(this, id, count, variable);
    // Comes before the check for a view, so the item data is brought up to date even when nothing
    // can be drawn.
    ResSupplyDataMgr::Instance()->UpdateItemListVO(id, count);
    if (!View()) return;
    Fill();
    // The range is one of item ids, not of tab types. A change in a resource itself requests the
    // open amount again, while a change in another item ends with the redraw above.
    if (id >= ItemBaseType::Food && id <= ItemBaseType::Silver) ShopProxy::Instance()->SendGetUnProtectedResReq();
  }
};
KORV_MEDIATOR(ResSupplyMediator)

// ---- what is safe ----

void ResourceExplainPanelWnd::OnShow() {
  HOTFIX(this);
  Trans()[titleLbl].SetText(UIUtil::XLAT("res_description_title", true));
  // The texts depend on no game data, so the popup needs neither a refresh nor arguments when it
  // is opened.
  for (auto& [label, key] : kExplanation) Trans()[label].SetText(UIUtil::XLAT(key));
  Nodes::ShowFromStart(Trans()[Table], Trans()[ScrollView]);
}

class ResourceExplainPanelMediator : public WindowMediator<ResourceExplainPanelMediator, ResourceExplainPanelWnd> {
 public:
  ResourceExplainPanelMediator() {
    On(NotifyPublic::SHOW_RESOURCE_EXPLAIN_WND, &ResourceExplainPanelMediator::HandleShow);
  }
  void HandleShow() {
    HOTFIX(this);
    OpenOnce("Prefabs/UI/Panel/ResSupply/ResourceExplainPanel", UIMgr::Layer::UI);
  }
};
KORV_MEDIATOR(ResourceExplainPanelMediator)

}  // namespace KorvGame
