// The forge: choose a part and a piece, and below them the one piece that is being made.

#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipProxy.h"
#include "model/player/EquipUtl.h"
#include "player/equipment/EquipLooks.h"
#include "player/equipment/EquipScrollWindow.h"
#include "player/equipment/ForgeScrollWindow.h"
#include "state/UserDataMgr.h"
#include "ui/Countdown.h"
#include "ui/Helper.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/EnumName.h"
#include "util/GameExtensions.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// Holds one list per part, with a single one visible, and a lower area that shows either a hint or
// the piece in the forge. Started fills the lists, builds the band and then asks for the forge's
// state, which the mediator hands back through SetForging or SetCollectForge.
class ForgeWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Trans()["BtnStorage"].SetOnClick({this, &ForgeWindow::OnBtnStorageClick});
    Info()["PropSpeed"].SetOnClick({this, &ForgeWindow::OnPropSpeedClick});
    Info()["GoldSpeed"].SetOnClick({this, &ForgeWindow::OnGoldSpeedClick});
    Info()["BtnCollect"].SetOnClick({this, &ForgeWindow::OnBtnCollectClick});
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "Forge");
    Trans()["BtnStorage/Label"].SetText(UIUtil::XLAT("StorageBin", true, true));
    Info()["PropSpeed/Label"].SetText(UIUtil::XLAT("Speedups", true, true));
    Info()["BtnCollect/Label"].SetText(UIUtil::XLAT("Collect", true, true));
    // The first fill resets the scroll place; later refills pass false and keep it.
    for (auto part : EquipDataMgr::all_id) FillList(part, true);
    _isStarted = true;
    InitBand();
    // Sent after InitBand, which hides the forging area. In the opposite order a running piece
    // would be drawn and then hidden again.
    AppFacade::Instance()->SendNotification(EquipNotifyPub::PUSH_FORGEING_ON_FORGEWINDOW);
  }
  void Enabled() override {
    HOTFIX(this);
    UpdateCurrentForgeEquipList();
  }

  // Only remembers the part. InitBand selects it, or takes the first of all_id when it is still
  // None.
  void SetForgeType(EquipPartID part) {
    HOTFIX(this, part);
    equipPart = part;
  }
  void UpdateCurrentForgeEquipList() {
    HOTFIX(this);
    // Enabled may come before Started, when the lists have no rows yet and the part may still be
    // None.
    if (_isStarted) UpdateForgeEquipList(equipPart);
  }
  void UpdateForgeEquipList(EquipPartID part) {
    HOTFIX(this, part);
    equipPart = part;
    // An unknown part is logged and leaves the visible list as it was.
    if (!std::ranges::count(EquipDataMgr::all_id, part))
      return Debuger::LogError("UpdateForgeEquipList esws does NOT have key:{0}", PartName(part));
    EnableSingleESW(part);
    FillList(part, false);
  }

  // ---- the piece in the forge ----
  void SetForging(int cfgID, const Progress* progress) {
    HOTFIX(this, cfgID, progress);
    forgeCfgID = cfgID;
    // Copied, so that later taps on the speed-up buttons do not depend on the caller's pointer.
    workProgress = progress ? std::optional(*progress) : std::nullopt;
    const auto info = SetBaseForgingInfo(cfgID, false);
    // The piece's full time is shown first and stays if there is no progress. With progress the
    // countdown takes over and runs to begin plus total, for example 1000 + 300 = 1300.
    UpdateRemainTime(info ? info->needTime : 0);
    if (progress)
      remainTime.Start(progress->begin_time() + progress->total_time(), {this, &ForgeWindow::UpdateRemainTime});
  }
  void SetCollectForge(int cfgID) {
    HOTFIX(this, cfgID);
    SetBaseForgingInfo(cfgID, true);
  }
  void CloseWindow() {
    HOTFIX(this);
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }

 private:
  static std::string PartName(EquipPartID part) {
    HOTFIX(part);
    return EnumName(part);
  }
  UITransform& ListOf(EquipPartID part) {
    HOTFIX(this, part);
    // The node's name is built from the enum's name, so the two have to agree for every part.
    return Trans()["EquipScrollWindow_" + PartName(part)];
  }
  UITransform& Info() {
    HOTFIX(this);
    return Trans()["ForgeItem/belowScrollView/ForgeInfo"];
  }

  // Asks for the pieces at the lord's present level on each call, so a refill also picks up a new
  // level. A node without the list component is skipped.
  void FillList(EquipPartID part, bool resetScroll) {
    HOTFIX(this, part, resetScroll);
    if (auto* list = ListOf(part).GetComponent<EquipScrollWindow>())
      list->InitEquipNum(EquipDataMgr::Instance()->GetForgeItemsList(UserDataMgr::Instance()->Level(), part), part,
                         resetScroll);
  }
  // The others keep their rows and their place.
  void EnableSingleESW(EquipPartID shown) {
    HOTFIX(this, shown);
    for (auto part : EquipDataMgr::all_id) ListOf(part).SetActiveSelf(part == shown);
  }
  // Serves both the first build and the return to an idle forge after a collection. GetForgeItem
  // finds existing icons by name, so a second run makes no duplicates.
  void InitBand() {
    HOTFIX(this);
    if (equipPart == EquipPartID::None) equipPart = EquipDataMgr::all_id[0];
    auto* fsw = Trans()["ForgeItem/ForgeScrollWindow"].GetComponent<ForgeScrollWindow>();
    for (int i = 0; fsw && i < int(EquipDataMgr::all_id.size()); ++i) {
      const EquipPartID part = EquipDataMgr::all_id[i];
      ForgeItem* item = fsw->GetForgeItem(PartName(part));
      if (!item) continue;
      // Must be set before OnClickSelect below, which sends this value as the chosen part.
      item->equipType = part;
      item->SetForgeInfo(EquipUtl::GetForgeItemIconByType(int(part), 50, item->ForgeIconTran().sprite()));
      if (part != equipPart) continue;
      // The index is also the number of icons to scroll by: the fourth part, at i = 3, moves the
      // band by three. The selection then takes the same path as a tap, so the mark and the
      // visible list change together.
      fsw->moveGrid = i;
      item->OnClickSelect();
    }
    if (fsw) fsw->RePosition();
    // The info area and the hint are shown in turn; SetBaseForgingInfo makes the opposite swap.
    Info().SetActiveSelf(false);
    Trans()["ForgeItem/belowScrollView/LabelLord"].SetActiveSelf(true);
    Trans()["ForgeItem/belowScrollView/LabelLord"].SetText(UIUtil::XLAT("GoingTobuildEquipmentCan"));
  }

  std::optional<UpperInfo> SetBaseForgingInfo(int cfgID, bool isDone) {
    HOTFIX(this, cfgID, isDone);
    // An earlier piece's countdown would otherwise go on writing its time over the new one.
    remainTime.Stop();
    Trans()["ForgeItem/belowScrollView/LabelLord"].SetActiveSelf(false);
    Info().SetActiveSelf(true);
    // These two groups are opposites: time and speed-ups while the piece is being made, the
    // collect button and its mark once it is done.
    for (auto node : {"ForgeState/Timing", "PropSpeed", "GoldSpeed"}) Info()[node].SetActiveSelf(!isDone);
    for (auto node : {"BtnCollect", "EquipIcon/newArrive"}) Info()[node].SetActiveSelf(isDone);
    Info()["ForgeState"].SetText(UIUtil::XLAT(isDone ? "ForgeCompleted" : "IsForging"));
    Info()["ForgeState"].SetColor(isDone ? EquipUtl::greenClr : EquipUtl::goldClr);
    // An id without a row still switches the area over, but the heading is not redrawn and the
    // caller gets an empty result.
    const auto info = EquipDataMgr::GetUpperInfoByCfgId(cfgID);
    if (info) EquipLooks::ShowHead(Info(), *info);
    return info;
  }
  void UpdateRemainTime(int time) {
    HOTFIX(this, time);
    // A time below zero is shown as zero, and the price is worked out from the same clamped value.
    const int left = std::max(0, time);
    Info()["ForgeState/Timing/TimingNum"].SetText(DataUtil::SecondsFormat(left, true));
    // Rounded up, so a price of 12.1 is shown as 13.
    Info()["GoldSpeed/Label"].SetText(Str(int64_t(std::ceil(Helper::GetTimeExchangeGoldCoin(left)))));
  }

  void OnPropSpeedClick() {
    HOTFIX(this);
    if (workProgress)
      AppFacade::Instance()->SendNotification(EquipNotifyPub::PROP_ACC_FORGE_EQUIP, forgeCfgID, *workProgress);
  }
  void OnGoldSpeedClick() {
    HOTFIX(this);
    if (!workProgress) return;
    // Worked out anew at the tap from the server's clock: begin 1000, total 300 and a present time
    // of 1100 leave 200.
    const int left = workProgress->begin_time() + workProgress->total_time() - TimeDataMgr::Instance()->ServerTime();
    // The order matters in this plain list of numbers: the time left first, then the piece.
    AppFacade::Instance()->SendNotification(EquipNotifyPub::GOLD_FINISH_FORGE_EQUIP, std::vector{left, forgeCfgID});
  }
  // The forge is free at once, without waiting for the reply.
  void OnBtnCollectClick() {
    HOTFIX(this);
    const auto record = EquipDataMgr::Instance()->GetSvrPush();
    // collectableEquip was stored when the finished state was handled. Clearing the record
    // afterwards means that a second tap finds none and sends no second request.
    if (record) EquipProxy::Instance()->SendCollectEquipReq(EquipDataMgr::Instance()->collectableEquip);
    EquipDataMgr::Instance()->ClearSvrPush();
    InitBand();
  }
  void OnBtnStorageClick() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(EquipNotifyPub::OPEN_STOREHOUSE_WINDOW);
  }

  EquipPartID equipPart = EquipPartID::None;
  bool _isStarted = false;
  int forgeCfgID = -1;
  // Empty when the piece came without progress; both speed-up buttons then do nothing.
  std::optional<Progress> workProgress;
  Countdown remainTime;
};
KORV_COMPONENT(ForgeWindow)

