/*
 * Keeps copies of the records the game server sends and answers lookups on them. A record mostly
 * carries ids, so questions about kinds and types are settled by the row of that id in the config
 * tables. Item counts that arrive through ResetItemInfoDic and RegulateItemInfoDic pass through
 * SetCount, which tells the listeners; buildings are also handed to UserDataMgr, which takes the
 * castle's level from them. Land is different: InitLandGroup builds the groups from the tables,
 * and that has to happen before EnableLandGroups can open any.
 */
#include "state/ServerDataMgr.h"

#include <algorithm>
#include <limits>

#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "state/UserDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {
namespace {

// Received messages are gone after their handler; the store keeps records of its own.
template <class T>
std::vector<std::shared_ptr<T>> Kept(const Received<T>& list) {
  std::vector<std::shared_ptr<T>> kept;
  for (auto& record : list) kept.push_back(std::make_shared<T>(record));
  return kept;
}

// Returns a copy of the value, or an empty one (null pointer, 0) for a missing key. Unlike
// operator[] it works on a const map and adds no entry.
template <class Map, class Key>
auto Find(const Map& map, const Key& key) -> decltype(map.begin()->second) {
  auto it = map.find(key);
  return it == map.end() ? decltype(map.begin()->second)() : it->second;
}

}  // namespace

// ---- buildings ----

void ServerDataMgr::UpdateBuildInfoDic(const Received<BuildInfo>& list) {
  HOTFIX(this, list);
  // An empty list is reported and changes nothing; it doesn't mean that the city has no buildings.
  if (list.empty()) return Debuger::LogError("Server BuildInfoList is Null");
  for (auto& info : list) UpdateBuildInfo(info);
}

void ServerDataMgr::UpdateBuildInfo(const BuildInfo& info) {
  HOTFIX(this, info);
  // A new record takes the place of the old one, so a pointer fetched earlier still shows the old
  // state. It is stored before UserDataMgr hears of it, because a castle above the gift's limit
  // sends a notification from there, and its receivers should find the new building here.
  buildInfoDic_.Set(info.build_position(), std::make_shared<BuildInfo>(info));
  UserDataMgr::Instance()->UpdateCastleLv(info);
}

const OrderedMap<int, ServerDataMgr::BuildInfoPtr>& ServerDataMgr::GetBuildInfoDic() const {
  HOTFIX(this);
  return buildInfoDic_;
}

ServerDataMgr::BuildInfoPtr ServerDataMgr::GetBuildInfo(int positionId) const {
  HOTFIX(this, positionId);
  return buildInfoDic_.Get(positionId);
}

ServerDataMgr::BuildInfoPtr ServerDataMgr::GetBuildInfoByBuildType(int buildType) const {
  HOTFIX(this, buildType);
  for (auto& [position, info] : buildInfoDic_) {
    auto row = TableDataMgr::GetTable<BuildLvTable>()->GetData(info->config_id());
    if (!row) {
      Debuger::LogError("ServerDataMgr GetBuildInfoByBuildType() No Find buildLvData {0}", info->config_id());
      return nullptr;
    }
    if (row->buildtype() == buildType) return info;
  }
  return nullptr;
}

std::vector<ServerDataMgr::BuildInfoPtr> ServerDataMgr::GetBuildInfoListByBuildType(int buildType) const {
  HOTFIX(this, buildType);
  std::vector<BuildInfoPtr> found;
  for (auto& [position, info] : buildInfoDic_) {
    auto row = TableDataMgr::GetTable<BuildLvTable>()->GetData(info->config_id());
    // Unlike GetBuildInfoByBuildType, a building without a row is reported and skipped, and the
    // search goes on.
    if (!row)
      Debuger::LogError("BuildLvPB ID={0}Not Find", info->config_id());
    else if (row->buildtype() == buildType)
      found.push_back(info);
  }
  return found;
}

void ServerDataMgr::RemoveBuildInfo(int positionId) {
  HOTFIX(this, positionId);
  buildInfoDic_.Remove(positionId);
}

