#pragma once
// A lord as his windows show him. Names are as their owners typed them.
// What everybody may know of a lord.

#include <string>
#include <vector>

#include "protocol/Records.pb.h"
#include "util/Hotfix.h"

namespace KorvGame {

struct LordFacts {
  std::string name;
  int lv = 0, castle_lv = 0, icon_id = 0, power = 0, player_id = 0;
  int union_id = 0;
  std::string union_name;  // the tag
  int kill_score = 0;
};

struct OtherLordDetailVO : LordFacts {
  std::vector<PB::Proto::EquipInfo> active_equips;
  bool show_equips = false, is_ally = false;
};

struct LordDetailVO : LordFacts {
  LordDetailVO() = default;
  explicit LordDetailVO(const OtherLordDetailVO& other) : LordFacts(other) { HOTFIX_CONSTRUCTED(this, other); }
  int exp = 0, max_exp = 0;
};

// His battles.
struct LordPropVO {
  int id = 0, win_times = 0, lose_times = 0, atk_win_times = 0, atk_lose_times = 0, def_win_times = 0;
  int def_win_rate = 0;  // ten-thousandths
  int recon_times = 0, kill_num = 0, dead_num = 0, heal_num = 0;
};

}  // namespace KorvGame
