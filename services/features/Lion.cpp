// Every lord's one lion. Whatever changes is pushed before the answer, which only makes the client redraw.

#include "services/Lion.h"

#include <cmath>

#include "config/records/CompanionRecords.pb.h"
#include "protocol/Lion.pb.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Keeps a player's lion: its level, character, skills and whether it is away. Experience enters
// through GainLionExp, which climbs by RaiseLion, which in turn hands out rewards and starts
// skills. The power isn't stored but summed from the tables by PowerOfLion, and it feeds the
// lord's attributes, so TellLion sends both. SendLion and LionHome set and clear the away flag,
// and between them CanLionMarch refuses a second march.
constexpr int kLionId = 1, kFreeLessons = 10;
constexpr int kLionNameItem = 1103045, kForgetAllItem = 1103046, kForgetOneItem = 1103047;

const LionTypePB& LionKind() {
  return RowOf(Table<LionTypeData>().pbs(), kLionId);
}

// A skill missing from skills is locked, so its mere presence means level 1 or more. A new lion
// reads its character from the table, which must be loaded by then.
struct Lion {
  std::string name = "Leo";
  int level = 1, exp = 0, character = LionKind().initcharacter();
  int freeTimes = kFreeLessons;
  bool isAway = false;
  std::map<int, int> skills;                  // the levels of those it has
  std::map<int, std::map<int, int>> paidFor;  // by skill: the points that a reset gives back
};

Lion& LionNamed(Player& p, int id) {
  Require(id == kLionId);
  return p.Of<Lion>();
}

const LionLvPB& LionLevel(int level) {
  return RowOf(Table<LionLvData>().pbs(), level);
}

const LionSkillLvPB& LionSkillLevel(int skill, int level) {
  // Row ids hold both numbers: skill 3 at level 12 is row 312. This keeps rows apart as long as
  // levels stay below 100.
  return RowOf(Table<LionSkillLvData>().pbs(), 100 * skill + level);
}

const LionCharacterLvPB& BandOf(const Lion& lion) {
  for (auto& band : Table<LionCharacterLvData>().pbs())
    if (band.type() == lion.character && band.minlv() <= lion.level && lion.level <= band.maxlv()) return band;
  // No band fits: the empty record stands in, and being static it can be returned by reference.
  return LionCharacterLvPB::default_instance();
}

int PowerOfLion(const Lion& lion) {
  // Level rows add up, whereas a skill counts only by the row of its present level: a lion at
  // level 3 with skill 3 at level 2 has its band, level rows 1 to 3 and skill row 302.
  int power = BandOf(lion).power().value();
  for (int level = 1; level <= lion.level; ++level)
    power += LionLevel(level).power().value();  // as its prompts promise
  for (auto [skill, level] : lion.skills) power += LionSkillLevel(skill, level).lionpower().value();
  return power;
}

void AddCharacter(Attributes& sum, const Lion& lion) {
  for (AddAttributeField bonus : RowOf(Table<LionCharacterData>().pbs(), lion.character).attribute().attributes()) {
    bonus.set_value(bonus.value() + BandOf(lion).extraadd());
    Add(sum, bonus);
  }
}

void AddLionSkills(Attributes& sum, const Lion& lion) {
  for (auto [skill, level] : lion.skills) Add(sum, LionSkillLevel(skill, level).addattribute());
}

void ListLionBonuses(google::protobuf::RepeatedPtrField<AttrKV>* list, const Lion& lion,
                     std::initializer_list<void (*)(Attributes&, const Lion&)> sources) {
  Attributes sum;
  for (auto add : sources) add(sum, lion);
  for (auto [id, value] : sum) {
    auto& pair = *list->Add();
    pair.set_id(id);
    pair.set_value(value);
  }
}

template <class Record>
void DescribeLion(const Lion& lion, Record& record) {
  record.set_lion_id(kLionId);
  record.set_level(lion.level);
  record.set_exp(lion.exp);
  record.set_badness(0);
  record.set_name(lion.name);
  record.set_free_times(lion.freeTimes);
  record.set_where(lion.isAway);
  record.set_power(PowerOfLion(lion));
  record.set_character_id(lion.character);
}

LionSkillInfo LionSkillOf(const Lion& lion, int skill) {
  const int most = RowOf(Table<LionSkillTypeData>().pbs(), skill).maxlv();
  LionSkillInfo info;
  info.set_skill_id(skill);
  info.set_level(lion.skills.contains(skill) ? lion.skills.at(skill) : 0);
  info.set_state(info.level() == 0     ? LionSkillState_Lock
                 : info.level() < most ? LionSkillState_Unlock
                                       : LionSkillState_Full);
  return info;
}

void TellLion(Player& p) {
  LionInfoChangePush push;
  DescribeLion(p.Of<Lion>(), push);
  p.Push(push);
  TellAttributes(p);
}

