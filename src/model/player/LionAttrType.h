#pragma once

namespace KorvGame {

// The groups of a companion's attributes (AttributePB.Type).
enum class LionAttrType { None = 0, Resource = 1, Develop = 2, Battle = 3 };

}  // namespace KorvGame