class ForgeEquipMediator : public WindowMediator<ForgeEquipMediator, ForgeWindow> {
 public:
  ForgeEquipMediator() {
    using namespace EquipNotifyPub;
    using M = ForgeEquipMediator;
    On(DUAN_ZAO, &M::HandleOpenDuanZao);
    On(OPEN_FORGE_EQUIP_WINDOW, &M::HandleOpenForgeEquipWindow);
    On(UPDATE_FORGE_EQUIP_LIST, &M::HandleUpdateForgeEquipList);
    On(OPEN_FORGE_EQUIP_DEPEND_WINDOW, &M::HandleOpenDependencyWindow);
    On(REQ_FORGE_EQUIP, &M::HandleReqForgeEquip);
    On(PUSH_FORGEING_ON_FORGEWINDOW, &M::HandlePushForgeingEquip);
    // This and the next three share one handler, which refills the list of the current part.
    On(EQUIPS_BAG_PUSH_UPDATED, &M::HandleUpdateForgeEquipListPush);
    On(UPDATE_EQUIP_LIST_RESP, &M::HandleUpdateForgeEquipListPush);
    On(WEAR_EQUIP_RESP, &M::HandleUpdateForgeEquipListPush);
    On(TAKE_OFF_EQUIP_RESP, &M::HandleUpdateForgeEquipListPush);
  }

