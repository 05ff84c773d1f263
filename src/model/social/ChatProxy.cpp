/*
 * Sends the chat's requests, turns replies and pushes into notifications, and keeps the private
 * conversations with the ids of the unread ones. OnRegister ties replies and pushes to their
 * handlers, so it has to run before they can arrive here. What concerns public channels is handed
 * on to notifications, ChatDataCenter or ChatMediator, while private channels are stored in
 * ChatRooms. A private message first refreshes its channel, if that is held, and is then announced
 * through PassOn. Changes to _unreadDic end in ShowUnread, which keeps the red dot in step with
 * the set.
 */
#include "model/social/ChatProxy.h"

#include "core/GlobalEventMgr.h"
#include "login/FromAbove.h"
#include "model/social/ChatDataCenter.h"
#include "model/social/ChatMediator.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/FromAbove.h"
#include "net/NetSocketMgr.h"
#include "protocol/Chat.pb.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"
#include "ui/FromAbove.h"
#include "ui/RedDotMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(ChatProxy)
KORV_FILLS(ChatProxy, SendBlackListReq)
KORV_FILLS(ChatProxy, SendChatHistoryReq)
KORV_FILLS(ChatProxy, SandNoticeHistoryReq)
KORV_FILLS(ChatProxy, SendPrivateIdsReq)
KORV_FILLS(ChatProxy, ResetPCRedDot)
KORV_FILLS(ChatProxy, Clear)

namespace {

void ChatToast(const char* key) {
  ToastOfKey(key);
}

// Fits message types whose set_id takes an int. Only the id is filled in, and callers such as
// Send_SendChatReq add the rest.
template <class Request>
Request AboutChannel(int id) {
  Request request;
  request.set_id(id);
  return request;
}

// Copies the elements, so the vector doesn't depend on how long the reply lives. An empty field
// gives an empty vector.
template <class T>
std::vector<T> ChatListOf(const google::protobuf::RepeatedPtrField<T>& field) {
  return {field.begin(), field.end()};
}

}  // namespace

void ChatProxy::OnRegister() {
  HOTFIX(this);
  using P = ChatProxy;

  BaseProxy::OnRegister();
  // AddMapping names a request with its reply, while AddPushListen below takes messages that the
  // server sends unasked and so names no request.
  AddMapping<GetChatChannelReq, GetChatChannelResp>({this, &P::HandleGetChatChannelResp});
  AddMapping<GetChannelUsersReq, GetChannelUsersResp>({this, &P::HandleGetChannelUsersResp});
  AddMapping<EnterChannelReq, EnterChannelResp>({this, &P::HandleEnterChannelResp});
  AddMapping<QuitChannelReq, QuitChannelResp>({this, &P::HandleQuitChannelResp});
  AddMapping<SendChatReq, SendChatResp>({this, &P::HandleSendChatResp});
  AddMapping<ChannelHistoryReq, ChannelHistoryResp>({this, &P::HandleChannelHistoryResp});
  AddMapping<BlackListReq, BlackListResp>({this, &P::OnBlackListResp});
  AddMapping<AddBlackListReq, AddBlackListResp>({this, &P::OnAddBlackListResp});
  AddMapping<RemoveBlackListReq, RemoveBlackListResp>({this, &P::OnRemoveBlackListResp});
  AddMapping<NoticeHistoryReq, NoticeHistoryResp>(
      {this, &P::HandNoticeHistoryResp});  // the notices themselves are pushed
  AddPushListen<ChatMessagePush>({this, &P::HandleChatMessagePush});
  AddMapping<PrivateChatChannelReq, PrivateChatChannelResp>({this, &P::On_PrivateChatChannelResp});
  AddMapping<RemovePrivateChatChannelReq, RemovePrivateChatChannelResp>({this, &P::On_RemovePrivateChatChannelResp});
  AddMapping<PrivateChatRecordReq, PrivateChatRecordResp>({this, &P::On_PrivateChatRecordResp});
  AddMapping<PrivateChatReplyReq, PrivateChatReplyResp>({this, &P::On_PrivateChatReplyResp});
  AddMapping<SendPrivateChatReq, SendPrivateChatResp>({this, &P::On_SendPrivateChatResp});
  AddMapping<PrivateChatReadAllReq, PrivateChatReadAllResp>({this, &P::On_PrivateChatReadAllResp});
  AddMapping<UnionPrivateChatReq, UnionPrivateChatResp>({this, &P::On_UnionPrivateChatResp});
  AddMapping<PrivateChatChannelIdsReq, PrivateChatChannelIdsResp>({this, &P::OnPrivateIdsResp});
  AddPushListen<PushPrivateChatChannel>({this, &P::HandlePushPrivateChatChannel});
  AddPushListen<PushPrivateChatMsg>({this, &P::HandlePushPrivateChatMsg});
}

