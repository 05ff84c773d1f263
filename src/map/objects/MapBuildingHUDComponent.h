#pragma once
// What hangs over a castle: name plate, level, shield and fire. And over a field: its level, and who gathers there.

#include "map/MapPiece.h"
#include "map/objects/MapResFieldFSMComponent.h"

namespace KorvGame::Map {

class MapBuildingHUDComponent : public MapComponent<MapBuildingEntity> {
 public:
  using MapComponent::MapComponent;

  void Init() override;
  void Refresh() override;
  void Destroy(bool isDestroyData) override;

  void UpdateCastleInfoHUD();
  void UpdateCastleLevelHUD();
  void UpdateShield();
  void UpdateFire();
  void UpdateResFieldLevelHUD();
  void ChangeResFieldOccupyStateHUD(ResFieldState state);

 private:
  bool Is(MapEntityType kind) const;
  void InitCastle();
  void InitField();
  void LoadShieldAndFire();
  void UpdateFlagAndSpyMark(const MapBuildingEntityVO& castle, float nameWidth);
  void ShowLevel(const char* label);
  void OnReconInfoChange(int entityID, bool hasInfo);
  void OnUnionChanged(int unionId);

  Ref<SceneObject> transHUDInfo, transHUDLevel, transHUDResOccupyState, transShield, transFire;
  MapPiece hudObjInfo, hudObjLevel, hudResOccupyState, shieldObj, fireEffect, flag_;
  ResFieldState fieldState_ = ResFieldState::IdleState;  // for marks that arrive after it was chosen
};

}  // namespace KorvGame::Map
