/*
 * Counts each player's deeds by sum and by number of times, then passes them on.
 */
#include "services/Deeds.h"

namespace KorvGame::Services {

namespace {
struct DeedsDone {
  std::map<Deed, int64_t> total;
  std::map<Deed, int> times;
};
}  // namespace

void Did(Player& p, Deed deed, int64_t count, int what) {
  if (count <= 0) return;
  auto& done = p.Of<DeedsDone>();
  done.total[deed] += count;
  ++done.times[deed];
  // Told after counting, so a listener that asks Total finds this deed included.
  OnDeed.Tell(p, deed, count, what);
}

int64_t Total(Player& p, Deed deed) {
  return p.Of<DeedsDone>().total[deed];
}

int Times(Player& p, Deed deed) {
  return p.Of<DeedsDone>().times[deed];
}

}  // namespace KorvGame::Services
