/*
 * Keeps three lookups from plot and building kind to the server's numbers of buildings.
 * CityEntityMgr adds a building before its visual starts to load and removes it once the entity is
 * destroyed, so a number found here may belong to a building that can't be fetched yet. A kind
 * goes either into the single map or into the list map, and adding and removing choose by the same
 * test on the record's row.
 */
#include "model/city/CityEntityMapping.h"

#include "config/CityTables.h"

namespace KorvGame {
namespace {

// By its plot's kind: fields and gold mines.
bool StandsSeveralTimes(const CityEntityVO& vo) {
  return vo.BuildData->about() == 2 || vo.BuildData->about() == 3;
}

template <class Key>
int Find(const std::map<Key, int>& dict, Key key) {
  const auto found = dict.find(key);
  return found == dict.end() ? -1 : found->second;
}

}  // namespace

void CityEntityMapping::AddMapping(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  positionDict[vo.PositionID] = vo.ServerID();
  if (!StandsSeveralTimes(vo)) {
    buildTypeSingleDict[vo.Type] = vo.ServerID();
    return;
  }
  auto& ids = buildTypeMultiDict[vo.Type];
  // Adding a building twice leaves the list as it is: 9 added to {5, 9} changes nothing.
  if (std::ranges::find(ids, vo.ServerID()) == ids.end()) ids.push_back(vo.ServerID());
}

int CityEntityMapping::GetPositionIDMapping(int positionID) const {
  HOTFIX(this, positionID);
  return Find(positionDict, positionID);
}

int CityEntityMapping::GetBuildTypeSingleMapping(BuildType buildType) const {
  HOTFIX(this, buildType);
  return Find(buildTypeSingleDict, buildType);
}

const std::vector<int>& CityEntityMapping::GetBuildTypeMultiMapping(BuildType buildType) const {
  HOTFIX(this, buildType);
  // Static, because a reference to it is handed out and must outlive the call.
  static const std::vector<int> kNone;
  const auto found = buildTypeMultiDict.find(buildType);
  return found == buildTypeMultiDict.end() ? kNone : found->second;
}

void CityEntityMapping::RemoveMapping(const CityEntityVO* vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // The plot may have a new owner by now: if 7 stood on it and 9 was added since, the plot already
  // answers 9, and removing 7 must leave that alone.
  if (GetPositionIDMapping(vo->PositionID) == vo->ServerID())
    RemoveMappingByPID(vo->PositionID);  // else the next one's
  if (StandsSeveralTimes(*vo))
    RemoveMultiMappingByType(vo->Type, vo->ServerID());
  else if (GetBuildTypeSingleMapping(vo->Type) == vo->ServerID())
    RemoveSingleMappingByType(vo->Type);
}

void CityEntityMapping::RemoveMappingByPID(int positionID) {
  HOTFIX(this, positionID);
  positionDict.erase(positionID);
}

void CityEntityMapping::RemoveSingleMappingByType(BuildType buildType) {
  HOTFIX(this, buildType);
  buildTypeSingleDict.erase(buildType);
}

void CityEntityMapping::RemoveMultiMappingByType(BuildType buildType, int serverID) {
  HOTFIX(this, buildType, serverID);
  const auto found = buildTypeMultiDict.find(buildType);
  if (found == buildTypeMultiDict.end()) return;
  std::erase(found->second, serverID);
  if (found->second.empty()) buildTypeMultiDict.erase(found);
}

void CityEntityMapping::DestroyAll() {
  HOTFIX(this);
  positionDict.clear();
  buildTypeSingleDict.clear();
  buildTypeMultiDict.clear();
}

}  // namespace KorvGame
