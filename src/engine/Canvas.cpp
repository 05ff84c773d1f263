/*
 * Turns pictures, quads and cut shapes into batches of coloured triangles, and converts between
 * the world and the pixels of a view. Draw takes the picture's patch of texture, cuts it in nine
 * where it has edges, sends each piece to Quad or through the wedges of Filling, and puts the sign
 * on top. Places on the screen grow upwards and texture pixels downwards, so a lower corner takes
 * the larger texture row.
 */
#include "engine/Canvas.h"

#include "engine/Image.h"
#include "engine/Plates.h"

namespace KorvGame::Engine {
namespace {

uint8_t Byte(float channel) {
  // Rounds to the nearest step: 0.5 becomes 128. Without the clamp a value out of range would have
  // no defined result as a byte.
  return uint8_t(Clamp01(channel) * 255 + 0.5f);
}

Geometry::Batch& BatchFor(std::vector<Geometry::Batch>& batches, const std::shared_ptr<Texture>& texture) {
  // Only the last batch is looked at, since joining an earlier one would change what covers what:
  // textures A, B, A make three batches. The reference holds until the next batch is added.
  if (batches.empty() || batches.back().texture != texture) batches.push_back({texture, {}, {}});
  return batches.back();
}

Vertex VertexAt(Vec2 at, const Color& c, float u, float v) {
  return {at.x, at.y, Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a), u, v};
}

}  // namespace

void Geometry::Quad(const std::shared_ptr<Texture>& texture, const Vec2 corners[4], const Rect& area,
                    const Color colors[4]) {
  Batch& batch = BatchFor(batches_, texture);
  // Areas are in pixels, vertices want fractions of the texture. Without a texture both factors
  // are 0 and only the colours count.
  const float w = texture ? 1.f / texture->Width() : 0, h = texture ? 1.f / texture->Height() : 0;
  const float u0 = area.x * w, u1 = (area.x + area.w) * w, v0 = area.y * h, v1 = (area.y + area.h) * h;
  // Indices count within the batch: a second quad starts at 4 and gets 4 5 7, 5 6 7.
  const int first = int(batch.vertices.size());
  batch.vertices.insert(batch.vertices.end(),
                        {VertexAt(corners[0], colors[0], u0, v1), VertexAt(corners[1], colors[1], u0, v0),
                         VertexAt(corners[2], colors[2], u1, v0), VertexAt(corners[3], colors[3], u1, v1)});
  // Cut along this diagonal, SDL's software renderer copies the area pixel by pixel, and several times faster; along
  // the other one it stretches it.
  batch.indices.insert(batch.indices.end(), {first, first + 1, first + 3, first + 1, first + 2, first + 3});
}

void Geometry::Quad(const std::shared_ptr<Texture>& texture, const Rect& r, const Rect& area, const Color& color) {
  const Color colors[4] = {color, color, color, color};
  Quad(texture, r.Corners().data(), area, colors);
}

// A fan around the first corner, which is right only for shapes without dents: five corners give 0
// 1 2, 0 2 3 and 0 3 4.
void Geometry::Shape(const std::shared_ptr<Texture>& texture, const Corners& corners) {
  if (corners.size() < 3) return;
  Batch& batch = BatchFor(batches_, texture);
  const float w = texture ? 1.f / texture->Width() : 0, h = texture ? 1.f / texture->Height() : 0;
  const int first = int(batch.vertices.size());
  for (const Corner& c : corners) batch.vertices.push_back(VertexAt(c.place, c.color, c.pixel.x * w, c.pixel.y * h));
  for (int i = 2; i < int(corners.size()); ++i)
    batch.indices.insert(batch.indices.end(), {first, first + i - 1, first + i});
}

// Keeps what lies to the right of the line through from, seen along direction; with direction (0,
// 1) that is the larger x. The member given as among decides whether the line lies on the screen
// or in the texture. Where an edge is cut, place, pixel and colour are blended alike.
Geometry::Corners Geometry::Cut(const Corners& shape, Vec2 Corner::*among, Vec2 from, Vec2 direction) {
  const auto side = [&](const Corner& c) {
    const Vec2 way = c.*among - from;
    return direction.y * way.x - direction.x * way.y;
  };
  Corners kept;
  for (size_t i = 0; i < shape.size(); ++i) {
    const Corner &a = shape[i], &b = shape[(i + 1) % shape.size()];
    const float sa = side(a), sb = side(b);
    if (sa >= 0) kept.push_back(a);
    if ((sa < 0) == (sb < 0)) continue;
    // The two sides differ here, so this can't divide by zero. With sides 1 and -3 the cut lies a
    // quarter of the way from a to b.
    const float part = sa / (sa - sb);
    kept.push_back(
        {a.place + (b.place - a.place) * part, a.pixel + (b.pixel - a.pixel) * part, Lerp(a.color, b.color, part)});
  }
  return kept;
}

// ---- pictures ----

