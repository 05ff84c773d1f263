#pragma once
// Soldiers as marches, presets and troop views hold them: one record a kind.

#include <memory>
#include <string>
#include <vector>

#include "fsm/Entity.h"
#include "protocol/MapRecords.pb.h"
#include "state/ServerDataMgr.h"
#include "util/OrderedMap.h"

namespace KorvGame::PB::Table {
class SoldierPB;
}

namespace KorvGame::Map {

// One kind of soldier. ConfigID is its row, ServerID the stack that it came from.
struct MarchSoliderInfoVO : IEntityVO {
  MarchSoliderInfoVO() = default;
  MarchSoliderInfoVO(const SoldierInfo& stack, const PB::Table::SoldierPB& row);  // none of them chosen
  bool operator==(const MarchSoliderInfoVO& other) const { return ConfigID() == other.ConfigID(); }

  int Type = 0;  // SoldierType
  int Lv = 0;
  int FightingCapcity = 0, BearLoad = 0;  // of one soldier
  int TotolNum = 0;
  int SelectNum = 0;  // of those, chosen to march
  int CoreSort = 0;   // the lowest stay at home first
  std::string Name, IconName, Model;
  int SortType = 0;
};
using MarchSoliderInfoVOPtr = std::shared_ptr<MarchSoliderInfoVO>;
using MarchSoldierMap = OrderedMap<int, MarchSoliderInfoVOPtr>;  // by row

// The marching kinds among these stacks, in the order in which they are shown. Traps, empty stacks and unknown kinds
// are left out; stacks of one kind are added up.
MarchSoldierMap MarchingKindsOf(const std::vector<SoldierInfo>& stacks);
// The same of those that are free to go.
MarchSoldierMap FreeKindsOf(std::vector<SoldierInfo> stacks);
std::vector<SoldierInfo> CopyOfCitySoldiers();
std::string GetSoldierTypeName(SoldierType type);  // empty for what never marches

// The kinds of one type: a block of the march window, or a formation.
struct MarchSoldierTypeInfo {
  MarchSoldierTypeInfo() = default;
  MarchSoldierTypeInfo(const std::vector<MarchSoliderInfoVOPtr>& kinds, int type);
  bool operator==(const MarchSoldierTypeInfo& other) const { return MarchSoldierType == other.MarchSoldierType; }
  void Dispose();

  SoldierType MarchSoldierType{};
  std::vector<MarchSoliderInfoVOPtr> SoliderInfos;
  int SingleTypeTotalNum = 0;
  int SingleTypeRowNum = 0, SingleTypeColumnNum = 4;  // of figures
};

// Kinds by their type, in the order in which the types first occur.
struct MarchSoldierTotalInfo {
  explicit MarchSoldierTotalInfo(const MarchSoldierMap& soldiers);
  explicit MarchSoldierTotalInfo(const std::vector<std::shared_ptr<MarchSoldierTypeInfo>>& groups);
  void Dispose();

  std::vector<MarchSoldierTypeInfo> SoldierTypeInfos;
};

// One body of troops outside the city.
struct TroopsInfo {
  TroopsInfo() = default;
  explicit TroopsInfo(const Received<SoldierInfo>& soldiers);
  explicit TroopsInfo(const PB::Proto::TroopInfo& troop);
  explicit TroopsInfo(const MarchSoldierMap& soldiers);  // shares their records
  static std::vector<SoldierInfo> TroopDicToSoldierList(const MarchSoldierMap& troopDic);
  void Dispose();

  MarchSoldierMap TroopDic;
  float MaxSpeed = 0;  // seconds a tile, of the slowest
  int TotalMarchSoldiersNum = 0;
  std::shared_ptr<const PB::Proto::BitPlayer> PlayerInfo;  // these two only from a TroopInfo
  std::shared_ptr<const PB::Proto::PetInfo> LionPetInfo;
};
using TroopsInfoPtr = std::shared_ptr<TroopsInfo>;

}  // namespace KorvGame::Map

template <>
struct std::hash<KorvGame::Map::MarchSoliderInfoVO> {
  size_t operator()(const KorvGame::Map::MarchSoliderInfoVO& kind) const { return kind.ConfigID(); }
};
template <>
struct std::hash<KorvGame::Map::MarchSoldierTypeInfo> {
  size_t operator()(const KorvGame::Map::MarchSoldierTypeInfo& group) const {
    return int(group.MarchSoldierType) + 980000;
  }
};

namespace KorvGame {
using Map::MarchSoldierMap, Map::MarchSoldierTotalInfo, Map::MarchSoldierTypeInfo, Map::MarchSoliderInfoVO,
    Map::MarchSoliderInfoVOPtr, Map::TroopsInfo, Map::TroopsInfoPtr;
}
