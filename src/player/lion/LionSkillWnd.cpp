// All skills of the lion, and the two kinds of points that they are raised with.

#include <algorithm>
#include <climits>

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LionData.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LionProxy.h"
#include "net/NetSocketMgr.h"
#include "player/PlayerWindow.h"
#include "player/lion/LionMainWnd.h"
#include "protocol/Lion.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/GameSoundEnum.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One skill.
class LionSkillCell : public UIBase {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/Lion/LionSkillCell";

  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &LionSkillCell::OnClick});
  }
  void Refresh(const std::shared_ptr<LionSkillData>& skill) {
    HOTFIX(this, skill);
    data = skill;
    const auto row = data->GetConfigLionSkillType();
    Object()->SetName(std::to_string(data->SkillId));
    Trans()["skillIcon"].SetSpriteName(row && !row->icon().empty() ? row->icon() : "SZ_jineng01");
    Trans()["skillName"].SetText(row ? UIUtil::XLAT(row->name()) : "");
    Trans()["lvLab"].SetText(row ? data->GetLvString() : "");
    // Level 0 marks a skill not yet unlocked and is drawn black. The other case must set its
    // colour too, or a reused cell would stay black.
    UIUtil::SetUIColor<Sprite>(Object(), data->CurLevel == 0 ? Color{0, 0, 0, 1} : Color{});
  }

 private:
  void OnClick() {
    HOTFIX(this);
    if (!data) return;
    // An unlocked skill opens its upgrade window and hands over the shared record itself. A locked
    // one only tells the level from its row at which it unlocks, and without a row the click has
    // no effect.
    if (data->CurLevel != 0)
      return AppFacade::Instance()->SendNotification(LionNotifyPublic::ShowLionSkillUpgrade, data);
    if (const auto row = data->GetConfigLionSkillType())
      UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("Lion_SkillUnlock"), row->unlockneedlv()));
  }

  std::shared_ptr<LionSkillData> data;
};
KORV_COMPONENT(LionSkillCell)

class LionSkillWnd : public PlayerPage, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "LionSkill");
    Trans()["leftTab/Label"].SetText(UIUtil::XLAT("ItemName17", true, true));
    Trans()["rightTab/Label"].SetText(UIUtil::XLAT("ItemName16", true, true));
    Trans()["descLabel"].SetText(UIUtil::XLAT("LionSkill_Desc01"));
    Trans()["resetBtn"].SetText(UIUtil::XLAT("Reset", true, true));
    Trans()["resetBtn"].SetOnClick({this, &LionSkillWnd::OnReset});
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Cells go back to the pool before the base class closes the page.
    ReleaseToPool();
    PlayerPage::OnPreClose();
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    UIUtil::ReleaseUIObj(Trans()["scrollViewBg/scrollView/grid"].gameObject());
  }
  // Kept apart from Refresh so that a change of items can update the two numbers without
  // rebuilding the list.
  void ShowPoints() {
    HOTFIX(this);
    Trans()["leftTab/Num"].SetText(
        DataUtil::NumberFormatShort(ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::LionDefPoint)));
    Trans()["rightTab/Num"].SetText(
        DataUtil::NumberFormatShort(ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::LionAtkPoint)));
  }
  void Refresh() {
    HOTFIX(this);
    ShowPoints();
    const auto lion = LionDataCenter::Instance()->GetCurLion();
    if (!lion) return;
    std::vector<std::shared_ptr<LionSkillData>> skills;
    for (const auto& [id, skill] : lion->skillMap) skills.push_back(skill);
    // The button for resetting everything shows as soon as a single skill can be forgotten.
    Trans()["resetBtn"].SetActiveSelf(
        std::ranges::any_of(skills, [](const auto& skill) { return skill->CanForget(); }));
    // Sorted by the level that unlocks them; the stable sort keeps the order of skillMap among
    // equals. Skills without a row go last: levels 5, none, 1 and 5 become 1, 5, 5, none.
    std::ranges::stable_sort(skills, {}, [](const std::shared_ptr<LionSkillData>& skill) {
      const auto row = skill->GetConfigLionSkillType();
      return row ? row->unlockneedlv() : INT_MAX;
    });
    // The old cells must leave the grid before new ones are taken, or each refresh would add the
    // whole list again.
    ReleaseToPool();
    const UITransform& grid = Trans()["scrollViewBg/scrollView/grid"];
    for (const auto& skill : skills)
      if (auto* cell = TakeFromPool<LionSkillCell>(LionSkillCell::PrefabPath, grid.gameObject())) cell->Refresh(skill);
    // Laid out once, after the last cell is in. A cell that the pool couldn't give is skipped and
    // leaves no gap to handle here.
    Nodes::LayOut(grid);
  }

 private:
  static constexpr int ResetPropId = 1103046;

  void OnReset() {
    HOTFIX(this);
    // The reset of one skill in the upgrade window uses the same request type, so an open request
    // from either window blocks both.
    if (Net::IsOpen<PB::Proto::LionResetSkillReq>()) return;
    AppFacade::Instance()->SendNotification(
        NotifyPublic::USE_ITEM_SUB_ENSURE, ResetPropId, Action([] {
          AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_LION_SKILL_RESET_ALL);
          // Skill id 0 stands for all skills here; the upgrade window sends a real id to reset
          // just one.
          LionProxy::Instance()->SendLionResetSkillReq(0);
        }));
  }
};
KORV_COMPONENT(LionSkillWnd)

class LionSkillMediator : public WindowMediator<LionSkillMediator, LionSkillWnd> {
 public:
  LionSkillMediator() {
    On(LionNotifyPublic::ShowLionSkill, &LionSkillMediator::OpenWindow);
    On(LionNotifyPublic::RefreshLionSkills, &LionSkillMediator::RefreshView);
  }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    LionMainMediator::Instance()->HideLion(false);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    if (!OpenOnce(GameDefine::UIPathDefine::LionSkillWindow, UIMgr::Layer::UI)) return;
    // Hidden only after the window has really opened, because the matching HideLion(false) comes
    // from OnPreClose.
    LionMainMediator::Instance()->HideLion(true);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &LionSkillMediator::OnItemChanged);
    RefreshView();
  }
  void RefreshView() {
    HOTFIX(this);
    if (View()) View()->Refresh();
  }
  void OnItemChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Runs for a change of any item, whatever its id, so it redraws only the points and leaves the
    // cells alone.
    if (View()) View()->ShowPoints();
  }
};
KORV_MEDIATOR(LionSkillMediator)

}  // namespace KorvGame
