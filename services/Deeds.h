#pragma once
// What a player gets done. Whoever lets it happen says so once; tasks, daily tasks and activities all count it.

#include "services/Feature.h"

namespace KorvGame::Services {

// Each with what its count and its "what" mean.
enum class Deed {
  Built,       // 1; the level's row
  Harvested,   // the amount; the resource
  Trained,     // soldiers or traps; their row
  Healed,      // soldiers; their row
  Researched,  // 1; the technology
  Forged,      // 1; the piece's row
  Hunted,      // 1; the beaten monster's row
  Gathered,    // the amount; the resource
  Killed,      // soldiers of another player; their row
  Scouted,     // 1; the target's row
  Campaigned,  // battles won; the stage
  Helped,      // members helped
  Donated,     // 1; the alliance's technology
  Wished,      // 1; the resource
  Hurried,     // seconds saved by items
};

inline Hook<Player&, Deed, int64_t /*count*/, int /*what*/> OnDeed;
void Did(Player& p, Deed deed, int64_t count = 1, int what = 0);

// Since he was made: the sum of the counts, and how often it happened.
int64_t Total(Player& p, Deed deed);
int Times(Player& p, Deed deed);

}  // namespace KorvGame::Services
