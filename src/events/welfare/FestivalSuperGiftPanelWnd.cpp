// The two packs of a feast, each of which can be bought a few times.

#include "config/ItemTables.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "config/WelfareTables.h"
#include "core/GameDefine.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/shop/ActivityChargeProxy.h"
#include "ui/Countdown.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/ItemRow.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One reward of a pack.
class SuperGiftItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(int itemId, int count) {
    HOTFIX(this, itemId, count);
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(itemId);
    // Set both ways, so a cell hidden for an unknown item comes back when it is filled again with
    // a known one. It happens before the return, so a bad id leaves no half-filled cell on view.
    Object()->SetActive(bool(row));
    if (!row) return Debuger::LogError("SuperGiftItem has no item {0}", itemId);
    ItemRow::ShowIcon(Trans()["Icon"], row->icon());
    Trans()["Quality"].SetSpriteName(DataUtil::GetPropQualityName(row->quality()));
    // The artfont text is optional, and an empty one hides its node.
    Trans()["Value"].SetActiveSelf(!row->artfont().empty());
    Trans()["Value"].SetText(ToBold(row->artfont()));
    Trans()["Name"].SetText(UIUtil::XLAT(row->name()));
    Trans()["Count"].SetText(Format("X{0}", count));
  }
};
KORV_COMPONENT(SuperGiftItem)

class FestivalSuperGiftPanelWnd : public UIPopup {
 public:
  static constexpr Notice<int, float> BuyButtonClick{"BuyButtonClick"};  // pack, price

  void OnInit() override {
    HOTFIX(this);
    SetPopUpTitle("christmas_superpack_tltle");
    Pack(0)["Buy"].SetOnClick({this, &FestivalSuperGiftPanelWnd::OnLeftBtn});
    Pack(1)["Buy"].SetOnClick({this, &FestivalSuperGiftPanelWnd::OnRightBtn});
  }
  void Enabled() override {
    HOTFIX(this);
    const auto push = WelfareDataMgr::Instance()->Festival_super_gift();
    // The push gives a start and a length, so their sum is the end: a start of 1000 with a length
    // of 600 stops at 1600. Without progress no countdown is started.
    if (push && push->has_progress())
      time_info.Start(push->progress().begin_time() + push->progress().total_time(),
                      {this, &FestivalSuperGiftPanelWnd::OnTimer});
  }
  void Disabled() override {
    HOTFIX(this);
    time_info.Stop();
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    for (auto& cells : _cells) cells.Release();
  }

  // Runs on opening and again on an update notice, so it reads the rows and the bought counts
  // afresh.
  void InitView() {
    HOTFIX(this);
    data_lst = TableDataMgr::GetTable<FestivalGiftTable>()->GetDataByState(int(PurchaseType::FestivalSuperGift));
    // The loop below takes rows 0 and 1 directly, so a shorter table has to stop here. Further
    // rows are not shown.
    if (data_lst.size() < 2)
      return Debuger::LogError("FestivalGiftTable type:{0}Error", int(PurchaseType::FestivalSuperGift));
    for (int side : {0, 1}) {
      const FestivalGiftPB& row = *data_lst[side];
      Pack(side)["Buy/Label"].SetText(ToBold(OfferLooks::PriceText(row.id(), row.price())));
      SetBtnState(side, row);
      // Both sides use the same template cell, but each has its own grid and pool, so filling one
      // leaves the other's rewards alone.
      _cells[side].Fill(Trans()["Packs/Cell"], Pack(side)["List/Grid"], row.giftreward().items(),
                        [](SuperGiftItem& cell, auto& item) { cell.InitView(item.itemid(), item.count()); });
      Nodes::ScrollToStart(Pack(side)["List"]);
    }
  }

 private:
  // Side 0 is the left pack and any other value the right. The same number picks the row in
  // data_lst and the pool in _cells, so the three must keep one order.
  UITransform& Pack(int side) {
    HOTFIX(this, side);
    return Trans()[side ? "Packs/Right" : "Packs/Left"];
  }
  void SetBtnState(int side, const FestivalGiftPB& row) {
    HOTFIX(this, side, row);
    // Clamped at zero, so the text can't show a negative rest: a limit of 3 with 1 bought leaves
    // 2, and with 4 bought leaves 0.
    const int left = std::max(0, row.numlimit() - WelfareDataMgr::Instance()->GetFestivalSuperGiftNum(row.id()));
    Pack(side)["Remaining"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("christmas_superpack_txt01"), left));
    if (!left) UIUtil::SetBtnGray(Pack(side)["Buy"], true);
  }
  void OnLeftBtn() {
    HOTFIX(this);
    OnBuy(0);
  }
  void OnRightBtn() {
    HOTFIX(this);
    OnBuy(1);
  }
  void OnBuy(size_t side) {
    HOTFIX(this, side);
    // The list is empty before InitView has run and may be short after it, so the size is checked
    // before the row is read.
    if (side < data_lst.size())
      Broadcast(BuyButtonClick, data_lst[side]->id(),
                OfferLooks::PriceOf(data_lst[side]->id(), data_lst[side]->price()));
  }
  void OnTimer(int left) {
    HOTFIX(this, left);
    Trans()["Time"].SetText(left > 0 ? DataUtil::SecondsFormat(left, true) : UIUtil::XLAT("GoldActivity_Txt02"));
  }

  FestivalGiftTable::Rows data_lst;
  PoolRows<SuperGiftItem> _cells[2];
  Countdown time_info;
};
KORV_COMPONENT(FestivalSuperGiftPanelWnd)

class FestivalSuperGiftPanelMediator
    : public WindowMediator<FestivalSuperGiftPanelMediator, FestivalSuperGiftPanelWnd> {
 public:
  FestivalSuperGiftPanelMediator() {
    On(ActivityNotifyPublic::ShowFestivalSuperGiftWnd, &FestivalSuperGiftPanelMediator::ShowView);
    On(ActivityNotifyPublic::UpdateFestivalSuperGiftWnd, &FestivalSuperGiftPanelMediator::UpdateView);
  }

 private:
  void ShowView() {
    HOTFIX(this);
    if (!WelfareDataMgr::Instance()->IsShowFestivalSuperGift())
      return Debuger::LogError("The feast's packs are not on offer");
    // Handlers are added only when this call opened the window, but the filling below runs either
    // way, so a request for a window already open refreshes it.
    if (OpenOnce(GameDefine::UIPathDefine::FestivalSuperGiftPanel, UIMgr::Layer::UI))
      Hear(FestivalSuperGiftPanelWnd::BuyButtonClick, &FestivalSuperGiftPanelMediator::OnBuyButtonClick);
    UpdateView();
  }
  void UpdateView() {
    HOTFIX(this);
    // An update can arrive while no window is open, and then there is nothing to redraw.
    if (View()) View()->InitView();
  }
  void OnBuyButtonClick(int id, float price) {
    HOTFIX(this, id, price);
    ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::FestivalSuperGift, id, price);
  }
};
KORV_MEDIATOR(FestivalSuperGiftPanelMediator)

}  // namespace KorvGame
