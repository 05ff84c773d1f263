/*
 * Sends the player's alliance requests and spreads the server's answers as notifications, toasts
 * and updates of the shared data managers. A Send method fills a protobuf message and passes it to
 * SendRequest; the answer arrives later in the handler that OnRegister tied to that pair of types.
 * Handlers write to the managers before they notify, so a listener that reads them finds the new
 * state. Replies about grades, titles, expulsion and leadership meet in MembersChanged. Two wishes
 * of a caller wait in fields for the answer: the callback for a member list and the flag for
 * moving the map.
 */
#include "model/alliance/UnionProxy.h"

#include "core/GlobalEventMgr.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionPermisssionDataCenter.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/UnionEconomy.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/DotMgr.h"
#include "ui/Helper.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(UnionProxy)

void UnionProxy::OnRegister() {
  // Each method here hands HOTFIX its own parameters, so the two lists must be changed together.
  HOTFIX(this);
  BaseProxy::OnRegister();
  // AddMapping takes a request type and its reply type; AddPushListen takes a single type, because
  // a push answers no request. A new request whose reply matters needs its line here as well as
  // its Send method and its handler.
  AddMapping<CreateUnionReq, CreateUnionResp>({this, &UnionProxy::HandleCreateUnionResp});
  AddMapping<UnionListReq, UnionListResp>({this, &UnionProxy::HandleSearchUnionResp});
  AddMapping<ApplyReq, ApplyResp>({this, &UnionProxy::HandleApplyResp});
  AddMapping<MyUnionReq, MyUnionResp>({this, &UnionProxy::HandleUnionResp});
  AddMapping<UnionMembersReq, UnionMembersResp>({this, &UnionProxy::HandUnionMemberResp});
  AddMapping<PermissionDistributeReq, PermissionDistributeResp>({this, &UnionProxy::HandUnionPermisssionResp});
  AddMapping<PermissionModifyReq, PermissionModifyResp>({this, &UnionProxy::HandPermissionModifyResp});
  AddMapping<UnionAttrModifyReq, UnionAttrModifyResp>({this, &UnionProxy::HandUnionAttrModifyResp});
  AddMapping<CurRequirementReq, CurRequirementResp>({this, &UnionProxy::HandCurRequirementResp});
  AddMapping<UnionRevokeSpecialGradeReq, UnionRevokeSpecialGradeResp>(
      {this, &UnionProxy::HandRevocationSpecialGradeResp});
  AddMapping<UnionAppointSpecialGradeReq, UnionAppointSpecialGradeResp>(
      {this, &UnionProxy::HandAppointSpecialGradeResp});
  AddMapping<ConditionModifyReq, ConditionModifyResp>({this, &UnionProxy::HandleConditionModifyResp});
  AddMapping<PlayerListForUnionReq, PlayerListForUnionResp>({this, &UnionProxy::HandlePlayerListForUnionResp});
  AddMapping<ModifyNormalGradeNameReq, ModifyNormalGradeNameResp>({this, &UnionProxy::HandleModifyNormalGradeNameResp});
  AddMapping<QuitUnionReq, QuitUnionResp>({this, &UnionProxy::HandQuitUnionResp});
  AddMapping<ModifyPlayerNormalGradeReq, ModifyPlayerNormalGradeResp>(
      {this, &UnionProxy::HandModifyPlayerNormalGradeResp});
  // Despite its name, this handler takes the reply, UnionKickOutMemberResp.
  AddMapping<UnionKickOutMemberReq, UnionKickOutMemberResp>({this, &UnionProxy::HandUnionKickOutMemberReq});
  AddMapping<UnionChangeLeaderReq, UnionChangeLeaderResp>({this, &UnionProxy::HandTransferLeaderResp});
  AddMapping<InvitationReq, InvitationResp>({this, &UnionProxy::HandInvitationResp});
  AddMapping<ReplyInvitationReq, ReplyInvitationResp>({this, &UnionProxy::HandReplyInvitationResp});
  AddMapping<ApplyListReq, ApplyListResp>({this, &UnionProxy::HandApplyListResp});
  AddMapping<ExamineReq, ExamineResp>({this, &UnionProxy::HandExamineResp});
  AddMapping<HistoryNoticeReq, HistoryNoticeResp>({this, &UnionProxy::HandHistoryAnnounceResp});
  AddMapping<UnionShopItemListReq, UnionShopItemListResp>({this, &UnionProxy::HandUnionShopItemListResp});
  AddMapping<SellOutReq, SellOutResp>({this, &UnionProxy::HandSellOutResp});
  AddMapping<BuyInReq, BuyInResp>({this, &UnionProxy::HandBuyInResp});
  AddMapping<UnionTechLevelInfoReq, UnionTechLevelInfoResp>({this, &UnionProxy::HandleUnionTechLevelInfoResp});
  AddMapping<UnionTechDonateReq, UnionTechDonateResp>({this, &UnionProxy::HandleUnionTechDonateResp});
  AddMapping<UnionTechLevelUpReq, UnionTechLevelUpResp>({this, &UnionProxy::HandleUnionTechLevelUpResp});
  AddMapping<UnionTechRecommendReq, UnionTechRecommendResp>({this, &UnionProxy::HandleUnionTechRecommendResp});
  AddMapping<ClearDonateCdReq, ClearDonateCdResp>({this, &UnionProxy::HandleClearDonateCdResp});
  AddMapping<UnionInformationReq, UnionInformationResp>({this, &UnionProxy::HandUnionInformationResp});
  AddMapping<InviteTransToBaseReq, InviteTransToBaseResp>({this, &UnionProxy::HandInviteTransToBaseResp});
  AddMapping<LeaderPosReq, LeaderPosResp>({this, &UnionProxy::HandLeaderPosResp});
  AddMapping<DeposeUnionBossReq, DeposeUnionBossResp>({this, &UnionProxy::HandDeposeUnionBossResp});
  AddPushListen<PushInviteList>({this, &UnionProxy::HandPushInviteList});
  AddPushListen<UnionInfoChangePush>({this, &UnionProxy::HandUnionInfoChangePush});
  AddPushListen<PermissionPush>({this, &UnionProxy::HandUnionMyMessageChangePush});
  AddPushListen<UnionNormalGradePush>({this, &UnionProxy::HandUnionNormalGradePush});
  AddPushListen<UnionTechChangePush>({this, &UnionProxy::HandleUnionTechChangePush});
  AddPushListen<ReceiveTransToBasePush>({this, &UnionProxy::HandleReceiveTransToBasePush});
  AddPushListen<PushApplyNotice>({this, &UnionProxy::HandlePushApplyNotice});
  AddMapping<HelpMemberReq, HelpMemberResp>({this, &UnionProxy::HandHelpMemberResp});
  AddMapping<HelpAllMemberReq, HelpAllMemberResp>({this, &UnionProxy::HandHelpAllMemberResp});
  AddMapping<ApplyHelpReq, ApplyHelpResp>({this, &UnionProxy::HandleApplyHelpResp});
  AddPushListen<UpdateMemberHelpPush>({this, &UnionProxy::HandUpdateMemberHelpPush});
  AddPushListen<RemoveMemberHelpPush>({this, &UnionProxy::HandRemoveMemberHelpPush});
  AddPushListen<UpdateSelfHelpPush>({this, &UnionProxy::HandleUpdateSelfHelpPush});
  AddPushListen<RemoveSelfHelpPush>({this, &UnionProxy::HandleRemoveSelfHelpPush});
}

