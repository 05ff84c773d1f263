// The overview of all that goes on, and the ways that lead from it.

#include "CityTest.h"
#include "camera/GameCamera.h"
#include "city/CityScene.h"
#include "city/overview/OverviewWindow.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/military/MapMarchQueue.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {
namespace {

using PB::Proto::MarchQueue;

// Opens the overview window and checks what its lines say and where a click on one leads. A test
// first puts the state in place, by pushed buildings and marches or straight through the data
// managers, and then sends the notification that shows the window. Lines turns one section of the
// table into plain strings, taken from the labels that are showing. Clicks are followed from the
// other end: Guide is registered beside the game's own mediators and writes down the notification
// that a click brings about.
class OverviewTest : public CityTest {
 protected:
  static constexpr int kMarches = 30001;  // the lord's attribute

  void SetUp() override {
    CityTest::SetUp();
    // Three marches at once, so the march section has three lines unless a test sets another
    // number.
    SetAttributes({{kMarches, 3}});
  }
  // The id also serves as the destination's id. What is left of the march is total less pass: 100
  // and 96 leave 4 seconds.
  static MarchQueue March(int id, MarchActionType action, Map::MapEntityType target, int total, int pass = 0) {
    MarchQueue march;
    march.set_id(id);
    march.set_type(int(target));
    march.set_dest_type(0);
    march.set_dest_id(id);
    march.mutable_progress()->set_line_pos_rate(0);
    march.mutable_progress()->set_total_time(total);
    march.mutable_progress()->set_pass_time(pass);
    march.mutable_pos()->set_x(10);
    march.mutable_pos()->set_y(10);
    march.set_client_action(int(action));
    return march;
  }
  // This overload hides the one for buildings that CityTest has, which is why the using line below
  // brings that one back.
  void Tell(const std::vector<MarchQueue>& marches) {
    services().With(UserDataMgr::Instance()->UserID(), [&](Services::Player& player) {
      PB::Proto::PushMarchQueueInfo push;
      for (auto& march : marches) *push.add_queue() = march;
      player.Push(push);
    });
    // Lets the game take in the push before the caller looks at the window.
    Do("advance 0.2");
  }
  using CityTest::Tell;
  void Open() {
    Send(NotifyPublic::SHOW_OVERVIEW_WINDOW);
    Do("advance 0.2");
  }
  // There must be a view: after a click on a line it is gone, and this would go through a null
  // pointer.
  static SceneObject* Window() { return OverviewMediator::Instance()->View()->Object(); }
  // Of the section with that place.
  static std::vector<std::string> Lines(int section) {
    // A label counts only if it and all its parents are active, so a hidden progress bar leaves no
    // trace in the string. The format for the time has no placeholder: a running line reads ",
    // time" whatever the clock says, and the expected strings need no exact seconds.
    std::vector<std::string> lines;
    for (SceneObject* row : Window()->Find("ScrollView/Table")->Child(section)->Find("Grid")->Children()) {
      std::string line;
      for (auto [node, format] : {std::pair{"NameLabel", "{0}"},
                                  {"TimeProgress/ProgressLabel", ", time"},
                                  {"DescLabel", ", {0}"},
                                  {"StateLabel", ", {0}"},
                                  {"GoButton/GoLabel", " [{0}]"}})
        if (SceneObject* label = row->Find(node); label->ActiveInHierarchy())
          line += Format(format, label->Get<Label>()->Text());
      lines.push_back(line);
    }
    return lines;
  }
  // Hears where the player is led.
  class Guide : public Mediator {
   public:
    // Keeps a bare pointer to the caller's string, so the mediator has to be removed before that
    // string goes out of scope.
    explicit Guide(std::string* went) : Mediator("Guide"), went_(went) {
      On(NotifyPublic::TASK_JUMP_TO_BUILDING, &Guide::Jump);
      for (const char* name : {"SHOW_WORKER", "show_union_tech_tree_wnd", "show_union_gift_window", "xuyuan"})
        On(Notice<>(name), &Guide::Hear);
    }
    // Adds the building's number to the name, since several lines send this same notification and
    // differ only in where it points.
    void Jump(int building) { *went_ = "task_jump_to_building " + std::to_string(building); }
    void Hear(const INotification& notification) { *went_ = notification.Name(); }

