// What forging a piece takes, and the button that begins it.

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipUtl.h"
#include "state/ServerDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

// Shows what forging a piece takes: the piece, up to five materials with stock against need, and
// details of the one selected. InitCfgID has to run first, as the click handlers work on the id
// that it stores; it locks all slots, fills those that have a requirement and selects the piece. A
// tapped slot is remembered, and a change in the stock of its material rebuilds the window. The
// mediator opens the window and passes item changes on to it.
class ForgeDependencyWindow : public Mediated<UIPopup> {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["Bg/Middle/ForgeIcon"].SetOnClick({this, &ForgeDependencyWindow::OnForgeIconClick});
    Trans()["Bg/Middle/ForgeInfo/BtnGain"].SetOnClick({this, &ForgeDependencyWindow::OnBtnGainClick});
    Trans()["Bg/BtnForging"].SetOnClick({this, &ForgeDependencyWindow::OnBtnForgingClick});
    // The index is captured by value, so each slot's handler keeps its own after the loop has
    // moved on.
    for (int i = 0; i < kSlots; ++i) Slot(i).SetOnClick({this, [this, i] { OnDependItemIconClick(i); }});
    Trans()["Bg/BtnForging/Text"].SetText(UIUtil::XLAT("Forge", true, true));
    Trans()["Bg/Middle/ForgeInfo/BtnGain/Label"].SetText(UIUtil::XLAT("GainMore", true, true));
  }

  void InitCfgID(int cfgID) {
    HOTFIX(this, cfgID);
    forgeEquipCfgID = cfgID;
    const auto up = EquipDataMgr::GetUpperInfoByCfgId(cfgID);
    // A piece without a configuration counts as not forgeable, and its dependencies are not asked
    // for.
    passDepend = up && EquipDataMgr::Instance()->CheckForgeDependency(cfgID);
    UIUtil::SetBtnGray(Trans()["Bg/BtnForging"], !passDepend);
    // Stands before the early return, so an unknown piece leaves locked slots and not the
    // materials of the piece shown before.
    DisableAllDepends();
    if (!up) return;
    SetForgeTiming(up->needTime);
    SetForgeInfo(*up);
    for (int i = 0; i < kSlots; ++i)
      if (const auto need = EquipDataMgr::Instance()->GetItemDependInfor(cfgID, i)) SetDepenInfo(i, *need);
    // Moves the selection to the piece but leaves _clickedId alone, which OnItemNumChanged needs
    // afterwards.
    OnForgeIconClick();
  }
  // Only the slot that was tapped is followed: it is the one whose material may be bought from here.
  void OnItemNumChanged(int id) {
    HOTFIX(this, id);
    // The test for -1 has to come first, as _clickedId is an index into the array right after it.
    if (_clickedId == -1 || id != dependItemCfgID[_clickedId]) return;
    InitCfgID(forgeEquipCfgID);
    // InitCfgID ends with the piece selected, so the slot is chosen again after it, now with the
    // new stock.
    OnDependItemIconClick(_clickedId);
  }

 private:
  static constexpr int kSlots = 5;

  UITransform& Slot(int i) {
    HOTFIX(this, i);
    // Indices start at 0 and node names at 1: index 0 is Depend_1 and index 4 is Depend_5.
    return Trans()[Format("Bg/Middle/Depends/Depend_{0}", i + 1)];
  }
  void SetForgeInfo(const UpperInfo& up) {
    HOTFIX(this, up);
    Trans()["Bg/Top/Title"].SetText(up.equipName);
    Trans()["Bg/Top/Title"].SetColor(EquipUtl::GetQualityColor(up.equipQuality));
    Trans()["Bg/Top/lvl"].SetText(EquipUtl::GetLevelString(up.equipLvl));
    Trans()["Bg/Middle/ForgeIcon"].SetSpriteName(up.equipIcon);
    SetQuality(up.equipQuality);
  }
  void SetQuality(int quality) {
    HOTFIX(this, quality);
    Trans()["Bg/Middle/ForgeIcon/Quality"].SetSpriteName(EquipUtl::GetQualitySpriteName(quality));
  }
  void SetForgeTiming(int time) {
    HOTFIX(this, time);
    Trans()["Bg/BtnForging/Timing/TimeText"].SetText(DataUtil::SecondsFormat(time, true));
  }
  void DisableAllDepends() {
    HOTFIX(this);
    for (int i = 0; i < kSlots; ++i) EnableDependItem(i, false);
  }
  void SetDepenInfo(int i, const EquipDataMgr::ItemForgeDependency& need) {
    HOTFIX(this, i, need);
    const auto info = EquipDataMgr::GetUpperInfoByCfgId(need.cfgId);
    // The slot stays locked with id 0, as DisableAllDepends left it, so taps on it do nothing.
    if (!info) return Debuger::LogError("GetUpperInfoBySvrId:{0} returned null !", need.cfgId);
    // Has to come before the lines below, because it clears the id, icon, quality and number that
    // they set.
    EnableDependItem(i, true);
    dependItemCfgID[i] = need.cfgId;
    Slot(i).SetSpriteName(info->equipIcon);
    Slot(i)["Quality"].SetSpriteName(EquipUtl::GetQualitySpriteName(info->equipQuality));
    // Stock comes before need: 3 in stock with 5 needed reads "3/5".
    Slot(i)["number"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", need.stockNum, need.needNum));
    Slot(i)["number"].SetColor(need.PassDepend() ? EquipUtl::goldClr : EquipUtl::red);
  }
  // Resets the slot in both cases; visible decides only about the tint, the lock and the lines.
  // Showing a slot therefore still needs SetDepenInfo to fill it.
  void EnableDependItem(int i, bool visible) {
    HOTFIX(this, i, visible);
    dependItemCfgID[i] = 0;
    Slot(i).SetSpriteName("TY_SuoTou");
    Slot(i).SetColor(visible ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
    Slot(i)["Lock"].SetActiveSelf(!visible);
    Slot(i)["Quality"].SetSpriteName("");
    Slot(i)["number"].SetText("");
    for (Sprite* line : SwitchedOn<Sprite>(Slot(i)["Line"].gameObject()))
      line->SetSpriteName(visible ? "TY_KeJiXian" : "TY_KeJiXian02");
  }

  // ---- the piece, or one thing that it takes, in words ----
  void Select(int slot) {
    HOTFIX(this, slot);
    // -1 stands for the piece itself. It equals no slot's index, so the loop then clears the mark
    // on all of them.
    Trans()["Bg/Middle/ForgeIcon/Selected"].SetActiveSelf(slot == -1);
    for (int i = 0; i < kSlots; ++i) Slot(i)["Selected"].SetActiveSelf(i == slot);
  }
  void OnForgeIconClick() {
    HOTFIX(this);
    Select(-1);
    SetDetailInfo(forgeEquipCfgID, /*withTips=*/false, /*isLacking=*/false);
  }
  void OnDependItemIconClick(int id) {
    HOTFIX(this, id);
    const auto need = EquipDataMgr::Instance()->GetItemDependInfor(forgeEquipCfgID, id);
    // Id 0 marks a locked slot. Leaving here keeps the former selection and _clickedId as they
    // were.
    if (!need || !dependItemCfgID[id]) return;
    Select(_clickedId = id);
    SetDetailInfo(need->cfgId, true, !need->PassDepend());
  }
  void SetDetailInfo(int cfgId, bool withTips, bool isLacking) {
    HOTFIX(this, cfgId, withTips, isLacking);
    const auto up = EquipDataMgr::GetUpperInfoByCfgId(cfgId);
    if (!up) return;
    const auto low = EquipDataMgr::GetLowerInfoByCfgId(cfgId).value_or(LowerInfo());
    const UITransform detail = Trans()["Bg/Middle/ForgeInfo"];
    detail["Title"].SetText(
        ToBold(Format(EquipUtl::GetQualityColorString(up->equipQuality), up->equipName) +
               Format(" [f5f0b7]{0}[-]", up->equipLvl > 0 ? EquipUtl::GetLevelString(up->equipLvl) : "")));
    // The tip is added only for a material and only if it has one, so the piece's own text does
    // not end in empty brackets.
    detail["Descs"].SetText(low.attributeDescs + (withTips && !low.Tips.empty()
                                                      ? Format("\n\n[b5b5b5]( {0} )[-]", UIUtil::XLAT(low.Tips))
                                                      : ""));
    detail["Numbers"].SetText(low.attributeNumbers);
    // Offered only for something that is lacking, is not itself equipment and has a shopid. The
    // order matters: the item table is not asked about equipment.
    detail["BtnGain"].SetActiveSelf(isLacking && !up->IsEquip() &&
                                    TableDataMgr::GetTable<ItemTable>()->GetData(cfgId)->shopid());
  }

  void OnBtnGainClick() {
    HOTFIX(this);
    const int cfgId = _clickedId == -1 ? 0 : dependItemCfgID[_clickedId];
    if (const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(cfgId))
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SHOP_BUY_ITEM, item->shopid(), false);
    else
      Debuger::LogError("OnBtnGainClick ItemTable can NOT find cfgID:{0}", cfgId);
  }
  void OnBtnForgingClick() {
    HOTFIX(this);
    // This check, and not the grey look of the button, is what holds the request back. It uses the
    // result of the last InitCfgID.
    if (!passDepend) return;
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
    AppFacade::Instance()->SendNotification(EquipNotifyPub::REQ_FORGE_EQUIP, forgeEquipCfgID);
  }

  int dependItemCfgID[kSlots] = {};
  // _clickedId is -1 until a filled slot is first tapped, and must not be used as an index before
  // that.
  int forgeEquipCfgID = -1, _clickedId = -1;
  bool passDepend = false;
};
KORV_COMPONENT(ForgeDependencyWindow)

class ForgeDependencyMediator : public WindowMediator<ForgeDependencyMediator, ForgeDependencyWindow> {
 public:
  ForgeDependencyMediator() {
    On(EquipNotifyPub::OPEN_FORGE_DEPENDENCY_WINDOW, &ForgeDependencyMediator::HandleOpenDependencyWindow);
  }

 private:
  void HandleOpenDependencyWindow(int cfgID) {
    HOTFIX(this, cfgID);
    // While a window is open, a further request is dropped and the piece on show stays.
    if (View()) return;
    if (!OpenOnce(GameDefine::UIPathDefine::ForgeDependencyWindowPanel, UIMgr::Layer::UI))
      return Debuger::LogError("ForgeDependencyMediator HandleOpenDependencyWindow PushUIAsync returned null!");
    Watch(ServerDataMgr::Instance()->OnItemChanged, &ForgeDependencyMediator::OnItemNumChanged);
    View()->InitCfgID(cfgID);
  }
  void OnItemNumChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Only the id is passed on, since the window reads the stock again through GetItemDependInfor.
    if (View()) View()->OnItemNumChanged(id);
  }
};
KORV_MEDIATOR(ForgeDependencyMediator)

}  // namespace KorvGame
