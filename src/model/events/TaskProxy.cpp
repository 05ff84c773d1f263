/*
 * Mirrors the server's tasks: the recommended one, the ids whose rewards wait, and the lists by
 * type. A list reply replaces everything, while a push changes only what it names; both also feed
 * TaskDataCenter before they announce the update. The reply to a claim is mapped to two handlers,
 * one for TaskDataCenter's entry and one for the waiting ids. Lists are handed out three tasks at
 * most, so counts have to come from elsewhere.
 */
#include "model/events/TaskProxy.h"

#include <algorithm>

#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/events/Rewards.h"
#include "model/events/TaskDataCenter.h"
#include "protocol/Task.pb.h"

namespace KorvGame {

using PB::Proto::Task;

KORV_PROXY(TaskProxy)
KORV_FILLS(TaskProxy, SendQueryTaskListReq)

void TaskProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<RecvTaskRewardReq, RecvTaskRewardResp>({this, &TaskProxy::HandleRewardReceived});
  AddPushListen<TaskPush>({this, &TaskProxy::HandleTaskPush});
  AddMapping<TaskListReq, TaskListResp>({this, &TaskProxy::HandleTaskListResp});
  AddMapping<RecvTaskRewardReq, RecvTaskRewardResp>({this, &TaskProxy::HandleTaskClaimed});
}

void TaskProxy::SendQueryTaskListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::TaskListReq());
}

void TaskProxy::SendRecvRewardReq(int id) {
  HOTFIX(this, id);
  PB::Proto::RecvTaskRewardReq request;
  request.set_id(id);
  SendRequest(request);
}

// ---- questions ----

TaskPtr TaskProxy::GetTop() const {
  HOTFIX(this);
  return _topTask;
}

TaskProxy::Tasks TaskProxy::GetFinished() const {
  HOTFIX(this);
  Tasks finished;
  // Only ids are stored, so the tasks are built anew on each call and carry nothing but the id and
  // the kind.
  for (int id : _finishedTasks) {
    auto task = std::make_shared<Task>();
    task->set_cfg_id(id);
    task->set_task_type(Task::NONE);
    finished.push_back(task);
  }
  return GetRange3(finished);
}

TaskPtr TaskProxy::GetMainRecommendTask() const {
  HOTFIX(this);
  const Tasks finished = GetFinished();
  // Waiting rewards come first, beginning with the front of _finishedTasks, where AddFinished puts
  // FoodBuildTaskId.
  return finished.empty() ? GetTop() : finished.front();
}

int TaskProxy::GetManorTaskFinishNum() const {
  HOTFIX(this);
  return int(_finishedTasks.size());
}

bool TaskProxy::IsFinishTask(int cfg_id) const {
  HOTFIX(this, cfg_id);
  return std::ranges::count(_finishedTasks, cfg_id) != 0;
}

TaskProxy::Tasks TaskProxy::GetTypeTasks(int type) {
  HOTFIX(this, type);
  // Asking for an unknown type creates its empty list, which is why this method is not const.
  return GetRange3(PrepareTaskType(type));
}

TaskPtr TaskProxy::GetTaskInfo(int type, int cfg_id) const {
  HOTFIX(this, type, cfg_id);
  // The recommended task is matched by id alone, whatever type was asked for.
  if (_topTask && _topTask->cfg_id() == cfg_id) return _topTask;
  // Looked up with find, since this method must not add a list for a type that has none.
  const auto list = _taskMap.find(type);
  if (list == _taskMap.end()) return nullptr;
  const auto found = std::ranges::find(list->second, cfg_id, &Task::cfg_id);
  return found == list->second.end() ? nullptr : *found;
}

// ---- news from the server ----

void TaskProxy::HandleTaskListResp(const PB::Proto::TaskListResp& resp) {
  HOTFIX(this, resp);
  SetTop(resp.recommend_task());
  // Emptied first, because AddFinished and Put only add or replace and would keep tasks that the
  // server no longer lists.
  _finishedTasks.clear();
  for (int id : resp.achieve_ids()) AddFinished(id);
  _taskMap.clear();
  for (auto& task : resp.show_tasks()) Put(task);

  // The recommended task goes in first. Should show_tasks name the same id again, the later copy
  // is the one that TaskDataCenter keeps.
  Tasks all;
  if (_topTask) all.push_back(_topTask);
  for (auto& task : resp.show_tasks()) all.push_back(std::make_shared<Task>(task));
  TaskDataCenter::Instance()->ResetData(all);
  SendNotification(NotifyPublic::TaskUpdate);
}

