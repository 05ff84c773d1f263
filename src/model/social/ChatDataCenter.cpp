/*
 * Keeps a list of messages for each channel, made the first time somebody asks for it. New
 * messages join at the end and history at the front; while the chat window is closed, a full list
 * loses messages at the opposite end. Beside the list a channel counts its notices and remembers
 * when blocked messages were sent, so that its total can be matched with the server's paging.
 * Whatever adds or removes a message has to keep these in step.
 */
#include "model/social/ChatDataCenter.h"

#include "login/FromAbove.h"
#include "model/social/ChatMgr.h"
#include "model/social/FromAbove.h"
#include "protocol/Chat.pb.h"

namespace KorvGame {

KORV_FILLS(ChatDataCenter, Init)

namespace {

bool HoldsNotice(const ChatVOPtr& vo) {
  return ChatMessageTextType::IsNotice(vo->packData->type());
}

// The pack is copied, so the record doesn't depend on the network message it came in.
ChatVOPtr RecordOfPack(const PB::Proto::ChatPack& pack) {
  auto vo = std::make_shared<ChatVO>();
  vo->packData = std::make_shared<PB::Proto::ChatPack>(pack);
  return vo;
}

}  // namespace

// ---- one channel ----

ChatChannel::ChatChannel(int id) : channelId(id), MaxCount(ChatMgr::GetMaxCount(id)) {
  HOTFIX_CONSTRUCTED(this, id);
}

int ChatChannel::GetLength() const {
  HOTFIX(this);
  return list_.Count();
}

ChatVOPtr ChatChannel::GetItem(int index) const {
  HOTFIX(this, index);
  return index >= 0 && index < list_.Count() ? list_[index] : nullptr;
}

ChatVOPtr ChatChannel::GetLast() const {
  HOTFIX(this);
  return GetItem(list_.Count() - 1);
}

bool ChatChannel::IsNeedRequest() const {
  HOTFIX(this);
  return IsFirstReq || list_.Count() < NumPerRequest;
}

// With 12 messages held, 2 of them notices, and 3 dropped ones remembered, this gives 13.
int ChatChannel::KnownNum() const {
  HOTFIX(this);
  return list_.Count() - noticeNum_ + int(dropped_.size());
}

void ChatChannel::AddDropped(int time) {
  HOTFIX(this, time);
  dropped_.insert(time);
}

void ChatChannel::AddLastOne(ChatVOPtr vo, bool trim) {
  HOTFIX(this, vo, trim);
  // Room is made before adding: at 500 held the oldest goes, and the list is back at 500. The
  // lower bound of 1 ends the loop on an empty list, where a MaxCount of 0 would go on removing.
  if (trim) {
    while (list_.Count() >= std::max(MaxCount, 1)) Remove(0);
    // What is cut from the front can be fetched again as history.
    IsAllRequested = false;
  }
  // Counted before the move, which leaves vo empty.
  noticeNum_ += HoldsNotice(vo);
  list_.AddLast(std::move(vo));
}

void ChatChannel::AddFirstOne(ChatVOPtr vo, bool trim) {
  HOTFIX(this, vo, trim);
  while (trim && list_.Count() >= std::max(MaxCount, 1)) Remove(list_.Count() - 1);
  noticeNum_ += HoldsNotice(vo);
  list_.AddFirst(std::move(vo));
}

void ChatChannel::CutExtraRecord() {
  HOTFIX(this);
  while (list_.Count() > std::max(MaxCount, 0)) {
    Remove(0);
    IsAllRequested = false;
  }
}

void ChatChannel::Remove(int index) {
  HOTFIX(this, index);
  // Held here because its time is still needed after the list has let go of it.
  const ChatVOPtr gone = list_[index];
  noticeNum_ -= HoldsNotice(gone);
  list_.RemoveAt(index);
  // Dropped messages older than the one removed are forgotten with it. Removing one sent at 50
  // from dropped times 40, 50 and 60 leaves 50 and 60.
  if (index == 0) dropped_.erase(dropped_.begin(), dropped_.lower_bound(gone->packData->time()));
}

void ChatChannel::ClearData() {
  HOTFIX(this);
  Clear();
  IsFirstReq = true;
}

void ChatChannel::Clear() {
  HOTFIX(this);
  list_.Clear();
  dropped_.clear();
  noticeNum_ = 0;
}

// ---- all of them ----

void ChatDataCenter::Init() {
  HOTFIX(this);
  Clear();
  ChatMgr::Instance()->SetCurChannelId(0);  // the next player may be in another alliance
  GetChatChannel(0);
}

void ChatDataCenter::Clear() {
  HOTFIX(this);
  // The channels are emptied before the map lets go of them, as somebody may still hold a pointer
  // to one.
  ClearData();
  allChannel.clear();
}

void ChatDataCenter::ClearData() {
  HOTFIX(this);
  for (auto& [id, channel] : allChannel) channel->ClearData();
}

void ChatDataCenter::ChannelListInit(const std::vector<PB::Proto::ChannelInfo>& list) {
  HOTFIX(this, list);
  for (auto& info : list) GetChatChannel(info.id());
}

ChatChannelPtr ChatDataCenter::GetChatChannel(int channelId) {
  HOTFIX(this, channelId);
  // For an unknown id this makes an empty slot in the map, and the reference lets the next line
  // fill it.
  ChatChannelPtr& channel = allChannel[channelId];
  if (!channel) channel = std::make_shared<ChatChannel>(channelId);
  return channel;
}

ChatChannelPtr ChatDataCenter::GetCurChatChannel() {
  HOTFIX(this);
  return GetChatChannel(ChatMgr::Instance()->CurChannelId());
}

void ChatDataCenter::RemoveChannel(int channelId) {
  HOTFIX(this, channelId);
  allChannel.erase(channelId);
}

int ChatDataCenter::NoticeNum() {
  HOTFIX(this);
  return GetChatChannel(0)->NoticeNum();
}

void ChatDataCenter::AddLastOne(int channelId, const PB::Proto::ChatPack& pack) {
  HOTFIX(this, channelId, pack);
  GetChatChannel(channelId)->AddLastOne(RecordOfPack(pack), !Above::ChatMainMediator::IsOpenUI());
}

void ChatDataCenter::AddFirstOne(int channelId, const PB::Proto::ChatPack& pack) {
  HOTFIX(this, channelId, pack);
  GetChatChannel(channelId)->AddFirstOne(RecordOfPack(pack), !Above::ChatMainMediator::IsOpenUI());
}

void ChatDataCenter::CutExtraRecord() {
  HOTFIX(this);
  for (auto& [id, channel] : allChannel) channel->CutExtraRecord();
}

}  // namespace KorvGame
