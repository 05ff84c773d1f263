// Building and upgrading, from the tapped plot to the frame on the wire.

#include "../player/Boosts.h"
#include "CityTest.h"
#include "camera/CameraArgs.h"
#include "camera/GameCameraMgr.h"
#include "city/CityScene.h"
#include "city/construction/ConstructWindow.h"
#include "city/construction/UpgradeMediator.h"
#include "city/construction/UpgradeWindow.h"
#include "config/AttrID.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "model/city/RingButtons.h"
#include "net/NetNotifyPublic.h"
#include "services/City.h"
#include "ui/UIMgr.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

// Follows construction and upgrades from the window that shows time and price to the request that
// leaves for the server. Stocks and attributes are set first, the window is opened by a
// notification, and its buttons are clicked by path; then labels, colliders, the request log or
// the server's own books are compared. Some tests give the client its stock with Hold, while those
// that check what is really paid set it on the server. Window() is null unless the upgrade window
// is open, and TakesTouches relies on it being there. The last tests watch what windows leave
// behind: the preview building and the camera's limits.
class UpgradeTest : public CityTest {
 protected:
  // Changes one constant by rebuilding the whole table: the rows are copied into a new message,
  // the one with this name gets the new value, and the table decodes the result. A name that
  // matches no row changes nothing and still passes. The ASSERT leaves this helper only; the
  // calling test goes on.
  static void SetConstant(const char* name, const char* value) {
    auto* table = TableDataMgr::GetTable<ArgsTable>();
    PB::Table::ArgsData changed;
    for (const auto& row : table->GetAllData()) {
      auto* copy = changed.add_argspb();
      *copy = *row;
      if (copy->name() == name) copy->set_value(value);
    }
    ASSERT_TRUE(table->Decode(changed.SerializePartialAsString()));
  }

  static UpgradeWindow* Window() { return dynamic_cast<UpgradeWindow*>(UIMgr::Instance()->Find("BuildUpgrade Panel")); }
  static bool TakesTouches(std::string_view button) { return Window()->Trans()[button].boxcollider()->IsEnabled(); }
};

TEST_F(UpgradeTest, TimeAndPriceFollowTheWorkers) {
  SetConstant("build_time_reduce", "0.9");
  SetAttributes({{AttrID::BuildFreeTime, 300}});
  UpgradeVO vo;
  vo.BuildValue = 90000;
  vo.BuildValueAssist = 2;
  vo.WorkerBuildSpeed = 100;
  vo.IsReduce = true;
  const auto price = vo.PriceWith(3);
  EXPECT_EQ(price.OriginalTime, 600);
  // The reduction of 0.9 turns 600 s into 540.
  EXPECT_EQ(price.BuildTime, 540);
  EXPECT_GT(price.OriginalGold, price.Gold);  // 240 of the 540 seconds are paid
  // Twice the workers halve the 600 s to 300, and the reduction makes 270 of them. That is below
  // the 300 s of free time, so no gold is asked.
  EXPECT_EQ(vo.PriceWith(6).BuildTime, 270);
  EXPECT_EQ(vo.PriceWith(6).Gold, 0);  // free
  // Without workers there is no speed to divide by; the time has to come out as 0.
  EXPECT_EQ(vo.PriceWith(0).BuildTime, 0);
  // 2.5e9 lies above the 2147483647 of a 32-bit int, and the price must not turn negative.
  vo.NeedGold = 2.5e9f;  // more than a number holds
  EXPECT_GE(vo.PriceWith(3).Gold, 0);

  Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("wait window \"BuildUpgrade Panel\" 2");
  // Three workers at most, so the window shows the same 600 and 540 seconds as PriceWith(3) above.
  vo.WorkerMax = 3;
  Window()->InitView(std::make_shared<UpgradeVO>(vo));
  EXPECT_EQ(Window()->Trans()[UpgradeWindow::TimeLabel].label()->Text(), "[B][S] 00:10:00 [/S] 00:09:00[/B]");
}

