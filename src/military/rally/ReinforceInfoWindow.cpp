// The embassy's guests: allies' troops that stay in the player's castle, and the way to send them home.

#include "core/GameDefine.h"
#include "military/rally/RallyRows.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/city/RingButtons.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/EmbassyNotifyPublic.h"
#include "model/military/SoldierDataMgr.h"
#include "model/social/MailMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/TimeDataMgr.h"
#include "widgets/TowerDisplaySoldier.h"

namespace KorvGame {

// One ally's.
class ReinForceDetailItem : public UIBase {
 public:
  Callbacks<> OnSwitchMore;  // its height has changed

  void OnInit() override;
  void InitReinforceDetailInfo(const ReinPlayerForceVO& vo);

 private:
  void InitPlayerInfo(const ReinPlayerForceVO& vo);
  void InitTroopsItems(const ReinPlayerForceVO& vo);
  void DrawTroops();
  void UpdateWrapWidget();
  void OnArrow();
  void OnClickButtonRepatriate();

  int playerId = 0;
  bool openFlag = false;
  // Goes up once per unfolding in OnArrow, and its step from 0 to 1 is what triggers the draw
  // there. The draw in InitTroopsItems leaves it alone.
  int index = 0;  // how often the troops were drawn
  PetInfoPtr petInfo;
  // Unset until InitTroopsItems has been given troops. DrawTroops passes it on as it stands, set
  // or not.
  std::optional<std::vector<SoldierInfo>> list;
};
KORV_COMPONENT(ReinForceDetailItem)

void ReinForceDetailItem::OnInit() {
  HOTFIX(this);
  // This is a setting on the shared manager, not on the row, so the last writer decides for every
  // reader.
  SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
  Trans()["arrow"].SetOnClick({this, &ReinForceDetailItem::OnArrow});
  Trans()["repatriateBtn"].SetOnClick({this, &ReinForceDetailItem::OnClickButtonRepatriate});
}

void ReinForceDetailItem::InitReinforceDetailInfo(const ReinPlayerForceVO& vo) {
  HOTFIX(this, vo);
  InitPlayerInfo(vo);
  InitTroopsItems(vo);
}

void ReinForceDetailItem::InitPlayerInfo(const ReinPlayerForceVO& vo) {
  HOTFIX(this, vo);
  const auto line = [](const char* key, const std::string& value) {
    return LocalizationMgr::ConcatLanguageText("{0} {1}", UIUtil::XLAT(key), value);
  };
  // Kept for later calls: the draw of the troops and the repatriation request both need it after
  // vo is gone.
  playerId = vo.PlayerId;
  Trans()["nameLbl"].SetText(EscapeMarkup(vo.PlayerName));
  Trans()["troopsLbl"].SetText(line("TotalForce", Format("[30d78b]{0}[-]", vo.TotalSoldierNum())));
  // A TotalTime of zero means there is no arrival to announce, so the label shows the fixed text
  // instead of a time.
  Trans()["timeLbl"].SetText(vo.TotalTime ? line("TimeOfArrival", Format(":[30d78b]{0}[-]", vo.TotalTime))
                                          : UIUtil::XLAT("HasBeenSet"));
  Trans()["repatriateBtn/Label"].SetText(UIUtil::XLAT("hiddenSoldier03"));
  Trans()["icon"].SetSpriteName(MailMgr::GetHeroIcon(vo.Icon));
}

void ReinForceDetailItem::InitTroopsItems(const ReinPlayerForceVO& vo) {
  HOTFIX(this, vo);
  petInfo = vo.lionInfo;
  // The name, total and icon are already set by now, so a player without troop data still gets a
  // readable row, and the error goes to the log.
  if (!vo.ReinTroopsInfo) return Debuger::LogError("ReinForceDetailItem Player {0} Has No Troops", vo.PlayerId);
  list = TroopsInfo::TroopDicToSoldierList(vo.ReinTroopsInfo->TroopDic);
  // Folded troops are not drawn here; that work waits for the first unfolding in OnArrow. A row
  // that is already unfolded must be redrawn now, since OnArrow draws just once.
  if (Trans()["soldiers"].activeSelf()) DrawTroops();
  UpdateWrapWidget();
}

void ReinForceDetailItem::DrawTroops() {
  HOTFIX(this);
  if (auto* soldierCmp = Trans()["soldiers"].GetComponent<TowerDisplaySoldier>())
    soldierCmp->Draw(petInfo, list, playerId, /*exact=*/true, /*lionDetail=*/true);
}

// Fits the background to the troops as they are at this moment, so it has to run after any draw or
// change of visibility. The width is fixed; the height is cut to a whole number and gets a margin:
// troops 240.7 high give 240 + 26 = 266.
void ReinForceDetailItem::UpdateWrapWidget() {
  HOTFIX(this);
  const Bounds troops = WidgetBounds(Trans()["soldiers"].gameObject(), nullptr, "avatarSpr");
  if (Widget* back = Trans()["soldiersBack"].widget()) back->SetSize(712, int(troops.Size().y) + 26);
}

void ReinForceDetailItem::OnArrow() {
  HOTFIX(this);
  // The order matters: the nodes are switched first, then the troops are drawn, then the
  // background is measured from them. The listeners come last, because the window lays out its
  // table from the row's new height.
  openFlag = !openFlag;
  Trans()["soldiers"].SetActiveSelf(openFlag);
  Trans()["soldiersBack"].SetActiveSelf(openFlag);
  Trans()["arrow"].transform()->SetLocalRotation({0, 0, openFlag ? 0.f : 90.f});
  // The counter is not touched on folding, as the test stops at openFlag. Later unfoldings show
  // the troops drawn before.
  if (openFlag && index++ == 0) DrawTroops();
  UpdateWrapWidget();
  OnSwitchMore();
}

void ReinForceDetailItem::OnClickButtonRepatriate() {
  HOTFIX(this);
  // Just sends the request and leaves the row in place. Rows go when the mediator hears one of its
  // two removal notices.
  MapUnionProxy::Instance()->SendRepatriateDefenseReq(playerId);
}

// ---- the window ----

class ReinforceInfoWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["Top/NameLabel"].SetText(UIUtil::XLAT("Embassy", true));
    Trans()["Nothing/Label"].SetText(UIUtil::XLAT("Reinforcements_None"));
  }
  // The data is not const because creating the rows also writes them into its ItemObjDic.
  void InitReinforcesInfo(ReinForceVO& vo) {
    HOTFIX(this, vo);
    UpdateForceNum(vo.TotalReinForceNum, vo.ReinForceLimit);
    CreateReinforceDetailItems(vo);
  }
  void UpdateForceNum(int total, int limit) {
    HOTFIX(this, total, limit);
    using L = LocalizationMgr;
    Trans()["Nothing"].SetActiveSelf(total <= 0);
    Trans()["head/numLbl"].SetText(
        L::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("dashiguan01"), L::ConcatLanguageText("{0}/{1}", total, limit)));
  }
  // Closes gaps or makes room after a row has changed, without moving the player's place in the
  // list. ResetTableAndScrollView is the variant that goes back to the start.
  void ResetTablePos() {
    HOTFIX(this);
    LayOutRows(Trans()["scrollView/table"]);
  }
  void RemoveOneItem(SceneObject* row) {
    HOTFIX(this, row);
    // The row must be gone before the layout runs, or the table would still keep its place. Its
    // entry in rows_ is not erased; DestroyRows tests entries before it uses them.
    row->DestroyNow();
    ResetTablePos();
  }

 private:
  void CreateReinforceDetailItems(ReinForceVO& vo);
  void ResetTableAndScrollView() {
    HOTFIX(this);
    LayOutRows(Trans()["scrollView/table"], /*fromTheStart=*/true);
  }

  std::vector<Ref<ReinForceDetailItem>> rows_;
};
KORV_COMPONENT(ReinforceInfoWindow)

