#pragma once
// The ground's decoration: which model stands on which of the map's tiles, read from one file at the start, and the
// models themselves, placed around the camera.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "model/map/TerrianPool.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame {

class AssetResource;
class TextAsset;

// A tile's value: 0 bare ground; 1 to 99 the model that stands there; 100 and more: covered by the model of that number
// less 100, which stands on a tile nearby.
struct TileDataJson {
  std::vector<int> Datas;  // by x + 1200 * y
  // {"Datas":[0,0,12,...]}, packed by zlib. False for anything else, and then nothing has changed.
  bool Read(std::string_view packed);
};

class MapTileDataJsonLoader : public Singleton<MapTileDataJsonLoader> {
 public:
  MapTileDataJsonLoader();

  void LoadMapScene(Delegate<void(bool)> done);
  void LoadMapTerrian(Delegate<void(bool)> done);  // true once all are there; false for each that is missing
  void LoadTerrianRes(int id, Delegate<void(bool)> done);

  // From the start corner up to the end, which doesn't count.
  void LoadTerrianObjs(int startX, int startY, int endX, int endY);
  void ReleaseTerrianObjs(int startX, int startY, int endX, int endY);
  void ClearLimit();  // of copies that nobody needs now
  void Clear();       // the ground is bare; models and grid stay for the next visit

  const OrderedMap<int, Ref<CONPrefab>>& TileDic() const;  // the models, by their numbers
  int operator[](int index) const;                         // 0 beyond the grid
  int Value(int x, int y) const;                           // -1 beyond it

 private:
  bool ReadData(AssetResource& asset);
  bool AddModel(int id, AssetResource& asset);
  template <class F>
  void ForDecoration(int startX, int startY, int endX, int endY, F action);
  void Place(int index, int x, int y, int id);

  TileDataJson datas;
  std::shared_ptr<TextAsset> mapAsset;
  OrderedMap<int, Ref<CONPrefab>> m_tileDic;
  OrderedMap<int, std::unique_ptr<TerrianPool>> terrianPoolDic;
  std::unordered_map<int, Ref<SceneObject>> putObjs;  // by the tile's index
};

}  // namespace KorvGame
