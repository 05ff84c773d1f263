// What the device remembers, and accounts of other services that lead to the player's game.

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <fstream>

#include "../GameTest.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "login/AccountDataMgr.h"
#include "login/AccountNotifyPublic.h"
#include "login/AccountUtils.h"
#include "login/FromAbove.h"
#include "login/LoginServerMgr.h"
#include "login/LoginServerProxy.h"
#include "login/sdk/SDKMgr.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketController.h"
#include "net/TrustedAddress.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;

class AccountTest : public GameTest {
 protected:
  AccountTest() {
    // Fixed values, set before the game starts, so that signatures come out the same in each run.
    Settings::Set("LoginSalt", "salt");
    Preferences::SetText("DeviceID", "phone");
  }
  // Sends one request to the login service and gives its reply.
  template <class Resp, class Req>
  Resp Ask(void (LoginServerProxy::*operation)(const Req&, LoginServerProxy::Callback<Resp>), const Req& request) {
    std::optional<Resp> reply;
    (LoginServerProxy::Instance()->*operation)(request, [&](const Resp* r) {
      // A null reply leaves the optional empty. It then fails the check below instead of passing
      // for a message without content.
      if (r) reply = *r;
    });
    Frames(3);
    EXPECT_TRUE(reply);
    return reply.value_or(Resp());
  }
  int UserAfterLogin() { return Ask(&LoginServerProxy::ConnectLoginServer, LoginServerMgr::LoginInfo()).userid(); }
  AccountDataMgr* accounts = AccountDataMgr::Instance();
};

TEST_F(AccountTest, OtherAccountsLeadToTheSameGame) {
  EnterCity();
  const int me = UserDataMgr::Instance()->UserID();
  AccountDataMgr::AccountPtr google, facebook;
  AccountDataMgr::GetThirdToken(TokenType::Google, [&](auto account) { google = account; });
  AccountDataMgr::GetThirdToken(TokenType::Facebook, [&](auto account) { facebook = account; });
  Frames(2);
  ASSERT_TRUE(google && facebook);

  const BindingResp bound = Ask(&LoginServerProxy::Binding, BindingReq(*google));
  EXPECT_EQ(bound.result(), 0);
  // The next login uses the account saved last, so the reply's account must be saved before
  // UserAfterLogin() can show where it leads.
  LoginDataMgr::SaveAccount(TokenType(bound.tokentype()), bound.token());
  EXPECT_EQ(LoginServerMgr::LoginInfo()->logintype(), 3);
  EXPECT_EQ(UserAfterLogin(), me);

  BindingReq another(*google);
  // The same Google account, but asked for by another user. It stays with its owner, whose name
  // comes with the refusal.
  another->set_userid(me + 5);
  const BindingResp refused = Ask(&LoginServerProxy::Binding, another);
  EXPECT_EQ(refused.result(), int(NetErrorType::AlreadyBound));
  EXPECT_EQ(refused.name(), "Lord" + std::to_string(me));

  // Changing to an account that nobody has bound is refused; it does not start a new game.
  EXPECT_EQ(Ask(&LoginServerProxy::ChangeAccount, ChangeAccountReq(*facebook)).result(), int(NetErrorType::Unbound));
  EXPECT_EQ(Ask(&LoginServerProxy::ChangeAccount, ChangeAccountReq(*google)).userid(), me);

  const UnbundlingResp untied = Ask(&LoginServerProxy::Unbundling, UnbundlingReq(TokenType::Google));
  EXPECT_EQ(untied.result(), 0);
  accounts->UpdateAccountState(untied.binds());
  EXPECT_FALSE(accounts->GetIsAccountBind());
  // Unbinding answers with an account to go on with. Once it is saved, the login still finds the
  // same user.
  LoginDataMgr::SaveAccount(TokenType(untied.tokentype()), untied.token());
  EXPECT_EQ(UserAfterLogin(), me);

  EXPECT_EQ(Ask(&LoginServerProxy::GiveupAccount, GiveupAccountReq(7)).result(), 0);
  // After giving up, the same login gets a new user, in the kingdom 7 that was asked for.
  const LoginResp fresh = Ask(&LoginServerProxy::ConnectLoginServer, LoginServerMgr::LoginInfo());
  EXPECT_NE(fresh.userid(), me);
  EXPECT_EQ(fresh.server().id(), 7);
}

