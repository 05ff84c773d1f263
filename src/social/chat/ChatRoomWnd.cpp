// A private conversation with one other player.

#include "core/GlobalEventMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/ForeignText.h"
#include "net/NetNotifyPublic.h"
#include "protocol/Chat.pb.h"
#include "social/chat/ChatItem.h"
#include "social/chat/ChatWindowBase.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "util/OvonicList.h"

namespace KorvGame {

using PB::Proto::PrivateChatMsg;

// The room hands each row its message.
class ChatRoomItem : public ChatItem {
 public:
  // Left without drawing on purpose: the base would look the index up in the current public
  // channel, while this row waits for SetInfo.
  void InitView(int index) override { HOTFIX(this, index); }
  void SetInfo(ChatVOPtr vo) {
    HOTFIX(this, vo);
    // Rows are reused for other messages, so the translation state of the last one is reset before
    // the new data comes in.
    ResetTranslation();
    chatData = std::move(vo);
    initview2();
    UpdateBaseWidget();
  }
};
KORV_COMPONENT(ChatRoomItem)

// It is its own controller while it is open.
class ChatRoomWnd : public ChatWindowBase, public IMediator {
 public:
  std::string MediatorName() const override;
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const INotification& notification) override;
  void OnRegister() override { HOTFIX(this); }
  void OnRemove() override { HOTFIX(this); }

  void OnInit() override;
  void Destroyed() override;
  void SetInfo(const std::string& channelId, const std::string& name, const std::string& allianceTag);
  void Reload();
  void OnRecords(const std::vector<PrivateChatMsg>& page);  // newest first
  void OnNewRecord(const PrivateChatMsg& msg);
  void OnPreClose() override;
  void OnHide() override;
  void Paused(bool isPaused) override;

 private:
  static constexpr int kMostPaged = 20;  // beyond these no older ones are fetched

  bool IsNew(const PrivateChatMsg& msg);
  static ChatVOPtr ToChatVO(const PrivateChatMsg& msg);
  int MessageCount() const override;
  LoopTool::OnItemInit RowFiller() override;
  void OnPulled() override;
  void OnFaceBtnClick() override;
  void OnSendBtnClick() override;

  void TellRead();
  void StopListening();

  // True from registration to removal, so that the mediator's name is removed once. A second
  // removal, when this window is destroyed, could take away the next room, which registers under
  // the same name.
  bool isListening_ = false;
  bool isOpening_ = false;  // its first page is under way
  std::string _channelId;
  OvonicList<ChatVOPtr> _dataList;  // oldest first
  // Filled by IsNew and emptied together with _dataList; if just one of them were cleared,
  // messages would be missing or appear twice.
  std::set<int> held_;              // their numbers in the conversation
};
KORV_COMPONENT(ChatRoomWnd)

void ChatRoomWnd::SetInfo(const std::string& channelId, const std::string& name, const std::string& allianceTag) {
  HOTFIX(this, channelId, name, allianceTag);
  // Has to be set before Reload, which asks for this conversation, and IsNew compares with it.
  _channelId = channelId;
  Trans()["Top/NameLabel"].SetText(ToBold(ForeignText::Player(name, allianceTag)));
  Reload();
}

// Starts from nothing, both for another conversation and after a new connection. The request goes
// out with 0 because no message is held yet, and isOpening_ makes the next page fill the list anew
// instead of shifting its rows.
void ChatRoomWnd::Reload() {
  HOTFIX(this);
  _dataList.Clear();
  held_.clear();
  ClearList();
  isOpening_ = true;
  ChatProxy::Instance()->Send_PrivateChatRecordReq(0, _channelId);
}

// What arrived by itself comes again with the page that holds it.
bool ChatRoomWnd::IsNew(const PrivateChatMsg& msg) {
  HOTFIX(this, msg);
  // This also notes the number, so it may be asked once per message. The conversation is compared
  // first, which keeps the numbers of another one out of held_.
  return msg.id() == _channelId && held_.insert(msg.chat_id()).second;
}

// Puts the message into the same pack that the public chat uses, so that ChatItem can draw it.
ChatVOPtr ChatRoomWnd::ToChatVO(const PrivateChatMsg& msg) {
  HOTFIX(msg);
  auto pack = std::make_shared<PB::Proto::ChatPack>();
  pack->set_pid(msg.pid());
  pack->set_name(msg.name());
  pack->set_type(msg.type());
  pack->set_message(msg.content());
  pack->set_time(msg.time());
  pack->set_icon(msg.icon());
  pack->set_u_s_name(msg.allyname());
  pack->set_vip_level(msg.vip_level());
  auto vo = std::make_shared<ChatVO>();
  vo->packData = pack;
  return vo;
}

void ChatRoomWnd::OnRecords(const std::vector<PrivateChatMsg>& page) {
  HOTFIX(this, page);
  SetLoadingFlag(false);
  const int before = _dataList.Count();
  for (auto& msg : page)
    if (IsNew(msg)) _dataList.AddFirst(ToChatVO(msg));
  // The rows shift by what was really added: a page of 20 with 3 known messages moves them by 17.
  std::exchange(isOpening_, false) ? Refresh() : RefreshCurByRecord(_dataList.Count() - before);
}

void ChatRoomWnd::OnNewRecord(const PrivateChatMsg& msg) {
  HOTFIX(this, msg);
  SetLoadingFlag(false);
  if (!IsNew(msg)) return;
  _dataList.AddLast(ToChatVO(msg));
  AddItem();
}

int ChatRoomWnd::MessageCount() const {
  HOTFIX(this);
  return _dataList.Count();
}

