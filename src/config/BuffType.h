#pragma once
// What a boost does, as BuffPB.Type numbers it.

namespace KorvGame {

enum class BuffType {
  None = -1,
  FoodConsumeReduce = 1,
  FoodSpeedUp = 2,
  WoodSpeedUp = 3,
  StoneSpeedUp = 4,
  IronSpeedUp = 5,
  ResGatherup = 6,
  SupExpedQueueLimit = 7,
  TroopAtkUp = 8,
  TroopDefUp = 9,
  DisguiseMaster = 10,
  Investigation = 11,
  ExtraBuildWorkder = 13,
  Vip = 14,
  WallBurn = 15,
  Anti_WarShield = 23,
  WarShield = 32,
};

constexpr int kNewcomerShield = 1202004;  // a row of BuffPB

}  // namespace KorvGame
