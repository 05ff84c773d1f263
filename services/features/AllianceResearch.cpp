// What an alliance earns and spends: donations to its research, and its shop.

#include "config/records/AllianceRecords.pb.h"
#include "protocol/UnionEconomy.pb.h"
#include "services/Alliance.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Work.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// ---- research ----

struct AllianceResearch {
  // Experience counts towards the next level alone: it never exceeds what that level needs and
  // starts again from 0 when the level is gained.
  struct Tech {
    int level = 0, exp = 0;
  };
  std::map<int, Tech> techs;
  // Both hold a technology's id, with 0 for none. While upgrading is set, no second research can
  // start.
  int recommended = 0, upgrading = 0;
  Progress upgrade;
};

// Every donation moves the end on. Once that is too far away, he has to wait for it.
struct DonationPause {
  // Begin and end are points in time, not lengths. The flag is decided at the moment of a donation
  // and not reckoned again as time passes, so a binding pause holds until its very end.
  int begin = 0, end = 0;
  bool isBinding = false;
};

const auto& AllianceTechs() {
  return Table<UnionTechTypeData>().uniontechtypepb();
}

// The key joins both numbers: level 2 of technology 21 is row 2102. Null means there is no such
// level, which callers read as the end of the ladder.
const UnionTechLevelPB* AllianceTechLevel(int tech, int level) {
  return FindRow(Table<UnionTechLevelData>().uniontechlevelpb(), 100 * tech + level);
}

// Looking up a technology nobody has donated to yet adds it to the map at level 0, so its next
// step is level 1.
const UnionTechLevelPB* NextStepOf(Alliance& alliance, int tech) {
  return AllianceTechLevel(tech, alliance.Of<AllianceResearch>().techs[tech].level + 1);
}

// The order is a contract: the place in this array is both the arr_index sent to the client and
// the donate_index that Donate reads. The pointers lead into the row itself and own nothing.
std::array<const DonateField*, 3> OffersOf(const UnionTechLevelPB& step) {
  return {&step.donate1(), &step.donate2(), &step.donate3()};
}

// The order of the checks decides the answer. Full level comes first because the last line needs a
// next step; a running upgrade comes before the experience check, since its bar is still full and
// would otherwise read as ready to upgrade.
UnionTechState StateOfTech(Alliance& alliance, int id) {
  auto& research = alliance.Of<AllianceResearch>();
  Require(std::ranges::count(AllianceTechs(), id, &UnionTechTypePB::techid));
  const UnionTechLevelPB* next = NextStepOf(alliance, id);
  if (!next) return UnionTechState::FullLevel;
  if (research.upgrading == id) return UnionTechState::InUpgrade;
  // The table names children, not parents, so parents are found by searching every row for this
  // id. One parent still at level 0 keeps the technology closed; level 1 in each is enough.
  for (auto& parent : AllianceTechs())
    if (std::ranges::count(parent.childnode(), id) && !research.techs[parent.techid()].level)
      return UnionTechState::NotOpen;
  return research.techs[id].exp >= next->needexp() ? UnionTechState::ToUpgrade : UnionTechState::Normal;
}

UnionTechInfo InfoOfTech(Alliance& alliance, int id) {
  auto& research = alliance.Of<AllianceResearch>();
  const UnionTechState state = StateOfTech(alliance, id);
  UnionTechInfo info;
  info.set_tech_id(id);
  info.set_cur_level(research.techs[id].level);
  info.set_cur_exp(research.techs[id].exp);
  info.set_cur_state(int(state));
  if (state == UnionTechState::InUpgrade) *info.mutable_progress() = research.upgrade;
  // Offers go out only while donations are accepted. This state also guarantees that a next step
  // exists, so it can be dereferenced below without a check.
  if (state != UnionTechState::Normal) return info;
  for (const DonateField* row : OffersOf(*NextStepOf(alliance, id))) {
    auto& offer = *info.add_donates();
    offer.set_itemid(row->itemid());
    offer.set_count(row->count());
    offer.set_self_score(row->self_score());
    offer.set_union_score(row->unionexp());
    offer.set_arr_index(info.donates_size() - 1);
  }
  return info;
}

