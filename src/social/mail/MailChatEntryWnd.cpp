// The mailbox's first category: the player's private conversations, newest first.

#include <algorithm>

#include "core/AppFacade.h"
#include "core/SessionEvents.h"
#include "core/Subscriptions.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/ForeignText.h"
#include "model/social/MailMgr.h"
#include "protocol/Chat.pb.h"
#include "social/SelectListWindow.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

// Draws its rows from a sorted copy of the rooms that ChatProxy holds. Notices about changed rooms
// lead to a rebuild, at once if the window is active and otherwise on the next OnShow.
class MailChatEntryWnd : public SelectListWindow {
 public:
  // Couples a room with its tick. Window and row share the same object, so a tick made in a row is
  // what OnDeleteBtn finds, and a row can go on using its room after the window has rebuilt the
  // list.
  struct WrapData {
    std::shared_ptr<const PB::Proto::PrivateChatChannel> data;
    bool selected = false;
  };

  void OnInitEvent() override;
  void Started() override;
  void OnShow() override;
  void OnPreClose() override;
  std::shared_ptr<WrapData> RoomAt(int index) const;  // from 1

 private:
  void ReadAll();
  void InitChannels();
  void Rebuild(bool atBegin);
  void Refresh();
  void RefreshItems();
  void RefreshItems2();
  void SelectAll(bool isSelected) override;
  void OnDeleteBtn() override;
  void OnPulled() override;

  std::vector<std::shared_ptr<WrapData>> _chatRooms;
  bool _markModfied = false;  // while another window covered this one
  bool isOutdated_ = false;   // a new connection has emptied the service; the rows are still the old ones
  Subscriptions heard_;
};
KORV_COMPONENT(MailChatEntryWnd)

class MailChatEntryLoopItem : public SelectListItem {
 public:
  void OnInit() override;
  void InitView(int index) override;

 private:
  void OnRead(const std::string& channelId);
  void OnMarkAllReaded();
  void OnSelect(bool isSelected) override;
  void OnClick() override;

  std::shared_ptr<MailChatEntryWnd::WrapData> _data;
  Subscriptions heard_;
};
KORV_COMPONENT(MailChatEntryLoopItem)

// ---- one row ----

void MailChatEntryLoopItem::OnInit() {
  HOTFIX(this);
  heard_.Add(ChatNotifyPublic::MarkAllReaded, {this, &MailChatEntryLoopItem::OnMarkAllReaded});
  heard_.Add(ChatNotifyPublic::ChatReaded, {this, &MailChatEntryLoopItem::OnRead});
}

void MailChatEntryLoopItem::OnRead(const std::string& channelId) {
  HOTFIX(this, channelId);
  // The row is reused for different rooms, so the id is compared with the one it shows at this
  // moment.
  if (_data && _data->data->id() == channelId) OnMarkAllReaded();
}

void MailChatEntryLoopItem::OnMarkAllReaded() {
  HOTFIX(this);
  // Only the dot changes here. The unread state itself belongs to ChatProxy, which InitView asks
  // again on each draw.
  Trans()["view/frame/dot/RedDot"].SetActiveSelf(false);
}

void MailChatEntryLoopItem::InitView(int index) {
  HOTFIX(this, index);
  // A null result is stored as well, which turns selecting, clicking and read notices into no-ops
  // for this row.
  _data = Object()->GetAbove<MailChatEntryWnd>()->RoomAt(index);
  if (!_data) return Debuger::Log("refresh reddot state");
  const auto& room = *_data->data;
  const UITransform& subText = Trans()["view/SubTxt"];
  ShowSelection(_data->selected);
  Trans()["view/frame/PlayerIcon"].SetSpriteName(MailMgr::GetHeroIcon(room.icon()));
  Trans()["view/MainTxt"].SetText(ForeignText::Player(room.name(), room.allyname()));
  // The message is escaped first, so that markup typed by a player shows as plain text. The colour
  // goes on last, so its tags are not part of the text that is fitted to the label.
  subText.SetText(ToColor(UIUtil::GetRestrictedString(EscapeMarkup(room.content()), subText.label()), "341f08"));
  Trans()["time"].SetText(DataUtil::GetTimeConvert1(room.time()));
  Trans()["view/frame/dot/RedDot"].SetActiveSelf(ChatProxy::Instance()->IsUnread(room.id()));
}

void MailChatEntryLoopItem::OnSelect(bool isSelected) {
  HOTFIX(this, isSelected);
  if (_data) _data->selected = isSelected;
}

void MailChatEntryLoopItem::OnClick() {
  HOTFIX(this);
  if (!_data) return;
  // Holds a share of its own during the call: the notice may lead to a redraw that replaces _data,
  // while the id and names passed along still belong to this room.
  const auto room = _data->data;
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenChatRoomWnd, room->id(), room->name(),
                                          room->allyname());
}

// ---- the window ----

void MailChatEntryWnd::OnInitEvent() {
  HOTFIX(this);
  Trans()["CtrlPanel/off/allReadBtn"].SetOnClick({this, &MailChatEntryWnd::ReadAll});
}