 private:
  void HandleOpenDuanZao() {
    HOTFIX(this);
    // The window does not wait for these replies. It opens with what the store holds and is
    // refilled when UPDATE_EQUIP_LIST_RESP arrives.
    EquipProxy::Instance()->SendActiveEquipsReq();
    EquipProxy::Instance()->SendEquipListReq(EquipPartID::TouKui);
    HandleOpenForgeEquipWindow(int(EquipPartID::TouKui));
  }
  void HandleOpenForgeEquipWindow(int type) {
    HOTFIX(this, type);
    // A window that is already open comes to the front and keeps its own part; the type asked for
    // is not applied.
    if (View()) return RaiseView();
    if (OpenOnce(GameDefine::UIPathDefine::ForgeEquipmentWindow, UIMgr::Layer::UI))
      View()->SetForgeType(EquipDataMgr::Instance()->GetEquipPartIdByType(type));
  }
  void HandleUpdateForgeEquipList(EquipPartID part) {
    HOTFIX(this, part);
    if (View()) View()->UpdateForgeEquipList(part);
  }
  void HandleUpdateForgeEquipListPush() {
    HOTFIX(this);
    if (View()) View()->UpdateCurrentForgeEquipList();
  }
  void HandleOpenDependencyWindow(int cfgID) {
    HOTFIX(this, cfgID);
    SendNotification(EquipNotifyPub::OPEN_FORGE_DEPENDENCY_WINDOW, cfgID);
  }

