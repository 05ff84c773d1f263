/*
 * Works out how far each planned building of the alliance has come, by joining the table's rows
 * with the server's plans under the same plan id. The plans sit in dicData, and GetState reads
 * both sides. UpdateData adds only ids it does not hold yet, so ResetData has to come first when
 * known plans are to be replaced. The remaining methods read the tables and the translated texts
 * alone and do not depend on the server's data.
 */
#include "model/alliance/TerritoryMgr.h"

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "ui/UIUtil.h"

namespace KorvGame {

namespace {

// Gives the language key of the title, and GetTypeDesc adds "Desc" to it: Res yields "ResBuilding"
// and "ResBuildingDesc". For a type without texts it is null, which both callers log and turn into
// an empty string.
const char* TitleKeyOf(UnionBuildType type) {
  switch (type) {
    case UnionBuildType::Territory:
      return "FortBuilding";
    case UnionBuildType::Functionality:
      return "FunctionalityBuilding";
    case UnionBuildType::Res:
      return "ResBuilding";
    default:
      return nullptr;
  }
}

}  // namespace

// ---- what the server says ----

void TerritoryMgr::ResetData() {
  HOTFIX(this);
  dicData.clear();
}

void TerritoryMgr::UpdateData(const google::protobuf::RepeatedPtrField<PB::Proto::UnionBuildPlan>& plans) {
  HOTFIX(this, plans);
  for (auto& plan : plans) dicData.emplace(plan.plan_id(), plan);
}

bool TerritoryMgr::CheckExistData(int planID) const {
  HOTFIX(this, planID);
  return dicData.contains(planID);
}

const PB::Proto::UnionBuildPlan* TerritoryMgr::GetDataByPlanID(int planID) const {
  HOTFIX(this, planID);
  // The pointer leads into the map, whose entries do not move when others are added, so it holds
  // until ResetData.
  return CheckExistData(planID) ? &dicData.at(planID) : nullptr;
}

// The tests run from least to most progress and each relies on the one before: the entity may be
// read only once the plan is known to have one.
UnionBuildListState TerritoryMgr::GetState(int planID) const {
  HOTFIX(this, planID);
  const auto* plan = GetDataByPlanID(planID);
  if (!plan) return UnionBuildListState::NotOpen;
  if (!plan->has_entity()) return UnionBuildListState::CanPlace;
  // A finished building has another row than its site.
  if (const auto row = GetTableDataByPlanID(planID); row && row->buildid() == plan->entity().cfg_id())
    return UnionBuildListState::Placed;
  // Reached by a building site, or by a plan without a table row, which cannot be recognised as
  // finished. The mere presence of the garrison pair counts, not its value.
  for (auto& state : plan->entity().state_pairs())
    if (state.id() == PB::Proto::ReadBuildingResp::STATE_GARRISON) return UnionBuildListState::HasDefense;
  return UnionBuildListState::NoDefense;
}

// ---- what the tables say ----

UnionCityPlanTable::Rows TerritoryMgr::GetTableDataByType(int type) const {
  HOTFIX(this, type);
  return TableDataMgr::GetTable<UnionCityPlanTable>()->GetDataLstByType(type);
}

UnionCityPlanTable::Row TerritoryMgr::GetTableDataByPlanID(int planID) const {
  HOTFIX(this, planID);
  return TableDataMgr::GetTable<UnionCityPlanTable>()->GetData(planID);
}

int TerritoryMgr::GetPlanIDByBuildID(int buildID) const {
  HOTFIX(this, buildID);
  if (const auto row = TableDataMgr::GetTable<UnionCityPlanTable>()->GetDataByBuildID(buildID)) return row->id();
  Debuger::LogError("Territory GetPlanIDByBuildID No Find BuildID {0}", buildID);
  return -1;
}

void TerritoryMgr::Sort(UnionCityPlanTable::Rows& rows) const {
  HOTFIX(this, rows);
  // Ascending, and rows with the same sort number keep the order they came in. Every row is
  // dereferenced, so none may be null.
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->sort(); });
}

std::string TerritoryMgr::GetIconNameByBuildID(int buildID) const {
  HOTFIX(this, buildID);
  const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(buildID);
  // An unknown building gives an empty name without a log line, unlike GetPlanIDByBuildID.
  return row ? row->icon() : "";
}

std::string TerritoryMgr::GetTypeName(UnionBuildType type) const {
  HOTFIX(this, type);
  if (const char* key = TitleKeyOf(type)) return UIUtil::XLAT(key);
  Debuger::LogError("Territory GetTypeName No Find Type {0}", int(type));
  return "";
}

std::string TerritoryMgr::GetTypeDesc(UnionBuildType type) const {
  HOTFIX(this, type);
  if (const char* key = TitleKeyOf(type)) return UIUtil::XLAT(std::string(key) + "Desc");
  Debuger::LogError("Territory GetTypeDesc No Find Type {0}", int(type));
  return "";
}

}  // namespace KorvGame
