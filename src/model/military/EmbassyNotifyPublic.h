/*
 * Declares the notices by which the reinforcement windows are opened, closed and updated, each
 * with its key and the type of the value it carries. Sender and listener must use the same
 * constant, and empty brackets mean that nothing is carried.
 */
#pragma once
// The notifications of reinforcements: those in the own embassy, and those for an ally.

#include "core/Notice.h"
#include "model/military/ReinForceVO.h"

namespace KorvGame::EmbassyNotifyPublic {

inline constexpr Notice<ReinForceVOPtr> ShowReinforceInfoWindow{"ShowReinforceInfoWindow"};
inline constexpr Notice<> HideReinforceInfoWindow{"HideReinforceInfoWindow"};
inline constexpr Notice<> ResetReinforceTablePos{"ResetReinforceTablePos"};
inline constexpr Notice<Ref<SceneObject>> RemoveOneReinforceItem{"RemoveOneReinforceItem"};  // the row
// Names the entry by an id, where the notice above carries the scene object of its row.
inline constexpr Notice<int> RemoveOneReinforceFromPlayerId{"RemoveOneReinforceFromPlayerId"};
inline constexpr Notice<SoldierAidVO> ShowSoliderAidWindow{"ShowSoliderAidWindow"};
inline constexpr Notice<> HideSoliderAidWindow{"HideSoliderAidWindow"};
inline constexpr Notice<ReinForceVOPtr> ShowSoliderAidDetailWindow{"ShowSoliderAidDetailWindow"};
inline constexpr Notice<> HideSoliderAidDetailWindow{"HideSoliderAidDetailWindow"};
inline constexpr Notice<> ResetSoliderAidDetailTablePos{"ResetSoliderAidDetailTablePos"};

}  // namespace KorvGame::EmbassyNotifyPublic
