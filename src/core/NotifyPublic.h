/*
 * Names the events that pass between features and fixes the types of the values that go with them.
 * A constant pairs a text with a type list that exists only at compile time:
 * INotifier::SendNotification and Mediator::On check against it, while at run time
 * Mediator::HandleNotification finds the handlers by comparing the text alone. A changed type list
 * therefore shows up as compile errors, but a changed text silently loses whoever sends it by name
 * from a table or script. The features' classes are only declared here, so including this header
 * does not pull in their definitions.
 */
#pragma once
// Notifications that several features share. Those that only scripts send or hear are declared without values.

#include <memory>
#include <string>
#include <vector>

#include "core/Notice.h"
#include "engine/Delegate.h"

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace KorvGame {
// A Notice stores no value, so a declared class is enough to name it in a type list, even by
// value. A file that creates such an object or reads its members has to include the definition
// itself.
class CityEntityVO;
class MoreInfoBuilder;
using CityEntityVOPtr = std::shared_ptr<CityEntityVO>;
// Without a stated underlying type a scoped enum is based on int, which makes BuildType complete
// enough to be passed by value. Its definition must keep int: another base there would clash with
// this line. BuffType and WelfareType follow the same rule.
enum class BuildType;
enum class FirstRechargeUIFrom { Main = 0, Woeker = 1, Welfare = 2 };  // where the offer was opened
namespace GiftShopTab {
// An unscoped enum converts to int by itself, so SendNotification(OpenActivityMISC,
// GiftShopTab::Super, 2) delivers the ints 3 and 2. SendByName would keep the enum as the type,
// and a receiver that takes int would then cause a logged mismatch instead of getting the value.
enum Type : int { Gold = 1, Daily = 2, Super = 3 };
}
struct BuildingVO;
class BuildingDetailBuilder;
struct CheckGiftVO;
struct CurrentCoordinateVO;
struct RewardRecordVO;
struct MedicalTentFireVO;
struct MedicalTentVO;
struct PvtItemVO;
struct SoldierVO;
struct DailyTaskVO;
class NewbieGuideVO;
struct UnlockLandGroupStateVO;
class WorkerVO;
struct AcceConfirmBuilder;
struct LordDetailVO;
struct LordPropVO;
struct OtherLordDetailVO;
enum class BuffType;
enum class InitiativeSkillState { Locked = 0, CanUse = 1, CoolDown = 2, Continually = 3 };  // Continually: it works
namespace PB::Table {
class ClickableSkillPB;
}
struct MonthCardVO;
enum class WelfareType;
namespace Engine {
struct Vec2;
struct Vec3;
}  // namespace Engine
namespace PB::Proto {
// Messages of these classes are passed by address: NotifiData points at the object given to the
// send call and no copy is made for the handlers. A handler that needs the message after it
// returns must copy it.
class BuildAttributeResp;
class BuildInfo;
class EquipInfo;
class ItemsField;
class Mail;
class Progress;
class RecvTaskRewardResp;
class SoldierInfo;
class TechInfo;
class ActiveSkillInfo;
class UserActiveSkillResp;
class WorldMapInfoResp;
}  // namespace PB::Proto
namespace PB::Table {
class DailyTaskPB;
class DailyTaskRewardPB;
}  // namespace PB::Table
}  // namespace KorvGame

