#pragma once

namespace KorvGame::Map {

// What the march window is opened for.
enum class MarchWindowType {
  None = 0,  // the tapped tile tells
  AttackMonster = 1,
  AttackPlayer = 2,
  AttackResField = 3,
  CollectResource = 4,
  MassAttack = 5,
  JoinMassAttack = 6,
  MassAid = 7,
  JoinMassAid = 8,
  PVEStageAttack = 9,
  BuildUnionBuilding = 10,
  GarrisonSoliders = 11,
  Reinforce = 12,
  DesmantleUnionBuilding = 13,
  InvestMagicMine = 14,
  BeginGroupMonster = 15,
  JoinGroupMonster = 16,
  ResourceTower = 17  // only for the time of the way
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MarchWindowType;
}
