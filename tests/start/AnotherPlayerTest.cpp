// Whoever signs in after somebody else sees what he would see on a device that was just switched on.

#include <re2/re2.h>

#include <set>

#include "ScriptTest.h"
#include "app/Inspection.h"
#include "engine/Widget.h"
#include "net/SocketController.h"

namespace KorvGame {
namespace {

class AnotherPlayerTest : public ScriptTest {
 protected:
  using Look = std::multiset<std::string>;
  using Looks = std::vector<std::pair<std::string, Look>>;

  // The texts and pictures (red dots among them) of all windows, without clocks and dates.
  static Look LookAtTheScreen() {
    static const RE2 kTime(R"(\d+:\d\d(:\d\d)?|\d+[-/]\d+[-/]\d+)");
    Look look;
    SceneObject* root = UIMgr::Instance()->uiRoot();
    for (Label* label : VisibleLabels(root)) {
      std::string text = label->Text();
      RE2::GlobalReplace(&text, kTime, "#");
      look.insert(PlaceOf(label->Object()) + " \"" + text + '"');
    }
    for (Sprite* sprite : root->GetAllBelow<Sprite>())
      if (sprite->IsActive()) look.insert(PlaceOf(sprite->Object()) + " <" + sprite->SpriteName() + '>');
    return look;
  }
  static void ExpectAlike(const Looks& first, const Looks& second) {
    ASSERT_EQ(first.size(), second.size());
    for (size_t i = 0; i < first.size(); ++i) {
      std::vector<std::string> lost, added;
      std::ranges::set_difference(first[i].second, second[i].second, std::back_inserter(lost));
      std::ranges::set_difference(second[i].second, first[i].second, std::back_inserter(added));
      EXPECT_EQ(added, lost) << first[i].first;
    }
  }

  // The same chances, the same moment of the activities' calendar, and a server that knows nobody. It numbers its next
  // account as if it had had so many.
  void BeginAnew(int accounts) {
    constexpr int64_t kTicks = 10'000'000, kCalendar = 28 * 86400 * kTicks;
    for (auto* command : {"language English", "send show_login_in_window", "advance 2"}) Do(command);
    Engine::Clock::Advance(double(kCalendar - Engine::Clock::UtcTicks() % kCalendar) / kTicks + 36000.25);
    Frames();
    Do("server forget " + std::to_string(accounts));
    for (auto* command : {"server residents 0", "server guide 0"}) Do(command);
    Random::Range = chance_;
  }

  Looks PlayTheScript() {
    Looks looks;
    BeginAnew(1);
    for (auto& command : Commands()) {
      if (IsPicture(command) && Net::SocketController::Instance()->GameSocket())
        looks.emplace_back(command, LookAtTheScreen());
      Replay(command);
    }
    return looks;
  }

  // Each window also before the server has answered: until then it shows what the client had kept.
  Looks LookAroundAsNewcomer() {
    Looks looks;
    BeginAnew(0);
    Do("enter anna");
    for (std::string button : {"Top/HeadBtn", "Top/PowerBtn", "Top/VIP", "Top/Gold", "Top/WorkerBtn",
                               "Top/Resources/FoodBtn", "Top/Active/Grid/CenterBtn", "Top/Active/Grid/WelfareBtn",
                               "Bottom/Function/ItemsBtn", "Bottom/Function/TaskBtn", "Bottom/Function/MailBtn",
                               "Bottom/Function/UnionBtn", "Bottom/Function/WorldBtn"}) {
      services().faults.delay = 500;
      Do("click \"MainUI Panel/Container" + button + '"');
      looks.emplace_back(button + " at once", LookAtTheScreen());
      services().faults.delay = 0;
      Do(button.ends_with("WorldBtn") ? "advance 6" : "advance 1.5");
      looks.emplace_back(button, LookAtTheScreen());
      Do("send ShowMainWindow");
    }
    return looks;
  }

 private:
  const decltype(Random::Range) chance_ = Random::Range;
};

// Two players take turns at one device, and each time the server begins anew. So the second turn of each must look like
// his first, whatever was seen, chosen and typed in between.
TEST_P(AnotherPlayerTest, SeesNothingOfTheOneBefore) {
  Start();
  Do(std::string("pace ") + (std::getenv("PACE") ? std::getenv("PACE") : "10"));
  Do("wait window \"Login Panel\" 30");
  const Looks newcomer = LookAroundAsNewcomer(), player = PlayTheScript();
  ASSERT_FALSE(HasFailure()) << "the script went astray";
  ExpectAlike(newcomer, LookAroundAsNewcomer());
  if (!HasFailure()) ExpectAlike(player, PlayTheScript());
}

INSTANTIATE_TEST_SUITE_P(After, AnotherPlayerTest, testing::ValuesIn(AllScripts()),
                         [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
