// The words that all activities share: their numbers, what opens them, and the states of their rewards.
#pragma once

#include <string>

#include "util/OrderedMap.h"

namespace KorvGame {

// The rows of ActivityDataTable; the server names activities by the same numbers.
namespace ActivityType {
enum Type : int {
  GoldAct = 1,
  SignIn7Days = 2,
  PowerReward7Day = 3,
  CastleLvReward = 4,
  ExchangeGift = 5,
  ToFacebook = 6,
  ActSeven = 7,
  ActPveRank = 8,
  ActMagic = 9,
  ActResTower = 10,
  ActAccCost = 11,
  GoldAccumu = 21,
  ResourceAccumu = 22,
  FoodAccumu = 23,
  WoodAccumu = 24,
  IronAccumu = 25,
  SilverAccumu = 26,
  AllTimeSpeed = 27,
  BuildTimeSpeed = 28,
  TechTimeSpeed = 29,
  SoldierTimeSpeed = 30,
  ShareActivity = 32,
  LoopExchange = 33,
  LoopExchangeOne = 34,
  LoopExchangeTwo = 35,
  LoopExchangeThree = 36,
  LoopExchangeFoue = 37,
  LoopExchangeFive = 38,
  StaminaUseAccumu = 39,
  ChristmasSevenDay = 40,
  LuckyDrawActivity = 41,
};
}  // namespace ActivityType

// A red mark of which the server remembers whether the player has looked at what it marks.
namespace ActivityGiftRedType {
enum Type : int {
  GOLD_ACTIVITY = 0,
  PVE_ACTIVITY = 1,
  GOLD_CONSUME_ACTIVITY = 2,
  RES_CONSUME_ACTIVITY = 3,
  MONSTER_CARD_GIFT = 4,  // the month card
  LUCKY_DRAW_ACTIVITY = 5
};
}

// Of a chest of the great deeds or of the wheel.
namespace DrawState {
enum Type : int { Locked = 1, Claimable = 2, Claimed = 3 };
}

// Of a milestone.
enum class FetchedState { CanFetch = 0, CanNotFetch = 1, HaveFetched = 2 };

// The stages of the great deeds.
enum class GoldActivityType {
  None = 100,
  ResourceMining = 101,
  ImprovePower = 102,
  KillMonster = 103,
  TrainTroops = 104,
  KillEnemy = 105
};

// GoldActivityRewardPB.Type
enum class GoldActivityBoxType {
  None = 0,
  StageAward = 1,
  UnionStageAward = 2,
  SubRankingReward = 3,
  TotalRankingReward = 4
};

struct ActivityMsgMap {
  // The notification that opens an activity.
  static const OrderedMap<int, std::string> MsgDic;
};

struct ActivityTexPath {
  static constexpr const char* Path = "Textures/Activity/";
};

}  // namespace KorvGame
