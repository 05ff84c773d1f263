/*
 * Copies the VIP level and points out of three kinds of server message into one shared record. The
 * record is overwritten in place, so whoever holds its pointer sees the new values.
 */
#include "model/shop/VIPDataMgr.h"

#include "login/FromAbove.h"
#include "protocol/Shop.pb.h"
#include "scenes/FromAbove.h"

namespace KorvGame {

KORV_FILLS(VIPDataMgr, UpdateVipInfo)
KORV_FILLS(VIPDataMgr, Clear)

void VIPDataMgr::UpdateVipInfo(const PB::Proto::RoleVipInfo& info) {
  HOTFIX(this, info);
  *VipInfo() = {info.vip(), info.vip_point()};
}

void VIPDataMgr::UpdateVipInfo(const PB::Proto::QueryVipResp& resp) {
  HOTFIX(this, resp);
  *VipInfo() = {resp.vip_level(), resp.vip_point()};
}

void VIPDataMgr::UpdateVipInfo(const PB::Proto::VipInfoPush& push) {
  HOTFIX(this, push);
  *VipInfo() = {push.vip_level(), push.vip_point()};
}

void VIPDataMgr::Clear() {
  HOTFIX(this);
  // Level and points stay until the next message overwrites them.
  SetVipBuff(nullptr);
  isOpenVipWindow = false;
}

}  // namespace KorvGame
