// Hurries a march on its way, with an item of the bag or one bought on the spot.

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "core/PlayerStore.h"
#include "map/MapMarchMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MarchProxy.h"
#include "model/shop/ShopProxy.h"
#include "ui/Helper.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"

namespace KorvGame {

// One row of the popup. IsNeedBuy is true exactly when ItemNum is 0; InitItemListData and
// UpdateItemList both keep it so, and the defaults agree. Gold is the price from the shop offer
// and is filled in for held items too.
struct MarchSpeedUpItemVO {
  std::shared_ptr<const ItemPB> ItemInfo;
  int ItemNum = 0;
  bool IsNeedBuy = true;
  int Gold = 0;
};

// What is on offer while the popup is open.
class MarchSpeedUpItemDataCenter : public PlayerStore<MarchSpeedUpItemDataCenter> {
 public:
  // Row n of the list on screen is position n - 1 here. UpdateItemList changes entries in place
  // and doesn't sort again, so the two stay matched until the list is rebuilt.
  std::vector<MarchSpeedUpItemVO> MarchSpeedupList;
  // Null when the popup was opened for the followed march. OpenFor sets it together with the
  // mediator's QueueObj, and both are dropped on closing.
  MapMarchQueueVOPtr CurrentMarchQueueVO;  // when it was opened from the queue

  void InitItemListData();
  bool UpdateItemList(int id, int count);  // true when it is one of them
  const MarchSpeedUpItemVO* At(int position) const;
  void Clear();

 private:
  bool IsRallyOnItsWay() const;
};

// Decides which items are offered. A queue entry settles it alone, and the followed march is asked
// only when there is none. A rally on its way back counts as an ordinary march in both cases.
bool MarchSpeedUpItemDataCenter::IsRallyOnItsWay() const {
  HOTFIX(this);
  if (const auto& entry = CurrentMarchQueueVO)
    return Map::LeadsRally(entry->ActionType) && entry->StepType == MarchStepType::Forward;
  const auto followed = MapDataUtil::FollowedMarchVO();
  return followed && Map::LeadsRally(followed->ActionType) && !followed->IsBack;
}

// Appends to the list, so Clear has to come first, as in InitItemView. CurrentMarchQueueVO must be
// set by then, because it picks the argument. When the argument isn't found, nothing is added.
void MarchSpeedUpItemDataCenter::InitItemListData() {
  HOTFIX(this);
  const auto constant = TableDataMgr::GetTable<ArgsTable>()->GetDataByName(
      IsRallyOnItsWay() ? MapArgConst::RallyMarchSpeedUp : MapArgConst::MarchSpeedUp);
  if (!constant) return;
  const auto [type, subtype] = StrUtil::ParseTwoFieldArg(constant->value());
  for (auto& item : TableDataMgr::GetTable<ItemTable>()->GetDataByTypeAndSub(type, subtype)) {
    // A shop ID of 0 means no offer and skips the lookup. Items without an offer are left out even
    // if the player holds some.
    const auto offer = item->shopid() ? TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid()) : nullptr;
    if (!offer) continue;
    // A negative count is taken as 0, so the entry starts as one to buy.
    const int held = std::max(ServerDataMgr::Instance()->GetItemInfoNum(item->id()), 0);
    MarchSpeedupList.push_back({item, held, held == 0, offer->needitem().count()});
  }
  // Stable, so items with the same sort value keep the order in which the table returned them.
  std::ranges::stable_sort(MarchSpeedupList, {}, [](auto& offered) { return offered.ItemInfo->sort(); });
}

// A count of 0 keeps the entry and turns it into one to buy; with 3 it becomes usable again. A
// negative count is logged and reported as false, which leaves the entry as it was.
bool MarchSpeedUpItemDataCenter::UpdateItemList(int id, int count) {
  HOTFIX(this, id, count);
  const auto found = std::ranges::find(MarchSpeedupList, id, [](auto& offered) { return offered.ItemInfo->id(); });
  if (found == MarchSpeedupList.end()) return false;
  if (count < 0) {
    Debuger::LogError("MarchSpeedUpItemDataCenter Item {0} Has Count {1}", id, count);
    return false;
  }
  found->ItemNum = count;
  found->IsNeedBuy = count == 0;
  return true;
}

