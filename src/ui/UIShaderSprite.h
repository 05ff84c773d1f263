#pragma once
// A sprite that code draws in another way: SetShader(UIUtil::GRAY_SHADER) takes its colours, SetShader("") gives them
// back. The other sprites of its atlas keep theirs.

#include "engine/Widget.h"

namespace KorvGame {

class UIShaderSprite : public Sprite {};

}  // namespace KorvGame
