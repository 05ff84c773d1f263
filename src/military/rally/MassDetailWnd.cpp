// One of the alliance's rallies: its target, its members, and what the player can do about it.

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/OpenRequest.h"
#include "military/rally/RallyRows.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MassProxy.h"
#include "protocol/Marching.h"
#include "state/UserDataMgr.h"
#include "ui/Countdown.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/DetailItem.h"

namespace KorvGame {

namespace {

// Both states mean the rally is still filling up, one as an attack and one as an aid. Marching is
// the other state the window accepts; the rest are logged as errors.
bool IsGathering(MassMarchStateEnum state) {
  return state == MassMarchStateEnum::MassAttack || state == MassMarchStateEnum::MassAid;
}
// Asks the action type and not the march state, because an aid that has set out has the state
// Marching and could no longer be told from an attack by it.
bool IsGroupAid(const MassInfoVO& rally) {
  return Map::MarchActionType(rally.ActionType) == Map::MarchActionType::CasterGroupAidOut;
}

}  // namespace

// One member.
class MassDetailItem : public FindNoder {
 public:
  // Place among the visible member rows, counted from 0 at the top. The window's RecordSort writes
  // it after the rows are in order, and the arrow sends it along in its TroopVO.
  int Sort = 0;

  void OnInit() override { HOTFIX(this); }
  void OnInitEvent() override;
  void RefreshView(const MassDetailVO& vo);
  void Hide();
  int PlayerID() const;

 private:
  void RefreshStateLbl(int secondsLeft);

  MassDetailVO mVO;
  bool mIsInCNTR = false;  // its state stands beside the launcher's button
  DetailArrow arrow_;
  Countdown arrival_;
};
KORV_COMPONENT(MassDetailItem)

void MassDetailItem::OnInitEvent() {
  HOTFIX(this);
  Trans()["sendHome/btn/Label"].SetText(UIUtil::XLAT("Repatriation"));
  // Rally and player are read at the moment of the click, so this one binding stays right when
  // RefreshView gives the row to another member.
  Trans()["sendHome/btn"].SetOnClick({this, [this] { MassProxy::Instance()->SendKickReq(mVO.MassID, PlayerID()); }});
  arrow_.Bind(Trans()["moreBtn"], MapNotifyPublic::ShowMassDetailItem, MapNotifyPublic::HideMassDetailItem,
              {this, [this] {
                 return TroopVO{PlayerID(), Sort};
               }});
}

int MassDetailItem::PlayerID() const {
  HOTFIX(this);
  return mVO.Info.pinfo().id();
}

void MassDetailItem::RefreshView(const MassDetailVO& vo) {
  HOTFIX(this, vo);
  mVO = vo;
  Object()->SetActive(true);
  // The row may have stood for someone else until now, so its arrow goes back to closed. The
  // window hides the shared detail panel in the same refresh.
  arrow_.SetOpen(false);
  // The marching branch below starts no countdown of its own. Without this stop, one left over
  // from the gathering phase would go on writing over the fixed text.
  arrival_.Stop();
  // Has to be settled before the countdown or RefreshStateLbl runs, because it decides which of
  // the two labels they write to. On the launcher's own row it is true as well, yet the send-home
  // group stays hidden, so that row shows no arrival state.
  mIsInCNTR = IsGathering(vo.MarchState) && UserDataMgr::Instance()->IsSelf(vo.LauncherID);
  Trans()["sendHome"].SetActiveSelf(mIsInCNTR && PlayerID() != vo.LauncherID);
  Trans()["stateLbl"].SetActiveSelf(!mIsInCNTR);
  // While the rally gathers, a member's troops may still be on the way, so the label counts down
  // to their arrival. Once it marches there is nothing left to wait for, and 0 puts up the fixed
  // text at once.
  if (IsGathering(vo.MarchState))
    arrival_.Start(vo.Info.arrive_time(), {this, &MassDetailItem::RefreshStateLbl});
  else if (vo.MarchState == MassMarchStateEnum::Marching)
    RefreshStateLbl(0);
  else
    Debuger::LogError("MassDetailItem RefreshView() State Is Error! {0}", int(vo.MarchState));

  Trans()["nameLbl"].SetText(EscapeMarkup(vo.Info.pinfo().name()));
  Trans()["troopsLbl"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0} : {1}", UIUtil::XLAT("TroopAmt"), std::to_string(MassDataMgr::CalSoldierAmt(vo.Info))));
  ShowPortrait(Trans()["icon"], vo.Info.pinfo().icon(), "MassDetailItem No Find iconData {0}");
}

// The row stays in the window's list for a later refresh, so it is switched off and not destroyed.
// Its countdown has to stop with it.
void MassDetailItem::Hide() {
  HOTFIX(this);
  arrival_.Stop();
  Object()->SetActive(false);
}

// Serves as the countdown's tick and is also called directly with 0. With 75 seconds left it
// writes a formatted time; from 0 down it writes the HasBeenSet text.
void MassDetailItem::RefreshStateLbl(int secondsLeft) {
  HOTFIX(this, secondsLeft);
  Trans()[mIsInCNTR ? "sendHome/stateLbl" : "stateLbl"].SetText(
      secondsLeft > 0 ? DataUtil::SecondsFormat(secondsLeft, true) : UIUtil::XLAT("HasBeenSet"));
}

// The last row, for the player himself.
class MassJoinItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void OnInitEvent() override {
    HOTFIX(this);
    // The row decides nothing itself. The window hears this message and runs its checks in
    // OnJoinMassMsg before troops can be chosen.
    Trans()["btn"].SetOnClick([] { GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::ClickJoinMassMsg); });
  }
  void RefreshView(const MassInfoVO& rally) {
    HOTFIX(this, rally);
    Trans()["label"].SetText(UIUtil::XLAT(IsGroupAid(rally) ? "JoinTeamAid" : "JoinMass"));
  }
};
KORV_COMPONENT(MassJoinItem)

