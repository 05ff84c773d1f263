// What every feature of the local server counts on.

#include "ServerTest.h"
#include "config/records/ItemRecords.pb.h"
#include "protocol/Bag.pb.h"

namespace KorvGame {
namespace {

using Services::Player;

class ServerGroundTest : public ServerTest {};

TEST_F(ServerGroundTest, ARefusedRequestLeavesTheBagAsItWas) {
  // The lambda's return type is a plain value, so each call copies the bag and later changes don't
  // reach the copy.
  const auto bag = [this] { return With([](Player& p) { return p.Items(); }); };
  const auto before = bag();

  // Both take what he has before they meet what he lacks.
  PB::Proto::UseItemofTreasureGetItemsReq open;
  for (auto [item, count] : {std::pair(1101101, 1), {1101102, 99}})
    Services::AddTo(open.mutable_iteminfo(), item, count);
  Ask<PB::Proto::UseItemofTreasureGetItemsResp>(open);
  EXPECT_EQ(error, Services::kNotEnoughItems);
  // A push here would show the client a loss that the refusal has undone.
  EXPECT_THAT(Heard<PB::Proto::UpdateItemPush>(), testing::IsEmpty());
  EXPECT_EQ(bag(), before);

  const auto& rows = Services::Table<PB::Table::ItemData>().itempb();
  // Takes the first item that is made of others from the table, so the test depends on no
  // particular id; a thousand of it is more than he can pay for.
  const auto whole = std::ranges::find_if(rows, [](auto& row) { return row.comneed().items_size() > 0; });
  ASSERT_NE(whole, rows.end());
  PB::Proto::ComposeItemReq compose;
  compose.mutable_iteminfo()->set_item_id(whole->id());
  compose.mutable_iteminfo()->set_count(1000);
  Ask<PB::Proto::ComposeItemResp>(compose);
  EXPECT_EQ(error, Services::kNotEnoughItems);
  EXPECT_EQ(bag(), before);
}

TEST_F(ServerGroundTest, PlayersOfOneServerFindEachOtherAndTwoServersShareNothing) {
  struct Board {
    int notes = 0;
  };
  services.With(kUser + 1, [](Player& p) {
    p.name = "Quillon";
    p.Give(Services::kGold, 7);
    ++p.Shared<Board>().notes;
  });
  services.With(kUser, [](Player& p) {
    // The name is found without regard to case, and it leads to the same object as the id.
    const Player* found = p.realm.Find("quillon");
    ASSERT_TRUE(found);
    EXPECT_EQ(found, p.realm.Find(kUser + 1));
    EXPECT_EQ(p.Shared<Board>().notes, 1);
    // With makes a player when asked for a new id, but Find must not: the count is the same after
    // a search in vain.
    const size_t lords = p.realm.Everybody().size();
    EXPECT_FALSE(p.realm.Find(kUser + 2));
    EXPECT_EQ(p.realm.Everybody().size(), lords) << "looking makes nobody";
  });

  Services::LocalServices other{{.gameClock = true}};
  int64_t gold = 0;
  other.With(kUser + 1, [&](Player& p) {
    EXPECT_FALSE(p.realm.Find("Quillon"));
    EXPECT_EQ(p.Shared<Board>().notes, 0);
    gold = p.Count(Services::kGold);
  });
  // A newcomer on the second server has as much gold as the untouched player on the first, so the
  // 7 given there didn't cross over.
  EXPECT_EQ(gold, Count(Services::kGold));
}

}  // namespace
}  // namespace KorvGame
