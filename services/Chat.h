#pragma once
// How any feature speaks in the chat.

#include "protocol/Chat.pb.h"
#include "protocol/ChatMessageTextType.h"
#include "services/Feature.h"

namespace KorvGame::Services {

constexpr int kKingdomChannel = 0;  // every other channel is an alliance's id

// A message that the client puts together from a language key.
PB::Proto::ChatPack KeyMessage(ChatMessageTextType::Type type, const std::string& key,
                               const std::vector<std::string>& paras = {});
// Signs it with his name and the time, keeps it, and tells everybody who is in that channel.
void Say(Player& p, int channel, PB::Proto::ChatPack pack);
// A notice that scrolls over everybody's screen.
void Announce(Realm& realm, const std::string& key, const std::vector<std::string>& params = {});

int ShownVipLevel(Player& p);  // 0 when he hides it
// Whether the first player takes letters from the second.
bool Listens(Player& reader, Player& writer);

}  // namespace KorvGame::Services
