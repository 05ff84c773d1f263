#pragma once
// A player who talks to the game server by bare frames, and a clock that only the test moves:
//
//   auto answer = Ask<BuildHouseResp>(request);
//   Pass(60);
//   EXPECT_EQ(Heard<UpdateBuildPush>().size(), 1);

#include <gmock/gmock.h>

#include <asio.hpp>

#include "../HeadlessApp.h"
#include "net/SocketUtil.h"
#include "services/City.h"
#include "services/LocalServices.h"
#include "services/Rules.h"

namespace KorvGame {

class ServerTest : public HeadlessApp {
 protected:
  static constexpr int kUser = 10001;

  ServerTest() { socket_.connect({asio::ip::address_v4::loopback(), uint16_t(services.GamePort())}); }

  // What was pushed before is forgotten. A refused request gives an empty answer and an error.
  template <class Answer, class M>
  Answer Ask(const M& request) {
    frames_.clear();
    asio::write(socket_, asio::buffer(Net::SocketUtil::NetSerialize(request, M::ID, kUser)));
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
  void Pass(int seconds) {
    frames_.clear();
    Engine::Clock::Advance(seconds);
    Read();
  }
  template <class Push>
  std::vector<Push> Heard() {
    std::vector<Push> pushes;
    for (auto& [head, bytes] : frames_)
      if (head.ProtoID == Push::ID) pushes.emplace_back().ParsePartialFromString(bytes);
    return pushes;
  }

  // Runs with the player as the server knows him.
  template <class F>
  auto With(F f) {
    std::invoke_result_t<F, Services::Player&> result;
    services.With(kUser, [&](Services::Player& p) { result = f(p); });
    return result;
  }
  int64_t Count(int item) {
    return With([=](Services::Player& p) { return p.Count(item); });
  }
  // An empty one when nothing stands there.
  PB::Proto::BuildInfo At(int plot) {
    return With([=](Services::Player& p) {
      const auto& buildings = p.Of<Services::City>().buildings;
      const auto found = buildings.find(plot);
      return found == buildings.end() ? PB::Proto::BuildInfo() : found->second;
    });
  }

  int error = 0;  // of the last request
  Services::LocalServices services{{.gameClock = true}};

 private:
  void Read() {
    services.Settle();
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

  asio::io_context io_;
  asio::ip::tcp::socket socket_{io_};
  std::string read_;
  std::vector<std::pair<Net::ProtoHead, std::string>> frames_;
};

}  // namespace KorvGame
