#pragma once
// The service of research. Replies only redraw; what changes comes with a tree's list and with pushes.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class PushTechInfo;
class ResearchAtOnceResp;
class ResearchTechResp;
class TechListResp;
class TechTreeAllLvNumResp;
class UseItemOfSpeedUpResearchResp;
}  // namespace PB::Proto

class TechProxy : public BaseProxy<TechProxy> {
 public:
  void OnRegister() override;
  void SendTechListReq(int tree);
  void SendResearchTechReq(int techId, bool atOnce);
  void SendResearchAtOnceReq(int techId);  // the running one, for gold
  void SendUseItemOfSpeedUpResearchReq(int techId, int itemId, int count);
  void SendTechTreeAllLvNumReq();

 private:
  void HandleTechListResp(const PB::Proto::TechListResp& resp);
  void HandleResearchTechResp(const PB::Proto::ResearchTechResp& resp);
  void HandleResearchAtOnceResp(const PB::Proto::ResearchAtOnceResp& resp);
  void HandleUseItemOfSpeedUpResearchResp(const PB::Proto::UseItemOfSpeedUpResearchResp& resp);
  void HandleTechTreeAllLvNumResp(const PB::Proto::TechTreeAllLvNumResp& resp);
  void HandPushTechInfo(const PB::Proto::PushTechInfo& push);
  void RefreshWindows();
};

}  // namespace KorvGame
