// What all research together gives, stage by stage. It reads only tables.

#include <algorithm>

#include "config/LordTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/TechNotifyPublic.h"
#include "player/PlayerWindow.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One bonus at one stage.
class TechAttrItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  // `data` is the attribute's table row, giving name and format, while `value` is the amount at
  // one stage. `showUp` marks an improvement with the arrow and the green number.
  void InitItem(const AttributePB& data, int value, bool showUp) {
    HOTFIX(this, data, value, showUp);
    Trans()["arrow"].SetActiveSelf(showUp);
    Trans()["AttrNameLbl"].SetText(UIUtil::XLAT(data.name()));
    if (const auto icon = TableDataMgr::GetTable<TechtreeResTable>()->GetDataByAttrName(data.name()))
      Trans()["AttrBG/AttrSpr"].SetSpriteName(icon->icon());
    else
      Debuger::LogError("icon is null");
    // Percentages are stored in hundredths: 1250 becomes 12.5. The cast to float is needed, as
    // whole-number division would give 12.
    const std::string amount = data.ispercent() == 1 ? Format("+ {0}%", float(value) / 100) : Format("+ {0}", value);
    Trans()["AttrNumLbl"].SetText(showUp ? ToColor(amount, "30D78BFF") : amount);
    // A bonus of 0 is still listed, but in the inactive colour.
    UIUtil::SetColor(Object(), value ? UIUtil::activeColor : UIUtil::deactiveColor);
  }
};
KORV_COMPONENT(TechAttrItem)

// Nothing opens it yet.
class TechAttrDetailPopup : public UIPopup {};
KORV_COMPONENT(TechAttrDetailPopup)

class TechBuffPanelWnd : public PlayerPage, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "techtree_title");
    Trans()["infoBg/descLab"].SetText(UIUtil::XLAT("techtree_txt1"));
    Trans()["TechChange/LeftBtn"].SetOnClick({this, &TechBuffPanelWnd::OnLeftBtn});
    Trans()["TechChange/RightBtn"].SetOnClick({this, &TechBuffPanelWnd::OnRightBtn});
  }
  void OnPreClose() override {
    HOTFIX(this);
    PlayerPage::OnPreClose();
    ReleaseToPool();
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    // Rows go back to the pool both on closing and before each new stage; without this the rows of
    // every stage visited would pile up in the grid.
    UIUtil::ReleaseUIObj(Trans()["ScrollViewBg/ScrollView/grid"].gameObject());
  }
  void InitView(int num) {
    HOTFIX(this, num);
    // Must be set before ShowStage, which clamps the stage to it. `num` is a count of research
    // levels, and GetID turns it into the stage it belongs to.
    MaxId = TableDataMgr::GetTable<techtreeTable>()->GetMaxId();
    ShowStage(TableDataMgr::GetTable<techtreeTable>()->GetID(num));
  }

 private:
  std::shared_ptr<const techtreePB> Stage(int id) const {
    HOTFIX(this, id);
    // Gives null outside 1 to MaxId. Callers rely on this to ask for the stage after the last, or
    // for stage 0, without checking first.
    return id >= 1 && id <= MaxId ? TableDataMgr::GetTable<techtreeTable>()->GetData(id) : nullptr;
  }
  void OnLeftBtn() {
    HOTFIX(this);
    // No bounds are checked here or in OnRightBtn, because ShowStage clamps the number.
    ShowStage(NowId - 1);
  }
  void OnRightBtn() {
    HOTFIX(this);
    ShowStage(NowId + 1);
  }
  void ShowStage(int id) {
    HOTFIX(this, id);
    // The inner max keeps the upper bound from falling below 0, since std::clamp is undefined when
    // its bounds are reversed.
    NowId = std::clamp(id, 0, std::max(MaxId, 0));
    // The old rows have to leave before UpdateView adds new ones to the same grid.
    ReleaseToPool();
    UpdateView(NowId);
    UpdateLeftAndRightButton(NowId);
  }
  void UpdateView(int id);
  void UpdateLeftAndRightButton(int id);

  int MaxId = 1, NowId = 0;  // 0: below the first stage
};
KORV_COMPONENT(TechBuffPanelWnd)

