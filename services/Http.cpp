/*
 * Answers HTTP requests by way of a handler that the owner supplies. Each accepted socket gets its
 * own Talk, which swallows the errors of a client that left, while Answer reads the head, then the
 * body, calls the handler and writes what it returns. The handler decides whether the answer goes
 * out whole, breaks off or is withheld.
 */
#include "services/Http.h"

#include <charconv>

#include "services/Accept.h"
#include "util/Format.h"

namespace KorvGame::Services {

using asio::use_awaitable;
using asio::ip::tcp;

namespace {

constexpr size_t kLongestBody = 1 << 20;

// The value of a header, or empty.
std::string_view Header(std::string_view head, std::string_view name) {
  // The search starts behind the first line end, so the request line is skipped.
  for (size_t at = head.find("\r\n"); at != head.npos && at + 2 < head.size(); at = head.find("\r\n", at + 2)) {
    std::string_view line = head.substr(at + 2, head.find("\r\n", at + 2) - at - 2);
    if (line.size() > name.size() && line[name.size()] == ':' &&
        std::equal(name.begin(), name.end(), line.begin(), [](char a, char b) { return tolower(a) == tolower(b); }))
      return line.substr(line.find_first_not_of(" ", name.size() + 1));
  }
  return {};
}

// %20 and the like.
std::string Decoded(std::string_view path) {
  std::string text;
  for (size_t i = 0; i < path.size(); ++i) {
    uint8_t byte = 0;
    const char* digits = path.data() + i + 1;
    // a%20b becomes a b; a % without two hex digits after it stays as it is.
    if (path[i] == '%' && i + 2 < path.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
      text += char(byte);
      i += 2;
    } else {
      text += path[i];
    }
  }
  return text;
}

}  // namespace

HttpPort::HttpPort(asio::io_context& io, const tcp::endpoint& where, Handler handler)
    : io_(io), acceptor_(Listen(io, where)), handler_(std::move(handler)) {
  auto talk = [this](tcp::socket socket) { asio::co_spawn(io_, Talk(std::move(socket)), asio::detached); };
  asio::co_spawn(io_, AcceptAll(acceptor_, talk), asio::detached);
}

asio::awaitable<void> HttpPort::Talk(tcp::socket socket) {
  try {
    co_await Answer(socket);
  } catch (const std::system_error&) {  // the client has gone
  }
}

asio::awaitable<void> HttpPort::Answer(tcp::socket& socket) {
  std::string text;
  // The read may run past the blank line, so text can already hold the start of the body.
  const size_t end =
      co_await asio::async_read_until(socket, asio::dynamic_buffer(text, 1 << 16), "\r\n\r\n", use_awaitable);
  const std::string head = text.substr(0, end - 2);
  text.erase(0, end);
  size_t length = 0;
  const std::string_view given = Header(head, "Content-Length");
  std::from_chars(given.data(), given.data() + given.size(), length);
  // Too long a body gets no answer; the connection just closes.
  if (length > kLongestBody) co_return;
  if (!Header(head, "Expect").empty())
    co_await asio::async_write(socket, asio::buffer("HTTP/1.1 100 Continue\r\n\r\n", 25), use_awaitable);
  // Of 300 bytes of which 120 came with the head, 180 are still to be read.
  if (text.size() < length)
    co_await asio::async_read(socket, asio::dynamic_buffer(text), asio::transfer_exactly(length - text.size()),
                              use_awaitable);

  HttpRequest request;
  const size_t space = head.find(' ');
  request.method = head.substr(0, space);
  const std::string target = head.substr(space + 1, head.find_first_of(" \r", space + 1) - space - 1);
  const size_t mark = target.find('?');
  // The path is decoded after the cut at the question mark, so that a %3F stays part of it; the
  // query stays encoded.
  request.path = Decoded(std::string_view(target).substr(0, mark));
  if (mark != target.npos) request.query = target.substr(mark + 1);
  request.body = std::move(text);
  const HttpAnswer answer = handler_(request);

  if (answer.sent == HttpAnswer::Never) {
    ++withheld_;
    asio::error_code gone;
    // This waits until the client hangs up or sends another byte. The error goes into gone, since
    // an exception would leave withheld_ too high.
    co_await asio::async_read(socket, asio::buffer(&length, 1), asio::redirect_error(use_awaitable, gone));
    --withheld_;
    co_return;
  }
  const std::string reply =
      Format("HTTP/1.1 {0} {1}\r\nContent-Type: {2}\r\nContent-Length: {3}\r\nConnection: close\r\n\r\n", answer.status,
             answer.status < 400 ? "OK" : "Refused", answer.type, answer.body.size()) +
      answer.body;
  // Content-Length still promises the whole: of a body of 100 bytes 49 are sent.
  const size_t sent = answer.sent == HttpAnswer::Cut ? reply.size() - answer.body.size() / 2 - 1 : reply.size();
  co_await asio::async_write(socket, asio::buffer(reply, sent), use_awaitable);
  socket.shutdown(tcp::socket::shutdown_send);
}

}  // namespace KorvGame::Services
