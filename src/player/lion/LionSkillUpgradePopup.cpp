// One skill that the lion has: what its next level gives and costs.

#include "config/CompanionTables.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/military/TroopsInfo.h"
#include "model/player/ItemBase.h"
#include "model/player/LionData.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LionProxy.h"
#include "net/NetSocketMgr.h"
#include "player/PlayerWindow.h"
#include "protocol/Lion.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/GameSoundEnum.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Only draws and relays: its two buttons become notices that the mediator hears, and the mediator
// decides what is sent. Refresh may be called repeatedly on the same window, so it sets the
// visibility of the optional nodes both ways.
class LionSkillUpgradePopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> upgradeBtn{"popBg/upgradeBtn"}, resetBtn{"popBg/resetBtn"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["popBg/upgradeBtn"].SetText(UIUtil::XLAT("Upgrade", true, true));
    Trans()["popBg/resetBtn"].SetText(UIUtil::XLAT("Reset", true, true));
    Relay("popBg/upgradeBtn", upgradeBtn);
    Relay("popBg/resetBtn", resetBtn);
  }
  void Refresh(const LionSkillData& data);
  // Greys the upgrade button until the next Refresh, which sets it again from what the player can
  // pay.
  void Wait() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()["popBg/upgradeBtn"], true);
  }

 private:
  static std::string AttrLine(const LionSkillLvPB& level);
  bool ShowCost(const LionSkillData& data, const LionSkillLvPB& next);  // whether he can pay it
};
KORV_COMPONENT(LionSkillUpgradePopup)

std::string LionSkillUpgradePopup::AttrLine(const LionSkillLvPB& level) {
  HOTFIX(level);
  // Only the first attribute of a level is shown; a level without attributes gives an empty line,
  // since attributes(0) needs at least one entry.
  if (level.addattribute().attributes().empty()) return "";
  const auto& bonus = level.addattribute().attributes(0);
  return LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT(bonus.name()),
                                             UIUtil::GetAttrString(bonus.name(), bonus.value()));
}

void LionSkillUpgradePopup::Refresh(const LionSkillData& data) {
  HOTFIX(this, data);
  const auto type = data.GetConfigLionSkillType();
  if (!type) return;
  Trans()["popBg/skillIcon"].SetSpriteName(type->icon());
  Trans()["popBg/skillName"].SetText(UIUtil::XLAT(type->name()));
  Trans()["popBg/level"].SetText(data.GetLvString());
  const auto now = data.GetConfigLionSkillLv(), next = data.GetNextConfigLionSkillLv();
  if (!now) return;
  Trans()["popBg/curAttr"].SetText(AttrLine(*now));
  // At the last level there is no next row, so the arrow, the next value, the cost and the upgrade
  // button all go away together.
  for (const char* node : {"popBg/nextAttr", "popBg/arrow", "popBg/needAtk", "popBg/upgradeBtn"})
    Trans()[node].SetActiveSelf(bool(next));
  Trans()["popBg/resetBtn"].SetActiveSelf(data.CanForget());
  // Placed after both buttons have got their visibility, since either of them may be hidden by
  // now.
  Nodes::SideBySide(Trans()["popBg/resetBtn"], Trans()["popBg/upgradeBtn"]);
  if (next) Trans()["popBg/nextAttr"].SetText(AttrLine(*next));
  // ShowCost also writes the cost text, so this call is more than a test. Without a next level it
  // is skipped, and the text it would fill is already hidden.
  const bool canUpgrade = next && ShowCost(data, *next);
  UIUtil::SetBtnGray(Trans()["popBg/upgradeBtn"], !canUpgrade);
}

