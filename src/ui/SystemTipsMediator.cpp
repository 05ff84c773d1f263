/*
 * Turns game notifications and item changes into floating texts and sounds. The constructor binds
 * the notifications to their handlers; OnRegister and OnRemove put the item listener on
 * ServerDataMgr and take it off again. Where a text names something from the tables, a missing row
 * means no text. Building updates are compared with the level, state and product that
 * SystemTipsDataMgr remembers, and replace the level and state only after that comparison. Mails
 * go through kMailTips, which picks the text, the side to name and the colour.
 */
#include "ui/SystemTipsMediator.h"

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/NotifyPublic.h"
#include "net/MailContentType.h"
#include "protocol/MailRecords.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/FromAbove.h"
#include "ui/SystemTipsDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/EnumName.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

using PB::Proto::EquipInfo, PB::Proto::Mail, PB::Proto::MailContent, PB::Proto::TechInfo;

constexpr const char* kWon = "06CBFF";
constexpr const char* kLost = "FB2121";
constexpr int kNewLevel = 100;  // no building gets that high: it was not known

// Translates the key first, then fills in the arguments, and colours the result last, so the
// colour covers the filled-in words too.
void Tip(const char* key, const FormatArgs& arguments, const char* color = "") {
  UIMgr::Instance()->Toast(ToColor(StrUtil::FormatSafe(UIUtil::XLAT(key), arguments), color));
}
void Play(GameSoundEnum sound) {
  AudioManager::Instance()->PlaySound(sound);
}

// Whom a mail is about.
enum class Who { Scout, Scouted, Defender, Attacker, Monster };

struct MailTip {
  int type;
  const char* key;
  Who who;
  const char* color = "";
};
// Several mail types share one text. The name is that of the other side: attacks name the
// defender, won or lost, and defences the attacker, so a new row needs a Who that fits its type.
constexpr MailTip kMailTips[] = {
    {MailContentType::SeeSuccess, "Tips_Txt05", Who::Scouted},
    {MailContentType::SeeFail, "Tips_Txt06", Who::Scouted},
    {MailContentType::BeSeeSuccess, "Tips_Txt07", Who::Scout},
    {MailContentType::BeSeeFail, "Tips_Txt08", Who::Scout},
    {MailContentType::AttackMonsterWin, "Tips_Txt09", Who::Monster, kWon},
    {MailContentType::AttackMonsterLose, "Tips_Txt10", Who::Monster, kLost},
    {MailContentType::AttackCityWin, "Tips_Txt11", Who::Defender, kWon},
    {MailContentType::AttackWin, "Tips_Txt11", Who::Defender, kWon},
    {MailContentType::AttackMineWin, "Tips_Txt11", Who::Defender, kWon},
    {MailContentType::AttackCityLose, "Tips_Txt12", Who::Defender, kLost},
    {MailContentType::AttackLose, "Tips_Txt12", Who::Defender, kLost},
    {MailContentType::AttackMineLose, "Tips_Txt12", Who::Defender, kLost},
    {MailContentType::DefenseCityWin, "Tips_Txt13", Who::Attacker, kWon},
    {MailContentType::DefenseWin, "Tips_Txt13", Who::Attacker, kWon},
    {MailContentType::DefenceMineBattleWin, "Tips_Txt13", Who::Attacker, kWon},
    {MailContentType::DefenseCityLose, "Tips_Txt14", Who::Attacker, kLost},
    {MailContentType::DefenseLose, "Tips_Txt14", Who::Attacker, kLost},
    {MailContentType::DefenceMineBattleLose, "Tips_Txt14", Who::Attacker, kLost},
};

