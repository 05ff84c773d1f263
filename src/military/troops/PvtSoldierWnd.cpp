// The hidden valley: who is there, and the one button that hides soldiers or takes them all back.

#include "core/GameDefine.h"
#include "model/city/CityEntityVO.h"
#include "model/city/RingButtons.h"
#include "model/military/PvtSoldierProxy.h"
#include "ui/LocalizationMgr.h"
#include "ui/UITitle.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// Shows the soldiers hidden in the valley, one block per stack, grouped by soldier type. The
// mediator asks for the data when a WonderLand building is entered, and the window opens only once
// a reply comes in. Replies to hiding and revoking take the same path, so the list is rebuilt from
// PvtSoldierMgr each time and nothing is patched in place. Button clicks leave the window as
// notices, which the mediator turns into a notification or a request.
class PvtSoldierItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void Init(const SoldierInfo& info) {
    HOTFIX(this, info);
    const auto row = PvtSoldierMgr::ST()->GetData(info.cfg_id());
    // Without a config row for this cfg_id the block keeps the texts and the picture it was copied
    // with.
    if (!row) return;
    Trans()["titleSpr/lbl"].SetText(UIUtil::XLAT(row->name()));
    Trans()["avatarSpr"].SetSpriteName(row->icon());
    Trans()["lvLbl"].SetText(std::to_string(row->lv()));
    Trans()["amtLbl"].SetText(std::to_string(info.num()));
  }
};
KORV_COMPONENT(PvtSoldierItem)

class PvtSoldierWnd : public Mediated<UIFullScreen> {
 public:
  static constexpr Notice<> msg_private{"msg_private"}, msg_revoke{"msg_revoke"};

  void OnInit() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", UITitle::PvtSoldier);
    BindTitleBar();
    Relay("containerBottom/pvtBtn", msg_private);
    Relay("containerBottom/revokeBtn", msg_revoke);
  }

  void RefreshView() {
    HOTFIX(this);
    const auto vo = PvtSoldierMgr::Instance()->VO;
    // Until data has arrived the window stays as it is; everything below reads the VO.
    if (!vo) return;
    Trans()["containerBottom/pvtBtn/lbl"].SetText(UIUtil::XLAT("hiddenSoldier02", true));
    Trans()["containerBottom/revokeBtn/lbl"].SetText(UIUtil::XLAT("hiddenSoldier03", true));
    Trans()["Top/containerTitle/lbl"].SetText(UIUtil::XLAT("hiddenSoldier", true));
    // This one flag drives both buttons, the empty notice and the list, so hiding and revoking are
    // never offered together.
    const bool hasHidden = vo->State == PSState::Has;
    Trans()["containerBottom/pvtBtn"].SetActiveSelf(!hasHidden);
    Trans()["containerBottom/revokeBtn"].SetActiveSelf(hasHidden);
    Trans()["Nothing"].SetActiveSelf(!hasHidden);
    Trans()["Nothing/Label"].SetText(UIUtil::XLAT("HiddenTroops_None"));
    RefreshItemLst(hasHidden);
    Trans()["Top/containerInfo/containerProp/propLbl"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}/{1}", vo->Prop.num(), vo->Prop.max()));
  }

 private:
  void RefreshItemLst(bool hasHidden) {
    HOTFIX(this, hasHidden);
    // The member list is emptied before the old groups are destroyed, so it holds only new groups
    // afterwards. They must go before the copies are made and laid out, or old and new would stand
    // in the table together.
    for (auto& group : std::exchange(_groups, {}))
      if (group) group->DestroyNow();
    if (hasHidden)
      for (SoldierType type : {SoldierType::Infantry, SoldierType::Cavalry, SoldierType::Archer, SoldierType::Chariot})
        RefreshItemsByType(type);
    // Placing and fitting come last because both depend on the finished content of the table.
    Repositoin();
    CalBoxColliderBounds();
  }
  void Repositoin() {
    HOTFIX(this);
    Nodes::ShowFromStart(Trans()["scrollview/table"], Trans()["scrollview"]);
  }
  void CalBoxColliderBounds() {
    HOTFIX(this);
    Nodes::FitTouchArea(Trans()["scrollview/table"], "avatarSpr");
  }
  void RefreshItemsByType(SoldierType type) {
    HOTFIX(this, type);
    const auto stacks = PvtSoldierMgr::Instance()->GetSolidersByType(int(type));
    // A type without stacks gets no group, so it leaves no empty grid in the table.
    if (stacks.empty()) return;
    const UITransform group(Nodes::Copy(Trans()["scrollview/table/grid"], Trans()["scrollview/table"]));
    _groups.push_back(group.gameObject());
    for (auto& stack : stacks)
      if (auto* item = Nodes::Copy<PvtSoldierItem>(Trans()["scrollview/table/grid/itemSoldier"], group))
        item->Init(stack);
    Nodes::LayOut(group);
  }

  std::vector<Ref<SceneObject>> _groups;
};
KORV_COMPONENT(PvtSoldierWnd)

class PvtSoldierMediator : public WindowMediator<PvtSoldierMediator, PvtSoldierWnd> {
 public:
  PvtSoldierMediator() {
    On(NotifyPublic::SHOW_PRIVATE_MAIN_WND, &PvtSoldierMediator::HandleShowPrivateMainWnd);
    On(CityNotifyPublic::WB_JIN_RU, &PvtSoldierMediator::HandleShowPrivateMainWnd);
    On(NotifyPublic::PRIVATE_SOLDIER_IFNO_RESP, &PvtSoldierMediator::RefreshView);
    On(NotifyPublic::PRIVATE_SOLDIER_RESP, &PvtSoldierMediator::RefreshView);
    On(NotifyPublic::REVOKE_PRIVATE_SOLDIER_RESP, &PvtSoldierMediator::RefreshView);
  }

 private:
  void HandleShowPrivateMainWnd(const CityEntityVOPtr& vo) {
    HOTFIX(this, vo);
    // Other buildings are ignored, as WB_JIN_RU is tested here by type. Nothing opens yet;
    // PRIVATE_SOLDIER_IFNO_RESP leads to RefreshView, which does that.
    if (vo && vo->Type == BuildType::WonderLand) PvtSoldierProxy::Instance()->SendPvtSoldierInfoReq();
  }
  void RefreshView() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::PVT_SOLDIER_WND, UIMgr::Layer::UI)) {
      // Subscribed only on a fresh opening; doing it on each reply would make one click act
      // several times.
      Hear(PvtSoldierWnd::msg_private, &PvtSoldierMediator::OnPrivateBtnClick);
      Hear(PvtSoldierWnd::msg_revoke, &PvtSoldierMediator::OnRevokeBtnClick);
    }
    if (View()) View()->RefreshView();
  }
  void OnPrivateBtnClick() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_PRIVATE_SELECT_WIN);
  }
  void OnRevokeBtnClick() {
    HOTFIX(this);
    // The view is left alone here and changes when REVOKE_PRIVATE_SOLDIER_RESP arrives.
    PvtSoldierProxy::Instance()->SendRevokePvtSoldierReq();
  }
};
KORV_MEDIATOR(PvtSoldierMediator)

}  // namespace KorvGame
