/*
 * Holds one flag for each day and type of the seven-day road, plus the number of tasks in its
 * table. Init starts from cleared flags and counts the rows; after that UpdateNotice sets single
 * flags.
 */
#include "model/events/ActivitySevenDayDataMgr.h"

#include <algorithm>

#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "protocol/Records.pb.h"
#include "scenes/FromAbove.h"
#include "start/FromAbove.h"

namespace KorvGame {

KORV_FILLS(ActivitySevenDayDataMgr, Init)
KORV_FILLS(ActivitySevenDayDataMgr, Clear)

// The rows of later days are the tiers of the final reward.
void ActivitySevenDayDataMgr::Init() {
  HOTFIX(this);
  Clear();
  AllTaskCount = int(std::ranges::count_if(TableDataMgr::GetTable<ActivitySevenTable>()->GetAllData(),
                                           [](const auto& row) { return row->day() <= Daycount; }));
}

void ActivitySevenDayDataMgr::Clear() {
  // AllTaskCount stays, because it comes from the table and not from the player.
  HOTFIX(this);
  AllNotices = {};
}

void ActivitySevenDayDataMgr::UpdateNotice(const PB::Proto::ThreeIntInfo& tab) {
  HOTFIX(this, tab);
  // Both numbers count from 1: day 2, type 3 gives 1 * 3 + 3 - 1 = 5, and day 7, type 3 gives 20,
  // the last slot. The 64-bit product can't overflow, and an index outside the array is dropped.
  const int64_t index = (int64_t(tab.f1()) - 1) * TypeCount + tab.f2() - 1;
  if (index >= 0 && index < std::ssize(AllNotices)) AllNotices[index] = tab.f3() > 0;
}

}  // namespace KorvGame
