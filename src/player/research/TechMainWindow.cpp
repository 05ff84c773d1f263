// The university: a ring of trees, what is being researched, and the bar of all levels with its bonuses.
// One tree of the ring.

#include <map>

#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/city/CityEntityVO.h"
#include "model/city/RingButtons.h"
#include "model/military/TroopsInfo.h"
#include "model/player/TechMgr.h"
#include "model/player/TechNotifyPublic.h"
#include "model/player/TechProxy.h"
#include "player/PlayerWindow.h"
#include "protocol/CityRecords.pb.h"
#include "state/UserDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/Countdown.h"
#include "ui/Helper.h"
#include "ui/UICircle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeInfo.h"
#include "util/Whole.h"
#include "widgets/SlotElement.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// Draws the ring of research trees, the running research with its countdown, and the bar of all
// levels with its stage marks. The mediator passes in the id and time of the running research,
// first from the building's record and later from TechMgr. RefreshView builds ring and bar on its
// first call, then stores both values, from which the glow, the countdown and the detail popup are
// worked out. Level counts come separately through UpdateLvNum. Taps lead on by notice to a tree,
// the research details or the list of bonuses.
class TechMainSlotCircle : public SlotElement {
 public:
  static constexpr const char* PrefabPath = GameDefine::UIPathDefine::TechMainSlotCircle;

  void OnInit() override {
    HOTFIX(this);
    InitGrayObj();
    Trans().Root().SetOnClick({this, &TechMainSlotCircle::OnBtnClick});
  }
  void InitGrayObj() override {
    HOTFIX(this);
    graySprites = {Trans()["bgCircle"].sprite(), Trans()["treeIcon"].sprite()};
  }
  void InitByTree(int id, const std::string& desc) {
    HOTFIX(this, id, desc);
    tree = id;
    // Kept for OnBtnClick, which goes by this state and does not ask TechMgr again.
    active = TechMgr::Instance()->IsTreeActive(tree);
    SetElementGray(!active);
    Trans()["nameBg/nameLabel"].SetText(UIUtil::XLAT(TechMgr::Instance()->GetTreeNameKey(tree), true, true));
    Trans()["treeIcon"].SetSpriteName(TechMgr::Instance()->GetTreeIcon(tree));
  }
  void SetEffect(bool on) {
    HOTFIX(this, on);
    Trans()["effectBind"].SetActiveSelf(on);
  }
  void UpdateLvNum() {
    HOTFIX(this);
    Trans()["treeIcon/Sprite/levelNumLbl"].SetText(std::to_string(TechMgr::Instance()->GetTreeAllLevelNum(tree)));
  }

 private:
  void OnBtnClick() {
    HOTFIX(this);
    if (!active)
      ToastOfKey("WishingNotOpen");
    else if (tree != 0)
      AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowTechTreeWindow, tree);
  }

  int tree = 0;
  bool active = false;
};
KORV_COMPONENT(TechMainSlotCircle)

class TechMainWindow : public PlayerPage {
 public:
  void OnInit() override;
  void OnPreClose() override;
  void RefreshView(int researched, const std::shared_ptr<TimeInfo>& progress);
  void UpdateLvNum();

 private:
  static constexpr float tweenTime = 0.5f;
  static int UnlockLevel();

  void InitCircles();
  void InitStages();
  void HandleEffect();
  void handleProgress();
  void ShowSlot(bool isResearching);
  void InitTechBuffBtn();
  void OnDetail();
  void OnTreeBuffBtn();
  UITransform Slot(std::string_view path) {
    HOTFIX(this, path);
    return Trans()["researchingNode/TechSlotCircle"][path];
  }

  // Circles by tree id. They belong to the pool, and an empty map tells RefreshView that the ring
  // has still to be built.
  std::map<int, Ref<TechMainSlotCircle>> slotMap;
  // 0 when nothing is being researched. Divided by 100 it gives the tree.
  int techId = 0;
  // May be null, in which case there is neither a countdown nor a detail popup.
  std::shared_ptr<TimeInfo> workProgress;
  Countdown remainTime;
  int max_num = 1, now_total_num = 0;  // levels: of the last stage, and those he has
};
KORV_COMPONENT(TechMainWindow)

void TechMainWindow::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "University");
  Trans()["noResearchLab"].SetText(UIUtil::XLAT("LionTxt02"));
  Slot("detailBtn/detailLabel").SetText(UIUtil::XLAT("Detail", true, true));
  Slot("detailBtn").SetOnClick({this, &TechMainWindow::OnDetail});
  Trans()["techTreeBuff/nameLbl"].SetText(UIUtil::XLAT("techtree_title"));
  Trans()["techTreeBuff/techbuffBtn"].SetOnClick({this, &TechMainWindow::OnTreeBuffBtn});
}

