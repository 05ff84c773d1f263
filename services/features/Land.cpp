// Land outside the walls, cleared group by group.

#include "protocol/City.pb.h"
#include "services/City.h"
#include "services/Rules.h"
#include "services/Task.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

// Opens one group of land for a request, running both Requires before any price is taken and
// recording the group only after payment.
static const Feature land([] {
  On([](Player& p, const OpenPosGroupReq& ask, OpenPosGroupResp& answer) {
    auto& city = p.Of<City>();
    const auto& groups = Table<BuildPositionGroupData>().buildpositiongrouppb();
    const BuildPositionGroupPB& group = RowOf(groups, ask.group_id());
    Require(!city.land.contains(group.id()));
    Require(city.Level(BuildType::Castle) >= group.openlv(), kCastleTooSmall);
    if (group.areaid() == 0) {
      Pay(p, group.openneed());
    } else {  // the more of such land he has, the more it costs
      const auto before = std::ranges::count_if(city.land, [&](int id) { return RowOf(groups, id).areaid() != 0; });
      // Land already held outside area 0 picks the price, and the last price serves from then on:
      // with three prices, holding 0, 1, 2 or 5 such groups gives index 0, 1, 2 or 2.
      const ItemField& price = group.openneed(std::min(int(before), group.openneed_size() - 1));
      p.Take(price.itemid(), price.count());
    }
    city.land.insert(group.id());
    answer.set_new_group_id(group.id());
    p.After(0, TellTask);
  });
});

}  // namespace KorvGame::Services
