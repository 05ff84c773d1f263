#pragma once

#include "services/Feature.h"

namespace KorvGame::Services {

// He has had no lesson yet, whatever the switch "guide" says.
void MakeBeginner(Player& p);

}  // namespace KorvGame::Services
