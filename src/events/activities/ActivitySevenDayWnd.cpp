// The road of the first seven days: each day opens three tabs of tasks, and their number decides the final reward.

#include <algorithm>

#include "config/ActivityTables.h"
#include "core/OpenRequest.h"
#include "engine/Tween.h"
#include "events/EventWindow.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/ActivitySevenDayDataMgr.h"
#include "net/NetSocketMgr.h"
#include "protocol/Activity.pb.h"
#include "ui/AdpaterTitle.h"
#include "ui/CheckBox.h"
#include "ui/Countdown.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

using PB::Proto::TaskStateInfo;

// ---- a task ----

class ActivitySevenDayItem : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["recvBtn"].SetOnClick({this, &ActivitySevenDayItem::OnRecvClick});
  }
  void UpdateTaskInfo(const ActivitySevenPB& row, const TaskStateInfo& info) {
    HOTFIX(this, row, info);
    taskId = info.task_id();
    Trans()["recvBtn"].SetText(UIUtil::XLAT("Receive", true, true));
    Trans()["recved"].SetText(UIUtil::XLAT("HasBeenReceived"));
    UpdateRecvTask(info);
    Trans()["targetDesc"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT(row.subkey()), FormatArgs(row.arg_key().begin(), row.arg_key().end())));
    // With 3 of 5 the colour covers the 3 alone; from 5 of 5 on, it covers the whole fraction.
    const int num = info.proportion().num(), max = info.proportion().max();
    const std::string count =
        LocalizationMgr::ConcatLanguageText(num < max ? "[CE5454FF]{0}[-]/{1}" : "[F9A745FF]{0}/{1}[-]", num, max);
    Trans()["curProgress"].SetText(LocalizationMgr::ConcatLanguageText("{0}{1}", UIUtil::XLAT("PowerProgress"), count));
    RewardBlocks::Fill(Trans()["grid"], RewardBlocks::Of(row.reward()));
  }
  void UpdateRecvTask(const TaskStateInfo& info) {
    HOTFIX(this, info);
    // Serves a fresh row as well as the answer to a claim, which is over at this point. A state
    // above 0 shows the received text, 0 the button, and -1 the button in grey.
    claim_.End();
    Trans()["recved"].SetActiveSelf(info.task_state() > 0);
    Trans()["recvBtn"].SetActiveSelf(info.task_state() <= 0);
    UIUtil::SetBtnGray(Trans()["recvBtn"], info.task_state() == -1);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // Otherwise the claim of the old task would still be open when the pool gives this row to
    // another task.
    claim_.End();
    UIUtil::ReleaseUIObj(Trans()["grid"].gameObject());
  }

  // Open to the window, which looks for the row of a claimed task by it.
  int taskId = 0;

 private:
  void OnRecvClick() {
    HOTFIX(this);
    // Begin refuses while a claim is open, so a second tap sends nothing. Its callback lights the
    // button again when the claim has to be repeated.
    if (!claim_.Begin({this, [this] { UIUtil::SetBtnGray(Trans()["recvBtn"], false); }})) return;
    ActivityCentricProxy::Instance()->SendRecvRoad7DayRewardReq(taskId);
    UIUtil::SetBtnGray(Trans()["recvBtn"], true);
  }

  OpenRequest claim_;
};
KORV_COMPONENT(ActivitySevenDayItem)

// ---- the final reward ----

// One tier.
class ActivitySevenFinalRewardPopupItem : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(const std::string& barText, const PB::Table::ItemList& items, bool grayItems) {
    HOTFIX(this, barText, items, grayItems);
    if (auto* bar = Trans()["btb"].GetComponent<BTBAdapter>()) bar->SetTitle(barText, true);
    for (BlockView* block : RewardBlocks::Fill(Trans()["grid"], RewardBlocks::Of(items))) block->SetGray(grayItems);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // The grey comes off before the blocks are released, or they would carry it into their next
    // use.
    for (BlockView* block : SwitchedOn<BlockView>(Object())) block->SetGray(false);
    UIUtil::ReleaseUIObj(Trans()["grid"].gameObject());
  }
};
KORV_COMPONENT(ActivitySevenFinalRewardPopupItem)

