// Whoever signs in after somebody else sees what he would see on a device that was just switched on.

#include <re2/re2.h>

#include <set>

#include "ScriptTest.h"
#include "app/Inspection.h"
#include "engine/Widget.h"
#include "model/settings/SetDataMgr.h"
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
    static const RE2 kCountdown(R"(^[^-/]*\d:\d\d:\d\d)");
    Look look;
    SceneObject* root = UIMgr::Instance()->uiRoot();
    for (Label* label : VisibleLabels(root)) {
      std::string text = label->Text();
      if (RE2::PartialMatch(text, kCountdown)) continue;  // some are blank until their first second is over
      RE2::GlobalReplace(&text, kTime, "#");
      look.insert(PlaceOf(label->Object()) + " \"" + text + '"');
    }
    for (Sprite* sprite : root->GetAllBelow<Sprite>())
      if (sprite->IsActive()) look.insert(PlaceOf(sprite->Object()) + " <" + sprite->SpriteName() + '>');
    return look;
  }
  // The first time there is more to load, and what grows by the second is a little further.
  static bool IsAMomentApart(const std::string& one, const std::string& other) {
    static const RE2 kNumber(R"((\D*)(\d{1,15}))");
    re2::StringPiece a(one), b(other), beforeA, beforeB;
    for (int64_t x, y; RE2::Consume(&a, kNumber, &beforeA, &x);)
      if (!RE2::Consume(&b, kNumber, &beforeB, &y) || beforeA != beforeB || std::abs(x - y) > std::min(x / 30, 5L))
        return false;
    return a == b;
  }
  static void ExpectAlike(const Looks& first, const Looks& second) {
    ASSERT_EQ(first.size(), second.size());
    for (size_t i = 0; i < first.size(); ++i) {
      std::vector<std::string> lost, added;
      std::ranges::set_difference(first[i].second, second[i].second, std::back_inserter(lost));
      std::ranges::set_difference(second[i].second, first[i].second, std::back_inserter(added));
      if (!std::ranges::is_permutation(added, lost, IsAMomentApart)) EXPECT_EQ(added, lost) << first[i].first;
    }
  }

  // The same chances, the same moment of the activities' calendar, and a server that knows nobody. It numbers its next
  // account as if it had had so many.
  void BeginAnew(int accounts) {
    constexpr int64_t kTicks = 10'000'000, kCalendar = 28 * 86400 * kTicks;
    for (auto* command : {"language English", "send show_login_in_window", "advance 2"}) Do(command);
    Engine::Clock::Advance(double(kCalendar - Engine::Clock::UtcTicks() % kCalendar) / kTicks + 36000.26);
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
    // The switches for sound are the device's, as the language is: who has never set them finds them as they were.
    SetDataMgr::Instance()->SetIs_sound(0);
    SetDataMgr::Instance()->SetIs_audio(0);
    SetDataMgr::Instance()->StoreSwitches();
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
  Do("pace 10");
  Do("wait window \"Login Panel\" 30");
  const Looks newcomer = LookAroundAsNewcomer(), player = PlayTheScript();
  ASSERT_FALSE(HasFailure()) << "the script went astray";
  ExpectAlike(newcomer, LookAroundAsNewcomer());
  if (!HasFailure()) ExpectAlike(player, PlayTheScript());
}

std::vector<std::string> ScriptsWithAPlayer() {
  auto scripts = AllScripts();
  std::erase(scripts, "maintenance");
  return scripts;
}

INSTANTIATE_TEST_SUITE_P(After, AnotherPlayerTest, testing::ValuesIn(ScriptsWithAPlayer()),
                         [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
