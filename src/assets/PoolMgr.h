#pragma once
// Visual objects that are shown more than once come from pools and go back to them:
//
//   SceneObject* row = PoolMgr::Instance()->InitPool(asset, PoolType::UI);   // place, name and parent are up to you
//   PoolMgr::Instance()->ReleasePool(row, PoolType::UI);
//
// A pool is named by its kind or by any text. Only InitPool makes one; the rest does nothing for a pool that nobody
// has taken from.

#include <map>
#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame::ObjectPool {

struct PoolName : std::string {
  PoolName(PoolType kind);
  PoolName(std::string name) : std::string(std::move(name)) {}
  PoolName(const char* name) : std::string(name) {}
};

// The instances of one asset: those handed out, and those parked for the next who asks.
class AssetPool {
 public:
  static constexpr int limitAmount = 20;  // parked ones; what comes back beyond that is destroyed

  explicit AssetPool(SceneObject* asset);
  int TotalCount() const;
  SceneObject* SpawnInstance(SceneObject* asset);
  void DespawnInstance(SceneObject* instance, const std::string& poolName);
  void DespawnInstanceAll(const std::string& poolName);
  bool DestroyInstance(SceneObject* instance);
  void DestroyInstanceAll();
  int SpawnNumber(SceneObject* instance) const;  // 0: not handed out by this pool
  // Rows are often copied from a node of a window. Once that window is gone nobody asks for them again.
  bool IsForsaken() const;

 private:
  struct Spawned {
    Ref<SceneObject> instance;
    int number;
  };
  SceneObject* CreateInstance(SceneObject* asset);
  void ForgetDestroyed();

  Ref<SceneObject> AssetObj;
  std::map<int, Spawned> spawnPool;  // by instance id
  std::vector<Ref<SceneObject>> despawnPool;
  size_t sweepAt_ = 64;
};

class Pool {
 public:
  SceneObject* Init(int instanceId, SceneObject* asset);
  std::shared_ptr<AssetPool> Find(int instanceId);
  std::shared_ptr<AssetPool> HolderOf(SceneObject* instance);  // the one that has it handed out
  void ReleaseAll(const std::string& poolName);
  void Destroy(SceneObject* instance);
  void Destroy(int instanceId);
  void DestroyAll();

 private:
  // By the asset's instance id. Shared, since what a parked object does when it is switched off may end its pool.
  OrderedMap<int, std::shared_ptr<AssetPool>> assetDict;
};

class PoolMgr : public SingletonMB<PoolMgr> {
 public:
  using Instances = std::vector<SceneObject*>;

  // Where the interface lies; the window manager says so.
  static inline std::function<SceneObject*()> UIRoot = [] { return nullptr; };

  // An instance of the asset, active, still where it was parked or at the top of the scene.
  SceneObject* InitPool(SceneObject* asset, const PoolName& pool);
  Instances InitPool(SceneObject* asset, int count, const PoolName& pool);
  // By the asset's instance id, for those who keep it; without an asset only from a pool that knows its own.
  SceneObject* InitPool(int instanceId, SceneObject* asset, const PoolName& pool);
  Instances InitPool(int instanceId, int count, const PoolName& pool);

  void ReleasePool(SceneObject* instance, const PoolName& pool);
  void ReleasePool(const Instances& instances, const PoolName& pool);
  void ReleasePool(int instanceId, SceneObject* instance, const PoolName& pool);
  void ReleasePool(int instanceId, const Instances& instances, const PoolName& pool);
  void ReleasePool(int instanceId, const PoolName& pool);  // all of one asset
  void ReleasePool(const PoolName& pool);
  void ReleasePoolAll();

  void DestroyPool(SceneObject* instance, const PoolName& pool);
  void DestroyPool(int instanceId, SceneObject* instance, const PoolName& pool);
  void DestroyPool(int instanceId, const PoolName& pool);
  void DestroyPool(const PoolName& pool);
  void DestroyPoolAll();

  // Below the node where that pool's instances are parked.
  void SetParent(const std::string& poolName, SceneObject* object);
  SceneObject* MapTerrainPoolInActiveRoot();

  // Changes with every handing-out: whoever gives an instance back later must not take it from its next owner.
  // 0 when it is not handed out.
  int SpawnNumber(SceneObject* instance, const PoolName& pool);

  void Created() override;

 private:
  std::shared_ptr<Pool> GetPool(const std::string& name, bool create = false);
  SceneObject* MakeRoot(const std::string& name);

  OrderedMap<std::string, std::shared_ptr<Pool>> _poolDict;
  OrderedMap<std::string, Ref<SceneObject>> _poolTransDict;
};

}  // namespace KorvGame::ObjectPool
