#pragma once
// A port that answers HTTP requests, one a connection.

#include <asio.hpp>
#include <functional>
#include <string>

namespace KorvGame::Services {

struct HttpRequest {
  std::string method, path, query, body;
};

struct HttpAnswer {
  int status = 200;
  std::string body, type = "application/json";
  enum { Whole, Cut, Never } sent = Whole;  // Cut: breaks off in the middle
};

class HttpPort {
 public:
  using Handler = std::function<HttpAnswer(const HttpRequest&)>;
  HttpPort(asio::io_context& io, const asio::ip::tcp::endpoint& where, Handler handler);
  int Port() const { return acceptor_.local_endpoint().port(); }
  // Requests that were taken and will never be answered.
  int Withheld() const { return withheld_; }

 private:
  asio::awaitable<void> Talk(asio::ip::tcp::socket socket);
  asio::awaitable<void> Answer(asio::ip::tcp::socket& socket);

  asio::io_context& io_;
  asio::ip::tcp::acceptor acceptor_;
  Handler handler_;
  int withheld_ = 0;
};

}  // namespace KorvGame::Services
