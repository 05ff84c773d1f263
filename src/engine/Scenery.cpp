// What stands in the scene where no art exists: houses, trees, walkers and the like, painted from a few shapes each.

#include <map>
#include <sstream>

#include "engine/Image.h"
#include "engine/PlateNames.h"
#include "engine/Plates.h"

namespace KorvGame::Engine {
namespace {

constexpr int kGrid = 160;  // units of a drawing, and pixels of the picture
constexpr int kFine = 2;    // painted pixels for each, since cameras come closer

// Shapes from back to front, a colour letter each: convex corners "x y x y ...", or "o" and an ellipse's middle and
// radii.
struct Drawing {
  const char* words;  // any of them in the name
  const char* shapes;
  bool labelled = false;  // with its symbol or first letters
  bool floating = false;  // without hills behind it
};
constexpr const char* kHouse =
    "S o 80 126 66 20;w 26 78 80 104 80 140 26 114;W 80 104 134 78 134 114 80 140;k 99 131 113 124 113 104 99 111;"
    "r 14 76 80 108 80 30;R 80 108 146 76 80 30";
// The order of the rows decides, since FindDrawing takes the first row with a word found anywhere
// in the name. "SkyCloud" also contains "cloud", so its row has to come before that one, and
// "Build_Farm" gets the field because the general row with "build" comes last.
constexpr Drawing kDrawings[] = {
    {"skycloud", "l o 80 96 74 20;l o 44 82 30 24;l o 84 66 38 34;l o 122 84 30 22"},
    {"cloud",  // a corner full of them
     "c o 42 22 34 38;c o 30 66 30 34;c o 44 106 36 32;c o 80 122 36 34;c o 118 130 32 28;c o 146 118 26 36;"
     "l 52 0 160 0 160 104 52 104;l o 56 20 30 34;l o 50 60 32 30;l o 60 92 32 28;l o 94 104 36 28;l o 132 108 36 30",
     false, true},
    {"castle palace kingdom capital maincity",
     "S o 80 128 76 22;w 16 60 34 68 34 120 16 112;W 34 68 52 60 52 112 34 120;r 12 60 34 70 34 28;R 34 70 56 60 34 28;"
     "w 108 60 126 68 126 120 108 112;W 126 68 144 60 144 112 126 120;r 104 60 126 70 126 28;R 126 70 148 60 126 28;"
     "w 40 84 80 104 80 146 40 126;W 80 104 120 84 120 126 80 146;r 32 82 80 106 80 16;R 80 106 128 82 80 16",
     true},
    {"tower",
     "S o 80 134 44 14;w 50 52 80 66 80 146 50 132;W 80 66 110 52 110 132 80 146;r 40 52 80 70 80 12;R 80 70 120 52 80 "
     "12",
     true},
    {"wall gate",
     "S o 80 118 76 22;w 4 74 80 110 80 136 4 100;W 80 110 156 74 156 100 80 136;M 4 74 80 38 156 74 80 110"},
    // What lies flat fills its picture, and is shown twice as wide as high; forests 4 by 2.4.
    {"forest",
     "S o 79 111 75 46;t 77 40 81 40 81 60 77 60;g o 79 26 15 21;G o 76 19 10 13;t 44 63 48 63 48 83 44 83;"
     "g o 46 49 15 21;G o 43 41 10 13;t 111 60 115 60 115 80 111 80;g o 113 46 15 21;G o 110 39 10 13;"
     "t 15 84 20 84 20 104 15 104;g o 18 70 15 21;G o 14 63 10 13;t 79 81 83 81 83 101 79 101;g o 81 67 15 21;"
     "G o 78 60 10 13;t 140 86 145 86 145 106 140 106;g o 142 71 15 21;G o 139 64 10 13;"
     "t 46 106 50 106 50 126 46 126;g o 48 91 15 21;G o 45 84 10 13;t 112 107 116 107 116 127 112 127;"
     "g o 114 93 15 21;G o 111 86 10 13;t 77 129 81 129 81 149 77 149;g o 79 114 15 21;G o 76 107 10 13"},
    {"scaffold",
     "t 20 58 25 58 25 120 20 118;t 135 58 140 58 140 118 135 120;t 77 84 83 84 83 148 77 148;y 16 86 80 114 80 120 16 "
     "92;y 80 114 144 86 144 92 80 120;y 16 62 80 90 80 95 16 67;y 80 90 144 62 144 67 80 95"},
    {"plot", "L 80 0 160 80 80 160 0 80;L 80 24 136 80 80 136 24 80"},
    {"road plaza", "w 80 0 160 80 80 160 0 80;W 80 12 148 80 80 148 12 80"},
    {"tree wood",
     "S o 80 140 40 12;t 74 100 86 100 88 140 72 140;g o 80 80 42 40;G o 70 66 28 26;g o 104 104 22 20;G o 100 98 14 "
     "12"},
    {"rock stone iron mine",
     "S o 80 130 62 17;m 22 128 44 80 86 66 100 136;M 86 66 124 86 140 126 100 136;M 30 134 42 112 60 110 66 138"},
    {"farm field food", "g 80 56 156 94 80 132 4 94;y 61 66 80 56 156 94 137 103;y 23 85 42 75 118 113 99 122", true},
    {"meadow", "G o 80 80 79 79"},
    {"pond", "y o 80 80 79 41;b o 80 80 74 37;B o 80 76 66 31"},
    {"ground tile grass", "g 80 40 160 80 80 120 0 80;G 80 44 152 80 80 116 8 80"},
    {"water river lake sea", "b 80 40 160 80 80 120 0 80;B 80 52 136 80 80 108 24 80"},
    {"selection select ring circle placeunit", "L o 80 80 78 40;L o 80 80 62 31"},
    {"monster lion beast dragon wolf",
     "S o 80 138 46 13;k 42 80 50 54 66 76;k 118 80 110 54 94 76;r o 80 102 48 38;R o 80 94 39 28;l o 64 92 8 9;l o 96 "
     "92 8 9;"
     "k o 66 93 3 4;k o 94 93 3 4"},
    {"soldier infantry archer cavalry chariot troop guard patrol scout army",
     "S o 80 142 30 9;t 109 46 113 46 113 140 109 140;M 104 50 118 50 111 28;r 62 92 80 90 80 140 54 140;"
     "R 80 90 98 92 106 140 80 140;s o 80 76 15 16;m 64 74 96 74 89 56 71 56"},
    {"villager worker gather walker king npc hero lord lingzhu",
     "S o 80 142 28 9;r 62 92 80 90 80 140 54 140;R 80 90 98 92 106 140 80 140;s o 80 76 15 16;t o 80 66 16 9"},
    {"flag banner", "S o 64 142 16 5;t 60 26 65 26 65 142 60 142;R 65 30 126 46 65 74;r 65 56 96 54 65 74"},
    {"build house barrack hospital academy market store depot warehouse forge stable embassy school temple camp shop",
     kHouse, true},
};

// Roofs and clothes of the same kind differ by name.
constexpr uint32_t kHues[][2] = {{0xb0604eff, 0xcf7a64ff}, {0x4d78a8ff, 0x6a97c6ff}, {0xa97f3dff, 0xcaa05aff},
                                 {0x6d5b96ff, 0x8b79b5ff}, {0x4a8583ff, 0x67a5a1ff}, {0x9a5670ff, 0xb9758dff}};

// A capital letter is the lighter tone of its small one, except for L, which has the colour of l
// but is mostly transparent. The letters r and R are missing because Shade takes them from kHues.
constexpr std::pair<char, uint32_t> kColors[] = {
    {'w', 0xbdb3a3ff}, {'W', 0xdcd3c4ff}, {'m', 0x7d8797ff}, {'M', 0xa0a9b8ff}, {'g', 0x64915cff},
    {'G', 0x7eab70ff}, {'y', 0xc9b468ff}, {'b', 0x4f86aaff}, {'B', 0x6a9fc0ff}, {'t', 0x86674aff},
    {'s', 0xe3b995ff}, {'c', 0xd5dde8ff}, {'k', 0x3f3a45ff}, {'l', 0xf6f3ecff}, {'L', 0xf6f3ec50}};

// A letter found in neither table, as S is, ends at the shadow colour, so a new letter in a
// drawing needs an entry in kColors.
Color Shade(char letter, const uint32_t (&hue)[2]) {
  if (letter == 'r' || letter == 'R') return Color::Hex(hue[letter == 'R']);
  for (auto [name, color] : kColors)
    if (name == letter) return Color::Hex(color);
  return Color::Hex(0x10182038);  // a shadow
}

// An ellipse, or the lines around a convex shape.
class Outline {
 public:
  // Reads what follows the colour letter. With "o 80 126 66 20" the bounds run from 14 to 146
  // across and from 106 to 146 down. Without the o, pairs are read as corners until no number
  // follows.
  explicit Outline(const std::string& text) {
    std::istringstream words(text);
    words >> std::ws;
    if (words.peek() == 'o') {
      words.get();
      words >> middle_.x >> middle_.y >> radii_.x >> radii_.y;
      left = middle_.x - radii_.x, right = middle_.x + radii_.x, top = middle_.y - radii_.y,
      bottom = middle_.y + radii_.y;
      return;
    }
    std::vector<Vec2> corners;
    for (Vec2 p; words >> p.x >> p.y;) corners.push_back(p);
    float area = 0;  // below 0 when the corners go round the other way
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
      area += a.x * b.y - b.x * a.y;
      left = std::min(left, a.x), right = std::max(right, a.x), top = std::min(top, a.y),
      bottom = std::max(bottom, a.y);
    }
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vec2 a = corners[i], edge = corners[(i + 1) % corners.size()] - a;
      // Turns the edge a quarter so that it points outwards whichever way the corners go round,
      // and makes it one unit long, so that products with it are distances. The lower limit keeps
      // coinciding corners from dividing by zero.
      const Vec2 out = Vec2{edge.y, -edge.x} / ((area > 0 ? 1 : -1) * std::max(edge.Length(), 1e-3f));
      edges_.push_back({out, out.x * a.x + out.y * a.y});
    }
  }
  // How far outside a point lies; below 0 within.
  float Distance(Vec2 p) const {
    // An ellipse is known by having no edges. Its distance is exact for a circle and along the
    // shorter axis, but too small along the longer one: with radii 78 and 40, a point 8 units
    // beyond the long end counts as about 4.1.
    if (edges_.empty()) {
      const Vec2 from{(p.x - middle_.x) / radii_.x, (p.y - middle_.y) / radii_.y};
      return (from.Length() - 1) * std::min(radii_.x, radii_.y);
    }
    // The line that a point lies farthest outside of decides, which holds only for convex shapes:
    // a single positive value puts the point outside.
    float distance = -1e9f;
    for (const Edge& edge : edges_) distance = std::max(distance, edge.out.x * p.x + edge.out.y * p.y - edge.at);
    return distance;
  }
  // These start inside out, so that corners within the grid replace them; a text without corners
  // makes Paint visit no pixel.
  float left = kGrid, top = kGrid, right = 0, bottom = 0;

