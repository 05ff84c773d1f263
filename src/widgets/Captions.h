#pragma once
// What a window writes once and never changes, and the portrait in a row.

#include <initializer_list>

#include "ui/UITransform.h"

namespace KorvGame {

enum class CaptionStyle { Plain, Bold, BoldCapitals };

// Each label gets the text of its language key.
void SetCaptions(UITransContainer& nodes, std::initializer_list<std::pair<std::string_view, const char*>> keysByPath,
                 CaptionStyle style = CaptionStyle::Plain);

// An unknown one changes nothing.
void ShowPortrait(const UITransform& sprite, int icon, const char* missingLog = nullptr);

}  // namespace KorvGame
