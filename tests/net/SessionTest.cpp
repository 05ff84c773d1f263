// The session with the game server, over real sockets.

#include <gmock/gmock.h>

#include <asio.hpp>

#include "NetworkTest.h"
#include "core/OpenRequest.h"
#include "net/GameServerProxy.h"
#include "net/NetSocketMgr.h"
#include "net/NetUWRMgr.h"
#include "net/SocketAsync.h"
#include "net/SocketController.h"
#include "net/SocketDispatcher.h"
#include "protocol/Session.pb.h"
#include "services/City.h"
#include "services/Feature.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Net::SocketController;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

using SessionTest = NetworkTest;

TEST_F(SessionTest, OpensAndStaysAlive) {
  EnterGame();
  // Handling the first reply sends the second request, so the spinner is shown again before the
  // first reply hides it. In the same way "in the game" is heard before the last hide: the handler
  // runs first, then the spinner goes.
  EXPECT_THAT(heard, ElementsAre("SHOW_WAITING", "SHOW_WAITING", "HIDE_WAITING", "in the game", "HIDE_WAITING"));
  EXPECT_THAT(services->Requests(), ElementsAre(40, 100));
  // The length is given because a literal that begins with a zero byte would otherwise end at
  // once. 0x2711 is 10001, the user number from the fixture.
  EXPECT_EQ(services->Frames()[0].bytes.substr(4, 5), std::string("\0\0\0\x27\x11", 5));
  // Equal to the second, because EnterGame doesn't move the clock.
  EXPECT_EQ(Net::NetSocketMgr::Instance()->ProtoInfo().ServerTime, Engine::Clock::UtcSeconds());

  heard.clear();
  Play(70);
  EXPECT_THAT(heard, ElementsAre("HEART_BEAT_RESP", "HIDE_WAITING", "HEART_BEAT_RESP", "HIDE_WAITING"));
}

TEST_F(SessionTest, RepliesArriveWholeHoweverTheyAreCut) {
  // More than one reading of the socket takes in.
  services->With(10001, [](Services::Player& p) {
    // 2000 copies of the first soldier swell what the server sends at the entry. The check for a
    // frame above 16000 bytes makes sure of it, or the test would show nothing about long replies.
    auto& soldiers = p.Of<Services::City>().soldiers;
    soldiers.resize(2000, soldiers.at(0));
  });
  EnterGame();
  EXPECT_EQ(Count("in the game"), 1);
  EXPECT_TRUE(std::ranges::any_of(services->Frames(), [](auto& frame) { return frame.bytes.size() > 16000; }));

  // One fault at a time, switched off before the next. Four requests go out together so that there
  // are several replies to cut or to join.
  for (auto* fault : {&services->faults.split, &services->faults.join}) {
    heard.clear();
    *fault = 1;
    for (int i = 0; i < 4; ++i) GameServerProxy::Instance()->SendHeartbeatReq();
    Settle();
    *fault = 0;
    EXPECT_EQ(Count("HEART_BEAT_RESP"), 4);
  }
}

// With code 3 the error is told and the heartbeat's own notification stays out, yet the spinner
// goes. With a negative code the reply is handled as usual and no error is told.
TEST_F(SessionTest, ARefusedRequestIsReportedAndHandledByNobody) {
  EnterGame();
  heard.clear();
  services->faults.refuseId = HeartbeatReq::ID;
  services->faults.refuseCode = 3;
  GameServerProxy::Instance()->SendHeartbeatReq();
  Settle();
  EXPECT_THAT(heard, ElementsAre("NET_ERROR_CODE 3", "HIDE_WAITING"));
  EXPECT_EQ(Net::NetSocketMgr::Instance()->ProtoInfo().ErrorCode, 3);

  heard.clear();
  services->faults.refuseCode = -1;  // only a remark
  GameServerProxy::Instance()->SendHeartbeatReq();
  Settle();
  EXPECT_THAT(heard, ElementsAre("HEART_BEAT_RESP", "HIDE_WAITING"));
}