// Positions start at 0: with three entries, 0 to 2 are valid, and others are logged and give null.
// The pointer leads into the vector, so don't hold it across Clear or InitItemListData.
const MarchSpeedUpItemVO* MarchSpeedUpItemDataCenter::At(int position) const {
  HOTFIX(this, position);
  if (position >= 0 && position < int(MarchSpeedupList.size())) return &MarchSpeedupList[position];
  Debuger::LogError("MarchSpeedUpItemDataCenter No Find Index {0}", position);
  return nullptr;
}

// Leaves CurrentMarchQueueVO alone on purpose: InitItemView clears the list after the entry has
// been stored, and the refill still needs it.
void MarchSpeedUpItemDataCenter::Clear() {
  HOTFIX(this);
  MarchSpeedupList.clear();
}

// ---- one item ----

class MarchSpeedUpItemView : public LoopItem {
 public:
  static constexpr Notice<int> MarchingSpeedUpUse{"MarchingSpeedUpUse"};  // the row, from 1
  static constexpr Notice<MarchSpeedUpItemVO> MarchingSpeedUpBuyAndUse{"MarchingSpeedUpBuyAndUse"},
      MarhcingSpeedUpBuy{"MarhcingSpeedUpBuy"};

  void OnInitEvent() override {
    HOTFIX(this);
    const auto buy = [this] {
      // Sends a copy, since the pointer from Offered leads into a list that may be cleared or
      // rebuilt.
      if (Offered()) GlobalEventMgr::Instance()->Broadcast(MarchingSpeedUpBuyAndUse, MarchSpeedUpItemVO(*Offered()));
    };
    Trans()["BuyButton"].SetOnClick({this, buy});
    // Index() is read at the click, not at binding, so the handler stays right when the row is
    // given another index.
    Trans()["UseButton"].SetOnClick(
        {this, [this] { GlobalEventMgr::Instance()->Broadcast(MarchingSpeedUpUse, Index()); }});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    UpdateItemInfo();
  }

 private:
  const MarchSpeedUpItemVO* Offered() const {
    HOTFIX(this);
    return MarchSpeedUpItemDataCenter::Instance()->At(Index() - 1);
  }
  void UpdateItemInfo();
};
KORV_COMPONENT(MarchSpeedUpItemView)

void MarchSpeedUpItemView::UpdateItemInfo() {
  HOTFIX(this);
  const MarchSpeedUpItemVO* offered = Offered();
  // At has already logged the bad position; the row keeps what it showed before.
  if (!offered) return;
  if (auto* block = Trans()["BlockItem"].GetComponent<BlockView>()) {
    block->InitBlock(std::make_shared<ItemBase>(offered->ItemInfo->id(), ItemType::propItem), /*isCircle=*/true, 1);
    block->SetCount(offered->ItemNum);
  }
  Trans()["Content/NameLabel"].SetText(UIUtil::XLAT(offered->ItemInfo->name(), true));
  Trans()["Content/DescLabel"].SetText(UIUtil::XLAT(offered->ItemInfo->txt()));
  Trans()["UseButton"].SetActiveSelf(!offered->IsNeedBuy);
  Trans()["UseButton/UseLabel"].SetText(UIUtil::XLAT("Use", true));
  Trans()["BuyButton"].SetActiveSelf(offered->IsNeedBuy);
  Trans()["BuyButton/GoldLabel"].SetText(Format("[b]{0}[-]", offered->Gold));
  // Only colors the price. The button stays clickable, and CanBuy tells the player when the gold
  // falls short. Gold equal to the price is enough, here as there.
  const bool isTooDear = GoldHeld() < offered->Gold;
  Trans()["BuyButton/GoldLabel"].SetColor(isTooDear ? Color{1, 0, 0} : Color());
}

// ---- the popup ----

class MarchSpeedUpWindow : public UIPopup {
 public:
  // The TargetID of the queue entry on show, written by ShowMarch. OnMarchQueueChanged uses it to
  // find the same march in a new queue.
  int CurrentMarchID = 0;  // the line

