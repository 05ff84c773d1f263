#pragma once

#include <vector>

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class SubcribeChangePush;
class SubcribeListResp;
class SubcribeResultSubmitResp;
}  // namespace PB::Proto

// Knows which subscriptions run, and carries their receipts to the game server.
class SubscribeProxy : public BaseProxy<SubscribeProxy> {
 public:
  using Answer = Delegate<void(const std::string& json)>;

  std::vector<int> AliveIds;  // the server tells them at every entry
  bool HasBuyAll() const;     // of those on offer

  void OnRegister() override;
  void SendSubscribeListReq();
  void SendSubmitResultReq(const std::string& jsonStr, int cfgId, Answer callback);  // one at a time
  void AwaitSubmitResp(Answer callback);  // once more: what came was about an earlier receipt
  void SendSubscribeReq(int id);          // nothing: a subscription is bought like any pack

 private:
  void OnSubscribeListResp(const PB::Proto::SubcribeListResp& resp);
  void OnSubscribePush(const PB::Proto::SubcribeChangePush& push);
  void OnSibmitResp(const PB::Proto::SubcribeResultSubmitResp& resp);

  Answer submitAction;
};

}  // namespace KorvGame
