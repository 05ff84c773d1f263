// Items that bring VIP time or VIP points, to use or to buy.

#include "assets/ResourceMgr.h"
#include "config/ItemTables.h"
#include "config/PurchaseTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/ItemBase.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/shop/ShopNotifyPublic.h"
#include "model/shop/VIPDataMgr.h"
#include "shop/Shortage.h"
#include "shop/vip/VipLooks.h"
#include "state/ServerDataMgr.h"
#include "ui/Countdown.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UITitle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One such item. Its button uses it while the player has one, and else buys it.
class VipPropWindow : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["UseBtn"].SetOnClick({this, &VipPropWindow::OnUseBtnClick});
  }
  // Changes are heard only while enabled, so the count is read afresh here to catch up on what was
  // missed. Before the first InitItem there is no row yet, and nothing is shown.
  void Enabled() override {
    HOTFIX(this);
    ServerDataMgr::Instance()->OnItemChanged.Add({this, &VipPropWindow::OnItemChangedEvent});
    if (itemPBData) ShowHeld();
  }
  void Disabled() override {
    HOTFIX(this);
    ServerDataMgr::Instance()->OnItemChanged.Remove({this, &VipPropWindow::OnItemChangedEvent});
  }

  // Gives 0 until InitItem has set a row.
  int ID() const {
    HOTFIX(this);
    return itemPBData ? itemPBData->id() : 0;
  }
  void InitItem(const ItemTable::Row& itemData) {
    HOTFIX(this, itemData);
    itemPBData = itemData;
    Trans()["Quality"].SetSpriteName(DataUtil::GetPropQualityName(itemData->quality()));
    Trans()["Icon"].SetSpriteName(itemData->icon());
    Trans()["Name"].SetText(UIUtil::XLAT(itemData->name(), true));
    Trans()["Desc"].SetText(UIUtil::XLAT(itemData->txt()));
    // Must be set before ShowHeld, which reads it to decide on the button and the price. A missing
    // shop row is logged but does not stop the item from being shown: it can still be used while
    // held, only not bought.
    _offer = TableDataMgr::GetTable<ShopTable>()->GetData(itemData->shopid());
    if (!_offer) Debuger::LogError("shopData is null");
    ShowHeld();
  }

 private:
  void OnItemChangedEvent(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    if (id == ID()) ShowHeld();
  }
  // The button has three states. With 2 held it is green and says use; with 0 held and an offer it
  // is orange with coin and price; with 0 held and no offer it is hidden. The count is read from
  // ServerDataMgr on each call, so callers only have to say that something changed.
  void ShowHeld() {
    HOTFIX(this);
    const int held = ServerDataMgr::Instance()->GetItemInfoNum(ID());
    Trans()["Icon/Count"].SetText(ToBold(held));
    Trans()["UseBtn"].SetActiveSelf(held > 0 || _offer);
    Trans()["UseBtn"].SetSpriteName(held > 0 ? "TY_GreenButton6" : "TY_OrangeButton5");
    Trans()["UseBtn/Label"].SetActiveSelf(held > 0);
    Trans()["UseBtn/Label"].SetText(UIUtil::XLAT("VipUse", true, true));
    for (auto node : {"UseBtn/Coin", "UseBtn/Price"}) Trans()[node].SetActiveSelf(held <= 0);
    if (_offer) Trans()["UseBtn/Price"].SetText(ToBold(TableDataMgr::GetTable<ShopTable>()->GetMoneyByPropID(ID())));
  }
  // The holding is looked up again at the click instead of being taken from the button's look.
  // Using comes first: a held item is never bought from here. Otherwise the purchase dialog opens
  // if the price can be paid, and Shortage tells the player if not.
  void OnUseBtnClick() {
    HOTFIX(this);
    if (const auto held = ServerDataMgr::Instance()->GetItemInfo(ID()); held && held->count() > 0)
      return AppFacade::Instance()->SendNotification(BagNotifyPublic::SHOW_USE_VIP_PROP_TIPS,
                                                     std::make_shared<ItemBase>(*held, ItemType::propItem));
    if (!_offer) return;
    if (Shortage::CanPay(*_offer))
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SHOP_BUY_ITEM, _offer->id(), false);
    else
      Shortage::Tell(*_offer);
  }

  ItemTable::Row itemPBData;
  // Null when the shop table has no row for the item; ShowHeld and OnUseBtnClick both check it.
  ShopTable::Row _offer;
};
KORV_COMPONENT(VipPropWindow)

