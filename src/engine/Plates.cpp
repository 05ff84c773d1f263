/*
 * Makes pictures from a name alone. MakePlate has the name read as a PlateName, takes size and
 * shape from the table of kinds, fills in colours and paints a small rounded box; equal plates
 * share one painted patch. SignPicture is separate: it draws letters, cuts them to their ink, adds
 * a shadow and keeps the result until ForgetSigns empties that store.
 */
#include "engine/Plates.h"

#include <map>
#include <string_view>

#include "engine/PlateNames.h"
#include "engine/Text.h"

namespace KorvGame::Engine {

// Red goes into the lowest byte and alpha into the highest, while the tables below write alpha
// lowest. Adding half rounds to the nearest: 0.5 becomes 128.
uint32_t Pack(const Color& c) {
  auto byte = [](float f) { return uint32_t(Clamp01(f) * 255 + 0.5f); };
  return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}

namespace {

// ---- shapes ----

// A rounded plate. Its middle is stretched, so that one small picture serves every size.
struct Plate {
  int width, height, edge;  // of the small picture, and what of it keeps its size
  float radius;
  uint32_t top, bottom;  // shades of the face
  uint32_t rim = 0;      // 0: none
  float rimWidth = 0;
  uint32_t lip = 0;  // the lower side of something that can be pressed
  float lipHeight = 0;
  float shine = 0;   // light on the upper edge
  float margin = 0;  // left free on all sides
};

// Signed distance to the edge of a rounded box: below 0 inside, above 0 outside. In a box from 0
// to 10 with radius 2, the middle (5, 5) gives -5 and the cut-off corner (0, 0) about 0.83.
float RoundedBox(float x, float y, float left, float top, float right, float bottom, float radius) {
  const float qx = std::abs(x - (left + right) / 2) - (right - left) / 2 + radius;
  const float qy = std::abs(y - (top + bottom) / 2) - (bottom - top) / 2 + radius;
  return std::hypot(std::max(qx, 0.f), std::max(qy, 0.f)) + std::min(std::max(qx, qy), 0.f) - radius;
}

Texture::Patch Paint(const Plate& p) {
  std::vector<uint32_t> pixels(size_t(p.width) * p.height);
  const float m = p.margin, right = p.width - m, bottom = p.height - m, faceBottom = bottom - p.lipHeight;
  for (int row = 0; row < p.height; ++row)
    for (int column = 0; column < p.width; ++column) {
      const float x = column + 0.5f, y = row + 0.5f;
      const float outer = RoundedBox(x, y, m, m, right, bottom, p.radius);
      const float face = RoundedBox(x, y, m, m, right, faceBottom, p.radius);
      Color c = Lerp(Color::Hex(p.top), Color::Hex(p.bottom), Clamp01(y / faceBottom));
      if (p.shine > 0) {  // a thin light along the upper edge, following the corners
        // The face moved down by 1.5 pixels; what sticks out above it is lit. On a straight edge
        // without margin, the first three rows get all, half and none of the shine.
        const float lower = RoundedBox(x, y, m, m + 1.5f, right, faceBottom + 1.5f, p.radius);
        c = Lerp(c, Color{1, 1, 1, c.a}, p.shine * Clamp01(lower + 0.5f));
      }
      if (p.rim) c = Lerp(c, Color::Hex(p.rim), Clamp01(face + p.rimWidth + 0.5f));
      // Comes after the rim, so that it also covers what the rim has coloured below the face.
      if (p.lip) c = Lerp(c, Color::Hex(p.lip), Clamp01(face + 0.5f));
      c.a *= Clamp01(0.5f - outer);
      pixels[size_t(row) * p.width + column] = Pack(c);
    }
  return Texture::Share(p.width, p.height, pixels.data());
}

// ---- kinds ----

// By PlateHue: the face of a button or bar and its lower side, and the calmer ground of an icon.
struct Shades {
  uint32_t top, bottom, lip, ground, groundBottom;
};
// Found by the hue's number, so the rows must keep the order of PlateHue.
constexpr Shades kShades[] = {{0x6a9fdcff, 0x477fc0ff, 0x315c90ff, 0x6f95beff, 0x517297ff},
                              {0x6cbb82ff, 0x479a64ff, 0x33734aff, 0x84a96cff, 0x64874fff},
                              {0xdb7b6bff, 0xbe594cff, 0x8f4038ff, 0xbf7a68ff, 0x99574bff},
                              {0xe8bb62ff, 0xcb9438ff, 0x9a6e27ff, 0xc5a062ff, 0xa07c46ff},
                              {0x929bacff, 0x747d90ff, 0x565e6fff, 0x828ea5ff, 0x606c83ff},
                              {0xa287ccff, 0x8067adff, 0x5f4b84ff, 0x967eb4ff, 0x735d90ff},
                              {0x62b3b0ff, 0x438f8dff, 0x306b69ff, 0x5fa19fff, 0x467b7bff},
                              {0xd07f9aff, 0xaf5d79ff, 0x82435aff, 0xb8778cff, 0x90586cff}};

// By PlateKind: the size of its own, and what is painted. Colours left at 0 follow the name.
struct KindLook {
  PlateKind kind;
  int width, height;
  Plate plate;
};
// Values left out at a row's end stay 0. The edge should hold the corner: Header's radius 11 and
// margin 3 fit into its 15, so stretching leaves them alone. Knob and Dot are painted at full size
// and need none.
constexpr KindLook kKinds[] = {
    {PlateKind::Page, 720, 1280, {8, 64, 3, 0, 0x2d3955ff, 0x1d2539ff}},
    {PlateKind::Strip, 720, 96, {8, 48, 3, 0, 0x44547cff, 0x364364ff, 0, 0, 0x222b42ff, 2, 0.15f}},
    {PlateKind::Header, 640, 80, {32, 48, 15, 11, 0x50628dff, 0x43537aff, 0, 0, 0, 0, 0.15f, 3}},
    {PlateKind::Frame, 320, 240, {40, 40, 18, 14, 0x3c4a6bff, 0x334060ff, 0x5d6f98ff, 1.5f}},
    {PlateKind::Row, 640, 96, {28, 28, 12, 9, 0x252f48ff, 0x20293fff, 0x5b6c96ff, 1.5f}},
    {PlateKind::Tab, 200, 68, {32, 32, 14, 10, 0x50618aff, 0x45547aff, 0x6577a3ff, 1.5f}},
    {PlateKind::Button, 220, 76, {36, 48, 17, 12, 0, 0, 0, 0, 0, 4, 0.35f}},
    {PlateKind::Slot, 112, 112, {32, 32, 14, 10, 0x2a344c80, 0x222a4080, 0, 3}},
    {PlateKind::Choice, 112, 112, {32, 32, 14, 12, 0xf0c76618, 0xf0c76618, 0xf0c766ff, 4}},  // lies on what is chosen
    {PlateKind::Well, 320, 56, {24, 24, 11, 8, 0x161d2eff, 0x1d263aff, 0x0f1524ff, 1}},
    {PlateKind::Bar, 320, 24, {24, 24, 11, 6, 0, 0, 0, 0, 0, 0, 0.4f, 3}},
    {PlateKind::Knob, 44, 44, {44, 44, 0, 22, 0xfdfdffff, 0xd3dbeaff, 0x8e9bb8ff, 1.5f}},
    {PlateKind::Line, 320, 2, {4, 2, 0, 0, 0x7384acff, 0x7384acff}},
    {PlateKind::Dot, 28, 28, {28, 28, 0, 14, 0xe88878ff, 0xcf5f50ff, 0xf6e3dfff, 2}},
    {PlateKind::Mask, 724, 1284, {4, 4, 0, 0, 0x0b0f1aa8, 0x0b0f1aa8}},
    {PlateKind::Switch, 96, 48, {48, 48, 22, 23, 0, 0, 0, 2}},
    {PlateKind::Bare, 56, 56, {4, 4, 0, 0, 0xffffff00, 0xffffff00}},
    {PlateKind::Icon, 96, 96, {44, 44, 20, 12, 0, 0, 0xffffff40, 1.5f, 0, 0, 0.25f}},
    {PlateKind::Head, 96, 96, {44, 44, 20, 18, 0, 0, 0xffffff40, 1.5f, 0, 0, 0.25f}}};
// Rows are found by the kind's number, so this stops the build when one is out of order or
// missing. The count relies on Head being the last kind.
static_assert([] {
  for (const KindLook& look : kKinds)
    if (&look != &kKinds[int(look.kind)]) return false;
  return std::size(kKinds) == size_t(PlateKind::Head) + 1;
}());

Plate PlateOf(const PlateName& name) {
  Plate plate = kKinds[int(name.kind)].plate;
  // Buttons and bars are blue unless their name says otherwise.
  const Shades& shades = kShades[int(name.hueNamed ? name.hue : PlateHue::Blue)];
  const Shades& ground = kShades[int(name.hue)];
  const Shades& state = kShades[int(name.on ? PlateHue::Green : PlateHue::Grey)];
  switch (name.kind) {
    case PlateKind::Button:
      plate.top = shades.top, plate.bottom = shades.bottom, plate.lip = shades.lip;
      break;
    case PlateKind::Bar:
      plate.top = shades.top, plate.bottom = shades.bottom;
      break;
    case PlateKind::Slot:
      // Numbers outside 1 to 7 take the nearest quality, so 0 counts as 1. The shift makes room
      // for full alpha: number 3 gives 0x30d78bff.
      plate.rim = kQualityColors[std::clamp(name.number, 1, 7) - 1] << 8 | 255;
      break;
    case PlateKind::Switch:
      // Light and dark change places compared with a button, so the switch looks sunken.
      plate.top = state.bottom, plate.bottom = state.top, plate.rim = state.lip;
      break;
    case PlateKind::Icon:
    case PlateKind::Head:
      plate.top = ground.ground, plate.bottom = ground.groundBottom;
      break;
    default:
      break;
  }
  return plate;
}

// What stands on it, if anything.
void AddSign(Picture& picture, const PlateName& name) {
  auto show = [&](const std::string& what, float size, uint32_t color = 0xffffffff) {
    picture.sign = what, picture.signSize = size, picture.signColor = Color::Hex(color);
  };
  switch (name.kind) {
    case PlateKind::Button:
      if (name.symbolKnown && !name.hueNamed) show(name.symbol, 0.5f);
      break;
    case PlateKind::Switch:
      show(name.on ? "●" : "○", 0.8f);
      break;
    case PlateKind::Bare:
      show(name.symbol, 0.85f, name.symbolColor);
      break;
    case PlateKind::Icon:
      show(name.symbol, 0.5f, 0xfffffff0);
      break;
    case PlateKind::Head:
      show("☻", 0.75f, 0xfffffff0);
      break;
    default:
      break;
  }
}

}  // namespace

Picture MakePlate(const std::string& text) {
  const PlateName name(text);
  const Plate plate = PlateOf(name);
  // Plates that look the same are painted once.
  static std::map<std::string, Texture::Patch> painted;
  // The plate's raw bytes are the key. That works because its twelve members are four bytes each
  // and leave no padding, whose stray contents could make equal plates differ.
  auto& patch = painted[std::string(reinterpret_cast<const char*>(&plate), sizeof plate)];
  if (!patch.texture) patch = Paint(plate);

  Picture picture;
  picture.name = text;
  picture.texture = patch.texture;
  picture.area = patch.area;
  picture.width = kKinds[int(name.kind)].width, picture.height = kKinds[int(name.kind)].height;
  picture.left = picture.right = picture.top = picture.bottom = plate.edge;
  picture.plate = true;
  AddSign(picture, name);
  return picture;
}

// ---- signs ----

namespace {

// Coverage of a line of letters, cut to what is inked.
TextImage DrawInk(const std::string& text, int size) {
  const TextImage whole = PaintText("[b]" + text + "[/b]", {.size = size});
  // The bounds start inside out, so the first inked pixel sets all four; right and bottom lie one
  // past the ink. Without ink, left stays at or beyond right.
  int left = whole.width, right = 0, top = whole.height, bottom = 0;
  for (int y = 0; y < whole.height; ++y)
    for (int x = 0; x < whole.width; ++x)
      if (whole.cover[size_t(y) * whole.width + x]) {
        left = std::min(left, x), right = std::max(right, x + 1);
        top = std::min(top, y), bottom = std::max(bottom, y + 1);
      }
  TextImage ink;
  if (left >= right) return ink;
  ink.width = right - left, ink.height = bottom - top;
  for (int y = top; y < bottom; ++y) {
    const auto row = whole.cover.begin() + size_t(y) * whole.width;
    ink.cover.insert(ink.cover.end(), row + left, row + right);
  }
  return ink;
}

// A map leaves its entries in place when others are added, so references from SignPicture stay
// valid until ForgetSigns.
std::map<std::pair<std::string, int>, Picture> signs;

}  // namespace

void ForgetSigns() {
  signs.clear();
}

const Picture& SignPicture(const std::string& text, int size) {
  Picture& picture = signs[{text, std::clamp(size, 6, 256)}];
  // The name marks an entry as done, even one that found no ink, so that it isn't tried again at
  // each call.
  if (!picture.name.empty()) return picture;
  picture.name = text;
  size = std::clamp(size, 6, 256);
  // Letters fill their font size in different ways, so this one is tried out first.
  constexpr int kTrial = 64;
  const TextImage trial = DrawInk(text, kTrial);
  if (!trial.width) return picture;
  // Scales the font by what the trial showed: for size 48 and a trial 40 pixels long, 48 * 64 / 40
  // gives font size 76.
  const TextImage ink = DrawInk(text, std::max(4, size * kTrial / std::max(trial.width, trial.height)));
  if (!ink.width) return picture;
  // One clear column on each side, and below the letters room for the shadow's drop and one clear
  // row. Size 48 drops the shadow by 2.
  const int drop = std::max(1, size / 24), width = ink.width + 2, rows = ink.height + 1 + drop;
  std::vector<uint32_t> pixels(size_t(width) * rows);
  auto at = [&](int x, int y) {
    return x < 0 || y < 0 || x >= ink.width || y >= ink.height ? 0.f : ink.cover[size_t(y) * ink.width + x] / 255.f;
  };
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < width; ++x) {
      const float face = at(x - 1, y), shade = 0.35f * at(x - 1, y - drop);
      // White over a black shadow, the colour not multiplied by alpha: shadow alone gives alpha
      // 0.35 and light 0, full ink 1 and 1. Alpha 0 would divide by zero.
      const float alpha = face + shade * (1 - face), light = alpha > 0 ? face / alpha : 1;
      pixels[size_t(y) * width + x] = Pack({light, light, light, alpha});
    }
  const Texture::Patch patch = Texture::Share(width, rows, pixels.data());
  picture.texture = patch.texture;
  picture.area = patch.area;
  picture.width = width;
  picture.height = rows;
  return picture;
}

}  // namespace KorvGame::Engine
