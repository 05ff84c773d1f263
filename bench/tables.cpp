// All configuration tables: reading and indexing them beside the bare library's parse of the same bytes, and a lookup.
//   ninja tables bench_tables && ./bench/bench_tables

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "engine/App.h"

using namespace KorvGame;
using google::protobuf::Message;

namespace {

// Every file's bytes, with the record that holds them.
struct File {
  std::string body;
  // Belongs to the table. It serves only as a pattern from which BareParse makes empty records of
  // the same type.
  const Message* record;
  ITable* table;
};

std::vector<File> ReadAll() {
  // The app has to be open before its folder is asked for below.
  App::Get().Open({.headless = true, .manualClock = true});
  std::vector<File> files;
  for (ITable* table : TableDataMgr::Instance()->All()) {
    // Binary, so that no byte is changed on the way. A file that can't be opened gives an empty
    // body and no error.
    std::ifstream in(App::Get().BuiltFolder() + "data/" + table->FileName(), std::ios::binary);
    files.push_back({std::string(std::istreambuf_iterator<char>(in), {}), &table->FileRecord(), table});
  }
  return files;
}
// Read at the first call and then kept, so all benchmarks of a run work on the same bytes.
const std::vector<File>& Files() {
  static const std::vector<File> files = ReadAll();
  return files;
}

void BareParse(benchmark::State& state) {
  size_t bytes = 0;
  for (auto& file : Files()) bytes += file.body.size();
  for (auto _ : state)
    for (auto& file : Files()) {
      // A new record for each parse, so making and freeing its memory counts too. The partial
      // parse doesn't fail over required fields that are absent.
      std::unique_ptr<Message> record(file.record->New());
      benchmark::DoNotOptimize(record->ParsePartialFromString(file.body));
    }
  state.SetBytesProcessed(int64_t(state.iterations() * bytes));
}
BENCHMARK(BareParse)->Unit(benchmark::kMillisecond);

void DecodeAndIndex(benchmark::State& state) {
  for (auto _ : state)
    for (auto& file : Files()) benchmark::DoNotOptimize(file.table->Decode(file.body));
}
BENCHMARK(DecodeAndIndex)->Unit(benchmark::kMillisecond);

void LookupByKey(benchmark::State& state) {
  // The tables are filled before the loop, so that only the lookup is timed.
  for (auto& file : Files()) file.table->Decode(file.body);
  int id = 0;
  // The ids go round from 1100001 to 1100005.
  for (auto _ : state) benchmark::DoNotOptimize(TableDataMgr::GetTable<ItemTable>()->GetData(1100001 + id++ % 5));
}
BENCHMARK(LookupByKey);

}  // namespace
