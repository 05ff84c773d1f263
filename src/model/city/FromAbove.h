#pragma once
// What the city's core needs of features beside it, and what it does without them.

#include <memory>
#include <optional>

#include "config/BuildType.h"
#include "core/Above.h"
#include "start/FromAbove.h"

namespace KorvGame {

class CityEntity;
class TimeInfo;
namespace PB::Proto {
class ItemsField;
class Progress;
}  // namespace PB::Proto

namespace Above {

// ---- told when the city stands ----

// ---- asked ----

// The shop: whether the player has every subscription.

// ---- shown by the overview ----

// ---- what gold finishes at once ----

// ---- the shop ----

// ---- work that is sped up with items of the bag: where or what, the item, how many ----

}  // namespace Above
}  // namespace KorvGame
