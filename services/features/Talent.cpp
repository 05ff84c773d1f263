// Three pages of talents, of which one counts, and the skills that some talents give.

#include <algorithm>
#include <numeric>

#include "config/records/LordRecords.pb.h"
#include "protocol/Talent.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Holds each player's talent pages, answers the requests that study, reset, open and switch them,
// and runs the skills that talents give. Points are not stored: TalentPoints works them out anew
// from his level and from what a page has spent. The active page and the working skills feed the
// attribute sum, and handlers that alter either call Changed. A used skill passes through two
// maps, working and then cooling, and timers move it on; skills that act at once start in cooling.
constexpr int kHarvestAllSkill = 205, kStaminaSkill = 303;
constexpr int kSkillSeconds = 3600;

// Page 1 is open from the start. The active page must be a key of pages, since readers use
// pages[active], which would otherwise add a page and so open it. Timers empty the two skill maps;
// no times are compared.
struct Talents {
  using Page = std::map<int, int>;     // levels, by talent
  std::map<int, Page> pages{{1, {}}};  // those that are open
  int active = 1;
  std::map<int, ActiveSkillInfo> working, cooling;

  Page& Opened(int page) {
    Require(pages.contains(page), kNotPermitted);
    return pages[page];
  }
};

int LevelIn(const Talents::Page& page, int talent) {
  return page.contains(talent) ? page.at(talent) : 0;
}

// Every page has all the points that his levels brought.
int TalentPoints(Player& p, const Talents::Page& page) {
  int points = 0;
  // Rows below his level count, so at level 4 rows 1 to 3 do; if they give 2 points each, that is
  // 6, and a page with levels 3 and 1 leaves 2.
  for (auto& row : Table<HeroExpData>().heroexppb())
    if (row.id() < p.Of<ShortPlayer>().level() && row.reward().kv_size()) points += row.reward().kv(0).value();
  for (auto [talent, level] : page) points -= level;
  return points;
}

// Each father node must be at level 1 or more on the same page. A talent with no father nodes, or
// with an empty entry, is open.
bool IsTalentOpen(const Talents::Page& page, const TalentTechTypePB& talent) {
  return std::ranges::all_of(Entries(talent.fathernode()),
                             [&](auto& parent) { return parent.empty() || LevelIn(page, parent[0]) > 0; });
}

bool HasSkill(Player& p, int skill) {
  auto& talents = p.Of<Talents>();
  return LevelIn(talents.pages[talents.active], skill) > 0;
}

ActiveSkillInfo SkillTime(Player& p, int skill, int seconds) {
  ActiveSkillInfo info;
  info.set_skill_id(skill);
  info.set_start_time(p.Now());
  info.set_total_time(seconds);
  return info;
}

ActiveSkillInfo CoolSkill(Player& p, int skill, int seconds) {
  p.After(seconds, [skill](Player& p) { p.Of<Talents>().cooling.erase(skill); });
  return p.Of<Talents>().cooling[skill] = SkillTime(p, skill, seconds);
}

// The cooldown begins only when the work ends: with a cooldown of 7200, a skill used at 0 works
// until 3600 and can be used again at 10800. Changed then takes its bonus away.
ActiveSkillInfo RunSkill(Player& p, int skill, int cooldown) {
  p.After(kSkillSeconds, [skill, cooldown](Player& p) {
    p.Of<Talents>().working.erase(skill);
    SkillFinishPush push;
    *push.mutable_skill_info() = CoolSkill(p, skill, cooldown);
    p.Push(push);
    Changed(p);
  });
  return p.Of<Talents>().working[skill] = SkillTime(p, skill, kSkillSeconds);
}

void HarvestAllFields(Player& p, ItemsFields* listed) {
  // Harvest's result is used only as a yes or no, so gains are read off the stock: 500 food before
  // and 800 after lists 300.
  const auto before = p.Items();
  for (auto& [place, building] : p.Of<City>().buildings)
    if (IsField(building) && !Is(building, BuildType::GoldMine) && Harvest(p, building)) Tell(p, building);
  for (int resource = kFood; resource <= kSilver; ++resource)
    if (const int64_t gain = p.Count(resource) - (before.contains(resource) ? before.at(resource) : 0)) {
      AddTo(listed, resource, gain);
      Did(p, Deed::Harvested, gain, resource);
    }
}

