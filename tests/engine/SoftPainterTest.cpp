/*
 * Paints quads into a small block of pixels in memory and checks the colours that come out. QuadOf
 * turns a place and a part of a texture into a batch, AsTriangles reorders that batch's indices,
 * and Painted lays it over a ground of one colour and returns the pixels row by row. Whatever
 * still has the ground's colour counts as untouched, which is how the clip and transparent pixels
 * are checked.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/SoftPainter.h"

using namespace KorvGame::Engine;

namespace {

constexpr int kWide = 23, kHigh = 17;
constexpr uint32_t kGround = 0xff204060;

// The clip's last two numbers are an end, not a size: {2, 1, 12, 99} lets through columns 2 to 11.
std::vector<uint32_t> Painted(const Geometry::Batch& batch, SoftPainter::Area clip = {0, 0, kWide, kHigh}) {
  std::vector<uint32_t> pixels(kWide * kHigh, kGround);
  SoftPainter painter(pixels.data(), kWide, kHigh);
  painter.Clip(clip);
  painter.Paint(batch);
  return pixels;
}

Geometry::Batch QuadOf(const std::shared_ptr<Texture>& texture, const Rect& place, const Rect& area,
                       const Color& color) {
  Geometry geometry;
  geometry.Quad(texture, place, area, color);
  return geometry.Batches()[0];
}

// The same shape, but no longer known for an upright quad.
Geometry::Batch AsTriangles(Geometry::Batch batch) {
  // Reversing the whole list keeps a triangle's three indices together, so the same triangles come
  // last first and wound the other way.
  std::ranges::reverse(batch.indices);
  return batch;
}

std::shared_ptr<Texture> Noise() {
  std::vector<uint32_t> pixels(9 * 7);
  std::ranges::generate(pixels, std::mt19937(1));
  return Texture::FromPixels(9, 7, pixels);
}

// Up to 4 steps of difference in a channel pass: 0x20 is like 0x24 but not like 0x25.
MATCHER(LooksAlike, "") {
  const auto [a, b] = arg;
  return std::ranges::all_of(std::array{0, 8, 16, 24},
                             [a = a, b = b](int at) { return std::abs(int(a >> at & 255) - int(b >> at & 255)) <= 4; });
}

}  // namespace

TEST(SoftPainter, APictureOfItsOwnSizeArrivesUnchanged) {
  // A texture has red in its low byte, the painted pixels have blue there, so 0xff0000ff arrives
  // as 0xffff0000. White at alpha 0x80 over the ground's 0x20 gives (255 * 128 + 32 * 127) / 255,
  // about 0x90.
  const std::vector<uint32_t> row = {0xff0000ff, 0x00ffffff, 0xff010203, 0x80ffffff, 0xff00ff00};
  const auto pixels = Painted(QuadOf(Texture::FromPixels(5, 1, row), {1, 0, 5, 1}, {0, 0, 5, 1}, Color()));
  EXPECT_THAT(std::vector(pixels.begin(), pixels.begin() + 7),
              testing::ElementsAre(kGround, 0xffff0000, kGround, 0xff030201, 0xff90a0b0, 0xff00ff00, kGround));
}

TEST(SoftPainter, TheQuickWayForUprightQuadsPaintsWhatTrianglesWould) {
  const Rect places[] = {{2, 3, 9, 7},        {2.3f, 3.8f, 9, 7}, {1, 1, 20, 15},     {4, 4, 4, 3},
                         {-6, -9, 40, 30.2f}, {20, 2, -15, 9},    {2, 15, 11, -12.2f}};
  for (const Rect& place : places)
    for (const Color& color : {Color(), Color{1, 0.5f, 0.2f, 0.6f}}) {
      const Geometry::Batch quad = QuadOf(Noise(), place, {0, 0, 9, 7}, color);
      EXPECT_THAT(Painted(quad), testing::Pointwise(LooksAlike(), Painted(AsTriangles(quad)))) << place.x;
    }
}

TEST(SoftPainter, TrianglesThatShareASideCoverEachPixelOnceAndOnlyWithinTheClip) {
  // Half-transparent white betrays a pixel painted twice: one coat makes the ground's red 0x90, a
  // second would make it about 0xc8.
  const auto pixels = Painted(AsTriangles(QuadOf(nullptr, {-3, -3, 30, 30}, {}, {1, 1, 1, 0.5f})), {2, 1, 12, 99});
  for (int i = 0; i < kWide * kHigh; ++i)
    ASSERT_EQ(pixels[i], i >= kWide && i % kWide >= 2 && i % kWide < 12 ? 0xff90a0b0 : kGround) << i;
}

TEST(SoftPainter, AbsurdCornersTouchNothingOutsideTheClip) {
  // Row 0 is the witness: the unspoilt place begins there, but the clip starts at row 1.
  const SoftPainter::Area clip{0, 1, kWide, kHigh};
  for (const float absurd : {NAN, INFINITY, -INFINITY, 3e38f, -3e38f, 1e-40f, 0.f})
    for (float Rect::*side : {&Rect::x, &Rect::y, &Rect::w, &Rect::h})
      for (const int spoilt : {0, 1}) {
        Rect both[] = {{0, 0, 20, 10}, {0, 0, 9, 7}};
        both[spoilt].*side = absurd;
        const Geometry::Batch quad = QuadOf(Noise(), both[0], both[1], Color());
        for (const auto& pixels : {Painted(quad, clip), Painted(AsTriangles(quad), clip)})
          EXPECT_EQ(std::count(pixels.begin(), pixels.begin() + kWide, kGround), kWide);
      }
}
