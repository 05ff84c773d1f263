/*
 * Sends the lion's requests and takes in the answers. OnRegister ties each message type to a
 * handler; a handler first stores what its message brings in LionDataCenter, where there is
 * something to store, and then tells the windows, which read the store. The Send methods change
 * nothing locally: a new name, level or character shows only when the server has answered.
 * Requests made by AboutTheLion take their id from CurLionId, which the list reply sets, so that
 * reply has to come first.
 */
#include "model/player/LionProxy.h"

#include "login/FromAbove.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "protocol/Lion.pb.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"

namespace KorvGame {

KORV_PROXY(LionProxy)
KORV_FILLS(LionProxy, SendLionListReq)

namespace {

// Works for any request that has set_lion_id; the other fields are left to the caller.
template <class Request>
Request AboutTheLion() {
  Request req;
  req.set_lion_id(LionDataCenter::Instance()->CurLionId);
  return req;
}

}  // namespace

void LionProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  BaseProxy::OnRegister();
  // A new request needs its pair here as well as a handler. Pushes answer no request, so they are
  // registered by their own type alone.
  AddMapping<LionListReq, LionListRsp>({this, &LionProxy::HandleLionListRsp});
  AddMapping<LionRenameReq, LionRenameRsp>({this, &LionProxy::HandleLionRenameRsp});
  AddMapping<LionUpgradeSkillReq, LionUpgradeSkillRsp>({this, &LionProxy::HandleLionUpgradeSkillRsp});
  AddMapping<LionResetSkillReq, LionResetSkillRsp>({this, &LionProxy::HandleLionResetSkillRsp});
  AddMapping<LionChangecharacterReq, LionChangecharacterResp>({this, &LionProxy::HandleLionChangecharacterResp});
  AddMapping<LionUseFreeExpReq, LionUseFreeExpResp>({this, &LionProxy::HandleLionUseFreeExpResp});
  AddMapping<LionAttrReq, LionAttrResp>({this, &LionProxy::HandleLionAttrResp});
  AddPushListen<LionInfoChangePush>({this, &LionProxy::HandleLionInfoChangePush});
  AddPushListen<LionSkillInfoChangePush>({this, &LionProxy::HandleLionSkillInfoChangePush});
  AddPushListen<LionUpgradePush>({this, &LionProxy::HandleLionUpgradePush});
}

void LionProxy::SendLionListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::LionListReq());
}

void LionProxy::SendLionRenameReq(const std::string& newName) {
  HOTFIX(this, newName);
  auto req = AboutTheLion<PB::Proto::LionRenameReq>();
  req.set_name(BaseUtil::ToUTF8(newName));
  SendRequest(req);
}

// The level is the one to reach, not a number of steps: one step up from 3 is sent as 4.
void LionProxy::SendLionUpgradeSkillReq(int skillId, int targetLevel) {
  HOTFIX(this, skillId, targetLevel);
  auto req = AboutTheLion<PB::Proto::LionUpgradeSkillReq>();
  req.set_skill_id(skillId);
  req.set_level(targetLevel);
  SendRequest(req);
}

void LionProxy::SendLionResetSkillReq(int skillId) {
  HOTFIX(this, skillId);
  auto req = AboutTheLion<PB::Proto::LionResetSkillReq>();
  req.set_skill_id(skillId);
  SendRequest(req);
}

void LionProxy::SendLionChangeRoleReq(int targetRole) {
  HOTFIX(this, targetRole);
  auto req = AboutTheLion<PB::Proto::LionChangecharacterReq>();
  req.set_character_id(targetRole);
  SendRequest(req);
}

void LionProxy::SendUseFreeExpReq() {
  HOTFIX(this);
  SendRequest(AboutTheLion<PB::Proto::LionUseFreeExpReq>());
}

void LionProxy::SendLionAttrReq(int pid) {
  HOTFIX(this, pid);
  // This one names a player instead of a lion, so it doesn't go through AboutTheLion.
  PB::Proto::LionAttrReq req;
  req.set_player_id(pid);
  SendRequest(req);
}

void LionProxy::HandleLionListRsp(const PB::Proto::LionListRsp& resp) {
  HOTFIX(this, resp);
  LionDataCenter::Instance()->InitLionData(resp.lion_list());
  // Sent for a repeated list too, although InitLionData then leaves the lions as they are.
  SendNotification(LionNotifyPublic::RefreshLionMain);
}