namespace {

// A missing stage and a stage without this attribute both give 0, so the caller can compare two
// stages without special cases.
int StageBonus(const std::shared_ptr<const techtreePB>& stage, const std::string& attribute) {
  if (stage)
    for (const auto& bonus : stage->increaseattributes().attributes())
      if (bonus.name() == attribute) return bonus.value();
  return 0;
}

}  // namespace

// In pairs: what this stage gives, and what the next will.
void TechBuffPanelWnd::UpdateView(int id) {
  HOTFIX(this, id);
  // Below the first stage `now` is null, and at the last stage `next` is null.
  const auto now = Stage(id), next = Stage(id + 1);
  std::vector<std::shared_ptr<const AttributePB>> shown;
  // Collects each attribute that either stage gives, once. Bonuses of 0 and names without a table
  // row are left out. The count compares pointers, so it finds duplicates only as long as the
  // table hands out the same row object for the same name.
  for (const auto& stage : {now, next}) {
    if (!stage) continue;
    for (const auto& bonus : stage->increaseattributes().attributes())
      if (auto row = bonus.value() ? TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(bonus.name()) : nullptr;
          row && !std::ranges::count(shown, row))
        shown.push_back(row);
  }
  // Being stable, the sort leaves attributes of equal rank in the order found: those of this stage
  // first, then those new in the next.
  std::ranges::stable_sort(shown, {}, &AttributePB::sort);

  const UITransform& grid = Trans()["ScrollViewBg/ScrollView/grid"];
  const auto add = [&](const AttributePB& row, int value, bool showUp) {
    if (auto* item = TakeFromPool<TechAttrItem>("Prefabs/UI/Panel/Tech/Techattritem", grid.gameObject()))
      item->InitItem(row, value, showUp);
  };
  for (const auto& row : shown) {
    // A bonus that begins with the next stage has 0 here: 0 against 300 gives a pale "+ 0" beside
    // a green "+ 300" with an arrow.
    const int has = StageBonus(now, row->index()), gets = StageBonus(next, row->index());
    add(*row, has, false);
    // The last stage has no second half, so each attribute gives one item. Before that the second
    // is added even when nothing improves, to keep the pairs whole, but without the arrow.
    if (id < MaxId) add(*row, gets, gets > has);
  }
  Nodes::ShowFromStart(grid, Trans()["ScrollViewBg/ScrollView"]);
}

void TechBuffPanelWnd::UpdateLeftAndRightButton(int id) {
  HOTFIX(this, id);
  // Also true when MaxId is 0, as stage 0 is then the only one.
  const bool isLast = id >= MaxId;
  // Stage 0 has no row and gives "0", which is what the current label shows before the first
  // threshold is reached.
  const auto threshold = [this](int stage) { return std::to_string(Stage(stage) ? Stage(stage)->upgradepoint() : 0); };
  for (const char* node : {"RightBtn", "CurLevelLabel", "NextLevelLabel", "arrow"})
    Trans()["TechChange"][node].SetActiveSelf(!isLast);
  // Stage 1 still has a left button, because one can step back to 0, the state before any bonus.
  Trans()["TechChange/LeftBtn"].SetActiveSelf(id >= 1);
  Trans()["TechChange/MaxLevelLabel"].SetActiveSelf(isLast);
  // The number goes to whichever of the two labels is visible: the maximum label at the last
  // stage, the current one before it.
  Trans()[isLast ? "TechChange/MaxLevelLabel" : "TechChange/CurLevelLabel"].SetText(threshold(id));
  Trans()["TechChange/NextLevelLabel"].SetText(threshold(id + 1));
}

class TechBuffPanelMediator : public WindowMediator<TechBuffPanelMediator, TechBuffPanelWnd> {
 public:
  TechBuffPanelMediator() { On(TechNotifyPublic::ShowTechBuffWindow, &TechBuffPanelMediator::OpenWindow); }

 private:
  void OpenWindow(int num) {
    HOTFIX(this, num);
    OpenOnce(GameDefine::UIPathDefine::TechTreeBuffWindow, UIMgr::Layer::UI);
    if (View()) View()->InitView(num);
  }
};
KORV_MEDIATOR(TechBuffPanelMediator)

}  // namespace KorvGame
