/*
 * Finds a HUD picture by name in a table shared by all callers, which is filled from one resource
 * path on first use; while that yields nothing, each later call tries to load again.
 */
#include "map/MapSprite.h"

#include "util/Debuger.h"

namespace KorvGame {

std::shared_ptr<SpriteAsset> MapSprite::GetMapHudSprite(const std::string& key) {
  HOTFIX(key);
  if (MapHudSprites.empty())
    for (const auto& sprite : ResourceMgr::Instance()->LoadAll<SpriteAsset>(MapHudPath))
      MapHudSprites[sprite->name] = sprite;
  if (MapHudSprites.empty()) {
    Debuger::LogError("Not Find SpriteArray Path=>{0}", MapHudPath);
    return nullptr;
  }
  if (const auto found = MapHudSprites.find(key); found != MapHudSprites.end()) return found->second;
  Debuger::LogError("Not Find sprite name {0} at path {1}", key, MapHudPath);
  return nullptr;
}

}  // namespace KorvGame
