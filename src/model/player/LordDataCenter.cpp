/*
 * Sorts the profile's attribute ids into four groups by type and keeps the values last received in
 * a separate map by id. A caller takes ids from a list and looks each one up with GetHeroAttrByID.
 * The lists are empty until InitAttrID has run.
 */
#include "model/player/LordDataCenter.h"

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {

std::vector<int>* LordDataCenter::Group(int type) {
  HOTFIX(this, type);
  // A number that is no propType matches no case and ends at the null below.
  switch (propType(type)) {
    case propType::res:
      return &resAttrIndexLst;
    case propType::develop:
      return &developAttrIndexLst;
    case propType::military:
      return &militaryAttrIndexLst;
    case propType::defend:
      return &defendAttrIndexLst;
  }
  return nullptr;
}

void LordDataCenter::InitAttrID() {
  HOTFIX(this);
  // The filled list doubles as the flag; a second pass would list each id twice.
  if (!totalAttrList.empty()) return;
  for (const auto& row : TableDataMgr::GetTable<AttributeTable>()->GetDataByViewType(1)) {
    if (auto* group = Group(row->type()))
      group->push_back(row->id());
    else
      Debuger::LogError("LordDataCenter InitAttrID() Exception Attr Type!");
    // An id of unknown type is logged but still listed here, so its value is requested although no
    // group has it.
    totalAttrList.push_back(row->id());
  }
}

std::vector<int> LordDataCenter::GetAttrList(int type) const {
  HOTFIX(this, type);
  // The cast only lets Group be reused; the list is copied out unchanged.
  if (const auto* group = const_cast<LordDataCenter*>(this)->Group(type)) return *group;
  Debuger::LogError("LordDataCenter GetAttrLst() Exception Attr Type!");
  return {};
}

const std::vector<int>& LordDataCenter::GetTotalList() const {
  HOTFIX(this);
  return totalAttrList;
}

void LordDataCenter::UpdateHeroAttrDic(const Received<AttrKV>& kvLst) {
  HOTFIX(this, kvLst);
  heroAttrDic.clear();
  for (auto& pair : kvLst) heroAttrDic[pair.id()] = pair.value();
}

bool LordDataCenter::GetHeroAttrByID(int id, int& val) const {
  HOTFIX(this, id, val);
  const auto found = heroAttrDic.find(id);
  // A missing id gives 0 and false, which tells it from a received value of 0.
  val = found == heroAttrDic.end() ? 0 : found->second;
  return found != heroAttrDic.end();
}

void LordDataCenter::UpdateLordName(const std::string& name) {
  HOTFIX(this, name);
  lordName = name;
}
const std::string& LordDataCenter::GetLordName() const {
  HOTFIX(this);
  return lordName;
}
void LordDataCenter::UpdateLordIconID(int id) {
  HOTFIX(this, id);
  lordIconID = id;
}
int LordDataCenter::GetLordIconID() const {
  HOTFIX(this);
  return lordIconID;
}
void LordDataCenter::UpdateChangeNameState(bool state) {
  HOTFIX(this, state);
  isLordChangeName = state;
}
void LordDataCenter::UpdateChangeIconState(bool state) {
  HOTFIX(this, state);
  isLordChangeIcon = state;
}

}  // namespace KorvGame
