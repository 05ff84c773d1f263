/*
 * Sorts the city's buildings by number into overlapping sets and turns these into rows for the
 * worker window. Init fills the sets from the city, and UpdateWorkerInfo moves a building between
 * them when it changes. InitList copies the state of that moment into rows, which GetList sorts,
 * so later changes to the sets show up in the rows after another InitList. RemoveList carries out
 * the removals that UpdateWorkerInfo put off.
 */
#include "model/city/WorkerDataMgr.h"

#include "config/AttrID.h"
#include "config/CityTables.h"
#include "core/AppFacade.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"

namespace KorvGame {
namespace {

// What a field yields an hour: in its level's row, and as the server counts it. Stone is what the iron mine gives in
// both, and iron comes from the silver mine.
struct Output {
  BuildType type = BuildType::Null;
  std::string_view name;
  int id = 0;
};
constexpr Output kOutputs[] = {{BuildType::Farm, "FoodSpeed", AttrID::FoodSpeed},
                               {BuildType::Sawmill, "WoodSpeed", AttrID::WoodSpeed},
                               {BuildType::IronMine, "StoneSpeed", AttrID::StoneSpeed},
                               {BuildType::SilverMine, "IronSpeed", AttrID::IronSpeed}};

// A type without a row in the table gets a default Output, so callers need no null check.
Output OutputOf(BuildType type) {
  const auto* found = std::ranges::find(kOutputs, type, &Output::type);
  return found == std::end(kOutputs) ? Output() : *found;
}

// True while work is going on, not once it is finished. WorkerVO::IsBuilding tests the same two
// states; keep them in step.
bool IsBuilt(const CityEntityVO& vo) {
  return vo.State == CityState::Construct || vo.State == CityState::Upgrade;
}

}  // namespace

// ---- a row ----

WorkerVO::WorkerVO(const CityEntityVO& vo)
    : ServerID(vo.ServerID()),
      Name(vo.BuildData->name()),
      Icon(vo.LvData->buildicon()),
      Level(vo.LvData->lv()),
      Type(vo.Type),
      ManageType(vo.BuildData->managetype()),
      WorkerNum(vo.WorkerNum),
      State(vo.State),
      LastUpdateProgressTime(vo.LastUpdateProgressTime),
      Completeness(vo.Completeness),
      BuildPos(vo.Position) {
  // Reads State, which the initialiser list has already set.
  if (IsBuilding()) {
    // The row describes the level being built: an upgrade from 4 to 5 shows Level 5 and the
    // workers that level 5 needs. Without a next level the present one serves.
    const BuildLvPB& next = vo.NextLvData ? *vo.NextLvData : *vo.LvData;
    WorkProgress = vo.BuildTimeInfo;
    WorkerNumMin = next.workder();
    WorkerNumMax = UserDataMgr::Instance()->PeopleLimit();
    Level = next.lv();
    IsShowTime = true;
  } else {
    WorkProgress = vo.WorkTimeInfo;
    WorkerNumMax = vo.LvData->produceworkervol();
    if (ManageType == ManageType::Military) {
      GetSpeedArgs();
      IsShowTime = State == CityState::Product;
      if (IsShowTime) SpeedAttr = vo.SpeedAttribute;
    } else if (ManageType == ManageType::Resource) {
      const Output output = OutputOf(Type);
      ProductBaseSpeed = GetBaseSpeed(vo.LvData->addattribute(), output.name);
      // The attributes hold the total, so the base is taken off: 1200 in all with a base of 1000
      // leaves 200 on top.
      ProductPlusSpeed = GetSpeed(vo.Attributes, output.id) - ProductBaseSpeed;
      WorkerPlusSpeed = Helper::GetWorkerProductSpeed();
    }
  }
  HOTFIX_CONSTRUCTED(this, vo);
}

bool WorkerVO::IsBuilding() const {
  HOTFIX(this);
  return State == CityState::Construct || State == CityState::Upgrade;
}

void WorkerVO::GetSpeedArgs() {
  HOTFIX(this);
  WorkerPlusSpeed = Type == BuildType::University ? Helper::GetWorkerResearchSpeed() : Helper::GetWorkerTrainSpeed();
}

int WorkerVO::GetBaseSpeed(const PB::Table::AddAttributeList& list, std::string_view name) {
  HOTFIX(list, name);
  for (const auto& attribute : list.attributes())
    if (attribute.name() == name) return attribute.value();
  return 0;
}

int WorkerVO::GetSpeed(const std::vector<AttrKV>& list, int id) {
  HOTFIX(list, id);
  for (const AttrKV& attribute : list)
    if (attribute.id() == id) return attribute.value();
  return 0;
}

int WorkerVO::CompareTo(const WorkerVO& vo) const {
  HOTFIX(this, vo);
  // The negated count puts more workers first in ascending order: 5 against 3 compares -5 with -3
  // and gives -1. Equal counts fall back on Type.
  const auto order = std::pair(-WorkerNum, Type) <=> std::pair(-vo.WorkerNum, vo.Type);
  return (order > 0) - (order < 0);
}

// ---- who belongs where ----

void WorkerDataMgr::Init() {
  HOTFIX(this);
  for (auto* list : {&_developmentList, &_militaryList, &_resourceList}) list->clear();
  for (CityEntity* entity : CityMgr::GetAllEntity()) {
    if (!entity->EntityVO()) continue;
    const CityEntityVO& vo = *entity->EntityVO();
    const int id = vo.ServerID();
    // Work in progress puts a building into both lists even without workers, and keeps it out of
    // the staff lists until the work ends.
    if (IsBuilt(vo)) {
      _developmentList.insert(id);
      _buildList.insert(id);
      continue;
    }
    if (vo.WorkerNum > 0) _buildList.insert(id);
    if (auto* staff = StaffList(vo)) staff->insert(id);
  }
}

// Where the building is listed while nothing is built on it.
std::set<int>* WorkerDataMgr::StaffList(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  const int kind = vo.BuildData->managetype();
  if (kind == ManageType::Military) return &_militaryList;
  return kind == ManageType::Resource && vo.LvData->produceworkervol() > 0 ? &_resourceList : nullptr;
}

void WorkerDataMgr::UpdateWorkerInfo(const CityEntityVO& vo, bool isView) {
  HOTFIX(this, vo, isView);
  const int id = vo.ServerID(), kind = vo.BuildData->managetype();
  const bool isStaff = kind == ManageType::Military || kind == ManageType::Resource;
  // While the Build tab is on view, a military or resource building that drops to 0 workers keeps
  // its entry, and its number is noted for RemoveList. Off view it leaves at once.
  if (isView && TabType == WorkerShowType::Build && isStaff) {
    _buildList.insert(id);
    if (vo.WorkerNum == 0) _removeList.insert(id);
  } else if (vo.WorkerNum != 0) {
    _buildList.insert(id);
  } else {
    _buildList.erase(id);
  }
  // One branch runs on every call, so BUILD_WORKER_UPDATE goes out each time, after the sets have
  // changed.
  if (IsBuilt(vo))
    AddBuildList(vo);
  else
    RemoveBuildList(vo);
}

// Leaving the staff lists keeps a building from being listed as staffed and as under work at once.
// Erasing a number that isn't there does nothing, so repeated calls do no harm.
void WorkerDataMgr::AddBuildList(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  _developmentList.insert(vo.ServerID());
  _militaryList.erase(vo.ServerID());
  _resourceList.erase(vo.ServerID());
  AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_WORKER_UPDATE);
}

