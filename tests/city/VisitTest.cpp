// The player leaves the city and comes back, loses the connection, signs in anew.

#include "CityTest.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "protocol/Session.pb.h"
#include "scenes/FromAbove.h"

namespace KorvGame {
namespace {

class VisitTest : public CityTest {
 protected:
  static std::string View() {
    const Camera* camera = GameCamera::SceneCamera.Get();
    return Format("{0:F2} {1:F2} {2:F2}", camera->Object()->Position().x, camera->Object()->Position().y,
                  camera->Size());
  }
  int ReadyReports() { return int(std::ranges::count(services().Requests(), int(PB::Proto::EnterSceneReadyReq::ID))); }
};

TEST_F(VisitTest, HeFindsItAsHeLeftIt) {
  Do("advance 2");
  EXPECT_EQ(View(), "1.86 4.24 6.00");  // as near to the first view as the ground allows
  GameCameraMgr::Instance()->MoveCityCamera({-5, -2, 0}, 4);
  Do("advance 2");
  const std::string view = View();
  const size_t buildings = CityMgr::GetAllEntity().size();
  std::vector<int> objects;
  for (int visit = 0; visit < 4; ++visit) {
    Visit(NotifyPublic::GoToMap, "Map");
    Visit(NotifyPublic::GoToCity, "City");
    EXPECT_EQ(View(), view);
    EXPECT_EQ(CityMgr::GetAllEntity().size(), buildings);
    objects.push_back(World::ObjectCount());
  }
  EXPECT_EQ(objects[1], objects[3]);
  EXPECT_EQ(ReadyReports(), 1);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(VisitTest, ALostConnectionBuildsItAnew) {
  const size_t buildings = CityMgr::GetAllEntity().size();
  Tell(Building(501, 1901, 301));
  services().Drop();
  Do("advance 35");  // the next heartbeat notices
  EXPECT_EQ(ReadyReports(), 2);
  EXPECT_EQ(CityMgr::GetAllEntity().size(), buildings);  // the server never knew of that farm
  EXPECT_TRUE(CityMgr::GetArea(301)->Object()->ActiveSelf());
  EXPECT_EQ(World::FindAllTagged("CityGround").size(), 1u);
}

TEST_F(VisitTest, TheNextPlayerBeginsWithTheFirstView) {
  GameCameraMgr::Instance()->MoveCityCamera({-5, -2, 0}, 4);
  Do("advance 2");
  Send(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("advance 10");  // signs in by itself
  EXPECT_EQ(View(), "1.86 4.24 6.00");
  EXPECT_EQ(ReadyReports(), 2);
}

// It fell while he was away: he hears of it once.
TEST_F(VisitTest, AFallenCityIsToldOf) {
  UserDataMgr::Instance()->SetIsCityFall(true);
  Above::CitySceneController::Destroy();
  Above::CitySceneController::InitControlObj(true);
  Do("advance 0.5");
  EXPECT_FALSE(UserDataMgr::Instance()->IsCityFall());
  Heard();
  Do("click MessageBoxNoTitle/BtnConfirm");
  EXPECT_THAT(heard, ElementsAre("TransmitCoordinate"));  // the map shows him where
}

// A tap on closed land greys its forest for a moment; land that was opened loses it.
TEST_F(VisitTest, ForestsAnswerAndGo) {
  AreaGroup* forest = CityMgr::GetAreaGroup("3");
  const auto* picture = forest->Object()->Get<ScenePicture>();
  forest->ChangeToGreyState();
  Do("advance 0.7");
  EXPECT_LT(picture->GetColor().r, 0.8f);
  Do("advance 2.5");
  EXPECT_EQ(picture->GetColor(), Color());
  forest->SetToGreyShader();
  EXPECT_EQ(picture->Shader(), "grey");
  forest->SetToNormalShader();
  EXPECT_EQ(picture->Shader(), "");
  forest->ChangetoFadeOut();
  Do("advance 2");
  EXPECT_FALSE(forest->Object()->ActiveSelf());
}

}  // namespace
}  // namespace KorvGame
