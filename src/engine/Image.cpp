/*
 * Holds pictures as RGBA pixels in memory and brings them to SDL textures when they are drawn.
 * Small pictures are copied into shared sheets by Share; large PNG files are unpacked ahead
 * through Later, and LetGo drops their pixels when nobody has looked at them for a while, to be
 * made again on demand. Write notes which parts have changed, and OnScreen uploads just those, or
 * everything written so far when the texture is new. A texture counts only while renderer_ equals
 * sRenderers; otherwise OnScreen makes another.
 */
#include "engine/Image.h"

#include <SDL.h>
#include <SDL_image.h>
#include <malloc.h>

#include "engine/Ahead.h"
#include "engine/Clock.h"
#include "engine/File.h"
#include "engine/Log.h"

namespace KorvGame::Engine {
namespace {

constexpr int kSheetSize = 1024;
// Pixels. A few larger pictures would fill a sheet, and the next letter would cost a new one.
constexpr int kLargestShared = 200 * 200;

// The 2 are the rim that Share adds. 1000 by 40 pixels is shared, 201 by 200 is not. A size of 0
// by 0 passes too, which FromBytes relies on.
bool IsShared(int width, int height) {
  return std::max(width, height) + 2 <= kSheetSize && width * height <= kLargestShared;
}

uint32_t Grey(uint32_t rgba) {
  // The weights add up to 256, so white stays 255 after the shift; pure red becomes 76.
  const uint32_t light = ((rgba & 255) * 77 + (rgba >> 8 & 255) * 150 + (rgba >> 16 & 255) * 29) >> 8;
  return (rgba & 0xff000000) | light * 0x010101;
}

std::vector<uint32_t> AllGrey(std::vector<uint32_t> pixels) {
  std::ranges::transform(pixels, pixels.begin(), Grey);
  return pixels;
}

bool IsGrey(std::string shader) {
  for (char& c : shader) c = c >= 'A' && c <= 'Z' ? c + 32 : c;
  return shader.find("grey") != shader.npos || shader.find("gray") != shader.npos;
}

// Both pitches count pixels, not bytes, hence the division by 4 for SDL surfaces.
void CopyRows(int width, int height, const uint32_t* from, int fromPitch, uint32_t* to, int toPitch) {
  for (int y = 0; y < height; ++y, from += fromPitch, to += toPitch) std::copy(from, from + width, to);
}

// One of the large textures that small pictures share: shelves of similar height, filled from the left.
class Sheet {
 public:
  std::shared_ptr<Image> image;

  Sheet() {
    // Fresh memory takes its time, so the next one is always cleared ahead.
    const auto clear = [] { return std::vector<uint32_t>(kSheetSize * kSheetSize); };
    static auto next = Ahead::Pixels(clear);
    image = std::make_shared<Image>(kSheetSize, kSheetSize, next.get());
    image->StartEmpty();
    next = Ahead::Pixels(clear);
  }

  // Takes the lowest shelf that fits. For a height of 30 a new shelf would be 32 high, so one
  // above 44 is passed over while there is room below. Places are never given back one by one;
  // only whole sheets go, in LetGo. On failure x and y stay untouched.
  bool Place(int width, int height, int& x, int& y) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves_)
      if (shelf.height >= height && kSheetSize - shelf.used >= width && (!best || shelf.height < best->height))
        best = &shelf;
    // A shelf much too high is only taken when there is no room for a new one.
    const int own = (height + 3) & ~3;
    if ((!best || best->height > own + own / 4 + 4) && top_ + own <= kSheetSize) {
      best = &shelves_.emplace_back(Shelf{top_, own, 0});
      top_ += own;
    }
    if (!best) return false;
    x = best->used;
    y = best->top;
    best->used += width;
    return true;
  }

 private:
  struct Shelf {
    int top, height, used;
  };
  std::vector<Shelf> shelves_;
  int top_ = 0;
};