// ---- public channels ----

void ChatProxy::Send_GetChatChannelReq() {
  HOTFIX(this);
  SendRequest(GetChatChannelReq());
}

void ChatProxy::HandleGetChatChannelResp(const GetChatChannelResp& resp) {
  HOTFIX(this, resp);
  SendNotification(ChatNotifyPublic::NetChannelListInit, ChatListOf(resp.my_channel_list()));
}

void ChatProxy::Send_GetChannelUsersReq(int id) {
  HOTFIX(this, id);
  SendRequest(AboutChannel<GetChannelUsersReq>(id));
}

void ChatProxy::HandleGetChannelUsersResp(const GetChannelUsersResp& resp) {
  HOTFIX(this, resp);
  SendNotification(ChatNotifyPublic::NetChannerMemberResp, resp);
}

void ChatProxy::Send_EnterChannelReq(int id) {
  HOTFIX(this, id);
  SendRequest(AboutChannel<EnterChannelReq>(id));
}

void ChatProxy::Send_QuitChannelReq(int id) {
  HOTFIX(this, id);
  SendRequest(AboutChannel<QuitChannelReq>(id));
}

void ChatProxy::Send_SendChatReq(const std::string& content, int type, int channelId, int cfgID,
                                 const std::string& playerName) {
  HOTFIX(this, content, type, channelId, cfgID, playerName);
  auto request = AboutChannel<SendChatReq>(channelId);
  request.set_type(type);
  request.set_message(content);
  // A cfgID of 0 and an empty player name leave their fields unset, so a plain text carries only
  // channel, type and content.
  if (cfgID) request.set_cfg_id(cfgID);
  if (!playerName.empty()) request.set_player_name(playerName);
  // Overwritten with every send, so a text that follows a shared place sets it back to false.
  _isSharing = type != ChatMessageTextType::Text;
  SendRequest(request);
}

void ChatProxy::HandleSendChatResp(const SendChatResp& resp) {
  HOTFIX(this, resp);
  const auto asked = Net::Answered<SendChatReq>();
  // The request that was answered decides, and the flag is only the fallback when there is none to
  // look at. If a report and then a text are sent before the first reply comes, the flag is
  // already false, but the report's own request still has its type and brings the toast.
  if (asked ? asked->type() != ChatMessageTextType::Text : _isSharing) ChatToast("Share_Complete_Tips");
}

void ChatProxy::HandleChatMessagePush(const ChatMessagePush& push) {
  HOTFIX(this, push);
  SendNotification(ChatNotifyPublic::NetPushNewMessage, ChatListOf(push.packs()));
}

void ChatProxy::SendChatHistoryReq(const ChatChannel& channel) {
  HOTFIX(this, channel);
  SendChatHistoryReq(channel.channelId);
}

// Asks for the messages that follow those already known, counted by KnownNum. If 40 were known and
// NumPerRequest were 20, the range would go from 40 to 60. A second call before the first page is
// stored asks for the same range again.
void ChatProxy::SendChatHistoryReq(int channelId) {
  HOTFIX(this, channelId);
  auto request = AboutChannel<ChannelHistoryReq>(channelId);
  request.set_sindex(ChatDataCenter::Instance()->GetChatChannel(channelId)->KnownNum());
  request.set_eindex(request.sindex() + ChatChannel::NumPerRequest);
  SendRequest(request);
}

void ChatProxy::HandleChannelHistoryResp(const ChannelHistoryResp& resp) {
  HOTFIX(this, resp);
  // A page with messages is left to ChatMediator; only an empty one goes on to the lines below.
  if (!resp.chatpacks().empty()) return ChatMediator::Instance()->OnRecordResp(resp);
  // An empty page means that the history has been read to its end.
  ChatDataCenter::Instance()->GetChatChannel(resp.id())->IsAllRequested = true;
  // The list is told as well, with 0 because no older messages were put in front.
  Above::ChatMainMediator::RefreshCurPos(resp.id(), 0);
}

void ChatProxy::SandNoticeHistoryReq() {
  HOTFIX(this);
  SendRequest(NoticeHistoryReq());
}

// ---- replies that say nothing ----

void ChatProxy::HandleEnterChannelResp(const PB::Proto::EnterChannelResp& resp) {
  HOTFIX(this, resp);
}