 private:
  struct Edge {
    Vec2 out;
    float at;
  };
  std::vector<Edge> edges_;
  Vec2 middle_, radii_;
};

constexpr int kSize = kGrid * kFine;
using Canvas = std::vector<Color>;

// Lays the shapes over the canvas in their order, so later ones cover earlier ones. The canvas has
// to hold kSize rows of kSize colours, the top row first.
void Paint(Canvas& canvas, const char* shapes, const uint32_t (&hue)[2]) {
  std::istringstream all(shapes);
  for (std::string shape; std::getline(all, shape, ';');) {
    const char letter = shape[0];
    const Outline outline(shape.substr(1));
    const Color color = Shade(letter, hue);
    // From units to painted pixels, kept within the canvas: the cloud whose ellipse ends at 172
    // units would reach pixel 346 and stops at 320.
    const auto pixel = [](float at) { return std::clamp(int(at * kFine), 0, kSize); };
    for (int y = pixel(outline.top - 1); y < pixel(outline.bottom + 1); ++y)
      for (int x = pixel(outline.left - 1); x < pixel(outline.right + 1); ++x) {
        // Measured at the middle of the pixel and turned from units into pixels. An ordinary shape
        // goes from full cover half a pixel inside its edge to none half a pixel outside, while a
        // shadow needs 12 pixels inwards to reach its full strength.
        const float outside = outline.Distance({(x + 0.5f) / kFine, (y + 0.5f) / kFine}) * kFine;
        // Shadows have soft edges; everything gets a little darker towards the ground.
        const float cover = color.a * Clamp01(letter == 'S' ? -outside / 12 : 0.5f - outside);
        if (cover <= 0) continue;
        const float light = 1.06f - 0.14f * y / kSize;
        Color& to = canvas[size_t(y) * kSize + x];
        // Colours aren't multiplied by their alpha, so the new one's share is cover / alpha. Half
        // cover on a clear pixel gives a share of 1, which leaves no trace of the white canvas; on
        // an opaque pixel the share is 0.5.
        const float alpha = cover + to.a * (1 - cover);
        to = Lerp(to, color * Color{light, light, light, 1}, cover / alpha).WithAlpha(alpha);
      }
  }
}

