// The reinforcements in a castle on the map, player by player.

#include "core/GameDefine.h"
#include "military/rally/RallyRows.h"
#include "model/military/EmbassyNotifyPublic.h"
#include "model/military/SoldierDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "widgets/ResFieldOccupySoldiersDetailItemView.h"
#include "widgets/TowerDisplaySoldier.h"

namespace KorvGame {

// One player, with his troops always unfolded.
class MarchTroopDetailItem : public FindNoder {
 public:
  Callbacks<> OnSwitchMore;  // for lists that also hold rows which fold

  void OnInit() override {
    HOTFIX(this);
    // With the pivot in the top left corner, a change of size leaves that corner in place and the
    // row grows to the right and downwards.
    Object()->GetOrAdd<Widget>()->SetPivot(Pivot::TopLeft);
    SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
  }
  // Sets the text as given, so the caller has to escape markup in a player's name first, as
  // InitAidDetailInfos does.
  void UpdateUserName(const std::string& name) {
    HOTFIX(this, name);
    Trans()["nameLbl"].SetText(name);
  }
  void UpdateSoldierAmount(const std::string& text) {
    HOTFIX(this, text);
    Trans()["amountLbl"].SetText(text);
  }
  void UpdateSoldiersDetailInfo(const PetInfoPtr& lion, const std::vector<SoldierInfo>& soldiers, int playerId) {
    HOTFIX(this, lion, soldiers, playerId);
    auto* soldierCmp = Trans()["soldiers"].GetComponent<TowerDisplaySoldier>();
    // Nothing is drawn while the soldiers node is switched off, but the row is still wrapped
    // afterwards, to whatever it shows then.
    if (soldierCmp && soldierCmp->Object()->ActiveSelf()) soldierCmp->Draw(lion, soldiers, playerId, true, true);
    GameExtensions::UpdateWrapWidget(Object()->Get<Widget>());
  }
};
KORV_COMPONENT(MarchTroopDetailItem)

// The same in little room, folded at first.
class SoldierAidDetailItem : public UIBase, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["arrow"].SetOnClick({this, &SoldierAidDetailItem::OnClickArrow});
  }
  void InitSoldierAidDetailInfo(const ReinPlayerForceVO& vo);
  void ReleaseToPool() override;

 private:
  void ShowTroops(bool show);
  void OnClickArrow();
  // ShowTroops does not touch this flag; its callers assign it inside the argument, which keeps
  // flag and display in step.
  bool isShowDetail = false;
};
KORV_COMPONENT(SoldierAidDetailItem)

void SoldierAidDetailItem::InitSoldierAidDetailInfo(const ReinPlayerForceVO& vo) {
  HOTFIX(this, vo);
  // The alliance's short name and the player's name are joined before escaping, so brackets in
  // either are shown as text and not read as markup.
  Trans()["nameLbl"].SetText(EscapeMarkup(GameExtensions::ToAllianceName(vo.PlayerUnionShortName) + vo.PlayerName));
  Trans()["troopsLbl"].SetText(LocalizationMgr::ConcatLanguageText("{0};{1}", UIUtil::XLAT("ForcesQuanity"),
                                                                   Format("[f5f0b7]{0}[-]", vo.TotalSoldierNum())));
  // Empties the grid of the previous player's cells before new ones are added. It stands before
  // the check for troops, so a player without any does not show those of another.
  ReleaseToPool();
  if (!vo.ReinTroopsInfo) return Debuger::LogError("SoldierAidDetailItem Player {0} Has No Troops", vo.PlayerId);
  for (auto& [id, kind] : vo.ReinTroopsInfo->TroopDic) {
    SceneObject* cell =
        ResourceMgr::Instance()->LoadObject(GameDefine::UIPathDefine::TroopDetailItemRowTableElement, PoolType::UI);
    if (!cell) continue;
    // Goes through a copy, because removing a component changes the cell's own list. A cell may
    // carry this other view from its prefab, and it has to go before the view used here is added.
    for (Component* overviews : std::vector(cell->Components()))
      if (overviews->ClassName() == "TroopDetailItemView") overviews->Remove();
    ComUtil::AttachIdentity(Trans()["scrollView/grid"].gameObject(), cell);
    // Cells come from a pool, hence GetOrAdd: a view that is still there is used again instead of
    // being doubled.
    auto* view = cell->GetOrAdd<ResFieldOccupySoldiersDetailItemView>();
    view->Init();
    view->UpdateSoldiersDetailInfo(kind);
  }
  LayOutRows(Trans()["scrollView/grid"]);
  // Filling a row always folds it when there are troops, even if it was open for the player it
  // showed before.
  ShowTroops(isShowDetail = false);
}

void SoldierAidDetailItem::ShowTroops(bool show) {
  HOTFIX(this, show);
  Trans()["arrow"].transform()->SetLocalRotation({0, 0, show ? 0.f : 90.f});
  Trans()["scrollView"].SetActiveSelf(show);
}