// ---- items ----

void ServerDataMgr::UpdateItemInfoDic(const Received<ItemsField>& list) {
  HOTFIX(this, list);
  // Puts in a new record even for an item already held, whereas SetCount changes the count inside
  // the held one. Items missing from the list stay.
  for (auto& item : list) itemInfoDic_[item.item_id()] = std::make_shared<ItemsField>(item);
}

void ServerDataMgr::ResetItemInfoDic(const Received<ItemsField>& list) {
  HOTFIX(this, list);
  for (auto& item : list) SetCount(item, item.count());
}

void ServerDataMgr::RegulateItemInfoDic(const Received<ItemsField>& list) {
  HOTFIX(this, list);
  for (auto& item : list) {
    auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id());
    // An item without a row is still counted; just a row that says equipment is passed over.
    if (row && row->postype() == PosTypeDefine::EQUIP) continue;
    // The held count is read anew for each entry, so an item listed twice adds up: 5 held, then +2
    // and +3, gives 7 and then 10. The sum is made in 64 bits, since two ints could overflow.
    SetCount(item, int64_t(GetItemInfoNum(item.item_id())) + item.count());
  }
}

// Listeners hear of each item before the next one of the same push changes.
void ServerDataMgr::SetCount(const ItemsField& received, int64_t count) {
  HOTFIX(this, received, count);
  // The 64-bit count is brought back to int here, for the record and the listeners alike.
  const int id = received.item_id(), now = Whole(count);
  ItemPtr held = GetItemInfo(id);
  if (!held) {
    held = itemInfoDic_[id] = std::make_shared<ItemsField>(received);
    // The copied record still carries the count of the message, which for RegulateItemInfoDic is a
    // change; it is replaced by the count now held.
    held->set_count(now);
    OnItemAdded(id, now, now);
    OnItemChanged(id, now, now);
    return;
  }
  // Has to be taken before set_count overwrites the old count. With 5 held and a new count of 8,
  // listeners get 8 and +3; with a new count of 0 they get 0 and -5.
  const int change = Whole(count - held->count());
  held->set_count(now);
  if (now > 0) return OnItemChanged(id, now, change);
  // Erased before the listeners are called, so that one who looks the item up finds it gone. The
  // local pointer keeps the record alive until the end of the method. A removal is announced
  // twice, as removed and as changed, so a listener for changes alone misses nothing.
  itemInfoDic_.erase(id);
  OnItemRemoved(id, 0, change);
  OnItemChanged(id, 0, change);
}

ServerDataMgr::ItemPtr ServerDataMgr::GetItemInfo(int id) const {
  HOTFIX(this, id);
  return Find(itemInfoDic_, id);
}

void ServerDataMgr::GetItemInfo(int id, ItemPtr& itemsField) const {
  HOTFIX(this, id, itemsField);
  itemsField = GetItemInfo(id);
  if (itemsField) return;
  // With no row in the item table the caller is left with a null pointer.
  if (!TableDataMgr::GetTable<ItemTable>()->GetData(id)) return Debuger::LogError("ItemPB ID={0}Not Find", id);
  // This record belongs to the caller and isn't put in the store, so the item still counts as not
  // held.
  itemsField = std::make_shared<ItemsField>();
  itemsField->set_item_id(id);
  itemsField->set_count(0);
}

int ServerDataMgr::GetItemInfoNum(int id) const {
  HOTFIX(this, id);
  auto held = GetItemInfo(id);
  return held ? held->count() : 0;
}

int ServerDataMgr::GetItemInfoBaseNum(int type) const {
  HOTFIX(this, type);
  // UpdateItemInfoDic stores counts as they come, so a negative one is possible and is raised to 0
  // here.
  return std::max(GetItemInfoNum(type), 0);
}

