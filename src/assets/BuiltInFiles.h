#pragma once
// What ships inside the application, read without packages.

#include <string>
#include <vector>

#include "assets/ResourceMgr.h"

namespace KorvGame::BuiltInFiles {

Asset Load(const std::string& path, AssetKind kind);
std::vector<Asset> LoadAll(const std::string& path, AssetKind kind);
// Whether it is read from here, wherever everything else comes from.
bool IsAlwaysHere(const std::string& path);

}  // namespace KorvGame::BuiltInFiles