TEST_F(SessionTest, AnAnswerBringsTheRequestThatItAnswers) {
  using Asked = SubmitPushPlayerIdReq;
  Bindable listener;
  std::vector<std::string> answered;
  const auto hear = [&](const google::protobuf::Message&) {
    answered.push_back(Net::Answered(&Asked::pushplayerid, "none"));
  };
  // The mapping is made before OnDestroy and has to outlast it, since the answers below must still
  // reach hear.
  Net::NetSocketMgr::Instance()->AddMapping(Asked::default_instance(), SubmitPushPlayerIdResp::default_instance(),
                                            {&listener, hear});
  Net::NetSocketMgr::Instance()->OnDestroy();  // as between two games in one program
  EnterGame();
  services->faults.refuseId = Asked::ID;
  GameServerProxy::Instance()->SendSubmitPushPlayerIdReq("refused");
  // This moves the network but runs no frame of the game: the refusal is on its way while the game
  // still counts the request as unanswered. That is why three are open below.
  services->Settle();
  services->faults.refuseId = 0;
  for (const char* id : {"a", "b"}) GameServerProxy::Instance()->SendSubmitPushPlayerIdReq(id);
  EXPECT_EQ(Net::Unanswered<Asked>().size(), 3u);
  Settle();
  // The refused request must leave the queue without a call of hear. If it stayed, the first
  // answer would be matched with "refused" instead of "a".
  EXPECT_THAT(answered, ElementsAre("a", "b"));
  EXPECT_FALSE(Net::IsOpen<Asked>());
  // Here the server speaks unasked. No request is open, so Answered gives its fallback.
  services->With(10001, [](Services::Player& p) { p.Push(SubmitPushPlayerIdResp()); });
  Settle();
  EXPECT_EQ(answered.back(), "none");
}

TEST_F(SessionTest, WhatBecomesOfARequestIsToldToItsOwner) {
  EnterGame();
  // A list, because its elements keep their place in memory while more are added.
  std::list<OpenRequest> requests;
  std::vector<std::string> undone;
  const auto ask = [&](const std::string& id) {
    // Eight letters tell the requests apart and cut the 40000 dots off the long one.
    requests.emplace_back().Begin([&undone, id] { undone.push_back(id.substr(0, 8)); });
    GameServerProxy::Instance()->SendSubmitPushPlayerIdReq(id);
  };
  services->faults.refuseId = SubmitPushPlayerIdReq::ID;
  ask("refused");
  services->Settle();
  services->faults.refuseId = 0;
  ask("next");
  ask("too long" + std::string(40000, '.'));
  services->Settle();
  services->faults.silentId = SubmitPushPlayerIdReq::ID;
  ask("silent");
  Settle();
  // The long request fails as it is sent, before the game has read the refusal, so it comes first
  // although it was asked later. "next" was answered, and "silent" is the one still open.
  EXPECT_THAT(undone, ElementsAre("too long", "refused"));
  EXPECT_EQ(std::ranges::count_if(requests, &OpenRequest::IsOpen), 1);
}

TEST_F(SessionTest, ALateAnswerCountsAndOneThatNeverComesFreesTheButton) {
  EnterGame();
  OpenRequest request;
  int undone = 0;
  const auto ask = [&] {
    EXPECT_TRUE(request.Begin([&] { ++undone; }));
    GameServerProxy::Instance()->SendSubmitPushPlayerIdReq("a");
    services->Settle();
  };
  ask();
  // The clock jumps without a frame, so the answer already waits. It must count although 15
  // seconds have gone by.
  Engine::Clock::Advance(15);  // in the background; on his return the heart beats before the answer is read
  GameServerProxy::Instance()->SendHeartbeatReq();
  EXPECT_TRUE(request.IsOpen());
  Settle();
  EXPECT_FALSE(request.IsOpen());
  EXPECT_EQ(undone, 0);

  services->faults.silentId = SubmitPushPlayerIdReq::ID;
  ask();
  Play(4);
  services->With(10001, [](Services::Player& p) { p.Push(KickOutPush()); });  // the line is alive
  // Eleven seconds after asking the button is free again. The push after four seconds was no
  // answer to this request and must not put that off.
  Play(7);
  EXPECT_FALSE(request.IsOpen());
  EXPECT_EQ(undone, 1);
}

