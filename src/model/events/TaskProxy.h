#pragma once

#include <map>
#include <memory>
#include <vector>

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class RecvTaskRewardResp;
class Task;
class TaskListResp;
class TaskPush;
}  // namespace PB::Proto

using TaskPtr = std::shared_ptr<const PB::Proto::Task>;

// The tasks have no notifications of their own; theirs stand in NotifyPublic.
struct TaskPublic {};

// The player's tasks as the server tells them. A task of the kind NONE stands for a reward that waits.
class TaskProxy : public BaseProxy<TaskProxy> {
 public:
  using Tasks = std::vector<TaskPtr>;
  static constexpr int FoodBuildTaskId = 10010010;  // its reward always comes first

  void OnRegister() override;
  void SendQueryTaskListReq();
  void SendRecvRewardReq(int id);

  TaskPtr GetTop() const;                // what the server recommends; may be none
  Tasks GetFinished() const;             // the first three
  TaskPtr GetMainRecommendTask() const;  // a reward before anything else
  int GetManorTaskFinishNum() const;
  bool IsFinishTask(int cfg_id) const;
  Tasks GetTypeTasks(int type);  // the first three of a Task::TaskType
  TaskPtr GetTaskInfo(int type, int cfg_id) const;

 private:
  void HandleTaskListResp(const PB::Proto::TaskListResp& resp);
  void HandleTaskPush(const PB::Proto::TaskPush& push);
  void HandleRewardReceived(const PB::Proto::RecvTaskRewardResp& resp);
  void HandleTaskClaimed(const PB::Proto::RecvTaskRewardResp& resp);

  Tasks& PrepareTaskType(int type);
  static Tasks GetRange3(const Tasks& list);
  void SetTop(const PB::Proto::Task& task);
  void Put(const PB::Proto::Task& task);
  void Drop(int type, int cfg_id);
  void AddFinished(int cfg_id);

  TaskPtr _topTask;
  std::vector<int> _finishedTasks;
  std::map<int, Tasks> _taskMap;
};

}  // namespace KorvGame
