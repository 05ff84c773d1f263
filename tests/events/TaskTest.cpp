// The tasks, and the chores of the day.

#include "../Ear.h"
#include "EventTest.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/Controls.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/events/DailyTaskDataCenter.h"
#include "model/events/TaskDataCenter.h"
#include "protocol/DailyTask.pb.h"
#include "protocol/Task.pb.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::Deed;
using testing::ElementsAre, testing::HasSubstr;

class TaskTest : public EventTest {
 protected:
  // groups ends in a slash, so a group's name can follow it directly. bar is the slider's own
  // node, and Chest() puts the slash after it.
  const std::string groups = "TaskMiscWnd/content/TaskBasicWnd/Container/ScrollView/table/",
                    bar = "TaskMiscWnd/content/TaskDailyWnd/Middle/ProgressScrollview/taskProgress/taskSlider";
  std::string Chest(int n) { return Format("{0}/Foreground/node{1}/boxBtn", bar, n); }
  static std::vector<int> Ids(const TaskProxy::Tasks& tasks) {
    std::vector<int> ids;
    for (auto& task : tasks) ids.push_back(task->cfg_id());
    return ids;
  }
};

TEST_F(TaskTest, ThreeOfTheAchievedAreListedAndAllAreCounted) {
  EnterCity();
  TaskListResp list;
  list.mutable_recommend_task()->set_cfg_id(0);
  list.mutable_recommend_task()->set_times(0);
  list.mutable_recommend_task()->set_max_times(0);
  list.mutable_recommend_task()->set_task_type(0);
  // The proxy holds all three ids and moves 10010010 ahead of 5 and 7, though it came between
  // them. None of them brings up the finished group in the window opened below.
  for (int id : {5, 10010010, 7}) list.add_achieve_ids(id);
  Push(list);
  EXPECT_THAT(Ids(TaskProxy::Instance()->GetFinished()), ElementsAre(10010010, 5, 7));
  EXPECT_FALSE(TaskProxy::Instance()->GetTop());

  Tap("MainUI Panel/ContainerBottom/Function/TaskBtn");
  EXPECT_FALSE(IsShown(groups + "task_finish_title"));
  TaskPush push;
  for (int id : {2001, 2002, 2003, 2004, 2006}) push.add_achieve_ids(id);
  // The same push arrives twice on purpose: five ids must still count as 5 on the tab, not as 10.
  Push(push), Push(push);
  // The group stops at three rows, while the tab's label below counts all five.
  EXPECT_THAT(RowsOf(groups + "task_finish_title/grid"), ElementsAre("2001", "2002", "2003"));
  EXPECT_THAT(Says("TaskMiscWnd/typeToggles/tab1/manortabSpr/manorredtabLbl"), HasSubstr("5"));
  EXPECT_THAT(RowsOf(groups + "task_growing_title/grid"), ElementsAre("2007", "2008", "2010"));
}

TEST_F(TaskTest, ASideTaskGetsOnAndIsPaidOnce) {
  EnterCity();
  Tap("MainUI Panel/ContainerBottom/Function/TaskBtn");
  // 200 is short of what task 2013 asks for, so the claim is refused although the progress is
  // already known. The 300 that follow complete it.
  Achieve(Deed::Trained, 200);
  Do("advance 0.4");
  EXPECT_EQ(TaskProxy::Instance()->GetTaskInfo(Task::SOLDIER, 2013)->times(), 200);
  RecvTaskRewardReq claim;
  claim.set_id(2013);
  EXPECT_FALSE(IsGranted<RecvTaskRewardResp>(claim));

  Achieve(Deed::Trained, 300);
  Do("advance 0.4");
  // Read right before the tap, so that the comparison covers little more than what the reward
  // brought.
  const int food = Held(ItemBaseType::Food);
  Tap(groups + "task_finish_title/grid/2013/pickupBtn");
  AwaitRewards();
  EXPECT_GT(Held(ItemBaseType::Food), food);
  EXPECT_FALSE(IsShown(groups + "task_finish_title"));
  // The very claim that was too early before is now too late: a paid task is not paid again.
  EXPECT_FALSE(IsGranted<RecvTaskRewardResp>(claim));
}

