/*
 * Reads from a packed file which model decorates each tile, and puts pooled copies of the models
 * on the map, rectangle by rectangle. LoadMapScene fills datas and LoadMapTerrian fills m_tileDic
 * and terrianPoolDic; until both have delivered, LoadTerrianObjs finds nothing to place. putObjs
 * records which copy stands on which tile, so loading a rectangle twice adds nothing, and
 * releasing it returns its copies to their pools.
 */
#include "model/map/MapTileDataJsonLoader.h"

#include <zlib.h>

#include <charconv>

#include "assets/ResourceMgr.h"
#include "model/map/Coordinate.h"
#include "model/map/MapPaths.h"
#include "scenes/FromAbove.h"
#include "start/FromAbove.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_FILLS(MapTileDataJsonLoader, LoadMapScene)
KORV_FILLS(MapTileDataJsonLoader, LoadMapTerrian)
KORV_FILLS(MapTileDataJsonLoader, Clear)

namespace {

constexpr const char* kDataPath = MapSceneDataPath::MapDataPath;
constexpr const char* kModelPath = MapTerrianPath::TileTerrianPath;
constexpr int m_tileObjNum = 50;
constexpr int kHiddenCopies = 10;      // of each model
constexpr size_t kLargest = 64 << 20;  // of the unpacked file; the map's own has 3 MB
constexpr float kDepth = 2;

// Gives nothing for damaged or truncated data, or when the output would outgrow kLargest. Only
// Z_STREAM_END proves that the whole stream was read and its checksum matched.
std::optional<std::string> Inflate(std::string_view packed) {
  // A first guess that doubles when full: 100,000 packed bytes start with 801,024 and go on to
  // 1,602,048.
  std::string text(std::min(kLargest, packed.size() * 8 + 1024), 0);
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) return std::nullopt;
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = uInt(packed.size());
  int result = Z_OK;
  while (result == Z_OK) {
    if (stream.total_out == text.size()) {
      if (text.size() == kLargest) break;
      text.resize(std::min(kLargest, text.size() * 2));
    }
    // Worked out anew each round, since resize may have moved the text.
    stream.next_out = reinterpret_cast<Bytef*>(text.data()) + stream.total_out;
    stream.avail_out = uInt(text.size() - stream.total_out);
    result = inflate(&stream, Z_NO_FLUSH);
  }
  text.resize(stream.total_out);
  inflateEnd(&stream);
  return result == Z_STREAM_END ? std::optional(std::move(text)) : std::nullopt;
}

// Over a million numbers, so that no general reader is used.
std::optional<std::vector<int>> Numbers(std::string_view text) {
  const char *at = text.data(), *end = at + text.size();
  // Skips white space, then consumes the word if it comes next. An empty word therefore skips
  // white space only.
  const auto take = [&](std::string_view word) {
    while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t')) ++at;
    if (!std::string_view(at, end - at).starts_with(word)) return false;
    at += word.size();
    return true;
  };
  if (!take("{") || !take("\"Datas\"") || !take(":") || !take("[")) return std::nullopt;
  std::vector<int> numbers;
  numbers.reserve(CONTransUtil::Width * CONTransUtil::Height);
  if (!take("]")) {
    do {
      // Most are a bare "0,".
      for (; end - at > 1 && at[0] == '0' && at[1] == ','; at += 2) numbers.push_back(0);
      // from_chars doesn't skip leading white space itself.
      take("");
      // In "0,0,5]" the loop above takes both zeros and this reads the 5. After a trailing comma
      // it meets the bracket and the whole text is refused, as it is for a number too large for
      // int.
      const auto [next, error] = std::from_chars(at, end, numbers.emplace_back());
      if (error != std::errc()) return std::nullopt;
      at = next;
    } while (take(","));
    if (!take("]")) return std::nullopt;
  }
  if (!take("}") || !take("") || at != end) return std::nullopt;
  return numbers;
}

}  // namespace

bool TileDataJson::Read(std::string_view packed) {
  HOTFIX(this, packed);
  const auto text = Inflate(packed);
  auto numbers = text ? Numbers(*text) : std::nullopt;
  // Replaced only after a complete read, so a damaged file leaves the earlier numbers. The count
  // isn't compared with the map's size; the readers check their index instead.
  if (numbers) Datas = std::move(*numbers);
  return numbers.has_value();
}

MapTileDataJsonLoader::MapTileDataJsonLoader() {
  // Until the file is read, every tile holds 0, which means no decoration.
  datas.Datas.resize(CONTransUtil::Width * CONTransUtil::Height);
  HOTFIX_CONSTRUCTED(this);
}

// ---- at the start ----

void MapTileDataJsonLoader::LoadMapScene(Delegate<void(bool)> done) {
  HOTFIX(this, done);
  ResourceMgr::Instance()->LoadAsync<TextAsset>(kDataPath,
                                                {this, [this, done](AssetResource& asset) { done(ReadData(asset)); }});
}

bool MapTileDataJsonLoader::ReadData(AssetResource& asset) {
  HOTFIX(this, asset);
  if (!asset.resObj) {
    Debuger::LogError("地图数据加载失败 。" + asset.path);
    return false;
  }
  mapAsset = asset.resObj.As<TextAsset>();
  if (!mapAsset) {
    Debuger::LogError("克隆地图数据对象失败。");
    return false;
  }
  const bool isRead = datas.Read(mapAsset->text);
  if (!isRead) Debuger::LogError("The map's decoration is damaged: " + asset.path);
  return isRead;
}

