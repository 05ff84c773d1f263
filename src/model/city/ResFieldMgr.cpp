/*
 * Remembers for each resource building the server time at which its present production began, by
 * the building's number. InitData fills this from the server's records, ReMatchData brings it in
 * line with the buildings in the city, and the other methods follow single buildings and harvests.
 * GetLastInterval turns a start into elapsed seconds, from which output can be reckoned.
 */
#include "model/city/ResFieldMgr.h"

#include <set>

#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "login/FromAbove.h"
#include "model/city/CityEntity.h"
#include "model/city/CityEntityMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_FILLS(ResFieldMgr, InitData)

void ResFieldMgr::InitData(const google::protobuf::RepeatedPtrField<BuildInfo>& BuildInfoLst) {
  HOTFIX(this, BuildInfoLst);
  Dict.Clear();
  for (const BuildInfo& info : BuildInfoLst) {
    const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(info.config_id());
    // A repeated number keeps its first start. Only numbers already stored are noticed, so a
    // repeat among other kinds of building passes silently.
    if (Dict.Contains(info.id()))
      Debuger::LogError("ResFieldMgr InitData() ServerID Repeated {0}", info.id());
    else if (!level)
      Debuger::LogError("InitData No Find Cfg ID {0}", info.config_id());
    else if (CityEntityMgr::IsResField(BuildType(level->buildtype())) && info.has_working_progress())
      Dict.Set(info.id(), info.working_progress().begin_time());
  }
}

void ResFieldMgr::ReMatchData(const std::vector<CityEntity*>& CityEntities) {
  HOTFIX(this, CityEntities);
  std::set<int> working;
  for (const CityEntity* field : CityEntities) {
    const CityEntityVOPtr vo = field->EntityVO();
    if (!vo || !vo->WorkTimeInfo) continue;
    Dict.Add(vo->ServerID(), vo->WorkTimeInfo->StartTime());
    working.insert(vo->ServerID());
  }
  // Walks over a copy, because Remove changes Dict during the loop. What goes are the buildings
  // that no longer stand or have no work time.
  for (auto& [id, start] : OrderedMap(Dict))
    if (!working.contains(id)) Dict.Remove(id);
}

void ResFieldMgr::UpdateData(const CityEntityVO& VO) {
  HOTFIX(this, VO);
  // A building without a work time keeps the start it had.
  if (VO.WorkTimeInfo) Dict.Set(VO.ServerID(), VO.WorkTimeInfo->StartTime());
}

void ResFieldMgr::UpdateDataAsNow(const std::vector<int>& ServerIDS) {
  HOTFIX(this, ServerIDS);
  const int now = TimeDataMgr::Instance()->ServerTime();
  for (int id : ServerIDS)
    if (int* start = Dict.Find(id)) *start = now;
}

// One that was called off while it was still being built has never produced anything, nor does a locked mine.
void ResFieldMgr::RemoveData(const CityEntityVO& VO) {
  HOTFIX(this, VO);
  // Remove stands first in the condition so that it runs in every case; the rest only decides
  // whether a missing entry is worth an error.
  if (!Dict.Remove(VO.ServerID()) && VO.Level > 0 && !VO.IsLocked)
    Debuger::LogError("ResFieldMgr RemoveData() No Find Data {0}", VO.ServerID());
}

bool ResFieldMgr::ContainsData(const CityEntityVO& VO) const {
  HOTFIX(this, VO);
  if (Dict.Contains(VO.ServerID())) return true;
  Debuger::LogError("ResFieldMgr ContainsData() No Find Data {0}", VO.ServerID());
  return false;
}

int ResFieldMgr::GetLastInterval(int ServerID) const {
  HOTFIX(this, ServerID);
  const int* start = Dict.Find(ServerID);
  // Started at 1000 and asked at 1600, this gives 600. An unknown building gives 0, just like one
  // that has begun this second.
  return start ? TimeDataMgr::Instance()->ServerTime() - *start : 0;
}

}  // namespace KorvGame
