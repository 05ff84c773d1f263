#pragma once
// Texts that came with a mail or a chat message, made ready for a label. Whoever shares a report can write anything
// into it, also where the server would put a language key.

#include <string>

#include "engine/Text.h"
#include "util/Format.h"

namespace KorvGame::ForeignText {

std::string OfKey(const std::string& key);  // its text with our own markup, or the key as plain letters
std::string Player(const std::string& name, const std::string& allianceTag);  // (ABC) Name

template <class Texts>
FormatArgs Arguments(const Texts& texts) {
  FormatArgs plain;
  for (const std::string& text : texts) plain.emplace_back(EscapeMarkup(text));
  return plain;
}

}  // namespace KorvGame::ForeignText
