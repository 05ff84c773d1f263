#pragma once
// JSON as the login service speaks it: a record is a proto2 message, its keys are the field names, in order,
// enumerations are numbers, and a text that was never set is null.

#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace KorvGame::Net {

std::string ToJson(const google::protobuf::Message& record);
// False, with nothing of use in the record, when the text is no object of its class: as a rule also for a key that it
// doesn't have.
enum class UnknownKeys { Refuse, Skip };
bool FromJson(std::string_view text, google::protobuf::Message* record, UnknownKeys unknown = UnknownKeys::Refuse);

}  // namespace KorvGame::Net
