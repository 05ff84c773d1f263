// The rows that the game ships: every file loads without a complaint, every row that another one names is there, and
// so are the rows that code asks for by number. Whoever adds a column that names something adds it here.

#include <filesystem>
#include <fstream>
#include <set>

#include "../HeadlessApp.h"
#include "Tables.h"
#include "TestPaths.h"
#include "config/ActivityTables.h"
#include "config/AllianceTables.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/GoldActivityTables.h"
#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/PveTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "config/TextTables.h"
#include "config/WelfareTables.h"

using namespace KorvGame;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

// Columns by what they name. "?" also allows nothing (0, -1 or an empty text); "|," takes the first of the "," fields
// of every "|" entry.
const std::pair<const char*, const char*> kLinks[] = {
    {"ItemPB.ID",
     "ItemField.ItemID EquipLvPB.ID EquipLvPB.NeedItems|, EquipLvPB.NeedEquip|,? UnionShopPB.Itemid TradePB.ID "
     "WishTreeTypePB.Icon WishTreePB.ResStart|, DailyTaskRewardPB.Reward|, MonsterPB.ViewDrop PveStageRewardPB.Reward "
     "DonateField.ItemID WorldResPB.Type MonsterPB.FirstDrop NewPlayerGiftPB.Gift OnLineGiftPB.Gift SignInGiftPB.Gift "
     "HeroExpPB.Reward? "
     "LionLvPB.Reward? TalentGroupTypePB.OpenNeed,?"},
    {"ShopPB.ID", "ItemPB.ShopID?"},
    {"ItemPB.Subtypes", "CityGainPB.ItemSubtypes"},
    {"BuffPB.Name", "ItemPB.GetBuff?"},
    {"BuffPB.Type", "CityGainPB.ID BuffPB.MutexType?"},
    {"AttributePB.Index",
     "AddAttributeField.Name EquipGroupAddAttr.attr_name EquipLvPB.Attrs|, TalentTechLevelPB.Attr, BuildGloryPB.Info "
     "BuildLvPB.BaseBuildInfor|? BuildLvPB.MoreBuildInfor|? BuildLvPB.BuildingUpgradingAttributes "
     "AttributePB.MultiplicativeAdd|?"},
    {"AttributePB.Name", "VipResPB.Attri TechtreeResPB.Attri"},
    {"BuildPB.ID", "BuildLvPB.BuildType BuildGloryPB.Type"},
    {"BuildLvPB.ID", "BuildLvPB.NextID? BuildLvPB.NeedBuild BuildGloryPB.NeedBuild TechLevelPB.NeedOtherConditions"},
    {"BuildPositionPB.About", "BuildPB.About"},
    {"BuildPB.About", "BuildPositionPB.About"},
    {"BuildPositionGroupPB.ID", "BuildPositionPB.Group?"},
    {"WorldButtonPB.ID",
     "BuildPB.FreeButton BuildPB.ProductingButton BuildPB.BuildingButton WorldFuncPB.Button WorldAllianceFuncPB.Button "
     "WorldQueueFuncPB.Button WorldQueuePB.Button"},
    {"SoundsPB.ID", "BuildPB.Sound"},
    {"WorldPB.ID", "WorldResPB.ID WorldBuildPB.ID KingdomBuildPB.ID MonsterPB.ID UnionCityPlanPB.BuildID"},
    {"SoldierPB.ID", "TroopsField.SoldierID PveStagePB.Mode PveStagePB.Monster|,"},
    {"SoldierSkillPB.ID", "SoldierPB.Skill1? SoldierPB.Skill2? SoldierPB.Skill3?"},
    {"PveStagePB.ID", "PveStageRewardPB.Section ActivityPveRewardRankPB.CheckPoint"},
    {"ActivityPveRangePB.ID", "ActivityPveRewardPointPB.Level ActivityPveRewardRankPB.Level"},
    {"PaymentPB.ID",
     "RechargeGoldPB.ID FirstRechargePB.ID MonthCardPB.ID SuperGiftPB.ID DiscountsGiftDailyPB.ID SubscribeTypePB.ID "
     "EventMallPB.ID FestivalGiftPB.ID"},
    {"PaymentPB.Cny", "RechargeAccumulativePB.Cny?"},
    {"CurrencyBasePB.StandardPrice", "PaymentPB.Price"},
    {"SuperGiftTypePB.Type", "SuperGiftPB.Type"},
    {"TechTypePB.TechID", "TechTypePB.ChildNode"},
    {"TechLevelPB.ID", "TechTypePB.OpenTech"},
    {"UnionTechTypePB.TechID", "UnionTechTypePB.ChildNode"},
    {"TalentTechTypePB.ID", "TalentTechTypePB.ChildNode|? TalentTechTypePB.FatherNode|? ClickableSkillPB.TalentTechID"},
    {"LionCharacterPB.ID", "LionCharacterLvPB.Type LionTypePB.InitCharacter"},
    {"LionSkillTypePB.ID", "LionLvPB.UnlockSkillID? LionSkillLvPB.Type"},
    {"EquipPartPB.Type", "EquipLvPB.PartType"},
    {"EquipLvPB.ID", "EquipGroupPB.EquipId"},
    {"UnionNormalGradePB.ID", "UnionGradeNumPB.Num"},
    {"UnionPermissionPB.ID", "UnionNormalGradePB.Permission UnionNormalGradePB.LookPermission"},
    {"ActivityDataPB.ID", "ActivityExchangePB.Type ActivityAccumulateCostPB.Type ActivityResTowerPB.ID"},
    {"GoldActivityPB.Type", "GoldActivityRewardPB.SubType?"},
    {"TaskPB.ID", "TaskPB.Nextid"},
    {"NotificationTypePB.ID", "NotificationTypePB.NotificationType"},
    {"NewbieGuideSubPB.ID", "NewbieGuidePB.Item"},
    {"LanguagePB.Key",
     "ErrorCodePB.Content DescPB.DescKey BuildPB.Name BuildPB.Txt BuildLvPB.BaseInforDesc|? "
     "BuildLvPB.BuildingUpgradText? "
     "CityGainPB.Name CityGainPB.Desc BuffPB.Name OverviewPB.NameKey FirstNamePB.Name LastNamePB.Name "
     "NotificationTypePB.Name NotificationTypePB.Desc OptionSetPB.Subject_key OptionSetPB.Desc_key VideoTimeLinePB.Key "
     "KvString.Key KvString.Value SoldierPB.Name? SoldierPB.Unlockedlv SoldierSkillPB.Name SoldierSkillPB.Desc "
     "AttributePB.Name AttributePB.Index MonsterPB.Dic NpcPB.Name PveStagePB.BattleName GoldActivityPB.Desc "
     "GoldActivityPB.StageName GoldActivityRewardPB.Name ItemPB.Name ItemPB.Txt ItemPB.Tips? PaymentPB.ProductName "
     "SubscribeTypePB.Name SuperGiftPB.GiftName SuperGiftPB.GiftNote SuperGiftTypePB.GiftTypeName "
     "DiscountsGiftDailyPB.GiftName DiscountsGiftDailyPB.GiftNote RechargeGoldPB.Key FirstRechargePB.Desc "
     "MonthCardPB.CardName MonthCardPB.Desc WorldPB.Name WorldButtonPB.Name WorldQueuePB.Text MessageGroupPB.Title? "
     "MessageGroupPB.Title3? MessageGroupPB.MinInfo? MessageGroupPB.Info? EventPromptPB.Key UnionGiftPB.GiftName "
     "UnionGiftPB.GiftNote UnionTechLevelPB.OpenDesc UnionTechTypePB.NameKey UnionTechTypePB.DescKey "
     "UnionPermissionPB.Desc ActivityResTowerPB.StateKey TaskPB.ShortNote TaskPB.Note DailyTaskPB.Name "
     "DailyTaskPB.FeaturesNote DailyTaskPB.TaskNote NewbieGuideSubPB.Tips? GuideTipsPB.key TechTypePB.NameKey "
     "TechTypePB.DescKey TalentTechTypePB.NameKey TalentTechTypePB.DescKey ClickableSkillPB.Name "
     "ClickableSkillPB.SkillDesc "
     "LionCharacterPB.Name LionSkillTypePB.Name EquipGroupPB.Key1 EquipGroupPB.Key2 ActivityDataPB.Name "
     "ActivityDataPB.Desc "
     "ActivityDataPB.InProgress ActivityDataPB.AdvanceNoticeKey ActivityDataPB.FinishedShowKey "
     "ActivitySevenPB.Typetxt_key "
     "ActivitySevenPB.SubKey ActivityAccumulateCostPB.key GiftGradePB.Name GiftGradePB.Note WishTreeTypePB.WishingTips "
     "NewPlayerGiftPB.Name SignInGiftPB.Day WelfarePB.Name WelfarePB.Desc"},
};

