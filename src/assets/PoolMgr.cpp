/*
 * Keeps instances of assets for reuse, in three layers: PoolMgr holds named pools, a Pool holds
 * one AssetPool per asset, and an AssetPool tracks which copies are handed out and which are
 * parked. InitPool goes down these layers and gives a parked copy or a new one; ReleasePool
 * switches a copy off and parks it under the root object of its pool; DestroyPool gets rid of it.
 * Objects may also be destroyed from outside at any time, so the lists hold references that have
 * to be checked before use.
 */
#include "assets/PoolMgr.h"

namespace KorvGame::ObjectPool {
namespace {

// Indexed by the value of PoolType, so both have to keep the same order.
constexpr const char* kPoolNames[] = {"UI", "Effect", "Entity", "MapArrowMissile", "MapTerrian", "Other"};

bool IsAlive(const Ref<SceneObject>& object) {
  // An object can be marked for destruction and still exist for a while; such a one must not be
  // handed out again.
  return object && !object->IsDoomed();
}

void DestroyIfAlive(const Ref<SceneObject>& object) {
  if (object) object->Destroy();
}

}  // namespace

PoolName::PoolName(PoolType kind) : std::string(kPoolNames[int(kind)]) {}

// ---- the instances of one asset ----

AssetPool::AssetPool(SceneObject* asset) : AssetObj(asset) {
  HOTFIX_CONSTRUCTED(this, asset);
}

int AssetPool::TotalCount() const {
  HOTFIX(this);
  return int(spawnPool.size() + despawnPool.size());
}

SceneObject* AssetPool::SpawnInstance(SceneObject* asset) {
  HOTFIX(this, asset);
  SceneObject* instance = nullptr;
  if (!despawnPool.empty()) {
    // Only the parked copy added last is tried. If it was destroyed meanwhile, it is dropped and a
    // new one made.
    const Ref<SceneObject> parked = std::move(despawnPool.back());
    despawnPool.pop_back();
    if (IsAlive(parked)) instance = parked.Get();
  }
  if (!instance) instance = CreateInstance(asset);
  if (!instance) return nullptr;
  // Shared by all asset pools and counted from 1, so 0 can stand for "not handed out". A reused
  // object gets a new number, by which a former holder can tell that it is no longer theirs.
  static int number = 0;
  spawnPool[instance->InstanceId()] = {instance, ++number};
  instance->SetActive(true);
  return instance;
}

SceneObject* AssetPool::CreateInstance(SceneObject* asset) {
  HOTFIX(this, asset);
  ForgetDestroyed();
  // Requests by id alone bring no asset and use the remembered one, as long as that still exists.
  if (!asset) asset = AssetObj.Get();
  return asset ? asset->Copy() : nullptr;
}

// Owners may destroy what they were handed, with a window for example. Looked at now and then only.
void AssetPool::ForgetDestroyed() {
  HOTFIX(this);
  if (spawnPool.size() < sweepAt_) return;
  std::erase_if(spawnPool, [](auto& entry) { return !entry.second.instance; });
  // Doubling keeps the sweeps rare: if 70 entries stay, the next one comes at 140; if 10 stay, at
  // 64.
  sweepAt_ = std::max<size_t>(64, spawnPool.size() * 2);
}

void AssetPool::DespawnInstance(SceneObject* instance, const std::string& poolName) {
  HOTFIX(this, instance, poolName);
  if (!instance) return;
  spawnPool.erase(instance->InstanceId());
  // Parking an object twice would later hand it to two owners. Nothing checks that it was spawned
  // here, so the caller must pass a copy of this very asset.
  if (instance->IsDoomed() || std::find(despawnPool.begin(), despawnPool.end(), instance) != despawnPool.end()) return;
  instance->SetActive(false);
  // At the limit further copies are destroyed, not parked.
  if (int(despawnPool.size()) >= limitAmount) return instance->Destroy();
  despawnPool.push_back(instance);
  PoolMgr::Instance()->SetParent(poolName, instance);
}

void AssetPool::DespawnInstanceAll(const std::string& poolName) {
  HOTFIX(this, poolName);
  // The map is emptied first because DespawnInstance erases from spawnPool, which would upset a
  // loop over it.
  for (auto& [id, spawned] : std::exchange(spawnPool, {})) DespawnInstance(spawned.instance.Get(), poolName);
}

bool AssetPool::DestroyInstance(SceneObject* instance) {
  HOTFIX(this, instance);
  // Parked copies are searched only if it isn't among the spawned ones. False lets Pool::Destroy
  // go on to the next asset.
  if (!instance || (!spawnPool.erase(instance->InstanceId()) && !std::erase(despawnPool, instance))) return false;
  instance->Destroy();
  return true;
}

void AssetPool::DestroyInstanceAll() {
  HOTFIX(this);
  for (auto& [id, spawned] : std::exchange(spawnPool, {})) DestroyIfAlive(spawned.instance);
  for (auto& parked : std::exchange(despawnPool, {})) DestroyIfAlive(parked);
  // Without its asset and its copies the pool counts as forsaken.
  AssetObj = nullptr;
}

int AssetPool::SpawnNumber(SceneObject* instance) const {
  HOTFIX(this, instance);
  const auto it = instance ? spawnPool.find(instance->InstanceId()) : spawnPool.end();
  return it == spawnPool.end() ? 0 : it->second.number;
}

bool AssetPool::IsForsaken() const {
  HOTFIX(this);
  // Parked copies don't count: with the asset gone and nobody using a copy, Pool::Init may destroy
  // them all.
  return !AssetObj &&
         std::none_of(spawnPool.begin(), spawnPool.end(), [](auto& entry) { return IsAlive(entry.second.instance); });
}

// ---- the assets of one pool ----

SceneObject* Pool::Init(int instanceId, SceneObject* asset) {
  HOTFIX(this, instanceId, asset);
  auto found = Find(instanceId);
  if (!found && asset) {
    // Clears out forsaken assets whenever a new one comes. The loop runs over a copy of the map,
    // since Destroy removes entries from it.
    for (auto& [id, assetPool] : OrderedMap(assetDict))
      if (assetPool->IsForsaken()) Destroy(id);
    found = assetDict[asset->InstanceId()] = std::make_shared<AssetPool>(asset);
  }
  return found ? found->SpawnInstance(asset) : nullptr;
}

std::shared_ptr<AssetPool> Pool::Find(int instanceId) {
  HOTFIX(this, instanceId);
  return assetDict.Get(instanceId);
}

std::shared_ptr<AssetPool> Pool::HolderOf(SceneObject* instance) {
  HOTFIX(this, instance);
  // Only spawned copies have a number, so a parked one has no holder, and releasing it again by
  // instance alone does nothing.
  for (auto& [id, assetPool] : assetDict)
    if (assetPool->SpawnNumber(instance)) return assetPool;
  return nullptr;
}

void Pool::ReleaseAll(const std::string& poolName) {
  HOTFIX(this, poolName);
  for (auto& [id, assetPool] : OrderedMap(assetDict)) assetPool->DespawnInstanceAll(poolName);
}

void Pool::Destroy(SceneObject* instance) {
  HOTFIX(this, instance);
  for (auto& [id, assetPool] : assetDict)
    if (assetPool->DestroyInstance(instance)) return;
}

void Pool::Destroy(int instanceId) {
  HOTFIX(this, instanceId);
  if (auto found = Find(instanceId)) found->DestroyInstanceAll();
  assetDict.Remove(instanceId);
}

void Pool::DestroyAll() {
  HOTFIX(this);
  for (auto& [id, assetPool] : assetDict) assetPool->DestroyInstanceAll();
  assetDict.Clear();
}

// ---- all pools ----

void PoolMgr::Created() {
  HOTFIX(this);
  for (const char* name : kPoolNames) MakeRoot(name);
}

// Parked parts of the interface stay inside it.
SceneObject* PoolMgr::MakeRoot(const std::string& name) {
  HOTFIX(this, name);
  // Without an interface root the pool's root goes under this manager's object like the others.
  // The key stays the pool's name, even where the object is called "UIPool".
  SceneObject* interface = name == PoolName(PoolType::UI) ? UIRoot() : nullptr;
  SceneObject* root = SceneObject::New(interface ? "UIPool" : name, interface ? interface : Object());
  _poolTransDict[name] = root;
  return root;
}

std::shared_ptr<Pool> PoolMgr::GetPool(const std::string& name, bool create) {
  HOTFIX(this, name, create);
  auto found = _poolDict.Get(name);
  if (found || !create) return found;
  // A root outlives its pool in DestroyPoolAll and is used again here; only a missing one is made.
  if (!_poolTransDict.Get(name)) MakeRoot(name);
  return _poolDict[name] = std::make_shared<Pool>();
}

SceneObject* PoolMgr::InitPool(int instanceId, SceneObject* asset, const PoolName& pool) {
  HOTFIX(this, instanceId, asset, pool);
  return GetPool(pool, true)->Init(instanceId, asset);
}

SceneObject* PoolMgr::InitPool(SceneObject* asset, const PoolName& pool) {
  HOTFIX(this, asset, pool);
  return asset ? InitPool(asset->InstanceId(), asset, pool) : nullptr;
}

PoolMgr::Instances PoolMgr::InitPool(SceneObject* asset, int count, const PoolName& pool) {
  HOTFIX(this, asset, count, pool);
  Instances all;
  for (int i = 0; i < count; ++i)
    if (SceneObject* instance = InitPool(asset, pool)) all.push_back(instance);
  return all;
}

PoolMgr::Instances PoolMgr::InitPool(int instanceId, int count, const PoolName& pool) {
  HOTFIX(this, instanceId, count, pool);
  Instances all;
  for (int i = 0; i < count; ++i)
    if (SceneObject* instance = InitPool(instanceId, nullptr, pool)) all.push_back(instance);
  return all;
}

void PoolMgr::ReleasePool(SceneObject* instance, const PoolName& pool) {
  HOTFIX(this, instance, pool);
  const auto found = GetPool(pool);
  if (auto holder = found ? found->HolderOf(instance) : nullptr) holder->DespawnInstance(instance, pool);
}

void PoolMgr::ReleasePool(const Instances& instances, const PoolName& pool) {
  HOTFIX(this, instances, pool);
  // Works on a copy, in case switching an object off changes the caller's own list.
  for (SceneObject* instance : Instances(instances)) ReleasePool(instance, pool);
}

void PoolMgr::ReleasePool(int instanceId, SceneObject* instance, const PoolName& pool) {
  HOTFIX(this, instanceId, instance, pool);
  const auto found = GetPool(pool);
  // Goes straight to the asset's pool without searching for the holder, so the id has to be that
  // of the asset the instance was copied from.
  if (auto holder = found ? found->Find(instanceId) : nullptr) holder->DespawnInstance(instance, pool);
}

void PoolMgr::ReleasePool(int instanceId, const Instances& instances, const PoolName& pool) {
  HOTFIX(this, instanceId, instances, pool);
  for (SceneObject* instance : Instances(instances)) ReleasePool(instanceId, instance, pool);
}

void PoolMgr::ReleasePool(int instanceId, const PoolName& pool) {
  HOTFIX(this, instanceId, pool);
  const auto found = GetPool(pool);
  if (auto holder = found ? found->Find(instanceId) : nullptr) holder->DespawnInstanceAll(pool);
}

void PoolMgr::ReleasePool(const PoolName& pool) {
  HOTFIX(this, pool);
  if (auto found = GetPool(pool)) found->ReleaseAll(pool);
}

void PoolMgr::ReleasePoolAll() {
  HOTFIX(this);
  for (auto& [name, pool] : OrderedMap(_poolDict)) pool->ReleaseAll(name);
}

void PoolMgr::DestroyPool(SceneObject* instance, const PoolName& pool) {
  HOTFIX(this, instance, pool);
  if (auto found = GetPool(pool)) found->Destroy(instance);
}

void PoolMgr::DestroyPool(int instanceId, SceneObject* instance, const PoolName& pool) {
  HOTFIX(this, instanceId, instance, pool);
  const auto found = GetPool(pool);
  if (auto holder = found ? found->Find(instanceId) : nullptr) holder->DestroyInstance(instance);
}

void PoolMgr::DestroyPool(int instanceId, const PoolName& pool) {
  HOTFIX(this, instanceId, pool);
  if (auto found = GetPool(pool)) found->Destroy(instanceId);
}

void PoolMgr::DestroyPool(const PoolName& pool) {
  HOTFIX(this, pool);
  if (auto found = GetPool(pool)) found->DestroyAll();
}

void PoolMgr::DestroyPoolAll() {
  HOTFIX(this);
  for (auto& [name, pool] : OrderedMap(_poolDict)) pool->DestroyAll();
  _poolDict.Clear();
}

void PoolMgr::SetParent(const std::string& poolName, SceneObject* object) {
  HOTFIX(this, poolName, object);
  const auto* root = _poolTransDict.Find(poolName);
  if (!root || !object) return;
  // A name without an entry was ruled out above; a known root that has been destroyed is made
  // anew.
  object->SetParent(*root ? root->Get() : MakeRoot(poolName));
}

SceneObject* PoolMgr::MapTerrainPoolInActiveRoot() {
  HOTFIX(this);
  return _poolTransDict.Get(PoolName(PoolType::MapTerrian)).Get();
}

int PoolMgr::SpawnNumber(SceneObject* instance, const PoolName& pool) {
  HOTFIX(this, instance, pool);
  const auto found = GetPool(pool);
  // 0 if the pool doesn't exist or the instance isn't handed out from it.
  const auto holder = found ? found->HolderOf(instance) : nullptr;
  return holder ? holder->SpawnNumber(instance) : 0;
}

}  // namespace KorvGame::ObjectPool
