#pragma once
// What every window needs: texts in the player's language, greying, badges, prices.

#include <string>

namespace KorvGame {

class UIUtil {
 public:
  // The text of a language key, or the key itself when the tables have none.
  static std::string XLAT(const std::string& key, bool isBold = false, bool isUpper = false);
};

}  // namespace KorvGame
