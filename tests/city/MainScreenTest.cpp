// The main screen, as it comes and goes all day.

#include "../TouchAreas.h"
#include "../player/Boosts.h"
#include "CityTest.h"
#include "config/AttrID.h"
#include "config/BuffType.h"
#include "config/records/CityRecords.pb.h"
#include "core/NotifyPublic.h"
#include "hud/MainMediator.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/map/TowerMediator.h"
#include "model/settings/SetDataMgr.h"
#include "model/shop/ActivityDataCenter.h"
#include "model/social/ChatNotifyPublic.h"
#include "protocol/Chat.pb.h"
#include "protocol/Task.pb.h"
#include "protocol/Welfare.pb.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

using testing::Contains, testing::HasSubstr;

// Drives the main screen through opening, closing, scene changes and server news, and checks what
// its buttons send and its labels show. A second ear writes the notifications down in sent, with
// their numbers, so a press can be compared with the text it should leave there. ShowAll fills the
// client's data so that optional buttons have a reason to appear; the screen takes this in when it
// is told to show or update. The tests at the end open the app at a taller size to check the
// edges.
class MainScreenTest : public CityTest {
 protected:
  void SetUp() override {
    CityTest::SetUp();
    // The base's ear keeps bare names in heard; this one hands the whole notification to
    // WriteDown, so that arguments can be checked too.
    ear_.Listen({"SHOW_WORKER",
                 "SHOW_RES_SUPPLY",
                 "OpenMailMain",
                 "task_jump_to_building",
                 "show_union_search_wnd",
                 "show_union_main_wnd",
                 "OpenBagShopMainWindow",
                 "show_task_main_wnd",
                 "show_recharge_gift_window",
                 "OpenMapMarkMainWindow",
                 "jianshi",
                 "show_lord_detail_win",
                 "show_lord_profile_win",
                 "OpenChatMainWindow",
                 "duanzao",
                 "SHOW_VIP_WND",
                 "show_overview_window",
                 "show_initiative_skill_window",
                 "ShowMassWnd",
                 "OpenActivityMISC",
                 "OpenSearchWorldOptionsWindow",
                 "SHOW_FIRST_RECHARGE",
                 "SHOW_CITY_BUILD_GIFT",
                 "SHOW_WELFARE_MAIN",
                 "MessagePlaceLoadObject",
                 "ShowPlaceWindow",
                 "ShowFestivalSuperGiftWnd",
                 "ShowActivityCenterWindow"},
                [this](const INotification& notification) { WriteDown(notification); });
  }

  static MainWindow* Screen() { return MainMediator::Instance()->View(); }
  static bool IsShown(std::string_view node) { return Screen()->Trans()[node].activeSelf(); }
  static std::string Text(std::string_view node) { return StripMarkup(Screen()->Trans()[node].text()); }
  // Time passes before the click as well as after it, so tests that depend on a countdown have to
  // allow for about 0.7 seconds a press.
  void Press(std::string_view node) {
    Do("advance 0.6");
    Do(Format("click \"MainUI Panel/{0}\"", node));
    Do("advance 0.1");
  }

  // Everything that could be there is.
  void ShowAll() {
    // Most of this changes data without telling the screen. Callers send SHOW_MAIN_WIN afterwards,
    // and UpdateActivityCenterTips for the strip of events.
    SetDataMgr::Instance()->SetIsDailyFreeMoveCity(true);
    TowerMediator::EnemyIconFlag = TowerMediator::AllyIconFlag = true;
    auto gift = std::make_shared<PB::Proto::FestivalSuperGiftPush>();
    gift->mutable_progress()->set_begin_time(TimeDataMgr::Instance()->ServerTime());
    gift->mutable_progress()->set_total_time(3600);
    WelfareDataMgr::Instance()->SetFestival_super_gift(gift);
    WelfareDataMgr::Instance()->SetIsShowFestivalSuperGift(true);
    // Both offers get the same hour, starting now, so neither runs out during a test.
    ActivityDataCenter::Instance()->UpdateMysteriousGifTime(gift->progress());
    Map::TileGridDataMgr::Instance()->SetSelfCastleCfgID(20001);
    UserDataMgr::Instance()->SetIsSecondPay(true);
    UserDataMgr::Instance()->SetUnionID(9);
    // Takes the plot of the prison that is already there. Building leaves it unlocked, at kind 4
    // and level 1.
    BuildInfo prison = Building(590, 401, CityMgr::GetEntitySingle(BuildType::Prison)->EntityVO()->PositionID);
    Tell(prison);
  }

