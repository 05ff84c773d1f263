// An alliance building's state and strength, and the troops in it. It is about the tile that was tapped last.

#include "alliance/territory/TerritoryLooks.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/PrivilegeMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchProxy.h"
#include "protocol/Territory.pb.h"
#include "state/UserDataMgr.h"
#include "ui/Countdown.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"
#include "widgets/Captions.h"
#include "widgets/DetailItem.h"
#include "widgets/Nodes.h"

namespace KorvGame {

using PB::Proto::ReadBuildingResp;

namespace {

// Links a state from the server to its caption and tells whether the state runs towards
// finish_time. ShowTime decides both whether the time labels are visible and whether UpdateData
// starts the countdown.
struct UnionBuildStateRelated {
  int State;
  const char* StateName;  // language key
  bool ShowTime;
};
// UpdateData searches this table by State, so the order of the rows is free. A state without a row
// is logged and shown with an empty caption and no time.
constexpr UnionBuildStateRelated UnionBuildLookState[] = {{ReadBuildingResp::INCOMPLETE, "NotFinish", false},
                                                          {ReadBuildingResp::BUILDING, "UnionConstruct", true},
                                                          {ReadBuildingResp::STATE_DISMANTLE, "UnionDismantle", true},
                                                          {ReadBuildingResp::STATE_GARRISON, "Zhufangzhong", false},
                                                          {ReadBuildingResp::STATE_PRODUCE, "Talent_Txt1", false},
                                                          {ReadBuildingResp::COMPLETE, "Finished", false},
                                                          {ReadBuildingResp::DAMAGED, "InDamage", false},
                                                          {ReadBuildingResp::REPAIR, "Repairing", true},
                                                          {ReadBuildingResp::STATE_PREPARE, "Magic_Ready", false}};

// The tile is fetched anew at each step and not kept, so callers must be ready for null and for
// another tile than the one the request was sent for.
Map::TileDataPtr LookedAtTile() {
  auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  if (!tile) Debuger::LogError("UnionBuildLookMediator HandleLookUnionBuildResp() tileData is null");
  return tile;
}

}  // namespace

// One player's troops.
class UnionLookItem : public MapItemBase {
 public:
  // UpdateTroops sets both before InitView. Sort is the row's index in rows_, by which
  // OnShowDetailItem finds the row again.
  int BuildID = 0, Sort = 0;

  void InitEvent() override {
    HOTFIX(this);
    // The TroopVO is made when the arrow is used, not here, so a row that has been filled again
    // reports its present player and place.
    arrow_.Bind(Trans()["detailBtn"], MapNotifyPublic::ShowBuildLookDetailItem,
                MapNotifyPublic::HideBuildLookDetailItem, {this, [this] {
                                                             return TroopVO{playerID_, Sort};
                                                           }});
    Trans()["recallBtn"].SetOnClick({this, &UnionLookItem::OnRecallClick});
  }
  // Runs again whenever the pool hands the row to a troop, so it must set everything that depends
  // on the player.
  void InitView(const PB::Proto::TroopInfo& troop, int buildUnionID) {
    HOTFIX(this, troop, buildUnionID);
    InitBase();
    const PB::Proto::BitPlayer& lord = troop.pinfo();
    playerID_ = lord.id();
    Trans()["nameLbl"].SetText(EscapeMarkup(lord.name()));
    Trans()["troopLbl"].SetText(
        LocalizationMgr::ConcatLanguageText("{0} : {1}", Format("[F5F0B7]{0}[-]", UIUtil::XLAT("ExpeditionTroops")),
                                            std::to_string(SoldierDataMgr::CalSoldierSum(troop.soldiers()))));
    // Being the owner only changes the caption from sending home to recalling. Whether the button
    // is there at all is decided by PrivilegeMgr, from the player and the building's alliance.
    const bool isOwn = UserDataMgr::Instance()->IsSelf(playerID_);
    Trans()["recallBtn/lbl"].SetText(Format("[B]{0}[-]", UIUtil::XLAT(isOwn ? "MassRecall" : "Repatriation")));
    Trans()["recallBtn"].SetActiveSelf(PrivilegeMgr::Instance()->IsCorrespondRepatriate(lord, buildUnionID));
    ShowPortrait(Trans()["avatarSpr"], lord.icon(), "UnionLookItem Data is null {0}");
    // A reused row may still have its arrow open from the troop before, while UpdateTroops has
    // hidden the detail panel.
    arrow_.SetOpen(false);
  }

