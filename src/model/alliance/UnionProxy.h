/*
 * Declares the requests that callers may send for the alliance and the private handlers that take
 * the answers. The Send methods return nothing: a result comes later as a notification, a toast or
 * a change in the data managers, or through the callback given to SendUnionMemberReq. The handlers
 * are reached through the table that OnRegister fills, not by direct calls from outside. MayEnter
 * and the price getters are the exceptions that answer at once.
 */
#pragma once
// The alliance's service. Its shop, research and help stand in UnionProxyEconomy.cpp.

#include <string>
#include <vector>

#include "core/Proxy.h"
#include "model/alliance/UnionNotifyPublic.h"

namespace KorvGame {

namespace PB::Proto {
// Names alone are enough here, because the messages appear in this header only as references or
// inside template arguments of declarations. A source file that fills or reads one must include
// its protobuf header.
class ApplyHelpResp;
class ApplyListResp;
class ApplyResp;
class AttrKVString;
class BuyInResp;
class ClearDonateCdResp;
class ConditionModifyResp;
class CreateUnionResp;
class CurRequirementResp;
class DeposeUnionBossResp;
class ExamineResp;
class HelpAllMemberResp;
class HelpMemberResp;
class HistoryNoticeResp;
class InvitationResp;
class InviteTransToBaseResp;
class LeaderPosResp;
class ModifyNormalGradeNameResp;
class ModifyPlayerNormalGradeResp;
class MyUnionResp;
class PermissionDistributeResp;
class PermissionModifyResp;
class PermissionPush;
class PlayerListForUnionResp;
class PushApplyNotice;
class PushInviteList;
class QuitUnionResp;
class ReceiveTransToBasePush;
class RemoveMemberHelpPush;
class RemoveSelfHelpPush;
class ReplyInvitationResp;
class SellOutResp;
class UnionAppointSpecialGradeResp;
class UnionAttrModifyResp;
class UnionChangeLeaderResp;
class UnionInfoChangePush;
class UnionInformationResp;
class UnionKickOutMemberResp;
class UnionListResp;
class UnionMembersResp;
class UnionNormalGradePush;
class UnionRevokeSpecialGradeResp;
class UnionShopItemListResp;
class UnionTechChangePush;
class UnionTechDonateResp;
class UnionTechLevelInfoResp;
class UnionTechLevelUpResp;
class UnionTechRecommendResp;
class UpdateMemberHelpPush;
class UpdateSelfHelpPush;
}  // namespace PB::Proto

// Keeps no alliance data of its own: that lives in UnionDataMgr, UnionMemberDataCenter,
// UnionHelper and UnionPermisssionDataCenter. Its two fields only carry a caller's wish from a
// request to its reply.
class UnionProxy : public BaseProxy<UnionProxy> {
 public:
  // Must have run before any reply or push can reach a handler, since the handlers are bound here.
  void OnRegister() override;

  // ---- prices ----
  int GetCurGold() const;
  // Read from the settings under "create_union"; it does not check whether the player holds that
  // much.
  int GetCurConsumeGold() const;  // of founding
  int GetChangeNameGold() const;
  // Returns the same amount as GetChangeNameGold.
  int GetChangeShortNameGold() const;

  // ---- founding, finding, joining, leaving ----
  void SendCreateUnionReq(bool isTest, int lang, const std::string& name, const std::string& shortName,
                          const std::string& desc);
  // With an empty name the search runs without a keyword and only asks for the page.
  void SendSerachUnionReq(const std::string& name, int page);
  void SendApplyReq(int guildId);
  bool MayEnter() const;  // he has no alliance, and neither founds one nor follows an invitation
  // Asks for the player's own alliance. The answer may hold none, and the notification then
  // carries a null pointer.
  void SendUnionReq();
  // Asks about an alliance by id; the answer also overwrites the member limit in
  // UnionMemberDataCenter.
  void SendUnionInformationReq(int union_id);
  void SendHistoryAnnounceReq();
  void SendQuitUnionReq();

  // ---- applications and invitations ----
  void SendApplyListReq(int page);
  // The same request accepts and rejects an applicant; isAgree tells which.
  void SendExamineReq(int playerId, bool isAgree);
  void SendPlayerListForUnionReq(const std::string& name, int page);
  void SendInvitationReq(int id);
  // id is the inviting alliance's, not a player's. After the reply the main window opens only if
  // the player has an alliance.
  void SendReplyInvitationReq(int id, bool isAgree);

