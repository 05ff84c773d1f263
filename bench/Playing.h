#pragma once
// What the benchmarks of the whole game share: a player in his city, and the ways to measure him.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <ctime>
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

// Of this thread alone: the local servers have their own, and waiting for a busy machine adds nothing to it. Nor does
// it count that each frame waits for them here, which none does in play.
inline double sWaited = 0;
inline double Milliseconds() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6 - sWaited;
}

// What the process has allocated, with the large blocks that lie outside the heap proper.
inline double HeapMegabytes() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / 1e6;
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
    sWaited += Milliseconds() - begun;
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
    const double played = Milliseconds(); //TMP
    Engine::Screen::Paint();
    const double drawn = Milliseconds();
    Engine::Screen::Paint();
    painting += Milliseconds() - drawn;
    all += drawn - begun;
    if (getenv("SLOW") && drawn - begun > atof(getenv("SLOW"))) fprintf(stderr, "%.1f(%.1f) ", drawn - begun, played - begun); //TMP
    worst = std::max(worst, drawn - begun);
  }
  state.counters["ms a frame"] = all / double(state.iterations());
  state.counters["ms at worst"] = worst;
  state.counters["frame/painting"] = all / painting;
}

}  // namespace KorvGame::Bench
