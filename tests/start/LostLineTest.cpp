// In every window that a script names the line is lost once, and once the player is kicked out. Afterwards he has
// only his finger to get on with.

#include <gmock/gmock.h>
#include <re2/re2.h>

#include "ScriptTest.h"
#include "app/Gallery.h"
#include "login/LoginServerMgr.h"
#include "net/SocketController.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

constexpr size_t npos = std::string::npos;

// A moment of a script: before that command the window is open.
struct Stop {
  std::string script, window;
  size_t command;
  double way;  // roughly the seconds that it takes to get there
  std::vector<std::string> then{};
};

double LengthOf(const std::string& command) {
  if (command.starts_with("advance ")) return std::stod(command.substr(8));
  if (command.starts_with("enter ") || command.starts_with("wait log ")) return 10;
  return command.starts_with("click ") || command.starts_with("skip ") ? 0.6 : 0.1;
}

// The window that the command touches or waits for.
std::string WindowOf(const std::string& command) {
  for (std::string_view verb :
       {"wait window ", "wait text ", "click ", "close ", "type ", "drag ", "press ", "slide "}) {
    if (!command.starts_with(verb)) continue;
    const bool isQuoted = command[verb.size()] == '"';
    const size_t begin = verb.size() + isQuoted;
    const std::string name = command.substr(begin, command.find_first_of(isQuoted ? "/\"" : "/ ", begin) - begin);
    return name == "City" || name == "PVERoot" ? "" : name;
  }
  return "";
}

// Each window where it is reached soonest. What the guide, the map and the campaign show is more than their windows:
// they stop at every picture too.
const std::map<std::string, Stop>& Stops() {
  static const auto stops = [] {
    std::map<std::string, Stop> all;
    const auto add = [&](std::string name, const Stop& stop) {
      std::ranges::replace_if(
          name, [](char c) { return !std::isalnum(c); }, '_');
      if (auto [there, isNew] = all.try_emplace(name, stop); stop.way < there->second.way) there->second = stop;
    };
    for (const std::string& script : AllScripts()) {
      const auto commands = CommandsOf(SCRIPTS + script + ".txt");
      double way = 0;
      bool hasLine = false;
      for (size_t i = 0; i < commands.size(); way += LengthOf(commands[i++])) {
        const std::string& command = commands[i];
        if (hasLine && command.starts_with("wait scene ") && commands[i - 1].starts_with("click \"MainUI"))
          add("on_the_way_to_" + WordsOf(command)[2], {script, "Clouding Panel", i, way});
        if (command.find("Login Panel") != npos || command.find("show_login") != npos)
          hasLine = false;
        else if (command.starts_with("enter ") || command.starts_with("wait scene ") || command.find("Newbie") != npos)
          hasLine = true;
        if (!hasLine) continue;
        if (const std::string window = WindowOf(command); !window.empty() && window != "Loading Panel")
          add(window, {script, window, i + command.starts_with("wait "), way});
        if (command.starts_with("shot ") && (script == "guide" || script == "map" || script == "campaign"))
          add(std::filesystem::path(command).stem(), {script, "", i, way});
      }
    }
    add("Loading Panel", {"entry",
                          "Loading Panel",
                          0,
                          0,
                          {"wait window \"Login Panel\" 30", "type \"Login Panel/User\" veteran",
                           "click \"Login Panel/LoginBtn\"", "wait log EnterGameServerResp 60"}});
    return all;
  }();
  return stops;
}

std::vector<std::string> NamesOfStops() {
  std::vector<std::string> names;
  for (auto& [name, stop] : Stops()) names.push_back(name);
  return names;
}

class LostLineTest : public ScriptTest {
 protected:
  void SetUp() override {
    const auto commands = CommandsOf(SCRIPTS + stop_.script + ".txt");
    Start();
    Do("pace 10");
    for (size_t i = 0; i < stop_.command; ++i) Replay(commands[i]);
    for (auto& command : stop_.then) Replay(command);
    ASSERT_TRUE(!HasFailure() && (stop_.window.empty() || IsOpen(stop_.window))) << stop_.script << " went astray";
    ASSERT_TRUE(Net::SocketController::Instance()->GameSocket()) << "there is no line";
    Do("advance 0.3");
    player_ = UserDataMgr::Instance()->UserID();
    errors.clear();
  }

  bool IsOpen(const std::string& window) { return ("\n" + Do("windows") + "\n").find("\n" + window + "\n") != npos; }
  bool Tries(const std::string& command) { return Do("try " + command).find("failed: ") == npos; }

  // The login window remembers who he is.
  void SignInAgain(const char* why) {
    ASSERT_EQ(Do("text MessageBoxNoTitle/LabelMsg"), UIUtil::XLAT(why));
    Do("advance 1");
    Do("click MessageBoxNoTitle/BtnConfirm");
    if (LoginServerMgr::GameLogin() == LoginModel::Login) Do("click \"Login Panel/LoginBtn\"");
    Do("wait log EnterGameServerResp 60");
    Do("wait scene City 60");
    Do("wait closed \"Loading Panel\" 30");
  }

