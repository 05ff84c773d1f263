#include "assets/ResourceMgr.h"

#include <charconv>

#include "assets/BaseLoader.h"
#include "assets/BuiltInFiles.h"
#include "assets/PoolMgr.h"
#include "engine/Guard.h"
#include "util/RoutineUtils.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

// The whole name has to be a number that fits 32 bits: "12" gives 12, while "12a", an empty name
// and "3000000000" give none and are compared as text.
std::optional<int32_t> Number(const std::string& name) {
  int32_t number = 0;
  const char* end = name.data() + name.size();
  const auto [stop, error] = std::from_chars(name.data(), end, number);
  return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

// Numbered assets stand in the order of their numbers, all others as their names read.
bool Before(const Asset& a, const Asset& b) {
  const auto x = Number(a.Name()), y = Number(b.Name());
  if (x && y) return *x < *y;
  return StrUtil::CompareTexts(a.Name(), b.Name()) < 0;
}

bool IsThere(const AssetResource& asset) {
  return (asset.resObj && !asset.isStandIn) || !asset.resObjs.empty();
}

}  // namespace

// ---- one request a path ----

AssetRequest ResourceMgr::CheckLoad(const std::string& path, LoadType type, LoadModel model, Callback callback,
                                    AssetKind kind) {
  HOTFIX(this, path, type, model, callback, kind);
  const auto finished = downloadedRes.find(path);
  const auto underWay = downloadingRes.find(path);
  const bool found = finished != downloadedRes.end() && IsThere(*finished->second);
  // Only a request with a callback can wait for a running load; one without goes on, because its
  // caller reads the result on return. A finished miss does not stop the waiting, since the
  // running load may still find the asset.
  if (callback && !found && underWay != downloadingRes.end()) {
    underWay->second->callback.push_back(std::move(callback));
    return underWay->second;
  }
  if (finished != downloadedRes.end()) {
    const AssetRequest asset = finished->second;
    if (callback) callback(*asset);
    return asset;
  }
  auto asset = std::make_shared<AssetResource>();
  asset->path = path;
  asset->type = type;
  asset->model = model;
  asset->kind = kind;
  if (callback) asset->callback.push_back(std::move(callback));
  StartLoad(asset);
  return asset;
}

void ResourceMgr::StartLoad(const AssetRequest& asset) {
  HOTFIX(this, asset);
  asset->startLoad = true;
  if (asset->type == LoadType::AssetDatabase) return;
  // The entry must stand before the routine starts: a load that is not asynchronous completes
  // inside StartCoroutine, and an entry made afterwards would stay in downloadingRes.
  AssetDownloading(asset);
  const bool packed = asset->type == LoadType::Assetbundle && !BuiltInFiles::IsAlwaysHere(asset->path);
  CoroutineUtils::StartCoroutine(packed ? AssetBundleLoad(asset) : ResourcesLoad(asset));
}

// Its first step runs inside the call, so that what is not asked for asynchronously is there when the call returns.
Routine ResourceMgr::ResourcesLoad(AssetRequest asset) {
  HOTFIX_ROUTINE(asset);
  if (asset->model == LoadModel::LoadAsync) co_await NextFrame{};
  if (asset->model == LoadModel::LoadAll)
    asset->resObjs = BuiltInFiles::LoadAll(asset->path, asset->kind);
  else
    asset->resObj = BuiltInFiles::Load(asset->path, asset->kind);
  Instance()->LoadComplete(asset);
}

Routine ResourceMgr::AssetBundleLoad(AssetRequest asset) {
  HOTFIX_ROUTINE(asset);
  if (asset->model == LoadModel::LoadAsync) {
    ::KorvGame::LoadAssets::LoadAsync(asset->path, asset->kind, [asset](const Asset& loaded) {
      asset->resObj = loaded;
      Instance()->LoadComplete(asset);
    });
    // The lambda above holds the request and completes it when the answer comes. Going on from
    // here would complete it a second time, by way of a synchronous load.
    co_return;
  }
  if (asset->model == LoadModel::LoadAll)
    asset->resObjs = ::KorvGame::LoadAssets::LoadAll(asset->path, asset->kind);
  else
    asset->resObj = ::KorvGame::LoadAssets::Load(asset->path, asset->kind);
  Instance()->LoadComplete(asset);
}