// What the fields of a constant's entries name.
const std::pair<const char*, std::vector<const char*>> kConstants[] = {
    {"marchrecall", {"ItemPB.ID"}},
    {"recall_group_cfg_id", {"ItemPB.ID"}},
    {"power_into_item_cfg_id", {"ItemPB.ID"}},
    {"spy_magic_ore_item", {"ItemPB.ID"}},
    {"talent_reset", {"ItemPB.ID"}},
    {"activation_price", {"ItemPB.ID"}},
    {"guide_soldiers_reward", {"ItemPB.ID"}},
    {"resource_exchange_payitem", {"ItemPB.ID"}},
    {"build_res_reduce_without", {"ItemPB.ID", "ItemPB.ID"}},
    {"magic_investment_march_soldier", {"SoldierPB.ID"}},
    {"resbuild_upspeed_items", {"BuildPB.ID", "ItemPB.ID"}},
    {"resbuild_produce_items", {"BuildPB.ID", "ItemPB.ID", "AttributePB.ID", "AttributePB.ID"}},
    {"restower_king_buff", {"ItemPB.ID", "AttributePB.Index"}},
    {"quick_produce_item", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"trace_at_once_item_type", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"trap_at_one_item_type", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"heal_item_type", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"research_item_type", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"forge_equip_item_type", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"marchspeedup", {"ItemPB.Type", "ItemPB.Subtypes"}},
    {"rally_marchspeedup", {"ItemPB.Type", "ItemPB.Subtypes"}},
};

