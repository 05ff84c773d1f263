/*
 * Keeps the talent rows of the config tables and the talent pages and skills that the server
 * sends, and answers lookups in them. InitTalentData loads the rows that the index getters read.
 * UpdateTalentListData rebuilds the pages and adds up the levels of each tree, while
 * UpdateTalentDicDataByID changes a single talent in between. Groups count from 1 but the array
 * from 0, so ids pass through IsTalentPage or TalentPageIndex first.
 */
#include "model/player/LordTalentDataCenter.h"

#include <algorithm>
#include <climits>

#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {

namespace {

bool IsTalentPage(int groupID) {
  return groupID >= int(TalentGroup::Group1) && groupID <= int(TalentGroup::Group3);
}
// Groups 1 to 3 give 0 to 2; an unknown id such as 0 or 7 also gives 2, so the result can index
// pages unchecked.
size_t TalentPageIndex(int groupID) {
  return IsTalentPage(groupID) ? groupID - 1 : 2;
}

// An index outside the list, such as 5 in a list of 5, is logged under the asker's name and gives
// a null row, which callers have to expect.
template <class Row>
Row TalentRowAt(const std::vector<Row>& rows, int index, const char* asker) {
  if (index >= 0 && index < int(rows.size())) return rows[index];
  Debuger::LogError("LordTalentDataCenter {0}() index more than border", asker);
  return nullptr;
}

}  // namespace

void LordTalentDataCenter::InitTalentData() {
  HOTFIX(this);
  if (talentGroupTypeDataDic.empty())
    talentGroupTypeDataDic = TableDataMgr::GetTable<TalentGroupTypeTable>()->GetAllData();
  if (!fightTalentDataDic.empty() || !growthTalentDataDic.empty() || !assistTalentDataDic.empty()) return;
  const auto* table = TableDataMgr::GetTable<TalentTechTypeTable>();
  fightTalentDataDic = table->GetDataByTalentTree(1);
  growthTalentDataDic = table->GetDataByTalentTree(2);
  assistTalentDataDic = table->GetDataByTalentTree(3);
}

std::shared_ptr<const TalentGroupTypePB> LordTalentDataCenter::GetTalentGroupTypeDataByIndex(int index) const {
  HOTFIX(this, index);
  return TalentRowAt(talentGroupTypeDataDic, index, "GetTalentGroupTypeDataByIndex");
}
LordTalentDataCenter::Talent LordTalentDataCenter::GetFightTalentDataByIndex(int index) const {
  HOTFIX(this, index);
  return TalentRowAt(fightTalentDataDic, index, "GetFightTalentDataByIndex");
}
LordTalentDataCenter::Talent LordTalentDataCenter::GetGrowthTalentDataByIndex(int index) const {
  HOTFIX(this, index);
  return TalentRowAt(growthTalentDataDic, index, "GetResourceTalentDataByIndex");
}
LordTalentDataCenter::Talent LordTalentDataCenter::GetAssistTalentDataByIndex(int index) const {
  HOTFIX(this, index);
  return TalentRowAt(assistTalentDataDic, index, "GetAssistTalentDataByIndex");
}
int LordTalentDataCenter::GetFightTalentCount() const {
  HOTFIX(this);
  return int(fightTalentDataDic.size());
}
int LordTalentDataCenter::GetGrowthTalentCount() const {
  HOTFIX(this);
  return int(growthTalentDataDic.size());
}
int LordTalentDataCenter::GetAssistTalentCount() const {
  HOTFIX(this);
  return int(assistTalentDataDic.size());
}

// ---- pages ----

void LordTalentDataCenter::UpdateTalentListData(const Received<PB::Proto::TalentGroupInfo>& groups) {
  HOTFIX(this, groups);
  // The view moves to the active page only while none is looked at; a page already chosen survives
  // a refresh. activeGroupID has to be set before this call.
  if (curGroupID == 0) curGroupID = activeGroupID;
  // The sums are added up from the talents below, so without this reset each new list would count
  // the old levels again. It also gives levels the three entries that UpdateTalentTypeNum indexes.
  // Points and open flags keep their values for a page that the list leaves out.
  for (Page& page : pages) {
    page.talents.Clear();
    page.levels = {0, 0, 0};
  }
  bool* const isOpen[] = {&isGroup1Open, &isGroup2Open, &isGroup3Open};
  for (const auto& group : groups) {
    const size_t index = TalentPageIndex(group.group_id());
    *isOpen[index] = group.is_open();
    pages[index].points = group.remain_tech_point();
    for (const auto& talent : group.active_tech_list())
      if (pages[index].talents.Add(talent.tech_id(), std::make_shared<PB::Proto::TalentTechInfo>(talent)))
        UpdateTalentTypeNum(group.group_id(), talent.tech_id(), talent.level());
  }
}

