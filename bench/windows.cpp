// What windows cost to open in play. Every script of tests/scripts is played, best each in a process of its own
// (tools/bench), so that nothing has been read before. A frame's time holds the tap before it, the game's work, layout,
// letters and pictures, up to the finished quads. For each opening the label gives the frame in which the window
// appears, the worst one from five frames before it to ten after it, and the first again with the software's painting.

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

struct Opening {
  std::string windows;
  double frame, around, painted;
};

struct Stopwatch : Engine::Bindable {
  void FrameEnded() {
    double spent = Milliseconds() - begun;
    const auto before = std::exchange(open, OpenWindows());
    // Behind the loading picture and the clouds a whole scene is built.
    if (open.contains("Loading Panel") || World::SceneName() == "Start" || SceneMgr::Instance()->IsChanging()) {
      spent = 0;
    } else {
      std::string windows;
      for (const std::string& name : open)
        if (!before.contains(name)) windows += (windows.empty() ? "" : " + ") + name;
      if (!windows.empty()) Opened(windows, spent);
    }
    if (framesAfter-- > 0) openings.back().around = std::max(openings.back().around, spent);
    std::shift_right(recent.begin(), recent.end(), 1);
    recent[0] = spent;
    begun = Milliseconds();
  }
  void Opened(const std::string& windows, double spent) {
    const double before = Milliseconds();
    Engine::Screen::Paint();
    openings.push_back({windows, spent, std::ranges::max(recent), spent + Milliseconds() - before});
    framesAfter = 11;
  }

  double begun = 0;
  std::array<double, 5> recent{};
  std::set<std::string> open;
  std::vector<Opening> openings;
  int framesAfter = 0;
};

void Play(benchmark::State& state, const std::filesystem::path& script) {
  const Playing playing(/*signIn=*/false);
  std::ostringstream answers;
  Random::Begin(1);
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
  std::ostringstream label;
  for (const auto& [windows, frame, around, painted] : watch.openings)
    label << windows << ',' << frame << ',' << around << ',' << painted << ';';
  state.SetLabel(label.str());
  FirstPicture();
  state.counters["MB"] = ResidentMegabytes();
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
