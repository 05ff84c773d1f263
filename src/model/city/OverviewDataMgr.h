#pragma once
// What the overview window shows: its rows in the tables, and the player's marches.

#include "config/CityTables.h"
#include "core/PlayerStore.h"
#include "model/military/MapMarchQueue.h"
#include "util/OrderedMap.h"

namespace KorvGame {

class OverviewDataMgr : public PlayerStore<OverviewDataMgr> {
 public:
  using Row = std::shared_ptr<const OverviewPB>;

  void InitTableData();
  Row GetOverviewDataByID(int id) const;

  void UpdateMarchQueue(const MapMarchQueueMgr::Records& queueList);
  void ClearMarchQueue();
  const MapMarchQueueMgr::List& GetMarchQueueAll() const;

 private:
  OrderedMap<int, Row> OverviewDataDic;
  MapMarchQueueMgr::List marhingQueueList;  // as the server ordered them
};

}  // namespace KorvGame