// The whole tree is sent, not just the technology that changed, because a first level can open its
// children too.
void TellResearch(Alliance& alliance) {
  UnionTechChangePush push;
  for (auto& tech : AllianceTechs()) *push.add_infos() = InfoOfTech(alliance, tech.techid());
  alliance.PushAll(push);
}

bool MayDonate(Player& p) {
  const auto& pause = p.Of<DonationPause>();
  return !pause.isBinding || p.IsDue(pause.end);
}

template <class Answer>
void AddPause(Player& p, Answer& answer) {
  answer.set_donate_begin_time(p.Of<DonationPause>().begin);
  answer.set_donate_end_time(p.Of<DonationPause>().end);
  answer.set_can_donate(MayDonate(p));
}

// Every check stands before Take, so a refused donation costs nothing. The state check must also
// precede NextStepOf, which is null at full level.
void Donate(Player& p, const UnionTechDonateReq& ask, UnionTechDonateResp& answer) {
  Alliance& alliance = OwnAlliance(p);
  const int id = ask.tech_id();
  Require(StateOfTech(alliance, id) == UnionTechState::Normal, kGone);
  Require(ask.donate_index() >= 0 && ask.donate_index() < 3);
  Require(MayDonate(p), kDonatedEnough);
  const UnionTechLevelPB& step = *NextStepOf(alliance, id);
  const DonateField& offer = *OffersOf(step)[ask.donate_index()];
  p.Take(offer.itemid(), offer.count());

  auto& pause = p.Of<DonationPause>();
  // A pause that has run out starts afresh from now, which also lifts the flag; one still running
  // is lengthened. With a singlecd of 600 and a maxcd of 1800, three donations at time 1000 move
  // the end to 1600, 2200 and 2800. The third leaves 1800 to wait, so it binds and the next must
  // wait until 2800.
  if (pause.end <= p.Now()) pause = {p.Now(), p.Now()};
  pause.end += step.singlecd();
  pause.isBinding = pause.end - p.Now() >= step.maxcd();

  auto& research = alliance.Of<AllianceResearch>();
  // Experience beyond the need is lost, though the donor and the alliance still get their full
  // points below.
  research.techs[id].exp = std::min(research.techs[id].exp + offer.techexp(), step.needexp());
  alliance.members.at(p.id).score += offer.self_score();
  alliance.score += offer.unionexp();
  AddExp(alliance, offer.unionexp());
  // The others are told only when this donation filled the bar. Until then the donor alone sees
  // the new experience, in his answer.
  if (StateOfTech(alliance, id) != UnionTechState::Normal) TellResearch(alliance);
  OnDonation.Tell(p, offer.self_score());
  Did(p, Deed::Donated, 1, id);

  answer.set_tech_id(id);
  *answer.mutable_info() = InfoOfTech(alliance, id);
  answer.set_self_score(alliance.members.at(p.id).score);
  AddPause(p, answer);
}

// The running id is cleared before anything is sent, or the push would still show the technology
// as in upgrade. Members' attributes follow because the new level changes the bonus each of them
// draws.
void FinishAllianceUpgrade(Alliance& alliance) {
  auto& research = alliance.Of<AllianceResearch>();
  auto& tech = research.techs[std::exchange(research.upgrading, 0)];
  tech = {tech.level + 1, 0};
  TellResearch(alliance);
  for (Player* member : alliance.Players()) TellAttributes(*member);
}

