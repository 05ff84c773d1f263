// What the HOTFIX line costs an operation while no script replaces anything. Aim: under a nanosecond.

#include "util/Hotfix.h"

#include <benchmark/benchmark.h>

namespace {

struct Counter {
  int n = 0;
  [[gnu::noinline]] void Plain(int by) { n += by; }
  [[gnu::noinline]] void Patchable(int by) {
    HOTFIX(this, by);
    n += by;
  }
};

void Plain(benchmark::State& state) {
  Counter c;
  for (auto _ : state) c.Plain(1);
  benchmark::DoNotOptimize(c.n);
}
void Patchable(benchmark::State& state) {
  Counter c;
  for (auto _ : state) c.Patchable(1);
  benchmark::DoNotOptimize(c.n);
}
BENCHMARK(Plain);
BENCHMARK(Patchable);

}  // namespace
