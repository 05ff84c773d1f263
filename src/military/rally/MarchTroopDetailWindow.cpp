// What a march, a tent or a resource tower holds, player by player.

#include "core/GameDefine.h"
#include "map/MapProxy.h"
#include "military/rally/RallyRows.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchRootVO.h"
#include "model/military/SoldierDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "widgets/TowerMassMemberInfo.h"

namespace KorvGame {

// One kind of a march's soldiers as a small cell, for lists that scripts put together.
class MarchSoldiersDetailItemView : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    // The relay may be missing from the prefab, so both methods that use it test for it.
    daDragScrollView = Trans()["bg"].GetComponent<DragRelay>();
  }
  void SetDragScrollView(ScrollView* scrollView) {
    HOTFIX(this, scrollView);
    if (!daDragScrollView) return;
    daDragScrollView->SetEnabled(true);
    // Points the relay at the list around the cell, so that a drag that starts on the cell can
    // move that list.
    daDragScrollView->view = scrollView;
  }
  void DisableDragScrollView() {
    HOTFIX(this);
    if (daDragScrollView) daDragScrollView->SetEnabled(false);
  }
  void UpdateSoldiersDetailInfo(const MarchSoliderInfoVOPtr& vo) {
    HOTFIX(this, vo);
    // Without a kind the cell keeps what it showed before.
    if (!vo) return;
    Trans()["icon"].SetSpriteName(vo->IconName);
    Trans()["icon/level"].SetSpriteName(std::to_string(vo->Lv));
    Trans()["nameLbl"].SetText(vo->Name);
    // Shows the kind's whole number, not the SelectNum chosen for a march.
    Trans()["amountLbl"].SetText(std::to_string(vo->TotolNum));
  }

 private:
  Ref<DragRelay> daDragScrollView;
};
KORV_COMPONENT(MarchSoldiersDetailItemView)

class MarchTroopDetailWindow : public Mediated<UIPopup> {
 public:
  void OnInit() override;
  void InitView(const MarchRootVO& vo);
  void InitView(const TroopsInfo& info);
  void InitViewMultiArm(const std::vector<TroopsInfoPtr>& troops);
  void RefreshTotalNum(int max);

 private:
  void OnSwitchMore();
  void Begin(bool isOneTroop);
  void ShowTroop(TowerMassMemberInfo* row, const TroopsInfo& troop, bool showRecall, bool openDetail);
  void ShowTotal();
  static std::string GetName(const PB::Proto::BitPlayer& player);
  static std::string GetTotalAmount(const TroopsInfo& troop);
  static void EnsureLionAttrType(MarchActionType actionType);

  Ref<TowerMassMemberInfo> templateRow_;  // shows one troop itself; several get copies
  // Filled by InitViewMultiArm and destroyed by the next Begin.
  std::vector<Ref<TowerMassMemberInfo>> copies_;
  // Grows with each ShowTroop after Begin has set it to 0, and is kept so that RefreshTotalNum can
  // use it later.
  int _totalSoldierNum = 0;
};
KORV_COMPONENT(MarchTroopDetailWindow)

void MarchTroopDetailWindow::OnInit() {
  HOTFIX(this);
  templateRow_ = Trans()["scrollView/table/item"].GetComponent<TowerMassMemberInfo>();
  // Hooked up once, here, because the template row lives as long as the window. Copies get their
  // own handler when they are made.
  templateRow_->OnSwitchMore.Add({this, &MarchTroopDetailWindow::OnSwitchMore});
  Trans()[LabelPopUpTitle].SetText(UIUtil::XLAT("TroopDetails", true, true));
}

void MarchTroopDetailWindow::OnSwitchMore() {
  HOTFIX(this);
  // Unfolding a row changes its height, so the rows below must move. Unlike ShowTotal, this does
  // not ask to start from the top.
  LayOutRows(Trans()["scrollView/table"]);
}

void MarchTroopDetailWindow::InitView(const MarchRootVO& vo) {
  HOTFIX(this, vo);
  // A copy, so that adding the player and the companion leaves the march's own troop data
  // unchanged. TroopsData must not be null.
  TroopsInfo troop = *vo.TroopsData;
  troop.PlayerInfo = vo.PlayerInfo;
  troop.LionPetInfo = vo.LionPetInfo;
  InitView(troop);
  // Has to follow InitView, because Begin sets the type to Battle and would overwrite this.
  EnsureLionAttrType(vo.ActionType);
}

void MarchTroopDetailWindow::InitView(const TroopsInfo& info) {
  HOTFIX(this, info);
  Begin(/*isOneTroop=*/true);
  ShowTroop(templateRow_.Get(), info, /*showRecall=*/false, /*openDetail=*/false);
  ShowTotal();
}

void MarchTroopDetailWindow::InitViewMultiArm(const std::vector<TroopsInfoPtr>& troops) {
  HOTFIX(this, troops);
  Begin(/*isOneTroop=*/false);
  for (const TroopsInfoPtr& troop : troops) {
    // An empty entry, or a copy that could not be made, is skipped and adds nothing to the total.
    auto* row = troop ? Nodes::Copy<TowerMassMemberInfo>(Trans()["item"], Trans()["scrollView/table"]) : nullptr;
    if (!row) continue;
    row->OnSwitchMore.Add({this, &MarchTroopDetailWindow::OnSwitchMore});
    // True just for the first row shown, which opens unfolded. It depends on push_back coming
    // after this call, and if the first entry is null, the next one shown opens instead.
    ShowTroop(row, *troop, /*showRecall=*/true, /*openDetail=*/copies_.empty());
    copies_.push_back(row);
  }
  ShowTotal();
}