// The words for a mail's text; none when its report is missing. Players' names must not open markup.
std::optional<FormatArgs> ArgumentsOf(const MailContent& content, Who who) {
  const auto player = [](const std::string& name) { return FormatArgs{EscapeMarkup(name)}; };
  switch (who) {
    case Who::Scouted:
      // An unset spy_report reads as an empty message in protobuf, so has_player_info is false and
      // the next test gets its turn.
      if (content.spy_report().has_player_info()) return player(content.spy_report().player_info().name());
      // Scouts that were caught bring no report, only the name.
      if (content.has_be_spy_report()) return player(content.be_spy_report().name());
      Debuger::LogError("spy_report is null");
      return std::nullopt;
    case Who::Scout:
      if (content.has_be_spy_report()) return player(content.be_spy_report().name());
      Debuger::LogError("be_spy_report is null");
      return std::nullopt;
    case Who::Monster: {
      // A monster's name is a text key from the table, so it is translated and not escaped.
      // Without a row there are no words, and HandleNewMailTips shows no text.
      const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(content.monster_report().monster_id());
      return row ? std::optional(FormatArgs{row->lv(), UIUtil::XLAT(row->name())}) : std::nullopt;
    }
    default: {
      if (!content.has_fight_report()) return std::nullopt;
      const auto& fight = content.fight_report();
      return player(who == Who::Defender ? fight.defence().name() : fight.attack().name());
    }
  }
}

// TellOfWorkDone and HandleTrainSoldierAtOnce share this text. The row is used unchecked, so
// callers test it first.
void TellOfSoldiers(const SoldierTable::Row& row) {
  Tip("Tips_Txt02", {row->lv(), UIUtil::XLAT(row->name())});
}

// Sounds of what is tapped on the map, by the row of the menu that opens.
using Taps = std::initializer_list<std::pair<std::initializer_list<int>, GameSoundEnum>>;
// An id found in no group stays silent. With the groups {1, 49} and {7}, id 49 plays the first
// sound and id 8 none.
void PlayFor(int id, const Taps& taps) {
  for (auto& [rows, sound] : taps)
    if (std::count(rows.begin(), rows.end(), id)) Play(sound);
}

}  // namespace

KORV_MEDIATOR(SystemTipsMediator)
KORV_COMPONENT(SystemTipsWindow)

SystemTipsMediator::SystemTipsMediator() {
  On(NotifyPublic::BUILD_STATE_INFO_UPDATE_TIPS, &SystemTipsMediator::HandleBuildStateInfoUpdate);
  On(NotifyPublic::NEW_MAIL_TIPS, &SystemTipsMediator::HandleNewMailTips);
  On(NotifyPublic::EQUIP_FINISH_TIPS, &SystemTipsMediator::HandleEquipFinish);
  On(NotifyPublic::DAILY_TASK_SCORE_INCREASE_TIPS, &SystemTipsMediator::HandleDailyTaskScoreIncrease);
  On(NotifyPublic::TRAIN_SOLDIER_AT_ONCE_TIPS, &SystemTipsMediator::HandleTrainSoldierAtOnce);
  On(NotifyPublic::FINISH_TECH_AT_ONCE_TIPS, &SystemTipsMediator::HandleFinishTechAtOnce);
  On(NotifyPublic::MARCH_TIME_END_TIPS, &SystemTipsMediator::HandleMarchTimeEnd);
  On(NotifyPublic::BUY_ITEM_SUCCESS_TIPS, &SystemTipsMediator::HandleBuyItemSuccess);
  On(NotifyPublic::PLAY_SOUND_ON_WORLD_ENTITY_CLICK, &SystemTipsMediator::HandlePlaySoundOnWorldEntityClick);
  On(NotifyPublic::PLAY_SOUND_ON_MARCH_QUEUE_CLICK, &SystemTipsMediator::HandlePlaySoundOnMarchQueueClick);
  On(NotifyPublic::ITEM_BUY_AND_USE_TIPS, &SystemTipsMediator::HandleItemBuyAndUse);
}

void SystemTipsMediator::OnRegister() {
  HOTFIX(this);
  ServerDataMgr::Instance()->OnItemChanged.Add({this, &SystemTipsMediator::OnItemChanged});
}
void SystemTipsMediator::OnRemove() {
  HOTFIX(this);
  // Remove must name the same object and method as Add, or the listener stays on the manager after
  // the mediator has gone.
  ServerDataMgr::Instance()->OnItemChanged.Remove({this, &SystemTipsMediator::OnItemChanged});
}

