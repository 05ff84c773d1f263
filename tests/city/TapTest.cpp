// What a finger on the city does.

#include "CityTest.h"
#include "camera/GameCameraMgr.h"
#include "city/CitySceneController.h"
#include "city/buildings/CityDisplays.h"
#include "config/CityTables.h"
#include "model/city/BuildingVO.h"
#include "model/city/CityNotifyPublic.h"
#include "model/events/ActivityCenterDataMgr.h"
#include "model/events/ActivityType.h"
#include "scenes/SceneMgr.h"

namespace KorvGame {
namespace {

// Taps objects of the city and checks which notifications go out and which requests reach the
// server. The ear writes the names it hears into sent, while TapBuilding fills asked with the
// requests that came in during its own tap. TapBuilding clears sent first; Tap does not, so tests
// that use it directly clear sent between taps. Buildings are put into the wanted state with Tell
// before they are touched. Later tests send notifications or server pushes instead of tapping and
// look at the camera, the effects and the tips that follow.
class TapTest : public CityTest {
 protected:
  void SetUp() override {
    // The ear is attached after the base set-up, so what is sent while the city is built does not
    // land in sent.
    CityTest::SetUp();
    ear_.Listen({"ShowBuildFunction", "HideBuildFunction", "ShowBuildConstruct", "on_click_forest",
                 "res_field_harvest_state", "res_field_harvest", "barracks_harvest_state"},
                sent);
  }

  // The object that was hit is handed in directly, so the screen position need not match it. Null
  // stands for a tap that hits nothing.
  static void Tap(SceneObject* hit) { GameCameraMgr::Instance()->OnClickEvent(Vec2{360, 640}, hit); }
  // The requests that a tap on the building sends, and the notifications.
  void TapBuilding(int plot) {
    sent.clear();
    const size_t before = services().Requests().size();
    Tap(CityMgr::GetEntityByPID(plot)->Model.Get());
    Do("advance 0.2");
    const auto requests = services().Requests();
    // Keeps what was added to the log since the tap: with 7 requests before and 9 after, asked
    // holds the last two.
    asked.assign(requests.begin() + long(before), requests.end());
  }

  std::vector<std::string> sent;
  std::vector<int> asked;

