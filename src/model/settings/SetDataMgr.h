#pragma once
// The settings that the game server keeps for the player.

#include <memory>

#include "util/Singleton.h"

namespace KorvGame {

namespace PB::Proto {
class SystemSetInfo;
}

class SetDataMgr : public Singleton<SetDataMgr> {
 public:
  using SystemSetInfo = PB::Proto::SystemSetInfo;

  void Init(const SystemSetInfo& record);                // at every entry into the game
  std::shared_ptr<SystemSetInfo> systemSetInfo() const;  // none before the first; whoever changes it changes this one
  int GuideNum() const;                                  // the guide's rewards that the player has

 private:
  std::shared_ptr<SystemSetInfo> systemSetInfo_;
};

}  // namespace KorvGame
