// Texts: what a new one costs, and one that was measured before.

#include <benchmark/benchmark.h>

#include "engine/TextLayout.h"

namespace KorvGame::Engine {
namespace {

const std::string kParagraph =
    "A longer paragraph of help text, as it stands in a window that explains how the alliance's [b]hospital[/b] works "
    "and "
    "how many soldiers it holds.";

// The rising number makes each text differ from those before it in the run, so no earlier
// measurement of the same text can serve.
void NewText(benchmark::State& state) {
  int number = 0;
  for (auto _ : state) benchmark::DoNotOptimize(MeasureText("Soldier " + std::to_string(++number) + " of 2,000", {}));
}
// The text stays the same, so from the second turn on it has been measured before.
void KnownText(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(MeasureText("Soldier 1 of 2,000", {}));
}
// Only the end differs from turn to turn, yet the paragraph as a whole is new each time.
void NewParagraph(benchmark::State& state) {
  int number = 0;
  for (auto _ : state) benchmark::DoNotOptimize(WrapText(kParagraph + std::to_string(++number), {}, 400));
}
void ShapedSentence(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(ShapeRightToLeft("مرحبا بك في المملكة، يمكنك بناء {0} مزارع هنا"));
}
BENCHMARK(NewText);
BENCHMARK(KnownText);
BENCHMARK(NewParagraph);
BENCHMARK(ShapedSentence);

}  // namespace
}  // namespace KorvGame::Engine
