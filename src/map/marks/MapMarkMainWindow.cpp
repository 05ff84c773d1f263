// The list of the player's marks: a tap leads there, and several can be deleted at once.

#include "core/NotifyPublic.h"
#include "map/marks/MarkLooks.h"
#include "model/map/MapMarkMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "ui/WindowMediator.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// One mark. Whether it is ticked is kept with the mark, since rows are used again.
class MapMarkLoopItem : public LoopItem {
 public:
  // The handlers are set once for each row and ask for Index() when tapped, so they stay right
  // when the row is used for another mark.
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &MapMarkLoopItem::OnItemClick});
    Trans()[SelectBox].SetToggleOnChange({this, &MapMarkLoopItem::OnSelectBtnClick});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    // The list can be shorter than the index by now. The row is then left as it was.
    const auto mark = MapMarkMgr::Instance()->GetDataByIndex(index);
    if (!mark) return;
    Trans()["view/icon"].SetSpriteName(MarkLooks::GetSpriteNameByType(mark->Info.type()));
    // Names are free text, so markup in them is escaped and shown as written.
    Trans()["view/sender"].SetText(EscapeMarkup(mark->Info.name()));
    Trans()["view/theme"].SetText(MarkLooks::FormatPos(mark->Info.position().x(), mark->Info.position().y()));
    SetSelectedState(mark->IsSelected);
  }
  void SetShowSelect(bool show) {
    HOTFIX(this, show);
    Trans()[SelectBox].SetActiveSelf(show);
  }
  void SetSelectedState(bool isSelected) {
    HOTFIX(this, isSelected);
    Trans()[SelectBox].GetComponent<Toggle>()->SetSilently(isSelected);  // the list knows it already
  }

 private:
  static constexpr const char* SelectBox = "view/selectBox";

  void OnSelectBtnClick() {
    HOTFIX(this);
    // Stored with the mark at once, so the tick is still there when the row scrolls out and comes
    // back.
    MapMarkMgr::Instance()->SetSelected(Index(), Trans()[SelectBox].GetComponent<Toggle>()->Value());
  }
  void OnItemClick() {
    HOTFIX(this);
    const auto mark = MapMarkMgr::Instance()->GetDataByIndex(Index());
    if (!mark) return;
    MapMarkMgr::Instance()->OnPosLabelEVent(mark->Info.position());
    AppFacade::Instance()->SendNotification(MapMarkPublic::CloseMapMarkMainWindow);
  }
};
KORV_COMPONENT(MapMarkLoopItem)

class MapMarkMainWindow : public Mediated<UIFullScreen> {
 public:
  static constexpr Notice<int> switchTab{"switchTab"};
  // The names of these notices are also the paths of their controls, and OnInit looks the controls
  // up by them. Renaming a node in the prefab means changing the name here.
  static constexpr Notice<bool> multiselectBtn{"multiselectBtn"}, allSelect{"scrollViewBg/CtrlPanel/bg/allSelect"};
  static constexpr Notice<> deleteBtn{"scrollViewBg/CtrlPanel/bg/deleteBtn"};

  void OnInit() override;
  void SetControlNode(bool v);
  void ShowSelect(bool show);  // with the rows' boxes
  void ShowTicks(bool areTicked);
  void RefreshBySwitch(int count);
  void Refresh(int count);

 private:
  LoopTool* List();
  void ItemInit(LoopItem* row, int index);
  // Only the modes of the two buttons are kept here. Which marks are ticked is kept with the
  // marks.
  bool MultiSelectState = false, AllSelectState = false;
};
KORV_COMPONENT(MapMarkMainWindow)

void MapMarkMainWindow::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Mark");
  BindTitleBar();
  // Nodes count from 1 and tabs from 0: "Toggle/tab1" announces tab 0. The order of the keys must
  // match the tab numbers that GetDataList takes.
  for (int tab = 0; const char* key : {"Mark_All", "Important", "Friend", "Enemy"}) {
    Tabs::Bind(Trans()[Format("Toggle/tab{0}", tab + 1)], key, {this, [this, tab] { Broadcast(switchTab, tab); }});
    ++tab;
  }
  Trans()[multiselectBtn.name].SetText(UIUtil::XLAT("Mark_Choose", true, true));
  Trans()[allSelect.name].SetText(UIUtil::XLAT("Mark_All", true, true));
  Trans()[deleteBtn.name].SetText(UIUtil::XLAT("Mark_Delete", true, true));
  Trans()["emptyLabel"].SetText(UIUtil::XLAT("Mark_None"));
  // Only announces the wish. MultiSelectState changes when the mediator answers with ShowSelect,
  // which goes through SetControlNode.
  Trans()[multiselectBtn.name].SetOnClick({this, [this] { Broadcast(multiselectBtn, !MultiSelectState); }});
  // Flipped right here, since the mediator's answer, ShowTicks, doesn't touch it.
  Trans()[allSelect.name].SetOnClick({this, [this] { Broadcast(allSelect, AllSelectState = !AllSelectState); }});
  Relay(deleteBtn.name, deleteBtn);
}

LoopTool* MapMarkMainWindow::List() {
  HOTFIX(this);
  return Trans()["scrollViewBg/scrollView/loopTool"].loopTool();
}

void MapMarkMainWindow::SetControlNode(bool v) {
  HOTFIX(this, v);
  MultiSelectState = v;
  Trans()["scrollViewBg/CtrlPanel"].SetActiveSelf(v);
}

