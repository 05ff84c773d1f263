/*
 * Keeps the map with its things, marching lines and territories, and tells the players who look at
 * it what changes in their view. Things live in things_ by id; covered_ finds them by tile and
 * blocks_ by block, and Cover keeps both in step. Look notes in views_ where a player looks and
 * sends him all that is there; from then on Put, Move, Remove and the calls for lines and zones
 * push just the differences through Tell. Wild land is filled block by block when Within first
 * reaches it.
 */
#include "services/Kingdom.h"

#include <cmath>

#include "protocol/March.pb.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr int kBlockSide = 20, kWildThings = 16;  // a block: one on 25 tiles
constexpr int kTowerReach = 8, kCampAttacks = 5;
constexpr size_t kRecordsAPush = 100;
// Where people settle, and the residents around them: some in sight, all a short march away.
constexpr Tile kHomeTile{436, 760};
constexpr Tile kResidentPlaces[kResidents] = {{-9, -5}, {-4, -8}, {5, 8},     {9, 5},   {-12, 4},  {6, -10},
                                              {-6, 12}, {13, -4}, {-15, -12}, {14, 14}, {-16, 13}, {2, 18}};

// Row by row. Outside the map it would name another tile, {-1, 5} the last one of row 4, so At and
// IsBare check the bounds first.
int IndexOfTile(Tile tile) {
  return tile.x + Kingdom::kSide * tile.y;
}
Tile BlockOf(Tile tile) {
  // Tiles beyond the edge count to the block at the edge; {436, 760} is in block {21, 38}.
  return {std::clamp(tile.x, 0, Kingdom::kSide - 1) / kBlockSide,
          std::clamp(tile.y, 0, Kingdom::kSide - 1) / kBlockSide};
}
void ForBlocks(Tile center, int reach, auto action) {
  const Tile first = BlockOf(center + Tile{-reach, -reach}), last = BlockOf(center + Tile{reach, reach});
  for (int x = first.x; x <= last.x; ++x)
    for (int y = first.y; y <= last.y; ++y) action(Tile{x, y});
}

const WorldPB& WorldRow(int id) {
  return RowOf(Table<WorldData>().worldpb(), id);
}

bool IsInSight(Tile center, Tile tile, int sight = Kingdom::kSight) {
  return std::abs(tile.x - center.x) <= sight && std::abs(tile.y - center.y) <= sight;
}
bool IsInSight(Tile center, const MapTerritory& zone) {
  // The point of the zone that is nearest to the center decides, so a zone counts as soon as some
  // part of it is in sight.
  return IsInSight(center, {std::clamp(center.x, zone.ltpos().x(), zone.rbpos().x()),
                            std::clamp(center.y, zone.ltpos().y(), zone.rbpos().y())});
}
// His own, those that are meant for him, and those that cross his view.
bool SeesLine(int player, Tile center, const ArmyLine& line) {
  if (line.owner().id() == player || line.dest_user_id() == player) return true;
  const double x = line.from_pos().x(), y = line.from_pos().y();
  const double dx = line.to_pos().x() - x, dy = line.to_pos().y() - y;
  // How far along the line, from 0 to 1, its point nearest to the center lies: for {0, 0} to {100,
  // 0} seen from {30, 5} it is 0.3, so {30, 0} is tested. The 1e-6 keeps a line without length
  // from dividing by zero.
  const double part =
      std::clamp(((center.x - x) * dx + (center.y - y) * dy) / std::max(dx * dx + dy * dy, 1e-6), 0., 1.);
  return IsInSight(center, {int(x + dx * part), int(y + dy * part)});
}

