#pragma once
// Run-time replacement: every operation of the game's own classes begins with HOTFIX(this, arguments...), without
// "this" where there is no object. When a script has registered a replacement for the operation, only that runs.
//
// Not for coroutines: an operation that starts a routine is a plain function which begins one.

#include <atomic>
#include <string_view>
#include <tuple>
#include <type_traits>

namespace KorvGame {

// One operation's place for a replacement. It finds its own name in the signature the compiler gives it.
class HotfixSlot {
 public:
  constexpr explicit HotfixSlot(const char* signature) : signature_(signature) {}
  // A load and a branch while no replacement is registered anywhere.
  bool Filled() { return sActive.load(std::memory_order_relaxed) && Lookup(); }
  const char* Signature() const { return signature_; }

  static inline std::atomic<bool> sActive{false};

 private:
  bool Lookup();
  const char* signature_;
  int generation_ = 0;
  int replacement_ = 0;
  friend struct HotfixRunner;
};

// "void Class::Operation(...)" and its static and virtual forms.
constexpr bool ReturnsVoid(std::string_view signature) {
  for (std::string_view word : {"static ", "virtual ", "constexpr "})
    if (signature.starts_with(word)) signature.remove_prefix(word.size());
  return signature.starts_with("void ");
}

}  // namespace KorvGame

#include "util/HotfixCall.h"

#define HOTFIX(...)                                                                                            \
  if (static constinit ::KorvGame::HotfixSlot slot{__PRETTY_FUNCTION__}; slot.Filled()) [[unlikely]]           \
  return ::KorvGame::HotfixCall<::KorvGame::ReturnsVoid(__PRETTY_FUNCTION__)>::Run(slot __VA_OPT__(, ) __VA_ARGS__)

// Last line of a constructor: its replacement adds to what the constructor did.
#define HOTFIX_CONSTRUCTED(...)                                                                      \
  if (static constinit ::KorvGame::HotfixSlot slot{__PRETTY_FUNCTION__}; slot.Filled()) [[unlikely]] \
  ::KorvGame::HotfixCall<true>::Run(slot __VA_OPT__(, ) __VA_ARGS__)
