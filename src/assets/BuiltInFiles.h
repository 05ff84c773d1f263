#pragma once
// What ships inside the application: content/ and what the build made of it. The packer reads the same files.

#include <map>
#include <string>
#include <vector>

#include "assets/ResourceMgr.h"

namespace KorvGame {

class BuiltInFiles {
 public:
  struct File {
    AssetKind kind;
    std::string file;
  };
  // By the path that the game loads, without an ending: "Prefabs/UI/Frame/UIMask", "Textures/Map/Tile01", "Audio/tap".
  // Files are looked up here; a path from a table or a server never becomes the name of a file.
  using Index = std::multimap<std::string, File>;
  static Index List(const std::string& contentFolder, const std::string& builtFolder);

  // Windows that must open before there is any package, or when all are damaged. Other templates come from packages.
  static bool IsAlwaysBuiltIn(const std::string& path);

  static Asset Load(const std::string& path, AssetKind kind);
  static std::vector<Asset> LoadAll(const std::string& path, AssetKind kind);
};

}  // namespace KorvGame