std::vector<Sheet>& Sheets() {
  static auto& sheets = *new std::vector<Sheet>;
  return sheets;
}

struct Unpacked {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;
};

Unpacked Unpack(const std::string& name, std::string_view file) {
  SDL_Surface* loaded = IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1);
  const bool fits = !loaded || loaded->format->format == SDL_PIXELFORMAT_RGBA32;
  SDL_Surface* rgba = fits ? loaded : SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
  Unpacked picture;
  if (rgba) {
    picture = {rgba->w, rgba->h, std::vector<uint32_t>(size_t(rgba->w) * rgba->h)};
    CopyRows(rgba->w, rgba->h, static_cast<uint32_t*>(rgba->pixels), rgba->pitch / 4, picture.pixels.data(), rgba->w);
  } else {
    Log::Warning("No picture in " + name + ": " + SDL_GetError());
  }
  // When no conversion was needed both names mean the same surface, which must be freed only once.
  if (!fits) SDL_FreeSurface(rgba);
  SDL_FreeSurface(loaded);
  return picture;
}

// What the head of a whole PNG file says; nothing for any other file.
std::pair<int, int> SizeOfPng(std::string_view file) {
  constexpr uint32_t kLongestSide = 8192;
  // The end mark must be there too, so a file that was cut short gets no size and FromBytes
  // unpacks it at once.
  if (file.size() < 32 || !file.starts_with("\x89PNG") || file.substr(file.size() - 8, 4) != "IEND") return {};
  uint32_t sides[2];
  std::memcpy(sides, &file[16], sizeof sides);
  const uint32_t width = SDL_SwapBE32(sides[0]), height = SDL_SwapBE32(sides[1]);
  if (!width || !height || std::max(width, height) > kLongestSide) return {};
  return {width, height};
}

}  // namespace

std::shared_ptr<Texture> Texture::FromFile(const std::string& file) {
  return FromBytes(file, ReadFile(file).value_or(""));
}

std::shared_ptr<Texture> Texture::FromBytes(const std::string& name, std::string_view file) {
  [[maybe_unused]] static const int started = IMG_Init(IMG_INIT_PNG);  // before any other thread does it
  const auto [width, height] = SizeOfPng(file);
  // Only a large PNG can wait, as its size is known before unpacking. All else, broken files
  // included, is unpacked here so that failure can be told as nullptr. The closure owns a copy of
  // the packed bytes, since the pixels may have to be made again long after the caller's are gone.
  if (!IsShared(width, height))
    return Image::Later(width, height, [name, file = std::string(file)] { return Unpack(name, file).pixels; });
  Unpacked small = Unpack(name, file);
  return small.pixels.empty() ? nullptr : FromPixels(small.width, small.height, std::move(small.pixels));
}

std::shared_ptr<Texture> Texture::FromPixels(int width, int height, std::vector<uint32_t> rgba) {
  rgba.resize(size_t(width) * height);
  return std::make_shared<Image>(width, height, std::move(rgba));
}

std::shared_ptr<Texture> Texture::ForDrawing(int width, int height) {
  // Having no pixels is the mark of a render target: OnScreen chooses the access by it and Upload
  // skips it.
  return std::make_shared<Image>(width, height, std::vector<uint32_t>());
}

