#pragma once

#include "config/PurchaseType.h"
#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class AffordGiftResp;
class DailyDiscountResp;
class GiftPush;
class MysteriousGiftPush;
class RechargeDiscountResp;
}  // namespace PB::Proto

// The one door through which the game spends money, and through which the goods come. Also the gift shop's service.
class ActivityChargeProxy : public BaseProxy<ActivityChargeProxy> {
 public:
  using Result = Delegate<void(bool paid)>;

  void OnRegister() override;
  // The result may come within the call, so grey the button first. Internal builds give none but for gold.
  void SendPurchaseReq(PurchaseType type, int id, float price, Result asyncResult = {});
  void SendChargeReq(int payID, Result asyncResult);

  void SendAffordGiftReq(int typeIndex);
  void SendDailyDiscountReq();
  void SendRechargeDiscountReq();

 private:
  void HandleAffordGiftResp(const PB::Proto::AffordGiftResp& resp);
  void HandleDailyDiscountResp(const PB::Proto::DailyDiscountResp& resp);
  void HandleRechargeDiscountResp(const PB::Proto::RechargeDiscountResp& resp);
  void HandleGiftPush(const PB::Proto::GiftPush& push);
  void HandleMysteriousGiftPush(const PB::Proto::MysteriousGiftPush& push);

  int destShowType = 0;  // the type of super gifts to show when their records come
};

}  // namespace KorvGame
