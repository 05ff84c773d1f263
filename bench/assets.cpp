// Assets: a row from the pool, and a window that is opened for the first time.

#include <benchmark/benchmark.h>

#include "assets/AssetBundleManager.h"
#include "assets/PoolMgr.h"
#include "engine/App.h"

namespace KorvGame {
namespace {

constexpr const char *kRow = "Prefabs/UI/Common/CommonSlider",
                     *kCommon = "assets/art/resources_/prefabs/ui/common.assetpk";

class Assets : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State& state) override {
    App::Get().Open({.headless = true, .manualClock = true});
    ResourceMgr::AssetModel = LoadType::Assetbundle;
    row = ResourceMgr::Instance()->Load<SceneObject>(kRow);
    if (!row) state.SkipWithError("There are no packages; build the target packages");
  }
  void TearDown(benchmark::State&) override { App::Get().Close(); }
  SceneObject* row = nullptr;
};

BENCHMARK_F(Assets, RowFromPool)(benchmark::State& state) {
  for (auto _ : state) {
    SceneObject* taken = ResourceMgr::Instance()->LoadObject(kRow, PoolType::UI);
    ResourceMgr::Instance()->ReleaseObj(taken, PoolType::UI);
  }
}
BENCHMARK_F(Assets, NewRow)(benchmark::State& state) {
  for (auto _ : state) row->Copy()->DestroyNow();
}
// Read from its package anew: unpacked, parsed and laid out.
BENCHMARK_F(Assets, FirstLoad)(benchmark::State& state) {
  for (auto _ : state) {
    AssetBundleManager::FilesChanged({kCommon});
    ResourceMgr::Instance()->ForgetPackages({kCommon});
    benchmark::DoNotOptimize(ResourceMgr::Instance()->Load<SceneObject>(kRow));
  }
}

}  // namespace
}  // namespace KorvGame
