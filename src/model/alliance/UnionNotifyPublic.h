/*
 * Defines the typed messages by which the alliance's services, controllers and windows reach each
 * other without knowing one another. Each constant joins a name with the types of the data that it
 * carries, so sender and listener have to agree on both. Notices with empty brackets carry
 * nothing, and their listeners must get any data elsewhere. One namespace is for general
 * notifications and the other for answers handed to a waiting controller. The constants are
 * inline, so many source files can include them and still share one definition.
 */
#pragma once
// The alliance's notifications. Those of its gifts stand in core/NotifyPublic.h.

#include <memory>
#include <vector>

#include "core/Notice.h"
#include "protocol/UnionTypes.h"

namespace KorvGame {

// Used below only as the target of a shared pointer, for which a declaration is enough.
struct UnionShopItemVo;
namespace PB::Proto {
// Declared and not included, so that this header does not pull the generated messages into
// whatever includes it. Code that builds or reads one of these payloads must include its full
// definition, and so must code that works with the elements of a UnionStock.
class ApplyListResp;
class ApplyResp;
class ExamineResp;
class ItemsField;
class PermissionDistributeResp;
class PlayerListForUnionResp;
class Position;
class PushInviteList;
class UnionInfo;
class UnionInformation;
class UnionListResp;
class UnionMemberInfo;
class UnionMembersResp;
class UnionNoticePack;
}  // namespace PB::Proto

using UnionInfoPtr = std::shared_ptr<const PB::Proto::UnionInfo>;
using UnionMemberPtr = std::shared_ptr<const PB::Proto::UnionMemberInfo>;
using UnionNoticeList = std::vector<std::shared_ptr<const PB::Proto::UnionNoticePack>>;
using UnionStock = std::vector<PB::Proto::ItemsField>;

namespace UnionNotifyPublic {

// ---- finding one ----
inline constexpr Notice<> SHOW_UNION_CREATE_WND{"show_union_create_window"};
inline constexpr Notice<> SHOW_UNION_SEARCH_WND{"show_union_search_wnd"};
inline constexpr Notice<> SHOW_UNION_INVITE_WND{"show_union_invite_wnd"};
inline constexpr Notice<> CREATE_UNION_RESP{"create_union_resp"};  // the names are free
inline constexpr Notice<PB::Proto::PushInviteList> NET_INVITELIST_PUSH{"net_invitelist_push"};
// Carries just a number, while the next notice brings the whole record.
inline constexpr Notice<int> SHOW_UNION_INFORMATION{"show_union_information"};  // any alliance
inline constexpr Notice<PB::Proto::UnionInformation> UNION_INFORMATION_RESP{"union_information_resp"};

// ---- the hub ----
inline constexpr Notice<> SHOW_UNION_MAIN_WND{"show_union_main_wnd"};
// Listeners share one record through this pointer and cannot change it, as the target is const.
inline constexpr Notice<UnionInfoPtr> UNION_MAIN_INFO_RESP{"union_main_info_resp"};
// Says that something changed but not what, so a listener has to read the present values itself.
inline constexpr Notice<> NET_INFO_CHANGE_PUSH{"net_info_change_push"};
inline constexpr Notice<> SHOW_UNION_ANNOUNCEMENT_WND{"show_union_announcement_wnd"};
inline constexpr Notice<UnionNoticeList> UNION_ANNOUNCEMENT_RESP{"union_announcement_resp"};
inline constexpr Notice<> SHOW_UNION_REPLACE_BOSS_WND{"show_union_replace_boss_wnd"};
inline constexpr Notice<PB::Proto::Position> LeaderPosResp{"LeaderPosResp"};

// ---- members ----
inline constexpr Notice<PB::Proto::UnionMembersResp> SHOW_UNION_MENMBER_WND{"show_union_menmber_wnd"};
// Easily taken for the next one, which is a notification and brings the full member list; this one
// brings nothing.
inline constexpr Notice<> UPDATE_UNION_MEMEBER_WND{"update_union_member_wnd"};  // an event of GlobalEventMgr
inline constexpr Notice<PB::Proto::UnionMembersResp> UPDATE_UNION_MEMBER_VIEW_RESP{"update_union_member_view_resp"};
// Hands over the member's record and not his id, so the window needs no lookup. The record is
// const and may be shared with the member list.
inline constexpr Notice<UnionMemberPtr> SHOW_SET_UNION_MEMEBER_WND{"show_set_union_member_wnd"};
inline constexpr Notice<> UNION_CHANGELE_LEADER_RESP{"union_change_leader_resp"};
inline constexpr Notice<> DEPOSE_UNION_BOSS_RESP{"depose_union_boss_resp"};
// Takes the same payload as SHOW_SET_UNION_MEMEBER_WND, so the compiler does not notice if the two
// are mixed up.
inline constexpr Notice<UnionMemberPtr> SHOW_UNION_NORMAL_GRADE_WND{"show_union_normal_grade_wnd"};
inline constexpr Notice<> MODIDY_PLAYER_NORMAL_GRADE_RESP{"modify_player_normal_grade_resp"};
inline constexpr Notice<> UPDATE_INITIATIVE_TRANSFER_LEADER{"update_initiative_transfer_leader"};
inline constexpr Notice<> UNION_KICK_OUT_MEMBER_RESP{"union_kick_out_member_resp"};
inline constexpr Notice<> SHOW_SPECIAL_GRADE_WND{"show_special_grade_wnd"};
inline constexpr Notice<> UNION_APPOIN_GRADE_RESP{"union_appoin_grade_resp"};
inline constexpr Notice<> UNION_REVOCATION_GRADE_RESP{"union_revocation_grade_resp"};
inline constexpr Notice<> UPDATE_UNION_SPECIAL_GRADE_ITEM{
    "update_union_special_grade_item"};  // an event of GlobalEventMgr
inline constexpr Notice<> UPDATE_UNION_SPECIAL_GRADE_BTN{"update_union_special_grade_btn"};

// ---- the management menu and what it opens ----
inline constexpr Notice<int> SHOW_UNION_MANAGE_WND{"show_union_manage_wnd"};  // the player's grade
// Does not carry the permissions. The last push is kept in UnionMemberDataCenter, where CheckPerms
// reads it.
inline constexpr Notice<> UPDATE_UNION_PERMISSION_PUSH{"update_union_permission_push"};
inline constexpr Notice<> SHOW_UNION_SETCONDITION_POPUP{"show_union_setcondition_popup"};
inline constexpr Notice<> SHOW_UNION_SETDECLARATION_POPUP{"show_union_setdeclaration_popup"};
inline constexpr Notice<> SHOW_UNION_SETNAME_POPUP{"show_union_setname_popup"};
inline constexpr Notice<> SHOW_UNION_SETSHORTNAME_POPUP{"show_union_setshortname_popup"};
inline constexpr Notice<> SHOW_UNION_SETFLAG_POPUP{"show_union_setflag_popup"};
inline constexpr Notice<> SHOW_UNION_SETAPPELLATION_POPUP{"show_union_setappellation_popup"};
inline constexpr Notice<> SHOW_UNION_SETLANGUAGE_POPUP{"show_union_setlanguage_popup"};
inline constexpr Notice<> SHOW_UNION_SETANNOUNCEMENT_POPUP{"show_union_setannouncement_popup"};
inline constexpr Notice<> SHOW_UNION_QUIT_POPUP{"show_union_quit_popup"};
inline constexpr Notice<> SHOW_UNIONMANAGEINVITE_WND{"show_unionmanageinvite_wnd"};
inline constexpr Notice<> SHOW_UNION_APPROVEMEMBER_POPUP{"show_union_approvemember_popup"};
// The string is spelled differently from the constant, so a text search for one does not find the
// other. The same holds for the two below.
inline constexpr Notice<> SHOW_UNION_PERMISSION_WND{"shoe_union_permisssion_wnd"};
inline constexpr Notice<PB::Proto::PermissionDistributeResp> UNION_PERMISSION_RESP{"union_permisssionresp"};
inline constexpr Notice<> REPAIR_PERMISSION_RESP{"repatr_permisssion_resp"};

// ---- shop, research, help and aid ----
inline constexpr Notice<> SHOW_UNION_SHOP_PANEL{"show_union_shop_panel"};
// Unlike UnionMemberPtr, the target here is not const: a change made by the receiver is seen by
// whoever else holds the item.
inline constexpr Notice<std::shared_ptr<UnionShopItemVo>> SHOW_UNION_SHOP_BUY_ITEM_POPUP{
    "show_union_shop_buy_item_popup"};
inline constexpr Notice<> SHOW_UNION_TECH_TREE_WND{"show_union_tech_tree_wnd"};
inline constexpr Notice<int> SHOW_UNION_DONATE_OP_POPUP{"show_union_donate_op_popup"};  // the technology
inline constexpr Notice<int> SHOW_UNION_DONATE_DISPLAY_POPUP{"show_union_donate_display_popup"};
// The number is right at the moment of sending and does not run down by itself.
inline constexpr Notice<int> GOLD_CLEAR_DONATE_CD{"gold_clear_donate_cd"};  // the seconds that are left
inline constexpr Notice<> SHOW_UNION_DONATE_RANK_WINDOW{"show_union_donate_rank_window"};
// Names the ranking that came. UnionDonateRankProxy keeps one list for each type, so a listener
// can compare this with the type it shows.
inline constexpr Notice<UnionDonateRankType> UPDATE_UNION_DONATE_RANK_DATA{"update_union_donate_rank_data"};
inline constexpr Notice<> SHOW_UNION_HELP_WND{"show_union_help_wnd"};
// Sent by UpdateHelpMmeberIcon once the icons are set. It names no row, so a listener has to read
// its packs again.
inline constexpr Notice<> UPDATE_UNION_HELP_ITEM{"update_union_help_item"};
// This string and the next two are in capitals like their constants, unlike the other strings of
// this group.
inline constexpr Notice<int> UPDATE_SELF_BUILD_APPLY_HELP{"UPDATE_SELF_BUILD_APPLY_HELP"};  // the plot
inline constexpr Notice<int> REMOVE_SELF_BUILD_APPLY_HELP{"REMOVE_SELF_BUILD_APPLY_HELP"};
// Names neither member nor plot; UnionHelpDataMgr holds who is waiting.
inline constexpr Notice<> UPDATE_MEMBER_BUILD_NEED_HELP{"UPDATE_MEMBER_BUILD_NEED_HELP"};
inline constexpr Notice<> UNION_RES_ASSIST_RESP{"union_res_assist_resp"};

// ---- for scripts: the game itself neither sends nor hears these ----
inline constexpr Notice<> SHOW_UNION_MANOR_WND{"show_union_manor_wnd"};
inline constexpr Notice<> SHOW_UNION_DONATE_WND{"show_union_donate_wnd"};
inline constexpr Notice<> SHOW_UNION_TASK_WND{"show_union_task_wnd"};
inline constexpr Notice<> SHOW_UNION_STOREHOIUSE_WND{"show_union_storehouse_wnd"};
inline constexpr Notice<> UPDATE_UNION_NORMAL_GRADE_WND{"update_union_normal_grade_wnd"};
inline constexpr Notice<> UPDATE_UNION_BUILD_RANK_DATA{"update_union_build_rank_data"};

}  // namespace UnionNotifyPublic

// How UnionProxy hands an answer to the one controller that waits for it.
namespace UnionReply {

// The prefix keeps these names apart from those of the notifications above.
inline constexpr Notice<PB::Proto::UnionListResp> Search{"UnionReply.Search"};
inline constexpr Notice<PB::Proto::ApplyResp> Apply{"UnionReply.Apply"};
inline constexpr Notice<> JoinedByInvitation{"UnionReply.JoinedByInvitation"};
inline constexpr Notice<PB::Proto::PlayerListForUnionResp> PlayerList{"UnionReply.PlayerList"};
inline constexpr Notice<PB::Proto::ApplyListResp> ApplyList{"UnionReply.ApplyList"};
inline constexpr Notice<PB::Proto::ExamineResp> Examine{"UnionReply.Examine"};
inline constexpr Notice<> Quit{"UnionReply.Quit"};
// The first two values are both ints, so swapping them would compile unnoticed. The order is that
// of UnionHelper::CheckApplyCondition: castle level, then power.
inline constexpr Notice<int, int, bool> Requirement{"UnionReply.Requirement"};  // castle, power, review
// This and the other Saved notices report that a change went through and do not repeat the new
// value.
inline constexpr Notice<> ConditionSaved{"UnionReply.ConditionSaved"};
inline constexpr Notice<> GradeNamesSaved{"UnionReply.GradeNamesSaved"};
inline constexpr Notice<> DeclarationSaved{"UnionReply.DeclarationSaved"};
inline constexpr Notice<> AnnouncementSaved{"UnionReply.AnnouncementSaved"};
inline constexpr Notice<> FlagSaved{"UnionReply.FlagSaved"};
inline constexpr Notice<> NameSaved{"UnionReply.NameSaved"};
inline constexpr Notice<> ShortNameSaved{"UnionReply.ShortNameSaved"};
inline constexpr Notice<> LanguageSaved{"UnionReply.LanguageSaved"};
// Has the same payload type as SoldOut, so only the notice itself tells a listener which of the
// two lists it has received.
inline constexpr Notice<UnionStock> Stock{"UnionReply.Stock"};
inline constexpr Notice<UnionStock> SoldOut{"UnionReply.SoldOut"};  // what a purchase has left
inline constexpr Notice<> Restocked{"UnionReply.Restocked"};
// Like DonationChanged below, a bare signal: the new state has to be read from where it is kept.
inline constexpr Notice<> TechTreeChanged{"UnionReply.TechTreeChanged"};
inline constexpr Notice<> DonationChanged{"UnionReply.DonationChanged"};

}  // namespace UnionReply
}  // namespace KorvGame
