// What the university finds out. The running research is part of its building's record.

#include <algorithm>
#include <cmath>

#include "config/AttrID.h"
#include "config/records/LordRecords.pb.h"
#include "protocol/Tech.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Task.h"
#include "services/Work.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Keeps each player's technology levels and carries a research from request to result.
// ResearchTechReq checks and pays, then either learns at once or sets the university to PRODUCING
// and awaits the work, which ends in FinishResearch. Both ways meet in LearnTech, which raises the
// level and spreads the news. BusyUniversity is how the rest of the code finds a running research.
// The levels feed the player's attributes, the "research" task and the lists sent to the client.
struct Knowledge {
  std::map<int, int> levels;  // by technology

  // A technology never learned counts as level 0, and asking adds no entry to the map.
  int Of(int tech) const { return levels.contains(tech) ? levels.at(tech) : 0; }
  int Sum() const {
    int sum = 0;
    for (auto [tech, level] : levels) sum += level;
    return sum;
  }
};

// The check must precede the dereference, since an unknown id leaves row at the end of the table.
const TechTypePB& TechRow(int id) {
  const auto& rows = Table<TechTypeData>().techtypepb();
  const auto row = std::ranges::find(rows, id, &TechTypePB::techid);
  Require(row != rows.end());
  return *row;
}

// The university while it researches; else none.
BuildInfo* BusyUniversity(Player& p) {
  BuildInfo* university = p.Of<City>().Find(BuildType::University);
  return university && university->build_state() == BuildInfo::PRODUCING ? university : nullptr;
}

// Each entry packs a technology and its least level: 20103 asks for technology 201 at level 3. An
// empty list leaves the technology open.
bool IsTechOpen(Player& p, const TechTypePB& tech) {
  return std::ranges::all_of(tech.opentech(),
                             [&](int needs) { return p.Of<Knowledge>().Of(needs / 100) >= needs % 100; });
}

TechInfo TechInfoOf(Player& p, const TechTypePB& tech) {
  enum { kLocked, kOpen, kResearching, kFull };
  const BuildInfo* university = BusyUniversity(p);
  const bool isRunning = university && university->produce_cfg_id() == tech.techid();
  TechInfo info;
  info.set_tech_id(tech.techid());
  info.set_cur_level(p.Of<Knowledge>().Of(tech.techid()));
  // The first match decides: a running research hides the other states, and a technology at its
  // highest level is full whatever its conditions say.
  info.set_state(isRunning                          ? kResearching
                 : info.cur_level() >= tech.maxlv() ? kFull
                 : IsTechOpen(p, tech)              ? kOpen
                                                    : kLocked);
  if (isRunning) *info.mutable_progress() = university->working_progress();
  return info;
}

// There are few, so he hears of all.
void TellTeches(Player& p) {
  PushTechInfo push;
  for (auto& tech : Table<TechTypeData>().techtypepb()) *push.add_teches() = TechInfoOf(p, tech);
  p.Push(push);
}

void LearnTech(Player& p, int tech, const BuildInfo& university) {
  // The level rises before anything is told, so that the pushed list and the task's count already
  // hold it. A first level starts from the 0 that the map creates.
  ++p.Of<Knowledge>().levels[tech];
  Changed(p, &university);
  TellTeches(p);
  Did(p, Deed::Researched, 1, tech);
}

// The client's toast comes with the moment of HARVEST, and names the level after the one that it knows.
void FinishResearch(Player& p, int id) {
  BuildInfo& university = p.Of<City>().Building(id);
  // Read before produce_cfg_id is cleared below.
  const int tech = university.produce_cfg_id();
  university.set_build_state(BuildInfo::HARVEST);
  Tell(p, university);
  // ResearchTechReq accepts only this state, so a university left in HARVEST would take no further
  // research.
  university.set_build_state(BuildInfo::NONE_BUILD_STATE);
  university.clear_working_progress();
  university.clear_produce_cfg_id();
  LearnTech(p, tech, university);
}

// As the client reckons it.
int ResearchSeconds(Player& p, const TechLevelPB& level, const BuildInfo& university) {
  // Bonuses come in ten-thousandths and add up. An attribute of 2500 with 5 workers at 500 each
  // gives a speed of 1.5, so 100 seconds shrink to 66.7 and are rounded up to 67.
  const float speed = float(Attribute(p, AttrID::ResearchSpeedup)) * 0.0001f + 1 +
                      float(Number("speed_research")) * 0.0001f * float(university.worker_num());
  return int(std::ceil(float(level.upcd()) / speed));
}

// Ends with kGone when nothing is running or when another technology is, so that a late request
// can't hurry the wrong research.
void RequireRunningTech(Player& p, int tech) {
  Require(BusyUniversity(p) && BusyUniversity(p)->produce_cfg_id() == tech, kGone);
}

