/*
 * Gives the campaign's messages typed names, where the template arguments say what travels with
 * each. Those of the second group are meant for GlobalEventMgr's Broadcast, not for
 * SendNotification, so a listener has to sign up in the right place. A message without arguments
 * only says that something happened, and the listener must get the state elsewhere, for instance
 * from PVEDataMgr.
 */
#pragma once
// What the campaign's scene, windows and service tell each other.

#include <vector>

#include "core/Notice.h"

namespace KorvGame {

// Declared only, as the notices just name these types; whoever fills or reads one needs its full
// header.
struct PVERankRewardVO;
struct PVEStageResultVO;
namespace PB::Proto {
class ItemsField;
class PVEActScoreRankResp;
class PVELeaderboardPush;
class PVEWinPassRankResp;
}  // namespace PB::Proto

// The numbers matter where a type travels as a plain int, as with ShowPVERankRewardPopup.
enum class PVERankType { ScoreRank = 0, LevelRank = 1 };

namespace PVENotifyPublic {

inline constexpr Notice<int> ShowPVEStageDetailWindow{"ShowPVEStageDetailWindow"};  // the stage
inline constexpr Notice<> HidePVEStageDetailWindow{"HidePVEStageDetailWindow"};
inline constexpr Notice<PVEStageResultVO> ShowPVEStageResultWindow{"ShowPVEStageResultWindow"};
inline constexpr Notice<> HidePVEStageResultWindow{"HidePVEStageResultWindow"};
inline constexpr Notice<> ShowPVEStageResultAfterFight{"ShowPVEStageResultAfterFight"};
inline constexpr Notice<> MessagePVEStageAttack{"MessagePVEStageAttack"};
inline constexpr Notice<> UpdatePVEMissionList{"UpdatePVEMissionList"};
// The text differs from the constant's name, so a search for one won't find the other.
inline constexpr Notice<> ShowPVEChapterWindow{"ShowPVESelectWindow"};
inline constexpr Notice<> ShowPVEChapterInfoWindow{"ShowPVEChapterInfoWindow"};
inline constexpr Notice<> HidePVEChapterInfoWindow{"HidePVEChapterInfoWindow"};
inline constexpr Notice<> UpdatePVEChapterData{"UpdatePVEChapterData"};
inline constexpr Notice<> UpdatePVEMarchRoot{"UpdatePVEMarchRoot"};
inline constexpr Notice<int> ShowPVEBatchingFightWindow{"ShowPVEBatchingFightWindow"};  // the stage
inline constexpr Notice<int, std::vector<PB::Proto::ItemsField>> ShowBatchingFightResultWindow{
    "ShowBatchingFightResultWindow"};
inline constexpr Notice<int> UpdatePveRemainNum{"UpdatePveRemainNum"};
inline constexpr Notice<PVERankType> ShowPveRankRewardWnd{"ShowPveRankRewardWnd"};
inline constexpr Notice<int> ShowPVERankRewardPopup{"ShowPVERankRewardPopup"};  // a PVERankType
inline constexpr Notice<PB::Proto::PVELeaderboardPush> LeaderboardPush{"LeaderboardPush"};
inline constexpr Notice<> PVEUnLock{"PVEUnLock"};

// Events of GlobalEventMgr.
inline constexpr Notice<int, bool> UpdateResultStar{"update_result_star"};  // the stage; whether it opened the next
inline constexpr Notice<> ShowNewStageUnlockEffect{"ShowNewStageUnlockEffect"};
inline constexpr Notice<PB::Proto::PVEActScoreRankResp> ScoreRankResp{"ScoreRankResp"};
inline constexpr Notice<PB::Proto::PVEWinPassRankResp> LevelRankResp{"LevelRankResp"};
// Stage and score rewards both come this way, and the list doesn't say which, so the listener must
// know what was asked for.
inline constexpr Notice<std::vector<PVERankRewardVO>> ShowRankReward{"ShowRankReward"};

}  // namespace PVENotifyPublic
}  // namespace KorvGame
