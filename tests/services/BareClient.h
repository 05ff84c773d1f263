#pragma once
// A connection to the game server without a game: it sends bare frames in one player's name, and keeps what comes.

#include <asio.hpp>

#include "net/SocketUtil.h"
#include "services/LocalServices.h"

namespace KorvGame {

class BareClient {
 public:
  BareClient(Services::LocalServices& services, int user) : services_(services), user_(user) {
    socket_.connect({asio::ip::address_v4::loopback(), uint16_t(services.GamePort())});
  }

  // What was pushed before is forgotten. A refused request gives an empty answer and an error.
  template <class Answer, class M>
  Answer Ask(const M& request) {
    Forget();
    asio::write(socket_, asio::buffer(Net::SocketUtil::NetSerialize(request, M::ID, user_)));
    Read();
    error = -1;
    Answer answer;
    for (auto& [frame, bytes] : frames_)
      if (frame.ProtoID == Answer::ID && error < 0) {
        error = frame.ErrorCode;
        answer.ParsePartialFromString(bytes);
      }
    return answer;
  }
  template <class Push>
  std::vector<Push> Heard() {
    std::vector<Push> pushes;
    for (auto& [head, bytes] : frames_)
      if (head.ProtoID == Push::ID) pushes.emplace_back().ParsePartialFromString(bytes);
    return pushes;
  }
  void Forget() { frames_.clear(); }
  void Read() {
    services_.Wake();
    services_.Settle();
    while (const size_t size = socket_.available()) {
      const size_t before = read_.size();
      read_.resize(before + size);
      asio::read(socket_, asio::buffer(read_) + before);
    }
    while (const auto head = Net::SocketUtil::BytesToStuct(read_)) {
      frames_.emplace_back(*head, read_.substr(Net::ProtoHead::kSize, head->PackageLen - Net::ProtoHead::kSize));
      read_.erase(0, head->PackageLen);
    }
  }

  int error = 0;  // of the last request

 private:
  Services::LocalServices& services_;
  int user_;
  asio::io_context io_;
  asio::ip::tcp::socket socket_{io_};
  std::string read_;
  std::vector<std::pair<Net::ProtoHead, std::string>> frames_;
};

}  // namespace KorvGame
