#pragma once
// For the driver's pictures of windows that nothing in the game fills.

#include "ui/UIBase.h"

namespace KorvGame::Samples {

void FillChores(UIBase& window);

}  // namespace KorvGame::Samples
