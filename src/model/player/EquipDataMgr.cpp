/*
 * Keeps pieces of equipment in maps by server number: the worn, the owned, and those worn by
 * another lord. Records and item pushes from the server fill the maps, and the getters hand out
 * copies, so a caller's list does not follow later changes. Worn and owned pieces together form
 * the sorted list for the bag, cached in SortedAllEquipsBag. Adding or removing one of them resets
 * the cache, and GetEquipsBagData sorts anew when next asked.
 */
#include "model/player/EquipDataMgr.h"

#include <algorithm>

#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "login/FromAbove.h"
#include "model/player/EquipProxy.h"
#include "model/player/EquipUtl.h"
#include "scenes/FromAbove.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

KORV_FILLS(EquipDataMgr, Init)
KORV_FILLS(EquipDataMgr, Clear)

namespace {

using PieceMap = OrderedMap<int, EquipVO>;

// Without a field it copies the whole map; with one, just the pieces whose member equals the
// value, as with &EquipVO::type and 3 for all pieces of type 3.
std::vector<EquipVO> PiecesOf(const PieceMap& pieces, int EquipVO::*field = nullptr, int value = 0) {
  std::vector<EquipVO> found;
  for (auto& [id, piece] : pieces)
    if (!field || piece.*field == value) found.push_back(piece);
  return found;
}

std::optional<EquipVO> FirstPiece(const PieceMap& pieces, int EquipVO::*field, int value) {
  for (auto& [id, piece] : pieces)
    if (piece.*field == value) return piece;
  return {};
}

// Keeps one piece per type. If piece 7 of type 2 is worn and piece 9 of type 2 comes, 7 is removed
// and 9 added. The map is keyed by server number, so the older piece has to be searched for by
// type.
void PutOn(PieceMap& worn, const EquipVO& piece) {
  if (const auto before = FirstPiece(worn, &EquipVO::type, piece.type)) worn.Remove(before->ser_id);
  worn.Add(piece.ser_id, piece);
}

}  // namespace

void EquipDataMgr::Init() {
  HOTFIX(this);
  ActiveEquips.Clear();
  SortedAllEquipsBag.reset();
  ReadEquipIdType();
}

void EquipDataMgr::ReadEquipIdType() {
  HOTFIX(this);
  equipIdType.clear();
  const auto& rows = TableDataMgr::GetTable<EquipPartTable>()->GetAllData();
  if (rows.empty())
    return Debuger::LogError("ReadEquipIdType - Could not get table: EquipPartTable. Or record is null.");
  for (auto part : all_id) {
    const auto row = std::ranges::find(rows, int(part), &EquipPartPB::id);
    // A part without a row ends the reading; the parts before it in all_id keep their types.
    if (row == rows.end()) return Debuger::LogError("ReadEquipIdType - Could not find part:{0}", int(part));
    equipIdType[part] = (*row)->type();
  }
}

void EquipDataMgr::Clear() {
  HOTFIX(this);
  equipIdType.clear();
  collectableEquip.Clear();
  ClearSvrPush();
  for (auto* pieces : {&ActiveEquips, &OthersActiveEquips, &EquipsBag}) pieces->Clear();
  NewArrivals.clear();
  SortedAllEquipsBag.reset();
  // The proxy may not exist at this point. With the flag down, the equipment list no longer counts
  // as queried.
  if (auto* proxy = EquipProxy::Instance()) proxy->queriedEquipList = false;
}

// New ones first, then the highest; those without a row last.
EquipDataMgr::Equips EquipDataMgr::Sorted(Equips equips) const {
  HOTFIX(this, equips);
  // Rows are fetched once per configuration beforehand, as the sort asks for the key of a piece
  // many times.
  std::map<int, EquipLvTable::Row> rows;
  for (auto& piece : equips)
    if (!rows.count(piece.cfg_id)) rows[piece.cfg_id] = TableDataMgr::GetTable<EquipLvTable>()->GetData(piece.cfg_id);
  // Tuples compare from left to right and false comes before true, hence the negations. A new
  // piece of level 5 gives (false, false, -5) and stands before an old one of level 20 with
  // (false, true, -20). The server number at the end settles ties between equal pieces.
  std::ranges::sort(equips, {}, [&](const EquipVO& piece) {
    const auto& known = rows[piece.cfg_id];
    // A missing row is read as an empty record, so its pieces still have a complete key.
    const EquipLvPB& row = known ? *known : EquipLvPB::default_instance();
    return std::tuple(!known, !ExistingNewArrive(piece.ser_id), -row.lv(), row.parttype(), row.subtype(), piece.cfg_id,
                      piece.ser_id);
  });
  return equips;
}

// ---- worn ----

void EquipDataMgr::InitActiveEquips(const Equips& equips) {
  HOTFIX(this, equips);
  ActiveEquips.Clear();
  SortedAllEquipsBag.reset();
  for (auto& piece : equips) AddToActiveEquips(piece);
}

void EquipDataMgr::AddToActiveEquips(const EquipVO& ev) {
  HOTFIX(this, ev);
  PutOn(ActiveEquips, ev);
  // The sorted list holds the worn pieces too, so a change of what is worn has to reset it as
  // well.
  SortedAllEquipsBag.reset();
}

