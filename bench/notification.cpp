// A notification with one value on its way to ten window controllers.

#include <benchmark/benchmark.h>

#include "core/Mediator.h"

namespace {

using namespace KorvGame;
inline constexpr Notice<int> Counted{"Counted"};

struct Listener : Mediator {
  explicit Listener(int i) : Mediator("Listener" + std::to_string(i)) { On(Counted, &Listener::Handle); }
  void Handle(int by) { sum += by; }
  int64_t sum = 0;
};

void SendToTen(benchmark::State& state) {
  Facade facade;
  for (int i = 0; i < 10; ++i) facade.RegisterMediator(std::make_shared<Listener>(i));
  for (auto _ : state) facade.SendNotification(Counted, 1);
}
BENCHMARK(SendToTen);

}  // namespace
