#pragma once
// The player's language. Windows turn a language key into text through UIUtil::XLAT, which asks here.

#include <string>

#include "util/Format.h"

namespace KorvGame {

enum class LanguageType {
  None,
  English,
  German,
  French,
  Turkish,
  Indonesian,
  TraditionChinese,
  Chinese,
  Spanish,
  Italian,
  Portuguese,
  Korean,
  Arabic,
  Polish,
  Czech,
  Russian,
  Persian
};

// How each language writes: its rules for upper case and for numbers.
class LanguageTag {
 public:
  static void InitTag();
  static void AddTag(LanguageType type, const std::string& tga);  // the first one of a type stays
  static void SetCurrTag(LanguageType type);
  static const std::string& CurrCultureInfo();          // such as "tr-TR"; empty until a language was set
  static std::string ToUpper(const std::string& text);  // in the current language
};

class LocalizationMgr {
 public:
  static LanguageType Type();
  // Remembered for the next start. Texts on the screen stay as they are until their windows are built anew.
  static void SetType(LanguageType type);

  static void InitLanguageType();  // the player's last choice, else the device's language
  static LanguageType GetSystemToLanguageType();

  // The text of a key, in display order; the key itself when no table has it. Empty when its cell is.
  static std::string GetLanguage(const std::string& key);
  // In Arabic and Persian a text that is still English begins with an unseen mark. What becomes a name goes without.
  static std::string Unmarked(std::string text);
  static bool IsArabicLanguage();         // Persian as well: what is read from right to left
  static std::string GetLanguageAlias();  // what the customer service calls the language

  // Two parts in reading order: a value and its limit, a name and a number.
  static std::string ConcatLanguageText(const std::string& str1, const std::string& str2);
  static std::string ConcatLanguageText(const std::string& format, const std::string& str1, const std::string& str2);
  static std::string ConcatLanguageText(const std::string& format, int num1, int num2);

 private:
  static std::string GetLanguageTag(const std::string& text);
};

// What an alliance must have before it may build.
struct LanguageKey {
  static std::string UnionLevel();
  static std::string UnionNum();
  static std::string UnionPower();
  static std::string UnionBuildLv();
  static std::string UnionBuildNum();
  static std::string UnionBuildUpper();
};

}  // namespace KorvGame