void ReinforceInfoWindow::CreateReinforceDetailItems(ReinForceVO& vo) {
  HOTFIX(this, vo);
  // Showing the window again while it is open comes through here too, so the former rows go first
  // and the list is not doubled.
  DestroyRows(rows_);
  for (const ReinPlayerForceVO& force : vo.ReinPlayerForces)
    if (auto* row = Nodes::Copy<ReinForceDetailItem>(Trans()["scrollView/table/item"], Trans()["scrollView/table"])) {
      // HandleRemovePlayer finds the row through this map. It is keyed by player, so if the same
      // PlayerId came twice, the later row would replace the earlier one in it.
      vo.ItemObjDic[force.PlayerId] = row->Object();
      row->InitReinforceDetailInfo(force);
      row->OnSwitchMore.Add({this, &ReinforceInfoWindow::ResetTablePos});
      rows_.push_back(row);
    }
  // The layout is put off to the next frame, so the rows are not yet in their places when this
  // method returns.
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, &ReinforceInfoWindow::ResetTableAndScrollView});
}

// ---- when it opens ----

class ReinforceInfoMediator : public WindowMediator<ReinforceInfoMediator, ReinforceInfoWindow> {
 public:
  ReinforceInfoMediator() {
    using namespace EmbassyNotifyPublic;
    On(ShowReinforceInfoWindow, &ReinforceInfoMediator::HandleShow);
    On(HideReinforceInfoWindow, &ReinforceInfoMediator::HandleHide);
    On(CityNotifyPublic::WB_GUAN_LI_ZHU_JUN, &ReinforceInfoMediator::HandleGarrisonButton);
    On(ResetReinforceTablePos, &ReinforceInfoMediator::HandleResetTable);
    On(RemoveOneReinforceItem, &ReinforceInfoMediator::HandleRemoveRow);
    On(RemoveOneReinforceFromPlayerId, &ReinforceInfoMediator::HandleRemovePlayer);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The member is null before Dispose runs, so a removal notice arriving in the middle finds no
    // guests and does nothing.
    if (guests_) std::exchange(guests_, nullptr)->Dispose();
    WindowMediator::OnPreClose();
  }

