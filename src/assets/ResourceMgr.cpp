#include "assets/ResourceMgr.h"

#include "assets/PoolMgr.h"
#include "engine/Template.h"

namespace KorvGame {

Asset ResourceMgr::LoadAsset(const std::string& path, LoadType type, AssetKind kind) {
  HOTFIX(this, path, type, kind);
  SceneObject* found = Template::Load(path);
  return found ? Asset(path, found) : Asset();
}

SceneObject* ResourceMgr::LoadObject(const std::string& location, PoolType poolType) {
  HOTFIX(this, location, poolType);
  SceneObject* asset = Load<SceneObject>(location);
  return asset ? ObjectPool::PoolMgr::Instance()->InitPool(asset, poolType) : nullptr;
}

void ResourceMgr::ReleaseObj(SceneObject* instance, PoolType poolType) {
  HOTFIX(this, instance, poolType);
  ObjectPool::PoolMgr::Instance()->ReleasePool(instance, poolType);
}

}  // namespace KorvGame
