// What the player is told of things that happen elsewhere.

#include "Windows.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/SoldierTables.h"
#include "config/WorldTables.h"
#include "core/NotifyPublic.h"
#include "net/MailContentType.h"
#include "protocol/MailRecords.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/FromAbove.h"
#include "ui/MsgBoxBase.h"
#include "ui/SystemTipsDataMgr.h"
#include "ui/SystemTipsMediator.h"

namespace KorvGame {
namespace {

using google::protobuf::TextFormat;
using PB::Proto::Mail, PB::Proto::TechInfo;

// Sends the notices that other parts of the game would send and reads the toasts and sounds that
// follow. The tables hold just the rows that the tests name, so an expected text can be put
// together by hand from the patterns below.
class SystemTips : public Windows {
 protected:
  SystemTips() {
    Rows<LanguagetwoTable>(R"(
      row{Key:"Tips_Txt01" English:"{1} researched to {0}"} row{Key:"Tips_Txt02" English:"{1} {0} trained"}
      row{Key:"Tips_Txt03" English:"{1} {0} forged"}        row{Key:"Tips_Txt04" English:"{0} points"}
      row{Key:"Tips_Txt05" English:"scouted {0}"}           row{Key:"Tips_Txt06" English:"{0} caught the scout"}
      row{Key:"Tips_Txt07" English:"{0} scouted"}           row{Key:"Tips_Txt09" English:"{1} {0} beaten"}
      row{Key:"Tips_Txt11" English:"won against {0}"}       row{Key:"Tips_Txt14" English:"lost to {0}"}
      row{Key:"Tips_Txt15" English:"{1} at {0}"}            row{Key:"Tips_Txt16" English:"{0} built"}
      row{Key:"Tips_Txt19" English:"{0} used"}              row{Key:"Buy_Success" English:"bought"})");
    Rows<BuildLvTable>(R"(
      row{ID:901 BuildType:9 lv:1} row{ID:902 BuildType:9 lv:2} row{ID:1403 BuildType:14 lv:3})");
    Rows<SoldierTable>(R"(row{ID:7 Name:"Riders" Lv:2})");
    Rows<TechTypeTable>(R"(row{TechID:5 NameKey:"Farming"})");
    Rows<WorldTable>(R"(row{ID:30 Name:"Wolves" lv:4})");
    Rows<EquipLvTable>(R"(row{ID:50 Lv:3})");
    Rows<ItemTable>(R"(
      row{ID:1 Name:"Food" Type:0} row{ID:2 Name:"Potion" Type:1} row{ID:3 Name:"Chest" Type:1 Params{}}
      row{ID:50 Name:"Sword" Type:3})");
    // Fill gives back what was there before, which the destructor puts in place again. Until then
    // each technology is at level 3.
    level_ = Above::TechMgr::GetCurLevel.Fill([](int) { return 3; });
    // A new mediator takes the place of the registered one, so what the old one kept in its own
    // members can't reach into the next test.
    AppFacade::Instance()->RemoveMediator(SystemTipsMediator::NAME);
    AppFacade::Instance()->RegisterMediator(std::make_shared<SystemTipsMediator>());
  }
  ~SystemTips() override { Above::TechMgr::GetCurLevel.Fill(level_); }

  template <class T>
  static T Record(const std::string& text) {
    // The texts give only the fields that matter to a test. Without AllowPartialMessage, a record
    // that lacks a required field would fail to parse.
    T record;
    TextFormat::Parser parser;
    parser.AllowPartialMessage(true);
    EXPECT_TRUE(parser.ParseFromString(text, &record)) << text;
    return record;
  }
  // The types come from the notice alone; type_identity_t keeps the values out of the deduction,
  // so they are converted to what the notice carries.
  template <class... A>
  static void Send(const Notice<A...>& notice, const std::type_identity_t<A>&... values) {
    AppFacade::Instance()->SendNotification(notice, values...);
  }
  // Here row is the config_id, a row of BuildLvTable. Without the last argument the product is 0,
  // as in the updates to HARVEST below.
  void Update(int position, int row, int state, int produces = 0) {
    Send(NotifyPublic::BUILD_STATE_INFO_UPDATE_TIPS,
         Record<BuildInfo>(Format("build_position:{0} config_id:{1} build_state:{2} produce_cfg_id:{3}", position, row,
                                  state, produces)));
  }

