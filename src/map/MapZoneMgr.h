#pragma once
// The territories that the client knows, and which of them claims each tile. Where they overlap, the older one does.

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "model/map/TileData.h"
#include "protocol/MapView.pb.h"
#include "util/Singleton.h"

namespace KorvGame::Map {

class ZoneBorderEntity;
class ZoneBorderVO;

class MapZoneMgr : public Singleton<MapZoneMgr> {
 public:
  using TerritoryPtr = std::shared_ptr<const PB::Proto::MapTerritory>;
  using Sorted = std::map<std::string, TerritoryPtr>;  // by "time-id", as texts

  MapZoneMgr();
  void OnDestroy() override;

  // The claim on a tile; none without one, and beyond the map.
  TileDataPtr Get(int x, int y) const;
  void Set(int x, int y, TileDataPtr claim);

  // ---- where something may be built ----
  bool IsCastleUnionPolygon(Vec2 tilePos) const;      // nobody's land
  bool IsOtherUnionPolygon(Vec2 tilePos) const;       // the own alliance's
  bool IsTowerUnionPolygon(Vec2 tilePos) const;       // and there, where towers may stand
  bool IsResTowerArea(Vec2 tilePos, int grid) const;  // grid 1: that tile; else any of two by two

  // ---- territories come and go ----
  const Sorted& UpdateMapZoneSort(const std::vector<TerritoryPtr>& zones);
  const Sorted& UpdateMapZoneSort(const TerritoryPtr& zone);
  void ClearZoneData();                                          // all claims, before they are made anew
  void CreateMapZone(const PB::Proto::MapTerritory& territory);  // one that is shown keeps its first record
  void UpdateMapZone();                                          // both, for all, at once
  void ClearInVisableZone();
  void ClearMapZone(int serverID);
  void Clear();

  ZoneBorderEntity* GetZone(int serverID) const;  // once its outline has loaded

 private:
  using EntityPtr = std::shared_ptr<ZoneBorderEntity>;
  void CheckSortZoneDict(const TerritoryPtr& zone);
  void Loaded(int serverID, bool isLoaded);
  void ClearZone(int serverID);
  void EndEntity(int serverID);
  const ZoneBorderVO* ShownZoneAt(Vec2 tilePos) const;
  bool _oneInTowerArea(Vec2 pos) const;
  void HandleUnionIdChanged(int unionID);

  Sorted _sortZoneDict;
  std::map<int, EntityPtr> _zoneBorderDict, loading_;
  std::unordered_map<int, TileDataPtr> GridData;  // by x and y; few tiles are claimed
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapZoneMgr;
}
