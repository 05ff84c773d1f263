// The activity centre: what runs, what is announced and what is always there. Its controller also keeps the catalogue
// up to date, whether the window is open or not.

#include <algorithm>

#include "config/ActivityTables.h"
#include "config/AllianceTables.h"
#include "config/CityTables.h"
#include "core/LoadTicket.h"
#include "events/EventWindow.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/city/CityNotifyPublic.h"
#include "model/events/ActivityCenterDataMgr.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/military/PVENotifyPublic.h"
#include "protocol/Campaign.pb.h"
#include "state/UserDataMgr.h"
#include "ui/Countdown.h"
#include "util/GameExtensions.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {
namespace {

bool IsSpending(int id) {
  // Relies on the ids from GoldAccumu to SoldierTimeSpeed being one unbroken range of spending
  // activities: an id put between them becomes one as well.
  return (id >= ActivityType::GoldAccumu && id <= ActivityType::SoldierTimeSpeed) ||
         id == ActivityType::StaminaUseAccumu;
}

// The red mark that an entry has until it is tapped.
std::optional<int> RedMarkOf(int id) {
  // The spending activities share one mark, so reading it through one of them reads it for the
  // others too.
  if (id == ActivityType::GoldAct) return ActivityGiftRedType::GOLD_ACTIVITY;
  if (id == ActivityType::ActPveRank) return ActivityGiftRedType::PVE_ACTIVITY;
  if (id == ActivityType::LuckyDrawActivity) return ActivityGiftRedType::LUCKY_DRAW_ACTIVITY;
  return IsSpending(id) ? std::optional<int>(ActivityGiftRedType::RES_CONSUME_ACTIVITY) : std::nullopt;
}

bool IsUnderWay(ActivityItemStatus state) {
  using enum ActivityItemStatus;
  return state == Ing || state == ResTower_Allot || state == ResTower_Fight;
}

bool CountsDown(const AcitivityItemData& entry) {
  using enum ActivityItemStatus;
  // The tower contest counts in whatever state it is, since its steps have end times of their own.
  return entry.Status == Ing || entry.Status == Wait || entry.ActivityId == ActivityType::ActResTower;
}

bool TakesTaps(const AcitivityItemData& entry) {
  using enum ActivityItemStatus;
  // An entry with a reward to fetch takes taps in any state, and so do the magic and the tower
  // activity.
  return entry.Status == Ing || entry.Status == Forever || entry.Status == EndDelay || entry.CanFetched ||
         entry.ActivityId == ActivityType::ActMagic || entry.ActivityId == ActivityType::ActResTower;
}

// Running, waiting, the others; none for what isn't listed.
std::optional<int> GroupOf(const AcitivityItemData& entry) {
  using enum ActivityItemStatus;
  // The order of the tests matters: a running entry with EndTime 0 belongs to group 0, though the
  // last test would put it in group 2. A removed tower contest passes this line, but unless its
  // EndTime is 0 it ends up unlisted as well.
  if (entry.Status == Removed && entry.ActivityId != ActivityType::ActResTower) return std::nullopt;
  if (IsUnderWay(entry.Status)) return 0;
  if (entry.Status == Wait || entry.Status == ResTower_WaitShow) return 1;
  if (entry.EndTime == 0 || entry.Status == EndDelay || entry.Status == Forever || entry.Status == Wait_Hide) return 2;
  return std::nullopt;
}

}  // namespace

// One activity. It follows its entry of the catalogue for as long as it is bound to it.
class ActivityCenterItem : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitItem(const AcitivityItemList::Item& data);
  void InitItemByResTower(const AcitivityItemList::Item& data);
  void Dispose();
  void ReleaseToPool() override {
    HOTFIX(this);
    Dispose();
  }

 private:
  void OnDataChanged(const AcitivityItemData& data);
  void OnTimer(int secondsLeft);
  void OnOver();
  std::string getStatusPrefix() const;
  std::string StatusKey() const;
  void OnActivityCenterItemClick();
  void OpenCampaign();
  void OpenMagicMine();

  int activityId = 0;
  ActivityItemStatus curState{};
  AcitivityItemList::Item _data;
  int remainTime = 0;
  // Once set it lasts through later changes, until OnOver or a new InitItem clears it.
  bool isCounting_ = false;
  Countdown left_;
};
KORV_COMPONENT(ActivityCenterItem)

