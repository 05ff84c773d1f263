#pragma once
// The service of what the player holds: every count that the server changes comes in here.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class QueryBagResp;
class UpdateIncItemPush;
class UpdateItemPush;
}  // namespace PB::Proto

class BagProxy : public BaseProxy<BagProxy> {
 public:
  void OnRegister() override;
  void SendQueryBagReq(int type);  // PosTypeDefine

 private:
  void HandleQueryBagResp(const PB::Proto::QueryBagResp& resp);
  void HandleUpdateIncItemPush(const PB::Proto::UpdateIncItemPush& push);
  void HandleUpdateItemPush(const PB::Proto::UpdateItemPush& push);
};

}  // namespace KorvGame
