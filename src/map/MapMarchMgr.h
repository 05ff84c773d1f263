#pragma once
// All lines of the kingdom's map by their numbers, and those of the campaign's scene.

#include <map>

#include "map/March.h"

namespace KorvGame::Map {

class MapMarchMgr : public Singleton<MapMarchMgr> {
 public:
  using Complete = Delegate<void(March*)>;  // none when it could not be loaded; never called for one that ended first

  void CreateMapMarch(const PB::Proto::ArmyLine& line, Complete complete = {});  // or updates it
  March* GetMapMarch(int id) const;
  void DestroyMapMarch(int id);
  void ClearInVisableMarch();  // other players' lines out of view give their objects back
  void RemoveFromDic(March* march);
  void DestroyDelayed(March* march);  // one that was removed so
  bool IsCanMoveCity() const;
  bool IsCanRandMoveCity() const;
  MarchRootEntity* CurrentMarchRoot() const;  // that the camera follows

  void CreatePVEMarch(Vec2 worldStart, Vec2 worldEnd, int id, int startTime, Complete complete = {});
  void DestroyPVEMarch(int id);
  void DestroyAllPVEMarch();

  // For the stores and services.
  void ShowLine(const PB::Proto::ArmyLine& line, Action whenShown);
  MarchRootVOPtr GetLine(int id) const;

  void OnDestroy() override;

 private:
  using Lines = std::map<int, std::shared_ptr<March>>;
  void Create(Lines& lines, const MarchRootVOPtr& vo, Complete complete);
  static void Destroy(Lines& lines, int id);
  void DestroyAllMarch();

  Lines marchDict, pveMarchDict;
  std::vector<std::shared_ptr<March>> delayed_;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapMarchMgr;
}
