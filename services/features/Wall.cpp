// The city's wall. It keeps its damage, so that a larger wall is as whole as the smaller one was, and is brought up to
// date whenever somebody looks at it.

#include <cmath>

#include "config/AttrID.h"
#include "protocol/Wall.pb.h"
#include "services/City.h"
#include "services/Kingdom.h"
#include "services/Lord.h"
#include "services/Rules.h"
#include "services/Soldiers.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;

constexpr int kFireSeconds = 30 * 60, kFreeRepairSeconds = 30 * 60;

struct Wall {
  int damage = 0;
  int burnsUntil = 0, nextFreeRepair = 0;
  int lastBurnt = 0, lastWorn = 0, lastMended = 0;  // when the last point went, to a fire or a tower, and came
};

int Strength(Player& p) {
  return Attribute(p, "CityDefense");
}

int SecondsABurntPoint(Player& p) {
  const float speed = std::max(float(Attribute(p, AttrID::WallBurning)) / 10000 + 1, 0.01f);
  return std::max(int(std::ceil(float(Number("wall_fire_reduce_time")) / speed)), 1);
}

// The points that have fallen due since the last one.
int Due(int& last, int until, int seconds) {
  const int points = std::max(until - last, 0) / std::max(seconds, 1);
  last += points * seconds;
  return points;
}

// It mends all the time. A resource tower wears down the walls near it, but leaves them their last point.
void Weather(Player& p, Tile home) {
  Wall& wall = p.Of<Wall>();
  const int worn = Due(wall.lastWorn, p.Now(), Number("restowerburn_walldef_desc_time"));
  const int mended = Due(wall.lastMended, p.Now(), Number("wall_recovery_time"));
  const int damage = wall.damage + (World(p).IsInTowerZone(home, 2) ? worn : 0) - mended;
  wall.damage = std::clamp(damage, 0, std::max(Strength(p) - 1, 0));
}

// Others see the fire on the map. 0 puts it out.
void Burn(Player& p, int until) {
  p.Of<Wall>().burnsUntil = until;
  World(p).SetState(World(p).CastleOf(p), kBurningState, until);
}

// It is whole again, and the city stands elsewhere as soon as the battle that brought it down is over.
void Fall(Player& p) {
  p.Of<Wall>().damage = 0;
  Burn(p, 0);
  p.AfterAnswer([](Player& p) { World(p).CityFalls(p); });
}

Wall& WallNow(Player& p) {
  Wall& wall = p.Of<Wall>();
  const int now = p.Now();
  if (wall.burnsUntil) {
    const int until = std::min(now, wall.burnsUntil);
    wall.damage +=
        Due(wall.lastBurnt, until, SecondsABurntPoint(p)) - Due(wall.lastMended, until, Number("wall_recovery_time"));
  }
  if (wall.damage > 0 && wall.damage >= Strength(p)) Fall(p);
  if (wall.burnsUntil <= now) Burn(p, 0);
  Weather(p, World(p).CastleOf(p).tile);
  return wall;
}

// Nobody else may look while it burns down.
void WatchFire(Player& p) {
  p.After(std::min(p.Of<Wall>().burnsUntil - p.Now(), 60), [](Player& p) {
    if (WallNow(p).burnsUntil) WatchFire(p);
  });
}

Wall& WallOf(Player& p, int id) {
  Require(Is(p.Of<City>().Building(id), BuildType::Walls));
  return WallNow(p);
}

void Describe(Player& p, const Wall& wall, WallInfo* info) {
  info->set_user_id(p.id);
  info->set_is_fire(wall.burnsUntil != 0);
  info->set_wall_durable_max(Strength(p));
  info->set_wall_durable_num(Strength(p) - wall.damage);
  info->set_fire_end_time(wall.burnsUntil);
  info->set_next_free_recovery_time(wall.nextFreeRepair);
  info->set_last_fire_update_time(wall.burnsUntil ? wall.lastBurnt : p.Now());
  info->set_last_recovery_update_time(wall.lastMended);
  info->set_last_terr_update_time(wall.lastWorn);
  info->set_is_in_restower(World(p).IsInTowerZone(World(p).CastleOf(p).tile, 2));
}

void Repair(Player& p, const RecoveryWallReq& ask, RecoveryWallResp& answer) {
  Wall& wall = WallOf(p, ask.build_id());
  Require(wall.damage > 0);
  if (ask.is_pay()) {
    p.Take(kGold, Number("wall_recovery_pay"));
  } else {
    Require(p.IsDue(wall.nextFreeRepair));
    wall.nextFreeRepair = p.Now() + kFreeRepairSeconds;
  }
  wall.damage = std::max(wall.damage - (ask.is_pay() ? Number("wall_pay_recovery_num") : Strength(p) / 10), 0);
  Describe(p, wall, answer.mutable_wall());
}

const Feature wall([] {
  OnCastleMoved(Weather);
  On([](Player& p, const WallReq& ask, WallResp& answer) {
    Describe(p, WallOf(p, ask.build_id()), answer.mutable_wall());
  });
  On(Repair);
  OnOrder("fire", [](Player& p, const std::vector<int>&) { SetWallOnFire(p); });
  OnOrder("fall", [](Player& p, const std::vector<int>&) { Fall(p); });
  On([](Player& p, const OutFireReq& ask, OutFireResp& answer) {
    Wall& wall = WallOf(p, ask.build_id());
    Require(wall.burnsUntil);
    p.Take(kGold, Number("wall_outfire_pay"));
    Burn(p, 0);
    Describe(p, wall, answer.mutable_wall());
  });
});

}  // namespace

void SetWallOnFire(Player& p) {
  Wall& wall = WallNow(p);
  const bool wasBurning = wall.burnsUntil;
  wall.damage += Strength(p) / 10;
  Burn(p, p.Now() + kFireSeconds);
  if (!wasBurning) wall.lastBurnt = p.Now(), WatchFire(p);
  WallNow(p);  // that may have been its last tenth
}

}  // namespace KorvGame::Services
