// One tree of research. It is drawn when the server has told where its technologies stand.
// One technology, with the lines to those below it.

#include <algorithm>

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/Tech.h"
#include "model/player/TechMgr.h"
#include "model/player/TechNotifyPublic.h"
#include "model/player/TechProxy.h"
#include "player/PlayerWindow.h"
#include "ui/Countdown.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "widgets/SlotElement.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// Lives in a pool and is used again for other technologies. Init may run many times on the same
// circle, and DrawLines comes after it because it needs the technology that Init stores.
class TechTreeSlotCircle : public SlotElement, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitGrayObj();
    Trans().Root().SetOnClick({this, &TechTreeSlotCircle::OnClick});
  }
  void InitGrayObj() override {
    HOTFIX(this);
    graySprites = {Trans()["techIcon"].sprite(), Trans()["bgCircle"].sprite(), Trans()["lvCircle"].sprite()};
  }
  // Forgetting the children makes DrawLines look them up afresh for the next technology, and
  // stopping the countdown keeps an old one from ticking on the pooled circle. With no technology
  // a click does nothing.
  void ReleaseToPool() override {
    HOTFIX(this);
    lineDic.clear();
    remainTime.Stop();
    tech = nullptr;
  }
  void Init(const std::shared_ptr<Tech>& shown);
  void DrawLines();

  std::shared_ptr<Tech> tech;

 private:
  void ShowTime(int left);
  void OnClick();

  std::vector<std::pair<Ref<SlotLine>, std::shared_ptr<Tech>>> lineDic;
  Countdown remainTime;
};
KORV_COMPONENT(TechTreeSlotCircle)

void TechTreeSlotCircle::Init(const std::shared_ptr<Tech>& shown) {
  HOTFIX(this, shown);
  tech = shown;
  Object()->SetLocalPosition({tech->Pos().x, tech->Pos().y, 0});
  Trans()["techIcon"].SetSpriteName(tech->Icon());
  Trans()["nameBg/nameLabel"].SetText(tech->Name());
  // At the highest level the word replaces the numbers: level 10 of 10 reads "Max".
  Trans()["lvCircle/lvLabel"].SetText(tech->CurLevel >= tech->MaxLv() ? "Max" : tech->GetLvString());
  SetElementGray(tech->state == TechState::Unlock);
  // Reset before the state is looked at, so that a circle whose research has ended, or which
  // showed another technology before, loses its time bar and effect.
  remainTime.Stop();
  ShowTime(0);
  if (tech->state == TechState::Researching && tech->progress)
    remainTime.Start(EndOf(tech->progress->begin_time(), tech->progress->total_time()),
                     Delegate<void(int)>({this, &TechTreeSlotCircle::ShowTime}));
}

// Serves both as the tick of the countdown and, called with 0, as the way to hide the bar and
// effect.
void TechTreeSlotCircle::ShowTime(int left) {
  HOTFIX(this, left);
  Trans()["progress"].SetActiveSelf(left > 0);
  Trans()["effectBind"].SetActiveSelf(left > 0);
  Trans()["progress/timeLabel"].SetText(DataUtil::SecondsFormat(left, true));
}

void TechTreeSlotCircle::DrawLines() {
  HOTFIX(this);
  if (!tech) return;
  // Lines are taken just while the list is empty and then kept, so a refresh redraws them instead
  // of adding a second set.
  if (lineDic.empty())
    for (const int id : tech->ChildNodeIDs()) {
      // A child of 0 is reported as an error in the data, while an id that TechMgr doesn't know is
      // passed over silently.
      if (id == 0)
        Debuger::LogError("Tech {0} has a child 0", tech->TechID);
      else if (const auto child = TechMgr::Instance()->GetTech(id))
        lineDic.emplace_back(SlotLine::Take(Object()->Parent()), child);
    }
  // Drawn again at each refresh because the last argument follows the child's state, which may
  // have changed since.
  for (const auto& [line, child] : lineDic)
    if (line) line->DrawLine(tech->Pos(), child->Pos(), child->state == TechState::Unlock);
}

void TechTreeSlotCircle::OnClick() {
  HOTFIX(this);
  if (!tech) return;
  // Unlock is the state drawn gray, yet it opens the same popup as Normal, where the player can
  // see which demands are unmet. A running or complete technology goes to the detail popup along
  // with its progress, which may be null.
  if (tech->state == TechState::Unlock || tech->state == TechState::Normal)
    AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowToResearchPopup, tech->TechID);
  else if (tech->state == TechState::Researching || tech->state == TechState::Full)
    AppFacade::Instance()->SendNotification(TechNotifyPublic::ShowResearchDetailPopup, tech->TechID, tech->progress);
}

