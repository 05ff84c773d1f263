#include <SDL.h>
#include <SDL_image.h>

#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Image.h"
#include "engine/Log.h"
#include "engine/ScenePass.h"
#include "engine/Touch.h"

namespace KorvGame::Engine {
namespace {

constexpr float kWidest = 0.6f;
constexpr SDL_Color kBehindAll{0x12, 0x17, 0x24, 255};

struct State {
  int width = int(kUnitsWide), height = int(kUnitsHigh);
  float unitsHigh = kUnitsHigh;
  bool redraw = true, focused = true, typing = false, soft = true;
  int64_t drawn = 0;
  SDL_Window* window = nullptr;
  SDL_Surface* memory = nullptr;  // what is drawn on without a window
  SDL_Renderer* renderer = nullptr;
  std::vector<SDL_FingerID> fingers;
};
State screen;

// As the game judges it: rounded to two decimals, halves to even.
bool IsWide() {
  return std::nearbyint(screen.width * 100.f / screen.height) / 100 > kWidest * (kUnitsHigh / screen.unitsHigh);
}

void DropRenderer() {
  if (screen.renderer) {
    Image::ForgetRenderer();
    SDL_DestroyRenderer(screen.renderer);
    screen.renderer = nullptr;
  }
  SDL_FreeSurface(screen.memory);
  screen.memory = nullptr;
}

// Without a window it is only made when somebody wants a picture.
SDL_Renderer* Renderer() {
  if (screen.renderer) return screen.renderer;
  if (!screen.window) {
    screen.memory = SDL_CreateRGBSurfaceWithFormat(0, screen.width, screen.height, 32, SDL_PIXELFORMAT_ARGB8888);
    screen.renderer = SDL_CreateSoftwareRenderer(screen.memory);
  } else {
    for (Uint32 flags : {SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC, SDL_RENDERER_SOFTWARE + 0})
      if (!screen.renderer) screen.renderer = SDL_CreateRenderer(screen.window, -1, flags);
  }
  if (!screen.renderer) Log::Error(std::string("Nothing can be drawn: ") + SDL_GetError());
  SDL_RendererInfo info{};
  screen.soft = SDL_GetRendererInfo(screen.renderer, &info) != 0 || info.flags & SDL_RENDERER_SOFTWARE;
  return screen.renderer;
}

// A phone's screen, made smaller where the desktop has less room.
SDL_Window* OpenWindow(int& width, int& height, const std::string& title) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
  SDL_Rect room{0, 0, width, height};
  SDL_GetDisplayUsableBounds(0, &room);
  const float fit = std::min({1.f, room.w * 0.95f / width, room.h * 0.93f / height});
  width = int(width * fit), height = int(height * fit);
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  return SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

}  // namespace

// ---- the screen's measures ----

GraphicsDevice Screen::Device() {
  SDL_RendererInfo info{};
  if (SDL_GetRendererInfo(Renderer(), &info) != 0) return {"none", "none"};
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
  return screen.soft;
}
float Screen::UnitPixels() {
  return IsWide() ? screen.height / screen.unitsHigh : screen.width / kUnitsWide;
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
  corners[0] = {-wide, -1}, corners[1] = {-wide, 1}, corners[2] = {wide, 1}, corners[3] = {wide, -1};
}

void ScreenFit::Fit() {
  const float scale = 2 * Screen::UnitPixels() / Screen::Height();
  Object()->SetLocalScale({scale, scale, scale});
}

void ScreenFit::Settings(Fields& fields) {
  fields("fitWidth", fitWidth)("fitHeight", fitHeight);
}

// ---- opening and closing ----

void Screen::Open(int width, int height, bool headless, const std::string& title) {
  [[maybe_unused]] static const bool joined = [] {
    App::Get().onInput.Add([] { Pump(); });
    App::Get().onDraw.Add([] { DrawFrame(); });
    return true;
  }();
  Close();
  if (!headless && !(screen.window = OpenWindow(width, height, title)))
    Log::Error(std::string("No window could be opened (") + SDL_GetError() + "); --headless needs none");
  screen.width = width, screen.height = height;
  screen.unitsHigh = std::max(kUnitsHigh, height / (width / kUnitsWide));
  screen.redraw = screen.focused = true;
  screen.typing = false;
  screen.drawn = 0;
  SDL_StopTextInput();
  if (Renderer() && screen.window) SDL_GetRendererOutputSize(screen.renderer, &screen.width, &screen.height);
}

void Screen::Close() {
  DropRenderer();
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

void Screen::DrawFrame() {
  if (ScenePass::Refresh()) screen.redraw = true;
  const auto panels = Panel::All();
  for (Panel* panel : panels) panel->Refresh();
  if (!std::exchange(screen.redraw, false)) return;
  ++screen.drawn;
  if (screen.window) Paint();
}

namespace {

// Whether one of the triangle's sides has all of the rectangle beyond it.
bool PassesBy(const Vertex* const (&corners)[3], const SDL_Rect& r) {
  for (int i = 0; i < 3; ++i) {
    const Vertex &a = *corners[i], &b = *corners[(i + 1) % 3], &c = *corners[(i + 2) % 3];
    const auto side = [&](double x, double y) { return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x); };
    const auto isBeyond = [&](int x, int y) { return side(x, y) * side(c.x, c.y) < 0; };
    if (isBeyond(r.x, r.y) && isBeyond(r.x + r.w, r.y) && isBeyond(r.x, r.y + r.h) && isBeyond(r.x + r.w, r.y + r.h))
      return true;
  }
  return false;
}

// SDL's software renderer tries every pixel of the box around a triangle. For a long slanted line, such as the
// kingdom's border, that is the whole screen, however far away the line runs.
bool PassesBy(const Geometry::Batch& batch, const SDL_Rect& r) {
  const auto corner = [&](size_t i) { return &batch.vertices[batch.indices[i]]; };
  for (size_t i = 0; i + 2 < batch.indices.size(); i += 3)
    if (!PassesBy({corner(i), corner(i + 1), corner(i + 2)}, r)) return false;
  return true;
}

void PaintBatches(const Composer& composer, const SDL_Rect& scissor) {
  static_assert(sizeof(Vertex) == sizeof(SDL_Vertex));
  SDL_RenderSetClipRect(screen.renderer, &scissor);
  SDL_SetRenderDrawBlendMode(screen.renderer, SDL_BLENDMODE_BLEND);  // for what has no texture
  for (size_t i = 0; i < composer.Count(); ++i) {
    const auto& batch = composer.Batches()[i];
    if (screen.soft && !batch.texture && PassesBy(batch, scissor)) continue;
    SDL_Texture* texture = batch.texture ? static_cast<Image&>(*batch.texture).OnScreen(screen.renderer) : nullptr;
    SDL_RenderGeometry(screen.renderer, texture, reinterpret_cast<const SDL_Vertex*>(batch.vertices.data()),
                       int(batch.vertices.size()), batch.indices.data(), int(batch.indices.size()));
  }
  SDL_SetRenderDrawBlendMode(screen.renderer, SDL_BLENDMODE_NONE);
}

SDL_Rect Whole(const Rect& r) {
  const int x = int(std::floor(r.x + 0.01f)), y = int(std::floor(r.y + 0.01f));
  return {x, y, int(std::ceil(r.x + r.w - 0.01f)) - x, int(std::ceil(r.y + r.h - 0.01f)) - y};
}

void PaintScene() {
  SDL_Renderer* renderer = screen.renderer;
  SDL_RenderSetClipRect(renderer, nullptr);
  SDL_SetRenderDrawColor(renderer, kBehindAll.r, kBehindAll.g, kBehindAll.b, 255);
  const auto fillsScreen = [](const auto& shot) {
    const Rect& part = shot.view.part;
    return !shot.view.target && shot.background.a > 0 && part.x <= 0 && part.y <= 0 && part.x + part.w >= 1 &&
           part.y + part.h >= 1;
  };
  if (std::ranges::none_of(ScenePass::Shots(), fillsScreen)) SDL_RenderClear(renderer);
  for (const auto& shot : ScenePass::Shots()) {
    const View& view = shot.view;
    if (view.target) SDL_SetRenderTarget(renderer, static_cast<Image&>(*view.target).OnScreen(renderer));
    const float width = view.target ? view.target->Width() : screen.width;
    const float height = view.target ? view.target->Height() : screen.height;
    const SDL_Rect port = Whole(
        {view.part.x * width, (1 - view.part.y - view.part.h) * height, view.part.w * width, view.part.h * height});
    const Color& c = shot.background;
    SDL_SetRenderDrawColor(renderer, Uint8(c.r * 255), Uint8(c.g * 255), Uint8(c.b * 255), Uint8(c.a * 255));
    if (view.target)
      SDL_RenderClear(renderer);
    else if (c.a > 0)
      SDL_RenderFillRect(renderer, &port);
    PaintBatches(shot.composer, port);
    if (view.target) SDL_SetRenderTarget(renderer, nullptr);
  }
}

}  // namespace

bool Screen::PaintBehind() {
  if (!Renderer()) return false;
  PaintScene();
  for (const Panel* panel : Panel::All()) {
    Rect scissor;
    if (const Composer* shot = panel->Shot(scissor)) PaintBatches(*shot, Whole(scissor));
  }
  return true;
}

void Screen::Paint() {
  if (PaintBehind()) SDL_RenderPresent(screen.renderer);
}

bool Screen::SavePicture(const std::string& file) {
  ScenePass::Refresh();
  const auto panels = Panel::All();
  for (Panel* panel : panels) panel->Refresh();
  if (!PaintBehind()) return false;
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, screen.width, screen.height, 32, SDL_PIXELFORMAT_RGBA32);
  const bool good =
      picture &&
      SDL_RenderReadPixels(screen.renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture->pixels, picture->pitch) == 0 &&
      IMG_SavePNG(picture, file.c_str()) == 0;
  SDL_FreeSurface(picture);
  SDL_RenderPresent(screen.renderer);  // the pixels can only be read before they are shown
  return good;
}

