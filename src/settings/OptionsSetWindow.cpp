// Music and sounds, which stay on the device, and the options that the server keeps and acts on.

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "model/settings/SetDataMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "protocol/Records.pb.h"
#include "settings/SettingsPage.h"
#include "ui/AudioManager.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One option that the server keeps. It has no value of its own: it is on when its id is in the
// record's list.
class OptionItem : public SettingSwitchItem {
 public:
  void UpdateView(int id) {
    HOTFIX(this, id);
    type = id;
    if (const auto row = TableDataMgr::GetTable<OptionSetTable>()->GetData(id))
      ShowTexts(row->subject_key(), row->desc_key());
    OnOrOff(id);
  }

 private:
  SettingSwitch::List* SwitchedOn() override {
    HOTFIX(this);
    const auto record = SetDataMgr::Instance()->systemSetInfo();
    // The record's own list, not a copy, so a change made through it is at once in the settings.
    // Null without a record.
    return record ? record->mutable_show_ption() : nullptr;
  }
};
KORV_COMPONENT(OptionItem)

class OptionsSetWindow : public SettingsPage {
 public:
  // Mind the names: "sound" stands for the music and "audio" for the effects, here as well as in
  // Is_sound and Is_audio.
  static constexpr Notice<> sound_btn{"sound_btn"}, audio_btn{"audio_btn"};

  void OnInit() override;
  void Started() override;
  void UpdateSoundIcon();
  void UpdateAudioIcon();
  static std::string ValueJudgment(int id);

 private:
  void AddItem(int id);
  void ShowSwitch(const char* row, const std::string& icon, bool isOn);
};
KORV_COMPONENT(OptionsSetWindow)

void OptionsSetWindow::OnInit() {
  HOTFIX(this);
  SettingsPage::OnInit();
  // The icons are drawn from the stored settings before the switches are connected, so the window
  // opens with the state that the player left.
  UpdateAudioIcon();
  UpdateSoundIcon();
  for (auto& row : TableDataMgr::GetTable<OptionSetTable>()->GetAllData()) AddItem(row->id());
  Nodes::LayOut(Trans()["list/table"]);
  // A press only sends a notice. The mediator changes the setting and the volume and then calls
  // back to have the icon redrawn.
  Relay("music/switch", sound_btn);
  Relay("effects/switch", audio_btn);
}

void OptionsSetWindow::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "SystemOptions");
  Trans()["heading"].SetText(UIUtil::XLAT("Sound", true, true));
  Trans()["music/title"].SetText(UIUtil::XLAT("Sound"));
  Trans()["effects/title"].SetText(UIUtil::XLAT("SoundEffects"));
}

void OptionsSetWindow::AddItem(int id) {
  HOTFIX(this, id);
  if (auto* item = TakeFromPool<OptionItem>("Prefabs/UI/Panel/Set/OptionItem", Trans()["list/table"].gameObject()))
    item->UpdateView(id);
}

std::string OptionsSetWindow::ValueJudgment(int id) {
  HOTFIX(id);
  const auto record = SetDataMgr::Instance()->systemSetInfo();
  return SettingSwitch::SpriteOf(record && SettingSwitch::Has(record->show_ption(), id));
}

void OptionsSetWindow::UpdateSoundIcon() {
  HOTFIX(this);
  // The setting is kept the other way round: 1 means silent, so every other value is shown as on.
  ShowSwitch("music", "TY_YinYue", SetDataMgr::Instance()->Is_sound() != 1);
}

void OptionsSetWindow::UpdateAudioIcon() {
  HOTFIX(this);
  ShowSwitch("effects", "TY_YinXiao", SetDataMgr::Instance()->Is_audio() != 1);
}

void OptionsSetWindow::ShowSwitch(const char* row, const std::string& icon, bool isOn) {
  HOTFIX(this, row, icon, isOn);
  // The picture for "off" has the same name with "01" at its end: "TY_YinYue" becomes
  // "TY_YinYue01".
  Trans()[row]["icon"].SetSpriteName(isOn ? icon : icon + "01");
  Trans()[row]["switch"].SetSpriteName(SettingSwitch::SpriteOf(isOn));
}

class OptionsSetMediator : public WindowMediator<OptionsSetMediator, OptionsSetWindow> {
 public:
  OptionsSetMediator() { On(SetNotifyPublic::SHOW_OPTIONS_SET_WND, &OptionsSetMediator::OpenWnd); }
  void OnPreClose() override {
    HOTFIX(this);
    // The two kinds of settings go separate ways on closing: the switches for music and effects
    // are stored by SetDataMgr, the options go to the server.
    SetDataMgr::Instance()->StoreSwitches();
    SettingSwitch::SendToServer();
    WindowMediator::OnPreClose();
  }

 private:
  // The record's volumes are divided by this to get the fraction that AudioManager is given: 10000
  // becomes 1, 2500 becomes 0.25. As it is a float, the division keeps the fraction.
  static constexpr float kFullVolume = 10000;  // in the record

  void OpenWnd() {
    HOTFIX(this);
    // Leaves before the handlers are added if the window wasn't opened. With two handlers for one
    // notice, a press would switch the music off and on again.
    if (!OpenOnce("Prefabs/UI/Panel/Set/OptionsSet Panel", UIMgr::Layer::UI)) return;
    Hear(OptionsSetWindow::sound_btn, &OptionsSetMediator::OnSoundBtn);
    Hear(OptionsSetWindow::audio_btn, &OptionsSetMediator::OnAudioBtn);
  }
  void OnSoundBtn() {
    HOTFIX(this);
    auto* settings = SetDataMgr::Instance();
    // Turns the setting over: 1 becomes 0, and any other value becomes 1, which is silence.
    settings->SetIs_sound(settings->Is_sound() != 1);
    // Reads the setting after the change. Silence sets the volume to 0 but leaves the one in the
    // record alone, so switching on again brings it back: 7500 in the record gives 0.75.
    AudioManager::Instance()->SetMusicVolume(settings->Is_sound() ? 0
                                                                  : settings->systemSetInfo()->sound() / kFullVolume);
    // Must follow the change of the setting, because the window reads it again to choose the icon.
    View()->UpdateSoundIcon();
  }
  void OnAudioBtn() {
    HOTFIX(this);
    auto* settings = SetDataMgr::Instance();
    // The same steps as for the music, with the volume of the effects; neither switch touches the
    // other's setting.
    settings->SetIs_audio(settings->Is_audio() != 1);
    AudioManager::Instance()->SetSoundVolume(settings->Is_audio() ? 0
                                                                  : settings->systemSetInfo()->audio() / kFullVolume);
    View()->UpdateAudioIcon();
  }
};
KORV_MEDIATOR(OptionsSetMediator)

}  // namespace KorvGame
