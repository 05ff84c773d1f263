/*
 * Fills the page with one recommended task and, below it, seven groups of further tasks. OnInit
 * hides the template group, sets the fixed captions and then runs SetMainTask and SetOtherTasks,
 * which TaskMiscWnd calls again when tasks change. TaskProxy supplies the player's progress,
 * TaskTable the texts, targets and rewards. Groups are copied from the template once and then
 * refilled, and their rows are the children already in the grid. Clicks send a notification or ask
 * the server for the reward.
 */
#include "events/tasks/TaskBasicWnd.h"

#include "events/EventWindow.h"
#include "model/events/TaskDataCenter.h"
#include "protocol/Task.pb.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(TaskBasicWnd)

void TaskBasicWnd::OnInit() {
  HOTFIX(this);
  Trans()["Container/ScrollView/table/TaskTypeItem"].SetActiveSelf(false);
  Trans()["mainItem/title"].SetText(UIUtil::XLAT("task_recommend_title", true, true));
  ShowCaptions(Trans()["mainItem"], "rewardLbl");
  // The handler reads _jumpPos when it is clicked, so it is set only once and SetMainTask merely
  // changes the string.
  Trans()["mainItem/goBtn"].SetOnClick({this, [this] { Notify(NotifyPublic::TASK_GO, _jumpPos); }});
  SetMainTask();
  SetOtherTasks();
}

void TaskBasicWnd::SetMainTask() {
  HOTFIX(this);
  const TaskPtr task = TaskProxy::Instance()->GetTop();
  for (auto node : {"progressBar", "rewardLbl", "rewards", "goBtn"})
    Trans()["mainItem"][node].SetActiveSelf(bool(task));
  if (!task) {  // the main line has come to its end
    Trans()["mainItem/descLabel"].SetText(UIUtil::XLAT("task_recommend_none"));
    // The empty handler replaces the one of an earlier task, which would still open that task's
    // details.
    return Trans()["mainItem"].SetOnClick([] {});
  }
  const auto cfg = TableDataMgr::GetTable<TaskTable>()->GetData(task->cfg_id());
  if (!cfg) return;
  _jumpPos = cfg->jump();
  Trans()["mainItem/descLabel"].SetText(TaskUtil::GetTaskShortName(*cfg, true));
  Trans()["mainItem/progressBar"].SetProgressBarValue(Fraction(task->times(), task->max_times()));
  Trans()["mainItem/progressBar/progressLbl"].SetText(Format("{0}/{1}", task->times(), task->max_times()));
  Trans()["mainItem/pickupBtn"].SetActiveSelf(false);
  ShowRewards(Trans()["mainItem/rewards"], *cfg);
  Trans()["mainItem"].SetOnClick([id = cfg->id()] { Notify(NotifyPublic::SHOW_TASK_DETAIL_WND, id); });
}

void TaskBasicWnd::SetOtherTasks() {
  HOTFIX(this);
  // The index is the task type, so titles, groups_ and the enum must keep the same order. NONE
  // stands for the finished tasks, which come from a list of their own.
  constexpr const char* kTitles[] = {"task_finish_title",   "task_build_title",     "task_development_title",
                                     "task_military_title", "task_challenge_title", "task_growing_title",
                                     "task_other_title"};  // by Task::TaskType
  auto* tasks = TaskProxy::Instance();
  for (int type = 0; type < std::ssize(groups_); ++type)
    SetTaskType(groups_[type], kTitles[type],
                type == PB::Proto::Task::NONE ? tasks->GetFinished() : tasks->GetTypeTasks(type));
  // Comes after the loop, because filling a group changes its height and may hide it.
  Nodes::LayOut(Trans()["Container/ScrollView/table"]);
  if (auto* view = Trans()["Container/ScrollView"].scrollView()) view->RestrictWithinBounds(true);
}

void TaskBasicWnd::SetTaskType(UITransform& group, const char* titleKey, const TaskProxy::Tasks& tasks) {
  HOTFIX(this, group, titleKey, tasks);
  // Only the first call makes a copy. The reference leads into groups_, so later calls find the
  // group there and just refill it. The template itself stays hidden.
  if (!group) {
    SceneObject* asset = Trans()["Container/ScrollView/table/TaskTypeItem"].gameObject();
    if (!asset) return;
    group = UITransform(asset->Copy(asset->Parent()));
    ComUtil::AttachIdentity(asset->Parent(), group.gameObject());
    group.gameObject()->SetName(titleKey);
  }
  RefreshTaskTypeUi(group, titleKey, tasks);
}

