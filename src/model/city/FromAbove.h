#pragma once
// What the city's core needs of features beside it, and what it does without them.

#include <memory>
#include <optional>

#include "config/BuildType.h"
#include "core/Above.h"
#include "start/FromAbove.h"

namespace KorvGame {

class CityEntity;
class TimeInfo;
namespace PB::Proto {
class ItemsField;
class Progress;
}  // namespace PB::Proto

namespace Above {

// ---- told when the city stands ----
namespace WishTreeProxy { inline Operation<void()> SendWishTreeFreeNumReq; }

// ---- asked ----
namespace ActivityDataMgr { inline Operation<bool()> IsShowChristmasKeyGift; }
namespace NewbieGuideDataMgr {
inline Operation<bool(int guideID)> IsFinish;
inline Operation<bool(SceneObject* hit)> IsClickCityScene{[](SceneObject*) { return true; }};  // whether a tap counts
inline Operation<void()> CheckClickTarget;
inline Operation<int()> GetSelectBuild;  // the kind that the guide wants built now; 0: no matter
}

// The shop: whether the player has every subscription. The daily tasks: rewards that wait for him.
namespace DailyTaskDataCenter { inline Operation<int()> ReceiveBoxNum; }
// The activity centre: whether its list is known, and whether a reward there can be drawn.
namespace ActivityCenterDataMgr { inline Operation<bool()> HasList, HasReward; }
namespace OnLineGiftEntity { inline Operation<void(Component* gift)> OnClick; }

// ---- shown by the overview ----
namespace GiftBagDataMgr { inline Operation<std::shared_ptr<TimeInfo>()> onLineTimeInfo; }       // until the next gift
namespace WishTreeDataMgr { inline Operation<int()> FreeNum; }

// ---- what gold finishes at once ----

// ---- the shop ----

// ---- work that is sped up with items of the bag: where or what, the item, how many ----

}  // namespace Above
}  // namespace KorvGame