// ---- the window ----

class MassDetailWnd : public UIFullScreen {
 public:
  void OnInit() override;
  void Enabled() override;
  void OnPreClose() override;
  void SetTitle(const std::string& text);
  void RefreshView(const MassInfoVOPtr& vo);

 private:
  void RefreshTitle();
  void RefreshProgress();
  void RefreshSoldierAmt();
  void OnDetailLoaded(AssetResource& asset);
  void RefreshItemLst();
  MassDetailVO CreateMassDetailVO(const TroopInfo& troop) const;
  void CreateDetailItem(SceneObject* asset);
  void RecordSort();
  void Reposition();
  void CalBoxCollider();
  void OnTimeOver();
  void HandlePush(const FightingReport& report);
  void OnShowItemMsg(const TroopVO& vo);
  void OnHideItemMsg(const TroopVO& vo);

  void RefreshBottomBtn();
  void AskRecall();
  void AskDisband();

  void OnJoinMassMsg();
  bool IsSelfLauncher() const;
  bool IsPhysicalPowerSatisfy() const;  // true when he has too little
  bool IsReachMassPerLimit() const;
  bool IsMarching() const;
  bool IsJoinMass() const;
  int CalMassPerAmt() const;
  int CalMassSoldierAmt() const;

  // Null until the first RefreshView, and replaced as a whole by later ones. Since the window
  // listens from OnInit on, HandlePush tests it before use.
  MassInfoVOPtr mVO;
  // One panel shared by the rows; it is moved behind the row whose arrow was opened.
  Ref<DetailItem> mDetailItem;
  // Grows to the largest number of members shown so far. Rows beyond the present number are hidden
  // and used again later.
  std::vector<Ref<MassDetailItem>> lstItem;
  Ref<MassJoinItem> mJoinItemGO;
  Countdown left_;
  LoadTicket load_;
  Subscriptions heard_;
};
KORV_COMPONENT(MassDetailWnd)

