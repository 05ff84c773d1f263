#pragma once
// The boosts of the player as a whole. Every change is announced with NotifyPublic::GLOBAL_BUFF_CHANGE.

#include <memory>
#include <vector>

#include "config/BuffType.h"
#include "core/PlayerStore.h"
#include "model/player/BuffBase.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

namespace PB::Proto {
class BuffItem;
}  // namespace PB::Proto

// One of them.
class GlobalBuff : public BuffBase {
 public:
  explicit GlobalBuff(int buffId = 0);
  void SetConfigId(int cfgId);
  void EndBuff() override;
};

class GlobalBuffMgr : public PlayerStore<GlobalBuffMgr> {
 public:
  using Ptr = std::shared_ptr<GlobalBuff>;

  // Those of buildings go on to EntityBuffMgr.
  void AddBuffPush(const Received<PB::Proto::BuffItem>& buffs);
  void UpdateBuffPush(const Received<PB::Proto::BuffItem>& buffs);
  void LocalRemoveBuff(const GlobalBuff* gb);

  // The first that came, or none.
  Ptr GetGlobalBuff(int id) const;
  Ptr GetGlobalBuffByType(BuffType type) const;
  Ptr GetCurBuffByType(int type) const;
  Ptr GetGlobalBuffByCfgId(int cfgId) const;
  std::vector<int> GetBuffPropIds(BuffType type) const;  // the items that start such a boost

  void OnUpdate(float dt);
  void Clear();  // and the buildings' boosts

 private:
  std::vector<Ptr> _globalBuffList;
};

}  // namespace KorvGame