void ChatProxy::HandleQuitChannelResp(const PB::Proto::QuitChannelResp& resp) {
  HOTFIX(this, resp);
}

void ChatProxy::HandNoticeHistoryResp(const PB::Proto::NoticeHistoryResp& resp) {
  HOTFIX(this, resp);
}

void ChatProxy::On_RemovePrivateChatChannelResp(const PB::Proto::RemovePrivateChatChannelResp& resp) {
  HOTFIX(this, resp);
}

// ---- the blacklist ----

void ChatProxy::SendBlackListReq(bool isShowBlackList) {
  HOTFIX(this, isShowBlackList);
  // The flag isn't part of the request; it waits here for OnBlackListResp, and a later call
  // overwrites it.
  _isShowBlackList = isShowBlackList;
  SendRequest(BlackListReq());
}

void ChatProxy::OnBlackListResp(const BlackListResp& resp) {
  HOTFIX(this, resp);
  // ChatMgr gets the list with every reply, also when nobody asked to see it; the flag only
  // decides about the notification.
  ChatMgr::Instance()->UpdateBlackList(ChatListOf(resp.players()));
  if (_isShowBlackList) SendNotification(ChatNotifyPublic::BlackListResp, resp);
}

void ChatProxy::SendAddBlackListReq(int id) {
  HOTFIX(this, id);
  AddBlackListReq request;
  request.set_black_id(id);
  SendRequest(request);
  // ChatMgr is changed without waiting for the reply. Listeners to BlackListChange hear of it only
  // in OnAddBlackListResp.
  ChatMgr::Instance()->AddBlackId(id);
}

void ChatProxy::OnAddBlackListResp(const AddBlackListResp& resp) {
  HOTFIX(this, resp);
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::BlackListChange);
  ChatToast("BlackList_Add_Tips");
}

void ChatProxy::SendRemoveBlackListReq(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  RemoveBlackListReq request;
  request.mutable_black_ids()->Add(ids.begin(), ids.end());
  SendRequest(request);
  // As with adding, the ids leave ChatMgr at once, and the broadcast and the toast wait for the
  // reply.
  ChatMgr::Instance()->RemoveBlackId(ids);
}

void ChatProxy::OnRemoveBlackListResp(const RemoveBlackListResp& resp) {
  HOTFIX(this, resp);
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::BlackListChange);
  ChatToast("BlackList_Delete_Tips");
}

// ---- private conversations: the list ----

void ChatProxy::SendPrivateIdsReq() {
  HOTFIX(this);
  SendRequest(PrivateChatChannelIdsReq());
}

void ChatProxy::OnPrivateIdsResp(const PrivateChatChannelIdsResp& resp) {
  HOTFIX(this, resp);
  // Both lists are merged into the sets, not put in their place, so ids that a push brought
  // earlier stay and duplicates fall away.
  _unreadDic.insert(resp.unread_ids().begin(), resp.unread_ids().end());
  _chattingDic.insert(resp.id_lst().begin(), resp.id_lst().end());
  // One update after the whole merge is enough, as it passes on the size of the set.
  ShowUnread();
}

void ChatProxy::Send_PrivateChatChannelReq() {
  HOTFIX(this);
  PrivateChatChannelReq request;
  // The number of rooms held is where the next page starts: with 20 rooms the request says 20.
  // With none the field stays unset, which asks for the first page.
  if (!ChatRooms.empty()) request.set_start_index(int(ChatRooms.size()));
  SendRequest(request);
}

void ChatProxy::On_PrivateChatChannelResp(const PrivateChatChannelResp& resp) {
  HOTFIX(this, resp);
  IsEnd = resp.is_end();
  // Rooms that are already held, perhaps through a push, are skipped by AddPrivateChatRoom and
  // keep their newer state.
  for (auto& channel : resp.channels()) AddPrivateChatRoom(channel);
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::ChatRefresh);
  // Set after the broadcast and also for an empty page, so it says that an answer came, not that
  // there are rooms.
  IsInit = true;
}

void ChatProxy::HandlePushPrivateChatChannel(const PushPrivateChatChannel& push) {
  HOTFIX(this, push);
  // Without this check an unset channel would read as a default one, and a room with an empty id
  // would get into the list.
  if (!push.has_channel()) return;
  // Done here as well because AddPrivateChatRoom returns early for a room that is held and then
  // doesn't record the player.
  AddPriChattingId(push.channel().pid());
  TryAddRedDot(push.channel().id());
  AddPrivateChatRoom(push.channel());
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::NewPrivyChannelPush);
}

