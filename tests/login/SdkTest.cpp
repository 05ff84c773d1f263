// What the services outside the game are told, and what their answers do.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "login/AccountDataMgr.h"
#include "login/FromAbove.h"
#include "login/sdk/AIHelpMgr.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "login/sdk/FacebookMgr.h"
#include "login/sdk/InstagramMgr.h"
#include "login/sdk/OutsideSDKs.h"
#include "model/shop/AndroidMyActivity.h"
#include "state/UserDataMgr.h"
#include "util/EnumName.h"

namespace KorvGame {
namespace {

using Outside::Calls;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Calls() collects what the game tells the outside services. It is emptied once the city is
// entered, so that a test begins with its own calls.
class SdkTest : public GameTest {
 protected:
  SdkTest() {
    EnterCity();
    Calls().clear();
  }
  ~SdkTest() override {
    // Channel outlives the test, so the function it had before the first UseChannel() is put back;
    // a test that left it alone has nothing to restore.
    if (before) Above::AndroidMyActivity::Channel.Fill(*before);
  }
  void UseChannel(ChannelType channel) {
    // Fill() hands back the function it replaces. Just the first one is kept, since from the
    // second call on that is a lambda of this test.
    auto last = Above::AndroidMyActivity::Channel.Fill([channel] { return channel; });
    if (!before) before = last;
    SDKMgr::InitChannel();
  }
  // Taking empties the list as well, so an expectation covers the calls made since the last
  // Take().
  static std::vector<std::string> Take() { return std::exchange(Calls(), {}); }

