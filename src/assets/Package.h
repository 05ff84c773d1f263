#pragma once
// An open asset package.

#include <iosfwd>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "engine/Art.h"
#include "engine/Template.h"

namespace KorvGame {
namespace PB {
class PackageCatalogue;
class PackageIndex;
}  // namespace PB

class Package : public Engine::Numbered {
 public:
  // None when it can't be read, or is no package.
  static std::shared_ptr<Package> Open(const std::string& file);
  static std::shared_ptr<Package> FromBytes(const std::string& bytes);
  ~Package() override;

  const std::vector<std::string>& AssetNames() const;
  // By the full name. An asset is read once and then handed out again. Templates may use others, of other packages.
  Asset Load(const std::string& name, AssetKind kind, const Template::Texts& included = {});
  std::vector<Asset> LoadAll(AssetKind kind, const Template::Texts& included = {});
  std::optional<std::string> Bytes(const std::string& name);
  // Its pictures, and what belongs to them, as atlases want them.
  static Engine::Art::Files Art(const std::shared_ptr<Package>& package);
  void DestroyObjects();  // the templates that were read from it

 private:
  explicit Package(std::unique_ptr<std::istream> data);
  bool ReadIndex();
  void OnUnreadable();

  std::string file_;  // empty for one that was read from bytes
  std::unique_ptr<std::istream> data_;
  std::unique_ptr<PB::PackageIndex> index_;
  std::streamoff begin_ = 0;  // of the assets' bytes
  std::vector<std::string> names_;
  std::map<std::pair<std::string, AssetKind>, Asset> read_;
  bool judged_ = false;  // an asset was unreadable; one digest of the whole file is enough
};

// Every package there is, with those it needs.
class AssetBundleManifest : public Engine::Numbered {
 public:
  static constexpr AssetKind kAssetKind = AssetKind::Catalogue;
  explicit AssetBundleManifest(const std::string& bytes);
  ~AssetBundleManifest() override;
  const std::vector<std::string>& GetAllAssetBundlesWithVariant() const;
  std::vector<std::string> GetAllDependencies(const std::string& name) const;  // direct ones and theirs

 private:
  std::map<std::string, std::vector<std::string>> needs_;
  std::vector<std::string> variants_;
};

// Assets from the bytes of their files. "path" is how the game writes it.
Asset SpriteOf(const std::string& path, std::shared_ptr<Texture> texture);
Asset ReadAsset(const std::string& path, AssetKind kind, std::string bytes, const Template::Texts& included = {});

}  // namespace KorvGame
