// The main line of tasks, one after the other, and those beside it, which are all open from the start.

#include "services/Task.h"

#include "config/records/TaskRecords.pb.h"
#include "protocol/Task.pb.h"
#include "services/Alliance.h"
#include "services/Deeds.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr int kFirstTask = 1001, kMainLine = 1;

using Count = int (*)(Player&, const std::vector<int>&);
std::map<std::string, Count>& Counts() {
  static std::map<std::string, Count> counts;
  return counts;
}

struct TaskBook {
  int current = kFirstTask;  // of the main line; 0 when all are done
  std::set<int> achieved;    // they stay so, whatever he loses afterwards
  std::set<int> claimed;
  std::map<int, int> told;  // how far he believes to be with each
};

int NextOf(const TaskPB& row) {
  return row.nextid_size() ? row.nextid(0) : 0;
}

bool IsDone(const Task& task) {
  return task.times() >= task.max_times();
}

// None for a task that no feature counts.
std::optional<Task> Measure(Player& p, const TaskPB& row) {
  const std::string& condition = row.condition(0);
  const size_t comma = condition.find(',');
  const auto count = Counts().find(condition.substr(0, comma));
  if (count == Counts().end()) return std::nullopt;
  std::vector<int> arguments;
  if (comma != std::string::npos) arguments = Entries(condition.substr(comma + 1)).front();
  auto& achieved = p.Of<TaskBook>().achieved;
  Task task;
  task.set_cfg_id(row.id());
  task.set_task_type(row.type());
  task.set_max_times(arguments.empty() ? 1 : arguments.back());
  task.set_times(achieved.contains(row.id()) ? task.max_times()
                                             : std::min(count->second(p, arguments), task.max_times()));
  if (IsDone(task)) achieved.insert(row.id());
  return task;
}

// Those that he hasn't claimed yet; that of the main line comes first.
std::vector<Task> OpenTasks(Player& p) {
  auto& book = p.Of<TaskBook>();
  std::vector<Task> tasks;
  while (book.current && tasks.empty()) {
    const TaskPB& row = RowOf(Table<TaskData>().taskpb(), book.current);
    if (const auto task = Measure(p, row))
      tasks.push_back(*task);
    else
      book.current = NextOf(row);
  }
  for (auto& row : Table<TaskData>().taskpb())
    if (row.type() != kMainLine && !book.claimed.contains(row.id()))
      if (const auto task = Measure(p, row)) tasks.push_back(*task);
  return tasks;
}

// The main line's task, or another one while only its reward waits. Nothing but required zeros at the line's end.
Task Recommended(const std::vector<Task>& open) {
  const auto next = std::ranges::find_if_not(open, IsDone);
  if (next != open.end() && open.front().task_type() == kMainLine) return *next;
  Task none;
  none.set_cfg_id(0), none.set_times(0), none.set_max_times(0), none.set_task_type(Task::NONE);
  return none;
}

template <Deed deed>
int CountOf(Player& p, const std::vector<int>&) {
  return Whole(Total(p, deed));
}

const Feature task([] {
  OnTask("hunt", CountOf<Deed::Hunted>);
  OnTask("gather", CountOf<Deed::Gathered>);
  OnTask("alliance", [](Player& p, const std::vector<int>&) { return int(AllianceOf(p) != nullptr); });
  OnDeed([](Player& p, Deed, int64_t, int) { p.AfterAnswer(TellTask); });
  OnJoin([](Alliance&, Player& p) { p.AfterAnswer(TellTask); });

  On([](Player& p, const TaskListReq&, TaskListResp& answer) {
    const auto open = OpenTasks(p);
    *answer.mutable_recommend_task() = Recommended(open);
    for (const Task& task : open) {
      p.Of<TaskBook>().told[task.cfg_id()] = task.times();
      if (IsDone(task))
        answer.add_achieve_ids(task.cfg_id());
      else if (task.task_type() != kMainLine)
        *answer.add_show_tasks() = task;
    }
  });

  On([](Player& p, const RecvTaskRewardReq& ask, RecvTaskRewardResp& answer) {
    const auto open = OpenTasks(p);
    const auto task = std::ranges::find(open, ask.id(), &Task::cfg_id);
    Require(task != open.end() && IsDone(*task));
    const TaskPB& row = RowOf(Table<TaskData>().taskpb(), ask.id());
    Grant(p, row.reward(), answer.mutable_rewards()->mutable_items());
    answer.set_id(row.id());
    p.Of<TaskBook>().claimed.insert(row.id());
    if (row.type() != kMainLine) return;
    p.Of<TaskBook>().current = NextOf(row);
    if (!NextOf(row)) {
      TaskPush end;
      *end.mutable_recommend_task() = Recommended({});
      p.PushAfterAnswer(end);
    }
    p.AfterAnswer(TellTask);
  });
});

}  // namespace

void OnTask(const std::string& word, Count count) {
  Counts()[word] = count;
}

void TellTask(Player& p) {
  if (p.isResident) return;
  TaskPush push;
  const auto open = OpenTasks(p);
  for (const Task& task : open) {
    auto [told, isNew] = p.Of<TaskBook>().told.try_emplace(task.cfg_id(), task.times());
    if (!isNew && std::exchange(told->second, task.times()) == task.times()) continue;
    *push.mutable_recommend_task() = Recommended(open);
    if (IsDone(task))
      push.add_achieve_ids(task.cfg_id());
    else if (task.task_type() != kMainLine)
      *push.add_update_tasks() = task;
  }
  if (!push.has_recommend_task()) return;
  // The client takes what is recommended out of its list.
  if (const Task& next = push.recommend_task(); next.cfg_id() && next.task_type() != kMainLine)
    *push.add_update_tasks() = next;
  p.Push(push);
}

}  // namespace KorvGame::Services
