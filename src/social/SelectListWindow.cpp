/*
 * Runs a list whose rows can be ticked and acted on together, leaving the records themselves to
 * the subclass. The mode switch flips bSelectMode, swaps the two control panels and tells the rows
 * that exist at that moment; a row drawn later reads the mode from the window above it. The box
 * for all goes through SelectAll to the records and then to the rows, while a row's own box
 * reports through OnSelect. A finished drag beyond the end calls OnPulled, and Updated keeps the
 * hint for it shown or hidden.
 */
#include "social/SelectListWindow.h"

#include "ui/UIUtil.h"

namespace KorvGame {

// ---- rows ----

void SelectListItem::OnInitEvent() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &SelectListItem::OnClick});
  Trans()["selectBox"].toggle()->onChange.Add({this, [this] { OnSelect(Trans()["selectBox"].toggle()->Value()); }});
}

void SelectListItem::ShowSelect(bool inSelectMode) {
  HOTFIX(this, inSelectMode);
  Trans()["selectBox"].SetActiveSelf(inSelectMode);
  Trans()["view"].gameObject()->SetLocalPosition(inSelectMode ? modePos : unmodePos);
}

void SelectListItem::SetSelectedState(bool isSelected) {
  HOTFIX(this, isSelected);
  // Set silently because onChange leads to OnSelect: drawing a row must not count as a tap on its
  // box.
  Trans()["selectBox"].toggle()->SetSilently(isSelected);
}

void SelectListItem::ShowSelection(bool isSelected) {
  HOTFIX(this, isSelected);
  // A row with no such window above it is drawn as outside the mode, without a box.
  const auto* window = Object()->GetAbove<SelectListWindow>();
  SetSelectedState(isSelected);
  ShowSelect(window && window->InSelectMode());
}

// ---- the window ----

void SelectListWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  Trans()["CtrlPanel/switchModeBox"].SetOnClick({this, &SelectListWindow::OnSelectModeSwitch});
  Trans()["CtrlPanel/on/allSelectBox"].SetOnClick({this, &SelectListWindow::OnAllSelectSwitch});
  Trans()["CtrlPanel/on/deleteBtn"].SetOnClick({this, &SelectListWindow::OnDeleteBtn});
  for (const char* box : {"CtrlPanel/switchModeBox", "CtrlPanel/on/allSelectBox"})
    Trans()[box].uiTransEvent()->SetIntervalTime(0);  // a box follows every tap, however quick
  Trans()["scrollViewBg/scrollView"].scrollView()->onDragFinished.Add({this, [this] {
                                                                         if (IsPulled()) OnPulled();
                                                                       }});
  SetLoadingMode(true);
}

void SelectListWindow::Started() {
  HOTFIX(this);
  Trans()["CtrlPanel/switchModeBox"].SetText(UIUtil::XLAT("Mail_Select", true, true));
  Trans()["CtrlPanel/on/allSelectBox"].SetText(UIUtil::XLAT("All", true, true));
  Trans()["CtrlPanel/on/deleteBtn"].SetText(UIUtil::XLAT("Mail_Delete", true, true));
}

LoopTool* SelectListWindow::loopTool() {
  HOTFIX(this);
  return Trans()["scrollViewBg/scrollView/loopTool"].loopTool();
}

void SelectListWindow::ShowRows(int count, bool atBegin) {
  HOTFIX(this, count, atBegin);
  Trans()["noMailLabel"].SetActiveSelf(count == 0);
  // With no items yet there is no position to keep, so the first fill goes through Init even when
  // atBegin is false.
  if (atBegin || loopTool()->GetItemList<LoopItem>().empty())
    loopTool()->Init(count);
  else
    loopTool()->Refresh(count);
}

// ---- ticking ----

bool SelectListWindow::InSelectMode() const {
  HOTFIX(this);
  return bSelectMode;
}

void SelectListWindow::OnSelectModeSwitch() {
  HOTFIX(this);
  bSelectMode = !bSelectMode;
  Trans()["CtrlPanel/on"].SetActiveSelf(bSelectMode);
  Trans()["CtrlPanel/off"].SetActiveSelf(!bSelectMode);
  // Leaving the mode drops the ticks. UntickAllBox is needed besides AllSelect: were bAllSelect
  // left true, the next tap on the box for all would flip it to false and tick nothing.
  if (!bSelectMode) {
    UntickAllBox();
    AllSelect(false);
  }
  for (auto* row : loopTool()->GetItemList<SelectListItem>())
    if (row) row->ShowSelect(bSelectMode);
}

void SelectListWindow::OnAllSelectSwitch() {
  HOTFIX(this);
  bAllSelect = !bAllSelect;
  AllSelect(bAllSelect);
}

void SelectListWindow::AllSelect(bool isSelected) {
  HOTFIX(this, isSelected);
  SelectAll(isSelected);
  for (auto* row : loopTool()->GetItemList<SelectListItem>())
    if (row) row->SetSelectedState(isSelected);
}

void SelectListWindow::UntickAllBox() {
  HOTFIX(this);
  bAllSelect = false;
  Trans()["CtrlPanel/on/allSelectBox"].toggle()->SetSilently(false);
}

// ---- pulling for more ----

bool SelectListWindow::IsPulled() {
  HOTFIX(this);
  const bool isEmpty = loopTool()->GetItemList<LoopItem>().empty();  // and has no end to be pulled past
  // An offset of -79 is not yet a pull, -80 is. Where isPaged is false the answer is false too, so
  // neither the hint nor OnPulled comes up.
  return isPaged && (isEmpty || Trans()["scrollViewBg/scrollView"].scrollView()->ConstrainOffset().y <= -80);
}

void SelectListWindow::Updated() {
  HOTFIX(this);
  SetLoadingFlag(IsPulled() && Trans()["scrollViewBg/scrollView"].scrollView()->CanScroll(/*horizontal=*/false));
}

void SelectListWindow::SetLoadingFlag(bool flag) {
  HOTFIX(this, flag);
  // The node is touched only when the flag changes. lastActive starts as true, so that the first
  // false really hides the hint.
  if (std::exchange(lastActive, flag) != flag) Trans()["loadingGo"].SetActiveSelf(flag);
}

void SelectListWindow::SetLoadingMode(bool more) {
  HOTFIX(this, more);
  Trans()["loadingGo/Sprite"].SetActiveSelf(more);
  Trans()["loadingGo"].SetText(UIUtil::XLAT(more ? "ReleaseLoadMore" : "NoMoreRecord"));
}

}  // namespace KorvGame
