/*
 * Shows one building's title, description, level and detail rows in a full-screen window, working
 * purely from a builder that the opener fills. A notification carrying the builder reaches the
 * mediator, which opens the window, hands it the builder, turns the camera to the building and
 * then has the window fill itself. Button clicks travel back as notices, and the mediator answers
 * them by running the builder's callbacks, so the opener decides what each button does. The
 * builder has to be in place before InitWindow, which reads it throughout.
 */
#include "city/construction/BuildingDetailWindow.h"

#include "camera/GameCameraMgr.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(BuildingDetailItem)
KORV_COMPONENT(BuildingDetailWindow)
KORV_MEDIATOR(BuildingDetailMediator)

void BuildingDetailBuilder::SetStrTitle(const std::string& text) {
  HOTFIX(this, text);
  if (text.empty()) return Debuger::LogError("BuildingDetailBuilder Set StrTitle IsNullOrEmpty!");
  strTitle_ = text;
}
void BuildingDetailBuilder::SetStrDesc(const std::string& text) {
  HOTFIX(this, text);
  if (text.empty()) return Debuger::LogError("BuildingDetailBuilder Set StrDesc IsNullOrEmpty!");
  strDesc_ = text;
}
void BuildingDetailBuilder::Add(const DetailData& data) {
  HOTFIX(this, data);
  if (data.Content.empty()) return Debuger::LogError("BuildingDetailBuilder Add() strAttr isNullOrEmpty!");
  rows_.push_back(data);
}
const std::string& BuildingDetailBuilder::StrTitle() const {
  HOTFIX(this);
  return strTitle_;
}
const std::string& BuildingDetailBuilder::StrDesc() const {
  HOTFIX(this);
  return strDesc_;
}
const std::vector<DetailData>& BuildingDetailBuilder::DetailDataLst() const {
  HOTFIX(this);
  return rows_;
}

void BuildingDetailItem::OnInit() {
  HOTFIX(this);
}
void BuildingDetailItem::InitView(const DetailData& data) {
  HOTFIX(this, data);
  Trans()[desc_lbl].SetText(data.Content);
  // A plain text row has IsAttr false and so gets no help button; an attribute row gets one only
  // if the table has help for its key.
  Trans()[desc_btn].SetActiveSelf(data.IsAttr && TableDataMgr::GetTable<DescTable>()->IsShowHelp(data.Key));
  // The key is captured by value, because data is only a reference and the click comes after this
  // call has returned.
  Trans()[desc_btn].SetOnClick(
      {this, [key = data.Key] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_HELP_WINDOW, key); }});
}

void BuildingDetailWindow::OnInit() {
  HOTFIX(this);
  Trans()[CloseButton].SetOnClick({this, &BuildingDetailWindow::OnCloseBtnClick});
  AddWayOut(CloseButton);
  Relay(MoreInfoBtn, MORE_INFO);
  Relay(CancelBtn, REMOVE);
}

void BuildingDetailWindow::OnCloseBtnClick() {  // the builder's callback decides what becomes of the window
  HOTFIX(this);
  Broadcast(BACK);
}
void BuildingDetailWindow::InitWindow() {
  HOTFIX(this);
  SetTitleName(NameLabel, Builder->TitleKey);
  Trans()[DetailLabel].SetText(UIUtil::XLAT("Detail"));
  Trans()[DescLabel].SetText(Builder->StrDesc());
  Trans()[LevelLabel].SetText(
      LocalizationMgr::ConcatLanguageText("{0} {1}", Builder->StrTitle(), Format("[F5F0B7]{0}[-]", Builder->StrLevel)));
  SceneObject *grid = Trans()[ContextGrid].gameObject(), *item = Trans()[DetailItem].gameObject();
  for (const DetailData& data : Builder->DetailDataLst()) {
    // The template lies inside the grid it is copied into. Each copy is switched on by itself, so
    // the rows do not depend on whether the template is active.
    SceneObject* row = item->Copy();
    ComUtil::AttachIdentity(grid, row);
    row->SetActive(true);
    row->GetOrAdd<BuildingDetailItem>()->InitView(data);
  }
  Nodes::LayOut(Trans()[ContextGrid]);

  const BuildOperationType type = Builder->detailType;
  Trans()[MoreInfoBtn].SetActiveSelf(bool(Builder->MoreInfoCallbackFunc));  // else the levels differ in nothing
  Trans()[MoreInfoLabel].SetText(UIUtil::XLAT("MoreNew", true, true));
  // Any type but Null shows the button, but only the two handled below set its text; with another
  // type the label keeps what it had.
  Trans()[CancelBtn].SetActiveSelf(type != BuildOperationType::Null);
  if (type == BuildOperationType::Remove || type == BuildOperationType::CancleUpgrade)
    Trans()[CancelLabel].SetText(
        UIUtil::XLAT(type == BuildOperationType::Remove ? "Remove" : "CancelUpgrade", true, true));
  Nodes::LayOut(Trans()[ContainerGrid]);
}

BuildingDetailMediator::BuildingDetailMediator() {
  On(NotifyPublic::SHOW_COMMON_BUILDING_DETAIL_WIN, &BuildingDetailMediator::HandleShowCommonBuildingDetailWindow);
}

void BuildingDetailMediator::HandleShowCommonBuildingDetailWindow(const BuildingDetailBuilderPtr& builder) {
  HOTFIX(this, builder);
  if (!builder) return Debuger::LogError("BuildingDetailBuilder Is Null");
  // A window that is already open keeps the builder and rows it was first given; the builder
  // passed in now is not applied.
  if (View()) return View()->Show();  // it waited behind the table of levels
  if (!OpenOnce(GameDefine::UIPathDefine::BuildDetailPanel, UIMgr::Layer::UI)) return;
  Hear(BuildingDetailWindow::BACK, &BuildingDetailMediator::OnBack);
  Hear(BuildingDetailWindow::MORE_INFO, &BuildingDetailMediator::OnMoreInfo);
  Hear(BuildingDetailWindow::REMOVE, &BuildingDetailMediator::OnRemoveBuilding);
  View()->Builder = builder;
  GameCameraMgr::Instance()->LookAtBuilding(builder->Position, builder->Size);
  View()->InitWindow();
}

void BuildingDetailMediator::OnBack() {
  HOTFIX(this);
  // Copied out first, so that the function stays alive even if running it closes the window and
  // lets go of the builder.
  const Action then = View()->Builder->BackCallbackFunc;
  then ? then() : Debuger::LogError("building detail builder no BackCallbackFunc");
}
void BuildingDetailMediator::OnMoreInfo() {
  HOTFIX(this);
  const Action then = View()->Builder->MoreInfoCallbackFunc;
  // Checked before hiding, or the window would vanish with nothing to take its place. It is hidden
  // rather than closed, so the next show notification finds it again and brings it back.
  if (!then) return Debuger::LogError("building detail builder no MoreInfoCallbackFunc");
  View()->Hide();
  then();
}
void BuildingDetailMediator::OnRemoveBuilding() {
  HOTFIX(this);
  const Action then = View()->Builder->RemoveCallbackFunc;
  then ? then() : Debuger::LogError("building detail builder no RemoveCallbackFunc");
}
// However it closes, the camera returns to where the player had it.
void BuildingDetailMediator::OnPreClose() {
  HOTFIX(this);
  GameCameraMgr::Instance()->RollBackBuilding();
  WindowMediator::OnPreClose();
}

}  // namespace KorvGame
