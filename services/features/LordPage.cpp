// A lord's level and stamina, his page as he and others see it, his name and his portrait.

#include <algorithm>

#include "config/AttrID.h"
#include "config/records/LordRecords.pb.h"
#include "config/records/PlayerRecords.pb.h"
#include "config/records/SoldierRecords.pb.h"
#include "config/records/WorldRecords.pb.h"
#include "protocol/Lord.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr int kLordNameItem = 1103050, kPortraitItem = 1103051;
constexpr int kLordNameTaken = 111;
// That is 12 points an hour.
constexpr int kSecondsPerStamina = 300;
constexpr int kSecretiveResident = 2;  // who lets nobody see what he wears

// Null beyond the last row, which is how the callers notice the highest level.
const HeroExpPB* LordLevel(int level) {
  return FindRow(Table<HeroExpData>().heroexppb(), level);
}

// Level and max_exp change together here, since GainLordExp measures against max_exp. A level
// without a row keeps the old limit.
void SetLordLevel(Player& p, int level) {
  auto& lord = p.Of<ShortPlayer>();
  lord.set_level(level);
  if (const auto* row = LordLevel(level)) lord.set_max_exp(row->exp());
}

// Leaving a level brings its reward, whose first pair is talent points (features/Talent.cpp).
void GainLordExp(Player& p, int64_t gained) {
  // What is left over carries on into the next level: with a limit of 100, having 80 and gaining
  // 70 leaves 50 at the next level, and the loop then tests that against the new limit.
  auto& lord = p.Of<ShortPlayer>();
  int64_t exp = lord.exp() + gained;
  for (; LordLevel(lord.level()) && LordLevel(lord.level() + 1) && exp >= lord.max_exp();
       SetLordLevel(p, lord.level() + 1)) {
    exp -= lord.max_exp();
    // Read before the loop's step raises the level, so it is the reward of the level being left.
    const auto& reward = LordLevel(lord.level())->reward();
    for (int i = 1; i < reward.kv_size(); ++i) p.Give(reward.kv(i).key(), reward.kv(i).value());
  }
  // Only at the highest level can more than the limit remain; the surplus is dropped there.
  lord.set_exp(int(std::min<int64_t>(exp, lord.max_exp())));
  TellLord(p);
  // The new level's row may add other attributes, so these are compared again.
  TellAttributes(p);
}

// The experience that it brings. Deeds of which only the number is told bring none.
int64_t LordExpOf(Deed deed, int64_t count, int what) {
  // The meaning of "what" depends on the deed, so it is looked up only in the table that fits;
  // otherwise a building's id could match a monster's.
  const auto* building = deed == Deed::Built ? FindRow(Table<BuildLvData>().buildlvpb(), what) : nullptr;
  const auto* monster = deed == Deed::Hunted ? FindRow(Table<MonsterData>().monsterpb(), what) : nullptr;
  const auto* soldier = deed == Deed::Killed ? FindRow(Table<SoldierData>().soldierpb(), what) : nullptr;
  // A building row of level 7 brings 14.
  if (building) return 2 * building->lv();
  if (monster) return monster->enargy() * RowOf(Table<WorldData>().worldpb(), what).lv();
  // Rounded down: 25 soldiers of level 3 bring 7, three of them none.
  if (soldier) return count * soldier->lv() / 10;
  return deed == Deed::Researched && what ? 50 : 0;
}

// Set while a timer is pending, so that a player has no more than one at a time.
struct Resting {
  bool isOn = false;
};
void RegainStamina(Player& p) {
  const auto isTired = [](Player& p) { return p.Count(kStamina) < Attribute(p, "StrengthRestoreLimit"); };
  // The flag is raised only for a tired player, because the exchange isn't reached otherwise. If
  // it was up already, the pending timer goes on alone.
  if (!isTired(p) || std::exchange(p.Of<Resting>().isOn, true)) return;
  p.After(kSecondsPerStamina, [isTired](Player& p) {
    // Lowered before Give: the OnItem handler below calls RegainStamina for stamina changes, and
    // with the flag still up the next point would never be scheduled.
    p.Of<Resting>().isOn = false;
    // Asked again, since stamina or its limit may have changed during the wait.
    if (isTired(p)) p.Give(kStamina, 1);
  });
}

template <class Page>
void FillLordPage(Player& lord, Page& page) {
  // Taken once, as BitOf runs its listeners on each call.
  const BitPlayer bit = BitOf(lord);
  page.set_id(lord.id);
  page.set_lv(lord.Of<ShortPlayer>().level());
  page.set_name(lord.name);
  page.set_castle_lv(lord.Of<City>().Level(BuildType::Castle));
  page.set_icon_id(lord.icon);
  page.set_power(Attribute(lord, AttrID::Power));
  page.set_union_id(bit.union_id());
  page.set_union_name(bit.ushort_name());
  page.set_kill_score(Whole(Total(lord, Deed::Killed)));
}

