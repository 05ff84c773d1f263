// The account windows, played as a player would: tying and untying, changing to another game, a new one elsewhere.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "login/AccountDataMgr.h"
#include "login/AccountServerDataMgr.h"
#include "login/FromAbove.h"
#include "login/LoginServerMgr.h"
#include "login/LoginService.pb.h"
#include "services/WebFeature.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr const char* kAsk = "MessageBoxTitleTwoButton";
constexpr const char* kTell = "MessageBoxTitle";

// Each test starts inside the city on the device "phone". The helpers drive the windows with text
// commands and let game time pass after a click, so that the next command finds its effect.
class AccountWindowsTest : public GameTest {
 protected:
  AccountWindowsTest() {
    Settings::Set("LoginSalt", "salt");
    Preferences::SetText("DeviceID", "phone");
    EnterCity();
  }
  // A changed setting would reach the next test: WhatFailsChangesNothing makes the Google sign-in
  // cancel.
  ~AccountWindowsTest() override {
    for (const char* service : {"Google.SignIn", "Facebook.SignIn"}) Settings::Set(service, "ok");
  }
  static std::string Label(const std::string& key, bool isButton = false) {
    return StripMarkup(UIUtil::XLAT(key, isButton, isButton));
  }
  // Having no saved account also counts as Default, so Default alone does not prove that one is
  // there.
  static TokenType SavedKind() {
    const auto account = LoginDataMgr::LoadAccount();
    return account ? account->TokenType : TokenType::Default;
  }

  // The message is read first, because the click closes the box.
  std::string Answer(const std::string& box, const std::string& button) {
    const std::string message = Do("text " + box + "/LabelMsg");
    Do("click " + box + "/Btn" + button);
    Do("advance 0.1");
    return message;
  }
  void OpenBinding() {
    Do("send show_account_set_wnd");
    Do("click \"AccountSetting Panel/topWid/bindingAccountSpr/bindBtn\"");
    Do("advance 0.1");
  }
  // Needs the panel that OpenBinding leaves open. The same click ties a free service and asks
  // about untying one that is already tied.
  void Bind(const std::string& name) {
    Do("click \"BindAccount Panel/Account\" \"" + name + "\"");
    Do("advance 0.1");
  }
  void Switch(const std::string& name) {
    Do("send show_switch_account_wnd");
    Do("advance 0.1");
    Do("click \"SwitchAccount Panel/Account\" \"" + name + "\"");
    Do("advance 0.1");
  }
  void ChooseKingdom(const std::string& group, int number) {
    Do("send show_account_server_wnd");
    Do("advance 0.1");
    Do("click \"AccountServer Popup/Bg/ServerList\" \"" + group + "\"");
    Do("advance 0.1");
    Do("click \"AccountServer Popup/Bg/KingList\" \"Kingdom " + std::to_string(number) + "\"");
    Do("advance 0.1");
  }
  // The panel has to be seen open before its closing is awaited; otherwise the second wait could
  // be met before loading has begun.
  void EnterAgain() {
    Do("wait window \"Loading Panel\" 5");
    Do("wait closed \"Loading Panel\" 30");
    Do("advance 0.5");
  }
};

TEST_F(AccountWindowsTest, TheGameIsTiedAndUntied) {
  // The quotes keep the label from matching inside a longer text.
  const std::string row = "\"" + Label("Tied") + "\"", red = "<TY_RedButton4>";
  // This leaves the binding panel, so OpenBinding has to run again before the next Bind.
  auto settings = [&] {
    Do("click \"BindAccount Panel/Top/BackButton\"");
    Do("advance 0.1");
    return Do("tree \"AccountSetting Panel/topWid\"");
  };
  OpenBinding();
  Bind("GOOGLE PLAY");
  EXPECT_EQ(SavedKind(), TokenType::Google);
  EXPECT_THAT(Do("tree \"BindAccount Panel\""), HasSubstr(red));
  EXPECT_THAT(settings(), AllOf(HasSubstr(row), HasSubstr(Label("Safety")), HasSubstr(Label("FirstTied"))));

  OpenBinding();
  Bind("GOOGLE PLAY");
  EXPECT_EQ(Answer(kAsk, "Cancel"), Label("DangerousTips"));
  EXPECT_EQ(SavedKind(), TokenType::Google);
  Bind("GOOGLE PLAY");
  Answer(kAsk, "Confirm");
  EXPECT_EQ(SavedKind(), TokenType::Default);
  EXPECT_FALSE(AccountDataMgr::Instance()->GetIsAccountBind());
  EXPECT_THAT(Do("tree \"BindAccount Panel\""), Not(HasSubstr(red)));
  EXPECT_THAT(settings(), AllOf(Not(HasSubstr(row)), HasSubstr(Label("Danger"))));
}