void LionProxy::HandleLionRenameRsp(const PB::Proto::LionRenameRsp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("DefaultTroops_ok");
  // The name is taken from the reply and stored before the notices; the other way round, windows
  // would draw the old one.
  LionDataCenter::Instance()->UpdateLionName(resp.lion_id(), resp.name());
  SendNotification(LionNotifyPublic::RefreshLionMain);
  SendNotification(LionNotifyPublic::LionRenamed);
}

void LionProxy::HandleLionUpgradeSkillRsp(const PB::Proto::LionUpgradeSkillRsp& resp) {
  HOTFIX(this, resp);
  LionDataCenter::Instance()->UpdateSkill(resp);
  SendNotification(LionNotifyPublic::RefreshLionMain);
  SendNotification(LionNotifyPublic::RefreshLionSkills);
}

// What this reply and the next two changed was pushed before them.
void LionProxy::HandleLionResetSkillRsp(const PB::Proto::LionResetSkillRsp& resp) {
  HOTFIX(this, resp);
  SendNotification(LionNotifyPublic::RefreshLionMain);
  SendNotification(LionNotifyPublic::RefreshLionSkills);
}

void LionProxy::HandleLionChangecharacterResp(const PB::Proto::LionChangecharacterResp& resp) {
  HOTFIX(this, resp);
  SendNotification(LionNotifyPublic::RefreshLionMain);
}

void LionProxy::HandleLionUseFreeExpResp(const PB::Proto::LionUseFreeExpResp& resp) {
  HOTFIX(this, resp);
  SendNotification(LionNotifyPublic::RefreshLionMain);
}

void LionProxy::HandleLionAttrResp(const PB::Proto::LionAttrResp& resp) {
  HOTFIX(this, resp);
  // The reply goes to the windows whole and is not stored, since it may be about another player's
  // lion.
  SendNotification(LionNotifyPublic::LionAttrArrived, resp);
}

void LionProxy::HandleLionInfoChangePush(const PB::Proto::LionInfoChangePush& push) {
  HOTFIX(this, push);
  LionDataCenter::Instance()->UpdateLionData(push);
  SendNotification(LionNotifyPublic::RefreshLionMain);

  const auto lion = LionDataCenter::Instance()->GetCurLion();
  const auto shown = QuickBuyUseDataMgr::Instance()->msg;
  // The rest concerns the quick-buy window alone, and only while its message is about lion
  // experience or LionEvil items.
  if (!lion || !shown || (shown->subType != ItemSubType::LionExp && shown->subType != ItemSubType::LionEvil)) return;
  // A fresh message is built for the same kind of item; the one shown is left untouched. If it has
  // a lvlUpVO it carries level and experience, otherwise the lion's power. MaxExp and Power are
  // read after UpdateLionData, so they already fit a push about the current lion.
  const auto msg = std::make_shared<QuickBuyMsgBody>(shown->subType, shown->subType == ItemSubType::LionExp);
  if (msg->lvlUpVO)
    msg->lvlUpVO->Init(push.level(), push.exp(), lion->MaxExp());
  else
    msg->ownNum = lion->Power;
  SendNotification(QuickBuyUseNotifyPub::UPDATE_QUICKBUYUSE_WINDOW, msg);
}

void LionProxy::HandleLionSkillInfoChangePush(const PB::Proto::LionSkillInfoChangePush& push) {
  HOTFIX(this, push);
  // No notice goes out from here; the handlers of the upgrade and reset replies refresh the
  // windows.
  LionDataCenter::Instance()->UpdateLionSkill(push);
}

// The prompt goes on by itself to the further levels.
void LionProxy::HandleLionUpgradePush(const PB::Proto::LionUpgradePush& push) {
  HOTFIX(this, push);
  const auto lion = LionDataCenter::Instance()->GetCurLion();
  // Only the next level is announced: a lion stored at 3 with a push for 6 greets 4. If the stored
  // level has already caught up with the push, nothing is sent.
  if (lion && lion->level < push.level()) SendNotification(LionNotifyPublic::OnLionLvUp, lion->level + 1);
}

}  // namespace KorvGame
