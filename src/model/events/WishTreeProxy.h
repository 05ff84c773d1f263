#pragma once

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class UseWishTreeItemResp;
class UseWishTreePropResp;
class WishTreeFreeNumResp;
class WishTreeListResp;
}  // namespace PB::Proto

// The service of the wish tree. It also lets the tree sparkle while there are wishes that cost no gold.
class WishTreeProxy : public BaseProxy<WishTreeProxy> {
 public:
  void OnRegister() override;
  int GetWishTreeID() const;  // of the building; 0 without one
  void SendQueryWishTreeListReq();
  void SendUseWishTreeItemReq(int id);  // a WishItemType
  void SendWishTreeFreeNumReq();
  void SendUseWishTreePropReq(int item_id, int count);

 private:
  void HandleListResp(const PB::Proto::WishTreeListResp& resp);
  void HandleWishResp(const PB::Proto::UseWishTreeItemResp& resp);
  void HandleFreeNumResp(const PB::Proto::WishTreeFreeNumResp& resp);
  void HandleStoneResp(const PB::Proto::UseWishTreePropResp& resp);
  static void ShowReady(bool isReady);
};

}  // namespace KorvGame