// The city-building gift makes time and price smaller; what the window says is what the server takes.
TEST_F(UpgradeTest, NobodyPaysMoreThanHeWasShown) {
  constexpr int kCastle = 101, kWalls = 4201;
  const auto onServer = [this](auto&& f) { services().With(UserDataMgr::Instance()->UserID(), f); };
  // Removes commas and bracketed tags, then reads the digits at the end: the sample becomes " 1200
  // 960" and gives 960. The text has to end in a digit once the tags are gone, or stoi throws.
  const auto lastNumber = [](std::string text) {  // "[B][S] 1,200 [/S] 960[/B]"
    for (size_t at; (at = text.find_first_of("[,")) != text.npos;)
      text.erase(at, text[at] == ',' ? 1 : text.find(']', at) - at + 1);
    // If the text is digits throughout, nothing is found and npos + 1 wraps to 0, so the whole of
    // it is read.
    return std::stoi(text.substr(text.find_last_not_of("0123456789") + 1));
  };
  std::map<bool, int> foodPaid;
  for (bool hasGift : {false, true})
    for (bool isAtOnce : {false, true}) {
      SCOPED_TRACE(testing::Message() << "gift " << hasGift << ", at once " << isAtOnce);
      // Four rounds share one player, so each starts by putting levels, stocks and the walls' work
      // back; otherwise the upgrade begun in one round would still be running in the next.
      onServer([&](Services::Player& player) {
        auto& city = player.Of<Services::City>();
        city.hasGift = hasGift;
        city.At(kCastle).set_config_id(110);
        BuildInfo& walls = city.At(kWalls);
        walls.set_config_id(209);
        walls.set_build_state(BuildInfo::NONE_BUILD_STATE);
        walls.clear_building_progress();
        walls.set_worker_num(0);
        // Counts through the item ids from Food to Gold, so it relies on the resources lying
        // between them.
        for (int item = ItemBaseType::Food; item <= ItemBaseType::Gold; ++item) player.Set(item, 1000000);
        // Less food than the upgrade needs, so the price in gold has to cover the gap.
        if (isAtOnce) player.Set(ItemBaseType::Food, 100);  // gold stands in for the rest
        Services::Changed(player, &city.At(kCastle));
        Services::Changed(player, &walls);
      });
      // Client and server work out the price separately. Both must know of the gift, or the
      // numbers would differ for that reason alone.
      UserDataMgr::Instance()->SetIsSecondPay(hasGift);
      UserDataMgr::Instance()->SetIsSecondPayEnable(hasGift);
      Do("advance 1");
      Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntityByPID(kWalls)->EntityVO());
      Do("wait window \"BuildUpgrade Panel\" 2");
      const auto shown = [](std::string_view place) { return Window()->Trans()[place].label()->Text(); };
      const std::string rows(UpgradeWindow::DemandGrid);
      // The label shows the stock, a slash and the demand; lastNumber picks the demand.
      const int food = lastNumber(shown(rows + "/item_food03/DemandLabel")),
                gold = lastNumber(shown(UpgradeWindow::GoldLabel));
      // Kept as a string before the click, because the window may be gone or changed when the
      // server's time is compared with it.
      const std::string time = shown(UpgradeWindow::TimeLabel);
      EXPECT_GT(gold, 0);

      Do(isAtOnce ? "click \"BuildUpgrade Panel/ImmediatelyButton\"" : "click \"BuildUpgrade Panel/ConfirmButton\"");
      Do("advance 1");
      onServer([&](Services::Player& player) {
        // At once costs exactly the gold on the label, and a normal upgrade costs none.
        EXPECT_EQ(1000000 - player.Count(ItemBaseType::Gold), isAtOnce ? gold : 0);
        // At once uses up the 100 he had, and gold pays for the rest. A normal upgrade takes the
        // food that was shown.
        EXPECT_EQ(player.Count(ItemBaseType::Food), isAtOnce ? 0 : 1000000 - food);
        const BuildInfo& walls = player.Of<Services::City>().At(kWalls);
        const std::string needed = DataUtil::SecondsFormat(walls.building_progress().total_time(), true);
        // Work that is done at once has no running time to compare. EndsWith skips the struck-out
        // original time in front.
        if (!isAtOnce) {
          EXPECT_THAT(time, testing::EndsWith(needed + "[/B]"));
        }
      });
      foodPaid[hasGift] = food;
      // An upgrade at once leaves its window open, so it is closed here before the next round
      // opens it again.
      UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::UI);
    }
  EXPECT_LT(foodPaid[true], foodPaid[false]);
}

