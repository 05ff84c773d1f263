// A tower's state: who holds it, and what has happened there.

#include "alliance/UnionWindow.h"
#include "alliance/towers/ResTowerExplainPopup.h"
#include "alliance/towers/ResTowerWindows.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "model/social/MailMgr.h"
#include "state/UserDataMgr.h"
#include "ui/CheckBox.h"
#include "ui/LoopDataHolder.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Captions.h"

namespace KorvGame {

struct ResTowerWarRecordData : LoopDataBase {
  std::string Info;  // finished, with its colours
  // Copied from the log entry's time_stamp. The mediator sorts by it, and the row turns it into
  // text.
  int Time = 0;
};

class ResTowerStateWnd : public ResTowerPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    _mloopTool = Trans()["bg/FightNode/RecordNode/scrollView/loopTool"].GetComponent<LoopTool>();
    if (_mloopTool) _mloopTool->gap = 5;
    // CheckBox reports each change with the tab's own object, and OnTabChange tells the two apart
    // by comparing that object with the record tab's.
    _checkBox.emplace(std::vector{Trans()[kHolderTab].gameObject(), Trans()[kRecordTab].gameObject()},
                      CheckBox::OnActiveChange{this, &ResTowerStateWnd::OnTabChange});
    _checkBox->DeatciveAll();
    // The lambda copies the tab's path, because the loop's variable is gone by the time of a tap.
    for (const char* tab : {kHolderTab, kRecordTab}) Trans()[tab].SetOnClick({this, [this, tab] { ChooseTab(tab); }});
    Trans()["bg/FightNode/WinnerInfoNode/Leader/icon"].SetOnClick({this, &ResTowerStateWnd::OnPortraitClick});
    Trans()["bg/DetailBtn"].SetOnClick([] {
      if (auto* popup = UIMgr::Instance()->PushUI<ResTowerExplainPopup>(GameDefine::UIPathDefine::ResTowerExplainPopup,
                                                                        UIMgr::Layer::UI))
        popup->SetResTowerExplain();
    });
    heard_.Add(ResTowerNotifyPublic::ResTower_WinnerResp, {this, &ResTowerStateWnd::ShowHolder});
  }
  void Started() override {
    HOTFIX(this);
    ResTowerPopup::Started();
    SetCaptions(Trans(), {{"bg/ProtectNode/descLabel", "ResTower_ProtectState_txt"},
                          {"bg/FightNode/WinnerInfoNode/NoOwnerLabel", "ResTower_NoOccupy"}});
    SetCaptions(Trans(), {{kRecordTab, "Record_1"}}, CaptionStyle::BoldCapitals);
  }
  // Lets go of the subscriptions and the check box before the base closes. Once the check box is
  // reset, ChooseTab does nothing, since it tests for it.
  void OnPreClose() override {
    HOTFIX(this);
    heard_.Clear();
    _checkBox.reset();
    ResTowerPopup::OnPreClose();
  }

  // The entity must have its EntityVO and WorldProp, as those from TappedResTower do, because
  // ShowTower reads both. Fight and Allot show the fight's node, WaitHide and WaitShow the
  // protection's. In another step both nodes stay as they are.
  void InitView(ResTowerEntity* entity) {
    HOTFIX(this, entity);
    using enum ResTowerActiveStep;
    // Must come first: it sets the tower that IsWon and OnTabChange work on, and IsWon
    // dereferences it during a fight.
    ShowTower(entity);
    const ResTowerActiveStep step = ResTowerProxy::Instance()->CurrentStep;
    const bool isOpen = step == Fight || step == Allot;
    if (!isOpen && step != WaitHide && step != WaitShow) return;
    Trans()["bg/ProtectNode"].SetActiveSelf(!isOpen);
    Trans()["bg/FightNode"].SetActiveSelf(isOpen);
    if (!isOpen) return;
    // During a fight the caption is "Occupiers" until the tower is settled. After that, and in the
    // Allot step, it is "Conqueror".
    Trans()[kHolderTab].SetText(UIUtil::XLAT(IsWon() ? "Conqueror" : "Occupiers", true, true));
    ChooseTab(kHolderTab);
  }
  // Takes the holder from three sides: the tab, the server's reply about the winner, and the
  // mediator when the tower's winner changes. A null player and one with id 0 both mean that
  // nobody holds the tower.
  void ShowHolder(const Map::BitPlayerPtr& player) {
    HOTFIX(this, player);
    const UITransform& node = Trans()["bg/FightNode/WinnerInfoNode"];
    const bool isHeld = player && player->id();
    node["NoOwnerLabel"].SetActiveSelf(!isHeld);
    for (const char* part : {"flag", "Leader"}) node[part].SetActiveSelf(isHeld);
    if (!isHeld) return;
    node["Leader/icon"].SetSpriteName(MailMgr::GetHeroIcon(player->icon()));
    // Names are what players typed, so they are escaped lest the label read them as markup.
    node["Leader/FirstLabelBg"].SetText(EscapeMarkup(player->name()));
    node["Leader/SecondLabelBg"].SetText(
        EscapeMarkup(GameExtensions::ToAllianceName(player->ushort_name()) + player->union_name()));
    // Icon 3 gives the sprite "TY_QiZhi03".
    node["flag"].SetSpriteName(Format("TY_QiZhi0{0}", player->union_icon()));
  }
  // Only the count comes here. The rows fetch their own data from the mediator by index, so that
  // has to be set before this call.
  void ShowRecords(int count) {
    HOTFIX(this, count);
    if (_mloopTool) _mloopTool->Init(count);
  }

 private:
  static constexpr const char *kHolderTab = "bg/FightNode/WinerBtn", *kRecordTab = "bg/FightNode/RecordBtn";

  void ChooseTab(const char* tab) {
    HOTFIX(this, tab);
    if (_checkBox) _checkBox->Active(Trans()[tab].gameObject());
  }
  // Runs for the tab that goes off as well, which is only recoloured. Before a tower is known
  // there is nothing to fill in either.
  void OnTabChange(SceneObject* tab, bool isOn) {
    HOTFIX(this, tab, isOn);
    UIUtil::SetColor(tab, isOn ? UIUtil::activeColor : UIUtil::deactiveColor);
    if (!isOn || !Tower()) return;
    const bool isRecord = tab == Trans()[kRecordTab].gameObject();
    Trans()["bg/FightNode/RecordNode"].SetActiveSelf(isRecord);
    Trans()["bg/FightNode/WinnerInfoNode"].SetActiveSelf(!isRecord);
    // The record has to be asked for, and its rows arrive later through the mediator. The holder
    // is already in the tower's data and is shown at once.
    isRecord ? ResTowerProxy::Instance()->SendResTowerWarRecordReq(Tower()->ServerID())
             : ShowHolder(Tower()->OccupyPlayerInfo);
  }
  // Does nothing without a holder, or when the holder is the player.
  void OnPortraitClick() {
    HOTFIX(this);
    const auto holder = Tower() ? Tower()->OccupyPlayerInfo : nullptr;
    if (holder && !UserDataMgr::Instance()->IsSelf(holder->id()))
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, holder->id());
  }

  std::optional<CheckBox> _checkBox;
  Ref<LoopTool> _mloopTool;
  Subscriptions heard_;
};
KORV_COMPONENT(ResTowerStateWnd)