// ---- prices ----

int UnionProxy::GetCurGold() const {
  HOTFIX(this);
  return GoldHeld();
}

int UnionProxy::GetCurConsumeGold() const {
  HOTFIX(this);
  return Helper::GetArgs("create_union");
}

int UnionProxy::GetChangeNameGold() const {
  HOTFIX(this);
  return Helper::GetArgs("modify_union_name");
}

int UnionProxy::GetChangeShortNameGold() const {
  HOTFIX(this);
  // Both names cost the same, so a change to "modify_union_name" moves this price too.
  return GetChangeNameGold();
}

// ---- founding, finding, joining, leaving ----

void UnionProxy::SendCreateUnionReq(bool isTest, int lang, const std::string& name, const std::string& shortName,
                                    const std::string& desc) {
  HOTFIX(this, isTest, lang, name, shortName, desc);
  // One message serves both the trial of the chosen names and the real founding; is_test tells
  // them apart, and HandleCreateUnionResp reads the same flag in the reply.
  CreateUnionReq req;
  req.set_is_test(isTest);
  req.set_lang(lang);
  req.set_name(name);
  req.set_short_name(shortName);
  req.set_desc(desc);
  SendRequest(req);
}

void UnionProxy::HandleCreateUnionResp(const CreateUnionResp& resp) {
  HOTFIX(this, resp);
  // Only a real founding that yielded an id opens the main window: is_test false with union_id 42
  // ends here. A trial, or a founding that came back with id 0, goes on to the test code below.
  if (!resp.is_test() && resp.union_id()) return SendNotification(UnionNotifyPublic::SHOW_UNION_MAIN_WND);
  // Qualified tells the listeners that the entries passed, while the three other codes each become
  // a toast naming what was refused. A code without a case passes silently.
  switch (resp.test_code()) {
    case UnionCreateErrorCode::Qualified:
      return SendNotification(UnionNotifyPublic::CREATE_UNION_RESP);
    case UnionCreateErrorCode::ShortNameRepeated:
      return ToastOfKey("GuildAbbreviationRepetition");
    case UnionCreateErrorCode::NameRepeated:
      return ToastOfKey("GuildNameRepetition");
    case UnionCreateErrorCode::DescRepeated:
      return ToastOfKey("DeclarationViolation");
  }
}

