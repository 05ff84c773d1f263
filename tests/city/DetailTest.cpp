// What the player reads about a building, and how he is rid of it.

#include "CityTest.h"
#include "city/construction/DetailMediator.h"
#include "config/CityTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "model/city/RingButtons.h"
#include "ui/MoreInfoWindow.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

// Checks the details window of a building, from the request through the server's reply to removal
// or a called-off upgrade. Show plays both sides: it silences the server, asks as the player
// would, answers from the level table and returns the window found by Shown, or null when none
// opened. The last two tests do without Show: one hands made-up buildings to the table of levels,
// the other lets the server answer by itself.
class DetailTest : public CityTest {
 protected:
  // Asks for the building's details; the server adds so much to every attribute.
  BuildingDetailWindow* Show(int plot, int bonus = 0) {
    const CityEntityVOPtr vo = CityMgr::GetEntityByPID(plot)->EntityVO();
    Silence();  // it doesn't know the test's buildings
    Send(CityNotifyPublic::WB_XIANG_QING, vo);
    PB::Proto::BuildAttributeResp resp;
    resp.set_id(vo->ServerID());
    // An attribute without a row in the table is left out, since the reply needs the row's id.
    for (const auto& one : vo->LvData->addattribute().attributes())
      if (const auto row = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(one.name())) {
        auto* value = resp.add_attributes();
        value->set_id(row->id());
        value->set_value(one.value() + bonus);
      }
    StopWaiting();
    Send(NotifyPublic::QUERY_BUILD_ATTR, resp);
    Do("advance 0.2");
    return Shown();
  }
  static BuildingDetailWindow* Shown() {
    return dynamic_cast<BuildingDetailWindow*>(UIMgr::Instance()->Find("BuildDetail Panel"));
  }
};

TEST_F(DetailTest, AFarmTellsWhatItYieldsAndMayGo) {
  Tell(Building(501, 1903, 301));
  BuildingDetailWindow* window = Show(301, /*bonus=*/7);
  ASSERT_TRUE(window);
  EXPECT_EQ(window->Builder->detailType, BuildOperationType::Remove);
  const auto& rows = window->Builder->DetailDataLst();
  // The reply's values lie 7 above the table's, and the row shows that difference as a coloured
  // addition.
  EXPECT_TRUE(std::ranges::any_of(rows, [](const DetailData& row) {
    return row.IsAttr && row.Content.find("[30d78b] + 7[-]") != std::string::npos;
  }));
  for (const DetailData& row : rows)
    if (row.Key == "BuildPower") {
      // The row for power must carry no such addition, even with the bonus in the reply.
      EXPECT_EQ(row.Content.find("[30d78b]"), std::string::npos);
    }

  // The table of its levels opens over it, and leads back.
  Do("click \"BuildDetail Panel/ContainerGrid/MoreInfoButton\"");
  Do("wait window \"BuildMoreInfo Panel\" 2");
  EXPECT_FALSE(window->Object()->ActiveSelf());
  Do("advance 0.5");
  Do("click \"BuildMoreInfo Panel/top/backBtn\"");
  Do("wait closed \"BuildMoreInfo Panel\" 2");
  Do("advance 0.7");
  StopWaiting();
  ASSERT_TRUE(Shown() && Shown()->Object()->ActiveSelf());
  Show(301);  // the way back asks the server anew

  Do("click \"BuildDetail Panel/ContainerGrid/CancelButton\"");
  Do("advance 0.5");
  // Sent gives an empty message when nothing was sent, so a missing id means the click has sent no
  // request yet.
  EXPECT_FALSE(Sent<PB::Proto::UnDispatchedAndDismantleReq>().has_id()) << "he is asked first";
  Do("click MessageBoxNoTitleTwoButton CONFIRM");
  Do("wait closed \"BuildDetail Panel\" 2");
  EXPECT_EQ(Sent<PB::Proto::UnDispatchedAndDismantleReq>().id(), 501);
}

TEST_F(DetailTest, AnAnswerAboutAnotherBuildingIsPassedOver) {
  Tell(Building(501, 1903, 301));
  Send(CityNotifyPublic::WB_XIANG_QING, CityMgr::GetEntityByPID(301)->EntityVO());
  PB::Proto::BuildAttributeResp other;
  // Details were asked for 501; a reply for 999 must not open the window.
  other.set_id(999);
  Send(NotifyPublic::QUERY_BUILD_ATTR, other);
  EXPECT_FALSE(Shown());
}

TEST_F(DetailTest, ARunningUpgradeMayBeCalledOff) {
  // 5000 seconds lie far above the 300 free ones from SetUp, so the upgrade is still one to be
  // called off.
  Tell(Building(501, 1903, 301, 1, 5000));
  BuildingDetailWindow* window = Show(301);
  ASSERT_TRUE(window);
  EXPECT_EQ(window->Builder->detailType, BuildOperationType::CancleUpgrade);
  Do("click \"BuildDetail Panel/ContainerGrid/CancelButton\"");
  Do("wait window \"CancelUpgrade Panel\" 2");
  EXPECT_EQ(Do("text \"CancelUpgrade Panel/ConfirmButton\""), "Stop building");
  // Counting from here leaves out earlier requests; two sent by one click would fail as well as
  // none.
  const size_t before = services().Requests().size();
  Do("click \"CancelUpgrade Panel/ConfirmButton\"");
  Do("advance 0.3");
  const auto requests = services().Requests();
  EXPECT_EQ(std::count(requests.begin() + long(before), requests.end(), int(PB::Proto::CancelBuildingReq::ID)), 1);
}

// Whatever the tables hold must be tellable: a missing attribute or text leaves the player without the window.
TEST_F(DetailTest, EveryKindHasItsTableOfLevels) {
  for (const auto& kind : TableDataMgr::GetTable<BuildTable>()->GetAllData()) {
    SCOPED_TRACE(kind->name());
    auto building = std::make_shared<BuildingVO>();
    building->buildType = kind->id();
    building->buildLv = 1;
    Send(NotifyPublic::SHOW_MORE_INFO, building);
    Do("advance 0.1");
    EXPECT_TRUE(UIMgr::Instance()->Find("BuildMoreInfo Panel"));
    Send(NotifyPublic::CLOSE_COMMON_MORE_INFO_WIN);
    Do("advance 0.1");
    // Emptied for every kind, so an error is reported under the kind that caused it.
    EXPECT_THAT(std::exchange(errors, {}), IsEmpty());
  }
}

TEST_F(DetailTest, TheServerKnowsWhatEveryBuildingGives) {
  std::vector<int> plots;
  for (const auto& [plot, info] : ServerDataMgr::Instance()->GetBuildInfoDic()) plots.push_back(plot);
  for (int plot : plots) {
    SCOPED_TRACE(plot);
    Send(CityNotifyPublic::WB_XIANG_QING, CityMgr::GetEntityByPID(plot)->EntityVO());
    Do("advance 0.5");
    EXPECT_TRUE(Shown());
    // Without this the window of the previous building would satisfy the next Shown.
    UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::UI);
    Do("advance 0.1");
  }
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
