#pragma once
// Every thing of the map that the client knows, by the server's number for it. A thing is found here once its model has
// loaded; far from the camera it loses the model and keeps its record and its tiles.

#include <map>
#include <set>
#include <vector>

#include "map/BaseMapEntity.h"
#include "util/Singleton.h"

namespace KorvGame::Map {

class KingdomBuildingEntity;
class MapBuildingEntity;
class MonsterEntity;
class ResTowerEntity;
class UnionBuildingEntity;

class MapEntityMgr : public Singleton<MapEntityMgr> {
 public:
  void OnDestroy() override;

  // ---- where models hang, in the scene that is shown ----
  static SceneObject* MapEntityRoot();
  static SceneObject* MapMarchRoot();
  static SceneObject* MapTerrianRoot();
  static inline Ref<SceneObject> GuideEntityRoot, GuideTerrianRoot;  // the prologue's scene puts its own here
  static inline Ref<SceneObject> StageMarchRoot;                     // and so does the campaign's

  // ---- news from the server ----
  void CreateMapEntity(const PB::Proto::MapEntity& record);  // or updates it
  // Of a thing far away: only one that is known takes the record, and it gets no model for that.
  void UpdateFarEntity(const PB::Proto::MapEntity& record);
  void DestroyMapEntity(int serverID);  // a monster lingers for a moment
  void ClearInVisableEntity();
  // Things near the camera that have lost their model and are not among these have gone unseen.
  void ClearVanishedEntity(const std::set<int>& pushed);
  void ClearAllEntitys();

  static TileDataPtr SetTileData(BaseMapEntity* entity);
  static void SetPosition(BaseMapEntity* entity);

  // ---- none for an unknown number, and for a thing of another kind ----
  BaseMapEntity* GetMapEntity(int serverID) const;
  MapBuildingEntity* GetMapBuildingEntity(int serverID) const;
  MonsterEntity* GetMapMonsterEntity(int serverID) const;
  UnionBuildingEntity* GetUnionBuildingEntity(int serverID) const;
  KingdomBuildingEntity* GetKingdomBuildingEntity(int serverID) const;
  std::shared_ptr<BaseMapBuildVO> GetEntityVO(int serverID) const;

  std::vector<MapBuildingEntity*> GetMapResEntityList() const;  // castles and tents too
  std::vector<MonsterEntity*> GetMapMonsterEntityList() const;
  std::vector<ResTowerEntity*> GetResTowerEntityList() const;

 private:
  using EntityPtr = std::shared_ptr<BaseMapEntity>;
  template <class VO, class TEntity>
  void ICreate(const PB::Proto::MapEntity& record, bool isNear);
  template <class TEntity>
  std::vector<TEntity*> GetEntityOneTypeList() const;
  void Take(const PB::Proto::MapEntity& record, bool isNear);
  void Loaded(int serverID, bool isLoaded);
  void Remove(int serverID);

  OrderedMap<int, EntityPtr> _entities;
  std::map<int, EntityPtr> loading_;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapEntityMgr;
}
