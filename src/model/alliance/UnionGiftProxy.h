/*
 * Asks the server for the alliance's gifts and receives what it answers or pushes. The public Send
 * methods start an exchange and the private handlers finish it; OnRegister has to run first,
 * because it connects the two.
 */
#pragma once
// The service of the alliance's gifts.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
// Declarations are enough here, since the handlers take these messages by reference. Code that
// reads their fields needs the generated header.
class CheckUnionGiftResp;
class PersonalGiftListResp;
class ReceivePersonalGiftResp;
class ReceiveUnionGiftResp;
class ReceivedRecordResp;
class UnionGiftListResp;
class UnionGiftPush;
}  // namespace PB::Proto

class UnionGiftProxy : public BaseProxy<UnionGiftProxy> {
 public:
  void OnRegister() override;
  // Ends the subscription to alliance changes that OnRegister began.
  void OnRemove() override;
  void SendQueryUnionGiftListReq();
  void SendQueryPersonalGiftListReq();
  void SendQueryReceiveUnionGiftReq(int uniqueID);
  void SendQueryReceivePersonalGiftReq(int id);  // opens it for the alliance
  void SendQueryCheckUnionGiftReq(int uniqueID);
  void SendQueryReceivedRecordReq();

 private:
  // Reached through the event in UserDataMgr, with the new alliance's id.
  void OnUnionChanged(int unionId);
  void HandleQueryUnionGiftListResp(const PB::Proto::UnionGiftListResp& resp);
  void HandleQueryPersonalGiftListResp(const PB::Proto::PersonalGiftListResp& resp);
  void HandleUnionGiftPush(const PB::Proto::UnionGiftPush& push);
  void HandleQueryReceiveUnionGiftResp(const PB::Proto::ReceiveUnionGiftResp& resp);
  void HandleQueryReceivePersonalGiftResp(const PB::Proto::ReceivePersonalGiftResp& resp);
  void HandleQueryCheckUnionGiftResp(const PB::Proto::CheckUnionGiftResp& resp);
  void HandleQueryReceivedRecordResp(const PB::Proto::ReceivedRecordResp& resp);
};

}  // namespace KorvGame