 private:
  void OnRecallClick() {
    HOTFIX(this);
    // Building and player are copied when the button is tapped. The row may be filled with
    // somebody else while the box is open, and the answer must still concern the troop that was
    // asked about.
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("Recall_doublecheck_tips")).OnConfirm([place = BuildID, lord = playerID_] {
      // Own troops leave the building by a quit request, which needs no player id. Another
      // player's troops are sent back by name of building and player.
      UserDataMgr::Instance()->IsSelf(lord) ? MarchProxy::Instance()->SendQuitEntityReq(place)
                                            : MarchProxy::Instance()->SendRepatriateReq(place, lord);
    });
  }

  DetailArrow arrow_;
  int playerID_ = 0;
};
KORV_COMPONENT(UnionLookItem)

// The list's last row, which sends more.
class UnionSendTroops : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["lbl"].SetText(UIUtil::XLAT("DispatchTroops"));
    // The handler captures nothing, so it doesn't depend on this row, which the pool releases and
    // adds again at each update.
    Trans().Root().SetOnClick([] {
      AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowMarchWindow, MarchWindowType::BuildUnionBuilding);
    });
  }
};
KORV_COMPONENT(UnionSendTroops)

// One stack of soldiers in a line. No window uses it yet.
class UnionSendingSoldierDetailsItem : public Mediated<UIBase> {
 public:
  void InitView(const SoldierInfo& stack) {
    HOTFIX(this, stack);
    const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(stack.cfg_id());
    Trans()["soldierIcon"].SetSpriteName("TY_DiaoXiang");
    Trans()["soldierName"].SetText(row ? UIUtil::XLAT(row->name()) : "");
    Trans()["soldierNum"].SetText(std::to_string(stack.num()));
  }
};
KORV_COMPONENT(UnionSendingSoldierDetailsItem)

// ---- the window ----

class UnionBuildLookWindow : public UnionBuildingWindow {
 public:
  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void OnPreClose() override;
  void UpdateData(const ReadBuildingResp& data);
  void UpdateTroops(int buildUnionID);

 private:
  void UpdateBuildRelatedView();
  void StartCountdown();
  void ShowDurable(int durable);
  void OnShowDetailItem(const TroopVO& vo);
  void OnHideDetailItem(const TroopVO& vo);
  void Reposition();
  void OnDismantleClick();
  WorldTable::Row BuildingRow() const;

  // Empty until the first reply. UpdateTroops and OnDismantleClick test it, while BuildingRow,
  // ShowDurable and StartCountdown read it directly and may only be called once it is set.
  std::optional<ReadBuildingResp> data_;
  Countdown left_;
  // Kept in the order of the list, so that Sort is an index into it.
  PoolRows<UnionLookItem> rows_;
  // Holds one row or none, as UpdateTroops releases it before adding.
  PoolRows<UnionSendTroops> dispatch_;
  Subscriptions heard_;
};
KORV_COMPONENT(UnionBuildLookWindow)

void UnionBuildLookWindow::OnInit() {
  HOTFIX(this);
  UnionBuildingWindow::OnInit();
  Trans()["containerBottom/dismantleBtn"].SetOnClick({this, &UnionBuildLookWindow::OnDismantleClick});
  SetCaptions(Trans(), {{"top/basicInfoSpr/defendKeyLbl", "UnionBuildDefend"},
                        {"top/basicInfoSpr/troopsKeyLbl", "ExpeditionTroops"},
                        {"top/basicInfoSpr/timeKeyLbl", "WarTime"}});
  SetCaptions(Trans(), {{"containerBottom/dismantleBtn/lbl", "Desmantle"}}, CaptionStyle::BoldCapitals);
}

// Subscribed here and cleared in Disabled, so a hidden window ignores the arrows and showing it
// again doesn't subscribe twice.
void UnionBuildLookWindow::Enabled() {
  HOTFIX(this);
  heard_.Add(MapNotifyPublic::ShowBuildLookDetailItem, {this, &UnionBuildLookWindow::OnShowDetailItem});
  heard_.Add(MapNotifyPublic::HideBuildLookDetailItem, {this, &UnionBuildLookWindow::OnHideDetailItem});
}

