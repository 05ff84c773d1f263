#pragma once
// Short words for what windows write all the time.

#include <string>
#include <string_view>

#include "util/Format.h"

namespace KorvGame {
namespace Engine {
class Widget;
}

namespace GameExtensions {

std::string XLAT(const std::string& source, bool isBold = false, bool isUpper = false);  // the text of a language key

std::string ToAllianceName(std::string_view shortName);                                            // (ABC)
std::string CombineAllianceName(std::string_view playerName, std::string_view allianceShortName);  // (ABC) Name
std::string CombAlliNoSpace(std::string_view playerName, std::string_view allianceShortName);      // (ABC)Name

std::string ToBold(const FormatArg& source);
std::string ToTS(int64_t source);  // 1,234,567
std::string Str(const FormatArg& source);
// Coloured by a label's markup; a code that isn't six or eight hexadecimal digits leaves the text as it is.
std::string ToColor(std::string_view source, std::string_view colorCode);

// Makes a wrapper as large as what it holds.
void UpdateWrapWidget(Engine::Widget* widget, std::string_view except = {});

}  // namespace GameExtensions

using GameExtensions::Str;
using GameExtensions::ToBold;
using GameExtensions::ToColor;
using GameExtensions::ToTS;

}  // namespace KorvGame
