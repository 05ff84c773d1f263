#pragma once
// Figures that walk along points: patrols for ever to and fro, others once, after which they go back to the pool.
//
//   auto* nav = MoveBase::Spawn<Nav>(villager, CityNavMgr::Instance()->Root());
//   nav->Nodes = MoveBase::Way({from, to});
//   nav->SetRatio(0.01f);
//   nav->Initialize();

#include <memory>
#include <string>
#include <vector>

#include "engine/SceneParts.h"
#include "util/Hotfix.h"

namespace KorvGame {

// Speeds are units a frame.
class MoveBase : public Component {
 public:
  using Points = std::shared_ptr<std::vector<Vec3>>;
  static Points Way(std::vector<Vec3> points);

  // A figure from the pool, whole and at rest, that walks in no other way. None for a model that can't be had.
  template <class Walker>
  static Walker* Spawn(SceneObject* model, SceneObject* root) {
    HOTFIX(model, root);
    SceneObject* figure = Take(model, root);
    return figure ? figure->GetOrAdd<Walker>() : nullptr;
  }

  static SceneObject* Take(SceneObject* model, SceneObject* root);  // the same, before it is told how to walk

  Points Nodes;  // in the world; perhaps shared with others. Their depth is set here

  // Starts at the first point. A figure without a picture or an animator, or without a way, stands still.
  virtual void Initialize();
  virtual void ResetBaseData();
  virtual float OnGetRatio() const;
  void ResetSpeed();
  void SetSortingOrder(int order);
  void Updated() override;

 protected:
  void UpdatePointsZPos();
  // Towards another point. False when it is where the figure stands.
  bool GoOn(int from, int to);
  void CalProportion(float length);
  void UpdatePos();
  void ChangeAnimState();
  bool IsArriveDestination() const;

  Ref<ModelAnimator> mAnimator;
  float mProportion = 0;  // of the way between two points, in a frame
  float mRatio = 0.015f;
  int mCurPointCount = 0, mNextPointCount = 1;
  int mTranslateCount = 0;  // frames since the last point
  int mSortingOrder = 0;
  std::string _animationName;

 private:
  const Vec3& From() const;
  const Vec3& To() const;
};

class Patrol : public MoveBase {
 public:
  float OnGetRatio() const override;
  void Updated() override;

 protected:
  void ResetBaseData() override;

 private:
  float mRatio = 0.005f;
  bool bForwardTraverse = true;
};

// Fades in on its way.
class Nav : public MoveBase {
 public:
  void SetRatio(float ratio);
  void Initialize() override;
  void Updated() override;

 protected:
  void ResetBaseData() override;

 private:
  int mAlphaCount = 0;
  Ref<ScenePicture> mRenderer;
};

}  // namespace KorvGame
