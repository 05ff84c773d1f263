// The alliance's wars: one row for each fight that a member leads or has to stand.

#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "military/rally/RallyRows.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MassProxy.h"
#include "protocol/Marching.h"
#include "scenes/SceneMgr.h"
#include "ui/Countdown.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// A plain attack: our side, theirs, and the time until they meet.
class MassComItem : public FindNoder {
 public:
  // Ties the row to its fight: pushes and removals find the row by this number.
  int mMassID = 0;
  // True when the attacker is no member of the alliance. The window keeps such rows above the
  // others.
  bool IsHostile = false;

  void OnInit() override { HOTFIX(this); }
  void OnInitEvent() override;
  virtual void RefreshView(const FightingReport& report);
  static CurrentCoordinateVOPtr CreateCoordinateVo(Vec2 pos);

 protected:
  virtual void RefreshOwnView(const MassHeadVO& vo);
  virtual void RefreshEnemyView(const MassHeadVO& vo);
  virtual void RefreshStateView(const MassStateVO& vo);
  virtual void ResetState();
  virtual void OnTimeOver();
  void StartTimer(int endTime);
  void ShowStrip(bool isOurs, const char* key);

  // The click handlers hold references to these two fields, so a refresh must assign into them and
  // not put other objects in their place.
  MassHeadVO mOwnVO, mEnemyVO;
  MassStateVO mStateVO;

 private:
  static void ShowSide(const UITransform& half, const MassHeadVO& vo, const std::string& name);
  void RefreshTimeLbl(int seconds);
  Countdown left_;
};
KORV_COMPONENT(MassComItem)

void MassComItem::OnInitEvent() {
  HOTFIX(this);
  // The side is held by reference and its position read at the click. A row refreshed by a push
  // therefore leads to the new place without being bound again.
  const auto goTo = [this](const MassHeadVO& side) {
    return Action(this, [&side] {
      AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, CreateCoordinateVo(side.Pos));
    });
  };
  Trans()["own"].SetOnClick(goTo(mOwnVO));
  Trans()["enemy"].SetOnClick(goTo(mEnemyVO));
}

CurrentCoordinateVOPtr MassComItem::CreateCoordinateVo(Vec2 pos) {
  HOTFIX(pos);
  return PlaceOnMap(pos, /*isTapped=*/true);
}

void MassComItem::RefreshView(const FightingReport& report) {
  HOTFIX(this, report);
  mMassID = report.id();
  IsHostile = !MassDataMgr::CheckAtkIsMember(report);
  // Comes before the sides are filled, because ShowSide just switches groups off. Without it, a
  // side that changes from a player to a building would end with both groups hidden.
  ResetState();
  // The text for a march on its way. A joint march that is still gathering writes over it once
  // this method is done.
  Trans()["stateLbl"].SetText(UIUtil::XLAT("Marching"));
  mOwnVO = MassDataMgr::CreateOwnVO(report);
  mEnemyVO = MassDataMgr::CreateEnemyVO(report);
  mStateVO = MassDataMgr::CreateStateVO(report);
  // These three are virtual: a joint march passes through the same steps with its own versions,
  // and may count on the fields above being filled.
  RefreshStateView(mStateVO);
  RefreshOwnView(mOwnVO);
  RefreshEnemyView(mEnemyVO);
}

void MassComItem::ResetState() {
  HOTFIX(this);
  for (const char* group : {"own/person", "own/build", "enemy/person", "enemy/build"})
    Trans()[group].SetActiveSelf(true);
}

void MassComItem::ShowStrip(bool isOurs, const char* key) {
  HOTFIX(this, isOurs, key);
  Trans()["strip"].SetSpriteName(isOurs ? MassConst::GreenStrip : MassConst::RedStrip);
  Trans()["arrow"].SetSpriteName(isOurs ? MassConst::ArrowToR : MassConst::ArrowToL);
  Trans()["strip/label"].SetText(UIUtil::XLAT(key));
}

void MassComItem::RefreshStateView(const MassStateVO& vo) {
  HOTFIX(this, vo);
  // Started before the kind is looked at, so a row of unknown kind is logged but still runs out
  // and leaves the list.
  StartTimer(vo.Time);
  if (vo.StateType == MassStateEnum::Attack)
    ShowStrip(true, "AttackRally");
  else if (vo.StateType == MassStateEnum::Defend)
    ShowStrip(false, "Defense");
  else
    Debuger::LogError("MassComItem RefreshStateView() No Find Correct State Type---{0}", int(vo.StateType));
}

