/*
 * Holds one Tech for each row of the type table and keeps it current from the server's messages.
 * Init builds the models, UpdateTechesData then changes them in place, and Clear empties
 * everything for a new start. The level totals of the trees are a separate map with its own
 * message, so they don't follow from the models' levels. What is being researched isn't stored
 * here at all but read from the university's building record at each call.
 */
#include "model/player/TechMgr.h"

#include <algorithm>
#include <climits>

#include "config/BuildType.h"
#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "login/FromAbove.h"
#include "protocol/Tech.pb.h"
#include "scenes/FromAbove.h"
#include "ui/FromAbove.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_FILLS(TechMgr, Init)
KORV_FILLS(TechMgr, Clear)
KORV_FILLS(TechMgr, GetCurLevel)

void TechMgr::Init() {
  HOTFIX(this);
  // A second Init does nothing until Clear resets the flag; building the models again would lose
  // the levels and states already received. The type table has to be loaded before the first call.
  if (std::exchange(_bInit, true)) return;
  for (const auto& row : TableDataMgr::GetTable<TechTypeTable>()->GetAllData())
    _teches.Set(row->techid(), std::make_shared<Tech>(*row));
}

void TechMgr::Clear() {
  HOTFIX(this);
  _bInit = false;
  // Whoever still holds a Tech keeps the old object, which gets no more updates after this.
  _teches.Clear();
  _tech_lv_nums.clear();
}

int TechMgr::GetResearBuildId() const {
  HOTFIX(this);
  const auto university = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::University));
  // TechProxy puts this number into its requests, the 0 included.
  return university ? university->id() : 0;
}

std::pair<int, std::shared_ptr<const Progress>> TechMgr::GetResearchingInfo() const {
  HOTFIX(this);
  const auto university = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::University));
  // A university that isn't producing counts as no research, and the empty braces give 0 and null.
  // While it produces, the progress can still be null if the record has none.
  if (!university || university->build_state() != BuildInfo::PRODUCING) return {};
  return {university->produce_cfg_id(),
          university->has_working_progress() ? std::make_shared<Progress>(university->working_progress()) : nullptr};
}

int TechMgr::ResearchingTechId() const {
  HOTFIX(this);
  return GetResearchingInfo().first;
}

std::string TechMgr::GetTreeNameKey(int treeId) const {
  HOTFIX(this, treeId);
  const auto found = std::ranges::find(CfgTreeList, treeId);
  // The position in the first list picks the key in the second: tree 4 stands at index 2 and gives
  // "Defense". Both lists must keep the same order. An unknown tree falls back to the first key.
  return CfgTreeDescList[found == CfgTreeList.end() ? 0 : found - CfgTreeList.begin()];
}

std::string TechMgr::GetTreeIcon(int treeId) const {
  HOTFIX(this, treeId);
  return "tech_tree_icon_" + std::to_string(treeId);
}

std::vector<int> TechMgr::GetActiveTrees() const {
  HOTFIX(this);
  // Tree 6 has a name in CfgTreeList but isn't active.
  return {3, 2, 4, 5};
}

bool TechMgr::IsTreeActive(int tree) const {
  HOTFIX(this, tree);
  return std::ranges::count(GetActiveTrees(), tree) > 0;
}

void TechMgr::UpdateTechLvNumDic(const PB::Proto::TechTreeAllLvNumResp& resp) {
  HOTFIX(this, resp);
  // The message replaces the former totals as a whole, so a tree it leaves out counts 0
  // afterwards.
  _tech_lv_nums.clear();
  for (const auto& pair : resp.lvnum_lst()) _tech_lv_nums[pair.f1()] = pair.f2();
}

int TechMgr::GetTreeAllLevelNum(int tree) const {
  HOTFIX(this, tree);
  // Summed in 64 bits, so that large counts are cut to INT_MAX instead of overflowing; a negative
  // sum becomes 0. With 12 levels in tree 3 and 5 in tree 2, -1 gives 17 and 3 gives 12.
  int64_t sum = 0;
  for (const auto& [id, levels] : _tech_lv_nums)
    if (tree == -1 || tree == id) sum += levels;
  return int(std::clamp<int64_t>(sum, 0, INT_MAX));
}

std::shared_ptr<Tech> TechMgr::GetTech(int techId) const {
  HOTFIX(this, techId);
  const auto tech = _teches.Get(techId);
  if (!tech) Debuger::LogError("tech not find---->{0}", techId);
  return tech;
}

std::optional<int> TechMgr::GetCurLevel(int techId) const {
  HOTFIX(this, techId);
  const auto tech = GetTech(techId);
  // No value means an unknown technology, which differs from a known one at level 0.
  return tech ? std::optional(tech->CurLevel) : std::nullopt;
}

std::vector<std::shared_ptr<Tech>> TechMgr::GetTechesByTree(int tree) const {
  HOTFIX(this, tree);
  std::vector<std::shared_ptr<Tech>> list;
  // The list shares the models, so later updates show through it.
  for (const auto& [id, tech] : _teches)
    if (tech->tree() == tree) list.push_back(tech);
  return list;
}

void TechMgr::UpdateTechesData(const Received<PB::Proto::TechInfo>& techInfos) {
  HOTFIX(this, techInfos);
  for (const auto& info : techInfos) {
    // An unknown number is logged and skipped, and the rest is still applied. Technologies that
    // the message doesn't name keep their data.
    if (const auto tech = _teches.Get(info.tech_id()))
      tech->UpdateData(info);
    else
      Debuger::LogError("tech id not fit!!!");
  }
}

}  // namespace KorvGame