 private:
  // Opens nothing itself. It asks for the defence list of the player's own castle, and the window
  // opens in HandleShow when a notice brings the data.
  void HandleGarrisonButton() {
    HOTFIX(this);
    MapUnionProxy::Instance()->SendDefenseListReq(TileGridDataMgr::Instance()->SelfCastleID());
  }
  void HandleShow(const ReinForceVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo) return;
    OpenOnce(GameDefine::UIPathDefine::ReinforceInfoWindow, UIMgr::Layer::UI);
    // The assignment keeps the very object that the window fills with rows, so HandleRemovePlayer
    // later searches the same ItemObjDic. If no view came of OpenOnce, the data is not kept.
    if (View()) View()->InitReinforcesInfo(*(guests_ = vo));
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView();
  }
  void HandleResetTable() {
    HOTFIX(this);
    if (View()) View()->ResetTablePos();
  }
  void HandleRemoveRow(const Ref<SceneObject>& row) {
    HOTFIX(this, row);
    if (!row) return Debuger::LogError("ReinforceInfoMediator The Row Is Gone");
    if (View()) View()->RemoveOneItem(row.Get());
  }
  void HandleRemovePlayer(int playerId) {
    HOTFIX(this, playerId);
    if (!View() || !guests_) return;
    const auto found = guests_->ItemObjDic.find(playerId);
    // The row is taken out of the map before RemoveOnePlayer changes the data, so it can still be
    // handed to the window afterwards. An unknown player ends here, with the numbers untouched.
    SceneObject* row = found == guests_->ItemObjDic.end() ? nullptr : found->second.Get();
    if (!row) return Debuger::LogError("ReinforceInfoMediator No Row Of Player {0}", playerId);
    // RemoveOnePlayer returns the new total; at zero or below UpdateForceNum also brings up the
    // text for an empty embassy.
    View()->UpdateForceNum(guests_->RemoveOnePlayer(playerId), guests_->ReinForceLimit);
    View()->RemoveOneItem(row);
  }

  // Shared with the sender of the notice, held from HandleShow until OnPreClose disposes of it.
  ReinForceVOPtr guests_;
};
KORV_MEDIATOR(ReinforceInfoMediator)

}  // namespace KorvGame
