/*
 * Keeps the state of switches as numbers in a list: a number in the list is on, a missing one is
 * off. A row reaches its list through SwitchedOn, flips its own number there on a click and draws
 * its sprite from the list again. Sending is a separate step that the row doesn't take.
 */
#include "settings/SettingsPage.h"

#include <algorithm>

#include "model/settings/SetProxy.h"
#include "net/SocketController.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

void SettingsPage::OnInit() {
  HOTFIX(this);
  BindTitleBar();
}

const char* SettingSwitch::SpriteOf(bool isOn) {
  HOTFIX(isOn);
  return isOn ? "TY_SwitchOn" : "TY_SwitchOff";
}

bool SettingSwitch::Has(const List& list, int id) {
  HOTFIX(list, id);
  return std::find(list.begin(), list.end(), id) != list.end();
}

void SettingSwitch::Set(List& list, int id, bool isOn) {
  HOTFIX(list, id, isOn);
  // This return keeps duplicates out and ensures that erase gets an element that was found, as
  // erasing end() would be undefined.
  if (isOn == Has(list, id)) return;
  isOn ? list.Add(id) : void(list.erase(std::find(list.begin(), list.end(), id)));
}

void SettingSwitch::SendToServer() {
  HOTFIX();
  if (!Net::SocketController::Instance()->IsReconnect()) SetProxy::Instance()->SendSystemSetReq();
}

void SettingSwitchItem::OnInitEvent() {
  HOTFIX(this);
  Trans()["switch"].SetOnClick({this, &SettingSwitchItem::OnSliderBtn});
}

void SettingSwitchItem::ShowTexts(const std::string& titleKey, const std::string& descKey) {
  HOTFIX(this, titleKey, descKey);
  Trans()["title"].SetText(UIUtil::XLAT(titleKey));
  Trans()["desc"].SetText(UIUtil::XLAT(descKey));
}

void SettingSwitchItem::OnOrOff(int id) {
  HOTFIX(this, id);
  const auto* list = SwitchedOn();
  if (!list) return Debuger::LogError("(SetDataMgr.Instance.systemSetInfo is null!!");
  Trans()["switch"].SetSpriteName(SettingSwitch::SpriteOf(SettingSwitch::Has(*list, id)));
}

void SettingSwitchItem::OnSliderBtn() {
  HOTFIX(this);
  // Without a record nothing is flipped, and OnOrOff logs the error.
  if (auto* list = SwitchedOn()) SettingSwitch::Set(*list, type, !SettingSwitch::Has(*list, type));
  OnOrOff(type);
}

}  // namespace KorvGame