namespace KorvGame::NotifyPublic {

// Being inline and constexpr, a constant is one object for the whole program and is ready before
// any dynamic initialisation, so static objects can use it too. With an empty type list,
// SendNotification accepts no values and On accepts a handler without parameters or one that takes
// the whole INotification.
inline constexpr Notice<> OPEN_CDKEY{"OPEN_CDKEY"};
inline constexpr Notice<> TO_FACEBOOK{"TO_FACEBOOK"};
inline constexpr Notice<> EDIT_BATTLE_MAIN{"EDIT_BATTLE_MAIN"};
inline constexpr Notice<> EDIT_BATTLE_SECONDARY{"EDIT_BATTLE_SECONDARY"};
inline constexpr Notice<> EB_SOLDIER_ITEM_CHANGE{"EB_SOLDIER_ITEM_CHANGE"};
inline constexpr Notice<> EB_ACTIVE_MARCH{"EB_ACTIVE_MARCH"};
inline constexpr Notice<> EB_REFRESH_ITEM{"EB_REFRESH_ITEM"};
inline constexpr Notice<> SHOW_WELFARE_MAIN{"SHOW_WELFARE_MAIN"};
inline constexpr Notice<> UPDATE_WELFARE_TIPS{"UPDATE_WELFARE_TIPS"};
// SendNotification does not compile without the int. SendByName can leave it out, and then a
// handler that takes the int is quietly skipped, while one without parameters still runs.
inline constexpr Notice<int> SHOW_SIGNINDAILY{"SHOW_SIGNINDAILY"};
inline constexpr Notice<> SIGN_IN_DAILY_PUSH{"SIGN_IN_DAILY_PUSH"};
inline constexpr Notice<> SIGN_IN_DAILY_RESP{"SIGN_IN_DAILY_RESP"};
inline constexpr Notice<> FREE_DAILY_DEAL_PUSH{"FREE_DAILY_DEAL_PUSH"};
inline constexpr Notice<> FREE_DAILY_DEAL_DRAW_RESP{"FREE_DAILY_DEAL_DRAW_RESP"};
inline constexpr Notice<> SHOW_MONTHCARD{"SHOW_MONTHCARD"};
inline constexpr Notice<std::shared_ptr<MonthCardVO>> SHOW_MONTHCARD_DETAIL{"SHOW_MONTHCARD_DETAIL"};
inline constexpr Notice<int> MONTHCARD_UPDATE{"MONTHCARD_UPDATE"};
// Names are compared whole, so MONTHCARD_UPDATE does not also reach the handlers of this one,
// although its text begins the same way.
inline constexpr Notice<> MONTHCARD_UPDATE_RESP{"MONTHCARD_UPDATE_RESP"};
inline constexpr Notice<int> MONTHCARD_DETAIL_UPDATE{"MONTHCARD_DETAIL_UPDATE"};
inline constexpr Notice<FirstRechargeUIFrom> SHOW_FIRST_RECHARGE{"SHOW_FIRST_RECHARGE"};
inline constexpr Notice<FirstRechargeUIFrom> SHOW_CITY_BUILD_GIFT{"SHOW_CITY_BUILD_GIFT"};
inline constexpr Notice<> FIRST_RECHARGE_PAY_PUSH{"FIRST_RECHARGE_PAY_PUSH"};
inline constexpr Notice<> CITY_BUILD_GIFT_PAY_PUSH{"CITY_BUILD_GIFT_PAY_PUSH"};
inline constexpr Notice<> SECOND_PAY_PUSH{"SECOND_PAY_PUSH"};
inline constexpr Notice<> UNCLAIMED_GIFT_NUM_PUSH{"UNCLAIMED_GIFT_NUM_PUSH"};
inline constexpr Notice<WelfareType> CAROUSELS_JUMP{"CAROUSELS_JUMP"};
inline constexpr Notice<int, int> OpenActivityMISC{"OpenActivityMISC"};             // GiftShopTab, type of super gifts
// Three values are the most a Notice may carry. Both flags are bool, so swapping them compiles,
// and only the order given beside the line tells them apart. A handler may take the gift alone, or
// the gift and the first flag, but not the last flag without the others.
inline constexpr Notice<int, bool, bool> ShowSuperGiftPopup{"ShowSuperGiftPopup"};  // gift, bought today, open
// A handler with int and bool fits this and ShowSuperGiftPopup alike, but the flag means different
// things: true says can be bought here and already bought today there. Sharing one handler would
// mix them up.
inline constexpr Notice<int, bool> ShowDailyGiftPopup{"ShowDailyGiftPopup"};        // gift, can be bought
inline constexpr Notice<> SHOW_RECHARGEACTIVITY{"SHOW_RECHARGEACTIVITY"};
inline constexpr Notice<> RECHARGE_ACTIVITY_PUSH{"RECHARGE_ACTIVITY_PUSH"};
inline constexpr Notice<> RECHARGE_ACTIVITY_RESP{"RECHARGE_ACTIVITY_RESP"};
inline constexpr Notice<> SHOW_RECHARGE_GOLD_ACTIVITY{"SHOW_RECHARGE_GOLD_ACTIVITY"};
inline constexpr Notice<> RECHARGE_GOLD_ACTIVITY_PUSH{"RECHARGE_GOLD_ACTIVITY_PUSH"};
inline constexpr Notice<> SHOW_GROWTH_FUND{"SHOW_GROWTH_FUND"};
inline constexpr Notice<> GROWTH_FUND_BUY_PUSH{"GROWTH_FUND_BUY_PUSH"};
inline constexpr Notice<int> GROWTH_FUND_RECEIVE_RESP{"GROWTH_FUND_RECEIVE_RESP"};
inline constexpr Notice<> GROWTH_FUND_FINISHED{"GROWTH_FUND_FINISHED"};
inline constexpr Notice<> CITY_SCENE_CREATE_COMPLETE{"CITY_SCENE_CREATE_COMPLETE"};
inline constexpr Notice<> EXIT_CITY_SCENE{"EXIT_CITY_SCENE"};
inline constexpr Notice<> SHOW_ROLE_CREATE_WND{"SHOW_ROLE_CREATE_WND"};
// A literal may be passed: it becomes a temporary std::string that lives until the send returns,
// and the handlers have run by then.
inline constexpr Notice<std::string> TASK_GO{"TASK_GO"};  // a task's Jump
inline constexpr Notice<> TaskUpdate{"TaskUpdate"};
inline constexpr Notice<Engine::Vec3> WORKER_IN{"WORKER_IN"};    // where to
inline constexpr Notice<Engine::Vec3> WORKER_OUT{"WORKER_OUT"};  // where from
inline constexpr Notice<> DAILY_TASK_BOX_CHANGE_PUSH{"DAILY_TASK_BOX_CHANGE_PUSH"};
inline constexpr Notice<PB::Proto::WorldMapInfoResp> WorldMapAllyInfoResp{"WorldMapAllyInfoResp"};
inline constexpr Notice<> SHOW_TROOP_DETAIL_WND{"SHOW_TROOP_DETAIL_WND"};
inline constexpr Notice<std::shared_ptr<SoldierVO>> SHOW_SOLDIER_DETAIL{"SHOW_SOLDIER_DETAIL"};
inline constexpr Notice<int> SHOW_SOLDIER_DISMISS{"SHOW_SOLDIER_DISMISS"};
inline constexpr Notice<> PUSH_NOTIFICATION_SOLDIER{"PUSH_NOTIFICATION_SOLDIER"};
inline constexpr Notice<> SHOW_USE_WISH_TREE_ITEM_TIPS{"SHOW_USE_WISH_TREE_ITEM_TIPS"};
inline constexpr Notice<> ACTIVE_MAIN_WIN{"ACTIVE_MAIN_WIN"};
inline constexpr Notice<> SHOW_BUILD_HARVEST{"SHOW_BUILD_HARVEST"};
// The name speaks of an index, but no value is declared, so a handler with an int parameter is
// refused by On. HIDE_WORLD_MAP_MARCHING_PROGRESS_BAR is a separate notification with its own
// text.
inline constexpr Notice<> HIDE_WORLD_MAP_MARCHING_PROGRESS_BAR_WITH_INDEX{
    "HIDE_WORLD_MAP_MARCHING_PROGRESS_BAR_WITH_INDEX"};
inline constexpr Notice<> ADD_MARCHING_PROGRESS_BAR{"ADD_MARCHING_PROGRESS_BAR"};
inline constexpr Notice<> CHANGE_MARCHING_PROGRESS_BAR{"CHANGE_MARCHING_PROGRESS_BAR"};
inline constexpr Notice<> BagDataUpdate{"BagDataUpdate"};
inline constexpr Notice<int> SHOW_RES_SUPPLY{"SHOW_RES_SUPPLY"};  // ItemSubType
inline constexpr Notice<> SHOW_BUY_RES_VIEW{"SHOW_BUY_RES_VIEW"};
inline constexpr Notice<> UNPROTECTED_RES_RESP{"UNPROTECTED_RES_RESP"};
inline constexpr Notice<> SHOW_RESOURCE_EXPLAIN_WND{"SHOW_RESOURCE_EXPLAIN_WND"};
inline constexpr Notice<> LOADING_NOW{"LOADING_NOW"};
inline constexpr Notice<> SHOW_WORKER{"SHOW_WORKER"};
inline constexpr Notice<> HIDE_WORKER{"HIDE_WORKER"};
inline constexpr Notice<std::shared_ptr<WorkerVO>> SHOW_WORKER_MANAGE{"SHOW_WORKER_MANAGE"};
inline constexpr Notice<int> SHOW_SERVERMAINTENANCE{"SHOW_SERVERMAINTENANCE"};
// A null pointer counts as a value: sending nullptr still runs a handler that takes the pointer,
// and that handler must treat null as the player's castle. Leaving the value out, which is
// possible when sending by name, would not run it at all.
inline constexpr Notice<std::shared_ptr<CurrentCoordinateVO>> GoToMap{"GoToMap"};  // none: the player's castle
inline constexpr Notice<> GoToMapGuide{"GoToMapGuide"};
inline constexpr Notice<> GoToPVEStage{"GoToPVEStage"};
inline constexpr Notice<> SHOW_NEWBIEVIDEO{"SHOW_NEWBIEVIDEO"};
inline constexpr Notice<std::shared_ptr<NewbieGuideVO>> SHOW_NEWBIEGUIDE{"SHOW_NEWBIEGUIDE"};
inline constexpr Notice<> HIDE_NEWBIEGUIDE{"HIDE_NEWBIEGUIDE"};
inline constexpr Notice<> SHOW_NEWBIEGUIDE_MASK{"SHOW_NEWBIEGUIDE_MASK"};
// Upper and lower case count in the comparison. A script that writes HIDE_NEWBIEGUIDE_MASK does
// not reach those who listen for this one.
inline constexpr Notice<> Hide_NEWBIEGUIDE_MASK{"Hide_NEWBIEGUIDE_MASK"};
inline constexpr Notice<int> NODE_NEWBIEGUIDE{"NODE_NEWBIEGUIDE"};  // what the server has confirmed
inline constexpr Notice<int> CUSTOM_GUIDE{"CUSTOM_GUIDE"};
inline constexpr Notice<int> TASK_FINISH{"TASK_FINISH"};  // the task
inline constexpr Notice<> SCENE_COMPLETE{"SCENE_COMPLETE"};
inline constexpr Notice<> OWN_HURT_SOLDIER{"OWN_HURT_SOLDIER"};
inline constexpr Notice<> JION_UNION{"JION_UNION"};
inline constexpr Notice<int> OPEN_UI{"OPEN_UI"};
inline constexpr Notice<> GOTO_WORLD_MAP{"GOTO_WORLD_MAP"};
inline constexpr Notice<> LORD_LEVEL_UP{"LORD_LEVEL_UP"};
inline constexpr Notice<> LEAVE_UNION{"LEAVE_UNION"};
// CityEntityVOPtr is only another name for std::shared_ptr<CityEntityVO>, so a handler may write
// either. A std::shared_ptr<const CityEntityVO> is another type and On refuses it.
inline constexpr Notice<CityEntityVOPtr> BUILD_CONSTRUCT{"BUILD_CONSTRUCT"};
inline constexpr Notice<CityEntityVOPtr> BUILD_UPGRADE{"BUILD_UPGRADE"};
inline constexpr Notice<CityEntityVOPtr> BUILD_PRODUCT{"BUILD_PRODUCT"};
inline constexpr Notice<> BUILD_UPGRADE_START{"BUILD_UPGRADE_START"};
// The three completions carry the same type, so one handler can be given to On for each of them.
// If it must know which one came, it has to take the whole INotification and read Name(), since
// the type of the value does not tell.
inline constexpr Notice<CityEntityVOPtr> BUILD_CONSTRUCT_COMPLETE{"BUILD_CONSTRUCT_COMPLETE"};
inline constexpr Notice<CityEntityVOPtr> BUILD_UPGRADE_COMPLETE{"BUILD_UPGRADE_COMPLETE"};
inline constexpr Notice<CityEntityVOPtr> BUILD_PRODUCT_COMPLETE{"BUILD_PRODUCT_COMPLETE"};
inline constexpr Notice<CityEntityVOPtr> BUILD_HARVEST_STATE{"BUILD_HARVEST_STATE"};
inline constexpr Notice<> OpenSearchWorldOptionsWindow{"OpenSearchWorldOptionsWindow"};
inline constexpr Notice<> StartSearching{"StartSearching"};
inline constexpr Notice<> HIDE_SEARCHING{"HIDE_SEARCHING"};
inline constexpr Notice<Engine::Vec2> SHOW_FOUND_HERE_ARROW{"SHOW_FOUND_HERE_ARROW"};
inline constexpr Notice<> HIDE_FOUND_HERE_ARROW{"HIDE_FOUND_HERE_ARROW"};
// From here on many texts are spelled differently from their constants. Scripts and tables must
// use the text, here private_soldier_resp; SendByName with "PRIVATE_SOLDIER_RESP" would not reach
// its handlers.
inline constexpr Notice<> PRIVATE_SOLDIER_RESP{"private_soldier_resp"};
inline constexpr Notice<> REVOKE_PRIVATE_SOLDIER_RESP{"revoke_private_soldier_resp"};
// The record stands by value in the type list, yet a handler may take it as const PvtItemVO& and
// avoid a copy. A non-const reference does not compile, as handlers are called with const values.
inline constexpr Notice<PvtItemVO> UPDATE_PRIVATE_SOLDIER_AMT{"update_private_soldier_amt"};
inline constexpr Notice<> SHOW_PRIVATE_SELECT_WIN{"show_private_select_win"};
inline constexpr Notice<CityEntityVOPtr> SHOW_PRIVATE_MAIN_WND{"show_private_main_wnd"};
inline constexpr Notice<int> SHOW_TASK_DETAIL_WND{"show_task_detail_wnd"};  // the task
inline constexpr Notice<> SHOW_TASK_MAIN_WND{"show_task_main_wnd"};
inline constexpr Notice<int> UPDATE_TASK_ITEM{"update_task_item"};              // an event of GlobalEventMgr: the task
inline constexpr Notice<int> CLICK_TASK_RECV_REWARD{"click_task_recv_reward"};  // the task
inline constexpr Notice<int> CLICK_TASK_DETAIL{"click_task_detail"};            // the task
inline constexpr Notice<> UPDATE_TASK_DATA{"update_task_data"};
inline constexpr Notice<PB::Proto::RecvTaskRewardResp> RECV_REWARD_SUCCESS{"recv_reward_success"};
inline constexpr Notice<int> TASK_JUMP_TO_BUILDING{"task_jump_to_building"};  // the same, for buildings
inline constexpr Notice<> UPDATE_BASIC_INFO_ITEM{"update_basic_info_item"};
inline constexpr Notice<> UPDATE_FORMATION{"update_formation"};
// One plot as a plain int, while RES_FIELD_HARVEST takes a list. For field 7 alone that one needs
// a vector holding 7, as an int does not convert to a vector.
inline constexpr Notice<int> NOTIFY_RES_FIELD_HARVEST{"notify_res_field_harvest"};  // the plot
// Copying this vector copies the shared pointers and not the entities, so a copy still shows later
// changes to them. An empty vector is a value too, and its handlers run.
inline constexpr Notice<std::vector<CityEntityVOPtr>> RES_FIELD_HARVEST_STATE{"res_field_harvest_state"};
inline constexpr Notice<std::vector<int>> RES_FIELD_HARVEST{"res_field_harvest"};            // the fields' numbers
inline constexpr Notice<std::vector<int>> RES_FIELD_HARVEST_OVER{"res_field_harvest_over"};  // the fields' numbers
inline constexpr Notice<> UPDATE_RES_FIELD_DATA{"update_res_field_data"};
inline constexpr Notice<CityEntityVOPtr> REMOVE_RES_FIELD_DATA{"remove_res_field_data"};
inline constexpr Notice<> RES_FIELD_CLOSE_TIMER{"res_field_close_timer"};
inline constexpr Notice<MedicalTentVO> QUERY_HURT_SOLDIER_RESP{"query_hurt_soldier_resp"};
inline constexpr Notice<int> INCREASE_HEAL_NUM{"increase_heal_num"};
inline constexpr Notice<int> DECREASE_HEAL_NUM{"decrease_heal_num"};
// Sending by name needs a float such as 0.5f here: 0.5 is a double, which does not match and is
// logged instead of delivered. SendNotification converts it to float by itself.
inline constexpr Notice<int, float> MEDICAL_TENT_SLIDER_CHANGE{"medical_tent_slider_change"};
inline constexpr Notice<int, int> MEDICAL_TENT_INPUT_SUBMIT{"medical_tent_input_submit"};
inline constexpr Notice<int, int> MEDICAL_TENT_UPDATE_NUM{"medical_tent_update_num"};
inline constexpr Notice<int, float> MEDICAL_TENT_UPDATE_SLIDER{"medical_tent_update_slider"};
inline constexpr Notice<int, int> MEDICAL_TENT_UPDATE_TOTALNUM{"medical_tent_update_totalnum"};
inline constexpr Notice<MedicalTentFireVO> SHOW_MEDICAL_TENT_FIRE_HURT{"show_medical_tent_fire_hurt"};
inline constexpr Notice<int> FIRE_HURT_SOLDIER{"fire_hurt_soldier"};
inline constexpr Notice<MedicalTentFireVO> FIRE_HURT_SOLDIER_RESP{"fire_hurt_soldier_resp"};
inline constexpr Notice<> UPDATE_UNION_GIFT_DATA{"update_union_gift_data"};
inline constexpr Notice<> UPDATE_PERSONAL_GIFT_DATA{"update_personal_gift_data"};
inline constexpr Notice<int> CLICK_CHECK_UNION_GIFT_BTN{"click_check_union_gift_btn"};
inline constexpr Notice<CheckGiftVO> UPDATE_UNION_GIFT_DETAIL_WIN{"update_union_gift_detail_win"};
inline constexpr Notice<RewardRecordVO> UPDATE_REWARD_RECORD_DATA{"update_reward_record_data"};
inline constexpr Notice<> UPDATE_UNION_GIFT_NUM{"update_union_gift_num"};
inline constexpr Notice<> SHOW_UNION_GIFT_DETAIL_WIN{"show_union_gift_detail_win"};
inline constexpr Notice<> SHOW_REWARD_RECORD_WIN{"show_reward_record_win"};
inline constexpr Notice<int> CLICK_OPEN_PERSONAL_GIFT{"click_open_personal_gift"};
inline constexpr Notice<> UPDATE_UNION_GIFT_ITEM{"update_union_gift_item"};
inline constexpr Notice<> CLOSE_DAILY_TASK_WINDOW{"close_daily_task_window"};
inline constexpr Notice<int> JUMP_TO_MAIN_WINDOW_POS{"jump_to_main_window_pos"};  // where a task leads
// The const is part of the type: a handler has to take std::shared_ptr<const
// PB::Table::DailyTaskRewardPB>. SendNotification also accepts a pointer to a non-const row,
// because it converts, while SendByName would send that as another type.
inline constexpr Notice<std::shared_ptr<const PB::Table::DailyTaskRewardPB>> SHOW_BOX_REWARD_DETAIL_WINDOW{
    "show_box_reward_detail_window"};
inline constexpr Notice<DailyTaskVO> UPDATE_DAILY_TASK_DATA{"update_daily_task_data"};
inline constexpr Notice<std::shared_ptr<const PB::Table::DailyTaskPB>> SHOW_DAILY_TASK_DETAIL_WINDOW{
    "show_daily_task_detail_window"};
inline constexpr Notice<int> RECEIVE_TASK_REWARD_BTN_CLICK{"receive_task_reward_btn_click"};  // the chest
inline constexpr Notice<> UPDATE_BOX_BTN_STATE{"update_box_btn_state"};
// RESP and PUSH carry the same list, so one handler can serve both, but it needs two calls of On,
// one for each text.
inline constexpr Notice<std::vector<int>> SUBSCRIBE_LIST_RESP{"subscribe_list_resp"};
inline constexpr Notice<std::vector<int>> SUBSCRIBE_LIST_PUSH{"subscribe_list_push"};
inline constexpr Notice<> SUBSCRIBE_CANCEL_NOTICE{"subscribe_cancel_notice"};
inline constexpr Notice<> SHOW_WORLD_MAP_WINDOW{"show_world_map_window"};
inline constexpr Notice<> SHOW_GLOBAL_WORLD_MAP_WINDOW{"show_global_world_map_window"};
inline constexpr Notice<int> SHOW_LORD_DETAIL_WIN{"show_lord_detail_win"};  // user
// Both numbers are ints, so only their order tells them apart: 300, 1000 is 300 within the level
// and 1000 needed. Swapped, they would still compile and read as 1000 of 300.
inline constexpr Notice<int, int> UPDATE_LORD_EXP{"update_lord_exp"};       // within the level, and needed for the next
inline constexpr Notice<std::shared_ptr<LordDetailVO>> QUERY_LORD_DETAIL_RESP{"query_lord_detail_resp"};
inline constexpr Notice<int> SHOW_LORD_PROFILE_WIN{"show_lord_profile_win"};  // user
inline constexpr Notice<> UPDATE_LORD_PROP_ITEM{"update_lord_prop_item"};
inline constexpr Notice<> CLICK_LORD_PROFILE{"click_lord_profile"};
inline constexpr Notice<std::shared_ptr<LordPropVO>> QUERY_LORD_PROFILE_RESP{"query_lord_profile_resp"};
inline constexpr Notice<> SHOW_CHANGE_NAME_WIN{"show_change_name_win"};
inline constexpr Notice<> CLICK_CHANGE_NAME_BTN{"click_change_name_btn"};
inline constexpr Notice<std::string> CHANGE_NAME_RESP{"change_name_resp"};
inline constexpr Notice<> UPDATE_LORD_ICON_DATA{"update_lord_icon_data"};
inline constexpr Notice<> CLICK_CHANGE_ICON_BTN{"click_change_icon_btn"};
inline constexpr Notice<int> UPDATE_LORD_POWER{"update_lord_power"};
inline constexpr Notice<int> SHOW_OTHER_LORD_DETAIL_WIN{"show_other_lord_detail_win"};
// Starts with the same int as SHOW_OTHER_LORD_DETAIL_WIN, so a handler that takes only the int
// fits both. One that also takes the name fits just this one of the two.
inline constexpr Notice<int, std::string> SHOW_OTHER_LORD_DETAIL_WIN_WITH_NAME{"show_other_lord_detail_win_with_name"};
inline constexpr Notice<std::shared_ptr<OtherLordDetailVO>> QUERY_OTHER_LORD_DETAIL_RESP{
    "query_other_lord_detail_resp"};
inline constexpr Notice<> SHOW_LORD_TALENT_WINDOW{"show_lord_talent_window"};
inline constexpr Notice<int> SHOW_LORD_TALENT_DETAIL_WINDOW{"show_lord_talent_detail_window"};
inline constexpr Notice<> CLICK_LORD_TALENT_RESET_BUTTON{"click_lord_talent_reset_button"};
inline constexpr Notice<> ACTIVE_LORD_TALENT_GROUP{"active_lord_talent_group"};
inline constexpr Notice<> ACTIVE_LORD_TALENT_RESP{"active_lord_talent_resp"};
inline constexpr Notice<> STUDY_LORD_TALENT_RESULT{"study_lord_talent_result"};
inline constexpr Notice<> UPDATE_LORD_TALENT_SERVER_DATA{"update_lord_talent_server_data"};
inline constexpr Notice<> STUDY_LORD_TALENT_SUCCESS{"study_lord_talent_success"};
inline constexpr Notice<> LIGHT_CHILD_NODE_ITEM{"light_child_node_item"};
inline constexpr Notice<> SHOW_INITIATIVE_SKILL_WINDOW{"show_initiative_skill_window"};
inline constexpr Notice<> UPDATE_INITIATIVE_SKILL_LIST_INFO{"update_initiative_skill_list_info"};
inline constexpr Notice<int> SHOW_INITIATIVE_SKILL_DETAIL{"show_initiative_skill_detail"};
inline constexpr Notice<> CLOSE_INITIATIVE_SKILL_WINDOW{"close_initiative_skill_window"};
// The state comes last, so a handler that wants it must take the number and the skill as well. The
// number alone, or the number and the skill, are accepted too.
inline constexpr Notice<int, std::shared_ptr<const PB::Table::ClickableSkillPB>, InitiativeSkillState>
    ON_INITIATIVE_ITEM_CLICK{"on_initiative_item_click"};
inline constexpr Notice<std::vector<CityEntityVOPtr>> HARVEST_ALL_RES_EFFECT{"harvest_all_res_effect"};
inline constexpr Notice<> QUERY_TROOP_DETAIL_RESP{"query_troop_detail_resp"};
inline constexpr Notice<> QUERY_WALL_RESP{"query_wall_resp"};
inline constexpr Notice<> OUTFIRE_RESP{"outfire_resp"};
inline constexpr Notice<> RECOVERY_RESP{"recovery_resp"};
inline constexpr Notice<> QUERY_WALL_ATTR_RESP{"query_wall_attr_resp"};
inline constexpr Notice<> GOLD_COIN_ACCE_RESP{"gold_coin_acce_resp"};
inline constexpr Notice<> PROP_ACCE_RESP{"prop_acce_resp"};
inline constexpr Notice<std::string> PROP_ITEM_CLICK{"prop_item_click"};
// Action is not declared in this file but comes in through engine/Delegate.h. Only the address of
// the sender's object travels, so a receiver that wants to call it after the send, say on a button
// press, must store a copy.
inline constexpr Notice<int, Action> USE_ITEM_SUB_ENSURE{"use_item_sub_ensure"};
inline constexpr Notice<> SHOW_BEGIN_CG_WINDOW{"show_begin_cg_window"};
inline constexpr Notice<> SHOW_OVERVIEW_WINDOW{"show_overview_window"};
inline constexpr Notice<> REPOSITION_OVERVIEW_WINDOW{"reposition_overview_window"};
inline constexpr Notice<int> ON_OVERVIEW_QUEUE_ITEM_CLICK{"on_overview_queue_item_click"};  // its row
inline constexpr Notice<> UPDATE_MARCH_QUEUE_DATA{"update_march_queue_data"};
inline constexpr Notice<> INIT_WISH_TREE_NUM_DATA{"init_wish_tree_num_data"};
inline constexpr Notice<PB::Proto::ItemsField> SHOW_RES_NUM_CHANGE_TIPS{"show_res_num_change_tips"};
// 0 is a value like any other, so handlers run with it; they have to check for 0 before they use
// the number as a wish.
inline constexpr Notice<int> UPDATE_WISH_TREE_ITEM_DATA{"update_wish_tree_item_data"};  // GlobalEventMgr: a wish, or 0
inline constexpr Notice<> UPDATE_WISH_TREE_FREE_NUM{"update_wish_tree_free_num"};
inline constexpr Notice<PB::Proto::BuildInfo> BUILD_STATE_INFO_UPDATE_TIPS{"build_state_info_update_tips"};
inline constexpr Notice<> ITEM_UPDATE_TIPS{"item_update_tips"};
inline constexpr Notice<PB::Proto::Mail> NEW_MAIL_TIPS{"new_mail_tips"};
inline constexpr Notice<PB::Proto::EquipInfo> EQUIP_FINISH_TIPS{"equip_finish_tips"};
inline constexpr Notice<int> DAILY_TASK_SCORE_INCREASE_TIPS{"daily_task_score_increase_tips"};
inline constexpr Notice<PB::Proto::SoldierInfo> TRAIN_SOLDIER_AT_ONCE_TIPS{"train_soldier_at_once_tips"};
inline constexpr Notice<PB::Proto::TechInfo> FINISH_TECH_AT_ONCE_TIPS{"finish_tech_at_once_tips"};
inline constexpr Notice<> MARCH_TIME_END_TIPS{"march_time_end_tips"};
inline constexpr Notice<google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>> BUY_ITEM_SUCCESS_TIPS{
    "buy_item_success_tips"};
inline constexpr Notice<int> PLAY_SOUND_ON_WORLD_ENTITY_CLICK{"play_sound_on_world_entity_click"};
inline constexpr Notice<int> PLAY_SOUND_ON_MARCH_QUEUE_CLICK{"play_sound_on_march_queue_click"};
inline constexpr Notice<int> ITEM_BUY_AND_USE_TIPS{"item_buy_and_use_tips"};
inline constexpr Notice<> REFRESH_UNION_NOTICE{"refresh_union_notice"};
inline constexpr Notice<> SHOW_LOGIN_IN_WINDOW{"show_login_in_window"};
// A null pointer is still a sent value: the handler runs with it and has to test it before it
// reads the time. A handler interested in the technology alone may take just the int.
inline constexpr Notice<int, std::shared_ptr<const PB::Proto::Progress>> ShowResearchDetailPopup{
    "ShowResearchDetailPopup"};  // the technology, and its time while it is researched
inline constexpr Notice<PB::Proto::BuildAttributeResp> QUERY_BUILD_ATTR{"query_build_attr"};
inline constexpr Notice<> QUERY_HERO_ATTR{"query_hero_attr"};
inline constexpr Notice<> UPDATE_UNLOCK_LANDGROUP_EFFECT{"update_unlock_landgroup_effect"};
// The state object is shared and not const, so a receiver that changes it changes what the sender
// and the later receivers see.
inline constexpr Notice<std::shared_ptr<UnlockLandGroupStateVO>> CHANGE_LAND_GROUP_STATE{"change_land_group_state"};
inline constexpr Notice<int> OPEN_NEW_LAND_GROUP{"open_new_land_group"};  // the group
inline constexpr Notice<> UPDATE_LAND_GROUP{"update_land_group"};
inline constexpr Notice<> SHOW_BUILDING_DETAIL{"show_building_detail"};
inline constexpr Notice<std::shared_ptr<BuildingVO>> SHOW_MORE_INFO{"show_more_info"};
inline constexpr Notice<> COLLECT{"collect"};
// SendNotification turns 1 into true, but SendByName sends 1 as an int, which a handler that takes
// bool does not get. By name, the argument has to be true or false.
inline constexpr Notice<bool> UPDATE_TOWER_WORKING_STATE{"update_tower_working_state"};
inline constexpr Notice<bool> UPDATE_TOWER_ALLY_WORKING_STATE{"update_tower_ally_working_state"};
inline constexpr Notice<> PRIVATE_SOLDIER_IFNO_RESP{"private_soldier_info_resp"};
inline constexpr Notice<int> UPDATE_CITY_INFO_ITEM{"update_buff_city_info_item"};
inline constexpr Notice<int> PLAYER_YOGRADE_MSG_POPUP{"player_yograde_mag_popup"};
// The text nav_to_parade does not resemble the constant, so a search for the constant misses any
// use in scripts and tables. A handler may take the BuildType alone, but not the position alone.
inline constexpr Notice<BuildType, Engine::Vec3> NAV_TO_TROOPDETAILS{"nav_to_parade"};  // the barracks
inline constexpr Notice<CityEntityVOPtr> ADD_MODEIFY_RES_FIELD_DATA{"add_modify_res_field_data"};
inline constexpr Notice<> HEAL_HURT_SOLDIER_RESP{"heal_hurt_solider_resp"};
inline constexpr Notice<PB::Proto::BuildInfo> TOAST_HEAL_FINISHED{"toast_heal_finish"};
inline constexpr Notice<> SHOW_RECHARGE_GIFT_WIN{"show_recharge_gift_window"};
inline constexpr Notice<> SHOW_UNION_GIFT_WIN{"show_union_gift_window"};
inline constexpr Notice<int> CLICK_RECEICE_REWARD_BTN{"click_receive_reward_btn"};
inline constexpr Notice<> SHOW_LORD_CHANGE_ICON_WINDOW{"show_change_icon_win"};
inline constexpr Notice<int, PB::Proto::UserActiveSkillResp> UPDTAE_INITIATIVE_SKILL_TIME_INFO{
    "update_initiative_skill_time_info"};
inline constexpr Notice<PB::Proto::ActiveSkillInfo> HANDLE_SKILL_FINISH_PUSH{"handle_skill_finishi_push"};
inline constexpr Notice<> SHOW_WALL_FIX_CONFIRM_WIN{"show_fix_confirm_win"};
inline constexpr Notice<> CLOSE_COMMON_MORE_INFO_WIN{"closeCommonMoreInfoWin"};
inline constexpr Notice<std::shared_ptr<MoreInfoBuilder>> SHOW_COMMON_MORE_INFO_WIN{"showCommonMoreInfoWin"};
inline constexpr Notice<std::shared_ptr<BuildingDetailBuilder>> SHOW_COMMON_BUILDING_DETAIL_WIN{
    "showCommonBuildingDetailWin"};
inline constexpr Notice<std::shared_ptr<AcceConfirmBuilder>> SHOW_ACCE_CONFIRM_WIN{"ShowAcceConfirmWin"};
// Sent by name, a literal works as well, because PayloadType turns texts into std::string.
inline constexpr Notice<std::string> SHOW_HELP_WINDOW{"ShowHelpWindow"};  // what to explain, as DescTable knows it
inline constexpr Notice<> SHOW_MAIN_WIN{"ShowMainWindow"};
inline constexpr Notice<PB::Proto::BuildInfo> UPDATE_BUILD_INFO{"UpdateBuildInfo"};
inline constexpr Notice<> OPEN_PANEL{"OpenPanel"};
inline constexpr Notice<> CLOSE_WINDOW{"CloseWindow"};
inline constexpr Notice<> SHOW_LOGO{"ShowLogo"};
inline constexpr Notice<> SHOW_TOKEN_WIN{"ShowTokenWin"};
inline constexpr Notice<> SHOW_LOGIN_WIN{"ShowLoginWin"};
inline constexpr Notice<> SHOW_REG_WIN{"ShowRegisterWindow"};
inline constexpr Notice<> SHOW_SERVERLIST_WIN{"ShowServerListWindow"};
inline constexpr Notice<> CLOSE_MAIN_WIN{"CloseMainWindow"};
// Declared without values, like the long run of names below. If a script sends values with such a
// name, a handler added through On can read them only by taking the whole INotification and
// calling Receive, since On refuses value parameters here.
inline constexpr Notice<> SHOW_SCHEDULE{"ShowMaterialsWorkSchedule"};
inline constexpr Notice<> SHOW_MATWORK{"ShowMaterialsWork"};
inline constexpr Notice<> SHOW_STORAGE{"ShowStorageBoxWindow"};
inline constexpr Notice<> SHOW_MATMESS{"ShowMaterialsMessage"};
inline constexpr Notice<> ACCELERATE_WORK{"AccelerateWork"};
inline constexpr Notice<> UNLOCK_WORK{"UnlockMaterialsWork"};
inline constexpr Notice<> CANCEL_CURRT{"CancelCurrent"};
inline constexpr Notice<> CUT_COLUMN{"CutColumn"};
inline constexpr Notice<> REFRESH_MAT_COLUMN{"RefreshCloumn"};
inline constexpr Notice<> ADD_MAT_WORK{"RefreshMaterialsWork"};
inline constexpr Notice<> REFRESH_COUNTDOWN{"RefreshMaterialsCdtime"};
inline constexpr Notice<> COLLECT_MAT{"CollectMaterials"};
inline constexpr Notice<> SHOW_COMPOUND{"ShowCompound"};
inline constexpr Notice<> COMPOUND_MAT{"CompoundMaterials"};
inline constexpr Notice<> CREAT_COLLECT{"createcollect"};
inline constexpr Notice<> TIME_PLAN{"CreatTimeSlider"};
// Names are matched by text, whatever namespace or list their constants stand in. A short text
// like Detail must therefore not be used again for something else, or these handlers would run for
// that too. Details, the text of SHOW_FARM, differs by one letter and is separate.
inline constexpr Notice<> BARRACKS_DETAIL{"Detail"};
inline constexpr Notice<> BARRACKS_DRILL{"BarracksDrill"};
inline constexpr Notice<> BARRACKS_DRILLING{"BarracksDrilling"};
inline constexpr Notice<> BARRACKS_FISHING{"BarracksFishing"};
inline constexpr Notice<> BARRACKS_LEAD{"BarracksLead"};
inline constexpr Notice<> BARRACKS_PUTSOLDIER{"BarracksPutSoldier"};
inline constexpr Notice<> BARRACKS_SEELIST{"BarracksSeeList"};
inline constexpr Notice<> BARRACKS_SOLDIERDETAIL{"BarracksSoldierDetail"};
inline constexpr Notice<> BARRACKS_SPEED{"BarracksSpeed"};
inline constexpr Notice<> TRAPS_SOLDIERDETAIL{"TrapsSoldierDetail"};
inline constexpr Notice<> TRAPS_DRILL{"Build"};
inline constexpr Notice<> TRAPS_PUT{"TrapsPut"};
inline constexpr Notice<> TRAPS_BUY{"TrapsBuy"};
inline constexpr Notice<> TRAPS_FISHING{"TrapsFishing"};
inline constexpr Notice<> TRAPS_SPEED{"TrapsSpeed"};
// The group is a std::string here but an int in OPEN_NEW_LAND_GROUP, so a handler that takes the
// group cannot serve both, and a group received here has to be converted before it is sent there.
inline constexpr Notice<std::string> SHOW_LANDGROUP_UNLOCK_WIN{"on_click_forest"};   // the group
inline constexpr Notice<int, BuildType> SHOW_BUILD_CONSTRUCT{"ShowBuildConstruct"};  // plot; Null: nothing chosen
// Carries a BuildingVO, while SHOW_BUILD_FUNCTION carries a CityEntityVO. On compares types
// exactly, so a handler that takes one pointer does not fit the other.
inline constexpr Notice<std::shared_ptr<BuildingVO>> SHOW_BUILD_UPGRADE{"ShowBuildUpgrade"};
inline constexpr Notice<> HIDE_BUILD_UPGRADE{"HideBuildUpgrade"};
inline constexpr Notice<CityEntityVOPtr> SHOW_BUILD_FUNCTION{"ShowBuildFunction"};
inline constexpr Notice<> HIDE_BUILD_FUNCTION{"HideBuildFunction"};
inline constexpr Notice<> SHOW_BUILD_PROGRESS{"ShowBuildProgress"};
inline constexpr Notice<> HIDE_BUILD_PROGRESS{"HideBuildProgress"};
inline constexpr Notice<> SHOW_BUILD_CANCELUPGRADE{"ShowBuildCancelUpgrade"};
inline constexpr Notice<> BUILD_TXT{"BuildTxt"};
inline constexpr Notice<> SHOW_USER{"Show_User"};
inline constexpr Notice<> UPDATD_USERINFO{"Update_UserInfo"};
inline constexpr Notice<> SHOW_ACTION{"Show_Action"};
inline constexpr Notice<> UPGRADE_BUILD{"UpgradeBuild"};
inline constexpr Notice<> UPGRADE_FINISH{"UpgradeFinish"};
inline constexpr Notice<> PROMPTLY_UPGRADE{"PromptlyUpgradeBuild"};
inline constexpr Notice<> SHOW_GEM_SPEED{"GemSpeed"};
inline constexpr Notice<> GEM_SPEED{"GemSpeedOrder"};
inline constexpr Notice<> FREE_KEY{"Free"};
inline constexpr Notice<> SHOW_CANCEL_UPGRADE{"showcancelupgrade"};
inline constexpr Notice<> CANCEL_UPGRADE{"cancelupgrade"};
inline constexpr Notice<> REMOVE_BUILD{"removebuild"};
inline constexpr Notice<> REFRESH_SOLDIER_QUEUE{"refreshsoldierqueue"};
inline constexpr Notice<> ENTER_VR_ROLE{"entervrrole"};
inline constexpr Notice<> INIT_VR_ROLE{"initvrrole"};
inline constexpr Notice<> BUILDING_FINISH_RESP{"BuildingFinishResp"};
inline constexpr Notice<> SHOW_WORLDMAP_BUTTON{"showwordmapbutton"};
inline constexpr Notice<> POP_BUILD_WINDOW{"Pop_Build_Window"};
inline constexpr Notice<> BUILD_FARAM{"Build_Faram"};
inline constexpr Notice<> Upgrade_FARAM{"Upgrade_Faram"};
inline constexpr Notice<> DISMANTLE_FARAM{"Dismantle_Faram"};
inline constexpr Notice<> UPDATE_BUILD_CDTIME{"updatebuildcdtime"};
inline constexpr Notice<> UPDATE_BUILD_DATE{"updatebuilddate"};
inline constexpr Notice<> SHOW_FARM{"Details"};
inline constexpr Notice<> ADD_FARM_DAOJU{"AddProp"};
inline constexpr Notice<> ADD_FARM_GEM{"AddGem"};
// A reference to SHOW_GEM_SPEED and not a notification of its own: both names send and hear
// GemSpeed. A controller that passes both to On lists GemSpeed once but runs both handlers on each
// send.
inline constexpr auto& SPEED_FARM_GEM = SHOW_GEM_SPEED;
// Easily crossed: the text ShowPropsSpeedUp belongs to this constant, while SHOW_PROPS_SPEED_UP
// has the text SpeedDaoju. A table that sends ShowPropsSpeedUp runs the handlers of
// SPEED_UPDATE_DAOJU.
inline constexpr Notice<> SPEED_UPDATE_DAOJU{"ShowPropsSpeedUp"};
inline constexpr Notice<> COLLECTWITHACTION{"collectAction"};
inline constexpr Notice<> TIME_RSOURCES{"time"};
inline constexpr Notice<> COMMON_LIST{"CommonList"};
inline constexpr Notice<> TROOPS_DEATIL{"TroopsDeatil"};
inline constexpr Notice<> SHOW_PROPS_SPEED_UP{"SpeedDaoju"};
inline constexpr Notice<> SPEED_CURE{"SpeedCure"};
inline constexpr Notice<> TROOPS_CURE{"TroopsCure"};
inline constexpr Notice<> ENTER_WORLD_MAP{"EnterWorldMap"};
// The text is BackToCity; a script that sends GoToCity does not reach these handlers.
inline constexpr Notice<> GoToCity{"BackToCity"};
inline constexpr Notice<> HIDE_MAIN_UI{"HideMainUI"};
inline constexpr Notice<> HIDE_MAIN_UI_LEFT_RESOURCES{"HideMainUILeftResources"};
inline constexpr Notice<> SHOW_TASK_UI{"ShowTaskUI"};
inline constexpr Notice<> HIDE_TASK_UI{"HideTaskUI"};
inline constexpr Notice<> HERO_SELECT{"HeroSelect"};
inline constexpr Notice<> HERO_DETAIL{"HeroDetail"};
inline constexpr Notice<> HERO_LEAD{"HeroLead"};
// The boost has its own type here, but GLOBAL_BUFF_CHANGE carries a plain int. A BuffType does not
// turn into an int by itself, so passing one on from here to there needs a cast.
inline constexpr Notice<BuffType> SHOW_CITY_GAIN_USEPROP{"showCityGainSubWin"};
// -1 stands for all boosts at once, so a handler must test for it before it casts the number to
// BuffType or looks it up.
inline constexpr Notice<int> GLOBAL_BUFF_CHANGE{"globalBuffChange"};  // the boost; -1: all are gone
inline constexpr Notice<> SHOW_MARCHING{"ShowMarch"};
inline constexpr Notice<> MARCHING_QUICK_SELECTION{"MarchQuickSelection"};
inline constexpr Notice<> MARCHING_MARCHING{"MarchMarch"};
inline constexpr Notice<> SHOW_MARCHING_TROOPS_DETAIL{"ShowMarchTroopsDetail"};
inline constexpr Notice<> SHOW_GATHERING_TROOPS_DETAIL{"ShowGatheringTroopsDetail"};
inline constexpr Notice<> SHOW_RESOURCE_FIELD_OCCUPY_DESCRIPTION{"ResourceFieldOccupyDescription"};
inline constexpr Notice<> SHOW_RESOURCE_FIELD_GATHER_DESCRIPTION{"ResourceFieldGatherDescription"};
inline constexpr Notice<> SHOW_WORLD_MAP_UI{"ShowWorldMapUI"};
// No coordinate is declared, nor a position for UPDATE_CAMERA_POSITION, so a handler with value
// parameters does not compile for either.
inline constexpr Notice<> UPDATE_WORLD_MAP_COORDINATE{"UpdateWorldMapCoordinate"};
inline constexpr Notice<> UPDATE_GATHERED_RESOURCE_VALUE{"UpdateGatheredResourceValue"};
inline constexpr Notice<> UPDATE_FINISHED_GATHERING_RESOURCE{"FinishedGatheringResource"};
inline constexpr Notice<> FINISHED_A_GATHERING{"FinishedAGathering"};
inline constexpr Notice<> SHOW_MONSTER{"ShowMonster"};
inline constexpr Notice<> SHOW_GO_TO_LOCATION{"ShowGoToLocation"};
inline constexpr Notice<> HIDE_WORLD_MAP_MARCHING_PROGRESS_BAR{"HideWorldMapMarchProgressBar"};
inline constexpr Notice<> MARCHING_PROGRESS_BAR_STATUS_CHANGED{"MarchProgressBarStatusChanged"};
inline constexpr Notice<> SHOW_WORLD_MAP_MESSAGE_BOX{"ShowWorldMapMessageBox"};
inline constexpr Notice<> UPDATE_CAMERA_POSITION{"UpdateCameraPosition"};
inline constexpr Notice<> SHOW_MARCHING_MESSAGE_BOX{"ShowMarchMessageBox"};
inline constexpr Notice<> SHOW_WORLD_MAP_POPUP_MENU{"ShowWorldMapPopupMenu"};
inline constexpr Notice<> CLOSE_WORLD_MAP_POPUP_MENU{"CloseWorldMapPopupMenu"};
inline constexpr Notice<> UPDATE_GATHERING_RESOURECES_POPUP_MENU{"UpdateGatheringResourcesPopupMenu"};
inline constexpr Notice<> UPDATE_BOTTOM_BAR_BUTTON_ACCOUNT_TIPS{"UpdateBottomBarButtonAcountTips"};
inline constexpr Notice<> HERO_EQUIPDEATIL{"HeroEquipDeatil"};
inline constexpr Notice<> HERO_EQUIPHAVE{"HeroEquipHave"};
inline constexpr Notice<> EQUIP_BUY{"EquipBuy"};
inline constexpr Notice<> EQUIP_ZHUANGBEI{"EquipZhuangbei"};
inline constexpr Notice<> EQUIP_ZHUANSHI{"EquipZhuanshi"};
inline constexpr Notice<> EQUIP_FENJIE{"EquipFenjie"};
inline constexpr Notice<> ALTAR_SELECT{"AltarSelect"};
inline constexpr Notice<> ALTAR_DEATIL{"AltarDeatil"};
inline constexpr Notice<> ALTAR_ZHUANSHI{"AltarZhuanshi"};
inline constexpr Notice<> ALTAR_SPEED{"AltarSpeed"};
inline constexpr Notice<> EQUIP_SHUAXIN{"EquipShuaxin"};
inline constexpr Notice<> WOUNDEDE_SOLDIER{"WoundedSoldier"};
inline constexpr Notice<> WOUNDED_PUT{"WoundedPut"};
inline constexpr Notice<> WOUNDED_BUY{"WoundedBuy"};
inline constexpr Notice<> WOUNDED_SPEED{"WoundedSpeed"};
inline constexpr Notice<> WOUNDED_XIAOGUO{"Woundedxiaoguo"};
inline constexpr Notice<> WOUNDED_FISH{"Woundedfish"};
inline constexpr Notice<> ALTAR_FISHING{"AltarFishing"};
inline constexpr Notice<> WALL_SET{"Defense"};
inline constexpr Notice<> WALL_SELECT{"WallSelect"};
inline constexpr Notice<> WALL_ZHUANSHI{"WallZhuanshi"};
inline constexpr Notice<> SHOW_KNAPSACK{"ShowKnapsack"};
inline constexpr Notice<> HIDE_KNAPSACK{"HideKnapsack"};
inline constexpr Notice<> QUERY_BAG{"QueryBag"};
inline constexpr Notice<> SHOW_KNAPSACK_USE_PROP{"ShowKnapsackUseProp"};
inline constexpr Notice<> AFTER_USE_PROP{"AfterUseProp"};
inline constexpr Notice<> KNAPSACK_WIN_BUY_ITEM_RESP{"KnapsackWin_BuyItemResp"};
inline constexpr Notice<> UPDATE_ITEM_PUSH{"Update_Item_Push"};
// Neither this nor the next one declares the reward itself, so a handler without parameters has to
// find it elsewhere.
inline constexpr Notice<> SHOW_KNAPSACK_USE_PROP_REWARD_RESOURCE{"ShowKnapsackUsePropRewardResource"};
inline constexpr Notice<> SHOW_KNAPSACK_USE_PROP_REWARD_PROPS{"ShowKnapsackUsePropRewardProps"};
inline constexpr Notice<> SHOW_KNAPSACK_COMPOSE_PROP{"ShowKnapsackComposeProp"};
inline constexpr Notice<> ADD_USER_REWARD{"AddUserReward"};
inline constexpr Notice<int, bool> SHOW_SHOP_BUY_ITEM{"ShowShopBuyItem"};  // the shop's row
inline constexpr Notice<> OPEN_PAMENT{"OpenPament"};
inline constexpr Notice<> UPDATE_PAMENT{"UpdatePament"};
inline constexpr Notice<> OPEN_SELECT_CHANNEL{"OpenServerList"};
// The space is part of the name, which is possible because names are only compared. Scripts have
// to write it the same way.
inline constexpr Notice<std::string> PLAY_AUDIO{"play audio"};
inline constexpr Notice<std::string> PLAY_MUSIC{"play background music"};
inline constexpr Notice<> SHOW_SETTING_MAIN{"showsettingmain"};
inline constexpr Notice<> SHOW_NEWS{"shownews"};
inline constexpr Notice<> SHOW_OPTION{"showoption"};
inline constexpr Notice<> CHANGE_BEIJINGYIN{"changebeijingyin"};
inline constexpr Notice<> CHANGE_YINXIAO{"changeyinxiao"};
inline constexpr Notice<> CHANGE_LANGUAGE{"changelanguage"};
inline constexpr Notice<> HIDE_CUIZI{"hidecuizi"};
// The text reads fuide where the constant reads GUIDE, and a sender by name has to use the text
// exactly so.
inline constexpr Notice<> SHOW_GUIDE_CONTENT_WND{"show_fuide_content_wnd"};

// The ground sends these too, so they stand here; their features know them under their own lists.
inline constexpr Notice<> SHOW_WAITING{"SHOW_WAITING"};
// A feature may declare the same text again in its own list. Both constants then mean one
// notification, because only the text is compared, and their value types must agree: if the other
// list declared an int, handlers that take it would be skipped by sends from here.
inline constexpr Notice<> HideMarchQueueWindow{"HideMarchQueueWindow"};
inline constexpr Notice<> HideWorldCompassWindow{"HideWorldCompassWindow"};
inline constexpr Notice<> CloseCoordinateWindow{"CloseCoordinateWindow"};
inline constexpr Notice<> HidePlaceWindow{"HidePlaceWindow"};

}  // namespace KorvGame::NotifyPublic
