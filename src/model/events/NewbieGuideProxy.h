#pragma once

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class NewbieGuideResp;
}

// Tells the server how far the player has followed the guide. Only its answer ends a node.
class NewbieGuideProxy : public BaseProxy<NewbieGuideProxy> {
 public:
  void OnRegister() override;
  void SendNewbieGuideReq(int id);

 private:
  void HandleNewbieGuideResp(const PB::Proto::NewbieGuideResp& resp);
};

}  // namespace KorvGame
