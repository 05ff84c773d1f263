#pragma once
// One figure of an army.

#include "engine/SceneParts.h"
#include "engine/Tween.h"
#include "fsm/NpcEntity.h"
#include "map/marches/MarchFSMComponent.h"
#include "map/marches/MissileSystem.h"

namespace KorvGame::Map {

class ArmyEntity;

// What the figures of one type look like, and what they throw.
struct ArmyData {
  std::string PrefabPath;
  float UnitLocalScale = 1;
  MissileType ArmyMissile = MissileType::None;
};

// Plays the walking or the striking clip for the way that a figure faces.
class ArmyAnimationComponent : public IEntityComponent {
 public:
  explicit ArmyAnimationComponent(ArmyEntity* owner);
  Ref<ModelAnimator> MAnimator;
  Vec2 TileDir;

  void Init() override;
  void Refresh() override;
  void Update() override { HOTFIX(this); }
  void Destroy(bool isDestroyData) override;
  void StartAnimator(Vec2 dir, MarchState state);
  ArmyAnimationComponent& SetDir(Vec2 dir);
  ArmyAnimationComponent& SetState(MarchState state);
  void PlayAnimatorByDir();

 private:
  Ref<ArmyEntity> EntityOwner;
  Ref<NpcAniMonoBinding> _npcAniMono;
  MarchState _state = MarchState::Move;
  std::string _animationName;
};

class ArmyEntity : public NpcEntity {
 public:
  ArmyEntity(MarchRootEntity* root, ArmyData data);
  Ref<MarchRootEntity> rootEntity;

  void Create(MarchRootVOPtr vo, LoadComplete loadComplete) override;
  void UpdateEntity(MarchRootVOPtr vo) override;
  void Hide() override;  // clear, not off
  void Show() override;
  void Destroy(bool isDestroyData) override;

  void FadeIn(float delay);
  void FadeOut(float delay);
  void SetPosition(Vec2 place);
  void Rotate(Vec2 dir, MarchState state);
  void Attack(Vec2 deltaPos, float radius);  // runs there, and strikes
  void MissileAttack();
  void InitAnimator();

 protected:
  std::string GetResPath() override;
  void InitEntity() override;
  void StartEntity() override;

 private:
  ScenePicture* Picture() const;
  void Fade(float from, float to, float delay);

  ArmyData armydata;
  Ref<ArmyAnimationComponent> animControl;
  std::unique_ptr<MissileSystem> missileSystem;
  Ref<Tween> faderTweener;
  std::pair<std::string, int> sortingBefore_;  // the city's walkers are the same pooled figures
};

}  // namespace KorvGame::Map
