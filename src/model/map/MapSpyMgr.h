#pragma once

#include <map>

#include "core/PlayerStore.h"
#include "core/Subscriptions.h"
#include "protocol/MapActions.pb.h"

namespace KorvGame {

class MailBase;

// What the player's scouts have seen lately: for each thing on the map, which mail reports it.
class MapSpyMgr : public PlayerStore<MapSpyMgr> {
 public:
  using ReconEntityInfo = PB::Proto::ReconEntityInfo;
  using MailPtr = std::shared_ptr<MailBase>;
  static constexpr int EffectiveInterval = 600;  // seconds for which a report counts

  MapSpyMgr();

  void Clear();
  bool HasEffectiveInfo(int entityId) const;
  void InitSpyInfo(const google::protobuf::RepeatedPtrField<ReconEntityInfo>& list);
  void NewRecon(const ReconEntityInfo& info);
  // False when the mailbox hasn't got the report; with a record, it can then be asked for.
  bool TryGetMailSport(int entityId, MailPtr& mail, std::optional<ReconEntityInfo>& info) const;
  void RequestMail(const ReconEntityInfo& info, Delegate<void(MailPtr)> callback);

 private:
  void _AddInfo(int entityId, const ReconEntityInfo& info);
  void StartCheck();
  void OnUpdate(int t);
  void CheckOverdueInfo();
  bool ShouldRemoveInfo(int lastSpyTime) const;

  std::map<int, ReconEntityInfo> spyInfo;
  Subscriptions clock_;  // only while there are records
  bool started = false;
};

}  // namespace KorvGame
