/*
 * Converts between protobuf messages and JSON by reflection, with no code for single message
 * types. Write walks the fields of a message and calls itself for nested ones; Read walks the keys
 * of an object and goes through ReadValue, which calls Read again for nested messages. WithType
 * picks the accessors for plain values. The first value that doesn't fit ends the whole reading
 * with false.
 */
#include "net/Json.h"

#include <nlohmann/json.hpp>

#include "net/FieldAccess.h"
#include "util/Hotfix.h"

namespace KorvGame::Net {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using Json = nlohmann::ordered_json;

Json Write(const Message& record) {
  auto* reflection = record.GetReflection();
  auto* type = record.GetDescriptor();
  Json object = Json::object();
  for (int i = 0; i < type->field_count(); ++i) {
    auto* field = type->field(i);
    // The key is made even for an unset field. The reference holds only until the next key is
    // added, which may move the object's storage, so each turn finishes with it.
    Json& value = object[field->name()];
    const bool isMessage = field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
    if (field->is_repeated()) {
      value = Json::array();
      for (int n = reflection->FieldSize(record, field), k = 0; k < n; ++k)
        if (isMessage)
          value.push_back(Write(reflection->GetRepeatedMessage(record, field, k)));
        else
          WithType(field, [&](auto access) {
            value.push_back((reflection->*access.item)(record, field, k));
            return true;
          });
    } else if (field->has_presence() && !reflection->HasField(record, field) &&
               (isMessage || field->cpp_type() == FieldDescriptor::CPPTYPE_STRING)) {
      // Only texts and messages become null. An unset number or bool is written with its default,
      // and an empty list as [].
      value = nullptr;
    } else if (isMessage) {
      value = Write(reflection->GetMessage(record, field));
    } else {
      WithType(field, [&](auto access) {
        value = (reflection->*access.get)(record, field);
        return true;
      });
    }
  }
  return object;
}

template <class T>
bool Fits(const Json& value) {
  if constexpr (std::is_same_v<T, std::string>)
    return value.is_string();
  else if constexpr (std::is_same_v<T, bool>)
    return value.is_boolean();
  else if constexpr (std::is_floating_point_v<T>)
    return value.is_number();
  else
    return value.is_number_unsigned() ? std::in_range<T>(value.get<uint64_t>())
                                      : value.is_number_integer() && std::in_range<T>(value.get<int64_t>());
}

bool Read(const Json& object, Message* record, UnknownKeys unknown);

// One value into a field, or one more into its list.
bool ReadValue(const Json& value, Message* record, const FieldDescriptor* field, UnknownKeys unknown) {
  auto* reflection = record->GetReflection();
  const bool isList = field->is_repeated();
  if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE)
    return Read(value, isList ? reflection->AddMessage(record, field) : reflection->MutableMessage(record, field),
                unknown);
  return WithType(field, [&](auto access) {
    using T = std::remove_cvref_t<decltype(access.fallback)>;
    if (!Fits<T>(value)) return false;
    (reflection->*(isList ? access.add : access.set))(record, field, value.template get<T>());
    return true;
  });
}

bool Read(const Json& object, Message* record, UnknownKeys unknown) {
  if (!object.is_object()) return false;
  for (auto& [key, value] : object.items()) {
    auto* field = record->GetDescriptor()->FindFieldByName(key);
    if (!field && unknown == UnknownKeys::Refuse) return false;
    // A null leaves the field unset, which mirrors Write. Inside a list a null is no such gap: it
    // fits no type and makes the reading fail.
    if (!field || value.is_null()) continue;
    if (!field->is_repeated()) {
      if (!ReadValue(value, record, field, unknown)) return false;
      continue;
    }
    if (!value.is_array()) return false;
    for (auto& item : value)
      if (!ReadValue(item, record, field, unknown)) return false;
  }
  return true;
}

}  // namespace

std::string ToJson(const Message& record) {
  HOTFIX(record);
  // Bytes that aren't UTF-8 become replacement characters; without that option dump would throw.
  return Write(record).dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool FromJson(std::string_view text, Message* record, UnknownKeys unknown) {
  HOTFIX(text, record, unknown);
  // Cleared first, because Read only sets and appends: old list items would otherwise stay in
  // front of the new ones.
  record->Clear();
  const Json json = Json::parse(text, nullptr, /*allow_exceptions=*/false);
  return !json.is_discarded() && Read(json, record, unknown);
}

}  // namespace KorvGame::Net