  std::vector<std::string> sent;

 private:
  template <class Operation, class F>
  void Answer(Operation& operation, F answer) {
    answers_.push_back(std::make_shared<Answering<Operation>>(operation, answer));
  }
  std::vector<std::shared_ptr<void>> answers_;

  // "SHOW_RES_SUPPLY 1101"
  void WriteDown(const INotification& notification) {
    // The reference points into sent, so nothing may be added to that list before the line is
    // finished.
    std::string& line = sent.emplace_back(notification.Name());
    // The type tag decides whether a value may be read as a number. Other arguments, such as
    // strings or messages, are left out, and so the line is the bare name for them.
    for (auto& data : notification.Data())
      if (data.type == &kTypeTag<int> || data.type == &kTypeTag<Map::MoveCityType>)
        line += " " + std::to_string(*static_cast<const int*>(data.value));
  }
  Ear ear_;
};

TEST_F(MainScreenTest, APressIsHeardOnceHoweverOftenItCameBack) {
  // If showing an open screen again added its listeners again, the single press below would be
  // written down several times.
  for (int i = 0; i < 3; ++i) Send(NotifyPublic::SHOW_MAIN_WIN);                            // it stayed
  UIMgr::Instance()->ChangeUI<>("Prefabs/UI/Panel/Worker/Worker Panel", UIMgr::Layer::UI);  // it was destroyed
  EXPECT_FALSE(Screen());
  // Arrives while there is no screen; it must cause no error.
  Send(NotifyPublic::UPDATE_ITEM_PUSH);
  Send(NotifyPublic::SHOW_MAIN_WIN);
  Press(MainWindow::MailBtn);
  EXPECT_THAT(sent, ElementsAre("OpenMailMain"));
  Send(NotifyPublic::SHOW_MAIN_WIN);
  Press(MainWindow::FoodBtn);
  EXPECT_TRUE(UIMgr::Instance()->Find("ResSupply Panel"));
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MainScreenTest, EachSceneHasItsButtons) {
  const std::string_view city[] = {MainWindow::WorkerBtn, MainWindow::OverviewButton},
                         map[] = {MainWindow::SearchWorldFloat, MainWindow::WorldMapBtn, MainWindow::MapMarkBtn};
  for (int visit = 0; visit < 2; ++visit) {
    for (auto node : city) EXPECT_TRUE(IsShown(node)) << node;
    for (auto node : map) EXPECT_FALSE(IsShown(node)) << node;
    EXPECT_EQ(Text(MainWindow::WorldLabel), "Kingdom");
    Visit(NotifyPublic::GoToMap, "Map");
    for (auto node : city) EXPECT_FALSE(IsShown(node)) << node;
    for (auto node : map) EXPECT_TRUE(IsShown(node)) << node;
    EXPECT_EQ(Text(MainWindow::WorldLabel), "My city");
    // On the map the same button leads home, which also prepares the second visit.
    Press(MainWindow::WorldBtn);
    Do("wait scene City 10");
    Do("advance 2");
  }
  EXPECT_THAT(errors, IsEmpty());
}

// Wherever he is, and with everything there at once.
TEST_F(MainScreenTest, ThumbsPressOneThingOnly) {
  ShowAll();
  for (auto scene : {SceneType::City, SceneType::Map, SceneType::MapGuide, SceneType::PVEStage}) {
    // Only the type is changed and no scene is loaded; the screen arranges its buttons by this
    // value. It has to be set back at the end.
    SceneMgr::Instance()->SetCurrSceneType(scene);
    Send(NotifyPublic::SHOW_MAIN_WIN);
    Send(ActivityNotifyPublic::UpdateActivityCenterTips);
    Do("advance 1.2");
    EXPECT_THAT(BadTouchAreas(Screen()->Object()), IsEmpty()) << int(scene);
    // Pictures are written only when the environment variable names a folder for them.
    if (std::getenv("KORV_SHOTS")) Do(Format("shot {0}/hud{1}.png", std::getenv("KORV_SHOTS"), int(scene)));
  }
  SceneMgr::Instance()->SetCurrSceneType(SceneType::City);
}

