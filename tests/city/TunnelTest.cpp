// The player does something, and suddenly his connection or the city is gone.

#include "CityTest.h"
#include "camera/CameraArgs.h"
#include "camera/GameCameraMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/RingButtons.h"
#include "net/SocketController.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "ui/UITransEvent.h"

namespace KorvGame {
namespace {

CityEntityVOPtr At(BuildType type) {
  return CityMgr::GetEntitySingle(type)->EntityVO();
}

class TunnelTest : public CityTest {
 protected:
  // Everything on the screen that takes a press gets one.
  static int PressAll() {
    std::vector<Ref<UITransEvent>> all;
    for (auto* button : UIMgr::Instance()->uiRoot()->GetAllBelow<UITransEvent>()) all.push_back(button);
    int pressed = 0;
    for (auto& button : all)
      if (button && button->Object()->ActiveInHierarchy()) button->OnClick(), ++pressed;
    return pressed;
  }
};

// Every window of the city, and how it is opened.
std::vector<std::pair<const char*, std::function<void()>>> All() {
  using namespace CityNotifyPublic;
  return {
      {"BuildFunction Panel", [] { Notify(NotifyPublic::SHOW_BUILD_FUNCTION, At(BuildType::Castle)); }},
      {"BuildUpgrade Panel", [] { Notify(WB_SHEN_JI, At(BuildType::Castle)); }},
      {"BuildConstruct Panel", [] { Notify(NotifyPublic::SHOW_BUILD_CONSTRUCT, 302, BuildType::Farm); }},
      {"BuildDetail Panel", [] { Notify(WB_XIANG_QING, At(BuildType::Castle)); }},
      {"BuildGloryUpgrade Popup", [] { Notify(WB_RongYaoLv, At(BuildType::Castle)); }},
      {"BuildUnLock Panel", [] { Notify(WB_JI_HUO, At(BuildType::GoldMine)); }},
      {"BuildHarvest Panel", [] { Notify(WB_GONG_NENG, At(BuildType::GoldMine)); }},
      {"CityInfo Panel", [] { Notify(WB_CHENG_SHI_XIN_XI, At(BuildType::Castle)); }},
      {"WorkerManage Panel", [] { Notify(WB_GONG_REN_GUAN_LI, CityMgr::GetEntityByPID(301)->EntityVO()); }},
      {"Worker Panel", [] { Notify(NotifyPublic::SHOW_WORKER); }},
      {"Overview Panel", [] { Notify(NotifyPublic::SHOW_OVERVIEW_WINDOW); }},
      {"ResSupply Panel", [] { Notify(NotifyPublic::SHOW_RES_SUPPLY, 1101); }},
      {"OpenLandGroup Panel", [] { Notify(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, std::string("1")); }},
      {"AccountSetting Panel", [] { AppFacade::Instance()->SendByName("show_account_set_wnd"); }},
  };
}

// Until the city is built anew, everything lives with empty stores.
TEST_F(TunnelTest, WhateverIsOpenOutlivesIt) {
  const size_t buildings = CityMgr::GetAllEntity().size();
  for (auto& [window, open] : All()) {
    SCOPED_TRACE(window);
    Tell(Building(501, 1901, 301));
    Tell(Building(At(BuildType::Castle)->ServerID(), 110, 101));  // a castle that may open land
    open();
    Do("advance 0.6");
    EXPECT_TRUE(UIMgr::Instance()->Find(window));
    services().faults.delay = 600;
    Net::SocketController::Instance()->InitReconnect();
    Do("advance 0.5");
    EXPECT_TRUE(ServerDataMgr::Instance()->GetBuildInfoDic().Empty());
    EXPECT_GT(PressAll(), 0);
    Do("advance 1.5");
    services().faults.delay = 0;
    EXPECT_FALSE(Net::SocketController::Instance()->IsReconnect());
    if (SceneMgr::Instance()->CurrSceneType() != SceneType::City) Visit(NotifyPublic::GoToCity, "City");
    EXPECT_EQ(CityMgr::GetAllEntity().size(), buildings);
    UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::UI);
  }
  EXPECT_THAT(errors, testing::Not(testing::Contains(testing::HasSubstr("threw"))));
}

// The arrow at a building's level depends on other buildings, which are made after it when the city comes back.
TEST_F(TunnelTest, TheCastleStillSaysThatItCanGrow) {
  const auto arrow = [] { return World::Find("City")->Find("Build/101/Model/HudPos/HUD/Upgrade")->ActiveSelf(); };
  Do("advance 1");
  EXPECT_TRUE(arrow());
  Net::SocketController::Instance()->InitReconnect();
  Do("advance 2");
  EXPECT_TRUE(arrow());
}

// Leaving the city takes its windows along, and nothing of them stays behind.
TEST_F(TunnelTest, ATripClosesWhateverIsOpen) {
  auto* clock = TimeDataMgr::Instance();
  const auto listeners = [&] {
    return std::tuple(Listening(ServerDataMgr::Instance()->OnItemChanged), Listening(clock->OnTimerEvent),
                      Listening(clock->OnSecondEvent));
  };
  GameCameraMgr* camera = GameCameraMgr::Instance();
  const auto top = [&] {  // what is seen of the city when somebody pulls it down
    camera->MoveCityCamera({0, 30}, CameraArgs::DefaultZoomSize);
    Do("advance 1");
    return camera->ScreenPosToWorldPos(Vec3{360, 1280}).y;
  };
  Tell(Building(501, 1901, 301));
  Tell(Building(At(BuildType::Castle)->ServerID(), 110, 101));
  const auto goAndReturn = [&](const char* window) {
    AppFacade::Instance()->SendByName("GoToMap");
    Do("wait scene Map 10");
    EXPECT_FALSE(UIMgr::Instance()->Find(window));
    Do("advance 0.5");
    Notify(NotifyPublic::GoToCity);
    Do("wait scene City 10");
    Do("advance 0.5");
  };
  goAndReturn("none");
  const auto before = listeners();
  const float usual = top();
  for (auto& [window, open] : All()) {
    SCOPED_TRACE(window);
    open();
    Do("advance 0.5");
    goAndReturn(window);
    EXPECT_EQ(listeners(), before);
    EXPECT_NEAR(top(), usual, 0.1f);
  }
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
