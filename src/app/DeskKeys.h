#pragma once
// The game is made for fingers. At a desk, two keys tap for the player.

namespace KorvGame::DeskKeys {

// Leaves the uppermost window. On the main screen it is the phone's back key.
void Escape();
// Ends the typing, as a phone's done key does. A send button beside the field is pressed, and the typing goes on.
void Return();

}  // namespace KorvGame::DeskKeys
