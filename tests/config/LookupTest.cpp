/*
 * Checks the lookups of the config tables against rows written out as text. Filled builds a table
 * from such rows, Refill loads other rows into an existing one, and LogLines catches what is
 * logged meanwhile. Ids turns the rows found into text, so that a single row, a list and a miss
 * can be compared alike. The first tests cover rules that tables share, such as keys, duplicates
 * and reloads; the later ones cover the columns and special cases of single tables. The exact log
 * text counts as part of the result, and so does silence.
 */
#include "Tables.h"
#include "config/ActivityTables.h"
#include "config/AllianceTables.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/GoldActivityTables.h"
#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/PlayerTables.h"
#include "config/PurchaseTables.h"
#include "config/PveTables.h"
#include "config/ScoutTables.h"
#include "config/SoldierTables.h"
#include "config/TaskTables.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "util/FromAbove.h"
#include "util/LuaEnvironment.h"
#include "util/Random.h"

using namespace KorvGame;
using namespace KorvGame::PB::Table;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Ids of what a lookup found, so that all of them can be compared in one way.
template <class T>
std::string Ids(const std::shared_ptr<T>& row) {
  // A missing row reads "none" while an empty list reads as an empty string, which keeps the two
  // kinds of miss apart.
  return row ? std::to_string(row->id()) : "none";
}
template <class T>
std::string Ids(const std::vector<T>& rows) {
  std::string ids;
  for (auto& row : rows) ids += (ids.empty() ? "" : " ") + Ids(row);
  return ids;
}

}  // namespace

TEST(Table, RepeatedNumbersArePackedOrNot) {
  const unsigned char packed[] = {0x0a, 0x0d, 8, 1, 0x10, 2, 0x18, 1, 0x20, 0, 0x2a, 3, 5, 6, 7};
  const unsigned char plain[] = {0x0a, 0x0e, 8, 1, 0x10, 2, 0x18, 1, 0x20, 0, 0x28, 5, 0x28, 6, 0x28, 7};
  for (std::string body :
       {std::string(std::begin(packed), std::end(packed)), std::string(std::begin(plain), std::end(plain))}) {
    WorldFuncTable table;
    ASSERT_TRUE(table.Decode(body));
    EXPECT_THAT(table.GetData(1)->button(), ElementsAre(5, 6, 7));
  }
}

TEST(Table, TheFirstRowOfAKeyKeepsIt) {
  LogLines log;
  // ID 5 comes twice. GetData keeps the first row, but the second still counts towards GetCount
  // and is still found by its ShopID.
  auto items = Filled<ItemTable>("row{ID:5 Type:1} row{ID:6} row{ID:5 Type:2 ShopID:9}");
  EXPECT_THAT(log.Take(), ElementsAre("ItemPB Already Exists ID = 5"));
  EXPECT_EQ(items->GetData(5)->type(), 1);
  EXPECT_EQ(items->GetCount(), 3);
  EXPECT_EQ(items->GetDataByShopID(9)->type(), 2);
  EXPECT_EQ(items->GetData(7), nullptr);
  EXPECT_THAT(log.Take(), ElementsAre("ItemPB ID=7 Not Find!"));
}

TEST(Table, KeysMayBeOtherColumns) {
  LogLines log;
  // Level is the key here, so 5 finds the row and its ID 1 does not. The report names the key
  // column too.
  auto costs = Filled<ReconCostTable>("row{ID:1 Level:5}");
  EXPECT_EQ(Ids(costs->GetData(5)), "1");
  EXPECT_EQ(costs->GetData(1), nullptr);
  EXPECT_EQ(Ids(Filled<MessageGroupTable>("row{ID:1 ContentType:317}")->GetData(317)), "1");
  EXPECT_EQ(Filled<LanguageTable>("row{Key:'Gold' English:'Gold'}")->GetData("Gold")->english(), "Gold");
  EXPECT_THAT(log.Take(), ElementsAre("ReconCostPB Level=1 Not Find!"));

  // A key name that can't be resolved is reported once, not once per row, and both rows are kept
  // all the same.
  struct Misnamed : TableBase<ItemPB, ItemData, Misnamed> {
    std::string GetKeyName() const override { return "Name"; }
  };
  auto misnamed = Filled<Misnamed>("row{ID:1} row{ID:2}");
  EXPECT_THAT(log.Take(), ElementsAre("ItemPB Is Not Find Name Property"));
  EXPECT_EQ(misnamed->GetCount(), 2);
  EXPECT_TRUE(misnamed->Decode(""));  // a file without rows is a good one
  EXPECT_THAT(log.Take(), IsEmpty());
  misnamed->LoadTable(nullptr);
  EXPECT_THAT(log.Take(), ElementsAre("ItemPB TableInit Error Data Is Null"));
}

