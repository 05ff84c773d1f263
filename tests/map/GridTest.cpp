// The kingdom's map: tiles, what covers them, and the ground they are.

#include <gmock/gmock.h>
#include <zlib.h>

#include "../HeadlessApp.h"
#include "../config/Tables.h"
#include "assets/PoolMgr.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "engine/Canvas.h"
#include "engine/Image.h"
#include "engine/SceneParts.h"
#include "engine/Touch.h"
#include "map/MapBuildingEntity.h"
#include "model/map/MapMathUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapRoot.h"
#include "model/map/MapTileDataJsonLoader.h"
#include "model/map/TileGridDataMgr.h"
#include "scenes/SceneMgr.h"
#include "util/Debuger.h"

namespace KorvGame::Map {

namespace {

using namespace CoordinateTransformationUtil;
using testing::Contains;
using testing::HasSubstr;

// Packs the text as a zlib stream. size goes in as the room in the buffer, which compressBound()
// makes large enough for the worst case, and comes out as the true length, so the string has to be
// cut to it.
std::string Packed(std::string_view text) {
  std::string packed(compressBound(text.size()), 0);
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
  packed.resize(size);
  return packed;
}

class MapTest : public HeadlessApp {
 protected:
  MapTest() { Debuger::EnableLog = true; }
  static TileGridDataMgr* grid() { return TileGridDataMgr::Instance(); }
  static MapTileDataJsonLoader* ground() { return MapTileDataJsonLoader::Instance(); }
  void EnterMap() {
    World::Load("Map");
    Frames(3);
    SceneMgr::Instance()->SetCurrSceneType(SceneType::Map);
    GameCameraMgr::Instance()->Init();
  }
  static std::shared_ptr<Engine::Image> Look() {
    const std::string file = App::Get().WritableFolder() + "look.png";
    EXPECT_TRUE(Engine::Screen::SavePicture(file));
    return std::static_pointer_cast<Engine::Image>(Texture::FromFile(file));
  }
};

TEST_F(MapTest, TilesLieOnTheirCorners) {
  // x is (tile.x - tile.y) * 0.64 and y is 384 - (tile.x + tile.y) * 0.32: tile (1199, 0) gives
  // 767.36 and 384 - 383.68 = 0.32.
  const struct {
    Vec2 tile, point;
  } cases[] = {{{0, 0}, {0, 384}}, {{1199, 0}, {767.36f, 0.32f}}, {{1199, 1199}, {0, -383.36f}}, {{600, 600}, {0, 0}}};
  for (auto& c : cases) {
    EXPECT_LT((TiledPositionToWorldPoint(c.tile) - c.point).Length(), 1e-3f);
    EXPECT_EQ(WorldPointToTiledPosition(c.point), c.tile);
  }
  // By the rule above this point lies at tile (600.5, 599.5), and rounding halves to even makes
  // both 600.
  EXPECT_EQ(WorldPointToTiledPosition({0.64f, 0}), Vec2(600, 600));  // between two: the even ones
  for (int x = 0; x < 1200; x += 7)
    for (int y = 0; y < 1200; y += 11) {
      const Vec2 tile{float(x), float(y)};
      ASSERT_EQ(WorldPointToTiledPosition(TiledPositionToWorldPoint(tile)), tile);
    }
}

TEST_F(MapTest, WhatCoversTilesIsFoundOnEachOfThem) {
  auto castle = std::make_shared<TileData>();
  castle->ServerID = 7;
  // A size of 2 covers x 10 and 11, y 20 and 21, from the given tile upwards; (11.9, 21.9) is cut
  // down to (11, 21).
  grid()->SetTileData(castle, {10, 20}, 2);
  grid()->SetSelfCastle(7, {10, 20});
  for (const Vec2 tile : {Vec2{10, 20}, {10, 21}, {11, 20}, {11.9f, 21.9f}}) {
    EXPECT_EQ(grid()->Get(tile), castle);
    // False says that the tile is taken, whatever the name suggests.
    EXPECT_FALSE(grid()->IsTilePosPlaced(tile));
  }
  EXPECT_TRUE(grid()->IsTargetSelfCastle({11, 21}));
  EXPECT_FALSE(grid()->IsTargetSelfCastle({12, 21}));
  grid()->ResetTileDataRef({10, 20}, 2);
  EXPECT_FALSE(grid()->Get(11, 21));
  EXPECT_EQ(castle->ServerID, 0);  // also for those who still hold it
  EXPECT_EQ(castle->Type, MapEntityType::Empty);

  // Three tiles from (1198, -1) reach x 1200 and y 1, of which x 1198 to 1199 and y 0 to 1 lie on
  // the map. The rest must be dropped: in an index counted row by row, (1200, 0) would otherwise
  // turn up as (0, 1).
  grid()->SetTileData(castle, {1198, -1}, 3);  // over the edges
  EXPECT_TRUE(grid()->Get(1199, 1));
  EXPECT_TRUE(grid()->Get({1198, -0.5f}));  // cut off towards 0
  EXPECT_FALSE(grid()->Get(0, 1) || grid()->Get(1200, 1) || grid()->Get(1198, -1) || grid()->Get({1e30f, 0}));

  {
    MapBuildingEntity ruin;
    // MapEntity notices the entity's end: ruin dies at the closing brace, and the tile then counts
    // as empty. An entity that was never set, as above, does not have this effect.
    castle->MapEntity = &ruin;
    EXPECT_TRUE(grid()->Get(1199, 1));
  }
  EXPECT_FALSE(grid()->Get(1199, 1));  // destroyed without a word
  grid()->SetTileData(std::make_shared<TileData>(), {5, 5}, 1);
  grid()->Clear();
  EXPECT_FALSE(grid()->Get(5, 5));
  EXPECT_EQ(grid()->SelfCastlePos(), Vec2(10, 20));
}

TEST_F(MapTest, TheCameraIsPulledBackFromTheEdge) {
  EXPECT_FALSE(grid()->ClampCameraPos(TiledPositionToWorldPoint({600, 600})));
  // The point for this tile is (-416, -208), off the map, and comes back as a corrected position;
  // a point well within the map gives an empty result.
  const auto edge = grid()->ClampCameraPos(TiledPositionToWorldPoint({600, 1250}));
  ASSERT_TRUE(edge);
  EXPECT_LT((*edge - Vec3(-384, -192.32f, -70)).Length(), 1e-3f);

  EnterMap();
  auto* camera = GameCameraMgr::Instance();
  camera->JumpToPosition(TiledPositionToWorldPoint({0, 0}));
  EXPECT_EQ(ScreenCenterToTilePos(), Vec2(0, 0));
  // A frame after each move makes this a drag and not a single jump. After eight of them and 200
  // frames to settle, the camera has to be back at 384, the height of tile (0, 0).
  for (int drag = 0; drag < 8; ++drag) {
    TouchSystem::Down(0, {360, 1000});
    for (float y = 1000; y > 200; y -= 100) TouchSystem::Move(0, {360, y}), Frames();
    TouchSystem::Up(0, {360, 200});
    Frames(10);
  }
  Frames(200);
  EXPECT_NEAR(GameCamera::SceneCamera->Object()->Position().y, 384, 0.1f);

  grid()->SetSelfCastlePos({600, 600});
  EXPECT_FALSE(grid()->IsSelfCastleVisiable());
  camera->JumpToPosition({1, 1});
  EXPECT_TRUE(grid()->IsSelfCastleVisiable());
}

// ---- the ground ----

TEST_F(MapTest, ADamagedDecorationFileIsRefused) {
  TileDataJson data{{1, 2, 3}};
  const std::string good = Packed("{\"Datas\":[0,105, -2]}");
  // The stream, the brackets, a comma, a whole number, the range of int, the end of the text, the
  // key and the size are broken in turn. The cut entry lacks the last byte of its checksum, and
  // the 65 MiB of blanks is correct JSON that must be refused for its length.
  const std::string bad[] = {
      "",
      "no stream at all",
      good.substr(0, good.size() - 1),
      Packed(""),
      Packed("{\"Datas\":[0,1}"),
      Packed("{\"Datas\":[0,1,]}"),
      Packed("{\"Datas\":[0,1.5]}"),
      Packed("{\"Datas\":[0,99999999999]}"),
      Packed("{\"Datas\":[0]} and more"),
      Packed("{\"Other\":[0]}"),
      Packed("{\"Datas\":[" + std::string(65 << 20, ' ') + "0]}"),  // small, until it is unpacked
  };
  for (auto& text : bad) EXPECT_FALSE(data.Read(text)) << text.substr(0, 40);
  // A failed Read() must leave the old values alone.
  EXPECT_THAT(data.Datas, testing::ElementsAre(1, 2, 3));
  EXPECT_TRUE(data.Read(good));
  EXPECT_THAT(data.Datas, testing::ElementsAre(0, 105, -2));
  EXPECT_TRUE(data.Read(Packed(" { \"Datas\" : [ ] } ")));
}

TEST_F(MapTest, TheGroundIsDressedAroundTheCamera) {
  ResourceMgr::AssetModel = LoadType::Resources;
  int scenes = 0, models = 0;
  ground()->LoadMapScene([&](bool isGood) { scenes += isGood; });
  // A failure counts 100, so a sum of 1 means one success and no failure.
  ground()->LoadMapTerrian([&](bool isGood) { models += isGood ? 1 : 100; });
  Frames(5);
  ASSERT_EQ(scenes, 1);
  ASSERT_EQ(models, 1);
  const int loaded = World::ObjectCount();
  ground()->LoadMapTerrian({});  // as after the next login
  Frames(5);
  EXPECT_EQ(World::ObjectCount(), loaded);
  Rows<WorldIndividaulFuncTable>("row{ID:0 canClick:1} row{ID:1 canClick:0}");

  EnterMap();
  const auto standing = [] { return MapRoot::MapTerrianRoot->ChildCount(); };
  int anchors = 0;
  for (int x = 630; x < 672; ++x)
    for (int y = 588; y < 630; ++y) {
      // 0 is free ground. Values from 1 to 99 mark the tile a model is set on, and they are
      // counted to know how many must stand; other values block a tile without a model of its own.
      const int value = ground()->Value(x, y);
      anchors += value > 0 && value < 100;
      EXPECT_EQ(IsTilePosPlaced({float(x), float(y)}), value == 0);
      EXPECT_EQ(ground()->TileDic().Find(GetTileGid({float(x), float(y)})) != nullptr, value != 0);
    }
  ASSERT_GT(anchors, 20);
  ground()->LoadTerrianObjs(630, 588, 672, 630);
  ground()->LoadTerrianObjs(630, 588, 672, 630);  // what stands there stays alone
  EXPECT_EQ(standing(), anchors);
  const int objects = World::ObjectCount();
  ground()->ReleaseTerrianObjs(630, 588, 672, 630);
  EXPECT_EQ(standing(), 0);

  // Whatever keeps a tile from being built on is seen there.
  Camera* camera = GameCamera::SceneCamera.Get();
  camera->Object()->SetPosition(TiledPositionToWorldPoint({651, 609}) + Vec3{0, 0, -10});
  camera->SetSize(14);
  const auto bare = Look();
  ground()->LoadTerrianObjs(630, 588, 672, 630);
  EXPECT_EQ(World::ObjectCount(), objects);  // the same ones again
  const auto dressed = Look();
  int blocked = 0, unseen = 0;
  for (int x = 630; x < 669; ++x)
    for (int y = 588; y < 627; ++y) {  // what stands on the last ones may belong to the next block
      const Vec2 at = camera->ToScreen(TiledPositionToWorldPoint({float(x), float(y)}));
      // ToScreen() counts y from the bottom and the picture's rows run from the top, hence the
      // turn.
      const int column = int(at.x), row = bare->Height() - 1 - int(at.y);
      if (!ground()->Value(x, y) || column < 0 || column >= bare->Width() || row < 0 || row >= bare->Height()) continue;
      const size_t pixel = size_t(row) * bare->Width() + column;
      // A pixel that is the same with and without the models means a blocked tile that looks free.
      ++blocked, unseen += bare->Pixels()[pixel] == dressed->Pixels()[pixel];
    }
  EXPECT_GT(blocked, 100);
  EXPECT_EQ(unseen, 0);
  ground()->Clear();
  ground()->ClearLimit();
  Frames(2);
  EXPECT_EQ(standing(), 0);
  ground()->LoadTerrianObjs(1190, 1190, 1300, 1300);  // nothing beyond the map

  EXPECT_EQ(ground()->Value(0, 1200), -1);
  EXPECT_THAT(errors, Contains(HasSubstr("地图越界")));
}

TEST_F(MapTest, GeometryOfBorders) {
  using namespace MapMathUtil;
  const std::vector<Vec2> square{{0, 0}, {4, 0}, {4, 4}, {0, 4}};
  // The slope runs from (0, 0) to (4, 2): its far end counts as on it and its start does not. The
  // square takes in its corner (0, 0) but not its right side at x 4.
  const struct {
    Vec2 point;
    bool isOnSlope, isInSquare;
  } cases[] = {{{2, 1}, true, true},  {{4, 2}, true, false},  {{0, 0}, false, true},
               {{3, 1}, false, true}, {{5, 2}, false, false}, {{2, 5}, false, false}};
  for (auto& c : cases) {
    EXPECT_EQ(PtInSegment(c.point, {0, 0}, {4, 2}), c.isOnSlope) << c.point.x << " " << c.point.y;
    EXPECT_EQ(PointInPolygon(c.point, square), c.isInSquare) << c.point.x << " " << c.point.y;
  }
  EXPECT_TRUE(PtInSegment({3, 5}, {4, 5}, {0, 5}));
  EXPECT_EQ(GetPolygonAreaCenter(square), Vec2(2, 2));
  // Turned round, the corners give a signed area of -16 instead of 16, and the centre has to stay
  // the same.
  EXPECT_EQ(GetPolygonAreaCenter({square.rbegin(), square.rend()}), Vec2(2, 2));
  EXPECT_EQ(ClampVector2(Vec2{10, -3}, {0, 0}, {5, 5}), Vec2(5, 0));
}

}  // namespace
}  // namespace KorvGame::Map
