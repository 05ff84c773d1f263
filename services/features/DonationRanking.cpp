// Which members have donated most to their alliance's research: today, this week, and ever.

#include "config/AttrID.h"
#include "protocol/UnionEconomy.pb.h"
#include "services/Alliance.h"
#include "services/Lord.h"
#include "services/Residents.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;

// Kept with the alliance, not with the player. Points of somebody who has left stay here, but the
// ranking goes through present members and passes over them.
struct Donations {
  std::map<int, std::map<int, int>> points;  // by member and day
};

// Whole days since 1970, in UTC if Now() counts Unix seconds.
int Today(Player& p) {
  return p.Now() / 86400;
}

int FirstDayOf(UnionDonateRankType period, int today) {
  constexpr int kFirstMonday = 4;  // of the days since 1970
  switch (period) {
    case UnionDonateRankType::Daily:
      return today;
    case UnionDonateRankType::Weekly:
      // Goes back to Monday: on day 20000, (20000 - 4) % 7 is 4, so the week began on day 19996.
      // On a Monday the remainder is 0.
      return today - (today - kFirstMonday) % 7;
    default:
      return 0;
  }
}

const Feature donationRanking([] {
  OnDonation([](Player& p, int points) { OwnAlliance(p).Of<Donations>().points[p.id][Today(p)] += points; });

  OnVeteran([](Player& p) {
    Alliance& alliance = OwnAlliance(p);
    // Today, yesterday and a month ago, so that the periods can show different sums. Member 3 gets
    // 10 + 111 % 50 = 21 for today.
    for (auto& [id, member] : alliance.members)
      for (int daysAgo : {0, 1, 30})
        alliance.Of<Donations>().points[id][Today(p) - daysAgo] = 10 + (id * 37 + daysAgo) % 50;
  });

  On([](Player& p, const UnionDonateRankReq& ask, UnionDonateRankResp& answer) {
    Alliance& alliance = OwnAlliance(p);
    const int since = FirstDayOf(UnionDonateRankType(ask.type()), Today(p));
    for (Player* member : alliance.Players()) {
      int sum = 0;
      for (auto [day, points] : alliance.Of<Donations>().points[member->id])
        if (day >= since) sum += points;
      // Members who gave nothing in the period get no row.
      if (!sum) continue;
      auto& row = *answer.add_items();
      row.set_player_name(member->name);
      row.set_icon_id(member->icon);
      row.set_score(sum);
      row.set_normal_grade(alliance.GradeOf(member->id));
      row.set_power(Attribute(*member, AttrID::Power));
      row.set_user_id(member->id);
    }
  });
});

}  // namespace
}  // namespace KorvGame::Services
