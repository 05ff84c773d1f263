// The watch tower's list of those who are coming.

#include "config/ScoutTables.h"
#include "config/WorldTables.h"
#include "map/scouting/TowerSpyItem.h"
#include "model/city/RingButtons.h"
#include "model/map/MapMarkMgr.h"
#include "model/military/MapMarchQueue.h"
#include "model/social/MailMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// ---- a row ----

KORV_COMPONENT(TowerSpyItem)

// The caravan of a resource tower has no lord, and no secrets.
static bool IsTowerCaravan(const WarnPlayer& march) {
  return march.purpose() == int(Map::MarchActionType::ResTowerTradeLine);
}

void TowerSpyItem::OnInit() {
  HOTFIX(this);
  Trans()["posLabel"].SetOnClick({this, &TowerSpyItem::OnPosLabelClick});
  // curData is read at the click and not when the handler is set, so a row that has been given
  // another march sends the new one.
  Trans()["seeBtn"].SetOnClick(
      {this, [this] { AppFacade::Instance()->SendNotification(NotifyPublic::TOWER_SPY_ITEM_CLICK, curData); }});
}

void TowerSpyItem::ReleaseToPool() {
  HOTFIX(this);
  // A row in the pool lives on, and its countdown would go on writing into it.
  timeInfo.Stop();
}

void TowerSpyItem::Empty() {
  HOTFIX(this);
  // Stopped before curData is cleared, because ShowTime reads the total time from it.
  timeInfo.Stop();
  curData.Clear();
  posData.reset();
  for (const char* label : {"nameLabel", "actionTypeLabel", "progress/timeLabel"}) Trans()[label].SetText("");
  for (const char* node : {"icon", "buildIcon", "posLabel"}) Trans()[node].SetActiveSelf(false);
  Trans()["progress"].SetProgressBarValue(0);
}

void TowerSpyItem::RefreshView(const WarnPlayer& data, bool showBtn) {
  HOTFIX(this, data, showBtn);
  // Rows are reused, and the steps below mostly switch nodes on. Without this, a caravan's row
  // could still show the lord's icon of the march before it.
  Empty();
  Trans()["seeBtn/Label"].SetText(UIUtil::XLAT("Check"));
  Trans()["seeBtn"].SetActiveSelf(showBtn);
  // What may be shown depends on the recon level that comes with the march. Without a row for it,
  // the item stays empty.
  const auto revealed = TableDataMgr::GetTable<WarningItemTable>()->GetData(data.recon_lv());
  if (!revealed) return;
  curData = data;
  // A missing position leaves posData empty; ShowPlace then keeps the label hidden, and a click on
  // it does nothing.
  if (showBtn ? data.has_dest_pos() : data.has_pos()) posData = showBtn ? data.dest_pos() : data.pos();
  ShowPlace(showBtn ? "Destination coordinate" : "Starting coordinate");
  ShowWho(revealed->playerlv() >= 1);
  SetActionTypeLabel(data.purpose());
  SetProgressColor(data.purpose());
  // Must follow the line that shows or hides the button, since it looks at whether the button is
  // active.
  SetSeeBtn(data.purpose());
  // A caravan needs nothing but its progress. Any other march also needs an id other than 0 and a
  // level that reveals the countdown; otherwise a fixed text stands in for the time, and the bar
  // stays at 0.
  const bool canShowTime = data.has_progress() && (IsTowerCaravan(data) || (data.id() && revealed->countdown() > 0));
  if (!canShowTime) return Trans()["progress/timeLabel"].SetText(UIUtil::XLAT("Troops_Arrive"));
  // The countdown gets the end, not the length: begun at 1000 with a total of 300, it runs to
  // 1300.
  timeInfo.Start(data.progress().begin_time() + data.progress().total_time(), {this, &TowerSpyItem::ShowTime});
}