void UnionProxy::SendSerachUnionReq(const std::string& name, int page) {
  HOTFIX(this, name, page);
  UnionListReq req;
  // An empty name leaves the keyword unset rather than set to an empty text, so the request
  // carries just the page.
  if (!name.empty()) req.set_keyword(name);
  req.set_page(page);
  SendRequest(req);
}

void UnionProxy::HandleSearchUnionResp(const UnionListResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::Search, resp);
}

void UnionProxy::SendApplyReq(int guildId) {
  HOTFIX(this, guildId);
  ApplyReq req;
  req.set_union_id(guildId);
  SendRequest(req);
}

bool UnionProxy::MayEnter() const {
  HOTFIX(this);
  // All three conditions must hold. The two open requests count because either of them may be
  // about to give the player an alliance: with id 0 but a CreateUnionReq still open, the result is
  // false.
  return !UserDataMgr::Instance()->UnionID() && !Net::IsOpen<CreateUnionReq>() && !Net::IsOpen<ReplyInvitationReq>();
}

void UnionProxy::HandleApplyResp(const ApplyResp& resp) {
  HOTFIX(this, resp);
  // The listeners get the reply in any state, before the check. Only PASS means that the player is
  // in at once, and only then does the main window follow.
  SendNotification(UnionReply::Apply, resp);
  if (resp.apply_state() != ApplyResp::PASS) return;
  Debuger::Log("Joined the alliance {0}", resp.union_id());
  SendNotification(UnionNotifyPublic::SHOW_UNION_MAIN_WND);
}

void UnionProxy::SendUnionReq() {
  HOTFIX(this);
  SendRequest(MyUnionReq());
}

void UnionProxy::HandleUnionResp(const MyUnionResp& resp) {
  HOTFIX(this, resp);
  // A reply without info becomes a null pointer. The message is copied because the data manager
  // and the listeners get a shared pointer, while resp is only borrowed for this call.
  const UnionInfoPtr info = resp.has_info() ? std::make_shared<UnionInfo>(resp.info()) : nullptr;
  if (info) UnionMemberDataCenter::Instance()->SetUnionMaxNum1(info->max_num());
  // Null is passed on as well, both to the manager and in the notification, so a listener to
  // UNION_MAIN_INFO_RESP must check the pointer before using it.
  UnionDataMgr::Instance()->UpdateUnionInfo(info);
  SendNotification(UnionNotifyPublic::UNION_MAIN_INFO_RESP, info);
}

void UnionProxy::HandUnionInfoChangePush(const UnionInfoChangePush& push) {
  HOTFIX(this, push);
  // Here a missing info means no change, and the stored one stays. In HandleUnionResp the same
  // absence replaces it with null.
  if (!push.has_info()) return;
  UnionDataMgr::Instance()->UpdateUnionInfo(std::make_shared<UnionInfo>(push.info()));
  SendNotification(UnionNotifyPublic::NET_INFO_CHANGE_PUSH);
}

