// What windows promise, against what the tables and the battle make of it.

#include "ServerTest.h"
#include "config/records/ItemRecords.pb.h"
#include "config/records/PurchaseRecords.pb.h"
#include "config/records/SoldierRecords.pb.h"
#include "services/Battle.h"
#include "util/Parse.h"

namespace KorvGame {
namespace {

using namespace PB::Table;
using namespace Services;

class PromisesTest : public ServerTest {};

TEST_F(PromisesTest, WhoHasThePowerThatIsNeededWinsTheHunt) {
  // For each pack the recommended power is spent on one arm alone, at the level of the pack's
  // first stack, and each of the four arms has to win.
  for (auto& pack : Services::Table<MonsterData>().monsterpb()) {
    Party wild;
    for (auto& stack : pack.troops()) wild.troops[stack.soldierid()] = stack.count();
    const int level = SoldierRow(pack.troops(0).soldierid()).lv();
    for (int arm = 1; arm <= 4; ++arm) {
      // Arm 2 at level 5 gives 2020005.
      const int soldier = 2000000 + 10000 * arm + level;
      // Cut down to whole soldiers, so the army is at most as strong as the window recommends.
      const int count = int(pack.recommendpower() / SoldierRow(soldier).fight());
      EXPECT_TRUE(Fight({{{.owner = 1, .troops = {{soldier, count}}}}, {}}, {{wild}, {}}).hasAttackerWon)
          << pack.id() << " against " << count << " of " << soldier;
    }
  }
}

TEST_F(PromisesTest, APackHoldsWhatItClaims) {
  std::map<int, double> prices{{kGold, 1}};
  // The first offer for an item sets its price, since try_emplace keeps what is there. An offer of
  // 10 pieces for 50 gold makes 5 a piece.
  for (auto& offer : Services::Table<ShopData>().shoppb())
    if (offer.needitem().itemid() == kGold)
      prices.try_emplace(offer.propid().itemid(), double(offer.needitem().count()) / offer.propid().count());
  std::map<std::string, int> gold;
  for (auto& row : Services::Table<RechargeGoldData>().pbs()) gold[row.rechargedollar()] = row.giftreward().count();
  const auto worthOf = [&](auto& pack, const std::string& price) {
    double held = 0;
    // An item without a price in gold is entered as 0 and adds nothing to the worth.
    for (auto& item : pack.giftreward().items()) held += prices[item.itemid()] * item.count();
    // Worth is a multiple of the gold that the same money buys; at throws if no recharge has this
    // price.
    const double worth = held / gold.at(price);
    // The last character of the bonus is cut off before parsing. A worth of 2.5 needs a bonus
    // between 249 and 251.
    EXPECT_NEAR(Parse<int>(pack.bonus().substr(0, pack.bonus().size() - 1)).value_or(0), 100 * worth, 1) << pack.id();
    return worth;
  };
  for (auto& pack : Services::Table<FirstRechargeData>().firstrechargepb()) worthOf(pack, pack.price());
  // worthOf checks the bonus here too. At a current price of 5 and a worth of 3 the original price
  // must be 15, give or take 1.
  for (auto& pack : Services::Table<SuperGiftData>().pbs())
    EXPECT_NEAR(Parse<float>(pack.originalprice()).value_or(0),
                Parse<float>(pack.currentprice()).value_or(0) * worthOf(pack, pack.currentprice()), 1)
        << pack.id();
}

}  // namespace
}  // namespace KorvGame
