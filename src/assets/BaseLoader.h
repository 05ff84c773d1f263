#pragma once
// Where the device keeps what may be updated, and loads from the packages there. ResourceMgr is the door for everybody
// else.

#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "core/AppMode.h"
#include "engine/Art.h"

namespace KorvGame {

// The application's folders, each with a "/" at its end.
struct PathUtil {
  static std::string streamingAssetsPath();  // read only
  static std::string persistentDataPath();   // writable
  static std::string temporaryCachePath();
  static std::string appRootPath();  // downloads on a desktop
};

enum class RuntimePlatform { MacEditor, MacPlayer, WindowsPlayer, WindowsEditor, IPhone, Android, Linux, Unknown };

class BaseLoader : public SingletonMB<BaseLoader> {
 public:
  static inline RuntimePlatform Platform = RuntimePlatform::Android;  // what this machine passes for

  // The folder of a platform's packages, and the name of their catalogue; empty for platforms without packages.
  static std::string GetPlatformFolderForAssetBundles(RuntimePlatform platform);
  static std::string GetPlatformName();
  static std::string GetDevicePath();
  static std::string GetStreamAssetsUrl();
  static std::string GetDevicePathAsUrl();
  // The pictures of an atlas as the device has them, and its package's name below the platform's folder.
  static Engine::Art::Files GetArt(const std::string& atlas);
  static std::string GetArtPackage(const std::string& atlas);

  // Loads the catalogue, once. Everything below does so by itself.
  bool InitializeSync();
  Asset Load(const std::string& bundleName, AssetKind kind);
  std::vector<Asset> LoadAll(const std::string& bundleName, AssetKind kind);
  void StartLoad(const std::string& assetBundleName, const std::string& assetName, AssetKind kind,
                 Delegate<void(const Asset&)> cbLoaded);

 private:
  static Routine LoadAsync(std::string assetBundleName, std::string assetName, AssetKind kind,
                           Delegate<void(const Asset&)> cb);
};

// From the game's short paths to the packages' full ones.
class LoadAssets {
 public:
  static std::string CorrectAssetPath(const std::string& path, AssetKind kind);
  static Asset Load(const std::string& bundleName, AssetKind kind);
  static std::vector<Asset> LoadAll(const std::string& bundleName, AssetKind kind);
  static void LoadAsync(const std::string& bundleName, AssetKind kind, Delegate<void(const Asset&)> cbLoaded);
};

}  // namespace KorvGame
