#pragma once
// What a window writes once and never changes, and the portrait and the cup in a row.

#include <initializer_list>

#include "ui/UITransform.h"

namespace KorvGame {

enum class CaptionStyle { Plain, Bold, BoldCapitals };

// Each label gets the text of its language key.
void Caption(const UITransform& label, const std::string& key, CaptionStyle style = CaptionStyle::Plain);
void SetCaptions(UITransContainer& nodes, std::initializer_list<std::pair<std::string_view, const char*>> keysByPath,
                 CaptionStyle style = CaptionStyle::Plain);

// An unknown one changes nothing.
void ShowPortrait(const UITransform& sprite, int icon, const char* missingLog = nullptr);
void ShowFigure(const UITransform& view, const std::string& path);  // a whole person; the same
// In a ranking the first three have a cup in place of their number. Tells whether this place has one.
bool ShowCup(const UITransform& cup, int place);

}  // namespace KorvGame
