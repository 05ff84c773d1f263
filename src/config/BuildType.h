#pragma once
// Kinds of buildings, as numbered in the tables, and the states of one.

namespace KorvGame {

enum class BuildType {
  Null = 0,
  Castle = 1,
  Walls = 2,
  Depot = 3,
  Prison = 4,
  LionThrone = 5,
  Embassy = 6,
  Smithy = 7,
  HallOfWar = 8,  // 8 to 12 are barracks
  Cavalry = 9,
  Infantry = 10,
  Range = 11,
  Chariot = 12,
  WarLobby = 13,
  University = 14,
  WatchTower = 15,
  Market = 16,
  MedicalTent = 17,
  MilitaryTent = 18,  // 18 to 22 and the gold mine may stand several times
  Farm = 19,
  Sawmill = 20,
  IronMine = 21,
  SilverMine = 22,
  Hospital = 23,
  EventCenter = 25,
  TroopDetails = 27,
  WishingTree = 28,
  Tavern = 31,
  WonderLand = 32,
  HelpBar = 33,
  Merchant = 34,
  GoldMine = 35,
};

enum class CityState {
  Null = 0,  // going away
  Normal = 1,
  Construct = 2,
  ConstructImmediate = 3,  // newly shown finished; passes on at once
  Upgrade = 4,
  UpgradeImmediate = 5,  // reached a higher level without a phase that the client saw
  Dismantle = 6,
  DismantleImmediate = 7,
  Product = 8,
  Harvest = 9,
  Lock = 10,
};

}  // namespace KorvGame
