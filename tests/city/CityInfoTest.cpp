// The whole city in figures.

#include "CityTest.h"
#include "model/city/RingButtons.h"
#include "protocol/ResField.pb.h"

namespace KorvGame {
namespace {

// Opens the window of the city's figures against a silent server, then pushes a made-up reply and
// item counts and compares the labels. Answer builds that reply and Text reads a label below the
// window's root. Silence comes before the request, so the test's numbers are the ones on show.
class CityInfoTest : public CityTest {
 protected:
  std::string Text(const std::string& node) { return Do("text \"CityInfo Panel/" + node + "\""); }
  void Answer(std::initializer_list<std::pair<int, int>> speeds, int troops) {
    PB::Proto::CityTotalInfoResp resp;
    for (auto [id, value] : speeds) {
      auto& speed = *resp.add_produce_speed();
      speed.set_id(id);
      speed.set_value(value);
    }
    resp.set_soldier_total_num(troops);
    // One less than the total, so a label fed from the wrong count would read 1,599 instead of
    // 1,600.
    resp.set_city_soldier_num(troops - 1);
    resp.set_trap_num(2);
    resp.set_hospital_num(1);
    Push(resp);
  }
};

TEST_F(CityInfoTest, FiguresFollowTheServer) {
  Silence();
  for (int visit = 0; visit < 2; ++visit) {
    Send(CityNotifyPublic::WB_CHENG_SHI_XIN_XI, CityMgr::GetEntitySingle(BuildType::Castle)->EntityVO());
    Sent<PB::Proto::CityTotalInfoReq>();
    StopWaiting();
    Answer({{10001, 12345}, {10002, 20}, {10005, 7}}, 1500);
    Hold({{ItemBaseType::IdlePeople, 3}, {ItemBaseType::ProducePeople, 5}});
    EXPECT_EQ(Text("ProductionItem/ContainerRes/Food/Label"), "12,345/h");
    Answer({{10002, 30}}, 1600);  // what isn't named stays
    EXPECT_EQ(Text("ProductionItem/ContainerRes/Food/Label"), "12,345/h");
    EXPECT_EQ(Text("ProductionItem/ContainerRes/Wood/Label"), "30/h");
    EXPECT_EQ(Text("TroopItem/Item1/ValueLabel"), "1,600");
    // With 3 idle and 5 producing people, row 1 shows their sum, 8.
    for (auto [row, number] : {std::pair(1, "8"), {2, "3"}, {3, "5"}})
      EXPECT_EQ(Text(Format("WorkerItem/Item{0}/ValueLabel", row)), number);
    Do("advance 0.6");
    Do("click \"CityInfo Panel/Top/CloseButton\"");
    Do("wait window \"MainUI Panel\" 2");
  }
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
