#pragma once
// The fields of any message, each by its own type. For .cpp files.

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

namespace KorvGame::Net {

template <class Get, class Item, class Set, class Add, class Value>
struct FieldAccess {
  Get get;
  Item item;  // of a list
  Set set;
  Add add;
  Value fallback;
};

// Calls f(access) for a field that is no message and gives what f gives. Enumerations are int32 in our schema.
template <class F>
bool WithType(const google::protobuf::FieldDescriptor* field, F f) {
  using google::protobuf::FieldDescriptor;
  using google::protobuf::Reflection;
  switch (field->cpp_type()) {
#define KORV_FIELD(TYPE, Name, type)                                                                     \
  case FieldDescriptor::CPPTYPE_##TYPE:                                                                  \
    return f(FieldAccess{&Reflection::Get##Name, &Reflection::GetRepeated##Name, &Reflection::Set##Name, \
                         &Reflection::Add##Name, field->default_value_##type()})
    KORV_FIELD(INT32, Int32, int32_t);
    KORV_FIELD(INT64, Int64, int64_t);
    KORV_FIELD(UINT32, UInt32, uint32_t);
    KORV_FIELD(UINT64, UInt64, uint64_t);
    KORV_FIELD(FLOAT, Float, float);
    KORV_FIELD(DOUBLE, Double, double);
    KORV_FIELD(BOOL, Bool, bool);
    KORV_FIELD(STRING, String, string);
#undef KORV_FIELD
    default:
      return false;
  }
}

}  // namespace KorvGame::Net
