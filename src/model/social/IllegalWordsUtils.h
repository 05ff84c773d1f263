#pragma once
// Words that nobody may write, in the chat or as a name.

#include <map>
#include <string>
#include <vector>

namespace KorvGame {

class IllegalWordsUtils {
 public:
  static std::string Filter(const std::string& content);  // with asterisks over such words
  static bool WarningIllegalWords(const std::string& content);
  static void Init();
  static void Dispose();  // the next Filter reads the words again
};

// Finds the words, also with signs between their letters: "b.a.d" is "bad". Positions and lengths are UTF-16 units.
class IllegalWordDetection {
 public:
  static void Init(const std::vector<std::string>& badwords);  // adds to those that it knows
  static std::string Filter(const std::string& text, const std::string& mask);
  static std::map<int, int> DetectIllegalWords(const std::u16string& text);  // start and length
  static bool EnsuranceLower(const std::u16string& text);                    // whether there is anything from A to Z
  static std::u16string OriginalToLower(std::u16string text);                // of these only
};

}  // namespace KorvGame
