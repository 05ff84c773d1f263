// What allies have in each other's cities and rallies, and on their land, when one of them leaves.

#include "ServerTest.h"
#include "protocol/Union.pb.h"
#include "services/Residents.h"
#include "services/Soldiers.h"
#include "services/Territory.h"

namespace KorvGame {
namespace {

using namespace Services;
using enum MarchActionType;

class PartingTest : public ServerTest {
 protected:
  // Each visits the other, gathers a rally of his own, and joins the other's.
  static void JoinHands(Player& a, Player& b) {
    const int camp = Services::World(a).Near(Services::World(a).CastleOf(a).tile, 100, &Thing::IsCamp).front()->id;
    for (auto [host, guest] : {std::pair{&a, &b}, {&b, &a}}) {
      const int castle = Services::World(*host).CastleOf(*host).id;
      const auto troops = [](Player& p) { return SomeTroopsOf(p, 50); };
      Start(*guest, {.action = Reinforce, .target = castle, .troops = troops(*guest)});
      const March& rally =
          Start(*host, {.action = BeginGroupMonster, .target = camp, .troops = troops(*host), .wait = 9000});
      Start(*guest, {.action = JoinGroupMonster, .target = castle, .troops = troops(*guest), .rally = rally.id});
    }
  }
  static int AtHome(Player& p) { return Heads(SoldiersAt(p, kFree)); }
};

TEST_F(PartingTest, EachHasHisTroopsBack) {
  With([](Player& p) { return MakeVeteran(p), 0; });
  for (int seconds : {1, 6000}) {  // they are still on their way, or there
    SCOPED_TRACE(seconds);
    int leaver = 0, others = 0, his = 0;
    services.With(kUser, [&](Player& p) {
      const auto members = OwnAlliance(p).Players();
      Player& ally = **std::ranges::find(members, true, &Player::isResident);
      leaver = ally.id, others = AtHome(p), his = AtHome(ally);
      JoinHands(p, ally);
    });
    Pass(seconds);
    services.With(leaver, [&](Player& p) { Leave(p); });
    Pass(8000 - seconds);
    services.With(kUser, [&](Player& p) {
      EXPECT_EQ(AtHome(p.realm.Get(leaver)), his);
      ASSERT_EQ(MarchesOf(p).size(), 1) << "his own rally goes on";
      EXPECT_EQ(MarchesOf(p).front()->parties.size(), 1);
      SendHome(*MarchesOf(p).front());
      EXPECT_EQ(AtHome(p), others);
    });
  }
}

// By a building's owner every map tells friends from foes.
TEST_F(PartingTest, TheLeadersBuildingsRemainHisAllies) {
  services.With(kUser, [](Player& p) {
    MakeVeteran(p);
    Alliance& ours = OwnAlliance(p);
    PB::Proto::UnionChangeLeaderReq handOver;
    handOver.set_id(4);  // one of his alliance
    Perform<PB::Proto::UnionChangeLeaderResp>(p, handOver);
    Leave(p);
    ASSERT_FALSE(BuildingsOf(ours).empty());
    for (Thing* building : BuildingsOf(ours))
      EXPECT_EQ(Services::World(p).Describe(*building).owner().union_id(), ours.id);
  });
}

}  // namespace
}  // namespace KorvGame