TEST_F(SessionTest, ASecondTapBeforeTheAnswerSendsNothing) {
  // The count runs from the start of the services, so each expectation is the one before plus what
  // got through.
  const auto sent = [this](std::initializer_list<const char*> ids) {
    for (const char* id : ids) GameServerProxy::Instance()->SendSubmitPushPlayerIdReq(id);
    Settle();
    return std::ranges::count(services->Requests(), SubmitPushPlayerIdReq::ID);
  };
  EnterGame();
  // Just the second "a" is held back, because it repeats the request right before it while that is
  // still open. The last one follows "b" and is sent.
  EXPECT_EQ(sent({"a", "a", "b", "a"}), 3);  // what comes between may have changed something
  services->faults.silentId = SubmitPushPlayerIdReq::ID;
  EXPECT_EQ(sent({"a", "a"}), 4);
  EnterGame();  // no answer follows a player to his next connection
  EXPECT_EQ(sent({"a"}), 5);

  // On a dead line it is the next tap that finds it dead.
  isGameScene = true;
  // The "a" of this connection is still unanswered, so on a living line the next one would be held
  // back.
  services->Drop();
  services->Settle();
  GameServerProxy::Instance()->SendSubmitPushPlayerIdReq("a");
  Settle();
  EXPECT_EQ(Count("back in the game"), 1);
}

TEST_F(SessionTest, TheSpinnerGoesWhenNothingCouldBeSent) {
  // The first request has no connection to go to, the second is too long to be sent. Both times
  // the spinner must be gone when the call returns, since no reply will come to hide it.
  GameServerProxy::Instance()->SendEnterSceneReadyReq();
  EXPECT_THAT(heard, ElementsAre("SHOW_WAITING", "HIDE_WAITING"));
  EnterGame();
  heard.clear();
  GameServerProxy::Instance()->SendSubmitPushPlayerIdReq(std::string(40000, 'x'));
  EXPECT_THAT(heard, ElementsAre("SHOW_WAITING", "HIDE_WAITING"));
}

// The server takes connections and says nothing.
TEST_F(SessionTest, ASilentServerIsTriedThreeTimes) {
  EnterGame();
  isGameScene = true;
  services->faults.silent = 1;
  heard.clear();
  // Taken before the heartbeat goes out, which is why the loop below subtracts one: what is left
  // are the attempts to connect.
  const size_t before = services->Requests().size();
  GameServerProxy::Instance()->SendHeartbeatReq();
  Play(10.2);
  EXPECT_TRUE(SocketController::Instance()->IsReconnect());

  std::vector<int> attempts;  // seconds since the first
  for (int second = 0; second < 29; ++second) {
    while (int(services->Requests().size() - before) - 1 > int(attempts.size())) attempts.push_back(second);
    Play(1);
  }
  EXPECT_THAT(attempts, ElementsAre(0, 10, 20));
  // Once for each attempt.
  EXPECT_EQ(clears, 3);
  EXPECT_EQ(Count("NET_ERROR_TIPS 6"), 0);

  // The third attempt began 20 seconds after the first and now runs out as well. The game gives up
  // and says so once.
  Play(2);
  EXPECT_EQ(Count("NET_ERROR_TIPS 6"), 1);
  EXPECT_FALSE(SocketController::Instance()->IsReconnect());
  heard.clear();
  SocketController::Instance()->CloseAllSocket();  // as the box does
  Play(60);
  EXPECT_THAT(heard, ElementsAre());
  // The heartbeat and three attempts; nothing was sent after the closing.
  EXPECT_EQ(services->Requests().size() - before, 4u);
}