class VIPShopWindow : public UIFullScreen {
 public:
  // Set by ShowView and read by the mediator, which uses it to refresh the same shop when VIP data
  // changes.
  VIPShopType shown = VIPShopType::None;

  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["Head/Gold"].SetOnClick({this, &VIPShopWindow::OnGoldButtonClick});
    // Puts "Expired" in place at the start, which stays until a countdown is started.
    ShowTimeLeft(0);
  }
  void Enabled() override {
    HOTFIX(this);
    ServerDataMgr::Instance()->OnItemChanged.Add({this, &VIPShopWindow::OnItemChangedEvent});
    UpdateGoldNum();
  }
  void Disabled() override {
    HOTFIX(this);
    ServerDataMgr::Instance()->OnItemChanged.Remove({this, &VIPShopWindow::OnItemChangedEvent});
  }
  void OnPreClose() override {
    HOTFIX(this);
    _entries.Release();
    Broadcast(PreClose);
  }

  void InitVipPointShop() {
    HOTFIX(this);
    ShowView(VIPShopType::PointShop, UITitle::VIPPointShopWindowTitle, ItemSubType::VipExp, -270, 10);
    const auto vipInfo = VIPDataMgr::Instance()->VipInfo();
    // Kept within the table: with 10 levels, a player at level 9 sees 10 as the next, and one at
    // level 10 sees 10 again, with the points measured against that last row.
    const int next = std::min(vipInfo->level + 1, TableDataMgr::GetTable<VipTable>()->GetCount());
    Trans()["Head/Point/CurLevel"].SetText(std::to_string(vipInfo->level));
    Trans()["Head/Point/NextLevel"].SetText(std::to_string(next));
    if (const auto row = TableDataMgr::GetTable<VipTable>()->GetData(next))
      VipLooks::ShowPoints(Trans()["Head/Point/slider"], vipInfo->point, *row);
    else
      Debuger::LogError("vipData is null");
  }
  // A null buff starts no countdown and leaves the time text as it was.
  void InitVipTimeShop(const std::shared_ptr<GlobalBuff>& buff) {
    HOTFIX(this, buff);
    ShowView(VIPShopType::TimeShop, UITitle::VIPTimeShopWindowTitle, ItemSubType::VipTime, -215, 5);
    if (buff) SetTimer(*buff);
  }
  // The countdown takes the moment of the end, not a duration: begun at 1000 with a total of 600,
  // it runs to 1600. The mediator also calls this when a VIP buff changes while the window is
  // open.
  void SetTimer(const GlobalBuff& buffData) {
    HOTFIX(this, buffData);
    timeInfo.Start(buffData.beginTime + buffData.totalTime, {this, &VIPShopWindow::ShowTimeLeft});
  }

 private:
  // Both shops share one window and differ in title, head, item subtype and the list's top and
  // bottom. Each call refills the list, so switching shops and refreshing one take the same path.
  void ShowView(VIPShopType view, const std::string& title, int subType, int top, int bottom) {
    HOTFIX(this, view, title, subType, top, bottom);
    shown = view;
    SetTitleName("Top/NameLabel", title);
    Trans()["Head/Point"].SetActiveSelf(view == VIPShopType::PointShop);
    Trans()["Head/Time"].SetActiveSelf(view == VIPShopType::TimeShop);
    UpdateGoldNum();
    auto items = TableDataMgr::GetTable<ItemTable>()->GetDataByTypeAndSub(1, subType);
    // Items without a shop id are left out even if the player holds some, and so are those whose
    // subtype counts as learnt.
    std::erase_if(items, [](auto& item) { return !item->shopid() || ItemSubType::IsLearnt(item->subtypes()); });
    OfferLooks::FitList(Trans()["ScrollView"], top, bottom);
    _entries.Fill(UITransform(ResourceMgr::Instance()->Load<SceneObject>(GameDefine::UIPathDefine::VIPpropItem)),
                  Trans()["ScrollView/grid"], items, [](VipPropWindow& entry, auto& item) { entry.InitItem(item); });
    // Comes after the filling, so every refresh brings the list back to its start.
    Nodes::ScrollToStart(Trans()["ScrollView"]);
  }
  // Countdown callback, also called directly with 0. Anything below one second reads as expired.
  void ShowTimeLeft(int left) {
    HOTFIX(this, left);
    Trans()["Head/Time"].SetText(left < 1 ? UIUtil::XLAT("Expired")
                                          : LocalizationMgr::ConcatLanguageText("{0}:{1}",
                                                                                UIUtil::XLAT("CurrentActivationTime"),
                                                                                DataUtil::SecondsFormat(left, true)));
  }
  void UpdateGoldNum() {
    HOTFIX(this);
    Trans()["Head/Gold/Label"].SetText(DataUtil::NumberFormat(GoldHeld()));
  }
  void OnItemChangedEvent(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // The window itself follows only gold; each entry listens for its own item.
    if (id == ItemBaseType::Gold) UpdateGoldNum();
  }
  void OnGoldButtonClick() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  }

  Countdown timeInfo;
  PoolRows<VipPropWindow> _entries;
};
KORV_COMPONENT(VIPShopWindow)