void MassComItem::ShowSide(const UITransform& half, const MassHeadVO& vo, const std::string& name) {
  HOTFIX(half, vo, name);
  const bool isPlayer = vo.MassType == MassTypeEnum::Player;
  half["posLbl"].SetText(Format("{0}:{1}", int(vo.Pos.x), int(vo.Pos.y)));
  half["nameLbl"].SetText(name);
  // A side shows either a person or a building, so the group that does not fit is switched off.
  half[isPlayer ? "build" : "person"].SetActiveSelf(false);
  half["build"].SetSpriteName(!isPlayer && vo.PBData ? vo.PBData->icon() : "");
  // The default goes in first, so that a side without a known player does not keep the portrait
  // from an earlier refresh.
  half["person/icon"].SetSpriteName(MassConst::DefaultAvatar);
  if (vo.FirstPlayer) ShowPortrait(half["person/icon"], vo.FirstPlayer->icon());
}

void MassComItem::RefreshOwnView(const MassHeadVO& vo) {
  HOTFIX(this, vo);
  ShowSide(Trans()["own"], vo, vo.Name);
}

void MassComItem::RefreshEnemyView(const MassHeadVO& vo) {
  HOTFIX(this, vo);
  // A target from the tables carries its level before the name, as in (lv5) followed by the name.
  // Players are shown by name alone.
  const bool isThing = vo.MassType != MassTypeEnum::Player && vo.PBData;
  ShowSide(Trans()["enemy"], vo, isThing ? Format("(lv{0}) {1}", vo.PBData->lv(), vo.Name) : vo.Name);
}

// The last second shows zero.
void MassComItem::StartTimer(int endTime) {
  HOTFIX(this, endTime);
  // The countdown aims one second past the end and the label shows one less than what is left. For
  // an end at 1000, the label reads 2 at 998 and 0 at 1000, and the row goes at 1001.
  left_.Start(endTime + 1, {this, [this](int left) { RefreshTimeLbl(left - 1); }}, {this, &MassComItem::OnTimeOver});
}

void MassComItem::RefreshTimeLbl(int seconds) {
  HOTFIX(this, seconds);
  Trans()["timeLbl"].SetText(DataUtil::SecondsFormat(std::max(seconds, 0), true));
}

// Its next step may still come, and then finds it unknown.
void MassComItem::OnTimeOver() {
  HOTFIX(this);
  // The fight leaves the data before the panel is told, because the window judges by that list
  // whether to show its empty text.
  MassDataMgr::Instance()->RemoveFight(mMassID);
  // Switching it off takes the row out of the active ones at once, before the notice below makes
  // the window lay out its list again.
  Object()->SetActive(false);
  Object()->Destroy();
  AppFacade::Instance()->SendNotification(MapNotifyPublic::RefreshMassPanel);
}

// ---- a joint march ----

class MassItem : public MassComItem {
 public:
  void RefreshView(const FightingReport& report) override;

 protected:
  void RefreshOwnView(const MassHeadVO& vo) override;
  void RefreshEnemyView(const MassHeadVO& vo) override;
  void RefreshStateView(const MassStateVO& vo) override;
  void ResetState() override;
  void OnTimeOver() override;

 private:
  using enum MassMarchStateEnum;
  static void ShowMembers(const UITransform& half, const MassHeadVO& vo);
  void RefreshStateLabel(const FightingReport& report);
  void HandlePush(const FightingReport& report);
  void OnMassDetailClick();
  void OnHelpClick();

  MassMarchStateEnum mMarchState = None;
  MassInfoVOPtr _massInfoVo;
  // The server's number of the defended thing, compared with what stands on the tile before a
  // reinforcement is sent.
  int defendedID_ = 0;
  Subscriptions heard_;
};
KORV_COMPONENT(MassItem)

void MassItem::RefreshView(const FightingReport& report) {
  HOTFIX(this, report);
  // The details are still null on the first refresh and are set further down, so this subscribes
  // once however often the row is refreshed.
  if (!_massInfoVo) heard_.Add(MapNotifyPublic::MassFightPushMsg, {this, &MassItem::HandlePush});  // also when covered
  // State and number are set ahead of the base call, which runs the overridden RefreshOwnView and
  // RefreshEnemyView, and those already read the state.
  mMarchState = MassDataMgr::GetMassMarchState(report);
  defendedID_ = report.def_entity().id();
  MassComItem::RefreshView(report);
  _massInfoVo = MassDataMgr::CreateMassInfoVO(report);
  // Has to come last, since the base call has written the marching text into the same label.
  RefreshStateLabel(report);
}

