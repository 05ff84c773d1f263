#pragma once
// What both popups about a technology show of it.

#include <string>

#include "model/military/TroopsInfo.h"
#include "player/PlayerWindow.h"

namespace KorvGame {

class Tech;

class TechPopup : public Mediated<UIPopup> {
 public:
  void OnInitEvent() override;

 protected:
  void ShowTech(const Tech& tech, std::string_view nextBonus);  // with the path of that label
};

}  // namespace KorvGame
