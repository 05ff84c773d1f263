/*
 * Makes, finds and loads the tables. Classes hand in a maker through Offer, and the constructor
 * makes a table for each name in kOrder, so the offers must come before the first instance.
 * PreLoad asks for the early tables together, while Load walks through all of them a frame at a
 * time. Both count the good replies in a shared counter and drop replies of a run that a newer one
 * has replaced. The dictionaries are static, so Find works without an instance.
 */
#include "config/TableDataMgr.h"

#include "engine/File.h"

namespace KorvGame {
namespace {

// Tables are loaded in this order.
constexpr std::string_view kOrder[] = {
    "LanguageTable",
    "LanguagetwoTable",
    "ArgsTable",
    "AttributeTable",
    "BuffTable",
    "BuildLvTable",
    "BuildPositionGroupTable",
    "BuildPositionTable",
    "BuildTable",
    "CityAnimationTable",
    "CityGainTable",
    "ErrorCodeTable",
    "HelpTable",
    "ItemTable",
    "MapAreaTable",
    "MessageGroupTable",
    "MonsterTable",
    "UnionGiftTable",
    "VipTable",
    "VipResTable",
    "ShopTable",
    "SoldierSkillTable",
    "SoldierTable",
    "SoundsTable",
    "SpriteNameTable",
    "StuffTable",
    "TaskTable",
    "WorldButtonTable",
    "WorldFuncTable",
    "WorldQueueFuncTable",
    "WorldIndividaulFuncTable",
    "WorldAllianceFuncTable",
    "WorldQueueTable",
    "WorldResTable",
    "WorldTable",
    "WorldBuildTable",
    "PermissionTable",
    "UnionGradeNumTable",
    "UnionNormalGradeTable",
    "UnionAoonuncementTable",
    "UnionShopTable",
    "UnionTechTypeTable",
    "UnionTechLevelTable",
    "SignInGiftTable",
    "NewbieGuideTable",
    "NewbieGuideSubTable",
    "NpcTable",
    "DailyTaskTable",
    "DailyTaskRewardTable",
    "TechTypeTable",
    "TechLevelTable",
    "LanguageTypeTable",
    "PlayerImageTable",
    "UnionCityPlanTable",
    "LionCharacterLvTable",
    "LionCharacterTable",
    "LionLvTable",
    "LionSkillLvTable",
    "LionSkillTypeTable",
    "LionTypeTable",
    "PveStageTable",
    "PveStageRewardTable",
    "PveStageRoadTable",
    "ActivityDataTable",
    "GoldActivityRewardTable",
    "GoldActivityTable",
    "HeroExpTable",
    "ReconItemTable",
    "SearchGradeTable",
    "EquipLvTable",
    "EquipPartTable",
    "TalentGroupTypeTable",
    "TalentTechLevelTable",
    "TalentTechTypeTable",
    "OverviewTable",
    "ClickableSkillTable",
    "WishTreeTable",
    "WishTreeTypeTable",
    "TradeTable",
    "WarningItemTable",
    "AIHelpLinkTable",
    "AIHelpLanguageTable",
    "FirstNameTable",
    "LastNameTable",
    "FilterTable",
    "PaymentTable",
    "PowerReward7dayTable",
    "CastleLvRewardTable",
    "AccumulativeSignTable",
    "KingdomBuildTable",
    "EventMallTable",
    "GlobalWorldMapTable",
    "techtreeTable",
    "TechtreeResTable",
    "EquipGroupTable",
    "OnLineGiftTable",
    "WelfareTable",
    "MonthCardTable",
    "FirstRechargeTable",
    "RechargeGoldTable",
    "DiscountsGiftDailyTable",
    "SuperGiftTable",
    "SuperGiftTypeTable",
    "ActivitySevenTable",
    "CurrencyBaseTable",
    "NewPlayerGiftTable",
    "GiftGradeTable",
    "OptionSetTable",
    "NotificationTypeTable",
    "DescTable",
    "ReconCostTable",
    "ActivityPveRangeTable",
    "ActivityPveRewardPointTable",
    "ActivityPveRewardRankTable",
    "SubscribeTypeTable",
    "ActivityResTowerTable",
    "UnionExpTable",
    "ActivityAccumulateCostTable",
    "RechargeActivityTable",
    "RechargeGoldActivityTable",
    "VideoTimeLineTable",
    "BuildGloryTable",
    "GuideTipsTable",
    "ShareRewardTable",
    "ActivityExchangeTable",
    "ChristmasSignInTable",
    "FestivalGiftTable",
    "GoldTurntableDropTable",
    "GoldTurntableRewardTable",
};
// There before the login window.
constexpr std::string_view kEarly[] = {"LanguageTable", "LanguagetwoTable", "SoundsTable", "GlobalWorldMapTable"};

// Joins the two ways to name a class: kOrder lists it as text, GetTable asks by tag.
struct Offered {
  const TypeTag* tag;
  TableDataMgr::Maker make;
};
// A static inside a function is made at its first use, so offers may arrive from other static
// objects in whatever order those are built.
std::map<std::string_view, Offered>& OfferedTables() {
  static std::map<std::string_view, Offered> tables;  // by the name of the class
  return tables;
}

}  // namespace

TableDataMgr::Tables TableDataMgr::_loadDict, TableDataMgr::_loadPreDict;

// Until told otherwise, each file passes the check and damage has no effect. There is no default
// for get, which must be set before PreLoad or Load; LoadNow does without it.
TableSource TableDataMgr::Source{
    .isIntact = [](const std::string&, const std::string&) { return true; },
    .onDamaged = [] {},
};

void TableDataMgr::Offer(const TypeTag* tag, Maker make) {
  // Keeps what follows the last colon, so KorvGame::PB::Table::ItemTable is filed as ItemTable.
  // Without a colon rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
  OfferedTables()[tag->name.substr(tag->name.rfind(':') + 1)] = {tag, make};
}

TableDataMgr::TableDataMgr() {
  for (std::string_view name : kOrder) {
    // Throws for a name that no class has offered, so a new entry in kOrder needs its offer too.
    const Offered& table = OfferedTables().at(name);
    AddTable(table.tag, table.make(), std::ranges::count(kEarly, name));
  }
  HOTFIX_CONSTRUCTED(this);
}

void TableDataMgr::AddTable(const TypeTag* tag, std::shared_ptr<ITable> data, bool isPre) {
  HOTFIX(this, tag, data, isPre);
  _loadDict.Add(tag, data);
  // The same object stands in both dictionaries, so Load empties and refills what PreLoad had
  // filled.
  if (isPre) _loadPreDict.Add(tag, data);
}

ITable* TableDataMgr::Find(const TypeTag* tag) {
  HOTFIX(tag);
  if (auto* table = _loadDict.Find(tag)) return table->get();
  // Kept apart from _loadDict, so these tables are neither loaded nor listed by All.
  static Tables unregistered;
  auto& table = unregistered[tag];
  if (table) table->Destroy();  // whatever somebody put into it: to the next one it is new
  // Runs the maker only while the place is empty; later calls get the same object, emptied. The
  // class must have been offered, as nothing else can fill the place.
  for (auto& [name, offered] : OfferedTables())
    if (!table && offered.tag == tag) table = offered.make();
  return table.get();
}

void TableDataMgr::PreLoad(Delegate<void(bool)> loadCallback) {
  HOTFIX(this, loadCallback);
  preLoadComplete_ = false;
  // Shared by the replies, which come in later frames when this call has long returned.
  auto count = std::make_shared<size_t>(0);
  const Delegate<void(bool)> reply{this, [=, this, load = ++preLoads_](bool ok) {
                                     if (load != preLoads_ || !loadCallback) return;
                                     // With four early tables the first three successes end here
                                     // and the fourth goes on. A failure isn't counted, so after
                                     // one the total is out of reach and true never follows.
                                     if (ok && ++*count < _loadPreDict.Size()) return;
                                     // Set before the answer, so a callback that asks
                                     // TablePreLoadComplete already sees true.
                                     if (ok) preLoadComplete_ = true;
                                     loadCallback(ok);
                                   }};
  // All are asked for in the same frame, unlike in Load.
  for (auto& [tag, table] : _loadPreDict) table->InitTable(reply, true);
}

void TableDataMgr::Load(Delegate<void(bool)> loadCallback, Delegate<void(int, int)> cbUpdateProgress) {
  HOTFIX(this, loadCallback, cbUpdateProgress);
  auto count = std::make_shared<size_t>(0);
  const int load = ++loads_;
  StartRoutine(LoadEach(this, load, {this, [=, this](bool ok) {
                                       // Replies of an older run would otherwise move the new
                                       // run's loading bar or end it.
                                       if (load != loads_) return;
                                       if (!ok) {
                                         // Only a release reads updated files from the device, so
                                         // only then is there something to discard.
                                         if (Source.release) Source.onDamaged();
                                         // The player is told in words, even if it is the texts that are damaged.
                                         for (auto& [tag, table] : _loadPreDict)
                                           if (auto own =
                                                   Engine::ReadFile(Source.assetsFolder + "data/" + table->FileName()))
                                             table->Decode(*own);
                                         // Comes after the early tables are filled again, so the
                                         // callback can already use their texts. The failed table
                                         // stays uncounted, which keeps this run from ever
                                         // answering true.
                                         return loadCallback(false);
                                       }
                                       // Progress goes out before the final answer: with 100
                                       // tables the last reply reports 100 of 100, then true.
                                       cbUpdateProgress(int(++*count), int(_loadDict.Size()));
                                       if (*count == _loadDict.Size()) loadCallback(true);
                                     }}));
}

// One table a frame, so that the loading bar moves on smoothly.
Routine TableDataMgr::LoadEach(Ref<TableDataMgr> mgr, int load, Delegate<void(bool)> reply) {
  HOTFIX_ROUTINE(mgr, load, reply);
  // A copy, because the dictionary may change or be cleared during the waits. Its shared pointers
  // also keep the tables alive until the loop ends.
  const Tables tables = _loadDict;
  for (auto& [tag, table] : tables) {
    co_await EndOfFrame{};
    // Asked anew after each wait, for meanwhile the manager may be gone or another Load begun. No
    // reply is sent then.
    if (!mgr || mgr->loads_ != load) co_return;
    table->InitTable(reply, false);
  }
}

std::vector<std::string> TableDataMgr::LoadNow(const std::string& folder) {
  HOTFIX(this, folder);
  std::vector<std::string> damaged;
  for (auto& [tag, table] : _loadDict) {
    // The folder must end in "/", as the name is simply appended.
    const auto body = Engine::ReadFile(folder + table->FileName());
    // Fills the table within this call, without isIntact or a callback. A bad file is noted and
    // the others are still read; its table keeps the rows it had.
    if (!body || !table->Decode(*body)) damaged.push_back(table->FileName());
  }
  return damaged;
}

std::vector<ITable*> TableDataMgr::All() const {
  HOTFIX(this);
  std::vector<ITable*> all;
  // Borrowed pointers: they hold only as long as something still owns the tables.
  for (auto& [tag, table] : _loadDict) all.push_back(table.get());
  return all;
}

void TableDataMgr::ClearAllTable() {
  HOTFIX(this);
  // The early tables live on in _loadPreDict, but GetTable doesn't look there: from now on it
  // gives an empty unregistered table instead. Rows that somebody still holds stay readable.
  _loadDict.Clear();
}

}  // namespace KorvGame