 private:
  std::optional<std::function<ChannelType()>> before;
};

TEST_F(SdkTest, SigningInEndsSignedOut) {
  struct Case {
    TokenType kind;
    std::string answer, id, email;
    std::string account;  // token and e-mail; "none"
    std::vector<std::string> calls;
  };
  const std::string logIn = "Facebook LogIn public_profile,email,user_friends";
  // An ok without an id still has to sign out, though it yields no account; after fail or cancel
  // nobody is signed in, and no sign-out may follow.
  for (auto& [kind, answer, id, email, account, calls] :
       {Case{TokenType::Google, "ok", "g1", "a@b", "g1 a@b", {"Google SignIn", "Google SignOut"}},
        Case{TokenType::Google, "ok", "", "", "none", {"Google SignIn", "Google SignOut"}},
        Case{TokenType::Google, "fail", "g1", "a@b", "none", {"Google SignIn"}},
        Case{TokenType::Facebook, "ok", "f1", "", "f1 ", {logIn, "Facebook LogOut"}},
        Case{TokenType::Facebook, "ok", "", "", "none", {logIn, "Facebook LogOut"}},
        Case{TokenType::Facebook, "cancel", "f1", "", "none", {logIn}}}) {
    const std::string who = kind == TokenType::Google ? "Google" : "Facebook";
    Settings::Set(who + ".SignIn", answer);
    Settings::Set(who + ".Id", id);
    Settings::Set(who + ".Email", email);
    std::vector<std::string> got;
    AccountDataMgr::GetThirdToken(kind, [&](auto vo) { got.push_back(vo ? vo->Token + " " + vo->Email : "none"); });
    Frames(2);
    // One element: the callback has to come exactly once, with a null for a sign-in that gave
    // nothing.
    EXPECT_THAT(got, ElementsAre(account));
    EXPECT_EQ(Take(), calls);
  }
}

// The campaign has to be set before Start(), so this test cannot build on SdkTest, whose
// constructor has already entered the city.
class CampaignTest : public GameTest {};

TEST_F(CampaignTest, TheGameHearsWhatBroughtThePlayer) {
  Settings::Set("AppsFlyer.Campaign", "a poster");
  Calls().clear();
  Start();
  Do("wait log \"a poster\" 5");
  EXPECT_THAT(Calls(), Contains(testing::EndsWith(" AppsFlyerTrackerCallbacks")));  // on the object of that name
}

// The phone says where the game was installed from, and one such place has its own way of signing in.
TEST_F(SdkTest, ThePhoneDecidesHowPlayersSignInAndPay) {
  std::vector<std::string> ids;
  // This callback must stay silent: the list checked at the end has two entries, both from the
  // calls after the loop.
  InstagramMgr::SignIn([&](const std::string& id) { ids.push_back(id); });  // not on this channel
  // NULL is what was set before the round, so it means that no country was taken over: not an
  // empty one, and not on CafeBazaar.
  for (auto& [channel, country, told] :
       {std::tuple{"BluePay", "TH", "TH"}, {"BluePay", "", "NULL"}, {"CafeBazaar", "TH", "NULL"}}) {
    Settings::Set("Phone.Channel", channel);
    Settings::Set("Phone.Country", country);
    UserDataMgr::Instance()->SetPhoneCountryId("NULL");
    SceneObject* game = SceneObject::New("Game");  // as at a start
    game->Add<AndroidMyActivity>();
    game->Destroy();
    SDKMgr::InitChannel();
    EXPECT_EQ(EnumName(SDKMgr::Channel()), channel);
    EXPECT_EQ(UserDataMgr::Instance()->PhoneCountryId(), told);
  }
  Frames();
  // The table's last row leaves the channel at CafeBazaar, where Instagram does answer; a
  // cancelled sign-in calls back too, with an empty id.
  for (const char* answer : {"ok", "cancel"}) {
    Settings::Set("Instagram.SignIn", answer);
    InstagramMgr::SignIn([&](const std::string& id) { ids.push_back(id); });
    Frames(2);
  }
  EXPECT_THAT(ids, ElementsAre("instagram-player-1", ""));
}

TEST_F(SdkTest, InvitationsAndSharedLinks) {
  auto facebook = FacebookMgr::Instance();
  facebook->FBInvite("", "picture", {});
  EXPECT_THAT(Take(), IsEmpty()) << "no link yet";
  Settings::Set("Facebook.AppLink", "https://korv.invalid/in");
  // The link is asked for here and its answer comes some frames later; until then FBInvite() has
  // nothing to send and makes no call.
  facebook->FBGetAPPLinkUrl();
  Frames(2);
  facebook->FBInvite("", "picture", {});
  EXPECT_THAT(Take(), Contains("Facebook Invite https://korv.invalid/in picture"));

  for (auto& [answer, good] : {std::pair{"ok", true}, {"cancel", false}, {"fail", false}}) {
    Settings::Set("Facebook.Share", answer);
    // Left empty, the result tells a callback that did not come from one that said false.
    std::optional<bool> result;
    FacebookMgr::Share("https://korv.invalid", [&](bool isGood, std::string) { result = isGood; });
    Frames(2);
    EXPECT_EQ(result, good) << answer;
  }
  std::string why;
  facebook->GetMyInfo([&](bool, const std::string& text) { why = text; });
  EXPECT_EQ(why, "GetMyInfo - Not Login in");
}

TEST_F(SdkTest, HelpLinksOpenWhatTheirRowSays) {
  AIHelpMgr::SetUserData("en", "Anna", "7", "12");
  Take();
  // The conversation rows repeat the four values given to SetUserData(). An empty call marks a
  // path that may open nothing.
  for (auto& [path, call] :
       std::map<std::string, std::string>{{"SystemService", "AIHelp ShowConversation en,Anna,7,12 1"},
                                          {"GameForum", "AIHelp ShowQuestions server1,pay3 1"},
                                          {"HelpBar", "AIHelp ShowConversation en,Anna,7,12 1"},
                                          {"HelpMail", "AIHelp ShowQuestion mail 12,pay3 1"},
                                          {"nowhere", ""}}) {
    AIHelpMgr::ProcessUIPath(path);
    EXPECT_EQ(Take(), call.empty() ? std::vector<std::string>() : std::vector{call}) << path;
  }
}

TEST_F(SdkTest, EachStatisticsHearsWhatItWants) {
  UserDataMgr::Instance()->SetIsFirst(false);
  DataStatisticsMgr::UserRegister();
  EXPECT_THAT(Take(), ElementsAre("Facebook LogEvent CompletedRegistration RegistrationMethod=Registration"));
  DataStatisticsMgr::OnCastleLevelUp(5);
  EXPECT_THAT(Take(), ElementsAre("Facebook LogEvent CastleLevelUp5 CastleLevelUp5=5",
                                  "AppsFlyer Track CastleLevelUp5 Level=5"));
  for (auto& [step, calls] : {std::pair{100, 0}, {101, 1}, {19003, 2}}) {
    DataStatisticsMgr::OnGuideCompleted(step);
    EXPECT_EQ(Take().size(), size_t(calls)) << step;
  }
  const std::string track = "AppsFlyer Track Purchase ContentId=3,ContentType={0},Currency=USD,Quantity=1,Revenue=4.99";
  // The name fills the {0} of track. Google's purchase goes to both services, Samsung's to
  // AppsFlyer alone, and Ostrel, whose name is empty here, expects no call.
  for (auto& [channel, name, isLogged] : {std::tuple{ChannelType::Google, "Google", true},
                                          {ChannelType::Samsung, "Samsung", false},
                                          {ChannelType::Ostrel, "", false}}) {
    UseChannel(channel);
    DataStatisticsMgr::OnChargeSuccess(DataStatisticsMgr::InitSdkData("order", 3, 4.99f));
    std::vector<std::string> calls;
    if (isLogged) calls.push_back("Facebook LogPurchase 4.99 USD");
    if (*name) calls.push_back(Format(track, name));
    EXPECT_EQ(Take(), calls) << int(channel);
  }
}

}  // namespace
}  // namespace KorvGame
