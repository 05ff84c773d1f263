// What the local services promise to the game that plays against them.

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <unistd.h>

#include <fstream>

#include "NetworkTest.h"
#include "net/GameServerProxy.h"
#include "net/NetUWRMgr.h"
#include "net/SocketController.h"
#include "services/Feature.h"
#include "services/GameServer.h"
#include "services/Http.h"
#include "services/WebFeature.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

using Services::Json;
using testing::Contains;
using testing::ElementsAre;

class ServicesTest : public NetworkTest {
 protected:
  // Returns a null Json when the request fails, which the tests recognise by comparing with
  // Json(). The callback writes into the local reply, so Settle has to bring the answer before the
  // return.
  Json Post(const std::string& path, const Json& body) {
    Json reply;
    NetUWRMgr::Instance()->PostJson(services->LoginAddress() + path, body.dump(), {}, [&](const WebRequest& answer) {
      if (!answer.Failed()) reply = Json::parse(answer.Text());
    });
    Settle();
    return reply;
  }
  // The sign is the MD5 of login type, device and salt, so "0phone" for the device "phone". A salt
  // makes it wrong.
  Json Login(const std::string& device, const std::string& salt = "") {
    return Post(
        "/loginservice/login",
        {{"loginType", 0}, {"token", device}, {"deviceId", device}, {"sign", DataUtil::GetMD5("0" + device + salt)}});
  }
};

TEST_F(ServicesTest, APlayerLogsInAndIsLetIntoHisGame) {
  const Json reply = Login("phone");
  std::vector<std::string> keys;
  for (auto& [key, value] : reply.items()) keys.push_back(key);
  EXPECT_THAT(keys, ElementsAre("result", "server", "userId", "isFirst", "session", "binds", "appVersion",
                                "hotUpdateUrl", "updateUrl", "token", "tokenType"));
  EXPECT_EQ(reply["server"]["port"], services->GamePort());
  EXPECT_THAT(Post("/loginservice/getServers", {{"userId", reply["userId"]}})["servers"], Contains(reply["server"]));
  EXPECT_EQ(reply["userId"], Login("phone")["userId"]);
  EXPECT_NE(reply["userId"], Login("other phone")["userId"]);

  // From here on the game uses the numbers of the login instead of the fixture's 10001 and 777.
  // The second login happens once, at the capture, and not each time the session is asked for.
  Above::UserDataMgr::UserID.Fill([&] { return int(reply["userId"]); });
  Above::UserDataMgr::SessionID.Fill([session = int(Login("phone")["session"])] { return session; });
  EnterGame();
  EXPECT_EQ(Count("in the game"), 1);
  // This session was not given out by the login, so the entry ends with code 3 and the count of
  // entries stays at one.
  Above::UserDataMgr::SessionID.Fill([] { return 1; });
  EnterGame();
  EXPECT_EQ(Count("in the game"), 1);
  EXPECT_EQ(Count("NET_ERROR_CODE 3"), 1);
}

TEST(Services, WhoeverMistypesAnAddressIsToldWhich) {
  try {
    Services::LocalServices({.address = "nowhere"});
    FAIL();
  } catch (const std::system_error& e) {
    EXPECT_THAT(e.what(), testing::HasSubstr("nowhere"));
  }
}

// In a battle 0 means nobody.
TEST_F(ServicesTest, NobodyPlaysUnderANumberBelowOne) {
  // Each number is turned away at both doors: the game server reports code 1, twice in all, and
  // the request to the login service fails. No player may have been created on the way.
  for (int user : {0, -7}) {
    Above::UserDataMgr::UserID.Fill([user] { return user; });
    EnterGame();
    EXPECT_EQ(Post("/loginservice/getServers", {{"userId", user}}), Json());
  }
  EXPECT_EQ(Count("NET_ERROR_CODE 1"), 2);
  services->With(10001, [](Services::Player& p) { EXPECT_FALSE(p.realm.Find(0) || p.realm.Find(-7)); });
}

TEST_F(ServicesTest, TheLoginServiceFailsWhenToldTo) {
  // The wrong sign is tried while no fault is set, so result 1 comes from the sign alone. The
  // faults below stay set from one login to the next; noLogin comes last because it leaves no
  // reply to look at.
  EXPECT_EQ(Login("phone", "wrong")["result"], 1);
  services->faults.state = 5;
  services->faults.opensIn = 60;
  EXPECT_EQ(Login("phone")["server"]["state"], 5);
  EXPECT_EQ(Login("phone")["server"]["openSrvCd"], 60);
  services->faults.result = 125;
  EXPECT_EQ(Login("phone")["result"], 125);
  services->faults.noLogin = 1;
  EXPECT_EQ(Login("phone"), Json());
}

TEST_F(ServicesTest, ATypedNameMayEndInItsKingdom) {
  // What follows the last underscore counts if it is a number above zero: anna_7_8 gives 8, while
  // anna_7_b and anna_0 fall back to 5.
  const std::map<std::string, int> kingdoms{
      {"anna_7", 7}, {"anna_7_8", 8}, {"anna_b", 5}, {"anna_7_b", 5}, {"anna_0", 5}};
  for (auto& [name, kingdom] : kingdoms) {
    const Json reply =
        Post("/loginservice/login",
             {{"loginType", 1}, {"token", name}, {"deviceId", "phone"}, {"sign", DataUtil::GetMD5("1phone")}});
    EXPECT_EQ(reply["server"]["id"], kingdom) << name;
  }
}

