#pragma once
// What the server has told of the things on the kingdom's map. Every record makes a new one of these; the thing's
// entity holds the latest, and MapDataUtil::GetEntityVO finds it.

#include <map>
#include <memory>
#include <optional>

#include "fsm/Entity.h"
#include "model/map/TileData.h"
#include "protocol/MapRecords.pb.h"

namespace KorvGame::PB::Table {
class KingdomBuildPB;
class MonsterPB;
class WorldBuildPB;
class WorldPB;
class WorldResPB;
}  // namespace KorvGame::PB::Table

namespace KorvGame::Map {

class MapMarchQueueVO;
struct ResFieldGatherInfo;
using BitPlayerPtr = std::shared_ptr<const PB::Proto::BitPlayer>;

// Ids of a castle's states. Their value is the time when they end, or -1.
enum class MapEntityGlobalState {
  None = 0,
  Building = 1,
  Produce = 2,
  Damage = 4,
  Desmantle = 8,
  Burning = 15,
  Protecting = 32
};

// An alliance building's kind: the Child of its row.
enum class UnionBuildingType {
  UnionCastle = 1,
  UnionTower = 2,
  UnionMine = 3,
  UnionSuperFood = 4,
  UnionSuperWood = 5,
  UnionSuperiron = 6,
  UnionSuperSilver = 7
};
enum class MapUnionBuildingState {
  Normal = -1,
  UnFinished = 0,
  Finished = 1,
  Dismantling = 2,
  Garrison = 3,
  Produce = 4,
  Damaged = 6,
  Repairing = 7,
  Prepare = 8,
  UnderBuilding = 10,
  Active = 11,
  Collecting = 12  // what a garrisoned super mine shows
};
// A magic mine's. Finished: still charging; DeActived: charged.
enum class MapUnionBuildingGlobalState {
  UnFinished = 0,
  Finished = 1,
  Damaged = 2,
  DeActived = 3,
  Actived = 4,
  UnderBuilding = 5,
  Prepare = 8
};

// What all things on the map have.
struct IMapEntityVO {
  Vec2 TilePosition;        // the upper corner of what it covers
  BitPlayerPtr PlayerInfo;  // whose it is, or who holds it; may be none
  MapEntityType Type = MapEntityType::Line;
  std::shared_ptr<const PB::Table::WorldPB> WorldProp;  // never none for a thing that is shown
};
// How a thing stands towards the player. Once it is on the grid, its tiles share the pair.
struct IBelongOccuyState {
  std::shared_ptr<BelongOccuyState> BelongOccuyStateType;
};
struct IOwnerStateType {
  EntityOwnerStateType OwnerStateType = EntityOwnerStateType::None;
};

class BaseMapBuildVO : public IEntityVO, public IMapEntityVO {
 public:
  void SetServerData(const PB::Proto::MapEntity& data);  // the first one with a known row counts
  int Remain_defeat_num() const;                         // attacks that a camp can still take
  virtual void Ctor(const PB::Proto::MapEntity& data);

 protected:
  void LogNoSuchBuilding() const;

 private:
  int remain_defeat_num = 1;
  bool _ctored = false;
};

// A castle, a field or a tent.
class MapBuildingEntityVO : public BaseMapBuildVO, public IOwnerStateType, public IBelongOccuyState {
 public:
  MapBuildingEntityVO();

  BitPlayerPtr ExecutorPlayerInfo;
  std::shared_ptr<const PB::Table::WorldResPB> ResProp;  // a field's
  std::shared_ptr<ResFieldGatherInfo> GatherInfo;        // once it was tapped, and the server has answered
  std::map<int, int> stateDic;

  bool IsSelf() const;
  bool IsUnion() const;  // of the player's alliance
  bool IsProtected() const;
  bool IsBurning() const;
  void SetProtectedRemove();  // before the server says so

 protected:
  void Ctor(const PB::Proto::MapEntity& data) override;

 private:
  bool IsIn(MapEntityGlobalState state) const;
};

// A pack of wild beasts, or a camp.
class MonsterEntityVO : public BaseMapBuildVO {
 public:
  std::shared_ptr<const PB::Table::MonsterPB> MonsterType;  // may be none

 protected:
  void Ctor(const PB::Proto::MapEntity& data) override;
};

// An alliance's castle, tower or mine. PlayerInfo names the alliance.
class UnionBuildingEntityVO : public BaseMapBuildVO, public IOwnerStateType, public IBelongOccuyState {
 public:
  static constexpr int kActiveUntil = 4, kPreparedAt = 8;  // states whose value is a time

  ~UnionBuildingEntityVO() override;

  BitPlayerPtr ExecutorPlayerInfo;  // who garrisons it, or works there
  std::shared_ptr<const PB::Table::WorldBuildPB> worldBuildProp;
  std::shared_ptr<const PB::Table::WorldResPB> UnionresPB;  // a super mine's, once it is begun
  std::optional<int> PowerPoint;                            // a magic mine's charge
  std::map<int, int> StateKVS;
  MapUnionBuildingState UnionBuildingState = MapUnionBuildingState::UnFinished;
  MapUnionBuildingGlobalState GlobalState = MapUnionBuildingGlobalState::UnFinished;
  int UnionCastleLv = 0;

  bool IsSelfCollecting() const;
  void RefreshBelongOccuyState(TileData& tile);  // by the player's marches as they are now
  void OnMarchQueueChangedEvent(const std::vector<std::shared_ptr<MapMarchQueueVO>>& queues);
  void Dispose();  // follows the marches no longer

 protected:
  void Ctor(const PB::Proto::MapEntity& data) override;

 private:
  bool isFollowing_ = false;
};

// The throne, or one of its guards.
class KingdomBuildingVO : public BaseMapBuildVO, public IBelongOccuyState {
 public:
  std::shared_ptr<const PB::Table::KingdomBuildPB> KingdomBuildProp;

 protected:
  void Ctor(const PB::Proto::MapEntity& data) override;
};

// Who holds a resource tower, as the player sees it in the contest's present step.
enum class ResTowerIconState { NoOwner = 0, Self = 1, Ally = 2, AllyAndSelf = 3, Enemy = 4, Sleep = 5, Alloting = 6 };

// A resource tower.
class ResTowerEntityVO : public BaseMapBuildVO {
 public:
  static constexpr int kFighting = 53, kSettled = 54;  // ids of FightSureState

  BitPlayerPtr OccupyPlayerInfo;
  bool SelfGarrison = false;  // as of the last tap
  std::shared_ptr<const PB::Table::KingdomBuildPB> KingdomBuildProp;
  std::optional<PB::Proto::AttrKV> FightSureState;  // this tower's own fight, and when that state ends

  bool IsSettled() const;

 protected:
  void Ctor(const PB::Proto::MapEntity& data) override;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::BaseMapBuildVO, Map::KingdomBuildingVO, Map::MapBuildingEntityVO, Map::MapUnionBuildingGlobalState,
    Map::MapUnionBuildingState, Map::MonsterEntityVO, Map::ResTowerEntityVO, Map::ResTowerIconState,
    Map::UnionBuildingEntityVO, Map::UnionBuildingType;
}
