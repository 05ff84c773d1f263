#pragma once
// A castle, a field or a tent on the map.

#include "map/BaseMapEntity.h"
#include "model/map/ResFieldGatherInfo.h"

namespace KorvGame::PB::Proto {
class MapEvent;
}

namespace KorvGame::Map {

class MapBuildingHUDComponent;
class MapBuildingLogicComponent;
class MapResFieldFSMComponent;

class MapBuildingEntity : public MapEntityOf<MapBuildingEntityVO> {
 public:
  Ref<MapBuildingLogicComponent> Logic;

  void UpdateEntity(VOPtr vo) override;
  TileDataPtr UpdateTileData() override;
  void Destroy(bool isDestroyData) override;
  void PlayCastleMove(bool isShow);  // the effect ends by itself, too

 protected:
  void InitEntity() override;

 private:
  void UpdateCastle(const MapBuildingEntityVO& before, const MapBuildingEntityVO& now);
  void UpdateField(const std::shared_ptr<MapBuildingEntityVO>& vo);

  Ref<MapBuildingHUDComponent> hud;       // not of tents
  Ref<MapResFieldFSMComponent> fieldFsm;  // of fields
};

// A tap opens the menu; of a field the server is asked what it holds.
class MapBuildingLogicComponent : public MapComponent<MapBuildingEntity, IEntityClick> {
 public:
  using MapComponent::MapComponent;

  void Init() override;
  void Destroy(bool isDestroyData) override;
  void OnClick(const TileDataPtr& tileData) override;
  void OnQueryResField(const std::shared_ptr<ResFieldProductionInfo>& info);
  void OnMapEvent(const PB::Proto::MapEvent& event);

 private:
  void ClickField(const MapBuildingEntityVO& field);

  Ref<MapResFieldFSMComponent> fieldFsm;
  std::shared_ptr<const ItemPB> ResFieldItemPB;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapBuildingEntity;
}
