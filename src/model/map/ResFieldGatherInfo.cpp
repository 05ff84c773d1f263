/*
 * Copies the server's report of a field into a record that outlives the message, with the speed
 * made fit for calculating.
 */
#include "model/map/ResFieldGatherInfo.h"

#include "model/military/TroopsInfo.h"
#include "protocol/MapActions.pb.h"

namespace KorvGame::Map {

ResFieldProductionInfo::ResFieldProductionInfo(const PB::Proto::ReadFieldResp& report)
    : ServerID(report.id()), StartTime(report.time()), ResProduction(report.produce_value()) {
  constexpr float kFastest = 1e9f;  // empties any field at once
  // clamp would let a NaN through, so that case keeps the speed of 0; an infinite speed becomes
  // finite, since infinity times 0 seconds is no number.
  if (!std::isnan(report.produce_speed())) GatheringSpeed = std::clamp(report.produce_speed(), -kFastest, kFastest);
  TroopsData = std::make_shared<TroopsInfo>(report.soldiers());
  if (report.has_petinfo()) petInfo = std::make_shared<PB::Proto::PetInfo>(report.petinfo());
  HOTFIX_CONSTRUCTED(this, report);
}

}  // namespace KorvGame::Map
