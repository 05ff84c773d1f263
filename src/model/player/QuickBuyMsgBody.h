#pragma once
// What a window sends when something is short: the player may use what he has of that kind, or buy it.
//
//   auto msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::Food);
//   msg->ownNum = ..., msg->needNum = ...;
//   SendNotification(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);

#include <memory>
#include <optional>
#include <string>

#include "core/Notice.h"
#include "state/LevelUpVO.h"

namespace KorvGame {

// What items are good for: 1100 more than ItemPB.Subtypes of the counters that they fill.
namespace ItemSubType {
enum Type : int {
  unDefined = -1,
  Food = 1101,
  Wood = 1102,
  Iron = 1103,
  Silver = 1104,
  VipExp = 1107,
  LordExp = 1111,
  LionExp = 1112,
  LordPhyPower = 1114,
  LionEvil = 1118,
  WishTreeStone = 1119,
  PveTrialStone = 1120,
  VipTime = 1209,
  // Those that do something special.
  Portrait = 4001,
  LordName = 4002,
  MoveToAlliance = 4004,
  MoveAtRandom = 4005,
  LionName = 4006,
};
bool IsLearnt(int subType);  // such items raise a level, and it is the last one
}  // namespace ItemSubType

// Items that move the castle: to a place of his choice, and to the alliance's leader.
namespace MoveItem {
enum Id : int { Anywhere = 1102029, ToLeader = 1102031 };
}

// What the alliance is told when it is asked for the missing resource.
struct MarketTriple {
  enum Reason { Upgrade = 1, Training = 2, Research = 3 };
  int reason = 0, level = 0, productId = 0;
};

class QuickBuyMsgBody {
 public:
  explicit QuickBuyMsgBody(int sub_type, bool levelUpItem = false, std::optional<MarketTriple> marketInfo = {});

  int subType = ItemSubType::unDefined;
  std::string title;                       // the name of what such items add to
  int ItemDataID = 0;                      // and its id; below 0 when there is none
  int ownNum = 0, needNum = 0;             // needNum 0: as much as he likes
  std::optional<MarketTriple> MarketInfo;  // none: the alliance can't help
  std::optional<LevelUpVO> lvlUpVO;        // for experience
};

namespace QuickBuyUseNotifyPub {
inline constexpr Notice<std::shared_ptr<QuickBuyMsgBody>> OPEN_QUICKBUYUSE_WINDOW{"open_quickbuyuse_window"};
inline constexpr Notice<std::shared_ptr<QuickBuyMsgBody>> UPDATE_QUICKBUYUSE_WINDOW{"update_quickbuyuse_window"};
}  // namespace QuickBuyUseNotifyPub

}  // namespace KorvGame
