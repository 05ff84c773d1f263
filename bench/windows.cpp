// What windows cost to open in play. Every script of tests/scripts is played, best each in a process of its own
// (tools/bench), so that nothing has been read before. A frame's time holds the tap before it, the game's work, layout,
// letters and pictures, up to the finished quads. "opening" is the frame in which a window appears; "around" the worst
// from five frames before it to ten after it; "painted" the opening with the software's painting.

#include <filesystem>
#include <random>
#include <set>
#include <sstream>

#include "Playing.h"
#include "app/Commands.h"
#include "app/Driver.h"
#include "ui/UIBase.h"
#include "util/Random.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

namespace {

std::set<std::string> OpenWindows() {
  std::set<std::string> names;
  for (const Panel* panel : Panel::All())
    if (panel->Object()->Get<UIBase>()) names.insert(panel->Object()->Name());
  return names;
}

struct Worst {
  void Note(double milliseconds, const std::string& window) {
    if (milliseconds > spent) spent = milliseconds, name = window;
  }
  double spent = 0;
  std::string name;
};

struct Stopwatch : Engine::Bindable {
  void FrameEnded() {
    double spent = Milliseconds() - begun;
    const auto before = std::exchange(open, OpenWindows());
    // Behind the loading picture and the clouds a whole scene is built.
    if (open.contains("Loading Panel") || World::SceneName() == "Start" || SceneMgr::Instance()->IsChanging()) {
      spent = 0;
    } else {
      for (const std::string& name : open)
        if (!before.contains(name)) Opened(name, spent);
    }
    if (framesAfter-- > 0) around.Note(spent, last);
    if (framesAfter == 10) Paint(spent);
    std::shift_right(recent.begin(), recent.end(), 1);
    recent[0] = spent;
    begun = Milliseconds();
  }
  void Opened(const std::string& name, double spent) {
    ++opened;
    last = name, framesAfter = 11;
    opening.Note(spent, name);
    around.Note(std::ranges::max(recent), name);
  }
  void Paint(double spent) {
    const double before = Milliseconds();
    Engine::Screen::Paint();
    painted.Note(spent + Milliseconds() - before, last);
  }

  double begun = 0;
  std::array<double, 5> recent{};
  std::set<std::string> open;
  std::string last;
  int opened = 0, framesAfter = 0;
  Worst opening, around, painted;
};

void Play(benchmark::State& state, const std::filesystem::path& script) {
  const Playing playing(/*signIn=*/false);
  std::ostringstream answers;
  Random::Range = [source = std::mt19937(1)](int low, int high) mutable {
    return high > low ? std::uniform_int_distribution<int>(low, high - 1)(source) : low;
  };
  Driver driver(answers);
  Stopwatch watch;
  watch.begun = Milliseconds();
  App::Get().onDraw.Add({&watch, &Stopwatch::FrameEnded});
  for (auto _ : state)
    for (const std::string& line : CommandsOf(script)) {
      if (line.starts_with("shot") || line.starts_with("check")) continue;  // they only look
      if (!driver.Obey(line)) {
        state.SkipWithError(line.c_str());
        break;
      }
      // What no player does is no part of a frame.
      if (line.starts_with("server") || line.starts_with("skip")) watch.begun = Milliseconds();
    }
  App::Get().onDraw.Remove({&watch, &Stopwatch::FrameEnded});
  state.SetLabel(watch.opening.name + "; " + watch.around.name + "; " + watch.painted.name);
  state.counters["opened"] = watch.opened;
  state.counters["opening"] = watch.opening.spent;
  state.counters["around"] = watch.around.spent;
  state.counters["painted"] = watch.painted.spent;
}

[[maybe_unused]] const bool kRegistered = [] {
  for (const auto& file : std::filesystem::directory_iterator(SCRIPTS))
    if (file.path().extension() == ".txt" && file.path().stem() != "tour")  // which is all the others
      benchmark::RegisterBenchmark(file.path().stem().c_str(), Play, file.path())
          ->Iterations(1)
          ->Unit(benchmark::kMillisecond);
  return true;
}();

}  // namespace