// It goes on listening while a companion's details cover it.
void MassDetailWnd::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  // The rows reach the window through these messages: the arrows ask for the detail panel to be
  // shown or hidden, and the last row asks to join. The fourth brings news of the fights from
  // outside.
  heard_.Add(MapNotifyPublic::ShowMassDetailItem, {this, &MassDetailWnd::OnShowItemMsg});
  heard_.Add(MapNotifyPublic::HideMassDetailItem, {this, &MassDetailWnd::OnHideItemMsg});
  heard_.Add(MapNotifyPublic::ClickJoinMassMsg, {this, &MassDetailWnd::OnJoinMassMsg});
  heard_.Add(MapNotifyPublic::MassFightPushMsg, {this, &MassDetailWnd::HandlePush});
}

// A push may have changed the rows while the window was covered, so they are laid out again when
// it comes back.
void MassDetailWnd::Enabled() {
  HOTFIX(this);
  if (auto* table = Trans()["scrollView/table"].table()) table->RepositionLater();
}

void MassDetailWnd::OnPreClose() {
  HOTFIX(this);
  // Countdown, pending load and messages are ended before the closing is announced, so that a late
  // tick, asset or push does not work on a window that is going away.
  left_.Stop();
  load_.Cancel();
  heard_.Clear();
  Broadcast(PreClose);
}

void MassDetailWnd::SetTitle(const std::string& text) {
  HOTFIX(this, text);
  Trans()["Top/NameLabel"].SetText(text);
}

// Serves the first opening and later pushes alike. The head of the window is filled at once; the
// rows and the bottom button follow in OnDetailLoaded, when the detail asset has arrived.
void MassDetailWnd::RefreshView(const MassInfoVOPtr& vo) {
  HOTFIX(this, vo);
  mVO = vo;
  // A target without a row in the table leaves the icon as it was.
  if (const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(vo->CfgID)) {
    Debuger::Log("MassDetailWnd Target {0} {1}", row->id(), row->icon());
    Trans()["info/icon"].SetSpriteName(row->icon());
  }
  Trans()["info/nameLbl"].SetText(vo->EnemyName);
  Trans()["info/posLbl"].SetText(Format("X:{0} Y:{1}", int(vo->Pos.x), int(vo->Pos.y)));
  Trans()["ribbon/descLbl"].SetText(UIUtil::XLAT("NumberOfSoldiers"));
  RefreshTitle();
  RefreshSoldierAmt();
  // The end lies one second past TimeStamp, so that zero can be seen. With TimeStamp 1000,
  // RefreshProgress shows 0 at 1000 and OnTimeOver is due at 1001. The tick's own number is
  // ignored, because RefreshProgress works from the server's time.
  left_.Start(vo->TimeStamp + 1, {this, [this](int) { RefreshProgress(); }}, {this, &MassDetailWnd::OnTimeOver});
  ResourceMgr::Instance()->LoadAsync(GameDefine::UIPathDefine::MassDetalItem,
                                     {load_.Renew(), [this](AssetResource& asset) { OnDetailLoaded(asset); }});
}

void MassDetailWnd::RefreshTitle() {
  HOTFIX(this);
  using enum MassMarchStateEnum;
  const MassMarchStateEnum state = mVO->MarchState;
  // An unexpected state is logged and the label keeps its former text.
  if (state != Marching && !IsGathering(state))
    return Debuger::LogError("MassDetailWnd RefreshTitle() March State Is Error!{0}", int(state));
  // Marching wins over the kind of rally in the next line, so an aid that has set out reads as a
  // march. The count follows in brackets: three troops with a limit of five give (3/5).
  const bool isAid = state == MassAid || IsGroupAid(*mVO);
  const char* key = state == Marching ? "Xingjunzhong" : isAid ? "Teaming" : "LaunchRallyAttack";
  Trans()["info/stripLbl"].SetText(LocalizationMgr::ConcatLanguageText(
      UIUtil::XLAT(key), LocalizationMgr::ConcatLanguageText("({0}/{1})", CalMassPerAmt(), mVO->MassPerLimit)));
}

