#pragma once
// A lion and its skills.

#include <memory>
#include <string>

#include "config/CompanionTables.h"
#include "state/ServerDataMgr.h"
#include "util/OrderedMap.h"

namespace KorvGame {

namespace PB::Proto {
class LionSkillInfo;
}  // namespace PB::Proto

// One skill. Windows keep it while the store is emptied, so it is shared.
class LionSkillData {
 public:
  int SkillId = 0;
  int CurLevel = 0;  // 0: still locked
  int CurState = 0;  // LionSkillState

  std::shared_ptr<const LionSkillTypePB> GetConfigLionSkillType() const;
  std::shared_ptr<const LionSkillLvPB> GetConfigLionSkillLv() const;
  std::shared_ptr<const LionSkillLvPB> GetNextConfigLionSkillLv() const;
  int MaxLv() const;
  int CurrLionLv() const;
  int NeedLionLv() const;  // for the next level
  bool CanForget() const;  // whether points have been spent on it
  std::string GetLvString() const;
  LionSkillData& UpdateLevel(int n);
  LionSkillData& UpdateState(int n);
};

class LionData {
 public:
  LionData();

  int lionId = 0;
  std::string name;  // as it was typed
  int level = 0, exp = 0;
  int freeTimes = 0;  // of experience, today
  int location = 0;   // 0: at home
  int roleCfgId = 0;  // its character
  OrderedMap<int, std::shared_ptr<LionSkillData>> skillMap;
  OrderedMap<std::string, int>
      TotalAttr;  // of character and skills, by the attribute's name: TotalAttr.Get("WeightUp")
  int Power = 0;

  void UpdateSkillAll(const Received<PB::Proto::LionSkillInfo>& skills);
  std::shared_ptr<LionSkillData> GetSkill(int id) const;
  void UpdateSkill(int skillId, int skillLevel);
  void ReCalcAttr();

  std::shared_ptr<const LionCharacterLvPB> GetRoleLvCfg() const;
  std::shared_ptr<const LionCharacterLvPB> GetRoleLvCfg(int character) const;  // if it had that one
  std::shared_ptr<const LionCharacterPB> GetEvilTypeByCalc() const;
  std::shared_ptr<const LionTypePB> GetConfigLionType() const;
  std::shared_ptr<const LionLvPB> GetConfigLionLvByLv(int lv) const;
  int LionLvPower() const;
  int MaxLv() const;
  int MaxExp() const;  // INT_MAX at the last level

 private:
  void InitSkills();
};

}  // namespace KorvGame
