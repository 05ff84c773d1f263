/*
 * Drives the loading of the config tables with replies that the test controls. The fixture puts
 * its own get into the shared TableDataMgr::Source, which queues the requests, and a test answers
 * them in an order of its choosing. Load spreads its requests over frames, so tests run Frames
 * before they answer, while PreLoad and InitTable ask at once. A request's place in the queue
 * tells which table it is for.
 */
#include "../HeadlessApp.h"
#include "Tables.h"
#include "config/ItemTables.h"
#include "config/PlayerTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"

using namespace KorvGame;
using namespace KorvGame::PB::Table;
using testing::ElementsAre;

namespace {

// The registry with files that arrive when the test says so.
struct Loading : HeadlessApp {
  struct Request {
    std::string address;
    Delegate<void(const std::string*)> reply;
    // The body is lent to the reply for the length of the call. Null stands for a failed fetch and
    // can't be sent from here, so such a test calls reply itself.
    void Answer(const std::string& body = "") const { reply(&body); }
  };
  Loading() : before(TableDataMgr::Source) {
    TableDataMgr::Source.assetsFolder = "/assets/";
    TableDataMgr::Source.deviceFolder = "/device/";
    TableDataMgr::Source.get = [this](auto& address, auto reply) { requests.push_back({address, reply}); };
  }
  // Source outlives the fixture while its get holds this, so the copy taken before the
  // constructor's changes has to go back.
  ~Loading() override { TableDataMgr::Source = before; }

  TableDataMgr* tables = TableDataMgr::Instance();
  TableSource before;
  std::vector<Request> requests;
  std::vector<bool> results;
  std::vector<std::pair<int, int>> progress;
  Delegate<void(bool)> done{[this](bool ok) { results.push_back(ok); }};
  Delegate<void(int, int)> moved{[this](int loaded, int all) { progress.emplace_back(loaded, all); }};
};

}  // namespace

TEST_F(Loading, FourTablesComeFromTheAssetsBeforeTheLoginWindow) {
  TableDataMgr::Source.release = true;
  tables->PreLoad(done);
  ASSERT_EQ(requests.size(), 4u);
  EXPECT_EQ(requests[0].address, "/assets/data/languagepb.data");
  EXPECT_EQ(requests[1].address, "/assets/data/languagetwopb.data");
  EXPECT_EQ(requests[2].address, "/assets/data/soundspb.data");
  EXPECT_EQ(requests[3].address, "/assets/data/globalworldmappb.data");
  for (int i : {3, 1, 0}) requests[i].Answer();
  EXPECT_FALSE(tables->TablePreLoadComplete());
  requests[2].Answer();
  EXPECT_TRUE(tables->TablePreLoadComplete());
  EXPECT_THAT(results, ElementsAre(true));
}

TEST_F(Loading, EveryTableIsAskedForInItsFrameAndCountedWhenItArrives) {
  TableDataMgr::Source.release = true;
  tables->Load(done, moved);
  EXPECT_EQ(requests.size(), 0u);
  for (size_t frame = 1; frame <= 129; ++frame) {
    Frames();
    ASSERT_EQ(requests.size(), frame);
  }
  Frames(3);
  ASSERT_EQ(requests.size(), 129u);
  EXPECT_EQ(requests[0].address, "file:////device/data/languagepb.data");
  EXPECT_EQ(requests[31].address, "file:////device/data/worldalliancefuncdata.data");
  EXPECT_EQ(requests[128].address, "file:////device/data/goldturntablerewardpb.data");
  // Counts down from 128 to 1 and leaves 0 open, so 128 of 129 replies must not call done yet.
  for (size_t i = 129; i-- > 1;) requests[i].Answer();
  EXPECT_TRUE(results.empty());
  requests[0].Answer();
  EXPECT_THAT(results, ElementsAre(true));
  ASSERT_EQ(progress.size(), 129u);
  for (int i = 0; i < 129; ++i) EXPECT_EQ(progress[i], std::pair(i + 1, 129));
}