TEST(Table, AScriptReplacesWhatAllTablesDoForOneAlone) {
  auto items = Filled<ItemTable>("row{ID:1}");
  auto shop = Filled<ShopTable>("row{ID:1}");
  LuaEnvironment lua;
  // The hotfix names ItemTable and must leave ShopTable alone: the shop's count stays 1, and of
  // the two Destroy calls below one reaches the script.
  lua.DoString(R"lua(
    emptied = 0
    hotfix("ItemTable", "GetCount", function() return 40 end)
    hotfix("ItemTable", "Destroy", function() emptied = emptied + 1; return own end))lua");
  EXPECT_EQ(items->GetCount(), 40);
  EXPECT_EQ(shop->GetCount(), 1);
  items->Destroy();
  shop->Destroy();
  lua.DoString("assert(emptied == 1)");

  items = Filled<ItemTable>("row{ID:1}");
  // A replacement can still run the shared Destroy through base. GetCount was replaced above, so
  // the check looks at the rows themselves.
  lua.DoString("hotfix('ItemTable', 'Destroy', function(self) base['TableBase<ItemPB>'].Destroy(self) end)");
  items->Destroy();
  EXPECT_TRUE(items->GetAllData().empty());
}

// A row that somebody keeps outlives its table; names of the first load don't lead into the second.
TEST(Table, AReloadServesNewRowsAndLeavesKeptOnesReadable) {
  auto args = Filled<ArgsTable>("row{ID:1 Name:'create_union' Value:'500'} row{ID:2 Name:'name_len' Value:'15'}");
  auto kept = args->GetDataByName("create_union");
  // The two names swap keys. An index left from the first load would lead create_union to key 1
  // and return 12 instead of 200.
  Refill(*args, "row{ID:1 Name:'name_len' Value:'12'} row{ID:2 Name:'create_union' Value:'200'}");
  EXPECT_EQ(args->GetDataByName("create_union")->value(), "200");
  args.reset();
  EXPECT_EQ(kept->value(), "500");

  auto rewards = Filled<RechargeActivityTable>(
      "row{ID:1 Cny:-1 Number:3} row{ID:2 Cny:-1 Number:1} row{ID:3 Cny:6} "
      "row{ID:1 Cny:-1 Number:2}");
  // Rows with Cny -1 in the order of Number: row 2 with 1, then row 1 with 3. The repeated ID 1 is
  // not listed again.
  EXPECT_EQ(Ids(rewards->GetNoLimitDataLst()), "2 1");
  Refill(*rewards, "row{ID:4 Cny:-1 Number:9} row{ID:2 Cny:-1 Number:7}");
  EXPECT_EQ(Ids(rewards->GetNoLimitDataLst()), "2 4");

  auto days =
      Filled<ActivitySevenTable>("row{ID:1 Day:3 Subtype:2} row{ID:2 Day:8 Subtype:1} row{ID:3 Day:3 Subtype:2}");
  // Rows 1 and 3 share Day 3 and Subtype 2, and so the same index. The refill has to replace this
  // list, not add to it.
  EXPECT_EQ(Ids(days->GetDataListByArrayIndex(7)), "1 3");
  Refill(*days, "row{ID:1 Day:3 Subtype:2}");
  EXPECT_EQ(Ids(days->GetDataListByArrayIndex(7)), "1");
  EXPECT_EQ(Ids(days->GetData(2)), "none");
}

