// The first step of a rally: how long it waits for the others.

#include "config/BuildType.h"
#include "core/GameDefine.h"
#include "military/rally/RallyRows.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchQueue.h"
#include "model/military/MassDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// One of the times.
class MassSetTimeItem : public FindNoder {
 public:
  int ElapseTime = 0;  // minutes

  void OnInit() override { HOTFIX(this); }
  void Init(int minutes) {
    HOTFIX(this, minutes);
    ElapseTime = minutes;
    Trans()["timeLbl"].SetText(Format("{0} {1}", minutes, UIUtil::XLAT("Minutes")));
    // The choice is broadcast, because two kinds of listener need it: the rows, which set or clear
    // their own mark, and the dialog, which keeps the number.
    Trans().Root().SetOnClick(
        {this, [this] { GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::ClickSetTimeItem, ElapseTime); }});
  }
  // Marks this row alone, without a broadcast. The dialog sets its own number in InitView, so
  // nothing else has to hear of it.
  void SetAsDefault() {
    HOTFIX(this);
    OnClickEvent(ElapseTime);
  }
  // Listening starts and ends with the row being shown, so a row that is switched off does not
  // answer a choice.
  void Enabled() override {
    HOTFIX(this);
    heard_.Add(MapNotifyPublic::ClickSetTimeItem, {this, &MassSetTimeItem::OnClickEvent});
  }
  void Disabled() override {
    HOTFIX(this);
    heard_.Clear();
  }

 private:
  void OnClickEvent(int minutes) {
    HOTFIX(this, minutes);
    // No row knows of the others; a row compares the chosen time with its own. If 10 is clicked,
    // the row of 10 shows its mark and the row of 5 clears it.
    Trans()["box/mark"].SetActiveSelf(minutes == ElapseTime);
  }
  Subscriptions heard_;
};
KORV_COMPONENT(MassSetTimeItem)

class MassSetTimeDlg : public UIPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["confirmBtn"].SetOnClick({this, &MassSetTimeDlg::OnConfirm});
  }
  void Started() override {
    HOTFIX(this);
    Trans()[LabelPopUpTitle].SetText(UIUtil::XLAT("ChooseTime", true, true));
  }
  void Enabled() override {
    HOTFIX(this);
    heard_.Add(MapNotifyPublic::ClickSetTimeItem, {this, &MassSetTimeDlg::OnClickItemEvent});
  }
  void Disabled() override {
    HOTFIX(this);
    heard_.Clear();
  }
  void InitView(MarchActionType actionType);

 private:
  void OnClickItemEvent(int minutes) {
    HOTFIX(this, minutes);
    mCurElapseTime = minutes;
  }
  // The march window then takes its place.
  void OnConfirm() {
    HOTFIX(this);
    // The rows count in minutes and the notice carries seconds: 10 becomes 600.
    AppFacade::Instance()->SendNotification(MapNotifyPublic::LauchMassSelectSoldiers, mCurElapseTime * 60, _actionType);
  }
  void Reposition() {
    HOTFIX(this);
    LayOutRows(Trans()["scrollView/grid"], /*fromTheStart=*/true);
  }

  // Minutes. InitView presets it to the first time, so confirming without a click has a value to
  // send.
  int mCurElapseTime = 0;
  MarchActionType _actionType = MarchActionType::None;
  std::vector<Ref<MassSetTimeItem>> rows_;
  Subscriptions heard_;
};
KORV_COMPONENT(MassSetTimeDlg)

void MassSetTimeDlg::InitView(MarchActionType actionType) {
  HOTFIX(this, actionType);
  _actionType = actionType;
  Trans()["descLbl"].SetText(UIUtil::XLAT("ChooseTimeDesc"));
  Trans()["confirmBtn/Label"].SetText(
      UIUtil::XLAT(actionType == MarchActionType::CasterGroupAidOut ? "TeamAid" : "Mass", true, true));

  // The view may be filled again, so the former rows go first. The loop below also takes an empty
  // list as the sign that it is at the first row.
  DestroyRows(rows_);
  const std::vector<int>& times = MassDataMgr::Instance()->TimeLst();
  // The list has to hold at least one time, since front() has no meaning on an empty vector.
  mCurElapseTime = times.front();
  for (int minutes : times)
    if (auto* row = Nodes::Copy<MassSetTimeItem>(Trans()["scrollView/grid/item"], Trans()["scrollView/grid"])) {
      row->Init(minutes);
      // Asked before the row is added, so it holds for the first one, whose time is the preset
      // above.
      if (rows_.empty()) row->SetAsDefault();
      rows_.push_back(row);
    }
  Reposition();
}

class MassSetTimeMediator : public BaseMediator<MassSetTimeMediator, MassSetTimeDlg> {
 public:
  MassSetTimeMediator() {
    On(MapNotifyPublic::StartMass, &MassSetTimeMediator::HandleStartMass);
    On(MapNotifyPublic::StartGroupAid, &MassSetTimeMediator::HandleStartGroupAid);
  }

 private:
  void HandleStartMass() {
    HOTFIX(this);
    const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    // Without a tapped tile, or with something other than a monster on it, this is a plain rally
    // attack.
    const bool isHunt = tile && tile->Type == Map::MapEntityType::Monster;
    if (MayLead())
      HandleShowMassSetTimeDlg(isHunt ? MarchActionType::BeginGroupMonster : MarchActionType::LaunchRallyAttack);
  }
  void HandleStartGroupAid() {
    HOTFIX(this);
    if (MayLead()) HandleShowMassSetTimeDlg(MarchActionType::CasterGroupAidOut);
  }
  static bool MayLead() {  // else the player is told
    HOTFIX();
    // The alliance is asked about first: a player who has neither an alliance nor the building is
    // told of the missing alliance alone.
    const bool hasLobby = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::WarLobby)) != nullptr;
    const char* lack = !UserDataMgr::Instance()->UnionID() ? "NoJoinAlliance"
                       : !hasLobby                         ? "NoWarLobbyMassTip"
                                                           : nullptr;
    if (lack) ToastOfKey(lack);
    return !lack;
  }
  void HandleShowMassSetTimeDlg(MarchActionType actionType) {
    HOTFIX(this, actionType);
    // The dialog arrives later, so the kind of march is copied into the callback. If it could not
    // be opened the pointer is null and there is nothing to fill.
    const auto opened = [this, actionType](MassSetTimeDlg* dialog) {
      SetView(dialog);
      if (dialog) dialog->InitView(actionType);
    };
    UIMgr::Instance()->PushUIAsync<MassSetTimeDlg>(GameDefine::UIPathDefine::MassSetTimeDlg, {this, opened},
                                                   UIMgr::Layer::UI);
  }
};
KORV_MEDIATOR(MassSetTimeMediator)

}  // namespace KorvGame
