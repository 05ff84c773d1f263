#pragma once
// The lord's three pages of talents and his skills, as the server last told them. It is never emptied: each list
// replaces the one before.

#include <array>
#include <memory>
#include <vector>

#include "config/LordTables.h"
#include "core/PlayerStore.h"
#include "protocol/Talent.pb.h"
#include "state/ServerDataMgr.h"
#include "util/OrderedMap.h"

namespace KorvGame {

enum class TalentGroup { None = 0, Group1 = 1, Group2 = 2, Group3 = 3 };

class LordTalentDataCenter : public PlayerStore<LordTalentDataCenter> {
 public:
  using Talent = std::shared_ptr<const TalentTechTypePB>;
  using Record = std::shared_ptr<PB::Proto::TalentTechInfo>;
  using Skill = std::shared_ptr<const PB::Proto::ActiveSkillInfo>;

  // The two skills that the client knows by name.
  static constexpr int HarvestAllSkill = 205, StaminaSkill = 303;

  bool isInitiativeSkillShow = false;  // the tree is being opened on a skill's talent
  int activeGroupID = 0;               // the page that counts
  int curGroupID = 0;                  // the one that is looked at; 0 while none is
  bool isGroup1Open = false, isGroup2Open = false, isGroup3Open = false;
  int studyTalentID = 0, studyTalentLevel = 0;  // what was learnt last

  // ---- rows ----
  void InitTalentData();
  std::shared_ptr<const TalentGroupTypePB> GetTalentGroupTypeDataByIndex(int index) const;
  Talent GetFightTalentDataByIndex(int index) const;
  Talent GetGrowthTalentDataByIndex(int index) const;
  Talent GetAssistTalentDataByIndex(int index) const;
  int GetFightTalentCount() const;
  int GetGrowthTalentCount() const;
  int GetAssistTalentCount() const;

  // ---- pages; where a list is asked for, an unknown page reads as the third ----
  void UpdateTalentListData(const Received<PB::Proto::TalentGroupInfo>& groups);
  void UpdateTalentDicDataByID(const PB::Proto::TalentStudyResp& resp);
  std::vector<int> GetTalentTypeNumList(int groupID) const;  // the levels learnt in each tree
  int GetCurGroupTalentPoint(int groupID) const;             // -1 for an unknown page
  std::vector<Record> GetGroupTalentDataList(int groupID) const;
  Record GetTalentDicDataByID(int groupID, int talentID) const;  // none while it is locked

  // ---- skills ----
  void UpdateActiveSkillData(const PB::Proto::EnableActiveSkillLstResp& resp);
  Skill GetEngagedSkillData(int id) const;
  Skill GetCoolingSkillData(int id) const;
  bool IsSkillActive(int id) const;

 private:
  struct Page {
    int points = 0;
    std::vector<int> levels;
    OrderedMap<int, Record> talents;
  };
  void UpdateTalentTypeNum(int groupID, int talentID, int level);

  std::vector<std::shared_ptr<const TalentGroupTypePB>> talentGroupTypeDataDic;
  std::vector<Talent> fightTalentDataDic, growthTalentDataDic, assistTalentDataDic;
  std::array<Page, 3> pages;
  std::vector<int> enabledSkillList;
  OrderedMap<int, Skill> engagedSkillDic, coolingSkillDic;
};

}  // namespace KorvGame
