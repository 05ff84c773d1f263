#pragma once
// What the server reports of a field on the map when it is tapped.

#include <memory>

#include "config/ItemTables.h"
#include "model/map/MapEntityVO.h"

namespace KorvGame::PB::Proto {
class ReadFieldResp;
}

namespace KorvGame::Map {

struct TroopsInfo;

// The amount at a later time t is ResProduction + GatheringSpeed * (t - StartTime).
struct ResFieldProductionInfo {
  explicit ResFieldProductionInfo(const PB::Proto::ReadFieldResp& report);

  int ServerID = 0;
  int StartTime = 0;         // 0: nobody gathers
  float GatheringSpeed = 0;  // a second; below 0 while it is gathered. Always a number
  int ResProduction = 0;
  std::shared_ptr<TroopsInfo> TroopsData;
  std::shared_ptr<const PB::Proto::PetInfo> petInfo;  // may be none
};

struct ResFieldGatherInfo {
  std::shared_ptr<const ItemPB> itemPB;  // the resource; may be none
  std::shared_ptr<ResFieldProductionInfo> ProductionInfo;
  std::shared_ptr<const MapBuildingEntityVO> ResVO;  // the field as it was when the report came
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::ResFieldGatherInfo, Map::ResFieldProductionInfo;
}