void MassDetailWnd::RefreshProgress() {
  HOTFIX(this);
  const int total = mVO->ProgressInfo.total_time();
  // Held at zero, since the countdown runs one second longer than TimeStamp.
  const int left = std::max(mVO->TimeStamp - TimeDataMgr::Instance()->ServerTime(), 0);
  // The bar shows the part already waited: of 300 seconds with 60 left it stands at 240 / 300 =
  // 0.8. A total of zero gives a full bar and avoids the division.
  Trans()["info/progress"].SetProgressBarValue(total > 0 ? float(total - left) / float(total) : 1);
  Trans()["info/progress/timeLbl"].SetText(DataUtil::SecondsFormat(left, true));
}

void MassDetailWnd::RefreshSoldierAmt() {
  HOTFIX(this);
  Trans()["ribbon/amountLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}/{1}", CalMassSoldierAmt(), mVO->MassSoldierLimit));
}

// One that has gathered waits for the word that it marches.
void MassDetailWnd::OnTimeOver() {
  HOTFIX(this);
  // A march whose time has run out leaves nothing to show here, so the window closes as if the
  // player had gone back.
  if (IsMarching())
    OnBackBtnClick();
  else if (!IsGathering(mVO->MarchState))
    Debuger::LogError("MassDetailWnd OnUpdateEvent Step Error {0}", int(mVO->MarchState));
}

void MassDetailWnd::HandlePush(const FightingReport& report) {
  HOTFIX(this, report);
  // Pushes tell of other fights too, so the rally's number has to match, and the report has to be
  // of a joint march.
  if (!mVO || report.id() != mVO->MassID || !MassDataMgr::IsMassBehavior(report.action_type())) return;
  // A removed rally closes the window. Otherwise the view is built anew from the report, which is
  // how the step from gathering to marching reaches the title, the rows and the button.
  MassDataMgr::IsRemove(report) ? OnBackBtnClick() : RefreshView(MassDataMgr::CreateMassInfoVO(report));
}

// ---- its rows ----

void MassDetailWnd::OnDetailLoaded(AssetResource& asset) {
  HOTFIX(this, asset);
  // Without the asset the rows and the button are left as they were; the head is already filled by
  // then.
  if (!asset.resObj) return Debuger::LogError("MassDetail ResLoad Error Path => " + asset.path);
  // The order matters. RecordSort counts the active rows from top to bottom, so they must be
  // filled and moved first, and the layout comes last because it needs to know which nodes are on,
  // the hidden panel included.
  RefreshItemLst();
  RefreshBottomBtn();
  CreateDetailItem(asset.resObj.As<SceneObject>());
  RecordSort();
  Reposition();
}

MassDetailVO MassDetailWnd::CreateMassDetailVO(const TroopInfo& troop) const {
  HOTFIX(this, troop);
  return {troop, mVO->MarchState, mVO->LauncherID, mVO->MassID};
}

void MassDetailWnd::RefreshItemLst() {
  HOTFIX(this);
  // The rows are built from this dictionary and not from TroopLst itself, so it has to be brought
  // up to date before the loop.
  SoldierDataMgr::Instance()->UpdateDict(mVO->TroopLst);
  const UITransform& table = Trans()["scrollView/table"];
  const auto toTheEnd = [&](const Component& row) {
    row.Object()->SetSiblingIndex(table.transform()->ChildCount() - 1);
  };
  size_t used = 0;
  // Existing rows are filled first and new ones copied when they run out. The player's own row
  // goes to the top, the others to the end in turn: for 7, 9 and 12, with 9 the player, the rows
  // read 9, 7, 12. The rows left over from a larger rally are then hidden.
  for (auto& [id, troop] : SoldierDataMgr::Instance()->GetDict()) {
    if (used == lstItem.size()) lstItem.push_back(Nodes::Copy<MassDetailItem>(table["memberItem"], table));
    MassDetailItem& row = *lstItem[used++];
    row.RefreshView(CreateMassDetailVO(*troop));
    UserDataMgr::Instance()->IsSelf(id) ? row.Object()->SetSiblingIndex(0) : toTheEnd(row);
  }
  while (used < lstItem.size()) lstItem[used++]->Hide();
  // Made once and kept. It has to go to the end again after the members, since those were moved
  // there in the loop.
  if (!mJoinItemGO) mJoinItemGO = Nodes::Copy<MassJoinItem>(table["joinItem"], table);
  mJoinItemGO->RefreshView(*mVO);
  toTheEnd(*mJoinItemGO);
}

