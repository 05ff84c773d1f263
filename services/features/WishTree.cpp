// Wishes for resources: first the day's free ones, then those from wish stones, then for more and more gold.

#include "config/records/ActivityRecords.pb.h"
#include "protocol/WishTree.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Turns wishes into resources, by the tables for the tree's level and for the kind wished for. A
// wish checks the castle, then the day's limit, then lets PayForWish choose how it is paid, and
// only after that works out and gives the amount. The Wishes record holds the counts, and they set
// both the price and the size of the next wish. Using wish stones only adds wishes to that record;
// they are spent later.
constexpr int kWishStone = 1101109, kNoTree = 3373;

struct Wishes {
  int fromStones = 0;  // these outlast the day
  int made = 0, freeMade = 0;
  // By kind: madeByKind counts all wishes and raises the yield, paidByKind only those for gold and
  // raises the price.
  std::map<int, int> madeByKind, paidByKind;
};

// None without a tree, or while it is still being planted.
const WishTreePB* FindTree(Player& p) {
  const auto& levels = Table<WishTreeData>().wishtreepb();
  const auto row = std::ranges::find(levels, p.Of<City>().Level(BuildType::WishingTree), &WishTreePB::lv);
  return row == levels.end() ? nullptr : &*row;
}

const WishTreePB& TreeOf(Player& p) {
  Require(FindTree(p), kNoTree);
  return *FindTree(p);
}

int FreeLeft(Player& p) {
  // Never below 0, even if the table allows fewer free wishes than were made.
  return std::max(0, TreeOf(p).freetimes() - p.Of<Wishes>().freeMade);
}

void SayWhatIsLeft(Player& p, auto& answer) {
  answer.set_remain_total_num(TreeOf(p).totaltimes() - p.Of<Wishes>().made);
  answer.set_remain_free_num(FreeLeft(p));
  answer.set_remain_prop_num(p.Of<Wishes>().fromStones);
}

void SayCounts(Player& p, int kind, WishTreeItemInfo* paid, WishTreeItemInfo* made) {
  paid->set_item_id(kind), paid->set_num(p.Of<Wishes>().paidByKind[kind]);
  made->set_item_id(kind), made->set_num(p.Of<Wishes>().madeByKind[kind]);
}

void PayForWish(Player& p, int kind) {
  auto& wishes = p.Of<Wishes>();
  if (FreeLeft(p) > 0) {
    ++wishes.freeMade;
  } else if (wishes.fromStones > 0) {
    --wishes.fromStones;
  } else {
    // The price rises with each wish for gold of the same kind: at 10 gold a step it is 10, 20,
    // 30. Free wishes and those from stones don't raise it.
    p.Take(kGold, int64_t(TreeOf(p).incrementgold()) * (wishes.paidByKind[kind] + 1));
    ++wishes.paidByKind[kind];
  }
}

const Feature wishTree([] {
  // The new record is built from the old one before it replaces it, so the wishes from stones
  // carry over and all else returns to 0.
  OnNewDay([](Player& p) { p.Of<Wishes>() = {.fromStones = p.Of<Wishes>().fromStones}; });

  // Every city asks, with a tree or without.
  On([](Player& p, const WishTreeFreeNumReq&, WishTreeFreeNumResp& answer) {
    // The tree is looked for first because FreeLeft refuses a player without one.
    answer.set_free_num(FindTree(p) ? FreeLeft(p) + p.Of<Wishes>().fromStones : 0);
  });

  On([](Player& p, const WishTreeListReq&, WishTreeListResp& answer) {
    SayWhatIsLeft(p, answer);
    for (auto& kind : Table<WishTreeTypeData>().wishtreetypepb())
      SayCounts(p, kind.id(), answer.add_usegoldinfo(), answer.add_itemclickinfo());
  });

  On([](Player& p, const UseWishTreeItemReq& ask, UseWishTreeItemResp& answer) {
    const auto& kind = RowOf(Table<WishTreeTypeData>().wishtreetypepb(), ask.item_id());
    const WishTreePB& tree = TreeOf(p);
    auto& wishes = p.Of<Wishes>();
    Require(p.Of<City>().Level(BuildType::Castle) >= Entries(kind.startcondition()).at(0).at(1), kCastleTooSmall);
    // However a wish is paid for, it counts towards this limit, and it is refused before anything
    // is spent.
    Require(wishes.made < tree.totaltimes(), kGone);
    PayForWish(p, kind.id());
    // Kinds are numbered from 1 and their entries from 0. An entry holds the item and the amount
    // of the day's first wish.
    const auto first = Entries(tree.resstart()).at(kind.id() - 1);
    // The count is read before it rises, so the first wish gets the plain amount: with 1000 and an
    // increase of 200, the yields are 1000, 1200, 1400.
    const int amount =
        first.at(1) + wishes.madeByKind[kind.id()]++ * Entries(tree.resincrease()).at(kind.id() - 1).at(0);
    ++wishes.made;
    p.Give(first[0], amount);
    Did(p, Deed::Wished, 1, first[0]);
    answer.mutable_item_reward()->set_item_id(first[0]);
    answer.mutable_item_reward()->set_count(amount);
    SayWhatIsLeft(p, answer);
    SayCounts(p, kind.id(), answer.mutable_usegoldinfo(), answer.mutable_itemclickinfo());
  });

  On([](Player& p, const UseWishTreePropReq& ask, UseWishTreePropResp& answer) {
    Require(FindTree(p), kNoTree);
    // A count of zero or less would otherwise take no stones, or lower the wishes he has.
    Require(ask.item_id() == kWishStone && ask.count() > 0);
    p.Take(kWishStone, ask.count());
    p.Of<Wishes>().fromStones += ask.count();
    answer.set_count(ask.count());
  });
});

}  // namespace
}  // namespace KorvGame::Services
