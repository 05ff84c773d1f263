/*
 * Draws batches of textured, coloured triangles into a window's 32-bit pixels on the processor.
 * Paint sends upright quads of one colour to Rectangle, which steps through texels row by row, and
 * other shapes to Triangle, which samples pixel by pixel. Both prepare a row of picture pixels and
 * end in LayOver, which tints it, swaps red and blue and blends it by alpha. Clip bounds what Fill
 * and Paint touch. The row buffers are members used again by each call, so one painter can't draw
 * from two threads at once.
 */
#include "engine/SoftPainter.h"

#include "engine/Image.h"
#include "engine/Plates.h"

namespace KorvGame::Engine {
namespace {

// Pixels are worked on by fours. Every other byte of them, alone in a lane, has room to be multiplied.
using Four = uint32_t __attribute__((vector_size(16)));
using Lanes = uint16_t __attribute__((vector_size(16)));
using Pairs = uint64_t __attribute__((vector_size(16)));

constexpr uint32_t kWhite = 0xffffffff, kAlpha = 0xff000000;
constexpr uint32_t kBothLanes = 0x10001;

template <class T>
[[gnu::always_inline]] inline T Load(const uint32_t* from) {
  T loaded;
  std::memcpy(&loaded, from, sizeof loaded);
  return loaded;
}
[[gnu::always_inline]] inline void Store(uint32_t* to, Four four) {
  std::memcpy(to, &four, sizeof four);
}

// Weights are 256ths of b.
[[gnu::always_inline]] inline Four Mix(Four a, Four b, Lanes weight) {
  // Weights run from 0 to 256, so both ends give a or b exactly. The largest sum, 255 * 256 + 128
  // = 65408, still fits a lane. With a 100, b 200 and weight 64 the result is 125.
  const Lanes rest = 256 - weight;
  const Lanes even = (Lanes(a) & 255) * rest + (Lanes(b) & 255) * weight + 128;
  const Lanes odd = (Lanes(a) >> 8) * rest + (Lanes(b) >> 8) * weight + 128;
  return Four(even >> 8 | (odd & 0xff00));
}

[[gnu::always_inline]] inline Four Tinted(Four pixels, Four tint) {
  // Adding 1 makes a tint of 255 change nothing, while 0 still gives 0; 200 tinted by 127 becomes
  // 100.
  const Lanes even = (Lanes(pixels) & 255) * ((Lanes(tint) & 255) + 1);
  const Lanes odd = (Lanes(pixels) >> 8) * ((Lanes(tint) >> 8) + 1);
  return Four(even >> 8 | (odd & 0xff00));
}

// A picture's pixels over the window's.
[[gnu::always_inline]] inline void Over(uint32_t* to, Four from, uint32_t tint) {
  // Four wholly transparent pixels are left out before any work, and the window is not even read.
  const Pairs seen = Pairs(from & kAlpha);
  if (!(seen[0] | seen[1])) return;
  if (tint != kWhite) from = Tinted(from, Four{} + tint);
  const Four swapped = (from & 0xff00) | (from >> 16 & 255) | (from & 255) << 16 | kAlpha;
  // A tint of at least kAlpha has full alpha, so four opaque pixels can replace the window's
  // without blending.
  if (tint >= kAlpha && (seen[0] & seen[1]) == (uint64_t(kAlpha) << 32 | kAlpha)) return Store(to, swapped);
  // Stretches 0..255 to Mix's 0..256 by adding the top bit: 127 stays, 128 becomes 129 and 255
  // becomes 256. The weight is then copied into both lanes of each pixel.
  const Four alpha = (from >> 24) + (from >> 31);
  Store(to, Mix(Load<Four>(to), swapped, Lanes(alpha | alpha << 16)));
}

void LayOver(uint32_t* to, const uint32_t* from, int count, uint32_t tint) {
  for (; count >= 4; count -= 4, to += 4, from += 4) Over(to, Load<Four>(from), tint);
  for (; count > 0; --count, ++to, ++from) {
    // The three spare pixels are zero and thus transparent, and only the first is written back, so
    // nothing behind the row is touched.
    uint32_t last[4] = {*to};
    Over(last, Four{*from}, tint);
    *to = last[0];
  }
}

void MixRows(uint32_t* to, const uint32_t* upper, const uint32_t* lower, int count, int weight) {
  const Lanes weights = Lanes{} + uint16_t(weight);
  for (; count >= 4; count -= 4, to += 4, upper += 4, lower += 4)
    Store(to, Mix(Load<Four>(upper), Load<Four>(lower), weights));
  for (; count > 0; --count) *to++ = Mix(Four{*upper++}, Four{*lower++}, weights)[0];
}

// Goes on to the end of a four.
void Stretch(uint32_t* to, const uint32_t* texels, const int* columns, const uint32_t* weights, int count) {
  for (int x = 0; x < count; x += 4) {
    // Each load takes a texel and its right neighbour. The shuffles below then gather the left
    // ones and the right ones, to be mixed by the column's weight.
    const Four first = Four(Pairs{Load<uint64_t>(texels + columns[x]), Load<uint64_t>(texels + columns[x + 1])});
    const Four second = Four(Pairs{Load<uint64_t>(texels + columns[x + 2]), Load<uint64_t>(texels + columns[x + 3])});
    Store(to + x, Mix(__builtin_shufflevector(first, second, 0, 2, 4, 6),
                      __builtin_shufflevector(first, second, 1, 3, 5, 7), Load<Lanes>(weights + x)));
  }
}

// Also for what is not a number.
double Within(double value, double low, double high) {
  // A comparison with NaN is false and yields low. This keeps later conversions to int defined
  // when a flat shape has divided by zero.
  return value > low ? std::min(value, high) : low;
}

// The first pixel whose middle lies at or behind an edge. So shapes that share the edge neither overlap nor gape.
int PixelFrom(double edge, int low, int high) {
  // Pixel 2 has its middle at 2.5: a shape that ends at 2.6 still covers it, and a neighbour that
  // begins at 2.6 starts with pixel 3.
  return int(std::ceil(Within(edge - 0.5, low, high)));
}

uint32_t ColorOf(const Vertex& v) {
  return v.r | v.g << 8 | v.b << 16 | uint32_t(v.a) << 24;
}

// One direction of an upright picture: the pixels that it covers, and where each lies among its texels.
struct Axis {
  // Half a texel is taken off start, so that whole numbers mean texel middles. The 0.01 absorbs
  // rounding: texels 16 to 24 give low 16 and high 23, which keeps neighbours in a shared picture
  // from bleeding in. A mirrored picture has a negative step.
  Axis(double from, double to, double texelFrom, double texelTo, int texels, int clipLow, int clipHigh)
      : first(PixelFrom(std::min(from, to), clipLow, clipHigh)),
        count(PixelFrom(std::max(from, to), clipLow, clipHigh) - first),
        step((texelTo - texelFrom) / (to - from)),
        start(texelFrom + (first + 0.5 - from) * step - 0.5),
        low(std::floor(Within(std::min(texelFrom, texelTo) + 0.01, 0, texels - 1))),
        high(std::ceil(Within(std::max(texelFrom, texelTo) - 1.01, low, texels - 1))) {}

