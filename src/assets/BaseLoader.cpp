/*
 * Chooses the folder that holds this platform's packages and turns requests for assets into calls
 * on AssetBundleManager. A request through LoadAssets has its short path made whole by
 * CorrectAssetPath, goes on to BaseLoader, is put in lower case there and is then looked up in the
 * packages. The catalogue has to be read first: the direct loads of LoadAssets call InitializeSync
 * themselves, the asynchronous one leaves it to the routine. Pictures of an atlas take a way of
 * their own, in which GetArt opens the package directly.
 */
#include "assets/BaseLoader.h"

#include <filesystem>

#include "assets/AssetBundleManager.h"
#include "engine/App.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

// Without a slash rfind gives npos, and npos + 1 is 0, so the whole name comes back; a slash at
// the end gives an empty name.
std::string LastPart(const std::string& path) {
  return path.substr(path.rfind('/') + 1);
}

bool IsPhone(RuntimePlatform platform) {
  return platform == RuntimePlatform::Android || platform == RuntimePlatform::IPhone;
}

}  // namespace

// ---- folders ----

std::string PathUtil::streamingAssetsPath() {
  HOTFIX();
  return App::Get().BuiltFolder();
}
std::string PathUtil::persistentDataPath() {
  HOTFIX();
  return App::Get().WritableFolder();
}
std::string PathUtil::temporaryCachePath() {
  HOTFIX();
  return App::Get().WritableFolder() + "cache/";
}
// Depends on the working directory at the time of the call: with C:\Game it gives
// C:/Game/Downloaded/.
std::string PathUtil::appRootPath() {
  HOTFIX();
  std::string folder = std::filesystem::current_path().string();
  std::replace(folder.begin(), folder.end(), '\\', '/');
  return folder + "/Downloaded/";
}

// An editor takes the packages of a phone: the Mac one those of iOS, the Windows one those of
// Android.
std::string BaseLoader::GetPlatformFolderForAssetBundles(RuntimePlatform platform) {
  HOTFIX(platform);
  switch (platform) {
    case RuntimePlatform::MacEditor:
    case RuntimePlatform::IPhone:
      return "iOS";
    case RuntimePlatform::MacPlayer:
      return "OSX";
    case RuntimePlatform::WindowsPlayer:
      return "Windows";
    case RuntimePlatform::WindowsEditor:
    case RuntimePlatform::Android:
      return "Android";
    case RuntimePlatform::Linux:
      return "Linux";
    default:
      return "";
  }
}

std::string BaseLoader::GetPlatformName() {
  HOTFIX();
  return GetPlatformFolderForAssetBundles(Platform);
}

// Only a release reads downloads, on phones from the writable folder and on desktops from
// appRootPath; the other modes read what was built in.
std::string BaseLoader::GetDevicePath() {
  HOTFIX();
  if (GameMode == AppMode::Release) return IsPhone(Platform) ? PathUtil::persistentDataPath() : PathUtil::appRootPath();
  return PathUtil::streamingAssetsPath();
}

std::string BaseLoader::GetStreamAssetsUrl() {
  HOTFIX();
  return PathUtil::streamingAssetsPath();
}

std::string BaseLoader::GetDevicePathAsUrl() {
  HOTFIX();
  return "file://" + PathUtil::persistentDataPath();
}

// The slash put behind the name makes the atlas itself the folder whose package is meant, not the
// folder above it.
std::string BaseLoader::GetArtPackage(const std::string& atlas) {
  HOTFIX(atlas);
  return PackageFormat::PackageOf(
      PackageFormat::Lower(ResourceMgr::GetAssetDataBasePath(atlas + "/", AssetKind::Sprite)));
}

Engine::Art::Files BaseLoader::GetArt(const std::string& atlas) {
  HOTFIX(atlas);
  const std::string package = GetDevicePath() + PackageFormat::Lower(GetPlatformName()) + "/" + GetArtPackage(atlas);
  // With an error code, exists answers false where it would otherwise throw.
  std::error_code error;
  // Names may come from a table or a server.
  const bool isThere = ResourceMgr::AssetModel == LoadType::Assetbundle && package.find("..") == package.npos &&
                       std::filesystem::exists(package, error);
  const auto opened = isThere ? Package::Open(package) : nullptr;
  return opened ? Package::Art(opened) : Engine::Art::Files();
}
// The assignment is a side effect of initialising the constant, so nobody has to call anything to
// register GetArt; the value itself isn't needed.
[[maybe_unused]] static const bool kGivesArt = (Engine::Art::Newer = &BaseLoader::GetArt, true);

// ---- loads ----

