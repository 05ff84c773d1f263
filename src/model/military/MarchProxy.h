#pragma once
// The service of the player's marches.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class MarchQueueInfoResp;
class PushMarchQueueInfo;
class PushMarchQueueState;
}  // namespace PB::Proto

class MarchProxy : public BaseProxy<MarchProxy> {
 public:
  void OnRegister() override;
  void SendMarchQueueInfoReq();

 private:
  void HandleMarchQueueInfoResp(const PB::Proto::MarchQueueInfoResp& resp);
  void HandlePushMarchQueueInfo(const PB::Proto::PushMarchQueueInfo& push);
  void HandlePushMarchQueueState(const PB::Proto::PushMarchQueueState& push);
};

}  // namespace KorvGame