// Sky and hills; they may be stretched to any shape.
Canvas PaintHills(size_t hash) {
  const auto& hue = kHues[hash % std::size(kHues)];
  const Color sky = Lerp(Color::Hex(hue[1]), Color::Hex(0x2d3955ff), 0.35f);
  const Color land = Lerp(Color::Hex(hue[0]), Color::Hex(0x1d2539ff), 0.6f);
  Canvas canvas;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      Color c = Lerp(sky, land, y * 0.7f / kSize);
      for (int hill = 0; hill < 3; ++hill) {
        // The hills have one, two and three whole waves across the picture, so its left and right
        // edges meet. Each takes its own byte of the hash as a shift, from 0 to about 6.4, roughly
        // a full turn.
        const float wave = std::sin(x * 6.2831853f / kSize * (hill + 1) + float(hash >> 8 * hill & 255) / 40);
        const float crest = kSize * (0.5f + 0.17f * hill + 0.07f * wave);
        c = Lerp(c, Lerp(sky, land, 0.45f + 0.25f * hill), Clamp01(y - crest + 0.5f));
      }
      canvas.push_back(c);
    }
  return canvas;
}

std::vector<uint32_t> Pixels(const Canvas& canvas) {
  std::vector<uint32_t> pixels(canvas.size());
  std::transform(canvas.begin(), canvas.end(), pixels.begin(), Pack);
  return pixels;
}

