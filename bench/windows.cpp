// What windows cost to open in play. Every script of tests/scripts is played; a window's cost is the frame in which it
// appears, with the tap before it and without painting. "slowest" names the worst of each script.

#include <filesystem>
#include <fstream>
#include <set>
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

struct Stopwatch : Engine::Bindable {
  void FrameEnded() {
    const double spent = Milliseconds() - begun;
    const auto before = std::exchange(open, OpenWindows());
    // Behind the loading picture and the clouds a whole scene is built.
    if (!open.contains("Loading Panel") && World::SceneName() != "Start" && !SceneMgr::Instance()->IsChanging())
      for (const std::string& name : open)
        if (!before.contains(name)) openings.emplace(spent, name);
    begun = Milliseconds();
  }
  double begun = 0;
  std::set<std::string> open;
  std::multimap<double, std::string, std::greater<>> openings;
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
  App::Get().onDraw.Add({&watch, &Stopwatch::FrameEnded});
  for (auto _ : state)
    for (const std::string& line : Commands(script)) {
      watch.begun = Milliseconds();
      if (driver.Obey(line)) continue;
      state.SkipWithError(line.c_str());
      break;
    }
  App::Get().onDraw.Remove({&watch, &Stopwatch::FrameEnded});
  std::string slow;
  for (const auto& [spent, name] : watch.openings)
    if (slow.empty() || spent >= 16) slow += name + " " + std::to_string(std::lround(spent)) + " ms; ";
  state.SetLabel("slowest: " + slow);
  state.counters["opened"] = double(watch.openings.size());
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
