/*
 * Lists the players whose troops are in a building, with a single detail panel that moves behind
 * whichever row is unfolded. RefreshView builds the rows from the server's answer and numbers
 * them. A row's arrow sends a notice with its player and number, and the window, listening while
 * it is enabled, uses the number to find the row again. After any such change the table is laid
 * out first and the drag area fitted to it second.
 */
#include "military/SoldierWnd.h"

#include "military/rally/RallyRows.h"
#include "model/alliance/SuperMineMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MarchProxy.h"
#include "protocol/Territory.pb.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

// One player's.
class TroopItem : public MapItemBase {
 public:
  // Sort is the row's place in the window's rows_, counted from 0, and must be set before the
  // arrow can be used.
  int ID = 0, Sort = 0;

  void Refresh(const PB::Proto::TroopInfo& troop) {
    HOTFIX(this, troop);
    ID = troop.pinfo().id();
    InitBase();
    Trans()["nameLbl"].SetText(Format("[B]{0}[/B]", EscapeMarkup(troop.pinfo().name())));
    Trans()["recallBtn/Label"].SetText(Format("[B]{0}[-]", UIUtil::XLAT("Button1001")));
    Trans()["troopsLbl"].SetText(LocalizationMgr::ConcatLanguageText("{0} : {1}",
                                                                     Format("[F5F0B7]{0}[-]", UIUtil::XLAT("TroopAmt")),
                                                                     Format("[FFFFFF]{0}[-]", CalSoldierAmt(troop))));
    // Recalling is offered on the player's own row and hidden on those of others.
    Trans()["recallBtn"].SetActiveSelf(UserDataMgr::Instance()->IsSelf(ID));
    ShowPortrait(Trans()["icon"], troop.pinfo().icon());
    arrow_.SetOpen(false);
  }
  void InitEvent() override {
    HOTFIX(this);
    arrow_.Bind(Trans()["moreBtn"], MapNotifyPublic::ShowTroopDetailItem, MapNotifyPublic::HideTroopDetailItem,
                {this, [this] {
                   // Read at the moment of the tap, so it does not matter that the handlers may be
                   // bound before Refresh fills in the values.
                   return TroopVO{ID, Sort};
                 }});
    Trans()["recallBtn"].SetOnClick([] {
      UIMgr::Instance()->MsgBox(UIUtil::XLAT("Recall_doublecheck_tips")).OnConfirm([] {
        // The building is looked up on confirming, not when the box opens.
        MarchProxy::Instance()->SendQuitEntityReq(SuperMineMgr::Instance()->CurClickBuildID);
      });
    });
  }
  static int CalSoldierAmt(const PB::Proto::TroopInfo& troop) {
    HOTFIX(troop);
    return SoldierDataMgr::CalSoldierSum(troop.soldiers());
  }

 private:
  DetailArrow arrow_;
};
KORV_COMPONENT(TroopItem)
KORV_COMPONENT(SoldierWnd)

void SoldierWnd::Enabled() {
  HOTFIX(this);
  heard_.Add(MapNotifyPublic::ShowTroopDetailItem, {this, &SoldierWnd::OnShowTroopDetailItem});
  heard_.Add(MapNotifyPublic::HideTroopDetailItem, {this, &SoldierWnd::OnHideTroopDetailItem});
}

void SoldierWnd::Disabled() {
  HOTFIX(this);
  heard_.Clear();
}

void SoldierWnd::RefreshView(const PB::Proto::ReadBuildSoldierResp& data) {
  HOTFIX(this, data);
  DestroyRows(rows_);
  // The detail panel belongs to a row that has just been destroyed, so it is hidden until another
  // is unfolded.
  Trans()["scrollView/table/detail"].SetActiveSelf(false);
  // Points into data, so it must not outlive this call. Repeated players are dropped after their
  // first entry and the player himself goes to the front: ids 7, 4, 7, 9 with 9 as the player
  // become 9, 7, 4.
  std::vector<const PB::Proto::TroopInfo*> troops;
  for (auto& troop : data.troops())
    if (!std::ranges::count(troops, troop.pinfo().id(), [](auto* listed) { return listed->pinfo().id(); }))
      troops.insert(UserDataMgr::Instance()->IsSelf(troop.pinfo().id()) ? troops.begin() : troops.end(), &troop);
  for (const auto* troop : troops)
    if (auto* row = Nodes::Copy<TroopItem>(Trans()["item"], Trans()["scrollView/table"])) {
      // Taken before push_back, so it equals the index the row is about to get. A failed copy
      // leaves no gap in the numbers.
      row->Sort = int(rows_.size());
      row->Refresh(*troop);
      rows_.push_back(row);
    }
  Reposition();
  LayOutRows(Trans()["scrollView/table"], /*fromTheStart=*/true);
}

void SoldierWnd::OnShowTroopDetailItem(const TroopVO& vo) {
  HOTFIX(this, vo);
  auto* detailItem = Trans()["scrollView/table/detail"].GetComponent<DetailItem>();
  // The notice may come from a row numbered for an earlier list, so the number is checked before
  // it is used as an index.
  if (!detailItem || vo.Sort < 0 || vo.Sort >= int(rows_.size())) return;
  detailItem->ShowBehind(rows_[vo.Sort]->Object(), vo.ID);
  Reposition();
}

void SoldierWnd::OnHideTroopDetailItem(const TroopVO& vo) {
  HOTFIX(this, vo);
  Trans()["scrollView/table/detail"].SetActiveSelf(false);
  Reposition();
}

// The list can be dragged wherever it has rows, and beside them.
void SoldierWnd::Reposition() {
  HOTFIX(this);
  const UITransform& table = Trans()["scrollView/table"];
  LayOutRows(table);
  if (auto* area = table.GetComponent<BoxArea>()) {
    // Measured after the layout, or it would be the old height. The centre lies half of it below
    // the table's origin: a height of 600 gives -300, and the area reaches from 0 down to -600.
    const float height = WidgetBounds(table.gameObject(), nullptr, "avatarSpr").Size().y;
    area->size = {float(Engine::Screen::Width()), height};
    area->center = {0, -height / 2};
  }
}

}  // namespace KorvGame
