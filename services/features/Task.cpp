// The main line of tasks, one after the other.

#include "services/Task.h"

#include "config/records/TaskRecords.pb.h"
#include "protocol/Task.pb.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr int kFirst = 1001;

using Count = int (*)(Player&, const std::vector<int>&);
std::map<std::string, Count>& Counts() {
  static std::map<std::string, Count> counts;
  return counts;
}

struct Line {
  int current = kFirst;  // 0 when all are done
  int told = -1;
};

int NextOf(const TaskPB& row) {
  return row.nextid_size() ? row.nextid(0) : 0;
}

// Nothing but required zeros when all are done.
Task Current(Player& p) {
  Task task;
  task.set_cfg_id(0), task.set_times(0), task.set_max_times(0), task.set_task_type(Task::NONE);
  for (int& id = p.Of<Line>().current; id;) {
    const TaskPB& row = RowOf(Table<TaskData>().taskpb(), id);
    const std::string& condition = row.condition(0);
    const size_t comma = condition.find(',');
    const auto count = Counts().find(condition.substr(0, comma));
    if (count == Counts().end()) {
      id = NextOf(row);
      continue;
    }
    std::vector<int> arguments;
    if (comma != std::string::npos) arguments = Entries(condition.substr(comma + 1)).front();
    task.set_cfg_id(id);
    task.set_max_times(arguments.empty() ? 1 : arguments.back());
    task.set_times(std::min(count->second(p, arguments), task.max_times()));
    task.set_task_type(row.type());
    break;
  }
  return task;
}

bool IsDone(const Task& task) {
  return task.cfg_id() && task.times() >= task.max_times();
}

const Feature task([] {
  On([](Player& p, const TaskListReq&, TaskListResp& answer) {
    const Task task = Current(p);
    *answer.mutable_recommend_task() = task;
    if (IsDone(task)) answer.add_achieve_ids(task.cfg_id());
    if (task.cfg_id()) *answer.add_show_tasks() = task;
  });

  On([](Player& p, const RecvTaskRewardReq& ask, RecvTaskRewardResp& answer) {
    const Task task = Current(p);
    Require(IsDone(task) && task.cfg_id() == ask.id());
    const TaskPB& row = RowOf(Table<TaskData>().taskpb(), task.cfg_id());
    for (auto& item : row.reward()) {
      p.Give(item.itemid(), item.count());
      auto& given = *answer.mutable_rewards()->add_items();
      given.set_item_id(item.itemid());
      given.set_count(item.count());
    }
    answer.set_id(ask.id());
    p.Of<Line>().current = NextOf(row);
    p.After(0, TellTask);
  });
});

}  // namespace

void OnTask(const std::string& word, Count count) {
  Counts()[word] = count;
}

void TellTask(Player& p) {
  const Task task = Current(p);
  const int state = task.cfg_id() * 1000 + task.times();
  if (std::exchange(p.Of<Line>().told, state) == state) return;
  TaskPush push;
  *push.mutable_recommend_task() = task;
  if (IsDone(task)) push.add_achieve_ids(task.cfg_id());
  p.Push(push);
}

}  // namespace KorvGame::Services