Texture::Patch Texture::Share(int width, int height, const uint32_t* rgba) {
  // A rim that repeats the outermost pixels keeps neighbours from shining in when the patch is stretched.
  const int w = width + 2, h = height + 2;
  if (width <= 0 || height <= 0) return {};
  if (!IsShared(width, height))
    return {FromPixels(width, height, {rgba, rgba + size_t(width) * height}), {0, 0, float(width), float(height)}};
  std::vector<uint32_t> rimmed(size_t(w) * h);
  for (int y = 0; y < h; ++y) {
    // The clamp makes the first and last rows of the patch repeat the picture's own.
    const uint32_t* row = rgba + size_t(std::clamp(y - 1, 0, height - 1)) * width;
    uint32_t* to = &rimmed[size_t(y) * w];
    to[0] = row[0];
    std::copy(row, row + width, to + 1);
    to[w - 1] = row[width - 1];
  }
  int x = 0, y = 0;
  auto& sheets = Sheets();
  auto sheet = std::ranges::find_if(sheets, [&](Sheet& s) { return s.Place(w, h, x, y); });
  // A new sheet always has room: with its rim a shared picture measures at most 1024 a side, and
  // rounding up to a multiple of 4 doesn't exceed that.
  if (sheet == sheets.end()) (sheet = sheets.emplace(sheet))->Place(w, h, x, y);
  sheet->image->Write(x, y, w, h, rimmed.data(), w);
  // The area leaves out the rim: 30 by 20 pixels placed at 100, 40 take up 32 by 22 and are found
  // at 101, 41.
  return {sheet->image, {x + 1.f, y + 1.f, float(width), float(height)}};
}

Texture::Patch Texture::Share(const Texture& whole) {
  const auto& image = static_cast<const Image&>(whole);
  if (IsShared(image.Width(), image.Height())) return Share(image.Width(), image.Height(), image.Pixels().data());
  return {std::const_pointer_cast<Image>(image.shared_from_this()),
          {0, 0, float(image.Width()), float(image.Height())}};
}

struct Image::Making {
  std::function<std::vector<uint32_t>()> make;
  std::shared_future<std::vector<uint32_t>> pixels;  // not valid: let go
  int64_t looked = Clock::SteadyTicks();
};

std::vector<Image*>& Image::AllMade() {
  // Never deleted, so that an image destroyed late at exit can still take itself off the list.
  static auto& all = *new std::vector<Image*>;
  return all;
}

std::shared_ptr<Image> Image::Later(int width, int height, std::function<std::vector<uint32_t>()> make) {
  auto image = std::make_shared<Image>(width, height, std::vector<uint32_t>());
  auto whole = [make = std::move(make), size = size_t(width) * height] {
    std::vector<uint32_t> pixels = make();
    // The size was promised before unpacking; if that fails, the picture is transparent rather
    // than too short for its readers.
    pixels.resize(size);
    return pixels;
  };
  image->making_.reset(new Making{whole, Ahead::Pixels(whole)});
  AllMade().push_back(image.get());
  return image;
}

const std::shared_future<std::vector<uint32_t>>& Image::Made() const {
  // After LetGo the work starts anew here. Every call renews the time, so even asking IsReady
  // keeps the pixels.
  if (!making_->pixels.valid()) making_->pixels = Ahead::Pixels(making_->make);
  making_->looked = Clock::SteadyTicks();
  return making_->pixels;
}

void Image::LetGo() {
  constexpr int64_t kMinute = 600'000'000;
  // Patches share ownership of their sheet's image, so a count of 1 means that no patch of it is
  // in use.
  bool any = std::erase_if(Sheets(), [](const Sheet& sheet) { return sheet.image.use_count() == 1; });
  for (Image* image : AllMade()) {
    auto& [make, pixels, looked] = *image->making_;
    if (!pixels.valid() || Clock::SteadyTicks() - looked < kMinute) continue;
    pixels = {};
    // The texture goes along with the pixels; the next OnScreen makes both again.
    image->LeaveScreen();
    any = true;
  }
  if (any) malloc_trim(24 << 20);  // Ahead::TouchMemory's stays
}

