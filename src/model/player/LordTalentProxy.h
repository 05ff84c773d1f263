#pragma once
// The service of the lord's talents and skills. Requests are about the page that is looked at.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class EnableActiveSkillLstResp;
class Reward;
class SkillFinishPush;
class TalentActivateResp;
class TalentListResp;
class TalentResetResp;
class TalentStudyResp;
class TalentTechPush;
class TalentUnlockGroupResp;
class UserActiveSkillResp;
}  // namespace PB::Proto

class LordTalentProxy : public BaseProxy<LordTalentProxy> {
 public:
  void OnRegister() override;
  void SendQueryTalentListReq();  // its reply opens the tree
  void SendTalentStudyReq(int id, int level);
  void SendTalentResetReq();
  void SendTalentActivateReq();
  void SendTalentUnlockGroupReq(int id);
  void SendEnableActiveSkillLstReq();
  void SendUserActiveSkillReq(int id);

 private:
  void HandleTalentListResp(const PB::Proto::TalentListResp& resp);
  void HandleTalentStudyResp(const PB::Proto::TalentStudyResp& resp);
  void HandleTalentResetResp(const PB::Proto::TalentResetResp& resp);
  void HandleTalentActivateResp(const PB::Proto::TalentActivateResp& resp);
  void HandleTalentUnlockGroupResp(const PB::Proto::TalentUnlockGroupResp& resp);
  void HandleTalentTechPush(const PB::Proto::TalentTechPush& push);
  void HandleEnableActiveSkillLstResp(const PB::Proto::EnableActiveSkillLstResp& resp);
  void HandleUserActiveSkillResp(const PB::Proto::UserActiveSkillResp& resp);
  void HandleSkillFinishPush(const PB::Proto::SkillFinishPush& push);
  void ShowHarvest(const PB::Proto::Reward& harvest);

  int useSkillID = 0;  // the reply doesn't say which skill it is about
};

}  // namespace KorvGame
