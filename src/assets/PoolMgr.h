#pragma once
// Visual objects that are shown more than once come from pools and go back to them.

#include <map>
#include <set>
#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "util/Singleton.h"

namespace KorvGame::ObjectPool {

class PoolMgr : public SingletonMB<PoolMgr> {
 public:
  // An instance of the asset, active, still where it was parked or at the top of the scene.
  SceneObject* InitPool(SceneObject* asset, PoolType pool);
  void ReleasePool(SceneObject* instance, PoolType pool);
};

}  // namespace KorvGame::ObjectPool
