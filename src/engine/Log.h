#pragma once
// The engine's log: one line an entry, from any thread. The game's own code logs through the gate in util/Debuger.h.

#include <functional>
#include <string>
#include <string_view>

namespace KorvGame::Engine::Log {

enum class Level { Info, Warning, Error };

void Write(Level level, std::string_view text);
inline void Info(std::string_view text) {
  Write(Level::Info, text);
}
inline void Warning(std::string_view text) {
  Write(Level::Warning, text);
}
inline void Error(std::string_view text) {
  Write(Level::Error, text);
}

// Sees every entry as well; used by tests, the driver and the log file. Returns a number to remove it with.
int Listen(std::function<void(Level, const std::string&)> sink);
void Unlisten(int id);
// Whether entries also go to the standard error stream (true at start).
void Echo(bool on);

}  // namespace KorvGame::Engine::Log
