#pragma once
// The map's rules as the player sees it: whose a thing is, who holds it, what state it is in and what it is called.

#include <memory>
#include <string>

#include "model/map/MapEntityVO.h"

namespace KorvGame::Map {

class MarchRootVO;
enum class MarchActionType;
enum class MarchStepType;

// The colour of a march's line.
enum class FootPrintType { Self = 0, Alliance = 1, Enemy = 2, OtherPlayer = 3, ResTower = 4 };

class MapDataUtil {
 public:
  using BitPlayer = PB::Proto::BitPlayer;
  using Pair = std::shared_ptr<BelongOccuyState>;  // always a new one

  // ---- what the scene knows; none outside the map ----
  template <class VO = BaseMapBuildVO>
  static std::shared_ptr<VO> GetEntityVO(int serverID) {
    HOTFIX(serverID);
    return std::dynamic_pointer_cast<VO>(FindEntityVO(serverID));
  }
  static std::shared_ptr<MarchRootVO> FollowedMarchVO();  // by the camera

  // ---- whose it is, and who holds it; a player or a thing may be none ----
  static Pair GetMapBelongOccuyState(const BitPlayer* player, MapEntityType type);
  static Pair GetMapCastleBelongOccuyState(const MapBuildingEntityVO* vo);
  static Pair GetMapArmyBelongOccuyState(const BitPlayer* player);
  // In these three, two players without an alliance count as allies.
  static Pair GetUnionBuildingBelongOccuyState(const UnionBuildingEntityVO* vo);
  static Pair GetSuperMineBelongOccuyState(const UnionBuildingEntityVO* vo);
  static Pair GetKingdomBuildingBelongOccuyState(const KingdomBuildingVO* vo);
  static EntityOwnerStateType GetOwnerStateFromPlayerInfo(const BitPlayer* player, MapEntityType type);

  // ---- alliance buildings ----
  static MapUnionBuildingState GetUnionBuildingState(const UnionBuildingEntityVO* vo);
  static MapUnionBuildingGlobalState GetMagicMineGlobalState(const UnionBuildingEntityVO* vo);
  static int GetMagicMineMaxChargeValue();  // -1 when the tables don't say
  static std::string GetUnionBuildingStateStr(MapUnionBuildingState state);
  static std::string GetUnionBuildingGlobalStateStr(MapUnionBuildingGlobalState state);
  static bool IsUnionSuperMine(const UnionBuildingEntityVO* vo);
  static bool IsUnionSuperMine(int childType);
  static bool IsUnionMine(int childType);
  static bool IsUnionCastleOrTower(int childType);
  static bool IsManorableBuilding(const UnionBuildingEntityVO* vo);  // claims land
  static int GetUnionCastleTexture(int level);                       // 1 to 3

  // ---- marches ----
  static FootPrintType GetFootPrintType(const MarchRootVO* march);
  static MarchStepType GetMarchStepType(const MapMarchQueueVO* queueEntry);
  static MarchStepType GetMarchStepType(const MarchRootVO* march);
  static bool IsAttackAction(MarchActionType actType);

  // ---- tiles ----
  static MapEntityType HandleTileType(Vec2 tilePos);  // Empty for what is no thing
  static void HandleClickType(const TileDataPtr& tileData);
  static int GetMapTileTerrianTypeId(int x, int y);
  static bool IsCampsite(const PB::Table::WorldPB& row);
  // What stands there, in words. Players' names are as they typed them: escape them for a label.
  static std::string HandlePosInfo(Vec2 tilePos, int& cfgID, std::string& PlayerName);
  static std::string AsmLocalCoorShr(int CfgID, const std::string& PlayerName, const std::string& uname);
  // Leans a model that looks that way towards the viewer.
  static void Get3DEntityRotation(SceneObject* obj, Vec3 dir);

  // ---- who was tapped: the followed march's owner, else the tile's ----
  static int GetCurrentClickedPalyerID();  // 0: nobody
  static bool GetCurrentClickedPalyerCastle(int& level, int& id, std::string& playerName, Vec2& tilePos);
  static int GetMyselfCastleLevel();  // -1 while it is not on the map

 private:
  static std::shared_ptr<BaseMapBuildVO> FindEntityVO(int serverID);
  static inline int magicMaxChargeValue = -1;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::FootPrintType, Map::MapDataUtil;
}
