/*
 * Runs a game without scenes against local services on real sockets. The constructor fills in what
 * the layers above would tell the network code, and the listener writes notifications into heard.
 * It also carries the login on: the reply to the connection leads to the request to enter, and the
 * reply to that leads to CheckReconnect. Play and Settle give the services their turn before each
 * frame, so what has arrived is handled in that same frame.
 */
#include "NetworkTest.h"

#include "core/NotifyPublic.h"
#include "net/GameServerProxy.h"
#include "net/SocketController.h"
#include "protocol/Session.pb.h"
#include "util/MainThreadDispatcher.h"

namespace KorvGame {

using Net::SocketController;

// Keeps what it hears, and does what the login does with the two replies that open a session.
class NetworkTest::Listener : public Mediator {
 public:
  explicit Listener(NetworkTest* test) : Mediator("NetworkTest"), test_(test) {
    On(NetNotifyPublic::SHOW_WAITING, &Listener::Hear);
    On(NetNotifyPublic::HIDE_WAITING, &Listener::Hear);
    On(NetNotifyPublic::HEART_BEAT_RESP, &Listener::Hear);
    On(NetNotifyPublic::KICK_OUT_PUSH, &Listener::Hear);
    On(NotifyPublic::SHOW_LOGIN_IN_WINDOW, &Listener::Hear);
    On(NetNotifyPublic::NET_ERROR_CODE, &Listener::HearCode);
    On(NetNotifyPublic::NET_ERROR_TIPS, &Listener::HearTips);
    On(NetNotifyPublic::CONN_GAME_SERVER_RESP, &Listener::HandleConnected);
    On(NetNotifyPublic::ENTER_GAME_RESP, &Listener::HandleEntered);
  }

 private:
  void Hear(const INotification& notification) { test_->heard.emplace_back(notification.Name()); }
  void HearCode(int code) { test_->heard.push_back("NET_ERROR_CODE " + std::to_string(code)); }
  void HearTips(NetErrorType kind) { test_->heard.push_back("NET_ERROR_TIPS " + std::to_string(int(kind))); }
  void HandleConnected() {
    SocketController::Instance()->SetServerTime();
    GameServerProxy::Instance()->SendEnterGameReq();
  }
  void HandleEntered() {
    SocketController::Instance()->CheckReconnect(
        [this](bool wasReconnect) { test_->heard.push_back(wasReconnect ? "back in the game" : "in the game"); });
  }
  NetworkTest* test_;
};

// The functions look at services when they are called, so a test may put other services in their
// place and the game finds the new ports.
NetworkTest::NetworkTest() : services(new Services::LocalServices({.gameClock = true})) {
  Above::UserDataMgr::UserID.Fill([] { return 10001; });
  Above::UserDataMgr::SessionID.Fill([] { return 777; });
  Above::GameServerMgr::LastServerID.Fill([] { return 5; });
  Above::GameServerMgr::GameServer.Fill([this] { return Net::Address{"127.0.0.1", services->GamePort()}; });
  Above::GameServerMgr::RefreshServers.Fill([this](auto done) { done(serverState); });
  Above::LoginServerMgr::LoginHost.Fill([this] { return services->LoginAddress(); });
  Above::SceneMgr::IsGameScene.Fill([this] { return isGameScene; });
  Above::SceneController::ClearGameData.Fill([this] { ++clears; });
  MainThreadDispatcher::Init();
  AppFacade::Instance()->RegisterMediator(std::make_shared<Listener>(this));
}

// The listener holds a plain pointer to this fixture and must leave the facade before the fixture
// is gone.
NetworkTest::~NetworkTest() {
  AppFacade::Instance()->RemoveMediator("NetworkTest");
}

void NetworkTest::Play(double seconds) {
  // The half rounds to the nearest frame: 0.45 s gives 27 frames even if the product falls just
  // short of 27.
  for (int frames = int(seconds * 60 + 0.5); frames > 0; --frames) {
    services->Settle();
    Frames();
  }
}

void NetworkTest::Settle() {
  // Entering takes two requests and two replies, one after the other; ten hops leave room for
  // that.
  for (int hops = 0; hops < 10; ++hops) {
    services->Settle();
    App::Get().Frame();
  }
}

void NetworkTest::EnterGame() {
  SocketController::Instance()->InitSocket(ConnectType::Game, "127.0.0.1", services->GamePort(), [](bool connected) {
    if (connected) GameServerProxy::Instance()->SendConnectGameServerReq();
  });
  Settle();
}

int NetworkTest::Count(const std::string& notification) const {
  return int(std::count(heard.begin(), heard.end(), notification));
}

}  // namespace KorvGame
