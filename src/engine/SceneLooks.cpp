/*
 * Turns the settings of scene components into geometry for the renderer. DrawScene has the
 * subclass's Paint fill a Geometry in world units and enlarges the result when the object belongs
 * to a panel. Settings names the values a component can be given, the base's before the subclass's
 * own. The geometry is kept until Redraw, so whatever changes over frames, such as flowing meshes
 * and moving sparks, has to call it.
 */
#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Image.h"
#include "engine/SceneParts.h"
#include "engine/Text.h"

namespace KorvGame::Engine {
namespace {

// A picture 200 pixels wide is 2 units wide in the scene.
constexpr float kPixel = 0.01f;  // world units
constexpr int kLetters = 32;     // the size at which scene texts are laid out

// A shape whose pixels are counted in pictures, from the lower left corner of one of their repetitions.
void InPicture(Geometry& geometry, const std::shared_ptr<Texture>& texture, const Rect& area, Geometry::Corners shape,
               Vec2 cell) {
  // Texture rows count downward while these coordinates count upward, hence the 1 - y. With cell
  // {2, 0}, the coordinate (2.25, 0.25) lands a quarter of the width from the left and three
  // quarters of the height from the top.
  for (auto& [place, at, color] : shape)
    at = {area.x + (at.x - cell.x) * area.w, area.y + (1 - at.y + cell.y) * area.h};
  geometry.Shape(texture, shape);
}

// A triangle whose texture coordinates may leave the picture: one piece for each repetition.
void Repeated(Geometry& geometry, const std::shared_ptr<Texture>& texture, const Rect& area,
              const Geometry::Corners& shape) {
  Vec2 low = shape[0].pixel, high = low;
  for (const auto& [place, at, color] : shape) {
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // No screen could tell more repetitions apart, and they would cost time and memory without bound.
  constexpr float kMostPieces = 1 << 16;
  // Beyond 65536 pieces, the picture is laid once over the whole span instead. The lower bound of
  // 1 on the divisor keeps a span of 0 from dividing by zero.
  if (const Vec2 span = high - low; (span.x + 1) * (span.y + 1) > kMostPieces) {
    Geometry::Corners stretched = shape;
    for (auto& [place, at, color] : stretched)
      at = {(at.x - low.x) / std::max(span.x, 1.f), (at.y - low.y) / std::max(span.y, 1.f)};
    return InPicture(geometry, texture, area, stretched, {});
  }
  // The cuts below go clockwise around the cell: up its left edge, down its right, leftward along
  // the bottom and rightward along the top. Reversing a direction would keep the wrong side.
  const auto cut = [](const Geometry::Corners& shape, Vec2 from, Vec2 direction) {
    return Geometry::Cut(shape, &Geometry::Corner::pixel, from, direction);
  };
  // Rounding may put a coordinate just past a whole number. A range from 0 to 1.00005 still gives
  // one column, not a second one as thin as a hair. The second loop condition lets the first cell
  // through even when the range has no width.
  constexpr float kHair = 1e-4f;
  for (float x = std::floor(low.x + kHair); x < high.x - kHair || x == std::floor(low.x + kHair); ++x) {
    const auto column = cut(cut(shape, {x, 0}, {0, 1}), {x + 1, 0}, {0, -1});
    for (float y = std::floor(low.y + kHair); y < high.y - kHair || y == std::floor(low.y + kHair); ++y)
      InPicture(geometry, texture, area, cut(cut(column, {0, y}, {-1, 0}), {0, y + 1}, {1, 0}), {x, y});
  }
}

// An empty name means no picture, and an empty atlas name means the atlas "scene".
const Picture* FindPicture(const std::string& atlas, const std::string& name) {
  return name.empty() ? nullptr : Atlas::Get(atlas.empty() ? "scene" : atlas)->Find(name);
}

// What of a picture repeats: all of it, or, of a plate that stands in for art, a dot of its middle.
Rect Pattern(const Picture& picture) {
  // A plate at {10, 20} of 64 by 32 pixels gives the dot {41, 35, 2, 2}.
  const Rect& a = picture.area;
  return picture.plate ? Rect{a.x + a.w / 2 - 1, a.y + a.h / 2 - 1, 2, 2} : a;
}

// Pictures are drawn for interfaces, whose unit is a pixel.
void DrawPicture(Geometry& geometry, const Picture& picture, const Rect& place, const Color& color,
                 const PictureLook& look = {}) {
  // Drawn into a Geometry of its own, so that scaling back to world units leaves alone what the
  // caller's already holds. A place 0.5 units wide is laid out as 50 pixels.
  Geometry pixels;
  pixels.Draw(picture, {place.x / kPixel, place.y / kPixel, place.w / kPixel, place.h / kPixel}, color, look);
  for (auto& batch : pixels.Batches()) {
    for (Vertex& v : batch.vertices) v.x *= kPixel, v.y *= kPixel;
    geometry.Batches().push_back(std::move(batch));
  }
}

}  // namespace

// ---- all of them ----

void SceneLook::DrawScene(Geometry& geometry) {
  Paint(geometry);
  // Below a panel the unit is a pixel, so one world unit becomes 100.
  if (!Object()->GetAbove<Panel>()) return;
  for (auto& batch : geometry.Batches())
    for (Vertex& v : batch.vertices) v.x /= kPixel, v.y /= kPixel;
}
void SceneLook::Settings(Fields& fields) {
  // SceneObject::Copy matches values by their position in this sequence, so the fields must come
  // in the same order and number whatever their values are.
  fields("color", color_)("sorting", layer_)("order", order_);
}

// ---- pictures ----

Vec2 ScenePicture::Size() const {
  // A size counts only if both sides are positive. Otherwise a picture of 128 by 64 pixels
  // measures 1.28 by 0.64 units, and a missing one nothing.
  if (size_.x > 0 && size_.y > 0) return size_;
  const Picture* picture = FindPicture(atlas_, sprite_);
  return picture ? Vec2(picture->width, picture->height) * kPixel : Vec2();
}

void ScenePicture::Paint(Geometry& geometry) const {
  const Picture* picture = FindPicture(atlas_, sprite_);
  if (!picture) return;
  const Vec2 size = Size();
  // The pivot is a fraction of the size, from the lower left: {0.5, 0.5} with a size of 2 by 1
  // starts the place at (-1, -0.5).
  const Rect place{-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
  if (repeat_ == Vec2{1, 1}) {
    PictureLook look;
    look.kind = PictureLook::Kind::Simple;
    look.mirrorX = flipX_, look.mirrorY = flipY_, look.shader = shader_;
    return DrawPicture(geometry, *picture, place, color_, look);
  }
  const Texture::Patch patch = PatchOf(*picture, shader_);
  // As rectangles: without a graphics card, SDL's numbers overflow in large triangles with a texture.
  Rect pattern = Pattern(*picture);
  // The patch may lie elsewhere in its texture than the picture does, so the pattern moves along
  // by the same distance.
  pattern.x += patch.area.x - picture->area.x, pattern.y += patch.area.y - picture->area.y;
  const Vec2 piece{place.w / repeat_.x, place.h / repeat_.y};
  for (float y = 0; y < repeat_.y; ++y)
    for (float x = 0; x < repeat_.x; ++x) {
      // The last column or row may be a fraction. With repeat 2.5 over 5 units, the pieces are 2,
      // 2 and 1 wide, and the last shows the left half of the pattern. A cut row shows the
      // pattern's lower part, which is at the larger y in the texture.
      const float w = std::min(repeat_.x - x, 1.f), h = std::min(repeat_.y - y, 1.f);
      geometry.Quad(patch.texture, {place.x + x * piece.x, place.y + y * piece.y, w * piece.x, h * piece.y},
                    {pattern.x, pattern.y + (1 - h) * pattern.h, w * pattern.w, h * pattern.h}, color_);
    }
}

void ScenePicture::Settings(Fields& fields) {
  SceneLook::Settings(fields);
  fields("sprite", sprite_)("atlas", atlas_)("shader", shader_)("extent", size_)("repeat", repeat_)("pivot", pivot_);
  fields("flipX", flipX_)("flipY", flipY_)("solid", solid_);
}

// ---- texts ----

float SceneText::Width() const {
  return MeasureText(text_, {.size = kLetters}).x * size_ / kLetters;
}
void SceneText::Paint(Geometry& geometry) const {
  static constexpr Align kAligns[] = {Align::Left, Align::Center, Align::Right};
  TextStyle style;
  style.size = kLetters;
  // The side serves as index and as pivot: 0, 1 and 2 give 0, 0.5 and 1. The labels in Settings
  // follow the same order.
  DrawText(geometry, text_, style, color_, kAligns[int(side_)], {int(side_) / 2.f, 0.5f}, size_ / kLetters);
}
void SceneText::Settings(Fields& fields) {
  SceneLook::Settings(fields);
  fields("text", text_)("letters", size_)("side", side_, {"left", "middle", "right"});
}

// ---- lines ----

void SceneLine::SetPoints(std::vector<Vec3> points, bool closed) {
  points_ = std::move(points), closed_ = closed;
  Redraw();
}
void SceneLine::Paint(Geometry& geometry) const {
  const size_t count = points_.size();
  // An open line of n points has n - 1 pieces, a closed one n, the last leading back to the first
  // point. Adding to i instead of subtracting from count keeps an empty list from wrapping around.
  for (size_t i = 0; i + (closed_ ? 0 : 1) < count; ++i) {
    const Vec2 a = points_[i], b = points_[(i + 1) % count], along = b - a;
    const float length = along.Length();
    // Two equal points have no direction, and the division below would be by zero.
    if (length == 0) continue;
    // A little longer at both ends, so that corners close.
    const Vec2 end = along * (width_ / 2 / length), side{-end.y, end.x};
    // For a width of 0.2 and a piece from (0, 0) to (4, 0), end is (0.1, 0) and side (0, 0.1), so
    // the rectangle reaches from -0.1 to 4.1.
    geometry.Shape(nullptr, {{a - end - side, {}, color_},
                             {a - end + side, {}, color_},
                             {b + end + side, {}, color_},
                             {b + end - side, {}, color_}});
  }
}
void SceneLine::Settings(Fields& fields) {
  SceneLook::Settings(fields);
  fields("width", width_)("closed", closed_);
}

// ---- meshes ----

void SceneMesh::Animated() {
  if (flow == 0) return;
  // A shift by a whole repetition looks like none, so only the fraction is kept and the number
  // stays precise however long it runs.
  flowed_ = std::fmod(flowed_ + flow * Clock::FrameTime(), 1.f);
  Redraw();
}
void SceneMesh::Paint(Geometry& geometry) const {
  // A texture set directly goes before the sprite. With neither, the triangles are filled with
  // plain colour.
  const Picture* picture = texture_ ? nullptr : FindPicture(atlas_, sprite_);
  const auto& texture = picture ? picture->texture : texture_;
  const Rect area = picture   ? Pattern(*picture)
                    : texture ? Rect{0, 0, float(texture->Width()), float(texture->Height())}
                              : Rect{};
  Geometry::Corners shape(3);
  // A negative index becomes a huge size_t, so one comparison catches both ends.
  const auto isMissing = [this](int vertex) { return size_t(vertex) >= vertices.size(); };
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    if (std::any_of(triangles.begin() + i, triangles.begin() + i + 3, isMissing)) continue;
    for (int k = 0; k < 3; ++k) {
      const size_t v = size_t(triangles[i + k]);
      // The lists of texture coordinates and colours may be shorter than that of the vertices: the
      // rest get (0, 0) and the plain colour.
      Vec2 at = v < uvs.size() ? uvs[v] : Vec2();
      at = {at.x * repeat.x - flowed_, at.y * repeat.y};
      shape[k] = {vertices[v], at, v < colors.size() ? color_ * colors[v] : color_};
    }
    texture ? Repeated(geometry, texture, area, shape) : geometry.Shape(nullptr, shape);
  }
}
void SceneMesh::Settings(Fields& fields) {
  SceneLook::Settings(fields);
  fields("sprite", sprite_)("atlas", atlas_)("repeat", repeat)("flow", flow)("extent", extent_);
}
void SceneMesh::SettingsChanged() {
  // A positive extent replaces the mesh by a rectangle around the origin: 4 by 2 gives corners at
  // ±2 and ±1. Otherwise the mesh stays as it was set.
  if (extent_.x > 0) {
    const float x = extent_.x / 2, y = extent_.y / 2;
    vertices = {{-x, -y}, {-x, y}, {x, y}, {x, -y}};
    uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    triangles = {0, 1, 2, 0, 2, 3};
  }
  SceneLook::SettingsChanged();
}

// ---- sparks ----

float SceneSparks::Random() {
  // A linear congruential generator. The low bits of such a generator are the least random, so
  // they are dropped. The 24 left fit a float exactly, which keeps the result below 1.
  seed_ = seed_ * 1664525 + 1013904223;
  return float(seed_ >> 8) / (1 << 24);
}

void SceneSparks::Enabled() {
  sparks_.clear();
  time_ = due_ = 0;
  // Each time it is switched on, the same component repeats the same course.
  seed_ = uint32_t(InstanceId());
  stopped_ = false;
  Redraw();
}

void SceneSparks::Animated() {
  if (!IsPlaying()) return;
  const float seconds = Clock::FrameTime();
  for (Spark& s : sparks_) {
    s.age += seconds;
    s.speed.y -= gravity * seconds;
    s.place += s.speed * seconds;
  }
  // With a positive life, the sparks that remain are younger than it, so the share left in Paint
  // stays above 0.
  std::erase_if(sparks_, [this](const Spark& s) { return s.age >= life; });
  time_ += seconds;
  // This ends only the making of new sparks; those in flight live on.
  if (!loop && time_ >= duration) stopped_ = true;
  // due_ carries the fraction over to the next frame: a rate of 10 over 0.25 seconds makes 2
  // sparks and leaves 0.5.
  if (!stopped_)
    for (due_ += rate * seconds; due_ >= 1; --due_) {
      // 90 degrees is straight up and spread is the full angle: 60 gives directions from 60 to 120
      // degrees. The pace varies from 60 to 100 percent of speed.
      const float angle = (90 + (Random() - 0.5f) * spread) * 0.0174533f, pace = speed * (0.6f + 0.4f * Random());
      sparks_.push_back({{}, {std::cos(angle) * pace, std::sin(angle) * pace}, 0});
    }
  Redraw();
}

void SceneSparks::Paint(Geometry& geometry) const {
  const Picture* picture = FindPicture({}, sprite_);
  for (const Spark& s : sparks_) {
    // Halfway through its life, a spark has 0.7 of its size and half its alpha.
    const float left = 1 - s.age / life, size = grain * (0.4f + 0.6f * left);
    const Color color = color_.WithAlpha(color_.a * left);
    if (picture) {
      DrawPicture(geometry, *picture, {s.place.x - size / 2, s.place.y - size / 2, size, size}, color);
      continue;
    }
    // Without a picture: a glowing diamond.
    for (auto [part, alpha] : {std::pair{1.f, 0.35f}, {0.5f, 1.f}}) {
      // The outer diamond has the full size at 35 percent alpha, the inner one half the size at
      // full alpha.
      const float r = size / 2 * part;
      const Color glow = color.WithAlpha(color.a * alpha);
      geometry.Shape(nullptr, {{s.place + Vec2{-r, 0}, {}, glow},
                               {s.place + Vec2{0, r}, {}, glow},
                               {s.place + Vec2{r, 0}, {}, glow},
                               {s.place - Vec2{0, r}, {}, glow}});
    }
  }
}

void SceneSparks::Settings(Fields& fields) {
  SceneLook::Settings(fields);
  fields("sprite", sprite_)("loop", loop)("duration", duration)("rate", rate)("life", life)("speed", speed);
  fields("spread", spread)("grain", grain)("gravity", gravity);
}

KORV_COMPONENT(ScenePicture)
KORV_COMPONENT(SceneText)
KORV_COMPONENT(SceneLine)
KORV_COMPONENT(SceneMesh)
KORV_COMPONENT(SceneSparks)

}  // namespace KorvGame::Engine