void WorkerDataMgr::RemoveBuildList(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  _developmentList.erase(vo.ServerID());
  // Asked anew with the present level, so a resource building whose new level takes workers is
  // listed from here on.
  if (auto* staff = StaffList(vo)) staff->insert(vo.ServerID());
  AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_WORKER_UPDATE);
}

void WorkerDataMgr::RemoveList() {
  HOTFIX(this);
  // The exchange empties _removeList while the loop runs over the old numbers.
  for (int id : std::exchange(_removeList, {})) _buildList.erase(id);
}

// Points to the live set, which goes on changing with later updates.
const std::set<int>* WorkerDataMgr::GetWorkerList(WorkerShowType type) const {
  HOTFIX(this, type);
  switch (type) {
    case WorkerShowType::Build:
      return &_buildList;
    case WorkerShowType::Development:
      return &_developmentList;
    case WorkerShowType::Military:
      return &_militaryList;
    case WorkerShowType::Resource:
      return &_resourceList;
  }
  return nullptr;
}

// ---- the window's rows ----

void WorkerDataMgr::InitList(bool isShowType) {
  HOTFIX(this, isShowType);
  // Needed because AddShopDict uses try_emplace, which would keep the old rows of a tab.
  _workerDict.clear();
  // Development gets no rows, so GetList returns nullptr if TabType is set to it.
  for (WorkerShowType tab : {WorkerShowType::Build, WorkerShowType::Military, WorkerShowType::Resource})
    InitListData(tab, *GetWorkerList(tab));
  if (isShowType) TabType = WorkerShowType::Build;
}

void WorkerDataMgr::InitListData(WorkerShowType tabType, const std::set<int>& list) {
  HOTFIX(this, tabType, list);
  WorkerList rows;
  // Numbers whose building is no longer found are skipped, so there may be fewer rows than
  // numbers.
  for (int id : list)
    if (CityEntity* entity = CityMgr::GetEntityBySID(id); entity && entity->EntityVO())
      rows.push_back(std::make_shared<WorkerVO>(*entity->EntityVO()));
  AddShopDict(tabType, std::move(rows));
}

void WorkerDataMgr::AddShopDict(WorkerShowType tabType, WorkerList list) {
  HOTFIX(this, tabType, list);
  _workerDict.try_emplace(tabType, std::move(list));
}

const WorkerDataMgr::WorkerList* WorkerDataMgr::GetList() {
  HOTFIX(this);
  const auto it = _workerDict.find(TabType);
  if (it == _workerDict.end()) return nullptr;
  // Stable: rows are asked for one by one.
  std::ranges::stable_sort(it->second, [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
  return &it->second;
}

int WorkerDataMgr::GetListCount() {
  HOTFIX(this);
  // Goes through GetList and therefore sorts as well; a tab without rows counts 0.
  const WorkerList* list = GetList();
  return list ? int(list->size()) : 0;
}

// The index refers to the sorted rows of the current TabType, so it means another building after a
// change of tab. Outside the range the result is nullptr.
std::shared_ptr<WorkerVO> WorkerDataMgr::GetItemVO(int index) {
  HOTFIX(this, index);
  const WorkerList* list = GetList();
  return list && index >= 0 && index < int(list->size()) ? (*list)[index] : nullptr;
}

}  // namespace KorvGame