// The tiers, highest first. The request names none: the server chooses.
class ActivitySevenFinalRewardPopup : public EventPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["Bg/RecvBtn"].SetOnClick({this, &ActivitySevenFinalRewardPopup::OnRecvClick});
  }
  void Started() override {
    HOTFIX(this);
    Trans()["Bg/Title"].SetText(UIUtil::XLAT("Act7_Final_Reward_ttl", true, true));
    Trans()["Bg/DescLab"].SetText(UIUtil::XLAT("Act7_Final_Reward_desc"));
    Trans()["Bg/RecvBtn"].SetText(UIUtil::XLAT("Receive", true, true));
  }
  void InitView(int curScore, bool justRead) {
    HOTFIX(this, curScore, justRead);
    auto tiers = TableDataMgr::GetTable<ActivitySevenTable>()->GetAllData();
    // The table holds tasks and tiers together. Tiers have a day beyond Daycount and two
    // arguments, the bounds of the score; the test for two is what permits rests_arg(0) and
    // rests_arg(1) below. The list is a copy, so the table itself keeps its rows and their order.
    std::erase_if(tiers, [](const auto& row) {
      return row->day() <= ActivitySevenDayDataMgr::Daycount || row->rests_arg_size() != 2;
    });
    std::ranges::reverse(tiers);
    // The filling below sets it anew; without the reset a tier from an earlier opening could still
    // be claimed.
    _recvId = -1;
    ReleaseToPool();
    rows_.Fill(Trans()["Bg/grid/item"], Trans()["Bg/grid"], tiers, [&](auto& row, const auto& tier) {
      int low = 0, high = 0;
      // Both bounds belong to the tier: with tiers 0-20 and 21-40, a score of 40 picks the second
      // and greys the rewards of the first. With justRead no tier is picked and no reward is
      // greyed. An unreadable bound rules the tier out.
      const bool isHis = !justRead && StrUtil::ReadInt(tier->rests_arg(0), low) &&
                         StrUtil::ReadInt(tier->rests_arg(1), high) && curScore >= low && curScore <= high;
      if (isHis) _recvId = tier->id();
      row.InitView(Format("{0}-{1}", tier->rests_arg(0), tier->rests_arg(1)), tier->reward(), !justRead && !isHis);
    });
    // Grey without a tier to claim, and also while a draw request sent earlier is still under way.
    UIUtil::SetBtnGray(Trans()["Bg/RecvBtn"], _recvId == -1 || Net::IsOpen<PB::Proto::DrawSevenDayTotalAwardsReq>());
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // The rows free their blocks themselves, so they need their turn before rows_ lets go of them.
    // InitView comes through here as well.
    for (auto& row : rows_.Rows())
      if (row) row->ReleaseToPool();
    rows_.Release();
  }

 private:
  void OnRecvClick() {
    HOTFIX(this);
    if (_recvId == -1 || !claim_.Begin({this, [this] { UIUtil::SetBtnGray(Trans()["Bg/RecvBtn"], false); }})) return;
    ActivityCentricProxy::Instance()->SendRoad7DayFinalRewardReq();
    UIUtil::SetBtnGray(Trans()["Bg/RecvBtn"], true);
  }

  int _recvId = -1;  // the tier that can be claimed
  PoolRows<ActivitySevenFinalRewardPopupItem> rows_;
  OpenRequest claim_;
};
KORV_COMPONENT(ActivitySevenFinalRewardPopup)

// ---- the window ----

class ActivitySevenDayWnd : public EventWindow {
 public:
  static constexpr int Daycount = ActivitySevenDayDataMgr::Daycount, TypeCount = ActivitySevenDayDataMgr::TypeCount;

  void OnInit() override;
  void Started() override;
  void ReleaseToPool() override;
  void FitDefault();
  void UpdateNotice(const ActivitySevenDayDataMgr::Notices& flags);
  void UpdateProgress(int curFinishNum, int allTaskCount);
  void UpdateTaskDetail(const google::protobuf::RepeatedPtrField<TaskStateInfo>& list);
  void UpdateRecvTask(const TaskStateInfo& info);
  void SetFinalIconState(bool received);