// Players send their logs to others.
TEST_F(AccountTest, WhatOpensAnAccountIsInNoLog) {
  // Unlike the fixture's "salt" and "phone", these values would not turn up in a log by chance, so
  // finding one means that it was written there.
  Settings::Set("LoginSalt", "a-grain-of-it");
  Preferences::SetText("DeviceID", "device-4711");
  std::string log;
  const int listener = Engine::Log::Listen([&](auto, const std::string& line) {
    if (line.find("PackageLen=") == line.npos) log += line + "\n";  // a frame's number may be the session's, too
  });
  EnterCity();
  AccountDataMgr::AccountPtr google;
  AccountDataMgr::GetThirdToken(TokenType::Google, [&](auto account) { google = account; });
  Frames(2);
  ASSERT_TRUE(google);
  Ask(&LoginServerProxy::Binding, BindingReq(*google));
  // Kept now, because the account saved next changes what is signed. The signature in use at the
  // end is searched for as well.
  const std::string sign = LoginServerMgr::LoginInfo()->sign();
  LoginDataMgr::SaveAccount(TokenType::Google, google->Token);
  // Reconnecting and a refused login are included because they take other paths than the first
  // login and write lines of their own.
  Net::SocketController::Instance()->InitReconnect();
  Do("advance 1");
  services().faults.refuseId = 40;
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("advance 5");
  Engine::Log::Unlisten(listener);
  // Shows that the listener heard the login at all; an empty log would pass the search below.
  EXPECT_THAT(log, testing::HasSubstr("LoginReq"));
  const std::string session = std::to_string(UserDataMgr::Instance()->SessionID());
  for (const std::string& secret : {std::string("a-grain-of-it"), std::string("device-4711"), google->Token, sign,
                                    LoginServerMgr::LoginInfo()->sign(), session}) {
    // An empty string is part of any text, so a secret that was never set would look like a leak.
    // This names the real cause.
    ASSERT_NE(secret, "");
    EXPECT_THAT(log, testing::Not(testing::HasSubstr(secret)));
  }
}

TEST_F(AccountTest, EachChannelOffersItsOwnKinds) {
  EnterCity();
  // The digits are the kinds that a channel has, and a star marks those that are shown. "0 3* 4* "
  // means that kinds 0, 3 and 4 exist and that 3 and 4 are shown.
  const std::map<ChannelType, std::string> offered = {
      {ChannelType::Google, "0 3* 4* "},  {ChannelType::AppleStore, "0 2* 4* "}, {ChannelType::Samsung, "0 4* "},
      {ChannelType::CafeBazaar, "0 4* "}, {ChannelType::BluePay, "0 "},          {ChannelType::Defult, "0 "},
      {ChannelType::Ostrel, "1 "}};
  // Fill() returns what was there before, and the last line puts it back for the tests that
  // follow.
  auto before = Above::AndroidMyActivity::Channel.Fill({});
  for (auto& [channel, expected] : offered) {
    Above::AndroidMyActivity::Channel.Fill([channel = channel] { return channel; });
    // The channel is read anew first, and the accounts are then cleared and built again; otherwise
    // those of the round before would remain.
    SDKMgr::InitChannel();
    accounts->Clear();
    accounts->Init();
    std::string kinds;
    for (int kind = 0; kind < 5; ++kind)
      if (auto account = accounts->GetAccountVO(TokenType(kind)))
        kinds += std::to_string(kind) + (account->IsShow ? "* " : " ");
    EXPECT_EQ(kinds, expected) << int(channel);
  }
  Above::AndroidMyActivity::Channel.Fill(before);
}