// Rows that code asks for by number: "a-b" stands for all between.
const std::pair<const char*, const char*> kAskedFor[] = {
    {"LanguageTypePB.ID", "1-16"},
    {"BuildPB.ID", "1-23 25 27 28 31-35"},
    {"OverviewPB.ID", "101-119"},
    {"CityAnimationPB.ID", "4-6"},
    {"ItemPB.ID",
     "1100001-1100017 1100022-1100026 1101109 1102005 1102011 1102017 1102029 1102031 1103045-1103047 1103071 "
     "1103075 1104060"},
    {"AttributePB.ID",
     "10001-10005 10012-10021 10023 10024 10048-10051 20001 20009 20012 20013 20016 20018 20020-20025 "
     "20027-20032 20041 20046 20047 20049 20052-20054 20058 30002 30009 30010 30032 40001-40004 40007 40008"},
    {"AttributePB.Index", "UnlockCavalryLv UnlockInfantryLv UnlockBowmanLv UnlockVehicleLv UnlockTrapLv"},
    {"SoldierPB.ID", "2060001 2070001 2080001"},
    {"BuffPB.ID", "1202004"},
    {"WorldPB.ID", "20001-20030"},
    {"WorldFuncPB.ID", "1"},
    {"KingdomBuildPB.ID", "70001-70004 80001"},
    {"EventPromptPB.ID", "1-4"},
    {"UnionPermissionPB.ID", "101-123"},
    {"UnionNormalGradePB.ID", "101-104"},
    {"TalentGroupTypePB.ID", "1-3"},
    {"TalentTechTypePB.Tree", "1-3"},
    {"EquipPartPB.ID", "201-206"},
    {"GiftGradePB.ID", "1-4"},
    {"OnLineGiftPB.Level", "9 14"},
    {"EventMallPB.Type", "8"},
    {"FirstRechargePB.ID", "10100001 10100002"},
    {"AIHelpLinkPB.UIPath", "SystemService GameForum GameDescription HelpBar"},
    {"SoundsPB.ID", "1-15 17-22 27-53 55-57 59-69 72 74-77 82-102"},
    {"ActivityDataPB.ID", "1-11 21-30 32-41"},
    // What marches do is named by MarchActionType.
    {"LanguagePB.Key",
     "Collection Attack Recon LaunchRallyAttack PartakeRally PartakeRallyAttack Reinforce Trade Occupy UnionGarrison "
     "MagicMineGarrison MagicMineInvestment StorageResources UnionConstruct UnionDismantle OccupyThrone Repairing "
     "CasterGroupAidOut ActorGroupAidTo ActorGroupAidOut BeginGroupMonster JoinGroupMonster"},
    {"ArgsPB.Name",
     "free_move_castle_lv Share_Country power_into_item_cfg_id fund_garrison_reward_rate magic_max investment_limit "
     "MagicCharge_Integral clear_donate_cd_per_gold scientific_tree_unlock_lv ModifyGuildName ModifyGuildAbbreviation "
     "create_union modify_union_name recall_group_cfg_id marchrecall wall_recovery_pay wall_pay_recovery_num "
     "wall_outfire_pay wall_recovery_time wall_fire_reduce_time restowerburn_walldef_desc_time "
     "magic_investment_march_soldier restower_move_limit guide_soldiers_reward_number max_kill_monster_level "
     "speed_produce "
     "speed_train speed_research buid_reduce_lv_condition build_glory_level unlock_alliance name_len "
     "unlock_members_online "
     "unlock_leaderboard exchange_time_a exchange_time_b exchange_time_c exchange_time_d build_time_reduce "
     "build_res_reduce announcement_speed res_field_notify_threshold Throne_Open ResourceTower "
     "gold_turntable_consume_gold "
     "spy_magic_ore_item marchspeedup rally_marchspeedup activation_price talent_reset resource_exchange_payitem "
     "resbuild_upspeed_items guide_soldiers_reward ReplaceTheLord_Tips Restower_Fight_Rule_Show "
     "trace_at_once_item_type "
     "trap_at_one_item_type heal_item_type research_item_type quick_produce_item forge_equip_item_type "
     "resbuild_produce_items restower_king_buff build_res_reduce_without"},
};

