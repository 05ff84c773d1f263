// Conversations of two players. Letters, also those to a whole alliance, travel as such.

#include <deque>

#include "services/Alliance.h"
#include "services/Chat.h"
#include "services/Lord.h"
#include "services/Pages.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {
namespace {

using PB::Proto::PrivateChatChannel, PB::Proto::PrivateChatMsg;

// Keeps one shared conversation for each pair of players and answers the requests to list, read,
// mark, remove and write in them. Requests that name a channel pass through PartnerIn, which finds
// the other player. Letters of all kinds go through WriteTo, which numbers the letter, stores it,
// lists the conversation for both sides and pushes it to a reader who is online. What a player
// sees in his list is built afresh by ChannelAsSeenBy from the stored letters and his own read
// mark.
constexpr int kDoesNotListen = 1030;

// Letters are numbered from 1 and none is taken out, so the newest letter's number equals
// said.size(). The read marks depend on that.
struct Conversation {
  std::deque<PrivateChatMsg> said;  // the newest first
  std::map<int, int> lastRead;      // by player
  std::set<int> listedBy;           // who hasn't removed it
  int touched = 0;                  // orders them
};
struct Conversations {
  std::map<std::string, Conversation> byChannel;
  int touches = 0;
};
struct Correspondents {
  std::set<int> players;
};

// The larger id goes first, so both sides arrive at the same key: players 7 and 12 share "12_7",
// whoever asks.
std::string ChannelBetween(int a, int b) {
  return std::to_string(std::max(a, b)) + "_" + std::to_string(std::min(a, b));
}

Conversation& ConversationOf(Player& p, const Player& other) {
  return p.Shared<Conversations>().byChannel[ChannelBetween(p.id, other.id)];
}

// Refuses the request for a channel that isn't his.
Player& PartnerIn(Player& p, const std::string& channel) {
  int larger = 0, smaller = 0;
  // Nine digits at most fit an int, so a long number in the request can't overflow.
  Require(std::sscanf(channel.c_str(), "%9d_%9d", &larger, &smaller) == 2 && larger != smaller);
  Player& other = p.realm.Get(larger == p.id ? smaller : larger);
  // Comparing the whole text catches what the parsing lets through. For player 7, "12_9" finds
  // player 12, but their channel is "12_7", so it is refused; "7_12" and "12_7x" fail the same
  // way.
  Require(channel == ChannelBetween(p.id, other.id), kNotPermitted);
  return other;
}

template <class Record>
void ShowLord(Record& record, Player& lord) {
  record.set_pid(lord.id);
  record.set_icon(lord.icon);
  record.set_name(lord.name);
  record.set_lv(lord.Of<PB::Proto::ShortPlayer>().level());
  record.set_allyname(BitOf(lord).ushort_name());
  record.set_vip_level(ShownVipLevel(lord));
}

// Needs at least one letter, since it reads the front of the list. WriteTo stores the letter
// before it lists the conversation for anyone, so listed ones qualify. Who has read nothing yet
// gets a read mark of 0.
PrivateChatChannel ChannelAsSeenBy(Player& p, Player& other) {
  Conversation& talk = ConversationOf(p, other);
  PrivateChatChannel channel;
  channel.set_id(ChannelBetween(p.id, other.id));
  ShowLord(channel, other);
  channel.set_last_read_id(talk.lastRead[p.id]);
  channel.set_new_id(talk.said.front().chat_id());
  channel.set_time(talk.said.front().time());
  channel.set_content(talk.said.front().content());
  return channel;
}

// The latest first.
std::vector<PrivateChatChannel> ChannelsListedBy(Player& p) {
  std::vector<Player*> partners;
  for (int id : p.Of<Correspondents>().players)
    if (Player& other = p.realm.Get(id); ConversationOf(p, other).listedBy.contains(p.id)) partners.push_back(&other);
  // Sorted by the counter that all conversations share and not by time, so two letters written
  // within the same second still have a clear order.
  std::ranges::sort(partners, std::greater(), [&](Player* other) { return ConversationOf(p, *other).touched; });
  std::vector<PrivateChatChannel> channels;
  for (Player* other : partners) channels.push_back(ChannelAsSeenBy(p, *other));
  return channels;
}

void RequireLetter(const std::string& text) {
  Require(!text.empty() && text.size() < kRoomForList / 4);
}

// The reader comes first, the writer second. The caller checks the text and whether the reader
// listens; nothing here refuses.
PrivateChatMsg WriteTo(Player& other, Player& p, const std::string& text, int type = ChatMessageTextType::Text) {
  Conversation& talk = ConversationOf(p, other);
  PrivateChatMsg message;
  message.set_id(ChannelBetween(p.id, other.id));
  message.set_chat_id(int(talk.said.size()) + 1);
  ShowLord(message, p);
  message.set_time(p.Now());
  message.set_content(text);
  message.set_type(type);
  talk.said.push_front(message);
  talk.touched = ++p.Shared<Conversations>().touches;
  // His own letter counts as read only if he had read all before it. With four letters and a mark
  // of 4, his fifth moves the mark to 5; with a mark of 2 it stays, and 3 to 5 remain unread.
  if (int& read = talk.lastRead[p.id]; read == message.chat_id() - 1) ++read;  // what came before it may be unread
  talk.listedBy.insert(p.id);
  p.Of<Correspondents>().players.insert(other.id);
  other.Of<Correspondents>().players.insert(p.id);

  // True for a first letter and also after he removed the conversation. He then gets the channel
  // ahead of the letter that belongs in it.
  const bool isNewToHim = talk.listedBy.insert(other.id).second;
  if (other.isOnline) {
    PB::Proto::PushPrivateChatChannel channel;
    *channel.mutable_channel() = ChannelAsSeenBy(other, p);
    if (isNewToHim) other.Push(channel);
    PB::Proto::PushPrivateChatMsg push;
    *push.mutable_msg() = message;
    other.Push(push);
  }
  // Only a person's plain letter is answered. The answer goes to a person, so it can't set off
  // another one, and a letter to the alliance doesn't bring a reply from each resident. Whether he
  // listens is asked when the answer is due, as it may have changed by then.
  if (other.isResident && !p.isResident && type == ChatMessageTextType::Text)
    Act(other, 3, [&p](Player& resident) {
      if (Listens(p, resident)) WriteTo(p, resident, "Thank you for your letter. May your harvest be rich! <000>");
    });
  return message;
}

}  // namespace

