#pragma once
// A game without scenes that plays against real local services, with a clock that only the test moves.

#include "../HeadlessApp.h"
#include "core/AppFacade.h"
#include "core/Mediator.h"
#include "net/FromAbove.h"
#include "net/NetNotifyPublic.h"
#include "services/LocalServices.h"

namespace KorvGame {

class NetworkTest : public HeadlessApp {
 protected:
  NetworkTest();
  ~NetworkTest() override;

  // Frames of 1/60 s; between two of them the network takes no time.
  void Play(double seconds);
  // The same with the clock standing still: what is under way arrives and is handled.
  void Settle();

  // Connects, and enters the game as soon as the server lets us.
  void EnterGame();

  // Notifications as they come, written "NAME" or "NAME 5".
  std::vector<std::string> heard;
  int Count(const std::string& notification) const;

  std::unique_ptr<Services::LocalServices> services;
  bool isGameScene = false;
  std::optional<int> serverState = 1;  // what the login service says
  int clears = 0;                      // of the game's stores

 private:
  class Listener;
};

}  // namespace KorvGame
