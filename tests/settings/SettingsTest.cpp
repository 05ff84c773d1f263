// What the player chooses comes back, on the device or with his account.

#include "../Ear.h"
#include "../social/SocialTest.h"
#include "engine/TextLayout.h"
#include "model/settings/SetDataMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "model/settings/SetProxy.h"
#include "net/SocketController.h"
#include "protocol/Settings.pb.h"
#include "ui/AudioManager.h"
#include "ui/LocalizationMgr.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::Contains, testing::ElementsAre;

const std::string kHub = "SystemSet Panel", kOptions = "OptionsSet Panel", kTerms = "privacyServiceTerms Panel";

class SettingsTest : public SocialTest {
 protected:
  void OpenHub() {
    Tap("MainUI Panel/ContainerTop/HeadBtn");
    Tap("LordDetail Panel/ContainerBottom/ContainerInfo/SettingBtn");
  }
  void OpenPage(const std::string& button) { Tap(kHub + "/buttons/" + button); }
  static SetDataMgr& Store() { return *SetDataMgr::Instance(); }
  // The key holds the user's id, so users of one device don't share the switch; -1 means that
  // nothing was stored yet.
  static int StoredSwitch() { return Preferences::GetInt(Format("{0}_sound", UserDataMgr::Instance()->UserID()), -1); }
  static float Music() { return AudioManager::Instance()->MusicVolume(); }
};

// Cancelling the question must send nothing. Confirming sends one request, keeps the choice on the
// device and loads the city again, so the hub has to be opened anew before its title can be read.
// The reconnect at the end shows that the choice outlasts the session.
TEST_F(SettingsTest, ANewLanguageRebuildsTheCityAndStays) {
  EnterCity();
  OpenHub();
  OpenPage("Language");
  Click("LanguageSet Panel/list", "Deutsch");
  Tap("MessageBoxTitleTwoButton/BtnCancel");
  EXPECT_TRUE(Sent<SystemSetReq>().empty());

  Click("LanguageSet Panel/list", "Deutsch");
  Tap("MessageBoxTitleTwoButton/BtnConfirm");
  Do("advance 5");
  ASSERT_EQ(Sent<SystemSetReq>().size(), 1u);
  EXPECT_EQ(Sent<SystemSetReq>()[0].system_set().using_language(), 2);
  EXPECT_EQ(Preferences::GetInt("GAME_LANGUAGE", 0), 2);
  Do("wait scene City 1");
  OpenHub();
  EXPECT_THAT(Reads(kHub + "/Top"), Contains("EINSTELLUNGEN"));
  Back(kHub);
  Reconnect();
  Tell(SetNotifyPublic::SHOW_SYSTEM_SET_WND);
  EXPECT_THAT(Reads(kHub + "/Top"), Contains("EINSTELLUNGEN"));
}

TEST_F(SettingsTest, AQuestionWithAnArabicNameBeginsOnItsFirstLine) {
  EnterCity();
  Do("language German");
  Tell(SetNotifyPublic::SHOW_LANGUAGE_SET_WND);
  Click("LanguageSet Panel/list", "العربية");
  const Label* question = Node("MessageBoxTitleTwoButton/LabelMsg").label();
  // Lays the text out again with the label's own style and width, so the lines are those that the
  // label breaks it into.
  const auto laid = Engine::TextLayout::Of(question->Text(), question->Style(), float(question->Width()));
  // With a single line the check of the first one would prove nothing.
  ASSERT_GE(laid.lines.size(), 2u);
  std::string first;
  // Each placed letter points back to its bytes in the text, and these are joined in the order in
  // which the line places them. A name written from right to left must not displace the German
  // beginning.
  for (auto& letter : laid.Place(laid.lines[0])) first.append(question->Text(), letter.sign->at, letter.sign->length);
  EXPECT_THAT(first, testing::StartsWith("In dieser Sprache"));
}

TEST_F(SettingsTest, WhatIsNoLanguageLeavesTheDevicesOwn) {
  EnterCity();
  Do("language German");
  for (int language : {0, 99, 100}) {
    // Sent goes on growing through the test, so each round counts from where the last one ended.
    const size_t told = Sent<AccountLanguageReq>().size();
    SystemSetInfo record;
    record.set_using_language(language);
    Store().Init(record);
    Frames(3);
    // None of the three numbers may change the language in use, and each time the account is told
    // once.
    EXPECT_EQ(LocalizationMgr::Type(), LanguageType::German);
    EXPECT_EQ(Sent<AccountLanguageReq>().size(), told + 1);
  }
}

TEST_F(SettingsTest, MusicIsSwitchedAtOnceAndStoredAtClosing) {
  EnterCity();
  // Half volume, so that switching on again shows whether the player's own 0.5 comes back or
  // simply full volume.
  Store().systemSetInfo()->set_sound(5000);
  Tell(SetNotifyPublic::SHOW_OPTIONS_SET_WND);
  for (float volume : {0.f, 0.5f, 0.f}) {
    Tap(kOptions + "/music/switch");
    EXPECT_EQ(Music(), volume);
  }
  // The taps change what is heard but store nothing; that waits until the page closes.
  EXPECT_EQ(StoredSwitch(), -1);
  Back(kOptions);
  // The last tap left the music off, so 1 stands for off and the 0 further down for on.
  EXPECT_EQ(StoredSwitch(), 1);
  EXPECT_EQ(Sent<SystemSetReq>().size(), 1u);

  Tell(SetNotifyPublic::SHOW_OPTIONS_SET_WND);
  Tap(kOptions + "/music/switch");
  // With a silent server and a reconnect under way, closing still stores the switch on the device,
  // but no second request goes out.
  services().faults.silent = 1;
  Net::SocketController::Instance()->InitReconnect();
  Do("advance 0.5");
  ASSERT_TRUE(Net::SocketController::Instance()->IsReconnect());
  UIMgr::Instance()->PopUI(UIMgr::Instance()->Find(kOptions), UIMgr::Layer::UI);
  Frames(3);
  EXPECT_EQ(StoredSwitch(), 0);
  EXPECT_EQ(Sent<SystemSetReq>().size(), 1u);

  // The silence of the user before him.
  AudioManager::Instance()->SetMusicVolume(0);
  Store().Init(SystemSetInfo());
  // A record without settings must bring back full volume, or the next user would inherit the
  // silence.
  EXPECT_EQ(Music(), 1);
}