 private:
  using Tabs = std::vector<UITransform>;

  std::unique_ptr<CheckBox> MakeTabs(const char* grid, int count, Tabs& tabs, void (ActivitySevenDayWnd::*choose)(int),
                                     CheckBox::OnActiveChange show);
  const ActivitySevenTable::Rows& TasksOf(int tab) const;
  void SwitchDay(int day);
  void SwitchType(int tab);
  void ShowTaskList();
  void ShowTypeNotices();
  void OnFinalRewardClick();

  int _displayDayIndex = 0, _displayTypeIndex = 0;
  // One flag per tab, at day * TypeCount + tab. Kept so that a change of day can show its marks
  // without asking the mediator.
  ActivitySevenDayDataMgr::Notices _allNotices{};
  Tabs _dayBtns, _typeBtns;
  std::unique_ptr<CheckBox> _dayCheckBox, _typeCheckBox;
  OpenRequest bRequesting;  // for the tasks of a tab
  PoolRows<ActivitySevenDayItem> rows_;
  // Whole days since the start, from 0. Daycount or more means that the seven days are over and
  // the final reward is due.
  int _openedDayIndex = Daycount;
  // What was asked for last; -1 lets the same day or tab be chosen again. The _display pair
  // remains a valid index throughout, so the marks and the table lookups use that.
  int _lastDayIndex = -1, _lastTypeIndex = -1;
  int _curFinishNum = 0;
  // The first runs to the end of the road, the second to the beginning of the next day.
  Countdown left_, today_;
};
KORV_COMPONENT(ActivitySevenDayWnd)

// It knows the road's times from the login on.
class ActivitySevenDayMediator : public WindowMediator<ActivitySevenDayMediator, ActivitySevenDayWnd> {
 public:
  ActivitySevenDayMediator() {
    using M = ActivitySevenDayMediator;
    On(ActivityNotifyPublic::OpenRoad7DayWnd, &M::OpenWnd);
    On(ActivityNotifyPublic::InitRoad7DayEndTime, &M::HandleEndTime);
    On(ActivityNotifyPublic::Road7DayNoticePush, &M::HandleNotices);
    On(ActivityNotifyPublic::Road7DayTaskDetailResp, &M::HandleTaskDetail);
    On(ActivityNotifyPublic::Road7DayRecvRewardResp, &M::HandleTaskClaimed);
    On(ActivityNotifyPublic::Road7DayFinalRewardResp, &M::HandleFinalReward);
  }

  // KORV_STORED gives a member ending in an underscore, written by the handlers, and a getter that
  // the window reads.
  KORV_STORED(int, CurFinishNum);
  KORV_STORED(bool, IsFinalGiftRecved);
  KORV_STORED(int, EndTime);
  KORV_STORED(int, StartTime);

 private:
  void OpenWnd() {
    HOTFIX(this);
    if (!OpenOnce(GameDefine::UIPathDefine::ActivitySevenDayPanel, UIMgr::Layer::UI)) return;
    View()->FitDefault();
    View()->UpdateNotice(ActivitySevenDayDataMgr::Instance()->AllNotices);
  }
  void HandleEndTime(const PB::Proto::SevenDayActivityTimeResp& resp) {
    HOTFIX(this, resp);
    EndTime_ = resp.end_time();
    // The server sends the end alone. With 86400 seconds to a day, an end at 1000000 gives a start
    // at 395200, and the days are counted from that moment, not from midnight.
    StartTime_ = EndTime_ - ActivitySevenDayWnd::Daycount * TimeDataMgr::DaySeconds;
    IsFinalGiftRecved_ = resp.receive_state();
  }
  void HandleNotices(const std::vector<PB::Proto::ThreeIntInfo>& tabs) {
    HOTFIX(this, tabs);
    for (auto& tab : tabs) ActivitySevenDayDataMgr::Instance()->UpdateNotice(tab);
    if (View()) View()->UpdateNotice(ActivitySevenDayDataMgr::Instance()->AllNotices);
  }
  void HandleTaskDetail(const PB::Proto::ActivitySevenDayResp& resp) {
    HOTFIX(this, resp);
    CurFinishNum_ = resp.accomplish_num();
    if (!View()) return;
    View()->UpdateProgress(CurFinishNum_, ActivitySevenDayDataMgr::Instance()->AllTaskCount);
    View()->UpdateTaskDetail(resp.task_state_lst());
  }
  void HandleTaskClaimed(const TaskStateInfo& info) {
    HOTFIX(this, info);
    if (View()) View()->UpdateRecvTask(info);
  }
  void HandleFinalReward() {
    HOTFIX(this);
    // Remembered for the next opening, where FitDefault reads it.
    IsFinalGiftRecved_ = true;
    if (View()) View()->SetFinalIconState(true);
  }
};
KORV_MEDIATOR(ActivitySevenDayMediator)