  // ---- members, grades, titles, the leader ----
  void SendUnionMemberReq(int union_id, Delegate<void(const PB::Proto::UnionMembersResp&)> respAction =
                                            {});  // 0: the player's own. Without a callback the list opens
  void SendModifyPlayerNormalGradeReq(int playerId, int normalGrade);
  void SendUnionKickOutMemberReq(int id);
  void SendTransferLeaderReq(int playerId);
  void SendAppointSpecialGradeReq(int SpecialGradeId, int PlyerId);
  void SendRevocationSpecialGradeReq(int id);
  void SendDeposeUnionBossReq();
  void SendInviteTransToBaseReq(int pid);
  // The leader's position is announced in either case.
  void SendLeaderPosReq(int unionId, bool isMove);  // isMove: the map goes there, to move the city

  // ---- permissions, names and conditions ----
  void SendUnionPermisssionReq();
  // Takes no arguments because it sends what the matrix in UnionPermisssionDataCenter holds at the
  // moment of the call, with every normal grade included and not just the changed ones.
  void SendPermissionModifyReq();
  void SendCurRequirementReq();
  void SendConditionModifyReq(int level, int power, bool check);
  // Saves one attribute per call; the type that comes back in the reply decides which notification
  // is sent.
  void SendUnionAttrModifyReq(UnionAttrType::Type type, const std::string& value);
  // The titles are copied into the request before this returns.
  void SendModifyNormalGradeNameReq(const std::vector<PB::Proto::AttrKVString>& titles);

  // ---- the shop ----
  void SendUnionShopItemListReq();
  void SendSellOutReq(const PB::Proto::ItemsField& it);  // from the stock, for own points
  void SendSellOutReq(int itemId, int count);
  void SendBuyInReq(const PB::Proto::ItemsField& it);  // into the stock, for the alliance's
  void SendBuyInReq(int itemId, int count);

  // ---- research ----
  void SendUnionTechLevelInfoReq();
  void SendUnionTechDonateReq(int techId, int index);
  void SendUnionTechLevelUpReq(int techId);
  void SendUnionTechRecommendReq(int techId, bool isRecommend);
  void SendClearDonateCdReq();

  // ---- help ----
  void SendApplyHelpReq(int buildPos);
  void SendHelpMemberReq(int userId, int buildId);
  void SendHelpAllMemberReq();

 private:
  // ---- founding, finding, joining, leaving ----
  void HandleCreateUnionResp(const PB::Proto::CreateUnionResp& resp);
  void HandleSearchUnionResp(const PB::Proto::UnionListResp& resp);
  void HandleApplyResp(const PB::Proto::ApplyResp& resp);
  // Replaces the stored alliance even when the reply has no info, whereas HandUnionInfoChangePush
  // ignores such a message.
  void HandleUnionResp(const PB::Proto::MyUnionResp& resp);
  void HandUnionInfoChangePush(const PB::Proto::UnionInfoChangePush& push);
  void HandUnionInformationResp(const PB::Proto::UnionInformationResp& resp);
  void HandHistoryAnnounceResp(const PB::Proto::HistoryNoticeResp& resp);
  void HandQuitUnionResp(const PB::Proto::QuitUnionResp& resp);

  // ---- applications and invitations ----
  void HandApplyListResp(const PB::Proto::ApplyListResp& resp);
  void HandExamineResp(const PB::Proto::ExamineResp& resp);
  void HandlePushApplyNotice(const PB::Proto::PushApplyNotice& push);
  void HandlePlayerListForUnionResp(const PB::Proto::PlayerListForUnionResp& resp);
  void HandInvitationResp(const PB::Proto::InvitationResp& resp);
  void HandPushInviteList(const PB::Proto::PushInviteList& push);
  void HandReplyInvitationResp(const PB::Proto::ReplyInvitationResp& resp);