// Empty parts in the middle are kept, but an empty text gives no parts and a separator at the end
// adds none: "1||2|" becomes "1", "" and "2". The column lists above rely on a single blank
// between names, also where one string literal continues in the next.
std::vector<std::string> Split(const std::string& text, char at) {
  std::vector<std::string> parts;
  std::stringstream in(text);
  for (std::string part; std::getline(in, part, at);) parts.push_back(part);
  return parts;
}

// Every value of every column in the shipped files, under "Record.Column"; records inside a row count as their own.
struct Content : HeadlessApp {
  // Filled by CollectAll() and empty before it. A field that a row leaves unset adds nothing, so a
  // position in one list matches the same position in another only if every row fills both
  // columns.
  std::map<std::string, std::vector<std::string>> values;
  std::string folder = App::Get().BuiltFolder() + "data/";

  // Walks through a record and everything inside it. The key is built from the innermost record's
  // own type, so TroopsField.SoldierID gathers the soldiers of every table that holds such a
  // field, wherever it is nested.
  void Collect(const Message& record) {
    const auto* reflection = record.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // Lists only the fields that are set, which is why a column that no row fills never gets a
    // key.
    reflection->ListFields(record, &fields);
    for (auto* field : fields)
      for (int i = 0, n = field->is_repeated() ? reflection->FieldSize(record, field) : 1; i < n; ++i) {
        // The reference stays valid although the recursion below adds keys, because a std::map
        // doesn't move its entries.
        auto& list = values[record.GetDescriptor()->name() + "." + field->name()];
        // The text printer wants -1 for a field that isn't repeated.
        const int at = field->is_repeated() ? i : -1;
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
          const Message& inner =
              at < 0 ? reflection->GetMessage(record, field) : reflection->GetRepeatedMessage(record, field, i);
          // The keys are stored under the column that holds the list, such as HeroExpPB.Reward, so
          // that kLinks can name that column directly. The counts are no references and are left
          // out there.
          if (inner.GetDescriptor()->name() == "KvList")  // gifts: item and count
            for (auto& pair : static_cast<const PB::Table::KvList&>(inner).kv())
              list.push_back(std::to_string(pair.key()));
          Collect(inner);
        } else {
          // The printer turns numbers into text, so that all values can be compared as strings. It
          // would put strings in quotes and escape them, so those are read directly instead.
          std::string text;
          google::protobuf::TextFormat::PrintFieldValueToString(record, field, at, &text);
          if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING)
            text = at < 0 ? reflection->GetString(record, field) : reflection->GetRepeatedString(record, field, i);
          list.push_back(text);
        }
      }
  }

  // Reads the raw files and not the loaded tables, so it works without LoadNow() and sees the
  // columns that no table class looks at. Call it once in a test, since a second call would add
  // every value again. A file that can't be parsed ends the collecting, but not the test that
  // called it.
  void CollectAll() {
    for (ITable* table : TableDataMgr::Instance()->All()) {
      // Binary, because a translation of line ends would damage the serialized bytes on some
      // platforms.
      std::ifstream in(folder + table->FileName(), std::ios::binary);
      // An empty message of the table's own file type, owned here until its rows are collected.
      std::unique_ptr<Message> rows(table->FileRecord().New());
      ASSERT_TRUE(rows->ParseFromIstream(&in)) << table->FileName();
      Collect(*rows);
    }
  }
};

}  // namespace

TEST_F(Content, EveryTableLoadsWithoutAnError) {
  Debuger::EnableLog = true;
  EXPECT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  EXPECT_THAT(errors, testing::IsEmpty());
  // Empty files don't count, so a table that was written without content lowers the number.
  int files = 0;
  for (auto& file : std::filesystem::directory_iterator(folder))
    files += file.path().extension() == ".data" && file.file_size() > 0;
  // An exact number: whoever adds or drops a table has to change it here.
  EXPECT_EQ(files, 129);
}