  void OnInit() override;
  void OnPreClose() override;
  void InitQueueProgress(const PB::Proto::LineProgress& progress);
  void RefrashQueueProgress(const PB::Proto::LineProgress& progress);
  void InitItemView();
  void RefrashItemView();
  void CloseWindow();

 private:
  void ShowTime(const PB::Proto::LineProgress& progress);
  void ShowTime();
  void OnTimer(TimerProgress progress);
  void OnMarchQueueChanged(const MapMarchQueueMgr::List& queue);

  TimeInfo timeInfo;
  Subscriptions queue_, clock_;
};
KORV_COMPONENT(MarchSpeedUpWindow)

void MarchSpeedUpWindow::OnInit() {
  HOTFIX(this);
  Trans()[LabelPopUpTitle].SetText(UIUtil::XLAT("MarchSpeedups", true, true));
  // The tap goes round through the mediator, whose HandleHide calls CloseWindow.
  Trans()["TextureBlur"].SetOnClick(
      [] { AppFacade::Instance()->SendNotification(MapNotifyPublic::HideMarchSpeedUpWindow); });
  queue_.Add(MapMarchQueueMgr::Instance()->OnMarchQueueChanged, {this, &MarchSpeedUpWindow::OnMarchQueueChanged});
}

// Both subscriptions end before PreClose is broadcast, so no timer tick or queue change draws on a
// window that is closing.
void MarchSpeedUpWindow::OnPreClose() {
  HOTFIX(this);
  queue_.Clear();
  clock_.Clear();
  Broadcast(PreClose);
}

void MarchSpeedUpWindow::CloseWindow() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

// The time is set before the clock is joined, so the first tick already has a march to count.
// Clearing first keeps it to one subscription; without that, a second call would make OnTimer run
// twice per tick.
void MarchSpeedUpWindow::InitQueueProgress(const PB::Proto::LineProgress& progress) {
  HOTFIX(this, progress);
  ShowTime(progress);
  clock_.Clear();
  clock_.Add(TimeDataMgr::Instance()->OnTimerEvent, {this, &MarchSpeedUpWindow::OnTimer});
}

void MarchSpeedUpWindow::RefrashQueueProgress(const PB::Proto::LineProgress& progress) {
  HOTFIX(this, progress);
  InitQueueProgress(progress);
}

// Draws at once instead of waiting for the next tick. It doesn't touch the clock, so
// OnMarchQueueChanged can call it freely.
void MarchSpeedUpWindow::ShowTime(const PB::Proto::LineProgress& progress) {
  HOTFIX(this, progress);
  timeInfo.SetLineTime(progress);
  TimeDataMgr::Instance()->GetProgress(&timeInfo);
  ShowTime();
}

void MarchSpeedUpWindow::ShowTime() {
  HOTFIX(this);
  const int left = std::max(timeInfo.RemainTime(), 0), total = timeInfo.TotalTime();
  Trans()["Progress/TimeLabel"].SetText("[b]" + DataUtil::SecondsFormat(left, true) + "[-]");
  // With 200 seconds in total and 50 left the bar stands at 0.75. A total of 0 shows a full bar
  // and avoids dividing by zero.
  Trans()["Progress"].SetProgressBarValue(total > 0 ? float(total - left) / float(total) : 1);
}

// The event hands over a function that brings timeInfo up to date, so it has to be called before
// the end is tested. When the time is up, the popup closes without another draw.
void MarchSpeedUpWindow::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  progress(&timeInfo);
  timeInfo.IsTimeEnd() ? CloseWindow() : ShowTime();
}

// This is how a shortened march gets its new time on screen. If the march has left the queue or
// has no progress, the old time stays and the clock runs on.
void MarchSpeedUpWindow::OnMarchQueueChanged(const MapMarchQueueMgr::List& queue) {
  HOTFIX(this, queue);
  const auto entry = std::ranges::find(queue, CurrentMarchID, &MapMarchQueueVO::TargetID);
  if (entry != queue.end() && (*entry)->Progress) ShowTime(*(*entry)->Progress);
}