TEST(Lookup, FindsRowsAndReportsMisses) {
  auto levels =
      Filled<BuildLvTable>("row{ID:1 BuildType:1 lv:0} row{ID:2 BuildType:1 lv:1} row{ID:3 BuildType:1 lv:1}");
  auto kinds = Filled<BuildTable>("row{ID:9 About:2} row{ID:3 About:2} row{ID:4 About:1}");
  auto attributes =
      Filled<AttributeTable>("row{ID:1 Index:'Power' ViewType:1} row{ID:1 Index:'VIP'} row{ID:2 Index:'Power'}");
  auto soldiers = Filled<SoldierTable>("row{ID:1 Type:2 Lv:1} row{ID:2 Type:2 Lv:2}");
  auto stages = Filled<PveStageTable>("row{ID:1 Group:1} row{ID:2 Group:1}");
  auto stars = Filled<PveStageRewardTable>("row{ID:1 Section:1}");
  auto marches = Filled<WorldQueueTable>("row{ID:9 Action:1001 Step:1} row{ID:2 Action:1001 Step:1}");
  auto shop = Filled<ShopTable>(
      "row{ID:1 SubType:1001 PropID{ItemID:7} NeedItem{ItemID:1100005 Count:30}} "
      "row{ID:2 PropID{ItemID:7} NeedItem{Count:10}}");
  auto towers = Filled<KingdomBuildTable>("row{ID:70001} row{ID:70002} row{ID:70004}");
  auto links = Filled<AIHelpLinkTable>("row{ID:1 UIPath:'Forum'} row{ID:2 PrefabPath:'Mail Panel'}");
  auto settings = Filled<AIHelpSettingTable>("row{ID:1 Name:' url\u3000'}");
  auto plan = Filled<UnionCityPlanTable>("row{ID:5 BuildID:40001} row{ID:6 BuildID:40001}");
  auto boxes = Filled<DailyTaskRewardTable>(
      "row{ID:1 Level:1 Points:60} row{ID:2 Level:1 Points:20} row{ID:3 Level:2 Points:60}");
  auto skills = Filled<LionSkillLvTable>("row{ID:709} row{ID:710} row{ID:7100}");
  auto tree = Filled<techtreeTable>("row{ID:1 UpgradePoint:10} row{ID:2 UpgradePoint:30}");
  auto payments = Filled<PaymentTable>(
      "row{ID:25 ProductType:2 Cny:'6'} row{ID:34 ProductType:4 Cny:'6' GpSku:'pack'} "
      "row{ID:35 ProductType:4 Cny:'6.0'}");
  // Points of 60, 20 and 60 leave each value once, in the order of first appearance and not
  // sorted.
  EXPECT_THAT(boxes->ScoreSection, ElementsAre(60, 20));

  // Starts after the filling, since attributes repeats ID 1 and that report would land in the
  // first check.
  LogLines log;
  // The lookup runs while the arguments are evaluated, so its reports are there when Take empties
  // the log. Each check sees the reports of its own lookup, and an empty report demands silence.
  auto expect = [&](const std::string& found, const std::string& expected, const std::string& report = "") {
    EXPECT_EQ(found, expected);
    EXPECT_EQ(testing::PrintToString(log.Take()),
              testing::PrintToString(report.empty() ? std::vector<std::string>() : std::vector{report}))
        << "looking for " << expected;
  };
  auto number = [](int n) { return std::to_string(n); };

  // Rows 2 and 3 both fit, and the earlier one wins.
  expect(Ids(levels->GetDataByTypeAndLv(1, 1)), "2");
  expect(Ids(levels->GetDataByTypeAndLv(19, 0)), "none", "BuildLvPB Type=19 Lv=0 Not Find!");
  expect(Ids(kinds->GetDataByAbout(2)), "9 3");
  expect(Ids(kinds->GetDataByAbout(7)), "", "BuildPB About=7 Not Find!");
  expect(Ids(attributes->GetDataByIndex("Power")), "1");
  expect(attributes->GetDataByIndex("VIP")->index(), "Power");  // names lead to keys, and the key is the first row's
  expect(Ids(attributes->GetDataByIndex("")), "none", "AttributePB Index= Not Find!");
  expect(Ids(attributes->GetDataByViewType(4)), "", "AttributePB ViewType=4 Not Find!");
  expect(Ids(soldiers->GetDataByType(2)), "1 2");
  // Unlike the lists above, a soldier type without rows is not reported.
  expect(Ids(soldiers->GetDataByType(5)), "");
  expect(number(stages->GetChapterStageNum(1)), "2");
  expect(number(stages->GetChapterStageNum(2)), "0", "PveStagePB Group=2 Not Find!");
  expect(Ids(stars->GetDataBySectionID(2)), "", "PveStageRewardPB section=2 Not Find!");
  expect(Ids(marches->GetDataByActionAndTargetOwner(1001, 1)), "9");
  expect(number(shop->GetMoneyByPropID(7)), "30");
  expect(number(shop->GetMoneyByPropID(8)), "0", "ShopPB PropID=8 Not Find!");
  // The towers follow neither ID nor file order: 70004 comes before 70002. The gap at 70003 is
  // reported and left out, not returned as a null row.
  expect(Ids(towers->GetResTowers()), "70001 70004 70002", "KingdomBuildPB ID=70003 Not Find!");
  expect(Ids(links->GetDataByPath("Mail Panel")), "2");
  expect(number(links->IsShowAIHelp("")), "0");
  expect(Ids(links->GetDataByID(7)), "none", "AIHelpLinkPB AIHelpLinkPB ID=7 Not Find!");
  // Blanks are cut from the stored name and from the wanted one, including the ideographic space
  // U+3000 and the no-break space U+00A0.
  expect(Ids(settings->GetDataByName("\u00a0url ")), "1");
  expect(Ids(plan->GetDataByBuildID(40001)), "5");
  expect(Ids(boxes->GetDataByLevelAndPoint(2, 60)), "3");
  expect(Ids(boxes->GetDataByLevelAndPoint(5, 20)), "none", "DailyTaskRewardPB level,point=5 Not Find!");
  // The key is the id followed by the level in at least two digits: 7 and 9 make 709, 7 and 10
  // make 710, 7 and 100 make 7100. The extreme pair below fits no key and is looked up as 0.
  expect(Ids(skills->GetDataByIdAndLevel(7, 9)) + Ids(skills->GetDataByIdAndLevel(7, 10)), "709710");
  expect(Ids(skills->GetDataByIdAndLevel(7, 100)), "7100");
  expect(Ids(skills->GetDataByIdAndLevel(INT_MIN, INT_MAX)), "none", "LionSkillLvPB ID=0 Not Find!");
  // GetID returns the last row whose UpgradePoint is reached: 9 is below 10 and gives 0, 10 gives
  // 1, 99 gives 2. The final 2 is GetMaxId, which answers 1 for an empty table.
  expect(number(tree->GetID(9)) + number(tree->GetID(10)) + number(tree->GetID(99)) + number(tree->GetMaxId()), "0122");
  expect(number(techtreeTable().GetMaxId()), "1");
  expect(number(payments->GetLevelByPrice("6")) + number(payments->GetLevelByPrice("7")), "40");
  Debuger::EnableLog = false;  // paid for and not found: written whatever the gate says
  expect(Ids(payments->GetBySku("nothing")), "none", "sku not find---->nothing");
}

