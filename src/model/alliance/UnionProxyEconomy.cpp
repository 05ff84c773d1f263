// What the alliance's service does for the shop, for research and for help.

#include "core/NotifyPublic.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionHelpDataMgr.h"
#include "model/alliance/UnionProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/UnionEconomy.pb.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

using namespace PB::Proto;

namespace {

// Builds the message for the overloads that take two ints, so that each request is filled in one
// place, the overload that takes ItemsField.
ItemsField GoodsOf(int itemId, int count) {
  ItemsField goods;
  goods.set_item_id(itemId);
  goods.set_count(count);
  return goods;
}

}  // namespace

// ---- the shop ----

void UnionProxy::SendUnionShopItemListReq() {
  HOTFIX(this);
  SendRequest(UnionShopItemListReq());
}

// Both scores are stored before Stock goes out, so a listener that reads BasicData finds the
// balances that belong to this list. The goods are copied into the notification and not kept here.
void UnionProxy::HandUnionShopItemListResp(const UnionShopItemListResp& resp) {
  HOTFIX(this, resp);
  auto* alliance = UnionDataMgr::Instance();
  alliance->BasicData.SetPlayerScore(resp.self_score());
  alliance->BasicData.SetUnionScore(resp.union_score());
  SendNotification(UnionReply::Stock, UnionStock(resp.iteminfo().begin(), resp.iteminfo().end()));
}

void UnionProxy::SendSellOutReq(const ItemsField& it) {
  HOTFIX(this, it);
  SellOutReq req;
  *req.mutable_iteminfo() = it;
  SendRequest(req);
}

void UnionProxy::SendSellOutReq(int itemId, int count) {
  HOTFIX(this, itemId, count);
  SendSellOutReq(GoodsOf(itemId, count));
}

void UnionProxy::HandSellOutResp(const SellOutResp& resp) {
  HOTFIX(this, resp);
  auto* alliance = UnionDataMgr::Instance();
  alliance->BasicData.SetPlayerScore(resp.self_score());
  alliance->BasicData.SetUnionScore(resp.union_score());
  SendNotification(UnionReply::SoldOut, UnionStock(resp.iteminfo().begin(), resp.iteminfo().end()));
  ToastOfKey("Buy_Success");
}

void UnionProxy::SendBuyInReq(const ItemsField& it) {
  HOTFIX(this, it);
  BuyInReq req;
  *req.mutable_iteminfo() = it;
  SendRequest(req);
}

void UnionProxy::SendBuyInReq(int itemId, int count) {
  HOTFIX(this, itemId, count);
  SendBuyInReq(GoodsOf(itemId, count));
}

// Stores the union score alone; the player's own score stays as it was, unlike after SellOutResp.
// Restocked carries no goods, so a listener learns of the reply but gets no new list with it.
void UnionProxy::HandBuyInResp(const BuyInResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("Buy_Success");
  UnionDataMgr::Instance()->BasicData.SetUnionScore(resp.union_score());
  SendNotification(UnionReply::Restocked);
}

// ---- research ----

void UnionProxy::SendUnionTechLevelInfoReq() {
  HOTFIX(this);
  SendRequest(UnionTechLevelInfoReq());
}

// One TechTreeChanged closes the whole update, after the score, the technologies and the donation
// times are in place. UpdateAllTechData returns early at an unknown id, but the times are still
// stored and the notification still sent.
void UnionProxy::HandleUnionTechLevelInfoResp(const UnionTechLevelInfoResp& resp) {
  HOTFIX(this, resp);
  auto* alliance = UnionDataMgr::Instance();
  alliance->BasicData.SetPlayerScore(resp.self_score());
  alliance->TechDataMgr.SetRecommendTechId(resp.recommend_id());
  alliance->TechDataMgr.UpdateAllTechData(resp.infos());
  alliance->TechDataMgr.UpdateDonateTime(resp.donate_begin_time(), resp.donate_end_time(), resp.can_donate());
  SendNotification(UnionReply::TechTreeChanged);
}

