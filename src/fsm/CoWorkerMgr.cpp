/*
 * Spawns eight figures, one a frame, that walk between DstVec and points on a circle around it.
 * CreateWorker keeps the sense of the walk and starts Create, which calls Add for each side.
 * Model, place and radius are read anew for each figure, so they must be set beforehand and hold
 * until the last one.
 */
#include "fsm/CoWorkerMgr.h"

#include "fsm/AIUtil.h"
#include "fsm/MoveBase.h"
#include "scenes/SceneMgr.h"

namespace KorvGame {

SceneObject* CoWorkerMgr::ResObj() const {
  HOTFIX(this);
  return resObj_.Get();
}
void CoWorkerMgr::SetResObj(SceneObject* model) {
  HOTFIX(this, model);
  resObj_ = model;
}

void CoWorkerMgr::CreateWorker(bool WorkerIn, SceneObject* root) {
  HOTFIX(this, WorkerIn, root);
  mWorkerIn = WorkerIn;
  StartRoutine(Create(root, /*isCity=*/!root));
}

// The player may have left by then.
Routine CoWorkerMgr::Create(Ref<SceneObject> root, bool isCity) {
  HOTFIX_ROUTINE(this, root, isCity);
  for (const SinCosPair& side : AIUtil::SinCosPairs) {
    // Looked up again after each wait, because the scene may have changed; outside the city the
    // routine ends.
    if (isCity)
      root = SceneMgr::Instance()->CurrSceneType() == SceneType::City ? World::FindTagged("CityNav") : nullptr;
    if (!root) co_return;
    // With a radius of 2, the second side, at 45 degrees, lies at (1.41, 1.41) from the place.
    Add(Vec3(side.CosVal, side.SinVal) * Radis(), root.Get());
    co_await NextFrame{};
  }
}

void CoWorkerMgr::Add(Vec3 offset, SceneObject* root) {
  HOTFIX(this, offset, root);
  Nav* nav = MoveBase::Spawn<Nav>(ResObj(), root);
  if (!nav) return;
  const Vec3 there = DstVec(), aside = there + offset;
  nav->Nodes = mWorkerIn ? MoveBase::Way({aside, there}) : MoveBase::Way({there, aside});
  nav->SetSortingOrder(1);
  nav->SetRatio(0.01f);
  nav->Initialize();
}

}  // namespace KorvGame