namespace {

// The part of a place that is filled, as wedges of at most a quarter turn or one straight cut.
class Filling {
 public:
  Filling(const Rect& place, const PictureLook& look) {
    const float amount = Clamp01(look.amount);
    using Fill = PictureLook::Fill;
    if (look.fill == Fill::Horizontal || look.fill == Fill::Vertical) {
      // Everything up to a line across the place; inverted: everything after it.
      const float at = look.inverted ? 1 - amount : amount, sign = look.inverted ? -1 : 1;
      // With amount 0.3 and a place 100 wide, the left 30 stay; inverted, the cut is at 70 and the
      // right 30 stay. Vertical fills from the bottom.
      const Vec2 from{place.x + place.w * at, place.y + place.h * at};
      wedges_.push_back({from, look.fill == Fill::Horizontal ? Vec2{0, -sign} : Vec2{sign, 0}, {}});
      return;
    }
    const Vec2 middle = place.Center();
    struct Round {
      Vec2 center;
      float start, sweep;  // quarter turns, clockwise from the top
    };
    const Round round = look.fill == Fill::Radial90    ? Round{{place.x, place.y}, 0, 1}
                        : look.fill == Fill::Radial180 ? Round{{middle.x, place.y}, -1, 2}
                                                       : Round{middle, 0, 4};
    // Inverted, the part ends where the full round would end. A quarter of a full circle is the
    // one after the top, or inverted the one before it, from 3 to 4.
    const float sweep = round.sweep * amount, start = look.inverted ? round.start + round.sweep - sweep : round.start;
    auto direction = [](float quarters) {
      const float angle = quarters * 1.57079633f;
      return Vec2{std::sin(angle), std::cos(angle)};
    };
    // Two straight cuts can't bound more than half a turn, hence the steps of a quarter: a sweep
    // of 2.4 makes wedges of 1, 1 and 0.4, and a sweep of 0 none. The end direction is reversed
    // because Cut keeps the right side, and the wedge lies to the left of its end.
    for (float done = 0; done < sweep; done += 1)
      wedges_.push_back({round.center, direction(start + done), direction(start + std::min(done + 1, sweep)) * -1});
  }

  void Draw(Geometry& geometry, const std::shared_ptr<Texture>& texture, const Rect& r, const Rect& area,
            const Color& color) const {
    const Geometry::Corners piece = {{{r.x, r.y}, {area.x, area.y + area.h}, color},
                                     {{r.x, r.y + r.h}, {area.x, area.y}, color},
                                     {{r.x + r.w, r.y + r.h}, {area.x + area.w, area.y}, color},
                                     {{r.x + r.w, r.y}, {area.x + area.w, area.y + area.h}, color}};
    for (const Wedge& wedge : wedges_) {
      auto shape = Geometry::Cut(piece, &Geometry::Corner::place, wedge.from, wedge.first);
      // A straight filling has no second cut. Each wedge starts from the whole piece again, as the
      // wedges lie side by side.
      if (wedge.second != Vec2{}) shape = Geometry::Cut(shape, &Geometry::Corner::place, wedge.from, wedge.second);
      geometry.Shape(texture, shape);
    }
  }

 private:
  struct Wedge {
    Vec2 from, first, second;
  };
  std::vector<Wedge> wedges_;
};

// One direction of a picture cut in three: where the cuts lie on the screen and in the texture.
struct Cuts {
  float at[4], pixel[4];
  Cuts(float start, float length, float pixels, float size, float low, float high, float unit, bool mirror) {
    // Edges that find no room share what there is.
    const float edges = (low + high) * unit, squeeze = edges > length && edges > 0 ? unit * length / edges : unit;
    const float places[4] = {0, low * squeeze, length - high * squeeze, length};
    const float texels[4] = {0, low, size - high, size};
    for (int i = 0; i < 4; ++i) {
      // Mirrored, places still rise while texels run backwards. Edges of 10 and 20 on a length of
      // 100 give cuts at 0, 20, 90, 100, and the edge of 20 comes first.
      at[i] = start + (mirror ? length - places[3 - i] : places[i]);
      pixel[i] = pixels + texels[mirror ? 3 - i : i];
    }
  }
};

// What stands upright in the middle of a picture; it is drawn for just this size, on whole pixels.
void DrawSign(Geometry& geometry, const Picture& picture, const Rect& place, const Color& color,
              const std::string& shader, float pixel) {
  const float fine = Screen::UnitPixels() / pixel;
  // Asked for in fine pixels and divided by fine when placed: in 100 by 60 with signSize 0.5 and
  // fine 2, 60 pixels are asked for, to cover 30 units.
  const Picture& sign = SignPicture(picture.sign, int(std::min(place.w, place.h) * picture.signSize * fine));
  if (!sign.texture) return;
  const Vec2 middle = place.Center();
  const float w = sign.width / fine, h = sign.height / fine;
  const float x = std::round((middle.x - w / 2) * fine) / fine, y = std::round((middle.y - h / 2) * fine) / fine;
  const Texture::Patch patch = PatchOf(sign, shader);
  geometry.Quad(patch.texture, {x, y, w, h}, patch.area, color * picture.signColor);
}

}  // namespace

