// The bonuses of a set, for as long as a row's set button is held.

#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "player/equipment/EquipLooks.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Shows the bonuses of a set next to the row whose set button is held. The mediator listens for
// the pressed, released and force-close events. A press that brings a row and a set known to the
// table opens the window and calls InitView, which fills the lines, fits the plate to them and
// places it by the row. Release and force-close both end in ForceClose.
class EquipGroupTipPanelWnd : public UIBase {
 public:
  void InitView(int group_id, const SceneObject* row) {
    HOTFIX(this, group_id, row);
    EquipLooks::ShowSet(group_id, Trans()["Di/NameLab"], Trans()["Di/groupitem"], Trans()["Di/Grid"], equip_group);
    Widget* plate = Trans()["Di"].widget();
    const Grid* grid = Trans()["Di/Grid"].grid();
    if (!plate || !grid) return;
    // Counts the lines that ShowSet has just filled, so it has to run after it: three bonuses in
    // cells 30 high give 76 + 3 * 30 = 166.
    plate->SetHeight(kHeadHeight + int(equip_group.Rows().size() * grid->cellHeight));
    SceneObject* node = plate->Object();
    node->SetPosition(row->Position());
    // Of the row's position only the height is kept, x goes back to 0. The plate's new height is
    // part of the offset, so SetHeight comes first.
    node->SetLocalPosition({0, node->LocalPosition().y + plate->Height() + OffsetY, node->LocalPosition().z});
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    equip_group.Release();
  }

 private:
  static constexpr int OffsetY = 80, kHeadHeight = 76;
  PoolRows<EquipGroupItem> equip_group;
};
KORV_COMPONENT(EquipGroupTipPanelWnd)

class EquipGroupTipPanelMediator : public WindowMediator<EquipGroupTipPanelMediator, EquipGroupTipPanelWnd> {
  using M = EquipGroupTipPanelMediator;

 public:
  void OnRegister() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->AddListener(EquipNotifyPub::EquipBlockPressed, {this, &M::OpenWindow});
    GlobalEventMgr::Instance()->AddListener(EquipNotifyPub::EquipBlockReleased, {this, &M::CloseWindow});
    GlobalEventMgr::Instance()->AddListener(EquipNotifyPub::EquipBlockTipsForceClose, {this, &M::ForceClose});
  }
  void OnRemove() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->RemoveListener(EquipNotifyPub::EquipBlockPressed, {this, &M::OpenWindow});
    GlobalEventMgr::Instance()->RemoveListener(EquipNotifyPub::EquipBlockReleased, {this, &M::CloseWindow});
    GlobalEventMgr::Instance()->RemoveListener(EquipNotifyPub::EquipBlockTipsForceClose, {this, &M::ForceClose});
  }

 private:
  void OpenWindow(int group_id, Ref<SceneObject> centerPos) {
    HOTFIX(this, group_id, centerPos);
    // The set is looked up before OpenOnce, so an unknown one does not open an empty window.
    if (centerPos && TableDataMgr::GetTable<EquipGroupTable>()->GetDataByID(group_id) &&
        OpenOnce(GameDefine::UIPathDefine::EquipBlockTipsWnd, UIMgr::Layer::System))
      View()->InitView(group_id, centerPos.Get());
  }
  void CloseWindow(int group_id) {
    HOTFIX(this, group_id);
    ForceClose();
  }
  // Closing any window asks for this, so closing the tip does too.
  void ForceClose() {
    HOTFIX(this);
    // The flag goes up before CloseView, so the call that the closing itself sets off returns here
    // instead of recursing.
    if (!View() || std::exchange(selfclose, true)) return;
    CloseView(UIMgr::Layer::System);
    selfclose = false;
  }

  bool selfclose = false;
};
KORV_MEDIATOR(EquipGroupTipPanelMediator)

}  // namespace KorvGame
