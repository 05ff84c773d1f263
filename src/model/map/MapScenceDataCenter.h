#pragma once
// Holds the tiled ground, once somebody has loaded one, and answers what lies on its tiles.

#include "assets/ResourceMgr.h"
#include "model/map/TmxMap.h"
#include "util/Singleton.h"

namespace KorvGame {

class MapScenceDataCenter : public Singleton<MapScenceDataCenter> {
 public:
  std::shared_ptr<TmxMap> MainMap;
  std::shared_ptr<TextAsset> mapAsset;

  // The text is read on another thread; MainMap is set on the main one, some frames later.
  void TextAssetCallBack(AssetResource& asset);
  void ParseMapThreadCallBack();

 private:
  void Keep(TmxDocument document);
};

namespace Map::CoordinateTransformationUtil {

std::shared_ptr<TmxMap> MainMap();
int GetTileGid(int x, int y);       // its picture in the lowest layer; 0 without a ground
bool SpecialTerrain(int x, int y);  // it is clear of the four pictures that span two by two tiles
bool SpecialGrid(int x, int y, int a, int b, int c, int d);

}  // namespace Map::CoordinateTransformationUtil
}  // namespace KorvGame