bool LionSkillUpgradePopup::ShowCost(const LionSkillData& data, const LionSkillLvPB& next) {
  HOTFIX(this, data, next);
  bool isMet = true;
  const auto line = [&](const std::string& name, int has, int needs) {
    // Collects the result over all lines instead of stopping at the first shortage, so the player
    // sees everything that is needed. Holding 3 of 5 shows 3/5 in the first colour and makes the
    // result false; 5 of 5 counts as met.
    isMet &= has >= needs;
    return Format("[B5B5B5]{0}[-]: {1}", name,
                  ToColor(LocalizationMgr::ConcatLanguageText("{0}/{1}", ToTS(has), ToTS(needs)),
                          has < needs ? "d25555ff" : "f5f0b7ff"));
  };
  std::string lines;
  for (const auto& need : next.lvupneed().items()) {
    const ItemBase item(need.itemid(), ItemType::propItem);
    // The table's count goes through the data centre's conversion first, so the number shown and
    // compared here can differ from the one in the table.
    lines += line(item.displayName(), item.GetBagCount(),
                  LionDataCenter::Instance()->ConvertRealCostValueWhenUpgradeSkill(need.count())) +
             "\n";
  }
  // A needed level of 0 or less means no condition on the lion, and then no line is added.
  if (data.NeedLionLv() > 0) lines += line(UIUtil::XLAT("LionLevel"), data.CurrLionLv(), data.NeedLionLv());
  Trans()["popBg/needAtk"].SetText(lines);
  return isMet;
}

class LionSkillUpgradeMediator : public WindowMediator<LionSkillUpgradeMediator, LionSkillUpgradePopup> {
 public:
  LionSkillUpgradeMediator() {
    On(LionNotifyPublic::ShowLionSkillUpgrade, &LionSkillUpgradeMediator::OpenWindow);
    On(LionNotifyPublic::RefreshLionSkills, &LionSkillUpgradeMediator::RefreshView);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Cleared before the request is ended, so a RefreshView from here on stops at its null check.
    // It also makes a reset confirmed after this window has closed do nothing.
    data = nullptr;
    upgrading.End();
    WindowMediator::OnPreClose();
  }

 private:
  static constexpr int resetPropId = 1103047;

  void OpenWindow(const std::shared_ptr<LionSkillData>& skill) {
    HOTFIX(this, skill);
    // Set before the first RefreshView, which does nothing without a skill.
    data = skill;
    if (!OpenOnce(GameDefine::UIPathDefine::LionSkillUpgradePopup, UIMgr::Layer::UI)) return;
    Hear(LionSkillUpgradePopup::upgradeBtn, &LionSkillUpgradeMediator::UpgradeClick);
    Hear(LionSkillUpgradePopup::resetBtn, &LionSkillUpgradeMediator::ResetClick);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &LionSkillUpgradeMediator::OnItemChanged);
    RefreshView();
  }
  void RefreshView() {
    HOTFIX(this);
    if (!View() || !data) return;
    // After a lost connection the store has a new record of the same skill.
    if (const auto lion = LionDataCenter::Instance()->GetCurLion(); lion && lion->GetSkill(data->SkillId))
      data = lion->GetSkill(data->SkillId);
    View()->Refresh(*data);
  }
  void OnItemChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Items may change while an upgrade is under way. A redraw then could make the button usable
    // again before the upgrade is over, because Refresh sets its grey state from the cost alone.
    if (!upgrading.IsOpen()) RefreshView();
  }
  void UpgradeClick() {
    HOTFIX(this);
    if (!data) return;
    View()->Wait();
    if (data->CurLevel >= data->MaxLv()) return ToastOfKey("Lion_Skill_max_level");
    // One upgrade at a time: when Begin refuses, neither the sound nor the request follows.
    // RefreshView goes along as the callback, and it sets the button's state anew.
    if (!upgrading.Begin({this, &LionSkillUpgradeMediator::RefreshView})) return;
    AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_LION_SKILL_UPGRADE);
    // The request names the level to reach, not the present one: from level 3 it asks for 4.
    LionProxy::Instance()->SendLionUpgradeSkillReq(data->SkillId, data->CurLevel + 1);
  }
  void ResetClick() {
    HOTFIX(this);
    if (data && !Net::IsOpen<PB::Proto::LionResetSkillReq>())
      SendNotification(NotifyPublic::USE_ITEM_SUB_ENSURE, resetPropId,
                       Action({this, &LionSkillUpgradeMediator::Reset}));
  }
  void Reset() {
    HOTFIX(this);
    // Checked again because the question outlives the click: this window may have closed
    // meanwhile, which clears data.
    if (data) LionProxy::Instance()->SendLionResetSkillReq(data->SkillId);
  }

  std::shared_ptr<LionSkillData> data;
  OpenRequest upgrading;
};
KORV_MEDIATOR(LionSkillUpgradeMediator)

}  // namespace KorvGame
