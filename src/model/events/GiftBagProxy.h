#pragma once

#include "core/Proxy.h"
#include "protocol/GiftBag.pb.h"

namespace KorvGame {

// The service of the free gifts, and the one that hears of a new day. The windows judge when a gift may be drawn.
class GiftBagProxy : public BaseProxy<GiftBagProxy> {
 public:
  void OnRegister() override;
  void SendOnLineGiftReq();
  void SendOnlineGiftDrawReq();
  void SendSignInGiftDrawReq();
  void SendNewGiftBagDrawReq();

 private:
  void HandOnLineGiftResp(const PB::Proto::OnLineGiftResp& resp);
  void HandOnLineGiftDrawResp(const PB::Proto::OnLineGiftDrawResp& resp);
  void HandSignInGiftPush(const PB::Proto::SignInGiftPush& push);
  void HandSignInGiftDrawResp(const PB::Proto::SignInGiftDrawResp& resp);
  void HandNewGiftBagPush(const PB::Proto::NewGiftBagPush& push);
  void HandNewGiftBagDrawResp(const PB::Proto::NewGiftBagDrawResp& resp);
  void ZeroUpdatePush(const PB::Proto::DailyUpdatePush& push);
  void EndNewGiftBag();
};

// Redeems gift codes. What they give comes by mail.
class CDKeyProxy : public BaseProxy<CDKeyProxy> {
 public:
  void OnRegister() override;
  void SendExchangeReq(const std::string& code);

 private:
  void HandleExchangeResp(const PB::Proto::CDKeyResp& resp);
};

}  // namespace KorvGame