// Low levels are everywhere; the highest grow towards the throne, and all around it.
int WildRow(Tile tile, std::mt19937& chance) {
  const auto part = [&] { return double(chance()) / 4294967296.; };
  const double distance = Distance(tile, {600, 600});
  // It is 1 within 100 tiles of {600, 600}. At 425 tiles it is 0.25, so a field's limit there is 5
  // + 5 * 0.25 = 6.25, and a draw of 0.5, lowered by the power 1.6, gives level 3.
  const double nearness = distance < 100 ? 1 : std::pow(1 - distance / 850, 2);
  const auto level = [&](int farthest, int nearest) {
    return 1 + int((farthest + (nearest - farthest) * nearness) * std::pow(part(), 1.6));
  };
  constexpr int kResources[] = {1, 1, 1, 2, 2, 2, 3, 3, 4};
  const double kind = part();
  if (kind < 0.55) return kFieldRow + 100 * kResources[chance() % std::size(kResources)] + level(5, 10);
  return (kind < 0.9 ? kWolvesRow : kCampRow) + level(10, 30);
}

}  // namespace

Tile TileOf(const Position& position) {
  return {position.x(), position.y()};
}
Position PositionOf(Tile tile) {
  Position position;
  position.set_x(tile.x);
  position.set_y(tile.y);
  return position;
}
double Distance(Tile a, Tile b) {
  return std::hypot(double(a.x) - b.x, double(a.y) - b.y);
}

Stock::Stock(Thing& field) : amount(RowOf(Table<WorldResData>().worldrespb(), field.row->id()).yield()) {}

int64_t Stock::Left(double now) const {
  // While since is 0 nothing is being taken. 1000 at speed 2 since 100 leaves 880 at 160, and it
  // stops at 0.
  return since ? std::clamp<int64_t>(amount - int64_t(speed * (now - since)), 0, amount) : amount;
}
void Stock::Settle(double now) {
  // Left needs since and speed, so it is asked before they are cleared.
  amount = Left(now);
  since = 0, speed = 0;
  soldiers.clear();
  pet.reset();
}

Kingdom::Kingdom(Realm& realm) : realm_(realm) {
  for (auto& building : Table<KingdomBuildData>().kingdombuildpb()) {
    // Add and not Put: these buildings stand where the table says, whether or not the tiles are
    // free.
    const Thing& thing = Add(building.id(), {building.coordinate().x(), building.coordinate().y()});
    // Alliance 0 is what IsInTowerZone knows a tower's zone by.
    if (thing.Kind() == ThingKind::Tower) PutZone(thing, kTowerReach, 0);
  }
}

// ---- finding things ----

Thing* Kingdom::Find(int id) {
  const auto found = things_.find(id);
  return found == things_.end() ? nullptr : &found->second;
}
Thing& Kingdom::Get(int id) {
  Require(Find(id), kGone);
  return *Find(id);
}
Thing* Kingdom::At(Tile tile) {
  if (tile.x < 0 || tile.y < 0 || tile.x >= kSide || tile.y >= kSide) return nullptr;
  const auto found = covered_.find(IndexOfTile(tile));
  return found == covered_.end() ? nullptr : Find(found->second);
}

// It is put on the map when it is first asked for. A person finds something to hunt and to gather next to his.
Thing& Kingdom::CastleOf(Player& p) {
  City& city = p.Of<City>();
  // An id whose thing is gone, or is no longer his castle, leads to a new one.
  if (Thing* castle = Find(city.castleId); castle && castle->owner == p.id && castle->Kind() == ThingKind::Castle)
    return *castle;
  const bool isResident = p.id >= 1 && p.id <= kResidents;
  const Tile place = FreeNear(kHomeTile + (isResident ? kResidentPlaces[p.id - 1] : Tile()), 2, 2);
  Thing& castle =
      Put(kCastleRow + std::max(city.Level(BuildType::Castle), 1), place, [&](Thing& t) { t.owner = p.id; });
  city.castleId = castle.id, city.x = place.x, city.y = place.y;
  // Level 1 of each, at these distances from the castle or as near to that as there is room.
  constexpr std::pair<int, Tile> kFirstSteps[] = {
      {kWolvesRow + 1, {4, 2}}, {kCampRow + 1, {-4, -2}}, {kFieldRow + 101, {2, 4}}, {kFieldRow + 201, {-2, -4}}};
  if (!isResident)
    for (auto [row, away] : kFirstSteps) Put(row, FreeNear(place + away, 1, 1));
  return castle;
}

