#pragma once
// The service of what the player holds: every count that the server changes comes in here, and every boost.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class AddObjectBuffPush;
class ComposeItemResp;
class ItemsField;
class QueryBagResp;
class UpdateIncItemPush;
class UpdateItemPush;
class UpdateObjectBuffPush;
class UseItemOfGetBuffResp;
class UseItemofTreasureGetItemsResp;
}  // namespace PB::Proto

class BagProxy : public BaseProxy<BagProxy> {
 public:
  void OnRegister() override;
  void SendQueryBagReq(int type);  // PosTypeDefine
  void SendUseItemofTreasureGetItemsReq(const PB::Proto::ItemsField& item);
  void SendComposeItemsReq(const PB::Proto::ItemsField& item);  // what is to be made
  void SendComposeItemsReq(int itemId, int count);
  void SendUseGlobalBuffItemReq(int itemId);

 private:
  void HandleQueryBagResp(const PB::Proto::QueryBagResp& resp);
  void HandleUseItemofTreasureGetItemsResp(const PB::Proto::UseItemofTreasureGetItemsResp& resp);
  void HandleComposeItemResp(const PB::Proto::ComposeItemResp& resp);
  void HandleUseItemOfGetBuffResp(const PB::Proto::UseItemOfGetBuffResp& resp);
  void HandleUpdateIncItemPush(const PB::Proto::UpdateIncItemPush& push);
  void HandleUpdateItemPush(const PB::Proto::UpdateItemPush& push);
  void HandleAddObjectBuffPush(const PB::Proto::AddObjectBuffPush& push);
  void HandleUpdateObjectBuffPush(const PB::Proto::UpdateObjectBuffPush& push);
};

}  // namespace KorvGame