  // In 256ths of a texel, and never beside the picture.
  int Texel(int pixel) const { return int(Within(start + pixel * step, low, high) * 256 + 0.5); }

  // The order of these members matters: count is worked out from first, start from step, and high
  // from low.
  int first, count;
  double step, start, low, high;
};

// Whether these are the two halves of an upright quad of one colour, as Geometry::Quad cuts it.
bool IsRectangle(const Vertex* vertices, const int* index) {
  // Expects corners 0, 1, 3 and 1, 2, 3, going round the quad. Paint can therefore take index[0]
  // and index[4] as opposite corners.
  const int first = index[0];
  if (index[1] != first + 1 || index[2] != first + 3 || index[3] != first + 1 || index[4] != first + 2 ||
      index[5] != first + 3)
    return false;
  const Vertex &a = vertices[first], &b = vertices[first + 1], &c = vertices[first + 2], &d = vertices[first + 3];
  return a.x == b.x && c.x == d.x && a.y == d.y && b.y == c.y && a.u == b.u && c.u == d.u && a.v == d.v && b.v == c.v &&
         ColorOf(a) == ColorOf(b) && ColorOf(a) == ColorOf(c) && ColorOf(a) == ColorOf(d);
}

// A value that changes evenly over a triangle.
struct Slope {
  Slope(const Vertex& a, const Vertex& b, const Vertex& c, double atA, double atB, double atC) {
    // Solves for the change per pixel from two edges. With corners (0,0), (10,0), (0,10) and
    // values 0, 100, 0, right is 10 and down is 0; origin is 5, the value in the middle of pixel
    // 0.
    const double bx = b.x - a.x, by = b.y - a.y, cx = c.x - a.x, cy = c.y - a.y, area = bx * cy - cx * by;
    right = ((atB - atA) * cy - (atC - atA) * by) / area;
    down = ((atC - atA) * bx - (atB - atA) * cx) / area;
    origin = atA + (0.5 - a.x) * right + (0.5 - a.y) * down;
  }
  double At(int x, int y) const { return origin + x * right + y * down; }
  double origin, right, down;
};

}  // namespace

// A batch's picture; plain colour is one white texel.
struct SoftPainter::Source {
  const uint32_t* pixels = &kWhite;
  int width = 1, height = 1;

