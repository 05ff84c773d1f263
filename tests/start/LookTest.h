#pragma once
// A script's test that looks at the screen.

#include <re2/re2.h>

#include <set>

#include "ScriptTest.h"
#include "app/Inspection.h"
#include "engine/Widget.h"

namespace KorvGame {

class LookTest : public ScriptTest {
 protected:
  using Look = std::multiset<std::string>;
  using Looks = std::vector<std::pair<std::string, Look>>;

  // Of the main screen. They open the windows that tell most about a player; the last leads to the map.
  static constexpr const char* kButtons[] = {"Top/HeadBtn",
                                             "Top/PowerBtn",
                                             "Top/VIP",
                                             "Top/Gold",
                                             "Top/WorkerBtn",
                                             "Top/Resources/FoodBtn",
                                             "Top/Active/Grid/CenterBtn",
                                             "Top/Active/Grid/WelfareBtn",
                                             "Bottom/Function/ItemsBtn",
                                             "Bottom/Function/TaskBtn",
                                             "Bottom/Function/MailBtn",
                                             "Bottom/Function/UnionBtn",
                                             "Bottom/Function/WorldBtn"};

  // The texts and pictures (red dots among them) of all windows, without clocks and dates.
  static Look LookAtTheScreen() {
    static const RE2 kTime(R"(\d+:\d\d(:\d\d)?|\d+[-/]\d+[-/]\d+)");
    static const RE2 kCountdown(R"(^[^-/]*\d:\d\d:\d\d)");
    Look look;
    SceneObject* root = UIMgr::Instance()->uiRoot();
    for (Label* label : VisibleLabels(root)) {
      std::string text = label->Text();
      if (RE2::PartialMatch(text, kCountdown)) continue;  // some are blank until their first second is over
      RE2::GlobalReplace(&text, kTime, "#");
      look.insert(PlaceOf(label->Object()) + " \"" + text + '"');
    }
    for (Sprite* sprite : root->GetAllBelow<Sprite>())
      if (sprite->IsActive()) look.insert(PlaceOf(sprite->Object()) + " <" + sprite->SpriteName() + '>');
    return look;
  }
  // The first time there is more to load, and what grows by the second is a little further.
  static bool IsAMomentApart(const std::string& one, const std::string& other) {
    static const RE2 kNumber(R"((\D*)(\d{1,15}))");
    re2::StringPiece a(one), b(other), beforeA, beforeB;
    for (int64_t x, y; RE2::Consume(&a, kNumber, &beforeA, &x);)
      if (!RE2::Consume(&b, kNumber, &beforeB, &y) || beforeA != beforeB || std::abs(x - y) > std::min(x / 30, 5L))
        return false;
    return a == b;
  }
  static void ExpectAlike(const Looks& first, const Looks& second) {
    ASSERT_EQ(first.size(), second.size());
    for (size_t i = 0; i < first.size(); ++i) {
      std::vector<std::string> lost, added;
      std::ranges::set_difference(first[i].second, second[i].second, std::back_inserter(lost));
      std::ranges::set_difference(second[i].second, first[i].second, std::back_inserter(added));
      if (std::ranges::is_permutation(added, lost, IsAMomentApart)) continue;
      std::string changes;
      for (auto& line : lost) changes += "\n- " + line;
      for (auto& line : added) changes += "\n+ " + line;
      ADD_FAILURE() << first[i].first << changes;
    }
  }
};

}  // namespace KorvGame
