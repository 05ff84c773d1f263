#pragma once
// How a port takes its connections.

#include <asio.hpp>

#include "engine/Log.h"
#include "util/Format.h"

namespace KorvGame::Services {

// Opens a port. The error names one that can't be had.
inline asio::ip::tcp::acceptor Listen(asio::io_context& io, const asio::ip::tcp::endpoint& where) try {
  return {io, where};
} catch (const std::system_error& wrong) {
  throw std::system_error(wrong.code(), Format("Port {0} of {1}", where.port(), where.address().to_string()));
}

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
