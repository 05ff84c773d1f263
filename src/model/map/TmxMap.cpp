/*
 * Joins a parsed map to its textures and works out where each tile picture lies in them. Init
 * attaches textures, materials and parent, and only then calls BuildTiles, which needs the
 * textures: without them TileRects gets nothing but picture 0.
 */
#include "model/map/TmxMap.h"

#include "engine/Canvas.h"
#include "util/Format.h"

namespace KorvGame {

TmxMap::TmxMap(TmxDocument document) : TmxDocument(std::move(document)) {
  HOTFIX_CONSTRUCTED(this);
}

TmxMap::TmxMap(const std::string& xmlString, bool init) : TmxDocument(ReadTmx(xmlString).value_or(TmxDocument())) {
  HOTFIX_CONSTRUCTED(this, xmlString, init);
}

TmxMap::TmxMap(const std::string& xmlString, Textures texture2D, Materials defaultMaterial, SceneObject* parent)
    : TmxMap(xmlString, false) {
  Init(std::move(texture2D), std::move(defaultMaterial), parent);
  HOTFIX_CONSTRUCTED(this, xmlString, parent);
}

void TmxMap::Init(Textures texture2D, Materials defaultMaterial, SceneObject* parent) {
  HOTFIX(this, texture2D, defaultMaterial, parent);
  AttachTexture(std::move(texture2D))
      .AttachDefaultMaterial(std::move(defaultMaterial))
      .AttachParent(parent)
      .BuildTiles();
}

TmxMap& TmxMap::AttachTexture(Textures textures) {
  HOTFIX(this, textures);
  MapTexture = std::move(textures);
  return *this;
}

TmxMap& TmxMap::AttachDefaultMaterial(Materials materials) {
  HOTFIX(this, materials);
  DefaultMaterial = std::move(materials);
  return *this;
}

TmxMap& TmxMap::AttachParent(SceneObject* parent) {
  HOTFIX(this, parent);
  Parent = parent;
  return *this;
}

void TmxMap::BuildTiles() {
  HOTFIX(this);
  // Gives empty cells a rectangle too. As emplace keeps what is there, a second run changes no
  // entry, and where the numbers of two tilesets overlap, the earlier one wins.
  TileRects.emplace(0, Rect{});
  for (size_t i = 0; i < std::min(Tilesets.size(), MapTexture.size()); ++i) {
    const TmxTileset& set = Tilesets[i];
    const int across = set.TileWidth + set.Spacing, down = set.TileHeight + set.Spacing;
    // This also keeps the divisions below from dividing by zero.
    if (!MapTexture[i] || across <= 0 || down <= 0) continue;
    // No spacing follows the last tile, so one is added back, and both margins go: a width of 138
    // with tiles of 32, margin 2 and spacing 2 gives (138 - 2) / 34 = 4 columns.
    const int height = MapTexture[i]->Height(), spare = set.Spacing - 2 * set.Margin;
    const int columns = (MapTexture[i]->Width() + spare) / across, rows = (height + spare) / down;
    // Pictures are numbered from the top row down, but rectangles measure from the bottom: in a
    // texture 64 high with plain tiles of 32, row 1 lies at 32 and row 2 at 0.
    for (int row = 1; row <= rows; ++row)
      for (int column = 0; column < columns; ++column)
        TileRects.emplace(set.FirstGid + (row - 1) * columns + column,
                          Rect{float(set.Margin + column * across), float(height - row * down), float(set.TileWidth),
                               float(set.TileHeight)});
  }
}

std::string TmxMap::ToString() const {
  HOTFIX(this);
  return Format("{0} {1}x{2}, {3} layers", Orientation, Width, Height, Layers.size());
}

}  // namespace KorvGame