   private:
    std::string* went_;
  };
};

// Workers, troops, research and marches: what each line says, with its time and what it offers.
TEST_F(OverviewTest, LinesSayWhatGoesOn) {
  // Of the three buildings this one has nothing to do and gets a Go button. The next has 500
  // seconds of building ahead, and so shows up both with the workers and with the research.
  Tell(Building(501, 1001, 1001));
  Tell(Building(502, 1401, 1401, 1, 500));
  BuildInfo stables = Building(503, 901, 901, 4);
  *stables.mutable_working_progress() = Building(0, 0, 0, 0, 4).building_progress();
  Tell(stables);
  // Only the first two get lines. The reinforcement without a total time and the attack that is
  // already over, 50 of 50, take neither a line nor a place, so one of the three marches is still
  // free.
  Tell({March(2, MarchActionType::Attack, Map::MapEntityType::Line, 100, 96),
        March(1, MarchActionType::Collection, Map::MapEntityType::ResourceField, 400, 100),
        March(3, MarchActionType::Reinforce, Map::MapEntityType::Castle, -1, 5),
        March(4, MarchActionType::Attack, Map::MapEntityType::Line, 50, 50)});
  Open();
  EXPECT_THAT(Lines(0), ElementsAre("University, time [Go]"));
  EXPECT_THAT(Lines(1), ElementsAre("Barracks [Go]", "Stables, time, Training"));
  EXPECT_THAT(Lines(2), ElementsAre("University, time, Being built"));
  EXPECT_THAT(Lines(3), ElementsAre("March, time, On the way", "March, time, Gathering", "March [Go]"));
  EXPECT_THAT(Lines(6), ElementsAre("Wishing tree, Free wishes: 0 [Go]"));

  // Both had 4 seconds left when they were told: the stables by their progress, the attackers by
  // 100 less 96.
  Do("advance 4");  // the stables are ready, and the attackers are there, though the server has yet to say so
  EXPECT_THAT(Lines(1), ElementsAre("Barracks [Go]", "Stables [Go]"));
  // A march that runs out while the window is open loses its time but keeps its line, and its
  // place isn't offered as free.
  EXPECT_THAT(Lines(3), ElementsAre("March, On the way", "March, time, Gathering", "March [Go]"));
  // The push makes the section anew: the attackers are dropped, and two of the three places are
  // free.
  Tell({March(1, MarchActionType::Collection, Map::MapEntityType::ResourceField, 400, 200)});
  EXPECT_THAT(Lines(3), ElementsAre("March, time, Gathering", "March [Go]", "March [Go]"));
}

TEST_F(OverviewTest, AnAbsurdNumberOfMarchesMakesFewLines) {
  // No march is under way here, so all the lines are free ones. Their number follows the attribute
  // only up to 20.
  SetAttributes({{kMarches, 1000}});
  Open();
  EXPECT_EQ(Lines(3).size(), 20u);
}

TEST_F(OverviewTest, MembersOfAnAllianceSeeItsAffairs) {
  // Gifts and donation time are set before the player has an alliance, so the first look shows
  // that they stay hidden without one.
  UnionGiftDataCenter::Instance()->SetPersonalGiftNum(4);
  UnionDataMgr::Instance()->TechDataMgr.SetDonateEndTime(TimeDataMgr::Instance()->ServerTime() + 60);
  Open();
  EXPECT_THAT(Lines(5), ElementsAre("Donations [Go]", "Alliance gifts [Go]"));
  UserDataMgr::Instance()->SetUnionID(9);
  Open();  // once more: built anew, not twice
  // Sections left over from the first opening would push the count above seven.
  EXPECT_EQ(Window()->Find("ScrollView/Table")->ChildCount(), 7);
  EXPECT_THAT(Lines(5), ElementsAre("Donations, time [Go]", "Alliance gifts, Gifts waiting: 4 [Go]"));
}

TEST_F(OverviewTest, EachLineLeadsSomewhere) {
  // Item 117 stands here twice: a member gets to the technology, anyone else to no window that
  // Guide hears of, only to a message box.
  const struct {
    int item;
    bool isMember;
    const char* expected;
  } cases[] = {{101, false, "SHOW_WORKER"},
               {109, false, "task_jump_to_building 10"},
               {113, false, "task_jump_to_building 8"},
               {114, false, "task_jump_to_building 14"},
               {117, true, "show_union_tech_tree_wnd"},
               {118, true, "show_union_gift_window"},
               {117, false, ""},
               {119, false, "xuyuan"},
               {120, false, ""}};
  std::string went;
  AppFacade::Instance()->RegisterMediator(std::make_shared<Guide>(&went));
  // Taken before the first opening, to be compared once the last window is gone.
  const auto timers = Listening(TimeDataMgr::Instance()->OnTimerEvent);
  for (auto& c : cases) {
    // The bool becomes alliance 1 or 0, and 0 means none.
    UserDataMgr::Instance()->SetUnionID(c.isMember);
    Open();
    Send(NotifyPublic::ON_OVERVIEW_QUEUE_ITEM_CLICK, c.item);
    EXPECT_FALSE(OverviewMediator::Instance()->View());
    // The exchange empties the string, so a case that leads nowhere can't pass or fail on what the
    // one before it left.
    EXPECT_EQ(std::exchange(went, {}), c.expected) << c.item;
    Do("advance 0.1");
  }
  // Guide points at the local string and must not outlive it.
  AppFacade::Instance()->RemoveMediator("Guide");
  EXPECT_THAT(Do("windows"), testing::HasSubstr("MessageBox"));  // for whoever has no alliance
  Send(NotifyPublic::SHOW_MAIN_WIN);
  Do("advance 0.1");
  // An overview that went on listening to the timer after it closed would add to the count, up to
  // nine times over.
  EXPECT_EQ(Listening(TimeDataMgr::Instance()->OnTimerEvent), timers);
}

TEST_F(OverviewTest, AFreeMarchLeadsToTheMap) {
  Open();
  // The click finds its way by names, while the section is known only by its place, so it gets a
  // name of its own first.
  Window()->Find("ScrollView/Table")->Child(3)->SetName("Marches");
  Do("click \"Overview Panel/ScrollView/Table/Marches/Grid/OverviewQueueItem/GoButton\"");
  Do("wait scene Map 10");
}

TEST_F(OverviewTest, TheGiftComesIntoView) {
  Open();
  // The camera needs a while to travel, hence the 3 seconds. Only x and y are compared, as the
  // camera needn't share the gift's depth.
  Send(NotifyPublic::ON_OVERVIEW_QUEUE_ITEM_CLICK, 116);
  Do("advance 3");
  const Vec3 gift = CityScene::OnLineGift()->Object()->Find("Model/Normal")->Position(),
             seen = GameCamera::SceneCamera->Object()->Position();
  EXPECT_NEAR(seen.x, gift.x, 0.5);
  EXPECT_NEAR(seen.y, gift.y, 0.5);
}

}  // namespace
}  // namespace KorvGame
