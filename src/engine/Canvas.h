#pragma once
// Pictures and what is drawn with them.

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Math.h"
#include "engine/SceneObject.h"

namespace KorvGame::Engine {

// An image the screen can show.
class Texture : public Numbered {
 public:
  static std::shared_ptr<Texture> FromFile(const std::string& file);  // none when it can't be read
  static std::shared_ptr<Texture> FromBytes(const std::string& name, std::string_view file);
  // Art by its path below content/art, without ".png"; where there is none, a calm picture that fits any shape.
  // "Name.renderTexture" is one that cameras draw on.
  static std::shared_ptr<Texture> Named(const std::string& path);
  static std::shared_ptr<Texture> FromPixels(int width, int height, std::vector<uint32_t> rgba);
  static std::shared_ptr<Texture> ForDrawing(int width, int height);  // what a camera sees, see View::target
  virtual int Width() const = 0;
  virtual int Height() const = 0;
  // The same image drawn another way: "" as it is, "grey" without its colours. Made once for each name.
  virtual std::shared_ptr<Texture> Variant(const std::string& shader) = 0;

  // Room on the large textures that pictures and letters share, so that a panel is drawn in one go. Rows from the top,
  // 0xAABBGGRR a pixel (the bytes r, g, b, a).
  struct Patch {
    std::shared_ptr<Texture> texture;
    Rect area;
  };
  static Patch Share(int width, int height, const uint32_t* rgba);
  static Patch Share(const Texture& whole);
};

// A named part of an atlas. Edges are the parts that keep their size when the picture is stretched.
struct Picture {
  std::string name;
  std::shared_ptr<Texture> texture;
  Rect area;                  // pixels of the texture, x and y from its upper left corner
  int width = 0, height = 0;  // natural size
  int left = 0, top = 0, right = 0, bottom = 0;
  // Of pictures without art. A plate keeps its edges and stretches its middle, however it is asked to be drawn.
  bool plate = false;
  // Letters or a symbol that stand upright in the middle, whatever the shape.
  std::string sign;
  Color signColor;
  float signSize = 0;  // of the picture's shorter side
};

// How a picture fills its place.
struct PictureLook {
  enum class Kind { Simple, Sliced, Filled };
  // Radial: clockwise from the top around the middle; around the middle of the lower edge, from the left; around the
  // lower left corner, from the top.
  enum class Fill { Horizontal, Vertical, Radial90, Radial180, Radial360 };
  Kind kind = Kind::Sliced;
  Fill fill = Fill::Horizontal;
  float amount = 1;  // of a filled one
  bool inverted = false, mirrorX = false, mirrorY = false;
  std::string shader;  // "" or "grey"
};

// Named pictures: the files below content/art/<atlas>/, and for names without a file a labelled plate in a calm style,
// so that every window can be looked at. The atlas "scene" stands for houses, trees and people instead.
class Atlas : public Numbered {
 public:
  explicit Atlas(std::string name) : name_(std::move(name)) {}
  static std::shared_ptr<Atlas> Get(const std::string& name);  // made when first asked for
  static std::shared_ptr<Atlas> Default();
  const std::string& Name() const { return name_; }
  const Picture* Find(const std::string& picture);  // none only for an empty name
  bool HasFile(const std::string& picture) const;   // whether art of that name exists
  // What code asks before it falls back to another name: with art the files count, without any every name is there.
  bool Has(const std::string& picture) const;
  void Forget() { pictures_.clear(); }  // reads them anew when next asked for

 private:
  std::string name_;
  std::unordered_map<std::string, Picture> pictures_;
};

struct Vertex {  // laid out as SDL_Vertex
  float x, y;
  uint8_t r, g, b, a;
  float u, v;
};

// Triangles grouped by texture, in drawing order.
class Geometry {
 public:
  struct Batch {
    std::shared_ptr<Texture> texture;  // none: plain colour
    std::vector<Vertex> vertices;
    std::vector<int> indices;
  };
  // A quad by its corners (lower left, upper left, upper right, lower right) and the texture's pixel area.
  void Quad(const std::shared_ptr<Texture>& texture, const Vec2 corners[4], const Rect& area, const Color colors[4]);
  void Quad(const std::shared_ptr<Texture>& texture, const Rect& place, const Rect& area, const Color& color);
  // A convex shape: where its corners stand, and which pixels of the texture lie there.
  struct Corner {
    Vec2 place, pixel;
    Color color;
  };
  using Corners = std::vector<Corner>;
  void Shape(const std::shared_ptr<Texture>& texture, const Corners& corners);
  // What of it lies to the right of a line among its places, or its pixels.
  static Corners Cut(const Corners& shape, Vec2 Corner::*among, Vec2 from, Vec2 direction);
  void Draw(const Picture& picture, const Rect& place, const Color& color, const PictureLook& look = {});
  void Clear() { batches_.clear(); }
  const std::vector<Batch>& Batches() const { return batches_; }
  std::vector<Batch>& Batches() { return batches_; }

 private:
  std::vector<Batch> batches_;
};

// An orthographic look at the world: what a camera sees, and where on the screen.
struct View {
  Placement place;                  // of the camera; it looks along z
  float size = 1;                   // half of the height it sees, in world units
  Rect part{0, 0, 1, 1};            // of the screen, from the lower left corner
  std::shared_ptr<Texture> target;  // drawn on instead of the screen
  Vec2 ToScreen(Vec3 world) const;  // pixels from the lower left corner
  Vec3 ToWorld(Vec2 pixels) const;  // in the camera's own plane
  Vec2 TargetSize() const;          // pixels
  bool operator==(const View&) const = default;
};

// What draws. Sizes in MB and pixels; 0 where nobody says.
struct GraphicsDevice {
  std::string name, interface;
  int memory = 0, maxTexture = 0;
};

// What the frame is drawn on: a window, or memory when headless.
class Screen {
 public:
  static GraphicsDevice Device();
  static int Width();  // pixels
  static int Height();
  static View Interface();    // the interface's look: 2 world units high, on wide screens a centred 9:16 column
  static bool IsSoft();       // draws without a graphics card, and so only rectangles of whole pixels without seams
  static float UnitPixels();  // pixels a unit of the interface takes; letters are drawn for it
  static void Open(int width, int height, bool headless, const std::string& title);
  static void Close();
  static void DrawFrame();                           // nothing is drawn again while nothing has changed
  static void Redraw();                              // something has
  static void Paint();                               // draws everything in any case
  static bool SavePicture(const std::string& file);  // the frame as PNG
  static void Pump();                                // window events into App reports and touches
  static int64_t DrawnFrames();                      // frames that really drew something

 private:
  static bool PaintBehind();  // without showing it yet
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Atlas;
using Engine::Picture;
using Engine::Texture;
}  // namespace KorvGame
