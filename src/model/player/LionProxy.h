/*
 * Declares the single class through which lion requests leave and their answers return. The Send
 * methods give no result to the caller; it comes later, through a private handler that OnRegister
 * has tied to the message's type, and reaches the windows as a notice.
 */
#pragma once
// The service of the lion. Requests are about the current one.

#include <string>

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
// Forward declarations are enough because the handlers take references; code that reads the fields
// has to include Lion.pb.h.
class LionAttrResp;
class LionChangecharacterResp;
class LionInfoChangePush;
class LionListRsp;
class LionRenameRsp;
class LionResetSkillRsp;
class LionSkillInfoChangePush;
class LionUpgradePush;
class LionUpgradeSkillRsp;
class LionUseFreeExpResp;
}  // namespace PB::Proto

class LionProxy : public BaseProxy<LionProxy> {
 public:
  void OnRegister() override;
  void SendLionListReq();
  void SendLionRenameReq(const std::string& newName);
  void SendLionUpgradeSkillReq(int skillId, int targetLevel);
  void SendLionResetSkillReq(int skillId);  // 0: all
  // Goes out as character_id, the same number that a lion keeps as roleCfgId.
  void SendLionChangeRoleReq(int targetRole);
  void SendUseFreeExpReq();
  void SendLionAttrReq(int pid);  // of any player's lion

 private:
  void HandleLionListRsp(const PB::Proto::LionListRsp& resp);
  void HandleLionRenameRsp(const PB::Proto::LionRenameRsp& resp);
  void HandleLionUpgradeSkillRsp(const PB::Proto::LionUpgradeSkillRsp& resp);
  void HandleLionResetSkillRsp(const PB::Proto::LionResetSkillRsp& resp);
  void HandleLionChangecharacterResp(const PB::Proto::LionChangecharacterResp& resp);
  void HandleLionUseFreeExpResp(const PB::Proto::LionUseFreeExpResp& resp);
  void HandleLionAttrResp(const PB::Proto::LionAttrResp& resp);
  void HandleLionInfoChangePush(const PB::Proto::LionInfoChangePush& push);
  void HandleLionSkillInfoChangePush(const PB::Proto::LionSkillInfoChangePush& push);
  void HandleLionUpgradePush(const PB::Proto::LionUpgradePush& push);
};

}  // namespace KorvGame
