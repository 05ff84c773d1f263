#pragma once

#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {

// Eight figures walk to a place from all sides, or away from it.
class CoWorkerMgr : public SingletonMB<CoWorkerMgr> {
 public:
  KORV_STORED(float, Radis, 2);  // where the others end
  KORV_STORED(Vec3, DstVec);

 public:
  SceneObject* ResObj() const;  // their model
  void SetResObj(SceneObject* model);

  // One a frame. Without a root they belong to the city.
  void CreateWorker(bool WorkerIn, SceneObject* root = nullptr);

 private:
  Routine Create(Ref<SceneObject> root, bool isCity);
  void Add(Vec3 offset, SceneObject* root);

  Ref<SceneObject> resObj_;
  bool mWorkerIn = false;
};

}  // namespace KorvGame
