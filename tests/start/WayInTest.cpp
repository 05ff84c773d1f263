// The way into the game: what the loading screen shows, what the servers are asked, and where failures lead.

#include <gmock/gmock.h>

#include <fstream>

#include "../GameTest.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "start/LuaMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;

// Most tests here start the game, spoil something by way of services() or a replaced step, and let
// time pass with Do until a window, a scene or a box tells how it ended.
class WayInTest : public GameTest {
 protected:
  // Empty when no such box is open, so the tests can also use it to ask whether there is one.
  std::string Box() {
    SceneObject* box = World::Find("MessageBoxNoTitle");
    return box ? box->Find("LabelMsg")->Get<Label>()->Text() : "";
  }
  static SceneType CurrentScene() { return SceneMgr::Instance()->CurrSceneType(); }
  // Earlier pages stay in the list, so within one test a new page shows by the size or by the last
  // entry.
  static const std::vector<std::string>& Pages() { return App::Get().OpenedAddresses(); }
};

// Hears what the loading screen is told: "bar 50" for 5 percent, and the texts.
class LoadingRecord {
 public:
  // The hooks print what the two methods are given, and the listener takes those lines back out of
  // the log. Returning own lets the game's own body run as well, so the loading screen behaves as
  // without the record.
  LoadingRecord() {
    listener_ = Engine::Log::Listen([this](auto, const std::string& line) {
      if (line.starts_with("bar ")) told.push_back(line);
      if (line.starts_with("text ")) told.push_back(line.substr(5));
    });
    // Progress becomes whole thousandths, since rounding hides the noise of floating point: 0.105
    // is told as "bar 105".
    LuaMgr::Instance()->luaenv()->DoString(R"(
      hotfix("Loading", "SetProgress", function(self, progress)
        print("bar " .. math.floor(progress * 1000 + 0.5))
        return own
      end)
      hotfix("Loading", "SetLoadingText", function(self, text)
        print("text " .. text)
        return own
      end)
    )");
  }
  // The listener holds a pointer to this record, so it has to go before the record does.
  ~LoadingRecord() { Engine::Log::Unlisten(listener_); }
  std::vector<std::string> told;

 private:
  int listener_;
};

TEST_F(WayInTest, TheBarTellsEachStep) {
  Start();
  while (!World::FindComponent<LuaMgr>()) Frames();
  // Made as soon as the script manager is there: before that there is no Lua environment to hook
  // into, and later the first steps would be missed.
  LoadingRecord record;
  Do("wait scene City 30");
  Do("wait closed \"Loading Panel\" 5");

  // The tables move the bar from 10 to 70 percent.
  auto& told = record.told;
  // If "bar 105" never came, both searches end at told.end() and the assertion stops the test
  // before anything is erased.
  const auto first = std::find(told.begin(), told.end(), "bar 105"), last = std::find(first, told.end(), "bar 700");
  ASSERT_NE(last, told.end());
  EXPECT_EQ(last - first, 128);
  // The steps of the tables are counted but not compared one by one. What remains goes on with the
  // first "bar 700".
  told.erase(first, last);

  // The bar is set to 0 twice before the first text: once here and once in the first entry below.
  std::vector<std::string> steps{"bar 0"};
  // The number is that of the text which follows the bars, 0 for none. So {2, {"bar 80"}} stands
  // for "bar 80" and then the text of Loading_Txt2.
  const std::pair<int, std::vector<const char*>> kBars[] = {
      {1, {"bar 0"}},   {0, {"bar 50"}},  {2, {"bar 80"}},   {3, {"bar 100"}}, {0, {"bar 700"}},
      {4, {"bar 700"}}, {5, {"bar 710"}}, {6, {"bar 720"}},  {7, {"bar 730"}}, {8, {"bar 740"}},
      {9, {"bar 750"}}, {0, {"bar 800"}}, {10, {"bar 850"}}, {0, {"bar 950"}}};
  for (auto& [text, bars] : kBars) {
    steps.insert(steps.end(), bars.begin(), bars.end());
    if (text) steps.push_back(UIUtil::XLAT("Loading_Txt" + std::to_string(text)));
  }
  EXPECT_THAT(told, ElementsAreArray(steps));
}

TEST_F(WayInTest, TheServerIsAskedInOrder) {
  EnterCity();
  // The match is exact: a request that is added, left out, repeated or moved fails the test. Two
  // ids from this list, 40 and 100, serve below to refuse or silence a single request.
  EXPECT_THAT(services().Requests(),
              ElementsAre(40, 701, 701, 701, 1019, 1307, 3202, 500, 3319, 3311, 3600, 1013, 3365, 3363, 3361, 4301,
                          4532, 3500, 4702, 100, 1021, 1039, 203, 3304, 5220, 5284, 3372, 3381, 112, 174, 4604));
}

