// What the player sees of the network, from the city on.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "net/GameServerProxy.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketController.h"
#include "protocol/Session.pb.h"
#include "services/Feature.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::HasSubstr;

// Disturbs the line or the server's answers from the city on, and checks what the player gets to
// see: the spinner, the message box or the loading bar. The services' faults and kicks cause the
// trouble, the proxy or a notification sets the client going, and Box, IsShown and IsConnected
// read the result. Faults stay on until a test clears them, so they are cleared before an answer
// is needed again.
class NetWorkTest : public GameTest {
 protected:
  NetWorkTest() { EnterCity(); }

  // The text of the open message box, or nothing.
  std::string Box() {
    // Asking for the text makes sense only while a box is open, so the list of windows is looked
    // at first.
    const std::string open = Do("windows");
    return open.find("MessageBox") == open.npos ? "" : Do("text MessageBoxNoTitle/LabelMsg");
  }
  bool IsShown(const char* node) {
    SceneObject* window = UIMgr::Instance()->Find("Network Panel")->Object();
    return window->Find(node)->ActiveSelf();
  }
  static bool IsConnected() { return bool(Net::SocketController::Instance()->GameSocket()); }
};

TEST_F(NetWorkTest, TheSpinnerComesOnlyForSlowAnswers) {
  // Steps frame by frame, 60 to the second, and counts those with the spinner: 0.9 seconds are 54
  // frames.
  auto shownFor = [this](double seconds) {
    int frames = 0;
    for (int i = 0; i < seconds * 60; ++i) Frames(), frames += IsShown("Waiting");
    return frames;
  };
  GameServerProxy::Instance()->SendEnterSceneReadyReq();
  EXPECT_EQ(shownFor(2), 0);

  services().faults.silent = 1;
  GameServerProxy::Instance()->SendEnterSceneReadyReq();
  EXPECT_EQ(shownFor(0.9), 0);
  // More than 10 of these 30 frames must show it. Together with the 0.9 seconds before, the
  // spinner starts after about 1.2 seconds at the latest.
  EXPECT_GT(shownFor(0.5), 10);
  services().faults.silent = 0;
  GameServerProxy::Instance()->SendSubmitPushPlayerIdReq("phone");  // any answer takes it away
  // A few frames are allowed for the answer to arrive.
  EXPECT_LT(shownFor(1), 5);
}

TEST_F(NetWorkTest, WhoIsThrownOutCanOnlyGoToTheLogin) {
  constexpr std::pair<int, const char*> kReasons[] = {
      {1, "ServerMaintenance"}, {2, "AccountLoginInOtherEquipment"}, {3, "IllegalOperation"}, {4, "ServerBusy"}};
  // Confirming leads through the login to a new connection, so the next reason finds a line to
  // cut.
  for (auto [reason, key] : kReasons) {
    services().KickOut(reason);
    Do("advance 0.2");
    EXPECT_EQ(Box(), UIUtil::XLAT(key));
    EXPECT_FALSE(IsConnected());
    // A tap beside the box must not close it: the login is the only way on.
    Do("tap 20 20");
    Do("advance 1");
    EXPECT_NE(Box(), "");
    Do("click MessageBoxNoTitle/BtnConfirm");
    EXPECT_EQ(Box(), "");
    Do("wait closed \"Loading Panel\" 30");
    EXPECT_TRUE(IsConnected());
  }
}

TEST_F(NetWorkTest, WhoIsThrownOutOnTheWayBackInStaysOut) {
  services().faults.silent = 1;
  Net::SocketController::Instance()->InitReconnect();
  Do("advance 1");
  services().KickOut(2);
  Do("advance 1");
  services().faults.silent = 0;
  // The server answers again from here on, so an attempt that was still alive would show as a new
  // request within the 40 seconds.
  const size_t requests = services().Requests().size();
  Do("advance 40");
  EXPECT_EQ(services().Requests().size(), requests);
  EXPECT_EQ(Box(), UIUtil::XLAT("AccountLoginInOtherEquipment"));
  EXPECT_FALSE(IsShown("Waiting"));
}

// Two questions share one box.
TEST_F(NetWorkTest, WithoutASessionTheWayToTheLoginStaysOpen) {
  services().KickOut(2);
  Do("advance 0.2");
  UIMgr::Instance()->MsgBox("Shall the workers rest?", MB::NO_CANCEL_COMMON);
  // The workers' question has taken the box over, and confirming it closes the box without a
  // login. The next request finds no session and must bring the reason back.
  Do("click MessageBoxNoTitle/BtnConfirm");
  EXPECT_EQ(Box(), "");
  GameServerProxy::Instance()->SendEnterSceneReadyReq();
  Frames(2);
  EXPECT_EQ(Box(), UIUtil::XLAT("AccountLoginInOtherEquipment"));
}