// ---- what the window reports ----

namespace {

Vec2 FromWindow(float x, float y) {
  int width = screen.width, height = screen.height;
  SDL_GetWindowSize(screen.window, &width, &height);
  return {x * screen.width / width, screen.height - y * screen.height / height};
}

int FingerNumber(SDL_FingerID finger, bool lifted) {
  auto& fingers = screen.fingers;
  auto it = std::find(fingers.begin(), fingers.end(), finger);
  if (it == fingers.end()) it = std::find(fingers.begin(), fingers.end(), SDL_FingerID(-1));
  if (it == fingers.end()) it = fingers.insert(it, finger);
  *it = lifted ? SDL_FingerID(-1) : finger;
  return int(it - fingers.begin());
}

void TakeKey(const SDL_Keysym& key) {
  if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) {
    App::Get().ReportBack();
  } else if (key.sym == SDLK_v && key.mod & KMOD_CTRL) {
    char* text = SDL_GetClipboardText();
    if (text) TouchSystem::Type(text);
    SDL_free(text);
  } else {
    const bool enter = key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER;
    TouchSystem::Key(enter ? "Enter" : SDL_GetKeyName(key.sym));
  }
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  App& app = App::Get();
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      SDL_GetRendererOutputSize(screen.renderer, &screen.width, &screen.height);
      app.SetScreenSize(screen.width, screen.height);
      for (Panel* panel : Panel::All())  // letters are drawn for the screen's pixels
        for (Widget* widget : panel->Widgets()) widget->Changed();
      Screen::Redraw();
      break;
    case SDL_WINDOWEVENT_EXPOSED:
      Screen::Redraw();
      break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
      app.ReportPause(event.event == SDL_WINDOWEVENT_MINIMIZED);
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
    case SDL_APP_DIDENTERFOREGROUND:
      return App::Get().ReportPause(event.type == SDL_APP_WILLENTERBACKGROUND);
    case SDL_RENDER_DEVICE_RESET:
      Image::ForgetRenderer();
      return Screen::Redraw();
    case SDL_RENDER_TARGETS_RESET:
      return Screen::Redraw();
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) TouchSystem::Down(0, FromWindow(event.button.x, event.button.y));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) TouchSystem::Up(0, FromWindow(event.button.x, event.button.y));
      return;
    case SDL_MOUSEMOTION:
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

void Screen::Pump() {
  if (!screen.window) return;
  for (SDL_Event event; SDL_PollEvent(&event);) TakeEvent(event);
  // The screen's keyboard is there while an input is selected.
  const SceneObject* selected = TouchSystem::Selected();
  const bool typing = selected && selected->Get<Input>();
  if (std::exchange(screen.typing, typing) != typing) typing ? SDL_StartTextInput() : SDL_StopTextInput();
}

}  // namespace KorvGame::Engine