// The common walk behind the searches by type. The map is unordered, so callers that show the
// result must sort it themselves.
std::vector<ServerDataMgr::ItemPtr> ServerDataMgr::HeldItems(const std::function<bool(const ItemPB&)>& wanted) const {
  HOTFIX(this, wanted);
  std::vector<ItemPtr> found;
  for (auto& [id, item] : itemInfoDic_) {
    auto row = TableDataMgr::GetTable<ItemTable>()->GetData(id);
    if (!row)
      Debuger::LogError("ItemPB ID={0}Not Find", id);
    else if (wanted(*row))
      found.push_back(item);
  }
  return found;
}

std::vector<ServerDataMgr::ItemPtr> ServerDataMgr::GetItemInfoFromType(int type) const {
  HOTFIX(this, type);
  return HeldItems([=](const ItemPB& row) { return row.type() == type; });
}

std::vector<ServerDataMgr::ItemPtr> ServerDataMgr::GetItemInfoFromTypeAndSub(int type, int subType) const {
  HOTFIX(this, type, subType);
  return HeldItems([=](const ItemPB& row) { return row.type() == type && row.subtypes() == subType; });
}

std::vector<ServerDataMgr::ItemPtr> ServerDataMgr::GetItemsByPosType(int posType) const {
  HOTFIX(this, posType);
  std::vector<ItemPtr> found;
  auto& rows = TableDataMgr::GetTable<ItemTable>()->GetAllData();
  if (rows.empty()) Debuger::LogError("GetItemsByPosType - ItemTable is null!");
  // Walks the table and not the held items, so the result follows the order of the table's rows.
  for (auto& row : rows)
    if (row->postype() == posType)
      if (auto held = GetItemInfo(row->id())) found.push_back(held);
  return found;
}

// ---- the lord's attributes ----

void ServerDataMgr::UpdateHeroAttrDic(const Received<AttrKV>& list) {
  HOTFIX(this, list);
  // Attributes that the new list leaves out are forgotten, not kept at their old value.
  heroAttrDic_.clear();
  for (auto& attr : list) heroAttrDic_[attr.id()] = attr.value();
}

bool ServerDataMgr::GetHeroAttrByID(int id, int& val) const {
  HOTFIX(this, id, val);
  // Sets val to 0 when the attribute is absent; the returned bool tells that apart from a stored
  // 0.
  val = Find(heroAttrDic_, id);
  return heroAttrDic_.contains(id);
}

void ServerDataMgr::ClearHeroAttr() {
  HOTFIX(this);
  heroAttrDic_.clear();
}

// ---- soldiers ----

void ServerDataMgr::UpdateSoliderInfoLst(const Received<SoldierInfo>& soldierInfoLst) {
  HOTFIX(this, soldierInfoLst);
  soldierInfoLst_ = Kept(soldierInfoLst);
}

// Gives out the list itself, so whatever a caller changes in it changes the store, until the next
// update replaces the list.
ServerDataMgr::SoldierList& ServerDataMgr::GetSoldierInfoLst() {
  HOTFIX(this);
  return soldierInfoLst_;
}

int ServerDataMgr::GetNormalSoldier(SoldierType soldierType) const {
  HOTFIX(this, soldierType);
  // A number cast to SoldierType can lie outside the enum, so the range 1 to 5 is checked first.
  if (soldierType < SoldierType::Cavalry || soldierType > SoldierType::Trap) {
    Debuger::LogError("ServerDataMgr GetNormalSoldier() soldierType={0}", int(soldierType));
    return 0;
  }
  int64_t sum = 0;
  for (auto& stack : soldierInfoLst_) {
    if (stack->soldier_state() != SoldierInfo::FLAG) continue;
    auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(stack->cfg_id());
    if (!row) {
      Debuger::LogError("ServerDataMgr GetNormalSoldier() No Find SoldierPB {0}", stack->cfg_id());
      // One free stack without a row makes the whole answer 0, even if others were already added
      // up; a partial sum isn't given out.
      return 0;
    }
    // Summed in 64 bits and narrowed once at the end. Free cavalry stacks of 300 and 200 give 500;
    // a stack in another state was skipped above.
    if (row->type() == int(soldierType)) sum += stack->num();
  }
  return Whole(sum);
}

