#pragma once

namespace KorvGame {

// Of a game server. Nobody gets into one of the last two.
enum class ServerState { NEW = 0, GOOD = 1, BEST = 2, BUSY = 3, FULL = 4, MAINTAIN = 5, UNACTIVE = 6 };

}  // namespace KorvGame
