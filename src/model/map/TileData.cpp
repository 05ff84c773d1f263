/*
 * Names a tile's ownership for display as text, empties a shared record in place, and tells a
 * thing that was destroyed from one that was never there.
 */
#include "model/map/TileData.h"

#include "util/Hotfix.h"

namespace KorvGame::Map {

std::string BelongOccuyState::ToString() const {
  HOTFIX(this);
  // Indexed by the enum's value, so the order must follow MapBelong, and kOccupy that of
  // MapOccupy.
  constexpr const char* kBelong[] = {"Neutrality", "Self", "Ally", "Enemy", "Allied", "NonAllied"};
  constexpr const char* kOccupy[] = {"UnOccupy", "SelfOccupy", "AllyOccupy", "AllyOccupyAndSelfStationed",
                                     "EnemyOccupy"};
  return std::string(kBelong[int(MapBelongState)]) + "--" + kOccupy[int(MapOccupyState)];
}

void TileData::Reset() {
  HOTFIX(this);
  MapEntity = nullptr;
  ServerID = TileID = OwnerID = 0;
  Type = MapEntityType::Empty;
}

bool TileData::IsGone() const {
  HOTFIX(this);
  // The reference was set once but leads to nothing now; one that is plainly empty doesn't count
  // as gone.
  return !MapEntity.SameAs({}) && !MapEntity.Base();
}

}  // namespace KorvGame::Map
