#include "util/Hotfix.h"

namespace KorvGame {

bool HotfixSlot::Lookup() { return false; }

}  // namespace KorvGame