// A talent's hundreds are its tree.
void LordTalentDataCenter::UpdateTalentTypeNum(int groupID, int talentID, int level) {
  HOTFIX(this, groupID, talentID, level);
  // Talent 205 belongs to tree 2 and adds to levels[1]. The range 100 to 399 keeps that index
  // within 0 to 2; other ids aren't counted.
  if (!IsTalentPage(groupID) || talentID < 100 || talentID > 399) return;
  int& sum = pages[groupID - 1].levels[talentID / 100 - 1];
  // Added in 64 bits, so that the sum can't overflow before it is held between 0 and INT_MAX.
  sum = int(std::clamp<int64_t>(int64_t(sum) + level, 0, INT_MAX));
}

// Changes the level in the shared record, so holders of a Record got earlier see it too. A talent
// that the page lacks isn't added, though the points are still taken over; the tree sums wait for
// the next full list.
void LordTalentDataCenter::UpdateTalentDicDataByID(const PB::Proto::TalentStudyResp& resp) {
  HOTFIX(this, resp);
  if (!IsTalentPage(resp.group_id())) return;
  Page& page = pages[resp.group_id() - 1];
  if (const Record talent = page.talents.Get(resp.tech_id())) talent->set_level(resp.level());
  page.points = resp.remain_tech_point();
}

// Empty for an unknown page, and for a known one until the first list has come.
std::vector<int> LordTalentDataCenter::GetTalentTypeNumList(int groupID) const {
  HOTFIX(this, groupID);
  return IsTalentPage(groupID) ? pages[groupID - 1].levels : std::vector<int>();
}

int LordTalentDataCenter::GetCurGroupTalentPoint(int groupID) const {
  HOTFIX(this, groupID);
  return IsTalentPage(groupID) ? pages[groupID - 1].points : -1;
}

std::vector<LordTalentDataCenter::Record> LordTalentDataCenter::GetGroupTalentDataList(int groupID) const {
  HOTFIX(this, groupID);
  std::vector<Record> list;
  for (const auto& [id, talent] : pages[TalentPageIndex(groupID)].talents) list.push_back(talent);
  return list;
}

LordTalentDataCenter::Record LordTalentDataCenter::GetTalentDicDataByID(int groupID, int talentID) const {
  HOTFIX(this, groupID, talentID);
  return pages[TalentPageIndex(groupID)].talents.Get(talentID);
}

// ---- skills ----

void LordTalentDataCenter::UpdateActiveSkillData(const PB::Proto::EnableActiveSkillLstResp& resp) {
  HOTFIX(this, resp);
  enabledSkillList.assign(resp.enabled_skill_lst().begin(), resp.enabled_skill_lst().end());
  engagedSkillDic.Clear();
  coolingSkillDic.Clear();
  for (const auto& skill : resp.engaged_skill_lst())
    engagedSkillDic.Add(skill.skill_id(), std::make_shared<PB::Proto::ActiveSkillInfo>(skill));
  for (const auto& skill : resp.cooling_skill_lst())
    coolingSkillDic.Add(skill.skill_id(), std::make_shared<PB::Proto::ActiveSkillInfo>(skill));
}

LordTalentDataCenter::Skill LordTalentDataCenter::GetEngagedSkillData(int id) const {
  HOTFIX(this, id);
  return engagedSkillDic.Get(id);
}
LordTalentDataCenter::Skill LordTalentDataCenter::GetCoolingSkillData(int id) const {
  HOTFIX(this, id);
  return coolingSkillDic.Get(id);
}
bool LordTalentDataCenter::IsSkillActive(int id) const {
  HOTFIX(this, id);
  return std::ranges::count(enabledSkillList, id) > 0;
}

}  // namespace KorvGame