void SoldierAidDetailItem::OnClickArrow() {
  HOTFIX(this);
  Debuger::Log("SoldierAidDetailItem OnClickArrow");
  ShowTroops(isShowDetail = !isShowDetail);
  // The grid is laid out again and moved back to its parent's origin on unfolding; folding needs
  // neither.
  if (isShowDetail) {
    LayOutRows(Trans()["scrollView/grid"]);
    Trans()["scrollView/grid"].transform()->SetLocalPosition({});
  }
  // Sent after the row has its new height. SoldierAidDetailMediator hears it and has the popup lay
  // out its table, so the row needs no pointer to the window.
  AppFacade::Instance()->SendNotification(EmbassyNotifyPublic::ResetSoliderAidDetailTablePos);
}

void SoldierAidDetailItem::ReleaseToPool() {
  HOTFIX(this);
  // The children are copied first, because releasing a cell can take it out of the grid during the
  // loop.
  for (SceneObject* cell : std::vector(Trans()["scrollView/grid"].transform()->Children())) {
    if (auto* view = cell->Get<ResFieldOccupySoldiersDetailItemView>()) {
      // The view is emptied and taken off before the cell goes back, so the pool's next user gets
      // a cell without leftovers from this list.
      view->Reset();
      view->Remove();
    }
    ResourceMgr::Instance()->ReleaseObj(cell, PoolType::UI);
  }
}

// ---- the popup ----

class SoldierAidDetailWindow : public Mediated<UIPopup> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()[LabelPopUpTitle].SetText(UIUtil::XLAT("Button22"));
    Trans()["Nothing/Label"].SetText(UIUtil::XLAT("Reinforcements_None"));
  }
  void InitAidDetailInfos(const ReinForceVOPtr& vo);
  void ResetTablePos() {
    HOTFIX(this);
    LayOutRows(Trans()["scrollView/table"]);
  }

 private:
  std::vector<Ref<MarchTroopDetailItem>> rows_;
};
KORV_COMPONENT(SoldierAidDetailWindow)

void SoldierAidDetailWindow::InitAidDetailInfos(const ReinForceVOPtr& vo) {
  HOTFIX(this, vo);
  // Comes before the check for null, so a failed request leaves an empty list and not the players
  // of another castle.
  DestroyRows(rows_);
  if (!vo) return Debuger::LogError("SoldierAidDetailWindow ReinForceVO is null");
  Trans()["Nothing"].SetActiveSelf(vo->ReinPlayerForces.empty());
  for (const ReinPlayerForceVO& force : vo->ReinPlayerForces)
    if (auto* row = Nodes::Copy<MarchTroopDetailItem>(Trans()["scrollView/table/item"], Trans()["scrollView/table"])) {
      row->UpdateUserName(EscapeMarkup(force.PlayerName));
      row->UpdateSoldierAmount(std::to_string(force.TotalSoldierNum()));
      row->UpdateSoldiersDetailInfo(force.lionInfo, TroopsInfo::TroopDicToSoldierList(force.ReinTroopsInfo->TroopDic),
                                    force.PlayerId);
      // Lets a row ask for a new layout; the place in the list is kept in that case.
      row->OnSwitchMore.Add({this, &SoldierAidDetailWindow::ResetTablePos});
      rows_.push_back(row);
    }
  // Runs at once and not in the next frame as in ReinforceInfoWindow, and starts the list at the
  // top because it may belong to another castle.
  LayOutRows(Trans()["scrollView/table"], /*fromTheStart=*/true);
}

class SoldierAidDetailMediator : public WindowMediator<SoldierAidDetailMediator, SoldierAidDetailWindow> {
 public:
  SoldierAidDetailMediator() {
    On(EmbassyNotifyPublic::ShowSoliderAidDetailWindow, &SoldierAidDetailMediator::HandleShow);
    On(EmbassyNotifyPublic::HideSoliderAidDetailWindow, &SoldierAidDetailMediator::HandleHide);
    On(EmbassyNotifyPublic::ResetSoliderAidDetailTablePos, &SoldierAidDetailMediator::HandleResetTable);
  }

 private:
  // A null vo is not turned away here: the window still opens, and InitAidDetailInfos clears the
  // list and logs the error.
  void HandleShow(const ReinForceVOPtr& vo) {
    HOTFIX(this, vo);
    auto* window = UIMgr::Instance()->PushUI<SoldierAidDetailWindow>(GameDefine::UIPathDefine::SoldierAidDetailPanel,
                                                                     UIMgr::Layer::UI);
    if (!window) return Debuger::LogError("SoldierAidDetailWindow is null!");
    Hold(window);
    window->InitAidDetailInfos(vo);
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView();
  }
  // Reached when a SoldierAidDetailItem is folded or unfolded. Such rows can live elsewhere too,
  // so a notice without an open popup is ignored.
  void HandleResetTable() {
    HOTFIX(this);
    if (View()) View()->ResetTablePos();
  }
};
KORV_MEDIATOR(SoldierAidDetailMediator)

}  // namespace KorvGame
