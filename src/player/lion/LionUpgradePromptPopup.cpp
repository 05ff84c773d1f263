// Greets each new level of the lion, one after the other.

#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "player/LevelPrompt.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class LionUpgradePromptPopup : public LevelPrompt {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["bgTexture/container/powerSpr/powerLbl"].SetText(UIUtil::XLAT("LionPower", true));
    Trans()["bgTexture/container/skillPointSpr/skillPointLbl"].SetText(UIUtil::XLAT("Unlock", true));
    Trans()["bgTexture/awards/fenGeSpr/awardsLbl"].SetText(UIUtil::XLAT("LevelupPanel_ItemTitle", true, true));
    Trans()["bgTexture/getBtn/getLbl"].SetText(UIUtil::XLAT("Confirm", true, true));
  }
  // Fills the window for one level and may run again on an open one. The level is stored before
  // the table lookup, so the chain in OnMaskClick goes on even from a level without a row.
  void UpdateView(int level) {
    HOTFIX(this, level);
    showlevel = level;
    Trans()["bgTexture/container/dkSpr/magLbl"].SetText(std::to_string(level));
    if (const auto lion = LionDataCenter::Instance()->GetCurLion())
      Trans()["bgTexture/container/lionSpr"].SetSpriteName("SZ_TX0" + std::to_string(lion->roleCfgId % 10));
    const auto cfg = TableDataMgr::GetTable<LionLvTable>()->GetData(level);
    if (!cfg) return;
    // An unlockskillid of 0 means that the level unlocks nothing; the skill line is then hidden
    // below.
    const auto skill =
        cfg->unlockskillid() ? TableDataMgr::GetTable<LionSkillTypeTable>()->GetData(cfg->unlockskillid()) : nullptr;
    Trans()["bgTexture/container/powerSpr/powerLbl/powerAddLbl"].SetText(Format("[b]+{0}[-]", cfg->power().value()));
    Trans()["bgTexture/container/skillPointSpr"].SetActiveSelf(bool(skill));
    if (skill)
      Trans()["bgTexture/container/skillPointSpr/skillPointLbl/skillPointAddLbl"].SetText(
          UIUtil::XLAT(skill->name(), true));
    UpdateAwards(cfg->reward());
  }
  void OnMaskClick() override {
    HOTFIX(this);
    // Copied before PopUI, after which this popup's members are no longer touched.
    const int shown = showlevel;
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::System);
    // Each click asks for just one more level: with the lion at 12 and level 10 shown, it greets
    // 11, then 12, and then stops. OpenWnd receives the notification and opens the window again.
    if (const auto lion = LionDataCenter::Instance()->GetCurLion(); lion && shown < lion->level)
      AppFacade::Instance()->SendNotification(LionNotifyPublic::OnLionLvUp, shown + 1);
  }
};
KORV_COMPONENT(LionUpgradePromptPopup)

class LionUpgradeMediator : public WindowMediator<LionUpgradeMediator, LionUpgradePromptPopup> {
 public:
  LionUpgradeMediator() { On(LionNotifyPublic::OnLionLvUp, &LionUpgradeMediator::OpenWnd); }

 private:
  void OpenWnd(int level) {
    HOTFIX(this, level);
    OpenOnce(GameDefine::UIPathDefine::LionUpgradePopup, UIMgr::Layer::System);
    // The view is tested, not the result of OpenOnce, so a window that is already open gets the
    // new level too.
    if (View()) View()->UpdateView(level);
  }
};
KORV_MEDIATOR(LionUpgradeMediator)

}  // namespace KorvGame