void SystemTipsMediator::SetView(SystemTipsWindow* view) {
  HOTFIX(this, view);
  Hold(view);
}

// ---- the city ----

void SystemTipsMediator::HandleBuildStateInfoUpdate(const BuildInfo& info) {
  HOTFIX(this, info);
  const int id = info.build_position();
  auto* known = SystemTipsDataMgr::Instance();
  const auto row = TableDataMgr::GetTable<BuildLvTable>()->GetData(info.config_id());
  if (!row) return Debuger::LogError("build info is null");
  // The enum value's name serves as a text key below, so a renamed BuildType value needs its
  // translation under the new name.
  const std::string name = EnumName(BuildType(row->buildtype()));  // the city itself may be out of sight

  // Compares with the remembered level, so this must come before UpdateLevelDicData. Remembered 4
  // and now 5 gives Tips_Txt15 with 5. An unknown place reads above 100: the first test fails, and
  // level 1 gives Tips_Txt16, while an unknown place already at level 7 says nothing.
  if (row->lv() > known->GetLevelDicData(id))
    Tip("Tips_Txt15", {row->lv(), UIUtil::XLAT(name)});
  else if (known->GetLevelDicData(id) > kNewLevel && row->lv() == 1)
    Tip("Tips_Txt16", {UIUtil::XLAT(name)});

  const int type = row->buildtype();
  // The product is noted while the work runs, because TellOfWorkDone takes its id from these notes
  // and not from the update that reports the end.
  if (info.build_state() == BuildInfo::PRODUCING) {
    if (known->IsSoldierBuildType(type)) known->UpdateSoldierDicData(id, info.produce_cfg_id());
    if (known->IsResearchBuildType(type)) known->UpdateTechDicData(id, info.produce_cfg_id());
  }
  // Only the step from PRODUCING to HARVEST is told. If the telling fails, the return skips the
  // updates below, so PRODUCING stays remembered and the next HARVEST update tries again.
  if (known->GetStateDicData(id) == BuildInfo::PRODUCING && info.build_state() == BuildInfo::HARVEST &&
      !TellOfWorkDone(info, type))
    return;
  known->UpdateLevelDicData(id, row->lv());
  known->UpdateStateDicData(id, info.build_state());
}

// False when the tables or the player's research don't know what was made there.
bool SystemTipsMediator::TellOfWorkDone(const BuildInfo& info, int type) {
  HOTFIX(this, info, type);
  const int id = info.build_position();
  auto* known = SystemTipsDataMgr::Instance();
  // Buildings of neither kind end at true, so the caller still records their level and state.
  if (known->IsSoldierBuildType(type)) {
    const auto soldier = TableDataMgr::GetTable<SoldierTable>()->GetData(known->GetSoldierDicData(id));
    if (!soldier) return false;
    TellOfSoldiers(soldier);
    Play(GameSoundEnum::UI_TRAIN_COMPLETE);
    known->RemoveSoldierDicData(id);
  } else if (known->IsResearchBuildType(type)) {
    const int techID = known->GetTechDicData(id);
    const auto tech = TableDataMgr::GetTable<TechTypeTable>()->GetDataByTechId(techID);
    const std::optional<int> level = Above::TechMgr::GetCurLevel(techID);
    if (!tech || !level) return false;
    // The level from TechMgr is taken as the one before this research, hence the added one: 4
    // there is shown as 5. HandleFinishTechAtOnce shows the level it is sent unchanged.
    Tip("Tips_Txt01", {*level + 1, UIUtil::XLAT(tech->namekey())});
    known->RemoveTechDicData(id);
  }
  return true;
}

