#pragma once
// The chat's notifications and events.

#include <memory>
#include <string>
#include <vector>

#include "core/Notice.h"
#include "engine/Math.h"

namespace KorvGame {

struct ChatVO;
namespace PB::Proto {
class BlackListResp;
class ChannelInfo;
class ChatPack;
class GetChannelUsersResp;
class Mail;
class PrivateChatMsg;
}  // namespace PB::Proto

namespace ChatNotifyPublic {

// ---- from the server ----
inline constexpr Notice<std::vector<PB::Proto::ChatPack>> NetPushNewMessage{"NetPushNewMessage"};
inline constexpr Notice<std::vector<PB::Proto::ChannelInfo>> NetChannelListInit{"NetChannelListInit"};
inline constexpr Notice<PB::Proto::GetChannelUsersResp> NetChannerMemberResp{"NetChannerMemberResp"};
inline constexpr Notice<PB::Proto::BlackListResp> BlackListResp{"BlackListResp"};
inline constexpr Notice<std::vector<PB::Proto::PrivateChatMsg>> PrivateChatRecordResp{"PrivateChatRecordResp"};
inline constexpr Notice<PB::Proto::PrivateChatMsg> PrivateChatMsgPush{"PrivateChatMsgPush"};
inline constexpr Notice<> ChatBriefViewRecvMsg{"ChatBriefViewRecvMsg"};
inline constexpr Notice<std::shared_ptr<ChatVO>> MainUIRecvChatMsg{"MainUIRecvChatMsg"};
inline constexpr Notice<int> ChatMainRecvMsg{"ChatMainRecvMsg"};  // the channel

// ---- windows ----
inline constexpr Notice<> OpenChatMainWindow{"OpenChatMainWindow"};
inline constexpr Notice<> OpenBlackListWnd{"OpenBlackListWnd"};
// A private conversation: its channel, the other player's name and his alliance's tag.
inline constexpr Notice<std::string, std::string, std::string> OpenChatRoomWnd{"OpenChatRoomWnd"};
inline constexpr Notice<int> OpenAllyLordEquipWnd{"OpenAllyLordEquipWnd"};  // a piece of equipment, by its row
// A message, the world point that the popup points at, and whether it stands above that.
inline constexpr Notice<std::shared_ptr<ChatVO>, Vec3, bool> OpenChatFuncBtnsWindow{"OpenChatFuncBtnsWindow"};
inline constexpr Notice<> CloseChatExtendWindow{"CloseChatExtendWindow"};
inline constexpr Notice<std::string> AppendInputText{"AppendInputText"};
inline constexpr Notice<std::string> SetCopyText{"SetCopyText"};

// ---- sharing ----
inline constexpr Notice<PB::Proto::Mail> ShareFightReport{"ShareFightReport"};  // with the alliance
inline constexpr Notice<PB::Proto::Mail> ShareFightReportInWorld{"ShareFightReportInWorld"};
inline constexpr Notice<Vec2> SharePos{"SharePos"};  // a tile

// ---- events of GlobalEventMgr ----
inline constexpr Notice<> BlackListChange{"BlackListChange"};
inline constexpr Notice<> NewPrivyChannelPush{"NewPrivyChannelPush"};
inline constexpr Notice<> PrivyChannelModify{"PrivyChannelModify"};
inline constexpr Notice<> ChatRefresh{"ChatRefreshCur"};
inline constexpr Notice<std::string> ChatReaded{"ChatReaded"};  // the channel
inline constexpr Notice<> MarkAllReaded{"MarkAllReaded"};

// ---- for scripts; the game itself neither sends nor hears them ----
inline constexpr Notice<> NomoreChatRecord{"NomoreChatRecord"}, OpenChatExtendWindow{"OpenChatExtendWindow"},
    OnChatFaceClick{"OnChatFaceClick"}, ClearInputText{"ClearInputText"};

}  // namespace ChatNotifyPublic
}  // namespace KorvGame
