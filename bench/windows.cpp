// What windows cost to open in play. Every script of tests/scripts is played, best each in a process of its own
// (tools/bench), so that nothing has been read before. A frame's time holds the tap before it, the game's work, layout,
// letters and pictures, up to the finished quads. "opening" is the frame in which a window appears; "around" the worst
// from five frames before it to ten after it; "painted" the opening with the software's painting.

#include <filesystem>
#include <fstream>
#include <set>
#include <sys/resource.h> //TMP
#include <valgrind/callgrind.h> //TMP
#include <sstream>

#include "Playing.h"
#include "app/Driver.h"
#include "ui/UIBase.h"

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
    rusage ru; getrusage(RUSAGE_THREAD, &ru); static long f0; const long faults = ru.ru_minflt - f0; if (RUNNING_ON_VALGRIND && spent > 0 && framesAfter == 10) CALLGRIND_DUMP_STATS_AT(last.c_str()); //TMP
    if (getenv("FAULTS") && spent > 5) fprintf(stderr, "F %s+%d %.1f %ld\n", last.c_str(), 10 - framesAfter, spent, faults); //TMP
    if (getenv("SLOW") && spent > atof(getenv("SLOW"))) { timespec t; clock_gettime(CLOCK_MONOTONIC, &t); fprintf(stderr, "SLOW %.6f %.6f %.1f %s+%d\n", wall, t.tv_sec + t.tv_nsec / 1e9, spent, last.c_str(), 10-framesAfter); } //TMP
    if (framesAfter == 10) Paint(spent);
    std::shift_right(recent.begin(), recent.end(), 1);
    recent[0] = spent;
    getrusage(RUSAGE_THREAD, &ru); f0 = ru.ru_minflt; CALLGRIND_ZERO_STATS; //TMP
    { timespec t; clock_gettime(CLOCK_MONOTONIC, &t); wall = t.tv_sec + t.tv_nsec / 1e9; } //TMP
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

  double wall = 0; //TMP
  double begun = 0;
  std::array<double, 5> recent{};
  std::set<std::string> open;
  std::string last;
  int opened = 0, framesAfter = 0;
  Worst opening, around, painted;
};

// With those of the files that it includes, and without the commands that only look.
std::vector<std::string> Commands(const std::filesystem::path& script) {
  std::vector<std::string> commands;
  std::ifstream lines(script);
  for (std::string line; std::getline(lines, line);)
    if (line.starts_with("include "))
      std::ranges::move(Commands(script.parent_path() / line.substr(8, line.find(' ', 8) - 8)),
                        std::back_inserter(commands));
    else if (!line.starts_with("shot") && !line.starts_with("check"))
      commands.push_back(line);
  return commands;
}

void Play(benchmark::State& state, const std::filesystem::path& script) {
  const Playing playing(/*signIn=*/false);
  std::ostringstream answers;
  Driver driver(answers);
  Stopwatch watch;
  watch.begun = Milliseconds();
  App::Get().onDraw.Add({&watch, &Stopwatch::FrameEnded});
  for (auto _ : state)
    for (const std::string& line : Commands(script)) {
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
    if (file.path().extension() == ".txt")
      benchmark::RegisterBenchmark(file.path().stem().c_str(), Play, file.path())
          ->Iterations(1)
          ->Unit(benchmark::kMillisecond);
  return true;
}();

}  // namespace
