#pragma once
// The one kind of texture there is: pixels in memory, and their copy on the screen's renderer.

#include <functional>
#include <future>
#include <map>
#include <memory>
#include <vector>

#include "engine/Canvas.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace KorvGame::Engine {

class Image : public Texture, public std::enable_shared_from_this<Image> {
 public:
  Image(int width, int height, std::vector<uint32_t> rgba);  // without pixels: one to draw on
  ~Image() override;
  // A large picture takes longer to unpack or paint than a frame lasts. Another thread does that, and the screen
  // shows it once it is ready. While nothing is done ahead (Ahead.h), it is made when first looked at.
  static std::shared_ptr<Image> Later(int width, int height, std::function<std::vector<uint32_t>()> make);
  bool IsReady() const;
  // Frees the large pictures that nobody has looked at for a minute; whoever looks at one again has it made again. And
  // the shared textures of which nothing is in use any more.
  static void LetGo();

  int Width() const override { return width_; }
  int Height() const override { return height_; }
  std::shared_ptr<Texture> Variant(const std::string& shader) override;
  const std::vector<uint32_t>& Pixels() const;  // waits for them
  // A picture on this image, drawn another way. Only that picture is copied, once, and not all that share the image.
  Patch Variant(const std::string& shader, const Rect& area);
  void StartEmpty() { written_ = {}; }  // nobody looks at what has not been written
  uint32_t* ToPaintOn();                // of one to draw on, where no graphics card does that
  void Write(int x, int y, int width, int height, const uint32_t* rgba, int pitch);

  // The copy on the renderer, brought up to date.
  SDL_Texture* OnScreen(SDL_Renderer* renderer);
  // A renderer takes its textures with it; a new one begins with none.
  static void ForgetRenderer() { ++sRenderers; }

 private:
  int width_, height_;
  std::vector<uint32_t> pixels_;
  struct Making;
  std::unique_ptr<Making> making_;  // in place of them
  static std::vector<Image*>& AllMade();
  const std::shared_future<std::vector<uint32_t>>& Made() const;  // or being made
  void LeaveScreen();
  std::shared_ptr<Image> grey_;
  // By their upper left corners. One that lies on this very sheet has no texture here: the sheet would never be freed.
  std::map<std::pair<int, int>, Patch> greyPatches_;
  SDL_Texture* texture_ = nullptr;
  int renderer_ = -1;  // the one that texture_ belongs to

  // A part of the pixels, empty at first.
  struct Part {
    int left = 0, top = 0, right = 0, bottom = 0;
    void Add(const Part& o);
  };
  void Upload(const Part& part);

  Part written_;               // ever
  std::vector<Part> waiting_;  // since the last upload, each by itself: what lies between them may be megabytes
  static inline int sRenderers = 0;
};

inline Texture::Patch PatchOf(const Picture& picture, const std::string& shader) {
  if (shader.empty() || !picture.texture) return {picture.texture, picture.area};
  return static_cast<Image&>(*picture.texture).Variant(shader, picture.area);
}

}  // namespace KorvGame::Engine