void UnionProxy::SendUnionInformationReq(int union_id) {
  HOTFIX(this, union_id);
  UnionInformationReq req;
  req.set_union_id(union_id);
  SendRequest(req);
}

void UnionProxy::HandUnionInformationResp(const UnionInformationResp& resp) {
  HOTFIX(this, resp);
  // Unlike the player's own alliance, one that was asked for by id must come with its information;
  // otherwise the case is logged and no listener hears of it.
  if (!resp.has_information()) return Debuger::LogError("UnionInformation is null");
  // This is the same limit that HandleUnionResp sets, so it belongs to whichever alliance was
  // answered last, not necessarily to the player's own.
  UnionMemberDataCenter::Instance()->SetUnionMaxNum1(resp.information().max_num());
  SendNotification(UnionNotifyPublic::UNION_INFORMATION_RESP, resp.information());
}

void UnionProxy::SendHistoryAnnounceReq() {
  HOTFIX(this);
  HistoryNoticeReq req;
  // Only page 0 is asked for here; the method offers no way to ask for further pages.
  req.set_page(0);
  SendRequest(req);
}

void UnionProxy::HandHistoryAnnounceResp(const HistoryNoticeResp& resp) {
  HOTFIX(this, resp);
  // Each pack is copied into its own shared object, so listeners may keep it after the reply is
  // gone. The order of the reply is kept, and a reply without packs sends an empty list.
  UnionNoticeList packs;
  for (auto& pack : resp.packs()) packs.push_back(std::make_shared<UnionNoticePack>(pack));
  SendNotification(UnionNotifyPublic::UNION_ANNOUNCEMENT_RESP, packs);
}

void UnionProxy::SendQuitUnionReq() {
  HOTFIX(this);
  SendRequest(QuitUnionReq());
}

void UnionProxy::HandQuitUnionResp(const QuitUnionResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::Quit);
}

// ---- applications and invitations ----

void UnionProxy::SendApplyListReq(int page) {
  HOTFIX(this, page);
  ApplyListReq req;
  req.set_page(page);
  SendRequest(req);
}

void UnionProxy::HandApplyListResp(const ApplyListResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::ApplyList, resp);
}

void UnionProxy::SendExamineReq(int playerId, bool isAgree) {
  HOTFIX(this, playerId, isAgree);
  ExamineReq req;
  req.set_player_id(playerId);
  req.set_agree(isAgree);
  SendRequest(req);
}

void UnionProxy::HandExamineResp(const ExamineResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::Examine, resp);
}

void UnionProxy::HandlePushApplyNotice(const PushApplyNotice& push) {
  HOTFIX(this, push);
  auto* counts = UnionHelper::Instance();
  // The new number is stored before anything else, since both broadcasts and the listeners to the
  // notification come after it. The manager button gets its figure from MgrBtnNum, the examine
  // button gets this number alone.
  counts->toExaminNum = push.num();
  GlobalEventMgr::Instance()->Broadcast(DotMgr::DotSystemRefreshNotice, "AllyMain_MgrBtn", counts->MgrBtnNum());
  GlobalEventMgr::Instance()->Broadcast(DotMgr::DotSystemRefreshNotice, "AllyMgr_ExaminBtn", counts->toExaminNum);
  SendNotification(NotifyPublic::REFRESH_UNION_NOTICE);
}

void UnionProxy::SendPlayerListForUnionReq(const std::string& name, int page) {
  HOTFIX(this, name, page);
  PlayerListForUnionReq req;
  req.set_page(page);
  // As in the alliance search, an empty name sends no keyword.
  if (!name.empty()) req.set_keyword(name);
  SendRequest(req);
}

void UnionProxy::HandlePlayerListForUnionResp(const PlayerListForUnionResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::PlayerList, resp);
}

void UnionProxy::SendInvitationReq(int id) {
  HOTFIX(this, id);
  InvitationReq req;
  req.set_pid(id);
  SendRequest(req);
}

void UnionProxy::HandInvitationResp(const InvitationResp& resp) {
  HOTFIX(this, resp);
}

