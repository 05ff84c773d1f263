#pragma once
// An alliance's buildings on the map, as its mines need to know them (features/Territory.cpp).

#include "services/Alliance.h"
#include "services/March.h"

namespace KorvGame::Services {

enum BuildingKind { kFort = 1, kWatchPost, kMagicMine, kFirstSuperMine };  // the Child of its row
enum TerritoryErrorCode { kNotPossibleNow = 5241, kBuildingFull, kForeignLand, kGatesShut, kDoneForToday };

// thing.Of<Works>(). Its owner on the map is any member of the alliance.
struct Works {
  explicit Works(Thing& building);
  double Durable(double now) const;

  int alliance = 0, plan = 0;
  int state = 0;                  // as ReadBuildingResp numbers them
  double durable = 0, speed = 0;  // at "since"; a second
  double since = 0;
  int finishAt = 0;
};

inline bool IsFinished(const Thing& building) {
  return building.row->lv() > 0;
}
Thing& OwnBuilding(Player& p, int id);  // refuses the request when it is not his alliance's
std::vector<Thing*> BuildingsOf(const Alliance& alliance);
void Review(Realm& realm, int building);  // after who is there, or its own states, have changed

// Runs when the residents' or the veteran's buildings have been put up.
inline Hook<Alliance&, Thing&> OnBuildingGiven;
inline Hook<Realm&, Thing&> OnBuildingFalls;

}  // namespace KorvGame::Services
