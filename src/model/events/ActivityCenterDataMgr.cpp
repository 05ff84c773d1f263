/*
 * Builds the catalogue of activities from the config table and keeps the state, end time and
 * reward flag of each entry. Init replaces the whole catalogue, so entries begin with what the
 * table gives and change when Update is called on them. HasReward asks the catalogue whether any
 * entry has a reward waiting.
 */
#include "model/events/ActivityCenterDataMgr.h"

#include <algorithm>

#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "model/events/ActivityDataMgr.h"
#include "start/FromAbove.h"

namespace KorvGame {

AcitivityItemData::AcitivityItemData(std::shared_ptr<const ActivityDataPB> pb)
    : ActivityId(pb->id()), ActivityName(pb->name()), ActivityDesc(pb->desc()), BgTexPath(pb->icon()), cfg(pb) {
  // These two start as none instead of Removed, unless their row is marked forever, which is
  // tested first.
  const bool hasOwnNews = ActivityId == ActivityType::ActPveRank || ActivityId == ActivityType::ActResTower;
  Status = pb->forever() == 1 ? ActivityItemStatus::Forever
           : hasOwnNews       ? ActivityItemStatus::none
                              : ActivityItemStatus::Removed;
  HOTFIX_CONSTRUCTED(this, pb);
}

void AcitivityItemData::UpdateItemData(const PB::Proto::ActivityStatusInfo& info) {
  HOTFIX(this, info);
  // The flag is turned round: is_draw false means that a reward still waits.
  Update(ActivityItemStatus(info.status()), info.endtime(), !info.is_draw());
}

void AcitivityItemData::Update(ActivityItemStatus status, int endTime, bool canFetched) {
  HOTFIX(this, status, endTime, canFetched);
  Status = status;
  EndTime = endTime;
  CanFetched = canFetched;
  // Comes last, so that listeners read the new values.
  OnActivityItemDataChanged(*this);
}

AcitivityItemList::AcitivityItemList() {
  auto rows = TableDataMgr::GetTable<ActivityDataTable>()->GetAllData();
  // Rows of equal priority go by id, which keeps the order the same each time.
  std::ranges::sort(rows, {}, [](const auto& row) { return std::pair(row->priority(), row->id()); });
  for (auto& row : rows)
    if (row->id() != ActivityType::ExchangeGift) itemDic.Add(row->id(), std::make_shared<AcitivityItemData>(row));
  HOTFIX_CONSTRUCTED(this);
}

AcitivityItemList::Item AcitivityItemList::operator[](int id) const {
  HOTFIX(this, id);
  return itemDic.Get(id);
}

bool AcitivityItemList::CanDraw() const {
  HOTFIX(this);
  return std::ranges::any_of(itemDic, [](const auto& entry) { return entry.second->CanFetched; });
}

void AcitivityItemList::RemoveByKey(int key) {
  HOTFIX(this, key);
  itemDic.Remove(key);
}

KORV_FILLS(ActivityCenterDataMgr, Init)

// The server pushes only the activities that run, so what the last player had must go here.
void ActivityCenterDataMgr::Init() {
  HOTFIX(this);
  ActivityDataMgr::Instance()->Clear();
  AcitivityItems_ = std::make_shared<AcitivityItemList>();
}

bool ActivityCenterDataMgr::HasReward() const {
  HOTFIX(this);
  // Before Init there is no catalogue, and the answer is false.
  return AcitivityItems_ && AcitivityItems_->CanDraw();
}

}  // namespace KorvGame