TEST_F(Content, WhatARowNamesIsThere) {
  CollectAll();
  // A set, so that a number missing from many rows is reported once for each column, in order.
  std::set<std::string> lost;
  for (auto& [target, columns] : kLinks) {
    // A target that no row fills leaves this empty, and then every reference to it is reported.
    const std::set<std::string> there(values[target].begin(), values[target].end());
    for (std::string column : Split(columns, ' ')) {
      // The marks may stand together: EquipLvPB.NeedEquip|,? with the cell "5,1|6,2" is split into
      // "5,1" and "6,2", and 5 and 6 are looked up. An empty cell is skipped there because of the
      // "?".
      const bool optional = column.ends_with('?'), fields = column.find(',') != column.npos,
                 list = column.find('|') != column.npos;
      const std::string name = column.substr(0, column.find_first_of("|,?"));
      // Catches a column that was renamed or misspelt in kLinks, which would otherwise pass for
      // lack of cells. It has to come before the loop, because values[name] creates the key.
      // Optional columns may be without any row.
      EXPECT_TRUE(optional || values.count(name)) << "no row has " << name;
      for (auto& cell : values[name]) {
        // Looks at the whole cell: a 0 among several entries is still looked up.
        if (optional && (cell.empty() || cell == "0" || cell == "-1")) continue;
        // Without a comma find() gives npos, and the whole entry is the number.
        for (auto& entry : list ? Split(cell, '|') : std::vector{cell})
          if (const std::string id = fields ? entry.substr(0, entry.find(',')) : entry; !there.count(id))
            lost.insert(name + " = " + id);
      }
    }
  }
  EXPECT_THAT(lost, testing::IsEmpty());
}

TEST_F(Content, WhatAConstantNamesIsThere) {
  // Both sources are needed: the collected columns to look in, and the loaded ArgsTable for the
  // constants.
  CollectAll();
  ASSERT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  for (auto& [name, columns] : kConstants)
    for (auto& entry : Split(TableDataMgr::GetTable<ArgsTable>()->GetDataByName(name)->value(), '|')) {
      // Position decides the meaning: in resbuild_upspeed_items the first field of an entry has to
      // be a building and the second an item.
      const auto fields = Split(entry, ',');
      // Further fields, such as a count, are allowed and not checked. Too few would make the loop
      // below read past the end.
      ASSERT_GE(fields.size(), columns.size()) << name;
      for (size_t i = 0; i < columns.size(); ++i) EXPECT_THAT(values[columns[i]], testing::Contains(fields[i])) << name;
    }
}

// Some cells name one thing or another, by what stands beside them.
TEST_F(Content, TasksAndTheGuideLeadSomewhere) {
  ASSERT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  auto* texts = TableDataMgr::GetTable<LanguageTable>();
  auto* kinds = TableDataMgr::GetTable<BuildTable>();
  // Below 99 the number has to be a kind of building; from 99 on it is accepted without a look.
  // Text that is no number makes stoi throw, which fails the test too.
  const auto jumps = [&](const std::string& place) {
    const int number = std::stoi(place);
    return number >= 99 || kinds->GetData(number);  // soldiers, land, and buttons of the main screen
  };
  for (auto& task : TableDataMgr::GetTable<TaskTable>()->GetAllData()) {
    EXPECT_TRUE(jumps(task->jump())) << task->id();
    // Only what stands before the first "|" are text keys: "a,b|c" checks a and b. Without a "|"
    // the whole cell is taken.
    for (auto& key : Split(task->show().substr(0, task->show().find('|')), ','))
      EXPECT_TRUE(texts->GetData(key)) << task->id();
  }
  for (auto& task : TableDataMgr::GetTable<DailyTaskTable>()->GetAllData())
    EXPECT_TRUE(jumps(task->jumpposition())) << task->id();
  for (auto& node : TableDataMgr::GetTable<NewbieGuideTable>()->GetAllData())
    EXPECT_TRUE(!node->has_paramettwo() || kinds->GetData(node->paramettwo().key())) << node->id();
  for (auto& step : TableDataMgr::GetTable<NewbieGuideSubTable>()->GetAllData()) {
    constexpr int kText = 1, kPlot = 3, kBuilding = 4;
    // The type of the step decides whether this is a text key, a plot or a kind of building.
    const std::string& target = step->parametone();
    // 0 when the row names nobody, and then no NpcTable row is needed.
    const int speaker = step->paramettwo().value();
    if (step->paramettype() == kText) {
      EXPECT_TRUE(texts->GetData(target)) << step->id();
      EXPECT_TRUE(!speaker || TableDataMgr::GetTable<NpcTable>()->GetData(speaker)) << step->id();
    }
    if (step->paramettype() == kPlot) {
      EXPECT_TRUE(TableDataMgr::GetTable<BuildPositionTable>()->GetData(std::stoi(target)));
    }
    if (step->paramettype() == kBuilding) {
      EXPECT_TRUE(kinds->GetData(std::stoi(target))) << step->id();
    }
  }
}