// Clear, fill, then count: the loop tool needs the size of the finished list. The queue entry must
// already be stored, since it decides which items are listed.
void MarchSpeedUpWindow::InitItemView() {
  HOTFIX(this);
  auto* offers = MarchSpeedUpItemDataCenter::Instance();
  offers->Clear();
  offers->InitItemListData();
  Trans()["ScrollViewItemList/Grid"].loopTool()->Init(int(offers->MarchSpeedupList.size()));
}

// Redraws from the list as it stands, after a change in a count or in gold. Prices and order
// aren't read from the tables again.
void MarchSpeedUpWindow::RefrashItemView() {
  HOTFIX(this);
  Trans()["ScrollViewItemList/Grid"].loopTool()->Refresh(
      int(MarchSpeedUpItemDataCenter::Instance()->MarchSpeedupList.size()));
}

// ---- when it opens, and what its buttons do ----

class MarchSpeedUpMediator : public WindowMediator<MarchSpeedUpMediator, MarchSpeedUpWindow> {
 public:
  MarchSpeedUpMediator();
  void OnPreClose() override;

 private:
  void HandleShow();
  void HandleShowInQueue(const MapMarchQueueVOPtr& entry);
  void HandleHide();
  bool OpenFor(const MapMarchQueueVOPtr& entry);
  void ShowMarch(const MapMarchQueueVO& entry);
  void OnItemChanged(int id, int count, int change);
  void OnUse(int row);
  void OnBuyAndUse(const MarchSpeedUpItemVO& offered);
  void OnBuy(const MarchSpeedUpItemVO& offered);
  static bool CanBuy(const MarchSpeedUpItemVO& offered);  // else the player is told
  void Hurry(int itemID);

  MapMarchQueueVOPtr QueueObj;
};
KORV_MEDIATOR(MarchSpeedUpMediator)

MarchSpeedUpMediator::MarchSpeedUpMediator() {
  // There are two ways in, with and without a queue entry. Both of the other notices lead to
  // HandleHide, so news of progress closes the popup as well.
  On(MapNotifyPublic::ShowMarchSpeedUpWindow, &MarchSpeedUpMediator::HandleShow);
  On(MapNotifyPublic::ShowMarchSpeedUpWindowInQueue, &MarchSpeedUpMediator::HandleShowInQueue);
  On(MapNotifyPublic::HideMarchSpeedUpWindow, &MarchSpeedUpMediator::HandleHide);
  On(MapNotifyPublic::RefrashMarhcingSpeedUpProgress, &MarchSpeedUpMediator::HandleHide);
}

// The watches are added only when OpenOnce reports true; otherwise a repeated show notice would
// add them again and one click could send several requests. True means there is a view, which
// ShowMarch depends on.
bool MarchSpeedUpMediator::OpenFor(const MapMarchQueueVOPtr& entry) {
  HOTFIX(this, entry);
  if (OpenOnce(GameDefine::UIPathDefine::MapSpeedUpBuyPanel, UIMgr::Layer::UI)) {
    Watch(ServerDataMgr::Instance()->OnItemChanged, &MarchSpeedUpMediator::OnItemChanged);
    Watch(MarchSpeedUpItemView::MarchingSpeedUpUse, &MarchSpeedUpMediator::OnUse);
    Watch(MarchSpeedUpItemView::MarchingSpeedUpBuyAndUse, &MarchSpeedUpMediator::OnBuyAndUse);
    Watch(MarchSpeedUpItemView::MarhcingSpeedUpBuy, &MarchSpeedUpMediator::OnBuy);
  }
  // Must happen before ShowMarch, whose item list depends on the entry. A null entry also wipes
  // one left from an earlier show.
  if (View()) MarchSpeedUpItemDataCenter::Instance()->CurrentMarchQueueVO = QueueObj = entry;
  return View();
}

void MarchSpeedUpMediator::HandleShow() {
  HOTFIX(this);
  const auto followed = MapDataUtil::FollowedMarchVO();
  if (!OpenFor(nullptr) || !followed) return;
  const auto& queue = MapMarchQueueMgr::Instance()->GetMarchQueueAll();
  // The entry found here serves the display alone. QueueObj stays null, so using an item goes by
  // the march that is followed at the moment of the click.
  const auto entry = std::ranges::find(queue, followed->ServerID(), &MapMarchQueueVO::TargetID);
  if (entry != queue.end()) ShowMarch(**entry);
}