void TaskBasicWnd::RefreshTaskTypeUi(const UITransform& group, const char* titleKey, const TaskProxy::Tasks& tasks) {
  HOTFIX(this, group, titleKey, tasks);
  group.SetActiveSelf(!tasks.empty());
  group["titleSpr"].SetText(UIUtil::XLAT(titleKey));
  const SceneObject* grid = group["grid"].gameObject();
  // The grid's children set the limit: with three rows and five tasks the first three are shown,
  // with two tasks the third row is hidden. A task without an entry in the table leaves its row
  // hidden too.
  for (int i = 0; grid && i < grid->ChildCount(); ++i) {
    const auto cfg = i < std::ssize(tasks) ? TableDataMgr::GetTable<TaskTable>()->GetData(tasks[i]->cfg_id()) : nullptr;
    grid->Child(i)->SetActive(bool(cfg));
    if (cfg) ShowTask(UITransform(grid->Child(i)), *tasks[i], *cfg);
  }
  if (auto* frame = group.GetComponent<Widget>()) {
    frame->SetHeight(2);  // or its own height would count
    frame->SetHeight(int(WidgetBounds(group.gameObject()).Size().y));
  }
}

// The row is named after its task, so that the guide can point at it.
void TaskBasicWnd::ShowTask(const UITransform& row, const PB::Proto::Task& task, const TaskPB& cfg) {
  HOTFIX(this, row, task, cfg);
  const int id = cfg.id();
  // The same sign as in SetOtherTasks: a task of type NONE is finished, so it offers its reward
  // instead of the way to it.
  const bool isDone = task.task_type() == PB::Proto::Task::NONE;
  row.gameObject()->SetName(std::to_string(id));
  row["taskname"].SetText(TaskUtil::GetTaskShortName(cfg, true));
  ShowCaptions(row, "awardsLbl");
  row["goBtn"].SetActiveSelf(!isDone);
  // The handlers below hold copies of the target and the id, not references to the task, which may
  // be gone by the time of a click.
  row["goBtn"].SetOnClick([jump = cfg.jump()] { Notify(NotifyPublic::TASK_GO, jump); });
  row["pickupBtn"].SetActiveSelf(isDone);
  row["pickupBtn"].SetOnClick([id] { TaskProxy::Instance()->SendRecvRewardReq(id); });
  row.SetOnClick([id] { Notify(NotifyPublic::SHOW_TASK_DETAIL_WND, id); });
  ShowRewards(row["rewards"], cfg);
}

// Serves the main block and the rows, whose buttons have the same names while the node of the
// reward caption differs.
void TaskBasicWnd::ShowCaptions(const UITransform& block, const char* rewardCaption) {
  HOTFIX(block, rewardCaption);
  block[rewardCaption].SetText(UIUtil::XLAT("Reward") + ":");
  block["pickupBtn"].SetText(UIUtil::XLAT("Receive", true, true));
  block["goBtn"].SetText(UIUtil::XLAT("Go", true, true));
}

// Three slots, and after them the mark that there is more.
void TaskBasicWnd::ShowRewards(const UITransform& slots, const TaskPB& cfg) {
  HOTFIX(slots, cfg);
  for (int i = 0; slots && i < slots.gameObject()->ChildCount(); ++i) {
    const UITransform slot(slots.gameObject()->Child(i));
    // With two rewards only the first two children show, and with three the fourth stays hidden.
    // With five the fourth appears as well, but the line below leaves it unfilled, since it is the
    // mark.
    slot.SetActiveSelf(i < cfg.reward_size());
    if (i >= std::min(3, cfg.reward_size())) continue;
    slot.SetSpriteName(ItemBase(cfg.reward(i).itemid(), ItemType::propItem).Icon());
    slot.SetText(DataUtil::NumberFormatShort(cfg.reward(i).count(), "N1"));
  }
}

}  // namespace KorvGame
