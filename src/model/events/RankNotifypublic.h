// The way to the leaderboards.
#pragma once

#include "core/Notice.h"

namespace KorvGame::RankNotifypublic {

inline constexpr Notice<> SHOW_RANK_MAIN_WIN{"show_rank_main_win"};      // the player asks for them
inline constexpr Notice<> UPDATE_RANK_MAIN_WIN{"update_rank_main_win"};  // his own places have come
inline constexpr Notice<> SHOW_RANK_DETAIL_WIN{"show_rank_detail_win"};  // the rows of a board have come

}  // namespace KorvGame::RankNotifypublic
