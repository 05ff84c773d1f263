/*
 * Carries research requests to the server and brings the answers into TechMgr and the windows.
 * Each request takes the university's number from TechMgr. Only a tree's list and the push write
 * technologies into TechMgr, and only the totals' reply writes the totals. The replies to
 * starting, finishing and speeding up just make the windows redraw from what TechMgr holds. Where
 * data is stored, that happens before the matching notice, so that listeners read the new values.
 */
#include "model/player/TechProxy.h"

#include "core/NotifyPublic.h"
#include "model/player/TechMgr.h"
#include "model/player/TechNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Tech.pb.h"
#include "ui/SystemTipsDataMgr.h"

namespace KorvGame {

KORV_PROXY(TechProxy)

namespace {

// Works for any request message with a build_id field. Without a university the field is 0 and the
// request is still sent.
template <class Request>
Request ToUniversity() {
  Request req;
  req.set_build_id(TechMgr::Instance()->GetResearBuildId());
  return req;
}

}  // namespace

void TechProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  BaseProxy::OnRegister();
  // Each mapping ties a request to the handler of its reply; the push at the end has no request
  // and may come at any time.
  AddMapping<TechListReq, TechListResp>({this, &TechProxy::HandleTechListResp});
  AddMapping<ResearchTechReq, ResearchTechResp>({this, &TechProxy::HandleResearchTechResp});
  AddMapping<ResearchAtOnceReq, ResearchAtOnceResp>({this, &TechProxy::HandleResearchAtOnceResp});
  AddMapping<UseItemOfSpeedUpResearchReq, UseItemOfSpeedUpResearchResp>(
      {this, &TechProxy::HandleUseItemOfSpeedUpResearchResp});
  AddMapping<TechTreeAllLvNumReq, TechTreeAllLvNumResp>({this, &TechProxy::HandleTechTreeAllLvNumResp});
  AddPushListen<PushTechInfo>({this, &TechProxy::HandPushTechInfo});
}

void TechProxy::SendTechListReq(int tree) {
  HOTFIX(this, tree);
  auto req = ToUniversity<PB::Proto::TechListReq>();
  req.set_tree_id(tree);
  SendRequest(req);
}

void TechProxy::SendResearchTechReq(int techId, bool atOnce) {
  HOTFIX(this, techId, atOnce);
  // Stored before sending, because HandleResearchTechResp needs the choice when the reply arrives.
  SystemTipsDataMgr::Instance()->isResearchTechAtOnce = atOnce;
  auto req = ToUniversity<PB::Proto::ResearchTechReq>();
  req.set_tech_id(techId);
  req.set_is_at_once(atOnce);
  SendRequest(req);
}

void TechProxy::SendResearchAtOnceReq(int techId) {
  HOTFIX(this, techId);
  auto req = ToUniversity<PB::Proto::ResearchAtOnceReq>();
  req.set_tech_id(techId);
  SendRequest(req);
}

void TechProxy::SendUseItemOfSpeedUpResearchReq(int techId, int itemId, int count) {
  HOTFIX(this, techId, itemId, count);
  auto req = ToUniversity<PB::Proto::UseItemOfSpeedUpResearchReq>();
  req.set_tech_id(techId);
  // The first mutable call creates the nested message and the second returns the same one, so
  // number and count end up together.
  req.mutable_item_info()->set_item_id(itemId);
  req.mutable_item_info()->set_count(count);
  SendRequest(req);
}

void TechProxy::SendTechTreeAllLvNumReq() {
  HOTFIX(this);
  SendRequest(ToUniversity<PB::Proto::TechTreeAllLvNumReq>());
}

void TechProxy::RefreshWindows() {
  HOTFIX(this);
  SendNotification(TechNotifyPublic::RefreshTechMain);
  SendNotification(TechNotifyPublic::RefreshTechTree);
  SendNotification(TechNotifyPublic::RefreshResearchDetail);
}

void TechProxy::HandleTechListResp(const PB::Proto::TechListResp& resp) {
  HOTFIX(this, resp);
  // The notice must follow the update, or the tree would be drawn with the old levels.
  TechMgr::Instance()->UpdateTechesData(resp.teches());
  SendNotification(TechNotifyPublic::RefreshTechTree);
}

void TechProxy::HandleResearchTechResp(const PB::Proto::ResearchTechResp& resp) {
  HOTFIX(this, resp);
  RefreshWindows();
  // The tip is for research finished at once. Net::Answered gets both the request's own field and
  // the flag that SendResearchTechReq stored. The technology in the reply goes to the tip alone
  // and isn't written into TechMgr here.
  if (Net::Answered(&PB::Proto::ResearchTechReq::is_at_once, SystemTipsDataMgr::Instance()->isResearchTechAtOnce))
    SendNotification(NotifyPublic::FINISH_TECH_AT_ONCE_TIPS, resp.tech_info());
}

void TechProxy::HandleResearchAtOnceResp(const PB::Proto::ResearchAtOnceResp& resp) {
  HOTFIX(this, resp);
  RefreshWindows();
}

void TechProxy::HandleUseItemOfSpeedUpResearchResp(const PB::Proto::UseItemOfSpeedUpResearchResp& resp) {
  HOTFIX(this, resp);
  RefreshWindows();
}

void TechProxy::HandleTechTreeAllLvNumResp(const PB::Proto::TechTreeAllLvNumResp& resp) {
  HOTFIX(this, resp);
  TechMgr::Instance()->UpdateTechLvNumDic(resp);
  SendNotification(TechNotifyPublic::UPDATE_TECH_LV_NUM);
}

void TechProxy::HandPushTechInfo(const PB::Proto::PushTechInfo& push) {
  HOTFIX(this, push);
  // UpdateTechesData doesn't touch the trees' totals, so they are asked for again. Their reply
  // comes later, through HandleTechTreeAllLvNumResp, with a notice of its own.
  SendTechTreeAllLvNumReq();
  TechMgr::Instance()->UpdateTechesData(push.teches());
  RefreshWindows();
  // This notice isn't part of RefreshWindows: the replies don't send it, the push does.
  SendNotification(TechNotifyPublic::RefreshToResearch);
}

}  // namespace KorvGame
