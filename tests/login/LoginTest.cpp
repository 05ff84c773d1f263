// From the first window, or without one, into the game.

#include <gmock/gmock.h>

#include <fstream>

#include "../GameTest.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "login/AccountDataMgr.h"
#include "login/FromAbove.h"
#include "login/LoginRequests.h"
#include "login/LoginServerMgr.h"
#include "net/Json.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketController.h"
#include "scenes/SceneMgr.h"
#include "services/WebFeature.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/Random.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Puts something else in the place of a function that everybody calls, for one test.
template <class F>
struct Instead {
  // std::exchange stores the old function and puts in the new one in a single step. The object
  // needs a name that lasts for the whole test, since its destructor undoes the change.
  Instead(F& place, F other) : place(place), before(std::exchange(place, std::move(other))) {}
  ~Instead() { place = before; }
  // The & belongs to place alone: place refers to the shared function, before is a copy of what it
  // held.
  F &place, before;
};

// Does not enter the game by itself, because the tests differ in what they prepare before or
// during the entry.
class LoginTest : public GameTest {
 protected:
  LoginTest() {
    Settings::Set("LoginSalt", "salt");
    Preferences::SetText("DeviceID", "phone");
  }
  static std::string Label(const std::string& key) { return UIUtil::XLAT(key); }
  // What the session itself has asked since; features have questions of their own.
  std::vector<int> Session(size_t since = 0) {
    // since is a position in the full list of requests, not among the four kept here. With 12
    // requests already made, Session(12) passes over those 12 and then picks out 40, 100, 112 and
    // 174.
    std::vector<int> asked;
    for (int id : services().Requests())
      if (since > 0)
        --since;
      else if (id == 40 || id == 100 || id == 112 || id == 174)
        asked.push_back(id);
    return asked;
  }
};

TEST_F(LoginTest, TheDeviceSignsInByItself) {
  // This file marks a later start, which is why the device fields in the expected text are null or
  // 0. It has to exist before EnterCity signs in.
  std::ofstream(App::Get().WritableFolder() + "token.data");  // not its first start
  EnterCity();
  // The text is compared as a whole, so the order of the fields and the way unset ones are written
  // count too.
  EXPECT_EQ(Net::ToJson(LoginServerMgr::LoginInfo()),
            R"({"loginType":0,"channelId":1,"versionCode":0,"token":"phone","email":"phone","deviceId":"phone",)"
            R"("driveInfo":{"deviceModel":null,"deviceType":null,"operatingSystem":null,"deviceCPU":null,)"
            R"("deviceGPU":null,"systemMemorySize":0,"graphicsMemorySize":0,"maxTextureSize":0,"height":0,"width":0},)"
            R"("sign":"f5442a1a130fb7349e74c9cf91607958"})");
  EXPECT_THAT(Session(), ElementsAre(40, 100, 112, 174));
  EXPECT_EQ(UserDataMgr::Instance()->UserID(), 10001);
}

TEST_F(LoginTest, OnlyTheFirstStartTellsOfTheDevice) {
  EnterCity();
  // No token.data is written beforehand here, so the sign-in carries real values such as the
  // screen width of 720.
  EXPECT_GT(LoginServerMgr::LoginInfo()->driveinfo().systemmemorysize(), 0);
  EXPECT_EQ(LoginServerMgr::LoginInfo()->driveinfo().width(), 720);
  EXPECT_FALSE(LoginReq()->driveinfo().has_devicemodel());
}

TEST_F(LoginTest, AfterAFailureTheOtherHostIsAsked) {
  // Makes the choice among hosts predictable: the lowest value picks the first one, which is the
  // dead one below.
  Instead first(Random::Range, {[](int low, int) { return low; }});
  Start();
  // Two hosts, separated by a space. Nothing is expected to listen on port 1, so the first attempt
  // fails.
  Settings::Set("LoginHost.Test", "http://127.0.0.1:1 " + services().LoginAddress());
  Do("wait window MessageBoxNoTitle 20");
  EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), SceneType::Start);
  // Range still returns its lowest value, so reaching the city now is not luck: the failure itself
  // has to move the game on to the second host.
  Do("click MessageBoxNoTitle/BtnConfirm");
  Do("wait scene City 30");
}