LoopTool::OnItemInit ChatRoomWnd::RowFiller() {
  HOTFIX(this);
  return {this, [this](LoopItem* row, int index) {
            row->Init(index);
            // Rows count from 1 and the list from 0, so row 1 shows entry 0. An index outside the
            // list leaves the row without a new message. The cast requires the rows of this
            // window's prefab to carry a ChatRoomItem.
            if (index >= 1 && index <= _dataList.Count())
              static_cast<ChatRoomItem*>(row)->SetInfo(_dataList[index - 1]);
          }};
}

void ChatRoomWnd::OnPulled() {
  HOTFIX(this);
  if (_dataList.Count() >= kMostPaged) return SetLoadingMode(false);
  // The number already held tells where the next page begins. With 19 held one more page is still
  // asked for; with 20 the pull ends above.
  ChatProxy::Instance()->Send_PrivateChatRecordReq(_dataList.Count(), _channelId);
}

void ChatRoomWnd::OnFaceBtnClick() {
  HOTFIX(this);
  OpenFaces();
}

void ChatRoomWnd::OnSendBtnClick() {
  HOTFIX(this);
  if (sendMsg.empty()) return Debuger::LogError("There is no chat message to send");
  // The message isn't put into the list here; it gets its row when it comes in through OnRecords
  // or OnNewRecord.
  ChatProxy::Instance()->Send_PrivateChatReplyReq(ReadyToSend(sendMsg), _channelId);
  ClearInputString();
}

void ChatRoomWnd::OnPreClose() {
  HOTFIX(this);
  StopListening();  // the next room may open before this one is gone
  ChatWindowBase::OnPreClose();
  // Only a room that is still on show counts as read at closing; what came while it was covered
  // stays unread.
  if (Object()->ActiveSelf()) OnHide();
}

// What comes while another window covers it is unread.
void ChatRoomWnd::OnHide() {
  HOTFIX(this);
  // Goes first because it asks whether the conversation is unread, which taking away the red dot
  // may change.
  TellRead();
  ChatProxy::Instance()->TryRemoveRedDot(_channelId);
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::ChatReaded, _channelId);
}

// Who puts his phone away may come back by the login.
void ChatRoomWnd::Paused(bool isPaused) {
  HOTFIX(this, isPaused);
  if (isPaused && Object()->ActiveSelf()) TellRead();
}

// What came while the room was open counts as read once the server has been asked for it.
void ChatRoomWnd::TellRead() {
  HOTFIX(this);
  if (ChatProxy::Instance()->IsUnread(_channelId)) ChatProxy::Instance()->Send_PrivateChatRecordReq(0, _channelId);
}

// ---- what it hears ----

void ChatRoomWnd::OnInit() {
  HOTFIX(this);
  ChatWindowBase::OnInit();
  AppFacade::Instance()->RegisterMediator(*this);
  isListening_ = true;
}

void ChatRoomWnd::Destroyed() {
  HOTFIX(this);
  // Does nothing if OnPreClose has already run; otherwise the mediator is taken off here, before
  // the window it points to is gone.
  StopListening();
  ChatWindowBase::Destroyed();
}

void ChatRoomWnd::StopListening() {
  HOTFIX(this);
  if (std::exchange(isListening_, false)) AppFacade::Instance()->RemoveMediator(MediatorName());
}

std::string ChatRoomWnd::MediatorName() const {
  HOTFIX(this);
  return "ChatRoomWnd";
}

// Any name that HandleNotification compares with has to be listed here as well, or it isn't
// delivered.
std::vector<std::string> ChatRoomWnd::ListNotificationInterests() const {
  HOTFIX(this);
  using namespace ChatNotifyPublic;
  const std::string_view names[] = {CloseChatExtendWindow.name, AppendInputText.name, PrivateChatRecordResp.name,
                                    PrivateChatMsgPush.name, NetNotifyPublic::ENTER_GAME_RESP.name};
  return {std::begin(names), std::end(names)};
}

void ChatRoomWnd::HandleNotification(const INotification& notification) {
  HOTFIX(this, notification);
  using namespace ChatNotifyPublic;
  const std::string_view name = notification.Name();
  if (name == CloseChatExtendWindow.name) MoveUIBack();
  if (name == AppendInputText.name) notification.Receive<std::string>([this](auto& text) { AppendFaceStr(text); });
  if (name == PrivateChatRecordResp.name)
    notification.Receive<std::vector<PrivateChatMsg>>([this](auto& page) { OnRecords(page); });
  if (name == PrivateChatMsgPush.name) notification.Receive<PrivateChatMsg>([this](auto& msg) { OnNewRecord(msg); });
  // Messages may have been missed while the connection was down, so the conversation is fetched
  // again from its newest page.
  if (name == NetNotifyPublic::ENTER_GAME_RESP.name) Reload();
}

// Opens it for the mailbox and for a lord's window. A room that is open comes to the top, with the other conversation.
class ChatRoomMediator : public BaseMediator<ChatRoomMediator, ChatRoomWnd> {
 public:
  ChatRoomMediator() { On(ChatNotifyPublic::OpenChatRoomWnd, &ChatRoomMediator::OpenWindow); }

 private:
  void OpenWindow(const std::string& channelId, const std::string& name, const std::string& allianceTag) {
    HOTFIX(this, channelId, name, allianceTag);
    if (auto* room = UIMgr::Instance()->PushUI<ChatRoomWnd>("Prefabs/UI/Chat/ChatRoomWnd", UIMgr::Layer::UI))
      room->SetInfo(channelId, name, allianceTag);
  }
};
KORV_MEDIATOR(ChatRoomMediator)

}  // namespace KorvGame
