/*
 * Receives public messages and sends out shared places and reports. A new message passes the block
 * list, runs across the screen if it is a notice, then goes into the store, and after that the
 * windows are told. A page of history is put in front of what is held, without the messages that
 * are there already. Sharing with the alliance needs an alliance and a pause since the last share
 * of the same kind.
 */
#include "model/social/ChatMediator.h"

#include "engine/Clock.h"
#include "model/map/MapDataUtil.h"
#include "model/social/ChatDataCenter.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/FromAbove.h"
#include "protocol/Chat.pb.h"
#include "protocol/MailRecords.pb.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_MEDIATOR(ChatMediator)

namespace {

// A frame holds 32,752 bytes, and the server puts the sender around the report.
constexpr size_t kLongestSharedReport = 32000;

bool RefuseShare(const char* why) {
  ToastOfKey(why);
  return false;
}

// An empty last means that nothing was shared yet, and passes. At exactly 60 seconds the answer is
// still no. An alliance id of 0 has to be refused because channel 0 is the kingdom's, and the
// share would land there.
bool MayShareWithAlliance(std::optional<double> last, double interval) {
  if (last && Engine::Clock::RealTime() - *last <= interval) return RefuseShare("Mail_Share_Busy_Tips");
  return UserDataMgr::Instance()->UnionID() != 0 || RefuseShare("Mail_Share_No_Ally_Tips");
}

bool ShareReportIn(int channelId, int type, const Mail& mail) {
  // Measured after encoding: Base64 turns 3 bytes into 4 characters, so 32,000 characters hold a
  // report of about 24,000 bytes.
  const std::string text = ChatMgr::MailToBase64(mail);
  if (text.size() > kLongestSharedReport) return RefuseShare("Mail_Share_Too_Long_Tips");
  ChatProxy::Instance()->Send_SendChatReq(text, type, channelId, 0, "");
  return true;
}

// True when its sender is blocked.
bool DropIfBlocked(int channelId, const ChatPack& pack) {
  if (!ChatMgr::Instance()->IsPlayerIgnored(pack.pid())) return false;
  // The server counts a blocked message, so its time is noted for KnownNum. Notices are outside
  // that count and leave no trace.
  if (!ChatMessageTextType::IsNotice(pack.type()))
    ChatDataCenter::Instance()->GetChatChannel(channelId)->AddDropped(pack.time());
  return true;
}

}  // namespace

ChatMediator::ChatMediator() {
  On(ChatNotifyPublic::NetPushNewMessage, &ChatMediator::OnNewMessages);
  On(ChatNotifyPublic::NetChannelListInit, &ChatMediator::OnChannelList);
  On(ChatNotifyPublic::NetChannerMemberResp, &ChatMediator::OnMembers);
  On(ChatNotifyPublic::ShareFightReport, &ChatMediator::OnShareFightReport);
  On(ChatNotifyPublic::ShareFightReportInWorld, &ChatMediator::OnShareFightReportInWorld);
  On(ChatNotifyPublic::SharePos, &ChatMediator::OnSharePos);
}

// ---- what comes in ----

void ChatMediator::OnNewMessages(const std::vector<ChatPack>& packs) {
  HOTFIX(this, packs);
  for (const ChatPack& pack : packs) {
    if (DropIfBlocked(pack.id(), pack)) continue;
    if (ChatMessageTextType::IsNotice(pack.type())) {
      UIMgr::Instance()->Marquee(ChatMgr::GetNoticeText(pack), pack.notice_info().loop_num());
      // Without this flag a notice runs across the screen and isn't stored.
      if (!pack.notice_info().chat_show()) continue;
    }
    AddLastOne(pack);
  }
}

void ChatMediator::AddLastOne(const ChatPack& pack) {
  HOTFIX(this, pack);
  ChatDataCenter::Instance()->AddLastOne(pack.id(), pack);
  if (pack.id() == ChatMgr::Instance()->CurChannelId()) SendNotification(ChatNotifyPublic::ChatBriefViewRecvMsg);
  SendNotification(ChatNotifyPublic::ChatMainRecvMsg, pack.id());
}

