#pragma once
// What the lion's windows say and hear.

#include <memory>

#include "core/Notice.h"
#include "model/player/LionAttrType.h"

namespace KorvGame {

class LionSkillData;
namespace PB::Proto {
class LionAttrResp;
}  // namespace PB::Proto

namespace LionNotifyPublic {
inline constexpr Notice<> ShowLionSkill{"ShowLionSkill"};
inline constexpr Notice<std::shared_ptr<LionSkillData>> ShowLionSkillUpgrade{"ShowLionSkillUpgrade"};
inline constexpr Notice<> ShowLionChangeName{"ShowLionChangeName"};
inline constexpr Notice<int> OnLionLvUp{"OnLionLvUp"};                          // the level to greet
inline constexpr Notice<int, LionAttrType> ShowLionAttrWnd{"ShowLionAttrWnd"};  // whose lion

// From the service, to the windows that are open.
inline constexpr Notice<> RefreshLionMain{"RefreshLionMain"}, RefreshLionSkills{"RefreshLionSkills"},
    LionRenamed{"LionRenamed"};
inline constexpr Notice<PB::Proto::LionAttrResp> LionAttrArrived{"LionAttrArrived"};
}  // namespace LionNotifyPublic

}  // namespace KorvGame
