/*
 * Keeps recon records by entity id and lets them expire. InitSpyInfo and NewRecon store records
 * and start a check that runs each second; it drops what is too old and, once nothing is left,
 * leaves the clock until the next record comes. Storing and expiring send the same message, with
 * true or false.
 */
#include "model/map/MapSpyMgr.h"

#include "model/map/MapNotifyPublic.h"
#include "model/social/MailDataCenter.h"
#include "model/social/MailProxy.h"
#include "protocol/MailRecords.pb.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

MapSpyMgr::MapSpyMgr() {
  HOTFIX_CONSTRUCTED(this);
}

void MapSpyMgr::Clear() {
  HOTFIX(this);
  // Emptied first, so that CheckOverdueInfo has nothing to announce and goes straight on to
  // stopping the clock.
  spyInfo.clear();
  CheckOverdueInfo();
}

bool MapSpyMgr::HasEffectiveInfo(int entityId) const {
  HOTFIX(this, entityId);
  return spyInfo.contains(entityId);
}

void MapSpyMgr::InitSpyInfo(const google::protobuf::RepeatedPtrField<ReconEntityInfo>& list) {
  HOTFIX(this, list);
  for (auto& info : list) _AddInfo(info.entity_id(), info);
  if (!list.empty()) StartCheck();
}

void MapSpyMgr::NewRecon(const ReconEntityInfo& info) {
  HOTFIX(this, info);
  Debuger::Log("Scouted {0}", info.entity_id());
  _AddInfo(info.entity_id(), info);
  StartCheck();
}

void MapSpyMgr::_AddInfo(int entityId, const ReconEntityInfo& info) {
  HOTFIX(this, entityId, info);
  // A newer report replaces the older one. It is stored before the broadcast, so a listener that
  // asks already finds it.
  spyInfo[entityId] = info;
  GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::MessageOnReconInfoChange, entityId, true);
}

void MapSpyMgr::StartCheck() {
  HOTFIX(this);
  // exchange returns the old flag, so only the first call subscribes; later records share that
  // subscription.
  if (!std::exchange(started, true)) clock_.Add(TimeDataMgr::Instance()->OnSecondEvent, {this, &MapSpyMgr::OnUpdate});
}

void MapSpyMgr::OnUpdate(int t) {
  HOTFIX(this, t);
  CheckOverdueInfo();
}

void MapSpyMgr::CheckOverdueInfo() {
  HOTFIX(this);
  // Ids are collected first, because erasing inside the loop over spyInfo would invalidate its
  // iterator.
  std::vector<int> removeQueue;
  for (auto& [entityId, info] : spyInfo)
    if (ShouldRemoveInfo(info.recon_time())) removeQueue.push_back(entityId);
  for (int entityId : removeQueue) {
    spyInfo.erase(entityId);
    GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::MessageOnReconInfoChange, entityId, false);
  }
  if (!spyInfo.empty()) return;
  // Must fall together with the subscription, or StartCheck would never subscribe again.
  started = false;
  clock_.Clear();
}

bool MapSpyMgr::ShouldRemoveInfo(int lastSpyTime) const {
  HOTFIX(this, lastSpyTime);
  // A record from second 1000 stays at 1599 and goes at 1600.
  return int64_t(TimeDataMgr::Instance()->ServerTime()) - lastSpyTime >= EffectiveInterval;
}

bool MapSpyMgr::TryGetMailSport(int entityId, MailPtr& mail, std::optional<ReconEntityInfo>& info) const {
  HOTFIX(this, entityId, mail, info);
  mail = nullptr;
  info.reset();
  const auto record = spyInfo.find(entityId);
  if (record == spyInfo.end()) return false;
  // Filled before the search, so a false result with info set means that only the mail is lacking.
  info = record->second;
  for (auto& [category, group] : MailDataCenter::Instance()->GetGroupDataAll())
    for (auto& held : group->mails)
      if (held->mail() && held->mail()->id() == info->mail_id()) {
        mail = MailBase::Readonly(*held->mail());
        return true;
      }
  return false;
}

void MapSpyMgr::RequestMail(const ReconEntityInfo& info, Delegate<void(MailPtr)> callback) {
  HOTFIX(this, info, callback);
  MailProxy::Instance()->SendMailsReq(info.mail_id(), std::move(callback));
}

}  // namespace KorvGame
