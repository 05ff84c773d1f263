// The player's phone loses the connection while he does something: what he sees must live on with empty stores, until
// the city is built anew.

#include "CityTest.h"
#include "city/CityNotifyPublic.h"
#include "core/NotifyPublic.h"
#include "net/SocketController.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "ui/UITransEvent.h"

namespace KorvGame {
namespace {

class TunnelTest : public CityTest {
 protected:
  static CityEntityVOPtr At(BuildType type) { return CityMgr::GetEntitySingle(type)->EntityVO(); }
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

TEST_F(TunnelTest, WhateverIsOpenOutlivesIt) {
  using namespace CityNotifyPublic;
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"BuildFunction Panel", [] { Send(NotifyPublic::SHOW_BUILD_FUNCTION, At(BuildType::Castle)); }},
      {"BuildUpgrade Panel", [] { Send(WB_SHEN_JI, At(BuildType::Castle)); }},
      {"BuildConstruct Panel", [] { Send(NotifyPublic::SHOW_BUILD_CONSTRUCT, 302, BuildType::Farm); }},
      {"BuildDetail Panel", [] { Send(WB_XIANG_QING, At(BuildType::Castle)); }},
      {"BuildGloryUpgrade Popup", [] { Send(WB_RongYaoLv, At(BuildType::Castle)); }},
      {"BuildUnLock Panel", [] { Send(WB_JI_HUO, At(BuildType::GoldMine)); }},
      {"BuildHarvest Panel", [] { Send(WB_GONG_NENG, At(BuildType::GoldMine)); }},
      {"CityInfo Panel", [] { Send(WB_CHENG_SHI_XIN_XI, At(BuildType::Castle)); }},
      {"WorkerManage Panel", [] { Send(WB_GONG_REN_GUAN_LI, CityMgr::GetEntityByPID(301)->EntityVO()); }},
      {"Worker Panel", [] { Send(NotifyPublic::SHOW_WORKER); }},
      {"Overview Panel", [] { Send(NotifyPublic::SHOW_OVERVIEW_WINDOW); }},
      {"ResSupply Panel", [] { Send(NotifyPublic::SHOW_RES_SUPPLY, 1101); }},
      {"OpenLandGroup Panel", [] { Send(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, std::string("1")); }},
      {"AccountSetting Panel", [] { Send(std::string_view("show_account_set_wnd")); }},
  };
  const size_t buildings = CityMgr::GetAllEntity().size();
  for (auto& [window, open] : cases) {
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

}  // namespace
}  // namespace KorvGame