void MassItem::HandlePush(const FightingReport& report) {
  HOTFIX(this, report);
  // A removal is left to the window, which destroys the row. Another push for this fight fills the
  // row again from the start.
  if (report.id() == mMassID && mMarchState != None && !MassDataMgr::IsRemove(report)) RefreshView(report);
}

// Brings back what an earlier refresh may have hidden or replaced: the button with its plus sign,
// the second portraits and the enemy's count. A rally that marches gets the plus taken away again
// in RefreshOwnView.
void MassItem::ResetState() {
  HOTFIX(this);
  for (const char* node : {"own/detailBtn", "enemy/person/count", "enemy/person/second"})
    Trans()[node].SetActiveSelf(true);
  Trans()["own/detailBtn"].SetSpriteName(MassConst::AddSprite);
  Trans()["own/person/second/icon"].SetSpriteName(MassConst::DefaultAvatar);
  Trans()["enemy/person/second/icon"].SetSpriteName(MassConst::DefaultAvatar);
  MassComItem::ResetState();
}

// Stands in for the base version and does not call it, so it has to start the timer itself.
void MassItem::RefreshStateView(const MassStateVO& vo) {
  HOTFIX(this, vo);
  StartTimer(vo.Time);
  switch (vo.StateType) {
    case MassStateEnum::Attack:
      return ShowStrip(true, "Mass");
    case MassStateEnum::GroupAid:
      return ShowStrip(true, "TeamAid");
    case MassStateEnum::Defend:
      return ShowStrip(false, "Defense");
    case MassStateEnum::Dismantling:
      return ShowStrip(true, "UnionDismantle");
    case MassStateEnum::Dismantled:
      return ShowStrip(false, "Dismantled");
    default:
      Debuger::LogError("MassItem RefreshStateView() No Find Correct State Type---{0}", int(vo.StateType));
  }
}

void MassItem::ShowMembers(const UITransform& half, const MassHeadVO& vo) {
  HOTFIX(half, vo);
  // Without a second member the default avatar from ResetState stays. The count is written in any
  // case; four people give x4.
  if (vo.SecondPlayer)
    ShowPortrait(half["person/second/icon"], vo.SecondPlayer->icon(), "MassComItem No Find iconData {0}");
  half["person/count/label"].SetText("x" + std::to_string(vo.PersonAmt));
}

void MassItem::RefreshOwnView(const MassHeadVO& vo) {
  HOTFIX(this, vo);
  const UITransform& button = Trans()["own/detailBtn"];
  const bool isOwnCity = mMarchState == MassDefend && vo.Pos == TileGridDataMgr::Instance()->SelfCastlePos();
  button.SetActiveSelf(mMarchState != None && !isOwnCity);  // nobody marches to his own gate
  // The plus sign invites to join, which a rally on the march no longer allows. The button itself
  // stays, and a click still opens the details.
  if (mMarchState == Marching) button.SetSpriteName(MassConst::NoSprite);
  // A defence has no rally to look into, so there the button leads to a reinforcement.
  button.SetOnClick({this, mMarchState == MassDefend ? &MassItem::OnHelpClick : &MassItem::OnMassDetailClick});
  MassComItem::RefreshOwnView(vo);
  ShowMembers(Trans()["own"], vo);
}

void MassItem::RefreshEnemyView(const MassHeadVO& vo) {
  HOTFIX(this, vo);
  // When the alliance leads the march, the second portrait and the count are taken off the other
  // side. ShowMembers still fills them below, unseen.
  if (mMarchState != None && mMarchState != MassDefend)
    for (const char* node : {"enemy/person/count", "enemy/person/second"}) Trans()[node].SetActiveSelf(false);
  MassComItem::RefreshEnemyView(vo);
  ShowMembers(Trans()["enemy"], vo);
}

void MassItem::RefreshStateLabel(const FightingReport& report) {
  HOTFIX(this, report);
  using Kind = Map::MarchActionType;
  const auto action = Kind(report.action_type());
  // The marching text written by the base class is right here and stays.
  if (MassDataMgr::IsMarching(report)) return;
  if (action == Kind::LaunchRallyAttack || action == Kind::BeginGroupMonster)
    Trans()["stateLbl"].SetText(UIUtil::XLAT("Assembly"));
  if (action == Kind::CasterGroupAidOut) Trans()["stateLbl"].SetText(UIUtil::XLAT("Teaming"));
}