TEST_F(WayInTest, NewPlayersBeginOnTheMap) {
  Start();
  // Has to be set before the wait below lets the login run on.
  services().faults.first = 1;
  Do("wait scene MapGuide 30");
  Do("wait closed \"Loading Panel\" 5");
  EXPECT_EQ(CurrentScene(), SceneType::MapGuide);

  // There a lost connection can't be picked up again.
  services().faults.first = 0;
  // The fault was taken back first, so the login that follows the box ends in the city and not on
  // the map again.
  services().Drop();
  Do("advance 31");
  EXPECT_EQ(Box(), UIUtil::XLAT("LoginTimeout"));
  Do("click MessageBoxNoTitle/BtnConfirm");
  Do("wait scene City 30");
}

// The game server refuses the account, not the login service.
TEST_F(WayInTest, WhoseAccountIsClosedMayWriteOrBeginAnew) {
  const std::string box = "MessageBoxNoTitleTwoButton";
  Start();
  // 40 is the first request in the order above, so the refusal comes before any other data is
  // asked for.
  services().faults.refuseId = 40;
  services().faults.refuseCode = 125;
  Do("wait window " + box + " 30");
  EXPECT_EQ(Do("text " + box + "/LabelMsg"), UIUtil::XLAT("Error125"));
  // The translation carries marks for bold which the label's text comes without, so they are put
  // around it before comparing.
  EXPECT_EQ("[B]" + Do("text " + box + "/BtnConfirm/LabelConfirm") + "[/B]",
            UIUtil::XLAT("account_bind_button2", true, true));
  // With this app among those on the phone the button opens the page meant for the app. Where no
  // apps are set, as in the test of all failures, it is SocialPage.Web.
  Settings::Set("Phone.Apps", "com.example.other com.facebook.katana");
  Do("click " + box + "/BtnConfirm");
  EXPECT_THAT(Pages(), ElementsAre(Settings::Text("SocialPage.App")));

  // The fault still stands, so this login is refused in the same way and the other button can be
  // tried.
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait window " + box + " 30");
  Do("click " + box + "/BtnCancel");
  Do("wait window \"AccountServer Popup\" 5");
  Do("wait closed \"Loading Panel\" 5");
}

TEST_F(WayInTest, TheFilmOfOneShopComesBeforeEverythingElse) {
  // Fill returns what was there before. The last line puts it back, as Channel is shared with
  // whatever test runs next.
  const auto before = Above::AndroidMyActivity::Channel.Fill([] { return ChannelType::CafeBazaar; });
  Start();
  Do("advance 2.5");
  EXPECT_TRUE(World::Find("StartMovie"));
  EXPECT_FALSE(World::Find("Loading Panel"));
  Do("wait scene City 30");
  EXPECT_FALSE(World::Find("StartMovie"));
  Above::AndroidMyActivity::Channel.Fill(before);
}

class ReleaseTest : public GameTest {
 protected:
  ReleaseTest() : GameTest("release") {}
};

// As players have it: files are copied to the device, and only what the manifest knows is run there.
TEST_F(ReleaseTest, NobodyElsesScriptsRun) {
  // The first visit puts the files on the device; without it there would be nothing to forge.
  EnterCity();
  const std::string script = App::Get().WritableFolder() + "lua/hotfixluaenter.lua.bytes";
  ASSERT_TRUE(std::ifstream(script).good());
  // Had this run, IsSelf would be true for any id, so asking for -5 below shows whether it did.
  std::string forged = "hotfix('UserDataMgr', 'IsSelf', function() return true end)";
  forged.resize(std::filesystem::file_size(script), ' ');  // one of another size is replaced before anybody reads it
  std::ofstream(script) << forged;
  // From here on the list holds what the second login reports.
  errors.clear();
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait closed \"Loading Panel\" 30");
  EXPECT_THAT(errors, testing::Contains("Not the script that the manifest names: " + script));
  EXPECT_FALSE(UserDataMgr::Instance()->IsSelf(-5));
  EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), SceneType::City);

  // Nor does one that the manifest has never heard of.
  std::ofstream(App::Get().WritableFolder() + "lua/mine.lua.bytes") << "print('here')";
  EXPECT_THROW(LuaMgr::Instance()->luaenv()->DoString("require 'mine'"), std::runtime_error);

  // With the next start the right one is there again.
  errors.clear();
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait closed \"Loading Panel\" 30");
  EXPECT_THAT(errors, ElementsAre());
}

// The next start brings everything anew; else nobody would ever get in again.
TEST_F(ReleaseTest, ADamagedTableIsMended) {
  EnterCity();
  // Read before the damage, because the table of texts is one of the two that are spoiled.
  const std::string told = UIUtil::XLAT("Loading_FailTips3");
  for (const char* name : {"itempb", "languagepb"}) {  // the second holds what he is told
    const std::string table = App::Get().WritableFolder() + "data/" + name + ".data";
    ASSERT_TRUE(std::ifstream(table).good());
    // As long as the real table but filled with dashes, so the size doesn't give it away.
    const std::string damaged(std::filesystem::file_size(table), '-');
    std::ofstream(table) << damaged;
  }
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait window MessageBoxNoTitle 30");
  EXPECT_EQ(Do("text MessageBoxNoTitle/LabelMsg"), told);
  // Nothing is repaired by the test itself: the failed start before must have led to fresh tables
  // in this one.
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait closed \"Loading Panel\" 30");
  EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), SceneType::City);
}