 private:
  // Declared after sent, so it is destroyed first and cannot write into a vector that is gone.
  Ear ear_;
};

TEST_F(TapTest, ABuildingAnswersByItsState) {
  struct Case {
    const char* what;
    int state;
    // Empty for a state without running work, otherwise the seconds handed to Building.
    std::optional<int> seconds;
    std::vector<int> asks;
    std::vector<std::string> sends;
  };
  const Case cases[] = {
      {"idle", 0, {}, {}, {"ShowBuildFunction"}},
      {"an upgrade that takes long", 1, 5000, {}, {"ShowBuildFunction"}},
      {"one whose rest is free", 1, 200, {PB::Proto::FreeCompleteBuildingReq::ID}, {}},
      {"ready to be harvested", 8, {}, {}, {"res_field_harvest_state", "res_field_harvest"}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Tell(Building(501, 1902, 301, c.state, c.seconds));
    Do("advance 1.2");  // the bar has seen what is left
    TapBuilding(301);
    for (int id : c.asks) EXPECT_THAT(asked, testing::Contains(id));
    if (c.asks.empty()) {
      // Rules out the free completion alone; other requests may come in during the tap.
      EXPECT_THAT(asked, testing::Not(testing::Contains(int(PB::Proto::FreeCompleteBuildingReq::ID))));
    }
    for (const std::string& name : c.sends) EXPECT_THAT(sent, testing::Contains(name));
    // The other names need only be present, but this one is counted: once for the first two cases
    // and not at all for the last two.
    EXPECT_EQ(std::ranges::count(sent, "ShowBuildFunction"), std::ranges::count(c.sends, "ShowBuildFunction"));
  }
}

TEST_F(TapTest, AllReadyFieldsOfAKindAreHarvestedTogether) {
  // 501 and 502 are ready (8), while 503 is of the same kind but still in state 4 and must be left
  // out.
  for (int i = 0; i < 3; ++i) Tell(Building(501 + i, 1902, 301 + i, i < 2 ? 8 : 4));
  std::vector<int> harvested;
  const Ear ear(NotifyPublic::RES_FIELD_HARVEST, [&](const std::vector<int>& ids) { harvested = ids; });
  TapBuilding(301);
  EXPECT_THAT(harvested, ElementsAre(501, 502));
  BuildInfo mine = Building(601, 3501, 201, 8);
  Tell(mine);
  TapBuilding(201);
  EXPECT_THAT(harvested, ElementsAre(601));  // gold is brought in like anything else

  // This notification carries server ids, and 999 belongs to no building, so it has to be passed
  // over. The one below names the plot, 301, for the same building 501.
  Send(NotifyPublic::RES_FIELD_HARVEST_OVER, std::vector<int>{501, 502, 999});
  EXPECT_EQ(CityMgr::GetEntityBySID(501)->EntityVO()->State, CityState::Product);
  Send(NotifyPublic::NOTIFY_RES_FIELD_HARVEST, 301);
  EXPECT_EQ(CityMgr::GetEntityBySID(501)->EntityVO()->State, CityState::Harvest);
}

TEST_F(TapTest, GroundAndPlotsAreTold) {
  Tap(World::FindTagged("CityGround"));
  EXPECT_THAT(sent, ElementsAre("HideBuildFunction"));
  sent.clear();
  // A plot without a building offers construction and also closes the ring of buttons.
  Tap(CityMgr::GetArea(305)->Object());
  EXPECT_THAT(sent, ElementsAre("ShowBuildConstruct", "HideBuildFunction"));
  sent.clear();
  Tap(nullptr);
  EXPECT_THAT(sent, IsEmpty());
}

TEST_F(TapTest, ALockedBuildingOpensOnceTheCastleIsHighEnough) {
  // If a prison already stands, its own plot is reused, otherwise 401 is taken.
  BuildInfo prison = Building(601, 401,
                              CityMgr::GetEntitySingle(BuildType::Prison)
                                  ? CityMgr::GetEntitySingle(BuildType::Prison)->EntityVO()->PositionID
                                  : 401);
  prison.set_is_locked(true);
  Tell(prison);
  CityEntity* entity = CityMgr::GetEntityBySID(601);
  ASSERT_TRUE(entity);
  const int plot = entity->EntityVO()->PositionID, needed = entity->EntityVO()->BuildData->initbuildunlock();
  // A need of 1 would be met from the outset, and the first tap would prove nothing.
  ASSERT_GT(needed, 1);
  TapBuilding(plot);
  EXPECT_THAT(asked, testing::Not(testing::Contains(int(PB::Proto::UnlockBuildingReq::ID))));
  // Exactly the needed level, so the limit itself has to count as high enough.
  UserDataMgr::Instance()->SetCastleLv(needed);
  TapBuilding(plot);
  EXPECT_THAT(asked, testing::Contains(int(PB::Proto::UnlockBuildingReq::ID)));
}

TEST_F(TapTest, ARequirementLeadsToItsBuilding) {
  // Returns a copy of sent, so the next jump may clear the original.
  const auto jump = [this](BuildType type) {
    sent.clear();
    Send(CityNotifyPublic::BUILD_DEMAND_JUMP, type);
    return sent;
  };
  EXPECT_THAT(jump(BuildType::Castle), ElementsAre("HideBuildFunction", "ShowBuildFunction"));
  EXPECT_THAT(jump(BuildType::Infantry), ElementsAre("HideBuildFunction", "ShowBuildConstruct"));  // to its free plot
  Send(NotifyPublic::SHOW_MAIN_WIN);
  // With its plot switched off there is nothing to lead to, and just the hiding remains.
  CityMgr::SetAreaActive(1001, false);
  EXPECT_THAT(jump(BuildType::Infantry), ElementsAre("HideBuildFunction"));
}

// What was unlocked before he came is shown to him, one at a time.
TEST_F(TapTest, UnlockedBuildingsArePresented) {
  const auto idOf = [](BuildType type) { return CityMgr::GetEntitySingle(type)->EntityVO()->ServerID(); };
  // A reference to the controller's own list, so the test can fill it and watch it shrink.
  auto& waiting = CitySceneController::Instance()->UnLockBuild;
  waiting = {idOf(BuildType::Prison), 9999, idOf(BuildType::Castle)};
  // Each round takes one id off the list: the prison is shown, 9999 has no building and is dropped
  // without a camera move, the castle is shown, and the fourth round finds nothing.
  for (auto [left, isShown] : {std::pair(2u, true), {1u, false}, {0u, true}, {0u, false}}) {
    // Without this a move from the round before would still count as shown.
    GameCameraMgr::Instance()->ClearTransition();
    AppFacade::Instance()->SendByName("SCENE_COMPLETE");
    EXPECT_EQ(waiting.size(), left);
    EXPECT_EQ(GameCameraMgr::Instance()->IsTransition(), isShown) << left;
  }

  // Nothing stands there before he has come; the server's word is enough.
  Tell(Building(501, 1901, 301));
  // The building goes but the server's data stays, which is how 501 differs from 9999 below.
  CityMgr::DestroyEntityBySID(501);
  SceneMgr::Instance()->SetCurrSceneType(SceneType::Start);
  for (int id : {501, 9999}) Send(CityNotifyPublic::UNLOACK_BUILD_PUSH, id);
  SceneMgr::Instance()->SetCurrSceneType(SceneType::City);
  // Reads the list and empties it in one step. 9999, which the server never reported, was not
  // kept.
  EXPECT_THAT(std::exchange(waiting, {}), ElementsAre(501));

  PB::Proto::UnlockBuildingPush push;
  push.set_id(idOf(BuildType::Prison));
  Push(push);
  // The last round above ended without a transition, so this one comes from the push, which is
  // shown at once while he is in the city.
  EXPECT_TRUE(GameCameraMgr::Instance()->IsTransition());
}

// Other features say what there is to see.
TEST_F(TapTest, TheHospitalAndTheEventHallFollowTheNews) {
  Tell(Building(501, 2303, 2301));
  const SceneObject* hospital = CityMgr::GetEntitySingle(BuildType::Hospital)->EntityVO()->EntityTrans.Get();
  // The second true checks that the effect comes back after it was taken away.
  for (bool isHurt : {true, false, true}) {
    Send(CityNotifyPublic::HOSPITAL_HAVE_HURT_SOLDIER, isHurt);
    Do("advance 0.1");
    EXPECT_EQ(bool(hospital->Find("EF_healspark_1")), isHurt);
    EXPECT_EQ(bool(hospital->Find("BuildIdle")), !isHurt);
  }

  bool& hasReward = (*ActivityCenterDataMgr::Instance()->AcitivityItems())[ActivityType::SignIn7Days]->CanFetched;
  // Clears the entry behind hasReward too, so that one is set again afterwards and is then the
  // sole reason for a tip.
  for (auto& [id, entry] : ActivityCenterDataMgr::Instance()->AcitivityItems()->ItemDic()) entry->CanFetched = false;
  hasReward = true;
  const CityTipComponent* tip = CityMgr::GetEntitySingle(BuildType::EventCenter)->Tip;
  AppFacade::Instance()->SendByName("UpdateActivityCenterTips");
  EXPECT_EQ(tip->CurrType, TipType::Activity);
  hasReward = false;
  AppFacade::Instance()->SendByName("UpdateActivityCenterTips");
  EXPECT_EQ(tip->CurrType, TipType::Null);
}

}  // namespace
}  // namespace KorvGame
