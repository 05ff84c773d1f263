#pragma once
// What the city's core needs of features beside it, and what it does without them.

#include <memory>
#include <optional>

#include "config/BuildType.h"
#include "core/Above.h"
#include "start/FromAbove.h"

namespace KorvGame {

class BuffMgr;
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
// The technology that the university works on, and its time; 0 and none.
namespace TechMgr { inline Operation<std::pair<int, std::shared_ptr<const PB::Proto::Progress>>()> GetResearchingInfo; }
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

// The lion: where it is, 0 at home, and how its character looks; none where there is no lion, or just the model's looks.
// It raises the events with the new place and character.
namespace LionDataCenter {
inline Operation<std::optional<int>()> CurLionLocation;
inline Operation<std::shared_ptr<Texture>()> CurLionTexture;
inline Callbacks<int> OnLionLocationChange, OnLionCharacterChange;
}  // namespace LionDataCenter

namespace GlobalBuffMgr { inline Operation<bool(int cfgID)> HasGlobalBuff; }  // of the whole city

// ---- shown by the overview ----
namespace GiftBagDataMgr { inline Operation<std::shared_ptr<TimeInfo>()> onLineTimeInfo; }       // until the next gift
namespace WishTreeDataMgr { inline Operation<int()> FreeNum; }

// ---- boosts of single buildings, with their effects ----
namespace BuffMgr {
inline Operation<std::shared_ptr<KorvGame::BuffMgr>(CityEntity*)> Init;
inline Operation<void(KorvGame::BuffMgr*)> DestoryAllEffect;
}  // namespace BuffMgr
namespace EntityBuffMgr {
inline Operation<void(CityEntity*, int serverID)> AddToViewBuff;
inline Operation<int(int serverID)> EntityBuffNumByID;
inline Operation<std::optional<int>(int serverID)> GetBuffByEntityServerID;  // the seconds that it still has
}  // namespace EntityBuffMgr

// ---- what gold finishes at once ----
namespace TechMgr { inline Operation<int()> ResearchingTechId; }  // 0: none
namespace TechProxy { inline Operation<void(int techID)> SendResearchAtOnceReq; }
namespace EquipProxy { inline Operation<void(int forgeID)> SendEquipMakeAtOnceReq; }

// ---- the shop ----
namespace ShopProxy {
inline Operation<void()> SendGetUnProtectedResReq;
// A boost that is bought and used at once. Type 1: a building.
inline Operation<void(int objectID, int objectType, const PB::Proto::ItemsField&)> SendBuyUseBuffReq;
}  // namespace ShopProxy
namespace QuickBuyUseDataMgr { inline Operation<std::vector<int>()> GetOpenShoppingSubTypes; }

// ---- work that is sped up with items of the bag: where or what, the item, how many ----
namespace TechProxy { inline Operation<void(int techID, int itemID, int num)> SendUseItemOfSpeedUpResearchReq; }
namespace EquipProxy { inline Operation<void(int forgeID, int itemID, int num)> SendItemSpeedMakeEquipReq; }

// The lion at the player's side: what it adds to an attribute, by that one's name.
namespace LionDataCenter { inline Operation<int(const std::string& attribute)> GetCurLionAttr; }

}  // namespace Above
}  // namespace KorvGame