void MarchSpeedUpMediator::HandleShowInQueue(const MapMarchQueueVOPtr& entry) {
  HOTFIX(this, entry);
  if (OpenFor(entry) && entry) ShowMarch(*entry);
}

// Call it only after OpenFor has returned true, as it uses the view unchecked. An entry without
// progress still gets its items, but no clock.
void MarchSpeedUpMediator::ShowMarch(const MapMarchQueueVO& entry) {
  HOTFIX(this, entry);
  View()->CurrentMarchID = entry.TargetID;
  if (entry.Progress) View()->InitQueueProgress(*entry.Progress);
  View()->InitItemView();
}

void MarchSpeedUpMediator::HandleHide() {
  HOTFIX(this);
  // A hide notice may arrive when nothing is open.
  if (View()) View()->CloseWindow();
}

// The data center outlives the popup, so the list and both references to the entry are dropped
// here; otherwise they would keep an old march alive.
void MarchSpeedUpMediator::OnPreClose() {
  HOTFIX(this);
  MarchSpeedUpItemDataCenter::Instance()->Clear();
  MarchSpeedUpItemDataCenter::Instance()->CurrentMarchQueueVO = QueueObj = nullptr;
  WindowMediator::OnPreClose();
}

void MarchSpeedUpMediator::OnItemChanged(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  // Gold isn't in the list as a rule, but a change in it can turn prices red or back, so it also
  // calls for a redraw.
  if (MarchSpeedUpItemDataCenter::Instance()->UpdateItemList(id, count) || id == ItemBaseType::Gold)
    View()->RefrashItemView();
}

void MarchSpeedUpMediator::OnUse(int row) {
  HOTFIX(this, row);
  // Rows count from 1 and positions from 0, so row 1 is entry 0. An entry from the queue must
  // still have its march on the map, or nothing is sent.
  const MarchSpeedUpItemVO* offered = MarchSpeedUpItemDataCenter::Instance()->At(row - 1);
  if (offered && (!QueueObj || MapMarchMgr::Instance()->GetMapMarch(QueueObj->TargetID)))
    Hurry(offered->ItemInfo->id());
}

// The server takes the price.
void MarchSpeedUpMediator::OnBuyAndUse(const MarchSpeedUpItemVO& offered) {
  HOTFIX(this, offered);
  // The row was colored when it was drawn, so the gold is checked again at the click. No
  // confirmation box comes between.
  if (CanBuy(offered)) Hurry(offered.ItemInfo->id());
}

void MarchSpeedUpMediator::OnBuy(const MarchSpeedUpItemVO& offered) {
  HOTFIX(this, offered);
  if (!CanBuy(offered)) return;
  ItemsField one;
  one.set_item_id(offered.ItemInfo->shopid());
  one.set_count(1);
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("AltarText11")).OnConfirm([one] {
    ShopProxy::Instance()->SendUseBuyTreasureReq(one);
  });
}

bool MarchSpeedUpMediator::CanBuy(const MarchSpeedUpItemVO& offered) {
  HOTFIX(offered);
  if (offered.IsNeedBuy && GoldHeld() >= offered.Gold) return true;
  Helper::GoldUnEnough();
  return false;
}

// The queue entry comes first, even if the camera follows another march. Without one, the followed
// march is looked up now, and if there is none, nothing is sent. TargetID and ServerID name the
// same line, which HandleShow also relies on when it searches the queue.
void MarchSpeedUpMediator::Hurry(int itemID) {
  HOTFIX(this, itemID);
  if (QueueObj)
    MarchProxy::Instance()->SendDecLineTimeReq(QueueObj->TargetID, itemID);
  else if (const auto followed = MapDataUtil::FollowedMarchVO())
    MarchProxy::Instance()->SendDecLineTimeReq(followed->ServerID(), itemID);
}

}  // namespace KorvGame
