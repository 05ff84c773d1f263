#include "services/Spoiler.h"

namespace KorvGame::Services {

using google::protobuf::Message;

void Spoiler::Spoil(Message& message) {
  if (OneIn(3)) SpoilFields(message);
}

int Spoiler::Copies() {
  return !OneIn(30) ? 1 : OneIn(2) ? 0 : 2;
}

void Spoiler::SpoilFields(Message& message) {
  const auto* access = message.GetReflection();
  std::vector<const Field*> fields;
  access->ListFields(message, &fields);
  for (const Field* field : fields) {
    const bool isList = field->is_repeated(), isRecord = field->cpp_type() == Field::CPPTYPE_MESSAGE;
    // Without a required field the whole message is dropped unread, which would try nothing else.
    if (OneIn(field->is_required() ? 400 : 16)) {
      access->ClearField(&message, field);
      continue;
    }
    if (isList && isRecord && OneIn(8))
      access->AddMessage(&message, field)->CopyFrom(access->GetRepeatedMessage(message, field, 0));
    for (int i = 0; i < (isList ? access->FieldSize(message, field) : 1); ++i)
      if (isRecord)
        SpoilFields(isList ? *access->MutableRepeatedMessage(&message, field, i)
                           : *access->MutableMessage(&message, field));
      else if (OneIn(6))
        SpoilValue(message, field, i);
  }
}

void Spoiler::SpoilValue(Message& message, const Field* field, int index) {
  using Access = google::protobuf::Reflection;
  const auto set = [&](auto one, auto inList, auto value) {
    const Access* access = message.GetReflection();
    field->is_repeated() ? (access->*inList)(&message, field, index, value) : (access->*one)(&message, field, value);
  };
  switch (field->cpp_type()) {
    case Field::CPPTYPE_INT32:
      return set(&Access::SetInt32, &Access::SetRepeatedInt32, int32_t(Number(false)));
    case Field::CPPTYPE_UINT32:
      return set(&Access::SetUInt32, &Access::SetRepeatedUInt32, uint32_t(Number(false)));
    case Field::CPPTYPE_INT64:
      return set(&Access::SetInt64, &Access::SetRepeatedInt64, Number(true));
    case Field::CPPTYPE_UINT64:
      return set(&Access::SetUInt64, &Access::SetRepeatedUInt64, uint64_t(Number(true)));
    case Field::CPPTYPE_FLOAT:
      return set(&Access::SetFloat, &Access::SetRepeatedFloat, float(Number(true)));
    case Field::CPPTYPE_DOUBLE:
      return set(&Access::SetDouble, &Access::SetRepeatedDouble, double(Number(true)));
    case Field::CPPTYPE_BOOL:
      return set(&Access::SetBool, &Access::SetRepeatedBool, OneIn(2));
    case Field::CPPTYPE_STRING:
      return set(&Access::SetString, &Access::SetRepeatedString, Text());
    default:
      return;
  }
}

int64_t Spoiler::Number(bool isWide) {
  constexpr int kUnknownId = 987654;
  const int64_t numbers[] = {0, -1, kUnknownId, isWide ? INT64_MAX : INT32_MAX, isWide ? INT64_MIN : INT32_MIN};
  return numbers[chance_() % std::size(numbers)];
}

std::string Spoiler::Text() {
  const std::string texts[] = {"",
                               std::string(900, 'W'),
                               "[b][ff0000][url=1:2]open [-][-][/b",
                               "{0} {7} {x} }{",
                               "\xff\xc3 broken \xe2\x82",
                               "../|,;:\n\n<000><999>"};
  return texts[chance_() % std::size(texts)];
}

}  // namespace KorvGame::Services
