// Looking at the kingdom's map, reading its fields, and moving the city.

#include "config/records/ItemRecords.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Kingdom.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Each way of moving the city has its own item: a chosen spot, a random one, or the alliance's
// land. All three tell OnCastleWillMove before anything is taken, so a listener that refuses stops
// the move before it costs something.
constexpr int kMoveItem = 1102029, kRandomMoveItem = 1102030, kAllianceMoveItem = 1102031;
constexpr int kSoldiersInATower = 500'000;
constexpr int kBesideTheLeader = 12;  // tiles

// Serves both moves whose tile the client names. In a tower zone the castle must stand above the
// limit, not on it: with a limit of 10, level 10 is refused and 11 passes. The alliance move
// checks its territory only afterwards, so a listener can't take it for certain that the city will
// move.
void CheckMove(Player& p, Tile to) {
  Require(World(p).IsFree(to, 2), kPlaceTaken);
  Require(!World(p).IsInTowerZone(to, 2) ||
              p.Of<City>().Level(BuildType::Castle) > std::atoi(Constant("restower_move_limit").c_str()),
          kTooSmallForTowers);
  OnCastleWillMove.Tell(p);
}

// In the order in which the client offers them.
void PayForMove(Player& p) {
  // Reads and clears the offer in one step, so a free move is good for one move. It goes first
  // even if he owns the item.
  if (std::exchange(p.Of<FreeMove>().isOffered, false)) return;
  if (p.Count(kMoveItem) > 0) return p.Take(kMoveItem, 1);
  // Without the item he pays the price in the shop row its own row points to, and the item never
  // enters his stock.
  const ShopPB& offer = RowOf(Table<ShopData>().shoppb(), RowOf(Table<ItemData>().itempb(), kMoveItem).shopid());
  p.Take(offer.needitem().itemid(), offer.needitem().count());
}

// Who gathers with what is no secret among allies.
void ReadField(Player& p, const ReadFieldReq& ask, ReadFieldResp& answer) {
  Thing& field = World(p).Get(ask.id());
  Require(field.Kind() == ThingKind::Field);
  const Stock& stock = field.Of<Stock>();
  answer.set_id(field.id);
  answer.set_time(stock.since);
  // The speed goes out negative, and as 0 while no start of gathering is noted.
  answer.set_produce_speed(stock.since ? -stock.speed : 0);
  answer.set_produce_value(int(stock.amount));
  Player* gatherer = p.realm.Find(field.owner);
  const int alliance = BitOf(p).union_id();
  // Anyone gets the stock, but only the gatherer and his allies get troops and pet. The test for 0
  // matters: two lords without an alliance would otherwise pass as allies.
  if (!gatherer || (gatherer != &p && (!alliance || alliance != BitOf(*gatherer).union_id()))) return;
  answer.mutable_soldiers()->Assign(stock.soldiers.begin(), stock.soldiers.end());
  if (stock.pet) *answer.mutable_petinfo() = *stock.pet;
}

void ShowCastleLevel(Player& p, const BuildInfo& building) {
  if (!Is(building, BuildType::Castle)) return;
  Thing& castle = World(p).CastleOf(p);
  const WorldPB* row = &RowOf(Table<WorldData>().worldpb(), kCastleRow + LevelOf(building).lv());
  // The old row is compared with the new one, so watchers hear of it only when the castle's row
  // really changes.
  if (std::exchange(castle.row, row) != row) World(p).Changed(castle);
}