void TowerSpyItem::ShowPlace(const char* key) {
  HOTFIX(this, key);
  if (!posData) return;
  Trans()["posLabel"].SetActiveSelf(true);
  Trans()["posLabel"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0}: {1}", UIUtil::XLAT(key), Format("[30d78b]X:{0} Y:{1}[-]", posData->x(), posData->y())));
}

void TowerSpyItem::ShowWho(bool withLevel) {
  HOTFIX(this, withLevel);
  if (IsTowerCaravan(curData)) {
    // For a caravan, pid is the key of a row in WorldTable and not a player. If the row is
    // missing, name and icon stay empty.
    const auto building = TableDataMgr::GetTable<WorldTable>()->GetData(curData.pid());
    if (!building) return;
    Trans()["buildIcon"].SetActiveSelf(true);
    Trans()["buildIcon"].SetSpriteName(building->icon());
    return Trans()["nameLabel"].SetText(UIUtil::XLAT(building->name()));
  }
  Trans()["icon"].SetActiveSelf(true);
  Trans()["icon"].SetSpriteName(MailMgr::GetHeroIcon(curData.icon()));
  // The name is shown at every level that has a row; only the "Lv" part depends on playerlv. It is
  // added after the escaping, which is meant for the names that players choose.
  Trans()["nameLabel"].SetText(EscapeMarkup(GameExtensions::CombineAllianceName(curData.name(), curData.gname())) +
                               (withLevel ? Format("  Lv:{0}", curData.lv()) : ""));
}

void TowerSpyItem::ShowTime(int left) {
  HOTFIX(this, left);
  const int total = curData.progress().total_time();
  Trans()["progress/timeLabel"].SetText(ToBold(DataUtil::SecondsFormat(left, true)));
  // With 75 of 300 seconds left the bar stands at 0.75. The casts matter, as 75 / 300 in whole
  // numbers would be 0. A total of 0 gives a full bar instead of a division by zero.
  Trans()["progress"].SetProgressBarValue(total > 0 ? 1 - float(left) / float(total) : 1);
}

void TowerSpyItem::SetActionTypeLabel(int type) {
  HOTFIX(this, type);
  Trans()["actionTypeLabel"].SetText(UIUtil::XLAT(TowerUtil::GetActionType(type)));
}

void TowerSpyItem::SetProgressColor(int type) {
  HOTFIX(this, type);
  Trans()["progress/foreground"].SetSpriteName(TowerUtil::GetKind(type).bar);
}

void TowerSpyItem::SetSeeBtn(int type) {
  HOTFIX(this, type);
  // In the head of the details the button is hidden, so there is nothing to gray. It turns gray
  // for kinds without details, for which HandleItemClick opens no window.
  if (Trans()["seeBtn"].activeSelf())
    UIUtil::SetBtnGray(Trans()["seeBtn"], TowerUtil::GetKind(type).detail == WarningKind::Nothing);
}

void TowerSpyItem::OnPosLabelClick() {
  HOTFIX(this);
  if (posData) MapMarkMgr::Instance()->OnPosLabelEVent(*posData);
}

// ---- the list ----

class TowerSpyWindow : public UIFullScreen {
 public:
  static constexpr Notice<> ignoreBtn{"ignore/ignoreBtn"};

