#pragma once
// The service of the shop.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class GetUnProtectedResResp;
class ItemsField;
class UseBuyBuffToResp;
}  // namespace PB::Proto

class ShopProxy : public BaseProxy<ShopProxy> {
 public:
  void OnRegister() override;
  void SendGetUnProtectedResReq();
  // Buys a boost and uses it on something at once. Type 1: a building.
  void SendBuyUseBuffReq(int objectID, int objectType, const PB::Proto::ItemsField& itemsField);

 private:
  void HandleGetUnProtectedResResp(const PB::Proto::GetUnProtectedResResp& resp);
  void HandleBuyUseBuffResp(const PB::Proto::UseBuyBuffToResp& resp);
};

}  // namespace KorvGame
