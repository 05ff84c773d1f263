#pragma once
// Where messages and reports name a place, a tap leads there.

namespace KorvGame::TileLink {

void Jump(int x, int y);    // the map goes to the tile, and opens it
void Follow(int x, int y);  // the same, after the camera has let go of a march

}  // namespace KorvGame::TileLink
