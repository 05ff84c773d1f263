// What can be forged, what that takes, and what is in the forge now.

#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipUtl.h"
#include "state/ServerDataMgr.h"
#include "util/StrUtil.h"

namespace KorvGame {

// A lord may forge ahead, up to the next fifth level above his own.
EquipDataMgr::Equips EquipDataMgr::GetForgeItemsList(int lordLevel, EquipPartID part) const {
  HOTFIX(this, lordLevel, part);
  Equips targets;
  const auto type = equipIdType.find(part);
  if (type == equipIdType.end()) return targets;
  // The ceiling is the next multiple of five strictly above the lord's level: level 12 gives 12 +
  // 5 - 2 = 15, while level 15 gives 20, not 15. An unknown part has already returned an empty
  // list. The configuration id fills both the first and the third field of the entry.
  for (auto& row : TableDataMgr::GetTable<EquipLvTable>()->GetAllData())
    if (row->lv() <= lordLevel + 5 - lordLevel % 5 && row->parttype() == type->second)
      targets.push_back({row->id(), int(part), row->id(), 0});
  return targets;
}

// Rebuilds the list of needs for cfgId, with the stock as it is now, and answers whether they are
// met. The old list is emptied first, or a second check would append the same needs again. An
// unknown cfgId gives false.
bool EquipDataMgr::CheckForgeDependency(int cfgId) {
  HOTFIX(this, cfgId);
  ResetForgeDependency(cfgId);
  const auto row = TableDataMgr::GetTable<EquipLvTable>()->GetData(cfgId);
  if (!row) return false;
  // The member pointer picks how stock is counted, so both cells share one parser. A cell
  // "101,2|102,1" adds two needs: 2 of id 101 and 1 of id 102. A pair in which either half is no
  // number is skipped.
  auto add = [&](const std::string& cell, int (EquipDataMgr::*stock)(int) const) {
    for (auto& [what, count] : EquipUtl::PairsOf(cell))
      if (int id = 0, need = 0; StrUtil::ReadInt(what, id) && StrUtil::ReadInt(count, need))
        AddToForgeDependency(cfgId, {id, need, (this->*stock)(id)});
  };
  // Pieces go in before materials, and the index given to GetItemDependInfor follows this order.
  add(row->needequip(), &EquipDataMgr::CheckSingleEquipDependency);
  add(row->needitems(), &EquipDataMgr::CheckMaterialStockNum);
  return PassForgeDependency(cfgId);
}

void EquipDataMgr::ResetForgeDependency(int cfgId) {
  HOTFIX(this, cfgId);
  if (const auto needs = _forgeDependency.find(cfgId); needs != _forgeDependency.end()) needs->second.clear();
}

int EquipDataMgr::CheckSingleEquipDependency(int cfgId) const {
  HOTFIX(this, cfgId);
  return int(GetEquipsByCfgID(cfgId).size());
}

int EquipDataMgr::CheckMaterialStockNum(int itemId) const {
  HOTFIX(this, itemId);
  // An id without a row in ItemTable counts as 0, and the server's data is not asked.
  return TableDataMgr::GetTable<ItemTable>()->GetData(itemId) ? ServerDataMgr::Instance()->GetItemInfoNum(itemId) : 0;
}

void EquipDataMgr::AddToForgeDependency(int cfgId, const ItemForgeDependency& need) {
  HOTFIX(this, cfgId, need);
  _forgeDependency[cfgId].push_back(need);
}

bool EquipDataMgr::PassForgeDependency(int cfgId) const {
  HOTFIX(this, cfgId);
  const auto needs = _forgeDependency.find(cfgId);
  // An id without an entry fails, but an entry with an empty list passes, since all_of holds for
  // nothing.
  return needs != _forgeDependency.end() && std::ranges::all_of(needs->second, &ItemForgeDependency::PassDepend);
}

const std::map<int, std::vector<EquipDataMgr::ItemForgeDependency>>& EquipDataMgr::ForgeDependency() const {
  HOTFIX(this);
  return _forgeDependency;
}

std::optional<EquipDataMgr::ItemForgeDependency> EquipDataMgr::GetItemDependInfor(int cfgId, int index) const {
  HOTFIX(this, cfgId, index);
  const auto needs = _forgeDependency.find(cfgId);
  // The cast turns a negative index into a huge number, so one comparison rejects both ends of the
  // range.
  if (needs == _forgeDependency.end() || size_t(index) >= needs->second.size()) return {};
  return needs->second[index];
}

void EquipDataMgr::SetSvrPush(const MakeEquipChangePush& push) {
  HOTFIX(this, push);
  // Each push gets an object of its own, so a pointer handed out earlier by GetSvrPush keeps the
  // state it was taken with.
  svrPushEquipInfo = std::make_shared<MakeEquipChangePush>(push);
}

std::shared_ptr<const MakeEquipChangePush> EquipDataMgr::GetSvrPush() const {
  HOTFIX(this);
  return svrPushEquipInfo;
}

void EquipDataMgr::ClearSvrPush() {
  HOTFIX(this);
  svrPushEquipInfo = nullptr;
}

}  // namespace KorvGame
