/*
 * Turns the server's soldier stacks into one record a kind, and groups those records for marches
 * and their display. MarchingKindsOf does the filtering, merging and sorting; FreeKindsOf and the
 * TroopsInfo constructors for server messages go through it. The records are shared pointers, so
 * maps, type groups and troop bodies built from one another see the same counts, while the totals
 * they keep are worked out once, on construction.
 */
#include "model/military/TroopsInfo.h"

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIUtil.h"
#include "util/Whole.h"

namespace KorvGame::Map {

MarchSoliderInfoVO::MarchSoliderInfoVO(const SoldierInfo& stack, const SoldierPB& row)
    : Type(row.type()),
      Lv(row.lv()),
      FightingCapcity(int(row.fight())),
      BearLoad(row.load()),
      TotolNum(stack.num()),
      CoreSort(row.defaultsort()),
      Name(row.name().empty() ? "" : UIUtil::XLAT(row.name())),
      IconName(row.icon()),
      Model(row.model()),
      SortType(row.sorttype()) {
  // ServerID names the stack and ConfigID the table row. When stacks are merged later, ServerID
  // stays that of the first.
  SetServerID(stack.id());
  SetConfigID(row.id());
  HOTFIX_CONSTRUCTED(this, stack, row);
}

MarchSoldierMap MarchingKindsOf(const std::vector<SoldierInfo>& stacks) {
  HOTFIX(stacks);
  std::vector<MarchSoliderInfoVOPtr> kinds;
  for (const SoldierInfo& stack : stacks) {
    if (stack.num() < 1) continue;
    const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(stack.cfg_id());
    if (!row || SoldierType(row->type()) == SoldierType::Trap) continue;
    // Two stacks of one row, say 300 and 200, become one record of 500. The search is linear, over
    // the kinds found so far.
    const auto same = std::ranges::find(kinds, row->id(), &MarchSoliderInfoVO::ConfigID);
    if (same == kinds.end())
      kinds.push_back(std::make_shared<MarchSoliderInfoVO>(stack, *row));
    else
      (*same)->TotolNum = Whole(int64_t((*same)->TotolNum) + stack.num());
  }
  // Lower SortType comes first, and within it the higher level, hence the minus sign. Kinds equal
  // in both keep the order in which their stacks came.
  std::ranges::stable_sort(kinds, {}, [](auto& kind) { return std::pair(kind->SortType, -kind->Lv); });
  MarchSoldierMap sorted;
  // The map keeps the order of insertion, so it must be filled after the sort.
  for (auto& kind : kinds) sorted.Set(kind->ConfigID(), kind);
  return sorted;
}

MarchSoldierMap FreeKindsOf(std::vector<SoldierInfo> stacks) {
  HOTFIX(stacks);
  // The list was passed by value, so this removes stacks from a copy and not from the caller's
  // list.
  std::erase_if(stacks, [](const SoldierInfo& stack) { return stack.soldier_state() != SoldierInfo::FLAG; });
  return MarchingKindsOf(stacks);
}

std::vector<SoldierInfo> CopyOfCitySoldiers() {
  HOTFIX();
  std::vector<SoldierInfo> stacks;
  for (auto& stack : ServerDataMgr::Instance()->GetSoldierInfoLst()) stacks.push_back(*stack);
  return stacks;
}

std::string GetSoldierTypeName(SoldierType type) {
  HOTFIX(type);
  constexpr const char* keys[] = {"TheCavalry", "TheInfantry", "TheArcher", "TheChariots"};
  // The keys stand in the order of SoldierType, whose first marching type is 1. The range check
  // comes before the lookup, so a trap or an unknown type gives an empty name and never reads past
  // the array.
  return type >= SoldierType::Cavalry && type <= SoldierType::Chariot ? UIUtil::XLAT(keys[int(type) - 1]) : "";
}

// ---- by type ----

MarchSoldierTypeInfo::MarchSoldierTypeInfo(const std::vector<MarchSoliderInfoVOPtr>& kinds, int type)
    : MarchSoldierType(SoldierType(type)) {
  for (auto& kind : kinds) {
    if (!kind) {
      Debuger::LogError("士兵信息为null");
      continue;
    }
    SoliderInfos.push_back(kind);
    SingleTypeTotalNum += kind->TotolNum;
  }
  // 1999 soldiers give one line, 2000 give two and 10000 give three. For most types the lines are
  // rows of the default four columns; for chariots they are columns of a single row.
  const int lines = SingleTypeTotalNum < 2000 ? 1 : SingleTypeTotalNum < 10000 ? 2 : 3;
  if (MarchSoldierType == SoldierType::Chariot)  // they drive abreast
    SingleTypeRowNum = 1, SingleTypeColumnNum = lines;
  else
    SingleTypeRowNum = lines;
  HOTFIX_CONSTRUCTED(this, kinds, type);
}

void MarchSoldierTypeInfo::Dispose() {
  HOTFIX(this);
  SoliderInfos.clear();
}

MarchSoldierTotalInfo::MarchSoldierTotalInfo(const MarchSoldierMap& soldiers) {
  // Gathers the kinds first and builds the groups afterwards, because a group's totals and lines
  // are worked out in its constructor.
  OrderedMap<int, std::vector<MarchSoliderInfoVOPtr>> byType;
  for (auto& [id, kind] : soldiers) byType[kind->Type].push_back(kind);
  for (auto& [type, kinds] : byType) SoldierTypeInfos.emplace_back(kinds, type);
  HOTFIX_CONSTRUCTED(this, soldiers);
}

// Copies each group, but the copies still point to the same soldier records.
MarchSoldierTotalInfo::MarchSoldierTotalInfo(const std::vector<std::shared_ptr<MarchSoldierTypeInfo>>& groups) {
  for (auto& group : groups)
    if (group)
      SoldierTypeInfos.push_back(*group);
    else
      Debuger::LogError("士兵信息为空");
  HOTFIX_CONSTRUCTED(this, groups);
}

void MarchSoldierTotalInfo::Dispose() {
  HOTFIX(this);
  SoldierTypeInfos.clear();
}

// ---- a body of troops ----

TroopsInfo::TroopsInfo(const Received<SoldierInfo>& soldiers)
    : TroopsInfo(MarchingKindsOf({soldiers.begin(), soldiers.end()})) {
  // The value is seconds a tile, so the largest belongs to the slowest kind: 2 and 5 give 5. The
  // row isn't checked, since MarchingKindsOf has already left out kinds without one. A body built
  // straight from a map skips this step and keeps 0.
  for (auto& [id, kind] : TroopDic)
    MaxSpeed = std::max(MaxSpeed, TableDataMgr::GetTable<SoldierTable>()->GetData(id)->speedser());
  HOTFIX_CONSTRUCTED(this, soldiers);
}

TroopsInfo::TroopsInfo(const PB::Proto::TroopInfo& troop) : TroopsInfo(troop.soldiers()) {
  PlayerInfo = std::make_shared<PB::Proto::BitPlayer>(troop.pinfo());
  if (troop.has_petinfo()) LionPetInfo = std::make_shared<PB::Proto::PetInfo>(troop.petinfo());
  HOTFIX_CONSTRUCTED(this, troop);
}

TroopsInfo::TroopsInfo(const MarchSoldierMap& soldiers) : TroopDic(soldiers) {
  for (auto& [id, kind] : TroopDic) TotalMarchSoldiersNum += kind->TotolNum;
  HOTFIX_CONSTRUCTED(this, soldiers);
}

std::vector<SoldierInfo> TroopsInfo::TroopDicToSoldierList(const MarchSoldierMap& troopDic) {
  HOTFIX(troopDic);
  std::vector<SoldierInfo> stacks;
  for (auto& [id, kind] : troopDic) {
    SoldierInfo& stack = stacks.emplace_back();
    // The stack's id isn't carried over, since a merged record knows just the first of its stacks.
    // The number is the whole TotolNum, not SelectNum, and the state is the one that FreeKindsOf
    // accepts.
    stack.set_id(0);
    stack.set_cfg_id(kind->ConfigID());
    stack.set_num(kind->TotolNum);
    stack.set_soldier_state(SoldierInfo::FLAG);
  }
  return stacks;
}

void TroopsInfo::Dispose() {
  HOTFIX(this);
  TroopDic.Clear();
  MaxSpeed = 0;
  TotalMarchSoldiersNum = 0;
}

}  // namespace KorvGame::Map