std::vector<Thing*> Kingdom::All(ThingKind kind) {
  std::vector<Thing*> all;
  for (auto& [id, thing] : things_)
    if (thing.Kind() == kind) all.push_back(&thing);
  return all;
}

std::vector<Thing*> Kingdom::Within(Tile center, int reach) {
  // Wild land has to be filled before it is searched, else it would look empty.
  Settle(center, reach);
  std::vector<Thing*> found;
  ForBlocks(center, reach, [&](Tile block) {
    for (int id : blocks_[block])
      if (IsInSight(center, things_.at(id).tile, reach)) found.push_back(&things_.at(id));
  });
  return found;
}

std::vector<Thing*> Kingdom::Near(Tile tile, int radius, const Test& test) {
  std::vector<Thing*> near = Within(tile, radius);
  std::erase_if(near, [&](Thing* t) { return Distance(t->tile, tile) > radius || (test && !test(*t)); });
  std::ranges::stable_sort(near, {}, [&](Thing* t) { return Distance(t->tile, tile); });
  return near;
}

// ---- room ----

bool Kingdom::IsBare(Tile tile) {
  static const std::string decorated = ReadBesideTables("Decorated.bits");  // one bit a tile
  if (tile.x < 0 || tile.y < 0 || tile.x >= kSide || tile.y >= kSide) return false;
  const size_t index = IndexOfTile(tile);
  // Tile 10 is bit 2 of byte 1. Tiles beyond the end of the file are bare.
  return index / 8 >= decorated.size() || !(decorated[index / 8] >> index % 8 & 1);
}

bool Kingdom::IsFree(Tile tile, int range) {
  if (!IsBare(tile)) return false;
  for (int i = 0; i < range; ++i)
    for (int j = 0; j < range; ++j)
      if (!IsBare(tile + Tile{i, j}) || At(tile + Tile{i, j})) return false;
  return true;
}

Tile Kingdom::FreeNear(Tile tile, int range, int margin) {
  // Rings of growing size around the tile; ring 0 is the tile itself. The two outer columns are
  // walked in full, those between them just at both ends. With range 2 and margin 2 each try needs
  // 6 by 6 free tiles, beginning 2 before the place.
  for (int ring = 0; ring < kSide; ++ring)
    for (int i = -ring; i <= ring; ++i)
      for (int j = -ring; j <= ring; j += std::abs(i) == ring ? 1 : 2 * ring)
        if (IsFree(tile + Tile{i - margin, j - margin}, range + 2 * margin)) return tile + Tile{i, j};
  throw Refused{kPlaceTaken};
}

// Wild land gets its fields and monsters when somebody first comes near, by a chance that is the block's own.
void Kingdom::Settle(Tile center, int radius) {
  ForBlocks(center, radius, [this](Tile block) {
    // insert tells whether the block is new, so it is filled once, and what is removed later
    // doesn't grow again here.
    if (settled_.insert(block).second) SettleBlock(block);
  });
}

void Kingdom::SettleBlock(Tile block) {
  // The seed comes from the block, so its draws are the same whenever it is filled.
  std::mt19937 chance(IndexOfTile(block));
  for (int put = 0, tries = 0; put < kWildThings && tries < 3 * kWildThings; ++tries) {
    const Tile tile{block.x * kBlockSide + int(chance() % kBlockSide),
                    block.y * kBlockSide + int(chance() % kBlockSide)};
    const int row = WildRow(tile, chance);
    // The free ring around the tile keeps room between things. Add suffices, because Look settles
    // whatever it shows, so nobody has been shown this block yet.
    if (IsFree(tile + Tile{-1, -1}, 3)) Add(row, tile), ++put;
  }
}

// ---- changing things ----

