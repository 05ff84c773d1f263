#pragma once
// What a player has chosen in his options.

#include "services/Feature.h"

namespace KorvGame::Services {

enum class Option { StrangersMayWrite = 1, ShowsVip = 2 };  // rows of OptionSetPB
bool HasChosen(Player& p, Option option);

}  // namespace KorvGame::Services
