/*
 * Sends series of arrows or rocks from one point to another. The Shoot with an interval notes both
 * ends and loads the model; once loaded, a timer calls the Shoot with two arguments, which each
 * kind overrides. That one takes an object from the pool, poses it and lets Fly move it and give
 * it back.
 */
#include "map/marches/MissileSystem.h"

#include "assets/PoolMgr.h"
#include "map/MapEntityMgr.h"
#include "map/March.h"
#include "map/marches/FootPrintEntity.h"
#include "util/ComUtil.h"

namespace KorvGame::Map {

// Its nose dips on the way.
class ArrowMissileSystem : public MissileSystem {
 public:
  using MissileSystem::Shoot;
  std::string missilePath() const override {
    HOTFIX(this);
    return "Prefabs/Scene/Map/Troops/Arrow";
  }
  void Shoot(Vec2 startPos, Vec2 endPos) override {
    HOTFIX(this, startPos, endPos);
    SceneObject* arrow = InitResObj();
    if (!arrow) return;
    arrow->SetLocalScale({0.6f, 0.6f, 1});
    // The sign follows the direction so that the nose starts upward either way: to the right an
    // angle of 0 turns from 20 to -20, to the left 180 turns from 160 to 200.
    const float angle = DegreesOf(endPos - startPos), dip = endPos.x < startPos.x ? -20 : 20;
    arrow->SetLocalRotation({0, 0, angle + dip});
    // This takes half a second and the flight a whole one, so the nose has finished turning
    // midway.
    RotationTween::Make(arrow, {0, 0, angle + dip}, {0, 0, angle - dip}, 0.5f, Ease::InOutCubic)->SetEnabled(true);
    Fly(arrow, {startPos.x, startPos.y, MarchRootEntity::kDepth}, endPos, Ease::InOutCubic);
  }
};

// It spins.
class RockMissileSystem : public MissileSystem {
 public:
  using MissileSystem::Shoot;
  std::string missilePath() const override {
    HOTFIX(this);
    return "Prefabs/Scene/Map/Troops/Rock";
  }
  float shootDuration() const override {
    HOTFIX(this);
    return 1;
  }
  void Shoot(Vec2 startPos, Vec2 endPos) override {
    HOTFIX(this, startPos, endPos);
    SceneObject* rock = InitResObj();
    if (!rock) return;
    rock->SetLocalScale({0.8f, 0.8f, 1});
    // Five degrees are added at each step of the tween, so the speed of the spin depends on how
    // often it steps.
    const auto spin = [rock](float) { rock->SetLocalRotation(rock->LocalRotation() + Vec3{0, 0, 5}); };
    Fly(rock, startPos, endPos, Ease::Linear)->onStep.Add({rock, spin});
  }
};

// Callers must expect null for a type that is neither arrow nor rock.
std::unique_ptr<MissileSystem> MissileSystem::Of(MissileType type) {
  HOTFIX(type);
  if (type == MissileType::Arrow) return std::make_unique<ArrowMissileSystem>();
  if (type == MissileType::Rock) return std::make_unique<RockMissileSystem>();
  return nullptr;
}

std::string MissileSystem::missilePath() const {
  HOTFIX(this);
  return "";
}

float MissileSystem::shootDuration() const {
  HOTFIX(this);
  return 0.5f;
}

void MissileSystem::Shoot(Vec2 startPos, Vec2 endPos, float interval) {
  HOTFIX(this, startPos, endPos, interval);
  // Kept in fields because the timer needs them after loading. Another call replaces them for a
  // series that is still running.
  missileStartPos = startPos;
  missileEndPos = endPos;
  ResourceMgr::Instance()->LoadAsync(missilePath(), {this, &MissileSystem::LoadResComplete});
}

void MissileSystem::LoadResComplete(AssetResource& asset) {
  HOTFIX(this, asset);
  if (!asset.resObj) return Debuger::LogError("Entity ResLoad Error Path=>" + asset.path);
  AssetRes = asset.resObj;
  // The id is the pool's key for this model. Taking, returning and clearing must all use the same
  // one.
  InstanceID = AssetRes.InstanceId();
  TimeDataMgr::Instance()->RepeatFunc({this, &MissileSystem::OnTimer}, shootDuration(), 0, /*destroy=*/2.8f);
}

void MissileSystem::OnTimer() {
  HOTFIX(this);
  Shoot(missileStartPos, missileEndPos);
}

SceneObject* MissileSystem::InitResObj() {
  HOTFIX(this);
  missileObj =
      ObjectPool::PoolMgr::Instance()->InitPool(InstanceID, AssetRes.As<SceneObject>(), PoolType::MapArrowMissile);
  // They hang under the root of all marches and not under the figure that shot them.
  ComUtil::AttachIdentity(MapEntityMgr::MapMarchRoot(), missileObj.Get());
  return missileObj.Get();
}

Tween* MissileSystem::Fly(SceneObject* missile, Vec3 from, Vec2 to, Ease ease) {
  HOTFIX(this, missile, from, to, ease);
  missile->SetPosition(from);
  // The start is set in world space, but the tween is given a place local to the parent, so the
  // target is converted when there is one.
  Tween* flight = PositionTween::Begin(missile, missile->Parent() ? missile->Parent()->ToLocal(to) : Vec3(to), 1, ease);
  // The id is copied into the callback, which therefore doesn't touch this object when the flight
  // ends.
  flight->onFinished.Add({missile, [missile, id = InstanceID] {
                            ObjectPool::PoolMgr::Instance()->ReleasePool(id, missile, PoolType::MapArrowMissile);
                          }});
  return flight;
}

void MissileSystem::Clear() {
  HOTFIX(this);
  // Releases by id alone, which covers more than the one object missileObj remembers. That
  // reference only tells whether there is something to clear.
  if (missileObj) ObjectPool::PoolMgr::Instance()->ReleasePool(InstanceID, PoolType::MapArrowMissile);
}

}  // namespace KorvGame::Map