void ActivitySevenDayWnd::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  Trans()["Texture/finalRewardBtn"].SetOnClick({this, &ActivitySevenDayWnd::OnFinalRewardClick});
  _dayCheckBox =
      MakeTabs("dayScrollViewBg/scrollView/grid", Daycount, _dayBtns, &ActivitySevenDayWnd::SwitchDay,
               [](SceneObject* day, bool isChosen) { UITransform(day)["highLight"].SetActiveSelf(isChosen); });
  _typeCheckBox = MakeTabs("themeGrid", TypeCount, _typeBtns, &ActivitySevenDayWnd::SwitchType,
                           [](SceneObject* tab, bool isChosen) {
                             UIUtil::SetColor(tab, isChosen ? UIUtil::activeColor : UIUtil::deactiveColor);
                           });
  for (int day = 0; day < Daycount; ++day)
    _dayBtns[day].SetText(UIUtil::GetBoldBBCodeString(UIUtil::GetDayIndexString(day + 1)));
}

std::unique_ptr<CheckBox> ActivitySevenDayWnd::MakeTabs(const char* grid, int count, Tabs& tabs,
                                                        void (ActivitySevenDayWnd::*choose)(int),
                                                        CheckBox::OnActiveChange show) {
  HOTFIX(this, grid, count, tabs, choose, show);
  const SceneObject* parent = Trans()[grid].gameObject();
  std::vector<SceneObject*> nodes;
  for (int i = 0; i < count; ++i) {
    // The number of a tab is its place under the grid. A missing child still gets an entry, with a
    // null node, so the later tabs keep their numbers.
    nodes.push_back(parent ? parent->Child(i) : nullptr);
    tabs.emplace_back(nodes.back()).SetOnClick({this, [this, choose, i] { (this->*choose)(i); }});
  }
  auto group = std::make_unique<CheckBox>(nodes, std::move(show));
  group->DeatciveAll();
  return group;
}

void ActivitySevenDayWnd::Started() {
  HOTFIX(this);
  const auto* road = ActivitySevenDayMediator::Instance();
  SetTitleName("Top/NameLabel", "ActivitySeven");
  Trans()["Texture/activeNameLab"].SetText(UIUtil::XLAT("Act7_pic_txt", true, true));
  Trans()["Texture/finaltipsLab"].SetText(UIUtil::XLAT("Act7_finalrewards_txt", true, true));
  Trans()["Texture/proStaticLabel"].SetText(UIUtil::XLAT("Activity_Seven_Progress", true, true));
  Trans()["Texture/activeTimeLab"].SetText(
      Format("{0}-{1}", DataUtil::GetTimeConvert1(road->StartTime()), DataUtil::GetTimeConvert1(road->EndTime())));
  if (auto* bar = Trans()["btb_title"].GetComponent<BTBAdapter>())
    bar->SetTitle(UIUtil::XLAT("ActivitySeven_desc"), false);
}

