// What a received frame costs on its way to its service. "Parse" is the library alone on the same bodies, so
// Dispatch / Parse, both in frames a second, is the share that is left of its speed.

#include <benchmark/benchmark.h>

#include "core/AppFacade.h"
#include "engine/App.h"
#include "net/NetSocketMgr.h"
#include "net/SocketDispatcher.h"
#include "protocol/MapRecords.pb.h"
#include "protocol/Session.pb.h"

using namespace KorvGame;
using namespace KorvGame::Net;
using namespace KorvGame::PB::Proto;

namespace {

// What a session receives: small replies, a push now and then, and the player's whole city at its start.
struct Traffic {
  std::vector<std::pair<std::unique_ptr<Message>, std::string>> frames;  // a message of the class, and the whole frame

  void Add(const Message& message, int id) {
    std::unique_ptr<Message> prototype(message.New());
    frames.emplace_back(std::move(prototype), SocketUtil::NetSerialize(message, id, 10001));
  }
};

const Traffic& Session() {
  static const Traffic traffic = [] {
    Traffic t;
    ConnectGameServerResp connected;
    connected.set_server_time(1'700'000'000);
    EnterGameServerResp entered;
    for (int i = 1; i <= 40; ++i) {
      auto& building = *entered.add_build_info();
      building.set_id(i);
      building.set_config_id(1000 + i);
      building.set_build_position(i);
      building.mutable_building_progress()->set_begin_time(1'700'000'000);
      for (int a = 0; a < 4; ++a) building.add_attrs()->set_value(a * 1000);
    }
    entered.mutable_info()->set_name("Lord of the northern mines");
    for (int i = 0; i < 20; ++i) {
      t.Add(connected, ConnectGameServerResp::ID);
      t.Add(SubmitPushPlayerIdResp(), SubmitPushPlayerIdResp::ID);
      t.Add(KickOutPush(), KickOutPush::ID);
    }
    t.Add(entered, EnterGameServerResp::ID);
    return t;
  }();
  return traffic;
}

void Parse(benchmark::State& state) {
  for (auto _ : state)
    for (auto& [prototype, frame] : Session().frames) {
      std::unique_ptr<Message> message(prototype->New());
      benchmark::DoNotOptimize(
          message->ParsePartialFromArray(frame.data() + ProtoHead::kSize, int(frame.size() - ProtoHead::kSize)));
    }
  state.SetItemsProcessed(state.iterations() * int64_t(Session().frames.size()));
}
BENCHMARK(Parse);

void Dispatch(benchmark::State& state) {
  App::Get().Open({.headless = true, .manualClock = true});
  AppFacade::Instance();  // the session's service takes what comes
  auto* dispatcher = SocketDispatcher::Instance();
  for (auto _ : state) {
    for (auto& [prototype, frame] : Session().frames)
      SocketDispatcher::ReceiveMessage(SocketUtil::NetDeserialize(frame));
    dispatcher->Updated();
  }
  state.SetItemsProcessed(state.iterations() * int64_t(Session().frames.size()));
  App::Get().Close();
}
BENCHMARK(Dispatch);

}  // namespace