  void OnInit() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "WatchTower");
    BindTitleBar();
    Trans()["noInfoLabel"].SetText(UIUtil::XLAT("TowerNoInfo", false, true));
    Trans()[ignoreBtn.name].SetText(UIUtil::XLAT("TowerIgnoreAll", true, true));
    Relay(ignoreBtn.name, ignoreBtn);
    // Until the first RefreshView the window counts as empty, with the note shown and the ignore
    // button hidden.
    _SetNode(false);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The rows go back to the pool before the closing is announced, while the grid that holds them
    // is still in use.
    ReleaseToPool();
    Broadcast(PreClose);
  }
  void RefreshView(const std::vector<WarnPlayer>& list) {
    HOTFIX(this, list);
    // The list is rebuilt from scratch each time; without this the new rows would be added below
    // the old ones.
    ReleaseToPool();
    _SetNode(!list.empty());
    for (auto& march : list)
      if (auto* row = TakeFromPool<TowerSpyItem>("Prefabs/UI/Panel/Tower/TowerSpyItem", Trans()[grid].gameObject()))
        row->RefreshView(march, /*showBtn=*/true);
    Nodes::ShowFromStart(Trans()[grid], Trans()["scrollViewBg/scrollView"]);
  }

 private:
  static constexpr const char* grid = "scrollViewBg/scrollView/grid";

  void _SetNode(bool hasInfo) {
    HOTFIX(this, hasInfo);
    Trans()["noInfoLabel"].SetActiveSelf(!hasInfo);
    Trans()[ignoreBtn.name].SetActiveSelf(hasInfo);
  }
  void ReleaseToPool() {
    HOTFIX(this);
    UIUtil::ReleaseUIObj(Trans()[grid].gameObject());
  }
};
KORV_COMPONENT(TowerSpyWindow)

class TowerSpyMediator : public WindowMediator<TowerSpyMediator, TowerSpyWindow> {
 public:
  TowerSpyMediator() {
    On(CityNotifyPublic::WB_JIAN_SHI, &TowerSpyMediator::HandleOpenWnd);
    On(NotifyPublic::TOWER_SPY_REFRESH, &TowerSpyMediator::HandleRefreshWnd);
    On(NotifyPublic::TOWER_SPY_ITEM_CLICK, &TowerSpyMediator::HandleItemClick);
  }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    TowerProxy::Instance()->CancelWarnReq();
  }

 private:
  void HandleOpenWnd() {
    HOTFIX(this);
    // Returning here also keeps the listeners below from being added a second time.
    if (View()) return Debuger::LogError("window TowerSpyWindow allready exist!!");
    if (!OpenOnce("Prefabs/UI/Panel/Tower/TowerSpy Panel", UIMgr::Layer::UI)) return;
    Hear(TowerSpyWindow::ignoreBtn, &TowerSpyMediator::OnIgnore);
    // Each change of the warnings asks for the whole list again; rows are not patched one by one.
    Watch(TowerMediator::Instance()->OnWarningsChanged, &TowerSpyMediator::AskForWarnings);
    View()->RefreshView(dataList);  // the last ones, until the answer is there
    AskForWarnings();
  }
  void AskForWarnings() {
    HOTFIX(this);
    TowerProxy::Instance()->SendWarnReq();
  }
  void OnIgnore() {
    HOTFIX(this);
    TowerMediator::Instance()->IgnoreAll();
  }
  void HandleRefreshWnd(const std::vector<WarnPlayer>& list) {
    HOTFIX(this, list);
    // Turns the order round, so A, B, C is shown as C, B, A. Kinds marked as unlisted are then
    // taken out, so every row drawn from dataList is one that belongs in the list.
    dataList.assign(list.rbegin(), list.rend());
    std::erase_if(dataList,
                  [](auto& march) { return TowerUtil::GetKind(march.purpose()).detail == WarningKind::Unlisted; });
    // The list is stored even while the window is closed, which is what lets the next opening show
    // something at once.
    if (View()) View()->RefreshView(dataList);
  }
  void HandleItemClick(const WarnPlayer& data) {
    HOTFIX(this, data);
    // Kinds other than these two open nothing, and as a march has one kind, at most one window is
    // asked for.
    const auto detail = TowerUtil::GetKind(data.purpose()).detail;
    if (detail == WarningKind::Army) SendNotification(NotifyPublic::SHOW_TOWER_ARMY_DETAIL, data);
    if (detail == WarningKind::Goods) SendNotification(NotifyPublic::SHOW_TOWER_RES_TRADE, data);
  }

  // Already reversed and filtered. It belongs to the mediator and not to the window, so closing
  // the window doesn't lose it.
  std::vector<WarnPlayer> dataList;
};
KORV_MEDIATOR(TowerSpyMediator)

}  // namespace KorvGame