  void HandleReqForgeEquip(int cfgID) {
    HOTFIX(this, cfgID);
    const auto* store = EquipDataMgr::Instance();
    // The forge takes one piece at a time, so any record, running or finished, stops the request
    // with a message.
    if (const auto record = store->GetSvrPush()) {
      const int state = record->state();
      UIMgr::Instance()->MsgBox(UIUtil::XLAT(state == ForgeState::Forging    ? "ExistForgingEquip"
                                             : state == ForgeState::Finished ? "ExistNotCollectedEquip"
                                                                             : "ErrorEquipState"),
                                MB::CONFIRM);
      return;
    }
    std::vector<EquipInfo> givenUp;
    // The needs are read by index from 0 until there is none. One for which no piece is held is
    // left out, and the loop goes on.
    for (int i = 0; const auto need = store->GetItemDependInfor(cfgID, i); ++i) {
      auto held = store->GetEquipsByCfgID(need->cfgId);
      // Pieces that are not worn move to the front in their old order. Held as worn A, spare B,
      // spare C they become B, C, A, and B is given up; a worn one goes only when there is no
      // spare.
      std::ranges::stable_partition(
          held, [&](auto& piece) { return !store->GetActiveEquipBySvrID(piece.ser_id); });  // a spare one first
      if (!held.empty()) givenUp.push_back(EquipDataMgr::GetEquipInfo(held[0]));
    }
    EquipProxy::Instance()->SendEquipMakeReq(cfgID, givenUp, false);
  }
  void HandlePushForgeingEquip() {
    HOTFIX(this);
    const auto record = EquipDataMgr::Instance()->GetSvrPush();
    if (!record || !View()) return;
    // An unset protobuf message still reads as a default one, so its absence is passed on as a
    // null pointer.
    if (record->state() == ForgeState::Forging)
      View()->SetForging(record->equip().cfg_id(), record->has_progress() ? &record->progress() : nullptr);
    if (record->state() != ForgeState::Finished) return;
    View()->SetCollectForge(record->equip().cfg_id());
    // Kept for the collect button, which sends this piece.
    EquipDataMgr::Instance()->collectableEquip = record->equip();
    // A finished piece has nothing left to speed up, so both speed-up panels are closed if they
    // are open.
    for (const char* hurries : {GameDefine::UIPathDefine::PropAccePanel, GameDefine::UIPathDefine::GoldCoinAccePanel})
      if (UIBase* popup = UIMgr::Instance()->Find(hurries)) UIMgr::Instance()->PopUI(popup, UIMgr::Layer::UI);
  }
};
KORV_MEDIATOR(ForgeEquipMediator)

}  // namespace KorvGame
