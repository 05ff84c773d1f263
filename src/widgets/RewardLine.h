#pragma once

#include "ui/UIBase.h"

namespace KorvGame {

// One reward of a list: its square, what it is, and how many. Put it in with use=UI/Common/RewardLine.
class RewardLine : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }

 protected:
  void Show(int itemId, const std::string& count, bool isDescribed = false);  // by its description, not its name
};

}  // namespace KorvGame
