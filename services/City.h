#pragma once
// A player's city, which most features have something to do with.

#include <map>
#include <vector>

#include "net/CityRecords.pb.h"

namespace KorvGame::Services {

struct City {
  City();  // as a new player finds it

  int castleId = 9001;  // on the map
  int x = 600, y = 600;
  std::map<int, PB::Proto::BuildInfo> buildings;  // by their place in the city
  std::vector<PB::Proto::SoldierInfo> soldiers;
};

}  // namespace KorvGame::Services
