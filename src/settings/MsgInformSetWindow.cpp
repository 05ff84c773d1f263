// Which notices the server shall send to the player's phone.

#include <map>

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "model/settings/SetDataMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "protocol/Records.pb.h"
#include "settings/SettingsPage.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// What both kinds of notice rows share: their switches stand for entries in the same list of the
// record. The kinds differ in how they find their texts.
class InformItem : public SettingSwitchItem {
  SettingSwitch::List* SwitchedOn() override {
    HOTFIX(this);
    const auto record = SetDataMgr::Instance()->systemSetInfo();
    // Points into the record, so switching a notice changes the settings directly. Null as long as
    // there is no record.
    return record ? record->mutable_msg_notification() : nullptr;
  }
};

// A notice of the table.
class InformItemA : public InformItem {
 public:
  void UpdateView(int noticeType) {
    HOTFIX(this, noticeType);
    type = noticeType;
    // A notice that the table doesn't name keeps the texts that the row has, but its switch is
    // still set below. As rows are reused, the type is stored anew on each call.
    if (const auto row = TableDataMgr::GetTable<NotificationTypeTable>()->GetData(type))
      ShowTexts(row->name(), row->desc());
    OnOrOff(type);
  }
};
KORV_COMPONENT(InformItemA)

// One of the notices that servers number by thousands, with a single line. The window makes none of these.
class InformItemB : public InformItem {
 public:
  void UpdateView(int noticeType) {
    HOTFIX(this, noticeType);
    // Works on its argument and not on the field, so it can run before the type is stored.
    TypeJudging(noticeType);
    type = noticeType;
  }

 private:
  void TypeJudging(int noticeType);
};
KORV_COMPONENT(InformItemB)

void InformItemB::TypeJudging(int noticeType) {
  HOTFIX(this, noticeType);
  static const std::map<int, const char*> keys{
      {1000, "TrainingNotice"},          {2000, "ReconnaissanceNotice"}, {3000, "PersonalMailReminder"},
      {4000, "UnionMailReminder"},       {5000, "OpenTheReminder"},      {6000, "ResourcesReminder"},
      {7000, "OfficialChatReminder"},    {8001, "UnionGiftReminder"},    {8002, "OnlineGiftReminder"},
      {8003, "NewPlayerGiftReminder"},   {8004, "FightingGiftReminder"}, {8005, "MonthGiftReminder"},
      {8006, "DayGiftReminder"},         {8007, "ActiveGiftReminder"},   {9000, "TroopsReturnReminder"},
      {10000, "VipFailureReminder"},     {11001, "NewKingReminder"},     {11002, "UnionCannonReminder"},
      {11003, "CrossServiceWinReminder"}};
  // A map is sorted by its keys, so its first and last entries give the range, here 1000 to 11003.
  // The range only decides about the switch, while the title needs an exact key: 8001 gets both,
  // 8500 lies between two keys and gets the switch alone, and 12000 gets neither.
  if (noticeType >= keys.begin()->first && noticeType <= keys.rbegin()->first) OnOrOff(noticeType);
  if (keys.contains(noticeType)) Trans()["title"].SetText(UIUtil::XLAT(keys.at(noticeType)));
}

class MsgInformSetWindow : public SettingsPage {
 public:
  static constexpr Notice<> close_wnd{"close_wnd"};

  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "Reminder");
    UpdateItem();
  }
  void OnCloseBtn() {
    HOTFIX(this);
    Broadcast(close_wnd);
  }

 private:
  void UpdateItem() {
    HOTFIX(this);
    // The rows appear in the order in which the table gives them; they aren't sorted here.
    for (auto& row : TableDataMgr::GetTable<NotificationTypeTable>()->GetAllData()) AddItem(row->notificationtype());
    // Comes after the loop, so that all rows are there when their places are worked out.
    Nodes::LayOut(Trans()["list/table"]);
  }
  void AddItem(int noticeType) {
    HOTFIX(this, noticeType);
    // The pool may return null; that notice is then skipped and the rest of the list is still
    // built.
    if (auto* item = TakeFromPool<InformItemA>("Prefabs/UI/Panel/Set/InformItem", Trans()["list/table"].gameObject()))
      item->UpdateView(noticeType);
  }
};
KORV_COMPONENT(MsgInformSetWindow)

class MsgInformSetMediator : public WindowMediator<MsgInformSetMediator, MsgInformSetWindow> {
 public:
  MsgInformSetMediator() { On(SetNotifyPublic::SHOW_INFORM_SET_WND, &MsgInformSetMediator::OpenWnd); }
  void OnPreClose() override {
    HOTFIX(this);
    // The mediator sends the switches when the window closes, not in answer to a press. The call
    // stands before the base class's part of closing.
    SettingSwitch::SendToServer();
    WindowMediator::OnPreClose();
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    // Only an opening that succeeds gets a handler for the notice, so repeated requests don't pile
    // up handlers.
    if (OpenOnce("Prefabs/UI/Panel/Set/MsgInformSet Panel", UIMgr::Layer::UI))
      Hear(MsgInformSetWindow::close_wnd, &MsgInformSetMediator::CloseWnd);
  }
  void CloseWnd() {
    HOTFIX(this);
    View()->OnBackBtnClick();
  }
};
KORV_MEDIATOR(MsgInformSetMediator)

}  // namespace KorvGame
