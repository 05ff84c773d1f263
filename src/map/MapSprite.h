#pragma once
// The pictures of what hangs over things on the map, by name.

#include <map>
#include <memory>
#include <string>

#include "assets/ResourceMgr.h"

namespace KorvGame {

class MapSprite {
 public:
  static constexpr const char* MapHudPath = "Prefabs/Scene/Map/MapHUDSprite/MapHUDSprite";
  static std::shared_ptr<SpriteAsset> GetMapHudSprite(const std::string& key);

 private:
  static inline std::map<std::string, std::shared_ptr<SpriteAsset>> MapHudSprites;
};

}  // namespace KorvGame
