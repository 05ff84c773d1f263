/*
 * Adds to the common game fixture what these player tests share: pushing server messages, reading
 * back sent requests as text, and reaching a building's buttons.
 */
#pragma once
// The whole game, for tests of the bag, the lord, research and the lion.

#include "../OfferTest.h"
#include "../config/Tables.h"
#include "state/UserDataMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

class PlayerTest : public OfferTest {
 protected:
  // Hides the base version to add a pause, so panels have settled before the next check.
  template <class M>
  void Push(const std::string& text) {
    GameTest::Push<M>(text);
    Do("advance 0.2");
  }
  template <class Request>
  std::vector<std::string> Asked() {
    std::vector<std::string> all;
    for (const Request& request : Sent<Request>()) all.push_back(request.ShortDebugString());
    return all;
  }
  // The camera must reach the building before it can be tapped.
  void TapRing(int plot, const std::string& button) {
    const std::string building = "City/Build/" + std::to_string(plot);
    Do("look " + building);
    Tap(building);
    Do("advance 1");
    Tap("BuildFunction Panel/" + button);
    Do("advance 0.6");
  }
};

}  // namespace KorvGame