  // Only the lower end is capped, so y must not be negative. The row after the last one repeats
  // it.
  const uint32_t* Row(int y) const { return pixels + size_t(std::min(y, height - 1)) * width; }
  uint32_t Sample(double x, double y) const {
    const int across = int(Within(x - 0.5, 0, width - 1) * 256), down = int(Within(y - 0.5, 0, height - 1) * 256);
    const int left = across >> 8, right = std::min(left + 1, width - 1);
    const uint32_t *upper = Row(down >> 8), *lower = Row((down >> 8) + 1);
    // Mixes the two rows first, at the left and the right texel together, and then across.
    const Four ends =
        Mix(Four{upper[left], upper[right]}, Four{lower[left], lower[right]}, Lanes{} + uint16_t(down & 255));
    return Mix(Four{ends[0]}, Four{ends[1]}, Lanes{} + uint16_t(across & 255))[0];
  }
};

// The pixels are not copied, so they must outlive the painter. The three extra entries take what
// Stretch reads and writes up to the end of a four.
SoftPainter::SoftPainter(uint32_t* pixels, int width, int height)
    : pixels_(pixels),
      width_(width),
      height_(height),
      clip_{0, 0, width, height},
      row_(width + 3),
      columns_(width + 3),
      weights_(width + 3) {}

void SoftPainter::Clip(const Area& area) {
  // Right and bottom are held at or behind left and top, so an area outside the window becomes
  // empty and no count turns negative.
  clip_.left = std::clamp(area.left, 0, width_), clip_.right = std::clamp(area.right, clip_.left, width_);
  clip_.top = std::clamp(area.top, 0, height_), clip_.bottom = std::clamp(area.bottom, clip_.top, height_);
}

// Overwrites the clip without blending, whatever the colour's alpha.
void SoftPainter::Fill(const Color& color) {
  const int count = clip_.right - clip_.left;
  std::fill_n(row_.begin(), count, SwapRedAndBlue(Pack(color)));
  for (int y = clip_.top; y < clip_.bottom; ++y) std::copy_n(row_.data(), count, At(clip_.left, y));
}

void SoftPainter::Paint(const Geometry::Batch& batch) {
  Source source;
  // A batch without a texture keeps the white texel, and its vertex colours show unchanged.
  if (const auto* image = static_cast<const Image*>(batch.texture.get())) {
    if (image->Pixels().empty()) return;
    source = {image->Pixels().data(), image->Width(), image->Height()};
  }
  const Vertex* vertices = batch.vertices.data();
  for (size_t i = 0; i + 3 <= batch.indices.size(); i += 3) {
    const int* index = &batch.indices[i];
    if (i + 6 <= batch.indices.size() && IsRectangle(vertices, index)) {
      Rectangle(source, vertices[index[0]], vertices[index[4]]);
      // Skips the quad's second triangle, which Rectangle has drawn along with the first.
      i += 3;
    } else {
      Triangle(source, vertices[index[0]], vertices[index[1]], vertices[index[2]]);
    }
  }
}

void SoftPainter::Rectangle(const Source& source, const Vertex& a, const Vertex& b) {
  const double width = source.width, height = source.height;
  const Axis across(a.x, b.x, a.u * width, b.u * width, source.width, clip_.left, clip_.right);
  const Axis down(a.y, b.y, a.v * height, b.v * height, source.height, clip_.top, clip_.bottom);
  // Must come before the texels are looked up, as Texel(count - 1) needs at least one pixel.
  if (!a.a || across.count <= 0 || down.count <= 0) return;

  const int count = across.count, begin = across.Texel(0), end = across.Texel(count - 1);
  const int left = std::min(begin, end) >> 8, span = (std::max(begin, end) + 255) / 256 - left + 1;
  // Unstretched means whole texels, one per pixel: 10 pixels must span 9 * 256. A mirrored picture
  // runs backwards and so counts as stretched.
  const bool isStretched = begin % 256 || end - begin != (count - 1) * 256;
  // One texel more than the span, because Stretch also loads the right neighbour of the last one.
  // Its weight is 0 there.
  texels_.resize(std::max(texels_.size(), size_t(span) + 1));
  // The three columns behind the end repeat the last pixel, so Stretch finds valid indices when it
  // completes its four.
  for (int x = 0; isStretched && x < count + 3; ++x) {
    const int texel = across.Texel(std::min(x, count - 1));
    columns_[x] = (texel >> 8) - left;
    weights_[x] = (texel & 255) * kBothLanes;
  }

  const uint32_t* row = nullptr;
  for (int y = 0, before = -1; y < down.count; ++y) {
    // Rows that fall on the same texel position reuse the finished row, which saves work when a
    // picture is enlarged. No position is -1, so the first row is always prepared.
    if (const int texel = down.Texel(y); std::exchange(before, texel) != texel) {
      row = source.Row(texel >> 8) + left;
      if (isStretched || texel & 255) {
        // The lower row is the upper one again when the fraction is 0, so it doesn't reach past
        // the picture.
        MixRows(texels_.data(), row, source.Row((texel + 255) >> 8) + left, span, texel & 255);
        if (isStretched) Stretch(row_.data(), texels_.data(), columns_.data(), weights_.data(), count);
        row = isStretched ? row_.data() : texels_.data();
      }
    }
    LayOver(At(across.first, down.first + y), row, count, ColorOf(a));
  }
}

void SoftPainter::Triangle(const Source& source, const Vertex& a, const Vertex& b, const Vertex& c) {
  const Vertex* corners[] = {&a, &b, &c};
  // Three compared swaps sort the corners from top to bottom.
  for (const int i : {0, 1, 0})
    if (corners[i + 1]->y < corners[i]->y) std::swap(corners[i], corners[i + 1]);
  const Vertex &top = *corners[0], &middle = *corners[1], &bottom = *corners[2];
  const int first = PixelFrom(top.y, clip_.top, clip_.bottom), last = PixelFrom(bottom.y, clip_.top, clip_.bottom);
  if (first >= last || std::max({a.x, b.x, c.x}) < clip_.left || std::min({a.x, b.x, c.x}) > clip_.right) return;

  const auto slope = [&](auto Vertex::*value, double scale = 1) {
    return Slope(a, b, c, a.*value * scale, b.*value * scale, c.*value * scale);
  };
  const Slope u = slope(&Vertex::u, source.width), v = slope(&Vertex::v, source.height);
  const Slope channels[] = {slope(&Vertex::r), slope(&Vertex::g), slope(&Vertex::b), slope(&Vertex::a)};
  const bool isShaded = ColorOf(a) != ColorOf(b) || ColorOf(a) != ColorOf(c);
  for (int y = first; y < last; ++y) {
    // Finds where an edge passes the middle of this pixel row. PixelFrom rounds it, so triangles
    // that share the edge meet without a gap.
    const auto crossing = [&](const Vertex& from, const Vertex& to) {
      return PixelFrom(from.x + (y + 0.5 - from.y) * (to.x - from.x) / (to.y - from.y), clip_.left, clip_.right);
    };
    // One follows the long edge from top to bottom, other the two short edges, changing over at
    // the middle corner. Either may lie on the left.
    const int one = crossing(top, bottom),
              other = y + 0.5 < middle.y ? crossing(top, middle) : crossing(middle, bottom);
    const int left = std::min(one, other), count = std::abs(one - other);
    // Compares the address, not the colour: plain batches need no sampling.
    if (source.pixels == &kWhite)
      std::fill_n(row_.begin(), count, kWhite);
    else
      for (int x = 0; x < count; ++x) row_[x] = source.Sample(u.At(left + x, y), v.At(left + x, y));
    for (int x = 0; isShaded && x < count; ++x) {
      uint32_t shade = 0;
      for (int i = 0; i < 4; ++i) shade |= uint32_t(Within(channels[i].At(left + x, y), 0, 255) + 0.5) << 8 * i;
      row_[x] = Tinted(Four{row_[x]}, Four{shade})[0];
    }
    // Shaded rows already hold their colour and alpha, so a white tint keeps these from being
    // applied twice.
    LayOver(At(left, y), row_.data(), count, isShaded ? kWhite : ColorOf(a));
  }
}

}  // namespace KorvGame::Engine