TEST_F(LoginTest, RepliesThatLetNobodyIn) {
  EnterCity();
  struct Case {
    Services::Json reply;
    NetErrorType result;
  };
  const Services::Json server = {{"id", 1}};
  // Success takes a result of 0, a server, and no unknown field. The fourth case differs from the
  // last by "colour" alone and still fails.
  for (auto& [reply, result] : {Case{{{"result", 125}}, NetErrorType::Disable},
                                Case{{{"result", 1}, {"server", server}}, NetErrorType::ConnectFail},
                                Case{{{"result", 0}}, NetErrorType::ConnectFail},
                                Case{{{"result", 0}, {"server", server}, {"colour", 1}}, NetErrorType::ConnectFail},
                                Case{{{"result", 0}, {"server", server}}, NetErrorType::Success}}) {
    auto before = Services::OnPost("/loginservice/login", [&](auto&, auto&) { return reply; });
    // A list rather than a single value, so that a callback coming twice or not at all fails the
    // test as well.
    std::vector<NetErrorType> results;
    LoginServerMgr::ConnectLoginServer([&](NetErrorType r, const LoginResp*) { results.push_back(r); });
    Frames(3);
    EXPECT_THAT(results, ElementsAre(result)) << reply;
    // Put back within the round, because the lambda refers to this round's reply.
    Services::OnPost("/loginservice/login", before);
  }
}

TEST_F(LoginTest, AClosedKingdomCountsDownAndLetsNobodyIn) {
  Start();
  // The kingdom is closed and says that it opens in 3 seconds.
  services().faults.state = 5;
  services().faults.opensIn = 3;
  Do("wait window \"ServerMaintenance Panel\" 20");
  std::vector<std::string> shown;
  // Looks 60 times, 0.1 seconds apart, and notes a text when it differs from the last. Six seconds
  // cover the countdown from 3 to 0 and show that it then stays at 0.
  for (int i = 0; i < 60; ++i) {
    const std::string text = Do("text \"ServerMaintenance Panel/SprBg/Desc\"");
    if (shown.empty() || shown.back() != text) shown.push_back(text);
    Do("advance 0.1");
    // About two seconds in, a tap beside the panel and a second notice with 90 seconds arrive.
    // Neither may close the panel or restart the count, or shown would hold more than the four
    // texts.
    if (i == 20) {
      Do("tap 360 1200");  // beside it
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SERVERMAINTENANCE, 90);
    }
  }
  const std::string left = Label("LeftTime") + "00:00:0";
  EXPECT_THAT(shown, ElementsAre(left + "3", left + "2", left + "1", left + "0"));
  // No request of a session has gone out, yet the account from the login is saved.
  EXPECT_THAT(services().Requests(), ElementsAre());
  EXPECT_TRUE(LoginDataMgr::LoadAccount());
  Do("click \"ServerMaintenance Panel/SprBg/ConfirmBtn\"");
  EXPECT_TRUE(App::Get().IsQuitting());
}

// ---- the login window ----

class LoginWindowTest : public LoginTest {
 protected:
  // GameLogin makes the game stop at the login window instead of signing in with the device. The
  // settings have to be there before Start.
  LoginWindowTest() {
    Settings::Set("GameLogin", "Login");
    Settings::Set("LoginServers", "Local");
    Settings::Set("LoginHost.Local", "http://127.0.0.1:7000");
    Start();
    Do("wait window \"Login Panel\" 20");
    Do("advance 1");
  }
  ~LoginWindowTest() override { Settings::Set("LoginServers", ""); }
};