// Sends what it is given without asking CanDonate, so a caller who wants to respect the wait
// checks that first.
void UnionProxy::SendUnionTechDonateReq(int techId, int index) {
  HOTFIX(this, techId, index);
  UnionTechDonateReq req;
  req.set_tech_id(techId);
  req.set_donate_index(index);
  SendRequest(req);
}

void UnionProxy::HandleUnionTechDonateResp(const UnionTechDonateResp& resp) {
  HOTFIX(this, resp);
  auto* alliance = UnionDataMgr::Instance();
  alliance->BasicData.SetPlayerScore(resp.self_score());
  alliance->TechDataMgr.UpdateDonateTime(resp.donate_begin_time(), resp.donate_end_time(), resp.can_donate());
  // The info is optional. Without it UpdateOneTechData gets a null, logs an error and leaves the
  // technology as it was, while the score and times above are already stored and both
  // notifications below still go out.
  alliance->TechDataMgr.UpdateOneTechData(resp.has_info() ? &resp.info() : nullptr);
  SendNotification(UnionReply::TechTreeChanged);
  SendNotification(UnionReply::DonationChanged);
}

// Makes no checks of its own. UnionTechMgr::SendUpgrade tests the state, the permission and
// whether another upgrade runs before it calls this.
void UnionProxy::SendUnionTechLevelUpReq(int techId) {
  HOTFIX(this, techId);
  UnionTechLevelUpReq req;
  req.set_tech_id(techId);
  SendRequest(req);
}

void UnionProxy::HandleUnionTechLevelUpResp(const UnionTechLevelUpResp& resp) {
  HOTFIX(this, resp);
  UnionDataMgr::Instance()->TechDataMgr.UpdateOneTechData(resp.has_info() ? &resp.info() : nullptr);
  SendNotification(UnionReply::TechTreeChanged);
}

void UnionProxy::SendUnionTechRecommendReq(int techId, bool isRecommend) {
  HOTFIX(this, techId, isRecommend);
  UnionTechRecommendReq req;
  req.set_tech_id(techId);
  req.set_is_recommend(isRecommend);
  SendRequest(req);
}

void UnionProxy::HandleUnionTechRecommendResp(const UnionTechRecommendResp& resp) {
  HOTFIX(this, resp);
  UnionDataMgr::Instance()->TechDataMgr.SetRecommendTechId(resp.recommend_id());
  SendNotification(UnionReply::TechTreeChanged);
  SendNotification(UnionReply::DonationChanged);
}

void UnionProxy::SendClearDonateCdReq() {
  HOTFIX(this);
  SendRequest(ClearDonateCdReq());
}

void UnionProxy::HandleClearDonateCdResp(const ClearDonateCdResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::GOLD_COIN_ACCE_RESP);
  // The new times are stored between the two notifications. DonationChanged is the one sent after
  // them, so whatever shows CanDonate should listen to that one.
  UnionDataMgr::Instance()->TechDataMgr.UpdateDonateTime(resp.donate_begin_time(), resp.donate_end_time(),
                                                         resp.can_donate());
  SendNotification(UnionReply::DonationChanged);
}

void UnionProxy::HandleUnionTechChangePush(const UnionTechChangePush& push) {
  HOTFIX(this, push);
  UnionDataMgr::Instance()->TechDataMgr.UpdateAllTechData(push.infos());
  SendNotification(UnionReply::TechTreeChanged);
}

// ---- help ----

void UnionProxy::HandleUpdateSelfHelpPush(const UpdateSelfHelpPush& push) {
  HOTFIX(this, push);
  UnionHelpDataMgr::Instance()->UpdateHelpQualifyData(push.build_id());
  SendNotification(UnionNotifyPublic::UPDATE_SELF_BUILD_APPLY_HELP, push.build_id());
}

void UnionProxy::HandleRemoveSelfHelpPush(const RemoveSelfHelpPush& push) {
  HOTFIX(this, push);
  UnionHelpDataMgr::Instance()->RemoveHelpQualifyData(push.build_id());
  SendNotification(UnionNotifyPublic::REMOVE_SELF_BUILD_APPLY_HELP, push.build_id());
}

