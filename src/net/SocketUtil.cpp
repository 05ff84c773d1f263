/*
 * Turns messages into frames and back. NetSerialize encodes a normalized copy of the message and
 * puts the header before it; NetDeserialize splits a frame into header and raw body, and
 * Deserialize parses such a body. Put and Take hold the byte order, while StructToBytes and
 * BytesToStuct must list the header's fields in the same order. Encoding and parsing are partial,
 * so protobuf itself doesn't object to missing required fields.
 */
#include "net/SocketUtil.h"

#include <arpa/inet.h>
#include <netdb.h>

#include "net/FieldAccess.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame::Net {
namespace {

using google::protobuf::FieldDescriptor;

// Sets the required fields that are missing and clears the optional ones that say nothing.
void Normalize(Message* message) {
  auto* reflection = message->GetReflection();
  auto* type = message->GetDescriptor();
  for (int i = 0; i < type->field_count(); ++i) {
    auto* field = type->field(i);
    bool isMessage = field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
    if (field->is_repeated()) {
      if (isMessage)
        for (int n = reflection->FieldSize(*message, field), k = 0; k < n; ++k)
          Normalize(reflection->MutableRepeatedMessage(message, field, k));
    } else if (isMessage) {
      // MutableMessage creates a required message that is missing, and the recursion then fills
      // its own required fields. An optional one that is absent stays absent.
      if (field->is_required() || reflection->HasField(*message, field))
        Normalize(reflection->MutableMessage(message, field));
    } else if (reflection->HasField(*message, field) != field->is_required()) {
      // Two cases get here: a required field that is missing takes the fallback, and an optional
      // one that is present is cleared if it equals the fallback. With a fallback of 0, an
      // optional 0 is therefore not written, while a required one is.
      WithType(field, [&](auto access) {
        if (field->is_required())
          (reflection->*access.set)(message, field, access.fallback);
        else if ((reflection->*access.get)(*message, field) == access.fallback)
          reflection->ClearField(message, field);
        return true;
      });
    }
  }
}

template <class... Fields>
void Put(std::string* out, Fields... fields) {
  auto put = [out](auto value) {
    // The highest byte goes first: an int16_t of 300 is 0x012C and goes out as 01, then 2C.
    auto bits = std::make_unsigned_t<decltype(value)>(value);
    for (int shift = int(sizeof(value)) * 8 - 8; shift >= 0; shift -= 8) out->push_back(char(bits >> shift));
  };
  (put(fields), ...);
}

template <class... Fields>
void Take(const char* in, Fields&... fields) {
  auto take = [&in](auto& value) {
    std::make_unsigned_t<std::remove_reference_t<decltype(value)>> bits = 0;
    // There is no length check here, so the caller must make sure of enough bytes. 01 and 2C give
    // 1 * 256 + 44 = 300. The uint8_t cast keeps bytes from 0x80 up from spreading their sign.
    for (size_t i = 0; i < sizeof(value); ++i) bits = decltype(bits)(bits << 8 | uint8_t(*in++));
    value = std::remove_reference_t<decltype(value)>(bits);
  };
  (take(fields), ...);
}

}  // namespace

bool EncodeMessage(const Message& message, std::string* bytes) {
  HOTFIX(message, bytes);
  std::unique_ptr<Message> copy(message.New());
  copy->CopyFrom(message);
  Normalize(copy.get());
  return copy->SerializePartialToString(bytes);
}

bool DecodeMessage(std::string_view bytes, Message* message) {
  HOTFIX(bytes, message);
  return bytes.size() <= INT32_MAX && message->ParsePartialFromArray(bytes.data(), int(bytes.size()));
}

std::string SocketUtil::NetSerialize(const Message& message, int id, int userId) {
  HOTFIX(message, id, userId);
  const auto body = Serialize(message);
  if (!body) return {};
  if (body->size() > ProtoHead::kLargestBody) {
    Debuger::LogError("{0} is too long for a frame: {1} bytes", message.GetDescriptor()->name(), body->size());
    return {};
  }
  // A body of 100 bytes gives a PackageLen of 115; the largest, 32752, gives 32767, the most that
  // int16_t holds.
  ProtoHead head{.PackageLen = int16_t(ProtoHead::kSize + body->size()), .ProtoID = int16_t(id), .UserID = userId};
  return StructToBytes(head) + *body;
}

PackageInfo SocketUtil::NetDeserialize(std::string_view frame) {
  HOTFIX(frame);
  ProtoHead head = BytesToStuct(frame).value_or(ProtoHead());
  // The min keeps substr from throwing on a frame shorter than the header; such a frame yields a
  // default header and an empty body.
  return {head.ProtoID, head, std::string(frame.substr(std::min(frame.size(), ProtoHead::kSize)))};
}

std::optional<std::string> SocketUtil::Serialize(const Message& message) {
  HOTFIX(message);
  std::string bytes;
  // A message with no field to write encodes to zero bytes, which is valid, so a failure is told
  // by nullopt and not by an empty string.
  if (EncodeMessage(message, &bytes)) return bytes;
  Debuger::LogError("Protobuf Serialize {0} Fail", message.GetDescriptor()->name());
  return std::nullopt;
}

bool SocketUtil::Deserialize(std::string_view body, Message* message) {
  HOTFIX(body, message);
  if (DecodeMessage(body, message)) return true;
  Debuger::LogError("Protobuf Deserialize {0} Fail", message->GetDescriptor()->name());
  return false;
}

int SocketUtil::GetProtoID(const Message& message) {
  HOTFIX(message);
  auto* def = message.GetDescriptor()->FindEnumTypeByName("DEF");
  if (auto* id = def ? def->FindValueByName("ID") : nullptr) return id->number();
  Debuger::Log("Can't Find " + message.GetDescriptor()->name() + " DEF ID");
  return -1;
}

std::optional<ProtoHead> SocketUtil::BytesToStuct(std::string_view bytes) {
  HOTFIX(bytes);
  if (bytes.size() < ProtoHead::kSize) return std::nullopt;
  ProtoHead head;
  Take(bytes.data(), head.PackageLen, head.ProtoID, head.Transaction, head.UserID, head.ErrorCode, head.ServerTime);
  return head;
}

std::string SocketUtil::StructToBytes(const ProtoHead& head) {
  HOTFIX(head);
  std::string bytes;
  Put(&bytes, head.PackageLen, head.ProtoID, head.Transaction, head.UserID, head.ErrorCode, head.ServerTime);
  return bytes;
}

std::string SocketUtil::GetHostIP(const std::string& host) {
  HOTFIX(host);
  // The address family stays open, so the first result may be IPv4 or IPv6. The lookup blocks the
  // calling thread.
  addrinfo wanted{.ai_socktype = SOCK_STREAM}, *found = nullptr;
  if (int error = getaddrinfo(host.c_str(), nullptr, &wanted, &found)) {
    Debuger::LogError("GetHost Error HostPath=>{0} ErrorInfo=>{1}", host, gai_strerror(error));
    return {};
  }
  char text[NI_MAXHOST] = "";
  if (found) getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
  freeaddrinfo(found);
  return text;
}

}  // namespace KorvGame::Net
