/*
 * Asks for the lord's attributes and turns the server's pushes about him into notifications.
 * Queried attributes and pushed ones land in different stores but are announced alike. The short
 * profile takes the longest path: the old level and union are compared with the new ones to find
 * what has changed, and an open quick-buy window for experience is refreshed at the end.
 */
#include "model/player/HeroProxy.h"

#include "core/NotifyPublic.h"
#include "model/alliance/UnionHelper.h"
#include "model/player/LordDataCenter.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "protocol/Lord.pb.h"
#include "protocol/Rank.pb.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(HeroProxy)

void HeroProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<AttributeReq, AttributeResp>({this, &HeroProxy::HandleAttributeResp});
  AddPushListen<PushAttributes>({this, &HeroProxy::HandlePushAttributes});
  AddPushListen<PushShortInfo>({this, &HeroProxy::HandlePushShortInfo});
}

void HeroProxy::SendQueryHeroAttrReq(const std::vector<int>& indexLst) {
  HOTFIX(this, indexLst);
  AttributeReq req;
  // Assign replaces the whole field with the given ids, in their order.
  req.mutable_attribute_ids()->Assign(indexLst.begin(), indexLst.end());
  SendRequest(req);
}

void HeroProxy::SendRankChartLordReq(int type) {
  HOTFIX(this, type);
  RankChartLordReq req;
  req.set_type(type);
  SendRequest(req);
}

void HeroProxy::SendRankChartUnionReq(int type) {
  HOTFIX(this, type);
  RankChartUnionReq req;
  req.set_type(type);
  SendRequest(req);
}

void HeroProxy::HandleRankChartLordResp(const RankChartLordResp& resp) {
  HOTFIX(this, resp);
}

void HeroProxy::HandleRankChartUnionResp(const RankChartUnionResp& resp) {
  HOTFIX(this, resp);
}

void HeroProxy::HandleAttributeResp(const AttributeResp& resp) {
  HOTFIX(this, resp);
  // An empty reply is logged, leaves the stored attributes alone and sends no notification.
  if (resp.attrs().empty()) return Debuger::LogError("HeroProxy HandleQueryHeroAttrResp() resp count is 0!");
  LordDataCenter::Instance()->UpdateHeroAttrDic(resp.attrs());
  SendNotification(NotifyPublic::QUERY_HERO_ATTR);
}

void HeroProxy::HandlePushAttributes(const PushAttributes& push) {
  HOTFIX(this, push);
  // Pushed values go to ServerDataMgr, not to LordDataCenter, which takes the answers to queries.
  ServerDataMgr::Instance()->UpdateHeroAttrDic(push.attrs());
  SendNotification(NotifyPublic::QUERY_HERO_ATTR);
}

void HeroProxy::HandlePushShortInfo(const PushShortInfo& push) {
  HOTFIX(this, push);
  const ShortPlayer& info = push.info();
  auto* user = UserDataMgr::Instance();
  if (user->IsSelf(info.id())) SendNotification(NotifyPublic::UPDATE_LORD_EXP, info.exp(), info.max_exp());
  // Both are read before UpdateUserInfo overwrites them; afterwards there would be nothing to
  // compare with.
  const int level = user->Level(), union_ = user->UnionID();
  user->UpdateUserInfo(info);
  // True from the second profile on. The first one fills the store but must not look like a level
  // gained or a union joined.
  const bool isNews = !std::exchange(bFirst, false);
  if (isNews) {
    if (level < info.level()) {
      // The popup gets the first level gained: going from 9 to 11 it carries 10, and LORD_LEVEL_UP
      // is sent once.
      SendNotification(NotifyPublic::PLAYER_YOGRADE_MSG_POPUP, level + 1);
      SendNotification(NotifyPublic::LORD_LEVEL_UP);
    }
    // From union 0 to 5 both the joining and the refresh are sent, from 5 to 0 just the leaving,
    // and from 5 to 7 just the refresh. With no union before or after, the refresh still goes out
    // and the count of invitations is kept.
    if (!union_ && info.union_id()) SendNotification(NotifyPublic::JION_UNION);
    if (union_ && !info.union_id()) {
      SendNotification(NotifyPublic::LEAVE_UNION);
    } else {
      if (info.union_id()) UnionHelper::Instance()->beInvitedNum = 0;  // else he still holds them
      SendNotification(NotifyPublic::REFRESH_UNION_NOTICE);
    }
  }
  SendNotification(NotifyPublic::UPDATE_LORD_ICON_DATA);

  const auto shown = QuickBuyUseDataMgr::Instance()->msg;
  // The window is updated only if its present message is about the lord's experience, and the
  // first profile is passed over here too.
  if (!isNews || !shown || shown->subType != ItemSubType::LordExp) return;
  // A fresh message is built with the pushed level and experience, and the shown one is not
  // altered.
  const auto msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::LordExp, true);
  msg->lvlUpVO->Init(info.level(), info.exp(), info.max_exp());
  SendNotification(QuickBuyUseNotifyPub::UPDATE_QUICKBUYUSE_WINDOW, msg);
}

}  // namespace KorvGame