// With level 6 the beginner's shield ends, and with level 11 the city-building gift.
TEST_F(UpgradeTest, SomeLevelsOfTheCastleWantASecondThought) {
  Boost(1202004, 3600);
  Hold({{ItemBaseType::Food, 1000000},
        {ItemBaseType::Wood, 1000000},
        {ItemBaseType::Iron, 1000000},
        {ItemBaseType::Silver, 1000000},
        {ItemBaseType::IdlePeople, 30}});
  SetAttributes({{AttrID::BuildSpeed, 100}});
  UserDataMgr::Instance()->SetIsSecondPay(true);
  UserDataMgr::Instance()->SetIsSecondPayEnable(true);
  int id = 501;
  // Puts kinds 2, 6, 9 and 23 at level 10, as 210, 610, 910 and 2310, so that the castle's demands
  // do not block the button. The walls stand on plot 4201, the others on 601, 901 and 2301.
  for (int kind : {2, 6, 9, 23}) Tell(Building(id++, 100 * kind + 10, kind == 2 ? 4201 : 100 * kind + 1));
  Silence();
  // The level is the one he has: going from 4 to 5 asks nothing, while 5 to 6 and 10 to 11 bring
  // up the question.
  for (const auto& [level, isAsked] : {std::pair(4, false), {5, true}, {10, true}}) {
    SCOPED_TRACE(level);
    Tell(Building(500, 100 + level, 101));
    const auto confirm = [&] {
      Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntityByPID(101)->EntityVO());
      Do("wait window \"BuildUpgrade Panel\" 2");
      Do("click \"BuildUpgrade Panel/ConfirmButton\"");
      Do("advance 0.6");
    };
    const auto asked = [this] {
      // Lets requests that are still on their way arrive, so the count is not read too early.
      services().Settle();
      return std::ranges::count(services().Requests(), int(PB::Proto::UpgradeHouseReq::ID));
    };
    const auto before = asked();
    confirm();
    if (isAsked) {
      // While the question is open nothing may be sent, and nothing after Cancel either. The
      // window is then opened again for the confirmed attempt.
      EXPECT_EQ(asked(), before);
      Do("click MessageBoxNoTitleTwoButton/BtnCancel");
      Do("advance 0.6");
      EXPECT_EQ(asked(), before);
      confirm();
      Do("click MessageBoxNoTitleTwoButton/BtnConfirm");
    }
    // One request per round, with or without the question.
    EXPECT_EQ(asked(), before + 1);
    // The answer is pushed by hand, so that the next round does not start with a request still
    // open.
    Push(PB::Proto::UpgradeHouseResp());
  }
}

TEST_F(UpgradeTest, AFarmIsChosenAndBuilt) {
  Hold({{ItemBaseType::Food, 100000}, {ItemBaseType::Wood, 100000}, {ItemBaseType::IdlePeople, 5}});
  SetAttributes({{AttrID::BuildSpeed, 100}});
  Send(NotifyPublic::SHOW_BUILD_CONSTRUCT, 301, BuildType::Farm);
  Do("advance 1");
  Do("click \"BuildConstruct Panel/ConstructButton\"");
  Do("wait window \"BuildUpgrade Panel\" 2");

  // Back and forth: the same choice waits there.
  Do("click \"BuildUpgrade Panel/Top/BackButton\"");
  Do("wait window \"BuildConstruct Panel\" 2");
  Do("click \"BuildConstruct Panel/ConstructButton\"");
  Do("wait window \"BuildUpgrade Panel\" 2");

  // Only requests from here on are counted. The upgrade window has been opened twice by now, and a
  // confirmation handled twice would show up as 2.
  const size_t before = services().Requests().size();
  Do("click \"BuildUpgrade Panel/ConfirmButton\"");
  Do("advance 0.5");
  const auto requests = services().Requests();
  EXPECT_EQ(std::count(requests.begin() + long(before), requests.end(), int(PB::Proto::BuildHouseReq::ID)), 1);
}

