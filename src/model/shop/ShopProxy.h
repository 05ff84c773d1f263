#pragma once

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class BuyItemResp;
class GetUnProtectedResResp;
class ItemsField;
class SellItemResp;
class UseBuyBuffToResp;
class UseBuyTreasureResp;
}  // namespace PB::Proto

// The service of the shop that sells for gold. What is bought is named by the shop's row (ItemPB.ShopID).
class ShopProxy : public BaseProxy<ShopProxy> {
 public:
  void OnRegister() override;
  void SendBuyItemReq(const PB::Proto::ItemsField& info);
  void SendUseBuyTreasureReq(const PB::Proto::ItemsField& info);  // without a word of what came
  // Buys a boost and uses it on something at once. Type 1: a building.
  void SendBuyUseBuffReq(int objectID, int objectType, const PB::Proto::ItemsField& itemsField);
  void SendSellItemReq(int id, int num);
  void SendGetUnProtectedResReq();

 private:
  void HandleBuyItemResp(const PB::Proto::BuyItemResp& resp);
  void HandleGetUnProtectedResResp(const PB::Proto::GetUnProtectedResResp& resp);
  void HandleBuyUseBuffResp(const PB::Proto::UseBuyBuffToResp& resp);
  void HandleUseBuyTreasureResp(const PB::Proto::UseBuyTreasureResp& resp);
  void HandleSellItemResp(const PB::Proto::SellItemResp& resp);
};

}  // namespace KorvGame
