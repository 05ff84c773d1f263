// The tasks as one plain list, from TaskDataCenter. No button opens it: players get TaskMiscWnd.

#include "config/ItemTables.h"
#include "config/TaskTables.h"
#include "core/PlayerStore.h"
#include "core/Subscriptions.h"
#include "events/EventWindow.h"
#include "model/events/TaskDataCenter.h"
#include "protocol/Task.pb.h"
#include "ui/LoopTool.h"
#include "util/Whole.h"

namespace KorvGame {

// Fills the strip of a task's first three rewards.
class TaskHelper : public PlayerStore<TaskHelper> {
 public:
  using Items = google::protobuf::RepeatedPtrField<PB::Table::ItemField>;
  // The number of slots and the size of kSlots. A larger number without a further name there would
  // leave a null entry in the array.
  static constexpr int cAllowResAmt = 3;

  void CtrlRewardView(const UITransform& container, const Items& rewards) {
    HOTFIX(this, container, rewards);
    RefreshDotView(container, rewards);
    RefreshResView(container, rewards);
  }
  void RefreshDotView(const UITransform& container, const Items& rewards) {
    HOTFIX(this, container, rewards);
    // Three rewards fit into the slots and hide this label; from the fourth on it shows.
    container["lbl"].SetActiveSelf(rewards.size() > cAllowResAmt);
  }
  void RefreshResView(const UITransform& container, const Items& rewards) {
    HOTFIX(this, container, rewards);
    constexpr const char* kSlots[cAllowResAmt] = {"containerFirst", "containerSecond", "containerThird"};
    for (int i = 0; i < cAllowResAmt; ++i) {
      const UITransform slot = container[kSlots[i]];
      slot.SetActiveSelf(i < rewards.size());
      // Goes on instead of stopping, so that every slot without a reward is switched off. A reused
      // row with one reward would otherwise keep the second and third of its former task.
      if (i >= rewards.size()) continue;
      const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(rewards[i].itemid());
      if (!item) return Debuger::LogError("TaskHelper RefreshResView() No Find PB Data! {0}", rewards[i].itemid());
      slot["iconSpr"].SetSpriteName(item->icon());
      slot["amtLbl"].SetText(DataUtil::NumberFormatShort(rewards[i].count(), "N1"));
    }
  }
};

namespace {

// The block of the main line and the rows have the same nodes.
void ShowListCaptions(const UITransform& block) {
  block["rewardLbl"].SetText(UIUtil::XLAT("Reward") + ":");
  block["goBtn/viewLbl"].SetText(UIUtil::XLAT("Skip", true));
  block["recvRewardBtn/recvRewardLbl"].SetText(UIUtil::XLAT("Receive", true));
}

// Serves the main block and the rows of the list alike. Progress is capped at the goal, so 12 of
// 10 reads 10/10.
void ShowListTask(const UITransform& block, const TaskItemData& data) {
  const int goal = data.task->max_times(), shown = std::min(data.task->times(), goal);
  block["taskDescLbl"].SetText(TaskUtil::GetTaskShortName(*data.taskPB, true));
  block["progressBar/progressLbl"].SetText(
      UIUtil::GetBoldBBCodeString(LocalizationMgr::ConcatLanguageText("{0}/{1}", shown, goal)));
  block["progressBar"].SetProgressBarValue(Fraction(shown, goal));
  if (goal < 1) return Debuger::LogError("Task {0} has no goal", data.task->cfg_id());
  TaskHelper::Instance()->CtrlRewardView(block["containerReward"], data.taskPB->reward());
}

}  // namespace

// A task beside the main line.
class TaskItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    // Both handlers look at taskItemData when clicked, because a row is given other tasks through
    // InitView. While it has none, a click does nothing.
    Trans()["goBtn"].SetOnClick({this, [this] {
                                   if (taskItemData) Notify(NotifyPublic::TASK_GO, taskItemData->taskPB->jump());
                                 }});
    Trans().Root().SetOnClick({this, [this] {
                                 if (taskItemData)
                                   Notify(NotifyPublic::SHOW_TASK_DETAIL_WND, taskItemData->task->cfg_id());
                               }});
  }
  void Enabled() override {
    HOTFIX(this);
    // Pairs with the Clear in Disabled: a row that is switched off hears no updates, and one that
    // is switched on again isn't subscribed twice.
    news_.Add(NotifyPublic::UPDATE_TASK_ITEM, {this, &TaskItem::OnTaskUpdate});
  }
  void Disabled() override {
    HOTFIX(this);
    news_.Clear();
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    // The list counts its rows from 1 and the store from 0, so row 1 fetches item 0.
    taskItemData = TaskDataCenter::Instance()->GetItemDataByIndex(index - 1);
    UpdateItemView();
  }
  void UpdateItemView() {
    HOTFIX(this);
    if (!taskItemData) return;  // the store has said why
    ShowListCaptions(Trans().Root());
    ShowListTask(Trans().Root(), *taskItemData);
  }

 private:
  void OnTaskUpdate(int id) {
    HOTFIX(this, id);
    // Each enabled row hears of every update, so all but the row of that task drop out here.
    if (!taskItemData || taskItemData->task->cfg_id() != id) return;
    // Fetched again by id rather than by index, so the row keeps its task even if the order has
    // changed. If the store no longer has it, the old texts stay and clicks do nothing.
    taskItemData = TaskDataCenter::Instance()->GetItemDataByCfgID(id);
    UpdateItemView();
  }

  TaskDataCenter::Item taskItemData;
  Subscriptions news_;
};
KORV_COMPONENT(TaskItem)

class TaskMainWnd : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["middleBtn/goBtn"].SetOnClick([] {
      // Asks for the main task at the click, so the button follows the store without being set
      // again.
      if (auto main = TaskDataCenter::Instance()->GetTopData()) Notify(NotifyPublic::TASK_GO, main->taskPB->jump());
    });
    loopTool = Trans()["scrollview/LoopTool"].loopTool();
    if (!loopTool) return;
    SetTitleName("Top/NameLabel", "Task");
    ShowListCaptions(Trans()["middleBtn"]);
    Trans()["middleBtn/ribbonMainSpr/ribbonLbl"].SetText(UIUtil::XLAT("MainTask", true));
    Trans()["middleBtn/ribbonBranchSpr/ribbonLbl"].SetText(UIUtil::XLAT("BranchTask", true));
  }
  // It has no controller to fill it.
  void Started() override {
    HOTFIX(this);
    // Checked here because having no main task is no error at the start, whereas
    // UpdateMainlineView would log one.
    if (TaskDataCenter::Instance()->GetTopData()) UpdateMainlineView();
    UpdateItemView();
  }
  void InitView() { HOTFIX(this); }
  void UpdateMainlineView() {
    HOTFIX(this);
    const auto main = TaskDataCenter::Instance()->GetTopData();
    if (!main) return Debuger::LogError("There is no task of the main line");
    ShowListTask(Trans()["middleBtn"], *main);
  }
  void UpdateItemView() {
    HOTFIX(this);
    // The list gets only the number of tasks; each row fetches its own in TaskItem::InitView. The
    // reference is empty if OnInit found no list.
    if (loopTool) loopTool->Init(TaskDataCenter::Instance()->GetDataCount());
  }

 private:
  Ref<LoopTool> loopTool;
};
KORV_COMPONENT(TaskMainWnd)

}  // namespace KorvGame
