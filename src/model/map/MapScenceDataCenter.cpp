/*
 * Turns a loaded text asset into the tiled ground and answers questions about its tiles. The
 * callback gives the text to a worker for parsing, and the result returns to the main thread,
 * where Keep puts it into MainMap. The free functions read that same MainMap, so their answers
 * change once Keep has run.
 */
#include "model/map/MapScenceDataCenter.h"

#include "model/map/Coordinate.h"
#include "model/map/TileGridDataMgr.h"
#include "util/Debuger.h"
#include "util/ThreadHelper.h"

namespace KorvGame {

void MapScenceDataCenter::TextAssetCallBack(AssetResource& asset) {
  HOTFIX(this, asset);
  Debuger::Log("TextAssetCallBack");
  if (!asset.resObj) return Debuger::LogError("地图数据加载失败 。" + asset.path);
  mapAsset = asset.resObj.As<TextAsset>();
  if (!mapAsset) return Debuger::LogError("克隆地图数据对象失败。");
  Debuger::Log("TextAssetCallBack mapAsset.text length:{0}", mapAsset->text.size());
  ThreadHelper* const jobs = ThreadHelper::Instance();
  // The any must hold exactly std::optional<TmxDocument>: for another type the pointer form of
  // any_cast gives null, which is dereferenced at once. An empty optional leaves the earlier
  // MainMap in place.
  const auto keep = [](const std::any& read) {
    if (const auto& document = *std::any_cast<std::optional<TmxDocument>>(&read)) return Instance()->Keep(*document);
    Debuger::LogError("The ground is no TMX map");
  };
  // Captures by value, because TextAssetCallBack may have returned before this runs.
  const auto parse = [=](const std::any& text) {
    jobs->MainThreadCallBack(keep, ReadTmx(std::any_cast<std::string>(text)));
  };
  jobs->RunAsync("ParseTmxMap", parse, mapAsset->text);
}

void MapScenceDataCenter::Keep(TmxDocument document) {
  HOTFIX(this, document);
  // Makes a new map instead of changing the old one, so whoever still holds the earlier pointer
  // keeps a complete ground.
  MainMap = std::make_shared<TmxMap>(std::move(document));
  Debuger::Log("TextAssetCallBack ParseTmxMap m_mainMap:{0}", MainMap->ToString());
  ParseMapThreadCallBack();
  Debuger::Log("TextAssetCallBack ParseTmxMap callback");
}

void MapScenceDataCenter::ParseMapThreadCallBack() {
  HOTFIX(this);
}

namespace Map::CoordinateTransformationUtil {

std::shared_ptr<TmxMap> MainMap() {
  HOTFIX();
  return MapScenceDataCenter::Instance()->MainMap;
}

int GetTileGid(int x, int y) {
  HOTFIX(x, y);
  const auto ground = MainMap();
  if (!ground || ground->Layers.empty() || !TileGridDataMgr::IsTilePosValid(x, y)) return 0;
  const std::vector<TmxTile>& tiles = ground->Layers[0].Tiles;
  const size_t index = size_t(x + CONTransUtil::Height * y);
  // A layer with fewer tiles than the grid gives 0 for the rest.
  return index < tiles.size() ? int(tiles[index].Gid) : 0;
}

bool SpecialGrid(int x, int y, int a, int b, int c, int d) {
  HOTFIX(x, y, a, b, c, d);
  // Neighbours off the map read as 0, which matches none of the numbers SpecialTerrain passes.
  const int left = GetTileGid(x - 1, y), right = GetTileGid(x + 1, y), up = GetTileGid(x, y - 1),
            down = GetTileGid(x, y + 1);
  return !((right == b && down == a) || (left == b && down == d) || (left == a && down == c && right == d && up == b) ||
           (up == a && right == c) || (left == c && up == d));
}

bool SpecialTerrain(int x, int y) {
  HOTFIX(x, y);
  bool isClear = true;
  // For 5 this passes 5, 6, 9 and 10: two neighbours in one row and the two below them.
  for (int a : {5, 7, 13, 15}) isClear &= SpecialGrid(x, y, a, a + 1, a + 4, a + 5);  // four pictures a row
  return isClear;
}

}  // namespace Map::CoordinateTransformationUtil
}  // namespace KorvGame