void MapTileDataJsonLoader::LoadMapTerrian(Delegate<void(bool)> done) {
  HOTFIX(this, done);
  m_tileDic.Clear();
  terrianPoolDic.Clear();
  putObjs.clear();
  // Shared by the callbacks, which may run after this function has returned.
  const auto count = std::make_shared<int>(0);
  for (int id = 1; id <= m_tileObjNum; ++id)
    LoadTerrianRes(id, [=](bool isLoaded) {
      // True is reported once, when the fiftieth model has arrived. Each failure reports false at
      // once and keeps the count from reaching 50.
      if (!isLoaded || ++*count == m_tileObjNum) done(isLoaded);
    });
}

void MapTileDataJsonLoader::LoadTerrianRes(int id, Delegate<void(bool)> done) {
  HOTFIX(this, id, done);
  ResourceMgr::Instance()->LoadAsync(kModelPath + std::to_string(id),
                                     {this, [=, this](AssetResource& asset) {
                                        const bool isLoaded = AddModel(id, asset);
                                        done(isLoaded);
                                        if (!isLoaded) Debuger::LogError("Entity ResLoad Error" + asset.path);
                                      }});
}

bool MapTileDataJsonLoader::AddModel(int id, AssetResource& asset) {
  HOTFIX(this, id, asset);
  auto pool = std::make_unique<TerrianPool>(asset.resObj.As<SceneObject>(), kHiddenCopies, id);
  // The id then enters neither dictionary, and ForDecoration passes over its tiles.
  if (!pool->Prototype()) return false;
  auto* model = pool->Prototype()->GetOrAdd<CONPrefab>();
  model->ID = id;
  model->CalculateTiles();
  // Both dictionaries must know the same ids: ForDecoration looks only in this one, after which
  // the pool is used unchecked.
  m_tileDic.Set(id, model);
  terrianPoolDic.Set(id, std::move(pool));
  return true;
}

const OrderedMap<int, Ref<CONPrefab>>& MapTileDataJsonLoader::TileDic() const {
  HOTFIX(this);
  return m_tileDic;
}

// Outside the data this quietly gives 0, where Value logs an error and gives -1.
int MapTileDataJsonLoader::operator[](int index) const {
  HOTFIX(this, index);
  return index >= 0 && size_t(index) < datas.Datas.size() ? datas.Datas[index] : 0;
}

int MapTileDataJsonLoader::Value(int x, int y) const {
  HOTFIX(this, x, y);
  // Multiplied in 64 bits, so that a large y can't overflow into a valid index.
  const int64_t index = x + int64_t(CONTransUtil::Width) * y;
  if (index >= 0 && index < int64_t(datas.Datas.size())) return datas.Datas[index];
  Debuger::LogError("地图越界");
  return -1;
}

// ---- on the map ----

// Every tile of the rectangle on which a known model stands.
template <class F>
void MapTileDataJsonLoader::ForDecoration(int startX, int startY, int endX, int endY, F action) {
  HOTFIX(this, startX, startY, endX, endY, action);
  // The ends are exclusive: from 3 to 5 visits 3 and 4.
  for (int x = startX; x < endX; ++x)
    for (int y = startY; y < endY; ++y) {
      const int index = x + CONTransUtil::Width * y;
      if (index < 0 || size_t(index) >= datas.Datas.size()) break;
      const int id = datas.Datas[index];
      if (id && m_tileDic.Find(id)) action(index, x, y, id);
    }
}

void MapTileDataJsonLoader::LoadTerrianObjs(int startX, int startY, int endX, int endY) {
  HOTFIX(this, startX, startY, endX, endY);
  ForDecoration(startX, startY, endX, endY, [this](int index, int x, int y, int id) {
    // If Place puts nothing down, the entry stays empty and the next call tries again.
    if (!putObjs[index]) Place(index, x, y, id);
  });
}

void MapTileDataJsonLoader::Place(int index, int x, int y, int id) {
  HOTFIX(this, index, x, y, id);
  SceneObject* copy = terrianPoolDic[id]->Allocate();
  const CONPrefab* model = m_tileDic[id].Get();
  if (!copy || !model) return;
  const Vec2 at = CONTransUtil::FixPaintWorldPosition(CONTransUtil::MapToWorldPosition({float(x), float(y)}),
                                                      int(model->TileCountX), int(model->TileCountY));
  copy->SetLocalScale({1, 1, 1});
  copy->SetLayer("Default");
  // With kDepth 2, a y of 100 gives depth 3 and a y of -100 gives depth 1.
  copy->SetPosition({at.x, at.y, at.y * 0.01f + kDepth});  // what stands lower lies in front
  putObjs[index] = copy;
}

void MapTileDataJsonLoader::ReleaseTerrianObjs(int startX, int startY, int endX, int endY) {
  HOTFIX(this, startX, startY, endX, endY);
  ForDecoration(startX, startY, endX, endY, [this](int index, int x, int y, int id) {
    // Takes the entry out and yields its copy in one step; a tile without an entry is skipped. The
    // pool is chosen by the tile's present number, so datas must not change while copies stand.
    if (const auto put = putObjs.extract(index)) terrianPoolDic[id]->Release(put.mapped().Get());
  });
}

void MapTileDataJsonLoader::ClearLimit() {
  HOTFIX(this);
  for (auto& [id, pool] : terrianPoolDic) pool->ClearInActiveLimit();
}

void MapTileDataJsonLoader::Clear() {
  HOTFIX(this);
  for (auto& [id, pool] : terrianPoolDic) pool->ReleaseAll();
  // Otherwise LoadTerrianObjs would take these tiles for occupied. Numbers and models stay, so the
  // map can be filled again without loading.
  putObjs.clear();
}

}  // namespace KorvGame
