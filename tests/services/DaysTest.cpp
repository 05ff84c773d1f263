// Two days of a kingdom, minute by minute: nothing dies out or comes from nowhere, and nobody is alone.

#include "ServerTest.h"
#include "protocol/Market.pb.h"
#include "protocol/Session.pb.h"
#include "protocol/UnionEconomy.pb.h"
#include "services/Kingdom.h"
#include "services/Lord.h"
#include "services/March.h"
#include "services/Residents.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using namespace Services;

// What somebody has, wherever it is.
struct Estate {
  // Counts by value, so a later Estate can be held against an earlier one. The four goods go into
  // one sum, which lets one turn into another; soldiers and wounded start at 0 and grow stack by
  // stack, every state but HOSPITAL counting as sound.
  explicit Estate(Player& p)
      : stores(double(p.Count(kFood) + p.Count(kWood) + p.Count(kIron) + p.Count(kSilver))),
        workers(int(p.Count(kIdleWorkers) + p.Count(kBusyWorkers))),
        defences(p.Of<Battles>().defencesWon + p.Of<Battles>().defencesLost) {
    for (const SoldierInfo& stack : p.Of<City>().soldiers)
      (stack.soldier_state() == SoldierInfo::HOSPITAL ? wounded : soldiers) += stack.num();
  }
  double stores;
  int workers, defences, soldiers = 0, wounded = 0;
};

class DaysTest : public ServerTest {
 protected:
  void ForAll(const std::function<void(Player&)>& look) {
    services.With(kUser, [&](Player& p) {
      for (Player* other : p.realm.Everybody()) look(*other);
    });
  }
  // Helps everybody who asks, and says how often that was.
  int Help() {
    // Heard gives a copy, so the Ask in the loop, which forgets earlier pushes, doesn't cut the
    // list short. His own calls for help are passed over, and a refused help isn't counted.
    int helps = 0;
    for (auto& push : Heard<UpdateMemberHelpPush>()) {
      HelpMemberReq help;
      help.set_user_id(push.member_help_lst(0).user_id());
      help.set_build_id(push.member_help_lst(0).build_id());
      if (help.user_id() == kUser) continue;
      Ask<HelpMemberResp>(help);
      helps += !error;
    }
    return helps;
  }
  // The first hour has no wish of this test to cancel, so the answer to the cancelling isn't
  // checked; the new wish has to succeed.
  void WishAnew() {
    Ask<CancelAidResourceResp>(CancelAidResourceReq());
    PublishAidResourceReq wish;
    wish.set_item_id(kFood);
    wish.set_item_num(100'000);
    wish.set_reason(0);
    Ask<PublishAidResourceResp>(wish);
    EXPECT_EQ(error, 0);
  }
};

TEST_F(DaysTest, EverybodyStaysAsStrongAsHeWas) {
  constexpr int kChoreOfTheDay = 10;
  services.faults.residents = 1;
  // With stores what the lambda returns, so it can't be void; hence the comma and the 0.
  With([](Player& p) { return MakeVeteran(p), 0; });
  Ask<EnterGameServerResp>(EnterGameServerReq());
  BareClient loner(services, kUser + 1);  // he has no alliance
  loner.Ask<EnterGameServerResp>(EnterGameServerReq());
  std::map<int, Estate> before;
  // Later looks use before.at, which throws for anybody who isn't in this first snapshot.
  ForAll([&](Player& p) { before.emplace(p.id, p); });

  for (int day = 1; day <= 2; ++day) {
    int helps = 0;
    std::set<MarchActionType> marches;
    for (int minute = 0; minute < 24 * 60; ++minute) {
      Pass(60);
      // Has to follow Pass directly: the requests in WishAnew would wipe out the pushes of this
      // minute.
      helps += Help();
      if (minute % 60 == 0) WishAnew(), loner.Forget(), loner.Read();
      if (minute % 5 == 0)
        ForAll([&](Player& p) {
          // A look every five minutes can miss a short march, so the kinds are gathered over the
          // whole day.
          for (const March* march : MarchesOf(p)) marches.insert(march->action);
        });
    }
    EXPECT_GE(helps, kChoreOfTheDay);
    for (auto joint :
         {MarchActionType::BeginGroupMonster, MarchActionType::LaunchRallyAttack, MarchActionType::Reinforce})
      EXPECT_TRUE(marches.contains(joint)) << int(joint);
    ForAll([&](Player& p) {
      SCOPED_TRACE(p.name + " on day " + std::to_string(day));
      const Estate now(p), &then = before.at(p.id);
      // Both days are measured against the same start, so a slow loss can't hide in a daily
      // allowance. Soldiers may become wounded but not more in all; of 100 a resident keeps at
      // least 33, the others all 100.
      EXPECT_LE(now.soldiers + now.wounded, then.soldiers + then.wounded);
      EXPECT_GE(now.soldiers, p.isResident ? then.soldiers / 3 : then.soldiers);
      EXPECT_NEAR(now.stores, then.stores, then.stores / 10);
      EXPECT_EQ(now.workers, then.workers);
      if (!p.isResident) EXPECT_EQ(now.defences, 0);
    });
  }
  UnionTechLevelInfoResp research;
  services.With(3,
                [&](Player& leader) { research = Perform<UnionTechLevelInfoResp>(leader, UnionTechLevelInfoReq()); });
  EXPECT_TRUE(std::ranges::any_of(research.infos(), &UnionTechInfo::cur_level)) << "paid for, and never begun";
}

TEST_F(DaysTest, WhoAttacksAllDayIsPaidBackAFewTimes) {
  services.faults.residents = 1;
  With([](Player& p) { return MakeVeteran(p), 0; });
  Ask<EnterGameServerResp>(EnterGameServerReq());
  for (int minute = 0; minute < 24 * 60; ++minute) {
    Pass(60);
    // Leaves 72 chances a day, and one is used only when no march of his is out.
    if (minute % 20) continue;
    services.With(kUser, [](Player& p) {
      const int castle = Services::World(p).CastleOf(Resident(p.realm, 8)).id;
      if (MarchesOf(p).empty())
        Start(p, {.action = MarchActionType::Attack, .target = castle, .troops = SomeTroopsOf(p, 200)});
    });
  }
  // Every battle at his own castle counts, won or lost.
  const int raids = With([](Player& p) { return Estate(p).defences; });
  EXPECT_GE(raids, 3);
  EXPECT_LE(raids, 12);
}

}  // namespace
}  // namespace KorvGame