void Geometry::Draw(const Picture& picture, const Rect& place, const Color& color, const PictureLook& look) {
  using Kind = PictureLook::Kind;
  if (!picture.texture || place.w <= 0 || place.h <= 0) return;
  const Texture::Patch patch = PatchOf(picture, look.shader);
  const auto& texture = patch.texture;
  const Rect& area = patch.area;
  // A full amount needs no cutting and goes the plain way.
  const bool filled = look.kind == Kind::Filled && look.amount < 1;
  const bool plate = picture.plate;
  if (filled && plate && (look.fill == PictureLook::Fill::Horizontal || look.fill == PictureLook::Fill::Vertical)) {
    // A plate gets shorter instead of being cut, so that its end stays round.
    Rect part = place;
    const bool across = look.fill == PictureLook::Fill::Horizontal;
    (across ? part.w : part.h) *= Clamp01(look.amount);
    // The side that wasn't shortened adds 0, so both can be moved: 30 of 100 begin at 70.
    if (look.inverted) part.x += place.w - part.w, part.y += place.h - part.h;
    PictureLook shorter = look;
    // No longer Filled, so the call below can't come here again. With amount 0 it finds an empty
    // place and draws nothing.
    shorter.kind = Kind::Sliced;
    return Draw(picture, part, color, shorter);
  }
  const Filling filling = filled ? Filling(place, look) : Filling(place, {.fill = PictureLook::Fill::Horizontal});
  auto piece = [&](const Rect& r, const Rect& from) {
    // Middles that were squeezed to nothing end here. The area may be negative, which is how a
    // mirrored piece is read.
    if (r.w <= 0 || r.h <= 0) return;
    filled ? filling.Draw(*this, texture, r, from, color) : Quad(texture, r, from, color);
  };

  // How long a pixel of the picture is. A plate keeps its corners even where art would be stretched as a whole.
  const float pixel = look.kind != Kind::Simple || !plate
                          ? 1
                          : std::min(place.w / std::max(1, picture.width), place.h / std::max(1, picture.height));
  if ((look.kind == Kind::Sliced || plate) && picture.left + picture.right + picture.top + picture.bottom > 0) {
    const Cuts x(place.x, place.w, area.x, area.w, picture.left, picture.right, pixel, look.mirrorX);
    // Texture rows are negated to run upwards like the screen. An area from row 0 with height 90,
    // bottom 20 and top 10 gives -90, -70, -10, 0; the lowest piece then reads 20 rows from row
    // 70.
    const Cuts y(place.y, place.h, -area.y - area.h, area.h, picture.bottom, picture.top, pixel, look.mirrorY);  // up
    for (int row = 0; row < 3; ++row)
      for (int column = 0; column < 3; ++column)
        piece({x.at[column], y.at[row], x.at[column + 1] - x.at[column], y.at[row + 1] - y.at[row]},
              {x.pixel[column], -y.pixel[row + 1], x.pixel[column + 1] - x.pixel[column],
               y.pixel[row + 1] - y.pixel[row]});
  } else {
    // Mirrored, the area starts at its far side and has a negative size, so that Quad swaps the
    // texture's ends.
    piece(place, {look.mirrorX ? area.x + area.w : area.x, look.mirrorY ? area.y + area.h : area.y,
                  look.mirrorX ? -area.w : area.w, look.mirrorY ? -area.h : area.h});
  }

  if (!picture.sign.empty()) DrawSign(*this, picture, place, color, look.shader, pixel);
}

// ---- looks ----

namespace {

// The part of the target that a look fills, in pixels from the lower left corner.
Rect Port(const View& view) {
  // A view's part is given in fractions of its target, whatever the target's size.
  const Vec2 all = view.TargetSize();
  return {view.part.x * all.x, view.part.y * all.y, view.part.w * all.x, view.part.h * all.y};
}

}  // namespace

Vec2 View::TargetSize() const {
  return target ? Vec2(target->Width(), target->Height()) : Vec2(Screen::Width(), Screen::Height());
}

Vec2 View::ToScreen(Vec3 world) const {
  const Rect port = Port(*this);
  // Half the port's height shows size units: 1280 pixels and size 5 make 128 pixels a unit, across
  // as well. Depth is dropped, so distance makes nothing smaller.
  return port.Center() + Vec2(place.Inverse().Apply(world)) * (port.h / 2 / size);
}

Vec3 View::ToWorld(Vec2 pixels) const {
  const Rect port = Port(*this);
  // The way back from ToScreen, to a point in the camera's own plane; Camera::ToWorld goes on from
  // there to the depth it wants.
  return place.Apply((pixels - port.Center()) * (size * 2 / port.h));
}

}  // namespace KorvGame::Engine