void TechMainWindow::OnPreClose() {
  HOTFIX(this);
  UIUtil::ReleaseUIObj(Trans()["circleNode"].gameObject());
  // The circles have just gone back to the pool, so the references must not be kept. Clearing them
  // also makes the next RefreshView build the ring anew.
  slotMap.clear();
  PlayerPage::OnPreClose();
}

void TechMainWindow::InitCircles() {
  HOTFIX(this);
  // The two lists run in parallel: the entry at the same index names the same tree.
  for (size_t i = 0; i < TechMgr::CfgTreeList.size(); ++i) {
    auto* circle = TakeFromPool<TechMainSlotCircle>(TechMainSlotCircle::PrefabPath, Trans()["circleNode"].gameObject());
    // Ends the building at the first circle that cannot be had; those already made stay in the
    // ring and in the map.
    if (!circle) return;
    circle->Object()->SetName(TechMgr::CfgTreeDescList[i]);
    circle->InitByTree(TechMgr::CfgTreeList[i], TechMgr::CfgTreeDescList[i]);
    slotMap[TechMgr::CfgTreeList[i]] = circle;
  }
  if (auto* uc = Trans()["circleNode"].GetComponent<UICircle>()) uc->TweenToDestination(tweenTime);
}

// Their numbers stand below and above the bar in turn.
void TechMainWindow::InitStages() {
  HOTFIX(this);
  const auto& stages = TableDataMgr::GetTable<techtreeTable>()->GetAllData();
  const SceneObject* pattern = Trans()["techTreeBuff/techlvSlider/nodeSpr"].gameObject();
  const Widget* holder = Trans()["techTreeBuff/techlvSlider/nodeLst"].widget();
  // An empty table has no last row to read; max_num then keeps its starting value of 1, so the bar
  // is not divided by 0.
  if (stages.empty() || !pattern || !holder) return;
  // Takes the last row as the end of the bar, so the table must be in rising order.
  max_num = stages.back()->upgradepoint();
  bool isAbove = true;
  for (const auto& stage : stages) {
    // Turned over before use, so the first number stands below the bar, the second above.
    isAbove = !isAbove;
    const UITransform mark(pattern->Copy(holder->Object()));
    mark.SetActiveSelf(true);
    // The marks share the width left after an offset of 11. With a width of 411 and a maximum of
    // 200, the stage at 50 stands at 11 + 400 * 0.25 = 111 and the last at 411.
    mark.transform()->SetLocalPosition({11 + (holder->Width() - 11) * Fraction(stage->upgradepoint(), max_num), 0, 0});
    mark["spr"].SetActiveSelf(stage->upgradepoint() != max_num);
    mark[isAbove ? "topnumLbl" : "numLbl"].SetText(std::to_string(stage->upgradepoint()));
    for (const char* part : {"topnumLbl", "topjiantouSpr"}) mark[part].SetActiveSelf(isAbove);
    for (const char* part : {"numLbl", "jiantouSpr"}) mark[part].SetActiveSelf(!isAbove);
  }
}

void TechMainWindow::RefreshView(int researched, const std::shared_ptr<TimeInfo>& progress) {
  HOTFIX(this, researched, progress);
  // Only the first call builds. InitStages has to precede UpdateLvNum, which divides by the
  // max_num it sets.
  if (slotMap.empty()) {
    InitCircles();
    InitStages();
    UpdateLvNum();
  }
  // Both are stored before the calls below, which read them from the members.
  techId = researched;
  workProgress = progress;
  HandleEffect();
  handleProgress();
  InitTechBuffBtn();
}

void TechMainWindow::UpdateLvNum() {
  HOTFIX(this);
  // -1 asks for the levels of all trees together, where a circle passes its own tree id.
  now_total_num = TechMgr::Instance()->GetTreeAllLevelNum(-1);
  Trans()["techTreeBuff/techbuffBtn/lvNumLbl"].SetText(std::to_string(now_total_num));
  Trans()["techTreeBuff/techlvSlider"].SetProgressBarValue(Fraction(now_total_num, max_num));
  for (const auto& [tree, circle] : slotMap)
    if (circle) circle->UpdateLvNum();
}

void TechMainWindow::HandleEffect() {
  HOTFIX(this);
  // Research 312 lights tree 3. An idle university has techId 0, so no circle with a tree id of 1
  // or more glows.
  for (const auto& [tree, circle] : slotMap)
    if (circle) circle->SetEffect(tree == techId / 100);
}

void TechMainWindow::ShowSlot(bool isResearching) {
  HOTFIX(this, isResearching);
  Trans()["researchingNode"].SetActiveSelf(isResearching);
  Trans()["noResearchLab"].SetActiveSelf(!isResearching);
}