TEST_F(UpgradeTest, WithoutWorkersThereIsNothingToConfirm) {
  // Resources are plentiful, so the missing workers are the one thing that stands in the way.
  Hold({{ItemBaseType::Food, 100000}, {ItemBaseType::Wood, 100000}, {ItemBaseType::IdlePeople, 0}});
  SetAttributes({{AttrID::BuildSpeed, 100}});
  Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("wait window \"BuildUpgrade Panel\" 2");
  UpgradeWindow* window = Window();
  EXPECT_TRUE(window->Trans()[UpgradeWindow::UnEnough].activeSelf());
  EXPECT_FALSE(TakesTouches(UpgradeWindow::ConfirmButton));

  // Workers come home while the window is open: all of them go.
  Hold({{ItemBaseType::IdlePeople, 30}, {ItemBaseType::Gold, 10}});
  Send(NotifyPublic::QUERY_HERO_ATTR);
  Do("advance 0.1");
  EXPECT_FALSE(window->Trans()[UpgradeWindow::UnEnough].activeSelf());
  EXPECT_EQ(window->Trans()[UpgradeWindow::DispatchLabel].label()->Text(), "30");

  // And when some are needed elsewhere, no more can be sent than are left.
  Hold({{ItemBaseType::IdlePeople, 12}});
  // No time passes before the check: the label has to be right as soon as the notification
  // returns, and 30 has to drop to 12.
  Send(NotifyPublic::QUERY_HERO_ATTR);
  EXPECT_EQ(window->Trans()[UpgradeWindow::DispatchLabel].label()->Text(), "12");
}

TEST_F(UpgradeTest, AnUpgradeAtOnceIsAskedForOnlyOnce) {
  Hold({{ItemBaseType::Food, 1000000},
        {ItemBaseType::Wood, 1000000},
        {ItemBaseType::Gold, 100000},
        {ItemBaseType::IdlePeople, 30}});
  SetAttributes({{AttrID::BuildSpeed, 100}});
  Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("wait window \"BuildUpgrade Panel\" 2");
  // Keeps the server from answering, so the button can be looked at while the request is still
  // open.
  Silence();
  Do("click \"BuildUpgrade Panel/ImmediatelyButton\"");
  StopWaiting();
  EXPECT_TRUE(Sent<PB::Proto::UpgradeHouseReq>().isatonce());
  EXPECT_FALSE(TakesTouches(UpgradeWindow::ImmediatelyButton));
  // Moving the slider changes the number of workers and refreshes the window, which must not wake
  // the button before the answer is there.
  Window()->Trans()[UpgradeWindow::SliderNode].SetSliderValue(0.5f);
  EXPECT_FALSE(TakesTouches(UpgradeWindow::ImmediatelyButton));
  Send(NetNotifyPublic::NET_ERROR_CODE, 2);  // refused: he may try again
  EXPECT_TRUE(TakesTouches(UpgradeWindow::ImmediatelyButton));
}

TEST_F(UpgradeTest, AnUpgradeAtOnceShowsTheNextLevel) {
  // Set on the server and not with Hold, because here the server takes the price and reports what
  // is left.
  services().With(UserDataMgr::Instance()->UserID(), [](Services::Player& player) {
    for (int item = ItemBaseType::Food; item <= ItemBaseType::Gold; ++item) player.Set(item, 1000000);
  });
  SetAttributes({{AttrID::BuildSpeed, 100}});
  Do("advance 0.5");
  Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("wait window \"BuildUpgrade Panel\" 2");
  Do("click \"BuildUpgrade Panel/ImmediatelyButton\"");
  Do("advance 1.5");
  // The castle has gone from level 1 to 2, and the open window already offers the step after that.
  EXPECT_EQ(Do("text \"BuildUpgrade Panel/Level/Label\""), "Next level 3");
  const int left = ServerDataMgr::Instance()->GetItemInfoNum(ItemBaseType::Food);
  EXPECT_LT(left, 1000000);
  // The stock in front of the slash must be the one left after paying, not the one from when the
  // window opened.
  EXPECT_TRUE(Do("text \"BuildUpgrade Panel/Demand/DemandScroll/DemandGrid/item_food03/DemandLabel\"")
                  .starts_with(DataUtil::NumberFormat(left) + "/"));
  EXPECT_FALSE(TakesTouches(UpgradeWindow::ConfirmButton));  // the walls are too low for it
}

