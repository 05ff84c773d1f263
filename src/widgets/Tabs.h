#pragma once
// A window's tabs: toggles of one group, each with its caption, grey while another one is chosen.
//
//   Tabs::Bind(Trans()["Toggle/tab1"], "Resources", {this, [this] { Show(Page::Resources); }});

#include "widgets/Captions.h"

namespace KorvGame::Tabs {

// "tapped" runs at every tap, also on the tab that is chosen already.
void Bind(const UITransform& tab, const std::string& key, Action tapped,
          CaptionStyle style = CaptionStyle::BoldCapitals);
void Select(const UITransform& tab);  // as a tap does, but for its handler

}  // namespace KorvGame::Tabs