TEST_F(NetWorkTest, RefusalsAreExplainedAndTheSessionGoesOn) {
  struct Case {
    int code;
    std::string text;
  };
  // 0 and -1 open no box. 1 has a text of its own; 9999 has none and gets the general text with
  // the number behind it.
  const Case cases[] = {{0, ""}, {-1, ""}, {1, UIUtil::XLAT("Error1")}, {9999, UIUtil::XLAT("ServerError") + ":9999"}};
  for (auto& [code, text] : cases) {
    Notify(NetNotifyPublic::NET_ERROR_CODE, code);
    Frames(2);
    EXPECT_EQ(Box(), text) << code;
    // The box has to go before the next row, and the check after the loop expects none.
    if (!text.empty()) Do("click MessageBoxNoTitle/BtnConfirm");
  }
  EXPECT_EQ(Box(), "");
  EXPECT_TRUE(IsConnected());
}

TEST_F(NetWorkTest, AReconnectionCanBeGivenUp) {
  services().faults.silent = 1;
  Net::SocketController::Instance()->InitReconnect();
  // The 2 is the number of the attempt, which the text below shows as 2/3.
  Notify(NetNotifyPublic::SHOW_RECONNECT, 2);
  Frames(2);
  EXPECT_TRUE(IsShown("Waiting"));
  // An ordinary answer's end of waiting must not hide the spinner while the reconnection goes on.
  Notify(NetNotifyPublic::HIDE_WAITING);
  EXPECT_TRUE(IsShown("Waiting"));
  EXPECT_EQ(Do("text \"Network Panel/Reconnect/Content\""), UIUtil::XLAT("Reconnection") + ":(2/3)...");
  Do("click \"Network Panel/Reconnect/CancelBtn\"");
  EXPECT_EQ(Box(), "");
  EXPECT_FALSE(Net::SocketController::Instance()->IsReconnect());
  // Giving up leads to the login, which can't finish while the server is silent.
  services().faults.silent = 0;
  Do("wait closed \"Loading Panel\" 30");
}

TEST_F(NetWorkTest, ASilentServerIsGivenUpAfterThreeAttempts) {
  services().faults.silent = 1;
  GameServerProxy::Instance()->SendHeartbeatReq();
  // Nothing is said after 39 seconds, and the failure is there after 41. The minute that follows
  // must bring no further request: the attempts have really ended.
  Do("advance 39");
  EXPECT_EQ(Box(), "");
  Do("advance 2");
  EXPECT_EQ(Box(), UIUtil::XLAT("ReconnectFail"));
  const size_t requests = services().Requests().size();
  Do("advance 60");
  EXPECT_EQ(services().Requests().size(), requests);
}

TEST_F(NetWorkTest, ALostLineIsPickedUpAgain) {
  services().Drop();
  Do("advance 31");
  EXPECT_EQ(Box(), "");
  EXPECT_FALSE(IsShown("Waiting"));
  const auto before = services().Requests();
  Do("advance 70");
  const auto after = services().Requests();
  // Exactly two in 70 seconds: the heartbeat goes on after the reconnection, and no second timer
  // runs beside it.
  EXPECT_EQ(std::count(after.begin() + long(before.size()), after.end(), int(HeartbeatReq::ID)), 2);
}

// It is back in one frame, and the city is built again only in the next.
TEST_F(NetWorkTest, WhoLeavesAsTheLineComesBackLeavesNoCityBehind) {
  // Returns as soon as the log reports the line. What follows must be sent at once, before another
  // frame builds the city.
  const auto loseTheLine = [this] {
    services().Drop();
    Do("wait log \"Back in the game\" 60");
  };
  loseTheLine();
  // Counted from here, the one request expected below is the map's; a city built behind it would
  // send another.
  const size_t asked = services().Requests().size();
  Notify(NotifyPublic::GoToMap, nullptr);
  Do("advance 8");
  EXPECT_FALSE(AppFacade::Instance()->HasMediator("CityMediator")) << "the city goes on behind the map";
  const auto requests = services().Requests();
  EXPECT_EQ(std::count(requests.begin() + long(asked), requests.end(), int(EnterSceneReadyReq::ID)), 1)
      << "the server keeps gifts and paid cards back until then";
  Notify(NotifyPublic::GoToCity);
  Do("advance 8");

  loseTheLine();
  Notify(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  // Ten frames are time enough for the city to be built after all, and its main screen would then
  // be in the list.
  Frames(10);
  EXPECT_THAT(Do("windows"), testing::Not(HasSubstr("MainUI Panel")));
}

}  // namespace
}  // namespace KorvGame
