#pragma once
// What the gift shop's service tells its window, and the notifications around VIP levels.

#include <memory>

#include "core/Notice.h"

namespace KorvGame {

struct VIPInfo;

enum class VIPShopType { None = 0, TimeShop = 1, PointShop = 2 };

namespace VIPNotifyPublic {
inline constexpr Notice<> SHOW_VIP_WND{"SHOW_VIP_WND"};
inline constexpr Notice<VIPShopType> SHOW_VIPSHOP_WND{"SHOW_VIPSHOP_WND"};
// "show_ues_vip_prop_tips" is the bag's: BagNotifyPublic::SHOW_USE_VIP_PROP_TIPS.
inline constexpr Notice<std::shared_ptr<VIPInfo>> UPDATA_VIP_DATA{"update_vip_data"};
inline constexpr Notice<> UPDATE_VIP_TIME_SHOP{"update_vip_time_shop"};
inline constexpr Notice<> UPDATE_VIP_POINT_SHOP{"update_vip_point_shop"};
}  // namespace VIPNotifyPublic

namespace ShopNotifyPublic {
inline constexpr Notice<> RefreshChargeCoin{"RefreshChargeCoin"};
inline constexpr Notice<> RefreshDailyGift{"RefreshDailyGift"};
inline constexpr Notice<int, int> RefreshSuperGift{"RefreshSuperGift"};  // the type to show; 1: stay on the one shown
}  // namespace ShopNotifyPublic

}  // namespace KorvGame
