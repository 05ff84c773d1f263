/*
 * Applies KORV_BASE_CALL to the OnPreClose of PlayerPage.
 */
#include "player/PlayerWindow.h"

#include "util/BaseCalls.h"

namespace KorvGame {

KORV_BASE_CALL(PlayerPage, OnPreClose)

}  // namespace KorvGame