void UnionProxy::HandPushInviteList(const PushInviteList& push) {
  HOTFIX(this, push);
  // The push carries the list itself, so the count is replaced and not added to: three alliances
  // give 3, and an empty list brings it back to 0.
  UnionHelper::Instance()->beInvitedNum = push.unions_size();
  SendNotification(UnionNotifyPublic::NET_INVITELIST_PUSH, push);
}

void UnionProxy::SendReplyInvitationReq(int id, bool isAgree) {
  HOTFIX(this, id, isAgree);
  ReplyInvitationReq req;
  req.set_union_id(id);
  req.set_is_agree(isAgree);
  SendRequest(req);
}

void UnionProxy::HandReplyInvitationResp(const ReplyInvitationResp& resp) {
  HOTFIX(this, resp);
  // The player's alliance id decides, not the reply. A player without an alliance who refuses
  // still has id 0 and sees nothing, while one who has an id by now is taken to the main window.
  if (!UserDataMgr::Instance()->UnionID()) return;
  SendNotification(UnionNotifyPublic::SHOW_UNION_MAIN_WND);
  SendNotification(UnionReply::JoinedByInvitation);
}

// ---- members, grades, titles, the leader ----

void UnionProxy::SendUnionMemberReq(int union_id, Delegate<void(const UnionMembersResp&)> respAction) {
  HOTFIX(this, union_id, respAction);
  UnionMemberDataCenter::Instance()->union_id = union_id;
  // The callback is stored before the request goes out, so it is in place whenever the answer
  // comes. Passing none also matters: it overwrites an older callback, and the reply then opens
  // the member window.
  _memberRespAction = std::move(respAction);
  UnionMembersReq req;
  req.set_union_id(union_id);
  SendRequest(req);
}

void UnionProxy::HandUnionMemberResp(const UnionMembersResp& resp) {
  HOTFIX(this, resp);
  // std::exchange empties the field before the callback runs. So the callback serves one reply
  // only, and if it sends another member request itself, the callback stored by that request is
  // not wiped. On this path the member data is not cleared and no window opens.
  if (const auto action = std::exchange(_memberRespAction, {})) return action(resp);
  auto* members = UnionMemberDataCenter::Instance();
  // The id is written again at the reply, because another SendUnionMemberReq may have overwritten
  // it since the request was sent.
  members->union_id = Net::Answered(&UnionMembersReq::union_id, members->union_id);
  // The old members go before the window is told, so that one alliance's list is not mixed with
  // another's.
  members->ClearData();
  SendNotification(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, resp);
}

void UnionProxy::SendModifyPlayerNormalGradeReq(int playerId, int normalGrade) {
  HOTFIX(this, playerId, normalGrade);
  ModifyPlayerNormalGradeReq req;
  req.set_player_id(playerId);
  req.set_normal_grade(normalGrade);
  SendRequest(req);
}

void UnionProxy::HandModifyPlayerNormalGradeResp(const ModifyPlayerNormalGradeResp& resp) {
  HOTFIX(this, resp);
  // The reply's content is not used. MembersChanged marks the member data as out of date, and the
  // notification given here tells the listeners which action succeeded.
  MembersChanged(UnionNotifyPublic::MODIDY_PLAYER_NORMAL_GRADE_RESP);
}

void UnionProxy::SendUnionKickOutMemberReq(int id) {
  HOTFIX(this, id);
  UnionKickOutMemberReq req;
  req.set_id(id);
  SendRequest(req);
}

void UnionProxy::HandUnionKickOutMemberReq(const UnionKickOutMemberResp& resp) {
  HOTFIX(this, resp);
  MembersChanged(UnionNotifyPublic::UNION_KICK_OUT_MEMBER_RESP);
}

void UnionProxy::SendTransferLeaderReq(int playerId) {
  HOTFIX(this, playerId);
  UnionChangeLeaderReq req;
  req.set_id(playerId);
  SendRequest(req);
}

void UnionProxy::HandTransferLeaderResp(const UnionChangeLeaderResp& resp) {
  HOTFIX(this, resp);
  MembersChanged(UnionNotifyPublic::UPDATE_INITIATIVE_TRANSFER_LEADER);
}