void MassDetailWnd::CreateDetailItem(SceneObject* asset) {
  HOTFIX(this, asset);
  // The copy is made on the first load and kept for later ones. Hiding it below also closes a
  // panel that was open when a push came in.
  if (!mDetailItem) mDetailItem = Nodes::Copy<DetailItem>(UITransform(asset), Trans()["scrollView/table"]);
  if (mDetailItem) mDetailItem->Object()->SetActive(false);
}

void MassDetailWnd::RecordSort() {
  HOTFIX(this);
  int place = 0;
  // Hidden rows, the join row and the detail panel take no number, so the places run 0, 1, 2 over
  // the visible members alone.
  for (const SceneObject* node : Trans()["scrollView/table"].transform()->Children())
    if (auto* row = node->ActiveSelf() ? node->Get<MassDetailItem>() : nullptr) row->Sort = place++;
}

void MassDetailWnd::Reposition() {
  HOTFIX(this);
  LayOutRows(Trans()["scrollView/table"], /*fromTheStart=*/true);
  CalBoxCollider();
}

void MassDetailWnd::CalBoxCollider() {
  HOTFIX(this);
  auto* area = Trans()["scrollView/table"].GetComponent<BoxArea>();
  if (!area) return;
  // Fits the area to what the rows now cover, so it has to follow the layout. The centre lies half
  // the height below the table's origin: a height of 600 puts it at -300.
  area->size = WidgetBounds(area->Object()).Size();
  area->center = {0, -area->size.y / 2};
}

void MassDetailWnd::OnShowItemMsg(const TroopVO& vo) {
  HOTFIX(this, vo);
  // Hidden rows still hold the member they last showed, so just the active ones are asked;
  // otherwise a spare row could answer for the same player.
  const auto row =
      std::ranges::find_if(lstItem, [&](auto& one) { return one->IsActive() && one->PlayerID() == vo.ID; });
  if (!mDetailItem || row == lstItem.end()) return;
  mDetailItem->ShowBehind((*row)->Object(), vo.ID);
  Reposition();
}

void MassDetailWnd::OnHideItemMsg(const TroopVO& vo) {
  HOTFIX(this, vo);
  // There is one panel, so it is closed without asking whose row sent the message.
  if (mDetailItem) mDetailItem->Object()->SetActive(false);
  Reposition();
}

// ---- the launcher's button ----

void MassDetailWnd::RefreshBottomBtn() {
  HOTFIX(this);
  const UITransform& button = Trans()["Bottom/btn"];
  // The texts and clicks below are set for a gathering rally whoever looks at it; this line alone
  // decides who sees the button.
  button.SetActiveSelf(IsSelfLauncher());
  if (IsGathering(mVO->MarchState)) {
    button["Label"].SetText(UIUtil::XLAT("Disbanded"));
    button.SetOnClick({this, &MassDetailWnd::AskDisband});
  } else if (IsMarching() && IsSelfLauncher()) {
    auto* data = MassDataMgr::Instance();
    // A recall costs gold when the player holds no recall item, and then the price stands on a
    // second line. At a price of 50 the label gets a line break, 50 and the name of the currency.
    const std::string price = data->MassRecallItemCount() > 0
                                  ? ""
                                  : Format("\n{0}{1}", data->MassRecallItemPrice(), UIUtil::XLAT("ItemName5"));
    button["Label"].SetText(UIUtil::XLAT("MassRecall") + price);
    button.SetOnClick({this, &MassDetailWnd::AskRecall});
  }
}