void StartAllianceUpgrade(Player& p, const UnionTechLevelUpReq& ask, UnionTechLevelUpResp& answer) {
  Alliance& alliance = Permitted(p, Permission::ResearchUnionTechnology);
  auto& research = alliance.Of<AllianceResearch>();
  Require(StateOfTech(alliance, ask.tech_id()) == UnionTechState::ToUpgrade, kGone);
  Require(!research.upgrading, kOneResearchAtATime);
  research.upgrading = ask.tech_id();
  Begin(&research.upgrade, p.Now(), NextStepOf(alliance, ask.tech_id())->needtime());
  // The timer keeps the alliance's id rather than a reference, and looks it up again at the end:
  // if it can't be found by then, nothing happens.
  p.After(research.upgrade.total_time(), [id = alliance.id](Player& p) {
    if (Alliance* alliance = FindAlliance(p.realm, id)) FinishAllianceUpgrade(*alliance);
  });
  TellResearch(alliance);
  answer.set_tech_id(ask.tech_id());
  *answer.mutable_info() = InfoOfTech(alliance, ask.tech_id());
}

// To what is recommended, else to the first that is open.
void DonateAsResident(Player& p) {
  Alliance* alliance = AllianceOf(p);
  if (!alliance || !MayDonate(p)) return;
  UnionTechDonateReq ask;
  ask.set_donate_index(0);
  // The loop doesn't stop at a match: the first open technology is taken, and only the recommended
  // one may replace it. With 11, 12 and 21 open and 12 recommended, it takes 11, then 12, and
  // passes over 21.
  for (auto& tech : AllianceTechs())
    if (StateOfTech(*alliance, tech.techid()) == UnionTechState::Normal &&
        (!ask.has_tech_id() || tech.techid() == alliance->Of<AllianceResearch>().recommended))
      ask.set_tech_id(tech.techid());
  if (!ask.has_tech_id()) return;
  const DonateField& offer = NextStepOf(*alliance, ask.tech_id())->donate1();
  // He is given the exact price first, because the request then runs as any player's would and
  // takes it from him.
  p.Give(offer.itemid(), offer.count());
  Perform<UnionTechDonateResp>(p, ask);
}

// The leader starts what is paid for.
void ResearchAsResident(Player& p) {
  Alliance* alliance = AllianceOf(p);
  if (!alliance || &alliance->Leader() != &p || alliance->Of<AllianceResearch>().upgrading) return;
  for (auto& tech : AllianceTechs()) {
    if (StateOfTech(*alliance, tech.techid()) != UnionTechState::ToUpgrade) continue;
    UnionTechLevelUpReq ask;
    ask.set_tech_id(tech.techid());
    Perform<UnionTechLevelUpResp>(p, ask);
    return;
  }
}

// The veteran finds one technology of each state but the running one.
void GrowAllianceResearch(Player& p) {
  auto& research = OwnAlliance(p).Of<AllianceResearch>();
  // Technology 21 gets exactly the experience its level 2 asks for, so its bar is full.
  research.techs = {{11, {10, 0}}, {12, {2, 120}}, {21, {1, AllianceTechLevel(21, 2)->needexp()}}};
  research.recommended = 12;
}

// ---- the shop ----

// A new alliance finds a little on its shelves.
struct AllianceStock {
  AllianceStock() {
    for (auto& row : Table<UnionShopData>().unionshoppb()) goods[row.itemid()] = 3;
  }
  std::map<int, int> goods;
};

// Takes what so many cost from a balance of points.
void SpendPoints(int& balance, const ItemsField& order, int (UnionShopPB::*price)() const) {
  // The price is passed as a member of the row, so one function serves both balances: a member's
  // own points and the alliance's. Requiring a positive count keeps a negative order from adding
  // points, and the 64-bit sum keeps a large one from wrapping round: 50000 points times 100000
  // pieces is 5 billion.
  const auto& rows = Table<UnionShopData>().unionshoppb();
  const auto row = std::ranges::find(rows, order.item_id(), &UnionShopPB::itemid);
  Require(row != rows.end() && order.count() > 0);
  const int64_t sum = int64_t(((*row).*price)()) * order.count();
  Require(sum <= balance, kTooFewPoints);
  balance -= int(sum);
}

// What is sold out is left out: to the client a count of 0 means no limit.
template <class Answer>
void ListStock(Player& p, Answer& answer) {
  Alliance& alliance = OwnAlliance(p);
  for (auto [item, count] : alliance.Of<AllianceStock>().goods)
    if (count) AddTo(answer.mutable_iteminfo(), item, count);
  answer.set_self_score(alliance.members.at(p.id).score);
  answer.set_union_score(alliance.score);
}