const Feature research([] {
  OnWork(Work::Research, {.progress =
                              [](Player& p, int id) {
                                // Gives null for another building and after the end, so the
                                // progress can be reached only while this university researches.
                                return BusyUniversity(p) && BusyUniversity(p)->id() == id
                                           ? BusyUniversity(p)->mutable_working_progress()
                                           : nullptr;
                              },
                          .moved =
                              [](Player& p, int id) {
                                Tell(p, p.Of<City>().Building(id));
                                TellTeches(p);
                              },
                          .finish = FinishResearch});

  OnGrown([](Player& p) {
    // Sets the levels rather than adding to them, by whole division: a castle of level 10 gives 2,
    // one below level 4 gives 0.
    for (const int tech : {201, 202, 501, 502})
      p.Of<Knowledge>().levels[tech] = p.Of<City>().Level(BuildType::Castle) / 4;
  });

  OnEntered([](Player& p) {
    // A player with no level and no running research is sent nothing here.
    if (p.Of<Knowledge>().Sum() || BusyUniversity(p)) TellTeches(p);
  });

  OnTask("research", [](Player& p, const std::vector<int>&) { return p.Of<Knowledge>().Sum(); });

  // Rows hold the whole bonus of their level or stage.
  OnAttributes(
      [](Player& p, Attributes& sum) {
        // Only the row of the present level is added, not those below it. Technology 201 at level
        // 3 looks for row 20103, and a level without a row adds nothing.
        for (auto [tech, level] : p.Of<Knowledge>().levels)
          if (const auto* row = FindRow(Table<TechLevelData>().techlevelpb(), 100 * tech + level)) {
            Add(sum, row->attr());
            Add(sum, row->power());
          }
        // The last stage within reach replaces those before it, so the rows must stand in order of
        // rising upgradepoint.
        const techtreePB* reached = nullptr;
        for (auto& stage : Table<techtreeData>().techtreepb())
          if (stage.upgradepoint() <= p.Of<Knowledge>().Sum()) reached = &stage;
        if (reached) Add(sum, reached->increaseattributes());
      },
      Origin::Research);

  On([](Player& p, const TechListReq& ask, TechListResp& answer) {
    for (auto& tech : Table<TechTypeData>().techtypepb())
      if (tech.tree() == ask.tree_id()) *answer.add_teches() = TechInfoOf(p, tech);
  });

  On([](Player& p, const TechTreeAllLvNumReq&, TechTreeAllLvNumResp& answer) {
    // Technologies at level 0 are added too, so a tree appears even when nothing in it is known.
    std::map<int, int> sums;
    for (auto& tech : Table<TechTypeData>().techtypepb()) sums[tech.tree()] += p.Of<Knowledge>().Of(tech.techid());
    for (auto [tree, sum] : sums) {
      auto& pair = *answer.add_lvnum_lst();
      pair.set_f1(tree);
      pair.set_f2(sum);
    }
  });

  On([](Player& p, const ResearchTechReq& ask, ResearchTechResp& answer) {
    BuildInfo& university = p.Of<City>().Building(ask.build_id());
    const TechTypePB& tech = TechRow(ask.tech_id());
    // The row of the level to be reached: technology 201 at level 2 needs row 20103.
    const auto& level =
        RowOf(Table<TechLevelData>().techlevelpb(), 100 * tech.techid() + p.Of<Knowledge>().Of(tech.techid()) + 1);
    // Packed like the conditions in IsTechOpen: 1205 asks for a building of type 12 at level 5.
    const int building = level.needotherconditions();
    Require(Is(university, BuildType::University) && IsTechOpen(p, tech));
    // Holds for the immediate way too, so nothing can be learned at once while the university is
    // busy.
    Require(university.build_state() == BuildInfo::NONE_BUILD_STATE, kNotPermitted);
    Require(p.Of<City>().Level(BuildType(building / 100)) >= building % 100, kCastleTooSmall);
    const int seconds = ResearchSeconds(p, level, university);
    if (ask.is_at_once()) {
      PayAtOnce(p, level.needresources().items(), seconds);
      LearnTech(p, tech.techid(), university);
    } else {
      Pay(p, level.needresources().items());
      // The state and the technology are set before the news goes out, since TechInfoOf recognizes
      // a running research by them. Await comes last, when the progress callback above can find
      // the work.
      university.set_build_state(BuildInfo::PRODUCING);
      university.set_produce_cfg_id(tech.techid());
      university.set_build_speed_attr(float(Attribute(p, AttrID::ResearchSpeedup)));
      Begin(university.mutable_working_progress(), p.Now(), seconds);
      Changed(p, &university);
      TellTeches(p);
      Await(p, Work::Research, university.id());
    }
    *answer.mutable_tech_info() = TechInfoOf(p, tech);
  });

  On([](Player& p, const ResearchAtOnceReq& ask, ResearchAtOnceResp&) {
    // Checks the technology only; the building is checked by the progress callback, which gives
    // null for a wrong id.
    RequireRunningTech(p, ask.tech_id());
    FinishForGold(p, Work::Research, ask.build_id());
  });

  On([](Player& p, const UseItemOfSpeedUpResearchReq& ask, UseItemOfSpeedUpResearchResp& answer) {
    RequireRunningTech(p, ask.tech_id());
    HurryWithItems(p, Work::Research, ask.build_id(), ask.item_info().item_id(), ask.item_info().count());
    *answer.mutable_tech_info() = TechInfoOf(p, TechRow(ask.tech_id()));
  });
});

}  // namespace
}  // namespace KorvGame::Services