bool Image::IsReady() const {
  return !making_ || Made().wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

const std::vector<uint32_t>& Image::Pixels() const {
  // Waits for a picture still in the making. The reference must not be kept across LetGo, which
  // may free what it points to.
  return making_ ? Made().get() : pixels_;
}

Image::Image(int width, int height, std::vector<uint32_t> rgba)
    : width_(width), height_(height), pixels_(std::move(rgba)), written_{0, 0, width, height} {}

Image::~Image() {
  LeaveScreen();
  if (making_) std::erase(AllMade(), this);
}

void Image::LeaveScreen() {
  // SDL frees a renderer's textures together with it, so one from an earlier renderer is only
  // forgotten.
  if (texture_ && renderer_ == sRenderers) SDL_DestroyTexture(texture_);
  texture_ = nullptr, renderer_ = -1;
}

std::shared_ptr<Texture> Image::Variant(const std::string& shader) {
  if (!IsGrey(shader)) return shared_from_this();
  if (grey_) return grey_;
  // Chains the recipes instead of waiting for the pixels, and the grey picture can be let go and
  // remade by itself.
  if (making_) return grey_ = Later(width_, height_, [make = making_->make] { return AllGrey(make()); });
  grey_ = std::make_shared<Image>(width_, height_, AllGrey(pixels_));
  return grey_;
}

Texture::Patch Image::Variant(const std::string& shader, const Rect& area) {
  const int x = int(area.x), y = int(area.y), width = int(area.w), height = int(area.h);
  if (!IsGrey(shader) || (width == width_ && height == height_)) return {Variant(shader), area};
  // The key is the corner alone, so areas that start at the same corner must have the same size.
  const auto [kept, isNew] = greyPatches_.try_emplace({x, y});
  Patch& patch = kept->second;
  if (isNew) {
    std::vector<uint32_t> pixels(size_t(width) * height);
    CopyRows(width, height, &Pixels()[size_t(y) * width_ + x], width_, pixels.data(), width);
    patch = Share(width, height, AllGrey(std::move(pixels)).data());
    if (patch.texture.get() == this) patch.texture = nullptr;  // a sheet that held itself would never be freed
  }
  return {patch.texture ? patch.texture : shared_from_this(), patch.area};
}

void Image::Part::Add(const Part& o) {
  // Equal sides mean empty. Without this, adding a part at 100, 40 to an empty one at 0, 0 would
  // stretch it from the corner.
  if (left == right) *this = o;
  left = std::min(left, o.left), right = std::max(right, o.right);
  top = std::min(top, o.top), bottom = std::max(bottom, o.bottom);
}

uint32_t* Image::ToPaintOn() {
  pixels_.resize(size_t(width_) * height_);
  return pixels_.data();
}

void Image::Write(int x, int y, int width, int height, const uint32_t* rgba, int pitch) {
  CopyRows(width, height, rgba, pitch, &pixels_[size_t(y) * width_ + x], width_);
  const Part part{x, y, x + width, y + height};
  written_.Add(part);
  // Without a current texture nothing needs to wait: OnScreen will upload all of written_ anyway.
  if (renderer_ == sRenderers) waiting_.push_back(part);
}

void Image::Upload(const Part& part) {
  if (part.left == part.right || Pixels().empty() || !texture_) return;
  const SDL_Rect area{part.left, part.top, part.right - part.left, part.bottom - part.top};
  // The pitch is that of the whole picture in bytes, as the part's rows lie that far apart.
  SDL_UpdateTexture(texture_, &area, &Pixels()[size_t(area.y) * width_ + area.x], width_ * 4);
}

SDL_Texture* Image::OnScreen(SDL_Renderer* renderer) {
  if (renderer_ != sRenderers) {
    texture_ =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32,
                          Pixels().empty() ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC, width_, height_);
    if (!texture_) Log::Error(std::string("No texture: ") + SDL_GetError());
    SDL_SetTextureBlendMode(texture_, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture_, SDL_ScaleModeLinear);
    // Set even when no texture could be made, so the error is logged once and not at every
    // drawing.
    renderer_ = sRenderers;
    // Replaces the waiting parts, which written_ already covers.
    waiting_ = {written_};
  }
  for (const Part& part : std::exchange(waiting_, {})) Upload(part);
  return texture_;
}

}  // namespace KorvGame::Engine
