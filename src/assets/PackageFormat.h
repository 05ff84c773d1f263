#pragma once
// Asset packages as files, for the packer and for the game.
//
// A package holds the assets of one folder: "KORVPACK", the length of its index in four bytes (low byte first), the
// index (a PackageIndex), and the assets' bytes. The catalogue is a package with a PackageCatalogue as its one asset.

#include <algorithm>
#include <string>
#include <string_view>

namespace KorvGame {

// The kinds of asset, as paths tell them apart.
enum class AssetKind { Any, Template, Sprite, Texture, AudioClip, Material, Text, Catalogue };

struct AssetConst {
  static constexpr const char* PREFAB_SUFFIX = ".prefab";
  static constexpr const char* OGG_SUFFIX = ".ogg";
  static constexpr const char* TXT_SUFFIX = ".txt";
  static constexpr const char* AB_SUFFIX_NAME = ".assetpk";
  static constexpr const char* FRONT_RESOURCES_PATH_NAME = "Assets/Art/Resources_/";
  static constexpr const char* PACKAGE_DIC = "resources_";
};

namespace PackageFormat {

constexpr std::string_view kMagic = "KORVPACK";

inline std::string Lower(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(),
                 [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
  return text;
}

// The full asset path of what the game asks for by a short one. What a picture's ending is goes by its folder.
inline std::string AssetPath(const std::string& path, AssetKind kind) {
  const auto holds = [&](std::string_view part) { return path.find(part) != path.npos; };
  const std::string whole = AssetConst::FRONT_RESOURCES_PATH_NAME + path;
  for (const char* ending : {".txt", ".prefab", ".mat", ".ogg", ".renderTexture"})
    if (path.ends_with(ending)) return whole;
  if (kind == AssetKind::Texture || holds("Textures"))
    return whole + (holds("Activity") || holds("Map") ? ".jpg" : holds("Lion") ? ".tga" : ".png");
  switch (kind) {
    case AssetKind::AudioClip:
      return whole + AssetConst::OGG_SUFFIX;
    case AssetKind::Sprite:
      return whole + ".png";
    case AssetKind::Material:
      return whole + ".mat";
    default:
      return whole + AssetConst::PREFAB_SUFFIX;
  }
}

// Whether a name is that of one asset in the packed folders, in place of a whole package.
inline bool IsPackedAsset(std::string_view name) {
  return name.find(AssetConst::PACKAGE_DIC) != name.npos && !name.ends_with(AssetConst::AB_SUFFIX_NAME);
}

// The package of an asset is named after its folder.
inline std::string PackageOf(std::string_view asset) {
  return std::string(asset.substr(0, asset.rfind('/'))) + AssetConst::AB_SUFFIX_NAME;
}

}  // namespace PackageFormat
}  // namespace KorvGame