const Feature talents([] {
  // A skill's bonus counts only while it works.
  OnAttributes(
      [](Player& p, Attributes& sum) {
        auto& talents = p.Of<Talents>();
        const auto add = [&](int talent, int level) {
          // Rows are keyed by talent and level: talent 12 at level 3 is row 1203. Levels have to
          // stay below 100, or they would run into the next talent's rows.
          if (const auto* row = FindRow(Table<TalentTechLevelData>().talenttechlevelpb(), 100 * talent + level))
            Add(sum, row->attr());
        };
        for (auto [talent, level] : talents.pages[talents.active])
          if (!RowOf(Table<TalentTechTypeData>().talenttechtypepb(), talent).initiative()) add(talent, level);
        // A skill counts with its level 1 row, whatever its level on the page, and a reset or a
        // switch of pages doesn't end it.
        for (auto& [skill, time] : talents.working) add(skill, 1);
      },
      Origin::Talents);

  On([](Player& p, const TalentListReq&, TalentListResp& answer) {
    auto& talents = p.Of<Talents>();
    answer.set_active_group_id(talents.active);
    for (auto& row : Table<TalentGroupTypeData>().talentgrouptypepb()) {
      auto& group = *answer.add_tree_list();
      group.set_group_id(row.id());
      group.set_is_open(talents.pages.contains(row.id()));
      const Talents::Page page = group.is_open() ? talents.pages[row.id()] : Talents::Page();
      group.set_remain_tech_point(TalentPoints(p, page));
      for (auto& talent : Table<TalentTechTypeData>().talenttechtypepb()) {
        if (!IsTalentOpen(page, talent)) continue;
        auto& info = *group.add_active_tech_list();
        info.set_tech_id(talent.id());
        info.set_is_unlock(true);
        info.set_level(LevelIn(page, talent.id()));
      }
    }
  });

  On([](Player& p, const TalentStudyReq& ask, TalentStudyResp& answer) {
    auto& page = p.Of<Talents>().Opened(ask.group_id());
    const auto& talent = RowOf(Table<TalentTechTypeData>().talenttechtypepb(), ask.tech_id());
    const int level = LevelIn(page, talent.id());
    // The level asked for is the target, not a step: from 2 to 5 costs 3 points.
    Require(IsTalentOpen(page, talent) && ask.level() > level && ask.level() <= talent.maxlv());
    Require(ask.level() - level <= TalentPoints(p, page), kNotEnoughItems);
    page[talent.id()] = ask.level();
    Changed(p);
    answer.set_group_id(ask.group_id());
    answer.set_tech_id(talent.id());
    answer.set_level(ask.level());
    answer.set_remain_tech_point(TalentPoints(p, page));
  });

  On([](Player& p, const TalentResetReq& ask, TalentResetResp& answer) {
    auto& page = p.Of<Talents>().Opened(ask.group_id());
    // Checked before the price, so nobody pays for clearing an empty page.
    Require(!page.empty(), kNoChange);
    TakeOrBuy(p, Number("talent_reset"));
    page.clear();
    Changed(p);
    answer.set_group_id(ask.group_id());
    answer.set_remain_tech_point(TalentPoints(p, page));
  });

  On([](Player& p, const TalentActivateReq& ask, TalentActivateResp& answer) {
    auto& talents = p.Of<Talents>();
    talents.Opened(ask.group_id());
    Require(ask.group_id() != talents.active);
    for (auto& price : Entries(Constant("activation_price"))) p.Take(price.at(0), price.at(1));
    answer.set_group_id(talents.active = ask.group_id());
    Changed(p);
  });

  On([](Player& p, const TalentUnlockGroupReq& ask, TalentUnlockGroupResp& answer) {
    const auto& row = RowOf(Table<TalentGroupTypeData>().talentgrouptypepb(), ask.group_id());
    Require(!p.Of<Talents>().pages.contains(row.id()));
    for (auto& needs : Entries(row.opentree()))
      Require((needs.at(0) == 1 ? p.Of<ShortPlayer>().level() : Attribute(p, "VIP")) >= needs.at(1), kNotPermitted);
    for (auto& price : Entries(row.openneed())) p.Take(price.at(0), price.at(1));
    // The bare lookup adds the empty page, and that is what opens it. It isn't active yet, so no
    // attribute changes.
    p.Of<Talents>().pages[row.id()];
    answer.set_group_id(row.id());
  });

  On([](Player& p, const EnableActiveSkillLstReq&, EnableActiveSkillLstResp& answer) {
    for (auto& row : Table<ClickableSkillData>().clickableskillpb())
      if (HasSkill(p, row.talenttechid())) answer.add_enabled_skill_lst(row.talenttechid());
    for (auto& [skill, time] : p.Of<Talents>().working) *answer.add_engaged_skill_lst() = time;
    for (auto& [skill, time] : p.Of<Talents>().cooling) *answer.add_cooling_skill_lst() = time;
  });

  On([](Player& p, const UserActiveSkillReq& ask, UserActiveSkillResp& answer) {
    const int skill = ask.skill_id();
    const auto& rows = Table<ClickableSkillData>().clickableskillpb();
    const auto row = std::ranges::find(rows, skill, &ClickableSkillPB::talenttechid);
    Require(row != rows.end() && HasSkill(p, skill));
    // This keeps one entry and one timer for a skill; with a second use, the first timer would end
    // it early.
    Require(!p.Of<Talents>().working.contains(skill) && !p.Of<Talents>().cooling.contains(skill), kNotPermitted);
    if (skill == kHarvestAllSkill) HarvestAllFields(p, answer.mutable_resource_lst()->mutable_items());
    // The mutable call above creates the list even when nothing was harvested; without this the
    // answer would carry an empty one.
    if (answer.has_resource_lst() && answer.resource_lst().items().empty()) answer.clear_resource_lst();
    if (skill == kStaminaSkill) p.Give(kStamina, row->value());
    const bool lasts = skill != kHarvestAllSkill && skill != kStaminaSkill;
    const ActiveSkillInfo time = lasts ? RunSkill(p, skill, row->cooldown()) : CoolSkill(p, skill, row->cooldown());
    Changed(p);
    answer.set_skill_state(lasts ? 1 : 2);
    answer.set_start_time(time.start_time());
    answer.set_total_time(time.total_time());
  });
});

}  // namespace
}  // namespace KorvGame::Services
