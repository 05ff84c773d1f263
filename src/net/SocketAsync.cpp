/*
 * Runs TCP connections on one network thread that all sockets share. ConnectAction, SendAction and
 * Close only post errands to it; there the socket connects, writes its queue frame by frame, and
 * cuts what it reads into frames for SocketDispatcher. The result of connecting goes back to the
 * main thread, where OnConnected marks the socket connected and starts the reading. The two atomic
 * flags are what the threads share; the contents of Line belong to the network thread. Errands
 * hold a shared pointer to their socket, so it lives until they are done.
 */
#include "net/SocketAsync.h"

#include <asio.hpp>
#include <deque>
#include <future>
#include <set>
#include <thread>

#include "engine/App.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketController.h"
#include "net/SocketDispatcher.h"
#include "net/SocketUtil.h"
#include "util/Debuger.h"

namespace KorvGame::Net {
namespace {

using asio::ip::tcp;

constexpr size_t kReceiveBuffer = 8192;

// The network's thread; it starts with the first connection and ends with the program.
class IoThread {
 public:
  static asio::io_context& Context() {
    static IoThread thread;
    return thread.io_;
  }
  static void Post(auto errand) {
    ++errands;
    asio::post(Context(), std::move(errand));
  }
  static inline std::atomic<int64_t> errands{0};

 private:
  // Members are built in the order of their declaration, so thread_ must stay last: it runs io_ at
  // once, and needs work_ to be there.
  IoThread() : thread_([this] { io_.run(); }) {}
  ~IoThread() {
    // The work guard would keep run() going for ever, so it has to be stopped before the join.
    io_.stop();
    thread_.join();
  }
  asio::io_context io_{1};
  // Without this guard, run() would return as soon as it had nothing to do, and later errands
  // would never run.
  asio::executor_work_guard<asio::io_context::executor_type> work_{io_.get_executor()};
  std::thread thread_;
};

}  // namespace

struct SocketAsync::Line {
  tcp::socket socket{IoThread::Context()};
  std::array<char, kReceiveBuffer> received;
  std::string gathered;           // received and not yet a whole frame
  std::deque<std::string> queue;  // frames to send, the first of them on its way
  bool connecting = false;

