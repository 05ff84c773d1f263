#pragma once
// Which files the game's content is made of, for the packer and for the game: what lies in content/, and what the build
// made of it.

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "assets/PackageFormat.h"

namespace KorvGame {

struct ContentFile {
  AssetKind kind;
  std::string file;
};
// By the path that the game loads, without an ending: "Prefabs/UI/Frame/UIMask", "Textures/Map/Tile01", "Audio/tap".
using ContentFiles = std::multimap<std::string, ContentFile>;

inline ContentFiles ListContent(const std::string& contentFolder, const std::string& builtFolder) {
  static constexpr struct {
    bool built;
    const char* folder;
    const char* path;  // in front of what the game loads
    AssetKind kind;
  } kPlaces[] = {{false, "prefabs", "Prefabs/", AssetKind::Template},
                 {true, "prefabs", "Prefabs/", AssetKind::Template},
                 {false, "art", "", AssetKind::Texture},
                 {true, "Audio", "Audio/", AssetKind::AudioClip},
                 {false, "texts", "", AssetKind::Text},
                 {true, "texts", "", AssetKind::Text}};
  namespace fs = std::filesystem;
  ContentFiles all;
  for (const auto& place : kPlaces) {
    const fs::path top = (place.built ? builtFolder : contentFolder) + place.folder;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(top, error)) {
      fs::path path = entry.path().lexically_relative(top);
      if (!entry.is_regular_file() || path.filename() == "made") continue;
      if (place.kind != AssetKind::Template) path.replace_extension();
      // Beside pictures lies what tells of their edges.
      const AssetKind kind = entry.path().extension() == ".txt" ? AssetKind::Text : place.kind;
      all.emplace(place.path + path.generic_string(), ContentFile{kind, entry.path().string()});
    }
  }
  return all;
}

// Windows that must open before there is any package, or when all are damaged, and the scenes; by their whole path.
inline bool IsAlwaysBuiltIn(std::string_view path) {
  for (std::string_view folder :
       {"Prefabs/UI/Frame/", "Prefabs/UI/Panel/Login/", "Prefabs/UI/Panel/Scene/", "Prefabs/Scenes/"})
    if (path.starts_with(folder)) return true;
  return false;
}

}  // namespace KorvGame
