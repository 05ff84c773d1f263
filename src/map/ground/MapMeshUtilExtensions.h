#pragma once
// Draws a window of a tiled ground as meshes, one for each layer and tileset. When the window moves they are shifted
// and get other pictures; their corners stay. Lengths are in tile widths.

#include "map/MeshBlock.h"
#include "model/map/TmxMap.h"

namespace KorvGame::MapMeshUtilExtensions {

using Meshes = std::vector<Ref<SceneMesh>>;

bool IsGridCoordinateValid(const TmxMap& map, int startX, int endX, int startY, int endY);

// The ends are left out. Fills the map's LayerObjects.
void CreateLayerMesh(TmxMap& map, const MeshBlock& block);
void CreateLayerMesh(TmxMap& map, Vec2 startPoint, Vec2 endPoint);
void CreateLayerMesh(TmxMap& map, int startX, int endX, int startY, int endY, int directionX = 1, int directionY = 1);

// For a window as large as the one they were made for. The offset is in world units.
void ChangeMapObjMeshUV3(TmxMap& map, const Meshes& meshes, Vec3 offset, const MeshBlock& block);
void ChangeMapObjMeshUVSync(TmxMap& map, const Meshes& meshes, Vec3 offset, int startX, int endX, int startY, int endY,
                            int directionX, int directionY);

// Adds four corners and two triangles.
void GetVerticesForTile(const TmxMap& map, const TmxTile& tile, int x, int y, int firstVertex,
                        std::vector<Vec3>& vertices, std::vector<int>& triangles);
Vec3 GetTileWorldPosition(const TmxMap& map, int tileX, int tileY);  // its lower left corner

}  // namespace KorvGame::MapMeshUtilExtensions