TEST_F(LoginWindowTest, TakesANameAndTheNumberOfAKingdom) {
  // The key is the Chinese text itself: an account may have one underscore, with the kingdom's ID
  // to its right.
  const std::string shape = Label("帐号只能有一个下划线且右侧为王国ID");
  // After the empty name come four breaches of that shape: no number, a letter, two underscores,
  // and a number beyond the 2147483647 that a 32-bit int can hold.
  for (auto& [typed, box] : {std::pair{std::string(), Label("AccountInput")},
                             {"anna_", shape},
                             {"anna_b", shape},
                             {"anna_1_2", shape},
                             {"anna_99999999999", shape}}) {
    Do("type \"Login Panel/User\" \"" + typed + "\"");
    Do("click \"Login Panel/LoginBtn\"");
    Do("advance 0.6");
    EXPECT_EQ(Do("text MessageBoxNoTitle/LabelMsg"), box) << typed;
    Do("click MessageBoxNoTitle/BtnConfirm");
    Do("advance 0.6");
  }
  Do("type \"Login Panel/User\" anna_7");
  Do("click \"Login Panel/LoginBtn\"");
  Do("wait scene City 30");
  Do("wait closed \"Login Panel\" 1");
  EXPECT_EQ(GameServerMgr::GetMyKingdomID(), "7");
  // A typed account signs in with channel 0 and version 2, where the device in
  // TheDeviceSignsInByItself uses 1 and 0.
  EXPECT_EQ(LoginServerMgr::LoginInfo()->channelid(), 0);
  EXPECT_EQ(LoginServerMgr::LoginInfo()->versioncode(), 2);

  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait window \"Login Panel\" 20");
  Do("advance 1");
  EXPECT_EQ(Do("text \"Login Panel/User/Name\""), "anna_7");
  // Until this click the name is remembered, kingdom number included. Afterwards the reopened
  // window shows the hint of an empty field.
  Do("click \"Login Panel/Remember\"");
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("advance 1");
  EXPECT_EQ(Do("text \"Login Panel/User/Name\""), Label("AccountInput"));
}

TEST_F(LoginWindowTest, ARefusedAccountCanBeTriedAgain) {
  Do("type \"Login Panel/User\" anna");
  // The name is typed once, before the loop, so it has to survive both refusals. 0 comes last
  // because it lets the player in, and no box follows.
  for (int result : {125, 1, 0}) {
    services().faults.result = result;
    Do("click \"Login Panel/LoginBtn\"");
    if (result == 0) break;
    Do("wait text MessageBoxNoTitle/LabelMsg \"" + Label(result == 125 ? "Error125" : "LoginTimeout") + "\" 20");
    Do("advance 1");
    Do("click MessageBoxNoTitle/BtnConfirm");
    Do("wait window \"Login Panel\" 5");
    Do("advance 1");
  }
  Do("wait scene City 30");
}

TEST_F(LoginWindowTest, TheEndpointIsChosenAndRemembered) {
  EXPECT_EQ(Do("text \"Login Panel/ServerBtn/Name\""), "Test");
  Do("click \"Login Panel/ServerBtn\"");
  Do("advance 1");
  // Closing the list this way must leave it usable, so it is opened again before a choice is made.
  Do("tap 360 1200");  // tapped away
  Do("wait closed \"ServerList Panel\" 1");
  Do("advance 1");
  Do("click \"Login Panel/ServerBtn\"");
  Do("advance 1");
  Do("click \"ServerList Panel/ScrollView/Grid/Local\"");
  Do("wait closed \"ServerList Panel\" 1");
  EXPECT_EQ(Do("text \"Login Panel/ServerBtn/Name\""), "Local");
  // The choice shows in three places: on the button, in the host that will be asked, and in the
  // preferences under its name.
  EXPECT_EQ(LoginServerMgr::ServerInfo()->ServerHost(), "http://127.0.0.1:7000");
  EXPECT_EQ(Preferences::GetText("ServerName"), "Local");
}

// ---- entering, for the first time and again ----

class EntryTest : public LoginTest {
 protected:
  // Notes each call of an operation that features provide.
  template <class... A>
  void Hear(const std::string& name, Above::Operation<void(A...)>& operation) {
    // The heard operation does not call the one it replaces, so the feature's own work is left out
    // while a test listens.
    auto before = operation.Fill([this, name](A... values) {
      std::string call = name;
      // Arguments are added as integers if all of them are arithmetic: 701 called with 3 gives
      // "701 3", and true becomes 1. Without arguments the bare name is noted.
      if constexpr ((std::is_arithmetic_v<A> && ...)) ((call += " " + std::to_string(int(values))), ...);
      heard.push_back(call);
    });
    restore.push_back([&operation, before] { operation.Fill(before); });
  }
  // The replacements hold a pointer to this fixture and must be gone before it is.
  ~EntryTest() override {
    for (auto& put : restore) put();
  }
  std::vector<std::string> heard;
  std::vector<std::function<void()>> restore;
};