// Gives null when no word fits, and for signs: "item_farm" gets none although it contains "farm".
// The result points into kDrawings, so it stays valid for as long as the program runs.
const Drawing* FindDrawing(std::string name) {
  for (char& c : name) c = c >= 'A' && c <= 'Z' ? c + 32 : c;
  // Signs above buildings show the interface's pictures.
  for (const char* sign : {"item_", "ty_", "icon"})
    if (name.find(sign) != name.npos) return nullptr;
  for (const Drawing& drawing : kDrawings) {
    std::istringstream words(drawing.words);
    for (std::string word; words >> word;)
      if (name.find(word) != name.npos) return &drawing;
  }
  return nullptr;
}

}  // namespace

// A view fills its whole picture: hills with the drawing in front, hills alone for a name without
// a drawing, or the drawing on a clear canvas if it floats.
std::shared_ptr<Texture> MakeView(const std::string& name) {
  const size_t hash = std::hash<std::string>()(name);
  const Drawing* drawing = FindDrawing(name);
  return Image::Later(kSize, kSize, [=] {
    Canvas canvas = drawing && drawing->floating ? Canvas(kSize * kSize, Color{1, 1, 1, 0}) : PaintHills(hash);
    if (drawing) Paint(canvas, drawing->shapes, kHues[(hash + 1) % std::size(kHues)]);
    return Pixels(canvas);
  });
}

// Names with the same drawing and hue share one painted picture, so a drawing is painted at most
// six times however many names ask for it. Names without a drawing go to MakePlate.
Picture MakeScenery(const std::string& name) {
  const Drawing* drawing = FindDrawing(name);
  if (!drawing) return MakePlate(name);
  const size_t hue = std::hash<std::string>()(name) % std::size(kHues);
  // The shapes are compared by address, not by text, which works because they are constants in
  // kDrawings.
  static std::map<std::pair<const char*, size_t>, Texture::Patch> painted;
  auto& patch = painted[{drawing->shapes, hue}];
  if (!patch.texture)
    patch = Texture::Share(*Image::Later(kSize, kSize, [=] {
      Canvas canvas(kSize * kSize, Color{1, 1, 1, 0});
      Paint(canvas, drawing->shapes, kHues[hue]);
      return Pixels(canvas);
    }));
  Picture picture{.name = name, .texture = patch.texture, .area = patch.area, .width = kGrid, .height = kGrid};
  if (drawing->labelled) {
    // Which building it is, not that it is one.
    const size_t own = (name.starts_with("Build") || name.starts_with("build")) ? name.find_first_of("_ ") : name.npos;
    // "Build_Farm" is signed as "Farm", "Castle_2" by its whole name; "BuildFarm" has nothing to
    // split at and stays whole too.
    picture.sign = PlateName(own == name.npos ? name : name.substr(own + 1)).symbol;
    picture.signSize = 0.2f;
  }
  return picture;
}

}  // namespace KorvGame::Engine
