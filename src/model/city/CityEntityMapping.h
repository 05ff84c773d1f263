#pragma once
// Which building stands on which plot, and which there are of a kind: the numbers of all that are shown or on their
// way.

#include <map>

#include "core/PlayerStore.h"
#include "model/city/CityEntityVO.h"

namespace KorvGame {

class CityEntityMapping : public PlayerStore<CityEntityMapping> {
 public:
  void AddMapping(const CityEntityVO& vo);
  int GetPositionIDMapping(int positionID) const;                               // -1: none
  int GetBuildTypeSingleMapping(BuildType buildType) const;                     // -1: none
  const std::vector<int>& GetBuildTypeMultiMapping(BuildType buildType) const;  // in the order they came

  void RemoveMapping(const CityEntityVO* vo);
  void RemoveMappingByPID(int positionID);
  void RemoveSingleMappingByType(BuildType buildType);
  void RemoveMultiMappingByType(BuildType buildType, int serverID);
  void DestroyAll();

 private:
  std::map<int, int> positionDict;
  std::map<BuildType, int> buildTypeSingleDict;
  std::map<BuildType, std::vector<int>> buildTypeMultiDict;
};

}  // namespace KorvGame