void SystemTipsMediator::HandleEquipFinish(const EquipInfo& equip) {
  HOTFIX(this, equip);
  // One id serves both tables: EquipLvTable gives the level and ItemTable the name, and the text
  // needs both.
  const auto level = TableDataMgr::GetTable<EquipLvTable>()->GetData(equip.cfg_id());
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(equip.cfg_id());
  if (level && item) Tip("Tips_Txt03", {level->lv(), UIUtil::XLAT(item->name())});
}

void SystemTipsMediator::HandleDailyTaskScoreIncrease(int points) {
  HOTFIX(this, points);
  Tip("Tips_Txt04", {points});
}

void SystemTipsMediator::HandleTrainSoldierAtOnce(const SoldierInfo& soldiers) {
  HOTFIX(this, soldiers);
  if (const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(soldiers.cfg_id())) TellOfSoldiers(row);
}

void SystemTipsMediator::HandleFinishTechAtOnce(const TechInfo& tech) {
  HOTFIX(this, tech);
  if (const auto row = TableDataMgr::GetTable<TechTypeTable>()->GetDataByTechId(tech.tech_id()))
    Tip("Tips_Txt01", {tech.cur_level(), UIUtil::XLAT(row->namekey())});
}

// ---- mail ----

void SystemTipsMediator::HandleNewMailTips(const Mail& mail) {
  HOTFIX(this, mail);
  // Sounds for every mail, also for types that kMailTips doesn't list or whose report is missing.
  Play(GameSoundEnum::RECEIVE_NEW_MAIL);
  for (const MailTip& tip : kMailTips)
    if (tip.type == mail.content().type())
      if (const auto arguments = ArgumentsOf(mail.content(), tip.who)) Tip(tip.key, *arguments, tip.color);
}

// ---- items ----

void SystemTipsMediator::HandleBuyItemSuccess(const Received<ItemsField>& items) {
  HOTFIX(this, items);
  std::string names;
  for (const ItemsField& item : items) {
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id());
    // One unknown item drops the whole message and the sound, even when other names were already
    // gathered.
    if (!row) return Debuger::LogError("data is null");
    names += UIUtil::XLAT(row->name()) + " ";
  }
  UIMgr::Instance()->Toast(names + UIUtil::XLAT("Buy_Success"));
  Play(GameSoundEnum::ITEM_BUY);
}

void SystemTipsMediator::HandleItemBuyAndUse(int itemID) {
  HOTFIX(this, itemID);
  // While some of the item is left, nothing is said.
  if (ServerDataMgr::Instance()->GetItemInfoNum(itemID) > 0) return;
  if (const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(itemID))
    Tip("Tips_Txt19", {UIUtil::XLAT(row->name())});
  else
    Debuger::LogError("data is null");
}

void SystemTipsMediator::OnItemChanged(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  if (change >= 0) return;
  const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(id);
  // Items of type 0 and those with params are left out here, unlike in HandleItemBuyAndUse, which
  // tests neither.
  if (row && row->type() != 0 && !row->has_params()) Tip("Tips_Txt19", {UIUtil::XLAT(row->name())});
}

// ---- the map ----

void SystemTipsMediator::HandlePlaySoundOnWorldEntityClick(int id) {
  HOTFIX(this, id);
  // Row 3 plays WORLD_SPACE and row 5 nothing. The two menus number their rows apart: 4 is
  // WORLD_SPACE here but WORLD_MARCH in the march queue's list, so the lists can't be merged.
  PlayFor(id, {{{1, 2, 3, 4}, GameSoundEnum::WORLD_SPACE},
               {{12}, GameSoundEnum::WORLD_WONDER},
               {{15}, GameSoundEnum::WORLD_CITY_NEW}});
}
void SystemTipsMediator::HandlePlaySoundOnMarchQueueClick(int id) {
  HOTFIX(this, id);
  PlayFor(id, {{{1, 49}, GameSoundEnum::WORLD_MARCH_GATHER},
               {{4, 10, 13}, GameSoundEnum::WORLD_MARCH},
               {{7}, GameSoundEnum::WORLD_MARCH_SCOUT}});
}

}  // namespace KorvGame