// A level's row has the number of what is raised with two digits behind it.
template <class Types, class Levels, class Id>
void ExpectLevels(Id id) {
  // A type with number 101 and a maxlv of 3 needs the rows 10101, 10102 and 10103. Two digits
  // leave room for 99 levels; a 100th would run into the numbers of the next type. The id is
  // passed as a pointer to the getter because the tables don't agree on its name.
  for (auto& type : TableDataMgr::GetTable<Types>()->GetAllData())
    for (int lv = 1; lv <= type->maxlv(); ++lv)
      EXPECT_TRUE(TableDataMgr::GetTable<Levels>()->GetData(((*type).*id)() * 100 + lv)) << lv;
}
TEST_F(Content, WhatCanBeRaisedHasAllItsLevels) {
  using namespace PB::Table;
  ASSERT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  ExpectLevels<TechTypeTable, TechLevelTable>(&TechTypePB::techid);
  ExpectLevels<UnionTechTypeTable, UnionTechLevelTable>(&UnionTechTypePB::techid);
  ExpectLevels<TalentTechTypeTable, TalentTechLevelTable>(&TalentTechTypePB::id);
  ExpectLevels<LionSkillTypeTable, LionSkillLvTable>(&LionSkillTypePB::id);
}

TEST_F(Content, WhatHasALastLevelCanReachIt) {
  ASSERT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  // The first row speaks for all lions, which holds as long as the table has just one; the last
  // test in this file insists on that.
  const int lion = TableDataMgr::GetTable<LionTypeTable>()->GetAllData()[0]->maxlv();
  for (auto& step : TableDataMgr::GetTable<LionSkillLvTable>()->GetAllData())
    EXPECT_LE(step->lionlvneed(), lion) << step->id();

  // The levels of this tree are left out of the sum, so no stage may depend on them.
  constexpr int kShutTree = 6;
  // One point for each level gives the most that anybody can collect; a stage that asks for more
  // could not be reached.
  int researched = 0;
  for (auto& tech : TableDataMgr::GetTable<TechTypeTable>()->GetAllData())
    if (tech->tree() != kShutTree) researched += tech->maxlv();
  for (auto& stage : TableDataMgr::GetTable<techtreeTable>()->GetAllData())
    EXPECT_LE(stage->upgradepoint(), researched) << stage->id();

  auto& lord = TableDataMgr::GetTable<HeroExpTable>()->GetAllData();
  int points = 0, talents = 0;
  // The reward in the last row is not counted. Writing i + 1 < size() keeps an empty table from
  // wrapping round, as size() - 1 would. With rewards of 1, 2 and 3 the sum is 3.
  for (size_t i = 0; i + 1 < lord.size(); ++i) points += lord[i]->reward().kv(0).value();
  for (auto& talent : TableDataMgr::GetTable<TalentTechTypeTable>()->GetAllData()) talents += talent->maxlv();
  // Whoever has reached the top can learn every talent to its end.
  EXPECT_GE(points, talents);
  for (auto& step : TableDataMgr::GetTable<TalentTechLevelTable>()->GetAllData())
    EXPECT_LE(step->needplayerlv(), lord.back()->lv()) << step->id();

  // Whoever pays for glory gets more.
  constexpr int kGloryButton = 132;
  auto* glory = TableDataMgr::GetTable<BuildGloryTable>();
  for (auto& kind : TableDataMgr::GetTable<BuildTable>()->GetAllData()) {
    // Kinds without this button offer no glory, so they need no rows.
    if (!std::ranges::count(kind->freebutton(), kGloryButton)) continue;
    for (int lv = 1; lv <= 5; ++lv) {
      // Level 1 is compared with a row for level 0: kind 12 needs 1200 to 1205. Both rows are
      // asserted before anything is read from them.
      const auto step = glory->GetData(100 * kind->id() + lv), before = glory->GetData(100 * kind->id() + lv - 1);
      ASSERT_TRUE(step && before) << kind->name();
      // With exactly one attribute, comparing the first of each step compares all that it gives.
      ASSERT_EQ(step->addattribute().attributes_size(), 1) << kind->name();
      EXPECT_GT(step->addattribute().attributes(0).value(), before->addattribute().attributes(0).value());
      EXPECT_GT(step->conitem().items(0).count(), 0);
    }
  }
}

// In gold: its price, or that of what is in it.
int Worth(int item) {
  // Gold itself is the unit that everything else is reduced to.
  if (item == 1100005) return 1;
  const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item);
  // A price in the shop comes before the contents, so a box that is on sale counts at its price
  // even if its parts would add up differently.
  if (const auto offer = TableDataMgr::GetTable<ShopTable>()->GetData(row->shopid())) return offer->needitem().count();
  int worth = 0;
  // A box without an offer that holds 100 gold and two items at 50 is worth 100 * 1 + 2 * 50 =
  // 200. What has neither price nor contents is worth 0. A box must not contain itself, directly
  // or through another, or this would not end.
  for (auto& part : row->params().items()) worth += part.count() * Worth(part.itemid());
  return worth;
}
TEST_F(Content, NoMarketAsksForMoreThanItGives) {
  ASSERT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  // Generic, because it is given the repeated fields of a row and also a std::array made from the
  // single prize item.
  const auto all = [](const auto& items) {
    int worth = 0;
    for (auto& item : items) worth += item.count() * Worth(item.itemid());
    return worth;
  };
  // The single prize is added only where the row has one. Items that Worth() puts at 0 weigh
  // nothing on either side, so a prize of that sort doesn't make up for a demand that has a price.
  for (auto& swap : TableDataMgr::GetTable<ActivityExchangeTable>()->GetAllData())
    EXPECT_GE(all(swap->prizebox().items()) + (swap->has_prizeitem() ? all(std::array{swap->prizeitem()}) : 0),
              all(swap->itemrequire().items()))
        << swap->id();
}

