#pragma once
// One message of the chat, as its rows show it.

#include <memory>
#include <string>

#include "protocol/ChatMessageTextType.h"

namespace KorvGame {

namespace PB::Proto {
class ChatPack;
}

enum class ChatSourceType { Player = 1, System = 2, Union = 3, Local = 4 };

struct ChatVO {
  std::shared_ptr<const PB::Proto::ChatPack> packData;
  std::string translatedContent;  // empty until somebody has asked for it
  bool showTranslate = false;
  ChatSourceType sourceType = ChatSourceType::Player;
};
using ChatVOPtr = std::shared_ptr<ChatVO>;

}  // namespace KorvGame
