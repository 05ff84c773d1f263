// What the player's own windows cost: a bag of 500 kinds, one change in it, and the largest tree of research.

#include "Playing.h"
#include "config/TableDataMgr.h"
#include "model/player/BagDataCenter.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/TechNotifyPublic.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

namespace {

// The new ids run from 9000000 to 9000499. Were one of them in the table already, it would stand
// twice among the rows loaded below.
constexpr int kKinds = 500, kFirstKind = 9000000;

// All on the first tab.
void FillBag() {
  // The old rows are copied and loaded again together with the new ones, so the items the player
  // already had remain known.
  auto* table = TableDataMgr::GetTable<ItemTable>();
  PB::Table::ItemData rows;
  for (const auto& row : table->GetAllData()) *rows.add_itempb() = *row;
  Received<ItemsField> held;
  // Each new kind is a copy of one existing item under another id, which is what puts them all on
  // the same tab. That item must be in the table, as the result of the lookup is dereferenced
  // unchecked.
  for (int id = kFirstKind; id < kFirstKind + kKinds; ++id) {
    (*rows.add_itempb() = *table->GetData(1101101)).set_id(id);
    ItemsField* item = held.Add();
    item->set_item_id(id);
    item->set_count(5);
  }
  // Before the bag is filled, so that each id in it already has its row.
  table->LoadTable(std::make_shared<PB::Table::ItemData>(rows));
  BagDataCenter::Instance()->NetInitBagData(held);
}

void OpenBag(benchmark::State& state) {
  const Playing playing;
  FillBag();
  const auto open = [] { AppFacade::Instance()->SendNotification(BagNotifyPublic::OpenBagShopMainWindow); };
  MeasureOpenings(state, open, Popping("BagShopMain Panel"));
}
BENCHMARK(OpenBag)->Unit(benchmark::kMillisecond)->Iterations(10);

void ChangeInOpenBag(benchmark::State& state) {
  const Playing playing;
  FillBag();
  AppFacade::Instance()->SendNotification(BagNotifyPublic::OpenBagShopMainWindow);
  // Lets the window finish opening outside the measurement.
  Go(0.5);
  Received<ItemsField> change;
  change.Add()->set_item_id(kFirstKind);
  change[0].set_count(1);
  // The same change goes in each time: count 1 for the first kind, which was filled with 5. No
  // frame runs in between, so the time is that of the update call alone.
  for (auto _ : state) BagDataCenter::Instance()->UpdateItem(change);
}
BENCHMARK(ChangeInOpenBag)->Unit(benchmark::kMillisecond)->Iterations(50);

void OpenTree(benchmark::State& state) {
  const Playing playing;
  // The window is called up before the refresh, so that it is there to take it.
  const auto open = [] {
    AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowTechTreeWindow, 3);
    AppFacade::Instance()->SendNotification(TechNotifyPublic::RefreshTechTree);  // as the server's list would
  };
  MeasureOpenings(state, open, Popping("TechTree Panel"));
}
BENCHMARK(OpenTree)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