// A skill begins at level 1, and a reset leads back there: the client takes level 0 for locked.
void RestartLionSkill(Player& p, int skill) {
  auto& lion = p.Of<Lion>();
  lion.skills[skill] = 1;
  // The exchange empties the record as the points are handed back, so a further reset can't return
  // them twice.
  for (auto [item, count] : std::exchange(lion.paidFor[skill], {})) p.Give(item, count);
  LionSkillInfoChangePush push;
  push.set_lion_id(kLionId);
  *push.mutable_skill_info() = LionSkillOf(lion, skill);
  p.Push(push);
}

// Works from the row of the level just reached. It leaves exp alone and doesn't push the new
// level, which is up to the caller.
void RaiseLion(Player& p) {
  const LionLvPB& reached = LionLevel(++p.Of<Lion>().level);
  for (int i = 1; i < reached.reward().kv_size(); ++i)
    p.Give(reached.reward().kv(i).key(), reached.reward().kv(i).value());
  if (reached.unlockskillid()) RestartLionSkill(p, reached.unlockskillid());
}

void GainLionExp(Player& p, int64_t gained) {
  auto& lion = p.Of<Lion>();
  const int before = lion.level;
  int64_t exp = lion.exp + gained;
  // What it costs to leave a level stands in that level's row, so exp is reduced before RaiseLion
  // moves on. If levels 1 and 2 cost 100 and 200, a lion at level 1 with 50 that gains 270 goes
  // from 320 to 220 to 20, and stays at level 3 if that asks for more.
  for (; lion.level < LionKind().maxlv() && exp >= LionLevel(lion.level).exp(); RaiseLion(p))
    exp -= LionLevel(lion.level).exp();
  lion.exp = lion.level < LionKind().maxlv() ? int(exp) : 0;
  if (lion.level > before) {  // first: the client greets only levels that it doesn't know yet
    LionUpgradePush push;
    push.set_lion_id(kLionId);
    push.set_level(lion.level);
    p.Push(push);
  }
  TellLion(p);
}

// After the throne's cut, as the client reckons it.
int LionSkillCost(Player& p, int count) {
  const BuildInfo* throne = p.Of<City>().Find(BuildType::LionThrone);
  // Without a throne, or with other than two attributes on it, the full count applies. The second
  // attribute is a cut in ten-thousandths and the result is rounded up: 500 turns 101 into 95.95
  // and so into 96. Doubles could round differently from the client.
  if (!throne || LevelOf(*throne).addattribute().attributes_size() != 2) return count;
  return int(
      std::ceil(float(count) * ((10000.f - float(LevelOf(*throne).addattribute().attributes(1).value())) / 10000.f)));
}