void ActivityCenterItem::InitItem(const AcitivityItemList::Item& data) {
  HOTFIX(this, data);
  _data = data;
  activityId = data->ActivityId;
  // Rows are reused, and OnDataChanged can switch the countdown and the tap on but not off. What
  // an earlier entry left is therefore cleared first, and activityId is set before the call
  // because the red mark depends on it.
  isCounting_ = false;
  Trans()["SpriteActivity/LabelActivityName"].SetText(UIUtil::XLAT(data->ActivityName));
  Trans()["descLab"].SetText(UIUtil::XLAT(data->ActivityDesc));
  Trans()["ActIconBg/ActIcon"].SetSpriteName(data->BgTexPath);
  Trans()["SpriteRemainTime"].SetActiveSelf(false);
  Trans().Root().SetOnClick({});
  OnDataChanged(*data);
  // The assignment replaces an earlier listener, so an entry reports to one row at a time. Dispose
  // takes it away again.
  data->OnActivityItemDataChanged = {this, &ActivityCenterItem::OnDataChanged};
}

void ActivityCenterItem::InitItemByResTower(const AcitivityItemList::Item& data) {
  HOTFIX(this, data);
  // A hidden contest returns before InitItem, so its row has no listener and no countdown.
  if (data->Status == ActivityItemStatus::Wait_Hide || data->Status == ActivityItemStatus::none)
    return Object()->SetActive(false);
  InitItem(data);
}

void ActivityCenterItem::Dispose() {
  HOTFIX(this);
  activityId = 0;
  // The countdown and the listener both call back into this row, so they go before _data does. The
  // test for null lets Dispose run on an unbound row or a second time.
  left_.Stop();
  if (_data) _data->OnActivityItemDataChanged = {};
  _data = nullptr;
}

// One that was over can begin anew.
void ActivityCenterItem::OnDataChanged(const AcitivityItemData& data) {
  HOTFIX(this, data);
  const auto* store = ActivityDataMgr::Instance();
  const auto mark = RedMarkOf(activityId);
  const bool isUnread = activityId == ActivityType::ShareActivity ? store->ShareActivityInfo().unread_red()
                                                                  : mark && store->GetTypeIsReadRed(*mark);
  Trans()["SpriteHasFetched"].SetActiveSelf(data.CanFetched || isUnread);
  curState = data.Status;
  // Past end times give 0: an end at 100 with the server at 130 would otherwise be -30. This and
  // curState must be set before getStatusPrefix reads them below.
  remainTime = std::max(0, data.EndTime - TimeDataMgr::Instance()->ServerTime());
  // The flag is added to and not replaced: an entry that goes from Ing to EndDelay before its time
  // is up keeps counting, now with the text for EndDelay.
  isCounting_ |= CountsDown(data);
  if (TakesTaps(data)) Trans().Root().SetOnClick({this, &ActivityCenterItem::OnActivityCenterItemClick});
  Trans()["SpriteRemainTime/LabelRemainTime"].SetText(isCounting_ ? getStatusPrefix()
                                                                  : UIUtil::XLAT("GoldActivity_Txt02", true));
  if (!isCounting_) return;
  Trans()["SpriteRemainTime"].SetActiveSelf(true);
  left_.Start(data.EndTime, {this, &ActivityCenterItem::OnTimer}, {this, &ActivityCenterItem::OnOver});
}

void ActivityCenterItem::OnTimer(int secondsLeft) {
  HOTFIX(this, secondsLeft);
  remainTime = secondsLeft;
  if (remainTime > 0) Trans()["SpriteRemainTime/LabelRemainTime"].SetText(getStatusPrefix());
}

// The campaign's contest and that for the towers go round: they wait for their next state.
void ActivityCenterItem::OnOver() {
  HOTFIX(this);
  // isCounting_ stays set for these two, so the next change of their entry goes on with a new
  // countdown.
  if (activityId == ActivityType::ActPveRank || activityId == ActivityType::ActResTower) return;
  isCounting_ = false;
  Trans()["SpriteRemainTime/LabelRemainTime"].SetText(UIUtil::XLAT("GoldActivity_Txt02", true));
  if (!_data->CanFetched) Trans().Root().SetOnClick({});  // a reward still waits behind it
}

std::string ActivityCenterItem::StatusKey() const {
  HOTFIX(this);
  // Needs a bound entry with its cfg even for the tower states, which take their key from the
  // proxy.
  const ActivityDataPB& cfg = *_data->cfg;
  switch (curState) {
    case ActivityItemStatus::Ing:
      return cfg.inprogress();
    case ActivityItemStatus::Wait:
      return cfg.advancenoticekey().empty() ? "" : cfg.advancenoticekey(0);
    case ActivityItemStatus::EndDelay:
      return cfg.finishedshowkey();
    case ActivityItemStatus::ResTower_WaitShow:
      return ResTowerProxy::Instance()->WaitStepKey;
    case ActivityItemStatus::ResTower_Allot:
      return ResTowerProxy::Instance()->AllotStepKey;
    case ActivityItemStatus::ResTower_Fight:
      return ResTowerProxy::Instance()->FightStepKey;
    default:
      return "";
  }
}