void UnionProxy::SendAppointSpecialGradeReq(int SpecialGradeId, int PlyerId) {
  HOTFIX(this, SpecialGradeId, PlyerId);
  UnionAppointSpecialGradeReq req;
  req.set_special_grade(SpecialGradeId);
  req.set_id(PlyerId);
  SendRequest(req);
}

void UnionProxy::HandAppointSpecialGradeResp(const UnionAppointSpecialGradeResp& resp) {
  HOTFIX(this, resp);
  MembersChanged(UnionNotifyPublic::UNION_APPOIN_GRADE_RESP);
}

void UnionProxy::SendRevocationSpecialGradeReq(int id) {
  HOTFIX(this, id);
  UnionRevokeSpecialGradeReq req;
  req.set_id(id);
  SendRequest(req);
}

void UnionProxy::HandRevocationSpecialGradeResp(const UnionRevokeSpecialGradeResp& resp) {
  HOTFIX(this, resp);
  MembersChanged(UnionNotifyPublic::UNION_REVOCATION_GRADE_RESP);
}

void UnionProxy::SendDeposeUnionBossReq() {
  HOTFIX(this);
  SendRequest(DeposeUnionBossReq());
}

void UnionProxy::HandDeposeUnionBossResp(const DeposeUnionBossResp& resp) {
  HOTFIX(this, resp);
  MembersChanged(UnionNotifyPublic::DEPOSE_UNION_BOSS_RESP);
}

void UnionProxy::MembersChanged(const Notice<>& news) {
  HOTFIX(this, news);
  // The mark is set before the notification, so a listener that checks it while handling the news
  // already finds it true. A new request that changes members should end here too, or the mark
  // stays unset.
  UnionMemberDataCenter::Instance()->SetIs_member_update(true);
  SendNotification(news);
}

void UnionProxy::SendInviteTransToBaseReq(int pid) {
  HOTFIX(this, pid);
  InviteTransToBaseReq req;
  req.set_target_id(pid);
  SendRequest(req);
}

void UnionProxy::HandInviteTransToBaseResp(const InviteTransToBaseResp& resp) {
  HOTFIX(this, resp);
  // The toast follows the arrival of the reply; no field of it is read.
  ToastOfKey("MailSys01");
}

void UnionProxy::HandleReceiveTransToBasePush(const ReceiveTransToBasePush& push) {
  HOTFIX(this, push);
}

void UnionProxy::SendLeaderPosReq(int unionId, bool isMove) {
  HOTFIX(this, unionId, isMove);
  LeaderPosReq req;
  req.set_union_id(unionId);
  SendRequest(req);
  _isMoveLeaderPos = isMove;
}

void UnionProxy::HandLeaderPosResp(const LeaderPosResp& resp) {
  HOTFIX(this, resp);
  // Without a position there is nothing to show, and neither notification is sent.
  if (!resp.has_pos()) return;
  SendNotification(UnionNotifyPublic::LeaderPosResp, resp.pos());
  // The position has gone out to the listeners either way; the jump on the map is made only if the
  // sender asked for it. The exchange resets the flag, so one request moves the map once.
  if (!std::exchange(_isMoveLeaderPos, false)) return;
  // One step down in x and one up in y: a leader at (100, 200) gives the place (99, 201).
  const auto place = PlaceOnMap(resp.pos().x() - 1, resp.pos().y() + 1);  // beside the leader's city
  // The mark must be on the place before it is sent, since it tells the receiver that this jump
  // belongs to moving the city.
  place->IsInvitedMoveCity = true;
  SendNotification(MapNotifyPublic::TransmitCoordinate, place);
}

// ---- permissions, names and conditions ----

void UnionProxy::SendUnionPermisssionReq() {
  HOTFIX(this);
  SendRequest(PermissionDistributeReq());
}

void UnionProxy::HandUnionPermisssionResp(const PermissionDistributeResp& resp) {
  HOTFIX(this, resp);
  // The reply goes to the listeners as it is. UnionPermisssionDataCenter is not filled here; its
  // InitiDic takes this same message.
  SendNotification(UnionNotifyPublic::UNION_PERMISSION_RESP, resp);
}

