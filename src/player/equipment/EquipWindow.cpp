// One part of the lord: the piece that he wears there, and the others that he could.

#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipProxy.h"
#include "model/player/EquipUtl.h"
#include "player/equipment/EquipLooks.h"
#include "player/equipment/EquipScrollWindow.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// Shows one type of equipment: the worn piece with its attributes and set bonuses, and the other
// pieces of that type in an EquipScrollWindow. The mediator passes notifications on: opening and
// list responses set the type through UpdateView, while changes to the bag or the worn pieces only
// call UpdateEquipList. That method reads EquipDataMgr anew each time, so the window itself keeps
// little more than the type and the worn piece's id. A refresh that arrives while the window is
// inactive waits for Enabled.
class EquipWindow : public UIFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["BtnToMakeNew"].SetOnClick({this, &EquipWindow::OpenForgeWindow});
    Trans()["EquipingItem/content/BtnOff"].SetOnClick({this, &EquipWindow::UnWearEquip});
    SetTitleName("Top/NameLabel", "Equipping");
    Trans()["BtnToMakeNew/Label"].SetText(UIUtil::XLAT("Forge", true, true));
    Trans()["EquipScrollWindow/NoEquip"].SetText(UIUtil::XLAT("NoEquipsToWear"));
    Trans()["EquipingItem/content/BtnOff/Label"].SetText(UIUtil::XLAT("Unload", true));
    Trans()["EquipingItem/content/LabelLord"].SetText(UIUtil::XLAT("WearabilityIncreasesStrength"));
  }
  void Enabled() override {
    HOTFIX(this);
    if (delayUpdateView) UpdateEquipList();
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    equip_group.Release();
  }

  void UpdateView(int type) {
    HOTFIX(this, type);
    equipType = type;
    UpdateEquipList();
  }
  void UpdateEquipList() {
    HOTFIX(this);
    // Several calls during the inactive time leave one refresh to make up for. UpdateView has
    // stored the type by then, so that refresh uses the latest one.
    delayUpdateView = !IsActive();
    if (delayUpdateView) return;
    const auto* store = EquipDataMgr::Instance();
    auto equips = store->GetEquipsByType(equipType);
    const auto worn = store->GetActiveEquipByType(equipType);
    // Works on a local copy, so the store keeps the worn piece. Comparing ser_id leaves a second
    // piece of the same configuration in the list.
    if (worn) std::erase_if(equips, [&](auto& piece) { return piece.ser_id == worn->ser_id; });
    // SetEquiping also fails for a worn piece without a configuration, and the empty look is shown
    // for that as well.
    if (!worn || !SetEquiping(*worn)) SetEquipingNone();
    // Needs both to be empty: with the only piece worn, the list is empty but the text stays
    // hidden.
    Trans()["EquipScrollWindow/NoEquip"].SetActiveSelf(!worn && equips.empty());
    if (auto* esw = Trans()["EquipScrollWindow"].GetComponent<EquipScrollWindow>())
      esw->InitEquipNum(equips, store->GetEquipPartIdByType(equipType), true);
  }

 private:
  bool SetEquiping(const EquipVO& piece) {
    HOTFIX(this, piece);
    const auto head = EquipDataMgr::GetUpperInfoByCfgId(piece.cfg_id);
    // Returns before any node is changed, so that the caller can draw the empty look instead.
    if (!head) return false;
    const auto lines = EquipDataMgr::GetLowerInfoByCfgId(piece.cfg_id).value_or(LowerInfo());
    const UITransform content = Trans()["EquipingItem/content"];
    // Kept for UnWearEquip. It is not reset when nothing is worn, as ShowWorn(false) hides the
    // button that uses it.
    equipingSerID = piece.ser_id;
    ShowWorn(true);
    EquipLooks::ShowHead(content, *head);
    content["LabelDesc"].SetText(lines.attributeDescs);
    content["LabelNumbers"].SetText(lines.attributeNumbers);

    EquipDataMgr::Instance()->UpdateGroupDic();
    const UITransform set = content["scrollViewBg"];
    // ShowWorn(true) has switched this node on; a piece without a set hides it again, so this has
    // to come after.
    set.SetActiveSelf(EquipLooks::ShowSet(EquipDataMgr::GetGroupId(piece.cfg_id), set["groupLbl"],
                                          set["ScrollView/item"], set["ScrollView/Grid"], equip_group));
    Nodes::ScrollToStart(set["ScrollView"]);
    return true;
  }
  void SetEquipingNone() {
    HOTFIX(this);
    ShowWorn(false);
    // ShowWorn leaves the icon itself visible, so it gets one that goes by the type alone.
    Trans()["EquipingItem/content/EquipIcon"].SetSpriteName(EquipUtl::GetEquipIcon(equipType, 0));
    Trans()["EquipingItem/content/EquipIcon/QualityBg"].SetSpriteName("");
  }
  void ShowWorn(bool isWorn) {
    HOTFIX(this, isWorn);
    for (auto node : {"EquipName", "EquipLvl", "LabelDesc", "LabelNumbers", "BtnOff", "EquipIcon/On", "scrollViewBg"})
      Trans()["EquipingItem/content"][node].SetActiveSelf(isWorn);
    Trans()["EquipingItem/content/LabelLord"].SetActiveSelf(!isWorn);
  }
  void UnWearEquip() {
    HOTFIX(this);
    // Only asks. The window is redrawn when one of the mediator's notifications arrives.
    EquipProxy::Instance()->SendEquipTakeOffReq(equipingSerID);
  }
  void OpenForgeWindow() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(EquipNotifyPub::OPEN_FORGE_EQUIP_WINDOW, equipType);
  }

  int equipType = 0, equipingSerID = 0;
  bool delayUpdateView = false;  // news came while the window was covered
  PoolRows<EquipGroupItem> equip_group;
};
KORV_COMPONENT(EquipWindow)

class EquipWindowMediator : public WindowMediator<EquipWindowMediator, EquipWindow> {
 public:
  EquipWindowMediator() {
    On(EquipNotifyPub::OPEN_EQUIP_WINDOW, &EquipWindowMediator::HandleOpen);
    On(EquipNotifyPub::UPDATE_EQUIP_LIST_RESP, &EquipWindowMediator::HandleList);
    On(EquipNotifyPub::EQUIPS_BAG_PUSH_UPDATED, &EquipWindowMediator::HandleBag);
    On(EquipNotifyPub::UPDATE_LORD_ACTIVE_EQUIP_LIST, &EquipWindowMediator::HandleWorn);
  }

 private:
  void HandleOpen(int type) {
    HOTFIX(this, type);
    // A window that is not newly opened is brought forward. Both cases go on to HandleList, so
    // asking for another type reuses the same window.
    if (!OpenOnce(GameDefine::UIPathDefine::EquipmentWindow, UIMgr::Layer::UI)) RaiseView();
    HandleList(type);
  }
  void HandleList(int type) {
    HOTFIX(this, type);
    if (View()) View()->UpdateView(type);
  }
  void HandleBag(WIN_TYPE changed) {
    HOTFIX(this, changed);
    if (changed == WIN_TYPE::EQUIPPING) HandleWorn();
  }
  void HandleWorn() {
    HOTFIX(this);
    if (View()) View()->UpdateEquipList();
  }
};
KORV_MEDIATOR(EquipWindowMediator)

}  // namespace KorvGame
