// What the player's own windows cost: a bag of 500 kinds, one change in it, and the largest tree of research.

#include <benchmark/benchmark.h>

#include "app/Game.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "engine/App.h"
#include "model/player/BagDataCenter.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/TechNotifyPublic.h"
#include "scenes/SceneMgr.h"
#include "services/LocalServices.h"
#include "ui/UIMgr.h"
#include "util/Settings.h"

using namespace KorvGame;

namespace {

constexpr int kKinds = 500, kFirstKind = 9000000;

void Go(double seconds) {
  for (int frames = int(seconds * 60); frames > 0; --frames) App::Get().Advance(1 / 60.);
}

struct Played {
  Played() {
    App::Get().Open({.headless = true, .manualClock = true});
    Settings::Use("develop");
    Settings::Set("LocalServices", "yes");
    Settings::Set("GameLogin", "Token");
    Settings::Set("UseLog", "no");
    game.emplace();
    while (SceneMgr::Instance()->CurrSceneType() != SceneType::City) Go(0.1);
    Go(1);
  }
  ~Played() {
    AppFacade::Instance()->RemoveCityMediator();
    game.reset();
    App::Get().Close();
  }
  std::optional<Game> game;
};

// All on the first tab.
void FillBag() {
  auto* table = TableDataMgr::GetTable<ItemTable>();
  PB::Table::ItemData rows;
  for (const auto& row : table->GetAllData()) *rows.add_itempb() = *row;
  Received<ItemsField> held;
  for (int id = kFirstKind; id < kFirstKind + kKinds; ++id) {
    (*rows.add_itempb() = *table->GetData(1101101)).set_id(id);
    ItemsField* item = held.Add();
    item->set_item_id(id);
    item->set_count(5);
  }
  table->LoadTable(std::make_shared<PB::Table::ItemData>(rows));
  BagDataCenter::Instance()->NetInitBagData(held);
}

void Close(benchmark::State& state, const char* window) {
  state.PauseTiming();
  Go(0.2);
  UIMgr::Instance()->PopUI(UIMgr::Instance()->Find(window), UIMgr::Layer::UI);
  Go(0.2);
  state.ResumeTiming();
}

void OpenBag(benchmark::State& state) {
  Played played;
  FillBag();
  for (auto _ : state) {
    AppFacade::Instance()->SendNotification(BagNotifyPublic::OpenBagShopMainWindow);
    Close(state, "BagShopMain Panel");
  }
}
BENCHMARK(OpenBag)->Unit(benchmark::kMillisecond)->Iterations(10);

void ChangeInOpenBag(benchmark::State& state) {
  Played played;
  FillBag();
  AppFacade::Instance()->SendNotification(BagNotifyPublic::OpenBagShopMainWindow);
  Go(0.5);
  Received<ItemsField> change;
  change.Add()->set_item_id(kFirstKind);
  change[0].set_count(1);
  for (auto _ : state) BagDataCenter::Instance()->UpdateItem(change);
}
BENCHMARK(ChangeInOpenBag)->Unit(benchmark::kMillisecond)->Iterations(50);

void OpenTree(benchmark::State& state) {
  Played played;
  for (auto _ : state) {
    AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowTechTreeWindow, 3);
    AppFacade::Instance()->SendNotification(TechNotifyPublic::RefreshTechTree);  // as the server's list would
    Close(state, "TechTree Panel");
  }
}
BENCHMARK(OpenTree)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
