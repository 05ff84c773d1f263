#pragma once

#include "core/LoadTicket.h"
#include "engine/SceneObject.h"
#include "util/Singleton.h"

namespace KorvGame {

class AssetResource;

// Shows the whole kingdom at a glance, in place of the map's own scene.
class WorldMapDataCenter : public Singleton<WorldMapDataCenter> {
 public:
  bool IsWorldState() const;
  bool IsAnyMapOpen() const;  // this one or that of all kingdoms: the camera isn't over the real map then

  void ShowMiniWorldMap();
  void SetShowResource(bool isShow);
  void SetShowAllies(bool active);
  void Destroy();
  void CloseAllMaps();  // for a new connection or another scene; the camera is put back where it was

  Vec2 viewTile;  // where the player was looking on the real map

 private:
  void Loaded(AssetResource& asset);
  Ref<SceneObject> EntityObj;
  LoadTicket loading_;
};

}  // namespace KorvGame