void MapMarkMainWindow::ShowSelect(bool show) {
  HOTFIX(this, show);
  AllSelectState = false;
  SetControlNode(show);
  // Reaches just the rows that exist now. A row filled later gets its box from ItemInit.
  for (auto* row : List()->GetItemList<MapMarkLoopItem>()) row->SetShowSelect(show);
}

void MapMarkMainWindow::ShowTicks(bool areTicked) {
  HOTFIX(this, areTicked);
  // Changes what the rows show and not the marks. The mediator sets those, and rows filled later
  // read them.
  for (auto* row : List()->GetItemList<MapMarkLoopItem>()) row->SetSelectedState(areTicked);
}

void MapMarkMainWindow::RefreshBySwitch(int count) {
  HOTFIX(this, count);
  // Comes before the rows are built: the mediator unticks the marks of the new list in answer, and
  // InitView then reads them unticked. Multiple selection itself stays on across tabs.
  Broadcast(allSelect, AllSelectState = false);
  Trans()["emptyLabel"].SetActiveSelf(!count);
  List()->Init(count, {this, &MapMarkMainWindow::ItemInit});
}

void MapMarkMainWindow::Refresh(int count) {
  HOTFIX(this, count);
  Trans()["emptyLabel"].SetActiveSelf(!count);
  // Unlike a change of tab, this leaves the state of the select-all button alone.
  List()->Refresh(count);
}

void MapMarkMainWindow::ItemInit(LoopItem* row, int index) {
  HOTFIX(this, row, index);
  // The row may have been made or last used in the other mode, so its box is set each time. The
  // cast needs a list whose rows are all MapMarkLoopItem.
  static_cast<MapMarkLoopItem*>(row)->SetShowSelect(MultiSelectState);
  row->Init(index);
}

// ---- what it lists ----

class MapMarkMainMediator : public WindowMediator<MapMarkMainMediator, MapMarkMainWindow> {
 public:
  MapMarkMainMediator() {
    On(MapMarkPublic::OpenMapMarkMainWindow, &MapMarkMainMediator::HandleOpenMapMarkMainWindow);
    On(MapMarkPublic::CloseMapMarkMainWindow, &MapMarkMainMediator::HandleCloseMapMarkMainWindow);
    On(MapMarkPublic::RefreshMapMarkMainView, &MapMarkMainMediator::RefreshListView);
  }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    // Forgets the tab, so that it counts as new when the window opens again.
    curTab = -1;
    MapMarkMgr::Instance()->Clear();
  }

 private:
  void HandleOpenMapMarkMainWindow() {
    HOTFIX(this);
    // Stops here unless the window was opened by this call, so the notices below aren't heard
    // twice.
    if (!OpenOnce("Prefabs/UI/Panel/MapMark/MapMarkMain Panel", UIMgr::Layer::UI)) return;
    Hear(MapMarkMainWindow::switchTab, &MapMarkMainMediator::OnSwitchTab);
    Hear(MapMarkMainWindow::multiselectBtn, &MapMarkMainMediator::OnMultiCheck);
    Hear(MapMarkMainWindow::allSelect, &MapMarkMainMediator::OnAllSelectBox);
    Hear(MapMarkMainWindow::deleteBtn, &MapMarkMainMediator::OnDeleteBtnClick);
    // Must be reset first, as OnSwitchTab does nothing for the tab that is already current.
    curTab = -1;
    OnSwitchTab(int(MapMarkTab::All));
  }
  // The jump that came before may have closed it already.
  void HandleCloseMapMarkMainWindow() {
    HOTFIX(this);
    // The main window is brought back only when this call really closes the list.
    if (!View()) return;
    CloseView();
    SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  }
  // How many the tab has; none when there is no such tab.
  std::optional<int> TakeList() {
    HOTFIX(this);
    const auto marks = View() ? MapMarkDataCenter::Instance()->GetDataList(curTab) : std::nullopt;
    if (!marks) return std::nullopt;
    // Rows ask MapMarkMgr for their mark by index, so it must hold this list before the view is
    // given the count.
    MapMarkMgr::Instance()->SetData(*marks);
    return int(marks->size());
  }
  void OnSwitchTab(int tabIndex) {
    HOTFIX(this, tabIndex);
    if (std::exchange(curTab, tabIndex) == tabIndex) return;
    if (const auto count = TakeList()) View()->RefreshBySwitch(*count);
  }
  void RefreshListView() {
    HOTFIX(this);
    // The notice can arrive while the window is closed. TakeList then gives nothing and the view
    // isn't touched.
    if (const auto count = TakeList()) View()->Refresh(*count);
  }
  void OnMultiCheck(bool show) {
    HOTFIX(this, show);
    // Unticks everything on entering and on leaving the mode, so no tick stays behind on a box
    // that is hidden.
    OnAllSelectBox(false);
    View()->ShowSelect(show);
  }
  void OnAllSelectBox(bool select) {
    HOTFIX(this, select);
    // Rows are set silently, so this doesn't come back through OnSelectBtnClick. The marks are set
    // in one go below, including those without a row on screen.
    View()->ShowTicks(select);
    MapMarkMgr::Instance()->SetSelected(select);
  }
  void OnDeleteBtnClick() {
    HOTFIX(this);
    // Nothing is redrawn here. The list changes when RefreshMapMarkMainView is heard.
    MapMarkMgr::Instance()->DeleteSelectedMails();
  }

  // -1 stands for no tab and differs from every tab the window announces.
  int curTab = -1;
};
KORV_MEDIATOR(MapMarkMainMediator)

}  // namespace KorvGame