TEST_F(ServicesTest, SwitchesAreTurnedByNameWhileItRuns) {
  EnterGame();
  // A misspelt switch has to answer false, or somebody would go on testing without the fault he
  // asked for.
  EXPECT_FALSE(services->faults.Set("dealy", 500));
  EXPECT_TRUE(services->faults.Set("delay", 500));
  GameServerProxy::Instance()->SendHeartbeatReq();
  // These 27 frames are 450 ms, less than the delay. Six more make 550 ms, and the reply is there.
  Play(0.45);
  EXPECT_EQ(Count("HEART_BEAT_RESP"), 0);
  Play(0.1);
  EXPECT_EQ(Count("HEART_BEAT_RESP"), 1);
}

TEST_F(ServicesTest, ItemsLastAndTimersEndByTheGamesClock) {
  constexpr int kAxe = 1103072;
  std::vector<int> ends;
  services->With(10001, [&](Services::Player& p) {
    p.Give(kAxe, 50);
    // A refused Take must leave the 50 untouched: with the 20 taken next, 30 remain at the end.
    EXPECT_THROW(p.Take(kAxe, 51), Services::Refused);
    p.Take(kAxe, 20);
    p.After(20, [&](Services::Player& p) { ends.push_back(p.Now()); });
  });
  // Read after the timer was set, but the clock moves only in Play, so both start from the same
  // second. The timer must then say begin + 20, although 21 seconds have passed when it is looked
  // at.
  const int begin = int(Engine::Clock::UtcSeconds());
  Play(19);
  EXPECT_THAT(ends, ElementsAre());
  Play(2);
  EXPECT_THAT(ends, ElementsAre(begin + 20));
  services->With(10001, [](Services::Player& p) { EXPECT_EQ(p.Count(kAxe), 30); });
}

TEST_F(ServicesTest, TheRecordHoldsEveryFrameAndNoLogin) {
  const std::string file = App::Get().WritableFolder() + "record.txt";
  services =
      std::make_unique<Services::LocalServices>(Services::ServicesOptions{.recordFile = file, .gameClock = true});
  Login("secret phone");
  EnterGame();
  // The services end before the file is read, so that the record is complete.
  services.reset();
  std::ifstream in(file);
  const std::string text(std::istreambuf_iterator<char>(in), {});
  // The pattern must fit the whole text: the login leaves its path and two sizes, and after it
  // come the frames.
  EXPECT_THAT(text, testing::MatchesRegex("> /loginservice/login [0-9]+ bytes\n< 200 [0-9]+ bytes\n> 40 (.|\n)*"));
  EXPECT_THAT(text, testing::Not(testing::HasSubstr("secret")));
  EXPECT_THAT(text,
              testing::HasSubstr("\n> 40 00 17 00 28 00 00 00 27 11 00 00 00 00 00 00 08 91 4e 10 89 06 18 05\n< 41 "));
}

// A thousand at once are more than the system has room for. Who comes then is taken as soon as there is some again.
TEST(Ports, StayOpenWhenThereIsNoRoomForAConnection) {
  using asio::ip::tcp;
  const tcp::endpoint anyPort(asio::ip::address_v4::loopback(), 0);
  // Connects while the process can open no more descriptors, gives the room back, and tells
  // whether the request is still answered.
  auto answersAfterwards = [&](asio::io_context& io, int port, const std::string& request) {
    asio::io_context own;
    // Opened before the limit falls, since the client needs a descriptor as well.
    tcp::socket client(own, tcp::v4());
    io.poll();
    rlimit before, full;
    getrlimit(RLIMIT_NOFILE, &before);
    full = before;
    // dup returns the lowest free number. If that is 9, then 0 to 8 are taken, and a limit of 9
    // allows nothing above 8, so nothing new can be opened. Only the number is wanted, so the copy
    // is closed again.
    full.rlim_cur = rlim_t(dup(0));
    close(int(full.rlim_cur));
    setrlimit(RLIMIT_NOFILE, &full);
    // The system completes the connection in the listening queue, so this works although the
    // server can't accept it yet.
    client.connect({anyPort.address(), uint16_t(port)});
    // Lets the server run into the failing accept before there is room again.
    io.run_one();
    setrlimit(RLIMIT_NOFILE, &before);
    asio::write(client, asio::buffer(request));
    // run_one returns 0 once io has no work left, so a port that had stopped listening would end
    // the loop with false.
    while (!client.available() && io.run_one()) {
    }
    return client.available() > 0;
  };
  {
    asio::io_context io;
    Services::HttpPort port(io, anyPort, [](const Services::HttpRequest&) { return Services::HttpAnswer(); });
    EXPECT_TRUE(answersAfterwards(io, port.Port(), "GET / HTTP/1.1\r\n\r\n"));
  }
  {
    asio::io_context io;
    Services::Faults faults;
    Services::GameServer port(
        io, anyPort, faults, [] { return 0.; }, [](Services::Frame) {});
    // A header without a body, under a number that no handler is expected to know. Whatever comes
    // back counts as an answer.
    const Net::ProtoHead unknown{.PackageLen = Net::ProtoHead::kSize, .ProtoID = 32000, .UserID = 10001};
    EXPECT_TRUE(answersAfterwards(io, port.Port(), Net::SocketUtil::StructToBytes(unknown)));
  }
}

}  // namespace
}  // namespace KorvGame
