#pragma once
// Frames and messages: what travels on the game server's connection, and the one codec for it.
// A frame is a header of 15 bytes, big-endian, and one encoded message.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace KorvGame::Net {

using google::protobuf::Message;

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
bool EncodeMessage(const Message& message, std::string* bytes);
bool DecodeMessage(std::string_view bytes, Message* message);

class SocketUtil {
 public:
  // The whole frame; empty when the message is too long for one.
  static std::string NetSerialize(const Message& message, int id, int userId);
  // Exactly one whole frame.
  static PackageInfo NetDeserialize(std::string_view frame);

  static std::optional<std::string> Serialize(const Message& message);
  // Replaces what the message holds; false when the body is none of its class.
  static bool Deserialize(std::string_view body, Message* message);

  // What the message's class names as ID in its DEF, or -1.
  static int GetProtoID(const Message& message);
  template <class T>
  static int GetProtoID() {
    return GetProtoID(T::default_instance());
  }

  // The header's 15 bytes and back; none when there are fewer.
  static std::optional<ProtoHead> BytesToStuct(std::string_view bytes);
  static std::string StructToBytes(const ProtoHead& head);

  // The first address of a host, or an empty text.
  static std::string GetHostIP(const std::string& host);
};

}  // namespace KorvGame::Net
