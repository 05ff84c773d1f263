#pragma once

#include "ui/LoopTool.h"

namespace KorvGame {

// A resource and its amount.
class ResAssistItem : public LoopItem {
 public:
  void InitInfo(const std::string& icon, int num);
  void UpdateNum(int num);
};

}  // namespace KorvGame
