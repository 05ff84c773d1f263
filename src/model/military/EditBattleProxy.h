#pragma once
// The service of the troop presets.

#include "core/Proxy.h"
#include "model/military/EditBattleMgr.h"

namespace KorvGame {

class EditBattleProxy : public BaseProxy<EditBattleProxy> {
 public:
  void OnRegister() override;
  void SendEditBattleReq(int id, bool isLionMarch, const std::vector<MarchSoliderInfoVOPtr>& rows);

 private:
  void HandleEditBattleResp(const PB::Proto::EditBattleResp& resp);
  void HandleEditBattlePush(const PB::Proto::EditBattlePush& push);

  PB::Proto::EditBattleInfo mCacheEBInfo;  // what was sent last; the reply doesn't repeat it
};

}  // namespace KorvGame
