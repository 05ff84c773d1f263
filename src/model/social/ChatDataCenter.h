#pragma once
// The messages of the public channels, for as long as the connection lasts. Channel 0 is the kingdom's; an alliance's
// has the alliance's id.

#include <map>
#include <set>
#include <vector>

#include "core/PlayerStore.h"
#include "model/social/ChatVO.h"
#include "util/OvonicList.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class ChannelInfo;
}

// One channel's messages, oldest first.
class ChatChannel {
 public:
  static constexpr int NumPerRequest = 10;

  explicit ChatChannel(int id);

  int channelId, MaxCount;
  int sindex = 0;                   // where the last page of history ended
  bool IsAllRequested = false;      // the server has nothing older
  bool IsFirstReq = true;           // no page of history has come yet
  Script::Extras LuaExtendtionDic;  // scripts keep values of their own here

  int GetLength() const;
  ChatVOPtr GetItem(int index) const;  // none outside the list
  ChatVOPtr GetLast() const;
  bool IsNeedRequest() const;

  // The server pages by its own count, which leaves notices out and has the messages of blocked senders in it.
  KORV_READER(int, NoticeNum, noticeNum_)
  int KnownNum() const;  // as the server counts them: without notices, with what was not shown
  void AddDropped(int time);

  void AddLastOne(ChatVOPtr vo, bool trim);
  void AddFirstOne(ChatVOPtr vo, bool trim);
  void CutExtraRecord();
  void ClearData();  // and asks for its first page again
  void Clear();

 private:
  void Remove(int index);

  OvonicList<ChatVOPtr> list_;
  int noticeNum_ = 0;
  std::multiset<int> dropped_;  // when they were sent
};
using ChatChannelPtr = std::shared_ptr<ChatChannel>;

class ChatDataCenter : public PlayerStore<ChatDataCenter> {
 public:
  void Init();  // at every connection
  void Clear();
  void ClearData();

  void ChannelListInit(const std::vector<PB::Proto::ChannelInfo>& list);
  ChatChannelPtr GetChatChannel(int channelId);  // made when it isn't there
  ChatChannelPtr GetCurChatChannel();
  void RemoveChannel(int channelId);
  int NoticeNum();  // among the kingdom's messages

  // While the chat window is open no channel is cut, so that its rows keep their numbers.
  void AddLastOne(int channelId, const PB::Proto::ChatPack& pack);
  void AddFirstOne(int channelId, const PB::Proto::ChatPack& pack);
  void CutExtraRecord();

 private:
  std::map<int, ChatChannelPtr> allChannel;
};

}  // namespace KorvGame
