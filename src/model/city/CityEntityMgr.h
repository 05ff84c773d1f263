#pragma once
// The buildings in the city scene by their numbers: made from the server's records, given new ones, taken away. Others
// ask CityMgr.

#include "core/PlayerStore.h"
#include "fsm/EntityMgr.h"
#include "model/city/CityEntity.h"

namespace KorvGame {

class CityEntityMgr : public PlayerStore<CityEntityMgr> {
 public:
  using List = std::vector<CityEntity*>;

  void CreateCityEntity(const BuildInfo* buildInfo);
  void UpdateCityEntity(const BuildInfo* buildInfo);

  CityEntity* GetCityEntityBySID(int serverID) const;
  CityEntity* GetCityEntityByPID(int positionID) const;
  CityEntity* GetCityEntitySingle(BuildType buildType) const;
  CityEntity* GetCityEntitySingle(BuildType buildType, int lv);
  CityEntity* GetCityEntitySingle(BuildType buildType, bool isMaxLv);
  List& GetCityEntityMulti(BuildType buildType);
  List& GetAllResEntity();
  List GetAllCityEntity() const;
  void ForceRefreshComponent();

  static bool IsBarrack(BuildType buildType);
  static bool IsResField(BuildType buildType);
  static bool IsSingleEntity(BuildType buildType);
  static int GetEntityType(BuildType buildType);  // 1: barracks, 2: resource fields, 0: others
  static int GetAbortType(BuildType buildType);   // 0: may stand several times, 1: once

  void DestroyCityEntityBySID(int serverID);
  void DestroyCityEntityByPID(int positionID);
  void DestroyCityEntity(CityEntity* entity);
  void DestroyAll();

 private:
  CityEntityVOPtr MakeVO(const BuildInfo* buildInfo) const;
  void Shown(const CityEntityVOPtr& vo);
  void RefreshUpgrades();

  EntityMgr<CityEntity, CityEntityVO> _cityEntityMgr;
  List _list;  // what the questions about kinds answer with
  bool _isRefreshing = false;
};

}  // namespace KorvGame