TEST_F(Content, RowsThatCodeAsksForAreThere) {
  CollectAll();
  std::vector<std::string> lost;
  for (auto& [column, list] : kAskedFor) {
    const std::set<std::string> there(values[column].begin(), values[column].end());
    for (auto& entry : Split(list, ' ')) {
      // Any dash makes an entry a range, so names with a dash can't stand in kAskedFor.
      const size_t dash = entry.find('-');
      if (dash == entry.npos) {
        if (!there.count(entry)) lost.push_back(std::string(column) + " " + entry);
        continue;
      }
      // stoi stops at the dash: "25-28" gives 25, and the part behind it gives 28. Both ends
      // belong to the range, and every missing number is reported by itself.
      for (int id = std::stoi(entry); id <= std::stoi(entry.substr(dash + 1)); ++id)
        if (!there.count(std::to_string(id))) lost.push_back(std::string(column) + " " + std::to_string(id));
    }
  }
  EXPECT_THAT(lost, testing::IsEmpty());
}

// So that who has chosen a language by mistake finds his way back.
TEST_F(Content, TheSettingsSpeakEveryLanguage) {
  // The key is what stands before the first " = ". Lines without it are passed over, and a file
  // that can't be opened gives an empty set.
  const auto keysOf = [](const std::filesystem::path& path) {
    std::set<std::string> keys;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);)
      if (const size_t end = line.find(" = "); end != line.npos) keys.insert(line.substr(0, end));
    return keys;
  };
  const auto tables = std::filesystem::path(SOURCES) / "../content/tables";
  const auto wanted = keysOf(tables / "Texts.settings.txt");
  // With no keys wanted, every language would pass.
  ASSERT_FALSE(wanted.empty());
  // Starts at one for the language that has no Translation file of its own; the other fifteen are
  // counted below.
  int languages = 1;
  for (auto& file : std::filesystem::directory_iterator(tables)) {
    if (!file.path().filename().string().starts_with("Translation.")) continue;
    ++languages;
    const auto there = keysOf(file.path());
    for (auto& key : wanted) EXPECT_TRUE(there.contains(key)) << key << " in " << file.path().filename();
  }
  EXPECT_EQ(languages, 16);
}

// The gaps that code fills, "{0}", and the markup, "[b]": the same ones, in any order.
TEST_F(Content, TranslationsHaveTheGapsAndMarkupOfTheEnglishText) {
  CollectAll();
  // Cuts from an opening bracket up to the closing one, which is left off: "{0} of [b]{1}[/b]"
  // gives "{0", "[b", "{1" and "[/b". A bracket that isn't closed runs to the end of the text. A
  // multiset keeps repeats, so a gap used twice has to be there twice in the translation, while
  // the order may differ.
  const auto signs = [](const std::string& text) {
    std::multiset<std::string> found;
    for (size_t at = 0, end; (at = text.find_first_of("{[", at)) != text.npos; at = end) {
      end = std::min(text.find_first_of("}]", at), text.size());
      found.insert(text.substr(at, end - at));
    }
    return found;
  };
  const auto& english = values["LanguagePB.English"];
  const auto* record = PB::Table::LanguagePB::descriptor();
  int gaps = 0;
  // Goes by the record's own fields, so a language added to it is checked without a change here.
  // English is compared with itself, which does no harm.
  for (int column = 0; column < record->field_count(); ++column) {
    const std::string name = record->field(column)->name();
    if (name == "Key" || name == "ID") continue;
    // The texts are matched by position. An unset translation isn't collected and would shift all
    // that follow, so unequal lengths end the test before wrong pairs are compared.
    ASSERT_EQ(values["LanguagePB." + name].size(), english.size());
    for (size_t i = 0; i < english.size(); ++i) {
      const auto wanted = signs(english[i]);
      gaps += int(wanted.size());
      EXPECT_EQ(signs(values["LanguagePB." + name][i]), wanted) << values["LanguagePB.Key"][i] << " in " << name;
    }
  }
  // If no text had a gap or markup, the comparisons above would have shown nothing.
  EXPECT_GT(gaps, 0);
}

