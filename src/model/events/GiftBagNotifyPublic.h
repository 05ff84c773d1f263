// What the free gifts tell their windows, and everybody who cares about a new day.
#pragma once

#include "core/Notice.h"

namespace KorvGame::GiftBagNotifyPublic {

inline constexpr Notice<> SHOW_GIFT_BAG_MAIN_WND{"show_gift_bag_main_wnd"};
inline constexpr Notice<> SHOW_ON_LINE_AWARD_WND{"show_on_line_award_wnd"};
inline constexpr Notice<> ON_LINE_GIFT_DRAW_RESP{"on_line_gift_draw_resp"};
inline constexpr Notice<> SHOW_SIGN_IN_WND{"show_sign_in_wnd"};
inline constexpr Notice<> SIGN_IN_GIFT_DRAW_RESP{"sign_in_gift_draw_resp"};
inline constexpr Notice<> NEW_GIFT_BAG_DRAW_RESP{"new_gift_bag_draw_resp"};
inline constexpr Notice<> SHOW_GIFT_DRAW_MSG{"show_gift_draw_msg"};
inline constexpr Notice<> SHOW_NEW_GIFT_BAG_WND{"show_new_gift_bag_wnd"};
inline constexpr Notice<> UPDATE_MAIN_GIFT_WED{"update_main_gift_wnd"};
inline constexpr Notice<> SHOW_GIFT_GOODS_DRAW_WND{"show_gift_goods_draw_wnd"};
inline constexpr Notice<> SHOW_MONTH_CARD_WND{"show_month_card_wnd"};
inline constexpr Notice<> BUY_MONTH_CARD_RESP{"buy_month_card_resp"};
inline constexpr Notice<> DRAW_MONTH_CARD_RESP{"draw_month_card_resp"};
inline constexpr Notice<> UPDATE_DRAW_GIFT_ICON{"update_draw_gift_icon"};  // an event of GlobalEventMgr
inline constexpr Notice<> ZERO_UPDATE_GIFT{"zero_update_gift"};            // the server's day has changed

}  // namespace KorvGame::GiftBagNotifyPublic