TEST(Lookup, RangesOfARankingHoldBothTheirEnds) {
  auto ranges = Filled<ActivityPveRangeTable>(
      "row{ID:1 Type:1 Range:[1,1]} row{ID:2 Type:1 Range:[2,10]} row{ID:3 Type:1 "
      "Range:[10,20]} row{ID:4 Type:2 Range:5} row{ID:5 Type:2 Range:[1,9]}");
  // The value 10 lies in rows 2 and 3, and the earlier one wins. Row 4 has one number where two
  // are needed; that is reported and ends the search, although row 5 would hold the 5. Types 3 and
  // 4 both have no rows, yet only 3 is reported.
  struct {
    int type, value;
    const char *found, *report;
  } cases[] = {{1, 1, "1", ""},
               {1, 2, "2", ""},
               {1, 10, "2", ""},
               {1, 20, "3", ""},
               {1, 21, "none", "not find range! type->1value ->21"},
               {2, 5, "none", "ActivityPveRangePB para count not 2!! ID-->4"},
               {3, 1, "none", "not find range! type->3value ->1"},
               {4, 1, "none", ""}};
  for (auto& c : cases) {
    LogLines log;
    EXPECT_EQ(Ids(ranges->GetRangeIdByTypeAndValue(c.type, c.value)), c.found);
    EXPECT_EQ(log.lines, *c.report ? std::vector<std::string>{c.report} : std::vector<std::string>{});
  }
}

TEST(Lookup, AWheelsPrizesComeInTheOrderOfTheDraw) {
  auto wheel =
      Filled<GoldTurntableDropTable>("row{ID:1 GoodsID{ItemID:11 Count:2}} row{ID:2 GoodsID{ItemID:12 Count:1}}");
  LogLines log;
  // Rows come in the order asked for and may repeat: 2, 1, 2 give items 12, 11, 12. The unknown 9
  // is skipped and leaves two reports.
  auto items = wheel->GetItems({2, 9, 1, 2});
  ASSERT_EQ(items.size(), 3u);
  EXPECT_EQ(items[0].item_id(), 12);
  EXPECT_EQ(items[1].count(), 2);
  EXPECT_THAT(log.lines, ElementsAre("GoldTurntableDropPB ID=9 Not Find!", "GoldTurntableDropPB not find id == 9"));
}

