/*
 * Turns two config tables and the server's messages into the alliance's research tree. Init builds
 * one UnionTech per row of the type table, then inverts the rows' child lists into parent lists;
 * the update methods call it first, so messages may arrive before the tables are read. A UnionTech
 * joins fixed config with the level and state last received, and finds costs and conditions by
 * level. SendUpgrade only checks and asks: the state changes when UnionProxy hands the reply to
 * UpdateOneTechData.
 */
#include "model/alliance/UnionTechMgr.h"

#include <algorithm>

#include "config/TableDataMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

UnionTech::UnionTech(const UnionTechTypePB& row) {
  Decode(row);
  HOTFIX_CONSTRUCTED(this);
}

std::string UnionTech::Name() const {
  HOTFIX(this);
  return UIUtil::XLAT(NameKey);
}

std::string UnionTech::Desc() const {
  HOTFIX(this);
  return UIUtil::XLAT(DescKey);
}

void UnionTech::Decode(const UnionTechTypePB& row) {
  HOTFIX(this, row);
  TechID = row.techid();
  NameKey = row.namekey();
  DescKey = row.desckey();
  Settree(row.tree());
  SetIcon(row.icon());
  SetMaxLv(row.maxlv());
  SetPos({float(row.pos().x()), float(row.pos().y())});
  SetChildNodeIDs({row.childnode().begin(), row.childnode().end()});
}

void UnionTech::UpdateData(const PB::Proto::UnionTechInfo* info) {
  HOTFIX(this, info);
  if (!info) return;
  CurLevel = info->cur_level();
  state = UnionTechState(info->cur_state());
  CurExp = info->cur_exp();
  // Cleared when the message has none, so that a finished upgrade doesn't leave its old progress
  // behind.
  progress = info->has_progress() ? std::optional(info->progress()) : std::nullopt;
  DonateList.assign(info->donates().begin(), info->donates().end());
}

UnionTech::LevelRow UnionTech::RowOfLevel(int level, bool isExpected) const {
  HOTFIX(this, level, isExpected);
  // The row id is the technology followed by the level in two digits: 12 at level 3 gives 1203.
  // Levels have to stay below 100, since 12 at level 100 would give 12100, the id of 121 at level
  // 0.
  const std::string digits = Format("{0}{1:D2}", TechID, level);
  int id = 0;
  LevelRow row = StrUtil::ReadInt(digits, id) ? TableDataMgr::GetTable<UnionTechLevelTable>()->GetData(id) : nullptr;
  if (!row && isExpected) Debuger::LogError("cfg null!!!  calcu level id--->{0}", digits);
  return row;
}

std::shared_ptr<const UnionTechTypePB> UnionTech::GetCfgTypeData() const {
  HOTFIX(this);
  return TableDataMgr::GetTable<UnionTechTypeTable>()->GetData(TechID);
}

UnionTech::LevelRow UnionTech::GetCfgLevelData(int level) const {
  HOTFIX(this, level);
  return level == MaxLv() ? nullptr : RowOfLevel(level + 1);
}

UnionTech::LevelRow UnionTech::GetNextLvCfgData() const {
  HOTFIX(this);
  return CurLevel == MaxLv() ? nullptr : RowOfLevel(CurLevel + 1, true);
}

UnionTech::LevelRow UnionTech::GetCurLvCfgData() const {
  HOTFIX(this);
  return CurLevel == MaxLv() ? nullptr : RowOfLevel(CurLevel, true);
}

int UnionTech::FullExp() const {
  HOTFIX(this);
  // At the top there is no next level, so the current row stands in. With a top of 5, level 3
  // reads row 4 and level 5 reads row 5. A missing row gives 0, so test the result before dividing
  // by it.
  const LevelRow row = RowOfLevel(CurLevel == MaxLv() ? CurLevel : CurLevel + 1);
  return row ? row->needexp() : 0;
}

PB::Table::AddAttributeField UnionTech::Attr() const {
  HOTFIX(this);
  PB::Table::AddAttributeField attr;
  // The name comes from the row of level 1, so it is known even at level 0, where the value is 0.
  const LevelRow first = GetCfgLevelData(0);
  if (!first) return attr;
  const LevelRow current = CurLevel ? RowOfLevel(CurLevel) : nullptr;
  attr.set_name(first->attr().name());
  attr.set_value(current ? current->attr().value() : 0);
  return attr;
}

int UnionTech::OpenCondition() const {
  HOTFIX(this);
  const auto row = GetCfgTypeData();
  return row ? row->opentech() : 0;
}

std::vector<int> UnionTech::DonateTechCondition() const {
  HOTFIX(this);
  // This is the row of the next level. At the top there is none, so an empty list can mean either
  // no conditions or nothing left to research.
  const LevelRow row = GetCfgLevelData(CurLevel);
  return row ? std::vector<int>(row->needtechlv().begin(), row->needtechlv().end()) : std::vector<int>();
}

int UnionTech::DonateUnionLvCondition() const {
  HOTFIX(this);
  const LevelRow row = GetCfgLevelData(CurLevel);
  return row ? row->needunionlv() : 0;
}

std::string UnionTech::UnlockDesc() const {
  HOTFIX(this);
  const LevelRow row = GetCfgLevelData(CurLevel);
  return row ? UIUtil::XLAT(row->opendesc()) : "";
}

