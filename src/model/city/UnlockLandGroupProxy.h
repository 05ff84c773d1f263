#pragma once
// Land outside the walls is opened group by group. This service knows the one that the player is about to open.

#include "config/CityTables.h"
#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class OpenPosGroupResp;
}

// How a forest looks; also the triggers of its animation.
struct UnlockLandGroupTrigger {
  static constexpr const char* strToNormal = "toNormal";
  static constexpr const char* strToGrey = "toGrey";        // tapped
  static constexpr const char* strToFadeout = "toFadeout";  // opened
};

struct UnlockLandGroupStateVO {
  std::string strLandGroupID;
  std::string strTrigger;
};

class UnlockLandGroupProxy : public BaseProxy<UnlockLandGroupProxy> {
 public:
  int curLandGroupID = 0;
  std::shared_ptr<const BuildPositionGroupPB> curLandGroupData;
  int curChengBaoLv = 0;  // the castle's level

  void OnRegister() override;
  void SendUnlockLandGroupReq();

 private:
  void HandleUnlockLandGroupResp(const PB::Proto::OpenPosGroupResp& resp);
};

}  // namespace KorvGame
