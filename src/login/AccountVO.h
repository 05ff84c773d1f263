#pragma once
// The kinds of account that a player may sign in with, one record each.

#include <string>

#include "util/Hotfix.h"

namespace KorvGame {

enum class TokenType { Default = 0, Ostrel = 1, GameCenter = 2, Google = 3, Facebook = 4 };  // Default: the device

struct AccountVO {
  KorvGame::TokenType TokenType = KorvGame::TokenType::Default;
  std::string Token, Email;
  std::string Icon, Name;  // a picture, and a language key
  bool State = false;      // tied to the player's game account
  bool IsShow = false;     // offered in the account windows
};

struct DefaultAccountVO : AccountVO {};
struct OstrelAccountVO : AccountVO {
  OstrelAccountVO() : AccountVO{TokenType::Ostrel} { HOTFIX_CONSTRUCTED(this); }
};
struct GameCenterAccountVO : AccountVO {
  GameCenterAccountVO() : AccountVO{TokenType::GameCenter, "", "", "GameCenter", "GameCenter", false, true} {
    HOTFIX_CONSTRUCTED(this);
  }
};
struct GoogleAccountVO : AccountVO {
  GoogleAccountVO() : AccountVO{TokenType::Google, "", "", "GooglePlay", "Googleplay", false, true} {
    HOTFIX_CONSTRUCTED(this);
  }
};
struct FacebookAccountVO : AccountVO {
  FacebookAccountVO() : AccountVO{TokenType::Facebook, "", "", "fackbook", "Facebook", false, true} {
    HOTFIX_CONSTRUCTED(this);
  }
};

}  // namespace KorvGame
