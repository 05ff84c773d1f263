#pragma once
// All that the main screen reads of other features, and what it shows without them: nothing new, nothing running,
// nothing to collect. A feature fills in its operations (core/Above.h); a record or a name that it declares itself
// then goes from here.

#include <memory>
#include <string>

#include "camera/FromAbove.h"
#include "core/Above.h"
#include "core/Notice.h"
#include "login/FromAbove.h"
#include "model/city/FromAbove.h"
#include "model/player/GlobalBuffMgr.h"
#include "state/FromAbove.h"
#include "ui/UIUtil.h"
#include "util/TimeInfo.h"

namespace KorvGame {

namespace PB {
namespace Proto {
class FestivalSuperGiftPush;
class GoldAccumutedTopUpPush;
}  // namespace Proto
namespace Table {
class BuffPB;
}
}  // namespace PB

namespace Above {

// ---- the lord ----

// ---- others ----

// ---- the map and the campaign ----

// ---- the strip of events ----

}  // namespace Above
}  // namespace KorvGame
