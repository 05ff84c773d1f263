#pragma once
// Paints triangles into memory, where there is no graphics card. Pictures are smoothed as a card would do it.

#include "engine/Canvas.h"

namespace KorvGame::Engine {

class SoftPainter {
 public:
  // Pixels, y down; right and bottom lie outside.
  struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
  };

  // Rows from the top, 0xAARRGGBB a pixel, as windows have them.
  SoftPainter(uint32_t* pixels, int width, int height);
  void Clip(const Area& area);
  void Fill(const Color& color);  // the clip, whatever was there
  void Paint(const Geometry::Batch& batch);

 private:
  struct Source;
  void Rectangle(const Source& source, const Vertex& a, const Vertex& b);  // by opposite corners
  void Triangle(const Source& source, const Vertex& a, const Vertex& b, const Vertex& c);
  uint32_t* At(int x, int y) const { return pixels_ + size_t(y) * width_ + x; }

  uint32_t* pixels_;
  int width_, height_;
  Area clip_;
  std::vector<uint32_t> row_;      // what is laid over one row of pixels
  std::vector<uint32_t> texels_;   // between two rows of a picture
  std::vector<int> columns_;       // for each pixel of a row: the left one of the two texels it lies between,
  std::vector<uint32_t> weights_;  // and how much it has of the right one
};

// From the pixels of pictures to those of windows, and back.
inline uint32_t SwapRedAndBlue(uint32_t pixel) {
  return (pixel & 0xff00ff00) | (pixel >> 16 & 255) | (pixel & 255) << 16;
}

}  // namespace KorvGame::Engine