TEST_F(EntryTest, QuestionsHaveTheirOrder) {
  using namespace Above;
  // What is asked last has to be here too, or the wrong order would go unseen.
  Hear("701", BagProxy::SendQueryBagReq), Hear("1019", ChatProxy::SendBlackListReq);
  // The order of these lines has no effect, since a name is noted when its operation is called.
  // They do have to come before EnterCity.
  Hear("1307", MailProxy::SendQueryRemindReq), Hear("3202", MapMarkProxy::SendFetchMarkReq);
  Hear("500", TaskProxy::SendQueryTaskListReq), Hear("3319", UnionGiftProxy::SendQueryPersonalGiftListReq);
  Hear("3311", UnionGiftProxy::SendQueryUnionGiftListReq), Hear("3600", LionProxy::SendLionListReq);
  Hear("1013", ChatProxy::SendChatHistoryReq), Hear("3365", ActivityChargeProxy::SendAffordGiftReq);
  Hear("3363", ActivityChargeProxy::SendDailyDiscountReq), Hear("3361", ActivityChargeProxy::SendRechargeDiscountReq);
  Hear("4301", EquipProxy::SendActiveEquipsReq), Hear("4532", ActivityCentricProxy::Send7DayEndTimeReq);
  Hear("3500", PVEProxy::SendPVEStageListReq), Hear("4702", ResTowerProxy::SendResTowerActReq);
  Hear("1021", ChatProxy::SandNoticeHistoryReq), Hear("1039", ChatProxy::SendPrivateIdsReq);
  Hear("3304", GiftBagProxy::SendOnLineGiftReq), Hear("5220", MarchProxy::SendMarchQueueInfoReq);
  Hear("5284", MapProxy::SendReconEntityListReq), Hear("3372", WelfareProxy::SendFreshGrowthFundReq);
  Hear("3381", WelfareProxy::SendSingleBillActReq), Hear("chat", ChatDataCenter::Init);
  Hear("guide", NewbieGuideDataMgr::Init);
  EnterCity();
  // ElementsAre also fails on a missing or an extra call. The chat is set up before the first
  // question, and the guide begins after the last.
  EXPECT_THAT(heard, ElementsAre("chat", "701 0", "701 1", "701 3", "1019 0", "1307", "3202", "500", "3319", "3311",
                                 "3600", "1013 0", "3365 1", "3363", "3361", "4301", "4532", "3500", "4702", "1021",
                                 "1039", "3304", "5220", "5284", "3372", "3381", "guide"));
}

TEST_F(EntryTest, ANewPlayerBeginsWithThePrologue) {
  Start();
  // Marks the player as new, and the way then leads to MapGuide instead of City.
  services().faults.first = 1;
  Do("wait scene MapGuide 30");
}

TEST_F(EntryTest, ALostConnectionLeadsBackIntoTheScene) {
  using namespace Above;
  EnterCity();
  // Listening starts after EnterCity, so the first entry is built for real and leaves nothing in
  // heard.
  Hear("city", CitySceneController::InitControlObj), Hear("stage", PVESceneController::InitControlObj);
  Hear("view", MapProxy::SendUpdateViewReq), Hear("guide ends", NewbieGuideDataMgr::Close);
  struct Case {
    SceneType scene;
    std::vector<std::string> built;
    std::vector<int> asked;
  };
  // Request 112, part of a first sign-in, is not repeated after a lost connection. 174 is missing
  // for the city but asked for the map and the stage.
  for (auto& [scene, built, asked] : {Case{SceneType::City, {"guide ends", "city 1"}, {40, 100}},
                                      Case{SceneType::Map, {"view", "guide ends"}, {40, 100, 174}},
                                      Case{SceneType::PVEStage, {"stage", "guide ends"}, {40, 100, 174}}}) {
    // Sets the type without loading the scene, which is enough for the reconnection to choose what
    // it rebuilds.
    SceneMgr::Instance()->SetCurrSceneType(scene);
    heard.clear();
    // Taken just before the connection is lost, so that Session leaves out the requests of earlier
    // rounds.
    const size_t before = services().Requests().size();
    Net::SocketController::Instance()->InitReconnect();
    Do("advance 1");
    EXPECT_FALSE(Net::SocketController::Instance()->IsReconnect());
    EXPECT_EQ(heard, built);
    EXPECT_EQ(Session(before), asked);
  }
  services().faults.state = 6;
  Net::SocketController::Instance()->InitReconnect();
  Do("advance 1");
  EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), SceneType::Start) << "nobody gets into this kingdom now";
}

}  // namespace
}  // namespace KorvGame
