// What the activities tell each other and the main screen.
#pragma once

#include <memory>
#include <vector>

#include "core/Notice.h"

namespace KorvGame {
// Declarations are enough for this header, since a notice only names its payload as a template
// argument. Code that builds a payload or reads one needs the full definition from the type's own
// header.
struct AccumulativeSignVO;
struct GoldActivityBoxInfo;
struct LordhonourData;
struct LordhonourVO;
namespace PB::Proto {
class ActiveReciveResp;
class ActivityListPush;
class ActivitySevenDayResp;
class CumulativeResourceResp;
class SevenDayActivityTimeResp;
class TaskStateInfo;
class ThreeIntInfo;
}  // namespace PB::Proto
namespace PB::Table {
// Reaches its notice only through a shared_ptr to const, which may point to an incomplete type.
class ActivityExchangePB;
}
}  // namespace KorvGame

namespace KorvGame::ActivityNotifyPublic {

// ---- the centre ----
inline constexpr Notice<> SHOW_ACTIVITY_CENTER_WIN{"show_activity_center_win"};
inline constexpr Notice<> UPDATE_ACTIVITY_CENTER_WIN{"update_activity_center_win"};
// Separate from SHOW_ACTIVITY_CENTER_WIN, whose text differs. The text matters beyond this header:
// ActivityMsgMap::MsgDic copies it for the notices that open an activity, so there a notice is
// known by its string and no longer by its constant.
inline constexpr Notice<> ShowActivityCenterWindow{"ShowActivityCenterWindow"};
inline constexpr Notice<PB::Proto::ActivityListPush> UpdateAcivityCenterState{"UpdateAcivityCenterState"};
// Carries nothing, so it can't say which mark changed. A listener has to ask the store again, for
// example through ActivityDataMgr::GetActivityIsUnreadRed.
inline constexpr Notice<> UpdateActivityCenterTips{"UpdateActivityCenterTips"};  // a red mark may have changed

// ---- the great deeds ----
inline constexpr Notice<> SHOW_GOLD_ACTIVITY_WIN{"show_gold_activity_win"};
inline constexpr Notice<> UPDATE_GOLD_ACTIVITY_WIN{"update_gold_activity_win"};
inline constexpr Notice<> SHOW_RANK_AWARD_WIN{"show_rank_award_win"};
// GoldActivityBoxType is an enum class and doesn't turn into the int by itself, so the sender has
// to cast it: UnionStageAward goes out as 2.
inline constexpr Notice<GoldActivityBoxInfo, int> SHOW_BOX_AWARD_WIN{"show_box_award_win"};  // GoldActivityBoxType
inline constexpr Notice<> GOLD_INTEGRAL_RANK_RESP{"gold_integral_rank_resp"};
inline constexpr Notice<> UNION_GOLD_INTEGRAL_RANK_RESP{"union_gold_integral_rank_resp"};
inline constexpr Notice<> SHOW_ACTIVITY_RANK_AWARD_WIN{"show_activity_rank_award_win"};
inline constexpr Notice<int> BOX_AWARD_RESP{"box_award_resp"};  // the box's row
inline constexpr Notice<> GOLD_ACTIVITY_DAY_DATA_PAGING_RESP{"gold_activity_day_data_paging_resp"};
inline constexpr Notice<> GOLD_ACTIVITY_WEEK_DATA_PAGING_RESP{"gold_activity_week_data_paging_resp"};

// ---- lord honour ----
inline constexpr Notice<> ShowLordhonourWndCastleLv{"ShowLordhonourWndCastleLv"};
inline constexpr Notice<> ShowLordhonourWndMilitaryCapability{"ShowLordhonourWndMilitaryCapability"};
// MsgDic names this notice for CastleLvReward, not ShowLordhonourWndCastleLv.
// RequestMilitaryCapabilityLst stands in the same way for PowerReward7Day.
inline constexpr Notice<> RequestCastleLvLst{"RequestCastleLvLst"};
inline constexpr Notice<> RequestMilitaryCapabilityLst{"RequestMilitaryCapabilityLst"};
inline constexpr Notice<LordhonourVO> UpdateLordhonourData{"UpdateLordhonourData"};
// Everyone who keeps the pointer shares one object, and it isn't const: a change made through it
// shows for all the other holders.
inline constexpr Notice<std::shared_ptr<LordhonourData>> SendLordhonourFetched{"SendLordhonourFetched"};
inline constexpr Notice<PB::Proto::ActiveReciveResp> UpdateLordhonourAwards{"UpdateLordhonourAwards"};

// ---- signing in, and the road of the first seven days ----
inline constexpr Notice<> ShowAccumulativeSignWnd{"ShowAccumulativeSignWnd"};
inline constexpr Notice<AccumulativeSignVO> UpdateAccumulativeSignState{"UpdateAccumulativeSignState"};
inline constexpr Notice<> AccumulativeSignFetched{"AccumulativeSignFetched"};
inline constexpr Notice<PB::Proto::SevenDayActivityTimeResp> InitRoad7DayEndTime{"InitRoad7DayEndTime"};
// The elements have the type that ActivitySevenDayDataMgr::UpdateNotice takes one at a time. It
// reads f1 and f2 as positions counted from 1, and f3 above zero as a waiting reward.
inline constexpr Notice<std::vector<PB::Proto::ThreeIntInfo>> Road7DayNoticePush{"Road7DayNoticePush"};
inline constexpr Notice<PB::Proto::TaskStateInfo> Road7DayRecvRewardResp{"Road7DayRecvRewardResp"};
inline constexpr Notice<PB::Proto::ActivitySevenDayResp> Road7DayTaskDetailResp{"Road7DayTaskDetailResp"};
inline constexpr Notice<> OpenRoad7DayWnd{"OpenRoad7DayWnd"};
inline constexpr Notice<> Road7DayFinalRewardResp{"Road7DayFinalRewardResp"};

// ---- the other timed activities ----
inline constexpr Notice<> OpenResTowerActEntry{"OpenResTowerActEntry"};
// Opens ActAccCost by way of MsgDic, which keeps the name but not the payload type. Whoever sends
// it by that name must still supply the response.
inline constexpr Notice<PB::Proto::CumulativeResourceResp> ShowAccumulationCostWnd{"ShowAccumulationCostWnd"};
inline constexpr Notice<> ShowShareActivityWnd{"ShowShareActivityWnd"};
inline constexpr Notice<> ShowShareActivityWndUpdate{"ShowShareActivityWndUpdate"};
inline constexpr Notice<> DrawShowShareActivityWnd{"DrawShowShareActivityWnd"};
// Listed in MsgDic under LoopExchange (33) alone; the numbers 34 to 38 have no entry there. The
// int therefore has to say which activity is meant.
inline constexpr Notice<int> ShowExchangeActivityWnd{"ShowExchangeActivityWnd"};    // the activity
inline constexpr Notice<int> DrawExchangeActivityResp{"DrawExchangeActivityResp"};  // the activity
// The row is const, so a receiver can read it but not alter it through this pointer.
inline constexpr Notice<std::shared_ptr<const PB::Table::ActivityExchangePB>> ShowExchangeBoxAwardsWnd{
    "ShowExchangeBoxAwardsWnd"};
inline constexpr Notice<> ShowChristmasActivityWnd{"ShowChristmasActivityWnd"};
inline constexpr Notice<> UpdateChristmasActivityWnd{"UpdateChristmasActivityWnd"};

// ---- offers for the holidays ----
inline constexpr Notice<> ShowFestivalSuperGiftWnd{"ShowFestivalSuperGiftWnd"};
inline constexpr Notice<> UpdateFestivalSuperGiftWnd{"UpdateFestivalSuperGiftWnd"};
inline constexpr Notice<> ShowChristmasKeyGiftWnd{"ShowChristmasKeyGiftWnd"};

// ---- the lucky wheel; prizes are rows of its table ----
inline constexpr Notice<> ShowLuckyDrawActivityWnd{"ShowLuckyDrawActivityWnd"};
inline constexpr Notice<std::vector<int>> LuckyDrawActivityResp{"LuckyDrawActivityResp"};
inline constexpr Notice<> LuckyDrawBoxDrawResp{"LuckyDrawBoxDrawResp"};
inline constexpr Notice<std::vector<int>> ShowLuckyAwardsPopup{"ShowLuckyAwardsPopup"};
// Both values are plain ints, so the compiler won't notice a swap. The box comes first, then its
// state: 1 locked, 2 claimable, 3 claimed.
inline constexpr Notice<int, int> ShowLuckyDrrawBoxWin{"ShowLuckyDrrawBoxWin"};  // the box, its DrawState

}  // namespace KorvGame::ActivityNotifyPublic