void Kingdom::Cover(const Thing& thing, bool isOn) {
  // It works from the thing's present tile, so a thing is uncovered before its tile changes.
  for (int i = 0; i < thing.row->range(); ++i)
    for (int j = 0; j < thing.row->range(); ++j)
      if (isOn)
        covered_[IndexOfTile(thing.tile + Tile{i, j})] = thing.id;
      else
        covered_.erase(IndexOfTile(thing.tile + Tile{i, j}));
  if (isOn)
    blocks_[BlockOf(thing.tile)].insert(thing.id);
  else
    blocks_[BlockOf(thing.tile)].erase(thing.id);
}

Thing& Kingdom::Add(int row, Tile tile) {
  const WorldPB& kind = WorldRow(row);
  Thing& thing = things_[NewId()];
  thing.id = lastId_, thing.row = &kind, thing.tile = tile;
  if (thing.IsCamp()) thing.attacksLeft = kCampAttacks;
  Cover(thing, true);
  return thing;
}

Thing& Kingdom::Put(int row, Tile tile, const std::function<void(Thing&)>& prepare) {
  Require(IsFree(tile, WorldRow(row).range()), kPlaceTaken);
  Thing& thing = Add(row, tile);
  // Before Changed, so that the first push already shows what prepare sets, such as the owner of a
  // castle.
  if (prepare) prepare(thing);
  Changed(thing);
  return thing;
}

void Kingdom::Changed(Thing& thing) {
  if (views_.empty()) return;
  NewEntityResp push;
  *push.add_entitys() = Describe(thing);
  Tell(push, push.ID, [&](int player, Tile center) {
    return IsInSight(center, thing.tile) || (thing.Kind() == ThingKind::Castle && thing.owner == player);
  });
}

// The caller makes sure that the new place is free, as Cover would take its tiles from whatever
// stands there. Those who lose sight of the thing are told at once; those who see its new place
// get it from Changed when the realm's clock next runs what is due.
void Kingdom::Move(Thing& thing, Tile to) {
  const Tile from = thing.tile;
  Cover(thing, false);
  thing.tile = to;
  Cover(thing, true);
  DestoryEntityResp push;
  push.add_ids(thing.id);
  Tell(push, push.ID, [&](int player, Tile center) {
    return player != thing.owner && IsInSight(center, from) && !IsInSight(center, to);
  });
  // Whoever moves his own castle hears of that from the answer first.
  realm_.After(0, [this, id = thing.id] { Changed(Get(id)); });
}

void Kingdom::Remove(Thing& thing) {
  RemoveZone(thing);
  DestoryEntityResp push;
  push.add_ids(thing.id);
  Tell(push, push.ID, [&](int, Tile center) { return IsInSight(center, thing.tile); });
  Cover(thing, false);
  // Last, because thing is gone with it; the id is copied out of it for the call.
  things_.erase(int(thing.id));
}

void Kingdom::UseUp(Thing& thing) {
  constexpr int kAway = 7;
  const auto away = [this] { return int(chance_() % (2 * kAway + 1)) - kAway; };
  const int row = thing.row->id();
  // Found while the old thing still covers its tiles, so the new one can't get the same place.
  const Tile place = FreeNear(thing.tile + Tile{away(), away()}, 1, 1);
  Remove(thing);
  Put(row, place);
}

void Kingdom::SetState(Thing& thing, int state, int until) {
  if (until > realm_.Now()) {
    thing.states[state] = until;
    realm_.After(until - realm_.Time(), [this, state, until, id = thing.id] {
      // The state may have been prolonged: set until 100 and then until 200, the call at 100 finds
      // 200 and leaves it. If the thing is gone, Get refuses and nothing happens.
      const auto& states = Get(id).states;
      if (states.contains(state) && states.at(state) == until) SetState(Get(id), state, 0);
    });
  } else if (!thing.states.erase(state)) {
    return;
  }
  Changed(thing);
}

bool Kingdom::IsIn(const Thing& thing, int state) const {
  const auto until = thing.states.find(state);
  // A state with -1 lasts without end.
  return until != thing.states.end() && (until->second == -1 || until->second > realm_.Now());
}

