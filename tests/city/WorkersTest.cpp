// Workers: where they are, how they are sent, what more of them mean.

#include "CityTest.h"
#include "city/resources/WorkerManageWindow.h"
#include "core/NotifyPublic.h"
#include "model/city/RingButtons.h"
#include "state/ServerDataMgr.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

using PB::Proto::ClearPeopleReq, PB::Proto::DispatchedPeopleReq;

// Sends building news and clicks into the worker windows and checks the labels, the lists and the
// requests that come out. Staffed() prepares a building, Tell() makes it known to the city, and
// the windows are then opened by notification. Rows() reads the list from the shared
// WorkerDataMgr, which lives on while windows open and close. News therefore has to be told before
// the window or list that should show it is looked at.
constexpr int kInfantry = 1001, kCavalry = 901, kFarm = 301;  // plots

class WorkersTest : public CityTest {
 protected:
  // Only fills in the record; the city knows nothing of it until it is passed to Tell().
  BuildInfo Staffed(int id, int config, int plot, int workers) {
    BuildInfo info = Building(id, config, plot);
    info.set_worker_num(workers);
    return info;
  }
  static CityEntityVOPtr Vo(int id) { return CityMgr::GetEntityBySID(id)->EntityVO(); }
  // Each row as "name workers/room", in the order of the list, taken from the data behind the
  // window and not from its labels.
  std::vector<std::string> Rows() {
    std::vector<std::string> names;
    for (int i = 0; i < WorkerDataMgr::Instance()->GetListCount(); ++i) {
      const WorkerVO& row = *WorkerDataMgr::Instance()->GetItemVO(i);
      names.push_back(Format("{0} {1}/{2}", row.Name, row.WorkerNum, row.WorkerNumMax));
    }
    return names;
  }
};

