/*
 * Fetches the wall's state from the server, sends repair and fire-fighting requests, and estimates
 * the defence between replies. The three replies end in Take, which resets the local count to the
 * server's figures and then sends the notice for that reply. From there Simulate moves CurDef by
 * single points, using the time stamps in the stored record and the rates from the config tables.
 */
#include "model/military/WallProxy.h"

#include "config/AttrID.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/NotifyPublic.h"
#include "protocol/MapActions.pb.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_PROXY(WallProxy)

void WallProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<WallReq, WallResp>({this, &WallProxy::HandleQueryWallResp});
  AddMapping<RecoveryWallReq, RecoveryWallResp>({this, &WallProxy::HandleRecoveryResp});
  AddMapping<OutFireReq, OutFireResp>({this, &WallProxy::HandleOutFireResp});
  AddPushListen<PushCityFall>({this, &WallProxy::HandleCityFall});
}

// ---- the server ----

void WallProxy::SendQueryWallReq() {
  HOTFIX(this);
  PB::Proto::WallReq req;
  req.set_build_id(BuildId);
  SendRequest(req);
}

void WallProxy::SendFreeRecoveryReq() {
  HOTFIX(this);
  SendRecoveryReq(false);
}

void WallProxy::SendChargeRecoveryReq() {
  HOTFIX(this);
  SendRecoveryReq(true);
}

// Free and paid repair are the same message and differ only in this flag. The defence isn't
// touched here; it changes when the reply brings a new wall record.
void WallProxy::SendRecoveryReq(bool isPay) {
  HOTFIX(this, isPay);
  PB::Proto::RecoveryWallReq req;
  req.set_build_id(BuildId);
  req.set_is_pay(isPay);
  SendRequest(req);
}

void WallProxy::SendOutFireReq() {
  HOTFIX(this);
  PB::Proto::OutFireReq req;
  req.set_build_id(BuildId);
  SendRequest(req);
}

void WallProxy::HandleQueryWallResp(const PB::Proto::WallResp& resp) {
  HOTFIX(this, resp);
  // A reply without a wall record leaves the old state in place and sends no notice. The other two
  // handlers keep the same rule.
  if (resp.has_wall()) Take(resp.wall(), NotifyPublic::QUERY_WALL_RESP);
}

void WallProxy::HandleRecoveryResp(const PB::Proto::RecoveryWallResp& resp) {
  HOTFIX(this, resp);
  if (resp.has_wall()) Take(resp.wall(), NotifyPublic::RECOVERY_RESP);
}

void WallProxy::HandleOutFireResp(const PB::Proto::OutFireResp& resp) {
  HOTFIX(this, resp);
  if (resp.has_wall()) Take(resp.wall(), NotifyPublic::OUTFIRE_RESP);
}

void WallProxy::HandleCityFall(const PB::Proto::PushCityFall& push) {
  HOTFIX(this, push);
  // Marks the record as out of date but doesn't replace it: CurWallInfo and CurDef keep their old
  // values until the next reply.
  CountedUntil = 0;  // the walls are whole again
}

void WallProxy::Take(const PB::Proto::WallInfo& wall, const Notice<>& news) {
  HOTFIX(this, wall, news);
  // A copy, because Simulate later moves its time stamps. The fields are all set before the notice
  // goes out, so listeners see the new state.
  CurWallInfo = wall;
  CurDef = wall.wall_durable_num();
  DefTopLimit = wall.wall_durable_max();
  CountedUntil = TimeDataMgr::Instance()->ServerTime();
  SendNotification(news);
}

// ---- between two replies ----

bool WallProxy::IsBurning(int now) const {
  HOTFIX(this, now);
  return CurWallInfo && CurWallInfo->is_fire() && now < CurWallInfo->fire_end_time();
}

void WallProxy::Simulate(int now) {
  HOTFIX(this, now);
  if (!CurWallInfo) return;
  auto& wall = *CurWallInfo;
  const auto change = [this](int by) {
    // The sum is made in 64 bits and kept between 0 and the limit. A negative limit counts as 0,
    // because clamp needs its lower bound not to exceed its upper one.
    CurDef = int(std::clamp<int64_t>(int64_t(CurDef) + by, 0, std::max(DefTopLimit, 0)));
  };
  // The order of the three steps shows at the limits. At 3000 of 3000 recovery adds nothing and
  // fire then leaves 2999; the other way round it would end at 3000.
  if (now - wall.last_recovery_update_time() >= GetDefIncTimePerPoint()) {
    change(+1);
    // The stamp moves to now, not by one interval. With 10 seconds a point and 25 gone by, one
    // point is added and the other 15 seconds are dropped.
    wall.set_last_recovery_update_time(now);
  }
  if (IsBurning(now) && now - wall.last_fire_update_time() >= GetDefDecTimePerPoint()) {
    change(-1);
    wall.set_last_fire_update_time(now);
  }
  if (wall.is_in_restower() && now - wall.last_terr_update_time() >= GetResTowerDeTimePerPoint()) {
    change(-1);
    wall.set_last_terr_update_time(now);
  }
}

// ---- prices and rates ----

int WallProxy::GetFixConGoldCoinNum() const {
  HOTFIX(this);
  return Helper::GetArgs("wall_recovery_pay");
}

int WallProxy::GetFixConRecoverEnduranceNum() const {
  HOTFIX(this);
  return Helper::GetArgs("wall_pay_recovery_num");
}

int WallProxy::GetOutFireConGoldCoinNum() const {
  HOTFIX(this);
  return Helper::GetArgs("wall_outfire_pay");
}

int WallProxy::GetDefIncTimePerPoint() const {
  HOTFIX(this);
  const int seconds = Helper::GetArgs("wall_recovery_time");
  return seconds == -1 ? 0 : seconds;
}

int WallProxy::GetDefDecTimePerPoint() const {
  HOTFIX(this);
  const auto seconds = Helper::FindArgs("wall_fire_reduce_time");
  if (!seconds) return 1;
  // The attribute is in ten-thousandths and speeds up the loss. With 18 seconds in the table and
  // an attribute of 5000, the result is 18 / 1.5 = 12 seconds a point.
  return WholeUp(float(*seconds) / (float(UserDataMgr::Instance()->GetHeroAttr(AttrID::WallBurning)) / 10000 + 1));
}

int WallProxy::GetDefDecSpeedPerHour() const {
  HOTFIX(this);
  const int seconds = GetDefDecTimePerPoint();
  // 12 seconds a point make 300 points an hour. The check keeps a time of 0 from being divided by.
  return seconds > 0 ? WholeUp(3600.0 / seconds) : 0;
}

int WallProxy::GetResTowerDeTimePerPoint() const {
  HOTFIX(this);
  return Helper::GetArgs("restowerburn_walldef_desc_time");
}

int WallProxy::GetResTowerDeTimePerHour() const {
  HOTFIX(this);
  const int seconds = GetResTowerDeTimePerPoint();
  // Whole-number division drops the rest: 7 seconds a point give 514 an hour.
  return seconds > 0 ? 3600 / seconds : 0;
}

}  // namespace KorvGame
