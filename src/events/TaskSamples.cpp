/*
 * Fills the daily task window with the current total score and a span from now to 3600 later.
 */
#include "events/TaskSamples.h"

#include "events/tasks/DailyTaskWindow.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Samples {

void FillChores(UIBase& window) {
  HOTFIX(window);
  const int now = TimeDataMgr::Instance()->ServerTime();
  // The cast is unchecked: the window must be a DailyTaskWindow.
  static_cast<DailyTaskWindow&>(window).InitWindow({DailyTaskDataCenter::Instance()->GetTotalScore(), now, now + 3600});
}

}  // namespace KorvGame::Samples