TEST_F(AccountTest, TheFileKeepsOneAccountForNobodyElse) {
  EnterCity();
  const std::string file = App::Get().WritableFolder() + "token.data";
  LoginDataMgr::SaveAccount(TokenType::Google, "me");
  struct stat about;
  ASSERT_EQ(stat(file.c_str(), &about), 0);
  // The owner may read and write the file, and nobody else may do anything with it.
  EXPECT_EQ(about.st_mode & 0777, 0600u);
  ASSERT_TRUE(LoginDataMgr::LoadAccount());
  EXPECT_EQ(LoginDataMgr::LoadAccount()->Email, "me");

  LoginDataMgr::SaveAccount(TokenType::GameCenter, "other");  // not of this channel
  for (TokenType type : {TokenType::Facebook, TokenType::Default}) {
    LoginResp forgetful;  // a reply without a token
    forgetful.set_tokentype(int(type));
    // A reply that names a kind but brings no token must not replace the account that still works.
    AppFacade::Instance()->SendNotification(AccountNotifyPublic::CONN_LOGIN_SERVER_RESP, forgetful);
  }
  EXPECT_EQ(LoginDataMgr::LoadAccount()->TokenType, TokenType::Google);

  // An empty file, text that is no JSON, an object without fields, a kind beyond the 0 to 4 used
  // above, and an account without its token. Each must count as no account.
  for (const char* text : {"", "me", "{}", R"({"TokenType":5,"Token":"me"})", R"({"TokenType":3,"Class":"me"})"}) {
    std::ofstream(file) << text;
    EXPECT_FALSE(LoginDataMgr::LoadAccount()) << text;
  }
}

TEST_F(AccountTest, TypedAccountsGiveUpAllTheirKingdoms) {
  Settings::Set("GameLogin", "Login");
  Start();
  Do("wait window \"Login Panel\" 20");
  // The name ends at the first underscore: "anna_7_8" gives "anna", and "_7" gives an empty name.
  // What follows it is cut off, so the request is not tied to one kingdom.
  for (auto& [token, given] : {std::pair{"anna_7_8", "anna"}, {"anna", "anna"}, {"anna_", "anna"}, {"_7", ""}}) {
    LoginServerMgr::LoginInfo()->set_token(token);
    EXPECT_EQ(GiveupAccountReq(1)->token(), given);
    EXPECT_EQ(GiveupAccountReq(1)->tokentype(), 1);
  }
  UserDataMgr::Instance()->SetUserID(1234567);
  LoginServerMgr::LoginInfo()->set_token("device-1");
  EXPECT_EQ(UnbundlingReq(TokenType::Google)->scode(), "de6ef4b014c124c48500931a0bdad1ec");
}

TEST_F(AccountTest, AListOfKingdomsIsSortedAndRefreshesTheOwn) {
  EnterCity();
  std::vector<int> orders;
  auto before = Above::GlobalWorldMapDataMgr::UpdateData.Fill([&](auto& servers) {
    for (auto& server : servers) orders.push_back(server->order());
  });
  GetServersResp reply;
  // Kingdom 5 is listed twice, with orders 9 and 4. After sorting, the entry with order 9 comes
  // last, and its name "late" is the one that stays.
  for (auto [id, order, king] : {std::tuple{5, 9, "late"}, {7, 3, ""}, {5, 4, "early"}}) {
    auto* server = reply.add_servers();
    server->set_id(id), server->set_order(order), server->set_kingname(king);
  }
  GameServerMgr::UpdateServers(reply.servers());
  EXPECT_THAT(orders, ElementsAre(3, 4, 9));
  EXPECT_EQ(GameServerMgr::GetMyKingName(), "late");
  reply.mutable_servers()->DeleteSubrange(0, 1);
  // The indexes have moved up after the first removal, so this takes the other entry of kingdom 5
  // and leaves only 7.
  reply.mutable_servers()->DeleteSubrange(1, 1);
  GameServerMgr::UpdateServers(reply.servers());  // without the own
  // The number shown is the order from the earlier list, not the id 5. A list without the own
  // kingdom leaves it as it was.
  EXPECT_EQ(GameServerMgr::GetMyKingdomID(), "9");
  Above::GlobalWorldMapDataMgr::UpdateData.Fill(before);
}