// Keys that are looked up as XLAT("...") anywhere in src/.
TEST_F(Content, WhatCodeShowsHasAText) {
  CollectAll();
  // Sorted, which the search by the start of a key below depends on.
  const std::set<std::string> texts(values["LanguagePB.Key"].begin(), values["LanguagePB.Key"].end());
  std::set<std::string> lost;
  int found = 0;
  for (auto& file : std::filesystem::recursive_directory_iterator(SOURCES)) {
    // Calls in headers are not looked at.
    if (file.path().extension() != ".cpp") continue;
    std::stringstream code;
    code << std::ifstream(file.path()).rdbuf();
    const std::string all = code.str(), call = "XLAT(\"";
    for (size_t at = 0; (at = all.find(call, at)) != all.npos; ++found) {
      // Moves on to the first letter of the key, which also makes the next search start behind
      // this call.
      at += call.size();
      const std::string key = all.substr(at, all.find('"', at) - at);
      // For XLAT("Day" + number) the key is only "Day", and one text that begins so is enough; the
      // single endings are not checked.
      const bool isStem = all.compare(at + key.size(), 3, "\" +") == 0;  // the code adds an ending
      // The first text that isn't smaller than the key. If any text begins with the stem, this one
      // does, because such texts stand together in the order; for a full key it has to be the key
      // itself.
      const auto next = texts.lower_bound(key);
      if (next == texts.end() || !(isStem ? next->starts_with(key) : *next == key))
        lost.insert(key + " in " + file.path().filename().string());
    }
  }
  // Shows that the folder was found and the pattern still matches the way the code asks for texts.
  EXPECT_GT(found, 0);
  EXPECT_THAT(lost, testing::IsEmpty()) << "add a line Key = Text to a content/tables/Texts.*.txt";
}

TEST_F(Content, TablesHaveTheShapeThatWindowsExpect) {
  ASSERT_THAT(TableDataMgr::Instance()->LoadNow(folder), testing::IsEmpty());
  // Whoever builds up a kind of building finds every level, and what a castle of any level allows.
  auto* levels = TableDataMgr::GetTable<BuildLvTable>();
  for (auto& kind : TableDataMgr::GetTable<BuildTable>()->GetAllData())
    for (int lv = 0; lv <= 30; ++lv) {
      // Levels 0 to 30 are required for every kind, so 31 rows each. The assertion comes first
      // because the row is read right after it.
      auto row = levels->GetDataByTypeAndLv(kind->id(), lv);
      ASSERT_TRUE(row) << kind->name() << lv;
      // A nextid of 0 ends the chain. A number without a row is passed over here, since the test
      // of the links reports it.
      if (auto next = row->nextid() ? levels->GetData(row->nextid()) : nullptr) {
        EXPECT_EQ(next->buildtype(), kind->id());
        EXPECT_EQ(next->lv(), lv + 1);
        // Both levels have equally many attributes, so they can be set side by side by position.
        EXPECT_EQ(next->addattribute().attributes_size(), row->addattribute().attributes_size());
      }
    }
  auto& stages = TableDataMgr::GetTable<PveStageTable>()->GetAllData();
  for (size_t i = 0; i < stages.size(); ++i) {
    // Stages are numbered from 1 in the order of the table, without a gap, so a position plus one
    // is the stage's number.
    EXPECT_EQ(stages[i]->id(), int(i) + 1);
    EXPECT_EQ(TableDataMgr::GetTable<PveStageRewardTable>()->GetDataBySectionID(int(i) + 1).size(), 3u);
  }
  auto* boxes = TableDataMgr::GetTable<DailyTaskRewardTable>();
  // Every step of points needs a reward at each level from 1 to 30, so no lookup in that range
  // comes back empty.
  for (int lv = 1; lv <= 30; ++lv)
    for (int points : boxes->ScoreSection)
      EXPECT_TRUE(boxes->GetDataByLevelAndPoint(lv, points)) << lv << " " << points;
  EXPECT_TRUE(TableDataMgr::GetTable<ActivityResTowerTable>()->GetOnlyCfg());
  auto* feasts = TableDataMgr::GetTable<FestivalGiftTable>();
  // At least this many gifts for the two states; more are welcome. The turntable below is stricter
  // and has to have exactly five.
  EXPECT_GE(feasts->GetDataByState(11).size(), 2u);
  EXPECT_GE(feasts->GetDataByState(12).size(), 3u);
  EXPECT_EQ(TableDataMgr::GetTable<GoldTurntableRewardTable>()->GetCount(), 5);
  // Code that reads only the first row, as the test of the last levels does, depends on there
  // being no second.
  EXPECT_EQ(TableDataMgr::GetTable<LionTypeTable>()->GetCount(), 1);
  EXPECT_GT(TableDataMgr::GetTable<ArgsTable>()->GetArgs("announcement_speed"), 0);
}
