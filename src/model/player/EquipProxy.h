#pragma once

#include "core/OpenRequest.h"
#include "core/Proxy.h"
#include "model/player/EquipDataMgr.h"

namespace KorvGame {

// The service of equipment and forge. The forge's state changes only by the server's push.
class EquipProxy : public BaseProxy<EquipProxy> {
 public:
  bool queriedEquipList = false;  // since the login

  void OnRegister() override;
  void SendActiveEquipsReq();
  void SendEquipListReq(EquipPartID part);  // asks once a login; the part comes back with the notification
  void SendEquipWearReq(int serId);
  void SendEquipTakeOffReq(int serId);
  void SendEquipMakeReq(int cfgId, const std::vector<EquipInfo>& equips, bool atOnce);
  void SendEquipMakeAtOnceReq(int cfgId);
  void SendItemSpeedMakeEquipReq(int cfgId, int itemId, int count);
  void SendCollectEquipReq(const EquipInfo& equip);

 private:
  void HandleActiveEquipsResp(const PB::Proto::ActiveEquipsResp& resp);
  void HandleEquipListResp(const PB::Proto::EquipListResp& resp);
  void HandleEquipWearResp(const PB::Proto::EquipWearResp& resp);
  void HandleEquipTakeOffResp(const PB::Proto::EquipTakeOffResp& resp);
  void HandleCollectEquipResp(const PB::Proto::CollectEquipResp& resp);
  void HandleMakeEquipChangePush(const MakeEquipChangePush& push);

  OpenRequest listRequest_;
  EquipPartID equipType = EquipPartID::None;
  std::optional<EquipVO> wearEquip, unWearEquip;  // of the last requests
};

}  // namespace KorvGame