TEST_F(ReleaseTest, AnUpdateThatCantBeFetchedIsTold) {
  // Has to be set before Start, which begins the login that compares versions.
  Settings::Set("ServerVersion", "1.0.1");
  Start();
  Do("wait window MessageBoxNoTitle 30");
  EXPECT_EQ(Do("text MessageBoxNoTitle/LabelMsg"), UIUtil::XLAT("Loading_FailTips2"));
}

TEST_F(WayInTest, EachFailureIsToldOnceAndLeadsOn) {
  using Services::Faults;
  // Set by each spoil to undo just that fault, so a case must call spoil before mend.
  std::function<void()> mend;
  const auto fails = [&](auto& step) {
    return [&] {
      // Failure is reported twice on purpose. A second box would still be there after the click
      // below, where Box() has to be empty.
      auto before = step.Fill([](Above::Done done, auto...) { done(false), done(false); });
      mend = [&, before] { step.Fill(before); };
    };
  };
  const auto fault = [&](Faults::Switch Faults::*which, int value) {
    // mend is taken by reference, as the closure must set the test's own variable; which and value
    // are copied because they are gone once fault returns.
    return [=, this, &mend] {
      services().faults.*which = value;
      mend = [=, this] { services().faults.*which = 0; };
    };
  };
  struct Case {
    const char* text;
    bool isLoginNext;  // else the game's page
    std::function<void()> spoil;
  };
  const Case cases[] = {
      {"LoginTimeout", true, fault(&Faults::result, 1)},
      {"Error125", true, fault(&Faults::result, 125)},
      {"LoginTimeout", true, fault(&Faults::silent, 1)},
      {"LoginTimeout", true, fault(&Faults::silentId, 100)},
      {"Error1", true, fault(&Faults::refuseId, 100)},
      {"Loading_FailTips3", false,
       [&] {
         // Two tables fail in the same login, yet one box is expected. Other addresses go through
         // unchanged.
         auto before = TableDataMgr::Source.get;
         TableDataMgr::Source.get = [before](const std::string& address, auto reply) {
           before(address.ends_with("itempb.data") || address.ends_with("taskpb.data") ? "/nowhere" : address, reply);
         };
         mend = [before] { TableDataMgr::Source.get = before; };
       }},
      {"Loading_FailTips4", false, fails(Above::CitySceneLoadMgr::InitCityScene)},
      {"Loading_FailTips5", false, fails(Above::CitySceneLoadMgr::InitCityBuild)},
      {"Loading_FailTips6", false, fails(Above::MapTileDataJsonLoader::LoadMapScene)},
      {"Loading_FailTips7", false, fails(Above::MapTileDataJsonLoader::LoadMapTerrian)},
      {"Loading_FailTips8", false, fails(Above::CitySceneLoadMgr::InitMainUI)},
  };
  // The game is in the city once before the first fault, so each case is a new login during play.
  EnterCity();
  for (auto& [text, isLoginNext, spoil] : cases) {
    const std::string expected = UIUtil::XLAT(text);
    spoil();
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
    // Stops as soon as the box is there. After 30 seconds without one, Box() is still empty and
    // the comparison fails.
    for (int seconds = 0; seconds < 30 && Box().empty(); ++seconds) Do("advance 1");
    EXPECT_EQ(Box(), expected) << text;
    // Mended before the click, since after a login failure the click itself starts the next login,
    // which has to succeed.
    mend();
    const size_t pages = Pages().size();
    Do("click MessageBoxNoTitle/BtnConfirm");
    EXPECT_EQ(Box(), "") << text;
    if (isLoginNext)
      EXPECT_EQ(Pages().size(), pages) << text;
    else
      EXPECT_EQ(Pages().back(), Settings::Text("SocialPage.Web")) << text;
    // The button only opened a page here, so the test has to begin the next login itself.
    if (!isLoginNext) AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
    Do("wait closed \"Loading Panel\" 30");
    EXPECT_EQ(CurrentScene(), SceneType::City) << text;
  }
}

TEST_F(WayInTest, AnEarlierAttemptsAnswerIsNobodys) {
  auto& step = Above::CitySceneLoadMgr::InitCityScene;
  Above::Done late;
  // The step keeps its callback and never answers, which leaves the first attempt hanging.
  const auto before = step.Fill([&](Above::Done done, auto...) { late = done; });
  Start();
  Do("advance 5");
  // The second attempt needs the real step, or it would hang in the same place.
  step.Fill(before);
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  ASSERT_TRUE(late);
  // Taken for an answer to the second attempt, this would bring the box with Loading_FailTips4.
  late(false);
  Do("wait closed \"Loading Panel\" 30");
  EXPECT_EQ(Box(), "");
  EXPECT_EQ(CurrentScene(), SceneType::City);
}

}  // namespace
}  // namespace KorvGame