// An own rally that has gathered waits for the word that it marches.
void MassItem::OnTimeOver() {
  HOTFIX(this);
  // The two gathering states keep their row past the end of the countdown. Marches and defences
  // take the base way and remove themselves.
  if (mMarchState != MassAttack && mMarchState != MassAid) MassComItem::OnTimeOver();
}

void MassItem::OnMassDetailClick() {
  HOTFIX(this);
  // Hands over the details built by the last refresh; the detail window then follows the pushes by
  // itself.
  AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowMassDetailWnd, _massInfoVo);
}

namespace {

// A reinforcement goes to the tapped tile, so the defended thing has to be on the map first.
Routine ReinforceOnceSeen(Vec2 tile, int id) {
  constexpr int kPatience = 10;  // seconds
  const int until = TimeDataMgr::Instance()->ServerTime() + kPatience;
  // The scene must have settled and the tile must hold this very thing: after a jump the tile may
  // still be empty, or something else may stand there.
  const auto isSeen = [tile, id] {
    const auto thing = TileGridDataMgr::Instance()->Get(tile);
    return !SceneMgr::Instance()->IsChanging() && thing && thing->ServerID == id;
  };
  // Ends when the thing is seen or the patience is used up. Begun at 1000, it waits through 1010
  // and gives up at 1011.
  co_await Until{[=] { return isSeen() || TimeDataMgr::Instance()->ServerTime() > until; }};
  // Asked once more, because the wait ends in both cases alike. If the thing did not show, no
  // reinforcement is begun.
  if (!isSeen()) co_return;
  TileGridDataMgr::Instance()->SetCurrentClickTile(tile);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::MessageReinforce);
}

}  // namespace

void MassItem::OnHelpClick() {
  HOTFIX(this);
  // Tile and number are copied out before the jump, since the routine outlives this call and the
  // row may be gone by the time it goes on.
  const Vec2 tile = mOwnVO.Pos;
  const int id = defendedID_;
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, CreateCoordinateVo(tile));
  Engine::StartRoutine(ReinforceOnceSeen(tile, id));
}

// ---- the window ----

class MassWnd : public UIFullScreen {
 public:
  void OnInit() override;
  void Started() override;
  void Enabled() override;
  void OnPreClose() override;
  void RefreshView();
  void Reposition();

 private:
  void ShowWhetherEmpty();
  MassComItem* CreateItem(const FightingReport& report);
  void HandlePush(const FightingReport& report);

  // An entry turns null when its row destroys itself at the end of its time; HandlePush clears
  // such entries out.
  std::vector<Ref<MassComItem>> rows_;
  Subscriptions heard_;
};
KORV_COMPONENT(MassWnd)

void MassWnd::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  Trans()["Bottom/recordBtn"].SetOnClick(
      [] { AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowFightRecordPanel); });
  heard_.Add(MapNotifyPublic::MassFightPushMsg, {this, &MassWnd::HandlePush});
}

void MassWnd::Started() {
  HOTFIX(this);
  Trans()["Top/NameLabel"].SetText(UIUtil::XLAT("AllianceWar"));
  Trans()["Bottom/recordBtn/Label"].SetText(UIUtil::XLAT("WarRecord"));
  Trans()["emptyLbl"].SetText(UIUtil::XLAT("Mass_None"));
}

// Rows come and go while another window covers it, where nothing has a size.
void MassWnd::Enabled() {
  HOTFIX(this);
  if (auto* table = Trans()["scrollView/table"].table()) table->RepositionLater();
}

void MassWnd::OnPreClose() {
  HOTFIX(this);
  heard_.Clear();
  Broadcast(PreClose);
  MassProxy::Instance()->SendDisableSubReq();
}

void MassWnd::RefreshView() {
  HOTFIX(this);
  DestroyRows(rows_);
  auto& fights = MassDataMgr::Instance()->FightingLst;
  // False sorts before true, so fights led by outsiders come first, and the stable sort keeps the
  // given order within both groups. Own A, hostile B, own C become B, A, C. The shared list itself
  // is sorted, not a copy.
  std::ranges::stable_sort(fights, {}, MassDataMgr::CheckAtkIsMember);
  for (const FightingReport& report : fights) CreateItem(report);
  Reposition();
}

