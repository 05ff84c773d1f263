#pragma once
// Run-time replacement: every operation of the game's own classes begins with HOTFIX(this, arguments...), without
// "this" where there is no object. When a script has registered a replacement for the operation, only that runs.
//
// Routines begin with HOTFIX_ROUTINE(this, arguments...). What replaces one may return a coroutine of the script's,
// which then goes on with every frame.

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

// Where the name begins and where the parameters do: "const std::string &KorvGame::Lord::Name() const".
struct SignatureParts {
  size_t name = 0, open = 0;
};
constexpr SignatureParts PartsOf(std::string_view signature) {
  constexpr std::string_view kUnnamed = "(anonymous namespace)";
  SignatureParts at;
  for (int depth = 0; at.open < signature.size(); ++at.open) {
    const char letter = signature[at.open];
    if (letter == '(' && signature.substr(at.open).starts_with(kUnnamed))
      at.open += kUnnamed.size() - 1;
    else if (letter == '<' || letter == '>')
      depth += letter == '<' ? 1 : -1;
    else if (!depth && letter == '(')
      break;
    else if (!depth && (letter == ' ' || letter == '&' || letter == '*'))
      at.name = at.open + 1;
  }
  return at;
}

// How an operation gives its result.
constexpr HotfixKind HotfixKindOf(std::string_view signature) {
  std::string_view result = signature.substr(0, PartsOf(signature).name);
  for (std::string_view word : {"static ", "virtual "})
    if (result.starts_with(word)) result.remove_prefix(word.size());
  if (result == "void ") return HotfixKind::Void;
  if (result.ends_with('&')) return HotfixKind::Reference;
  const bool isOptional = result.starts_with("std::optional<") && !result.ends_with('*');
  return isOptional ? HotfixKind::Optional : HotfixKind::Value;
}

}  // namespace KorvGame

#include "util/HotfixCall.h"

// All slots lie side by side, so that HotfixTable::Set finds them.
#define HOTFIX_SLOT                                                                     \
  static constinit ::KorvGame::HotfixSlot hotfixSlot [[gnu::section("hotfix_slots")]] { \
    __PRETTY_FUNCTION__                                                                 \
  }

// Without the object that its caller needs, the replacement has run in vain, and the own body follows.
#define HOTFIX(...)                                                                                                  \
  if (HOTFIX_SLOT; hotfixSlot.Filled() && ::KorvGame::RunHotfix(hotfixSlot __VA_OPT__(, ) __VA_ARGS__)) [[unlikely]] \
    try {                                                                                                            \
      return ::KorvGame::HotfixResult<::KorvGame::HotfixKindOf(__PRETTY_FUNCTION__)>::Take();                        \
    } catch (const ::KorvGame::HotfixNoObject&) {                                                                    \
    }

#define HOTFIX_ROUTINE(...)                                                                                            \
  if (HOTFIX_SLOT; hotfixSlot.Filled() && ::KorvGame::RunHotfix(hotfixSlot __VA_OPT__(, ) __VA_ARGS__)) [[unlikely]] { \
    co_await ::KorvGame::HotfixRoutine();                                                                              \
    co_return;                                                                                                         \
  }

// Last line of a constructor: its replacement adds to what the constructor did.
#define HOTFIX_CONSTRUCTED(...)                                                                                      \
  if (HOTFIX_SLOT; hotfixSlot.Filled() && ::KorvGame::RunHotfix(hotfixSlot __VA_OPT__(, ) __VA_ARGS__)) [[unlikely]] \
  ::KorvGame::HotfixResult<::KorvGame::HotfixKind::Void>::Take()

namespace KorvGame {

// The same for classes whose objects are all made in one place: services, controllers, components of windows.
template <class T>
void HotfixMade(T* made) {
  HOTFIX_CONSTRUCTED(made);
}

}  // namespace KorvGame
