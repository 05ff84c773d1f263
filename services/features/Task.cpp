// Main-line tasks.

#include "player/Task.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

using namespace PB::Proto;

static const Feature tasks([] {
  On([](Player&, const TaskListReq&, TaskListResp& answer) {
    auto& task = *answer.mutable_recommend_task();
    task.set_cfg_id(1001);
    task.set_max_times(1);
    task.set_task_type(Task::BUILD);
  });
});

}  // namespace KorvGame::Services
