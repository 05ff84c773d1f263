// Finding one's way in the kingdom: marks, the search, and where the alliance lives.

#include "protocol/MapFeatures.pb.h"
#include "services/Alliance.h"
#include "services/Kingdom.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

// Registers handlers with On for a player's map marks, for the search and for the places of his
// alliance; each reads a request and fills the answer it is handed. The marks live in the player's
// MapMarks, which adding, deleting and fetching share. The search and the alliance's view keep no
// state here and ask the Kingdom anew for each request.
constexpr int kMostMarks = 100, kTooManyMarks = 3201;
constexpr int kSearchRadius = 160, kMostFinds = 10;

struct MapMarks {
  std::vector<MapLabel> all;  // the oldest first
};

void AddMark(Player& p, const MarkLocationReq& ask, MarkLocationResp& answer) {
  auto& marks = p.Of<MapMarks>().all;
  // The size is in bytes, so a name in multi-byte letters reaches 120 with fewer letters.
  Require(!ask.mark().name().empty() && ask.mark().name().size() <= 120);
  Require(marks.size() < kMostMarks, kTooManyMarks);
  marks.push_back(*answer.mutable_mark() = ask.mark());
  answer.set_total(int(marks.size()));
}

// Of two marks on one tile the newer goes, as in the client.
void DeleteMarks(Player& p, const DeleteMarkReq& ask, DeleteMarkResp& answer) {
  auto& marks = p.Of<MapMarks>().all;
  for (auto& place : ask.ids()) {
    const auto newest = std::find_if(marks.rbegin(), marks.rend(),
                                     [&](auto& mark) { return TileOf(mark.position()) == TileOf(place); });
    if (newest == marks.rend()) continue;
    // A reverse iterator's base lies one place past its element, hence the step before it: for the
    // last of three marks, next(newest).base() is begin + 2, that very mark.
    marks.erase(std::next(newest).base());
    *answer.add_ids() = place;
  }
}

// In widening circles, since looking settles the land.
void Search(Player& p, const FindEntityReq& ask, FindEntityResp& answer) {
  const auto isSought = [&](const Thing& thing) { return thing.row->id() == ask.cfg_id() && !thing.owner; };
  const Tile home = World(p).CastleOf(p).tile;
  std::vector<Thing*> found;
  // The radius goes 40, 80, 160. Each wider look replaces the finds of the last one, and ten finds
  // end the search early.
  for (int radius = kSearchRadius / 4; radius <= kSearchRadius && found.size() < kMostFinds; radius *= 2)
    found = World(p).Near(home, radius, isSought);
  found.resize(std::min<size_t>(found.size(), kMostFinds));
  for (const Thing* thing : found) *answer.add_postions() = PositionOf(thing->tile);
  // Set when nothing was found, so zero means success.
  answer.set_result(found.empty());
}

void ShowAlliance(Player& p, const WorldMapInfoReq&, WorldMapInfoResp& answer) {
  constexpr int kFortress = 1;  // among an alliance's buildings
  const Alliance& ours = OwnAlliance(p);
  Kingdom& world = World(p);
  *answer.mutable_unionleader() = PositionOf(world.CastleOf(ours.Leader()).tile);
  for (Player* member : ours.Players())
    if (member != &p && member != &ours.Leader()) *answer.add_unionmember() = PositionOf(world.CastleOf(*member).tile);
  *answer.mutable_unioncastle() = PositionOf({-1, -1});
  // The place (-1, -1) set above stays in the answer if no building here is a fortress of this
  // alliance.
  for (Thing* building : world.All(ThingKind::AllianceBuilding))
    if (building->row->child() == kFortress && world.Describe(*building).owner().union_id() == ours.id)
      *answer.mutable_unioncastle() = PositionOf(building->tile);
}

const Feature wayfinding([] {
  On([](Player& p, const FetchMarkReq&, FetchMarkResp& answer) {
    for (auto& mark : p.Of<MapMarks>().all) *answer.add_marks() = mark;
  });
  On(AddMark);
  On(DeleteMarks);
  On(Search);
  On(ShowAlliance);
});

}  // namespace
}  // namespace KorvGame::Services
