#pragma once
// The one place that answers questions about the buildings of the player's city. Buildings are found once their visual
// has loaded. A list of GetEntityMulti or GetAllResEntity is good until the next such question.

#include <string>
#include <vector>

#include "model/city/CityEntity.h"

namespace KorvGame {

class Area;
class AreaGroup;

class CityMgr {
 public:
  static CityEntity* GetEntityBySID(int serverID);
  static CityEntity* GetEntityByPID(int positionID);
  static CityEntity* GetEntitySingle(BuildType buildType);
  static CityEntity* GetEntitySingle(BuildType buildType, int lv);
  static CityEntity* GetEntitySingle(BuildType buildType, bool isMaxLv);
  static std::vector<CityEntity*>& GetEntityMulti(BuildType buildType);
  static std::vector<CityEntity*>& GetAllResEntity();
  static std::vector<CityEntity*> GetAllEntity();
  static bool IsBarrack(BuildType buildType);
  static bool IsResField(BuildType buildType);

  static void CreateEntity(const BuildInfo* info);
  static void UpdateEntity(const BuildInfo* info);
  static void ForceRefreshComponent();
  static void DestroyEntityBySID(int serverID);
  static void DestroyEntityByPID(int positionID);
  static void DestroyEntity(CityEntity* entity);

  // Plots and land groups.
  static void AddArea(int positionID, Area* area);
  static void SetAreaActive(int positionID, bool isActive);
  static Area* GetArea(int positionID);
  static Vec3 GetAreaPosition(int positionID);
  static Area* GetAreaActive(int about);
  static void AddAreaGroup(const std::string& name, AreaGroup* areaGroup);
  static void SetAreaGroupActive(const std::string& name, bool isActive);
  static AreaGroup* GetAreaGroup(const std::string& name);
};

}  // namespace KorvGame