TEST_F(UpgradeTest, EveryWayOutLeadsToTheMainScreen) {
  // Also lets a second pass before it looks, so closing windows have time to go.
  const auto isMainOnly = [this] {
    Do("advance 1");
    const auto find = [](const char* name) { return UIMgr::Instance()->Find(name); };
    return find("MainUI Panel") && find("MainUI Panel")->Object()->ActiveSelf() && !find("BuildUpgrade Panel") &&
           !find("BuildConstruct Panel") && !find("BuildDetail Panel") && !find("CancelUpgrade Panel");
  };
  const auto state = [] { return CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO()->State; };
  // A speed of 1, where other tests use 100, and few free seconds keep the upgrade running until
  // it is cancelled below.
  SetAttributes({{AttrID::BuildSpeed, 1}, {AttrID::BuildFreeTime, 5}});
  const size_t standing = CityScene::BuildTrans()->Children().size();
  Send(NotifyPublic::SHOW_BUILD_CONSTRUCT, 302, BuildType::Farm);
  Do("advance 1");
  EXPECT_EQ(CityScene::BuildTrans()->Children().size(), standing + 1);  // a farm to look at
  Do("click \"BuildConstruct Panel/ConstructButton\"");
  Do("wait window \"BuildUpgrade Panel\" 2");
  Do("click \"BuildUpgrade Panel/Top/CloseButton\"");
  EXPECT_TRUE(isMainOnly());
  // The farm was a preview, and closing the upgrade window has to remove it although another
  // window put it there.
  EXPECT_EQ(CityScene::BuildTrans()->Children().size(), standing);

  Send(CityNotifyPublic::WB_SHEN_JI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("advance 1");
  Do("click \"BuildUpgrade Panel/ConfirmButton\"");
  EXPECT_TRUE(isMainOnly());
  EXPECT_EQ(state(), CityState::Upgrade);
  Send(CityNotifyPublic::WB_XIANG_QING, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("advance 1");
  Do("click \"BuildDetail Panel/ContainerGrid/CancelButton\"");
  Do("advance 1");
  Do("click \"CancelUpgrade Panel/ConfirmButton\"");
  EXPECT_TRUE(isMainOnly());
  EXPECT_EQ(state(), CityState::Normal);
}

// The close-up shows what lies beyond the city; afterwards the camera must not stay there.
TEST_F(UpgradeTest, TheCameraReturnsHoweverTheWindowsClose) {
  GameCameraMgr* camera = GameCameraMgr::Instance();
  // Pulls the camera far up and reads the world height at the upper edge of the screen. A larger
  // value means that the limits are wider than usual.
  const auto top = [&] {
    camera->MoveCityCamera({0, 30}, CameraArgs::DefaultZoomSize);
    Do("advance 1");
    return camera->ScreenPosToWorldPos(Vec3{360, 1280}).y;
  };
  const float usual = top();
  Send(NotifyPublic::SHOW_BUILD_CONSTRUCT, 301, BuildType::Farm);
  Do("advance 1");
  const float there = camera->ScreenPosToWorldPos(Vec3{360, 640}).x;
  Do("swipe 360 900 200 0");  // nobody pulls the building out of sight
  Do("advance 1");
  // Compared exactly, since the swipe must not move the camera at all.
  EXPECT_EQ(camera->ScreenPosToWorldPos(Vec3{360, 640}).x, there);
  // The wider limits hold while the building is being chosen, which shows that the checks below
  // have something to undo.
  EXPECT_GT(top(), usual + 5);
  Do("click \"BuildConstruct Panel/ConstructButton\"");
  Do("wait window \"BuildUpgrade Panel\" 2");
  Do("click \"BuildUpgrade Panel/Top/BackButton\"");
  Do("wait window \"BuildConstruct Panel\" 2");
  // Closes the windows from outside instead of through their own buttons, after a trip to the
  // upgrade window and back.
  UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::UI);
  Do("advance 2");
  EXPECT_NEAR(top(), usual, 0.1f);

  Send(NotifyPublic::SHOW_BUILD_CONSTRUCT, 301, BuildType::Sawmill);  // not the first one offered
  UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::UI);                 // in the frame in which it has opened
  Do("advance 2");
  EXPECT_NEAR(top(), usual, 0.1f);
}

}  // namespace
}  // namespace KorvGame
