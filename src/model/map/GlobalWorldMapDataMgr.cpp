/*
 * Turns the login service's server list into one record per kingdom, keyed by server id, and works
 * out how much ground to lay. UpdateData replaces the whole set, and the getters find nothing
 * before its first call.
 */
#include "model/map/GlobalWorldMapDataMgr.h"

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "login/FromAbove.h"
#include "login/LoginService.pb.h"

namespace KorvGame {

KORV_FILLS(GlobalWorldMapDataMgr, UpdateData)

GlobalWorldMapVO::GlobalWorldMapVO(const GameServerInfo& server, int listed)
    : ServerID(server.id()),
      KingdomID(std::max(server.order(), 1)),
      KingdomName(server.servername()),
      KingName(server.kingname()),
      IsSelf(ServerID == GameServerMgr::LastServerID()) {
  if (const auto row = TableDataMgr::GetTable<GlobalWorldMapTable>()->GetDataByKingdom(KingdomID)) {
    // A border shows once at least as many servers are listed as the row asks: with kingdomtop 9
    // it is there for 9 servers, not for 8.
    IsShowLineU = listed >= row->kingdomtop();
    IsShowLineD = listed >= row->kingdombottom();
    IsShowLineL = listed >= row->kingdomleft();
    IsShowLineR = listed >= row->kingdomright();
    ResID = row->kingdomres();
    Position = Vec2{float(row->xvalue()), float(row->yvalue())} * GlobalWorldMapConst::MapOffset;
  }
  HOTFIX_CONSTRUCTED(this, server, listed);
}

void GlobalWorldMapDataMgr::UpdateData(const GameServerMgr::ServerList& list) {
  HOTFIX(this, list);
  constexpr float kCellPixels = 160, kGroundPixels = 512;
  constexpr int kMargin = 3;  // cells
  // Counts the inactive servers too, although they get no record below.
  const int listed = int(list.size());
  _dict.clear();
  for (auto& server : list)
    if (server->state() != int(ServerState::UNACTIVE))
      _dict[server->id()] = std::make_shared<GlobalWorldMapVO>(*server, listed);
  // For 10 servers, 3.16 + 1 rounds up to 5 cells, the margin makes 8, and 8 * 160 / 512 = 2.5
  // rounds up to 3.
  MapSize = int(std::ceil((std::ceil(std::sqrt(float(listed)) + 1) + kMargin) * kCellPixels / kGroundPixels));
}

const std::map<int, GlobalWorldMapDataMgr::VOPtr>& GlobalWorldMapDataMgr::GetData() const {
  HOTFIX(this);
  return _dict;
}

GlobalWorldMapDataMgr::VOPtr GlobalWorldMapDataMgr::GetGlobalWorldMapVO(int serverID) const {
  HOTFIX(this, serverID);
  const auto found = _dict.find(serverID);
  return found == _dict.end() ? nullptr : found->second;
}

// Null while the player's server is inactive or not in the list.
GlobalWorldMapDataMgr::VOPtr GlobalWorldMapDataMgr::GetMyselfVO() const {
  HOTFIX(this);
  return GetGlobalWorldMapVO(GameServerMgr::LastServerID());
}

}  // namespace KorvGame