void ChatProxy::Send_RemovePrivateChatChannelReq(const std::vector<std::string>& ids) {
  HOTFIX(this, ids);
  RemovePrivateChatChannelReq request;
  request.mutable_ids()->Add(ids.begin(), ids.end());
  SendRequest(request);
  // The rooms go at once and the reply changes nothing more. An id that isn't held is harmless,
  // since both erasures then do nothing.
  for (auto& id : ids) {
    TryRemoveRedDot(id);
    ChatRooms.erase(id);
  }
}

bool ChatProxy::IsPriChatting(int pid) const {
  HOTFIX(this, pid);
  return _chattingDic.contains(pid);
}

void ChatProxy::AddPriChattingId(int id) {
  HOTFIX(this, id);
  _chattingDic.insert(id);
}

// Happens with every second letter to the same lord, so it is no more than a warning.
void ChatProxy::AddPrivateChatRoom(const PrivateChatChannel& obj) {
  HOTFIX(this, obj);
  // The room that is held wins; its text and time are brought up to date by UpdateChannelInfo
  // instead.
  if (ChatRooms.contains(obj.id())) return Debuger::LogWarning("repeate private key");
  ChatRooms[obj.id()] = std::make_shared<PrivateChatChannel>(obj);
  AddPriChattingId(obj.pid());
}

void ChatProxy::UpdateChannelInfo(const PrivateChatMsg& msg) {
  HOTFIX(this, msg);
  const auto held = ChatRooms.find(msg.id());
  if (held == ChatRooms.end()) return;
  // Changed in place, so whoever shares the pointer from ChatRooms sees the new values too.
  PrivateChatChannel& channel = *held->second;
  // The preview follows every message, the player's own included; the fields after the check below
  // describe the sender.
  channel.set_new_id(msg.chat_id());
  channel.set_content(msg.content());
  channel.set_time(msg.time());
  if (msg.pid() == UserDataMgr::Instance()->UserID()) return;  // a channel shows the other one's face
  channel.set_allyname(msg.allyname());
  channel.set_name(msg.name());
  channel.set_icon(msg.icon());
  channel.set_lv(msg.lv());
  channel.set_vip_level(msg.vip_level());
}

// Takes the sender for the other side of the conversation, so the message has to be one that the
// other player wrote.
PrivateChatChannel ChatProxy::ConstructChannel(const PrivateChatMsg& msg) {
  HOTFIX(msg);
  PrivateChatChannel channel;
  channel.set_id(msg.id());
  channel.set_pid(msg.pid());
  channel.set_icon(msg.icon());
  channel.set_name(msg.name());
  channel.set_lv(msg.lv());
  channel.set_allyname(msg.allyname());
  channel.set_time(msg.time());
  channel.set_content(msg.content());
  channel.set_vip_level(msg.vip_level());
  channel.set_new_id(msg.chat_id());
  // Both ids start at the same message, and UpdateChannelInfo later moves only new_id. A channel
  // made from message 12 holds 12 and 12, and after message 13 it holds 13 and 12.
  channel.set_last_read_id(msg.chat_id());
  return channel;
}

void ChatProxy::TryConstructChannel(const PrivateChatMsg& msg) {
  HOTFIX(this, msg);
  if (!ChatRooms.contains(msg.id())) AddPrivateChatRoom(ConstructChannel(msg));
}

// Both flags fall with the list, because the next request starts from the first page again.
void ChatProxy::ResetChat() {
  HOTFIX(this);
  ChatRooms.clear();
  IsEnd = IsInit = false;
}

void ChatProxy::Clear() {
  HOTFIX(this);
  ResetChat();
  _chattingDic.clear();
  _unreadDic.clear();
  // The set is empty by now, so this brings the dot down to 0.
  ShowUnread();
}

// ---- their messages ----

void ChatProxy::Send_PrivateChatRecordReq(int chatId, const std::string& id) {
  HOTFIX(this, chatId, id);
  PrivateChatRecordReq request;
  request.set_id(id);
  request.set_chat_id(chatId);
  SendRequest(request);
}

void ChatProxy::On_PrivateChatRecordResp(const PrivateChatRecordResp& resp) {
  HOTFIX(this, resp);
  // An empty page is dropped without a word, so listeners never get an empty vector from here.
  if (!resp.msgs().empty()) SendNotification(ChatNotifyPublic::PrivateChatRecordResp, ChatListOf(resp.msgs()));
}

