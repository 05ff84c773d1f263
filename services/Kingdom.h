#pragma once
// The kingdom's map: what stands where, the lines of marches, territories, and who sees what of it. Marches, alliances,
// towers and search only call this; whatever changes it tells those who look.
//
//   Kingdom& world = World(p);
//   Thing& field = world.Get(id);      // refuses the request when it has gone: keep ids, never references
//   field.owner = p.id;
//   world.Changed(field);
//
// All kingdoms of the login's list share the one map, so that nobody plays without neighbours.

#include <map>
#include <optional>
#include <random>
#include <set>
#include <unordered_map>
#include <vector>

#include "config/records/WorldRecords.pb.h"
#include "protocol/MapActions.pb.h"
#include "protocol/MapView.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

struct Tile {
  int x = 0, y = 0;
  Tile operator+(Tile o) const { return {x + o.x, y + o.y}; }
  auto operator<=>(const Tile&) const = default;
};
Tile TileOf(const PB::Proto::Position& position);
PB::Proto::Position PositionOf(Tile tile);
double Distance(Tile a, Tile b);

// Numbered as the rows' Type.
enum class ThingKind { Field = 1, Castle, Monster, AllianceBuilding, Tent, Tower, Throne, ThroneGuard };

// Rows: add the level; to a field's also 100 times its resource, 1 to 4.
constexpr int kFieldRow = 10000, kCastleRow = 20000, kTentRow = 25001, kCampRow = 30100, kWolvesRow = 30200;
// States of a castle; their value is when they end.
constexpr int kBurningState = 15, kShieldState = 32;

// Something that stands on the map.
class Thing {
 public:
  int id = 0;  // never used twice
  const PB::Table::WorldPB* row = nullptr;
  Tile tile;                  // the upper corner of what it covers
  int owner = 0;              // a player: a castle's or a tent's lord, a field's gatherer, a building's founder
  int holder = 0;             // a player: who garrisons a building or a tower, or works there
  std::map<int, int> states;  // sent as its state pairs
  int attacksLeft = 0;        // that a camp can still take

  ThingKind Kind() const { return ThingKind(row->type()); }
  bool IsCamp() const { return Kind() == ThingKind::Monster && row->child() == 1; }

  // A feature's own part of it.
  template <class T>
  T& Of() {
    return shelf_.Get<T>(*this);
  }

 private:
  Shelf shelf_;
};

// What a field holds: field.Of<Stock>(). Whoever lets troops gather there keeps it; a tap on the field reads it.
struct Stock {
  explicit Stock(Thing& field);  // full
  int64_t Left(double now) const;
  void Settle(double now);  // the gathering is over: what is left stays

  int64_t amount = 0;  // at "since"
  int since = 0;       // when the gathering began; 0 while there is none
  float speed = 0;     // taken a second, 0 or more
  std::vector<PB::Proto::SoldierInfo> soldiers;
  std::optional<PB::Proto::PetInfo> pet;
};

class Kingdom {
 public:
  static constexpr int kSide = 1200, kSight = 36;  // tiles; a player sees so far each way
  using Test = std::function<bool(const Thing&)>;

  explicit Kingdom(Realm& realm);

  // ---- things ----
  Thing* Find(int id);
  Thing& Get(int id);
  Thing* At(Tile tile);  // any of those it covers
  Thing& CastleOf(Player& p);
  std::vector<Thing*> All(ThingKind kind);  // of the fields and monsters only those that somebody has come near
  // The nearest first. Wild land that nobody has seen yet is settled for this, so keep the radius below about 200.
  std::vector<Thing*> Near(Tile tile, int radius, const Test& test = {});

  static bool IsBare(Tile tile);                            // on the map, and no wood, rock or lake
  bool IsFree(Tile tile, int range = 1);                    // a square of bare tiles on which nothing stands
  Tile FreeNear(Tile tile, int range = 1, int margin = 0);  // margin: so many free tiles around it

  // Refuses the request when the place isn't free. "prepare" runs before anybody hears of it.
  Thing& Put(int row, Tile tile, const std::function<void(Thing&)>& prepare = {});
  void Changed(Thing& thing);
  void Move(Thing& thing, Tile to);
  void Remove(Thing& thing);  // with its territory
  void UseUp(Thing& thing);   // a field that is empty, a monster that is beaten: another one comes nearby
  // Until that time, which those who look are told of as well; a time that has passed ends it now.
  void SetState(Thing& thing, int state, int until);
  bool IsIn(const Thing& thing, int state) const;
  PB::Proto::MapEntity Describe(Thing& thing);

  void MoveCastle(Player& p, Tile to);  // without any check or price
  void CityFalls(Player& p);            // it is rebuilt some way off, and he is told now or at his next login
  Tile SomePlaceFor(Player& p);         // by chance

  // ---- lines of marches ----
  int NewId();  // for a line: things, lines and territories count together
  // A new one, or one that has changed. Who comes to see it later finds its pass_time grown.
  void PutLine(const PB::Proto::ArmyLine& line);
  void RemoveLine(int id);
  std::optional<PB::Proto::ArmyLine> Line(int id) const;  // as it is now

  // ---- territories ----
  // So many tiles around a thing; one a thing, which a second call changes. Alliance 0: a resource tower's.
  void PutZone(const Thing& thing, int reach, int alliance, int level = 1);
  void RemoveZone(const Thing& thing);
  const PB::Proto::MapTerritory* ZoneAt(Tile tile) const;  // the oldest, as the client has it
  bool IsInTowerZone(Tile tile, int range = 1) const;

  // ---- views ----
  void Look(Player& p, Tile center);
  bool StopLooking(Player& p);  // false when he wasn't

 private:
  struct KeptLine {
    PB::Proto::ArmyLine record;
    int since;
  };
  void Cover(const Thing& thing, bool isOn);
  void Settle(Tile center, int radius);
  void SettleBlock(Tile block);
  Thing& Add(int row, Tile tile);
  std::vector<Thing*> Within(Tile center, int reach);
  void Tell(const Message& push, int id, const std::function<bool(int player, Tile center)>& sees);

  Realm& realm_;
  int lastId_ = 9000;
  std::map<int, Thing> things_;
  std::unordered_map<int, int> covered_;  // things by the tile's index
  std::map<Tile, std::set<int>> blocks_;  // and by the block of their corner
  std::set<Tile> settled_;                // blocks
  std::map<int, KeptLine> lines_;
  std::map<int, PB::Proto::MapTerritory> zones_;  // by their thing
  std::map<int, Tile> views_;                     // by player
  std::mt19937 chance_{7};
};

inline Kingdom& World(Realm& realm) {
  return realm.Shared<Kingdom>();
}
inline Kingdom& World(Player& p) {
  return World(p.realm);
}

// Features complete a thing's record before it is sent: an alliance building's alliance, charge and level.
inline Hook<Realm&, Thing&, PB::Proto::MapEntity&> OnDescribeThing;
// He wants to move his city: a feature whose troops of his are out throws Refused{kTroopsAreOut}.
inline Hook<Player&> OnCastleWillMove;
inline Hook<Player&, Tile /*from*/> OnCastleMoved;

// Whether he may move once today for nothing: p.Of<FreeMove>(). Whoever grants it tells him.
struct FreeMove {
  bool isOffered = false;
};

enum MapErrorCode { kPlaceTaken = 5201, kTroopsAreOut = 5202, kNotOwnTerritory = 5203, kTooSmallForTowers = 5204 };

}  // namespace KorvGame::Services
