// The markets of a feast: items are handed in for a prize, or for a box whose contents a popup shows.

#include "config/ActivityTables.h"
#include "events/EventWindow.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "ui/Countdown.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One offer.
class ExchangeAwardItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    // Both handlers read _data at the press. It is empty until InitView has run, so the exchange
    // is guarded here, and the popup's mediator drops an empty offer itself.
    Trans()["exchangeBtn"].SetOnClick({this, [this] {
                                         if (_data)
                                           ActivityCentricProxy::Instance()->SendExchangeAwardsReq(_data->id());
                                       }});
    Trans()["AwardsBtn"].SetOnClick({this, [this] { Notify(ActivityNotifyPublic::ShowExchangeBoxAwardsWnd, _data); }});
  }
  // Draws the whole offer from the table row and the current stock. It can be run again on the
  // same row, which is how Refresh works.
  void InitView(ActivityExchangeTable::Row offer) {
    HOTFIX(this, offer);
    _data = offer;
    // Set by the callback below for each item that is short; one is enough to grey the button.
    // Fill has to come before the button is drawn.
    bool isLacking = false;
    items_lst.Fill(Trans()["AwardScrollView/exchangeitem"], Trans()["AwardScrollView/GridAward"],
                   offer->itemrequire().items(), [&](BlockView& block, const auto& need) {
                     const int owned = ServerDataMgr::Instance()->GetItemInfoNum(need.itemid());
                     isLacking |= owned < need.count();
                     RewardBlocks::Show(UITransform(block.Object()), {need.itemid(), 0});
                     // The block is shown with a count of 0 and then gets its own text: 3 owned of
                     // 5 needed reads "3/5" in the first colour, 5 of 5 in the second.
                     block.SetCount(Format(owned < need.count() ? "[c14f4f]{0}/{1}[-]" : "[f5f0b7]{0}/{1}[-]", owned,
                                           need.count()));
                   });
    // An offer has either a prize item, shown at once, or the button that opens the box's
    // contents, never both.
    Trans()["awardItem"].SetActiveSelf(offer->has_prizeitem());
    Trans()["AwardsBtn"].SetActiveSelf(!offer->has_prizeitem());
    if (offer->has_prizeitem())
      RewardBlocks::Show(Trans()["awardItem"], {offer->prizeitem().itemid(), offer->prizeitem().count()});
    const int done = ActivityDataMgr::Instance()->GetExchangeBoxNum(offer->id());
    Trans()["residueDegreeLbl"].SetText(Format("{0}/{1}", done, offer->exchangetimes()));
    Trans()["exchangeBtn/exchangeLbl"].SetText(UIUtil::XLAT("Activity_exchange_btn"));
    // With 3 exchanges allowed, "2/3" can still be pressed if nothing is lacking, and "3/3" is
    // grey.
    UIUtil::SetBtnGray(Trans()["exchangeBtn"], isLacking || done >= offer->exchangetimes());
  }
  void Refresh(int activityId) {
    HOTFIX(this, activityId);
    // Reads stock and exchange count anew for the offer that the row already has. Rows of another
    // activity, or with no offer yet, stay as they are.
    if (_data && _data->type() == activityId) InitView(_data);
  }

 private:
  ActivityExchangeTable::Row _data;
  PoolRows<BlockView> items_lst;
};
KORV_COMPONENT(ExchangeAwardItem)

class ExchangeActivityWnd : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    const auto& time = ActivityDataMgr::Instance()->ExchangeActivityInfo().progress();
    // The end is the beginning plus the duration. It is read once, when the window is set up, so
    // the activity's info has to be in the store by then.
    time_info.Start(time.begin_time() + time.total_time(), {this, &ExchangeActivityWnd::ShowTime});
  }
  void InitView(int activityId) {
    HOTFIX(this, activityId);
    items.Fill(Trans()["scrollView/ExchangeAwardItem"], Trans()["scrollView/ActivityGrid"],
               TableDataMgr::GetTable<ActivityExchangeTable>()->GetDataByState(activityId),
               [](ExchangeAwardItem& row, const auto& offer) { row.InitView(offer); });
    Nodes::ScrollToStart(Trans()["scrollView"]);
    // Only the ids from LoopExchangeOne to LoopExchangeFive get their own title and banner; others
    // keep what the template has. The title's number is the distance from LoopExchange.
    if (activityId < ActivityType::LoopExchangeOne || activityId > ActivityType::LoopExchangeFive) return;
    SetTitleName("Top/NameLabel", Format("ActivityLoop_title{0}", activityId - ActivityType::LoopExchange));
    Trans()["TopTexture/TitleNameLbl"].SetText(UIUtil::XLAT("ActivityLoop_txt"));
    if (TextureView* banner = Trans()["TopTexture"].texture())
      banner->SetTexture(ResourceMgr::Instance()->Load<Texture>(std::string(ActivityTexPath::Path) + "picture05"));
  }
  // An exchange uses up items that other offers may need as well, so all rows are refreshed, not
  // just the one that was pressed. They aren't filled anew, and the list isn't scrolled.
  void UpdateView(int activityId) {
    HOTFIX(this, activityId);
    for (auto& row : items.Rows())
      if (row) row->Refresh(activityId);
  }

 private:
  void ShowTime(int secondsLeft) {
    HOTFIX(this, secondsLeft);
    // Once the time is up, a fixed text replaces the countdown.
    Trans()["AdapterTitleTop/SpriteRemainTime/RemainTimeLabel"].SetText(
        secondsLeft > 0 ? DataUtil::SecondsFormat(secondsLeft, true) : UIUtil::XLAT("GoldActivity_Txt02"));
  }

  PoolRows<ExchangeAwardItem> items;
  Countdown time_info;
};
KORV_COMPONENT(ExchangeActivityWnd)

