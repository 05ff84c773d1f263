/*
 * Counts down the timed work of buildings and brings it to its end. Features register callbacks
 * for each kind of work in one shared table, and the countdown itself stays with them: it is
 * looked up anew by player, kind and building id. Begin fills a countdown in and Await sets a
 * timer for its end. Items, gold and allies all shorten it through Hurry, which either ends the
 * work at once or sets another timer.
 */
#include "services/Work.h"

#include <cmath>

#include "config/records/ItemRecords.pb.h"
#include "services/Deeds.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using PB::Proto::Progress;

namespace {

std::map<Work, WorkRules>& RulesOfWork() {
  static std::map<Work, WorkRules> rules;
  return rules;
}

// "type,subtype|..." of the items that shorten it.
std::string SpeedUpsOf(Work work) {
  // Indexed by Work, so a new kind needs its entry at the same place. Building's is null because
  // its constant is read directly below.
  constexpr const char* kConstants[] = {nullptr, "trace_at_once_item_type", "heal_item_type", "research_item_type",
                                        "forge_equip_item_type"};
  return work == Work::Building ? Constant("quick_produce_item") : Constant(kConstants[int(work)]);
}

Progress& Running(Player& p, Work work, int id) {
  Progress* progress = ProgressOf(p, work, id);
  Require(progress, kGone);
  return *progress;
}

// The countdown must be gone before the listeners hear of it: AllianceHelp, for one, asks
// ProgressOf whether the work still runs.
void EndWork(Player& p, Work work, int id) {
  RulesOfWork().at(work).finish(p, id);
  OnWorkFinished.Tell(p, work, id);
}

}  // namespace

void OnWork(Work work, WorkRules rules) {
  RulesOfWork()[work] = rules;
}

void Begin(Progress* progress, int now, int seconds) {
  progress->set_begin_time(now);
  progress->set_total_time(seconds);
  progress->set_pass_time(0);
}

int SecondsLeft(Player& p, const Progress& progress) {
  return std::max(progress.begin_time() + progress.total_time() - p.Now(), 0);
}

Progress* ProgressOf(Player& p, Work work, int id) {
  const auto rules = RulesOfWork().find(work);
  return rules == RulesOfWork().end() ? nullptr : rules->second.progress(p, id);
}

// Hurry adds a timer without stopping the earlier one. A timer that fires when the work is gone,
// or has time left again, does nothing.
void Await(Player& p, Work work, int id) {
  OnWorkAwaited.Tell(p, work, id);
  p.After(SecondsLeft(p, Running(p, work, id)), [work, id](Player& p) {
    if (const Progress* progress = ProgressOf(p, work, id); progress && !SecondsLeft(p, *progress))
      EndWork(p, work, id);
  });
}

// Moves the beginning back and leaves the total alone. Begun at 1000 with 600 in total, hurried by
// 200 at 1100: the beginning becomes 800, and of 500 seconds 300 are left.
void Hurry(Player& p, Work work, int id, int64_t seconds) {
  Progress& progress = Running(p, work, id);
  progress.set_begin_time(progress.begin_time() - int(std::min<int64_t>(seconds, SecondsLeft(p, progress))));
  if (!SecondsLeft(p, progress)) return EndWork(p, work, id);
  RulesOfWork().at(work).moved(p, id);
  Await(p, work, id);
}

void HurryWithItems(Player& p, Work work, int id, int item, int count) {
  // Asked first, so that no item is taken for work that doesn't run.
  Running(p, work, id);
  const auto& row = RowOf(Table<PB::Table::ItemData>().itempb(), item);
  const auto fits = [&](const std::vector<int>& kind) { return kind == std::vector{row.type(), row.subtypes()}; };
  Require(count > 0 && std::ranges::any_of(Entries(SpeedUpsOf(work)), fits));
  p.Take(item, count);
  const int64_t seconds = int64_t(row.itemval()) * count;
  Hurry(p, work, id, seconds);
  Did(p, Deed::Hurried, seconds);
}

void FinishForGold(Player& p, Work work, int id) {
  const int left = SecondsLeft(p, Running(p, work, id));
  p.Take(kGold, int64_t(std::ceil(GoldForTime(left))));
  Hurry(p, work, id, left);
}

}  // namespace KorvGame::Services
