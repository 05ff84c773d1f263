#pragma once
// What the tests of the alliance's windows share.

#include "../GameTest.h"
#include "core/NotifyPublic.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "engine/Widget.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "services/Alliance.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "ui/UIUtil.h"

namespace KorvGame {

class AllianceTest : public GameTest {
 protected:
  AllianceTest() { pause = 0.7f; }
  // Without an alliance, but able to found one.
  void EnterAsFreeLord() {
    EnterCity();
    Do("server level 101 6");
    OnServer([](Services::Player& p) { p.Set(Services::kGold, 500); });
  }

  void Type(const std::string& place, const std::string& text) { Do("type \"" + place + "\" \"" + text + "\""); }
  void Acknowledge() { Click("MessageBoxNoTitle/BtnConfirm"); }  // a refusal, or other news
  void TapOutside() {
    Do("tap 360 30");
    Do("advance 0.7");
  }
  void PressAllianceButton() { Click("MainUI Panel/ContainerBottom/Function/UnionBtn"); }

  std::string Texts(const std::string& place = "") { return Do(place.empty() ? "texts" : "texts \"" + place + "\""); }
  // What the visible labels of that name say, in the order of their rows.
  std::vector<std::string> Column(const std::string& place, const std::string& label) {
    std::vector<std::pair<float, std::string>> found;
    for (Label* one : Node(place).gameObject()->GetAllBelow<Label>())
      if (one->Object()->Name() == label && one->Object()->ActiveInHierarchy())
        found.emplace_back(-one->Object()->Position().y, StripMarkup(one->Text()));
    std::ranges::sort(found);
    std::vector<std::string> texts;
    for (auto& [y, text] : found) texts.push_back(text);
    return texts;
  }
  UITransform Node(const std::string& place) {
    SceneObject* node = World::Find("UI Root")->Find(place);
    if (!node) throw std::runtime_error("there is no " + place);
    return UITransform(node);
  }
  bool TakesTaps(const std::string& button) { return Node(button).boxcollider()->IsEnabled(); }
};

}  // namespace KorvGame