MapEntity Kingdom::Describe(Thing& thing) {
  MapEntity record;
  record.set_id(thing.id);
  record.set_type(thing.row->type());
  record.set_cfg_id(thing.row->id());
  *record.mutable_pos() = PositionOf(thing.tile);
  if (Player* owner = realm_.Find(thing.owner)) *record.mutable_owner() = BitOf(*owner);
  if (Player* holder = realm_.Find(thing.holder)) *record.mutable_acplayer() = BitOf(*holder);
  for (auto [id, value] : thing.states) {
    AttrKV& pair = *record.add_state_pairs();
    pair.set_id(id);
    pair.set_value(value);
  }
  if (thing.IsCamp()) record.set_remain_defeat_num(thing.attacksLeft);
  OnDescribeThing.Tell(realm_, thing, record);
  return record;
}

// ---- castles ----

void Kingdom::MoveCastle(Player& p, Tile to) {
  Thing& castle = CastleOf(p);
  const Tile from = castle.tile;
  p.Of<City>().x = to.x, p.Of<City>().y = to.y;
  Move(castle, to);
  OnCastleMoved.Tell(p, from);
}

namespace {
struct FallenWhileAway {
  bool isSo = false;
};
const Feature fallenCity([] {
  OnEnterAnswer([](Player& p, EnterGameServerResp& answer) {
    // The exchange clears the mark, so he hears of the fall once.
    if (std::exchange(p.Of<FallenWhileAway>().isSo, false)) answer.set_city_fall(true);
  });
});
}  // namespace

void Kingdom::CityFalls(Player& p) {
  MoveCastle(p, SomePlaceFor(p));
  // Offline he can't get the push below, so the answer to his next entering tells him.
  p.Of<FallenWhileAway>().isSo = !p.isOnline;
  PushCityFall push;
  *push.mutable_new_location() = PositionOf(CastleOf(p).tile);
  p.Push(push);
}

Tile Kingdom::SomePlaceFor(Player& p) {
  constexpr int kNearest = 30, kFarthest = 80;  // his neighbours stay within reach
  for (;;) {
    // The angle runs from 0 to 6.27, the distance from 30 to 79 tiles.
    const double angle = chance_() % 628 / 100., far = kNearest + chance_() % (kFarthest - kNearest);
    const Tile aim = kHomeTile + Tile{int(far * std::cos(angle)), int(far * std::sin(angle))};
    // Filled first, so that FreeNear goes by what will stand there.
    Settle(aim, kBlockSide);
    if (const Tile place = FreeNear(aim, 2, 1); !IsInTowerZone(place, 2)) return place;
  }
}

// ---- lines ----

int Kingdom::NewId() {
  return ++lastId_;
}

void Kingdom::PutLine(const ArmyLine& line) {
  lines_[line.id()] = {line, realm_.Now()};
  NewLineResp push;
  *push.add_lines() = line;
  Tell(push, push.ID, [&](int player, Tile center) { return SeesLine(player, center, line); });
}

void Kingdom::RemoveLine(int id) {
  if (!lines_.erase(id)) return;
  DestoryLineResp push;
  push.add_ids(id);
  Tell(push, push.ID, [](int, Tile) { return true; });  // he may have seen it from elsewhere
}

std::optional<ArmyLine> Kingdom::Line(int id) const {
  const auto kept = lines_.find(id);
  if (kept == lines_.end()) return std::nullopt;
  ArmyLine line = kept->second.record;
  LineProgress& progress = *line.mutable_progress();
  // A pass_time of 10 out of 60, kept at 100, is 40 at 130 and stays 60 from 150 on.
  progress.set_pass_time(std::min(progress.pass_time() + realm_.Now() - kept->second.since, progress.total_time()));
  return line;
}

// ---- territories ----

