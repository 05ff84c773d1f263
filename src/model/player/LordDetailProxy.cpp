/*
 * Asks for lords' details and records, sends changes of name and portrait, and turns the replies
 * into objects that the windows get by notice. Replies about the player's own details, name or
 * portrait update UserDataMgr first, so a window that reads it on the notice finds the new values.
 * The two change requests take no arguments: the new name or portrait has to be put into
 * LordDataCenter before they are sent.
 */
#include "model/player/LordDetailProxy.h"

#include "core/NotifyPublic.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/HeroProxy.h"
#include "model/player/LordDataCenter.h"
#include "model/player/LordDetailVO.h"
#include "protocol/Lord.pb.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"

namespace KorvGame {

KORV_PROXY(LordDetailProxy)

namespace {

// VO must derive from LordFacts, and Reply must offer all the getters used here.
template <class VO, class Reply>
std::shared_ptr<VO> LordOf(const Reply& resp) {
  auto vo = std::make_shared<VO>();
  // The braces fill the fields by position, so their order must follow LordFacts. The cast limits
  // the assignment to that base; fields of the VO's own are left for the handlers to set.
  static_cast<LordFacts&>(*vo) = {resp.name(), resp.lv(),       resp.castle_lv(),  resp.icon_id(),   resp.power(),
                                  resp.id(),   resp.union_id(), resp.union_name(), resp.kill_score()};
  return vo;
}

}  // namespace

void LordDetailProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  BaseProxy::OnRegister();
  AddMapping<HeroInfoReq, HeroInfoResp>({this, &LordDetailProxy::HandleQueryLordDeatilResp});
  AddMapping<HeroRecordReq, HeroRecordResp>({this, &LordDetailProxy::HandleQueryLordRecordResp});
  AddMapping<ChangeNameReq, ChangeNameResp>({this, &LordDetailProxy::HandleChangeNameResp});
  AddMapping<ChangeIconReq, ChangeIconResp>({this, &LordDetailProxy::HandleChangeIconResp});
  AddMapping<OtherHeroInfoReq, OtherHeroInfoResp>({this, &LordDetailProxy::HandleQueryOtherLordDeatilResp});
}

void LordDetailProxy::SendQueryLordDetailReq(int id) {
  HOTFIX(this, id);
  PB::Proto::HeroInfoReq req;
  req.set_id(id);
  SendRequest(req);
}

void LordDetailProxy::SendQueryOtherLordDetailReq(int id, const std::string& name) {
  HOTFIX(this, id, name);
  PB::Proto::OtherHeroInfoReq req;
  req.set_id(id);
  req.set_name(name);
  SendRequest(req);
}

void LordDetailProxy::SendQueryLordRecordReq(int userID) {
  HOTFIX(this, userID);
  // Fills the id list that the next line sends; without it the first request would ask for no
  // attributes.
  LordDataCenter::Instance()->InitAttrID();
  // Two requests go out, and their replies come separately. The user's id travels only with the
  // record request.
  HeroProxy::Instance()->SendQueryHeroAttrReq(LordDataCenter::Instance()->GetTotalList());
  PB::Proto::HeroRecordReq req;
  req.set_id(userID);
  SendRequest(req);
}

void LordDetailProxy::SendChangeNameReq() {
  HOTFIX(this);
  PB::Proto::ChangeNameReq req;
  req.set_new_name(BaseUtil::ToUTF8(LordDataCenter::Instance()->GetLordName()));
  SendRequest(req);
}

void LordDetailProxy::SendChangeIconReq() {
  HOTFIX(this);
  PB::Proto::ChangeIconReq req;
  req.set_new_icon_id(LordDataCenter::Instance()->GetLordIconID());
  SendRequest(req);
}

void LordDetailProxy::HandleQueryLordDeatilResp(const PB::Proto::HeroInfoResp& resp) {
  HOTFIX(this, resp);
  // Done before the notice, for windows that read the user's data instead of the object sent
  // along.
  UserDataMgr::Instance()->UpdateUserInfo(resp);
  const auto vo = LordOf<LordDetailVO>(resp);
  vo->exp = resp.exp();
  vo->max_exp = resp.max_exp();
  SendNotification(NotifyPublic::QUERY_LORD_DETAIL_RESP, vo);
}

void LordDetailProxy::HandleQueryOtherLordDeatilResp(const PB::Proto::OtherHeroInfoResp& resp) {
  HOTFIX(this, resp);
  const auto vo = LordOf<OtherLordDetailVO>(resp);
  // Copied, because the object is shared with the windows and can outlive this reply.
  vo->active_equips.assign(resp.equips().begin(), resp.equips().end());
  vo->show_equips = resp.show_equips();
  vo->is_ally = resp.is_ally();
  // The other lord's pieces are handed over before the notice, so they are in place when his
  // window reacts.
  EquipDataMgr::Instance()->InitOthersActiveEquips(resp.equips());
  SendNotification(NotifyPublic::QUERY_OTHER_LORD_DETAIL_RESP, vo);
}

void LordDetailProxy::HandleQueryLordRecordResp(const PB::Proto::HeroRecordResp& resp) {
  HOTFIX(this, resp);
  // The eleven values go in by position. Many are plain counts, so two swapped neighbours could
  // still compile and show up under each other's label.
  SendNotification(
      NotifyPublic::QUERY_LORD_PROFILE_RESP,
      std::make_shared<LordPropVO>(LordPropVO{resp.id(), resp.win_times(), resp.lose_times(), resp.atk_win_times(),
                                              resp.atk_lose_times(), resp.def_win_times(), resp.def_win_rate(),
                                              resp.recon_times(), resp.kill_num(), resp.dead_num(), resp.heal_num()}));
}

void LordDetailProxy::HandleChangeNameResp(const PB::Proto::ChangeNameResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("DefaultTroops_ok");
  // The name comes from the reply, not from the one waiting in LordDataCenter.
  UserDataMgr::Instance()->UpdateUserName(resp.new_name());
  SendNotification(NotifyPublic::CHANGE_NAME_RESP, resp.new_name());
}

void LordDetailProxy::HandleChangeIconResp(const PB::Proto::ChangeIconResp& resp) {
  HOTFIX(this, resp);
  // Both stores get the id before the notice, because the notice carries none and its listeners
  // have to look it up. SendChangeIconReq reads the first of them, so it would resend this
  // portrait until another is picked.
  LordDataCenter::Instance()->UpdateLordIconID(resp.new_icon_id());
  UserDataMgr::Instance()->UpdateIconID(resp.new_icon_id());
  SendNotification(NotifyPublic::UPDATE_LORD_ICON_DATA);
}

}  // namespace KorvGame
