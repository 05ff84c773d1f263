#pragma once
// The whole game, for tests of what other players write.

#include <random>

#include "../OfferTest.h"
#include "engine/Text.h"
#include "protocol/Mail.pb.h"
#include "services/Residents.h"

namespace KorvGame {

class SocialTest : public OfferTest {
 protected:
  // What the player reads there, label by label.
  static std::vector<std::string> Reads(SceneObject* node) {
    std::vector<std::string> texts;
    if (!node) return texts;
    for (Label* label : node->GetAllBelow<Label>())
      if (label->Object()->ActiveInHierarchy()) texts.push_back(StripMarkup(label->Text()));
    return texts;
  }
  static std::vector<std::string> Reads(const std::string& place) { return Reads(Node(place).gameObject()); }

  void Back(const std::string& window) { Tap(window + "/Top/BackButton"); }

  std::mt19937 chance{16};
};

}  // namespace KorvGame