// Two games: one that is tied, and a new one in another kingdom that finds its account taken.
TEST_F(AccountWindowsTest, ANewGameElsewhereAndBackToTheOld) {
  // Kept now, because Me() gives another id once the new game has begun.
  const int old = Me();
  const std::string whose = "Kingdom:5\nName:Lord" + std::to_string(old) + "\nLord's level:1";
  OpenBinding();
  Bind("GOOGLE PLAY");
  // A game of this very device needs no token.
  Services::PostHandler giveUp;
  // OnPost hands back the handler it replaces. The lambda refers to giveUp, which is filled by the
  // time a request comes: the former handler still does its work, but its answer is dropped for a
  // bare result 0.
  giveUp = Services::OnPost("/loginservice/giveupAccount", [&](auto& town, auto& ask) {
    return giveUp(town, ask), Services::Json{{"result", 0}};
  });
  ChooseKingdom("1 to 100", 7);
  EXPECT_EQ(Answer(kAsk, "Confirm"), Label("start_newgame_bounded"));
  EnterAgain();
  // The lambda refers to a local variable, so it must be replaced before the test ends.
  Services::OnPost("/loginservice/giveupAccount", giveUp);
  EXPECT_NE(Me(), old);
  EXPECT_EQ(GameServerMgr::GetMyKingdomID(), "7");
  EXPECT_EQ(LoginDataMgr::LoadAccount()->Token, "phone");

  OpenBinding();
  Bind("GOOGLE PLAY");
  EXPECT_EQ(Do(std::string("text ") + kTell + "/LabelTitle"), "Google Play is taken");
  EXPECT_EQ(Answer(kTell, "Confirm"), whose);
  EXPECT_EQ(SavedKind(), TokenType::Default);

  // Two boxes lie on the way: kAsk, because the current game is tied to nothing, then kTell,
  // naming the game that Google Play leads to. Leaving the first must end the change, so the
  // second Switch starts afresh.
  Switch("GOOGLE PLAY");
  EXPECT_EQ(Answer(kAsk, "Confirm"), Label("NotTiedTips"));
  Do("tap 360 1200");  // beside the box: he thinks better of it
  Do("wait closed MessageBoxTitle 1");
  EXPECT_EQ(SavedKind(), TokenType::Default);
  Switch("GOOGLE PLAY");
  Answer(kAsk, "Confirm");
  EXPECT_EQ(Answer(kTell, "Confirm"), whose);
  Do("wait text Toast \"" + Label("switch_account_success") + "\" 1");
  EnterAgain();
  EXPECT_EQ(Me(), old);
  EXPECT_TRUE(AccountDataMgr::Instance()->GetIsAccountBind());
  Do("send show_account_set_wnd");
  EXPECT_THAT(Do("tree \"AccountSetting Panel/topWid\""), Not(HasSubstr(Label("FirstTied")))) << "he had the gift";

  Switch("FACEBOOK");  // leads nowhere
  EXPECT_EQ(Answer(kTell, "Confirm"), Label("Not_Found_Account_Process_Tips") + "facebo****layer-1");
}

TEST_F(AccountWindowsTest, WhoIsTiedToNothingIsAskedTwiceBeforeHeLosesHisGame) {
  const int old = Me();
  ChooseKingdom(Label("Kingdom_Recommend"), 103);
  // Both questions use the same box and differ in their message. Confirming the first brings up
  // the second, whose button label is read before Cancel closes it.
  EXPECT_EQ(Answer(kAsk, "Confirm"), Label("start_newgame_first_txt"));
  EXPECT_EQ(Do(std::string("text ") + kAsk + "/BtnConfirm"), Label("start_newgame_reset_button", true));
  EXPECT_EQ(Answer(kAsk, "Cancel"), Label("start_newgame_second_txt"));
  Do("advance 1");
  EXPECT_EQ(Me(), old);
}

