#pragma once
// Texts are UTF-8, but servers, tables and name lengths count UTF-16 units; rare characters have two of them.

#include <string>
#include <string_view>

namespace KorvGame {

// What is no valid UTF-8, single surrogates included, becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
// Single surrogates become U+FFFD.
std::string ToUtf8(std::u16string_view units);

int Utf16Length(std::string_view text);
// The first units of a text; a character of two units is kept whole or left out.
std::string Utf16Left(std::string_view text, int units);

}  // namespace KorvGame