void MassDetailWnd::AskRecall() {
  HOTFIX(this);
  auto* data = MassDataMgr::Instance();
  // Counted anew at the click, since the stock may have changed after the label was written. With
  // an item the price is 0, which lets the gold check below pass.
  const bool hasItem = data->MassRecallItemCount() > 0;
  const int price = hasItem ? 0 : data->MassRecallItemPrice();
  if (GoldHeld() < price) return Helper::GoldUnEnough();
  UIMgr::Instance()
      ->MsgBox(hasItem ? UIUtil::XLAT("RecallDesc2") : Format(UIUtil::XLAT("RecallDesc1"), price))
      .OnConfirm([id = mVO->MassID] { MassProxy::Instance()->SendRecallMassReq(id); });
}

void MassDetailWnd::AskDisband() {
  HOTFIX(this);
  // As with the recall, the number is taken now and not when the player confirms.
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("Mass_Disbanded")).OnConfirm([id = mVO->MassID] {
    MassProxy::Instance()->SendDisbandMassReq(id);
  });
}

// ---- joining ----

void MassDetailWnd::OnJoinMassMsg() {
  HOTFIX(this);
  // The first reason that holds is the one told, so the order decides the message. A full rally
  // that already marches reports the member limit and not the march. The launcher and a member who
  // has joined get the same text.
  const char* refusal = IsSelfLauncher()           ? "RepeatJoinWarn"
                        : IsPhysicalPowerSatisfy() ? "NotEnoughStamina"
                        : IsReachMassPerLimit()    ? "MemberAmtLimit"
                        : IsMarching()             ? "MarchForbidden"
                        : IsJoinMass()             ? "RepeatJoinWarn"
                                                   : nullptr;
  if (refusal) return ToastOfKey(refusal);
  // The troops he may send are what is left under the limit: 50000 allowed and 32000 present leave
  // 18000. Name and position are taken from the labels that RefreshView wrote, so a change to how
  // those are formatted also changes what is sent on.
  const JoinMassVO join{.MassID = mVO->MassID,
                        .MaxSoldierAmt = mVO->MassSoldierLimit - CalMassSoldierAmt(),
                        .EnemyEntityId = mVO->EnemyEntityId,
                        .ActionType = mVO->ActionType,
                        .TargetName = Trans()["info/nameLbl"].text(),
                        .TargetPos = Trans()["info/posLbl"].text(),
                        .GatherPos = mVO->GatherPos};
  AppFacade::Instance()->SendNotification(MapNotifyPublic::JionMassSelectSoldiers, std::make_shared<JoinMassVO>(join));
}

bool MassDetailWnd::IsSelfLauncher() const {
  HOTFIX(this);
  return UserDataMgr::Instance()->IsSelf(mVO->LauncherID);
}

bool MassDetailWnd::IsPhysicalPowerSatisfy() const {
  HOTFIX(this);
  // Stamina is asked for in a joint monster hunt with a known target. Other rallies, and a monster
  // missing from the table, hold nobody back.
  if (Map::MarchActionType(mVO->ActionType) != Map::MarchActionType::BeginGroupMonster || !mVO->CfgID) return false;
  const auto monster = TableDataMgr::GetTable<MonsterTable>()->GetData(mVO->CfgID);
  return monster && UserDataMgr::Instance()->Physical() < monster->enargy();
}

bool MassDetailWnd::IsReachMassPerLimit() const {
  HOTFIX(this);
  // Reaching the limit is enough: with five of five present a sixth is refused.
  return CalMassPerAmt() >= mVO->MassPerLimit;
}

bool MassDetailWnd::IsMarching() const {
  HOTFIX(this);
  return mVO->MarchState == MassMarchStateEnum::Marching;
}