MassComItem* MassWnd::CreateItem(const FightingReport& report) {
  HOTFIX(this, report);
  const UITransform& table = Trans()["scrollView/table"];
  // The two templates hold different row classes. Since MassItem derives from MassComItem, both
  // can be handled through the base type, and the virtual calls do the rest.
  auto* row = Nodes::Copy<MassComItem>(
      table[MassDataMgr::IsCorrespondMassItem(report.action_type()) ? "massItem" : "commonItem"], table);
  if (!row) return nullptr;
  // Sets IsHostile, which the name below depends on. The leading 0 or 1 puts hostile rows first
  // when ordered by name.
  row->RefreshView(report);
  row->Object()->SetName((row->IsHostile ? "0" : "1") + row->Object()->Name());
  // A number already in the dictionary keeps its first node. The repetition is logged and the new
  // row is listed all the same.
  if (MassDataMgr::IsMassBehavior(report.action_type()) &&
      !MassDataMgr::Instance()->Dict.emplace(report.id(), row->Object()).second)
    Debuger::LogError("MassDataMgr Mass ID Repeated");
  rows_.push_back(row);
  return row;
}

void MassWnd::HandlePush(const FightingReport& report) {
  HOTFIX(this, report);
  auto* data = MassDataMgr::Instance();
  // Rows whose time ran out have destroyed themselves since the last push, and their empty
  // references are dropped here.
  std::erase(rows_, nullptr);
  // Two cases change the list: a fight that ends and one not known yet. For a known fight nothing
  // is done here, because a joint march's row hears the same push and refreshes itself.
  if (MassDataMgr::IsRemove(report)) {
    data->RemoveFight(report.id());
    // Destroyed at once and not later, so that the row is gone before the layout at the end of
    // this method.
    for (auto& row : rows_)
      if (row && row->mMassID == report.id()) row->Object()->DestroyNow();
  } else if (!data->GetFightReportByMassID(report.id())) {
    Debuger::Log("MassWnd New Fight {0}", report.id());
    data->FightingLst.push_back(report);
    const MassComItem* added = CreateItem(report);
    const auto& siblings = Trans()["scrollView/table"].transform()->Children();
    // A new row is added at the end. A hostile one then moves up to the first own row, which keeps
    // the order made by RefreshView: with two hostile rows and one own, it becomes the third. If
    // there is no own row it stays where it is.
    const auto firstOwn = std::ranges::find_if(
        siblings, [](const SceneObject* node) { return node->ActiveSelf() && !node->Get<MassComItem>()->IsHostile; });
    if (added && added->IsHostile && firstOwn != siblings.end())
      added->Object()->SetSiblingIndex((*firstOwn)->SiblingIndex());
  }
  ShowWhetherEmpty();
  LayOutRows(Trans()["scrollView/table"]);
}

void MassWnd::Reposition() {
  HOTFIX(this);
  ShowWhetherEmpty();
  LayOutRows(Trans()["scrollView/table"], /*fromTheStart=*/true);
}

void MassWnd::ShowWhetherEmpty() {
  HOTFIX(this);
  // Judged by the data and not by the rows, so a caller has to update FightingLst first.
  Trans()["emptyLbl"].SetActiveSelf(MassDataMgr::Instance()->FightingLst.empty());
}

// ---- when it opens ----

class MassMediator : public WindowMediator<MassMediator, MassWnd> {
 public:
  MassMediator() {
    On(MapNotifyPublic::ShowMassWnd, &MassMediator::HandleShow);
    On(MapNetNotifyPublic::MsgFightLstResp, &MassMediator::HandleList);
    On(MapNotifyPublic::RefreshMassPanel, &MassMediator::HandleRefresh);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // A window that exists is brought back as it is, without asking for the list again. A new one
    // stays empty until the answer reaches HandleList.
    if (View()) return View()->Show();
    if (OpenOnce(GameDefine::UIPathDefine::MassPanel, UIMgr::Layer::UI)) MassProxy::Instance()->SendFightLstReq();
  }
  void HandleList() {
    HOTFIX(this);
    // The detail window asks for the same list, so the answer may come while this window is not
    // open.
    if (View()) View()->RefreshView();
  }
  void HandleRefresh() {
    HOTFIX(this);
    // Sent by a row whose time is over. It has already removed itself and its fight, so laying out
    // the rest is enough.
    if (View()) View()->Reposition();
  }
};
KORV_MEDIATOR(MassMediator)

}  // namespace KorvGame
