#pragma once
// The service behind the lord's windows: his page, another lord's, their battles, a new name or portrait.

#include <string>

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class ChangeIconResp;
class ChangeNameResp;
class HeroInfoResp;
class HeroRecordResp;
class OtherHeroInfoResp;
}  // namespace PB::Proto

class LordDetailProxy : public BaseProxy<LordDetailProxy> {
 public:
  void OnRegister() override;
  void SendQueryLordDetailReq(int id);  // only the player's own
  void SendQueryOtherLordDetailReq(int id, const std::string& name = "");
  void SendQueryLordRecordReq(int userID);  // after the player's own attributes
  // What LordDataCenter holds.
  void SendChangeNameReq();
  void SendChangeIconReq();

 private:
  void HandleQueryLordDeatilResp(const PB::Proto::HeroInfoResp& resp);
  void HandleQueryLordRecordResp(const PB::Proto::HeroRecordResp& resp);
  void HandleChangeNameResp(const PB::Proto::ChangeNameResp& resp);
  void HandleChangeIconResp(const PB::Proto::ChangeIconResp& resp);
  void HandleQueryOtherLordDeatilResp(const PB::Proto::OtherHeroInfoResp& resp);
};

}  // namespace KorvGame