void MailChatEntryWnd::ReadAll() {
  HOTFIX(this);
  // Only asks the server. The dots go out when the rows hear MarkAllReaded.
  ChatProxy::Instance()->Send_PrivateChatReadAllReq();
}

void MailChatEntryWnd::Started() {
  HOTFIX(this);
  SelectListWindow::Started();
  heard_.Add(ChatNotifyPublic::NewPrivyChannelPush, {this, &MailChatEntryWnd::RefreshItems2});
  heard_.Add(ChatNotifyPublic::PrivyChannelModify, {this, &MailChatEntryWnd::RefreshItems2});
  heard_.Add(ChatNotifyPublic::ChatRefresh, {this, &MailChatEntryWnd::Refresh});
  // Only a note is taken here, and the old rows stay on screen. The next RefreshItems sees it and
  // fetches the rooms anew instead of rebuilding from an emptied store.
  heard_.Add(SessionEvents::OnStoresCleared, [this] { isOutdated_ = true; });
  SetTitleName("Top/NameLabel", "Message");
  Trans()["noMailLabel"].SetText(UIUtil::XLAT("NoMail_Message"));
  Trans()["CtrlPanel/off/allReadBtn"].SetText(UIUtil::XLAT("MarkReaded", true, true));
  InitChannels();
}

void MailChatEntryWnd::OnPreClose() {
  HOTFIX(this);
  // Ends the subscriptions before the base class closes the window, so that no notice can rebuild
  // a list that is being taken down.
  heard_.Clear();
  SelectListWindow::OnPreClose();
}

void MailChatEntryWnd::InitChannels() {
  HOTFIX(this);
  // Cleared first, as this fetch is the answer to the flag; left set, each later RefreshItems
  // would throw the rooms away and ask again. ChatProxy is reset before the request, so the new
  // rooms don't mix with old ones.
  isOutdated_ = false;
  ChatProxy::Instance()->ResetChat();
  ChatProxy::Instance()->Send_PrivateChatChannelReq();
}

std::shared_ptr<MailChatEntryWnd::WrapData> MailChatEntryWnd::RoomAt(int index) const {
  HOTFIX(this, index);
  // Turns the list's index from 1 into one from 0. With three rooms, 1 gives the first and 3 the
  // last, while 0 and 4 give null.
  return index >= 1 && index <= int(_chatRooms.size()) ? _chatRooms[index - 1] : nullptr;
}

void MailChatEntryWnd::Rebuild(bool atBegin) {
  HOTFIX(this, atBegin);
  // Every room gets a new wrapper, so ticks don't survive a rebuild.
  _chatRooms.clear();
  for (auto& [id, room] : ChatProxy::Instance()->ChatRooms)
    _chatRooms.push_back(std::make_shared<WrapData>(WrapData{room}));
  // Sorts by falling time, and rooms with equal times keep the order they have in ChatRooms: 50,
  // 90, 50 becomes 90, then the two 50s as they were.
  std::ranges::stable_sort(_chatRooms, std::greater(), [](auto& row) { return row->data->time(); });
  ShowRows(int(_chatRooms.size()), atBegin);
}

// A page has come: the first begins the list, later ones lengthen it.
void MailChatEntryWnd::Refresh() {
  HOTFIX(this);
  Rebuild(/*atBegin=*/!ChatProxy::Instance()->IsInit);
}

void MailChatEntryWnd::RefreshItems() {
  HOTFIX(this);
  _markModfied = false;
  isOutdated_ ? InitChannels() : Rebuild(/*atBegin=*/true);
}

void MailChatEntryWnd::RefreshItems2() {
  HOTFIX(this);
  // The mark is set in either case. If the window is active, RefreshItems clears it straight away;
  // if not, it waits for OnShow.
  _markModfied = true;
  if (Object()->ActiveSelf()) RefreshItems();
}

void MailChatEntryWnd::OnShow() {
  HOTFIX(this);
  if (_markModfied) RefreshItems();
}

void MailChatEntryWnd::OnPulled() {
  HOTFIX(this);
  // At the end of the rooms the hint changes its text and nothing is sent; otherwise the next page
  // is requested, and ChatRefresh brings it to the list.
  ChatProxy::Instance()->IsEnd ? SetLoadingMode(false) : ChatProxy::Instance()->Send_PrivateChatChannelReq();
}

void MailChatEntryWnd::SelectAll(bool isSelected) {
  HOTFIX(this, isSelected);
  for (auto& row : _chatRooms) row->selected = isSelected;
}

void MailChatEntryWnd::OnDeleteBtn() {
  HOTFIX(this);
  std::vector<std::string> ids;
  for (auto& row : _chatRooms)
    if (row->selected) ids.push_back(row->data->id());
  // With nothing ticked there is neither a request nor a redraw.
  if (ids.empty()) return;
  ChatProxy::Instance()->Send_RemovePrivateChatChannelReq(ids);
  // Rebuilds at once from what ChatProxy holds now, which also drops the ticks since the wrappers
  // are new.
  RefreshItems();
}

}  // namespace KorvGame
