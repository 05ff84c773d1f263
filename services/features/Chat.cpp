// The kingdom's and the alliances' channels, the blacklist, and a stand-in for the translators.

#include "services/Chat.h"

#include <deque>

#include "config/AttrID.h"
#include "protocol/Shop.pb.h"
#include "services/Alliance.h"
#include "services/Faults.h"
#include "services/Lord.h"
#include "services/Pages.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Settings.h"
#include "services/WebFeature.h"

namespace KorvGame::Services {
namespace {

using PB::Proto::ChatPack;

// Channels are told by number: kKingdomChannel, or the alliance's id. A channel comes into being
// when it is first looked up, so no code has to open one.
struct ChatChannels {
  std::map<int, std::deque<ChatPack>> said;  // the newest first
};
// Only ids are kept, so names, icons and power are read fresh whenever the list is asked for.
struct Blacklist {
  std::set<int> players;
};

bool IsInChannel(Player& p, int channel) {
  return channel == kKingdomChannel || channel == AllianceIdOf(p);
}

PB::Proto::ChatMessagePush PushOf(const ChatPack& pack) {
  PB::Proto::ChatMessagePush push;
  *push.add_packs() = pack;
  return push;
}

// A notice is a key with its parameters, not finished text. It doesn't pass through Say, so it has
// no sender and is missing from the channel's history.
ChatPack NoticeOf(Realm& realm, const std::string& key, const std::vector<std::string>& params) {
  ChatPack pack;
  pack.set_type(ChatMessageTextType::NoticeKeyText);
  pack.set_message(key);
  pack.set_time(realm.Now());
  pack.mutable_notice_info()->set_chat_show(true);
  pack.mutable_notice_info()->set_loop_num(1);
  pack.mutable_notice_info()->mutable_param()->Assign(params.begin(), params.end());
  return pack;
}

// Residents speak through the same request as players do, so their lines meet the same checks.
PB::Proto::SendChatReq Typed(int channel, const std::string& text) {
  PB::Proto::SendChatReq ask;
  ask.set_id(channel);
  ask.set_type(ChatMessageTextType::Text);
  ask.set_message(text);
  return ask;
}

// One of the residents who hear it.
void AnswerInChannel(Player& speaker, int channel) {
  constexpr const char* kReplies[] = {"Well said!", "I was just thinking the same <003>", "Tell us more.", "Ha! <001>",
                                      "Let us talk when my troops are home."};
  // The speaker's own line is already counted here. The count picks both the reply and the first
  // resident to try: after 7 lines the reply is number 7 % 5 = 2, "Tell us more."
  const size_t turn = speaker.Shared<ChatChannels>().said[channel].size();
  for (int i = 0; i < kResidents; ++i) {
    // Resident numbers start at 1, hence the + 1 after the remainder. The loop tries each resident
    // once, and if none is in the channel nobody answers.
    Player& resident = Resident(speaker.realm, int(turn + i) % kResidents + 1);
    if (!IsInChannel(resident, channel)) continue;
    // The request is moved into the closure, so the action needs nothing from this function's
    // stack. The return ends the search: one answer is enough.
    return Act(resident, 3, [ask = Typed(channel, kReplies[turn % std::size(kReplies)])](Player& resident) {
      Perform<PB::Proto::SendChatResp>(resident, ask);
    });
  }
}

void LeaveKingdomTalk(Realm& realm) {
  constexpr const char* kTalk[] = {
      "Good morning, kingdom!",
      "Morning. Who left the wolves at my gate?",
      "Not me <002>",
      "They come for the sheep, not for you.",
      "Is it worth raising the walls before the barracks?",
      "Barracks first. Walls don't gather wood.",
      "Walls first! Ask me how I know <010>",
      "How do you know?",
      "I would rather not say.",
      "The Open Hearth takes everybody. Come and join us.",
      "We help with every building, day and night.",
      "Does anybody have iron to spare?",
      "Build a market, then your allies can send you some.",
      "Guten Abend! Spricht hier jemand Deutsch?",
      "Tap the button beside a message and it is translated.",
      ("A word of advice for new lords: keep your workers busy, send your troops out to gather before you go to bed, "
       "and never leave more in your stores than the depot can hide."),
      "Wise words <000> <000>",
      "My lion has learnt a new trick.",
      "Mine only eats.",
      "Rich fields around <440:764>, and nobody on them.",
      "Not for long!",
      "Who holds the towers this week?",
      "Nobody yet. Sharpen your swords <005>"};
  // The speakers are five apart, so that neighbouring lines don't come from neighbouring
  // residents: turns 0, 1 and 2 give 0, 5 and 10, each taken modulo kResidents, plus 1.
  int turn = 0;
  for (const char* line : kTalk)
    Perform<PB::Proto::SendChatResp>(Resident(realm, turn++ * 5 % kResidents + 1), Typed(kKingdomChannel, line));

  auto place = Typed(kKingdomChannel, "432:756,");
  place.set_type(ChatMessageTextType::ShareNewPos);
  Perform<PB::Proto::SendChatResp>(Resident(realm, 3), place);
  // This one goes straight to Say, because the handler of SendChatReq builds its pack without the
  // format and its paras.
  Say(Resident(realm, 1), kKingdomChannel,
      KeyMessage(ChatMessageTextType::ShareEquip, "Chat_Share_Equip", {"1111115", "1"}));
}

}  // namespace

// The key is written both as the message and as the format's content, with the paras beside the
// latter. Sender, channel and time are left to Say.
ChatPack KeyMessage(ChatMessageTextType::Type type, const std::string& key, const std::vector<std::string>& paras) {
  ChatPack pack;
  pack.set_type(type);
  pack.set_message(key);
  pack.mutable_format()->set_content(key);
  pack.mutable_format()->mutable_paras()->Assign(paras.begin(), paras.end());
  return pack;
}

// Stamps the pack with channel, sender and time, overwriting what the caller set there, then
// stores and spreads it. It doesn't check that the speaker belongs to the channel, so callers must
// have made sure of that.
void Say(Player& p, int channel, ChatPack pack) {
  constexpr size_t kKept = 5000;
  pack.set_id(channel);
  pack.set_pid(p.id);
  pack.set_name(p.name);
  pack.set_icon(p.icon);
  pack.set_time(p.Now());
  pack.set_vip_level(ShownVipLevel(p));
  if (const Alliance* his = AllianceOf(p)) pack.set_u_s_name(his->shortName);
  auto& said = p.Shared<ChatChannels>().said[channel];
  said.push_front(pack);
  // One line goes in at the front, so dropping one from the back is enough to keep the limit: the
  // 5001st line pushes out the oldest.
  if (said.size() > kKept) said.pop_back();
  // The speaker is among the listeners if he is online. Those who are offline find the line later
  // through ChannelHistoryReq.
  for (Player* listener : p.realm.Everybody())
    if (listener->isOnline && IsInChannel(*listener, channel)) listener->PushAfterAnswer(PushOf(pack));
}

// Reaches all players of the realm with no check of channel or presence, and nothing is stored.
void Announce(Realm& realm, const std::string& key, const std::vector<std::string>& params) {
  for (Player* listener : realm.Everybody()) listener->Push(PushOf(NoticeOf(realm, key, params)));
}

// The level is asked for through the VIP request itself, so it is worked out in one place. A
// player who hides it is shown as 0.
int ShownVipLevel(Player& p) {
  return HasChosen(p, Option::ShowsVip) ? Perform<PB::Proto::QueryVipResp>(p, PB::Proto::QueryVipReq()).vip_level() : 0;
}

// The blacklist comes first and shuts out even an ally. Otherwise a reader who refuses strangers
// still hears his allies.
bool Listens(Player& reader, Player& writer) {
  return !reader.Of<Blacklist>().players.contains(writer.id) &&
         (HasChosen(reader, Option::StrangersMayWrite) || AreAllies(reader, writer));
}

static const Feature channels([] {
  using namespace PB::Proto;
  using enum ChatMessageTextType::Type;

  On([](Player& p, const SendChatReq& ask, SendChatResp&) {
    Require(ask.type() == Text || ask.type() == ShareNewPos || ChatMessageTextType::IsReport(ask.type()));
    // The size is that of the whole request, not of the text alone, so long optional fields count
    // too.
    Require(!ask.message().empty() && ask.ByteSizeLong() < kRoomForList);
    Require(IsInChannel(p, ask.id()), kNoAlliance);
    // Payment comes after the checks, so a refused message costs nothing. Of the types let
    // through, only this one has a price.
    if (ask.type() == WorldShareFightReport) p.Take(kGold, Number("Share_Country"));
    // The pack is built afresh from chosen fields, and the optional ones are copied only if
    // present, so that absent ones stay absent for the listeners.
    ChatPack pack;
    pack.set_type(ask.type());
    pack.set_message(ask.message());
    if (ask.has_cfg_id()) pack.set_cfg_id(ask.cfg_id());
    if (ask.has_player_name()) pack.set_player_name(ask.player_name());
    Say(p, ask.id(), std::move(pack));
    // Residents' answers come through this handler as well. Without the check each answer would
    // call for another.
    if (!p.isResident) AnswerInChannel(p, ask.id());
  });
  On([](Player& p, const ChannelHistoryReq& ask, ChannelHistoryResp& answer) {
    answer.set_id(ask.id());
    answer.set_eindex(ask.eindex());
    // A wrong channel or a negative index isn't an error: the answer goes out with its id and
    // eindex and no lines.
    if (!IsInChannel(p, ask.id()) || ask.sindex() < 0 || ask.eindex() < 0) return;
    // The indices count from the newest line, and PageOf takes a start and a count: from 20 to 40
    // means start 20, count 20.
    const auto page = PageOf(p.Shared<ChatChannels>().said[ask.id()], ask.sindex(), ask.eindex() - ask.sindex());
    // Stored newest first, sent oldest first, hence the reversed iterators.
    answer.mutable_chatpacks()->Assign(page.rbegin(), page.rend());
  });
  On([](Player& p, const NoticeHistoryReq&, NoticeHistoryResp&) {
    if (p.realm.Switches().residents) p.PushAfterAnswer(PushOf(NoticeOf(p.realm, "Notice_Welcome", {p.name})));
  });

  // Everybody is in his two channels for good, whatever he asks.
  On([](Player& p, const GetChatChannelReq&, GetChatChannelResp& answer) {
    answer.add_my_channel_list()->set_id(kKingdomChannel);
    if (const Alliance* his = AllianceOf(p)) {
      auto& channel = *answer.add_my_channel_list();
      channel.set_id(his->id);
      channel.set_name(his->name);
    }
  });
  On([](Player& p, const GetChannelUsersReq& ask, GetChannelUsersResp& answer) {
    Require(IsInChannel(p, ask.id()), kNoAlliance);
    answer.set_id(ask.id());
    for (Player* other : p.realm.Everybody())
      if (other->isOnline && IsInChannel(*other, ask.id())) *answer.add_players() = BitOf(*other);
  });
  On([](Player& p, const EnterChannelReq& ask, EnterChannelResp&) { Require(IsInChannel(p, ask.id()), kNoAlliance); });
  On([](Player&, const QuitChannelReq&, QuitChannelResp&) {});

  OnResidentsMade(LeaveKingdomTalk);
  OnJoin([](Alliance& alliance, Player& p) {
    // With a single member there is nobody to greet, as when an alliance has just been founded.
    if (alliance.members.size() > 1) Say(p, alliance.id, KeyMessage(AllyGreet, "Chat_Ally_Greet"));
  });
  // The history goes with the alliance, or its lines would stay under an id that no longer has
  // one.
  OnDissolve([](Alliance& alliance) { alliance.realm.Shared<ChatChannels>().said.erase(alliance.id); });
  OnAidPublished([](Player& p, const std::vector<int>& numbers) {
    std::vector<std::string> paras;
    for (int number : numbers) paras.push_back(std::to_string(number));
    Say(p, OwnAlliance(p).id, KeyMessage(Aidresource, "chat_market_p1_desc", paras));
  });
  OnOrder("notice", [](Player& p, const std::vector<int>&) { Announce(p.realm, "Notice_Welcome", {p.name}); });
});

static const Feature blacklist([] {
  using namespace PB::Proto;

  On([](Player& p, const AddBlackListReq& ask, AddBlackListResp& answer) {
    Require(ask.black_id() != p.id);
    // A set, so adding the same player twice leaves one entry.
    p.Of<Blacklist>().players.insert(p.realm.Get(ask.black_id()).id);
    answer.set_black_id(ask.black_id());
  });
  // Ids that aren't on the list are passed over without an error, and the answer repeats all the
  // ids asked for, whether or not they were there.
  On([](Player& p, const RemoveBlackListReq& ask, RemoveBlackListResp& answer) {
    for (int id : ask.black_ids()) p.Of<Blacklist>().players.erase(id);
    *answer.mutable_black_ids() = ask.black_ids();
  });
  On([](Player& p, const BlackListReq&, BlackListResp& answer) {
    for (int id : p.Of<Blacklist>().players) {
      Player& other = p.realm.Get(id);
      const BitPlayer looks = BitOf(other);
      auto& entry = *answer.add_players();
      entry.set_id(id);
      entry.set_name(looks.name());
      entry.set_icon(looks.icon());
      entry.set_power(Attribute(other, AttrID::Power));
      entry.set_union_id(looks.union_id());
      entry.set_uname(looks.union_name());
      entry.set_ushort_name(looks.ushort_name());
    }
  });
});

// The client's second translator, and its only one here. Translates nothing: it marks the text with the language that
// was wanted.
static const Feature translator([] {
  OnPost("/translate", [](Town& town, const Json& ask) {
    const size_t at = town.query.rfind("&to=");
    // The 4 skips "&to=" itself, and the rest of the query is the language: "from=en&to=de" gives
    // "de". With no such part the mark is "?".
    const std::string language = at == town.query.npos ? "?" : town.query.substr(at + 4);
    Json answer;
    // Only the first text of the request is answered. Indexing the empty Json builds the nested
    // arrays and objects on the way.
    answer[0]["translations"][0]["text"] = "(" + language + ") " + ask.at(0).at("Text").get<std::string>();
    return answer;
  });
});

}  // namespace KorvGame::Services
