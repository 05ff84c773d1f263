#pragma once
// Everything that has a path is loaded here: templates, pictures, sounds, texts.
//
//   SceneObject* panel = ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Panel/Login/Login Panel");
//   ResourceMgr::Instance()->LoadAsync<Texture>(path, {this, &Lord::ShowPicture});

#include <memory>
#include <string>
#include <vector>

#include "assets/PackageFormat.h"
#include "engine/Canvas.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "util/Singleton.h"

namespace KorvGame {
namespace Engine {
class Sound;
}

// The built-in files, the packages on the device, and the development editor's own (which serves nothing here).
enum class LoadType { Resources = 0, Assetbundle = 1, AssetDatabase = 2 };
enum class LoadModel { Load = 0, LoadAll = 1, LoadAsync = 2 };
enum class PoolType { UI = 0, Effect = 1, Entity = 2, MapArrowMissile = 3, MapTerrian = 4, Other = 5 };

// A text or bytes that came as an asset.
class TextAsset : public Engine::Numbered {
 public:
  std::string name, text;
};
// One picture of an atlas, loaded by its path.
class SpriteAsset : public Engine::Numbered {
 public:
  std::string name, atlas;
  std::shared_ptr<Texture> texture;
};

// A loaded asset, or none. Templates belong to the template store, everything else to whoever holds it.
class Asset {
 public:
  Asset() = default;
  Asset(std::string name, SceneObject* object) : name_(std::move(name)), object_(object) {}
  Asset(std::string name, std::shared_ptr<Engine::Numbered> held) : name_(std::move(name)), held_(std::move(held)) {}
  const std::string& Name() const { return name_; }
  explicit operator bool() const { return held_ || object_; }
  int InstanceId() const { return held_ ? held_->InstanceId() : object_ ? object_->InstanceId() : 0; }
  // As the kind asked for, none when it is another.
  template <class T>
  auto As() const {
    if constexpr (std::is_same_v<T, SceneObject>)
      return object_.Get();
    else
      return std::dynamic_pointer_cast<T>(held_);
  }

 private:
  std::string name_;
  std::shared_ptr<Engine::Numbered> held_;
  Ref<SceneObject> object_;
};

template <class T>
constexpr AssetKind KindOf();

// Whether something of one kind is an answer to who asks for another.
constexpr bool IsPicture(AssetKind kind) {
  return kind == AssetKind::Texture || kind == AssetKind::Sprite;
}
constexpr bool Fits(AssetKind asked, AssetKind kind) {
  return asked == kind || asked == AssetKind::Any || (IsPicture(asked) && IsPicture(kind));
}

// One load: in flight, then kept with its answer.
class AssetResource {
 public:
  std::string path;
  LoadType type = LoadType::Resources;
  LoadModel model = LoadModel::Load;
  AssetKind kind = AssetKind::Any;
  std::vector<Delegate<void(AssetResource&)>> callback;
  bool startLoad = false, downloaded = false;
  bool isStandIn = false;  // a picture in place of one that was not there
  Asset resObj;
  std::vector<Asset> resObjs;
};
using AssetRequest = std::shared_ptr<AssetResource>;

class ResourceMgr : public Singleton<ResourceMgr> {
 public:
  using Callback = Delegate<void(AssetResource&)>;

  static inline LoadType AssetModel = LoadType::Resources;  // where loads without a type look

  template <class T>
  using Loaded = decltype(Asset().As<T>());  // a template's object, else a shared one
  template <class T>
  Loaded<T> Load(const std::string& path, LoadType type = AssetModel) {
    HOTFIX(this, path, type);
    return LoadAsset(path, type, KindOf<T>()).template As<T>();
  }
  // Every asset at the path that is a T, numbers in their order, then names.
  template <class T>
  std::vector<Loaded<T>> LoadAll(const std::string& path, LoadType type = AssetModel) {
    HOTFIX(this, path, type);
    std::vector<Loaded<T>> all;
    for (const Asset& a : LoadAssets(path, type, KindOf<T>()))
      if (auto fitting = a.As<T>()) all.push_back(fitting);
    return all;
  }
  // The callback gets the finished request; at once, when the path was loaded before.
  template <class T = SceneObject>
  AssetRequest LoadAsync(const std::string& path, Callback callback) {
    HOTFIX(this, path, callback);
    return CheckLoad(path, AssetModel, LoadModel::LoadAsync, std::move(callback), KindOf<T>());
  }
  template <class T = SceneObject>
  AssetRequest LoadAsync(const std::string& path, LoadType type, Callback callback) {
    HOTFIX(this, path, type, callback);
    return CheckLoad(path, type, LoadModel::LoadAsync, std::move(callback), KindOf<T>());
  }

  // An instance of the template, from the pool of that kind; and back.
  SceneObject* LoadObject(const std::string& location, PoolType poolType);
  void ReleaseObj(SceneObject* instance, PoolType poolType);

  Asset LoadAsset(const std::string& path, LoadType type, AssetKind kind);
  std::vector<Asset> LoadAssets(const std::string& path, LoadType type, AssetKind kind);
  AssetRequest CheckLoad(const std::string& path, LoadType type, LoadModel model, Callback callback, AssetKind kind);

  // The full path of an asset in the packages.
  static std::string GetAssetDataBasePath(const std::string& path, AssetKind kind);

  // What was not found is asked for again: after files were written.
  void ForgetMissing();
  // The same for what came from these packages, which have new files now.
  void ForgetPackages(const std::vector<std::string>& packages);

 private:
  void StartLoad(const AssetRequest& asset);
  void LoadComplete(const AssetRequest& asset);
  void AssetDownloading(const AssetRequest& asset);
  void AssetDownloaded(const AssetRequest& asset);
  static Routine ResourcesLoad(AssetRequest asset);
  static Routine AssetBundleLoad(AssetRequest asset);

  std::unordered_map<std::string, AssetRequest> downloadingRes, downloadedRes;
};

template <class T>
constexpr AssetKind KindOf() {
  if constexpr (std::is_same_v<T, SceneObject>) return AssetKind::Template;
  if constexpr (std::is_same_v<T, SpriteAsset>) return AssetKind::Sprite;
  if constexpr (std::is_same_v<T, Texture>) return AssetKind::Texture;
  if constexpr (std::is_same_v<T, Engine::Sound>) return AssetKind::AudioClip;
  if constexpr (std::is_same_v<T, TextAsset>) return AssetKind::Text;
  if constexpr (requires { T::kAssetKind; }) return T::kAssetKind;
  return AssetKind::Any;
}

}  // namespace KorvGame