TEST_F(MainScreenTest, EachButtonOpensItsFeature) {
  ShowAll();
  const std::string me = std::to_string(UserDataMgr::Instance()->UserID());
  using W = MainWindow;
  // The expected text is what WriteDown leaves: the name, then its numbers. A press that sends two
  // notifications has them joined by a comma, in the order they were sent.
  const struct {
    SceneType scene;
    std::string_view button;
    std::string expected;
  } cases[] = {{SceneType::City, W::FoodBtn, "SHOW_RES_SUPPLY 1101"},
               {SceneType::City, W::WoodBtn, "SHOW_RES_SUPPLY 1102"},
               {SceneType::City, W::IronBtn, "SHOW_RES_SUPPLY 1103"},
               {SceneType::City, W::SilverBtn, "SHOW_RES_SUPPLY 1104"},
               {SceneType::City, W::GoldBtn, "show_recharge_gift_window"},
               {SceneType::City, W::LordDetailBtn, "show_lord_detail_win " + me},
               {SceneType::City, W::PowerBtn, "show_lord_profile_win " + me},
               {SceneType::City, W::VIPBtn, "SHOW_VIP_WND"},
               {SceneType::City, W::WorkerBtn, "SHOW_WORKER"},
               {SceneType::City, W::TipBtn, "task_jump_to_building 19"},
               {SceneType::City, W::ChatEntry, "OpenChatMainWindow"},
               {SceneType::City, W::TaskBtn, "show_task_main_wnd"},
               {SceneType::City, W::ItemsBtn, "OpenBagShopMainWindow"},
               {SceneType::City, W::MailBtn, "OpenMailMain"},
               {SceneType::City, W::UnionBtn, "show_union_main_wnd"},
               {SceneType::City, W::OverviewButton, "show_overview_window"},
               {SceneType::City, W::InitiativeSkillButton, "show_initiative_skill_window"},
               {SceneType::City, W::UnionWarBtn, "ShowMassWnd"},
               {SceneType::City, W::TowerSpyBtn, "jianshi"},
               {SceneType::City, W::TowerSpyBtnForAlly, "jianshi"},
               {SceneType::City, "ContainerTop/Active/Grid/CenterBtn", "ShowActivityCenterWindow"},
               {SceneType::City, "ContainerTop/Active/Grid/WelfareBtn", "SHOW_WELFARE_MAIN"},
               {SceneType::City, "ContainerTop/Active/Grid/MISCBtn", "OpenActivityMISC 3 0"},
               {SceneType::City, "ContainerTop/Active/Grid/FirstRechargeBtn", "SHOW_FIRST_RECHARGE"},
               {SceneType::City, "ContainerTop/Active/Grid/MysteriousGiftBtn", "OpenActivityMISC 2 0"},
               {SceneType::City, "ContainerTop/Active/Grid/FestivalSuperGiftBtn", "ShowFestivalSuperGiftWnd"},
               {SceneType::Map, W::SearchWorldFloat, "OpenSearchWorldOptionsWindow"},
               {SceneType::Map, W::MapMarkBtn, "OpenMapMarkMainWindow"},
               {SceneType::Map, W::FreeMoveCityBtn, "ShowPlaceWindow 1, MessagePlaceLoadObject 20001"},
               {SceneType::PVEStage, W::ForgeEquipBtn, "duanzao"}};
  for (auto& c : cases) {
    // The server knows nothing of this castle and alliance, and says so to the windows that ask.
    if (UIMgr::Instance()->Find("MessageBoxNoTitle")) {
      Do("advance 0.6");
      Do("click MessageBoxNoTitle/BtnConfirm");
    }
    // Some buttons ask for a castle level; in a small castle the alliance button gives just a
    // toast. Level 30 is set again for every row, before the screen is shown.
    UserDataMgr::Instance()->SetCastleLv(30);
    SceneMgr::Instance()->SetCurrSceneType(c.scene);
    Send(NotifyPublic::SHOW_MAIN_WIN);
    Send(ActivityNotifyPublic::UpdateActivityCenterTips);
    // Cleared after the refresh, so that the text holds what the press caused and nothing from the
    // preparations.
    sent.clear();
    Press(c.button);
    std::string all;
    for (auto& name : sent) all += (all.empty() ? "" : ", ") + name;
    EXPECT_EQ(all, c.expected) << c.button;
  }
  SceneMgr::Instance()->SetCurrSceneType(SceneType::City);
}

