// The alliance's research as a tree. It is drawn anew from the pool at every change.

#include "alliance/UnionWindow.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionProxy.h"
#include "ui/Countdown.h"
#include "util/ColorUtil.h"
#include "util/DataUtil.h"
#include "widgets/Nodes.h"
#include "widgets/SlotElement.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// Draws the alliance's research as circles joined by lines, all taken from a pool and hung under
// one parent node. The mediator opens the window and asks the server for the levels; the drawing
// waits for TechTreeChanged, which clears the parent and builds the tree again. Each circle keeps
// its tech, counts down a running upgrade and answers a click according to the tech's state.
class UnionTechSlotCircle : public SlotElement {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/Union/UnionTechSlotCircle";

  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &UnionTechSlotCircle::OnBtnClick});
    InitGrayObj();
  }
  // Lists the sprites that turn gray for a locked tech. The labels aren't among them.
  void InitGrayObj() override {
    HOTFIX(this);
    graySprites = {Trans()["techIcon"].sprite(), Trans()["bgCircle"].sprite(), Trans()["lvCircle"].sprite()};
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
  }

  // Sets up a circle that may have shown another tech before, so both states of each switchable
  // node are written, not just the visible one. The tech must not be null, as it is read at once.
  void InitByTech(const UnionTechPtr& shown) {
    HOTFIX(this, shown);
    tech = shown;
    if (auto* relay = Object()->Get<DragRelay>()) relay->Find();
    Object()->SetLocalPosition({tech->Pos().x, tech->Pos().y, 0});
    Trans()["techIcon"].SetSpriteName(tech->Icon());
    Trans()["nameBg/nameLabel"].SetText(tech->Name());
    SetElementGray(tech->state == UnionTechState::NotOpen);
    ShowCurLevel(tech->CurLevel, tech->MaxLv());
    Caption(Trans()["recommendLbl"], "AllianceDonate_recommend");
    Trans()["recommendLbl"].SetActiveSelf(tech->TechID == UnionDataMgr::Instance()->TechDataMgr.RecommendTechId());
    // A tech without progress gets an empty message whose times are zero. OnSecond then finds
    // totalTime at 0 and keeps the bar hidden.
    const auto upgrade = tech->progress.value_or(PB::Proto::Progress());
    totalTime = upgrade.total_time();
    // The countdown takes an end time, not a duration: begun at 1000 with 600 seconds to run, it
    // ends at 1600. The tech and totalTime are set before this because OnSecond reads both.
    _upgrade.Start(upgrade.begin_time() + totalTime, {this, &UnionTechSlotCircle::OnSecond});
    ShowUpgradeIcon(tech->state == UnionTechState::ToUpgrade);
  }

 private:
  void ShowUpgradeIcon(bool isShown) {
    HOTFIX(this, isShown);
    Trans()["upgradeIcon"].SetActiveSelf(isShown);
  }
  // The level is green while it can still rise and gold at the top: 3/5 is green, 5/5 gold.
  void ShowCurLevel(int curLevel, int maxLv) {
    HOTFIX(this, curLevel, maxLv);
    constexpr int clrGold = 0xf5f0b7, clrGreen = 0x30D78B;
    Trans()["lvCircle/lvLabel"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", curLevel, maxLv));
    Trans()["lvCircle/lvLabel"].SetColor(ColorUtil::ToColor(curLevel < maxLv ? clrGreen : clrGold));
  }
  void OnSecond(int remainTime) {
    HOTFIX(this, remainTime);
    // The state is read again at each tick, so the bar goes as soon as the tech leaves InUpgrade.
    // Requiring totalTime above 0 also keeps the division below from dividing by zero.
    const bool runs = tech->state == UnionTechState::InUpgrade && remainTime > 0 && totalTime > 0;
    Trans()["progress"].SetActiveSelf(runs);
    Trans()["effectBind"].SetActiveSelf(runs);
    if (!runs) return;
    Trans()["progress/timeLabel"].SetText(DataUtil::SecondsFormat(remainTime, true));
    // The bar shows the elapsed share: with 600 seconds in total and 150 left it is 450 / 600 =
    // 0.75. Without the casts, integer division would give 0 until the end.
    Trans()["progress"].SetProgressBarValue(float(totalTime - remainTime) / float(totalTime));
  }
  void OnBtnClick() {
    HOTFIX(this);
    // A circle that hasn't been through InitByTech has no tech to act on.
    if (!tech) return;
    UnionTechMgr& research = UnionDataMgr::Instance()->TechDataMgr;
    switch (tech->state) {
      case UnionTechState::NotOpen:
        // A locked tech names the research that it still waits for.
        return UIMgr::Instance()->Toast(
            Format(UIUtil::XLAT("UnionTechUnlock"), " " + research.GetLockedDependency(tech->TechID)));
      case UnionTechState::Normal:
        return AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_DONATE_OP_POPUP, tech->TechID);
      case UnionTechState::ToUpgrade:
        return research.SendUpgrade(tech->TechID);
      case UnionTechState::InUpgrade:
        return ToastOfKey("InUpgrade");
      case UnionTechState::FullLevel:
        return AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_DONATE_DISPLAY_POPUP,
                                                       tech->TechID);
    }
  }

  UnionTechPtr tech;
  int totalTime = 0;
  Countdown _upgrade;
};
KORV_COMPONENT(UnionTechSlotCircle)

