#pragma once

#include "login/GameServerMgr.h"
#include "util/Format.h"
#include "util/Hotfix.h"

namespace KorvGame {

// How a mark is shown, in the list and where it is made.
struct MarkLooks {
  static std::string GetSpriteNameByType(int type) {
    HOTFIX(type);
    constexpr const char* kSprites[] = {"SC_Zhongyao", "SC_Pengyou", "SC_Diren"};
    return type >= 1 && type <= 3 ? kSprites[type - 1] : "";
  }
  static std::string FormatPos(int x, int y) {
    HOTFIX(x, y);
    return Format("K:{0} X:{1} Y:{2}", GameServerMgr::GetMyKingdomID(), x, y);
  }
};

}  // namespace KorvGame
