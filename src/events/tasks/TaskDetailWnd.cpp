// One task in full, with all its rewards.

#include "config/ItemTables.h"
#include "config/TaskTables.h"
#include "events/EventWindow.h"
#include "model/events/TaskDataCenter.h"
#include "protocol/Task.pb.h"
#include "ui/AudioManager.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Shows a task in one of two ways: InitView with progress, InitFinishView for a finished one
// without. Both record task_id, which the button broadcasts and which the mediator compares with
// the server's answer.
class TaskDetailWnd : public EventPopup {
 public:
  static constexpr Notice<int> msg_recv_reward{"msg_recv_reward"};  // the task
  int task_id = 0;

  void OnInit() override {
    HOTFIX(this);
    // Reads task_id at the click, so one handler serves whichever task the window shows by then.
    Trans()["bgSpr/btn"].SetOnClick({this, [this] { Broadcast(msg_recv_reward, task_id); }});
    Trans()["bgSpr/containerTop/rewardLbl"].SetText(UIUtil::XLAT("TaskReward", true));
    Trans()["bgSpr/btn/lbl"].SetText(UIUtil::XLAT("GetReward", true, true));
    Trans()["bgSpr/containerTop/titleLbl"].SetText(UIUtil::XLAT("TaskDetail", true));
  }
  void InitView(const TaskItemData& data) {
    HOTFIX(this, data);
    ShowNames(*data.taskPB);
    task_id = data.task->cfg_id();
    // The count is capped at the goal, so 12 of 10 shows as 10/10.
    const int goal = data.task->max_times(), shown = std::min(data.task->times(), goal);
    if (goal < 1) return Debuger::LogError("Task {0} has no goal", task_id);
    // InitFinishView may have hidden the bar in this same window, so it is switched on again.
    Trans()["bgSpr/containerTop/progressBar"].SetActiveSelf(true);
    Trans()["bgSpr/containerTop/progressBar"].SetProgressBarValue(Fraction(shown, goal));
    Trans()["bgSpr/containerTop/progressBar/progressLbl"].SetText(
        UIUtil::GetBoldBBCodeString(LocalizationMgr::ConcatLanguageText("{0}/{1}", shown, goal)));
    IntiRewards(*data.taskPB);
    // The button is grey at 9 of 10 and no longer at 10 of 10.
    BtnInit(shown < goal);
    Repositon();
  }
  // Needs the id alone, because a finished task is described from the table and has no progress to
  // show.
  void InitFinishView(int cfg_id) {
    HOTFIX(this, cfg_id);
    task_id = cfg_id;
    const auto cfg = TableDataMgr::GetTable<TaskTable>()->GetData(cfg_id);
    if (!cfg) return;  // the table has said so
    ShowNames(*cfg);
    Trans()["bgSpr/containerTop/progressBar"].SetActiveSelf(false);
    IntiRewards(*cfg);
    BtnInit(false);
    Repositon();
  }
  void BtnInit(bool is_gray) {
    HOTFIX(this, is_gray);
    UIUtil::SetBtnGray(Trans()["bgSpr/btn"], is_gray);
  }
  // Has to follow IntiRewards, so that the grid already holds the rows of this task when it is
  // laid out from its start.
  void Repositon() {
    HOTFIX(this);
    Nodes::ShowFromStart(Trans()["bgSpr/containerSV/scrollview/grid"], Trans()["bgSpr/containerSV/scrollview"]);
  }

 private:
  void ShowNames(const TaskPB& cfg) {
    HOTFIX(this, cfg);
    Trans()["bgSpr/containerTop/taskNoteLbl"].SetText(TaskUtil::GetTaskShortName(cfg, true));
    Trans()["bgSpr/containerTop/taskDescLbl"].SetText(TaskUtil::GetTaskShortName(cfg, false));
  }
  void IntiRewards(const TaskPB& cfg) {
    HOTFIX(this, cfg);
    SceneObject* asset = Trans()["bgSpr/containerSV/scrollview/grid/item"].gameObject();
    if (!asset) return;
    // Rows of the task shown before are removed. The first item stays, because the rows below are
    // copied from it.
    for (SceneObject* old : asset->Parent()->Children())
      if (old != asset) old->Destroy();
    for (auto& reward : cfg.reward()) {
      const UITransform row(asset->Copy(asset->Parent()));
      row.SetActiveSelf(true);
      const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(reward.itemid());
      if (!item) continue;
      row["iconBgSpr/iconSpr"].SetSpriteName(item->icon());
      row["descLbl"].SetText(UIUtil::XLAT(item->name()));
      row["amtLbl"].SetText(Format("x{0}", reward.count()));
    }
  }
};
KORV_COMPONENT(TaskDetailWnd)

// It also lets the rewards of every claimed task fly in, wherever it was claimed.
class TaskDetailMediator : public WindowMediator<TaskDetailMediator, TaskDetailWnd> {
 public:
  TaskDetailMediator() {
    On(NotifyPublic::SHOW_TASK_DETAIL_WND, &TaskDetailMediator::HandleShow);
    On(NotifyPublic::RECV_REWARD_SUCCESS, &TaskDetailMediator::HandleRewardReceived);
  }

 private:
  void HandleShow(int id) {
    HOTFIX(this, id);
    // The button's message is subscribed to only when this call has opened the window. Doing so at
    // every request would answer one click with several reward requests.
    if (OpenOnce(GameDefine::UIPathDefine::TaskDetailPanel, UIMgr::Layer::UI))
      Hear(TaskDetailWnd::msg_recv_reward, &TaskDetailMediator::OnRecvReward);
    if (!View()) return;
    // Finished tasks are sorted out first; the others need their running state, which is looked up
    // by type and id.
    if (TaskProxy::Instance()->IsFinishTask(id)) return View()->InitFinishView(id);
    const auto cfg = TableDataMgr::GetTable<TaskTable>()->GetData(id);
    // A missing table entry also ends in an empty task, so one check covers both and InitView can
    // dereference the two pointers.
    const TaskPtr task = cfg ? TaskProxy::Instance()->GetTaskInfo(cfg->type(), cfg->id()) : nullptr;
    if (!task) return Debuger::LogError("The player has no task {0}", id);
    taskItemData = {task, cfg};
    View()->InitView(taskItemData);
  }
  void OnRecvReward(int id) {
    HOTFIX(this, id);
    // Closes without waiting for the server. The id is a copy and outlives the window.
    CloseView();
    TaskProxy::Instance()->SendRecvRewardReq(id);
  }
  void HandleRewardReceived(const PB::Proto::RecvTaskRewardResp& resp) {
    HOTFIX(this, resp);
    // Only a window that shows the claimed task closes: the answer for task 7 leaves an open task
    // 8 alone.
    if (View() && View()->task_id == resp.id()) CloseView();  // opened again before the answer
    if (resp.rewards().items().empty()) return Debuger::LogError("Task {0} has given nothing", resp.id());
    AudioManager::Instance()->PlaySound(GameSoundEnum::ITEM_GET);
    Rewards::Show(resp.rewards().items());
  }

  TaskItemData taskItemData;
};
KORV_MEDIATOR(TaskDetailMediator)

}  // namespace KorvGame
