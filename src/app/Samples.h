#pragma once
// Something to show for the windows that nothing in the game fills, so that their pictures can be judged.

#include <string>

namespace KorvGame {

bool FillWithSample(const std::string& window);  // false when it isn't open, or has no sample

}  // namespace KorvGame
