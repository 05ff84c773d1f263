#pragma once
// Running work: whatever takes its time in a building of the city, and can be hurried by items, gold or allies. A
// feature says where its countdown is and what its end brings:
//
//   OnWork(Work::Research, {.progress = ..., .moved = ..., .finish = ...});
//   Begin(&countdown, p.Now(), seconds);
//   Await(p, Work::Research, university.id());

#include <optional>

#include "protocol/CityRecords.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

enum class Work { Building, Training, Healing, Research, Forging };

// "id" is the building's; a feature that has one queue for the whole city needn't look at it.
struct WorkRules {
  PB::Proto::Progress* (*progress)(Player&, int id);  // none when no such work runs there
  void (*moved)(Player&, int id);                     // the countdown was shortened: tell the player
  void (*finish)(Player&, int id);                    // from now on there is no countdown
};
void OnWork(Work work, WorkRules rules);
inline Hook<Player&, Work, int /*id*/> OnWorkFinished;
inline Hook<Player&, Work, int /*id*/> OnWorkAwaited;  // when it begins, and again whenever it was hurried

void Begin(PB::Proto::Progress* progress, int now, int seconds);
int SecondsLeft(Player& p, const PB::Proto::Progress& progress);
PB::Proto::Progress* ProgressOf(Player& p, Work work, int id);  // none when it doesn't run

// It ends when its time is over, unless it was hurried or called off by then.
void Await(Player& p, Work work, int id);

// These refuse the request when no such work runs, and finish it when no time is left.
void Hurry(Player& p, Work work, int id, int64_t seconds);
void HurryWithItems(Player& p, Work work, int id, int item, int count);  // refuses items that aren't made for it
void FinishForGold(Player& p, Work work, int id);

}  // namespace KorvGame::Services