TEST_F(WorkersTest, AreSentWithTheSlider) {
  Hold({{ItemBaseType::IdlePeople, 5}});
  Tell(Staffed(501, 1003, kInfantry, 2));  // has room for 4
  Send(CityNotifyPublic::WB_GONG_REN_GUAN_LI, Vo(501));
  Do("wait window \"WorkerManage Panel\" 2");
  EXPECT_EQ(Text("WorkerManage Panel/WorkerInfo/IdleLabel"), "Idle : 2");
  // Two workers at 5 % each.
  EXPECT_EQ(Text("WorkerManage Panel/WorkerInfo/AddLabel"), "Bonus : 10%");

  // One at a time, and never beyond its room.
  for (int i = 0; i < 3; ++i) Do("click \"WorkerManage Panel/Slider/IncBtn\""), Do("advance 0.6");
  // Three clicks from 2 give 3, 4 and again 4, the room of this building.
  EXPECT_EQ(Text("WorkerManage Panel/WorkerInfo/DispatchLabel"), "At work here : 4");
  Tell(Staffed(502, 903, kCavalry, 1));  // another building's news
  // The choice isn't confirmed yet, so news of a different building must leave the slider where it
  // is.
  EXPECT_EQ(Text("WorkerManage Panel/Slider/Upper/Label"), "4");
  Heard();
  Silence();
  Do("click \"WorkerManage Panel/ConfirmBtn\"");
  StopWaiting();
  Do("wait closed \"WorkerManage Panel\" 2");
  EXPECT_EQ(Sent<DispatchedPeopleReq>().build_id(), 501);
  // The request carries the new total, not the two who were added.
  EXPECT_EQ(Sent<DispatchedPeopleReq>().people(), 4);
  EXPECT_THAT(heard, testing::Contains("WORKER_IN"));

  // Confirming the number that is there already asks for nothing.
  const size_t before = services().Requests().size();
  Send(CityNotifyPublic::WB_GONG_REN_GUAN_LI, Vo(501));
  Do("advance 0.6");
  Do("click \"WorkerManage Panel/ConfirmBtn\"");
  Do("wait closed \"WorkerManage Panel\" 2");
  EXPECT_EQ(services().Requests().size(), before);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(WorkersTest, MakeWorkShorter) {
  struct Case {
    int state, seconds, now, then, expected;
    float speed = 0;
  };
  // Production runs at 1 + 5 % a worker: 1000 * 1.1 / 1.2 = 916.7, rounded up to 917. A speed of
  // 5000 adds 0.5: 1000 * 1.6 / 1.7 gives 942. Building goes by the number of workers alone: 1000
  // * 2 / 3 gives 667. The long case has 40000000 * 70 on the way, more than 32 bits hold, and
  // with no workers the time stays as it is instead of being divided by zero.
  for (const Case& c : std::initializer_list<Case>{
           {BuildInfo::PRODUCING, 1000, 2, 4, 917},  // 5 % each
           {BuildInfo::PRODUCING, 1000, 2, 4, 942, 5000},
           {BuildInfo::PRODUCING, 1000, 0, 0, 1000},
           {BuildInfo::BUILDING, 1000, 2, 3, 667},
           {BuildInfo::BUILDING, 40000000, 70, 80, 35000000},
           {BuildInfo::BUILDING, 1000, 0, 0, 1000},  // some need none
       }) {
    BuildInfo info = Staffed(501, 1003, kInfantry, c.now);
    info.set_build_state(c.state);
    info.set_build_speed_attr(c.speed);
    EXPECT_EQ(WorkerManageWindow::RemainTime(WorkerVO(CityEntityVO(info)), c.seconds, c.then), c.expected)
        << c.state << ": " << c.now << " to " << c.then;
  }
}

TEST_F(WorkersTest, CantLeaveAnUpgradeThatNeedsThem) {
  Hold({{ItemBaseType::IdlePeople, 4}, {ItemBaseType::ProducePeople, 3}});
  BuildInfo info = Building(501, 1007, kInfantry, BuildInfo::BUILDING, 600);  // level 8 takes three
  info.set_worker_num(3);
  Tell(info);
  Send(CityNotifyPublic::WB_GONG_REN_GUAN_LI, Vo(501));
  Do("advance 0.6");
  EXPECT_EQ(Text("WorkerManage Panel/WorkerInfo/AddLabel"), "Left : 00:09:59");
  Do("click \"WorkerManage Panel/Slider/DecBtn\"");
  // The three that level 8 takes are the lower end, for the button as for the drag below.
  EXPECT_EQ(Text("WorkerManage Panel/Slider/Upper/Label"), "3");
  Do("drag \"WorkerManage Panel/Slider/Slider\" -600 0");
  EXPECT_EQ(Text("WorkerManage Panel/Slider/Upper/Label"), "3");
  Do("drag \"WorkerManage Panel/Slider/Slider\" 600 0");
  // The three at work plus the four idle ones.
  EXPECT_EQ(Text("WorkerManage Panel/Slider/Upper/Label"), "7");
  // 599 seconds with three workers become 599 * 3 / 7 = 256.7 with seven, rounded up to 257.
  EXPECT_EQ(Text("WorkerManage Panel/WorkerInfo/AddLabel"), "Left : 00:04:17");
}

TEST_F(WorkersTest, AreListedByWhatTheyDo) {
  Hold({{ItemBaseType::IdlePeople, 0}});
  Tell(Staffed(501, 1003, kInfantry, 2));
  Tell(Staffed(502, 903, kCavalry, 2));
  Tell(Staffed(503, 1902, kFarm, 0));
  // Nobody is free and nobody works there: the list tells where they are.
  Send(CityNotifyPublic::WB_GONG_REN_GUAN_LI, Vo(503));
  Do("wait window \"Worker Panel\" 2");
  Do("advance 0.5");
  EXPECT_THAT(Rows(), ElementsAre("Cavalry 2/4", "Infantry 2/4"));

  // Who was called off stays on the list while it is open.
  Tell(Staffed(501, 1003, kInfantry, 0));
  EXPECT_THAT(Rows(), ElementsAre("Cavalry 2/4", "Infantry 0/4"));
  Do("click \"Worker Panel/Toggle/Tab3\"");
  EXPECT_THAT(Rows(), testing::Contains("Farm 0/2"));
  Do("advance 0.5");
  Do("click \"Worker Panel/Bottom/RevokeBtn\"");
  EXPECT_EQ(Sent<ClearPeopleReq>().category(), 2);
  // Opening anew filters again, so the infantry without workers is gone afterwards.
  Send(NotifyPublic::HIDE_WORKER);
  Do("wait closed \"Worker Panel\" 2");
  Send(NotifyPublic::SHOW_WORKER);
  EXPECT_THAT(Rows(), ElementsAre("Cavalry 2/4"));

  // A building that is upgraded leaves its own tab until it is done.
  const auto& military = *WorkerDataMgr::Instance()->GetWorkerList(WorkerShowType::Military);
  Tell(Building(502, 903, kCavalry, BuildInfo::BUILDING, 60));
  EXPECT_FALSE(military.contains(502));
  Tell(Building(502, 904, kCavalry));
  EXPECT_TRUE(military.contains(502));
}

// The window is still open when its controller has gone.
TEST_F(WorkersTest, ListClosesWithTheCity) {
  Tell(Staffed(501, 1003, kInfantry, 2));
  // Counted before the first trip: a window that forgot to stop listening would raise the number
  // with every visit.
  const auto listeners = Listening(ServerDataMgr::Instance()->OnItemChanged);
  for (int visit = 0; visit < 2; ++visit) {
    Send(NotifyPublic::SHOW_WORKER);
    Tell(Staffed(501, 1003, kInfantry, 0));
    Visit(NotifyPublic::GoToMap, "Map");
    EXPECT_FALSE(UIMgr::Instance()->Find("Worker Panel"));
    EXPECT_FALSE(WorkerDataMgr::Instance()->GetWorkerList(WorkerShowType::Build)->contains(501));
    Visit(NotifyPublic::GoToCity, "City");
    EXPECT_EQ(Listening(ServerDataMgr::Instance()->OnItemChanged), listeners);
    // Gives the building its workers back, so that the second round starts like the first.
    Tell(Staffed(501, 1003, kInfantry, 2));
  }
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
