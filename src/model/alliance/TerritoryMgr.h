#pragma once
// The alliance's plan of buildings: the table says what there can be, the server what is open and what stands.

#include <map>

#include "config/AllianceTables.h"
#include "core/PlayerStore.h"
#include "protocol/Territory.pb.h"

namespace KorvGame {

enum class UnionBuildType { None = 0, Territory = 1, Functionality = 2, Res = 3 };
enum class UnionBuildListState { None = 0, NotOpen = 1, CanPlace = 2, Placed = 3, NoDefense = 4, HasDefense = 5 };

// What is being placed on the map.
struct TerritoryVO {
  int PlanID = 0;
  int BuildID = 0;  // the row of its building site
};

class TerritoryMgr : public PlayerStore<TerritoryMgr> {
 public:
  void ResetData();
  void UpdateData(
      const google::protobuf::RepeatedPtrField<PB::Proto::UnionBuildPlan>& plans);  // the first of an id counts
  bool CheckExistData(int planID) const;
  const PB::Proto::UnionBuildPlan* GetDataByPlanID(int planID) const;
  UnionBuildListState GetState(int planID) const;

  UnionCityPlanTable::Rows GetTableDataByType(int type) const;
  UnionCityPlanTable::Row GetTableDataByPlanID(int planID) const;
  int GetPlanIDByBuildID(int buildID) const;  // -1: none
  void Sort(UnionCityPlanTable::Rows& rows) const;
  std::string GetIconNameByBuildID(int buildID) const;
  std::string GetTypeName(UnionBuildType type) const;
  std::string GetTypeDesc(UnionBuildType type) const;

 private:
  std::map<int, PB::Proto::UnionBuildPlan> dicData;
};

}  // namespace KorvGame