// The client keeps a territory as it first heard of it, so one that changes goes and comes again.
void Kingdom::PutZone(const Thing& thing, int reach, int alliance, int level) {
  // Read before the old zone goes: ZoneAt prefers the oldest, so a changed territory keeps its
  // rank.
  const int madeAt = zones_.contains(thing.id) ? zones_.at(thing.id).create_time() : realm_.Now();
  RemoveZone(thing);
  PushNewTerritory push;
  MapTerritory& zone = *push.mutable_territory();
  // The far corner lies just outside: range 2 with reach 8 covers from -8 up to but not including
  // 10, which is how ZoneAt compares.
  const int beyond = thing.row->range() + reach;
  zone.set_id(thing.id);
  *zone.mutable_ltpos() = PositionOf(thing.tile + Tile{-reach, -reach});
  *zone.mutable_rbpos() = PositionOf(thing.tile + Tile{beyond, beyond});
  zone.set_union_id(alliance);
  zone.set_level(level);
  zone.set_create_time(madeAt);
  zones_[thing.id] = zone;
  Tell(push, push.ID, [&](int, Tile center) { return IsInSight(center, zone); });
}

void Kingdom::RemoveZone(const Thing& thing) {
  if (!zones_.erase(thing.id)) return;
  PushDestroyTerritory push;
  push.set_id(thing.id);
  Tell(push, push.ID, [](int, Tile) { return true; });  // the client keeps them far beyond its view
}

const MapTerritory* Kingdom::ZoneAt(Tile tile) const {
  // Zones may overlap, and the oldest one has the tile. Among equals the id is compared as text,
  // so 10 comes before 9.
  const auto key = [](const MapTerritory& zone) { return std::pair(zone.create_time(), std::to_string(zone.id())); };
  const MapTerritory* oldest = nullptr;
  for (auto& [id, zone] : zones_)
    if (tile.x >= zone.ltpos().x() && tile.x < zone.rbpos().x() && tile.y >= zone.ltpos().y() &&
        tile.y < zone.rbpos().y() && (!oldest || key(zone) < key(*oldest)))
      oldest = &zone;
  return oldest;
}

bool Kingdom::IsInTowerZone(Tile tile, int range) const {
  for (int i = 0; i < range; ++i)
    for (int j = 0; j < range; ++j)
      if (const MapTerritory* zone = ZoneAt(tile + Tile{i, j}); zone && !zone->union_id()) return true;
  return false;
}

// ---- views ----

void Kingdom::Look(Player& p, Tile center) {
  center = {std::clamp(center.x, 0, kSide - 1), std::clamp(center.y, 0, kSide - 1)};
  views_[p.id] = center;
  PushUpdateViewEntity things;
  *things.mutable_center() = PositionOf(center);
  for (Thing* thing : Within(center, kSight)) {
    *things.add_entitys() = Describe(*thing);
    // 250 things go as 100, 100 and 50; the last push goes out even without things and brings the
    // territories.
    if (things.entitys_size() < int(kRecordsAPush)) continue;
    p.Push(things);
    things.clear_entitys();
  }
  for (auto& [id, zone] : zones_)
    if (IsInSight(center, zone)) *things.add_territories() = zone;
  p.Push(things);

  PushUpdateViewLine lines;
  for (auto& [id, kept] : lines_) {
    // Line brings the progress up to date, which the kept record lacks.
    if (SeesLine(p.id, center, kept.record)) *lines.add_lines() = *Line(id);
    if (lines.lines_size() >= int(kRecordsAPush / 4)) p.Push(std::exchange(lines, {}));  // they carry their troops
  }
  p.Push(lines);
}

bool Kingdom::StopLooking(Player& p) {
  return views_.erase(p.id);
}

void Kingdom::Tell(const Message& push, int id, const std::function<bool(int, Tile)>& sees) {
  // Just those who have looked somewhere and not stopped since; the place is the center of their
  // view.
  for (auto [player, center] : views_)
    if (sees(player, center)) realm_.Get(player).Push(push, id);
}

}  // namespace KorvGame::Services