void ActivitySevenDayWnd::FitDefault() {
  HOTFIX(this);
  const auto* road = ActivitySevenDayMediator::Instance();
  // At 200000 seconds after the start, 200000 / 86400 gives 2: the third day is open, and today_
  // runs to 259200, where the fourth begins. Before the start the result is held at 0.
  _openedDayIndex = std::max(0, (TimeDataMgr::Instance()->ServerTime() - road->StartTime()) / TimeDataMgr::DaySeconds);
  // The countdown writes over the text set here while seconds are left; once the time is up, the
  // text stays.
  SetFinalIconState(road->IsFinalGiftRecved());
  left_.Start(road->EndTime(), {this, [this](int left) {
                                  if (left > 0)
                                    Trans()["Texture/remainTimeLab"].SetText(DataUtil::SecondsFormat(left, true));
                                }});
  // Its ticks have no use; at the end of the day it calls FitDefault again, which opens the next
  // day and starts the following countdown.
  today_.Start(road->StartTime() + (_openedDayIndex + 1) * TimeDataMgr::DaySeconds, Delegate<void(int)>(),
               {this, &ActivitySevenDayWnd::FitDefault});
  // Comes after _openedDayIndex is set, since SwitchDay turns away later days. When the road is
  // over, the first day is shown.
  SwitchDay(_openedDayIndex < Daycount ? _openedDayIndex : 0);
  for (int day = 0; day < Daycount; ++day) {
    const bool isLocked = _openedDayIndex < day;
    _dayBtns[day]["lock"].SetActiveSelf(isLocked);
    // Dark pictures mark a locked day, but the lock itself keeps its colour. With _openedDayIndex
    // 2, days 3 to 6 are locked.
    for (Sprite* picture : SwitchedOn<Sprite>(_dayBtns[day].gameObject()))
      if (picture->Object()->Name() != "lock") picture->SetColor(isLocked ? Color{0, 0, 0, 1} : Color{});
  }
}

const ActivitySevenTable::Rows& ActivitySevenDayWnd::TasksOf(int tab) const {
  HOTFIX(this, tab);
  // The table's lists have the same layout as the flags: day 2, tab 1 is list 2 * 3 + 1 = 7.
  return TableDataMgr::GetTable<ActivitySevenTable>()->GetDataListByArrayIndex(_displayDayIndex * TypeCount + tab);
}

void ActivitySevenDayWnd::SwitchDay(int day) {
  HOTFIX(this, day);
  // No switch during a request: UpdateTaskDetail shows whatever list arrives, so the tab on screen
  // must remain the one that was asked for.
  if (bRequesting.IsOpen() || day == _lastDayIndex) return;
  if (day > _openedDayIndex)
    return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("Act7_unlock_tipc"), day + 1));
  _lastDayIndex = _displayDayIndex = day;
  for (int tab = 0; tab < TypeCount; ++tab)
    if (const auto& tasks = TasksOf(tab); !tasks.empty())
      _typeBtns[tab].SetText(UIUtil::XLAT(tasks[0]->typetxt_key(), true, true));
  ShowTypeNotices();
  _dayCheckBox->Active(_dayBtns[day].gameObject());
  // Otherwise SwitchType would turn tab 0 away if it was also the one chosen on the previous day.
  _lastTypeIndex = -1;
  SwitchType(0);
}

void ActivitySevenDayWnd::SwitchType(int tab) {
  HOTFIX(this, tab);
  if (bRequesting.IsOpen() || tab == _lastTypeIndex) return;
  _lastTypeIndex = _displayTypeIndex = tab;
  SceneObject *chosen = _typeBtns[tab].gameObject(), *arrow = Trans()["arrow"].gameObject();
  _typeCheckBox->Active(chosen);
  if (chosen && arrow)
    arrow->SetLocalPosition({chosen->LocalPosition().x, arrow->LocalPosition().y, arrow->LocalPosition().z});
  ShowTaskList();
}

// After a refusal the same tab may be tapped again.
void ActivitySevenDayWnd::ShowTaskList() {
  HOTFIX(this);
  ReleaseToPool();
  std::vector<int> ids;
  for (auto& task : TasksOf(_displayTypeIndex)) ids.push_back(task->id());
  // An empty tab sends nothing and leaves the list empty.
  if (ids.empty()) return;
  // SwitchType has already ruled out an open request, so the result of Begin isn't tested.
  bRequesting.Begin({this, [this] { _lastDayIndex = _lastTypeIndex = -1; }});
  ActivityCentricProxy::Instance()->SendRoad7DayTaskDetailReq(ids);
}

