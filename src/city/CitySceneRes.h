#pragma once

#include <unordered_map>

#include "assets/ResourceMgr.h"
#include "engine/SceneParts.h"

namespace KorvGame {

// The city's sheets of pictures, read once.
class CitySceneRes : public Singleton<CitySceneRes> {
 public:
  // All assets of that kind at the path; empty, and asked for again next time, when there are none.
  template <class T = SpriteAsset>
  std::vector<std::shared_ptr<T>> GetSprite(const std::string& path) {
    HOTFIX(this, path);
    std::vector<Asset>& assets = _spriteDict[path];
    if (assets.empty()) assets = ResourceMgr::Instance()->LoadAssets(path, ResourceMgr::AssetModel, KindOf<T>());
    if (assets.empty()) Debuger::LogError("Not Find SpriteArray Path=>{0}", path);
    std::vector<std::shared_ptr<T>> found;
    for (const Asset& asset : assets) found.push_back(asset.As<T>());
    return found;
  }

  // One of a sheet's pictures, usually a sign over a building; false, and nothing changed, for a place that it doesn't
  // have.
  bool ShowSign(ScenePicture& on, int place, const std::string& sheet = "Prefabs/Scene/City/HUD/CityBuildHUD") {
    HOTFIX(this, on, place, sheet);
    const auto signs = GetSprite(sheet);
    if (place < 0 || place >= int(signs.size())) return false;
    on.SetAtlas(signs[place]->atlas);
    on.SetSpriteName(signs[place]->name);
    return true;
  }

 private:
  std::unordered_map<std::string, std::vector<Asset>> _spriteDict;
};

}  // namespace KorvGame