void MarchTroopDetailWindow::Begin(bool isOneTroop) {
  HOTFIX(this, isOneTroop);
  // The same window can be filled again while open, so the copies from last time go first. Begin
  // must run before any ShowTroop, or the old rows and the old sum would remain.
  DestroyRows(copies_);
  templateRow_->Object()->SetActive(isOneTroop);
  _totalSoldierNum = 0;
  SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
}

void MarchTroopDetailWindow::ShowTroop(TowerMassMemberInfo* row, const TroopsInfo& troop, bool showRecall,
                                       bool openDetail) {
  HOTFIX(this, row, troop, showRecall, openDetail);
  // Without a player the protobuf default stands in, with an empty name. It lives as long as the
  // program, so holding a reference to it is fine.
  const auto& player = troop.PlayerInfo ? *troop.PlayerInfo : PB::Proto::BitPlayer::default_instance();
  row->UpdateUserName(GetName(player));
  row->SetPlayerIcon(player.icon());
  row->UpdateSoldierAmount(GetTotalAmount(troop));
  row->UpdateSoldiersDetailInfo(troop.LionPetInfo, TroopsInfo::TroopDicToSoldierList(troop.TroopDic), player,
                                showRecall, openDetail);
  // Troops of 1200 and 800 leave 2000 here for ShowTotal.
  _totalSoldierNum += troop.TotalMarchSoldiersNum;
}

void MarchTroopDetailWindow::ShowTotal() {
  HOTFIX(this);
  Trans()["totalLbl"].SetText(UIUtil::XLAT("Total number of troops") + std::to_string(_totalSoldierNum));
  // Laid out last, when the rows have their contents and so their heights.
  LayOutRows(Trans()["scrollView/table"], /*fromTheStart=*/true);
}

void MarchTroopDetailWindow::RefreshTotalNum(int max) {
  HOTFIX(this, max);
  // Replaces the text from ShowTotal once the limit is known: 2000 soldiers and a limit of 5000
  // end in "2000/5000". The sum is not counted again, so the rows must have been shown before.
  Trans()["totalLbl"].SetText(UIUtil::XLAT("Total number of troops") + Format("{0}/{1}", _totalSoldierNum, max));
}

std::string MarchTroopDetailWindow::GetName(const PB::Proto::BitPlayer& player) {
  HOTFIX(player);
  // The joined text is escaped, so markup in the player's name or in the alliance's short name
  // shows as plain characters.
  return EscapeMarkup(GameExtensions::CombineAllianceName(player.name(), player.ushort_name()));
}

std::string MarchTroopDetailWindow::GetTotalAmount(const TroopsInfo& troop) {
  HOTFIX(troop);
  return LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT("Total number of soldiers"),
                                             std::to_string(troop.TotalMarchSoldiersNum));
}

void MarchTroopDetailWindow::EnsureLionAttrType(MarchActionType actionType) {
  HOTFIX(actionType);
  SoldierDataMgr::Instance()->CurLionAttrType =
      actionType == MarchActionType::Collection ? LionAttrType::Resource : LionAttrType::Battle;
}

// ---- when it opens ----

class MarchTroopsDetailMediator : public WindowMediator<MarchTroopsDetailMediator, MarchTroopDetailWindow> {
 public:
  MarchTroopsDetailMediator() {
    On(MapNotifyPublic::ShowMarchTroopDetailWindow, &MarchTroopsDetailMediator::HandleShowMarch);
    On(MapNotifyPublic::ShowMarchTentTroopDetailWindow, &MarchTroopsDetailMediator::HandleShowTent);
    On(MapNotifyPublic::ShowResTowerArmDetailWnd, &MarchTroopsDetailMediator::HandleShowTower);
    On(MapNotifyPublic::HideMarchTroopDetailWindow, &MarchTroopsDetailMediator::HandleHide);
  }

 private:
  bool OpenWindow() {
    HOTFIX(this);
    // The view is used as soon as this returns, so callers test the result before they fill it.
    OpenOnce(GameDefine::UIPathDefine::MapMarchTroopDetailPanel, UIMgr::Layer::UI);
    return View();
  }
  void HandleShowMarch() {
    HOTFIX(this);
    const auto followed = MapDataUtil::FollowedMarchVO();
    if (OpenWindow() && followed) View()->InitView(*followed);
  }
  void HandleShowTent(const TroopsInfoPtr& troop) {
    HOTFIX(this, troop);
    if (OpenWindow() && troop) View()->InitView(*troop);
  }
  void HandleShowTower(const std::vector<TroopsInfoPtr>& troops) {
    HOTFIX(this, troops);
    const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    // The tile is tested first, so without one the window is not opened. Its ServerID is needed
    // for the request below.
    if (!tile || !OpenWindow()) return;
    View()->InitViewMultiArm(troops);
    // The rows and the plain total are shown at once, and the limit is added when the reply comes.
    // The callback is tied to the window that asked.
    MapProxy::Instance()->SendReadCapacityInfoReq(tile->ServerID, {View(), &MarchTroopDetailWindow::RefreshTotalNum});
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(MarchTroopsDetailMediator)

}  // namespace KorvGame