class UnionTechTreeWindow : public UnionFullScreen, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "LMkeji");
    Trans()["Sprite/scoreLabel"].SetText(UIUtil::XLAT("Personal Grade") + ":");
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The circles and lines go back to the pool before the base class closes the window, while
    // their parent node can still be emptied.
    ReleaseToPool();
    UnionFullScreen::OnPreClose();
  }
  void RefreshView() {
    HOTFIX(this);
    Trans()["Sprite/scorenum"].SetText(DataUtil::NumberFormat(UnionDataMgr::Instance()->BasicData.PlayerScore()));
    InitCreate();
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    ClearChild();
  }
  // Hides or shows circles and lines together through their common parent, without giving them
  // back to the pool.
  void SetSlotFlag(bool flag) {
    HOTFIX(this, flag);
    Trans()[slotParent].SetActiveSelf(flag);
  }

 private:
  static constexpr const char* slotParent = "scrollViewBg/scrollView/slotParent";

  void InitCreate() {
    HOTFIX(this);
    constexpr int kShownTree = 1;
    const auto techs = UnionDataMgr::Instance()->TechDataMgr.GetTechesByTree(kShownTree);
    // What was drawn last time has to go first, or the new tree would be laid over the old one.
    ClearChild();
    for (auto& tech : techs) CreateCircle(tech);
    // The lines take their ends from the techs' own positions, not from the circles, so a tech
    // whose circle couldn't be had still gets its lines.
    for (auto& tech : techs) CreateLine(*tech);
    Nodes::ScrollToStart(Trans()["scrollViewBg/scrollView"]);
  }
  void ClearChild() {
    HOTFIX(this);
    UIUtil::ReleaseUIObj(Trans()[slotParent].gameObject());
  }
  void CreateCircle(const UnionTechPtr& tech) {
    HOTFIX(this, tech);
    if (auto* node =
            TakeFromPool<UnionTechSlotCircle>(UnionTechSlotCircle::PrefabPath, Trans()[slotParent].gameObject()))
      node->InitByTech(tech);
  }
  void CreateLine(const UnionTech& parent) {
    HOTFIX(this, parent);
    // Draws one line from the tech to each child that can be found; an unknown id is skipped. The
    // last argument tells whether the child is still locked, so the line's look depends on the
    // child and not on the parent.
    for (int id : parent.ChildNodeIDs())
      if (const auto child = UnionDataMgr::Instance()->TechDataMgr.GetTech(id))
        if (SlotLine* line = SlotLine::Take(Trans()[slotParent].gameObject()))
          line->DrawLine(parent.Pos(), child->Pos(), child->state == UnionTechState::NotOpen);
  }
};
KORV_COMPONENT(UnionTechTreeWindow)

class UnionTechTreeMediator : public WindowMediator<UnionTechTreeMediator, UnionTechTreeWindow> {
 public:
  UnionTechTreeMediator() {
    On(UnionNotifyPublic::SHOW_UNION_TECH_TREE_WND, &UnionTechTreeMediator::OpenWindow);
    On(UnionReply::TechTreeChanged, &UnionTechTreeMediator::RefreshView);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::UnionTechTreePanel, UIMgr::Layer::UI);
    // The levels are asked for at each call that finds a window, even one that was already open.
    if (View()) SendTechInfoReq();
  }
  void SendTechInfoReq() {
    HOTFIX(this);
    UnionProxy::Instance()->SendUnionTechLevelInfoReq();
  }
  void RefreshView() {
    HOTFIX(this);
    if (View()) View()->RefreshView();
  }
};
KORV_MEDIATOR(UnionTechTreeMediator)

}  // namespace KorvGame
