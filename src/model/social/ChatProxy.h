/*
 * Declares the proxy through which the game asks for chat data and reads the state of private
 * conversations. Public methods send requests or look into the local state, and the private
 * handlers take in what the server sends back. Rooms come page by page into ChatRooms, with IsEnd
 * and IsInit telling how far that has gone. The ids of chat partners and of unread channels are
 * kept apart from the rooms, so they can be known before a room is loaded.
 */
#pragma once
// The chat's requests, replies and pushes, and the list of private conversations.

#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/Proxy.h"

namespace KorvGame {

class ChatChannel;
namespace PB::Proto {
class AddBlackListResp;
class BlackListResp;
class ChannelHistoryResp;
class ChatMessagePush;
class EnterChannelResp;
class GetChannelUsersResp;
class GetChatChannelResp;
class NoticeHistoryResp;
class PrivateChatChannel;
class PrivateChatChannelIdsResp;
class PrivateChatChannelResp;
class PrivateChatMsg;
class PrivateChatReadAllResp;
class PrivateChatRecordResp;
class PrivateChatReplyResp;
class PushPrivateChatChannel;
class PushPrivateChatMsg;
class QuitChannelResp;
class RemoveBlackListResp;
class RemovePrivateChatChannelResp;
class SendChatResp;
class SendPrivateChatResp;
class UnionPrivateChatResp;
}  // namespace PB::Proto

class ChatProxy : public BaseProxy<ChatProxy> {
 public:
  // Has to run before replies are expected, since it is here that the handlers are attached.
  void OnRegister() override;

  // ---- public channels ----
  void Send_GetChatChannelReq();
  void Send_GetChannelUsersReq(int id);
  void Send_EnterChannelReq(int id);
  void Send_QuitChannelReq(int id);
  // It shows once the server has pushed it back.
  void Send_SendChatReq(const std::string& content, int type, int channelId, int cfgID, const std::string& playerName);
  void SendChatHistoryReq(const ChatChannel& channel);  // the next older page
  // The overload above comes down to this one, with the channel's own id.
  void SendChatHistoryReq(int channelId);
  void SandNoticeHistoryReq();

  // ---- the blacklist; the client's own changes at once ----
  void SendBlackListReq(bool isShowBlackList);
  void SendAddBlackListReq(int id);
  void SendRemoveBlackListReq(const std::vector<int>& ids);

  // ---- private conversations ----
  std::map<std::string, std::shared_ptr<PB::Proto::PrivateChatChannel>> ChatRooms;
  // Taken from the latest page's reply; ResetChat sets it back to false.
  bool IsEnd = false;   // the server has no further page of them
  // Tells an empty list from one that hasn't been answered yet.
  bool IsInit = false;  // a page has come

  void SendPrivateIdsReq();
  // The start is the number of rooms held, so the next page should be asked for only after the
  // last reply has been stored.
  void Send_PrivateChatChannelReq();
  void Send_PrivateChatRecordReq(int chatId, const std::string& id);  // chatId: how many messages are held
  void Send_PrivateChatReplyReq(const std::string& content, const std::string& id);
  void Send_SendPrivateChatReq(const std::string& content, const std::vector<std::string>& names);
  void Send_UnionPrivateChatReq(const std::string& msg);
  void Send_PrivateChatReadAllReq();
  // Takes the rooms and their unread marks away at once, without waiting for the reply.
  void Send_RemovePrivateChatChannelReq(const std::vector<std::string>& ids);

  bool IsUnread(const std::string& channelId) const;
  // Takes a player's id, not a channel's, and can be true while his room isn't in ChatRooms yet.
  bool IsPriChatting(int pid) const;
  // Changes only the client's set and the dot; the server isn't told.
  void TryRemoveRedDot(const std::string& channelId);
  void ResetPCRedDot();
  void ResetChat();  // the list begins anew; what is unread stays so
  // Goes further than ResetChat: partners and unread ids are forgotten too.
  void Clear();

 private:
  void HandleGetChatChannelResp(const PB::Proto::GetChatChannelResp& resp);
  void HandleGetChannelUsersResp(const PB::Proto::GetChannelUsersResp& resp);
  void HandleEnterChannelResp(const PB::Proto::EnterChannelResp& resp);
  void HandleQuitChannelResp(const PB::Proto::QuitChannelResp& resp);
  void HandNoticeHistoryResp(const PB::Proto::NoticeHistoryResp& resp);
  void On_RemovePrivateChatChannelResp(const PB::Proto::RemovePrivateChatChannelResp& resp);
  void HandleSendChatResp(const PB::Proto::SendChatResp& resp);
  void HandleChannelHistoryResp(const PB::Proto::ChannelHistoryResp& resp);
  void HandleChatMessagePush(const PB::Proto::ChatMessagePush& push);
  void OnBlackListResp(const PB::Proto::BlackListResp& resp);
  void OnAddBlackListResp(const PB::Proto::AddBlackListResp& resp);
  void OnRemoveBlackListResp(const PB::Proto::RemoveBlackListResp& resp);

  void OnPrivateIdsResp(const PB::Proto::PrivateChatChannelIdsResp& resp);
  void On_PrivateChatChannelResp(const PB::Proto::PrivateChatChannelResp& resp);
  void On_PrivateChatRecordResp(const PB::Proto::PrivateChatRecordResp& resp);
  void On_PrivateChatReplyResp(const PB::Proto::PrivateChatReplyResp& resp);
  void On_SendPrivateChatResp(const PB::Proto::SendPrivateChatResp& resp);
  void On_UnionPrivateChatResp(const PB::Proto::UnionPrivateChatResp& resp);
  void On_PrivateChatReadAllResp(const PB::Proto::PrivateChatReadAllResp& resp);
  void HandlePushPrivateChatChannel(const PB::Proto::PushPrivateChatChannel& push);
  void HandlePushPrivateChatMsg(const PB::Proto::PushPrivateChatMsg& push);

  void AddPriChattingId(int id);
  // Does nothing for an id that is already held, apart from a warning in the log.
  void AddPrivateChatRoom(const PB::Proto::PrivateChatChannel& obj);
  void UpdateChannelInfo(const PB::Proto::PrivateChatMsg& msg);  // of its channel, when that is held
  static PB::Proto::PrivateChatChannel ConstructChannel(const PB::Proto::PrivateChatMsg& msg);
  // Makes a room only when there is none, so a known one keeps its last_read_id.
  void TryConstructChannel(const PB::Proto::PrivateChatMsg& msg);
  void TryAddRedDot(const std::string& channelId);
  void ShowUnread() const;
  // Expects the room to be in place already if the message is to update it.
  void PassOn(const PB::Proto::PrivateChatMsg& msg);

  // Whether the next blacklist reply is also sent on as a notification.
  bool _isShowBlackList = false;
  bool _isSharing = false;  // the last message sent was a place or a report
  // Ids of players; removing a room leaves its player in here, and only Clear empties it.
  std::set<int> _chattingDic;
  // Ids of channels; its size is the number on the red dot, so a change has to be followed by
  // ShowUnread.
  std::set<std::string> _unreadDic;
};

}  // namespace KorvGame