TEST_F(MainScreenTest, WhatHeHasFollowsTheServer) {
  Received<ItemsField> items;
  for (auto [id, count] : {std::pair(1100001, 12345), {1100006, 2}, {1100015, 8}}) {
    auto& item = *items.Add();
    item.set_item_id(id);
    item.set_count(count);
  }
  ServerDataMgr::Instance()->ResetItemInfoDic(items);
  // No notification is sent here: the change of the data alone has to reach the labels.
  EXPECT_EQ(Text(MainWindow::FoodLabel), "12.3K");
  // Item 1100006 gives the 2 and 1100015 the 8; the last number is their sum, 10.
  EXPECT_EQ(Text(MainWindow::WorkerNumLabel), "2/8/10");

  // A field's resource can be looked at once the castle allows the field.
  for (auto [level, isOpen] : {std::pair(4, false), {5, true}}) {
    UserDataMgr::Instance()->SetCastleLv(level);
    // The level was set directly, so the strip is asked to look at it again.
    Screen()->UpdateResStrip();
    EXPECT_EQ(Screen()->Trans()[MainWindow::IronBtn].boxcollider()->IsEnabled(), isOpen) << level;
  }
}

TEST_F(MainScreenTest, TheTipComesWithItsTask) {
  // Null stands for no task left, and the button disappears until the next TaskUpdate.
  Screen()->UpdateTipLabel(nullptr);
  EXPECT_FALSE(IsShown(MainWindow::TipBtn));  // all are done

  Send(NotifyPublic::TaskUpdate);
  EXPECT_TRUE(IsShown(MainWindow::TipBtn));
  EXPECT_THAT(Text(MainWindow::JumpLabel), ::testing::HasSubstr("Farm"));
  Press(MainWindow::TipBtn);
  EXPECT_THAT(sent, Contains("task_jump_to_building 19"));

  // Nothing was touched for a while: a finger points at it, until the next touch.
  Send(NotifyPublic::SHOW_MAIN_WIN);
  // Counts from the last touch, which was the press above; the tap below ends it again.
  Do("advance 10.5");
  EXPECT_TRUE(IsShown(MainWindow::Finger));
  Do("tap 360 640");
  Do("advance 0.1");
  EXPECT_FALSE(IsShown(MainWindow::Finger));
}

TEST_F(MainScreenTest, HarvestsFlyUpAndMayOutliveIt) {
  const auto flying = [] {
    int count = 0;
    const Vec2 button = Screen()->Trans()[MainWindow::FoodBtn].gameObject()->LocalPosition();
    // Icons are kept for the next harvest, so hidden or nearly transparent ones don't count as
    // flying.
    for (SceneObject* child : Screen()->Object()->Find("ContainerTop/Resources")->Children()) {
      if (!child->Name().starts_with("HarvestFood") || !child->ActiveSelf() ||
          child->Child(0)->Get<Sprite>()->FinalAlpha() <= 0.1f)
        continue;
      ++count;
      // What is left of the way from the icon to the button.
      const Vec2 way = button - Vec2(child->LocalPosition());
      const float turn = child->LocalRotation().z / 57.29578f;
      // An icon turned by an angle points up along (-sin, cos). The product with the way equals
      // the way's length only if both have the same direction, so a crooked icon fails. The
      // division above turns degrees into radians.
      EXPECT_NEAR(-std::sin(turn) * way.x + std::cos(turn) * way.y, way.Length(), 1);  // straight to the button
    }
    return count;
  };
  // Gives ids 501 to 503 on plots 301 to 303, one icon for each farm.
  for (int i = 0; i < 3; ++i) Tell(Building(501 + i, 1901, 301 + i));
  const auto harvest = [] {
    std::vector<CityEntityVOPtr> list;
    for (CityEntity* farm : CityMgr::GetEntityMulti(BuildType::Farm)) list.push_back(farm->EntityVO());
    Send(NotifyPublic::RES_FIELD_HARVEST_STATE, list);
  };
  harvest();
  Do("advance 0.5");
  EXPECT_EQ(flying(), 3);
  Do("advance 2");
  EXPECT_EQ(flying(), 0);
  harvest();
  Do("advance 0.5");
  EXPECT_EQ(flying(), 3);         // the same ones again
  // Closes the screen while icons are in the air. The three seconds after it outlast the flight,
  // so its end falls into the time without a screen.
  UIMgr::Instance()->CloseAll();  // a plot was tapped
  Do("advance 3");
  Send(NotifyPublic::SHOW_MAIN_WIN);
  harvest();
  Do("advance 0.5");
  EXPECT_EQ(flying(), 3);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MainScreenTest, TheFreeMovesTimeGoesOnAfterAnotherWindow) {
  SetDataMgr::Instance()->SetIsDailyFreeMoveCity(true);
  Visit(NotifyPublic::GoToMap, "Map");
  Do("advance 1.1");
  // Five hidden seconds lie between the two shows. The label must not be blank afterwards and must
  // change within two seconds, which shows that its countdown still runs.
  Screen()->Hide();
  Do("advance 5");
  Screen()->Show();
  Do("advance 1.1");
  const std::string then = Text(MainWindow::FreeMoveCityTime);
  Do("advance 2");
  EXPECT_NE(then, "");
  EXPECT_NE(Text(MainWindow::FreeMoveCityTime), then);
}

