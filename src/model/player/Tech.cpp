/*
 * Joins one technology's fixed configuration with the standing the server reports for it. Decode
 * takes the type row first; each UpdateData then overwrites level, state and running progress. The
 * other methods work out their answers on demand from these fields and the tables, so nothing
 * derived has to be kept in step. The row of level n holds both what level n gives and what the
 * step from n - 1 up to it costs.
 */
#include "model/player/Tech.h"

#include <climits>
#include <cmath>

#include "config/AttrID.h"
#include "config/BuildType.h"
#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "protocol/CityRecords.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

namespace {

// The level is written behind the technology, with two digits or more.
int TechLevelId(int techID, int level) {
  // Technology 12 at level 5 is 1205; at level 100 the shift grows to 1000 and the number is
  // 12100, so the level can't spill into the technology's digits. The product of two int-sized
  // factors fits in 64 bits, and the clamp brings it back into int.
  int64_t shift = 100;
  while (shift <= level) shift *= 10;
  return int(std::clamp<int64_t>(techID * std::min<int64_t>(shift, INT_MAX) + level, 0, INT_MAX));
}

}  // namespace

Tech::Tech(const TechTypePB& cfg) {
  Decode(cfg);
  HOTFIX_CONSTRUCTED(this, cfg);
}

void Tech::Decode(const TechTypePB& cfg) {
  HOTFIX(this, cfg);
  TechID = cfg.techid();
  NameKey = cfg.namekey();
  DescKey = cfg.desckey();
  Settree(cfg.tree());
  SetIcon(cfg.icon());
  SetMaxLv(cfg.maxlv());
  SetPos({float(cfg.pos().x()), float(cfg.pos().y())});
  SetChildNodeIDs({cfg.childnode().begin(), cfg.childnode().end()});
  // CurLevel and progress are left alone here; they keep what they had until UpdateData runs.
  state = TechState::Unlock;
}

void Tech::UpdateData(const PB::Proto::TechInfo& techInfo) {
  HOTFIX(this, techInfo);
  // The top is INT_MAX - 1 so that CurLevel + 1, which finds the next level's row, can't overflow.
  CurLevel = std::clamp(techInfo.cur_level(), 0, INT_MAX - 1);
  state = TechState(techInfo.state());
  // A full technology drops its progress even if the message carries one. Otherwise the message's
  // progress is copied, so it may outlive the message.
  progress = techInfo.has_progress() && state != TechState::Full
                 ? std::make_shared<PB::Proto::Progress>(techInfo.progress())
                 : nullptr;
}

std::string Tech::Name() const {
  HOTFIX(this);
  return UIUtil::XLAT(NameKey);
}
std::string Tech::Desc() const {
  HOTFIX(this);
  return UIUtil::XLAT(DescKey);
}
std::string Tech::GetLvString() const {
  HOTFIX(this);
  return CurLevel == MaxLv() ? "Max" : LocalizationMgr::ConcatLanguageText("{0}/{1}", CurLevel, MaxLv());
}

std::shared_ptr<const TechTypePB> Tech::GetCfgTypeData() const {
  HOTFIX(this);
  return TableDataMgr::GetTable<TechTypeTable>()->GetData(TechID);
}

Tech::LevelRow Tech::RowOf(int level) const {
  HOTFIX(this, level);
  // Level 0 has no row: it yields null without a lookup.
  return level > 0 ? TableDataMgr::GetTable<TechLevelTable>()->GetData(TechLevelId(TechID, level)) : nullptr;
}

Tech::LevelRow Tech::RowOrLog(int level) const {
  HOTFIX(this, level);
  // At the last level both callers get null without a log, for the current level as well as the
  // next. Attr and Power ask RowOf directly and so still find the last row.
  if (CurLevel == MaxLv()) return nullptr;
  const LevelRow row = RowOf(level);
  if (!row) Debuger::LogError("cfg null!!!  calcu level id--->{0}", TechLevelId(TechID, level));
  return row;
}

Tech::LevelRow Tech::GetCfgLevelData(int level) const {
  HOTFIX(this, level);
  return level == MaxLv() ? nullptr : RowOf(level + 1);
}
Tech::LevelRow Tech::GetCurLvCfgData() const {
  HOTFIX(this);
  return RowOrLog(CurLevel);
}
Tech::LevelRow Tech::GetNextLvCfgData() const {
  HOTFIX(this);
  return RowOrLog(CurLevel + 1);
}

PB::Table::AddAttributeField Tech::Attr() const {
  HOTFIX(this);
  PB::Table::AddAttributeField attr;
  const LevelRow first = RowOf(1), now = RowOf(CurLevel);
  // The name comes from level 1, so that a technology at level 0 still names its attribute, with
  // the value 0.
  if (first) attr.set_name(first->attr().name());
  attr.set_value(first && now ? now->attr().value() : 0);
  return attr;
}

int Tech::Power() const {
  HOTFIX(this);
  const LevelRow now = RowOf(CurLevel);
  return now ? now->power().value() : 0;
}

std::vector<int> Tech::UnlockNeedTech() const {
  HOTFIX(this);
  // Read from the technology's own row and not from a level's, so the answer doesn't depend on
  // CurLevel.
  const auto row = GetCfgTypeData();
  return row ? std::vector<int>(row->opentech().begin(), row->opentech().end()) : std::vector<int>();
}

std::string Tech::UnlockDesc() const {
  HOTFIX(this);
  const LevelRow next = GetCfgLevelData(CurLevel);
  return next ? UIUtil::XLAT(next->opendesc()) : "";
}

PB::Table::ItemList Tech::NeedItems() const {
  HOTFIX(this);
  const LevelRow next = GetCfgLevelData(CurLevel);
  return next ? next->needresources() : PB::Table::ItemList();
}

int Tech::NeedBuild() const {
  HOTFIX(this);
  const LevelRow next = GetCfgLevelData(CurLevel);
  return next ? next->needotherconditions() : 0;
}

std::vector<int> Tech::NeedPreTech() const {
  HOTFIX(this);
  const LevelRow next = GetCfgLevelData(CurLevel);
  return next ? std::vector<int>(next->needtechlv().begin(), next->needtechlv().end()) : std::vector<int>();
}

int Tech::NeedTime() const {
  HOTFIX(this);
  const LevelRow next = GetCfgLevelData(CurLevel);
  if (!next) return 0;
  const auto university = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::University));
  // Both bonuses count in ten-thousandths on top of a base of 1, and the worker bonus is
  // multiplied by the workers in the university. An attribute of 10000 without workers gives speed
  // 2, so 601 becomes 300.5 and is rounded up to 301. If the speed isn't above 0, the table's time
  // is returned unscaled, which avoids dividing by zero or a negative time.
  const float speed =
      float(UserDataMgr::Instance()->GetHeroAttr(AttrID::ResearchSpeedup)) * 0.0001f + 1 +
      float(Helper::GetWorkerResearchSpeed()) * 0.0001f * float(university ? university->worker_num() : 0);
  return speed > 0 ? int(std::ceil(float(next->upcd()) / speed)) : next->upcd();
}

}  // namespace KorvGame
