// The grown account, and what a script can arrange for it.

#include "CityTest.h"
#include "camera/CameraArgs.h"
#include "camera/GameCamera.h"
#include "model/city/ResFieldProxy.h"
#include "model/city/RingButtons.h"

namespace KorvGame {
namespace {

// Plays an advanced account through scripted commands and reads back what the city shows. One test
// checks a server gift and fields left alone for a day, the other a camera close-up cut short by a
// lost connection.
class VeteranCityTest : public GameTest {};

TEST_F(VeteranCityTest, SeesAGiftAndFindsHisFieldsFullAfterADay) {
  EnterAsVeteran();
  OnServer([](Services::Player& p) { p.Set(ItemBaseType::Gold, 870); });
  Do("server give 1100005 7");
  // The gift only shows once the game has run on: 870 gold plus 7 makes the 877 looked for.
  Do("advance 2");
  EXPECT_THAT(Do("texts \"MainUI Panel\""), testing::HasSubstr("877"));

  Do("skip 86400");
  Do("advance 2");
  for (BuildType type : {BuildType::Farm, BuildType::Sawmill, BuildType::IronMine, BuildType::SilverMine}) {
    const CityEntityVOPtr field = CityMgr::GetEntitySingle(type)->EntityVO();
    const auto data = ResFieldProxy::Instance()->GetResFieldData(field->ServerID());
    ASSERT_TRUE(data);
    EXPECT_EQ(field->State, CityState::Harvest);
    EXPECT_GT(data->Max, 0);
    // A whole day overfills the fields, so production has to stop at the limit.
    EXPECT_EQ(data->CurProduction, data->Max);
  }
  Do("check");
}

TEST_F(VeteranCityTest, ACloseUpEndsWhenALostLineTakesItsWindow) {
  EnterAsVeteran();
  AppFacade::Instance()->SendNotification(CityNotifyPublic::WB_SHEN_JI,
                                          CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
  Do("advance 2");
  // Without this the last check would pass even if the camera had stayed put.
  ASSERT_GT(std::abs(GameCamera::SceneCamera->Size() - CameraArgs::DefaultZoomSize), 0.2);
  Do("drop");
  Do("advance 5");
  Do("click \"BuildUpgrade Panel/ImmediatelyButton\"");
  Do("advance 12");
  Do("wait window \"MainUI Panel\" 5");
  Do("advance 3");
  EXPECT_NEAR(GameCamera::SceneCamera->Size(), CameraArgs::DefaultZoomSize, 0.1);
}

}  // namespace
}  // namespace KorvGame
