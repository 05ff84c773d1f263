// Scripts are written in English and played in any language.

#include "../GameTest.h"
#include "app/Wording.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using WordingTest = GameTest;

TEST_F(WordingTest, AnEnglishTextFindsItsTranslationAndNoOther) {
  EnterCity();
  EXPECT_FALSE(Wording("Sawmill").IsIn("SAWMILL")) << "in English, letter for letter";
  for (LanguageType language : {LanguageType::German, LanguageType::Arabic}) {
    LocalizationMgr::SetType(language);
    // The name and the number are joined by the language's own rules, so the English "Kingdom:7"
    // can't be found by translating the word alone.
    const std::string kingdom = LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("KingDom"), "7");
    EXPECT_TRUE(Wording("USE").Is(UIUtil::XLAT("Use", false, true)));
    EXPECT_FALSE(Wording("USE").IsIn(UIUtil::XLAT("Buy")));
    // IsIn accepts further text around the wording, while Is wants the whole text to match.
    EXPECT_TRUE(Wording("Kingdom:7").IsIn(kingdom + " X: 4"));
    EXPECT_FALSE(Wording("Kingdom:7").Is(kingdom + " X: 4"));
    EXPECT_FALSE(Wording("Kingdom:8").IsIn(kingdom));
    // Digits and separators follow the language too, so numbers need matching as well as words.
    EXPECT_TRUE(Wording("19,405").Is(Format("{0:N0}", 19405)));
  }
}

}  // namespace
}  // namespace KorvGame