TEST_F(SessionTest, ALostConnectionIsMadeAnew) {
  EnterGame();
  isGameScene = true;
  heard.clear();
  services->Drop();
  Play(31);  // noticed by the next heartbeat
  EXPECT_EQ(heard.back(), "HIDE_WAITING");
  EXPECT_EQ(Count("back in the game"), 1);
  EXPECT_EQ(clears, 1);
  heard.clear();
  Play(70);
  // As many beats in 70 seconds as in a session that was never broken, so the old heartbeat
  // doesn't go on beside the new one.
  EXPECT_EQ(Count("HEART_BEAT_RESP"), 2);
  EXPECT_EQ(Count("NET_ERROR_TIPS 6"), 0);
}

TEST_F(SessionTest, TheHeartBeatsWhateverFailsOnTheWayIn) {
  EnterGame();
  SocketController::Instance()->CloseHeartbeat();
  // The exception must not come out of CheckReconnect, and the heartbeat closed above must be
  // running again in spite of it.
  SocketController::Instance()->CheckReconnect([](bool) { throw std::runtime_error("broken window"); });
  heard.clear();
  Play(31);
  EXPECT_EQ(Count("HEART_BEAT_RESP"), 1);
}

// Outside the game scene no new connection is tried: the tip comes once, not before 9.9 seconds,
// and the stores are left alone.
TEST_F(SessionTest, BeforeTheGameADeadConnectionLeadsBackToTheLogin) {
  services->faults.silent = 1;
  EnterGame();
  Play(9.9);
  EXPECT_EQ(Count("NET_ERROR_TIPS 2"), 0);
  Play(30);
  EXPECT_EQ(Count("NET_ERROR_TIPS 2"), 1);
  EXPECT_EQ(clears, 0);
}

// The server answers this and that, but never lets the player in.
TEST_F(SessionTest, WhoIsNotLetInIsNotKeptWaiting) {
  services->faults.silentId = EnterGameServerReq::ID;
  EnterGame();
  Play(9);
  // Its reply lets the wait for the entry start afresh but doesn't end it: nothing is told at 18
  // seconds, and by 20 the tip has come.
  GameServerProxy::Instance()->SendHeartbeatReq();
  Play(9);
  EXPECT_EQ(Count("HEART_BEAT_RESP"), 1);
  EXPECT_EQ(Count("NET_ERROR_TIPS 2"), 0);
  Play(2);
  EXPECT_EQ(Count("NET_ERROR_TIPS 2"), 1);

  // A refusal is an answer.
  services->faults.silentId = 0;
  services->faults.refuseId = EnterGameServerReq::ID;
  EnterGame();
  // Long enough for another tip, but the refusal has ended the wait, so the count stays at the one
  // from above.
  Play(20);
  EXPECT_EQ(Count("NET_ERROR_CODE 1"), 1);
  EXPECT_EQ(Count("NET_ERROR_TIPS 2"), 1);
}

TEST_F(SessionTest, OnlyAnOpenServerIsConnectedToAgain) {
  struct Case {
    std::optional<int> state;
    bool tries;
  };
  for (auto [state, tries] : {Case{1, true}, Case{5, false}, Case{6, false}, Case{std::nullopt, false}}) {
    EnterGame();
    isGameScene = true;
    heard.clear();
    serverState = state;
    // The fixture's RefreshServers answers within this call, so the outcome can be looked at right
    // away. No state at all is treated like a closed server.
    SocketController::Instance()->InitReconnect();
    EXPECT_EQ(SocketController::Instance()->IsReconnect(), tries);
    EXPECT_EQ(Count("show_login_in_window"), tries ? 0 : 1);
    // Ends what state 1 has begun, so that the next case starts without a reconnection under way.
    SocketController::Instance()->CloseReconnect(true);
  }
}

