#pragma once
// How a port takes its connections.

#include <asio.hpp>

#include "engine/Log.h"

namespace KorvGame::Services {

// Each is given to "take". Where the system has no room for another, it waits until there is some.
template <class Take>
asio::awaitable<void> AcceptAll(asio::ip::tcp::acceptor& port, Take take) {
  asio::error_code error;
  for (asio::steady_timer pause(port.get_executor());;) {
    const bool wasFull = bool(error);
    auto socket = co_await port.async_accept(asio::redirect_error(asio::use_awaitable, error));
    if (!error) {
      take(std::move(socket));
      continue;
    }
    if (!wasFull) Engine::Log::Warning("Connections have to wait: " + error.message());
    pause.expires_after(std::chrono::milliseconds(10));
    co_await pause.async_wait(asio::use_awaitable);
  }
}

}  // namespace KorvGame::Services