  static inline std::set<Line*> all;
  static inline int64_t bytes = 0;  // received by all of them
};

std::shared_ptr<SocketAsync> SocketAsync::New(ConnectType type) {
  HOTFIX(type);
  return std::shared_ptr<SocketAsync>(new SocketAsync(type));
}

SocketAsync::SocketAsync(ConnectType type)
    : ConnType(type), Number([] {
        static std::atomic<int> last{0};
        return ++last;
      }()) {
  HOTFIX_CONSTRUCTED(this, type);
}

// Errands keep the socket alive, so none of them can still be using line_ here. A socket that was
// never told to connect has no line to end.
SocketAsync::~SocketAsync() {
  // The socket belongs to the network's thread, and ends there.
  if (line_) IoThread::Post([line = std::shared_ptr<Line>(std::move(line_))] { Line::all.erase(line.get()); });
}

bool SocketAsync::IsConnected() const {
  HOTFIX(this);
  return exists_ && connected_;
}

bool SocketAsync::IsConnecting() const {
  HOTFIX(this);
  return exists_ && !connected_;
}

void SocketAsync::ConnectAction(const std::string& ip, int port, Delegate<void(bool)> connectResult) {
  HOTFIX(this, ip, port, connectResult);
  const auto way = IPv6SupportMidleware::getIPType(ip, std::to_string(port));
  const tcp protocol = way.ipType == IPv6SupportMidleware::InterNetworkV6 ? tcp::v6() : tcp::v4();
  // An address that can't be read is not reported here. The error travels with the errand, so the
  // caller hears of it on the main thread like any other failure.
  asio::error_code unreadable;
  const tcp::endpoint server(asio::ip::make_address(way.newIP.empty() ? ip : way.newIP, unreadable), uint16_t(port));

  line_ = std::make_unique<Line>();
  exists_ = true;
  IoThread::Post([self = shared_from_this(), server, protocol, connectResult, error = unreadable]() mutable {
    Line& line = *self->line_;
    Line::all.insert(&line);
    line.connecting = true;
    auto done = [self, connectResult](asio::error_code error) {
      App::Get().CallOnMain([self, connectResult, text = error ? error.message() : std::string()] {
        self->OnConnected(text, connectResult);
      });
      self->line_->connecting = false;
    };
    if (!error) line.socket.open(protocol, error);
    if (error) return done(error);
    // Small frames should go out without delay. The option needs an open socket, hence the open
    // before it; if it can't be set, the connection is tried all the same.
    line.socket.set_option(tcp::no_delay(true), error);
    line.socket.async_connect(server, done);
  });
}

void SocketAsync::OnConnected(const std::string& error, const Delegate<void(bool)>& connectResult) {
  HOTFIX(this, error, connectResult);
  // Close was called while the connection was being made. This is told as a time-out, even if the
  // connect itself has succeeded.
  const bool wasClosed = line_ && !exists_;
  if (wasClosed)
    Fail(NetErrorType::ConnectTimeOut, "");
  else if (!error.empty())
    Fail(NetErrorType::ConnectFail, error);
  else {
    // Must be set before the errand is posted, since ReceiveAction gives up on a socket that isn't
    // connected.
    connected_ = true;
    IoThread::Post([self = shared_from_this()] { self->ReceiveAction(); });
  }
  connectResult(IsConnected());
}

void SocketAsync::SendAction(std::string frame) {
  HOTFIX(this, frame);
  if (!IsConnected()) return Fail(NetErrorType::AbnormalDisconnect, "");
  if (frame.empty()) return Fail(NetErrorType::SendFail, "");
  IoThread::Post([self = shared_from_this(), frame = std::move(frame)]() mutable {
    self->line_->queue.push_back(std::move(frame));
    // A size of 1 means that no write is under way. With A being written, B makes the size 2 and
    // just waits; when A is done, WriteNext goes on with B. Two writes at once could mix the bytes
    // of their frames.
    if (self->line_->queue.size() == 1) self->WriteNext();
  });
}

void SocketAsync::WriteNext() {
  HOTFIX(this);
  // The buffer only points at the front string, so that must stay in the queue until the write
  // ends. Adding to the back of a deque doesn't move it.
  asio::async_write(line_->socket, asio::buffer(line_->queue.front()),
                    [self = shared_from_this()](asio::error_code error, size_t) {
                      self->line_->queue.pop_front();
                      if (error) {
                        self->line_->queue.clear();
                        // After a Close the pending write fails too, and that is no error to tell.
                        if (self->exists_) self->Fail(NetErrorType::AbnormalDisconnect, error.message());
                      } else if (!self->line_->queue.empty()) {
                        self->WriteNext();
                      }
                    });
}

void SocketAsync::ReceiveAction() {
  HOTFIX(this);
  if (!IsConnected()) return;
  line_->socket.async_read_some(asio::buffer(line_->received),
                                [self = shared_from_this()](asio::error_code error, size_t length) {
                                  // An orderly end by the server closes the socket without an
                                  // error notice, as does our own Close.
                                  if (!self->exists_ || error == asio::error::eof) return self->Close();
                                  if (error) return self->Fail(NetErrorType::AbnormalDisconnect, error.message());
                                  self->AnalyticData(length);
                                  self->ReceiveAction();
                                });
}

void SocketAsync::AnalyticData(size_t receiveLength) {
  HOTFIX(this, receiveLength);
  Line::bytes += receiveLength;
  std::string& gathered = line_->gathered;
  gathered.append(line_->received.data(), receiveLength);
  std::string_view rest = gathered;
  while (rest.size() >= 2) {
    // The first two bytes give the length of the whole frame, themselves included, high byte
    // first: 0x01 0x2C is 300. It is signed, so 0x80 0x00 becomes -32768 and is refused below.
    // That check also keeps the loop moving, as a length of 0 would never shorten rest.
    const int length = int16_t(uint8_t(rest[0]) << 8 | uint8_t(rest[1]));
    if (length < int(ProtoHead::kSize))
      return Fail(NetErrorType::AbnormalDisconnect, "a frame of " + std::to_string(length) + " bytes");
    if (rest.size() < size_t(length)) break;
    SocketDispatcher::ReceiveMessage(SocketUtil::NetDeserialize(rest.substr(0, length)), Number);
    rest.remove_prefix(length);
  }
  // With 500 bytes gathered and a first frame of 300, 200 stay for the next read. rest points into
  // gathered, so nothing may be erased before the loop is over.
  gathered.erase(0, gathered.size() - rest.size());
}

void SocketAsync::Close() {
  HOTFIX(this);
  // Both threads may get here; the exchange lets just one of them go on to close the socket.
  const bool existed = exists_.exchange(false);  // first, or it would seem to be connecting
  connected_ = false;
  if (!existed) return;
  IoThread::Post([self = shared_from_this()] {
    asio::error_code ignored;
    self->line_->socket.shutdown(tcp::socket::shutdown_both, ignored);
    self->line_->socket.close(ignored);
  });
  Debuger::Log("关闭 {0} Socket", ConnType == ConnectType::Game ? "Game" : "Chat");
}

void SocketAsync::Fail(NetErrorType error, const std::string& message) {
  HOTFIX(this, error, message);
  // Closed first, so that whoever hears of the error already finds the socket closed.
  Close();
  SocketError::HandleSocketError(error, ConnType, message);
}

int64_t SocketAsync::Errands() {
  HOTFIX();
  return IoThread::errands;
}

int64_t SocketAsync::Settled() {
  HOTFIX();
  auto look = std::packaged_task<int64_t()>([]() -> int64_t {
    for (Line* line : Line::all) {
      asio::error_code closed;
      if (line->connecting || !line->queue.empty() || line->socket.available(closed) > 0) return -1;
    }
    return Line::bytes;
  });
  // Waits for the network thread, after the errands posted before it. Called on that thread
  // itself, it would wait for ever.
  return asio::post(IoThread::Context(), std::move(look)).get();
}

IPv6SupportMidleware::Way IPv6SupportMidleware::getIPType(const std::string& ip, const std::string& port) {
  HOTFIX(ip, port);
  try {
    const std::string answer = GetIPv6(ip, port);
    const size_t cut = answer.find("&&");
    // For "abcd&&ipv6" cut is 4 and the family is read from 6 on, up to another "&&" or the end.
    // Any other answer, or an exception, leads to the given address as IPv4.
    if (cut != answer.npos && answer.substr(cut + 2, answer.find("&&", cut + 2) - cut - 2) == "ipv6")
      return {answer.substr(0, cut), InterNetworkV6};
  } catch (const std::exception& error) {
    Debuger::Log("GetIPv6 error:" + std::string(error.what()));
  }
  return {ip, InterNetwork};
}

}  // namespace KorvGame::Net
