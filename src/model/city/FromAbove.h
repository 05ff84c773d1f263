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
namespace Purchaser { inline Operation<void()> StartReissueOrder; }
namespace AndroidMyActivity { inline Operation<void()> StartQueryFinishedOrder; }

// ---- asked ----
namespace ActivityDataMgr { inline Operation<bool()> IsShowChristmasKeyGift; }
namespace NewbieGuideDataMgr {
inline Operation<bool(int guideID)> IsFinish;
inline Operation<bool(SceneObject* hit)> IsClickCityScene{[](SceneObject*) { return true; }};  // whether a tap counts
inline Operation<void()> CheckClickTarget;
inline Operation<int()> GetSelectBuild;  // the kind that the guide wants built now; 0: no matter
}

// The shop: whether the player has every subscription. The daily tasks: rewards that wait for him.
namespace SubscribeMediator { inline Operation<bool()> HasBuyAll{[] { return true; }}; }
namespace DailyTaskDataCenter { inline Operation<int()> ReceiveBoxNum; }
// The activity centre: whether its list is known, and whether a reward there can be drawn.
namespace ActivityCenterDataMgr { inline Operation<bool()> HasList, HasReward; }
namespace OnLineGiftEntity { inline Operation<void(Component* gift)> OnClick; }

// ---- shown by the overview ----
namespace GiftBagDataMgr { inline Operation<std::shared_ptr<TimeInfo>()> onLineTimeInfo; }       // until the next gift
namespace WishTreeDataMgr { inline Operation<int()> FreeNum; }

// ---- what gold finishes at once ----
namespace EquipProxy { inline Operation<void(int forgeID)> SendEquipMakeAtOnceReq; }

// ---- the shop ----
namespace ShopProxy {
inline Operation<void()> SendGetUnProtectedResReq;
// A boost that is bought and used at once. Type 1: a building.
inline Operation<void(int objectID, int objectType, const PB::Proto::ItemsField&)> SendBuyUseBuffReq;
}  // namespace ShopProxy

// ---- work that is sped up with items of the bag: where or what, the item, how many ----
namespace EquipProxy { inline Operation<void(int forgeID, int itemID, int num)> SendItemSpeedMakeEquipReq; }

}  // namespace Above
}  // namespace KorvGame