// ---- workers on resource fields ----

void ServerDataMgr::UpdateResFieldPopulationLst(const Received<BuildPeopleInfo>& list) {
  HOTFIX(this, list);
  resFieldPopulationLst_ = Kept(list);
}

void ServerDataMgr::ZeroResFieldPopulationLst() {
  HOTFIX(this);
  // The fields stay in the list with their ids and progress; just their workers go to 0.
  for (auto& field : resFieldPopulationLst_) field->set_num(0);
}

// Shares the stored record, so UpdateResFieldPopulationByID can write through the pointer. Null
// for an unknown field.
std::shared_ptr<BuildPeopleInfo> ServerDataMgr::FindPeople(int id) const {
  HOTFIX(this, id);
  auto it = std::ranges::find_if(resFieldPopulationLst_, [id](auto& field) { return field->id() == id; });
  return it == resFieldPopulationLst_.end() ? nullptr : *it;
}

void ServerDataMgr::UpdateResFieldPopulationByID(int id, int curPopulation, const Progress& progress) {
  HOTFIX(this, id, curPopulation, progress);
  auto field = FindPeople(id);
  if (!field) {
    // A field not yet known is added; the local pointer and the list share the new record, so the
    // writes below reach the store.
    field = resFieldPopulationLst_.emplace_back(std::make_shared<BuildPeopleInfo>());
    field->set_id(id);
  }
  field->set_num(curPopulation);
  *field->mutable_next_active_time() = progress;
}

int ServerDataMgr::GetResFieldPopulationByID(int id) const {
  HOTFIX(this, id);
  if (auto field = FindPeople(id)) return field->num();
  Debuger::Log("ServerDataMgr GetResFieldPopulationByID() No Find Res Field population info! {0}", id);
  return 0;
}

Progress ServerDataMgr::GetResFieldProgressByID(int id) const {
  HOTFIX(this, id);
  if (auto field = FindPeople(id)) return field->next_active_time();
  // A field without a record is logged as plain information and gives an empty progress.
  Debuger::Log("ServerDataMgr GetResFieldProgressByID() No Find Res Field population info! {0}", id);
  return {};
}

// ---- land outside the walls ----

void ServerDataMgr::InitLandGroup() {
  HOTFIX(this);
  outCityLandGroupDic_.Clear();  // a second reply would double the positions
  auto* groups = TableDataMgr::GetTable<BuildPositionGroupTable>();
  for (auto& position : TableDataMgr::GetTable<BuildPositionTable>()->GetAllData()) {
    const int id = position->group();
    // Group 0 means that the position belongs to no group.
    if (id == 0) continue;
    // The first position of a group creates it and the later ones join. If positions 41 and 42
    // both name group 9, the first makes the group with {41} and the second extends it to {41,
    // 42}.
    if (!outCityLandGroupDic_.Contains(id)) {
      auto row = groups->GetData(id);
      const bool ofNoArea = id >= 6 && id <= 8;
      // A group without a row in the group table is open from the start; one with a row waits for
      // EnableLandGroup. Groups 6 to 8 get area 0, which keeps them out of
      // GetExtraLandGroupOpenAmt.
      outCityLandGroupDic_.Set(id, {.bOpen = !row, .areaID = row && !ofNoArea ? row->areaid() : 0});
    }
    outCityLandGroupDic_[id].positionIDLst.push_back(position->id());
  }
}

void ServerDataMgr::EnableLandGroups(const google::protobuf::RepeatedField<int>& hasOpenedGroupIdLst) {
  HOTFIX(this, hasOpenedGroupIdLst);
  // For 3, 99, 4 with 99 unknown, group 3 opens and group 4 stays as it was.
  for (int id : hasOpenedGroupIdLst)
    if (!EnableLandGroup(id)) return;
}

