/*
 * Sends the player to a tile of the map, by a notification in one case and through the manager of
 * map marks in the other.
 */
#include "social/TileLink.h"

#include "core/AppFacade.h"
#include "model/map/Coordinate.h"
#include "model/map/MapMarkMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/MapRecords.pb.h"

namespace KorvGame::TileLink {

void Jump(int x, int y) {
  HOTFIX(x, y);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(x, y, /*isTapped=*/true));
}

void Follow(int x, int y) {
  HOTFIX(x, y);
  PB::Proto::Position tile;
  tile.set_x(x);
  tile.set_y(y);
  MapMarkMgr::Instance()->OnPosLabelEVent(tile);
}

}  // namespace KorvGame::TileLink