TEST(Lookup, TheLastItemNamesABuff) {
  LogLines log;
  auto items = Filled<ItemTable>(
      "row{ID:1 Name:'small' GetBuff:'Shield'} row{ID:2 Name:'none'} row{ID:3 Name:'big' GetBuff:'Shield'}");
  EXPECT_THAT(log.lines, ElementsAre("Item Table buff has two item!!!! buff-->Shield"));
  EXPECT_EQ(items->GetBuffKey("Shield"), "big");
  EXPECT_EQ(items->GetBuffKey(""), "");
  // Destroy has to clear the buff names along with the rows.
  items->Destroy();
  EXPECT_EQ(items->GetBuffKey("Shield"), "");
}

TEST(Lookup, ALastNameFitsBesideTheFirst) {
  auto names = Filled<LastNameTable>("row{ID:1 Name:'LastName_long'} row{ID:2 Name:'LastName_short'}");
  // This hook and the one for Random are global, and the latter refers to the local draws. Both
  // must be put back before the test ends, and an ASSERT in between would return too early for
  // that.
  auto translate = std::exchange(FromAbove::XLAT, [](const std::string& key, bool, bool) {
    return std::string(key == "LastName_long" ? "Ironhand" : "\u00c9\u00f3\u00e9");  // 3 letters, 6 bytes
  });
  int draws = 0;
  auto chance = std::exchange(Random::Range, [&](int low, int high) { return low + draws++ % (high - low); });
  LogLines log;
  // Draws take the rows in turn. The first gives Ironhand, 8 letters and too long; the second has
  // 3 and fits. The limit counts letters, because the 6 bytes of that name would exceed it.
  EXPECT_EQ(names->RandLimit(3), "LastName_short");
  EXPECT_EQ(draws, 2);
  // No name fits into 2 letters, so after 100 more draws, 2 + 100 = 102, the search gives up and
  // returns a fixed name.
  EXPECT_EQ(names->RandLimit(2), "FirstName_091");
  EXPECT_EQ(draws, 102);
  EXPECT_EQ(LastNameTable().RandLimit(9), "");
  EXPECT_THAT(log.lines, ElementsAre("LastNameTable RandLimit() Random More 100, Limit 2",
                                     "LastNameTable Rand() Data Count Less Than 1"));
  Random::Range = chance;
  FromAbove::XLAT = translate;
}

TEST(Lookup, AGuideSceneNeedsItsPlaceAndItsBuilding) {
  auto guide = Filled<NewbieGuideTable>(
      "row{ID:1 Type:1 Scene:3 ParametOne:5} row{ID:2 Type:1 Scene:0 ParametOne:5} "
      "row{ID:3 Type:1 ParametOne:5 ParametTwo{Key:5 Value:10}}");
  KvField wanted;
  wanted.set_key(5), wanted.set_value(10);
  EXPECT_EQ(Ids(guide->GetDataByTypeAndParamet(1, 3, 5)), "1");
  EXPECT_EQ(Ids(guide->GetDataByTypeAndParamet(1, 0, 5)), "2");
  // Row 3 has no Scene, yet with ParametTwo given it is found for scene 3, ahead of row 1. With
  // the value 11 nothing fits, and there is no falling back to row 1.
  EXPECT_EQ(Ids(guide->GetDataByTypeAndParamet(1, 3, 5, &wanted)), "3");
  wanted.set_value(11);
  EXPECT_EQ(Ids(guide->GetDataByTypeAndParamet(1, 3, 5, &wanted)), "none");
}

TEST(Lookup, TheTowersCalendarNeedsThreeSteps) {
  struct {
    const char *rows, *report;
  } cases[] = {{"", "**ActivityResTowerTable** Error"},
               {"row{ID:1 State{} State{}}", "**ActivityResTowerTable** Error--cfg.State-->2"},
               {"row{ID:1 State{} State{} State{} StateKey:['a','b','c','d']}",
                "**ActivityResTowerTable** Error--cfg.StateKey-->4"},
               {"row{ID:1 State{} State{} State{} StateKey:['a','b','c']}", ""}};
  // One table serves all four cases. The counts of State and StateKey are checked during filling,
  // and GetOnlyCfg is null exactly when that left a report.
  ActivityResTowerTable table;
  for (auto& c : cases) {
    LogLines log;
    Refill(table, c.rows);
    EXPECT_EQ(log.lines, *c.report ? std::vector<std::string>{c.report} : std::vector<std::string>{});
    EXPECT_EQ(table.GetOnlyCfg() != nullptr, !*c.report);
  }
}