void EquipDataMgr::RemoveActiveEquip(const EquipVO& ev) {
  HOTFIX(this, ev);
  if (!ActiveEquips.Remove(ev.ser_id))
    return Debuger::LogError("RemoveActiveEquip err: serID:{0} is not worn!", ev.ser_id);
  SortedAllEquipsBag.reset();
}

EquipDataMgr::Equips EquipDataMgr::AllActiveEquips() const {
  HOTFIX(this);
  return Sorted(PiecesOf(ActiveEquips));
}

std::optional<EquipVO> EquipDataMgr::GetActiveEquipByType(int type) const {
  HOTFIX(this, type);
  return FirstPiece(ActiveEquips, &EquipVO::type, type);
}

std::optional<EquipVO> EquipDataMgr::GetActiveEquipBySvrID(int serId) const {
  HOTFIX(this, serId);
  return FirstPiece(ActiveEquips, &EquipVO::ser_id, serId);
}

// ---- worn by another lord ----

void EquipDataMgr::InitOthersActiveEquips(const EquipInfos& equips) {
  // Clears first, so an empty list from the server leaves the other lord with nothing on; the
  // overload below would keep the former pieces.
  HOTFIX(this, equips);
  OthersActiveEquips.Clear();
  InitOthersActiveEquips(GetEquipVO(equips));
}

void EquipDataMgr::InitOthersActiveEquips(const Equips& equips) {
  HOTFIX(this, equips);
  if (!equips.empty()) OthersActiveEquips.Clear();
  for (auto& piece : equips) AddToOthersActiveEquips(piece);
}

void EquipDataMgr::AddToOthersActiveEquips(const EquipVO& ev) {
  HOTFIX(this, ev);
  PutOn(OthersActiveEquips, ev);
}

EquipDataMgr::Equips EquipDataMgr::AllOtherActiveEquips() const {
  HOTFIX(this);
  // In the order of the map, not passed through Sorted as the lord's own worn pieces are.
  return PiecesOf(OthersActiveEquips);
}

EquipDataMgr::Equips EquipDataMgr::GetOtherLordActiveEquips() const {
  HOTFIX(this);
  return AllOtherActiveEquips();
}

std::optional<EquipVO> EquipDataMgr::GetOthersActiveEquipByType(int type) const {
  HOTFIX(this, type);
  return FirstPiece(OthersActiveEquips, &EquipVO::type, type);
}

// ---- owned ----

void EquipDataMgr::AddToEquipBag(const EquipVO& ev) {
  HOTFIX(this, ev);
  // A server number already in the bag keeps its first entry, and the new one is logged and
  // dropped.
  if (!EquipsBag.Add(ev.ser_id, ev))
    return Debuger::LogError("AddToEquipBag err: serID:{0} already exists!", ev.ser_id);
  SortedAllEquipsBag.reset();
}

void EquipDataMgr::AddToEquipBag(const Equips& equips) {
  HOTFIX(this, equips);
  for (auto& piece : equips) AddToEquipBag(piece);
  SortedAllEquipsBag.reset();
}

void EquipDataMgr::RemoveFromEquipBag(const EquipVO& ev) {
  HOTFIX(this, ev);
  // A piece that is not in the bag is passed over silently, and the sorted list stays valid.
  if (EquipsBag.Remove(ev.ser_id)) SortedAllEquipsBag.reset();
}

void EquipDataMgr::UpdateItem(const Received<ItemsField>& items) {
  HOTFIX(this, items);
  for (auto& item : items) {
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id());
    // The push carries items of every kind; what is unknown or not equipment is left to the other
    // stores.
    if (!row || row->postype() != PosTypeDefine::EQUIP) continue;
    const EquipVO piece{item.ser_id(), GetPartTypeByCfgID(row->id()), row->id(), item.count()};
    // The count is a change, not a stock. Each piece has its own server number, so it can only
    // come (1) or go (-1); anything else is logged.
    if (piece.num == 1)
      AddToEquipBag(piece);
    else if (piece.num == -1)
      RemoveFromEquipBag(piece);
    else
      Debuger::LogError("UpdateItem err: count:{0}, serID:{1}, cfgID:{2}", piece.num, piece.ser_id, piece.cfg_id);
  }
}

std::optional<EquipVO> EquipDataMgr::GetEquipBySerID(int serId) const {
  HOTFIX(this, serId);
  return FirstPiece(EquipsBag, &EquipVO::ser_id, serId);
}

EquipDataMgr::Equips EquipDataMgr::GetEquipsByCfgID(int cfgId) const {
  HOTFIX(this, cfgId);
  return Sorted(PiecesOf(EquipsBag, &EquipVO::cfg_id, cfgId));
}

EquipDataMgr::Equips EquipDataMgr::GetEquipsByType(int type) const {
  HOTFIX(this, type);
  return Sorted(PiecesOf(EquipsBag, &EquipVO::type, type));
}