void UnionProxy::SendApplyHelpReq(int buildPos) {
  HOTFIX(this, buildPos);
  ApplyHelpReq req;
  req.set_build_id(buildPos);
  SendRequest(req);
}

// Changes no help data. The player's own data change in the two self-help pushes above, and in the
// member pushes below when they carry his id.
void UnionProxy::HandleApplyHelpResp(const ApplyHelpResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("AlreadyApplyForHelp");
}

void UnionProxy::HandUpdateMemberHelpPush(const UpdateMemberHelpPush& push) {
  HOTFIX(this, push);
  if (push.member_help_lst().empty()) return;
  auto* help = UnionHelpDataMgr::Instance();
  for (auto& pack : push.member_help_lst()) {
    // The player's own requests are kept apart because SendHelpAllMemberReq sends every entry of
    // helpInfoDic; among those he would ask to help himself. The member data below take both
    // kinds.
    if (UserDataMgr::Instance()->IsSelf(pack.user_id()))
      help->UpdateMyHelpInfoDic(pack);
    else
      help->UpdateHelpInfoDic(pack);
    help->UpdateHelpMemberData(pack.user_id(), pack.build_id());
  }
  // Sent once for the whole push: five entries cause two notifications, not ten.
  SendNotification(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP);
  SendNotification(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM);
}

void UnionProxy::HandRemoveMemberHelpPush(const RemoveMemberHelpPush& push) {
  HOTFIX(this, push);
  auto* help = UnionHelpDataMgr::Instance();
  // Has to split by owner just as HandUpdateMemberHelpPush does, or the entry would be looked for
  // in the wrong place and stay. His own requests are removed by building alone, those of others
  // by user and building.
  if (UserDataMgr::Instance()->IsSelf(push.user_id()))
    help->RemoveMyHelpInfoDic(push.build_id());
  else
    help->RemoveHelpInfoDic(push.user_id(), push.build_id());
  help->RemoveHelpMemberData(push.user_id(), push.build_id());
  SendNotification(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP);
  SendNotification(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM);
}

void UnionProxy::SendHelpMemberReq(int userId, int buildId) {
  HOTFIX(this, userId, buildId);
  HelpMemberReq req;
  req.set_user_id(userId);
  req.set_build_id(buildId);
  SendRequest(req);
}

void UnionProxy::HandHelpMemberResp(const HelpMemberResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("HelpAllySuccess");
  auto* help = UnionHelpDataMgr::Instance();
  // Neither id is read from resp. Net::Answered gets the request's field together with the id held
  // in UnionHelpDataMgr, and both ids are fetched before the removals that need them.
  const int userId = Net::Answered(&HelpMemberReq::user_id, help->userId);
  const int buildId = Net::Answered(&HelpMemberReq::build_id, help->buildId);
  help->RemoveHelpInfoDic(userId, buildId);
  help->RemoveHelpMemberData(userId, buildId);
  SendNotification(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM);
  SendNotification(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP);
}

// Copies user and building of each entry: user 7 with building 30 becomes id 7, value 30. With an
// empty dictionary the request still goes out, with an empty list.
void UnionProxy::SendHelpAllMemberReq() {
  HOTFIX(this);
  HelpAllMemberReq req;
  for (auto& [key, pack] : UnionHelpDataMgr::Instance()->helpInfoDic) {
    auto* request = req.add_help_lst();
    request->set_id(pack->user_id());
    request->set_value(pack->build_id());
  }
  SendRequest(req);
}

void UnionProxy::HandHelpAllMemberResp(const HelpAllMemberResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("HelpAllySuccess");
  // The reply's content isn't read; its arrival alone clears the entries, in one call rather than
  // by id as in HandHelpMemberResp.
  UnionHelpDataMgr::Instance()->ClearHelpInfoDic();
  SendNotification(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM);
  SendNotification(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP);
}

}  // namespace KorvGame
