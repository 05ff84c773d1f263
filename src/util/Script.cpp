/*
 * Binds the game's objects, protobuf messages and functions to Lua. Operations registered per
 * class become Lua closures, and C++ values cross over either as plain Lua values or as Handle
 * userdata, whose metatable looks up operations and message fields. ToHandle refuses a handle once
 * its object is gone, its call is over or its message was detached. Registration has to come
 * before Open for the global tables to hold it. Functions and tables kept by the game are registry
 * references, tied to one state by a generation number.
 */
#include "util/Script.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <lua.hpp>
#include <set>

#include "engine/Log.h"
#include "util/BaseCalls.h"
#include "util/HotfixTable.h"
#include "util/ScriptState.h"

namespace KorvGame::Script {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;

State sState;

// Says where in another message a sub-message sits, so that a handle to it can be checked before
// its pointer is followed. The chain through of leads outwards to the message that is no part
// itself.
struct Part {
  std::shared_ptr<const Part> of;  // where the whole is a part itself
  Message* whole;
  const FieldDescriptor* field;
  int index;  // at first; of a list
};

namespace {

constexpr char kHandle[] = "Handle", kFunction[] = "Function";

struct Offered {
  std::string_view signature;
  std::function<int(lua_State*)> run;
};
using ByName = std::map<std::string, Offered, std::less<>>;
struct Operations {
  const TypeTag* type;
  void* (*fromBindable)(Bindable*);
  ByName byName;
};
std::vector<Operations>& AllOperations() {
  static std::vector<Operations> all;
  return all;
}
// By class; see BaseCalls.h.
std::map<std::string, ByName>& AllBaseCalls() {
  static std::map<std::string, ByName> all;
  return all;
}
// Of the object's own class, else of one that it derives from.
const std::function<int(lua_State*)>* FindOperation(const Handle& handle, std::string_view name) {
  // An operation of the exact class wins at once. Otherwise the first registered class that the
  // object converts to and that has the name is remembered, while the search goes on for the exact
  // class. Handles without a type, such as parts of messages, find nothing here.
  const std::function<int(lua_State*)>* inherited = nullptr;
  Bindable* object = handle.type && handle.type->toBindable ? handle.type->toBindable(handle.object) : nullptr;
  for (auto& o : AllOperations()) {
    const bool own = handle.type && o.type == handle.type->type;
    if (!own && (inherited || !object || !o.fromBindable || !o.fromBindable(object))) continue;
    const auto it = o.byName.find(name);
    if (it == o.byName.end()) continue;
    if (own) return &it->second.run;
    inherited = &it->second.run;
  }
  return inherited;
}

// Runs our own code for a script. What it throws becomes the script's error, once everything here is cleaned up.
int Protected(lua_State* L, const auto& function) {
  // Stays negative when function throws, with the error text left on top of the stack. lua_error
  // never returns and may jump past destructors, so it is called outside the inner block, after
  // the exception object is gone and sState.L is back to the thread before.
  int results = -1;
  {
    lua_State* before = std::exchange(sState.L, L);
    try {
      results = function(L);
    } catch (const std::exception& e) {
      lua_pushstring(L, e.what());
    }
    sState.L = before;
  }
  return results >= 0 ? results : lua_error(L);
}

int CallFunction(lua_State* L) {
  return Protected(L, *static_cast<std::function<int(lua_State*)>*>(lua_touserdata(L, lua_upvalueindex(1))));
}

// ---- fields of messages ----

// Once a list or field is set anew, by the script or by the game, its old parts are gone.
bool IsThere(const Part& part, const Message* message) {
  // Checks from the outermost message inwards: if an outer part is gone, part.whole may point to
  // freed memory and must not be touched.
  if (part.of && !IsThere(*part.of, part.whole)) return false;
  const Reflection& r = *part.whole->GetReflection();
  if (!part.field->is_repeated())
    return r.HasField(*part.whole, part.field) && &r.GetMessage(*part.whole, part.field) == message;
  const auto stands = [&](int i) { return &r.GetRepeatedMessage(*part.whole, part.field, i) == message; };
  const int count = r.FieldSize(*part.whole, part.field);
  // The remembered index is only a first guess, as elements can shift. If element 2 became element
  // 1 after a removal, the loop still finds it by address.
  if (part.index < count && stands(part.index)) return true;
  for (int i = 0; i < count; ++i)
    if (stands(i)) return true;
  return false;
}

void PushField(lua_State* L, const Handle& of, const FieldDescriptor* field, int i) {
  Message* message = of.message;
  const Reflection& r = *message->GetReflection();
  const bool one = !field->is_repeated();
  switch (field->cpp_type()) {
#define KORV_FIELD(CPPTYPE, Name, push) \
  case FieldDescriptor::CPPTYPE:        \
    return push(L, one ? r.Get##Name(*message, field) : r.GetRepeated##Name(*message, field, i));
    KORV_FIELD(CPPTYPE_INT32, Int32, lua_pushinteger)
    KORV_FIELD(CPPTYPE_INT64, Int64, lua_pushinteger)
    KORV_FIELD(CPPTYPE_UINT32, UInt32, lua_pushinteger)
    KORV_FIELD(CPPTYPE_UINT64, UInt64, lua_pushinteger)
    KORV_FIELD(CPPTYPE_FLOAT, Float, lua_pushnumber)
    KORV_FIELD(CPPTYPE_DOUBLE, Double, lua_pushnumber)
    KORV_FIELD(CPPTYPE_BOOL, Bool, lua_pushboolean)
    KORV_FIELD(CPPTYPE_STRING, String, PushText)
    KORV_FIELD(CPPTYPE_ENUM, EnumValue, lua_pushinteger)
#undef KORV_FIELD
    case FieldDescriptor::CPPTYPE_MESSAGE: {
      // An unset message reads as nil, and asking first keeps MutableMessage from creating it
      // through a mere read.
      if (one && !r.HasField(*message, field)) return lua_pushnil(L);
      Message* part = one ? r.MutableMessage(message, field) : r.MutableRepeatedMessage(message, field, i);
      // The part shares the owner and call number of the whole: it keeps an owned whole alive, and
      // ends with the call when the whole was only lent.
      return PushHandle(L, {.owner = of.owner,
                            .message = part,
                            .part = std::make_shared<Part>(Part{of.part, message, field, i}),
                            .lentIn = of.lentIn});
    }
  }
}

// Sets a single field but appends to a list, so a caller replacing a list must begin with an empty
// one.
void SetField(lua_State* L, int index, Message* message, const FieldDescriptor* field) {
  const Reflection& r = *message->GetReflection();
  const bool one = !field->is_repeated();
  switch (field->cpp_type()) {
#define KORV_FIELD(CPPTYPE, Name, value) \
  case FieldDescriptor::CPPTYPE:         \
    return one ? r.Set##Name(message, field, value) : r.Add##Name(message, field, value);
    KORV_FIELD(CPPTYPE_INT32, Int32, int32_t(ToInteger(L, index)))
    KORV_FIELD(CPPTYPE_INT64, Int64, ToInteger(L, index))
    KORV_FIELD(CPPTYPE_UINT32, UInt32, uint32_t(ToInteger(L, index)))
    KORV_FIELD(CPPTYPE_UINT64, UInt64, uint64_t(ToInteger(L, index)))
    KORV_FIELD(CPPTYPE_FLOAT, Float, float(ToNumber(L, index)))
    KORV_FIELD(CPPTYPE_DOUBLE, Double, ToNumber(L, index))
    KORV_FIELD(CPPTYPE_BOOL, Bool, ToBool(L, index))
    KORV_FIELD(CPPTYPE_STRING, String, ToText(L, index))
    KORV_FIELD(CPPTYPE_ENUM, EnumValue, int(ToInteger(L, index)))
#undef KORV_FIELD
    case FieldDescriptor::CPPTYPE_MESSAGE:
      // A table merges into a message that is already there: fields it does not name keep their
      // values.
      ToMessage(L, index, one ? *r.MutableMessage(message, field) : *r.AddMessage(message, field));
  }
}

void SetWholeField(lua_State* L, int index, Message* message, const FieldDescriptor* field) {
  index = lua_absindex(L, index);
  if (lua_isnil(L, index)) return message->GetReflection()->ClearField(message, field);
  if (!field->is_repeated()) return SetField(L, index, message, field);
  // The new values may be parts of the old ones.
  std::unique_ptr<Message> fresh(message->New());
  // The list is built aside and swapped in whole. In m.items = {m.items[2]} the value is copied
  // while the old list still stands, and if a value throws, the message keeps its old list.
  if (lua_istable(L, index)) ForEach(L, index, [&](int, int value) { SetField(L, value, fresh.get(), field); });
  message->GetReflection()->SwapFields(message, fresh.get(), {field});
}

// ---- handles ----

Handle* Raw(lua_State* L, int index) {
  return static_cast<Handle*>(luaL_testudata(L, index, kHandle));
}

// Answers handle.key. The order matters: the extras table, then operations, then message fields,
// so an operation hides a field of the same name. An unknown key gives nil, while a dead handle
// raises an error.
int Index(lua_State* L) {
  return Protected(L, [](lua_State* L) {
    Handle* handle = ToHandle(L, 1);
    const std::string key = ToText(L, 2);
    if (!handle) throw std::invalid_argument("\"" + key + "\" of an object that is gone");
    if (handle->type && handle->type->extras && key == "LuaExtendtionDic")
      return handle->type->extras(handle->object)->Push(L), 1;
    if (auto* operation = FindOperation(*handle, key)) return PushFunction(L, *operation), 1;
    if (handle->message)
      if (auto* field = handle->message->GetDescriptor()->FindFieldByName(key)) {
        if (!field->is_repeated()) return PushField(L, *handle, field, 0), 1;
        // A list comes as a new table: adding to it leaves the message as it was until the table
        // is assigned back, though message elements in it are handles into the original.
        const int count = handle->message->GetReflection()->FieldSize(*handle->message, field);
        lua_createtable(L, count, 0);
        for (int i = 0; i < count; ++i) {
          PushField(L, *handle, field, i);
          lua_rawseti(L, -2, i + 1);
        }
        return 1;
      }
    return PushNil(L), 1;
  });
}

// Only fields of messages can be set; for other objects, dead handles and unknown names it throws,
// and Protected turns that into a Lua error.
int NewIndex(lua_State* L) {
  return Protected(L, [](lua_State* L) {
    Handle* handle = ToHandle(L, 1);
    const std::string key = ToText(L, 2);
    auto* field = handle && handle->message ? handle->message->GetDescriptor()->FindFieldByName(key) : nullptr;
    if (!field) throw std::invalid_argument("no field \"" + key + "\" to set");
    SetWholeField(L, 3, handle->message, field);
    return 0;
  });
}

// The Bindable comes first because one object pushed as two classes may have two different
// addresses.
const void* Identity(const Handle* handle) {
  if (!handle) return nullptr;
  return handle->checked ? handle->checked->Get() : handle->message ? handle->message : handle->object;
}

int Equal(lua_State* L) {
  lua_pushboolean(L, Identity(ToHandle(L, 1)) == Identity(ToHandle(L, 2)));
  return 1;
}

int Describe(lua_State* L) {
  Handle* handle = ToHandle(L, 1);
  if (handle && handle->message)
    PushText(L, handle->message->GetDescriptor()->full_name());
  else
    PushText(L, handle ? handle->type->type->name : "gone");
  return 1;
}

int Collect(lua_State* L) {
  // Lua frees the memory but runs no C++ destructor, so the owner is released here. Raw rather
  // than ToHandle, as a handle must be destroyed even when its object is gone.
  std::destroy_at(Raw(L, 1));
  return 0;
}

int CollectFunction(lua_State* L) {
  std::destroy_at(static_cast<std::function<int(lua_State*)>*>(lua_touserdata(L, 1)));
  return 0;
}

void NewMetatable(lua_State* L, const char* name, std::initializer_list<luaL_Reg> operations) {
  luaL_newmetatable(L, name);
  for (auto& [key, function] : operations) {
    lua_pushcfunction(L, function);
    lua_setfield(L, -2, key);
  }
  lua_pushboolean(L, false);
  lua_setfield(L, -2, "__metatable");  // out of the scripts' reach
  lua_pop(L, 1);
}

void PushOperations(lua_State* L, const ByName& operations) {
  lua_newtable(L);
  for (auto& [key, offered] : operations) {
    PushFunction(L, offered.run);
    lua_setfield(L, -2, key.c_str());
  }
}

}  // namespace

// ---- the state ----

void EnterCall() {
  // Numbers only rise, so calls stays sorted and ToHandle can use a binary search. They are not
  // reused, which keeps a handle from an ended call from passing as one of a new call.
  sState.calls.push_back(++sState.lastCall);
}
void LeaveCall() {
  sState.calls.pop_back();
}

void Open(lua_State* L) {
  sState.L = sState.main = L;
  // Registry numbers from an earlier state mean nothing in this one; raising the generation makes
  // their holders notice.
  ++sState.generation;
  NewMetatable(
      L, kHandle,
      {{"__index", Index}, {"__newindex", NewIndex}, {"__eq", Equal}, {"__tostring", Describe}, {"__gc", Collect}});
  NewMetatable(L, kFunction, {{"__gc", CollectFunction}});
  // These tables are filled once. An operation registered later is still found through a handle,
  // which searches AllOperations each time, but is absent here.
  for (auto& operations : AllOperations()) {
    PushOperations(L, operations.byName);
    lua_setglobal(L, ShortName(operations.type->name).c_str());
  }
  lua_newtable(L);
  for (auto& [name, calls] : AllBaseCalls()) {
    PushOperations(L, calls);
    lua_setfield(L, -2, name.c_str());
  }
  lua_setglobal(L, "base");
}

void Close() {
  // Runs the finalizers while main is still set, so Function objects held by closures can drop
  // their references; those destroyed later find main null and leave it.
  lua_close(sState.main);
  sState.L = sState.main = nullptr;
  ++sState.generation;
}

void AddOperation(const TypeTag& type, const char* name, std::string_view signature,
                  std::function<int(lua_State*)> operation, void* (*fromBindable)(Bindable*)) {
  auto& all = AllOperations();
  auto it = std::ranges::find(all, &type, &Operations::type);
  if (it == all.end()) it = all.insert(it, {&type, fromBindable, {}});
  it->byName[name] = {signature, std::move(operation)};
}

void AddBaseCall(const TypeTag& type, const char* name, std::string_view signature,
                 std::function<int(lua_State*)> call) {
  // name is captured as a bare pointer and must outlive the registration, as a literal does. The
  // pass stands until the call returns or throws.
  AllBaseCalls()[ShortName(type.name)][name] = {signature, [name, call = std::move(call)](lua_State* L) {
                                                  const HotfixPass pass(name);
                                                  return call(L);
                                                }};
}

std::string ListOperations() {
  std::set<std::string> lines;
  // "const std::string &" is a string for a script.
  const auto plain = [](std::string type) {
    // Applied in this order until none is left: "const std::basic_string<char> &" becomes "const
    // std::string &", then "const string &", "string &" and "string".
    for (auto& [word, instead] : {std::pair{"basic_string_view<char>", "string"},
                                  {"basic_string<char>", "string"},
                                  {"KorvGame::", ""},
                                  {"PB::Proto::", ""},
                                  {"std::", ""},
                                  {"const ", ""},
                                  {" &", ""},
                                  {" *", ""}})
      for (size_t at; (at = type.find(word)) != type.npos;) type.replace(at, std::string_view(word).size(), instead);
    return type;
  };
  const auto add = [&](const std::string& owner, const ByName& operations, const std::string& self) {
    for (auto& [name, offered] : operations) {
      // "bool (KorvGame::UserDataMgr::*)(int) const" becomes "UserDataMgr:IsSelf(int) -> bool".
      const std::string text(offered.signature);
      const size_t star = text.find("*)("), end = text.rfind(')');
      std::string given = self + plain(text.substr(star + 3, end - star - 3));
      // Without parameters "self, " loses its last two characters and leaves "self".
      if (given == self && !self.empty()) given.resize(self.size() - 2);
      lines.insert(owner + (text[star - 1] == ':' ? ":" : ".") + name + "(" + given + ") -> " +
                   plain(text.substr(0, text.rfind('(', star))));
    }
  };
  for (auto& o : AllOperations()) add(ShortName(o.type->name), o.byName, "");
  for (auto& [owner, calls] : AllBaseCalls())
    add(owner.ends_with('>') ? "base[\"" + owner + "\"]" : "base." + owner, calls, "self, ");
  std::string all;
  for (auto& line : lines) all += line + "\n";
  return all;
}

// Drops namespaces and keeps only the first template argument, itself shortened and without its
// own arguments: "A::B<C::D<E>>" gives "B<D>", and "A::Map<int, A::X>" gives "Map<int>".
std::string ShortName(std::string_view type) {
  const std::string_view whole = type.substr(0, type.find('<'));
  const size_t scope = whole.rfind("::");
  std::string name(scope == whole.npos ? whole : whole.substr(scope + 2));
  if (whole.size() == type.size()) return name;
  const std::string_view given = type.substr(whole.size() + 1);
  return name + "<" + ShortName(given.substr(0, given.find_first_of("<,>"))) + ">";
}

// ---- functions and tables kept by the game ----

Function::Function(lua_State* L, int index) : generation_(sState.generation) {
  lua_pushvalue(L, index);
  reference_ = luaL_ref(L, LUA_REGISTRYINDEX);
}

Function::~Function() {
  // In a newer state the same number may belong to something else, so only the state that gave it
  // gets it back.
  if (sState.main && generation_ == sState.generation) luaL_unref(sState.main, LUA_REGISTRYINDEX, reference_);
}

// Leaves the function on top of the stack of the returned thread, for arguments and Call to
// follow; null, with nothing pushed, once its state is closed or replaced.
lua_State* Function::Begin() const {
  if (!sState.L || generation_ != sState.generation) return nullptr;
  luaL_checkstack(sState.L, LUA_MINSTACK, nullptr);
  lua_rawgeti(sState.L, LUA_REGISTRYINDEX, reference_);
  return sState.L;
}

// Takes the function and its arguments off the stack. True leaves the results there; a failure is
// logged and leaves nothing. Handles lent during the call end with LeaveCall.
bool Function::Call(lua_State* L, int arguments, int results) {
  EnterCall();
  const int failed = lua_pcall(L, arguments, results, 0);
  LeaveCall();
  if (!failed) return true;
  Engine::Log::Error("Lua: " + ToText(L, -1));
  lua_pop(L, 1);
  return false;
}

// Runs the kept coroutine up to its next yield and tells whether there is more to come. False
// means it ended, failed, is no coroutine, or its state is gone.
bool Function::Resume() const {
  lua_State* L = Begin();
  if (!L) return false;
  lua_State* routine = lua_tothread(L, -1);
  int results = 0;
  bool isGoingOn = false;
  if (routine) {
    EnterCall();
    lua_State* before = std::exchange(sState.L, routine);
    const int state = lua_resume(routine, L, 0, &results);
    sState.L = before;
    LeaveCall();
    isGoingOn = state == LUA_YIELD;
    if (isGoingOn)
      lua_pop(routine, results);
    else if (state != LUA_OK)
      Engine::Log::Error("Lua: " + ToText(routine, -1));
  }
  lua_pop(L, 1);
  return isGoingOn;
}

Extras::~Extras() {
  if (reference_ && sState.main && generation_ == sState.generation)
    luaL_unref(sState.main, LUA_REGISTRYINDEX, reference_);
}

void Extras::Push(lua_State* L) {
  // Made when first asked for, and made anew in a new state, where the script's old entries are
  // gone with the old one.
  if (!reference_ || generation_ != sState.generation) {
    lua_newtable(L);
    reference_ = luaL_ref(L, LUA_REGISTRYINDEX);
    generation_ = sState.generation;
  }
  lua_rawgeti(L, LUA_REGISTRYINDEX, reference_);
}

// ---- single values ----

static int64_t ReadInteger(const Form& form, const void* value) {
  // Fills the low bytes, which must come first in memory, then for signed types shifts the sign
  // bit to the top and back. The byte 0xFF gives 255 as unsigned; as signed, unused is 56 and the
  // shifts yield -1.
  uint64_t number = 0;
  std::memcpy(&number, value, form.size);
  const int unused = 64 - 8 * form.size;
  return form.kind == Form::Signed ? int64_t(number << unused) >> unused : int64_t(number);
}

void PushNil(lua_State* L) {
  lua_pushnil(L);
}
void PushBool(lua_State* L, bool value) {
  lua_pushboolean(L, value);
}
void PushInteger(lua_State* L, int64_t value) {
  lua_pushinteger(L, value);
}
void PushNumber(lua_State* L, double value) {
  lua_pushnumber(L, value);
}
void PushText(lua_State* L, std::string_view value) {
  lua_pushlstring(L, value.data(), value.size());
}

void PushHandle(lua_State* L, Handle handle) {
  // Nothing keeps this object alive or can tell that it died, so the handle is bound to the
  // innermost running call. A part arrives with its whole's number and keeps it.
  if (!handle.owner && !handle.checked && !handle.lentIn)
    handle.lentIn = sState.calls.empty() ? 0 : sState.calls.back();
  new (lua_newuserdatauv(L, sizeof(Handle), 0)) Handle(std::move(handle));
  luaL_setmetatable(L, kHandle);
}

void PushAs(lua_State* L, const Form& form, const void* value) {
  auto as = [value]<class T>(std::type_identity<T>) -> const T& { return *static_cast<const T*>(value); };
  const Class* type = form.type;
  Handle handle{.type = type};
  switch (form.kind) {
    case Form::None:
      return lua_pushnil(L);
    case Form::Bool:
      return lua_pushboolean(L, as(std::type_identity<bool>()));
    case Form::Signed:
    case Form::Unsigned:
      return lua_pushinteger(L, ReadInteger(form, value));
    case Form::Float:
      return lua_pushnumber(L, form.size == 4 ? as(std::type_identity<float>()) : as(std::type_identity<double>()));
    case Form::Text:
      return PushText(L, as(std::type_identity<std::string>()));
    case Form::View:
      return PushText(L, as(std::type_identity<std::string_view>()));
    case Form::Letters:
      return (void)lua_pushstring(L, as(std::type_identity<const char*>()));
    case Form::Other:
      return form.push(L, value);
    case Form::Object:
      // The value is the object itself here, while for the pointer kinds below it holds the
      // object's address.
      handle.object = const_cast<void*>(value);
      break;
    case Form::Pointer:
    case Form::Owned:
      handle.object = as(std::type_identity<void*>());
      break;
    case Form::Shared:
      handle.owner = as(std::type_identity<std::shared_ptr<void>>());
      handle.object = handle.owner.get();
      break;
    case Form::Checked: {
      Bindable* object = as(std::type_identity<Ref<Bindable>>()).Get();
      if (!object) return lua_pushnil(L);
      handle.checked = object;  // all there is to it where the class is only declared
      if (type->fromBindable) handle.object = type->fromBindable(object);
      return PushHandle(L, std::move(handle));
    }
  }
  if (!handle.object) return lua_pushnil(L);
  if (type->toBindable) handle.checked = type->toBindable(handle.object);
  if (type->message) {
    handle.message = static_cast<Message*>(handle.object);  // generated classes begin with their one base
    if (form.isConst && !handle.owner) {                    // the script may keep it for longer than the call lasts
      std::shared_ptr<Message> copy(handle.message->New());
      copy->CopyFrom(*handle.message);
      // The original address must not stay in the handle: ToObject would prefer it to the copy.
      handle.object = nullptr;
      handle.message = copy.get();
      handle.owner = std::move(copy);
    }
  }
  PushHandle(L, std::move(handle));
}

// Tries the very class first, then equal message descriptors, then a conversion by way of Bindable
// for other classes. Null when none fits or the handle is dead.
void* ToObject(lua_State* L, int index, const Class& type) {
  Handle* handle = ToHandle(L, index);
  if (!handle) return nullptr;
  if (handle->object && handle->type->type == type.type) return handle->object;
  if (handle->message && type.message)  // a part of another message has no object of its own
    return handle->message->GetDescriptor() == type.message()->GetDescriptor() ? handle->message : nullptr;
  return handle->checked && type.fromBindable ? type.fromBindable(handle->checked->Get()) : nullptr;
}

// Writes a Lua value into a C++ one and tells whether it fitted. For Pointer and Checked, nil fits
// and gives null, while a wrong object also gives null but returns false.
bool Assign(lua_State* L, int index, const Form& form, void* value) {
  auto as = [value]<class T>(std::type_identity<T>) -> T& { return *static_cast<T*>(value); };
  switch (form.kind) {
    case Form::Bool:
      as(std::type_identity<bool>()) = ToBool(L, index);
      return true;
    case Form::Text:
      as(std::type_identity<std::string>()) = ToText(L, index);
      return true;
    case Form::Float:
      if (form.size == 4)
        as(std::type_identity<float>()) = float(ToNumber(L, index));
      else
        as(std::type_identity<double>()) = ToNumber(L, index);
      return true;
    case Form::Signed:
    case Form::Unsigned: {
      const int64_t number = ToInteger(L, index);
      // Higher bytes are cut off: 300 stored in one byte leaves 44.
      std::memcpy(value, &number, form.size);  // the low bytes come first
      return true;
    }
    case Form::Object:
      return form.type->message && ToMessage(L, index, as(std::type_identity<Message>()));
    case Form::Pointer:
      return (as(std::type_identity<void*>()) = ToObject(L, index, *form.type)) || IsNil(L, index);
    case Form::Checked: {
      const bool fits = ToObject(L, index, *form.type);
      as(std::type_identity<Ref<Bindable>>()) = fits ? *ToHandle(L, index)->checked : nullptr;
      return fits || IsNil(L, index);
    }
    case Form::Shared: {
      auto& shared = as(std::type_identity<std::shared_ptr<void>>());
      void* object = ToObject(L, index, *form.type);
      if (object && ToHandle(L, index)->owner) {
        // Shares the handle's ownership while pointing at the converted address. An object without
        // an owner does not get here, as nothing would keep it alive.
        shared = {ToHandle(L, index)->owner, object};
      } else if (form.type->message && lua_istable(L, index)) {
        std::shared_ptr<Message> made(form.type->message()->New());
        ToMessage(L, index, *made);
        shared = std::move(made);
      }
      return shared || IsNil(L, index);
    }
    default:
      if (!form.pull) return false;
      form.pull(L, index, value);
      return true;
  }
}

// Looks without converting or changing the value. Numbers and numeric strings pass for each other,
// as Lua converts them; a table counts as a message without a look at its fields.
bool Fits(lua_State* L, int index, const Form& form) {
  switch (form.kind) {
    case Form::Bool:
      return true;
    case Form::Signed:
    case Form::Unsigned:
    case Form::Float:
      return lua_isnumber(L, index);
    case Form::Text:
    case Form::View:
    case Form::Letters:
      return lua_isstring(L, index);
    case Form::Pointer:
    case Form::Owned:
    case Form::Shared:
    case Form::Checked:
      if (lua_isnil(L, index)) return true;
      [[fallthrough]];
    case Form::Object:
      return ToObject(L, index, *form.type) || (form.type->message && lua_istable(L, index));
    default:
      return lua_istable(L, index) || lua_isfunction(L, index);
  }
}

void PushFunction(lua_State* L, std::function<int(lua_State*)> function) {
  // The function lives in a userdata that the closure holds as upvalue, so its destructor runs
  // when Lua collects that userdata.
  new (lua_newuserdatauv(L, sizeof(function), 0)) std::function<int(lua_State*)>(std::move(function));
  luaL_setmetatable(L, kFunction);
  lua_pushcclosure(L, CallFunction, 1);
}

void PushTable(lua_State* L) {
  lua_newtable(L);
}
void Append(lua_State* L) {
  lua_rawseti(L, -2, lua_Integer(lua_rawlen(L, -2)) + 1);
}
void SetEntry(lua_State* L) {
  lua_rawset(L, -3);
}
void PushEntry(lua_State* L, int index, std::string_view key) {
  // Exactly one value is pushed on each path, nil for anything but a table, so callers can pop one
  // without asking.
  index = lua_absindex(L, index);
  if (!lua_istable(L, index)) return lua_pushnil(L);
  PushText(L, key);
  lua_rawget(L, index);
}
void PushEntry(lua_State* L, int index, int key) {
  lua_istable(L, index) ? void(lua_rawgeti(L, index, key)) : lua_pushnil(L);
}
void Pop(lua_State* L, int count) {
  lua_pop(L, count);
}
int Top(lua_State* L) {
  return lua_gettop(L);
}

bool IsNil(lua_State* L, int index) {
  return lua_isnoneornil(L, index);
}
bool IsTable(lua_State* L, int index) {
  return lua_istable(L, index);
}
bool IsFunction(lua_State* L, int index) {
  return lua_isfunction(L, index);
}
bool ToBool(lua_State* L, int index) {
  return lua_toboolean(L, index);
}
int64_t ToInteger(lua_State* L, int index) {
  int whole = 0;
  const lua_Integer value = lua_tointegerx(L, index, &whole);
  if (whole) return value;
  const double number = lua_tonumber(L, index);  // a fraction loses what is behind the point
  // 2.7 gives 2 and -2.7 gives -2. Numbers from 9.2e18 on, just inside the 64-bit range, and NaN
  // give 0, as casting what does not fit is undefined.
  return std::abs(number) < 9.2e18 ? int64_t(number) : 0;
}
double ToNumber(lua_State* L, int index) {
  return lua_tonumber(L, index);
}

std::string ToText(lua_State* L, int index) {
  size_t size = 0;
  // ForEach depends on this as well: lua_next fails when the key it left on the stack was turned
  // into text.
  lua_pushvalue(L, index);  // reading a number as text would change it in its place
  const char* text = lua_tolstring(L, -1, &size);
  std::string copy(text ? text : "", size);
  lua_pop(L, 1);
  return copy;
}

const char* KeepText(lua_State* L, int index) {
  // Nodes of a set stay put, so the pointer is good until the program ends, and equal texts share
  // one entry.
  static std::set<std::string> kept;
  return kept.insert(ToText(L, index)).first->c_str();
}

// A checked reference decides alone. Otherwise an owner, or a call still running, must vouch for
// the object, and only then is a part looked up in its whole, since that lookup reads the whole.
Handle* ToHandle(lua_State* L, int index) {
  Handle* handle = Raw(L, index);
  if (!handle) return nullptr;
  if (handle->checked) return *handle->checked ? handle : nullptr;
  if (!handle->owner && !std::ranges::binary_search(sState.calls, handle->lentIn)) return nullptr;
  return !handle->part || IsThere(*handle->part, handle->message) ? handle : nullptr;
}

// entry gets absolute stack positions and must leave the stack as high as it found it. For {10,
// 20, x = 1} it sees 1 and 10, 2 and 20, then "x" and 1.
void ForEach(lua_State* L, int index, const std::function<void(int key, int value)>& entry) {
  index = lua_absindex(L, index);
  // A list keeps its order; what is left comes as it likes.
  const lua_Integer size = lua_Integer(lua_rawlen(L, index));
  for (lua_Integer i = 1; i <= size; ++i) {
    lua_pushinteger(L, i);
    lua_rawgeti(L, index, i);
    entry(lua_gettop(L) - 1, lua_gettop(L));
    lua_pop(L, 2);
  }
  lua_pushnil(L);
  while (lua_next(L, index)) {
    const bool listed = lua_isinteger(L, -2) && lua_tointeger(L, -2) >= 1 && lua_tointeger(L, -2) <= size;
    if (!listed) entry(lua_gettop(L) - 1, lua_gettop(L));
    // The key stays, for lua_next to go on from.
    lua_pop(L, 1);
  }
}

// Copies a message of the same type whole, or sets just the fields a table names. An unknown name
// throws, and the fields set before it stay set.
bool ToMessage(lua_State* L, int index, Message& message) {
  if (Handle* handle = ToHandle(L, index)) {
    if (!handle->message || handle->message->GetDescriptor() != message.GetDescriptor()) return false;
    message.CopyFrom(*handle->message);
    return true;
  }
  if (!lua_istable(L, index)) return false;
  ForEach(L, index, [&](int key, int value) {
    const std::string name = ToText(L, key);
    auto* field = message.GetDescriptor()->FindFieldByName(name);
    if (!field) throw std::invalid_argument(message.GetDescriptor()->full_name() + " has no field \"" + name + "\"");
    SetWholeField(L, value, &message, field);
  });
  return true;
}

}  // namespace KorvGame::Script