const Feature kingdomMap([] {
  OnNewPlayer(
      [](Player& p) {
        World(p).CastleOf(p);
        p.Give(kMoveItem, 1);
        p.Give(kRandomMoveItem, 1);
      },
      Turn::First);
  OnBuildingChanged(ShowCastleLevel);
  OnLooksChanged([](Player& p) {
    for (ThingKind kind :
         {ThingKind::Castle, ThingKind::Tent, ThingKind::Field, ThingKind::AllianceBuilding, ThingKind::Tower})
      for (Thing* thing : World(p).All(kind))
        if (thing->owner == p.id || thing->holder == p.id) World(p).Changed(*thing);
  });

  // Drops a view left from before; the next UpdateViewReq sets a new one.
  OnEnter([](Player& p) { World(p).StopLooking(p); });
  On([](Player& p, const UpdateViewReq& ask, UpdateViewResp& answer) {
    World(p).Look(p, TileOf(ask.center()));
    *answer.mutable_center() = ask.center();
  });
  On([](Player& p, const RemoveViewReq&, RemoveViewResp& answer) { answer.set_existed(World(p).StopLooking(p)); });

  On(ReadField);
  On([](Player& p, const ReadCapacityInfoReq& ask, ReadCapacityInfoResp& answer) {
    // A building without a row here counts as a tower.
    const auto* row = FindRow(Table<WorldBuildData>().worldbuilds(), World(p).Get(ask.map_build_id()).row->id());
    answer.set_top_limit(row ? row->maxsolidernum() : kSoldiersInATower);
  });

  On([](Player& p, const MoveCityReq& ask, MoveCityResp& answer) {
    CheckMove(p, TileOf(ask.pos()));
    PayForMove(p);
    World(p).MoveCastle(p, TileOf(ask.pos()));
    *answer.mutable_pos() = ask.pos();
  });
  On([](Player& p, const MoveCityToTerritoryReq& ask, MoveCityToTerritoryResp& answer) {
    CheckMove(p, TileOf(ask.pos()));
    const MapTerritory* zone = World(p).ZoneAt(TileOf(ask.pos()));
    const Alliance* own = AllianceOf(p);
    // Either ground will do, but both need an alliance. At a distance of 11 from the leader's
    // castle he may settle, at 12 no more.
    Require(own && ((zone && zone->union_id() == own->id) ||
                    Distance(World(p).CastleOf(own->Leader()).tile, TileOf(ask.pos())) < kBesideTheLeader),
            kNotOwnTerritory);
    p.Take(kAllianceMoveItem, 1);
    World(p).MoveCastle(p, TileOf(ask.pos()));
    *answer.mutable_pos() = ask.pos();
  });
  On([](Player& p, const RandMoveCityReq&, RandMoveCityResp& answer) {
    OnCastleWillMove.Tell(p);
    p.Take(kRandomMoveItem, 1);
    const Tile place = World(p).SomePlaceFor(p);
    World(p).MoveCastle(p, place);
    *answer.mutable_pos() = PositionOf(place);
  });

  // For trying things out: "put ROW X Y [OWNER [STATE SECONDS]]", "clear X Y RADIUS" and "castle STATE SECONDS".
  OnOrder("put", [](Player& p, const std::vector<int>& n) {
    Require(n.size() >= 3);
    // The state needs all six numbers: with five, only the owner is set.
    World(p).Put(n[0], {n[1], n[2]}, [&](Thing& thing) {
      if (n.size() > 3) thing.owner = n[3];
      if (n.size() > 5) thing.states[n[4]] = p.Now() + n[5];
    });
  });
  OnOrder("clear", [](Player& p, const std::vector<int>& n) {
    Require(n.size() == 3);
    // Only ownerless fields and monsters go, so castles, tents and fields in use stay. The radius
    // is cut to kSight.
    const auto isWild = [](const Thing& t) {
      return !t.owner && (t.Kind() == ThingKind::Field || t.Kind() == ThingKind::Monster);
    };
    for (Thing* thing : World(p).Near({n[0], n[1]}, std::min(n[2], Kingdom::kSight), isWild)) World(p).Remove(*thing);
  });
  OnOrder("castle", [](Player& p, const std::vector<int>& n) {
    Require(n.size() == 2);
    World(p).SetState(World(p).CastleOf(p), n[0], p.Now() + n[1]);
  });
});

}  // namespace
}  // namespace KorvGame::Services