void ChatProxy::Send_PrivateChatReplyReq(const std::string& content, const std::string& id) {
  HOTFIX(this, content, id);
  PrivateChatReplyReq request;
  request.set_id(id);
  request.set_content(content);
  SendRequest(request);
}

// A room that was opened from a lord's window has no channel in the list; the player's own message can't make one.
void ChatProxy::On_PrivateChatReplyResp(const PrivateChatReplyResp& resp) {
  HOTFIX(this, resp);
  if (resp.has_msg()) PassOn(resp.msg());
}

void ChatProxy::HandlePushPrivateChatMsg(const PushPrivateChatMsg& push) {
  HOTFIX(this, push);
  if (!push.has_msg()) return;
  // The room has to exist before PassOn, as UpdateChannelInfo passes over channels that aren't
  // held.
  TryConstructChannel(push.msg());
  TryAddRedDot(push.msg().id());
  PassOn(push.msg());
}

// The common way for private messages, whether they were pushed or came back with a reply. The
// channel is updated first, so that listeners to either announcement find it current.
void ChatProxy::PassOn(const PrivateChatMsg& msg) {
  HOTFIX(this, msg);
  UpdateChannelInfo(msg);
  SendNotification(ChatNotifyPublic::PrivateChatMsgPush, msg);
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::PrivyChannelModify);
}

void ChatProxy::Send_SendPrivateChatReq(const std::string& content, const std::vector<std::string>& names) {
  HOTFIX(this, content, names);
  SendPrivateChatReq request;
  request.set_content(content);
  request.mutable_player_names()->Add(names.begin(), names.end());
  SendRequest(request);
}

void ChatProxy::On_SendPrivateChatResp(const SendPrivateChatResp& resp) {
  HOTFIX(this, resp);
  // One name that failed is enough for the second text, even when the other letters went out.
  ChatToast(resp.errornames().empty() ? "MailSys01" : "MailSys02");
  for (auto& channel : resp.channels()) {
    // Needed for rooms that are held already, where AddPrivateChatRoom stops before it records the
    // player.
    AddPriChattingId(channel.pid());
    AddPrivateChatRoom(channel);
  }
  // Comes after the channels, so that messages of new conversations find their room.
  for (auto& msg : resp.msgs()) PassOn(msg);  // the conversation may be open
}

void ChatProxy::Send_UnionPrivateChatReq(const std::string& msg) {
  HOTFIX(this, msg);
  UnionPrivateChatReq request;
  request.set_content(msg);
  SendRequest(request);
}

void ChatProxy::On_UnionPrivateChatResp(const UnionPrivateChatResp& resp) {
  HOTFIX(this, resp);
  ChatToast(resp.errornames().empty() ? "MailSys01" : "MailSys02");
  // This reply brings no channels, so a message without a held room is announced but updates
  // nothing.
  for (auto& msg : resp.msgs()) PassOn(msg);  // the conversation may be open
}

// ---- what is unread ----

bool ChatProxy::IsUnread(const std::string& channelId) const {
  HOTFIX(this, channelId);
  return _unreadDic.contains(channelId);
}

void ChatProxy::ShowUnread() const {
  HOTFIX(this);
  // Passes the full number and not a difference, so an update missed while there is no node is
  // made good by the next one.
  if (const auto leaf = RedDotMgr::Instance()->GetPCNode()) leaf->FullUpdate(int(_unreadDic.size()));
}

void ChatProxy::TryAddRedDot(const std::string& channelId) {
  HOTFIX(this, channelId);
  // Counts conversations, not messages: three messages in two channels show 2. Only a new id
  // touches the dot.
  if (_unreadDic.insert(channelId).second) ShowUnread();
}

void ChatProxy::TryRemoveRedDot(const std::string& channelId) {
  HOTFIX(this, channelId);
  if (_unreadDic.erase(channelId)) ShowUnread();
}

void ChatProxy::Send_PrivateChatReadAllReq() {
  HOTFIX(this);
  SendRequest(PrivateChatReadAllReq());
}

void ChatProxy::On_PrivateChatReadAllResp(const PrivateChatReadAllResp& resp) {
  HOTFIX(this, resp);
  // The marks stay until the server has answered; sending the request alone clears nothing.
  ResetPCRedDot();
}

// Works on the client's side only and sends no request, so it can also be called without the
// server.
void ChatProxy::ResetPCRedDot() {
  HOTFIX(this);
  _unreadDic.clear();
  ShowUnread();
  GlobalEventMgr::Instance()->Broadcast(ChatNotifyPublic::MarkAllReaded);
}

}  // namespace KorvGame