TEST_F(AccountWindowsTest, WhatFailsChangesNothing) {
  int asked = 0;
  Services::PostHandler before;
  // Counts the requests and passes them on, so the count tells a refusal by the service from a
  // step that never reached it.
  before =
      Services::OnPost("/loginservice/bindChannel", [&](auto& town, auto& ask) { return ++asked, before(town, ask); });
  OpenBinding();
  Settings::Set("Google.SignIn", "cancel");
  Bind("GOOGLE PLAY");
  EXPECT_EQ(Answer(kTell, "Confirm"), Label("account_getinfo_failure"));
  EXPECT_EQ(asked, 0);

  services().faults.accountResult = 305;  // means something only where accounts are changed
  errors.clear();
  Bind("FACEBOOK");
  EXPECT_EQ(asked, 1);
  // ASSERT stops here on a wrong count, since the lines below read errors[0].
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], HasSubstr("Result=305"));
  EXPECT_THAT(errors[0], Not(HasSubstr("facebook-player")));
  EXPECT_FALSE(AccountDataMgr::Instance()->GetIsAccountBind());

  LoginServerMgr::SetGameLogin(LoginModel::Login);  // typed accounts can't be tied
  // With the fault gone a request could succeed, so asked staying at 1 shows that the login model
  // holds the click back.
  services().faults.accountResult = 0;
  Bind("FACEBOOK");
  EXPECT_EQ(asked, 1);
  Services::OnPost("/loginservice/bindChannel", before);
}

// A service that is being mended, or a proxy on the way, may say anything.
TEST_F(AccountWindowsTest, AReplyThatSaysNothingCostsNobodyHisAccount) {
  OpenBinding();
  Bind("GOOGLE PLAY");
  const std::string mine = LoginDataMgr::LoadAccount()->Token;
  // emplace keeps the first entry for a path. In the second round OnPost returns the handler of
  // the first round, which must not take the place of the original here.
  std::map<std::string, Services::PostHandler> before;
  for (const Services::Json& reply : {Services::Json::object(), Services::Json{{"result", 0}, {"tokenType", 3}}}) {
    for (const char* path : {"bindChannel", "unBindChannel", "giveupAccount"})
      before.emplace(path, Services::OnPost(std::string("/loginservice/") + path, [&](auto&, auto&) { return reply; }));
    errors.clear();
    // Three attempts make three errors: tying Facebook, untying Google, and giving up the game for
    // kingdom 7. Since the Google tie survives, the second round starts from the same state.
    Bind("FACEBOOK");
    Bind("GOOGLE PLAY");
    Answer(kAsk, "Confirm");
    ChooseKingdom("1 to 100", 7);
    Answer(kAsk, "Confirm");
    Do("tap 360 1260");
    Do("wait closed \"AccountServer Popup\" 1");
    EXPECT_EQ(errors.size(), 3u);
    EXPECT_EQ(SavedKind(), TokenType::Google);
    EXPECT_EQ(LoginDataMgr::LoadAccount()->Token, mine);
  }
  // The handlers refer to reply, which does not outlive the loop.
  for (auto& [path, handler] : before) Services::OnPost("/loginservice/" + path, handler);
}

// ---- the choice of a kingdom ----

TEST_F(AccountWindowsTest, SomeKingdomsAreClosed) {
  std::vector<std::string> told;
  for (int number : {1, 40}) {  // the formal test kingdom, and one under repair
    Do("send show_account_server_wnd");
    Do("advance 0.1");
    Do("click \"AccountServer Popup/Bg/ServerList\" \"1 to 100\"");
    // With its closing quote "Kingdom 1" does not match "Kingdom 10" or "Kingdom 100" in the tree.
    const std::string name = "\"Kingdom " + std::to_string(number) + "\"",
                      list = "\"AccountServer Popup/Bg/KingList/ScrollView\"";
    // Drags until the kingdom turns up in the tree; 40 tries keep a missing one from hanging the
    // test.
    for (int i = 0; i < 40 && Do("tree " + list).find(name) == std::string::npos; ++i) {
      Do("drag " + list + " 0 300");
      Do("advance 1");
    }
    Do("click " + list + " " + name);
    told.push_back(Answer("MessageBoxNoTitle", "Confirm"));
    Do("tap 360 1260");
    Do("wait closed \"AccountServer Popup\" 1");
  }
  EXPECT_THAT(told, ElementsAre(Label("TestKingdom_NotOpen"), Label("Server_Maintenance_Notice")));
}

class DisabledTest : public GameTest {};