class VIPShopMediator : public WindowMediator<VIPShopMediator, VIPShopWindow> {
 public:
  VIPShopMediator() {
    On(VIPNotifyPublic::SHOW_VIPSHOP_WND, &VIPShopMediator::HandleOpenVIPShopWindow);
    On(VIPNotifyPublic::UPDATA_VIP_DATA, &VIPShopMediator::HandleUpdateVipPointShop);
    On(VIPNotifyPublic::UPDATE_VIP_TIME_SHOP, &VIPShopMediator::HandleUpdateVipTimeShop);
    On(NotifyPublic::GLOBAL_BUFF_CHANGE, &VIPShopMediator::HandleVipBuffChange);
  }

 private:
  void HandleOpenVIPShopWindow(VIPShopType type) {
    HOTFIX(this, type);
    // When OpenOnce returns false the view is raised instead. ShowView follows in both cases, so
    // an open window can change from one shop to the other.
    if (!OpenOnce(GameDefine::UIPathDefine::VIPShopPanel, UIMgr::Layer::UI)) RaiseView();
    ShowView(type);
  }
  // None matches neither case and does nothing. The null check for the time shop is in its
  // handler, since a notice calls that directly too.
  void ShowView(VIPShopType type) {
    HOTFIX(this, type);
    if (type == VIPShopType::TimeShop) HandleUpdateVipTimeShop();
    if (type == VIPShopType::PointShop && View()) View()->InitVipPointShop();
  }
  // Redraws whichever shop is on show, with the values now in VIPDataMgr.
  void HandleUpdateVipPointShop() {
    HOTFIX(this);
    if (View()) ShowView(View()->shown);
  }
  void HandleUpdateVipTimeShop() {
    HOTFIX(this);
    if (View()) View()->InitVipTimeShop(VIPDataMgr::Instance()->VipBuff());
  }
  void HandleVipBuffChange(int id) {
    HOTFIX(this, id);
    // KeepIfVip runs before the view is checked, so the buff is stored even while the window is
    // closed and is there at the next opening.
    if (const auto buff = VipLooks::KeepIfVip(id); buff && View()) View()->SetTimer(*buff);
  }
};
KORV_MEDIATOR(VIPShopMediator)

}  // namespace KorvGame
