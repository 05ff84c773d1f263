#pragma once
// Runs a hook, timer or handler so that an exception ends there: it is logged and stops nothing else.

#include <exception>
#include <string_view>

namespace KorvGame::Engine {

void LogCaught(std::string_view where, const char* what);

template <class F>
bool Guarded(std::string_view where, F&& function) {  // false when something was thrown
  try {
    function();
    return true;
  } catch (const std::exception& e) {
    LogCaught(where, e.what());
  } catch (...) {
    LogCaught(where, "unknown exception");
  }
  return false;
}

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Guarded;
}  // namespace KorvGame
