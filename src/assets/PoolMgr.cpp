#include "assets/PoolMgr.h"

namespace KorvGame::ObjectPool {

SceneObject* PoolMgr::InitPool(SceneObject* asset, PoolType pool) {
  HOTFIX(this, asset, pool);
  return asset ? asset->Copy() : nullptr;
}

void PoolMgr::ReleasePool(SceneObject* instance, PoolType pool) {
  HOTFIX(this, instance, pool);
  if (instance) instance->Destroy();
}

}  // namespace KorvGame::ObjectPool