EquipDataMgr::Equips EquipDataMgr::AllEquipsBag() const {
  HOTFIX(this);
  // A piece can be in both maps. With 7 worn and 7 and 8 in the bag, the result is 7, 8, so
  // TotalCount gives 2.
  Equips all = PiecesOf(ActiveEquips);
  for (auto& [id, piece] : EquipsBag)
    if (!ActiveEquips.Contains(id)) all.push_back(piece);
  return all;
}

int EquipDataMgr::TotalCount() const {
  HOTFIX(this);
  return int(AllEquipsBag().size());
}

void EquipDataMgr::SortAllEquips() {
  HOTFIX(this);
  SortedAllEquipsBag = Sorted(AllEquipsBag());
}

EquipDataMgr::Blocks EquipDataMgr::GetEquipsBagData() {
  HOTFIX(this);
  if (!SortedAllEquipsBag) SortAllEquips();
  Blocks blocks;
  for (auto& piece : *SortedAllEquipsBag) blocks.push_back(std::make_shared<ItemBase>(piece.cfg_id, piece.ser_id));
  return blocks;
}

EquipDataMgr::Blocks EquipDataMgr::GetBlockData(int row, int columns) {
  HOTFIX(this, row, columns);
  return EquipUtl::RowOf(GetEquipsBagData(), row, columns);
}

// ---- new marks ----

void EquipDataMgr::AddNewArrive(int serId) {
  HOTFIX(this, serId);
  // The mark is part of the sort key, so a new mark resets the list; marking a piece twice does
  // nothing.
  if (NewArrivals.insert(serId).second) SortedAllEquipsBag.reset();
}

// The piece keeps its place until something else changes.
bool EquipDataMgr::FetchNewArrive(int serId) {
  HOTFIX(this, serId);
  return NewArrivals.erase(serId) > 0;
}

bool EquipDataMgr::ExistingNewArrive(int serId) const {
  HOTFIX(this, serId);
  return NewArrivals.count(serId) > 0;
}

// ---- parts and sets ----

int EquipDataMgr::GetPartTypeByCfgID(int cfgId) {
  HOTFIX(cfgId);
  const auto row = TableDataMgr::GetTable<EquipLvTable>()->GetData(cfgId);
  return row ? row->parttype() : -1;
}

EquipPartID EquipDataMgr::GetEquipPartIdByType(int type) const {
  HOTFIX(this, type);
  // Searches the map backwards, from type to part. Before ReadEquipIdType has filled it, the
  // result is None.
  for (auto [part, itsType] : equipIdType)
    if (itsType == type) return part;
  return EquipPartID::None;
}

int EquipDataMgr::GetGroupId(int cfgId) {
  HOTFIX(cfgId);
  const auto row = TableDataMgr::GetTable<EquipLvTable>()->GetData(cfgId);
  // Subtype 2 at level 15 gives 2015. The sum stays unique as long as levels are below 1000.
  return row ? row->subtype() * 1000 + row->lv() : 0;
}

// Not called when equipment changes, so it has to run before GetGroupNum is to show the present
// state. The sets hold configurations, so two worn pieces of the same configuration count once.
void EquipDataMgr::UpdateGroupDic() {
  HOTFIX(this);
  type_num_dic.clear();
  for (auto& [id, piece] : ActiveEquips)
    if (const int group = GetGroupId(piece.cfg_id)) type_num_dic[group].insert(piece.cfg_id);
}

int EquipDataMgr::GetGroupNum(int groupId) const {
  HOTFIX(this, groupId);
  const auto found = type_num_dic.find(groupId);
  return found == type_num_dic.end() ? 0 : int(found->second.size());
}

// ---- to and from the server's records ----

EquipVO EquipDataMgr::GetEquipVO(const EquipInfo& info) {
  HOTFIX(info);
  return {info.ser_id(), info.type(), info.cfg_id(), info.num()};
}

EquipDataMgr::Equips EquipDataMgr::GetEquipVO(const EquipInfos& infos) {
  HOTFIX(infos);
  Equips equips;
  for (auto& info : infos) equips.push_back(GetEquipVO(info));
  return equips;
}

// The counterpart of GetEquipVO; a field added to EquipVO must be carried over in both.
EquipInfo EquipDataMgr::GetEquipInfo(const EquipVO& ev) {
  HOTFIX(ev);
  EquipInfo info;
  info.set_ser_id(ev.ser_id);
  info.set_type(ev.type);
  info.set_cfg_id(ev.cfg_id);
  info.set_num(ev.num);
  return info;
}

EquipDataMgr::Equips EquipDataMgr::GetTestEquips() const {
  HOTFIX(this);
  const int level = UserDataMgr::Instance()->Level();
  Equips all;
  for (auto part : all_id)
    for (auto& piece : GetForgeItemsList(level == 1 ? 15 : level, part)) all.push_back(piece);
  return all;
}

std::vector<EquipInfo> EquipDataMgr::GetTestEquipsInfo() const {
  HOTFIX(this);
  std::vector<EquipInfo> all;
  for (auto& piece : GetTestEquips()) all.push_back(GetEquipInfo(piece));
  return all;
}

}  // namespace KorvGame