class ResTowerStateMediator : public UnionListMediator<ResTowerStateMediator, ResTowerStateWnd, ResTowerWarRecordData> {
 public:
  ResTowerStateMediator() { On(MapNotifyPublic::MsgResTowerState, &ResTowerStateMediator::OpenWindow); }

 private:
  // Only the window asks for a record, so it is heard from its first opening on.
  void OpenWindow() {
    HOTFIX(this);
    ResTowerEntity* tower = TappedResTower();
    if (!tower || !OpenOnce(GameDefine::UIPathDefine::ResTowerStateWnd, UIMgr::Layer::UI)) return;
    // Cleared first, so that opening the window again doesn't leave two handlers that would each
    // build the list from one reply.
    heard_.Clear();
    heard_.Add(ResTowerNotifyPublic::ResTower_WarRecordResp, {this, &ResTowerStateMediator::OnWarRecordResp});
    Watch(ResTowerEntity::ResTower_OnWinnerChange, &ResTowerStateMediator::OnWinnerChange);
    View()->InitView(tower);
  }
  void OnWinnerChange(const Ref<ResTowerEntity>& tower) {
    HOTFIX(this, tower);
    // The event may concern another tower than the tapped one. Equality with TappedResTower also
    // proves that EntityVO is there.
    if (View() && tower && tower.Get() == TappedResTower()) View()->ShowHolder(tower->EntityVO()->OccupyPlayerInfo);
  }
  void OnWarRecordResp(const PB::Proto::ResTowerLogResp& resp) {
    HOTFIX(this, resp);
    const ResTowerEntity* tower = TappedResTower();
    if (!tower) return;
    List rows;
    for (auto& log : resp.logs()) {
      const auto& row = rows.emplace_back(std::make_shared<ResTowerWarRecordData>());
      row->Time = log.time_stamp();
      row->Info = LineOf(log, UIUtil::XLAT(tower->EntityVO()->WorldProp->name()));
    }
    // Newest first, and entries of the same second keep the reply's order: times 10, 30, 30, 20
    // become 30, 30, 20, 10.
    std::ranges::stable_sort(rows, std::greater(), &ResTowerWarRecordData::Time);
    // Set before ShowRecords, because the rows read Ldh's data through GetDataByIndex.
    Ldh.SetData(rows);
    if (View()) View()->ShowRecords(int(rows.size()));
  }
  static std::string LineOf(const PB::Proto::ResTowerLog& log, const std::string& tower) {
    HOTFIX(log, tower);
    constexpr const char* kKeys[] = {"ResTower_Occupy", "ResTower_Assistance", "ResTower_Attack",
                                     "ResTower_Attack_Return"};
    // Types count from 1 and the array from 0, so type 3 takes "ResTower_Attack". An unknown type
    // gives an empty line, but its row stays in the list with its time.
    if (log.type() < 1 || log.type() > int(std::size(kKeys))) return "";
    const auto tag = [](const std::string& name) {
      // Escaped before it is coloured. The other way round, the colour's own markup would be
      // escaped too.
      return ToColor(GameExtensions::ToAllianceName(EscapeMarkup(name)), "fba846");
    };
    const auto lord = [](const std::string& name) { return ToColor(EscapeMarkup(name), "f5f0b7"); };
    return StrUtil::FormatSafe(UIUtil::XLAT(kKeys[log.type() - 1]), tag(log.ushort_name()), lord(log.pname()),
                               ToColor(tower, "30d78b"), tag(log.vice_ushort_name()), lord(log.vice_pname()));
  }

  Subscriptions heard_;
};
KORV_MEDIATOR(ResTowerStateMediator)

// One line of the war record.
class ResTowerWarRecordItem : public LoopItem {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto line = ResTowerStateMediator::Instance()->GetDataByIndex(index);
    // Without data for the index both labels are emptied, so that no earlier text remains.
    Trans()["timeLabel"].SetText(line ? ToColor(DataUtil::GetTimeConvert1(line->Time), "b5b5b5") : "");
    Trans()["infoLabel"].SetText(line ? line->Info : "");
    UpdateBaseWidget();
  }
};
KORV_COMPONENT(ResTowerWarRecordItem)

}  // namespace KorvGame
