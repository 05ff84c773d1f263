#pragma once

#include <memory>

#include "core/PlayerStore.h"
#include "util/Property.h"

namespace KorvGame {

class GlobalBuff;
namespace PB::Proto {
class QueryVipResp;
class RoleVipInfo;
class VipInfoPush;
}  // namespace PB::Proto

struct VIPInfo {
  int level = 0, point = 0;
};

// The player's VIP level and points, as the server says. Whether VIP is switched on is a boost like any other.
class VIPDataMgr : public PlayerStore<VIPDataMgr> {
  KORV_STORED(std::shared_ptr<VIPInfo>, VipInfo, std::make_shared<VIPInfo>());  // one record for the whole run
  KORV_STORED(std::shared_ptr<GlobalBuff>, VipBuff);  // the last one heard of; it may have ended

 public:
  bool isOpenVipWindow = false;  // the player has asked for the window, which waits for the reply

  void UpdateVipInfo(const PB::Proto::RoleVipInfo& info);
  void UpdateVipInfo(const PB::Proto::QueryVipResp& resp);
  void UpdateVipInfo(const PB::Proto::VipInfoPush& push);
  void Clear();
};

}  // namespace KorvGame
