/*
 * Holds one lion's values and skills and looks up the config rows that belong to them at each
 * call. TotalAttr is the exception: it is a stored sum that goes stale when the level, the
 * character or a skill's level changes, until ReCalcAttr runs. UpdateSkill runs it itself, whereas
 * UpdateSkillAll leaves it to its caller.
 */
#include "model/player/LionData.h"

#include <climits>

#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "model/player/LionDataCenter.h"
#include "protocol/Lion.pb.h"
#include "util/Debuger.h"
#include "util/Format.h"
#include "util/Hotfix.h"

namespace KorvGame {

std::shared_ptr<const LionSkillTypePB> LionSkillData::GetConfigLionSkillType() const {
  HOTFIX(this);
  return TableDataMgr::GetTable<LionSkillTypeTable>()->GetData(SkillId);
}

std::shared_ptr<const LionSkillLvPB> LionSkillData::GetConfigLionSkillLv() const {
  HOTFIX(this);
  // Level 0 has no row, so a locked skill adds nothing in ReCalcAttr.
  return CurLevel == 0 ? nullptr : TableDataMgr::GetTable<LionSkillLvTable>()->GetDataByIdAndLevel(SkillId, CurLevel);
}

std::shared_ptr<const LionSkillLvPB> LionSkillData::GetNextConfigLionSkillLv() const {
  HOTFIX(this);
  // With a cap of 5, level 4 looks up row 5 and level 5 gives null, for which NeedLionLv answers
  // 0.
  return CurLevel >= MaxLv() ? nullptr
                             : TableDataMgr::GetTable<LionSkillLvTable>()->GetDataByIdAndLevel(SkillId, CurLevel + 1);
}

int LionSkillData::MaxLv() const {
  HOTFIX(this);
  const auto row = GetConfigLionSkillType();
  // Without a type row there is no cap, and the next level is left to the level table to find.
  return row ? row->maxlv() : INT_MAX;
}

int LionSkillData::CurrLionLv() const {
  HOTFIX(this);
  const auto lion = LionDataCenter::Instance()->GetCurLion();
  return lion ? lion->level : 0;
}

int LionSkillData::NeedLionLv() const {
  HOTFIX(this);
  const auto next = GetNextConfigLionSkillLv();
  return next ? next->lionlvneed() : 0;
}

bool LionSkillData::CanForget() const {
  HOTFIX(this);
  return CurLevel > 1;
}

std::string LionSkillData::GetLvString() const {
  HOTFIX(this);
  return Format("[B5B5B5]Lv:{0}[-][f5f0b7]/{1}[-]", CurLevel, MaxLv());
}

LionSkillData& LionSkillData::UpdateLevel(int n) {
  HOTFIX(this, n);
  CurLevel = n;
  return *this;
}

LionSkillData& LionSkillData::UpdateState(int n) {
  HOTFIX(this, n);
  CurState = n;
  return *this;
}

// ---- the lion ----

LionData::LionData() {
  InitSkills();
  HOTFIX_CONSTRUCTED(this);
}

void LionData::InitSkills() {
  HOTFIX(this);
  // Each skill of the table gets an entry at level 0, so locked ones can be listed too. The id
  // lands in SkillId because that is the first field of a class without constructors; another
  // field put before it would take the id instead.
  for (const auto& row : TableDataMgr::GetTable<LionSkillTypeTable>()->GetAllData())
    skillMap.Set(row->id(), std::make_shared<LionSkillData>(row->id()));
}

void LionData::UpdateSkillAll(const Received<PB::Proto::LionSkillInfo>& skills) {
  HOTFIX(this, skills);
  for (const auto& info : skills) {
    auto& skill = skillMap[info.skill_id()];
    // Existing objects are changed in place, so a window that holds one sees the new level. Skills
    // that the list leaves out keep what they had.
    if (!skill) skill = std::make_shared<LionSkillData>(info.skill_id());
    skill->UpdateLevel(info.level()).UpdateState(info.state());
  }
}

std::shared_ptr<LionSkillData> LionData::GetSkill(int id) const {
  HOTFIX(this, id);
  return skillMap.Get(id);
}

void LionData::UpdateSkill(int skillId, int skillLevel) {
  HOTFIX(this, skillId, skillLevel);
  const auto skill = GetSkill(skillId);
  // Unlike UpdateSkillAll, this drops an unknown skill instead of adding it.
  if (!skill) return;
  skill->UpdateLevel(skillLevel);
  ReCalcAttr();
}

void LionData::ReCalcAttr() {
  HOTFIX(this);
  // The sum is built from nothing each time, so repeated calls don't pile up. The band's extra
  // goes on each of the character's bonuses, not once on the total: a bonus of 100 with an extra
  // of 20 and a skill's 50 under the same name make 170.
  TotalAttr.Clear();
  const auto band = GetRoleLvCfg();
  if (const auto character = GetEvilTypeByCalc())
    for (const auto& bonus : character->attribute().attributes())
      TotalAttr[bonus.name()] += bonus.value() + (band ? band->extraadd() : 0);
  for (const auto& [id, skill] : skillMap)
    if (const auto row = skill->GetConfigLionSkillLv())
      for (const auto& bonus : row->addattribute().attributes()) TotalAttr[bonus.name()] += bonus.value();
}

std::shared_ptr<const LionCharacterLvPB> LionData::GetRoleLvCfg() const {
  HOTFIX(this);
  return GetRoleLvCfg(roleCfgId);
}

std::shared_ptr<const LionCharacterLvPB> LionData::GetRoleLvCfg(int character) const {
  HOTFIX(this, character);
  // Both ends of a band count: one from 10 to 19 covers levels 10 and 19. The first match wins.
  for (const auto& band : TableDataMgr::GetTable<LionCharacterLvTable>()->GetAllData())
    if (band->type() == character && band->minlv() <= level && level <= band->maxlv()) return band;
  return nullptr;
}

std::shared_ptr<const LionCharacterPB> LionData::GetEvilTypeByCalc() const {
  HOTFIX(this);
  return TableDataMgr::GetTable<LionCharacterTable>()->GetData(roleCfgId);
}

std::shared_ptr<const LionTypePB> LionData::GetConfigLionType() const {
  HOTFIX(this);
  const auto& rows = TableDataMgr::GetTable<LionTypeTable>()->GetAllData();
  if (rows.empty()) Debuger::LogError("LionTypeTable not found any data!!!");
  return rows.empty() ? nullptr : rows.front();
}

std::shared_ptr<const LionLvPB> LionData::GetConfigLionLvByLv(int lv) const {
  HOTFIX(this, lv);
  return TableDataMgr::GetTable<LionLvTable>()->GetData(lv);
}

int LionData::LionLvPower() const {
  HOTFIX(this);
  const auto row = GetConfigLionLvByLv(level);
  return row ? row->power().value() : 0;
}

int LionData::MaxLv() const {
  HOTFIX(this);
  const auto row = GetConfigLionType();
  return row ? row->maxlv() : 0;
}

int LionData::MaxExp() const {
  HOTFIX(this);
  // The last level has no further goal, and INT_MAX is what HasLearntAll looks for. A level
  // without a row answers the same.
  const auto row = level == MaxLv() ? nullptr : GetConfigLionLvByLv(level);
  return row ? row->exp() : INT_MAX;
}

}  // namespace KorvGame