void ChatMediator::AddFirstOne(int channelId, const ChatPack& pack) {
  HOTFIX(this, channelId, pack);
  ChatDataCenter::Instance()->AddFirstOne(channelId, pack);
}

void ChatMediator::OnRecordResp(const ChannelHistoryResp& resp) {
  HOTFIX(this, resp);
  if (resp.chatpacks().empty()) return;
  // For example, an eindex of 20 means that 10 were known when the page was asked for. If 12 are
  // known now, 2 are repeated, and of a page of 10 the entries 7 down to 0 are added. This has to
  // be worked out before the loop, which changes KnownNum.
  const auto channel = ChatDataCenter::Instance()->GetChatChannel(resp.id());
  // What came by itself since the page was asked for has moved the count: the page begins with as many that are held.
  const int repeated = std::max(channel->KnownNum() - (resp.eindex() - ChatChannel::NumPerRequest), 0);
  int added = 0;
  // Runs from the end of the page because each message is put at the very front: the one added
  // last ends up first. When more are repeated than the page holds, i starts below 0 and nothing
  // is added.
  for (int i = resp.chatpacks_size() - 1 - repeated; i >= 0; --i) {
    if (DropIfBlocked(resp.id(), resp.chatpacks(i))) continue;
    AddFirstOne(resp.id(), resp.chatpacks(i));
    ++added;
  }
  // Reads the old flag and clears it in one step, so later pages take the other branch.
  if (std::exchange(channel->IsFirstReq, false))
    Above::ChatMainMediator::RefreshStart();
  else
    Above::ChatMainMediator::RefreshCurPos(resp.id(), added);
  channel->sindex = resp.eindex() + resp.chatpacks_size();
}

void ChatMediator::OnChannelList(const std::vector<ChannelInfo>& list) {
  HOTFIX(this, list);
  ChatDataCenter::Instance()->ChannelListInit(list);
}

void ChatMediator::OnMembers(const GetChannelUsersResp& resp) {
  HOTFIX(this, resp);
  Debuger::Log("Channel {0} has {1} players", resp.id(), resp.players_size());
}

void ChatMediator::OnTranslateSwitch() {
  HOTFIX(this);
  Above::ChatMainMediator::OnTranslateSwitch();
}

// ---- sharing; the player is told that it is done when the server has said so ----

void ChatMediator::OnSharePos(const Vec2& tile) {
  HOTFIX(this, tile);
  if (!MayShareWithAlliance(_lastSharePosTime, SharePosInterval)) return;
  int cfgID = 0;
  std::string playerName;
  const std::string description = MapDataUtil::HandlePosInfo(tile, cfgID, playerName);
  // The first word alone is sent, without brackets: "Farm (5)" at tile 12:34 goes out as
  // "12:34,Farm". SharedPositionText takes it apart again at the comma.
  std::string word = description.substr(0, description.find(' '));
  std::erase_if(word, [](char c) { return c == '(' || c == ')'; });
  ChatProxy::Instance()->Send_SendChatReq(Format("{0}:{1},{2}", int(tile.x), int(tile.y), word),
                                          ChatMessageTextType::ShareNewPos, UserDataMgr::Instance()->UnionID(), cfgID,
                                          playerName);
  _lastSharePosTime = Engine::Clock::RealTime();
}

void ChatMediator::OnShareFightReport(const Mail& mail) {
  HOTFIX(this, mail);
  // The order matters: the report isn't encoded when the pause or the alliance already forbids it,
  // and a report that was too long doesn't start a new pause.
  if (MayShareWithAlliance(_lastShareMailTime, ShareMailInterval) &&
      ShareReportIn(UserDataMgr::Instance()->UnionID(), ChatMessageTextType::ShareMail, mail))
    _lastShareMailTime = Engine::Clock::RealTime();
}

void ChatMediator::OnShareFightReportInWorld(const Mail& mail) {
  HOTFIX(this, mail);
  // The kingdom's channel needs neither an alliance nor a pause.
  ShareReportIn(0, ChatMessageTextType::WorldShareFightReport, mail);
}

}  // namespace KorvGame