bool MassDetailWnd::IsJoinMass() const {
  HOTFIX(this);
  return std::ranges::any_of(mVO->TroopLst,
                             [](auto& troop) { return UserDataMgr::Instance()->IsSelf(troop.pinfo().id()); });
}

int MassDetailWnd::CalMassPerAmt() const {
  HOTFIX(this);
  return mVO->TroopLst.size();
}

// Feeds both the ribbon and the room left for someone joining, so the two agree.
int MassDetailWnd::CalMassSoldierAmt() const {
  HOTFIX(this);
  int sum = 0;
  for (const TroopInfo& troop : mVO->TroopLst) sum += MassDataMgr::CalSoldierAmt(troop);
  return sum;
}

// ---- when it opens ----

class MassDetailMediator : public WindowMediator<MassDetailMediator, MassDetailWnd> {
 public:
  MassInfoVOPtr CurVo;

  MassDetailMediator() {
    On(MapNotifyPublic::ShowMassDetailWnd, &MassDetailMediator::HandleShowMassDetailWnd);
    On(MapNotifyPublic::ShowMassDetailFromMap, &MassDetailMediator::HandleShowMassDetailFromMap);
    On(MapNetNotifyPublic::MsgFightLstResp, &MassDetailMediator::HandleMsgFightLstResp);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The map path is left before the base class does its own closing work.
    CurVo = nullptr;
    LeaveMapPath();
    WindowMediator::OnPreClose();
  }

 private:
  void HandleShowMassDetailWnd(const MassInfoVOPtr& rally) {
    HOTFIX(this, rally);
    if (!rally) return;
    CurVo = rally;
    SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
    // A refusal means either that the window is already there, which is then raised and filled
    // again, or that it could not be made, which is logged.
    if (!OpenOnce(GameDefine::UIPathDefine::MassDetailPanel, UIMgr::Layer::UI)) {
      if (!View()) return Debuger::LogError("MassDetailWnd is null!!");
      RaiseView();
    }
    View()->SetTitle(UIUtil::XLAT(IsGroupAid(*rally) ? "TeamAid" : "Mass"));
    View()->RefreshView(rally);
  }

  // The queue knows only the rally's number; the rest comes with the list.
  void HandleShowMassDetailFromMap(int id) {
    HOTFIX(this, id);
    _list.Begin([] { MassDataMgr::Instance()->IsShowMassDetailFromMap = false; });
    // Flag and number are set before the request goes out, because the answer carries neither and
    // HandleMsgFightLstResp relies on both.
    MassDataMgr::Instance()->IsShowMassDetailFromMap = true;
    MassDataMgr::Instance()->MassIDFromMap = id;
    MassProxy::Instance()->SendFightLstReq();
  }
  void HandleMsgFightLstResp() {
    HOTFIX(this);
    const auto* data = MassDataMgr::Instance();
    // The same answer also serves the list of wars, so it is passed over unless the map asked for
    // a rally.
    if (!data->IsShowMassDetailFromMap) return;
    // The flag stays up when the rally is found; LeaveMapPath needs it at closing time. A rally
    // missing from the list takes it down below.
    if (const FightingReport* report = data->GetFightReportByMassID(data->MassIDFromMap))
      return HandleShowMassDetailWnd(MassDataMgr::CreateMassInfoVO(*report));
    Debuger::LogError("MassDetailMediator HandleMsgFightLstResp() No Find Data! {0}", data->MassIDFromMap);
    MassDataMgr::Instance()->IsShowMassDetailFromMap = false;
  }
  void LeaveMapPath() {
    HOTFIX(this);
    // Read and lowered in one step, so that the request to end the subscription goes out once, and
    // not for a window opened in another way.
    if (std::exchange(MassDataMgr::Instance()->IsShowMassDetailFromMap, false))
      MassProxy::Instance()->SendDisableSubReq();
  }

  OpenRequest _list;
};
KORV_MEDIATOR(MassDetailMediator)

}  // namespace KorvGame