  // The guide may go on, but it must come to an end.
  void FollowTheGuide() {
    for (int seconds = 0, without = 0; without < (services().faults.guide ? 6 : 1); ++seconds) {
      ASSERT_LT(seconds, 300) << "the guide doesn't end";
      Do("advance 1");
      without = IsOpen("NewbieGuide Panel") ? 0 : without + 1;
      if (!without && !Tries("click \"NewbieGuide Panel/Dialog\"")) Tries("click \"NewbieGuide Panel/Guide/Frame\"");
    }
  }

  // Questions and good news outlast a reconnection, and an offer greets some players when they come in.
  void CloseWhatWaitsForHim() {
    for (std::string news : {"UpgradePrompt Panel", "LionUpgradePrompt Popup"})
      for (int level = 0; level < 9 && IsOpen(news); ++level) {
        Do("click \"" + news + "/bgTexture/getBtn\"");
        Do("advance 0.5");
      }
    for (std::string box : {"MessageBoxTitleTwoButton", "MessageBoxNoTitleTwoButton"})
      if (IsOpen(box)) Do("click " + box + "/BtnCancel");
    if (stop_.window.starts_with("MessageBox") && IsOpen(stop_.window)) {
      const std::string before = Do("windows");
      Do("click " + stop_.window + "/BtnConfirm");
      std::istringstream now(Do("windows"));
      for (std::string next; std::getline(now, next);)
        if (before.find(next) == npos) Do("close \"" + next + '"');  // where the box has led
    }
    if (IsOpen("FirstAndCity Panel")) Do("close \"FirstAndCity Panel\"");
    Do("advance 0.5");
  }

  void ExpectToPlayOn() {
    ASSERT_NO_FATAL_FAILURE(FollowTheGuide());
    CloseWhatWaitsForHim();
    EXPECT_EQ(UserDataMgr::Instance()->UserID(), player_);
    const std::string scene = Do("scene");
    if (scene == "City") {
      Do("look City/Build/101");
      Do("click City/Build/101");
      Do("wait window \"BuildFunction Panel\" 2");
    } else if (scene == "Map") {
      if (IsOpen("Place Panel")) Do("click \"Place Panel/ButtonCancel\"");
      Do("tap 360 640");
      Do("advance 0.5");
      EXPECT_TRUE(IsOpen("WorldMapPopupMenu Panel") || IsOpen("Monster Panel")) << Do("windows");
      if (IsOpen("Monster Panel")) Do("close \"Monster Panel\"");
    }
    Do("click \"MainUI Panel/ContainerBottom/Function/MailBtn\"");
    Do("wait window \"MailMain Panel\" 2");
    std::erase_if(errors, [](auto& error) { return RE2::PartialMatch(error, "connection failed|ConnectGameFail"); });
    if (stop_.window == "Clouding Panel")  // the new scene may be built while the stores are empty, and then again
      std::erase_if(errors, [](auto& error) { return RE2::PartialMatch(error, "BuildInfoList is Null|idlePeople=0"); });
    EXPECT_THAT(errors, testing::IsEmpty());
  }

 private:
  const Stop& stop_ = Stops().at(GetParam());
  int player_ = 0;
};

TEST_P(LostLineTest, ComesBack) {
  const bool isOutside = !IsInGame();  // behind the loading bar or in the prologue one has to sign in again
  services().faults.delay = 1100;      // the window's clocks tick while its stores are empty
  Do("drop");
  Do("blur");
  Do("focus");  // its heartbeat finds the line dead
  if (isOutside) {
    services().faults.delay = 0;
    Do("wait window MessageBoxNoTitle 15");
    ASSERT_NO_FATAL_FAILURE(SignInAgain("LoginTimeout"));
  } else {
    Do("wait log \"Back in the game\" 15");
    services().faults.delay = 0;
    Do("advance 1.2");
  }
  ExpectToPlayOn();
}

class KickTest : public LostLineTest {};

TEST_P(KickTest, IsKickedOut) {
  Do("server kick 2");
  Do("wait window MessageBoxNoTitle 15");  // a script may have made the server slow
  services().faults.delay = 0;
  ASSERT_NO_FATAL_FAILURE(SignInAgain("AccountLoginInOtherEquipment"));
  ExpectToPlayOn();
}

TEST_F(HeadlessApp, TheLineIsLostInEveryWindow) {
  std::vector<std::string> missed = WindowNames();
  for (auto& [name, stop] : Stops()) std::erase(missed, stop.window);
  // There is no line yet in the first three. The last is what a lost line shows.
  for (auto* window : {"Login Panel", "ServerList Panel", "ServerMaintenance Panel", "Network Panel"})
    std::erase(missed, window);
  for (auto& window : missed) ADD_FAILURE() << "no script waits for " << window << " or touches it";
}

INSTANTIATE_TEST_SUITE_P(In, KickTest, testing::ValuesIn(NamesOfStops()), [](auto& stop) { return stop.param; });
INSTANTIATE_TEST_SUITE_P(In, LostLineTest, testing::ValuesIn(NamesOfStops()), [](auto& stop) { return stop.param; });

}  // namespace
}  // namespace KorvGame
