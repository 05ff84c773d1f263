#pragma once

#include "core/Proxy.h"
#include "model/shop/VIPDataMgr.h"

namespace KorvGame {

// Asks for the VIP level, and hears when it changes.
class VIPProxy : public BaseProxy<VIPProxy> {
 public:
  void OnRegister() override;
  void SendQueryVipReq();

 private:
  void HandleQueryVipResp(const PB::Proto::QueryVipResp& resp);
  void HandleVipInfoPush(const PB::Proto::VipInfoPush& push);
};

}  // namespace KorvGame
