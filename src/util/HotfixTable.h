#pragma once
// The replacements that scripts have registered.

#include <string>
#include <string_view>

namespace KorvGame {

struct HotfixTable {
  // Replacements count on the thread that says this.
  static void Begin();
  // The function's place in the script's registry; 0 takes the replacement back.
  static void Set(std::string owner, std::string_view operation, int function);
  static void Clear();
  // What a replacement returns to let the operation's own body run.
  static void* Own();
};

// While it lives, the next call of an operation of that name runs its own body, replaced or not.
struct HotfixPass {
  explicit HotfixPass(std::string_view operation);
  ~HotfixPass();
};

}  // namespace KorvGame