void UnionBuildLookWindow::Disabled() {
  HOTFIX(this);
  heard_.Clear();
}

void UnionBuildLookWindow::OnPreClose() {
  HOTFIX(this);
  // The countdown's end calls OnCloseBtnClick, so it must not run on after the window has closed.
  left_.Stop();
  UnionBuildingWindow::OnPreClose();
}

// Takes in one reply. data_ is replaced first, because the methods called below read the maximum
// strength, the table id and the finish time from it.
void UnionBuildLookWindow::UpdateData(const ReadBuildingResp& data) {
  HOTFIX(this, data);
  data_ = data;
  // The old countdown works with the speed and strength of the reply before. Left running, it
  // would overwrite the new values, even in a state that shows no time.
  left_.Stop();
  const auto* state = std::ranges::find(UnionBuildLookState, int(data.state()), &UnionBuildStateRelated::State);
  const bool isKnown = state != std::end(UnionBuildLookState), showsTime = isKnown && state->ShowTime;
  if (!isKnown) Debuger::LogError("UnionBuildLookWindow UpdateStateLbl() data is null {0}", int(data.state()));

  const UITransform& info = Trans()["top/basicInfoSpr"];
  info["troopsValLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}/{1}", data.soldier().num(), data.soldier().max()));
  ShowDurable(data.durable().num());
  info["stateLbl"].SetText(isKnown ? UIUtil::XLAT(state->StateName) : "");
  for (const char* node : {"timeKeyLbl", "timeValLbl"}) info[node].SetActiveSelf(showsTime);
  UpdateBuildRelatedView();
  // The test for 0 keeps the button away from a player without an alliance, whose 0 would
  // otherwise match a tile that belongs to nobody.
  const int ours = UserDataMgr::Instance()->UnionID();
  if (const auto tile = LookedAtTile())
    Trans()["containerBottom/dismantleBtn"].SetActiveSelf(ours && tile->UnionID == ours);
  // Stands at the end because it may close the window straight away, when the finish time has
  // already come.
  if (showsTime) StartCountdown();
}

// Logs a missing table row itself, so callers only need to test the result. data_ must be set.
WorldTable::Row UnionBuildLookWindow::BuildingRow() const {
  HOTFIX(this);
  auto row = TableDataMgr::GetTable<WorldTable>()->GetData(data_->cfg_id());
  if (!row) Debuger::LogError("UnionBuildLookWindow UpdateBuildRelatedView() No Find Data! {0}", data_->cfg_id());
  return row;
}

void UnionBuildLookWindow::UpdateBuildRelatedView() {
  HOTFIX(this);
  const auto row = BuildingRow();
  if (!row) return;
  Trans()["top/basicInfoSpr/buildFrameSpr/iconSpr"].SetSpriteName(row->icon());
  Trans()["top/basicInfoSpr/buildFrameSpr/lbl"].SetText(UIUtil::XLAT(row->name()));
  Trans()["top/nameLbl"].SetText(UIUtil::XLAT(row->name(), true, true));
}