void TechMainWindow::handleProgress() {
  HOTFIX(this);
  // The earlier countdown ends first; otherwise it could go on writing its time into the slot
  // after the research has changed or ended.
  remainTime.Stop();
  ShowSlot(techId != 0);
  const auto tech = techId ? TechMgr::Instance()->GetTech(techId) : nullptr;
  if (!tech) return;
  Slot("techIcon").SetSpriteName(tech->Icon());
  Slot("lvCircle/lvLabel").SetText(tech->GetLvString());
  Slot("nameBg/nameLabel").SetText(tech->Name());
  Slot("descLabel").SetText(tech->Desc());
  // Without times the card still shows the research, only with no countdown started.
  if (!workProgress) return;
  // The total is copied into the callback, so later ticks do not depend on workProgress, which
  // RefreshView replaces.
  const auto show = [this, total = workProgress->TotalTime()](int left) {
    // At 0 the slot gives way to the idle text at once, without waiting for a refresh.
    ShowSlot(left > 0);
    Slot("progress/timeLabel").SetText(DataUtil::SecondsFormat(left, true));
    // The bar shows the part done: 50 seconds left of 200 fill it to 0.75.
    Slot("progress").SetProgressBarValue(Fraction(total - left, total));
  };
  remainTime.Start(EndOf(workProgress->StartTime(), workProgress->TotalTime()), {this, show});
}

int TechMainWindow::UnlockLevel() {
  HOTFIX();
  constexpr const char* kConstant = "scientific_tree_unlock_lv";
  // 15 applies when the constant is not in the configuration.
  return Helper::FindArgs(kConstant).value_or(15);
}

void TechMainWindow::InitTechBuffBtn() {
  HOTFIX(this);
  // A castle exactly at the unlock level is open.
  const bool isLocked = UserDataMgr::Instance()->CastleLv() < UnlockLevel();
  UIUtil::SetBtnGray(Trans()["techTreeBuff/techbuffBtn"], isLocked, /*isBoxcollider=*/true);
  UIUtil::SetBtnGray(Trans()["techTreeBuff/techlvSlider"], isLocked);
  // Set after SetBtnGray and whatever the lock state, so that the bar takes no clicks of its own.
  UIUtil::SetBoxCollider(Trans()["techTreeBuff/techlvSlider"].gameObject(), false);
  Trans()["techTreeBuff/techbuffBtn/lvNumLbl"].SetColor(isLocked ? ConstColor::LightGray : ConstColor::LightYellow);
}

void TechMainWindow::OnDetail() {
  HOTFIX(this);
  if (!workProgress) return;
  // A snapshot in the form the popup takes, with the time passed as it stands at the click.
  const auto progress = std::make_shared<PB::Proto::Progress>();
  progress->set_begin_time(workProgress->StartTime());
  progress->set_pass_time(workProgress->PassTime());
  progress->set_total_time(workProgress->TotalTime());
  AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowResearchDetailPopup, techId, progress);
}

void TechMainWindow::OnTreeBuffBtn() {
  HOTFIX(this);
  // The lock is tested again here because the grey button keeps its handler, which names the
  // castle level needed.
  if (UserDataMgr::Instance()->CastleLv() < UnlockLevel())
    UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("techtree_locked"), UnlockLevel()));
  else
    AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowTechBuffWindow, now_total_num);
}

class TechMainMediator : public WindowMediator<TechMainMediator, TechMainWindow> {
 public:
  TechMainMediator() {
    On(CityNotifyPublic::WB_YAN_JIU, &TechMainMediator::OpenWindow);
    On(TechNotifyPublic::UPDATE_TECH_LV_NUM, &TechMainMediator::UpdateTechLvNum);
    On(TechNotifyPublic::RefreshTechMain, &TechMainMediator::RefreshView);
  }

 private:
  void OpenWindow(const std::shared_ptr<CityEntityVO>& vo) {
    HOTFIX(this, vo);
    // A window already open is left as it is, and no second request goes out.
    if (!vo || View()) return;
    // The window does not wait for the answer: it first shows the counts TechMgr has, and
    // UPDATE_TECH_LV_NUM brings them up to date.
    TechProxy::Instance()->SendTechTreeAllLvNumReq();
    if (OpenOnce(GameDefine::UIPathDefine::TechMainWindow, UIMgr::Layer::UI))
      View()->RefreshView(vo->ProductID, vo->WorkTimeInfo);
  }
  void RefreshView() {
    HOTFIX(this);
    if (!View()) return;
    const auto [id, working] = TechMgr::Instance()->GetResearchingInfo();
    const auto tech = id ? TechMgr::Instance()->GetTech(id) : nullptr;
    // The research's own progress takes precedence; the one from GetResearchingInfo fills in when
    // it is missing.
    const auto progress = tech && tech->progress ? tech->progress : working;
    // Hands over a copy, so the window's times are its own. An id without any times gets a default
    // TimeInfo, and only an id of 0 gives null.
    View()->RefreshView(id, id ? std::make_shared<TimeInfo>(progress ? TimeInfo(*progress) : TimeInfo()) : nullptr);
  }
  void UpdateTechLvNum() {
    HOTFIX(this);
    if (View()) View()->UpdateLvNum();
  }
};
KORV_MEDIATOR(TechMainMediator)

}  // namespace KorvGame