const Feature allianceResearch([] {
  OnVeteran(GrowAllianceResearch);
  OnResidentsTurn(DonateAsResident);
  OnResidentsTurn(ResearchAsResident);
  OnAttributes([](Player& p, Attributes& sum) {
    Alliance* alliance = AllianceOf(p);
    if (!alliance) return;
    AddAttributeList bonuses;
    // Only the row of the level reached counts; those of lower levels aren't added to it. A level
    // without a row gives nothing.
    for (auto& [id, tech] : alliance->Of<AllianceResearch>().techs)
      if (const auto* row = AllianceTechLevel(id, tech.level)) *bonuses.add_attributes() = row->attr();
    Add(sum, bonuses);
  });

  On(Donate);
  On(StartAllianceUpgrade);
  On([](Player& p, const UnionTechLevelInfoReq&, UnionTechLevelInfoResp& answer) {
    Alliance& alliance = OwnAlliance(p);
    for (auto& tech : AllianceTechs()) *answer.add_infos() = InfoOfTech(alliance, tech.techid());
    answer.set_self_score(alliance.members.at(p.id).score);
    answer.set_recommend_id(alliance.Of<AllianceResearch>().recommended);
    AddPause(p, answer);
  });
  On([](Player& p, const UnionTechRecommendReq& ask, UnionTechRecommendResp& answer) {
    int& recommended = Permitted(p, Permission::ResearchUnionTechnology).Of<AllianceResearch>().recommended;
    // Withdrawing works only on the technology now recommended. If 12 is recommended, withdrawing
    // 21 changes nothing, and the answer still says 12.
    if (ask.is_recommend() || recommended == ask.tech_id()) recommended = ask.is_recommend() ? ask.tech_id() : 0;
    answer.set_recommend_id(recommended);
  });
  On([](Player& p, const ClearDonateCdReq&, ClearDonateCdResp& answer) {
    const int left = std::max(p.Of<DonationPause>().end - p.Now(), 0);
    const int perGold = std::max(Number("clear_donate_cd_per_gold"), 1);
    // Rounded up, so any begun part costs a whole gold: 61 seconds at 60 per gold cost 2, and none
    // left cost 0. The lower bound of 1 above prevents a division by zero.
    p.Take(kGold, (left + perGold - 1) / perGold);
    p.Of<DonationPause>() = {};
    AddPause(p, answer);
  });

  On([](Player& p, const UnionShopItemListReq&, UnionShopItemListResp& answer) { ListStock(p, answer); });
  On([](Player& p, const SellOutReq& ask, SellOutResp& answer) {
    Alliance& alliance = OwnAlliance(p);
    const ItemsField& order = ask.iteminfo();
    auto& goods = alliance.Of<AllianceStock>().goods;
    // A count of zero or less gets past this line, but SpendPoints refuses it before the stock is
    // touched.
    Require(goods.contains(order.item_id()) && goods[order.item_id()] >= order.count(), kGone);
    SpendPoints(alliance.members.at(p.id).score, order, &UnionShopPB::contributionprice);
    goods[order.item_id()] -= order.count();
    p.Give(order.item_id(), order.count());
    ListStock(p, answer);
  });
  On([](Player& p, const BuyInReq& ask, BuyInResp& answer) {
    Alliance& alliance = Permitted(p, Permission::BuyUnionGoods);
    // This must come before the shelves are filled: it refuses items the shop doesn't list, which
    // would otherwise gain an entry in the stock.
    SpendPoints(alliance.score, ask.iteminfo(), &UnionShopPB::integralprice);
    alliance.Of<AllianceStock>().goods[ask.iteminfo().item_id()] += ask.iteminfo().count();
    Changed(alliance);
    answer.set_union_score(alliance.score);
  });
});

}  // namespace
}  // namespace KorvGame::Services
