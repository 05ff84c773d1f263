#pragma once
// What the windows of the settings have in common.

#include <google/protobuf/repeated_field.h>

#include "ui/UIBase.h"

namespace KorvGame {

// A page with the usual bar above it.
class SettingsPage : public Mediated<UIFullScreen> {
 public:
  void OnInit() override;
};

// The record's lists of what is switched on.
namespace SettingSwitch {

using List = google::protobuf::RepeatedField<int32_t>;

const char* SpriteOf(bool isOn);
bool Has(const List& list, int id);
void Set(List& list, int id, bool isOn);  // what is switched on goes to the end
void SendToServer();                      // but not while the line is down: those edits are lost

}  // namespace SettingSwitch

// A row with a switch for one number in one of those lists.
class SettingSwitchItem : public UIBase {
 public:
  void OnInitEvent() override;
  void OnOrOff(int id);
  void OnSliderBtn();

 protected:
  virtual SettingSwitch::List* SwitchedOn() = 0;  // none without a record
  void ShowTexts(const std::string& titleKey, const std::string& descKey);
  int type = -1;
};

}  // namespace KorvGame