  // ---- members, grades, titles, the leader ----
  void HandUnionMemberResp(const PB::Proto::UnionMembersResp& resp);
  void HandModifyPlayerNormalGradeResp(const PB::Proto::ModifyPlayerNormalGradeResp& resp);
  // Takes the reply to the expulsion, not the request.
  void HandUnionKickOutMemberReq(const PB::Proto::UnionKickOutMemberResp& resp);
  void HandTransferLeaderResp(const PB::Proto::UnionChangeLeaderResp& resp);
  void HandAppointSpecialGradeResp(const PB::Proto::UnionAppointSpecialGradeResp& resp);
  void HandRevocationSpecialGradeResp(const PB::Proto::UnionRevokeSpecialGradeResp& resp);
  void HandDeposeUnionBossResp(const PB::Proto::DeposeUnionBossResp& resp);
  // Common end of the replies that change members or their rank: it marks the member data as
  // updated, then sends the given notification. It takes only notices without arguments.
  void MembersChanged(const Notice<>& news);
  void HandInviteTransToBaseResp(const PB::Proto::InviteTransToBaseResp& resp);
  void HandleReceiveTransToBasePush(
      const PB::Proto::ReceiveTransToBasePush& push);  // the invitation itself comes by mail
  void HandLeaderPosResp(const PB::Proto::LeaderPosResp& resp);

  // ---- permissions, names and conditions ----
  void HandUnionPermisssionResp(const PB::Proto::PermissionDistributeResp& resp);
  void HandPermissionModifyResp(const PB::Proto::PermissionModifyResp& resp);
  // Stores the player's own permissions, which the server may push at any time without a request.
  void HandUnionMyMessageChangePush(const PB::Proto::PermissionPush& push);
  void HandCurRequirementResp(const PB::Proto::CurRequirementResp& resp);
  void HandleConditionModifyResp(const PB::Proto::ConditionModifyResp& resp);
  void HandUnionAttrModifyResp(const PB::Proto::UnionAttrModifyResp& resp);
  void HandleModifyNormalGradeNameResp(const PB::Proto::ModifyNormalGradeNameResp& resp);
  // Stores the new grade names without notifying anyone.
  void HandUnionNormalGradePush(const PB::Proto::UnionNormalGradePush& push);

  // ---- the shop ----
  void HandUnionShopItemListResp(const PB::Proto::UnionShopItemListResp& resp);
  void HandSellOutResp(const PB::Proto::SellOutResp& resp);
  void HandBuyInResp(const PB::Proto::BuyInResp& resp);

  // ---- research ----
  void HandleUnionTechLevelInfoResp(const PB::Proto::UnionTechLevelInfoResp& resp);
  void HandleUnionTechDonateResp(const PB::Proto::UnionTechDonateResp& resp);
  void HandleUnionTechLevelUpResp(const PB::Proto::UnionTechLevelUpResp& resp);
  void HandleUnionTechRecommendResp(const PB::Proto::UnionTechRecommendResp& resp);
  void HandleClearDonateCdResp(const PB::Proto::ClearDonateCdResp& resp);
  void HandleUnionTechChangePush(const PB::Proto::UnionTechChangePush& push);

  // ---- help ----
  void HandleUpdateSelfHelpPush(const PB::Proto::UpdateSelfHelpPush& push);
  void HandleRemoveSelfHelpPush(const PB::Proto::RemoveSelfHelpPush& push);
  void HandleApplyHelpResp(const PB::Proto::ApplyHelpResp& resp);
  // This handler and the next one take pushes, so they can run without this client having asked
  // for anything.
  void HandUpdateMemberHelpPush(const PB::Proto::UpdateMemberHelpPush& push);
  void HandRemoveMemberHelpPush(const PB::Proto::RemoveMemberHelpPush& push);
  void HandHelpMemberResp(const PB::Proto::HelpMemberResp& resp);
  void HandHelpAllMemberResp(const PB::Proto::HelpAllMemberResp& resp);

  // Belongs to the latest SendUnionMemberReq and serves one reply. Empty means that the reply
  // clears the member data and opens the member window.
  Delegate<void(const PB::Proto::UnionMembersResp&)> _memberRespAction;
  // Remembers isMove until the answer, since LeaderPosResp is handled apart from the call that
  // asked. The first reply with a position reads it and sets it back to false.
  bool _isMoveLeaderPos = false;
};

}  // namespace KorvGame