class ExchangeActivityMediator : public WindowMediator<ExchangeActivityMediator, ExchangeActivityWnd> {
 public:
  ExchangeActivityMediator() {
    On(ActivityNotifyPublic::ShowExchangeActivityWnd, &ExchangeActivityMediator::OpenWnd);
    On(ActivityNotifyPublic::DrawExchangeActivityResp, &ExchangeActivityMediator::UpdateWnd);
  }

 private:
  void OpenWnd(int activityId) {
    HOTFIX(this, activityId);
    OpenOnce(GameDefine::UIPathDefine::ExchangeActivityPanel, UIMgr::Layer::UI);
    // This also runs when the window is already open, so a second market replaces the first.
    if (View()) View()->InitView(activityId);
  }
  void UpdateWnd(int activityId) {
    HOTFIX(this, activityId);
    if (View()) View()->UpdateView(activityId);
  }
};
KORV_MEDIATOR(ExchangeActivityMediator)

// ---- what a box holds ----

class ExchangeBoxItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    blockView = ComUtil::GetSafeComponent<BlockView>(Trans()["BlockItem"].gameObject());
    Object()->GetOrAdd<DragRelay>();
  }
  void InitView(const PB::Table::ItemField& field) {
    HOTFIX(this, field);
    const auto item = std::make_shared<ItemBase>(field.itemid(), ItemType::propItem);
    // Without a block the name and count are still shown. The count of the field goes to the
    // label, not to the block.
    if (blockView) blockView->InitBlock(item, false, 1);
    Trans()["NameLabel"].SetText(item->displayName());
    Trans()["NumLabel"].SetText(std::to_string(field.count()));
  }

 private:
  Ref<BlockView> blockView;
};
KORV_COMPONENT(ExchangeBoxItem)

class ExchangeActivityPopup : public EventPopup {
 public:
  void InitView(const ActivityExchangePB& offer) {
    HOTFIX(this, offer);
    Trans()["Background/Title/Label"].SetText(UIUtil::XLAT("Activity_exchange_title"));
    Trans()["Background/DescLabel"].SetText(UIUtil::XLAT("Activity_boxdetail_desc"));
    // Only the prizebox is read here; the button that leads here is hidden for offers with a prize
    // item.
    lines_.Fill(Trans()["Background/ScrollView/Grid/Item"], Trans()["Background/ScrollView/Grid"],
                offer.prizebox().items(), [](ExchangeBoxItem& line, const auto& item) { line.InitView(item); });
    Nodes::ScrollToStart(Trans()["Background/ScrollView"]);
  }

 private:
  PoolRows<ExchangeBoxItem> lines_;
};
KORV_COMPONENT(ExchangeActivityPopup)

class ExchangeBoxAwardsMediator : public WindowMediator<ExchangeBoxAwardsMediator, ExchangeActivityPopup> {
 public:
  ExchangeBoxAwardsMediator() {
    On(ActivityNotifyPublic::ShowExchangeBoxAwardsWnd, &ExchangeBoxAwardsMediator::OpenWnd);
  }

 private:
  void OpenWnd(const ActivityExchangeTable::Row& offer) {
    HOTFIX(this, offer);
    // A row that was never filled sends an empty offer, which must not be dereferenced below.
    if (!offer) return;
    OpenOnce(GameDefine::UIPathDefine::ExchangeActivityPopup, UIMgr::Layer::UI);
    if (View()) View()->InitView(*offer);
  }
};
KORV_MEDIATOR(ExchangeBoxAwardsMediator)

}  // namespace KorvGame