TEST_F(SettingsTest, NoticesComeBackInTheirOrder) {
  EnterCity();
  EXPECT_THAT(Store().systemSetInfo()->msg_notification(), ElementsAre(1, 2, 3, 4, 5, 6));
  Tell(SetNotifyPublic::SHOW_INFORM_SET_WND);
  // A name of its own lets the paths below find this one row.
  Node("MsgInformSet Panel/list/table").gameObject()->Child(2)->SetName("third");
  for (const char* look : {"TY_SwitchOff", "TY_SwitchOn"}) {
    Tap("MsgInformSet Panel/list/table/third/switch");
    EXPECT_EQ(Node("MsgInformSet Panel/list/table/third/switch").sprite()->SpriteName(), look);
  }
  Back("MsgInformSet Panel");
  const SystemSetReq sent = Sent<SystemSetReq>().at(0);
  // Switching 3 off takes it out of the list and switching it on appends it, so it moves from
  // third place to last.
  EXPECT_THAT(sent.system_set().msg_notification(), ElementsAre(1, 2, 4, 5, 6, 3));
  Reconnect();
  EXPECT_THAT(Store().systemSetInfo()->msg_notification(), ElementsAre(1, 2, 4, 5, 6, 3));
}

TEST_F(SettingsTest, TheFirstNoteOfANumberCountsAndTheLastWordOnTheFreeMove) {
  EnterAsVeteran();
  SystemSetInfo record = *Store().systemSetInfo();
  record.clear_contentlist();
  // Two notes under number 1: "0" comes first and is the one GetContent gives. Number 2 has none
  // and gives an empty result.
  for (const char* note : {"0", "1"}) {
    record.add_contentlist()->set_f1(1);
    record.mutable_contentlist()->rbegin()->set_f2(note);
  }
  Store().Init(record);
  EXPECT_EQ(Store().GetContent(1), "0");
  EXPECT_FALSE(Store().GetContent(2));

  const Ear ear(SetNotifyPublic::UPDATE_FREE_MOVE_CITY.name.data());
  ModuleChangeInfoPush push;
  for (auto [module, value] : {std::pair(2, 1), {1, 0}}) {
    push.add_info_lst()->set_f1(module);
    push.mutable_info_lst()->rbegin()->set_f2(value);
  }
  ASSERT_TRUE(Store().IsDailyFreeMoveCity());
  Push(push);
  // The same push again changes nothing, so the listeners must hear of it only once.
  Push(push);
  EXPECT_FALSE(Store().IsDailyFreeMoveCity());
  EXPECT_EQ(ear.Count(), 1);
}

TEST_F(SettingsTest, TheGuidesGiftsEndWhateverTheClientSays) {
  EnterCity();
  const int sacks = Held(1101101);
  // Each round claims that the guide is back at 0 and asks for gifts again. Seven rounds still
  // bring only 25 sacks, so the number that the client sends can't decide what it is given.
  for (int i = 0; i < 7; ++i) {
    Store().systemSetInfo()->set_guide_num(0);
    SetProxy::Instance()->SendSystemSetReq();
    SetProxy::Instance()->SendDrawGuideAwardsReq();
    Frames(3);
  }
  EXPECT_EQ(Held(1101101), sacks + 5 * 5);
}

TEST_F(SettingsTest, ACastleThatIsLargeEnoughMayMoveOnTheSameDay) {
  EnterCity();
  // Levels 5 and 6 lie on either side of the limit.
  Do("server level 101 5");
  EXPECT_FALSE(Store().IsDailyFreeMoveCity());
  Do("server level 101 6");
  EXPECT_TRUE(Store().IsDailyFreeMoveCity());
}

TEST_F(SettingsTest, OnlyTheChineseTermsBeginCentred) {
  EnterCity();
  const struct {
    LanguageType language;
    // centred is how many paragraphs from the top are centred: with 7, those at 0 to 6 are and the
    // one at 7 is not.
    int kind, centred;
    const char* beginning;
  } cases[] = {{LanguageType::Chinese, 0, 7, "服务条款"},
               {LanguageType::Chinese, 1, 0, "本文为示例"},
               {LanguageType::TraditionChinese, 0, 0, "This is a sample"}};
  for (auto& [language, kind, centred, beginning] : cases) {
    LocalizationMgr::SetType(language);
    Tell(SetNotifyPublic::SHOW_PRIVACY_SERVICE_TERMS_WND, kind);
    const auto paragraphs = Node(kTerms + "/list/table").gameObject()->GetAllBelow<Label>();
    // Asks for one more than the centred ones, so that there is a first paragraph to read and at
    // least one that must not be centred.
    ASSERT_GT(int(paragraphs.size()), centred);
    EXPECT_TRUE(paragraphs[0]->Text().starts_with(beginning)) << paragraphs[0]->Text();
    for (int i = 0; i < int(paragraphs.size()); ++i)
      EXPECT_EQ(paragraphs[i]->Alignment() == Engine::Align::Center, i < centred) << beginning << i;
    Back(kTerms);
  }
}

}  // namespace
}  // namespace KorvGame
