/*
 * Turns text from outside into label text, translating known keys and escaping the rest.
 */
#include "model/social/ForeignText.h"

#include "ui/UIUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame::ForeignText {

std::string OfKey(const std::string& key) {
  HOTFIX(key);
  if (key.empty()) return key;
  const std::string text = UIUtil::XLAT(key);
  // Getting the key back counts as having no translation.
  return text == key ? EscapeMarkup(key) : text;
}

std::string Player(const std::string& name, const std::string& allianceTag) {
  HOTFIX(name, allianceTag);
  // Escaped after joining, so the tag is covered too.
  return EscapeMarkup(GameExtensions::CombineAllianceName(name, allianceTag));
}

}  // namespace KorvGame::ForeignText