TEST_F(Loading, DamagedFilesAreReportedAndFetchedAnewNextTime) {
  int dropped = 0;
  TableDataMgr::Source.release = true;
  TableDataMgr::Source.onDamaged = [&] { ++dropped; };
  // Refuses the args table, which is request 2; it gets the same kind of report as the cut off
  // one.
  TableDataMgr::Source.isIntact = [](auto& file, auto&) { return file != "data/argspb.data"; };
  tables->Load(done, moved);
  Frames(129);
  LogLines log;
  requests[3].reply(nullptr);              // the file is not there,
  requests[13].Answer("\x0a\x7f");         // it is cut off,
  requests[2].Answer("\x0a\x02\x08\x01");  // or not what the manifest lists
  EXPECT_THAT(log.lines, ElementsAre("AttributePB TableLoad Error Path=file:////device/data/attributepb.data",
                                     "ItemPB Deserialize Error", "ArgsPB Deserialize Error"));
  for (size_t i = 0; i < 129; ++i)
    if (i != 2 && i != 3 && i != 13) requests[i].Answer();
  // One false per failed table, and the 126 good replies that follow add no true.
  EXPECT_THAT(results, ElementsAre(false, false, false));
  EXPECT_EQ(progress.back(), std::pair(126, 129));
  EXPECT_EQ(dropped, 3);
}

// Whoever returns to the login window while tables are still on their way starts over.
TEST_F(Loading, ANewLoadTakesThePlaceOfOneThatStillRuns) {
  tables->Load(done, moved);
  Frames(10);
  tables->Load(done, moved);
  Frames(129);
  // 10 requests of the first load and 129 of the second; the first must stop asking once it is
  // replaced. Request 12 is the second load's args table, 10 + 2.
  ASSERT_EQ(requests.size(), 139u);
  for (size_t i = 10; i < 139; ++i) requests[i].Answer(i == 12 ? FileOf<ArgsData>("argsPB{ID:1 Value:'new'}") : "");
  EXPECT_THAT(results, ElementsAre(true));
  // Late replies to the replaced load must change nothing: the args row stays new, and progress
  // stays at 129 entries instead of growing to 139.
  for (size_t i = 0; i < 10; ++i) requests[i].Answer(i == 2 ? FileOf<ArgsData>("argsPB{ID:1 Value:'old'}") : "");
  EXPECT_EQ(TableDataMgr::GetTable<ArgsTable>()->GetData(1)->value(), "new");
  EXPECT_THAT(results, ElementsAre(true));
  EXPECT_EQ(progress.size(), 129u);
}

TEST_F(Loading, ATableIsEmptyWhileItLoads) {
  auto* items = TableDataMgr::GetTable<ItemTable>();
  items->Decode(FileOf<ItemData>("itemPB{ID:1}"));
  items->InitTable(done, false);
  // The old row is gone as soon as InitTable asks, before the reply comes.
  EXPECT_EQ(items->GetCount(), 0);
  requests[0].Answer(FileOf<ItemData>("itemPB{ID:1} itemPB{ID:2}"));
  EXPECT_EQ(items->GetCount(), 2);
}

TEST_F(Loading, TheFirstTableOfAClassStaysAndUnknownOnesAreEmpty) {
  auto* items = TableDataMgr::GetTable<ItemTable>();
  tables->AddTable(std::make_shared<ItemTable>(), false);
  EXPECT_EQ(TableDataMgr::GetTable<ItemTable>(), items);
  // An unregistered class still gets a usable table, but rows decoded into it are not there on the
  // next call.
  TableDataMgr::GetTable<AIHelpSettingTable>()->Decode(FileOf<AIHelpSettingData>("aiHelpSettingPB{ID:1}"));
  EXPECT_EQ(TableDataMgr::GetTable<AIHelpSettingTable>()->GetCount(), 0);
}
