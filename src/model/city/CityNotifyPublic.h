#pragma once
// The city's own notifications.

#include "core/NotifyPublic.h"

namespace KorvGame {

struct BuildingVO;
struct ConstructVO;
struct UnLockBuildVO;

namespace PB::Proto {
class GoldHarvestSetResp;
class GoldMineStateResp;
class DemobilizedSoldiersResp;
class TrainAtOnceByItemResp;
class TrainAtOnceResp;
class Progress;
}  // namespace PB::Proto

namespace CityNotifyPublic {

inline constexpr Notice<CityEntityVOPtr> UPDATE_BUILD_PUSH{"UPDATE_BUILD_PUSH"};  // the building shows its new record
inline constexpr Notice<int> DISMANTLE_BUILD{"DISMANTLE_BUILD"};                  // the plot; its time is over
inline constexpr Notice<int> UNLOACK_BUILD_PUSH{"UNLOACK_BUILD_PUSH"};            // the building's number
inline constexpr Notice<> UPGRADE_GLORY_RESP{"UPGRADE_GLORY_RESP"};
inline constexpr Notice<PB::Proto::GoldMineStateResp> GOLD_MINE_STATE_RESP{"GOLD_MINE_STATE_RESP"};
inline constexpr Notice<PB::Proto::GoldHarvestSetResp> GOLD_MINE_SET_RESP{"GOLD_MINE_SET_RESP"};
inline constexpr Notice<bool> HOSPITAL_HAVE_HURT_SOLDIER{"HOSPITAL_HAVE_HURT_SOLDIER"};
inline constexpr Notice<> CASTLE_LEVEL_UP{"CASTLE_LEVEL_UP"};

inline constexpr Notice<std::shared_ptr<ConstructVO>> BUILD_CONSTRUCT_SELECT{"BUILD_CONSTRUCT_SELECT"};
inline constexpr Notice<> BUILD_REMOVE_CONSTRUCT_ENTITY{"BUILD_REMOVE_CONSTRUCT_ENTITY"};
inline constexpr Notice<std::string> BUILD_FUNCTION_SELECT{"BUILD_FUNCTION_SELECT"};  // the button's notification
inline constexpr Notice<BuildType> BUILD_DEMAND_JUMP{"BUILD_DEMAND_JUMP"};
inline constexpr Notice<std::shared_ptr<BuildingVO>> BUILD_CANCEL_OPERATION{"BUILD_CANCEL_OPERATION"};
inline constexpr Notice<> BUILD_FREE_COMPLETE{"BUILD_FREE_COMPLETE"};
inline constexpr Notice<> BUILD_WORKER_UPDATE{"BUILD_WORKER_UPDATE"};
inline constexpr Notice<std::shared_ptr<UnLockBuildVO>> USE_UNLOCK_ITEM{"USE_UNLOCK_ITEM"};
inline constexpr Notice<> BUY_UNLOCK_ITEM{"BUY_UNLOCK_ITEM"};

// Events of GlobalEventMgr.
inline constexpr Notice<> BUILD_UNLOCK_REFRESH{"BUILD_UNLOCK_REFRESH"};
inline constexpr Notice<bool> CITY_LION_CHANGE_LOCK{"CITY_LION_CHANGE_LOCK"};

// The speed-up items for work outside the ring: the technology or the forge's recipe, and its time.
inline constexpr Notice<int, PB::Proto::Progress> RESEARCH_PROP_ACCE{"research_prop_acce"};
inline constexpr Notice<int, PB::Proto::Progress> PROP_ACC_FORGE_EQUIP{"PROP_ACC_FORGE_EQUIP"};

// Barracks.
inline constexpr Notice<int, BuildType, Engine::Vec3> BUILD_TRAIN_HARVEST_STATE{"barracks_harvest_state"};
inline constexpr Notice<std::shared_ptr<SoldierVO>> BUILD_TRAIN_SELECT{"BUILD_TRAIN_SELECT"};
inline constexpr Notice<> TRAIN_SOLDIER_RESP{"TRAIN_SOLDIER_RESP"};
inline constexpr Notice<PB::Proto::DemobilizedSoldiersResp> FIRE_SOLDIER_RESP{"FIRE_SOLDIER_RESP"};
inline constexpr Notice<PB::Proto::TrainAtOnceResp> TRAIN_ATONCE_GOLD_RESP{"TRAIN_ATONCE_GOLD_RESP"};
inline constexpr Notice<PB::Proto::TrainAtOnceByItemResp> TRAIN_ATONCE_ITEM_RESP{"TRAIN_ATONCE_ITEM_RESP"};
inline constexpr Notice<> TRAIN_FINISH_RESP{"TRAIN_FINISH_RESP"};
inline constexpr Notice<int> TRAIN_SOLDIER_INFO_RESP{"TRAIN_SOLDIER_INFO_RESP"};

// What other windows want finished for gold; with the seconds that are left.
inline constexpr Notice<int> GOLD_FINISH_RESEARCH{"gold_finish_research"};
inline constexpr Notice<std::vector<int>> GOLD_FINISH_FORGE_EQUIP{"GOLD_FINISH_FORGE_EQUIP"};  // and what is forged

// Buildings whose window opens at a tap, without a ring.
inline constexpr Notice<> HelpBar{"HelpBar"};
inline constexpr Notice<> TroopDetails{"TroopDetails"};
inline constexpr Notice<> Merchant{"Merchant"};
inline constexpr Notice<> EventCenter{"EventCenter"};
inline constexpr Notice<> Tavern{"Tavern"};

}  // namespace CityNotifyPublic
}  // namespace KorvGame
