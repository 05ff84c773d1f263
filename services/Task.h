#pragma once
// The tasks. Features say how far a player is with what they know of.

#include <string>
#include <vector>

#include "services/Feature.h"

namespace KorvGame::Services {

// By the word that a condition begins with; arguments are the numbers after it. The last one is what has to be reached.
// Tasks that nobody counts are left out.
void OnTask(const std::string& word, int (*count)(Player&, const std::vector<int>& arguments));
void TellTask(Player& p);  // of those that have got on since he last heard of them

}  // namespace KorvGame::Services
