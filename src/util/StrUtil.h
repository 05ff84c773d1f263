#pragma once
// Texts that come from tables and players: filling, measuring, cutting and cleaning.

#include <string>
#include <string_view>

#include "util/Format.h"

namespace KorvGame {

struct TwoField {
  int f1 = 0, f2 = 0;
};

namespace StrUtil {

// Fills {0} texts and never fails: arguments that are missing are empty, and a malformed text stays as it is.
std::string FormatSafe(std::string_view source, const FormatArgs& paras);
template <class... A>
std::string FormatSafe(std::string_view source, const A&... paras) {
  return FormatSafe(source, FormatArgs{FormatArg(paras)...});
}

std::string_view Trim(std::string_view source);  // without white space at both ends, in any script
int GetRealLength(std::string_view source);      // how wide a text is: Latin letters count 1, Chinese ones 2
std::string SubByBytesLength(std::string_view source, int length, bool use3Point = false);

bool ReadInt(std::string_view text, int& value);            // a whole number, and nothing else but blanks
TwoField ParseTwoFieldArg(std::string_view arg);            // "3,7"
std::string FilterSpecialSymbols(std::string_view source);  // typed text must not carry label markup or line breaks
std::string NumToCommaSplitString(int num);
std::string ForceUTF8Encode(std::string_view source);
int CompareTexts(std::string_view a, std::string_view b);  // as people sort them; below 0: a comes first

}  // namespace StrUtil
}  // namespace KorvGame
