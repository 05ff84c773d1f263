/*
 * Runs the program's one screen: it opens an SDL window or goes without, paints the scene's shots
 * and the interface's panels, and turns window events into touches, keys and application reports.
 * Open joins Pump, DrawFrame and TakeSize to the application's signals, and they all work on the
 * single state `screen`. DrawFrame refreshes scene and panels, then paints only if a redraw was
 * asked for and LooksDifferent finds a change. Layers gathers what can be seen from back to front,
 * for the graphics card if there is a renderer and for plain memory otherwise.
 */
#include <SDL.h>
#include <SDL_image.h>

#include "engine/Ahead.h"
#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Controls.h"
#include "engine/Image.h"
#include "engine/Keyboard.h"
#include "engine/Letters.h"
#include "engine/Log.h"
#include "engine/Plates.h"
#include "engine/ScenePass.h"
#include "engine/SoftPainter.h"
#include "engine/Touch.h"
#include "engine/World.h"

namespace KorvGame::Engine {
namespace {

constexpr float kWidest = 0.6f;
const Color kBehindAll = Color::Hex(0x121724ff);
constexpr double kStill = 0.2;  // seconds

// No window means headless; a window without a renderer is painted in memory and the result copied
// to it. Width and height are the pixels the interface is laid out for, which lag behind a window
// that is being resized.
struct State {
  int width = int(kUnitsWide), height = int(kUnitsHigh);
  float unitsHigh = kUnitsHigh;
  bool redraw = true, focused = true, typing = false;
  int64_t drawn = 0;
  SDL_Window* window = nullptr;
  SDL_Renderer* renderer = nullptr;  // of the graphics card
  std::vector<uint32_t> memory;      // what is painted on without one
  std::string shown;                 // what the last frame was made of
  double sized = 0;                  // when the window last changed its size; 0: it is laid out for that
  // A finger's place here is its touch number; -1 marks a place that is free again.
  std::vector<SDL_FingerID> fingers;
  std::string copied;  // without a window
};
State screen;

// As the game judges it: rounded to two decimals, halves to even.
bool IsWide() {
  // 605 by 1000 pixels gives 60.5, which is rounded to 60 and not wide; 606 by 1000 gives 61 and
  // is.
  return std::nearbyint(screen.width * 100.f / screen.height) / 100 > kWidest;
}

void MeasureWindow(int& width, int& height) {
  if (screen.renderer)
    SDL_GetRendererOutputSize(screen.renderer, &width, &height);
  else
    SDL_GetWindowSizeInPixels(screen.window, &width, &height);
}

// The window has lost its picture.
void ShowAgain() {
  // A redraw alone would end at LooksDifferent, which finds the content unchanged; with nothing
  // remembered, the next frame counts as different.
  screen.shown.clear();
  screen.redraw = true;
}

// A screen narrower than kUnitsWide by kUnitsHigh keeps its width in units and gets more of them
// in height; a wider one stays at kUnitsHigh.
void MeasureUnits() {
  screen.unitsHigh = std::max(kUnitsHigh, screen.height / (screen.width / kUnitsWide));
}

// What was laid out for the size before follows the new one.
void TakeSize() {
  screen.width = App::Get().ScreenWidth(), screen.height = App::Get().ScreenHeight();
  const float before = screen.unitsHigh;
  MeasureUnits();
  ForgetLetters();
  ForgetSigns();
  for (SceneObject* top : World::Tops())
    if (auto* root = top->Get<ScreenFit>()) root->Fit();
  if (screen.unitsHigh != before) LayOutAnew();
  ScenePass::DrawAnew();
  const auto panels = Panel::All();
  for (Panel* panel : panels) {
    const auto widgets = panel->Widgets();
    for (Widget* widget : widgets) {
      widget->UpdateAnchors();
      widget->Changed();
    }
  }
  ShowAgain();
}

// A phone's screen, made smaller where the desktop has less room.
SDL_Window* OpenWindow(int& width, int& height, const std::string& title) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
  // SDL's last resort, which nobody sees.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen")) {
    SDL_SetError("there is no display");
    return nullptr;
  }
  SDL_Rect room{0, 0, width, height};
  SDL_GetDisplayUsableBounds(0, &room);
  // One factor for both sides keeps the proportions. 1080 by 1920 in a room of 1920 by 1040 gives
  // 967.2 / 1920, about 0.504, so the window becomes 544 by 967.
  const float fit = std::min({1.f, room.w * 0.95f / width, room.h * 0.93f / height});
  width = int(width * fit), height = int(height * fit);
  // Otherwise SDL could report one touch as a finger and again as a mouse button, and TakeEvent
  // would take it twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  return SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

void OpenRenderer() {
  screen.renderer = SDL_CreateRenderer(screen.window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  // A software renderer is given up in favour of PaintInMemory. If none could be made, the pointer
  // is null already and asking for its info fails, which leads to the same state.
  if (SDL_RendererInfo info; SDL_GetRendererInfo(screen.renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE)
    SDL_DestroyRenderer(std::exchange(screen.renderer, nullptr));
}

void CloseRenderer() {
  if (!screen.renderer) return;
  // Has to come first, because destroying the renderer also destroys the textures made with it.
  Image::ForgetRenderer();
  SDL_DestroyRenderer(std::exchange(screen.renderer, nullptr));
}

}  // namespace

// ---- the screen's measures ----

GraphicsDevice Screen::Device() {
  SDL_RendererInfo info{};
  if (SDL_GetRendererInfo(screen.renderer, &info) != 0) info.name = "software";
  const char* driver = SDL_GetCurrentVideoDriver();
  return {driver ? driver : "memory", info.name, 0, info.max_texture_width};
}

int Screen::Width() {
  return screen.width;
}
int Screen::Height() {
  return screen.height;
}
bool Screen::IsSoft() {
  return !screen.renderer;
}
float Screen::UnitPixels() {
  return std::min(screen.width / kUnitsWide, screen.height / screen.unitsHigh);
}

float UnitsLaidOut() {
  return screen.unitsHigh;
}

View Screen::Interface() {
  View view;
  if (IsWide()) {
    const float column = screen.height * kUnitsWide / screen.unitsHigh / screen.width;
    view.part = {(1 - column) / 2, 0, column, 1};
  }
  return view;
}

int ScreenFit::Height() const {
  return int(std::lround(Screen::Height() / Screen::UnitPixels()));
}
int ScreenFit::Width() const {
  return int(std::lround(Screen::Interface().part.w * Screen::Width() / Screen::UnitPixels()));
}

void ScreenFit::WorldCorners(Vec3 corners[4]) {
  const View view = Screen::Interface();
  const float wide = view.part.w * Screen::Width() / (view.part.h * Screen::Height());
  // The height runs from -1 to 1 and the width follows the proportions. The order is bottom left,
  // top left, top right, bottom right.
  corners[0] = {-wide, -1}, corners[1] = {-wide, 1}, corners[2] = {wide, 1}, corners[3] = {wide, -1};
}

void ScreenFit::Fit() {
  // Two world units stand for the whole height, as in WorldCorners, so Height() units at this
  // scale add up to about 2.
  const float scale = 2 * Screen::UnitPixels() / Screen::Height();
  Object()->SetLocalScale({scale, scale, scale});
}

void ScreenFit::Settings(Fields& fields) {
  fields("fitWidth", fitWidth)("fitHeight", fitHeight);
}

// ---- opening and closing ----

void Screen::Open(int width, int height, bool headless, const std::string& title) {
  // Runs on the first call only, so opening the screen again doesn't join the same handlers twice.
  [[maybe_unused]] static const bool joined = [] {
    App::Get().onInput.Add([] { Pump(); });
    App::Get().onDraw.Add([] { DrawFrame(); });
    App::Get().onScreenSize.Add([] { TakeSize(); });
    return true;
  }();
  Close();
  Ahead::Switch(!headless);
  if (!headless && !(screen.window = OpenWindow(width, height, title))) {
    Log::Error(std::string("No window could be opened (") + SDL_GetError() + "); --headless needs none");
    App::Get().Quit();
  }
  screen.width = width, screen.height = height;
  MeasureUnits();
  ShowAgain();
  screen.focused = true;
  screen.typing = false;
  screen.drawn = 0;
  // Brings SDL in step with typing, since Pump calls it only when that value changes.
  SDL_StopTextInput();
  if (!screen.window) return;
  OpenRenderer();
  MeasureWindow(screen.width, screen.height);
}

void Screen::Close() {
  CloseRenderer();
  screen.memory = std::vector<uint32_t>();
  if (screen.window) {
    SDL_DestroyWindow(screen.window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  screen.window = nullptr;
  screen.fingers.clear();
}

// ---- drawing ----

void Screen::Redraw() {
  screen.redraw = true;
}
int64_t Screen::DrawnFrames() {
  return screen.drawn;
}

namespace {

// A camera's or a panel's share of the frame.
struct Layer {
  Image* target;  // none: the screen
  SDL_Rect clip;
  Color background;
  // Points into the composer's own data, so layers are gathered afresh for each use and not kept.
  std::span<const Geometry::Batch> batches;

  // A texture is cleared even when its background is transparent, or its picture from before would
  // show through; the screen is filled only by a visible colour.
  bool IsFilled() const { return target || background.a > 0; }
};

SDL_Rect Whole(const Rect& r) {
  // The tolerance swallows rounding errors: 9.995 to 110.005 becomes 10 to 110, a width of 100,
  // where plain rounding outwards would give 9 to 111.
  const int x = int(std::floor(r.x + 0.01f)), y = int(std::floor(r.y + 0.01f));
  return {x, y, int(std::ceil(r.x + r.w - 0.01f)) - x, int(std::ceil(r.y + r.h - 0.01f)) - y};
}

bool IsReady(const Geometry::Batch& batch) {
  return !batch.texture || static_cast<const Image&>(*batch.texture).IsReady();
}

// Whether what lies behind the panel can't be seen.
bool HidesAll(const Panel* panel) {
  const Composer* shot = panel->Shot();
  // Its pictures must be ready as well, since nothing behind the panel is painted and the gaps
  // would show.
  return shot && shot->hidesAll && std::ranges::all_of(shot->Shown(), IsReady);
}

// From back to front, all that can be seen.
std::vector<Layer> Layers() {
  const SDL_Rect all{0, 0, screen.width, screen.height};
  std::vector<Layer> layers;
  const auto& panels = Panel::All();
  const auto lowest = std::ranges::find_if(panels.rbegin(), panels.rend(), HidesAll);
  for (const auto& [view, background, composer, changed] : ScenePass::Shots()) {
    // Shots painted into a texture stay even then, as a panel may show that texture.
    if (lowest != panels.rend() && !view.target) continue;
    layers.push_back({static_cast<Image*>(view.target.get()), Whole(composer.clip), background, composer.Shown()});
  }
  const auto fillsScreen = [&](const Layer& l) { return !l.target && l.IsFilled() && SDL_RectEquals(&l.clip, &all); };
  // Without a layer that covers the whole screen, remains of an earlier frame could stay visible.
  if (std::ranges::none_of(layers, fillsScreen)) layers.insert(layers.begin(), {nullptr, all, kBehindAll});
  // A reverse iterator's base lies one past its element: if panel 3 of 0 to 4 hides all, base is
  // 4, and minus 1 leads back to 3. Without such a panel the walk begins at the first.
  for (auto panel = lowest == panels.rend() ? panels.begin() : lowest.base() - 1; panel != panels.end(); ++panel)
    if (const Composer* shot = (*panel)->Shot(); shot && !shot->Shown().empty())
      layers.push_back({nullptr, Whole(shot->clip), {0, 0, 0, 0}, shot->Shown()});
  return layers;
}

// Much that changes can't be seen: it is off the screen, clipped, or comes to the same pixels.
bool LooksDifferent() {
  // Holds the bytes of the layers as last seen. Each value is compared at its place and
  // overwritten where it differs, and the walk doesn't stop at the first difference, so that
  // afterwards it describes this frame completely. Textures count by their id, not their pixels.
  std::string& shown = screen.shown;
  size_t end = 0;
  bool differs = false;
  const auto add = [&](const auto* values, size_t count = 1) {
    const size_t at = end;
    end += sizeof *values * count;
    if (end > shown.size()) shown.resize(end), differs = true;
    if (std::memcmp(&shown[at], values, end - at)) std::memcpy(&shown[at], values, end - at), differs = true;
  };
  const auto addTexture = [&](const Texture* texture) {
    const int id = texture ? texture->InstanceId() : 0;
    add(&id);
  };
  for (const Layer& layer : Layers()) {
    addTexture(layer.target), add(&layer.clip), add(&layer.background);
    for (const Geometry::Batch& batch : layer.batches) {
      // The batch is left out of the bytes, so they change once its picture is ready, and the
      // frame is painted then.
      if (!IsReady(batch)) {
        screen.redraw = true;  // to look again
        continue;
      }
      addTexture(batch.texture.get());
      add(batch.vertices.data(), batch.vertices.size()), add(batch.indices.data(), batch.indices.size());
    }
  }
  if (end < shown.size()) shown.resize(end), differs = true;
  return differs;
}

void PaintOnCard(const Layer& layer) {
  static_assert(sizeof(Vertex) == sizeof(SDL_Vertex));
  SDL_Renderer* renderer = screen.renderer;
  SDL_SetRenderTarget(renderer, layer.target ? layer.target->OnScreen(renderer) : nullptr);
  SDL_RenderSetClipRect(renderer, &layer.clip);
  if (const Color& c = layer.background; layer.IsFilled()) {
    SDL_SetRenderDrawColor(renderer, Uint8(c.r * 255), Uint8(c.g * 255), Uint8(c.b * 255), Uint8(c.a * 255));
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    // SDL_RenderClear ignores the clip and clears the whole texture; on the screen only the
    // layer's own part may be filled.
    layer.target ? SDL_RenderClear(renderer) : SDL_RenderFillRect(renderer, &layer.clip);
  }
  SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);  // for what has no texture
  for (const Geometry::Batch& batch : layer.batches) {
    if (!IsReady(batch)) continue;
    SDL_Texture* texture = batch.texture ? static_cast<Image&>(*batch.texture).OnScreen(renderer) : nullptr;
    SDL_RenderGeometry(renderer, texture, reinterpret_cast<const SDL_Vertex*>(batch.vertices.data()),
                       int(batch.vertices.size()), batch.indices.data(), int(batch.indices.size()));
  }
  SDL_SetRenderTarget(renderer, nullptr);
}

void PaintInMemory(const Layer& layer) {
  Image* target = layer.target;
  const int width = target ? target->Width() : screen.width, height = target ? target->Height() : screen.height;
  if (!target) screen.memory.resize(size_t(width) * height);
  const std::span pixels(target ? target->ToPaintOn() : screen.memory.data(), size_t(width) * height);
  SoftPainter painter(pixels.data(), width, height);
  const SDL_Rect& clip = layer.clip;
  if (target) painter.Fill(layer.background);
  painter.Clip({clip.x, clip.y, clip.x + clip.w, clip.y + clip.h});
  if (!target && layer.IsFilled()) painter.Fill(layer.background);
  for (const Geometry::Batch& batch : layer.batches)
    if (IsReady(batch)) painter.Paint(batch);
  // The painter writes in the order of the screen's memory, XRGB8888; pictures keep red and blue
  // the other way round.
  if (target) std::ranges::transform(pixels, pixels.begin(), SwapRedAndBlue);
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
// Wraps the screen's memory without a copy, so the surface has to be gone before that is resized;
// freeing it leaves the pixels alone.
Surface Memory() {
  return {SDL_CreateRGBSurfaceWithFormatFrom(screen.memory.data(), screen.width, screen.height, 32, screen.width * 4,
                                             SDL_PIXELFORMAT_XRGB8888),
          SDL_FreeSurface};
}

void Show() {
  if (screen.renderer) return SDL_RenderPresent(screen.renderer);
  if (!screen.window) return;
  // Stretches the picture while the window has a size that isn't laid out yet. The window's
  // surface is asked for every time, because a new size makes the old one invalid.
  SDL_BlitScaled(Memory().get(), nullptr, SDL_GetWindowSurface(screen.window), nullptr);
  SDL_UpdateWindowSurface(screen.window);
}

void Refresh() {
  ScenePass::Refresh();
  const auto panels = Panel::All();
  for (Panel* panel : panels) panel->Refresh();
  // From front to back, as far as anything can be seen.
  const bool hidden = std::any_of(panels.rbegin(), panels.rend(), HidesAll);
  if (ScenePass::Compose(hidden)) screen.redraw = true;
}

// What a window hides comes back when that is closed, so its pictures stay.
void LetGoOfPictures() {
  // What IsReady answers is dropped; the pictures of each shot and panel are asked before LetGo
  // runs, including those that Layers leaves out as hidden.
  const auto look = [](const Composer& composer) { std::ranges::for_each(composer.Shown(), IsReady); };
  for (const ScenePass::Shot& shot : ScenePass::Shots()) look(shot.composer);
  for (const Panel* panel : Panel::All())
    if (const Composer* shot = panel->Shot()) look(*shot);
  Image::LetGo();
}

}  // namespace

void Screen::DrawFrame() {
  Refresh();
  if (Clock::FrameCount() % 600 == 0) LetGoOfPictures();
  // The flag is cleared before LooksDifferent runs, which may set it again for pictures that
  // aren't ready. Clearing it afterwards would lose that request.
  if (!std::exchange(screen.redraw, false) || !LooksDifferent()) return;
  ++screen.drawn;
  if (screen.window) Paint();
}

bool Screen::PaintBehind() {
  if (screen.width <= 0 || screen.height <= 0) return false;
  if (screen.renderer) {
    int width, height;
    MeasureWindow(width, height);
    // The layers are in pixels of the laid-out size; with 1080 laid out and 1200 real, everything
    // is drawn about 1.11 times as wide.
    SDL_RenderSetScale(screen.renderer, float(width) / screen.width, float(height) / screen.height);
  }
  std::ranges::for_each(Layers(), screen.renderer ? PaintOnCard : PaintInMemory);
  return true;
}

void Screen::Paint() {
  if (PaintBehind()) Show();
}

bool Screen::SavePicture(const std::string& file) {
  Refresh();
  // PaintBehind leaves out what isn't ready, so each picture is asked for its pixels first.
  for (const Layer& layer : Layers())
    for (const Geometry::Batch& batch : layer.batches)
      if (batch.texture) static_cast<const Image&>(*batch.texture).Pixels();
  if (!PaintBehind()) return false;
  bool good = true;
  if (screen.renderer) {  // its pixels can only be read before they are shown
    screen.memory.resize(size_t(screen.width) * screen.height);
    SDL_RenderSetClipRect(screen.renderer, nullptr);
    const SDL_Rect all{0, 0, screen.width, screen.height};
    good =
        !SDL_RenderReadPixels(screen.renderer, &all, SDL_PIXELFORMAT_XRGB8888, screen.memory.data(), screen.width * 4);
  }
  Show();
  return good && IMG_SavePNG(Memory().get(), file.c_str()) == 0;
}

// ---- what the window reports ----

namespace {

Vec2 FromWindow(float x, float y) {
  int width = screen.width, height = screen.height;
  SDL_GetWindowSize(screen.window, &width, &height);
  // SDL counts from the top in window units, touches from the bottom in pixels: 270, 240 in a
  // window of 540 by 960 becomes 540, 1440 on a screen of 1080 by 1920.
  return {x * screen.width / width, screen.height - y * screen.height / height};
}

// A known finger keeps its number; a new one gets the first free place or one at the end. With A
// on 0 and B on 1, lifting A frees 0 for the next finger while B stays 1.
int FingerNumber(SDL_FingerID finger, bool lifted) {
  auto& fingers = screen.fingers;
  auto it = std::find(fingers.begin(), fingers.end(), finger);
  if (it == fingers.end()) it = std::find(fingers.begin(), fingers.end(), SDL_FingerID(-1));
  if (it == fingers.end()) it = fingers.insert(it, finger);
  *it = lifted ? SDL_FingerID(-1) : finger;
  return int(it - fingers.begin());
}

// Nobody tells when the fingers are lifted while the window is away.
void Leave() {
  // Goes one past the last finger, so that touch 0, which is also the mouse's, is cancelled even
  // if no finger is known.
  for (int id = 0; id <= int(screen.fingers.size()); ++id) TouchSystem::Cancel(id);
  screen.fingers.clear();
  App::Get().ReportPause(true);
}

void TakeKey(const SDL_Keysym& key) {
  const bool enter = key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER;
  if (key.sym == SDLK_AC_BACK) {
    App::Get().ReportBack();
  } else if (key.sym == SDLK_ESCAPE) {
    Keyboard::onEscape();
  } else if (enter && !Keyboard::onReturn.Empty() && !SDL_HasScreenKeyboardSupport()) {
    // Only with a listener and without a screen keyboard; otherwise Enter goes on as a key like
    // the others.
    Keyboard::onReturn();
  } else if (key.sym == SDLK_v && key.mod & KMOD_CTRL) {
    TouchSystem::Type(Keyboard::Copied());
  } else {
    TouchSystem::Key(enter ? "Enter" : SDL_GetKeyName(key.sym));
  }
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  App& app = App::Get();
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      screen.sized = Clock::RealTime();
      [[fallthrough]];
    case SDL_WINDOWEVENT_EXPOSED:
      ShowAgain();
      break;
    case SDL_WINDOWEVENT_MINIMIZED:
      Leave();
      break;
    case SDL_WINDOWEVENT_RESTORED:
      app.ReportPause(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // The application itself reports the focus it begins with, once everything has started.
      if (const bool now = event.event == SDL_WINDOWEVENT_FOCUS_GAINED; std::exchange(screen.focused, now) != now)
        app.ReportFocus(now);
      break;
  }
}

void TakeEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return App::Get().Quit();
    case SDL_WINDOWEVENT:
      return TakeWindowEvent(event.window);
    case SDL_APP_WILLENTERBACKGROUND:
      return Leave();
    case SDL_APP_DIDENTERFOREGROUND:
      return App::Get().ReportPause(false);
    case SDL_RENDER_DEVICE_RESET:  // none of its textures can be used again
      CloseRenderer();
      OpenRenderer();
      return ShowAgain();
    case SDL_RENDER_TARGETS_RESET:
      return ShowAgain();
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) TouchSystem::Down(0, FromWindow(event.button.x, event.button.y));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) TouchSystem::Up(0, FromWindow(event.button.x, event.button.y));
      return;
    case SDL_MOUSEMOTION:
      if (TouchSystem::IsDown(0) && !(event.motion.state & SDL_BUTTON_LMASK))
        TouchSystem::Cancel(0);  // let go elsewhere
      return TouchSystem::Move(0, FromWindow(event.motion.x, event.motion.y));
    case SDL_MOUSEWHEEL:
      return TouchSystem::Wheel(FromWindow(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const int id = FingerNumber(event.tfinger.fingerId, event.type == SDL_FINGERUP);
      const Vec2 at{event.tfinger.x * screen.width, (1 - event.tfinger.y) * screen.height};
      if (event.type == SDL_FINGERMOTION) return TouchSystem::Move(id, at);
      return event.type == SDL_FINGERDOWN ? TouchSystem::Down(id, at) : TouchSystem::Up(id, at);
    }
    case SDL_TEXTINPUT:
      return TouchSystem::Type(event.text.text);
    case SDL_KEYDOWN:
      return TakeKey(event.key.keysym);
  }
}

}  // namespace

void Keyboard::Copy(const std::string& text) {
  if (!screen.window)
    screen.copied = text;
  else if (SDL_SetClipboardText(text.c_str()) != 0)
    Log::Error(std::string("Nothing was copied: ") + SDL_GetError());
}

std::string Keyboard::Copied() {
  if (!screen.window) return screen.copied;
  char* text = SDL_GetClipboardText();
  // SDL's text is copied first, since it has to be given back with SDL_free; a null pointer would
  // be no valid string.
  const std::string copied = text ? text : "";
  SDL_free(text);
  return copied;
}

void Screen::Pump() {
  if (!screen.window) return;
  for (SDL_Event event; SDL_PollEvent(&event);) TakeEvent(event);
  // Each size wants letters of its own, so one that still changes only stretches the picture.
  if (screen.sized && Clock::RealTime() - screen.sized > kStill) {
    screen.sized = 0;
    int width, height;
    MeasureWindow(width, height);
    // Leads to TakeSize through onScreenSize, which reads the size back from App.
    App::Get().SetScreenSize(width, height);
  }
  // The screen's keyboard is there while an input is selected.
  const SceneObject* selected = TouchSystem::Selected();
  const bool typing = selected && selected->Get<Input>();
  if (std::exchange(screen.typing, typing) != typing) typing ? SDL_StartTextInput() : SDL_StopTextInput();
}

}  // namespace KorvGame::Engine