TEST_F(DisabledTest, WhoIsShutOutBeginsElsewhere) {
  Start();
  // Request 40, the first of the session, is refused with code 125 until refuseId is 0 again.
  services().faults.refuseId = 40;
  services().faults.refuseCode = 125;
  Do("wait window MessageBoxNoTitleTwoButton 30");
  Do("click MessageBoxNoTitleTwoButton/BtnCancel");
  Do("wait text \"AccountServer Popup/Bg/ServerList\" \"" + UIUtil::XLAT("Kingdom_Recommend") + "\" 2");
  services().faults.refuseId = 0;
  Do("click \"AccountServer Popup/Bg/KingList\" \"Kingdom 104\"");
  // The account is tied to nothing, so both questions about a new game have to be confirmed.
  for (int i = 0; i < 2; ++i) Do(std::string("click ") + kAsk + "/BtnConfirm");
  Do("wait scene City 30");
  EXPECT_EQ(GameServerMgr::GetMyKingdomID(), "104");
}

TEST_F(DisabledTest, WhoIsShutOutAndWantsNoOtherKingdomIsBackAtTheLogin) {
  Settings::Set("GameLogin", "Login");
  Start();
  services().faults.refuseId = 40;
  services().faults.refuseCode = 125;
  const std::string box = "MessageBoxNoTitleTwoButton";
  // Cancel leads to the choice of a kingdom, Confirm to the login. The tap that ends a round
  // closes the kingdom popup, and the next round checks that the login is back behind it.
  for (auto& [button, window] : {std::pair{"BtnCancel", "AccountServer Popup"}, {"BtnConfirm", "Login Panel"}}) {
    Do("wait window \"Login Panel\" 20");
    Do("advance 1");
    Do("type \"Login Panel/User\" anna");
    Do("click \"Login Panel/LoginBtn\"");
    Do("wait window " + box + " 30");
    Do("advance 1");
    Do("tap 360 1260");  // there is nothing behind the box
    Do("advance 1");
    Do("click " + box + "/" + button);
    Do(std::string("wait window \"") + window + "\" 5");
    Do("advance 1");
    Do("tap 360 1260");
    Do("advance 1");
  }
  services().faults.refuseId = 0;
  // Nothing is typed here: the name from the last round has to be in the field still.
  Do("click \"Login Panel/LoginBtn\"");
  Do("wait scene City 30");
}

TEST(Kingdoms, StandInGroupsOfAHundred) {
  auto* data = AccountServerDataMgr::Instance();
  // Replaces the whole list with servers 1 to count, whose order equals their id.
  auto fill = [&](int count, auto stateOf) {
    GameServerMgr::ServerList list;
    for (int id = 1; id <= count; ++id) {
      auto server = std::make_shared<GameServerInfo>();
      server->set_id(id), server->set_order(id), server->set_state(int(stateOf(id)));
      list.push_back(server);
    }
    data->UpdateData(list);
  };
  // A missing group and an empty one both give an empty vector, so the test for a missing group
  // asks GetKingList directly.
  auto ids = [&](int group) {
    std::vector<int> all;
    if (auto* kings = data->GetKingList(group))
      for (auto& king : *kings) all.push_back(king->ServerID);
    return all;
  };
  // Group 0 holds the new kingdoms, here 7, which also stays among the 100 of group 1. The others
  // go by hundreds: 201 to 250 make group 3.
  fill(250, [](int id) { return id == 7 ? ServerState::NEW : ServerState::GOOD; });
  EXPECT_THAT(data->GetServerList(), ElementsAre(0, 1, 2, 3));
  EXPECT_THAT(ids(0), ElementsAre(7));
  EXPECT_EQ(ids(1).size(), 100u);
  EXPECT_EQ(ids(3).front(), 201);
  EXPECT_EQ(ids(3).back(), 250);
  // With 101 to 200 inactive, group 2 disappears and group 3 keeps its number. Group 0 stays
  // listed even when it is empty.
  fill(250, [](int id) { return id > 100 && id <= 200 ? ServerState::UNACTIVE : ServerState::GOOD; });
  EXPECT_THAT(data->GetServerList(), ElementsAre(0, 1, 3));
  EXPECT_THAT(ids(0), IsEmpty());
  EXPECT_FALSE(data->GetKingList(2));
  fill(0, [](int) { return ServerState::GOOD; });
  EXPECT_THAT(data->GetServerList(), ElementsAre(0));
}

}  // namespace
}  // namespace KorvGame
