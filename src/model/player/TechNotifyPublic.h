#pragma once
// What the windows of research say and hear. Those that the city sends too are in NotifyPublic and CityNotifyPublic.

#include "core/Notice.h"
#include "core/NotifyPublic.h"
#include "model/city/CityNotifyPublic.h"

namespace KorvGame {

namespace TechNotifyPublic {
inline constexpr Notice<int> ShowTechTreeWindow{"ShowTechTreeWindow"};    // the tree
inline constexpr Notice<int> ShowToResearchPopup{"ShowToResearchPopup"};  // the technology
inline constexpr Notice<int> ShowTechBuffWindow{"ShowTechBuffWindow"};    // the levels of all trees together
inline constexpr Notice<> UPDATE_TECH_LV_NUM{"update_tech_lv_num"};
using NotifyPublic::ShowResearchDetailPopup, CityNotifyPublic::RESEARCH_PROP_ACCE,
    CityNotifyPublic::GOLD_FINISH_RESEARCH;

// From the service, to the window if it is open.
inline constexpr Notice<> RefreshTechMain{"RefreshTechMain"}, RefreshTechTree{"RefreshTechTree"},
    RefreshResearchDetail{"RefreshResearchDetail"}, RefreshToResearch{"RefreshToResearch"};
}  // namespace TechNotifyPublic

}  // namespace KorvGame
