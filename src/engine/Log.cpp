/*
 * Prints each entry to standard error, then hands it to the registered listeners in the order of
 * their numbers, in the caller's thread and under one lock.
 */
#include "engine/Log.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace KorvGame::Engine::Log {
namespace {

struct State {
  std::recursive_mutex lock;
  std::map<int, std::function<void(Level, const std::string&)>> sinks;
  int next = 1;
  bool echo = true;
};

State& Get() {
  static State* state = new State;  // entries may come until the very end of the process
  return *state;
}

}  // namespace

void Write(Level level, std::string_view text) {
  auto& s = Get();
  std::lock_guard guard(s.lock);
  static constexpr const char* kNames[] = {"", "warning: ", "error: "};
  if (s.echo) std::fprintf(stderr, "%s%.*s\n", kNames[int(level)], int(text.size()), text.data());
  if (s.sinks.empty()) return;
  const std::string line(text);
  // A sink may itself call Listen or Unlisten here, as the lock is recursive; the copy keeps this
  // loop valid, and a sink removed meanwhile still gets the entry.
  const auto now = s.sinks;
  for (auto& [id, sink] : now) sink(level, line);
}

int Listen(std::function<void(Level, const std::string&)> sink) {
  auto& s = Get();
  std::lock_guard guard(s.lock);
  s.sinks[s.next] = std::move(sink);
  return s.next++;
}

void Unlisten(int id) {
  std::lock_guard guard(Get().lock);
  Get().sinks.erase(id);
}

void Echo(bool on) {
  Get().echo = on;
}

}  // namespace KorvGame::Engine::Log