// Whoever has a device's id plays as its guest.
TEST_F(AccountTest, NoTwoDevicesHaveOneId) {
  std::set<std::string> ids;
  for (const char* given : {"", "n/a", "", "platform-1"}) {
    Settings::Set("DeviceIdentifier", given);
    // Without this the id stored in the round before would be returned again.
    Preferences::Remove("DeviceID");
    ids.insert(AccountUtils::CheckDeviceID());
    // The second call must give the stored id. insert() then returns the element already there,
    // and the set does not grow.
    EXPECT_EQ(*ids.insert(AccountUtils::CheckDeviceID()).first, Preferences::GetText("DeviceID"));
  }
  // Both empty identifiers and "n/a" get a made-up id each, and "platform-1" is taken as it is:
  // three and one.
  EXPECT_EQ(ids.size(), 4u);
  EXPECT_EQ(ids.count("platform-1"), 1u);
  for (auto& id : ids) EXPECT_TRUE(id == "platform-1" || id.size() == 32) << id;
}

TEST_F(AccountTest, AGuestKeepsHisCityWhenThePreferencesAreLost) {
  EnterCity();
  const std::string id = AccountUtils::CheckDeviceID();
  // Only the preferences are lost, so the id has to come back from another place where it was
  // kept.
  Preferences::Remove("DeviceID");
  EXPECT_EQ(AccountUtils::CheckDeviceID(), id);
}

TEST_F(AccountTest, NoHostIsAskedInTheOpen) {
  EnterCity();
  Settings::Set("LoginServers", "Open");
  Settings::Set("LoginHost.Open", "http://login.example https://login.example");
  LoginServerMgr::Init();
  LoginServerMgr::SetServerName("Open");
  // Asked repeatedly, because each call may move on to another host of the list. The one without
  // encryption must not come up in any turn.
  for (int i = 0; i < 9; ++i) EXPECT_EQ(LoginServerMgr::ServerInfo()->UpdateHost(), "https://login.example");
}

TEST(Accounts, AreMaskedAroundTheMiddle) {
  // Four characters around the middle are hidden: of ten, three stay on either side; of seven, one
  // in front and two behind. Up to four characters only the stars remain, even for two, while an
  // empty text stays empty. The Cyrillic case shows that letters are counted and not bytes.
  for (auto& [text, masked] :
       {std::pair{"0123456789", "012****789"}, {"0123", "****"}, {"01", "****"}, {"", ""}, {"абвгдеж", "а****еж"}})
    EXPECT_EQ(AccountDataMgr::GetMuskedStr(text), masked);
}

TEST(Accounts, TravelOnlyOverTrustedRoads) {
  // Encrypted addresses pass for any host, plain ones only for the device itself.
  for (const char* good : {"https://login.example", "http://127.0.0.1:7000", "http://localhost/x", "http://[::1]:80/"})
    EXPECT_TRUE(Net::IsTrustedAddress(good)) << good;
  // Several of these merely begin like a local address. What stands before an @ is user
  // information, so the host there is "example".
  for (const char* bad : {"http://login.example", "http://127.0.0.1.example", "http://127.0.0.1:80@example",
                          "http://127.0.0.1\\@example", "http://localhostile", "file:///etc/hosts", ""})
    EXPECT_FALSE(Net::IsTrustedAddress(bad)) << bad;
}

}  // namespace
}  // namespace KorvGame