// The strength moves evenly to where it is at the end: nothing for what is torn down, else all.
void UnionBuildLookWindow::StartCountdown() {
  HOTFIX(this);
  // With less than a second to go there is nothing to count, and the division below needs a number
  // above 0.
  const int64_t seconds = int64_t(data_->finish_time()) - TimeDataMgr::Instance()->ServerTime();
  if (seconds < 1) return OnCloseBtnClick();
  const float now = float(data_->durable().num()), most = float(data_->durable().max());
  const bool falls = data_->state() == ReadBuildingResp::STATE_DISMANTLE;
  // Building up from 200 to 1000 in 400 seconds gives (1000 - 200) / 400 = 2 a second. Tearing
  // down from 600 in 300 seconds gives (0 - 600) / 300 = -2.
  const float speed = ((falls ? 0 : most) - now) / float(seconds);
  // A wrong sign means that the numbers in the reply don't fit the state. It is only logged, and
  // the countdown goes on with the limits set below.
  if (falls && speed > 0) Debuger::LogError("UnoinBuildLookWindow UpdateData() fSpeed greater than 0");
  if (!falls && speed < 0) Debuger::LogError("UnoinBuildLookWindow UpdateData() fSpeed less than 0");
  // The numbers are captured by value, as the countdown calls this long after the method has
  // returned.
  const auto show = [=, this](int left) {
    Trans()["top/basicInfoSpr/timeValLbl"].SetText(DataUtil::SecondsFormat(left, true));
    // Works from the seconds gone by, not from the last value shown, so skipped ticks do no harm.
    // In the first example, 300 seconds left means 100 gone and 2 * 100 + 200 = 400. The result is
    // held between 0 and the maximum.
    ShowDurable(Whole(std::max(std::min(speed * float(seconds - left) + now, most), 0.f)));
  };
  left_.Start(data_->finish_time(), {this, show}, {this, &UnionBuildLookWindow::OnCloseBtnClick});
}

// The countdown passes its estimate here and UpdateData the reported value; the maximum is taken
// from data_ in both cases.
void UnionBuildLookWindow::ShowDurable(int durable) {
  HOTFIX(this, durable);
  Trans()["top/basicInfoSpr/defendValLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}/{1}", durable, data_->durable().max()));
}

// The player's own first, the others as they came.
void UnionBuildLookWindow::UpdateTroops(int buildUnionID) {
  HOTFIX(this, buildUnionID);
  // Row ids and the state come from data_, so troops that arrive before the building's own reply
  // are not shown.
  if (!data_) return;
  std::vector<std::shared_ptr<const PB::Proto::TroopInfo>> troops;
  for (auto& [id, troop] : SoldierDataMgr::Instance()->GetDict()) troops.push_back(troop);
  // Pairs compare by their first part, and false sorts before true. Own troops that arrived at 50
  // therefore stand before another player's from 10, and among the others the earlier arrival is
  // first.
  std::ranges::stable_sort(troops, {}, [](auto& troop) {
    return std::pair(!UserDataMgr::Instance()->IsSelf(troop->pinfo().id()), troop->arrive_time());
  });
  const UITransform& table = Trans()["scrollview/table"];
  // The panel belongs to a row of the old list, and that row may now show another troop.
  table["detail"].SetActiveSelf(false);
  // Taken out before the rows are filled and added after them, so that it ends up below the troops
  // again.
  dispatch_.Release();
  int place = 0;
  rows_.Fill(Trans()["scrollview/itemTroopsDetail"], table, troops, [&](UnionLookItem& row, auto& troop) {
    row.BuildID = data_->id();
    row.Sort = place++;
    row.InitView(*troop, buildUnionID);
  });
  // A building that is being torn down takes no more troops, so the row is left out.
  if (data_->state() != ReadBuildingResp::STATE_DISMANTLE) dispatch_.Add(Trans()["scrollview/itemSendTroops"], table);
  Reposition();
  Nodes::ScrollToStart(Trans()["scrollview"]);
}

// The place comes with a notification and may be older than the present list, so it is checked
// against the rows. The table is laid out again because the panel takes up room behind the row.
void UnionBuildLookWindow::OnShowDetailItem(const TroopVO& vo) {
  HOTFIX(this, vo);
  auto* detail = Trans()["scrollview/table/detail"].GetComponent<DetailItem>();
  if (!detail || vo.Sort < 0 || vo.Sort >= int(rows_.Rows().size())) return;
  detail->ShowBehind(rows_.Rows()[vo.Sort]->Object(), vo.ID);
  Reposition();
}

void UnionBuildLookWindow::OnHideDetailItem(const TroopVO& vo) {
  HOTFIX(this, vo);
  Trans()["scrollview/table/detail"].SetActiveSelf(false);
  Reposition();
}

void UnionBuildLookWindow::Reposition() {
  HOTFIX(this);
  Nodes::LayOut(Trans()["scrollview/table"]);
  // Comes after the layout, since the touch area is fitted to where the rows now are.
  Nodes::FitTouchArea(Trans()["scrollview/table"], "avatarSpr");
}

