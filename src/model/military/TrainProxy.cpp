/*
 * Sends the player's training requests and passes the replies on as notifications. The replies
 * change no stored soldiers; HandleSoldiersPush does that, writing the new figures to the data
 * managers before it tells the listeners. The at-once flag of a training request is kept in
 * SystemTipsDataMgr, because HandleTrainResp needs it again to decide on a tip.
 */
#include "model/military/TrainProxy.h"

#include "model/city/CityNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Soldiers.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/SystemTipsDataMgr.h"

namespace KorvGame {

KORV_PROXY(TrainProxy)

void TrainProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  // Each mapping ties a request type to its reply type and the handler for it, so a new request
  // needs its line here as well as a Send method.
  AddMapping<CreateSoldierReq, CreateSoldierResp>({this, &TrainProxy::HandleTrainResp});
  AddMapping<DemobilizedSoldiersReq, DemobilizedSoldiersResp>({this, &TrainProxy::HandleFireSoldierResp});
  AddMapping<TrainAtOnceReq, TrainAtOnceResp>({this, &TrainProxy::HandleTrainAtOnceGoldResp});
  AddMapping<TrainAtOnceByItemReq, TrainAtOnceByItemResp>({this, &TrainProxy::HandleTrainAtOnceItemResp});
  AddMapping<FinishTrainSoldierReq, FinishTrainSoldierResp>({this, &TrainProxy::HandleFinishTrainResp});
  AddMapping<QueryAllSoldierReq, QueryAllSoldierResp>({this, &TrainProxy::HandleQueryAllSoldierResp});
  AddMapping<TrainSoldierPrduceInfoReq, TrainSoldierPrduceInfoResp>({this, &TrainProxy::HandleQueryTrainSoldierResp});
  // A push answers no request, so it is registered by its own type alone.
  AddPushListen<SoldiersPush>({this, &TrainProxy::HandleSoldiersPush});
}

// ---- requests ----

void TrainProxy::SendTrainReq(int serverID, int soldierID, int num, bool isAtOnce) {
  HOTFIX(this, serverID, soldierID, num, isAtOnce);
  // Stored before the request goes out, so that it is there when the reply is handled. There is
  // one flag for all barracks, and the next training request overwrites it.
  SystemTipsDataMgr::Instance()->isTrainSoldierAtOnce = isAtOnce;
  PB::Proto::CreateSoldierReq req;
  req.set_build_id(serverID);
  req.set_soldier_id(soldierID);
  req.set_num(num);
  req.set_isatonce(isAtOnce);
  SendRequest(req);
}

void TrainProxy::SendFireSoldierReq(const SoldierInfo& info) {
  HOTFIX(this, info);
  // The message takes a list of stacks, but one call dismisses from a single stack.
  PB::Proto::DemobilizedSoldiersReq req;
  *req.add_soldierinfo() = info;
  SendRequest(req);
}

void TrainProxy::SendTrainAtOnceGoldReq(int serverID) {
  HOTFIX(this, serverID);
  PB::Proto::TrainAtOnceReq req;
  req.set_build_id(serverID);
  SendRequest(req);
}

void TrainProxy::SendTrainAtOnceItemReq(int serverID, int propID, int propNum) {
  HOTFIX(this, serverID, propID, propNum);
  PB::Proto::TrainAtOnceByItemReq req;
  req.set_build_id(serverID);
  // The first mutable_use_item creates the nested message and the second returns the same one, so
  // both values land in one item.
  req.mutable_use_item()->set_item_id(propID);
  req.mutable_use_item()->set_count(propNum);
  SendRequest(req);
}

void TrainProxy::SendFinishTrainReq(int serverID) {
  HOTFIX(this, serverID);
  PB::Proto::FinishTrainSoldierReq req;
  req.set_build_id(serverID);
  SendRequest(req);
}

void TrainProxy::SendQueryAllSoldierReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::QueryAllSoldierReq());
}

void TrainProxy::SendQueryTrainSoldierReq(int serverID) {
  HOTFIX(this, serverID);
  PB::Proto::TrainSoldierPrduceInfoReq req;
  req.set_build_id(serverID);
  SendRequest(req);
}

// ---- replies: the barracks and the soldiers themselves come as pushes ----

void TrainProxy::HandleTrainResp(const PB::Proto::CreateSoldierResp& resp) {
  HOTFIX(this, resp);
  // Goes out for every training reply, at once or not, and ahead of the tip.
  SendNotification(CityNotifyPublic::TRAIN_SOLDIER_RESP);
  const bool wasAtOnce =
      Net::Answered(&PB::Proto::CreateSoldierReq::isatonce, SystemTipsDataMgr::Instance()->isTrainSoldierAtOnce);
  // The tip needs the soldiers as its content, so it is left out when the reply carries none, even
  // for training at once.
  if (wasAtOnce && resp.has_soldierinfo())
    SendNotification(NotifyPublic::TRAIN_SOLDIER_AT_ONCE_TIPS, resp.soldierinfo());
}

void TrainProxy::HandleFireSoldierResp(const PB::Proto::DemobilizedSoldiersResp& resp) {
  HOTFIX(this, resp);
  SendNotification(CityNotifyPublic::FIRE_SOLDIER_RESP, resp);
}

void TrainProxy::HandleTrainAtOnceGoldResp(const PB::Proto::TrainAtOnceResp& resp) {
  HOTFIX(this, resp);
  SendNotification(CityNotifyPublic::TRAIN_ATONCE_GOLD_RESP, resp);
}

void TrainProxy::HandleTrainAtOnceItemResp(const PB::Proto::TrainAtOnceByItemResp& resp) {
  HOTFIX(this, resp);
  SendNotification(CityNotifyPublic::TRAIN_ATONCE_ITEM_RESP, resp);
}

void TrainProxy::HandleFinishTrainResp(const PB::Proto::FinishTrainSoldierResp& resp) {
  HOTFIX(this, resp);
  SendNotification(CityNotifyPublic::TRAIN_FINISH_RESP);
}

void TrainProxy::HandleQueryAllSoldierResp(const PB::Proto::QueryAllSoldierResp& resp) {
  HOTFIX(this, resp);
}

void TrainProxy::HandleQueryTrainSoldierResp(const PB::Proto::TrainSoldierPrduceInfoResp& resp) {
  HOTFIX(this, resp);
  // Listeners get the soldier's id alone, not the whole reply as with the dismissal and the two
  // at-once replies.
  SendNotification(CityNotifyPublic::TRAIN_SOLDIER_INFO_RESP, resp.cfg_id());
}

void TrainProxy::HandleSoldiersPush(const PB::Proto::SoldiersPush& push) {
  HOTFIX(this, push);
  // Both managers are updated before the first notification, because a listener that reads them
  // while being notified would otherwise still find the old numbers.
  UserDataMgr::Instance()->UpdateOwnHurtSoldier(push.has_hospital());
  ServerDataMgr::Instance()->UpdateSoliderInfoLst(push.city_soldiers());
  SendNotification(NotifyPublic::UPDATE_FORMATION);
  SendNotification(NotifyPublic::PUSH_NOTIFICATION_SOLDIER);
  // Carries the same hospital flag that UserDataMgr was just given, so a listener needn't ask for
  // it.
  SendNotification(CityNotifyPublic::HOSPITAL_HAVE_HURT_SOLDIER, push.has_hospital());
}

}  // namespace KorvGame