bool BaseLoader::InitializeSync() {
  HOTFIX(this);
  const std::string platform = GetPlatformName();
  // The name is used in two spellings: for Android the folder ends in "android", while the
  // catalogue is asked for as "Android". The folder must be set before the catalogue is looked for
  // in it.
  AssetBundleManager::BaseDownloadingURL = GetDevicePath() + PackageFormat::Lower(platform);
  return AssetBundleManager::InitializeSynch(platform);
}

Asset BaseLoader::Load(const std::string& bundleName, AssetKind kind) {
  HOTFIX(this, bundleName, kind);
  Asset asset;
  // The returned bool isn't passed on, so a caller has to test the asset itself.
  AssetBundleManager::LoadAssetBundleSynch(PackageFormat::Lower(bundleName), false, kind, asset);
  return asset;
}

std::vector<Asset> BaseLoader::LoadAll(const std::string& bundleName, AssetKind kind) {
  HOTFIX(this, bundleName, kind);
  std::vector<Asset> assets;
  AssetBundleManager::LoadAllAssetBundleSynch(PackageFormat::Lower(bundleName), false, kind, assets);
  return assets;
}

void BaseLoader::StartLoad(const std::string& assetBundleName, const std::string& assetName, AssetKind kind,
                           Delegate<void(const Asset&)> cbLoaded) {
  HOTFIX(this, assetBundleName, assetName, kind, cbLoaded);
  AssetBundleManager::Instance()->StartRoutine(LoadAsync(assetBundleName, assetName, kind, std::move(cbLoaded)));
}

// The strings come by value because the routine goes on after the caller's own may be gone.
Routine BaseLoader::LoadAsync(std::string assetBundleName, std::string assetName, AssetKind kind,
                              Delegate<void(const Asset&)> cb) {
  HOTFIX_ROUTINE(assetBundleName, assetName, kind, cb);
  Instance()->InitializeSync();
  assetBundleName = PackageFormat::Lower(assetBundleName);
  const auto operation = AssetBundleManager::LoadAssetAsync(assetBundleName, assetName, kind);
  co_await Until{[&] { return operation->IsDone(); }};
  if (!cb) co_return;
  // Asked for by the lower-case path, since assets of packed folders go by their full path;
  // assetName only served to start the load.
  const Asset asset = operation->GetAsset(assetBundleName, kind);
  if (!asset) Debuger::LogError("BaseLoader LoadAsync obj is null! assetBundleName=>{0}", assetBundleName);
  // Also called with an empty asset, so that whoever waits learns of a failure.
  cb(asset);
}

// ---- short paths ----

std::string LoadAssets::CorrectAssetPath(const std::string& path, AssetKind kind) {
  HOTFIX(path, kind);
  // The prefix is recognised in any case but cut from the path as given, so the rest keeps its
  // capitals. Resources_/UI/Bag becomes UI/Bag; if that turns out to be a template, Prefabs/UI/Bag
  // is expanded instead.
  const size_t known = std::string_view("resources_/").size();
  std::string rest = PackageFormat::Lower(path).starts_with("resources_/") ? path.substr(known) : path;
  const std::string whole = ResourceMgr::GetAssetDataBasePath(rest, kind);
  // Some of the game's code leaves the folder of all templates away.
  return whole.ends_with(AssetConst::PREFAB_SUFFIX) && !rest.starts_with("Prefabs/")
             ? ResourceMgr::GetAssetDataBasePath("Prefabs/" + rest, kind)
             : whole;
}

Asset LoadAssets::Load(const std::string& bundleName, AssetKind kind) {
  HOTFIX(bundleName, kind);
  BaseLoader::Instance()->InitializeSync();
  const std::string path = CorrectAssetPath(bundleName, kind);
  Debuger::Log("AssetName=>{0} Load Path=>{1}", LastPart(bundleName), path);
  return BaseLoader::Instance()->Load(path, kind);
}

std::vector<Asset> LoadAssets::LoadAll(const std::string& bundleName, AssetKind kind) {
  HOTFIX(bundleName, kind);
  BaseLoader::Instance()->InitializeSync();
  const std::string path = CorrectAssetPath(bundleName, kind);
  Debuger::Log("AssetName=>{0} LoadAll Path=>{1}", LastPart(bundleName), path);
  return BaseLoader::Instance()->LoadAll(path, kind);
}

// The catalogue isn't read here; the routine that StartLoad starts does it before asking for the
// asset.
void LoadAssets::LoadAsync(const std::string& bundleName, AssetKind kind, Delegate<void(const Asset&)> cbLoaded) {
  HOTFIX(bundleName, kind, cbLoaded);
  const std::string path = CorrectAssetPath(bundleName, kind);
  Debuger::Log("AssetName=>{0} LoadAsync Path=>{1}", LastPart(bundleName), path);
  BaseLoader::Instance()->StartLoad(path, LastPart(bundleName), kind, std::move(cbLoaded));
}

}  // namespace KorvGame
