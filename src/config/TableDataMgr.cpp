#include "config/TableDataMgr.h"

#include <fstream>
#include <iterator>

#include "engine/App.h"

class NpcTable;  // outside all namespaces, as scripts know it

namespace KorvGame::PB::Table {

using ::NpcTable;

template <class T>
std::shared_ptr<ITable> MakeTable();  // in the files of the tables

class AIHelpLanguageTable; class AIHelpLinkTable; class AIHelpSettingTable; class AccumulativeSignTable;
class ActivityAccumulateCostTable; class ActivityDataTable; class ActivityExchangeTable; class ActivityPveRangeTable;
class ActivityPveRewardPointTable; class ActivityPveRewardRankTable; class ActivityResTowerTable;
class ActivitySevenTable; class ArgsTable; class AttributeTable; class BuffTable; class BuildGloryTable;
class BuildLvTable; class BuildPositionGroupTable; class BuildPositionTable; class BuildTable;
class CastleLvRewardTable; class ChristmasSignInTable; class CityAnimationTable; class CityGainTable;
class ClickableSkillTable; class CurrencyBaseTable; class DailyTaskRewardTable; class DailyTaskTable; class DescTable;
class DiscountsGiftDailyTable; class EquipGroupTable; class EquipLvTable; class EquipPartTable; class ErrorCodeTable;
class EventMallTable; class FestivalGiftTable; class FilterTable; class FirstNameTable; class FirstRechargeTable;
class GiftGradeTable; class GlobalWorldMapTable; class GoldActivityRewardTable; class GoldActivityTable;
class GoldTurntableDropTable; class GoldTurntableRewardTable; class GuideTipsTable; class HelpTable;
class HeroExpTable; class ItemTable; class KingdomBuildTable; class LanguageTable; class LanguageTypeTable;
class LanguagetwoTable; class LastNameTable; class LionCharacterLvTable; class LionCharacterTable; class LionLvTable;
class LionSkillLvTable; class LionSkillTypeTable; class LionTypeTable; class MapAreaTable; class MessageGroupTable;
class MonsterTable; class MonthCardTable; class NewPlayerGiftTable; class NewbieGuideSubTable; class NewbieGuideTable;
class NotificationTypeTable; class OnLineGiftTable; class OptionSetTable; class OverviewTable;
class PaymentTable; class PermissionTable; class PlayerImageTable; class PowerReward7dayTable;
class PveStageRewardTable; class PveStageRoadTable; class PveStageTable; class RechargeActivityTable;
class RechargeGoldActivityTable; class RechargeGoldTable; class ReconCostTable; class ReconItemTable;
class SearchGradeTable; class ShareRewardTable; class ShopTable; class SignInGiftTable; class SoldierSkillTable;
class SoldierTable; class SoundsTable; class SpriteNameTable; class StuffTable; class SubscribeTypeTable;
class SuperGiftTable; class SuperGiftTypeTable; class TalentGroupTypeTable; class TalentTechLevelTable;
class TalentTechTypeTable; class TaskTable; class TechLevelTable; class TechTypeTable; class TechtreeResTable;
class TradeTable; class UnionAoonuncementTable; class UnionCityPlanTable; class UnionExpTable; class UnionGiftTable;
class UnionGradeNumTable; class UnionNormalGradeTable; class UnionShopTable; class UnionTechLevelTable;
class UnionTechTypeTable; class VideoTimeLineTable; class VipResTable; class VipTable; class WarningItemTable;
class WelfareTable; class WishTreeTable; class WishTreeTypeTable; class WorldAllianceFuncTable; class WorldBuildTable;
class WorldButtonTable; class WorldFuncTable; class WorldIndividaulFuncTable; class WorldQueueFuncTable;
class WorldQueueTable; class WorldResTable; class WorldTable; class techtreeTable;

}  // namespace KorvGame::PB::Table