static const Feature privateChat([] {
  using namespace PB::Proto;
  constexpr int kPage = 10;

  On([](Player& p, const PrivateChatChannelIdsReq&, PrivateChatChannelIdsResp& answer) {
    for (auto& channel : ChannelsListedBy(p)) {
      answer.add_id_lst(channel.pid());
      if (channel.last_read_id() < channel.new_id()) answer.add_unread_ids(channel.id());
    }
  });
  On([](Player& p, const PrivateChatChannelReq& ask, PrivateChatChannelResp& answer) {
    const auto all = ChannelsListedBy(p), page = PageOf(all, ask.start_index(), kPage);
    answer.mutable_channels()->Assign(page.begin(), page.end());
    // A negative start counts as 0, because added to an unsigned size it would wrap around. With
    // 23 channels, a start at 20 and a page of 3, 23 >= 23 tells the client to stop asking.
    answer.set_is_end(std::max(ask.start_index(), 0) + page.size() >= all.size());
  });
  On([](Player& p, const RemovePrivateChatChannelReq& ask, RemovePrivateChatChannelResp&) {
    // Only his own listing goes. The letters, their numbers and the partner's listing stay, and
    // the next letter from either side lists it again with all its history.
    for (auto& id : ask.ids()) ConversationOf(p, PartnerIn(p, id)).listedBy.erase(p.id);
  });
  On([](Player& p, const PrivateChatRecordReq& ask, PrivateChatRecordResp& answer) {
    Conversation& talk = ConversationOf(p, PartnerIn(p, ask.id()));
    const auto page = PageOf(talk.said, ask.chat_id(), kPage);
    answer.mutable_msgs()->Assign(page.begin(), page.end());
    // Opening any page, even an older one, marks the whole conversation as read, as the size is
    // the newest letter's number.
    talk.lastRead[p.id] = int(talk.said.size());
  });
  On([](Player& p, const PrivateChatReadAllReq&, PrivateChatReadAllResp&) {
    for (auto& channel : ChannelsListedBy(p))
      ConversationOf(p, p.realm.Get(channel.pid())).lastRead[p.id] = channel.new_id();
  });

  On([](Player& p, const PrivateChatReplyReq& ask, PrivateChatReplyResp& answer) {
    RequireLetter(ask.content());
    Player& other = PartnerIn(p, ask.id());
    Require(Listens(other, p), kDoesNotListen);
    *answer.mutable_msg() = WriteTo(other, p, ask.content());
    ConversationOf(p, other).lastRead[p.id] = answer.msg().chat_id();  // he answers in the open room
  });
  On([](Player& p, const SendPrivateChatReq& ask, SendPrivateChatResp& answer) {
    RequireLetter(ask.content());
    std::set<int> reached;
    for (auto& name : ask.player_names()) {
      // Someone who can't be found, the writer himself, one who doesn't listen and one for whom
      // the answer has no room are all reported by name and get no letter. A reader named twice
      // gets one letter, and the repetition isn't reported.
      Player* other = p.realm.Find(name);
      // The answer repeats the letter twice for each reader.
      const bool fits = answer.ByteSizeLong() + 2 * ask.content().size() < kRoomForList;
      if (!other || other == &p || !Listens(*other, p) || !fits) {
        answer.add_errornames(name);
      } else if (reached.insert(other->id).second) {
        *answer.add_msgs() = WriteTo(*other, p, ask.content());
        *answer.add_channels() = ChannelAsSeenBy(p, *other);
      }
    }
  });
  On([](Player& p, const UnionPrivateChatReq& ask, UnionPrivateChatResp& answer) {
    RequireLetter(ask.content());
    for (Player* member : OwnAlliance(p).Players()) {
      if (member == &p) continue;
      if (!Listens(*member, p)) {
        answer.add_errornames(member->name);
        continue;
      }
      const PrivateChatMsg sent = WriteTo(*member, p, ask.content(), ChatMessageTextType::AllyMsg);
      // The letter has been delivered by now. A full answer only leaves out the copy for the
      // writer, unlike above, where a lack of room stops the letter itself.
      if (answer.ByteSizeLong() + sent.ByteSizeLong() < kRoomForList) *answer.add_msgs() = sent;
    }
  });

  OnNewPlayer([](Player& p) {
    if (p.isResident) return;
    // The neighbour is the writer, so the newcomer starts with letters 1 and 2 unread, and the
    // second one shows in his list.
    Player& neighbour = Resident(p.realm, 2);
    WriteTo(p, neighbour, "Welcome to the kingdom, neighbour! <000>");
    WriteTo(p, neighbour, "If you need advice, write to me. I have made every mistake there is.");
  });
});

}  // namespace KorvGame::Services