TEST_F(TaskTest, PointsOpenTheChestsOfTheDay) {
  EnterCity();
  Achieve(Deed::Hunted, 1, 6);  // four of them count
  Achieve(Deed::Gathered, 500, 3);
  Achieve(Deed::Harvested, 500, 2);
  Tap("MainUI Panel/ContainerBottom/Function/TaskBtn");
  Tap("TaskMiscWnd/typeToggles/tab2");
  // Joins the last character of the sprite names of chests 1 to 5. The steps below show the
  // meaning: 3 is a chest not reached yet, 2 one that can be opened, 1 one that has been opened.
  // "22333" therefore goes with a badge of 2, and "12333" with a badge of 1.
  const auto looks = [&] {
    std::string all;
    for (int n = 1; n <= 5; ++n) all += Node(Chest(n)).sprite()->SpriteName().back();
    return all;
  };
  const std::string badge = "TaskMiscWnd/typeToggles/tab2/everydaytabSpr/everydayredtabLbl";
  EXPECT_EQ(looks(), "22333");
  EXPECT_FLOAT_EQ(Node(bar).GetComponent<Engine::ProgressBar>()->Value(), 0.45f);
  EXPECT_EQ(Says(badge), "2");

  Tap(Chest(1));
  Tap("BoxRewardDetail Panel/RecRewardBtn");
  AwaitRewards();
  EXPECT_EQ(Sent<RecvDailyTaskRewardReq>().at(0).id(), 1);
  EXPECT_EQ(Held(), 505);
  EXPECT_EQ(looks(), "12333");
  EXPECT_EQ(Says(badge), "1");
  // Sends the request that the window itself sent once more. The service has to refuse it,
  // whatever the chest looks like on the screen.
  EXPECT_FALSE(IsGranted<RecvDailyTaskRewardResp>(Sent<RecvDailyTaskRewardReq>().at(0)));

  // The window stays open over midnight, so the chests must change back without being opened anew.
  PassMidnight();
  EXPECT_EQ(looks(), "33333");
  EXPECT_EQ(DailyTaskDataCenter::Instance()->ReceiveBoxNum(), 0);
}

// To the building that it is about, to the plot where that can be built, or to a button of the main screen.
TEST_F(TaskTest, EveryTaskLeadsToItsPlace) {
  EnterCity();
  Do("server level 101 10");
  Do("advance 5");
  // Many rows may share a target. The set leaves one round for each different jump.
  std::set<std::string> jumps;
  for (auto& task : TableDataMgr::GetTable<TaskTable>()->GetAllData()) {
    jumps.insert(task->jump());
    // A task about a building must lead to that same building: a jump of "10" needs a condition
    // that starts with "build,10,". The comma at the end matters, since "build,1" would also match
    // building 10.
    if (task->condition(0).starts_with("build,"))
      EXPECT_THAT(task->condition(0), testing::StartsWith("build," + task->jump() + ",")) << task->id();
  }
  for (auto& chore : TableDataMgr::GetTable<DailyTaskTable>()->GetAllData()) jumps.insert(chore->jumpposition());

  const std::string bottom = "MainUI Panel/ContainerBottom/";
  const std::map<int, std::string> buttons = {{101, "Function/WorldBtn"}, {105, "Function/UnionBtn"}};
  for (const std::string& jump : jumps) {
    SCOPED_TRACE(jump);
    // "99" is no building's number. In this city it comes down to Infantry, and the others are
    // read as they stand. A jump that is no number makes stoi throw, which fails the test.
    const int target = jump == "99" ? int(BuildType::Infantry) : std::stoi(jump);  // no soldiers wait anywhere
    Tap(bottom + "Function/TaskBtn");
    Tell(NotifyPublic::TASK_GO, jump);
    Do("advance 0.6");
    EXPECT_FALSE(IsShown("TaskMiscWnd"));
    // Targets above 100 are buttons of the main screen, marked by a finger. at() throws for one
    // that the map lacks, so a new number in the tables cannot slip through unchecked.
    if (target > 100) {
      EXPECT_TRUE(IsShown(bottom + buttons.at(target) + "/Finger"));
      continue;
    }
    if (target == 100) {
      EXPECT_TRUE(IsOpen("OpenLandGroup Panel"));
      // The continue skips the clearing up at the end of the loop, so the window must be closed
      // here, before the next round taps the task button.
      Tell(NotifyPublic::SHOW_MAIN_WIN);
      continue;
    }
    const std::string name = UIUtil::XLAT(TableDataMgr::GetTable<BuildTable>()->GetData(target)->name());
    // A building that stands gets its function menu. One that doesn't is offered for construction,
    // and the name is then read from the window behind that button, without regard to case.
    if (CityMgr::GetEntitySingle(BuildType(target))) {
      ASSERT_TRUE(IsShown("BuildFunction Panel"));
      EXPECT_THAT(Says("BuildFunction Panel/Title/BuildingName"), HasSubstr(name));
    } else {
      Tap("BuildConstruct Panel/ConstructButton");
      EXPECT_STRCASEEQ(Says("BuildUpgrade Panel/Top/NameLabel").c_str(), UIUtil::GetBoldBBCodeString(name).c_str());
    }
    Tell(NotifyPublic::SHOW_MAIN_WIN);
    Tell(NotifyPublic::HIDE_BUILD_FUNCTION);
  }
}