const Feature lions([] {
  OnGrown([](Player& p) {
    // A castle at 10 brings the lion to level 7, and one at 4 or less raises nothing. Going
    // through RaiseLion gives the rewards and skills of the levels passed.
    auto& lion = p.Of<Lion>();
    while (lion.level < p.Of<City>().Level(BuildType::Castle) - 3) RaiseLion(p);
    if (p.isResident) lion.character += p.id % 3;
  });

  OnNewDay([](Player& p) {
    if (std::exchange(p.Of<Lion>().freeTimes, kFreeLessons) != kFreeLessons) TellLion(p);
  });

  OnItem([](Player& p, int item, int64_t) {
    // Takes the whole stock, not the amount in the third argument, which is ignored. A call that
    // finds nothing left ends here.
    if (const int64_t exp = item == kLionExp ? p.Count(item) : 0; exp > 0) {
      p.Take(item, exp);
      GainLionExp(p, exp);
    }
  });

  // The client adds the lion's other bonuses itself, where it goes along.
  OnAttributes([](Player& p, Attributes& sum) { Add(sum, "LionPower," + std::to_string(PowerOfLion(p.Of<Lion>()))); });

  On([](Player& p, const LionListReq&, LionListRsp& answer) {
    LionInfo& info = *answer.add_lion_list();
    DescribeLion(p.Of<Lion>(), info);
    for (auto& skill : Table<LionSkillTypeData>().pbs()) *info.add_skill_list() = LionSkillOf(p.Of<Lion>(), skill.id());
  });

  On([](Player& p, const LionUseFreeExpReq& ask, LionUseFreeExpResp& answer) {
    Lion& lion = LionNamed(p, ask.lion_id());
    Require(lion.freeTimes > 0, kNotEnoughItems);
    Require(CanLionLearn(p), kNoChange);
    --lion.freeTimes;
    // Read before GainLionExp, which may raise the level and with it the row that applies.
    answer.set_add_exp(LionLevel(lion.level).freeexp());
    GainLionExp(p, answer.add_exp());
  });

  On([](Player& p, const LionRenameReq& ask, LionRenameRsp& answer) {
    Lion& lion = LionNamed(p, ask.lion_id());
    Require(IsName(ask.name()));
    Require(ask.name() != lion.name, kNoChange);
    TakeOrBuy(p, kLionNameItem);
    answer.set_lion_id(kLionId);
    answer.set_name(lion.name = ask.name());
  });

  On([](Player& p, const LionChangecharacterReq& ask, LionChangecharacterResp& answer) {
    Lion& lion = LionNamed(p, ask.lion_id());
    const auto& character = RowOf(Table<LionCharacterData>().pbs(), ask.character_id());
    Require(character.id() != lion.character);
    TakeOrBuy(p, character.changeitem().itemid(), character.changeitem().count());
    lion.character = character.id();
    TellLion(p);
    answer.set_lion_id(kLionId);
    answer.set_character_id(lion.character);
  });

  On([](Player& p, const LionUpgradeSkillReq& ask, LionUpgradeSkillRsp& answer) {
    Lion& lion = LionNamed(p, ask.lion_id());
    // The test with contains comes first, because the subscript would add a locked skill at level
    // 0. Only the very next level is accepted, so a repeated request is refused instead of paid
    // twice.
    Require(lion.skills.contains(ask.skill_id()) && ask.level() == lion.skills[ask.skill_id()] + 1);
    const auto& next = LionSkillLevel(ask.skill_id(), ask.level());
    Require(lion.level >= next.lionlvneed(), kNotPermitted);
    for (auto& need : next.lvupneed().items()) p.Take(need.itemid(), LionSkillCost(p, need.count()));
    // Records the reduced cost, which is what was paid, and only after the loop above has taken
    // everything; a reset gives back these sums.
    for (auto& need : next.lvupneed().items())
      lion.paidFor[ask.skill_id()][need.itemid()] += LionSkillCost(p, need.count());
    lion.skills[ask.skill_id()] = ask.level();
    TellLion(p);
    answer.set_lion_id(kLionId);
    answer.set_skill_id(ask.skill_id());
    answer.set_level(ask.level());
  });

  On([](Player& p, const LionResetSkillReq& ask, LionResetSkillRsp& answer) {
    Lion& lion = LionNamed(p, ask.lion_id());
    // Skill id 0 stands for all skills. One at level 1 has nothing to forget, and if no chosen
    // skill is above that, the request ends before an item is taken.
    const auto isTrained = [&](auto& skill) {
      return skill.second > 1 && (!ask.skill_id() || ask.skill_id() == skill.first);
    };
    Require(std::ranges::any_of(lion.skills, isTrained), kNoChange);
    TakeOrBuy(p, ask.skill_id() ? kForgetOneItem : kForgetAllItem);
    for (auto [skill, level] : lion.skills)
      if (!ask.skill_id() || ask.skill_id() == skill) RestartLionSkill(p, skill);
    TellLion(p);
    answer.set_lion_id(kLionId);
    answer.set_skill_id(ask.skill_id());
  });

  On([](Player& p, const LionAttrReq& ask, LionAttrResp& answer) {
    Player* owner = p.realm.Find(ask.player_id());
    answer.set_character_id(owner ? owner->Of<Lion>().character : 0);
    // An unknown player gets character 0 and no bonuses.
    if (!owner) return;
    ListLionBonuses(answer.mutable_common_attrs(), owner->Of<Lion>(), {AddCharacter});
    ListLionBonuses(answer.mutable_battle_attrs(), owner->Of<Lion>(), {AddLionSkills});
  });
});

}  // namespace

bool CanLionLearn(Player& p) {
  return p.Of<Lion>().level < LionKind().maxlv();
}

bool CanLionMarch(Player& p) {
  const BuildInfo* throne = p.Of<City>().Find(BuildType::LionThrone);
  return throne && !throne->is_locked() && !p.Of<Lion>().isAway;
}

PetInfo SendLion(Player& p) {
  Require(CanLionMarch(p), kNotPermitted);
  auto& lion = p.Of<Lion>();
  lion.isAway = true;
  TellLion(p);
  // A copy of the lion as it sets out, so skills or a character changed later don't reach it.
  PetInfo pet;
  pet.set_cfg_id(kLionId);
  pet.set_character_cfg_id(lion.character);
  pet.set_lv(lion.level);
  pet.set_name(lion.name);
  pet.set_power(PowerOfLion(lion));
  ListLionBonuses(pet.mutable_attrs(), lion, {AddCharacter, AddLionSkills});
  return pet;
}

void LionHome(Player& p) {
  p.Of<Lion>().isAway = false;
  TellLion(p);
}

int LionAttribute(Player& p, int id) {
  Attributes sum;
  AddCharacter(sum, p.Of<Lion>());
  AddLionSkills(sum, p.Of<Lion>());
  return sum[id];
}

}  // namespace KorvGame::Services
