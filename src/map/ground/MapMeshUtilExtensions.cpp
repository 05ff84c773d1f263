/*
 * Builds meshes for a window of tiles and refills them when the window moves. CreateLayerMesh
 * walks through layers, tilesets and tiles, and gives each tile four corners even where it shows
 * nothing. ChangeMapObjMeshUVSync repeats that walk over the finished meshes and writes only
 * pictures and colours. Both walks need the same order, window size and vertex limit, or pictures
 * end up on the corners of other tiles.
 */
#include "map/ground/MapMeshUtilExtensions.h"

#include "engine/Canvas.h"
#include "util/Format.h"

namespace KorvGame::MapMeshUtilExtensions {
namespace {

// Must stay a multiple of four, so that no tile is split between two meshes: 65000 corners are
// 16250 tiles.
constexpr size_t kMostVertices = 65000;

// Column by column; false from visit(x, y) ends that column.
void ForTiles(int startX, int endX, int startY, int endY, int dx, int dy, auto visit) {
  // The end is left out in both directions: from 5 to 2 by -1 visits 5, 4 and 3. A step of zero
  // visits nothing.
  const auto before = [](int at, int end, int step) { return step > 0 ? at < end : step < 0 && at > end; };
  for (int x = startX; before(x, endX, dx); x += dx)
    for (int y = startY; before(y, endY, dy) && visit(x, y);) y += dy;
}

const TmxTile* TileAt(const TmxMap& map, const TmxLayer& layer, int x, int y) {
  // Tiles are stored row by row: x = 3, y = 2 on a map 10 wide is index 23. A negative sum turns
  // into a huge size_t and so fails the bounds check as well.
  const size_t index = size_t(x + map.Width * y);
  return index < layer.Tiles.size() ? &layer.Tiles[index] : nullptr;
}

// A tile that is empty, or of another tileset, is clear in this mesh. Flips belong here and not to the corners, which
// stay when other tiles come under them.
void AddPicture(const TmxMap& map, size_t tileset, const TmxTile& tile, SceneMesh& mesh) {
  const TmxTileset& set = map.Tilesets[tileset];
  const int gid = int(tile.Gid);
  const auto found = map.TileRects.find(gid);
  // A tileset owns the numbers from its FirstGid up to the next one's, so they must be in
  // ascending order. With 1 and 101, tile 100 belongs to the first and 101 to the second; the last
  // has no upper limit.
  const bool isShown = gid && found != map.TileRects.end() && set.ImageWidth && set.ImageHeight &&
                       gid >= set.FirstGid &&
                       (tileset + 1 == map.Tilesets.size() || gid < map.Tilesets[tileset + 1].FirstGid);
  // Clear tiles get their four colours and uvs too, which keeps both lists as long as the list of
  // corners.
  mesh.colors.insert(mesh.colors.end(), 4, Color().WithAlpha(isShown));
  if (!isShown) return void(mesh.uvs.insert(mesh.uvs.end(), 4, Vec2()));
  const Rect& r = found->second;
  for (int corner = 0; corner < 4; ++corner) {
    // Corners count as in GetVerticesForTile: lower left, upper left, lower right, upper right.
    bool isRight = (corner >= 2) != bool(tile.HorizontalFlip), isTop = bool(corner % 2) != bool(tile.VerticalFlip);
    // Mirrors across the diagonal from upper left to lower right: these two stay, the other two
    // change places. The exchange is needed because each value is made from the other's old one.
    if (tile.DiagonalFlip) isRight = !std::exchange(isTop, !isRight);
    // Half a pixel inside, so that the next picture doesn't bleed in.
    mesh.uvs.push_back({(isRight ? r.x + r.w - 0.5f : r.x + 0.5f) / float(set.ImageWidth),
                        (isTop ? r.y + r.h - 0.5f : r.y + 0.5f) / float(set.ImageHeight)});
  }
}

SceneMesh* AddLayerObject(TmxMap& map, size_t layer, size_t tileset, int number) {
  SceneObject* object = SceneObject::New(
      Format("{0}_{1}_{2}", map.Layers[layer].Name, map.Tilesets[tileset].Name, number), map.Parent.Get());
  // Keeps the layers off each other's plane: the first lies at depth 6, the fourth at 5.97.
  object->SetLocalPosition({0, 0, 6 - 0.01f * float(layer)});
  map.LayerObjects.push_back(object);
  auto* mesh = object->Add<SceneMesh>();
  mesh->SetSortingLayer("Background");
  if (tileset < map.MapTexture.size() && map.MapTexture[tileset])
    mesh->SetTexture(tileset < map.DefaultMaterial.size()
                         ? map.MapTexture[tileset]->Variant(map.DefaultMaterial[tileset])
                         : map.MapTexture[tileset]);
  return mesh;
}

}  // namespace

bool IsGridCoordinateValid(const TmxMap& map, int startX, int endX, int startY, int endY) {
  HOTFIX(map, startX, endX, startY, endY);
  return startX >= 0 && startY >= 0 && endX <= map.Width && endY <= map.Height;
}

Vec3 GetTileWorldPosition(const TmxMap& map, int tileX, int tileY) {
  HOTFIX(map, tileX, tileY);
  if (map.Tilesets.empty()) return {};
  const float wide = float(map.TileWidth), high = float(map.TileHeight) / wide;
  // With tiles of 128 by 64, a first tileset equally wide and a map 100 wide, tile (0, 0) is at
  // (49.5, -0.5) and (1, 0) at (50, -0.75).
  return {float(tileX - tileY + map.Width) / 2 - float(map.Tilesets[0].TileWidth) / 2 / wide,
          -float(tileX + tileY) * high / 2 - high};
}

void GetVerticesForTile(const TmxMap& map, const TmxTile& tile, int x, int y, int firstVertex,
                        std::vector<Vec3>& vertices, std::vector<int>& triangles) {
  HOTFIX(map, tile, x, y, firstVertex, vertices, triangles);
  if (map.Tilesets.empty()) return;
  const Vec3 p = GetTileWorldPosition(map, x, y);
  // The first tileset sets the size for all, as it does for the position, so that the meshes of
  // different tilesets cover each other exactly.
  const float w = float(map.Tilesets[0].TileWidth) / float(map.TileWidth);
  const float h = float(map.Tilesets[0].TileHeight) / float(map.TileWidth);
  vertices.insert(vertices.end(), {p, p + Vec3{0, h}, p + Vec3{w, 0}, p + Vec3{w, h}});
  // Both triangles turn the same way and share the edge between corners 1 and 2.
  for (int corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(firstVertex + corner);
}

// ---- making the meshes ----

void CreateLayerMesh(TmxMap& map, const MeshBlock& block) {
  HOTFIX(map, block);
  CreateLayerMesh(map, block.StartPos, block.EndPos);
}

void CreateLayerMesh(TmxMap& map, Vec2 startPoint, Vec2 endPoint) {
  HOTFIX(map, startPoint, endPoint);
  CreateLayerMesh(map, int(startPoint.x), int(endPoint.x), int(startPoint.y), int(endPoint.y));
}

void CreateLayerMesh(TmxMap& map, int startX, int endX, int startY, int endY, int directionX, int directionY) {
  HOTFIX(map, startX, endX, startY, endY, directionX, directionY);
  if (!IsGridCoordinateValid(map, startX, endX, startY, endY)) return;
  map.LayerObjects.clear();
  int number = 0;
  bool isBroken = false;
  for (size_t layer = 0; layer < map.Layers.size(); ++layer)
    for (size_t tileset = 0; tileset < map.Tilesets.size() && !isBroken; ++tileset) {
      SceneMesh* mesh = AddLayerObject(map, layer, tileset, number);
      ForTiles(startX, endX, startY, endY, directionX, directionY, [&](int x, int y) {
        const TmxTile* tile = TileAt(map, map.Layers[layer], x, y);
        // Once a tile is missing, isBroken stays set: the columns, tilesets and layers still to
        // come add nothing, while the meshes made so far remain.
        if ((isBroken |= !tile)) return false;
        // Tested before a tile is added, so a further mesh is made only when there is a tile to
        // put in it.
        if (mesh->vertices.size() >= kMostVertices) mesh = AddLayerObject(map, layer, tileset, ++number);
        GetVerticesForTile(map, *tile, x, y, int(mesh->vertices.size()), mesh->vertices, mesh->triangles);
        AddPicture(map, tileset, *tile, *mesh);
        return true;
      });
    }
}

// ---- moving them ----

void ChangeMapObjMeshUV3(TmxMap& map, const Meshes& meshes, Vec3 offset, const MeshBlock& block) {
  HOTFIX(map, meshes, offset, block);
  ChangeMapObjMeshUVSync(map, meshes, offset, int(block.StartPos.x), int(block.EndPos.x), int(block.StartPos.y),
                         int(block.EndPos.y), 1, 1);
}

// Takes the meshes in the order in which they were made.
void ChangeMapObjMeshUVSync(TmxMap& map, const Meshes& meshes, Vec3 offset, int startX, int endX, int startY, int endY,
                            int directionX, int directionY) {
  HOTFIX(map, meshes, offset, startX, endX, startY, endY, directionX, directionY);
  auto unused = meshes.begin();
  const auto next = [&]() -> SceneMesh* {
    // Taking a mesh also empties and shifts it, so it may be taken only once in a move. Without
    // one, the rest of that tileset is passed over.
    SceneMesh* mesh = unused == meshes.end() ? nullptr : unused++->Get();
    if (!mesh) return nullptr;
    mesh->uvs.clear();
    mesh->colors.clear();
    mesh->Object()->SetPosition(mesh->Object()->Position() + offset);
    mesh->Changed();
    return mesh;
  };
  for (const TmxLayer& layer : map.Layers)
    for (size_t tileset = 0; tileset < map.Tilesets.size(); ++tileset) {
      SceneMesh* mesh = next();
      ForTiles(startX, endX, startY, endY, directionX, directionY, [&](int x, int y) {
        // There is one uv for each corner, so this changes meshes at the same tile as
        // CreateLayerMesh did.
        if (mesh && mesh->uvs.size() >= kMostVertices) mesh = next();
        const TmxTile* tile = TileAt(map, layer, x, y);
        if (mesh) AddPicture(map, tileset, tile ? *tile : TmxTile(), *mesh);  // what the layer lacks stays clear
        return mesh != nullptr;
      });
    }
}

}  // namespace KorvGame::MapMeshUtilExtensions
