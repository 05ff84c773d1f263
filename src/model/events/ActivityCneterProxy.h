#pragma once

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class ActivityListResp;
}

// Asks which activities run and which are announced. All else is ActivityCentricProxy's.
class ActivityCneterProxy : public BaseProxy<ActivityCneterProxy> {
 public:
  void OnRegister() override;
  void SendActivityListReq();

 private:
  void HandActivityListResp(const PB::Proto::ActivityListResp& resp);
};

}  // namespace KorvGame