// ---- all of them ----

void UnionTechMgr::Init() {
  HOTFIX(this);
  // The flag is raised before reading, so later calls return at once until Clear lowers it. The
  // technologies come first because ReadTechDependency walks them.
  if (std::exchange(bInit, true)) return;
  DecodeConfigData();
  ReadTechDependency();
}

// Puts all members back to their defaults, bInit included. A UnionTechPtr held elsewhere lives on
// but gets no more updates, as the next Init makes new objects.
void UnionTechMgr::Clear() {
  HOTFIX(this);
  *this = {};
}

void UnionTechMgr::DecodeConfigData() {
  HOTFIX(this);
  for (auto& row : TableDataMgr::GetTable<UnionTechTypeTable>()->GetAllData())
    teches.Add(row->techid(), std::make_shared<UnionTech>(*row));
  SetDonateLimitTime(TimeDataMgr::HourSeconds);
}

void UnionTechMgr::ReadTechDependency() {
  HOTFIX(this);
  const auto& rows = TableDataMgr::GetTable<UnionTechTypeTable>()->GetAllData();
  if (rows.empty()) return Debuger::LogError("ReadTechDependency failed to read table:UnionTechTypeTable!");
  techDependency.Clear();
  // The rows list children, the map lists parents: if rows 1 and 2 both have 5 among their
  // children, 5 gets 1 and 2. A technology without parents gets no entry.
  for (auto& [id, tech] : teches)
    for (auto& parent : rows)
      if (std::ranges::count(parent->childnode(), id)) techDependency[id].push_back(parent->techid());
}

bool UnionTechMgr::CanDonate() const {
  HOTFIX(this);
  // Either is enough, so a refusal from the server runs out without a new message. With an end of
  // 1000 it still holds at 1000 and is over at 1001.
  return serverCanDonate || TimeDataMgr::Instance()->ServerTime() > DonateEndTime();
}

UnionTechPtr UnionTechMgr::GetTech(int techId) const {
  HOTFIX(this, techId);
  return teches.Get(techId);
}

const std::vector<int>* UnionTechMgr::GetTechDependency(int techID) const {
  HOTFIX(this, techID);
  return techDependency.Find(techID);
}

std::vector<UnionTechPtr> UnionTechMgr::GetTechesByTree(int tree) const {
  HOTFIX(this, tree);
  std::vector<UnionTechPtr> found;
  for (auto& [id, tech] : teches)
    if (tech->tree() == tree) found.push_back(tech);
  return found;
}

int UnionTechMgr::UpgradingTechId() const {
  HOTFIX(this);
  for (auto& [id, tech] : teches)
    if (tech->state == UnionTechState::InUpgrade) return id;
  // 0 stands for none, and SendUpgrade tests the result as a truth value, so a technology can't
  // use the id 0.
  return 0;
}

std::string UnionTechMgr::GetLockedDependency(int techID) const {
  HOTFIX(this, techID);
  if (!TableDataMgr::GetTable<UnionTechTypeTable>()->GetCount())
    Debuger::LogError("GetLockedDependency failed to read table:UnionTechTypeTable!");
  for (int id : techDependency.Get(techID))
    if (const auto parent = GetTech(id); parent && parent->state != UnionTechState::FullLevel)
      if (const auto row = parent->GetCfgTypeData()) return UIUtil::XLAT(row->namekey());
  return "";
}

void UnionTechMgr::UpdateAllTechData(const google::protobuf::RepeatedPtrField<PB::Proto::UnionTechInfo>& infos) {
  HOTFIX(this, infos);
  Init();
  for (auto& info : infos) {
    const auto tech = GetTech(info.tech_id());
    if (!tech) return Debuger::LogError("tech id not fit!!!");
    tech->UpdateData(&info);
  }
}

void UnionTechMgr::UpdateOneTechData(const PB::Proto::UnionTechInfo* info) {
  HOTFIX(this, info);
  Init();
  if (!info) return Debuger::LogError("!!!!");
  if (const auto tech = GetTech(info->tech_id())) tech->UpdateData(info);
}

void UnionTechMgr::UpdateDonateTime(int begin, int end, bool can) {
  HOTFIX(this, begin, end, can);
  Init();
  SetDonateBeginTime(begin);
  SetDonateEndTime(end);
  serverCanDonate = can;
}

bool UnionTechMgr::HasUPgradePermission() const {
  HOTFIX(this);
  return UnionMemberDataCenter::Instance()->CheckPerms(Permission::ResearchUnionTechnology);
}

void UnionTechMgr::SendUpgrade(int techId) {
  HOTFIX(this, techId);
  const auto tech = GetTech(techId);
  if (!tech) return Debuger::LogError("techid  error----->{0}", techId);
  // A wrong state ends silently, while a lack of permission or another running upgrade is
  // explained to the player by a toast.
  if (tech->state != UnionTechState::ToUpgrade) return;
  if (!HasUPgradePermission()) return ToastOfKey("Error4");
  if (UpgradingTechId()) return ToastOfKey("union_techup_tip_1");
  UnionProxy::Instance()->SendUnionTechLevelUpReq(techId);
}

}  // namespace KorvGame
