#pragma once
// Tells the game server of the player's settings.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class CommentResp;
class DrawGuideAwardsResp;
class ModuleChangeInfoPush;
class TwoIntStrInfo;
}  // namespace PB::Proto

class SetProxy : public BaseProxy<SetProxy> {
 public:
  void OnRegister() override;

  void SendSystemSetReq();  // the whole record
  void SendAccessLanguageReq(int language);
  void SendDrawGuideAwardsReq();
  void SendCommentReq();
  void SendSetClientSideContentReq(const PB::Proto::TwoIntStrInfo& pair);

 private:
  void OnDrawGuideAwardsResp(const PB::Proto::DrawGuideAwardsResp& resp);
  void OnCommentResp(const PB::Proto::CommentResp& resp);
  void OnModuleChangeInfoPush(const PB::Proto::ModuleChangeInfoPush& push);
};

}  // namespace KorvGame
