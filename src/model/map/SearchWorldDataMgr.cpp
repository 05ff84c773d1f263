/*
 * Runs the search from the choice of a level to the tile that is shown. The castle's level gives
 * the highest grades, a kind and a level give a row of the world, and the proxy sends that row's
 * number to the server. The reply goes through the manager, which picks the nearest tile not shown
 * yet, and then out as a notification. UpdateSearchTime has to run with each search sent, because
 * it decides whether the list of shown tiles is kept or emptied.
 */
#include "model/map/SearchWorldDataMgr.h"

#include "config/ScoutTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "engine/Clock.h"
#include "model/map/TileGridDataMgr.h"
#include "protocol/MapFeatures.pb.h"
#include "state/UserDataMgr.h"
#include "util/Parse.h"

namespace KorvGame {
namespace {

// By SearchType: its rows of the world, and its column of the grades.
constexpr struct {
  Map::MapEntityType type;
  int child;
  // The getter of the grades column, kept as a member pointer so that one loop can read all kinds.
  // The rows must stand in the order of SearchType, whose value is the index here.
  int (SearchGradePB::*ceiling)() const;
} kSearchKinds[] = {
    {Map::MapEntityType::Monster, 2, &SearchGradePB::monstermaxlv},
    {Map::MapEntityType::Monster, 1, &SearchGradePB::campsitemaxlv},
    {Map::MapEntityType::ResourceField, 1, &SearchGradePB::farmmaxlv},
    {Map::MapEntityType::ResourceField, 2, &SearchGradePB::woodmaxlv},
    {Map::MapEntityType::ResourceField, 3, &SearchGradePB::ironmaxlv},
    {Map::MapEntityType::ResourceField, 4, &SearchGradePB::silvermaxlv},
};

}  // namespace

SearchWorldDataMgr::SearchWorldDataMgr() {
  HOTFIX_CONSTRUCTED(this);
}

std::optional<SearchWorldDataMgr::Grades> SearchWorldDataMgr::GetSearchTypeGrades() {
  HOTFIX(this);
  const int castle = UserDataMgr::Instance()->CastleLv();
  const auto row = TableDataMgr::GetTable<SearchGradeTable>()->GetData(castle);
  if (!row) {
    if (castle) Debuger::LogError("SearchGradePB has no row for castle level {0}", castle);  // 0: nobody plays
    // The grades of an earlier call stay stored, so GetSearchTypeMaxLvl still answers from them.
    return std::nullopt;
  }
  for (size_t type = 0; type < std::size(kSearchKinds); ++type)
    searchTypeGradeInfo[SearchType(type)] = ((*row).*kSearchKinds[type].ceiling)();
  return searchTypeGradeInfo;
}

int SearchWorldDataMgr::GetSearchTypeMaxLvl(SearchType type) const {
  HOTFIX(this, type);
  if (const auto found = searchTypeGradeInfo.find(type); found != searchTypeGradeInfo.end()) return found->second;
  Debuger::LogError("No highest level is known for the search of kind {0}", int(type));
  return -1;
}

int SearchWorldDataMgr::GetCfgIdBySearchTypeAndLvl(SearchType type, int lv) {
  HOTFIX(type, lv);
  // The cast turns a negative kind into a huge number, so this one comparison rejects both ends.
  if (size_t(type) < std::size(kSearchKinds)) {
    const auto& kind = kSearchKinds[size_t(type)];
    for (auto& row : TableDataMgr::GetTable<WorldTable>()->GetAllData())
      if (row->type() == int(kind.type) && row->child() == kind.child && row->lv() == lv) return row->id();
  }
  Debuger::LogError("WorldPB has no row for the search of kind {0}, level {1}", int(type), lv);
  return -1;
}

int SearchWorldDataMgr::GetKillMonsterMaxLv() {
  HOTFIX();
  for (auto& row : TableDataMgr::GetTable<ArgsTable>()->GetAllData()) {
    if (Trimmed(row->name()) != "max_kill_monster_level") continue;
    if (const auto level = Parse<int>(row->value())) return *level;
    // The first row of that name decides; a value that is no number ends in the error below.
    break;
  }
  Debuger::LogError("max_kill_monster_level is missing, or no number");
  return -1;
}

void SearchWorldDataMgr::UpdateSearchTime() {
  HOTFIX(this);
  const double now = Engine::Clock::RealTime();
  // Measured from the search before, not from the first of the series: searches 9 seconds apart go
  // on as one series, while a gap of exactly 10 starts anew.
  oneTimeSearch = lastSearchTime && now - *lastSearchTime < OneSearchTimeInterval;
  if (!oneTimeSearch) lastFoundEntityXY.clear();
  lastSearchTime = now;
}

// Sorts by distance from the own castle and steps outwards with each reply. With tiles 3, 5 and 9
// away, searches in one series show 3, 5, 9 and then 3 again.
FoundEntityVO SearchWorldDataMgr::GetOneTimeSearchVO(FoundEntityVO voOrig) {
  HOTFIX(this, voOrig);
  if (voOrig.positions.empty()) return voOrig;
  const Vec2 castle = TileGridDataMgr::Instance()->SelfCastlePos();
  // Stable, so tiles equally far away stay in the server's order and repeated searches step
  // through them alike.
  std::ranges::stable_sort(voOrig.positions, {}, [castle](Vec2 tile) { return (tile - castle).Length(); });
  Vec2 newPos;
  if (!FindNew(voOrig.positions, newPos)) {
    // All have been shown: forget them and begin again at the nearest.
    lastFoundEntityXY.clear();
    newPos = voOrig.positions.front();
  }
  AddToLastFoundXY(newPos);
  // With no earlier reply stored, the whole sorted list goes back; afterwards just the chosen
  // tile. Either way the first position is the one to show.
  return std::exchange(lastSearchVO, voOrig) ? FoundEntityVO{{newPos}} : voOrig;
}

bool SearchWorldDataMgr::FindNew(const std::vector<Vec2>& positions, Vec2& newPos) const {
  HOTFIX(this, positions, newPos);
  const auto fresh =
      std::ranges::find_if(positions, [&](Vec2 tile) { return !std::ranges::count(lastFoundEntityXY, tile); });
  // (0,0) when nothing is new, which is also a real tile, so callers must go by the result.
  newPos = fresh == positions.end() ? Vec2() : *fresh;
  return fresh != positions.end();
}

void SearchWorldDataMgr::AddToLastFoundXY(Vec2 pos) {
  HOTFIX(this, pos);
  if (!std::ranges::count(lastFoundEntityXY, pos)) lastFoundEntityXY.push_back(pos);
}

// ---- the server ----

KORV_PROXY(SearchWorldProxy)

void SearchWorldProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<PB::Proto::FindEntityReq, PB::Proto::FindEntityResp>({this, &SearchWorldProxy::HandleFindEntityResp});
}

void SearchWorldProxy::SendFindEntityReq(int cfgId) {
  HOTFIX(this, cfgId);
  PB::Proto::FindEntityReq request;
  request.set_cfg_id(cfgId);
  SendRequest(request);
}

void SearchWorldProxy::HandleFindEntityResp(const PB::Proto::FindEntityResp& resp) {
  HOTFIX(this, resp);
  // Any result but 0 counts as a failure. The check for an empty list also makes positions[0]
  // below valid.
  if (resp.result() || resp.postions().empty()) return SendNotification(NotifyPublic::COULD_NOT_FIND);
  FoundEntityVO found;
  for (auto& tile : resp.postions()) found.positions.push_back({float(tile.x()), float(tile.y())});
  found = SearchWorldDataMgr::Instance()->GetOneTimeSearchVO(std::move(found));
  Debuger::Log("Found at {0}, {1}", found.positions[0].x, found.positions[0].y);
  SendNotification(NotifyPublic::QUERY_FIND_ENTITY_RESP, found);
}

}  // namespace KorvGame
