#pragma once
// Keeps asset packages open and counts who needs them. A package is opened together with those it depends on; it stays
// open for the whole run unless somebody gives it back. Names are file names below the package folder, in lower case; a
// full asset path stands for the package of its folder.

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "assets/Package.h"
#include "util/OrderedMap.h"

namespace KorvGame {

struct LoadedAssetBundle {
  std::shared_ptr<Package> m_AssetBundle;
  int m_ReferencedCount = 1;
};

// A load that goes on over frames: co_await Until{[=] { return operation->IsDone(); }}
class AssetBundleLoadOperation : public Bindable {
 public:
  virtual bool Update() = 0;  // true while it must be called again
  virtual bool IsDone() = 0;
};

class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
 public:
  // None before the operation is done. Assets of the packed folders are named by their full path.
  virtual Asset GetAsset(const std::string& assetName, AssetKind kind) = 0;
};

class AssetBundleLoadAssetOperationFull : public AssetBundleLoadAssetOperation {
 public:
  AssetBundleLoadAssetOperationFull(std::string bundleName, std::string assetName, AssetKind kind);
  bool Update() override;
  bool IsDone() override;
  Asset GetAsset(const std::string& assetName, AssetKind kind) override;

 protected:
  struct Request {
    bool isDone = false;
    Asset asset;
  };
  std::string m_AssetBundleName, m_AssetName, m_DownloadingError;
  AssetKind m_Type;
  std::shared_ptr<Request> m_Request;  // none until the package is open
  std::shared_ptr<Package> m_AssetBundle;

 private:
  static Routine LoadAssetAsyncInstantiate(std::shared_ptr<Request> request, std::shared_ptr<Package> package,
                                           std::string name);
};

class AssetBundleLoadManifestOperation : public AssetBundleLoadAssetOperationFull {
 public:
  using AssetBundleLoadAssetOperationFull::AssetBundleLoadAssetOperationFull;
  bool Update() override;
  bool IsDone() override;
};

class AssetBundleManager : public SingletonMB<AssetBundleManager> {
 public:
  static constexpr const char* kCatalogue = "catalogue";  // the asset in the catalogue's package

  static inline std::string BaseDownloadingURL;     // the folder of the packages
  static inline std::vector<std::string> Variants;  // of packages that exist in several forms, the preferred ones first
  static inline std::shared_ptr<AssetBundleManifest> AssetBundleManifestObject;

  static bool InitializeSynch(const std::string& manifestName);
  static std::shared_ptr<AssetBundleLoadAssetOperation> Initialize(const std::string& manifestName);

  static bool LoadAssetBundleSynch(const std::string& name, bool isLoadingAssetBundleManifest, AssetKind kind,
                                   Asset& asset);
  static bool LoadAllAssetBundleSynch(const std::string& name, bool isLoadingAssetBundleManifest, AssetKind kind,
                                      std::vector<Asset>& assets);
  static std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(std::string name, std::string assetName,
                                                                       AssetKind kind);
  static void LoadAssetBundle(const std::string& name, bool isLoadingAssetBundleManifest = false);

  // Gives back one use of a package and of those it depends on. Without a name: closes all, with what was read.
  static void UnloadAssetBundle(const std::string& name);
  static void UnloadAssetBundle();
  // After these files, named from the package folder on, were replaced: everything else stays as it is.
  static void FilesChanged(const std::vector<std::string>& files);

  // None while one that it depends on is still closed; an error when it or one of them can't be opened.
  static LoadedAssetBundle* GetLoadedAssetBundle(const std::string& name, std::string& error);
  static int GetDownloadedBundleCount();
  static bool IsAlreadyProcessedSynchly(const std::string& name);
  static std::string RemapVariantName(const std::string& name);
  static std::string GetAssetName(const std::vector<std::string>& names, const std::string& name);

  static Asset LoadAssetInstantiate(Package& package, const std::string& name, AssetKind kind);

  void UpdateInternal();
  void Destroyed() override;

 private:
  struct Opening {
    bool isDone = false;
    std::shared_ptr<Package> package;
  };
  static Asset LoadAssetBundleInternalSynch(const std::string& name, bool isdps, AssetKind kind);
  static std::vector<Asset> LoadAllAssetBundleInternalSynch(const std::string& name, AssetKind kind);
  static bool LoadAssetBundleInternal(const std::string& name);
  static void LoadDependencies(std::string name, bool bAsynch);
  static void UnloadAssetBundleInternal(const std::string& name);
  static void UnloadDependencies(const std::string& name);
  static Routine AtomLoadAsync(std::string name);
  // The package, opened if need be, with one more use; none while it is being opened asynchronously.
  static LoadedAssetBundle* OpenSynch(const std::string& name, bool isdps);
  static std::optional<std::string> TextOfTemplate(const std::string& path);

  static inline OrderedMap<std::string, LoadedAssetBundle> _loadedAssetBundles;
  static inline OrderedMap<std::string, std::shared_ptr<Opening>> m_loadingBundles;
  static inline std::unordered_map<std::string, std::string> m_DownloadingErrors;
  static inline std::vector<std::shared_ptr<AssetBundleLoadOperation>> _inProgressOperations;
  static inline std::unordered_map<std::string, std::vector<std::string>> m_Dependencies;
};

}  // namespace KorvGame
