#pragma once
// What a tiled map in the TMX format says about its ground. Touches nothing of the game, so any thread may read one.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace KorvGame {

struct TmxTile {
  uint32_t Gid : 29 = 0;  // its picture; 0: none
  uint32_t DiagonalFlip : 1 = 0, VerticalFlip : 1 = 0, HorizontalFlip : 1 = 0;
};

struct TmxTileset {
  std::string Name;
  int FirstGid = 1, TileWidth = 0, TileHeight = 0, Margin = 0, Spacing = 0, ImageWidth = 0, ImageHeight = 0;  // pixels
};

struct TmxLayer {
  std::string Name;
  std::vector<TmxTile> Tiles;  // by x + Width * y
};

struct TmxDocument {
  int Width = 0, Height = 0;          // tiles
  int TileWidth = 0, TileHeight = 0;  // pixels
  std::string Orientation;
  std::vector<TmxTileset> Tilesets;
  std::vector<TmxLayer> Layers;
};

// Layers may be lists of elements, CSV, or Base64, plain or packed by zlib or gzip. None for anything that isn't a map.
std::optional<TmxDocument> ReadTmx(std::string_view xml);

}  // namespace KorvGame
