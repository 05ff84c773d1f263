#pragma once
// The whole game against servers of its own, played by written commands (docs/driver.md), with a clock that only the
// test moves:
//
//   class MineTest : public GameTest {};
//   TEST_F(MineTest, CanBeStopped) {
//     EnterCity();
//     Do("click \"BuildHarvest Panel/btn\"");
//     EXPECT_EQ(services().Requests().back(), GoldMineSetReq::ID);
//   }

#include <sstream>

#include "HeadlessApp.h"
#include "app/Driver.h"
#include "app/Game.h"
#include "core/AppFacade.h"
#include "services/LocalServices.h"
#include "util/Settings.h"

namespace KorvGame {

class GameTest : public HeadlessApp {
 protected:
  explicit GameTest(const std::string& preset = "develop") {
    Settings::Use(preset);
    Settings::Set("LocalServices", "yes");
    Settings::Set("GameLogin", "Token");  // without the login window
  }
  // The facade outlives the game; what it bound to this one must go.
  void TearDown() override {
    AppFacade::Instance()->RemoveCityMediator();
    HeadlessApp::TearDown();
  }
  // Settings may still be changed before it.
  void Start() { game.emplace(); }
  void EnterCity() {
    Start();
    Do("wait scene City 30");
    Do("advance 0.5");
  }
  Services::LocalServices& services() { return *game->services; }

  // Obeys one command, and gives what it printed.
  std::string Do(const std::string& command) {
    out.str("");
    EXPECT_TRUE(driver.Obey(command)) << command << ": " << out.str();
    std::string said = out.str();
    if (said.ends_with('\n')) said.pop_back();
    return said;
  }

  std::optional<Game> game;

 private:
  std::ostringstream out;
  Driver driver{out};
};

}  // namespace KorvGame
