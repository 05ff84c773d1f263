// Who has donated most to the alliance's research.

#include <gmock/gmock.h>

#include "AllianceTest.h"
#include "model/alliance/UnionDonateRankProxy.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::ElementsAre, testing::StartsWith;

class DonationRanking : public AllianceTest {
 protected:
  const std::string kRows = "UnionDonateRank Panel/ScrollView";

  void SetUp() override { EnterAsVeteran(); }
};

TEST_F(DonationRanking, ADonationCountsAndEachPeriodIsAskedForOnce) {
  OnServer([](Services::Player& p) { Services::OnDonation.Tell(p, 5000); });
  Tell(UnionNotifyPublic::SHOW_UNION_DONATE_RANK_WINDOW);
  EXPECT_EQ(Column(kRows, "NameLbl").at(0), UserDataMgr::Instance()->UserName());
  // Accepts 5,000 up to 5,099; the exact total is not pinned down.
  EXPECT_THAT(Column(kRows, "DonateLbl").at(0), StartsWith("5,0"));

  // Sent covers the whole session, so the request made on opening the window counts too. With
  // three requests in all, only two of these four clicks may ask; the second one on Weekly does
  // not.
  for (auto period : {"Weekly", "History", "Daily", "Weekly"})
    Click(Format("UnionDonateRank Panel/Toggle/{0}", period));
  std::vector<int> asked;
  for (auto& request : Sent<UnionDonateRankReq>()) asked.push_back(request.type());
  EXPECT_THAT(asked, ElementsAre(1, 2, 3));
}

TEST_F(DonationRanking, ThoseWithEqualPointsStandByGradeThenByPower) {
  // The items are out of order on purpose. By score "first" leads with 800; among the three with
  // 500, grade 104 puts "deputy" ahead although it has no power, and power 2 beats 1 between the
  // remaining two.
  const auto reply = Written<UnionDonateRankResp>(R"(
      items {player_name: "weak" score: 500 normal_grade: 101 power: 1 icon_id: 1}
      items {player_name: "first" score: 800 normal_grade: 101 icon_id: 1}
      items {player_name: "strong" score: 500 normal_grade: 101 power: 2 icon_id: 999}
      items {player_name: "deputy" score: 500 normal_grade: 104 icon_id: 1})");
  // The refusal stays in force, so it meets both the opening and the toggle, and each has its
  // message to acknowledge.
  Refuse(UnionDonateRankReq::ID);
  Tell(UnionNotifyPublic::SHOW_UNION_DONATE_RANK_WINDOW);
  Acknowledge();
  Click("UnionDonateRank Panel/Toggle/Weekly");  // there is no list yet
  Acknowledge();
  // The proxy must have the list first, because the notice carries only the period.
  UnionDonateRankProxy::Instance()->UpdateDonateRankData(UnionDonateRankType::Weekly,
                                                         {reply.items().begin(), reply.items().end()});
  Tell(UnionNotifyPublic::UPDATE_UNION_DONATE_RANK_DATA, UnionDonateRankType::Weekly);
  EXPECT_THAT(Column(kRows, "NameLbl"), ElementsAre("first", "deputy", "strong", "weak"));
  EXPECT_THAT(Column(kRows, "RankLbl"), ElementsAre("4")) << "the others have cups";
}

}  // namespace
}  // namespace KorvGame
