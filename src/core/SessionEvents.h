#pragma once
// What ends something that many stores and windows rely on.

#include "engine/Delegate.h"

namespace KorvGame::SessionEvents {

// The stores were emptied: at every attempt to connect again, with windows open, and on the way to the login.
inline Callbacks<> OnStoresCleared;
// Somebody else has signed in. The services, the controllers and every PlayerStore are made anew; what else keeps
// something of a player listens here.
inline Callbacks<> OnAnotherPlayer;

}  // namespace KorvGame::SessionEvents
