#pragma once
// Frames and messages: what travels on the game server's connection, and the one codec for it.
// A frame is a header of 15 bytes, big-endian, and one encoded message.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace google::protobuf {
class Message;
}

namespace KorvGame::Net {

enum class ConnectType : int32_t { Game = 0, Chat = 1 };

struct ProtoHead {
  int16_t PackageLen = 0;  // of the whole frame
  int16_t ProtoID = 0;
  uint8_t Transaction = 0;
  int32_t UserID = 0;
  int16_t ErrorCode = 0;   // 1 and more: refused
  int32_t ServerTime = 0;  // Unix seconds

  static constexpr size_t kSize = 15;
  static constexpr size_t kLargestBody = INT16_MAX - kSize;
  bool operator==(const ProtoHead&) const = default;
};

// One received frame.
struct PackageInfo {
  int32_t ProtoID = 0;
  ProtoHead HeadData;
  std::string ProtoData;
};

// Proto2 as the game server speaks it: required fields are always written, optional ones that hold their default never;
// a body may lack required fields, and unknown ones go back as they came. False only for bytes that are no message.
bool EncodeMessage(const google::protobuf::Message& message, std::string* bytes);
bool DecodeMessage(std::string_view bytes, google::protobuf::Message* message);

class SocketUtil {
 public:
  // The whole frame; empty when there is no message or it is too long for one frame.
  template <class T>
  static std::string NetSerialize(const T* message, int id, int userId) {
    HOTFIX(message, id, userId);
    auto body = Serialize(message);
    return body ? Frame(*body, id, userId) : std::string();
  }

  // Exactly one whole frame.
  static PackageInfo NetDeserialize(std::string_view frame);

  template <class T>
  static std::optional<std::string> Serialize(const T* message) {
    HOTFIX(message);
    std::string bytes;
    if (message && EncodeMessage(*message, &bytes)) return bytes;
    Debuger::LogError("Protobuf Serialize {0} Fail", T::descriptor()->name());
    return std::nullopt;
  }

  template <class T>
  static std::optional<T> Deserialize(std::string_view body) {
    HOTFIX(body);
    std::optional<T> message(std::in_place);
    if (DecodeMessage(body, &*message)) return message;
    Debuger::LogError("Protobuf Deserialize {0} Fail", T::descriptor()->name());
    return std::nullopt;
  }

  // What the message's DEF names as its ID, or -1.
  template <class T>
  static int GetProtoID() {
    HOTFIX();
    if constexpr (requires { typename T::DEF; T::ID; }) return T::ID;
    Debuger::Log("Can't Find " + T::descriptor()->name() + " DEF ID");
    return -1;
  }

  // The header's 15 bytes and back; none when there are fewer.
  static std::optional<ProtoHead> BytesToStuct(std::string_view bytes);
  static std::string StructToBytes(const ProtoHead& head);

  // The first address of a host, or an empty text.
  static std::string GetHostIP(const std::string& host);

 private:
  static std::string Frame(const std::string& body, int id, int userId);
};

}  // namespace KorvGame::Net
