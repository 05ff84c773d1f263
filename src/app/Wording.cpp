#include "app/Wording.h"

#include <re2/re2.h>

#include <algorithm>

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "engine/Text.h"
#include "ui/LocalizationMgr.h"

namespace KorvGame {
namespace {

using Pieces = std::vector<std::string>;

// Words and numbers in capitals, without the signs between them, the gaps, and the marks between thousands.
Pieces PiecesOf(const std::string& text) {
  static const RE2 gap(R"(\{\d+[^}]*\})"), thousands(R"((\d)[,.\x{A0}](\d{3}))"),
      piece(R"((\p{Latin}+|[^\PL\p{Latin}]+|\d+))");
  std::string plain = LanguageTag::ToUpper(StripMarkup(text));
  RE2::GlobalReplace(&plain, gap, " ");
  while (RE2::Replace(&plain, thousands, R"(\1\2)")) continue;
  RE2::GlobalReplace(&plain, "İ", "I");  // Turkish capitals, also of the English
  Pieces pieces;
  re2::StringPiece rest(plain);
  for (std::string one; RE2::FindAndConsume(&rest, piece, &one);) pieces.push_back(one);
  return pieces;
}

// What of a text stands between two gaps: long texts are shown in several labels.
Pieces LongestStretch(std::string text) {
  static const RE2 stretch(R"(^(?s)(.*?)\{\d+[^}]*\})");
  Pieces longest;
  re2::StringPiece rest(text);
  for (std::string one; !rest.empty();) {
    if (!RE2::Consume(&rest, stretch, &one)) one = std::string(rest), rest = {};
    if (Pieces pieces = PiecesOf(one); pieces.size() > longest.size()) longest = std::move(pieces);
  }
  return longest;
}

}  // namespace

// A way is the English itself, or the English with one text of the tables in it translated.
Wording::Wording(const std::string& english) : english_(english) {
  const Pieces whole = PiecesOf(english);
  if (LocalizationMgr::Type() == LanguageType::English || whole.empty()) return;
  ways_.push_back(whole);
  for (const auto& row : TableDataMgr::GetTable<LanguageTable>()->GetAllData()) {
    const Pieces part = PiecesOf(row->english());
    if (part.size() > whole.size() && !std::ranges::search(part, whole).empty())
      longer_.push_back(LongestStretch(LocalizationMgr::GetLanguage(row->key())));
    const auto found = std::ranges::search(whole, part);
    if (found.empty()) continue;
    Pieces way = PiecesOf(LocalizationMgr::GetLanguage(row->key()));
    way.insert(way.end(), whole.begin(), found.begin());
    way.insert(way.end(), found.end(), whole.end());
    if (!way.empty()) ways_.push_back(way);
  }
}

bool Wording::Is(const std::string& shown) const {
  if (shown == english_) return true;
  return std::ranges::any_of(ways_,
                             [&](const Pieces& way) { return std::ranges::is_permutation(way, PiecesOf(shown)); });
}

bool Wording::IsIn(const std::string& shown) const {
  if (shown.find(english_) != shown.npos) return true;
  const Pieces there = PiecesOf(shown);
  const auto holds = [&](const Pieces& way) {
    return !way.empty() && std::ranges::all_of(way, [&](const auto& p) {
      return std::ranges::count(there, p) >= std::ranges::count(way, p);
    });
  };
  return std::ranges::any_of(ways_, holds) || std::ranges::any_of(longer_, holds);
}

}  // namespace KorvGame