void ResourceMgr::LoadComplete(const AssetRequest& asset) {
  HOTFIX(this, asset);
  // No art was drawn yet for many pictures; a calm one stands in for each.
  asset->isStandIn = asset->model != LoadModel::LoadAll && !asset->resObj && IsPicture(asset->kind);
  if (asset->isStandIn) asset->resObj = BuiltInFiles::Load(asset->path, asset->kind);
  // Filed before the callbacks run, so that one which asks for the same path again does not start
  // another load.
  AssetDownloaded(asset);
  asset->downloaded = true;
  for (const Callback& callback : std::exchange(asset->callback, {}))
    Guarded("The answer to a load of " + asset->path, [&] { callback(*asset); });
}

void ResourceMgr::AssetDownloading(const AssetRequest& asset) {
  HOTFIX(this, asset);
  downloadingRes.try_emplace(asset->path, asset);
}

void ResourceMgr::AssetDownloaded(const AssetRequest& asset) {
  HOTFIX(this, asset);
  // A synchronous load may finish while an asynchronous one of the same path is under way. It must
  // leave that one's entry, which later callbacks still join.
  if (auto it = downloadingRes.find(asset->path); it != downloadingRes.end() && it->second == asset)
    downloadingRes.erase(it);
  // A new path gets an empty entry here, which the test below fills. If a synchronous load has
  // found the asset and an older asynchronous one then misses, the found answer stays.
  AssetRequest& finished = downloadedRes[asset->path];
  // Whoever asked while the package was still being opened got nothing; that must not stay so.
  if (!finished || !IsThere(*finished)) finished = asset;
}

void ResourceMgr::ForgetMissing() {
  HOTFIX(this);
  std::erase_if(downloadedRes, [](auto& entry) { return !IsThere(*entry.second); });
}

void ResourceMgr::ForgetPackages(const std::vector<std::string>& packages) {
  HOTFIX(this, packages);
  std::erase_if(downloadedRes, [&](auto& entry) {
    if (entry.second->type != LoadType::Assetbundle) return false;
    // The key is the path as it was asked for. It is turned into the lower-case full path first,
    // so the names in packages must have the form that PackageOf gives.
    const std::string path =
        PackageFormat::Lower(::KorvGame::LoadAssets::CorrectAssetPath(entry.first, entry.second->kind));
    return std::find(packages.begin(), packages.end(), PackageFormat::PackageOf(path)) != packages.end();
  });
}

std::string ResourceMgr::GetAssetDataBasePath(const std::string& path, AssetKind kind) {
  HOTFIX(path, kind);
  return PackageFormat::AssetPath(path, kind);
}

// ---- what others ask ----

Asset ResourceMgr::LoadAsset(const std::string& path, LoadType type, AssetKind kind) {
  HOTFIX(this, path, type, kind);
  return CheckLoad(path, type, LoadModel::Load, nullptr, kind)->resObj;
}

std::vector<Asset> ResourceMgr::LoadAssets(const std::string& path, LoadType type, AssetKind kind) {
  HOTFIX(this, path, type, kind);
  // "9" comes before "10", both before "1a", and that before "9": no order that std::sort could work with.
  std::vector<Asset> sorted;
  for (const Asset& asset : CheckLoad(path, type, LoadModel::LoadAll, nullptr, kind)->resObjs) {
    // Each asset starts at the end and moves forward while it belongs before its neighbour: "10",
    // "9" becomes "9", "10". Equals such as "01" and "1" keep the order they came in.
    auto place = sorted.end();
    while (place != sorted.begin() && Before(asset, *(place - 1))) --place;
    sorted.insert(place, asset);
  }
  return sorted;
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
