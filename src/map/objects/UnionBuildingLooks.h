#pragma once
// How an alliance building shows its state: in words over it, and by the pieces of its model and the work going on.

#include <vector>

#include "map/MapPiece.h"
#include "map/UnionBuildingEntity.h"

namespace KorvGame::Map {

// Its name, and its state below. A state that is set before the plate has loaded is shown then.
class UnionBuildingHUDComponent : public MapComponent<UnionBuildingEntity> {
 public:
  using MapComponent::MapComponent;

  void Init() override;
  void Refresh() override;
  void Destroy(bool isDestroyData) override;

  void UpdateHUDName();
  void UpdateHUDState(MapUnionBuildingState state);
  void UpdateMaginMineState(MapUnionBuildingGlobalState state);

 private:
  void LoadHUD();
  void LoadHUDResComplete();
  void ReleaseHUD();
  SceneText* FindLine(const char* name) const;

  MapUnionBuildingState buildState = MapUnionBuildingState::UnFinished;
  MapUnionBuildingGlobalState buildGlobalState = MapUnionBuildingGlobalState::UnFinished;
  Ref<SceneObject> hud;
  MapPiece hudObj;
  Ref<SceneText> nameTextMesh, stateTextMesh;
};

// The one effect under the model's "buildeffect".
class BuildEffectComponent : public MapComponent<UnionBuildingEntity> {
 public:
  using MapComponent::MapComponent;

  void Init() override;
  void Destroy(bool isDestroyData) override;
  void ReleaseEffect();

 protected:
  void LoadUnFinishedEffect();
  void LoadBuildingEffect();
  void LoadUnderDismantlingEffect();

 private:
  Ref<SceneObject> buildeffect;
  MapPiece effect_;
};

// Castles and towers are whole or damaged.
class UnionBuildingEffectComponent : public BuildEffectComponent {
 public:
  using BuildEffectComponent::BuildEffectComponent;
  void Init() override;
  void UpdateState(MapUnionBuildingState state);

 private:
  Ref<SceneObject> normal, damaged;
};

// Super mines stand still until they are built.
class UnionSuperMineEffectComponent : public BuildEffectComponent {
 public:
  using BuildEffectComponent::BuildEffectComponent;
  void Init() override;
  void UpdateState(MapUnionBuildingState state);
  void StartAnimators();
  void StopAnimators();

 private:
  std::vector<Ref<ModelAnimator>> animators;
};

// A magic mine has a look for each step, and counts down while it prepares and works.
class MagicMineEffectComponent : public BuildEffectComponent {
 public:
  using BuildEffectComponent::BuildEffectComponent;
  void Init() override;
  void UpdateState(MapUnionBuildingGlobalState state);
  void SetPrepUpdTxt(int RemainTime);

 private:
  void LoadUnderBuildingEffect();

  Ref<SceneObject> active, inactive, unfinished, finish, prepare;
  Ref<SceneText> PrepTxtMesh;
};

}  // namespace KorvGame::Map
