#pragma once
// The TCP connection to the game server. It connects, sends and cuts what it receives into frames in a thread of its
// own, tells every failure once, and closes itself when it fails. A closed one is never opened again.

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "core/Proxy.h"

namespace KorvGame {
enum class NetErrorType;
}

namespace KorvGame::Net {

class SocketAsync : public std::enable_shared_from_this<SocketAsync> {
 public:
  static std::shared_ptr<SocketAsync> New(ConnectType type);
  ~SocketAsync();

  const ConnectType ConnType;
  const int Number;  // from 1 up: tells one connection's frames from another's
  bool IsConnected() const;
  bool IsConnecting() const;

  // ip: a literal address. The result comes on the main thread; false also when the socket was closed meanwhile.
  void ConnectAction(const std::string& ip, int port, Delegate<void(bool)> connectResult);
  void SendAction(std::string frame);
  void Close();

  // For those who move the clock by hand: how many bytes have come in so far, or -1 while something is on its way out
  // of a socket or waits at one.
  static int64_t Settled();
  static int64_t Errands();  // how often a socket was told to connect, send or close so far

 private:
  struct Line;  // the system's socket, used in the network thread only
  explicit SocketAsync(ConnectType type);

  void ReceiveAction();
  void AnalyticData(size_t receiveLength);
  void WriteNext();
  void OnConnected(const std::string& error, const Delegate<void(bool)>& connectResult);
  void Fail(NetErrorType error, const std::string& message);

  std::atomic<bool> exists_{false}, connected_{false};
  std::unique_ptr<Line> line_;
};

// Asks the platform which address and family lead to a server.
class IPv6SupportMidleware {
 public:
  enum AddressFamily { InterNetwork, InterNetworkV6 };
  // "address&&ipv4" or "address&&ipv6".
  static inline std::function<std::string(const std::string& ip, const std::string& port)> GetIPv6 =
      [](const std::string& ip, const std::string&) { return ip + "&&ipv4"; };
  struct Way {
    std::string newIP;
    AddressFamily ipType = InterNetwork;
  };
  static Way getIPType(const std::string& ip, const std::string& port);
};

}  // namespace KorvGame::Net