const Feature lordPage([] {
  OnNewPlayer([](Player& p) { SetLordLevel(p, 1); }, Turn::First);
  // A castle of level 10 makes a lord of level 15. Experience already gathered stays as it is.
  OnGrown([](Player& p) { SetLordLevel(p, p.Of<City>().Level(BuildType::Castle) + 5); }, Turn::First);

  OnAttributes([](Player& p, Attributes& sum) {
    if (const auto* row = LordLevel(p.Of<ShortPlayer>().level())) Add(sum, row->addattribute());
  });

  OnItem([](Player& p, int item, int64_t change) {
    if (item == kStamina) RegainStamina(p);
    // Lord experience arrives as an item and is turned into progress at once. It is taken first,
    // so that a handler call for the taking finds a count of zero and stops.
    if (const int64_t exp = item == kLordExp ? p.Count(item) : 0; exp > 0) {
      p.Take(item, exp);
      GainLordExp(p, exp);
    }
  });

  OnDeed([](Player& p, Deed deed, int64_t count, int what) {
    // Gaining pushes messages to the client, so it waits until the answer to the current request
    // is out. Deeds worth nothing schedule nothing.
    if (const int64_t exp = LordExpOf(deed, count, what)) p.AfterAnswer([exp](Player& p) { GainLordExp(p, exp); });
  });

  On([](Player& p, const HeroInfoReq& ask, HeroInfoResp& answer) {
    Require(ask.id() == p.id);
    FillLordPage(p, answer);
    answer.set_exp(p.Of<ShortPlayer>().exp());
    answer.set_max_exp(p.Of<ShortPlayer>().max_exp());
  });

  On([](Player& p, const OtherHeroInfoReq& ask, OtherHeroInfoResp& answer) {
    // An id of zero means that the lord is sought by name.
    Player* lord = ask.id() ? p.realm.Find(ask.id()) : p.realm.Find(ask.name());
    Require(lord, kGone);
    FillLordPage(*lord, answer);
    answer.set_show_equips(lord->id != kSecretiveResident);
    // Without the first test, two lords without an alliance would count as allies, both having 0.
    answer.set_is_ally(answer.union_id() && answer.union_id() == BitOf(p).union_id());
    OnLordPage.Tell(*lord, answer);
  });

  On([](Player& p, const HeroRecordReq& ask, HeroRecordResp& answer) {
    Player& lord = p.realm.Get(ask.id());
    const Battles& battles = lord.Of<Battles>();
    const auto total = [&](Deed deed) { return Whole(Total(lord, deed)); };
    const int defences = battles.defencesWon + battles.defencesLost;
    answer.set_id(lord.id);
    answer.set_win_times(battles.attacksWon + battles.defencesWon);
    answer.set_lose_times(battles.attacksLost + battles.defencesLost);
    answer.set_atk_win_times(battles.attacksWon);
    answer.set_atk_lose_times(battles.attacksLost);
    answer.set_def_win_times(battles.defencesWon);
    // In ten-thousandths: three of four defences won give 7500. Without any defence it is 0
    // instead of a division by zero.
    answer.set_def_win_rate(defences ? int(10000LL * battles.defencesWon / defences) : 0);
    answer.set_recon_times(total(Deed::Scouted));
    answer.set_kill_num(total(Deed::Killed));
    answer.set_dead_num(battles.dead);
    answer.set_heal_num(total(Deed::Healed));
  });

  On([](Player& p, const ChangeNameReq& ask, ChangeNameResp& answer) {
    Require(IsName(ask.new_name()));
    Require(!p.realm.Find(ask.new_name()), kLordNameTaken);
    // Paid only after both checks, so a refused name costs nothing.
    TakeOrBuy(p, kLordNameItem);
    answer.set_new_name(p.name = ask.new_name());
    OnLooksChanged.Tell(p);
  });

  On([](Player& p, const ChangeIconReq& ask, ChangeIconResp& answer) {
    RowOf(Table<PlayerImageData>().playerimagepb(), ask.new_icon_id());
    // Choosing the present portrait is turned down before it is paid for.
    Require(ask.new_icon_id() != p.icon, kNoChange);
    TakeOrBuy(p, kPortraitItem);
    answer.set_new_icon_id(p.icon = ask.new_icon_id());
    OnLooksChanged.Tell(p);
  });
});

}  // namespace

// True while the table has a row for the next level.
bool CanLordLearn(Player& p) {
  return LordLevel(p.Of<ShortPlayer>().level() + 1);
}

bool IsName(const std::string& name) {
  // Counts characters, not bytes: in UTF-8 the continuation bytes start with the bits 10 and are
  // skipped, so "Zoë1" has five bytes but four letters.
  const auto letters = std::ranges::count_if(name, [](unsigned char byte) { return (byte & 0xc0) != 0x80; });
  // Any byte of a multi-byte character passes, while ASCII is limited to letters, digits and the
  // underscore, so spaces and punctuation are refused.
  return letters >= 3 && letters <= Number("name_len") && std::ranges::all_of(name, [](unsigned char byte) {
           return byte >= 0x80 || std::isalnum(byte) || byte == '_';
         });
}

}  // namespace KorvGame::Services