void ActivitySevenDayWnd::UpdateNotice(const ActivitySevenDayDataMgr::Notices& flags) {
  HOTFIX(this, flags);
  _allNotices = flags;
  // A day is marked as soon as one of its tabs is: day 2 looks at flags 6, 7 and 8.
  for (int day = 0; day < Daycount; ++day)
    _dayBtns[day]["noticeSpr"].SetActiveSelf(
        std::count(&flags[day * TypeCount], &flags[day * TypeCount] + TypeCount, true));
  ShowTypeNotices();
}

void ActivitySevenDayWnd::ShowTypeNotices() {
  HOTFIX(this);
  for (int tab = 0; tab < TypeCount; ++tab)
    _typeBtns[tab]["noticeSpr"].SetActiveSelf(_allNotices[_displayDayIndex * TypeCount + tab]);
}

void ActivitySevenDayWnd::UpdateProgress(int curFinishNum, int allTaskCount) {
  HOTFIX(this, curFinishNum, allTaskCount);
  // The popup later takes this as the score.
  _curFinishNum = curFinishNum;
  Trans()["Texture/progressLab"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", curFinishNum, allTaskCount));
  Trans()["Texture/progress"].SetProgressBarValue(Fraction(curFinishNum, allTaskCount));
}

void ActivitySevenDayWnd::UpdateTaskDetail(const google::protobuf::RepeatedPtrField<TaskStateInfo>& list) {
  HOTFIX(this, list);
  // Tasks unknown to the table are left out. The pointers lead into list, so this vector must not
  // outlive the call.
  std::vector<std::pair<ActivitySevenTable::Row, const TaskStateInfo*>> tasks;
  for (auto& info : list)
    if (auto row = TableDataMgr::GetTable<ActivitySevenTable>()->GetData(info.task_id()))
      tasks.emplace_back(row, &info);
  ReleaseToPool();
  rows_.Fill(EventUI::Template("Prefabs/UI/Panel/Activity/SevenDay/activitySevenDayItem"),
             Trans()["scrollViewBg/scrollView/grid"], tasks,
             [](ActivitySevenDayItem& row, const auto& task) { row.UpdateTaskInfo(*task.first, *task.second); });
  Nodes::ScrollToStart(Trans()["scrollViewBg/scrollView"]);
}

void ActivitySevenDayWnd::UpdateRecvTask(const TaskStateInfo& info) {
  HOTFIX(this, info);
  // If the player has moved to another tab in the meantime, no row matches and nothing changes;
  // the new list brings its own states with it.
  for (auto& row : rows_.Rows())
    if (row && row->taskId == info.task_id()) row->UpdateRecvTask(info);
}

void ActivitySevenDayWnd::SetFinalIconState(bool received) {
  HOTFIX(this, received);
  const UITransform& chest = Trans()["Texture/finalRewardBtn"];
  chest.SetSpriteName(received ? "7D_liwu02" : "7D_liwu01");
  Trans()["Texture/remainTimeLab"].SetText(UIUtil::XLAT(received ? "HasBeenReceived" : "Receive", false, true));
  if (auto* wiggle = chest.GetComponent<Tween>(); received && wiggle) wiggle->SetEnabled(false);
}

void ActivitySevenDayWnd::OnFinalRewardClick() {
  HOTFIX(this);
  // Index 6 is the seventh day, when the tiers can just be looked at; from 7 on, an unclaimed
  // reward can be drawn.
  const bool finalFlag = !ActivitySevenDayMediator::Instance()->IsFinalGiftRecved() && _openedDayIndex >= Daycount;
  auto* popup = UIMgr::Instance()->PushUI<ActivitySevenFinalRewardPopup>(
      GameDefine::UIPathDefine::ActivitySevenFinalRewardPopup, UIMgr::Layer::UI);
  if (popup) popup->InitView(_curFinishNum, !finalFlag);
}

void ActivitySevenDayWnd::ReleaseToPool() {
  HOTFIX(this);
  // Called from ShowTaskList and UpdateTaskDetail too, so it may clear the rows and nothing else:
  // stopping the countdowns here would end them at the first change of tab.
  for (auto& row : rows_.Rows())
    if (row) row->ReleaseToPool();
  rows_.Release();
}

}  // namespace KorvGame