bool ServerDataMgr::EnableLandGroup(int groupID) {
  HOTFIX(this, groupID);
  auto* group = outCityLandGroupDic_.Find(groupID);
  if (!group) {
    Debuger::LogError("ServerDataMgr EnableLandGroup() No Find Correct ID!{0}", groupID);
    return false;
  }
  // The assignment yields true, which is also the result. Opening an open group again changes
  // nothing.
  return group->bOpen = true;
}

// The name of the asking method goes into the error text, so the log shows which lookup failed.
const OutCityLandGroup* ServerDataMgr::FindGroup(int id, const char* asker) const {
  HOTFIX(this, id, asker);
  auto* group = outCityLandGroupDic_.Find(id);
  if (!group) Debuger::LogError("ServerDataMgr {0}() No Find Key Data!{1}", asker, id);
  return group;
}

bool ServerDataMgr::IsLandGroupOpenByID(int landGroupID) const {
  HOTFIX(this, landGroupID);
  auto* group = FindGroup(landGroupID, "IsLandGroupOpenByID");
  return group && group->bOpen;
}

int ServerDataMgr::GetGridNumByLandGroupID(int landGroupID) const {
  HOTFIX(this, landGroupID);
  auto* group = FindGroup(landGroupID, "GetGridNumByLandGroupID");
  return group ? int(group->positionIDLst.size()) : -1;
}

const std::vector<int>* ServerDataMgr::GetGridLstByLandGroupID(int landGroupID) const {
  HOTFIX(this, landGroupID);
  auto* group = FindGroup(landGroupID, "GetGridLstByLandGroupID");
  // Points into the store: don't keep it across InitLandGroup or ClearAll, which empty the map.
  return group ? &group->positionIDLst : nullptr;
}

std::vector<int> ServerDataMgr::LandGroups(bool open) const {
  HOTFIX(this, open);
  std::vector<int> ids;
  for (auto& [id, group] : outCityLandGroupDic_)
    if (group.bOpen == open) ids.push_back(id);
  return ids;
}

std::vector<int> ServerDataMgr::Positions(bool open) const {
  HOTFIX(this, open);
  std::vector<int> ids;
  for (auto& [id, group] : outCityLandGroupDic_)
    if (group.bOpen == open) ids.insert(ids.end(), group.positionIDLst.begin(), group.positionIDLst.end());
  return ids;
}

std::vector<int> ServerDataMgr::GetEnabledLandGroupLst() const {
  HOTFIX(this);
  return LandGroups(true);
}

std::vector<int> ServerDataMgr::GetDisabledLandGroupLst() const {
  HOTFIX(this);
  return LandGroups(false);
}

std::vector<int> ServerDataMgr::GetEnabledPosIDLst() const {
  HOTFIX(this);
  return Positions(true);
}

std::vector<int> ServerDataMgr::GetDisabledPosIDLst() const {
  HOTFIX(this);
  return Positions(false);
}

int ServerDataMgr::GetExtraLandGroupOpenAmt() const {
  HOTFIX(this);
  int open = 0;
  // The condition counts as 1 or 0: open groups of area 1 are added up.
  for (auto& [id, group] : outCityLandGroupDic_) open += group.bOpen && group.areaID == 1;
  return open;
}

// ---- the rest ----

int ServerDataMgr::GetGoldBuildTotalOutput(int server_id) const {
  HOTFIX(this, server_id);
  // 0 for a building of which no yield has been reported.
  return Find(goldHistoryOutputDic_, server_id);
}

void ServerDataMgr::ClearAll() {
  HOTFIX(this);
  buildInfoDic_.Clear();
  // Items go without a call to the listeners, so windows that show counts aren't told here.
  itemInfoDic_.clear();
  soldierInfoLst_.clear();
  resFieldPopulationLst_.clear();
  // The groups themselves go too, so land lookups fail until InitLandGroup has run again.
  outCityLandGroupDic_.Clear();
  goldHistoryOutputDic_.clear();
}

int GoldHeld() {
  HOTFIX();
  return ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::Gold);
}

}  // namespace KorvGame
