/*
 * Gathers the asset paths and scene depths of the map in structs that hold only static constexpr
 * members, so they are used by name, without an instance. The tile loader takes two of them:
 * MapDataPath for its packed numbers and TileTerrianPath as the prefix of its numbered models. The
 * paths are plain literals, so a misspelt one still compiles and shows up only when the asset is
 * loaded.
 */
#pragma once
// Where the map's templates are. What ends in "/" is a folder, to which a model's name is added.

namespace KorvGame {

struct MapControlObjPath {
  static constexpr const char* MapPath = "Prefabs/Scene/Map/Ground/Map";
  static constexpr const char* MapGround = "Prefabs/Scene/Map/Ground/MapGround";
};

// Whole paths and folders are mixed here: Archer can be loaded as it stands, while Monster, Build,
// KingdomBuild and UnionBuild are incomplete until a name follows.
struct MapEntityPath {
  static constexpr const char* GatherPath = "Prefabs/Scene/Map/Troops/Gather";
  static constexpr const char* InvestigatePath = "Prefabs/Scene/Map/Troops/Scout";
  static constexpr const char* Archer = "Prefabs/Scene/Map/Troops/Archer";
  static constexpr const char* Cavalry = "Prefabs/Scene/Map/Troops/Cavalry";
  static constexpr const char* Chariot = "Prefabs/Scene/Map/Troops/Chariot";
  static constexpr const char* Infantry = "Prefabs/Scene/Map/Troops/Infantry";
  static constexpr const char* ArrowPath = "Prefabs/Scene/Map/Troops/Arrow";
  static constexpr const char* RockPath = "Prefabs/Scene/Map/Troops/Rock";
  static constexpr const char* KingdomBorder = "Prefabs/Scene/Map/Ground/KingdomBorder";
  static constexpr const char* Selection = "Prefabs/Scene/Map/Ground/Selection";
  static constexpr const char* PlaceUnit = "Prefabs/Scene/Map/Ground/PlaceUnit";
  static constexpr const char* ShieldBlue = "Prefabs/Scene/Map/Ground/ShieldBlue";
  static constexpr const char* ZoneBorder = "Prefabs/Scene/Map/Ground/ZoneBorder";
  static constexpr const char* March = "Prefabs/Scene/Map/Ground/March";
  static constexpr const char* MarchFootPrint = "Prefabs/Scene/Map/Ground/MarchFootPrint";
  static constexpr const char* Monster = "Prefabs/Scene/Map/Monster/";
  static constexpr const char* Build = "Prefabs/Scene/Map/Build/";
  static constexpr const char* KingdomBuild = "Prefabs/Scene/Map/KingdomBuild/";
  static constexpr const char* UnionBuild = "Prefabs/Scene/Map/UnionBuild/";
};

struct MapGuidePath {
  static constexpr const char* MapGuide = "Prefabs/Scene/MapGuide/MapGuide";
};

// UnionFlag and LionHead are the two folders among these; the others each name one template.
struct MapHUDPath {
  static constexpr const char* CastleInfoHUD = "Prefabs/Scene/Map/HUD/CastleInfoHUD";
  static constexpr const char* CastleLevelHUD = "Prefabs/Scene/Map/HUD/CastleLevelHUD";
  static constexpr const char* ResFieldLevelHUD = "Prefabs/Scene/Map/HUD/ResFieldLevelHUD";
  static constexpr const char* ResFieldOccupyStateHUD = "Prefabs/Scene/Map/HUD/ResFieldOccupyStateHUD";
  static constexpr const char* MonsterInfoHUD = "Prefabs/Scene/Map/HUD/MonsterInfoHUD";
  static constexpr const char* UnionBuildingHUD = "Prefabs/Scene/Map/HUD/UnionBuildingHUD";
  static constexpr const char* ResTowerOccupyStateHud = "Prefabs/Scene/Map/HUD/ResTowerOccupyStateHud";
  static constexpr const char* UnionFlag = "Prefabs/Scene/Map/Flag/";
  static constexpr const char* EnemyLionFrame = "Prefabs/Scene/Map/HUD/LionFrame/enemyLionFrame";
  static constexpr const char* FriendLionFrame = "Prefabs/Scene/Map/HUD/LionFrame/friendLionFrame";
  static constexpr const char* SelfLionFrame = "Prefabs/Scene/Map/HUD/LionFrame/selfLionFrame";
  static constexpr const char* LionHead = "Prefabs/Scene/Map/HUD/LionHead/";
  static constexpr const char* ResTowerHUD = "Prefabs/Scene/Map/HUD/ResTowerHUD";
};

// Depths in the scene.
struct MapLayerDefualt {
  // A smaller depth lies in front, as in MapTileDataJsonLoader::Place, so Selection at -15 covers
  // Army at -13, which covers ArmyLine at -12.
  static constexpr float Army = -13;
  static constexpr float ArmyLine = -12;
  static constexpr float Selection = -15;
};

struct MapSceneDataPath {
  // Despite its ending, the loader doesn't take the content as plain text: it unpacks it with zlib
  // first and then reads the numbers.
  static constexpr const char* MapDataPath = "Prefabs/Scene/Map/MapData/Data.txt";
};

struct MapTerrianPath {
  // The loader appends the ids 1 to 50, so model 7 comes from "Prefabs/Scene/Map/TileObj/7".
  static constexpr const char* TileTerrianPath = "Prefabs/Scene/Map/TileObj/";
};

}  // namespace KorvGame
