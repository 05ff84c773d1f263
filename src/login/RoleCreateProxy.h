#pragma once
// Asks the game server for the new player's lord.

#include <string>

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class RoleCreateResp;
}

class RoleCreateProxy : public BaseProxy<RoleCreateProxy> {
 public:
  void OnRegister() override;
  void SendRoleCreateReq(int IconID, const std::string& Name);

 private:
  void HandleRoleCreateResp(const PB::Proto::RoleCreateResp& resp);
};

}  // namespace KorvGame