TEST_F(MainScreenTest, OthersBringNoMarkupOfTheirOwn) {
  auto pack = std::make_shared<PB::Proto::ChatPack>();
  pack->set_name("[b]Eve");
  pack->set_u_s_name("ABC");
  pack->set_type(101);
  auto vo = std::make_shared<ChatVO>();
  vo->packData = pack;
  // Text removes working markup. That the brackets of the name and of the message are still in the
  // result shows that the screen displays them as plain letters.
  pack->set_message("[ff0000]hello");
  Send(ChatNotifyPublic::MainUIRecvChatMsg, vo);
  EXPECT_EQ(Text(std::string(MainWindow::ChatContentRoot) + "/LabelObj/chatTextLabel"), "(ABC)[b]Eve:[ff0000]hello");
}

TEST_F(MainScreenTest, WhatComesWhileItIsClosedIsKnownThen) {
  Received<AttrKV> lord;
  lord.Add()->set_id(AttrID::Power);
  lord[0].set_value(1234567);

  UIMgr::Instance()->CloseAll();
  Boost(1202033, 600);
  const auto buff = KorvGame::GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::Vip);
  // Moved back so that ten seconds have already passed: a total of 10 still counts as active, a
  // total of 9 doesn't. Changing the shared buff is enough, as the screen reads it when it is
  // shown.
  buff->beginTime -= 10;
  ServerDataMgr::Instance()->UpdateHeroAttrDic(lord);
  Send(NotifyPublic::QUERY_HERO_ATTR);
  for (auto [seconds, isActive] : {std::pair(10, true), {9, false}}) {  // the last second counts
    buff->totalTime = seconds;
    Send(NotifyPublic::SHOW_MAIN_WIN);
    EXPECT_EQ(IsShown(MainWindow::VIPLabel), isActive);
    EXPECT_EQ(IsShown(MainWindow::UnVIPLabel), !isActive);
    // The button can be pressed in both cases, whichever label is on it.
    EXPECT_TRUE(Screen()->Trans()[MainWindow::VIPBtn].boxcollider()->IsEnabled());
  }
  EXPECT_EQ(Text(MainWindow::PowerLabel), "1,234,567");

  Press(MainWindow::UnionBtn);
  EXPECT_THAT(sent, IsEmpty());  // his castle is too small for that
  EXPECT_THAT(Do("windows"), HasSubstr("Toast"));
}