  // All that floats by until there is nothing more, and the sounds since the last time.
  std::string Told() {
    std::string told;
    // Sounds are read before the clock moves, so they stand in front of the texts and must still
    // be playing when Told is called.
    for (auto& sound : AudioManager::Instance()->Sounds())
      if (sound->playing()) told += "(" + sound->name + ")";
    // A toast stays for many steps but is told once, as its label is known by its id. Two toasts
    // with equal texts are both told. The set lasts for one call, so the 80 steps of 0.05 seconds,
    // 4 seconds in all, have to outlast the toasts.
    std::set<int> seen;
    for (int i = 0; i < 80; ++i) {
      if (UIBase* toast = mgr->Find("Toast"))
        for (auto* label : toast->Object()->GetAllBelow<ToastLabel>())
          if (seen.insert(label->InstanceId()).second)
            told += label->Object()->Find("LabelMsg")->Get<Label>()->Text() + ";";
      App::Get().Advance(0.05);
    }
    return told;
  }

 private:
  std::function<std::optional<int>(int)> level_;
};

TEST_F(SystemTips, BuildingsThatAreReady) {
  google::protobuf::RepeatedPtrField<BuildInfo> entered;
  *entered.Add() = Record<BuildInfo>("build_position:1 config_id:12345");
  *entered.Add() = Record<BuildInfo>("build_position:2 config_id:901");
  // The first entry has no row in BuildLvTable and logs the one error. The loop must go on to the
  // second, or the next update would announce position 2 as built.
  SystemTipsDataMgr::Instance()->InitBuildLevelDic(entered);
  EXPECT_EQ(errors, std::vector<std::string>{"build info is null"});

  Update(2, 901, BuildInfo::NONE_BUILD_STATE);
  EXPECT_EQ(Told(), "") << "known, though another one before it was not";
  Update(3, 901, BuildInfo::NONE_BUILD_STATE);
  EXPECT_EQ(Told(), "Stables built;");
  // Position 3 is known from the update before, so the higher row 902 tells of a level and not of
  // a new building.
  Update(3, 902, BuildInfo::NONE_BUILD_STATE);
  EXPECT_EQ(Told(), "Stables at 2;");

  Update(2, 901, BuildInfo::PRODUCING, 7);
  EXPECT_EQ(Told(), "");
  // This update names no product. The 7 has to be remembered from PRODUCING, and it is used up by
  // the first harvest: the second one tells nothing.
  Update(2, 901, BuildInfo::HARVEST);
  EXPECT_EQ(Told(), "(ui_train_complete)Riders 2 trained;");
  Update(2, 901, BuildInfo::HARVEST);
  EXPECT_EQ(Told(), "");

  // The building of type 14 tells of technology 5. GetCurLevel answers 3 and the tip names the
  // next level, 4.
  Update(4, 1403, BuildInfo::PRODUCING, 5);
  Update(4, 1403, BuildInfo::HARVEST);
  EXPECT_EQ(Told(), "Farming researched to 4;");
}

TEST_F(SystemTips, MailOfBattlesAndScouts) {
  struct Case {
    int type;
    const char *report, *told;
  };
  // The first element is written as Case so that the type of the list can be deduced; the others
  // follow it.
  for (auto [type, report, told] : {
           Case{MailContentType::AttackCityWin, "fight_report{defence{name:'Leo'}}", "[06CBFF]won against Leo[-];"},
           {MailContentType::DefenseLose, "fight_report{attack{name:'Rex'}}", "[FB2121]lost to Rex[-];"},
           {MailContentType::AttackMonsterWin, "monster_report{monster_id:30}", "[06CBFF]Wolves 4 beaten[-];"},
           {MailContentType::AttackMonsterWin, "monster_report{monster_id:31}", ""},
           {MailContentType::SeeSuccess, "spy_report{player_info{name:'Leo'}}", "scouted Leo;"},
           {MailContentType::SeeFail, "be_spy_report{name:'Leo'}", "Leo caught the scout;"},
           {MailContentType::BeSeeSuccess, "be_spy_report{name:'Leo'}", "Leo scouted;"},
           {MailContentType::BeSeeSuccess, "", ""},
           {MailContentType::AttackCityTotalLose, "", ""},
       }) {
    // Doubled braces become single ones, so type 5 with the report x would give content{type:5 x}.
    Send(NotifyPublic::NEW_MAIL_TIPS, Record<Mail>(Format("content{{type:{0} {1}}}", type, report)));
    // The sound comes with each of these mails, also where no tip follows, as for monster 31,
    // which has no row, or for an empty report.
    EXPECT_EQ(Told(), "(receive_new_mail)" + std::string(told)) << type << report;
  }
  // A name can't colour or hide what is told.
  Send(NotifyPublic::NEW_MAIL_TIPS, Record<Mail>("content{type:301 be_spy_report{name:'[000000]x'}}"));
  // Put in as it is, the name would be read as a colour tag, and StripMarkup would take the tag
  // away. It has to come out as plain letters.
  EXPECT_NE(StripMarkup(Told()).find("[000000]x"), std::string::npos);
}

TEST_F(SystemTips, ItemsAndOtherThingsThatAreDone) {
  Send(NotifyPublic::DAILY_TASK_SCORE_INCREASE_TIPS, 20);
  Send(NotifyPublic::EQUIP_FINISH_TIPS, Record<PB::Proto::EquipInfo>("cfg_id:50"));
  Send(NotifyPublic::TRAIN_SOLDIER_AT_ONCE_TIPS, Record<SoldierInfo>("cfg_id:7"));
  // Here the level in the record is told as it stands, 9, unlike at a harvest, where one is added.
  Send(NotifyPublic::FINISH_TECH_AT_ONCE_TIPS, Record<TechInfo>("tech_id:5 cur_level:9"));
  // The four were sent without any time between them, so none may push out another, and they keep
  // their order.
  EXPECT_EQ(Told(), "20 points;Sword 3 forged;Riders 2 trained;Farming researched to 9;");

  Received<ItemsField> bought;
  // Both names go into one tip, with a space between them.
  for (int id : {2, 50}) *bought.Add() = Record<ItemsField>(Format("item_id:{0} count:1", id));
  Send(NotifyPublic::BUY_ITEM_SUCCESS_TIPS, bought);
  EXPECT_EQ(Told(), "(item_buy)Potion Sword bought;");
  Send(NotifyPublic::ITEM_BUY_AND_USE_TIPS, 2);
  EXPECT_EQ(Told(), "Potion used;");

  Received<ItemsField> held;
  for (int id : {1, 2, 3}) *held.Add() = Record<ItemsField>(Format("item_id:{0} count:5", id));
  ServerDataMgr::Instance()->UpdateItemInfoDic(held);
  // The same records serve as changes: 5 of each become 4. Only the Potion is told, not the Food
  // of type 0 nor the Chest, which has Params.
  for (ItemsField& item : held) item.set_count(-1);
  ServerDataMgr::Instance()->RegulateItemInfoDic(held);
  EXPECT_EQ(Told(), "Potion used;");
  Send(NotifyPublic::ITEM_BUY_AND_USE_TIPS, 2);
  EXPECT_EQ(Told(), "") << "some are left: the change itself was told";
}

TEST_F(SystemTips, TapsOnTheMapSound) {
  // The first pair is spelled out to fix the type of the list. Each Told lets 4 seconds pass, and
  // the exact comparison would show a sound that was still playing from the id before.
  for (auto [id, sound] : {std::pair(3, "(world_space)"), {12, "(world_wonder)"}, {15, "(world_city_new)"}, {5, ""}}) {
    Send(NotifyPublic::PLAY_SOUND_ON_WORLD_ENTITY_CLICK, id);
    EXPECT_EQ(Told(), sound) << id;
  }
  for (auto [id, sound] : {std::pair(49, "(world_march_gather)"), {13, "(world_march)"}, {7, "(world_march_scout)"}}) {
    Send(NotifyPublic::PLAY_SOUND_ON_MARCH_QUEUE_CLICK, id);
    EXPECT_EQ(Told(), sound) << id;
  }
}

}  // namespace
}  // namespace KorvGame
