#pragma once
// What a figure that fights from afar looses at its target. It is only for the eye.

#include "assets/ResourceMgr.h"
#include "engine/Tween.h"

namespace KorvGame::Map {

enum class MissileType { None = 0, Arrow = 1, Rock = 2 };

class MissileSystem : public Bindable {
 public:
  static std::unique_ptr<MissileSystem> Of(MissileType type);  // none for None

  virtual std::string missilePath() const;
  virtual float shootDuration() const;                             // seconds between two
  virtual void Shoot(Vec2 startPos, Vec2 endPos, float interval);  // a series, at the kind's own interval
  virtual void Shoot(Vec2 startPos, Vec2 endPos) { HOTFIX(this, startPos, endPos); }  // one
  void Clear();  // all of its kind that are in the air

 protected:
  SceneObject* InitResObj();
  Tween* Fly(SceneObject* missile, Vec3 from, Vec2 to, Ease ease);  // and back to the pool

 private:
  void LoadResComplete(AssetResource& asset);
  void OnTimer();

  Asset AssetRes;
  int InstanceID = 0;
  Ref<SceneObject> missileObj;
  Vec2 missileStartPos, missileEndPos;
};

}  // namespace KorvGame::Map