std::string ActivityCenterItem::getStatusPrefix() const {
  HOTFIX(this);
  const std::string key = StatusKey();
  if (key.empty()) return "";
  const std::string text = UIUtil::XLAT(key);
  const std::string time = DataUtil::SecondsFormat(remainTime, true);
  // Tower texts get the time appended after a colon; in the others FormatSafe puts it where the
  // text has its placeholder.
  const std::string line =
      activityId == ActivityType::ActResTower ? text + ": " + time : StrUtil::FormatSafe(text, time);
  return ToColor(Format("[b]{0}[/b]", line), IsUnderWay(curState) ? "1CF805FF" : "FFB413FF");
}

void ActivityCenterItem::OnActivityCenterItemClick() {
  HOTFIX(this);
  const int id = activityId;
  if (!_data) return;
  const auto mark = RedMarkOf(id);
  // Reading is reported and the mark is dropped at once, without waiting for an answer, but a
  // reward that can be fetched keeps it on. ShareActivity has no type of mark, so nothing is sent
  // for it.
  if (mark) ActivityCentricProxy::Instance()->SendActivityGiftRedRemindReadReq(*mark, true);
  if (mark || id == ActivityType::ShareActivity) Trans()["SpriteHasFetched"].SetActiveSelf(_data->CanFetched);

  if (id == ActivityType::ActPveRank) {
    OpenCampaign();
  } else if (id == ActivityType::ActMagic) {
    OpenMagicMine();
  } else if (IsSpending(id)) {
    // Set before the request goes out, so that they are in place when its answer arrives.
    ActivityCenterDataMgr::Instance()->m_CurAccActId = id;
    ActivityCenterDataMgr::Instance()->IsAccActAwaited = true;
    ActivityCentricProxy::Instance()->SendCumulativeResourceReq();
  } else if (id >= ActivityType::LoopExchangeOne && id <= ActivityType::LoopExchangeFive) {
    Notify(ActivityNotifyPublic::ShowExchangeActivityWnd, id);
  } else if (const std::string* opener = ActivityMsgMap::MsgDic.Find(id)) {
    // Whatever has no branch of its own opens through the name listed in MsgDic; an id missing
    // there does nothing.
    AppFacade::Instance()->SendByName(*opener);
  }
}

void ActivityCenterItem::OpenCampaign() {
  HOTFIX(this);
  constexpr int kCampaignGate = 4;  // BuildPB
  const auto gate = TableDataMgr::GetTable<BuildTable>()->GetData(kCampaignGate);
  // Without the table row the level is 0 and the gate stands open. If the row says 6, a castle of
  // level 5 gets the toast and one of level 6 goes on.
  const int level = gate ? gate->initbuildunlock() : 0;
  if (UserDataMgr::Instance()->CastleLv() < level)
    return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("PVE_unlock_p1_tips"), level));
  Notify(NotifyPublic::GoToPVEStage);
}

void ActivityCenterItem::OpenMagicMine() {
  HOTFIX(this);
  if (UserDataMgr::Instance()->UnionID() != 0) return ActivityCentricProxy::Instance()->SendMagicminActivityReq();
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("ActivityMagic_NotAlliance"), UIUtil::XLAT("Prompt"), MB::CONFIRM);
}

// ---- the window ----

class ActivityCenterWindow : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["TextureTop/SpriteTop/LabelTitle1"].SetText(UIUtil::XLAT("ActivityCenter_banner_txt"));
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "EventCenter");
  }
  // The catalogue is in the order of priorities already.
  void InitActivityCenterItems(const AcitivityItemList& lst) {
    HOTFIX(this, lst);
    // Calls off the loads and unbinds the rows of an earlier call, or the list would hold both.
    ReleaseToPool();
    // One pass for each group keeps the catalogue's order within it: Wait, Ing, Forever, Ing are
    // asked for as second, fourth, first, third. An entry without a group equals none of the three
    // numbers and isn't loaded. The rows are added as the loads finish, and the callback keeps its
    // own copy of the entry.
    for (int group = 0; group < 3; ++group)
      for (const auto& [id, entry] : lst.ItemDic())
        if (GroupOf(*entry) == group)
          ResourceMgr::Instance()->LoadAsync(GameDefine::UIPathDefine::ActivityCenterItem,
                                             {loads_.Current(), [this, entry](AssetResource& asset) {
                                                OnActivityCenterItemLoadCompleted(asset, entry);
                                              }});
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // Cancelled first, so that a load that finishes late adds no row to the emptied list.
    loads_.Cancel();
    // Unbinding matters here: the entries outlive the window and would go on calling rows that it
    // no longer owns.
    for (auto& row : rows_.Rows())
      if (row) row->Dispose();
    rows_.Release();
  }

 private:
  void OnActivityCenterItemLoadCompleted(AssetResource& asset, const AcitivityItemList::Item& data) {
    HOTFIX(this, asset, data);
    const UITransform& grid = Trans()["Container/scrollView/ActivityGrid"];
    ActivityCenterItem* row = rows_.Add(UITransform(asset.resObj.As<SceneObject>()), grid);
    if (!row) return Debuger::LogError("Entity ResLoad Error {0}", asset.path);
    row->Object()->SetName(Format("Activity{0}", data->ActivityId));
    if (data->ActivityId == ActivityType::ActResTower)
      row->InitItemByResTower(data);
    else
      row->InitItem(data);
    Nodes::ShowFromStart(grid, Trans()["Container/scrollView"]);
  }

  PoolRows<ActivityCenterItem> rows_;
  LoadTicket loads_;
};
KORV_COMPONENT(ActivityCenterWindow)

