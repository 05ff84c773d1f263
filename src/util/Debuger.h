#pragma once
// The log gate: everything the game's own code has to say goes through here, and one switch silences it.
// Callable from every thread. A message that is costly to build is worth a look at EnableLog first.

#include <atomic>
#include <string_view>

#include "engine/Log.h"
#include "util/Format.h"

namespace KorvGame {
namespace Engine {
class SceneObject;
}

class Debuger {
 public:
  static inline std::atomic<bool> EnableLog{false};

  // Log(text), Log(value), Log("{0} of {1}", value, value). A text that its values don't fit writes nothing.
  // Log(value, object) also says which scene object it is about.
  template <class... A>
  static void Log(const A&... message) {
    Write(Engine::Log::Level::Info, message...);
  }
  template <class... A>
  static void LogError(const A&... message) {
    Write(Engine::Log::Level::Error, message...);
  }
  template <class T>
  static void LogWarning(const T& message, const Engine::SceneObject* context = nullptr) {
    Write(Engine::Log::Level::Warning, message, context);
  }

 private:
  static void WriteAbout(Engine::Log::Level level, const FormatArg& message, const Engine::SceneObject* context);

  template <class T, class... A>
  static void Write(Engine::Log::Level level, const T& message, const A&... args) {
    if (!EnableLog.load(std::memory_order_relaxed)) return;
    if constexpr (sizeof...(A) == 1 && (std::is_convertible_v<const A&, const Engine::SceneObject*> && ...)) {
      WriteAbout(level, message, args...);
    } else if constexpr (sizeof...(A) > 0) {
      const FormatArg list[] = {FormatArg(args)...};
      if (auto text = TryFormat(message, list)) Engine::Log::Write(level, *text);
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
      Engine::Log::Write(level, message);
    } else {
      Engine::Log::Write(level, FormatArg(message).Text());
    }
  }
};

}  // namespace KorvGame