TEST_F(SessionTest, AnswersForAnEarlierReconnectionAreNobodys) {
  std::vector<Net::ServerStateCallback> asked;
  // Keeps the callbacks instead of answering, so that the test can answer late.
  Above::GameServerMgr::RefreshServers.Fill([&](auto done) { asked.push_back(done); });
  EnterGame();
  isGameScene = true;
  SocketController::Instance()->InitReconnect();
  SocketController::Instance()->CloseReconnect(true);  // back to the login, and in again
  // The old callback is called once while no reconnection runs and once during the second. If
  // either call counted, the missing state would bring up the login window.
  asked[0](std::nullopt);
  SocketController::Instance()->InitReconnect();
  asked[0](std::nullopt);
  EXPECT_EQ(Count("show_login_in_window"), 0);
  EXPECT_TRUE(SocketController::Instance()->IsReconnect());
  asked[1](1);
  Settle();
  EXPECT_EQ(Count("back in the game"), 1);
}

TEST_F(SessionTest, NothingOfAClosedConnectionIsHandled) {
  EnterGame();
  services->KickOut(2);
  services->Settle();  // the push waits in the queue
  // The game closes the connection before a frame could read the push, so the push is dropped with
  // it.
  SocketController::Instance()->CloseAllSocket();
  Play(1);
  EXPECT_EQ(Count("KICK_OUT_PUSH"), 0);

  // What the server said before it closed the connection itself still counts.
  EnterGame();
  services->KickOut(2);
  services->Settle();
  // The push has already come over when the line is cut, so the next frames find both and must
  // handle the push.
  services->Drop();
  Settle();
  EXPECT_EQ(Count("KICK_OUT_PUSH"), 1);
}

// A server that throws a player out may reset the line at once.
TEST_F(SessionTest, ASessionThatWasEndedIsNotTakenUpAgain) {
  EnterGame();
  isGameScene = true;
  SocketController::Instance()->CloseAllSocket();
  const size_t requests = services->Requests().size();
  // The error is brought in by hand after the closing. Eleven seconds give a reconnection time to
  // show itself, by a request or by cleared stores.
  Net::SocketError::HandleSocketError(NetErrorType::AbnormalDisconnect, ConnectType::Game, "reset");
  Play(11);
  EXPECT_EQ(services->Requests().size(), requests);
  EXPECT_EQ(clears, 0);
}

TEST_F(SessionTest, AStreamThatCantBeCutIsClosed) {
  EnterGame();
  isGameScene = true;
  services->faults.broken = 1;
  GameServerProxy::Instance()->SendHeartbeatReq();
  services->Settle();
  // Switched off before the game reads the broken reply, so that the new connection gets whole
  // frames.
  services->faults.broken = 0;
  Settle();
  EXPECT_EQ(Count("back in the game"), 1);
}

TEST_F(SessionTest, EveryAttemptToConnectIsAnswered) {
  std::vector<std::string> results;
  auto connect = [&](std::string name, std::string ip, int port, ConnectType type = ConnectType::Game) {
    SocketController::Instance()->InitSocket(type, ip, port, [&, name](bool connected) {
      results.push_back(name + (connected ? " connected" : " failed"));
    });
  };
  // The second services live only to the end of this statement, so nobody listens on their port
  // any more.
  const int open = services->GamePort(), gone = Services::LocalServices().GamePort();
  connect("gone", "127.0.0.1", gone);
  Settle();
  connect("unreadable", "no address", 1);
  Settle();
  connect("chat", "127.0.0.1", open, ConnectType::Chat);  // there is no such connection
  connect("replaced", "127.0.0.1", open);
  connect("last", "127.0.0.1", open);
  Settle();
  // The order is left open. An attempt that is replaced while it is under way hears that it
  // failed, and the one for the chat gets no call.
  EXPECT_THAT(results, UnorderedElementsAre("gone failed", "unreadable failed", "replaced failed", "last connected"));
  EXPECT_THAT(heard, ElementsAre());  // the asker decides what the player hears
}