void UnionBuildLookWindow::OnDismantleClick() {
  HOTFIX(this);
  if (!data_) return Debuger::LogError("UnionBuildLookWindow UpdateBuildRelatedView() dismantle data No Find");
  // The button can be tapped without a known table row, in which case no box appears. The name is
  // passed on as a language key, which AskToDismantle translates.
  if (const auto row = BuildingRow()) AskToDismantle(data_->id(), row->name());
}

// ---- when it opens ----

class UnionBuildLookMediator : public WindowMediator<UnionBuildLookMediator, UnionBuildLookWindow> {
 public:
  // Remembered from AskForTroops until the troops arrive, as HandleReadBuildSoldierResp gets no
  // alliance with its message.
  int BuildUnionID = 0;  // whose building it is

  UnionBuildLookMediator() {
    using namespace MapNetNotifyPublic;
    using M = UnionBuildLookMediator;
    // Tapping a building leads through two replies: the building's opens and fills the window and
    // may ask for the troops, whose reply fills the list. Leaving, destroying and sending troops
    // home all close the window, so its content needn't be corrected afterwards.
    On(MapNotifyPublic::ShowBuildLookWnd, &M::HandleShow);
    On(MsgLookUnionBuildResp, &M::HandleLookUnionBuildResp);
    On(MsgReadBuildSoldierResp, &M::HandleReadBuildSoldierResp);
    On(MapNotifyPublic::MessageQuitEntity, &M::HandleClose);
    On(MsgDestroyBuildResp, &M::HandleClose);
    On(MsgRepatriateResp, &M::HandleClose);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // Shared with the super mine's window, which sets Resource here. Each sets its own kind on
    // being shown, before any troops are asked for.
    SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
    if (const auto tile = LookedAtTile()) MapUnionProxy::Instance()->SendReadBuildingReq(tile->ServerID);
  }
  void HandleLookUnionBuildResp(const ReadBuildingResp& data) {
    HOTFIX(this, data);
    OpenOnce(GameDefine::UIPathDefine::MapUnionBuildLookWindow, UIMgr::Layer::UI);
    if (View()) View()->UpdateData(data);
    // The view is tested a second time because UpdateData may just have closed the window, if the
    // finish time had passed.
    if (View()) AskForTroops(data.state() == ReadBuildingResp::STATE_DISMANTLE);
  }
  // Those in another alliance's building are a secret, unless they are ours and tear it down.
  void AskForTroops(bool isBeingDismantled) {
    HOTFIX(this, isBeingDismantled);
    const auto tile = LookedAtTile();
    if (!tile) return;
    const auto building = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(tile->ServerID);
    if (!building)
      return Debuger::LogError("UnionBuildLookMediator HandleLookUnionBuildResp() entity is null {0}", tile->ServerID);
    // Only a building that is being torn down has a wrecker that counts here. If the entity
    // doesn't name one, the method logs it and asks for nothing.
    const auto wrecker = isBeingDismantled ? building->ExecutorPlayerInfo : nullptr;
    if (isBeingDismantled && !wrecker)
      return Debuger::LogError("UnionBuildLookMediator HandleLookUnionBuildResp() entity exector no info {0}",
                               tile->ServerID);
    const auto* me = UserDataMgr::Instance();
    // Set before the request goes out, because the reply passes it to UpdateTroops, where it
    // decides on the recall buttons. It is 0 if the building has no PlayerInfo.
    BuildUnionID = building->PlayerInfo ? building->PlayerInfo->union_id() : 0;
    // A wrecker in an alliance counts as ours if it is the player's alliance. One without an
    // alliance has an id of 0 there, so the players themselves are compared.
    if (BuildUnionID == me->UnionID() ||
        (wrecker && (wrecker->union_id() ? wrecker->union_id() == me->UnionID() : me->IsSelf(wrecker->id()))))
      MapUnionProxy::Instance()->SendReadBuildSoldierReq(tile->ServerID);
  }
  // The super mine's mediator listens to the same reply. Each passes it on only if its own window
  // is open.
  void HandleReadBuildSoldierResp() {
    HOTFIX(this);
    if (View()) View()->UpdateTroops(BuildUnionID);
  }
  void HandleClose() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(UnionBuildLookMediator)

}  // namespace KorvGame
