// The ground's blocks, and a tiled ground on them.

#include <thread>

#include "KingdomTest.h"
#include "camera/GameCameraMgr.h"
#include "engine/Canvas.h"
#include "map/ground/MeshMapComponent.h"
#include "model/map/MapScenceDataCenter.h"

namespace KorvGame {
namespace {

// Square, with four pictures of 128 by 64.
std::string TiledGround(int side, const std::string& data) {
  // The side serves as width and height, so the data must hold side * side numbers. The image
  // divides into two columns and two rows, and counting from firstgid 1 the third picture starts
  // the lower row.
  return Format(R"(<map orientation="isometric" width="{0}" height="{0}" tilewidth="128" tileheight="64">
      <tileset firstgid="1" name="grass" tilewidth="128" tileheight="64"><image width="256" height="128"/></tileset>
      <layer name="soil">{1}</layer></map>)",
                side, data);
}

TEST(MeshBlockTest, BlocksAndTheirSurroundingsStayOnTheMap) {
  struct Case {
    Vec2 tile, block, nineGrid;
  };
  // A block starts at the multiple of 14 at or below the tile, so 30 gives 28 and -3 gives -14. A
  // tile at 1200, just past the edge, gets 1200 - 14 = 1186. The surroundings start one block
  // earlier and are three blocks wide, so their start is held between 0 and 1200 - 42 = 1158.
  for (const Case& c : {Case{{13.9f, 5}, {0, 0}, {0, 0}},
                        {{14, 0}, {14, 0}, {0, 0}},
                        {{30, 30}, {28, 28}, {14, 14}},
                        {{1199, 1199}, {1190, 1190}, {1158, 1158}},
                        {{1200, 1200}, {1186, 1186}, {1158, 1158}},
                        {{-3, 500}, {-14, 490}, {0, 476}}}) {
    const MeshBlock block = MeshBlock::InWhichNearestMeshBlock(c.tile.x, c.tile.y);
    EXPECT_EQ(block.StartPos, c.block);
    EXPECT_EQ(block.GetNineGridBlock().StartPos, c.nineGrid);
  }
  // Seen from the block at 14, tile 29 lies in the next block along x and tile 10 in the one
  // before along y.
  EXPECT_EQ(MeshBlock(14, 28, 14, 28).InWhichNineGridBlock({29, 10}).StartPos, Vec2(28, 0));
}

TEST(TmxTest, EveryEncodingGivesTheSameTiles) {
  // The last number is 4 with the highest of its 32 bits set, which marks a tile flipped
  // horizontally in this format. A tile element without a gid counts as 0.
  for (const char* data : {"<data encoding='csv'>\n1,2,\n0,2147483652\n</data>",
                           "<data><tile gid='1'/><tile gid='2'/><tile/><tile gid='2147483652'/></data>",
                           "<data encoding='base64'> AQAAAAIAAAAAAAAABAAAgA== </data>",
                           "<data encoding='base64' compression='zlib'>eJxjZGBgYGKAABYGhgYAAMgAiA==</data>"}) {
    const auto ground = ReadTmx(TiledGround(2, data));
    ASSERT_TRUE(ground) << data;
    std::vector<int> tiles;
    // A flipped tile goes in as a negative number, so one comparison covers the flag and the gid
    // without it.
    for (const TmxTile& tile : ground->Layers.at(0).Tiles)
      tiles.push_back(tile.HorizontalFlip ? -int(tile.Gid) : int(tile.Gid));
    EXPECT_THAT(tiles, testing::ElementsAre(1, 2, 0, -4)) << data;
  }
  EXPECT_FALSE(ReadTmx("<map"));
  EXPECT_FALSE(ReadTmx("<html/>"));
}

class TiledGroundTest : public KingdomTest {};

TEST_F(TiledGroundTest, ItsMeshFollowsTheCameraAndShowsTheTilesUnderIt) {
  OpenMap();
  std::string csv;
  // Only the tile at x 28, y 14 gets picture 4, which makes it easy to recognise in the mesh
  // later.
  for (int i = 0; i < 100 * 100; ++i) csv += i == 28 + 100 * 14 ? "4," : "1,";
  const auto text = std::make_shared<TextAsset>();
  text->text = TiledGround(100, "<data encoding='csv'>" + csv + "</data>");
  AssetResource asset;
  asset.resObj = Asset("ground", text);
  MapScenceDataCenter::Instance()->TextAssetCallBack(asset);
  // The ground may be ready only some frames after the callback, so frames run until it appears,
  // with a limit of 2000 rounds. The comma puts both the sleep and the frame into the loop.
  for (int i = 0; i < 2000 && !CoordinateTransformationUtil::MainMap(); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(2)), Frames();
  ASSERT_TRUE(CoordinateTransformationUtil::MainMap());

  SceneObject* object = SceneObject::New("Ground");
  // The object stays inactive until the texture is set, because activation is what makes the
  // component build its mesh.
  object->SetActive(false);
  auto* ground = object->Add<MeshMapComponent>();
  ground->MapTexture = {Texture::FromPixels(256, 128, std::vector<uint32_t>(256 * 128, ~0u))};
  object->SetActive(true);
  EXPECT_EQ(ground->MainMap->TileRects.at(2).y, 64);
  ASSERT_EQ(ground->MainMapMesh.size(), 1u);
  // The reference is taken before the camera moves and read afterwards, so the mesh has to be
  // refilled in place.
  const SceneMesh& mesh = *ground->MainMapMesh[0];

  ground->TransmitCoordinate(30, 30);
  Frames(2);
  // Tile 44 lies in the block at 42 and tile 30 in the one at 28. One block less on each axis
  // gives the new start, (28, 14), where it was (14, 14) before.
  GameCameraMgr::Instance()->JumpToPosition(CoordinateTransformationUtil::TiledCenterPositionToWorldPoint({44, 30}));
  Frames(2);
  // Its first tile is now (28, 14), which shows the lower right picture.
  ASSERT_EQ(mesh.vertices.size(), 42u * 42 * 4);
  // Half a pixel of inset keeps neighbouring pictures from bleeding in. Texture rows count from
  // the bottom here, so the lower right picture starts at 128.5 and 0.5, and the next tile's upper
  // left one at 0.5 and 64.5.
  EXPECT_EQ(mesh.uvs[0], Vec2(128.5f / 256, 0.5f / 128));
  EXPECT_EQ(mesh.uvs[4], Vec2(0.5f / 256, 64.5f / 128));
  // Vertices 0 and 3 are opposite corners, so half their sum is the middle of the tile, scaled by
  // 1.28 and moved by the object's position.
  const Vec2 middle = Vec2(mesh.Object()->Position()) + Vec2(mesh.vertices[0] + mesh.vertices[3]) * (1.28f / 2);
  EXPECT_LT((middle - CoordinateTransformationUtil::TiledCenterPositionToWorldPoint({28, 14})).Length(), 0.01f);
}

}  // namespace
}  // namespace KorvGame
