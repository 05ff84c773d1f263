#pragma once
// Who employs the player's workers. The server counts them; here buildings are sorted into the lists that the worker
// window and the overview show.

#include <map>
#include <set>

#include "config/records/CellRecords.pb.h"
#include "core/PlayerStore.h"
#include "model/city/CityEntityVO.h"

namespace KorvGame {

enum class WorkerShowType {
  Build = 0,        // whoever has workers, or needs them to be finished
  Development = 1,  // being built or upgraded; for the overview
  Military = 2,
  Resource = 3,
};

// BuildPB.ManageType: what workers do where nothing is being built.
namespace ManageType {
enum Type : int { Military = 1, Resource = 2 };
}

// A building as the worker windows show it, at one moment.
class WorkerVO {
 public:
  explicit WorkerVO(const CityEntityVO& vo);

  int ServerID = 0;
  std::string Name;  // language key
  std::string Icon;
  int Level = 0;  // the one it is getting, while it is built
  BuildType Type = BuildType::Null;
  int ManageType = 0;
  int WorkerNum = 0, WorkerNumMin = 0, WorkerNumMax = 0;
  int ProductBaseSpeed = 0, ProductPlusSpeed = 0;  // an hour: by its level, and on top of it
  int WorkerPlusSpeed = 0;                         // by each worker, in ten-thousandths
  CityState State = CityState::Null;
  std::shared_ptr<TimeInfo> WorkProgress;  // may be none
  bool IsShowTime = false;                 // workers shorten a time; else they give a bonus
  int LastUpdateProgressTime = 0;
  float Completeness = 0;
  float SpeedAttr = 0;  // of the running work, in ten-thousandths
  Vec3 BuildPos;

  bool IsBuilding() const;
  int CompareTo(const WorkerVO& vo) const;  // most workers first, then by kind

 private:
  void GetSpeedArgs();
  static int GetBaseSpeed(const PB::Table::AddAttributeList& list, std::string_view name);
  static int GetSpeed(const std::vector<AttrKV>& list, int id);
};

class WorkerDataMgr : public PlayerStore<WorkerDataMgr> {
 public:
  using WorkerList = std::vector<std::shared_ptr<WorkerVO>>;

  WorkerShowType TabType = WorkerShowType::Build;  // shown by the worker window

  void Init();  // from the buildings of the city, whenever it has been built
  // A building has changed. What the open window lists stays there until it closes.
  void UpdateWorkerInfo(const CityEntityVO& vo, bool isView);
  void AddBuildList(const CityEntityVO& vo);
  void RemoveBuildList(const CityEntityVO& vo);
  void RemoveList();

  void InitList(bool isShowType);  // the window's rows; isShowType: begin with the first tab
  void InitListData(WorkerShowType tabType, const std::set<int>& list);
  void AddShopDict(WorkerShowType tabType, WorkerList list);

  const std::set<int>* GetWorkerList(WorkerShowType type) const;  // numbers of buildings
  const WorkerList* GetList();                                    // the rows of TabType, sorted; may be none
  int GetListCount();
  std::shared_ptr<WorkerVO> GetItemVO(int index);  // from 0

 private:
  std::set<int>* StaffList(const CityEntityVO& vo);

  std::set<int> _developmentList, _buildList, _militaryList, _resourceList;
  std::set<int> _removeList;  // leave _buildList when the window closes
  std::map<WorkerShowType, WorkerList> _workerDict;
};

}  // namespace KorvGame
