#include "services/City.h"

#include "config/records/CityRecords.pb.h"
#include "services/Tables.h"

namespace KorvGame::Services {

using namespace PB::Table;

// The buildings that nobody builds stand from the start, each on the plot of its kind.
City::City() {
  for (auto& kind : Table<BuildData>().buildpb()) {
    if (!kind.isfixed()) continue;
    auto plot = std::ranges::find(Table<BuildPositionData>().buildpositionpb(), kind.about(), &BuildPositionPB::about);
    auto level = std::ranges::find_if(Table<BuildLvData>().buildlvpb(),
                                      [&](auto& row) { return row.buildtype() == kind.id() && row.lv() == 1; });
    if (plot == Table<BuildPositionData>().buildpositionpb().end() || level == Table<BuildLvData>().buildlvpb().end())
      continue;
    auto& building = buildings[plot->id()];
    building.set_id(int(buildings.size()));
    building.set_config_id(level->id());
    building.set_build_position(plot->id());
  }
}

}  // namespace KorvGame::Services
