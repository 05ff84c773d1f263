#pragma once
// The whole game in this process, with the servers it plays against beside it. With a clock moved by hand the network
// takes no time: everything under way arrives between two frames.

#include <memory>
#include <string>

#include "engine/Delegate.h"

namespace KorvGame {

namespace Services {
class LocalServices;
}

class Game : public Bindable {
 public:
  Game();  // as the settings say; the application is open
  ~Game() override;

  static inline Game* sRunning = nullptr;
  std::unique_ptr<Services::LocalServices> services;  // none when the settings name other servers

  // Every frame while the clock is moved by hand: the servers answer before the game goes on.
  void Settle();
};

}  // namespace KorvGame
