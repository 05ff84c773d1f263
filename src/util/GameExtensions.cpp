#include "util/GameExtensions.h"

#include "engine/Widget.h"
#include "util/FromAbove.h"
#include "util/Hotfix.h"

namespace KorvGame::GameExtensions {
namespace {

bool IsHexByPoint(std::string_view code) {
  return (code.size() == 6 || code.size() == 8) &&
         code.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

}  // namespace

std::string XLAT(const std::string& source, bool isBold, bool isUpper) {
  HOTFIX(source, isBold, isUpper);
  return FromAbove::XLAT(source, isBold, isUpper);
}

std::string ToAllianceName(std::string_view shortName) {
  HOTFIX(shortName);
  return Format("({0})", shortName);
}

std::string CombineAllianceName(std::string_view playerName, std::string_view allianceShortName) {
  HOTFIX(playerName, allianceShortName);
  if (allianceShortName.empty()) return std::string(playerName);
  return Format("{0} {1}", ToAllianceName(allianceShortName), playerName);
}

std::string CombAlliNoSpace(std::string_view playerName, std::string_view allianceShortName) {
  HOTFIX(playerName, allianceShortName);
  if (allianceShortName.empty()) return std::string(playerName);
  return Format("{0}{1}", ToAllianceName(allianceShortName), playerName);
}

std::string ToBold(const FormatArg& source) {
  HOTFIX(source);
  return Format("[b]{0}[/b]", source);
}

std::string ToTS(int64_t source) {
  HOTFIX(source);
  return Format("{0:N0}", source);
}

std::string Str(const FormatArg& source) {
  HOTFIX(source);
  return source.Text();
}

std::string ToColor(std::string_view source, std::string_view colorCode) {
  HOTFIX(source, colorCode);
  return IsHexByPoint(colorCode) ? Format("[{0}]{1}[-]", colorCode, source) : std::string(source);
}

void UpdateWrapWidget(Widget* widget, std::string_view except) {
  HOTFIX(widget, except);
  if (!widget) return;
  widget->SetSize(2, 2);  // so that its old size doesn't count
  const Vec3 size = WidgetBounds(widget->Object(), nullptr, except).Size();
  widget->SetSize(int(size.x), int(size.y));
}

}  // namespace KorvGame::GameExtensions
