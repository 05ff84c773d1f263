/*
 * Turns the server's warnings of marches into icons, a red screen and an alarm sound. TowerProxy
 * receives pushes and replies and hands them to TowerMediator, which keeps the ids and notifies
 * the windows. The alarm follows Working, which a push raises while it holds an id that isn't
 * silenced. IgnoreAll silences the present ids, and the next list reply forgets those that are no
 * longer in it. TowerUtil stands apart and only looks up the tower's level and how each type of
 * march is shown.
 */
#include "model/map/TowerMediator.h"

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "engine/Clock.h"
#include "model/map/MapSpyMgr.h"
#include "model/military/MapMarchQueue.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

int TowerUtil::GetLevel() {
  HOTFIX();
  const auto tower = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::WatchTower));
  // A tower whose row is missing from the table counts as level 0, like no tower at all.
  const auto level = tower ? TableDataMgr::GetTable<BuildLvTable>()->GetData(tower->config_id()) : nullptr;
  return level ? level->lv() : 0;
}

WarningKind TowerUtil::GetKind(int type) {
  HOTFIX(type);
  constexpr const char *kRed = "TY_Redjindutiao01", *kBlue = "TY_Bluejindutiao02", *kGreen = "TY_Greenjindutiao01";
  using enum Map::MarchActionType;
  // A number outside the listed types takes the default, which looks like Attack but has the
  // detail Unlisted, so that callers can tell the two apart.
  switch (Map::MarchActionType(type)) {
    case Collection:
    case Attack:
    case UnionDismantle:
      return {"Button5", kRed, WarningKind::Army};
    case Recon:
      return {"Button4", kRed, WarningKind::Nothing};
    case LaunchRallyAttack:
    case BeginGroupMonster:
      return {"Button6", kRed, WarningKind::Army};
    case PartakeRallyAttack:
      return {"LaunchRallyAttack", kRed, WarningKind::Nothing};
    case Reinforce:
      return {"Button21", kBlue, WarningKind::Army};
    case Trade:
      return {"Button7", kGreen, WarningKind::Goods};
    case ResTowerTradeLine:
      return {"ResTowerTrade", kGreen, WarningKind::Nothing};
    default:
      return {"Button5", kRed, WarningKind::Unlisted};
  }
}

std::string TowerUtil::GetActionType(int type) {
  HOTFIX(type);
  return GetKind(type).label;
}

// ---- the warnings ----

KORV_MEDIATOR(TowerMediator)

// A reconnection keeps them: the enemy is still coming.
TowerMediator::TowerMediator() {
  On(NotifyPublic::SHOW_LOGIN_IN_WINDOW, &TowerMediator::Forget);
}

void TowerMediator::Forget() {
  HOTFIX(this);
  EnemyIconFlag = AllyIconFlag = false;
  armyList.clear();
  IgnoreIds.clear();
  effectiveIds.clear();
  MapSpyMgr::Instance()->Clear();
  // A question still waiting for its interval would otherwise go out after everything here was
  // forgotten.
  TowerProxy::Instance()->CancelWarnReq();
  // The exchange lowers the flag before the handler reads it, and skips the handler when no alarm
  // was on.
  if (std::exchange(Working, false)) HandleUpdateTowerWorkingState();
}

// Each push replaces the ids of the one before. The icon goes by all of them, the alarm only by
// those not silenced: with 7 silenced, a push of 7 and 8 keeps both on, while a push of 7 alone
// leaves the icon on and stops the alarm.
void TowerMediator::NetWarnRemindPush(const Ids& ids) {
  HOTFIX(this, ids);
  EnemyIconFlag = !ids.empty();
  SendNotification(NotifyPublic::UPDATE_TOWER_WORKING_STATE, EnemyIconFlag);
  effectiveIds = ids;
  std::erase_if(effectiveIds, [this](int id) { return std::ranges::count(IgnoreIds, id); });
  // Must be set before the two calls below, since the last one reads it to switch the alarm.
  Working = !effectiveIds.empty();
  OnWarningsChanged();
  HandleUpdateTowerWorkingState();
}

void TowerMediator::NetAllyIdsPush(const Ids& ids, const Ids& respNpcIds) {
  HOTFIX(this, ids, respNpcIds);
  AllyIconFlag = !ids.empty() || !respNpcIds.empty();
  SendNotification(NotifyPublic::UPDATE_TOWER_ALLY_WORKING_STATE, AllyIconFlag);
}