// A kingdom may be listed by its host's name, or by nothing.
TEST_F(SessionTest, WhoHearsThatTheConnectionFailedMayEndTheSessionAtOnce) {
  // Both attempts are expected to fail. The callback closes all sockets from within itself, and
  // the entry at the end shows that a session can still be opened afterwards.
  for (const char* address : {"localhost", ""}) {
    std::optional<bool> result;
    SocketController::Instance()->InitSocket(ConnectType::Game, address, services->GamePort(), [&](bool connected) {
      result = connected;
      SocketController::Instance()->CloseAllSocket();
    });
    Settle();
    EXPECT_EQ(result, false);
  }
  EnterGame();
  EXPECT_EQ(Count("in the game"), 1);
}

// A host that is switched off, or a firewall between: not even a refusal comes back.
TEST_F(SessionTest, AServerThatCantBeReachedIsGivenUpInTime) {
  asio::io_context io;
  using asio::ip::tcp;
  tcp::acceptor deaf(io, tcp::v4());
  deaf.bind({asio::ip::address_v4::loopback(), 0});
  deaf.listen(0);
  std::vector<tcp::socket> crowd;  // nobody fits in any more, and the system lets the next one knock in vain
  // io is never run: starting the connections is enough for the system to fill the queue. The
  // sockets stay in crowd so that their places stay taken.
  for (int i = 0; i < 3; ++i) crowd.emplace_back(io).async_connect(deaf.local_endpoint(), [](asio::error_code) {});
  std::optional<bool> result, reply;
  const int port = deaf.local_endpoint().port();
  SocketController::Instance()->InitSocket(ConnectType::Game, "127.0.0.1", port,
                                           [&](bool connected) { result = connected; });
  NetUWRMgr::Instance()->Get("http://127.0.0.1:" + std::to_string(port),
                             [&](const WebRequest& answer) { reply = !answer.Failed(); });
  // After 9 seconds neither the socket nor the web request may have given up; after 11 both must
  // have.
  Frames(9 * 60);
  EXPECT_EQ(result, std::nullopt);
  EXPECT_EQ(reply, std::nullopt);
  Frames(2 * 60);
  Settle();
  EXPECT_EQ(result, false);
  EXPECT_EQ(reply, false);
}

// The player looks at another application and comes back just then.
TEST_F(SessionTest, ARequestDoesNotEndAConnectionThatIsBeingMade) {
  std::optional<bool> result;
  SocketController::Instance()->InitSocket(ConnectType::Game, "127.0.0.1", services->GamePort(),
                                           [&](bool connected) { result = connected; });
  // Sent between InitSocket and its result. A line that is still being made must not be taken for
  // a dead one.
  GameServerProxy::Instance()->SendHeartbeatReq();
  Settle();
  EXPECT_EQ(result, true);
  EXPECT_EQ(Count("NET_ERROR_TIPS 2"), 0);
}

TEST_F(SessionTest, AnyFrameCountsAsAnAnswer) {
  EnterGame();
  isGameScene = true;
  services->faults.silent = 1;
  GameServerProxy::Instance()->SendEnterSceneReadyReq();
  Play(4);
  // The push answers no request, yet it ends the wait for the one sent four seconds before: 20
  // seconds later there is still no reconnection.
  services->With(10001, [](Services::Player& p) { p.Push(KickOutPush()); });
  Play(20);
  EXPECT_EQ(Count("KICK_OUT_PUSH"), 1);
  EXPECT_FALSE(SocketController::Instance()->IsReconnect());
}

}  // namespace
}  // namespace KorvGame
