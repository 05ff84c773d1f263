#pragma once
// What the bag and its windows say and hear.

#include <memory>

#include "core/Notice.h"
#include "protocol/Records.pb.h"

namespace KorvGame {

class BlockView;
class ItemBase;

namespace BagNotifyPublic {
inline constexpr Notice<> OpenBagShopMainWindow{"OpenBagShopMainWindow"};
inline constexpr Notice<> CloseBagShopMainWindow{"CloseBagShopMainWindow"};
inline constexpr Notice<> RefreshBagWindow{"RefreshBagWindow"};
inline constexpr Notice<> BagDataInitFinished{"BagDataInitFinished"};
inline constexpr Notice<Ref<BlockView>> BagBlockClick{"BagBlockClick"};
inline constexpr Notice<> ShowBagItemTips{"ShowBagItemTips"};
// The item, and what one piece adds to the amount that the quick-buy window is about; 0 from anywhere else.
inline constexpr Notice<int, int> ShowBagUseItemWindow{"ShowBagUseItemWindow"};
inline constexpr Notice<int> ShowBagComposeItemWindow{"ShowBagComposeItemWindow"};  // what is to be made
inline constexpr Notice<> RefreshBagComposeItemWindow{"RefreshBagComposeItemWindow"};
// Lets what was granted fly in. It only shows: counts change by the server's pushes.
inline constexpr Notice<google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>> ShowBagRewardItemWindow{
    "ShowBagRewardItemWindow"};
inline constexpr Notice<> CommonShowReward{"CommonShowReward"};
// Uses an item from outside the bag.
inline constexpr Notice<std::shared_ptr<ItemBase>> SHOW_USE_VIP_PROP_TIPS{"show_ues_vip_prop_tips"};
}  // namespace BagNotifyPublic

// Asks before gold finishes something at once; sent with NotifyPublic::SHOW_ACCE_CONFIRM_WIN.
struct AcceConfirmBuilder {
  int GoldCoinNum = 0;
  Action AcceCallbackFunc;
};

}  // namespace KorvGame
