#pragma once
// Work that is done before anybody needs it, so that it falls into no frame that the player watches.

#include <functional>
#include <future>
#include <vector>

namespace KorvGame::Engine::Ahead {

// On while there is a window. Without one, little is ever looked at, and nobody sees a frame take long.
void Switch(bool on);

// Made by another thread, in the order of asking. While nothing is done ahead, whoever first wants them makes them.
std::future<std::vector<uint32_t>> Pixels(std::function<std::vector<uint32_t>()> make);

// The first touch of fresh memory costs more than whatever is then written to it. While a scene changes, this touches
// as much as some windows need, and has the heap keep it.
void TouchMemory();

}  // namespace KorvGame::Engine::Ahead