TEST_F(TaskTest, ALockedBuildingSaysWhenItOpens) {
  EnterCity();
  Tell(NotifyPublic::TASK_JUMP_TO_BUILDING, int(BuildType::Prison));
  EXPECT_THAT(Do("texts Toast"), HasSubstr("4"));
}

TEST_F(TaskTest, TrainingLeadsToSoldiersWhoWait) {
  EnterCity();
  Build("config_id: 1001 build_position: 1001 build_state: 0");
  Build("config_id: 1101 build_position: 1101 build_state: 8");
  std::vector<BuildType> asked;
  // asked is declared before the ear and so outlives the lambda that writes to it.
  const Ear ear(CityNotifyPublic::BUILD_DEMAND_JUMP, [&](BuildType kind) { asked.push_back(kind); });
  // "99" has to find the building itself and picks Range. "10" names Infantry and gets it,
  // whatever the state of the other building.
  Tell(NotifyPublic::TASK_GO, std::string("99"));
  Tell(NotifyPublic::TASK_GO, std::string("10"));
  EXPECT_THAT(asked, ElementsAre(BuildType::Range, BuildType::Infantry));
}

// From elsewhere a chore of the city leads home, and that of another place to a button that can be seen.
TEST_F(TaskTest, ChoresLeadSomewhereFromEveryScene) {
  const std::string bottom = "MainUI Panel/ContainerBottom/";
  EnterAsVeteran();
  // The first pair is spelled out to fix the element type of the list; the braces after it convert
  // to it. Only the button for "101" differs between the two scenes.
  for (const auto& [scene, button] : {std::pair("Map", "SearchWorldBtn"), {"PVEStage", "Function/WorldBtn"}}) {
    SCOPED_TRACE(scene);
    // scene is a const char*, so it is turned into a string to compare the text and not the
    // pointers.
    Do(scene == std::string("Map") ? "click \"" + bottom + "Function/WorldBtn\"" : "send GoToPVEStage");
    Do(Format("wait scene {0} 10", scene));
    Do("advance 3");
    for (const auto& [jump, target] : {std::pair("101", button), {"105", "Function/UnionBtn"}}) {
      Tell(NotifyPublic::TASK_GO, std::string(jump));
      EXPECT_TRUE(IsShown(bottom + target + "/Finger")) << jump;
    }
    Tap(bottom + "Function/TaskBtn");
    Tap("TaskMiscWnd/typeToggles/tab2");
    // The chore's button has to lead back to the city. The next round relies on that too, as it
    // sets out from there.
    Tap("TaskMiscWnd/content/TaskDailyWnd/ScrollView/Grid/dailytaskItem/recvRewardBtn");
    Do("wait scene City 10");
    Do("advance 3");
  }
}

TEST_F(TaskTest, AtTheEndOfTheMainLineNothingIsRecommended) {
  EnterCity();
  Tap("MainUI Panel/ContainerBottom/Function/TaskBtn");
  const std::string block = "TaskMiscWnd/content/TaskBasicWnd/mainItem";
  // Checked first, so that the missing button below is known to come from the push.
  EXPECT_TRUE(IsShown(block + "/goBtn"));
  TaskPush end;
  Task& none = *end.mutable_recommend_task();
  none.set_cfg_id(0), none.set_times(0), none.set_max_times(0), none.set_task_type(0);
  Push(end);
  EXPECT_FALSE(IsShown(block + "/goBtn"));
  // The text of the task shown before must not stay behind when the block is emptied.
  EXPECT_THAT(Says(block + "/descLabel"), testing::Not(HasSubstr("Farm")));
  Tap(block);
  EXPECT_FALSE(IsShown("TaskDetail Panel"));
}

TEST_F(TaskTest, ThePlainListShowsWhatTheServerListed) {
  EnterCity();
  UIMgr::Instance()->PushUI("Prefabs/UI/Panel/Task/TaskMain Panel", UIMgr::Layer::UI);
  Do("advance 0.5");
  EXPECT_EQ(TaskDataCenter::Instance()->GetDataCount(), 15);
  EXPECT_THAT(Says("TaskMain Panel/middleBtn/progressBar/progressLbl"), HasSubstr("0/1"));
  EXPECT_THAT(Listed("TaskMain Panel/scrollview/LoopTool").at(0)["progressBar/progressLbl"].text(), HasSubstr("0/3"));
}

}  // namespace
}  // namespace KorvGame