void UnionProxy::SendPermissionModifyReq() {
  HOTFIX(this);
  // GetDIC builds the request from the matrix at this moment, so the edits must be in the matrix
  // before this call.
  SendRequest(UnionPermisssionDataCenter::Instance()->GetDIC());
}

void UnionProxy::HandPermissionModifyResp(const PermissionModifyResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionNotifyPublic::REPAIR_PERMISSION_RESP);
}

void UnionProxy::HandUnionMyMessageChangePush(const PermissionPush& push) {
  HOTFIX(this, push);
  // The notification carries no data, so the copy must be stored first for listeners to read it
  // from the member data.
  UnionMemberDataCenter::Instance()->SetMyMemberMsg(std::make_shared<PermissionPush>(push));
  SendNotification(UnionNotifyPublic::UPDATE_UNION_PERMISSION_PUSH);
}

void UnionProxy::SendCurRequirementReq() {
  HOTFIX(this);
  SendRequest(CurRequirementReq());
}

void UnionProxy::HandCurRequirementResp(const CurRequirementResp& resp) {
  HOTFIX(this, resp);
  // The reply is unpacked into three values. Listeners receive them by position, so their order
  // must match the one here: city level, power, check.
  SendNotification(UnionReply::Requirement, resp.city_level(), resp.power(), resp.check_apply());
}

void UnionProxy::SendConditionModifyReq(int level, int power, bool check) {
  HOTFIX(this, level, power, check);
  // These are the same three settings that HandCurRequirementResp delivers, and they are saved
  // together; a caller who changes one must pass the other two as they stand.
  ConditionModifyReq req;
  req.set_city_level(level);
  req.set_power(power);
  req.set_check_apply(check);
  SendRequest(req);
}

void UnionProxy::HandleConditionModifyResp(const ConditionModifyResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::ConditionSaved);
}

void UnionProxy::SendUnionAttrModifyReq(UnionAttrType::Type type, const std::string& value) {
  HOTFIX(this, type, value);
  UnionAttrModifyReq req;
  // A request holds a single pair, so each changed attribute needs a request of its own. The value
  // travels as text whatever the type.
  req.mutable_pair()->set_type(type);
  req.mutable_pair()->set_value(value);
  SendRequest(req);
}

void UnionProxy::HandUnionAttrModifyResp(const UnionAttrModifyResp& resp) {
  HOTFIX(this, resp);
  // The type in the reply tells which save it answers, and each one has its own notification, sent
  // without the new value. A type without a case is passed over in silence, so a new attribute
  // needs a case here.
  switch (resp.pair().type()) {
    case UnionAttrType::BUGLE:
      return SendNotification(UnionReply::DeclarationSaved);
    case UnionAttrType::ANNOUNCEMENT:
      return SendNotification(UnionReply::AnnouncementSaved);
    case UnionAttrType::FLAG:
      return SendNotification(UnionReply::FlagSaved);
    case UnionAttrType::NAME:
      return SendNotification(UnionReply::NameSaved);
    case UnionAttrType::SHORTNAME:
      return SendNotification(UnionReply::ShortNameSaved);
    case UnionAttrType::LANG:
      return SendNotification(UnionReply::LanguageSaved);
  }
}

void UnionProxy::SendModifyNormalGradeNameReq(const std::vector<AttrKVString>& titles) {
  HOTFIX(this, titles);
  ModifyNormalGradeNameReq req;
  // Assign copies the titles into the request, so the caller's vector need not outlive the call.
  req.mutable_kvstring_lst()->Assign(titles.begin(), titles.end());
  SendRequest(req);
}

void UnionProxy::HandleModifyNormalGradeNameResp(const ModifyNormalGradeNameResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionReply::GradeNamesSaved);
}

void UnionProxy::HandUnionNormalGradePush(const UnionNormalGradePush& push) {
  HOTFIX(this, push);
  // Each text goes through UnionnNormalGradeCallChange together with its grade's id before it is
  // stored. Grades that the push leaves out are not touched here, and no notification follows.
  for (auto& title : push.kvstring_lst())
    UnionDataMgr::Instance()->AddUnionNormalGradeCall(
        title.id(), UnionDataMgr::UnionnNormalGradeCallChange(title.id(), title.str()));
}

}  // namespace KorvGame
