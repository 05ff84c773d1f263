#pragma once
// What stands on a tile. All tiles that one thing covers share its record.

#include <memory>
#include <string>

#include "engine/Delegate.h"
#include "model/map/Coordinate.h"

namespace KorvGame::Map {

class BaseMapEntity;

// Whose a thing is, and who holds it, as the player sees it.
enum class MapBelong { Neutrality = 0, Self = 1, Ally = 2, Enemy = 3, Allied = 4, NonAllied = 5 };
enum class MapOccupy { UnOccupy = 0, SelfOccupy = 1, AllyOccupy = 2, AllyOccupyAndSelfStationed = 3, EnemyOccupy = 4 };
enum class EntityOwnerStateType {
  None = 0,
  Own = 1,
  Friend = 2,
  Enemy = 3,
  NoOccu = 4,
  OwnOccu = 5,
  FriendlyOccu = 6,
  EnemyOccu = 7,
  additionalFun = 8,
  Count = 9
};
enum class MapEntityType {
  Undefine = -2,
  Empty = -1,
  Line = 0,
  ResourceField = 1,
  Castle = 2,
  Monster = 3,
  UnionBuilding = 4,
  MarchTent = 5,
  ResourceTower = 6,
  Throne = 7,
  ThroneDefender = 8,
  SpecialMonster = 9
};

struct BelongOccuyState {
  MapBelong MapBelongState = MapBelong::Neutrality;
  MapOccupy MapOccupyState = MapOccupy::UnOccupy;
  std::string ToString() const;
};

struct TileData {
  Ref<BaseMapEntity> MapEntity;
  int ServerID = 0;  // 0: nothing
  MapEntityType Type = MapEntityType::Line;
  int ChildType = 0;
  std::shared_ptr<Coordinate> CoordinateKXY;
  int TileID = 0;
  int OwnerID = 0;
  int UnionID = 0;
  int ZoneID = 0;
  int ConfigID = 0;
  int State = 0;
  EntityOwnerStateType m_ownerStateType = EntityOwnerStateType::NoOccu;
  std::shared_ptr<BelongOccuyState> BelongOccuyStateType;

  TileData() = default;
  explicit TileData(BaseMapEntity* entity);  // of a thing in the scene
  TileData(int zoneID, std::shared_ptr<Coordinate> coordinate) : CoordinateKXY(std::move(coordinate)), ZoneID(zoneID) {
    HOTFIX_CONSTRUCTED(this, zoneID, CoordinateKXY);
  }
  void Reset();         // whoever still holds it sees an empty tile
  bool IsGone() const;  // its thing was destroyed without a word
};
using TileDataPtr = std::shared_ptr<TileData>;

}  // namespace KorvGame::Map
