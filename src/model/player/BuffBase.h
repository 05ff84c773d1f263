#pragma once
// The time of a boost, whoever has it.

#include <memory>

#include "protocol/CityRecords.pb.h"
#include "util/Hotfix.h"

namespace KorvGame {

namespace PB::Table {
class BuffPB;
}

enum class BuffObjectType { None = -1, Global = 0, Entity = 1, Count = 2 };

class BuffBase {
 public:
  virtual ~BuffBase() = default;

  int entityID = 0;  // the building that has it
  int id = 0, configID = 0;
  std::shared_ptr<const PB::Table::BuffPB> cfgTable;  // only of the player's own boosts
  BuffObjectType type = BuffObjectType::None;
  int beginTime = 0, totalTime = 0, endTime = 0;  // server time, seconds
  int passTime = 0, remainTime = 0;
  bool canUpdate = true;  // false once it has ended
  std::shared_ptr<const PB::Proto::Progress> mProgress;

  virtual void BeginBuff() { HOTFIX(this); }
  virtual void EndBuff() { HOTFIX(this); }
  virtual void TickBuff(float dt);  // it still runs in its last second
  virtual void ResetTime(const PB::Proto::Progress& newTime);

 protected:
  BuffBase() = default;
};

}  // namespace KorvGame