namespace KorvGame {
namespace {

using namespace PB::Table;

struct Entry {
  const TypeTag* tag;
  std::shared_ptr<ITable> (*make)();
  bool early;
};
template <class T>
constexpr Entry Table{&kTypeTag<T>, &MakeTable<T>, false};
template <class T>
constexpr Entry Early{Table<T>.tag, Table<T>.make, true};

// Tables are loaded in this order. Early ones are there before the login window.
constexpr Entry kTables[] = {Early<LanguageTable>,
                             Early<LanguagetwoTable>,
                             Table<ArgsTable>,
                             Table<AttributeTable>,
                             Table<BuffTable>,
                             Table<BuildLvTable>,
                             Table<BuildPositionGroupTable>,
                             Table<BuildPositionTable>,
                             Table<BuildTable>,
                             Table<CityAnimationTable>,
                             Table<CityGainTable>,
                             Table<ErrorCodeTable>,
                             Table<HelpTable>,
                             Table<ItemTable>,
                             Table<MapAreaTable>,
                             Table<MessageGroupTable>,
                             Table<MonsterTable>,
                             Table<UnionGiftTable>,
                             Table<VipTable>,
                             Table<VipResTable>,
                             Table<ShopTable>,
                             Table<SoldierSkillTable>,
                             Table<SoldierTable>,
                             Early<SoundsTable>,
                             Table<SpriteNameTable>,
                             Table<StuffTable>,
                             Table<TaskTable>,
                             Table<WorldButtonTable>,
                             Table<WorldFuncTable>,
                             Table<WorldQueueFuncTable>,
                             Table<WorldIndividaulFuncTable>,
                             Table<WorldAllianceFuncTable>,
                             Table<WorldQueueTable>,
                             Table<WorldResTable>,
                             Table<WorldTable>,
                             Table<WorldBuildTable>,
                             Table<PermissionTable>,
                             Table<UnionGradeNumTable>,
                             Table<UnionNormalGradeTable>,
                             Table<UnionAoonuncementTable>,
                             Table<UnionShopTable>,
                             Table<UnionTechTypeTable>,
                             Table<UnionTechLevelTable>,
                             Table<SignInGiftTable>,
                             Table<NewbieGuideTable>,
                             Table<NewbieGuideSubTable>,
                             Table<NpcTable>,
                             Table<DailyTaskTable>,
                             Table<DailyTaskRewardTable>,
                             Table<TechTypeTable>,
                             Table<TechLevelTable>,
                             Table<LanguageTypeTable>,
                             Table<PlayerImageTable>,
                             Table<UnionCityPlanTable>,
                             Table<LionCharacterLvTable>,
                             Table<LionCharacterTable>,
                             Table<LionLvTable>,
                             Table<LionSkillLvTable>,
                             Table<LionSkillTypeTable>,
                             Table<LionTypeTable>,
                             Table<PveStageTable>,
                             Table<PveStageRewardTable>,
                             Table<PveStageRoadTable>,
                             Table<ActivityDataTable>,
                             Table<GoldActivityRewardTable>,
                             Table<GoldActivityTable>,
                             Table<HeroExpTable>,
                             Table<ReconItemTable>,
                             Table<SearchGradeTable>,
                             Table<EquipLvTable>,
                             Table<EquipPartTable>,
                             Table<TalentGroupTypeTable>,
                             Table<TalentTechLevelTable>,
                             Table<TalentTechTypeTable>,
                             Table<OverviewTable>,
                             Table<ClickableSkillTable>,
                             Table<WishTreeTable>,
                             Table<WishTreeTypeTable>,
                             Table<TradeTable>,
                             Table<WarningItemTable>,
                             Table<AIHelpLinkTable>,
                             Table<AIHelpLanguageTable>,
                             Table<FirstNameTable>,
                             Table<LastNameTable>,
                             Table<FilterTable>,
                             Table<PaymentTable>,
                             Table<PowerReward7dayTable>,
                             Table<CastleLvRewardTable>,
                             Table<AccumulativeSignTable>,
                             Table<KingdomBuildTable>,
                             Table<EventMallTable>,
                             Early<GlobalWorldMapTable>,
                             Table<techtreeTable>,
                             Table<TechtreeResTable>,
                             Table<EquipGroupTable>,
                             Table<OnLineGiftTable>,
                             Table<WelfareTable>,
                             Table<MonthCardTable>,
                             Table<FirstRechargeTable>,
                             Table<RechargeGoldTable>,
                             Table<DiscountsGiftDailyTable>,
                             Table<SuperGiftTable>,
                             Table<SuperGiftTypeTable>,
                             Table<ActivitySevenTable>,
                             Table<CurrencyBaseTable>,
                             Table<NewPlayerGiftTable>,
                             Table<GiftGradeTable>,
                             Table<OptionSetTable>,
                             Table<NotificationTypeTable>,
                             Table<DescTable>,
                             Table<ReconCostTable>,
                             Table<ActivityPveRangeTable>,
                             Table<ActivityPveRewardPointTable>,
                             Table<ActivityPveRewardRankTable>,
                             Table<SubscribeTypeTable>,
                             Table<ActivityResTowerTable>,
                             Table<UnionExpTable>,
                             Table<ActivityAccumulateCostTable>,
                             Table<RechargeActivityTable>,
                             Table<RechargeGoldActivityTable>,
                             Table<VideoTimeLineTable>,
                             Table<BuildGloryTable>,
                             Table<GuideTipsTable>,
                             Table<ShareRewardTable>,
                             Table<ActivityExchangeTable>,
                             Table<ChristmasSignInTable>,
                             Table<FestivalGiftTable>,
                             Table<GoldTurntableDropTable>,
                             Table<GoldTurntableRewardTable>};
// Not part of the game's data.
constexpr Entry kUnregistered[] = {Table<AIHelpSettingTable>};

std::unique_ptr<std::string> ReadFile(std::string_view path) {
  if (path.starts_with("file:///")) path.remove_prefix(7);
  std::ifstream file{std::string(path), std::ios::binary};
  if (!file) return nullptr;
  return std::make_unique<std::string>(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
}

}  // namespace

TableDataMgr::Tables TableDataMgr::_loadDict, TableDataMgr::_loadPreDict;

TableSource TableDataMgr::Source{
    .get =
        [](const std::string& address, Delegate<void(const std::string*)> reply) {
          App::Get().CallNextFrame([=] { reply(ReadFile(address).get()); });
        },
    .isIntact = [](const std::string&, const std::string&) { return true; },
    .onDamaged = [] {},
};

TableDataMgr::TableDataMgr() {
  for (const Entry& entry : kTables) {
    if (_loadDict.Contains(entry.tag)) continue;
    _loadDict.Set(entry.tag, entry.make());
    if (entry.early) _loadPreDict.Add(entry.tag, *_loadDict.Find(entry.tag));
  }
  HOTFIX_CONSTRUCTED(this);
}

ITable* TableDataMgr::Find(const TypeTag* tag) {
  HOTFIX(tag);
  if (auto* table = _loadDict.Find(tag)) return table->get();
  static Tables unregistered;
  if (auto* table = unregistered.Find(tag)) return table->get();
  for (std::span<const Entry> entries : {std::span<const Entry>(kTables), std::span<const Entry>(kUnregistered)})
    for (const Entry& entry : entries)
      if (entry.tag == tag) return (unregistered[tag] = entry.make()).get();
  return nullptr;
}

void TableDataMgr::PreLoad(Delegate<void(bool)> loadCallback) {
  HOTFIX(this, loadCallback);
  preLoadComplete_ = false;
  auto count = std::make_shared<size_t>(0);
  const Delegate<void(bool)> reply{this, [=, this, load = ++preLoads_](bool ok) {
                                     if (load != preLoads_ || !loadCallback) return;
                                     if (ok && ++*count < _loadPreDict.Size()) return;
                                     if (ok) preLoadComplete_ = true;
                                     loadCallback(ok);
                                   }};
  for (auto& [tag, table] : _loadPreDict) table->InitTable(reply, true);
}

void TableDataMgr::Load(Delegate<void(bool)> loadCallback, Delegate<void(int, int)> cbUpdateProgress) {
  HOTFIX(this, loadCallback, cbUpdateProgress);
  auto count = std::make_shared<size_t>(0);
  const int load = ++loads_;
  StartRoutine(LoadEach(this, load, {this, [=, this](bool ok) {
                                       if (load != loads_) return;
                                       if (!ok) {
                                         if (Source.release) Source.onDamaged();
                                         return loadCallback(false);
                                       }
                                       cbUpdateProgress(int(++*count), int(_loadDict.Size()));
                                       if (*count == _loadDict.Size()) loadCallback(true);
                                     }}));
}

// One table a frame, so that the loading bar moves on smoothly.
Routine TableDataMgr::LoadEach(Ref<TableDataMgr> mgr, int load, Delegate<void(bool)> reply) {
  const Tables tables = _loadDict;
  for (auto& [tag, table] : tables) {
    co_await EndOfFrame{};
    if (!mgr || mgr->loads_ != load) co_return;
    table->InitTable(reply, false);
  }
}

std::vector<std::string> TableDataMgr::LoadNow(const std::string& folder) {
  HOTFIX(this, folder);
  std::vector<std::string> damaged;
  for (auto& [tag, table] : _loadDict) {
    auto body = ReadFile(folder + table->FileName());
    if (!body || !table->Decode(*body)) damaged.push_back(table->FileName());
  }
  return damaged;
}

void TableDataMgr::ClearAllTable() {
  HOTFIX(this);
  _loadDict.Clear();
}

}  // namespace KorvGame
