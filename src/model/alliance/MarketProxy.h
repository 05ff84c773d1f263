#pragma once
// The market's service: the requests for resources that allies publish, the player's own among them.

#include <vector>

#include "core/Proxy.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class AidResourceItem;
class AidResourceListResp;
class CancelAidResourceResp;
class CastleInfoResp;
class PublishAidResourceResp;
}  // namespace PB::Proto

// What a resource is needed for. Reason 1: a kind of building, 2: a soldier, 3: a technology, each at a level.
struct AidPurpose {
  int reason = 0, level = 0, productId = 0;
};

class MarketProxy : public BaseProxy<MarketProxy> {
 public:
  static constexpr Notice<std::vector<PB::Proto::AidResourceItem>> MarketResAidListResp{"MarketAllyResAidListModify"};
  static constexpr Notice<PB::Proto::AidResourceItem> MarketPublishResp{"MarketPublishResp"};
  static constexpr Notice<> CancelSelfPublish{"CancelSelfPublish"};

  bool SelfPublishing() const;  // until the last second of his request

  void OnRegister() override;
  bool CheckMarketAndUnion() const;  // says what the player lacks
  void Send_AidResourceListReq(
      Delegate<void(const PB::Proto::AidResourceListResp&)> callback = {});  // without a callback the market opens
  void Send_PublishAidResourceReq(int itemId, int itemNum, AidPurpose purpose = {});  // replaces one that is published
  void Send_CancelPublishReq();
  void Send_CastleInfoReq(int playerId);  // the answer opens the window that sends to him

 private:
  void HandleAidResourceListResp(const PB::Proto::AidResourceListResp& resp);
  void HandlePublishAidResourceResp(const PB::Proto::PublishAidResourceResp& resp);
  void HandleCancelAidResourceResp(const PB::Proto::CancelAidResourceResp& resp);
  void HandleCastleInfoResp(const PB::Proto::CastleInfoResp& resp);
  void KeepOwnRequest(const PB::Proto::AidResourceItem& request);

  bool _selfPublishing = false;
  int _endTime = 0;
  Delegate<void(const PB::Proto::AidResourceListResp&)> _listCallback;
};

}  // namespace KorvGame