class TechTreeWindow : public PlayerPage {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    Clear();
    PlayerPage::OnPreClose();
  }
  void ShowTitle(int tree) {
    HOTFIX(this, tree);
    SetTitleName("Top/NameLabel", TechMgr::Instance()->GetTreeNameKey(tree));
  }
  void RefreshView(int tree) {
    HOTFIX(this, tree);
    const auto teches = TechMgr::Instance()->GetTechesByTree(tree);
    // After a lost connection the store has new records.
    if (!std::ranges::equal(circleDic, teches, {}, [](const auto& circle) { return circle ? circle->tech : nullptr; }))
      Build(teches);
    // Counts over the circles and not the technologies, since Build can stop early and leave fewer
    // circles; the two lists still match index by index. In that case the comparison above fails
    // at the next refresh and the tree is built again.
    for (size_t i = 0; i < circleDic.size(); ++i) circleDic[i]->Init(teches[i]);
    for (const auto& circle : circleDic) circle->DrawLines();
    // The flag is spent by the first drawing that has circles, so an empty tree doesn't use it up.
    // Later refreshes leave the scroll position where the player put it.
    if (!circleDic.empty() && std::exchange(UpdateScrollView, false)) ScrollToActive();
  }

 private:
  void Clear() {
    // The references are dropped before the objects under slotParent are released, so none of them
    // points to a circle that has gone back.
    HOTFIX(this);
    circleDic.clear();
    UIUtil::ReleaseUIObj(Trans()["scrollViewBg/scrollView/slotParent"].gameObject(), true);
  }
  void Build(const std::vector<std::shared_ptr<Tech>>& teches) {
    HOTFIX(this, teches);
    Clear();
    for (const auto& tech : teches) {
      auto* circle = TakeFromPool<TechTreeSlotCircle>(GameDefine::UIPathDefine::TechTreeSlotCircle,
                                                      Trans()["scrollViewBg/scrollView/slotParent"].gameObject());
      if (!circle) return;
      circle->Object()->SetName(tech->NameKey);
      circleDic.push_back(circle);
    }
  }
  // To what is being researched, or else to the first that isn't complete.
  void ScrollToActive() {
    HOTFIX(this);
    ScrollView* view = Trans()["scrollViewBg/scrollView"].scrollView();
    if (!view) return;
    // Back to the start first, so that the middle read below belongs to the unscrolled view.
    view->ResetPosition();
    const Tech* active = nullptr;
    // A running technology replaces whatever was found before it. States Full, Normal, Researching
    // give the third; Full, Normal, Unlock give the second; if all are Full there is no target and
    // the view stays at its start.
    for (const auto& circle : circleDic)
      if (circle->tech->state == TechState::Researching || (!active && circle->tech->state != TechState::Full))
        active = circle->tech.get();
    // Moves just for a target below the middle. With the middle at -400 and the target at -900,
    // the content shifts up by 500; a target above the middle is left alone.
    if (const float middle = view->GetPanel()->ClipOffset().y; active && active->Pos().y < middle)
      view->MoveRelative({0, middle - active->Pos().y, 0});
  }

  std::vector<Ref<TechTreeSlotCircle>> circleDic;
  bool UpdateScrollView = true;
};
KORV_COMPONENT(TechTreeWindow)

class TechTreeMediator : public WindowMediator<TechTreeMediator, TechTreeWindow> {
 public:
  TechTreeMediator() {
    On(TechNotifyPublic::ShowTechTreeWindow, &TechTreeMediator::OpenWindow);
    On(TechNotifyPublic::RefreshTechTree, &TechTreeMediator::RefreshView);
  }
  void OnPreClose() override {
    HOTFIX(this);
    TreeId = 0;
    WindowMediator::OnPreClose();
  }

 private:
  void OpenWindow(int tree) {
    HOTFIX(this, tree);
    OpenOnce(GameDefine::UIPathDefine::TechTreeWindow, UIMgr::Layer::UI);
    if (!View()) return;
    // The id is stored while the title is set, and the request after it reads that id. The circles
    // come with the refresh notification, not here.
    View()->ShowTitle(TreeId = tree);
    SendTechInfoReq();
  }
  void SendTechInfoReq() {
    HOTFIX(this);
    TechProxy::Instance()->SendTechListReq(TreeId);
  }
  void RefreshView() {
    HOTFIX(this);
    if (View()) View()->RefreshView(TreeId);
  }

  int TreeId = 0;
};
KORV_MEDIATOR(TechTreeMediator)

}  // namespace KorvGame