TEST_F(MainScreenTest, TheStripOfEventsShowsWhatThereIs) {
  constexpr const char *kFirst = "ContainerTop/Active/Grid/FirstRechargeBtn",
                       *kShop = "ContainerTop/Active/Grid/MISCBtn",
                       *kGift = "ContainerTop/Active/Grid/MysteriousGiftBtn";
  auto* user = UserDataMgr::Instance();
  const auto update = [] { Send(ActivityNotifyPublic::UpdateActivityCenterTips); };
  const auto icon = [&] { return Screen()->Trans()[kFirst].sprite()->SpriteName(); };
  EXPECT_EQ(icon(), "SC_icon03");
  EXPECT_FALSE(IsShown(kShop));
  user->SetIsFirstPay(true);
  update();
  EXPECT_EQ(icon(), "SC_icon06");
  EXPECT_TRUE(IsShown(kShop));
  sent.clear();
  Press(kFirst);
  EXPECT_THAT(sent, ElementsAre("SHOW_CITY_BUILD_GIFT"));
  // Remembered before the first button goes; a larger x afterwards means the shop's button has
  // moved to the right into the free place.
  const float edge = Screen()->Trans()[kShop].gameObject()->Position().x;
  user->SetIsSecondPay(true);
  update();
  EXPECT_FALSE(IsShown(kFirst));
  EXPECT_GT(Screen()->Trans()[kShop].gameObject()->Position().x, edge);  // no gap is left

  // An offer ends by itself, whatever is open then.
  auto* shop = ActivityDataCenter::Instance();
  // Points to the shop's own time, so changes made through it later are seen there. 93784 seconds
  // are 86400 + 7200 + 180 + 4, shown as 1d 02:03:04.
  const auto time = shop->MysteriousGifTime();
  *time = TimeInfo(TimeDataMgr::Instance()->ServerTime(), 93784);
  shop->SetMysteriousGifIsOpen(true);
  shop->DailyGifts.assign(1, {});
  shop->DailyGifts[0].set_id(GiftId::MysteriousGift);
  // Three updates may add one listener to the clock and no more, and the number has to be back at
  // this value once the offer has ended.
  const size_t timers = TimeDataMgr::Instance()->OnTimerEvent.Size();
  for (int i = 0; i < 3; ++i) update();
  EXPECT_EQ(TimeDataMgr::Instance()->OnTimerEvent.Size(), timers + 1);
  EXPECT_EQ(Text("ContainerTop/Active/Grid/MysteriousGiftBtn/Time"), "1d 02:03:04");
  // Two seconds run out during the three in which the screen is hidden. When it comes back the
  // offer must be closed, its gift removed and its listener gone.
  time->SetTotalTime(2);
  Screen()->Hide();
  Do("advance 3");
  Screen()->Show();
  EXPECT_FALSE(IsShown(kGift) || shop->MysteriousGifIsOpen());
  EXPECT_TRUE(shop->DailyGifts.empty());
  EXPECT_EQ(TimeDataMgr::Instance()->OnTimerEvent.Size(), timers);
}

// Opens the app itself, at 720 by 1560, before a test enters the city. It builds on GameTest
// directly, so the helpers of CityTest and its list of notifications aren't there.
struct LongPhoneTest : GameTest {
  LongPhoneTest() { App::Get().Open({.headless = true, .manualClock = true, .width = 720, .height = 1560}); }
};

TEST_F(LongPhoneTest, TheMainScreenKeepsToTheEdges) {
  EnterCity();
  const SceneObject* screen = UIMgr::Instance()->Find("MainUI Panel")->Object();
  // In these coordinates the screen's upper edge lies at y = 1 and its lower edge at -1, whatever
  // its height in pixels.
  EXPECT_NEAR(screen->Find("ContainerTop")->ToWorld({0, 150}).y, 1, 0.01);
  EXPECT_NEAR(screen->Find("ContainerBottom")->ToWorld({0, -280}).y, -1, 0.01);
}

TEST_F(LongPhoneTest, WindowsCoverIt) {
  EnterCity();
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_WORKER);
  Do("advance 0.5");
  const SceneObject* window = UIMgr::Instance()->Find("Worker Panel")->Object();
  // Gives the height of one corner of a part; corner 1 is used for upper edges and corner 0 for
  // lower ones.
  const auto edge = [&](const char* part, int corner) {
    Vec3 corners[4];
    window->Find(part)->Get<Widget>()->WorldCorners(corners);
    return corners[corner].y;
  };
  // The background has to reach both edges, while the top and bottom parts are held to their own
  // edge.
  for (const char* part : {"Bg", "Top"}) EXPECT_NEAR(edge(part, 1), 1, 0.01) << part;
  for (const char* part : {"Bg", "Bottom"}) EXPECT_NEAR(edge(part, 0), -1, 0.01) << part;
}

}  // namespace
}  // namespace KorvGame
