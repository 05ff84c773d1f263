#pragma once
// The buttons of a building's ring, which the tables name: each opens the window of some feature for that building.

#include "core/NotifyPublic.h"

namespace KorvGame::CityNotifyPublic {

using Button = Notice<CityEntityVOPtr>;
inline constexpr Button WB_XIANG_QING{"xiangqing"};              // details
inline constexpr Button WB_SHEN_JI{"shenji"};                    // upgrade
inline constexpr Button WB_JIA_SU{"jiasu"};                      // faster with items
inline constexpr Button WB_JIN_BI_JIA_SU{"jinbijiasu"};          // or for gold
inline constexpr Button WB_XUN_LIAN{"xunlian"};                  // training
inline constexpr Button WB_YI_LIAO{"yiliao"};                    // healing
inline constexpr Button WB_FANG_YU{"fangyu"};                    // the walls' defence
inline constexpr Button WB_CHENG_SHI_XIN_XI{"chengshixinxi"};    // what the city yields
inline constexpr Button WB_CHENG_SHI_ZENG_YI{"chengshizengyi"};  // and its boosts
inline constexpr Button WB_BU_DUI_XIANG_QING{"buduixiangqing"};
inline constexpr Button WB_CAI_JI_JIA_CHENG{"caijijiacheng"};
inline constexpr Button WB_JIAN_SHI{"jianshi"};  // the watch tower
inline constexpr Button WB_JIN_RU{"jinru"};      // enter
inline constexpr Button WB_YAN_JIU{"yanjiu"};    // research
inline constexpr Button WB_DUAN_ZAO{"duanzao"};  // the forge
inline constexpr Button WB_PAI_QIAN{"paiqian"};
inline constexpr Button WB_SHOU_JI{"shouji"};                // harvest
inline constexpr Button WB_ZENG_YI{"zengyi"};                // boost
inline constexpr Button WB_GUAN_LI_ZHU_JUN{"guanlizhujun"};  // the garrison
inline constexpr Button WB_XU_YUAN{"xuyuan"};                // wishes
inline constexpr Button WB_CHA_KAN{"chakan"};                // view
inline constexpr Button WB_DAILY_TASK{"meirirenwu"};
inline constexpr Button WB_CHA_KAN_SHI_ZI{"shizi"};            // the lion
inline constexpr Button WB_GONG_REN_GUAN_LI{"gongrenguanli"};  // workers
inline constexpr Button WB_DING_YUE{"dingyue"};                // the subscription
inline constexpr Button WB_JI_HUO{"jihuo"};                    // activation
inline constexpr Button WB_GONG_NENG{"gongneng"};              // the gold mine's switch
inline constexpr Button WB_MARKET_RES_AID{"ziyuanyuanzhu"};    // resources for others
inline constexpr Button WB_RongYaoLv{"rongyao"};               // glory

}  // namespace KorvGame::CityNotifyPublic
