#pragma once
// What the benchmarks of the whole game share: a player in his city, and the ways to measure him.

#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <malloc.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <optional>

#include "app/Game.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/Ahead.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Log.h"
#include "scenes/SceneMgr.h"
#include "services/LocalServices.h"
#include "ui/UIMgr.h"
#include "util/Settings.h"

namespace KorvGame::Bench {

constexpr double kFrame = 1 / 60.;

inline void Go(double seconds = kFrame) {
  App::Get().Advance(seconds);
}

inline void GoUntil(SceneType scene) {
  while (SceneMgr::Instance()->CurrSceneType() != scene || SceneMgr::Instance()->IsChanging()) Go();
  Go(1);
}

inline void GoTo(SceneType scene) {
  if (scene == SceneType::Map)
    AppFacade::Instance()->SendNotification(NotifyPublic::GoToMap, nullptr);
  else
    AppFacade::Instance()->SendNotification(NotifyPublic::GoToCity);
  GoUntil(scene);
}

// The time that the game's thread has worked, or waited for another of the game's. Its standing in line on a busy
// machine does not count, nor that each frame waits for the local servers here, which none does in play.
inline double sWaitedForServers = 0;
inline double Milliseconds() {
  const auto inLine = [] {
    static const int schedule = open("/proc/thread-self/schedstat", O_RDONLY);
    char text[96]{};
    double nanoseconds = 0;
    if (pread(schedule, text, sizeof text - 1, 0) > 0) std::sscanf(text, "%*f %lf", &nanoseconds);
    return nanoseconds / 1e6;
  };
  for (;;) {
    const double stood = inLine();
    const std::chrono::duration<double, std::milli> now = std::chrono::steady_clock::now().time_since_epoch();
    if (inLine() == stood) return now.count() - stood - sWaitedForServers;
  }
}

// What the process has allocated, with the large blocks that lie outside the heap proper.
inline double HeapMegabytes() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / 1e6;
}

inline double ResidentMegabytes() {
  long pages = 0;
  std::ifstream("/proc/self/statm") >> pages >> pages;
  return double(pages) * 4096 / 1e6;
}

inline int Nodes(const SceneObject* node) {
  int count = 1;
  for (const SceneObject* child : node->Children()) count += Nodes(child);
  return count;
}

// With all that is in view: the clock has run ahead of the threads that unpack pictures.
inline void FirstPicture() {
  Engine::Screen::SavePicture(App::Get().WritableFolder() + "first.png");
  Go();
}

// The game with its local services: a new player in his city, or the first picture for who signs in himself.
struct Playing : Engine::Bindable {
  explicit Playing(bool signIn = true) {
    Engine::Log::Echo(false);
    App::Get().Open({.headless = true, .manualClock = true});
    Engine::Ahead::Switch(true);  // as in a window
    Settings::Use("develop");
    Settings::Set("LocalServices", "yes");
    if (signIn) {
      Settings::Set("GameLogin", "Token");
      Settings::Set("UseLog", "no");  // a script would wait for lines of the log
    }
    game.emplace();
    App::Get().onInput.Remove({&*game, &Game::Settle});
    App::Get().onInput.Add({this, &Playing::WaitForServers});
    if (signIn) GoUntil(SceneType::City);
  }
  ~Playing() {
    StopWaitingForServers();
    AppFacade::Instance()->RemoveCityMediator();
    game.reset();
    App::Get().Close();
  }
  // From here on a frame is the game's alone. No request may be under way.
  void StopWaitingForServers() { App::Get().onInput.Remove({this, &Playing::WaitForServers}); }
  void WaitForServers() {
    const double begun = Milliseconds();
    game->Settle();
    sWaitedForServers += Milliseconds() - begun;
  }

  std::optional<Game> game;
};

// Plays and paints a frame after each move, then paints the same quads again: the ratio is what the game adds.
inline void MeasureFrames(benchmark::State& state, const auto& move) {
  double worst = 0, all = 0, painting = 0;
  for (auto _ : state) {
    const double begun = Milliseconds();
    move();
    Go();
    Engine::Screen::Paint();
    const double drawn = Milliseconds();
    Engine::Screen::Paint();
    painting += Milliseconds() - drawn;
    all += drawn - begun;
    worst = std::max(worst, drawn - begun);
  }
  state.counters["ms a frame"] = all / double(state.iterations());
  state.counters["ms at worst"] = worst;
  state.counters["frame/painting"] = all / painting;
}

// From the call to the finished quads of the window's first frame. The first time, with nothing read yet, counts too.
inline void MeasureOpenings(benchmark::State& state, const auto& open, const auto& close) {
  double worst = 0;
  for (auto _ : state) {
    const double begun = Milliseconds();
    open();
    Go();
    worst = std::max(worst, Milliseconds() - begun);
    state.PauseTiming();
    Go(0.2);
    close();
    Go(1);
    state.ResumeTiming();
  }
  state.counters["ms at worst"] = worst;
}

inline auto Popping(const char* window) {
  return [=] { UIMgr::Instance()->PopUI(UIMgr::Instance()->Find(window), UIMgr::Layer::UI); };
}

}  // namespace KorvGame::Bench
