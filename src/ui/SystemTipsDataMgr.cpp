/*
 * Remembers a level, a state, a soldier and a technology for each building, in four separate maps.
 * The Update methods overwrite, so a caller that wants to compare old and new has to read the old
 * value first. InitBuildLevelDic fills the levels from a whole list, while the other maps get one
 * entry at a time.
 */
#include "ui/SystemTipsDataMgr.h"

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "protocol/CityRecords.pb.h"

namespace KorvGame {
namespace {

constexpr int kUnknownLevel = 10000;

// Searches without adding an entry, so asking about a building doesn't make the IsKeyExsit methods
// report it as known.
int Get(const std::unordered_map<int, int>& of, int id, int otherwise = 0) {
  const auto found = of.find(id);
  return found == of.end() ? otherwise : found->second;
}

}  // namespace

void SystemTipsDataMgr::InitBuildLevelDic(const google::protobuf::RepeatedPtrField<PB::Proto::BuildInfo>& list) {
  HOTFIX(this, list);
  for (auto& info : list) {
    // The message brings a config id, and the level stands in that id's table row. A building
    // without a row is logged and skipped, and the rest still go in.
    if (const auto row = TableDataMgr::GetTable<BuildLvTable>()->GetData(info.config_id()))
      UpdateLevelDicData(info.build_position(), row->lv());
    else
      Debuger::LogError("build info is null");
  }
}

void SystemTipsDataMgr::UpdateSoldierDicData(int id, int cfgID) {
  HOTFIX(this, id, cfgID);
  soldierDic[id] = cfgID;
}
void SystemTipsDataMgr::UpdateTechDicData(int id, int cfgID) {
  HOTFIX(this, id, cfgID);
  techDic[id] = cfgID;
}
void SystemTipsDataMgr::UpdateStateDicData(int id, int state) {
  HOTFIX(this, id, state);
  buildStateDic[id] = state;
}
void SystemTipsDataMgr::UpdateLevelDicData(int id, int level) {
  HOTFIX(this, id, level);
  buildLevelDic[id] = level;
}

int SystemTipsDataMgr::GetSoldierDicData(int id) const {
  HOTFIX(this, id);
  return Get(soldierDic, id);
}
int SystemTipsDataMgr::GetTechDicData(int id) const {
  HOTFIX(this, id);
  return Get(techDic, id);
}
int SystemTipsDataMgr::GetStateDicData(int id) const {
  HOTFIX(this, id);
  // 0 may be a stored state or a missing one; IsKeyExsitInStateDic tells them apart.
  return Get(buildStateDic, id);
}
int SystemTipsDataMgr::GetLevelDicData(int id) const {
  HOTFIX(this, id);
  return Get(buildLevelDic, id, kUnknownLevel);
}

void SystemTipsDataMgr::RemoveSoldierDicData(int id) {
  HOTFIX(this, id);
  // GetSoldierDicData gives 0 for this id afterwards; erasing an id that isn't there changes
  // nothing.
  soldierDic.erase(id);
}
void SystemTipsDataMgr::RemoveTechDicData(int id) {
  HOTFIX(this, id);
  techDic.erase(id);
}
bool SystemTipsDataMgr::IsKeyExsitInStateDic(int id) const {
  HOTFIX(this, id);
  return buildStateDic.count(id);
}
bool SystemTipsDataMgr::IsKeyExsitInLevelDic(int id) const {
  HOTFIX(this, id);
  return buildLevelDic.count(id);
}

bool SystemTipsDataMgr::IsSoldierBuildType(int type) const {
  HOTFIX(this, type);
  // Relies on the order of BuildType: whatever lies from HallOfWar to Chariot counts, both ends
  // included.
  return BuildType(type) >= BuildType::HallOfWar && BuildType(type) <= BuildType::Chariot;
}
bool SystemTipsDataMgr::IsResearchBuildType(int type) const {
  HOTFIX(this, type);
  return BuildType(type) == BuildType::University;
}

}  // namespace KorvGame
