// What must not pile up or stay behind while the game goes on: from one account to the next, and from scene to scene.

#include <re2/re2.h>

#include "../OfferTest.h"

namespace KorvGame {
namespace {

class LongPlayTest : public OfferTest {
 protected:
  // What the main screen's buttons lead to, without the player's name and without clocks.
  std::map<std::string, std::string> LookAround(const std::string& account) {
    Do("enter " + account);
    std::map<std::string, std::string> seen;
    for (std::string button : {"Top/HeadBtn", "Top/Gold", "Top/Active/Grid/CenterBtn", "Top/Active/Grid/WelfareBtn",
                               "Bottom/Function/ItemsBtn", "Bottom/Function/TaskBtn", "Bottom/Function/MailBtn",
                               "Bottom/Function/UnionBtn"}) {
      Tap("MainUI Panel/Container" + button);
      seen[button] = Texts();
      Tell(NotifyPublic::SHOW_MAIN_WIN);
    }
    seen["main screen"] = Texts();
    return seen;
  }
  std::string Texts() {
    std::string texts = Do("texts");
    RE2::GlobalReplace(&texts, R"(\d+:\d\d(:\d\d)?|)" + UserDataMgr::Instance()->UserName(), "");
    return texts;
  }
  void Travel(const std::string& button, const std::string& scene) {
    Tap("MainUI Panel/ContainerBottom/" + button);
    Do("wait scene " + scene + " 10");
    Do("advance 3");
  }
};

TEST_F(LongPlayTest, ANewAccountLooksTheSameAfterAGrownOne) {
  Settings::Set("GameLogin", "Login");
  Start();
  Do("enter veteran");  // the others see him in the kingdom from the beginning
  Do("enter anna");
  const auto before = LookAround("bert");
  EXPECT_NE(LookAround("veteran"), before);
  for (auto& [place, texts] : LookAround("cleo")) EXPECT_EQ(texts, before.at(place)) << place;
}

TEST_F(LongPlayTest, TripsLeaveNoObjectsBehind) {
  EnterAsVeteran();
  std::vector<int> objects;
  for (int round = 0; round < 6; ++round) {
    Travel("Function/WorldBtn", "Map");
    objects.push_back(Engine::World::ObjectCount());  // here, since people come and go in the city
    Travel("Function/WorldBtn", "City");
    Travel("PVEBtn", "PVEStage");
    Travel("Function/WorldBtn", "City");
  }
  EXPECT_LE(objects.back(), objects[2] + objects[2] / 50) << testing::PrintToString(objects);
}

}  // namespace
}  // namespace KorvGame
