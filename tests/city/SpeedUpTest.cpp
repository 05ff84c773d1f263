// Items of the bag that make work in the city shorter.

#include "CityTest.h"
#include "city/speedups/PropAccelerateWindow.h"
#include "model/city/RingButtons.h"
#include "protocol/Soldiers.pb.h"
#include "services/City.h"
#include "ui/UIMgr.h"
#include "util/GameExtensions.h"

namespace KorvGame {
namespace {

using PB::Proto::UseItemofSpeedUpBuildingHouseReq;

// Checks the window that spends speed-up items on running work: what it lists, how many it
// proposes, what it asks of the server and when it closes. Most tests let the server begin the
// work through Raise, open the window with a notification that carries the building's data, then
// press buttons and read labels by node path. Window() and Items() look inside the window itself,
// so it has to be open by then. Time passes through Do, which is why steps that wait for a push or
// an animation are followed by an advance or a wait.
constexpr int kCastle = 101;  // a plot
constexpr int kAny5M = 1101301, kAny1H = 1101302, kBuild5M = 1101311;
constexpr const char* kWindow = "PropsAccelerate Panel";

class SpeedUpTest : public CityTest {
 protected:
  static CityEntityVOPtr At(int plot) { return CityMgr::GetEntityByPID(plot)->EntityVO(); }
  // Null when no such window is found, which GoldForOtherWorkLeavesItOpen uses as its check.
  // Callers that look inside need it open.
  static PropAccelerateWindow* Window() {
    return dynamic_cast<PropAccelerateWindow*>(UIMgr::Instance()->Find(kWindow));
  }
  // The server begins to raise the castle.
  void Raise(int seconds) {
    // The change is made on the server's side and reported with Changed. The half second below
    // lets it reach the client, whose BuildTimeInfo the tests read next.
    services().With(UserDataMgr::Instance()->UserID(), [&](Services::Player& player) {
      BuildInfo& castle = player.Of<Services::City>().At(kCastle);
      castle.set_build_state(BuildInfo::BUILDING);
      Services::Begin(castle.mutable_building_progress(), player.Now(), seconds);
      Services::Changed(player, &castle);
    });
    Do("advance 0.5");
  }
  std::string Text(const char* node) { return Do(Format("text \"{0}/{1}\"", kWindow, node)); }
  void Click(const char* node) {
    Do(Format("click \"{0}/{1}\"", kWindow, node));
    Do("advance 0.6");
  }
  std::vector<int> Items() {
    std::vector<int> items;
    for (SceneObject* row : Window()->Trans()[Window()->ItemGrid].transform()->Children())
      items.push_back(row->Get<PropAcceItemData>()->ItemID);
    return items;
  }
};

TEST_F(SpeedUpTest, ABuildingIsReadySooner) {
  Raise(1500);
  SetPhoneAhead();
  const int before = At(kCastle)->BuildTimeInfo->RemainTime();
  Send(NotifyPublic::SHOW_BUILD_FUNCTION, At(kCastle));
  Do("advance 0.5");
  Do("click \"BuildFunction Panel/Button_Hourglass\"");
  Do(Format("wait window \"{0}\" 2", kWindow));
  Do("advance 0.5");
  EXPECT_THAT(Items(), ElementsAre(kBuild5M, kAny5M));  // what serves nothing else first
  // The loop below ends on "2" alone, so the proposal has to start at 2 or higher.
  const int most = Window()->curItemBaseNum;
  EXPECT_EQ(Text("Slider/Num/Label"), Str(most));
  while (Text("Slider/Num/Label") != "2") Click("Slider/DecBtn");
  EXPECT_EQ(Text("AcceLabel"), "Saves : 00:10:00");
  Click("UseBtn");
  Do(Format("wait closed \"{0}\" 2", kWindow));
  Do("advance 0.5");
  EXPECT_EQ(Sent<UseItemofSpeedUpBuildingHouseReq>().iteminfo().count(), 2);
  // Two items of 300 s take off 600 s. The tolerance covers the seconds that clicks and waits have
  // used since before was read.
  EXPECT_NEAR(At(kCastle)->BuildTimeInfo->RemainTime(), before - 600, 10);
  EXPECT_EQ(ServerDataMgr::Instance()->GetItemInfo(kBuild5M)->count(), 3);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(SpeedUpTest, NoMoreThanMakesSense) {
  struct Case {
    int remain, timeSpan, held, expected;
  };
  // 1000 s need 3.3 items of 300 s and get 4, but 1.7 items of 600 s get just 1. What is held is
  // the upper limit, and even with no time left the answer is 1.
  for (const Case& c : std::initializer_list<Case>{{1000, 300, 9, 4},
                                                   {1000, 600, 9, 1},
                                                   {1000, 3600, 9, 1},
                                                   {1000, 300, 2, 2},
                                                   {600, 300, 9, 2},
                                                   {0, 300, 9, 1}})
    EXPECT_EQ(PropAccelerateWindow::ItemBaseNum(c.remain, c.timeSpan, c.held), c.expected)
        << c.remain << " s with " << c.held << " x " << c.timeSpan;
}

TEST_F(SpeedUpTest, TheListFollowsTheArrows) {
  // Five kinds are named here; the sixth is kAny5M, which the bag holds from the start.
  Hold({{kAny1H, 1}, {1101303, 1}, {kBuild5M, 9}, {1101312, 2}, {1101313, 1}});  // six kinds
  Raise(90000);
  Send(CityNotifyPublic::WB_JIA_SU, At(kCastle));
  Do("advance 1");
  const auto x = [] { return Window()->Trans()[Window()->ItemScroll].transform()->LocalPosition().x; };
  EXPECT_FLOAT_EQ(x(), 0);
  // From index 0 to 3 nothing scrolls, so four items fit side by side.
  for (int i = 0; i < 3; ++i) Click("Items/RightBtn");
  EXPECT_FLOAT_EQ(x(), 0);
  EXPECT_EQ(Window()->CurItem()->Index, 3);
  // Four steps from index 3 would lead to 7, but the last of six is 5. Two items further means two
  // widths of 120, hence -240.
  for (int i = 0; i < 4; ++i) Click("Items/RightBtn");  // and no further than the last one
  Do("advance 2");
  EXPECT_NEAR(x(), -240, 1);
  EXPECT_EQ(Window()->CurItem()->Index, 5);
  EXPECT_EQ(Text("Slider/Num/Label"), "1");
  // Back from index 5 to 1, which lies one item left of what was in view, so the list moves by one
  // width to -120.
  for (int i = 0; i < 4; ++i) Click("Items/LeftBtn");
  Do("advance 2");
  EXPECT_NEAR(x(), -120, 1);
  Click("Slider/DecBtn");
  while (Text("Slider/Num/Label") != "0") Click("Slider/DecBtn");
  Send(CityNotifyPublic::WB_JIA_SU, At(kCastle));  // the same window, from the start
  Do("advance 1");
  EXPECT_EQ(Items().size(), 6u);
  // The first item is chosen again: nine of 300 s are 2700 s, far less than the 90000 that remain,
  // so all nine are proposed.
  EXPECT_EQ(Text("Slider/Num/Label"), "9");
}

TEST_F(SpeedUpTest, NothingIsSpentOnWhatIsFree) {
  // Four seconds too long to be free: the button still says USE after the first advance and
  // changes while the test waits for it.
  Raise(UserDataMgr::Instance()->FreeTime() + 4);
  Send(CityNotifyPublic::WB_JIA_SU, At(kCastle));
  Do("advance 1");
  EXPECT_EQ(Text("UseBtn/Label"), "USE");
  // The first round uses the window that is already open. The second empties the bag and opens it
  // again, since the free finish must not depend on having items.
  for (const bool holdsAny : {true, false}) {
    if (!holdsAny) Hold({{kAny5M, 0}, {kBuild5M, 0}}), Send(CityNotifyPublic::WB_JIA_SU, At(kCastle));
    Do(Format("wait text \"{0}/UseBtn/Label\" Free 5", kWindow));
    Click("UseBtn");
    Do(Format("wait closed \"{0}\" 2", kWindow));
  }
  EXPECT_EQ(Sent<UseItemofSpeedUpBuildingHouseReq>().id(), 0);
}

TEST_F(SpeedUpTest, GoldForOtherWorkLeavesItOpen) {
  Raise(1500);
  Send(CityNotifyPublic::WB_JIA_SU, At(kCastle));
  // The answer arrives although this window spent no gold. Had it closed, Window() would be null.
  Send(NotifyPublic::GOLD_COIN_ACCE_RESP);
  EXPECT_TRUE(Window());
}

TEST_F(SpeedUpTest, AfterAPauseItShowsTheTrueTime) {
  Raise(7230);
  Send(CityNotifyPublic::WB_JIA_SU, At(kCastle));
  Do("skip 3600");
  Do("advance 1");
  // 7230 s less the skipped hour leave 01:00:30, and the advances take another second or two.
  EXPECT_THAT(Text("TimeProgress/RemainLabel"), testing::StartsWith("01:00:2"));
}

TEST_F(SpeedUpTest, ItClosesWhenTheTimeIsOver) {
  Hold({{kAny5M, 0}, {kBuild5M, 0}});
  BuildInfo barracks = Building(501, 1003, 1001, BuildInfo::PRODUCING);
  Tell(barracks);
  // A copy, so that the new WorkTimeInfo does not end up in the city's own building.
  auto vo = std::make_shared<CityEntityVO>(*At(1001));
  vo->WorkTimeInfo = std::make_shared<TimeInfo>(TimeDataMgr::Instance()->ServerTime(), 5);
  Send(CityNotifyPublic::WB_JIA_SU, vo);
  Do("advance 1");
  EXPECT_EQ(Text("Items/NoItemLabel"), "YOU HAVE NOTHING THAT SPEEDS THIS UP.");
  Do(Format("wait closed \"{0}\" 8", kWindow));
  EXPECT_EQ(Sent<PB::Proto::TrainAtOnceByItemReq>().build_id(), 0);

  // With something to use it asks for that work.
  Hold({{kAny5M, 3}});
  // The first five seconds are over, so the same copy needs a fresh span before the window opens
  // again.
  vo->WorkTimeInfo = std::make_shared<TimeInfo>(TimeDataMgr::Instance()->ServerTime(), 500);
  Send(CityNotifyPublic::WB_JIA_SU, vo);
  Do("advance 1");
  Click("UseBtn");
  EXPECT_EQ(Sent<PB::Proto::TrainAtOnceByItemReq>().build_id(), 501);
}

}  // namespace
}  // namespace KorvGame