class ActivityCenterMediator : public WindowMediator<ActivityCenterMediator, ActivityCenterWindow> {
 public:
  ActivityCenterMediator() {
    using M = ActivityCenterMediator;
    On(ActivityNotifyPublic::ShowActivityCenterWindow, &M::OpenWnd);
    On(ActivityNotifyPublic::UpdateAcivityCenterState, &M::HandleUpdateAcivityCenterState);
    On(CityNotifyPublic::EventCenter, &M::OpenWnd);
    On(ResTowerNotifyPublic::ResTower_ActivityStepChange, &M::OnResTowerStepChange);
    On(PVENotifyPublic::LeaderboardPush, &M::HandleLeaderboardPush);
  }

 private:
  static AcitivityItemList::Item Entry(int id) {
    // Null when there is no catalogue; the callers also expect null for an id that it lacks.
    HOTFIX(id);
    const auto catalogue = ActivityCenterDataMgr::Instance()->AcitivityItems();
    return catalogue ? (*catalogue)[id] : nullptr;
  }
  void OpenWnd() {
    HOTFIX(this);
    if (!OpenOnce(GameDefine::UIPathDefine::ActivityCenterPanel, UIMgr::Layer::UI)) return;
    if (const auto catalogue = ActivityCenterDataMgr::Instance()->AcitivityItems())
      View()->InitActivityCenterItems(*catalogue);
  }
  void HandleUpdateAcivityCenterState(const PB::Proto::ActivityListPush& push) {
    HOTFIX(this, push);
    const auto catalogue = ActivityCenterDataMgr::Instance()->AcitivityItems();
    if (!catalogue) return;
    for (auto& info : push.activity_status_info_lst()) {
      // A removed entry leaves the catalogue; the others are changed in place and so reach an open
      // row through its listener. An id that the catalogue lacks is ignored.
      if (ActivityItemStatus(info.status()) == ActivityItemStatus::Removed)
        catalogue->RemoveByKey(info.activity_id());
      else if (const auto entry = Entry(info.activity_id()))
        entry->UpdateItemData(info);
    }
    SendNotification(ActivityNotifyPublic::UpdateActivityCenterTips);
  }
  // While the next contest is far off, its entry stays hidden.
  void OnResTowerStepChange(ResTowerActiveStep step) {
    HOTFIX(this, step);
    const auto contest = TableDataMgr::GetTable<ActivityResTowerTable>()->GetOnlyCfg();
    const auto entry = contest ? Entry(contest->id()) : nullptr;
    if (!entry) return;
    const auto* towers = ResTowerProxy::Instance();
    // FirstPreShowDay is in days, PreShowStepLen already in seconds. With 2 days the preview is
    // 172800, so an entry whose step ends at 1000000 stays hidden until 827200.
    const int preview = towers->IsFirstAct ? towers->FirstPreShowDay * TimeDataMgr::DaySeconds : towers->PreShowStepLen;
    const bool isFarOff =
        step == ResTowerActiveStep::WaitShow && TimeDataMgr::Instance()->ServerTime() < towers->StepEndTime - preview;
    // The cast needs the steps to have the same numbers as their counterparts in
    // ActivityItemStatus.
    entry->Update(isFarOff ? ActivityItemStatus::Wait_Hide : ActivityItemStatus(step), towers->StepEndTime, false);
  }
  void HandleLeaderboardPush(const PB::Proto::PVELeaderboardPush& obj) {
    HOTFIX(this, obj);
    if (const auto entry = Entry(ActivityType::ActPveRank))
      entry->Update(obj.activity_state() != 0 ? ActivityItemStatus::Ing : ActivityItemStatus::Wait, obj.time_stamp(),
                    false);
  }
};
KORV_MEDIATOR(ActivityCenterMediator)

}  // namespace KorvGame
