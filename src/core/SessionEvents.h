#pragma once
// What ends something that many stores and windows rely on.

#include "engine/Delegate.h"

namespace KorvGame::SessionEvents {

// The server has refused a request, with this code.
inline Callbacks<int> OnRefused;
// The stores were emptied: at every attempt to connect again, with windows open, and on the way to the login.
inline Callbacks<> OnStoresCleared;
// Somebody else has signed in. Whatever is kept across reconnections must go now; a store listens from its constructor:
//   SessionEvents::OnAnotherPlayer.Add({this, &MapMarkMgr::Forget});
inline Callbacks<> OnAnotherPlayer;

}  // namespace KorvGame::SessionEvents