void TaskProxy::HandleTaskPush(const PB::Proto::TaskPush& push) {
  HOTFIX(this, push);
  if (push.has_recommend_task()) {
    SetTop(push.recommend_task());
    // A task that becomes the recommended one leaves the list of its type, so it is not held in
    // both.
    Drop(push.recommend_task().task_type(), push.recommend_task().cfg_id());
    if (_topTask) TaskDataCenter::Instance()->UpdateItem(_topTask);
  }
  // The push gives only ids, and the type needed to find the right list comes from the task's row.
  // An id without a row is passed over here, yet it still joins the waiting rewards below.
  for (int id : push.achieve_ids()) {
    const auto row = TableDataMgr::GetTable<TaskTable>()->GetData(id);
    if (!row) continue;
    Drop(row->type(), id);
    SendNotification(NotifyPublic::TASK_FINISH, id);
  }
  for (auto& task : push.update_tasks()) {
    Put(task);
    TaskDataCenter::Instance()->UpdateItem(std::make_shared<Task>(task));
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_TASK_ITEM, task.cfg_id());
  }
  // Comes after the loops above, so TASK_FINISH is sent before a new id counts as finished, and
  // TaskUpdate after.
  for (int id : push.achieve_ids()) AddFinished(id);
  SendNotification(NotifyPublic::TaskUpdate);
  SendNotification(NotifyPublic::UPDATE_TASK_DATA);
}

void TaskProxy::HandleRewardReceived(const PB::Proto::RecvTaskRewardResp& resp) {
  HOTFIX(this, resp);
  TaskDataCenter::Instance()->RemoveData(resp.id());
  SendNotification(NotifyPublic::UPDATE_TASK_DATA);
  SendNotification(NotifyPublic::RECV_REWARD_SUCCESS, resp);
}

void TaskProxy::HandleTaskClaimed(const PB::Proto::RecvTaskRewardResp& resp) {
  HOTFIX(this, resp);
  std::erase(_finishedTasks, resp.id());
  // The server may name one more finished task along with the claim; 0 means that there is none,
  // and an id already waiting is not added twice.
  if (resp.add_finish_id() != 0 && !IsFinishTask(resp.add_finish_id())) _finishedTasks.push_back(resp.add_finish_id());
  SendNotification(NotifyPublic::TaskUpdate);
  if (resp.has_rewards()) Rewards::Show(resp.rewards().items());
}

// ---- the lists ----

TaskProxy::Tasks& TaskProxy::PrepareTaskType(int type) {
  HOTFIX(this, type);
  return _taskMap[type];
}

TaskProxy::Tasks TaskProxy::GetRange3(const Tasks& list) {
  HOTFIX(list);
  // Five tasks give the first three, two give both, and an empty list gives an empty one.
  return {list.begin(), list.begin() + std::min<size_t>(3, list.size())};
}

// The field is required, so a server that has nothing to recommend sends the id 0.
void TaskProxy::SetTop(const Task& task) {
  HOTFIX(this, task);
  _topTask = task.cfg_id() != 0 ? std::make_shared<Task>(task) : nullptr;
}

// A task that is known keeps its place.
void TaskProxy::Put(const Task& task) {
  HOTFIX(this, task);
  Tasks& list = PrepareTaskType(task.task_type());
  // The pointer is exchanged and not the task behind it, so whoever got the old one goes on seeing
  // the old state.
  const auto known = std::ranges::find(list, task.cfg_id(), &Task::cfg_id);
  (known != list.end() ? *known : list.emplace_back()) = std::make_shared<Task>(task);
}

void TaskProxy::Drop(int type, int cfg_id) {
  HOTFIX(this, type, cfg_id);
  // The type has to be the one under which Put filed the task; under another type nothing is
  // removed.
  std::erase_if(PrepareTaskType(type), [&](const TaskPtr& task) { return task->cfg_id() == cfg_id; });
}

void TaskProxy::AddFinished(int cfg_id) {
  HOTFIX(this, cfg_id);
  if (IsFinishTask(cfg_id)) return;
  // The one preferred id goes to the front, the others queue up in the order they came.
  _finishedTasks.insert(cfg_id == FoodBuildTaskId ? _finishedTasks.begin() : _finishedTasks.end(), cfg_id);
}

}  // namespace KorvGame
