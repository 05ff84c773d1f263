#pragma once

#include "util/Hotfix.h"

namespace KorvGame {

// A level and its experience, for windows that show the bar.
struct LevelUpVO {
  int curLevel = 0, curExpNum = 0, curMaxExp = 0;
  void Init(int lv, int curExp, int maxExp) {
    HOTFIX(this, lv, curExp, maxExp);
    curLevel = lv;
    curExpNum = curExp;
    curMaxExp = maxExp;
  }
};

}  // namespace KorvGame
