/*
 * Turns valid protobuf messages and frame heads into faulty ones, by draws from one seeded
 * generator. Spoil decides whether a message is hit at all; SpoilFields then walks its fields by
 * reflection, calls itself for the records inside and lets SpoilValue overwrite single values. As
 * all draws share chance_, the same faults come back only when the same calls are made in the same
 * order on the same contents.
 */
#include "services/Spoiler.h"

#include <limits>

namespace KorvGame::Services {

using google::protobuf::Message;

Spoiler::Spoiler(int seed) : seed_(seed), chance_(seed) {
  constexpr Rarity kRarities[] = {{1, 60, 200}, {3, 6, 30}, {1, 20, 100}, {8, 3, 60}, {2, 10, 100}};
  // The columns are message, field and frame. Seed 7 takes row 2: every message, one value in 20,
  // one frame in 100. Taken as unsigned, a negative seed still gives a valid row.
  rarity_ = kRarities[unsigned(seed) % std::size(kRarities)];
}

void Spoiler::Spoil(Message& message) {
  if (OneIn(rarity_.message)) SpoilFields(message);
}

void Spoiler::Spoil(Net::ProtoHead& head) {
  if (OneIn(2 * rarity_.frame)) head.ErrorCode = Number(head.ErrorCode);
  if (OneIn(2 * rarity_.frame)) head.ServerTime = Number(head.ServerTime);
}

int Spoiler::Copies() {
  // With a frame rarity of 30, about 29 frames in 30 go once; the other is lost or doubled, with
  // even odds.
  return !OneIn(rarity_.frame) ? 1 : OneIn(2) ? 0 : 2;
}

void Spoiler::SpoilFields(Message& message) {
  const auto* access = message.GetReflection();
  for (int f = 0; f < message.GetDescriptor()->field_count(); ++f) {
    const Field* field = message.GetDescriptor()->field(f);
    const bool isList = field->is_repeated(), isRecord = field->cpp_type() == Field::CPPTYPE_MESSAGE;
    const int count = isList ? access->FieldSize(message, field) : access->HasField(message, field);
    if (!count) {  // what these services never say, another server may
      // Four times as rare as a change to a value that is there: with 6, one absent field in 24.
      // An absent record stays absent, as SpoilValue leaves records alone.
      if (!isList && OneIn(4 * rarity_.field)) SpoilValue(message, field, 0);
      continue;
    }
    if (OneIn(3 * rarity_.field)) {
      access->ClearField(&message, field);
      continue;
    }
    if (isList && OneIn(rarity_.field)) {
      // MergeFrom appends to lists, so a copy stripped of its other fields doubles just this one:
      // a, b becomes a, b, a, b.
      const std::unique_ptr<Message> again(message.New());
      again->CopyFrom(message);
      std::vector<const Field*> others;
      access->ListFields(*again, &others);
      for (const Field* other : others)
        if (other != field) access->ClearField(again.get(), other);
      message.MergeFrom(*again);
    }
    // The count is from before the doubling, so the appended half keeps its values.
    for (int i = 0; i < count; ++i)
      if (isRecord)
        SpoilFields(isList ? *access->MutableRepeatedMessage(&message, field, i)
                           : *access->MutableMessage(&message, field));
      else if (OneIn(rarity_.field))
        SpoilValue(message, field, i);
  }
}

// The last two look right: a count, a kind or an id that exists, but not here.
template <class T>
T Spoiler::Number(T right) {
  constexpr int kUnknownId = 987654;
  using Limits = std::numeric_limits<T>;
  // For an unsigned T the second is the same as the maximum. A right value of 7 gives 8 and 14 at
  // the end.
  const T numbers[] = {0, T(-1), T(kUnknownId), Limits::max(), Limits::lowest(), T(right + 1), T(right * 2)};
  return numbers[chance_() % std::size(numbers)];
}

void Spoiler::SpoilValue(Message& message, const Field* field, int index) {
  using Access = google::protobuf::Reflection;
  const Access& access = *message.GetReflection();
  // Picks the accessor for lists or for single fields, so the cases below name both. The index
  // matters for lists only.
  const auto set = [&](auto one, auto inList, auto value) {
    field->is_repeated() ? (access.*inList)(&message, field, index, value) : (access.*one)(&message, field, value);
  };
  const auto number = [&](auto one, auto inList) {
    return Number(field->is_repeated() ? (access.*inList)(message, field, index) : (access.*one)(message, field));
  };
  switch (field->cpp_type()) {
    case Field::CPPTYPE_INT32:
      return set(&Access::SetInt32, &Access::SetRepeatedInt32, number(&Access::GetInt32, &Access::GetRepeatedInt32));
    case Field::CPPTYPE_UINT32:
      return set(&Access::SetUInt32, &Access::SetRepeatedUInt32,
                 number(&Access::GetUInt32, &Access::GetRepeatedUInt32));
    case Field::CPPTYPE_INT64:
      return set(&Access::SetInt64, &Access::SetRepeatedInt64, number(&Access::GetInt64, &Access::GetRepeatedInt64));
    case Field::CPPTYPE_UINT64:
      return set(&Access::SetUInt64, &Access::SetRepeatedUInt64,
                 number(&Access::GetUInt64, &Access::GetRepeatedUInt64));
    case Field::CPPTYPE_FLOAT:
      return set(&Access::SetFloat, &Access::SetRepeatedFloat, number(&Access::GetFloat, &Access::GetRepeatedFloat));
    case Field::CPPTYPE_DOUBLE:
      return set(&Access::SetDouble, &Access::SetRepeatedDouble,
                 number(&Access::GetDouble, &Access::GetRepeatedDouble));
    case Field::CPPTYPE_BOOL:
      return set(&Access::SetBool, &Access::SetRepeatedBool, OneIn(2));
    case Field::CPPTYPE_STRING:
      return set(&Access::SetString, &Access::SetRepeatedString, Text());
    // Enums and records stay as they are.
    default:
      return;
  }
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
