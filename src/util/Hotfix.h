#pragma once
// Run-time replacement: every operation of the game's own classes begins with HOTFIX(this, arguments...), without
// "this" where there is no object. When a script has registered a replacement for the operation, only that runs.
//
// Routines begin with HOTFIX_ROUTINE(this, arguments...). What replaces one may return a coroutine of the script's, which
// then goes on with every frame.

#include <atomic>
#include <string_view>

namespace KorvGame {

// One operation's place for a replacement. It finds its own name in the signature the compiler gives it.
class HotfixSlot {
 public:
  constexpr explicit HotfixSlot(const char* signature) : signature_(signature) {}
  // A load and a branch while no replacement is registered anywhere. Replacements run on the main thread only.
  bool Filled() { return sActive.load(std::memory_order_relaxed) && Lookup(); }
  const char* Signature() const { return signature_; }
  int Replacement() const { return replacement_; }

  static inline std::atomic<bool> sActive{false};

 private:
  bool Lookup();
  const char* signature_;
  int generation_ = 0;
  int replacement_ = 0;
};

enum class HotfixKind { Void, Value, Reference, Optional };

// How an operation gives its result: "const std::string& KorvGame::Lord::Name() const" does it by reference.
constexpr HotfixKind HotfixKindOf(std::string_view signature) {
  for (std::string_view word : {"static ", "virtual ", "constexpr "})
    if (signature.starts_with(word)) signature.remove_prefix(word.size());
  if (signature.starts_with("void ")) return HotfixKind::Void;
  if (signature.starts_with("std::optional<")) return HotfixKind::Optional;
  int depth = 0;
  size_t space = 0;  // before the operation's name
  for (size_t i = 0; i < signature.size() && (depth || signature[i] != '('); ++i) {
    if (signature[i] == '<') ++depth;
    if (signature[i] == '>') --depth;
    if (!depth && signature[i] == ' ') space = i;
  }
  return space && signature[space - 1] == '&' ? HotfixKind::Reference : HotfixKind::Value;
}

}  // namespace KorvGame

#include "util/HotfixCall.h"

#define HOTFIX(...)                                                                               \
  if (static constinit ::KorvGame::HotfixSlot hotfixSlot{__PRETTY_FUNCTION__};                    \
      hotfixSlot.Filled() && ::KorvGame::RunHotfix(hotfixSlot __VA_OPT__(, ) __VA_ARGS__)) [[unlikely]] \
  return ::KorvGame::HotfixResult<::KorvGame::HotfixKindOf(__PRETTY_FUNCTION__)>::Take()

#define HOTFIX_ROUTINE(...)                                                                       \
  if (static constinit ::KorvGame::HotfixSlot hotfixSlot{__PRETTY_FUNCTION__};                    \
      hotfixSlot.Filled() && ::KorvGame::RunHotfix(hotfixSlot __VA_OPT__(, ) __VA_ARGS__)) [[unlikely]] { \
    co_await ::KorvGame::HotfixRoutine();                                                         \
    co_return;                                                                                    \
  }

// Last line of a constructor: its replacement adds to what the constructor did.
#define HOTFIX_CONSTRUCTED(...)                                                                   \
  if (static constinit ::KorvGame::HotfixSlot hotfixSlot{__PRETTY_FUNCTION__};                    \
      hotfixSlot.Filled() && ::KorvGame::RunHotfix(hotfixSlot __VA_OPT__(, ) __VA_ARGS__)) [[unlikely]] \
  ::KorvGame::HotfixResult<::KorvGame::HotfixKind::Void>::Take()