void TowerMediator::IgnoreAll() {
  HOTFIX(this);
  // The exchange hands the old list to the loop and leaves effectiveIds empty. Silenced ids were
  // taken out of it at the push, so the check matters only for an id the push held twice.
  for (int id : std::exchange(effectiveIds, {}))
    if (!std::ranges::count(IgnoreIds, id)) IgnoreIds.push_back(id);
  // The icon flag stays as it is, because silencing the alarm doesn't stop the march.
  Working = false;
  HandleUpdateTowerWorkingState();
}

void TowerMediator::NetWarnResp(const std::vector<WarnPlayer>& warn_players) {
  HOTFIX(this, warn_players);
  armyList = warn_players;
  // Keeps the silenced ids from piling up. An id that is dropped here and pushed again later
  // raises the alarm anew, and an empty list drops them all.
  std::erase_if(IgnoreIds, [this](int id) { return !std::ranges::count(armyList, id, &WarnPlayer::id); });
  SendNotification(NotifyPublic::TOWER_SPY_REFRESH, armyList);
}

void TowerMediator::NetWarnDetailResp(const PB::Proto::WarnDetailResp& detail) {
  HOTFIX(this, detail);
  // The two parts are looked at separately, so a detail that has both reaches both listeners.
  if (detail.has_army_info()) SendNotification(NotifyPublic::TOWER_ARMY_DETAIL_REFRESH, detail);
  if (detail.has_res_info()) OnGoods(detail);
}

void TowerMediator::HandleUpdateTowerWorkingState() {
  HOTFIX(this);
  CreateCameraEffect(Working);
  CreateWarningSound(Working);
}

void TowerMediator::CreateCameraEffect(bool state) {
  HOTFIX(this, state);
  state ? UIMgr::Instance()->ShowRedWarning() : UIMgr::Instance()->HideRedWarning();
}

void TowerMediator::CreateWarningSound(bool state) {
  HOTFIX(this, state);
  if (state)
    AudioManager::Instance()->PlaySound(GameSoundEnum::UI_WARN);
  else
    AudioManager::Instance()->StopSound(GameSoundEnum::UI_WARN);
}

// ---- the server ----

KORV_PROXY(TowerProxy)

void TowerProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<WarnReq, WarnResp>({this, &TowerProxy::HandleWarnResp});
  AddMapping<WarnDetailReq, WarnDetailResp>({this, &TowerProxy::HandleWarnDetailResp});
  AddPushListen<PushWarnRemind>({this, &TowerProxy::HandlePushWarnRemind});
}

void TowerProxy::SendWarnReq() {
  HOTFIX(this);
  constexpr double kMargin = 0.05;
  const double now = Engine::Clock::RealTime();
  // Without an earlier question this is -1, which fails the test below, so the first one goes out
  // at once.
  const double since = _onLastClickTime ? now - *_onLastClickTime : -1;
  // The margin brings the second try safely past the interval: asked at 10.0 and again at 10.5, it
  // waits 2 - 0.5 + 0.05 = 1.55 seconds and runs at about 12.05. Renewing the ticket puts this
  // call in the place of one that already waits.
  if (since >= 0 && since <= IntervalTime)
    return TimeDataMgr::Instance()->DelayedExecute(float(IntervalTime - since + kMargin),
                                                   {waiting_.Renew(), [this] { SendWarnReq(); }});
  // Drops a call that is still waiting, or it would ask once more after this one.
  waiting_.Cancel();
  _onLastClickTime = now;
  SendRequest(PB::Proto::WarnReq());
}

void TowerProxy::CancelWarnReq() {
  HOTFIX(this);
  waiting_.Cancel();
}

void TowerProxy::SendWarnDetailReq(int id) {
  HOTFIX(this, id);
  PB::Proto::WarnDetailReq request;
  request.set_id(id);
  SendRequest(request);
}

void TowerProxy::HandlePushWarnRemind(const PB::Proto::PushWarnRemind& resp) {
  HOTFIX(this, resp);
  const auto list = [](auto& ids) { return TowerMediator::Ids(ids.begin(), ids.end()); };
  // One push settles both icons, and a list that comes empty turns its icon off.
  TowerMediator::Instance()->NetWarnRemindPush(list(resp.visitor_ids()));
  TowerMediator::Instance()->NetAllyIdsPush(list(resp.ally_ids()), list(resp.npc_ids()));
}

void TowerProxy::HandleWarnResp(const PB::Proto::WarnResp& resp) {
  HOTFIX(this, resp);
  TowerMediator::Instance()->NetWarnResp({resp.warn_players().begin(), resp.warn_players().end()});
}

void TowerProxy::HandleWarnDetailResp(const PB::Proto::WarnDetailResp& resp) {
  HOTFIX(this, resp);
  TowerMediator::Instance()->NetWarnDetailResp(resp);
}

}  // namespace KorvGame
