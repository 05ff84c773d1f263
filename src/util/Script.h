#pragma once
// How values cross between the game and its scripts. Numbers, texts, lists, maps, pairs ({first, second}) and points
// ({x = 1, y = 2}) are copied; objects, messages and records cross as handles that know when their object is gone. What
// has no form of its own crosses as a handle too, good for nothing but being handed back, and only until the call that
// lent it ends.

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/Delegate.h"
#include "util/TypeName.h"

struct lua_State;
namespace google::protobuf {
class Message;
}

namespace KorvGame::Script {

using google::protobuf::Message;

// A table in which scripts keep values of their own for an object. Made when they first ask for it.
class Extras {
 public:
  Extras() = default;
  Extras(const Extras&) {}
  Extras& operator=(const Extras&) { return *this; }
  ~Extras();
  void Push(lua_State* L);

 private:
  int reference_ = 0, generation_ = 0;
};

// What scripts need to know of a class, as data: every HOTFIX line needs it, and code would be made in every file.
struct Class {
  const TypeTag* type;
  Bindable* (*toBindable)(void*) = nullptr;    // objects of the scene, managers, controllers
  void* (*fromBindable)(Bindable*) = nullptr;  // none when it is of another class
  const Message* (*message)() = nullptr;       // an empty one of that class
  Extras* (*extras)(void*) = nullptr;
};

struct Part;  // where a part of a message stands in it

// An object in a script's hands.
struct Handle {
  const Class* type = nullptr;
  void* object = nullptr;                // of that class
  std::shared_ptr<void> owner;           // keeps a record for as long as the script does
  std::optional<Ref<Bindable>> checked;  // reads as none once the object is gone
  Message* message = nullptr;            // its fields are read and written by name
  std::shared_ptr<const Part> part;      // none for a whole one
  uint64_t lentIn = 0;  // what is neither owned nor checked is gone when this call into the scripts ends
};

// A function of a script, to be called back later.
class Function {
 public:
  Function(lua_State* L, int index);
  Function(const Function&) = delete;
  ~Function();
  // Pushes the function; none when the scripts are gone. Call runs it with what was pushed since; what it throws is
  // logged, and false.
  lua_State* Begin() const;
  static bool Call(lua_State* L, int arguments, int results);
  // Goes on with a coroutine that was kept in place of a function; false when it has ended.
  bool Resume() const;

 private:
  int reference_, generation_;
};

// ---- one value of each form; defined beside the interpreter ----
void PushNil(lua_State* L);
void PushBool(lua_State* L, bool value);
void PushInteger(lua_State* L, int64_t value);
void PushNumber(lua_State* L, double value);
void PushText(lua_State* L, std::string_view value);
void PushHandle(lua_State* L, Handle handle);
void PushFunction(lua_State* L, std::function<int(lua_State*)> function);
void PushTable(lua_State* L);
void Append(lua_State* L);    // the value on top goes to the end of the table below it
void SetEntry(lua_State* L);  // the key and value on top go into the table below them
void PushEntry(lua_State* L, int index, std::string_view key);  // of a table; nil where there is none
void PushEntry(lua_State* L, int index, int key);
void Pop(lua_State* L, int count = 1);
int Top(lua_State* L);  // the last one's index

bool IsNil(lua_State* L, int index);
bool IsTable(lua_State* L, int index);
bool IsFunction(lua_State* L, int index);
bool ToBool(lua_State* L, int index);
int64_t ToInteger(lua_State* L, int index);  // 0 for what is none
double ToNumber(lua_State* L, int index);
std::string ToText(lua_State* L, int index);
const char* KeepText(lua_State* L, int index);              // a text that stays
Handle* ToHandle(lua_State* L, int index);                  // none for what is none, or for an object that is gone
bool ToMessage(lua_State* L, int index, Message& message);  // from another message, or from a table of its fields
void ForEach(lua_State* L, int index, const std::function<void(int key, int value)>& entry);

// ---- which form a type has ----
template <class T>
concept Complete = requires {
  sizeof(T);
};
template <class T>
concept Text = std::is_convertible_v<const T&, std::string_view>;
template <class T>
concept AMessage = Complete<T> && std::is_convertible_v<T*, Message*>;
template <class T>
concept ABindable = Complete<T> && std::is_convertible_v<T*, Bindable*>;
template <class T>
concept Polymorphic = Complete<T> && std::is_polymorphic_v<T>;
template <class T>
concept Range = requires(const T& r) {
  r.begin() != r.end();
  *r.begin();
}
&&!std::is_same_v<std::remove_cvref_t<decltype(*std::declval<const T&>().begin())>, T>;
template <class T>
concept Map = Range<T> && requires(T& r) {
  r.begin()->first;
  r[r.begin()->first];
};
template <class T>
concept Pair = std::is_same_v<T, std::pair<typename T::first_type, typename T::second_type>>;
// Nothing but x, y and perhaps z.
template <class T>
concept Flat = requires(T& t) {
  t.x, t.y;
}
&&sizeof(T) == 2 * sizeof(T::x);
template <class T>
concept Deep = requires(T& t) {
  t.x, t.y, t.z;
}
&&sizeof(T) == 3 * sizeof(T::x);
template <class T>
concept Point = std::is_trivially_copyable_v<T> &&(Flat<T> || Deep<T>);
// What can be made from a script's value and handed to a function that takes an A.
template <class A>
concept Fetchable = Complete<std::decay_t<A>> && std::is_move_constructible_v<std::decay_t<A>>;

template <class T>
struct Signature {};
template <class R, class... A>
struct Signature<Delegate<R(A...)>> {
  using Result = R;
};

// Pointers of the smart kinds.
template <class T>
struct Inner {};

template <class T>
void Push(lua_State* L, const T& value);
template <class T>
T Pull(lua_State* L, int index);

// ---- to the script ----

template <class T>
constexpr Class MakeClass() {
  Class c{&kTypeTag<T>};
  if constexpr (ABindable<T>) c.toBindable = [](void* object) -> Bindable* { return static_cast<T*>(object); };
  if constexpr (Polymorphic<T> && !AMessage<T>)  // perhaps another base of such an object
    c.fromBindable = [](Bindable* object) -> void* { return dynamic_cast<T*>(object); };
  if constexpr (AMessage<T> && requires { T::default_instance(); })
    c.message = []() -> const Message* { return &T::default_instance(); };
  if constexpr (requires(T & t) { t.LuaExtendtionDic; })
    c.extras = [](void* object) -> Extras* { return &static_cast<T*>(object)->LuaExtendtionDic; };
  return c;
}
template <class T>
inline constexpr Class kClass = MakeClass<T>();

// How a value of a type lies in memory.
struct Form {
  enum Kind : uint8_t {
    None,
    Bool,
    Signed,
    Unsigned,
    Float,
    Text,
    View,
    Letters,
    Pointer,
    Owned,  // a pointer that scripts can look at, and not set
    Shared,
    Checked,
    Object,
    Other
  };
  Kind kind = None;
  uint8_t size = 0;
  bool isConst = false;  // the object, not the pointer to it
  const Class* type = nullptr;
  void (*push)(lua_State*, const void*) = nullptr;
  void (*pull)(lua_State*, int index, void* to) = nullptr;  // none where a script can't make one
};
constexpr bool IsObject(Form::Kind kind) {
  return kind == Form::Pointer || kind == Form::Owned || kind == Form::Shared || kind == Form::Checked;
}
void PushAs(lua_State* L, const Form& form, const void* value);
// Sets the value from the script's; false where it has none that fits.
bool Assign(lua_State* L, int index, const Form& form, void* value);
// Whether what the script gave is of that form.
bool Fits(lua_State* L, int index, const Form& form);
void* ToObject(lua_State* L, int index, const Class& type);
template <class T>
struct Inner<std::shared_ptr<T>> {
  using Type = T;
  static constexpr Form::Kind kind = Form::Shared;
};
template <class T>
struct Inner<std::unique_ptr<T>> {
  using Type = T;
  static constexpr Form::Kind kind = Form::Owned;
};
template <class T>
struct Inner<Ref<T>> {
  using Type = T;
  static constexpr Form::Kind kind = Form::Checked;
};

template <class T>
constexpr Form FormOfObject(Form::Kind kind) {
  using U = std::remove_cv_t<T>;
  if constexpr (std::is_function_v<U> || std::is_void_v<U>)
    return {};
  else
    return {kind, 0, std::is_const_v<T>, &kClass<U>};
}

// Calls with the script's values from the given place on, and pushes the result. Says how many results there are.
template <class R, class... A, class F>
int CallWith(lua_State* L, int first, F&& call);

template <class R, class... A>
void PushDelegate(lua_State* L, const Delegate<R(A...)>& call) {
  if constexpr ((Fetchable<A> && ...))
    PushFunction(L, [call](lua_State* L) { return CallWith<R, A...>(L, 1, call); });
  else
    PushNil(L);
}

template <class T>
void PushRange(lua_State* L, const void* from) {
  PushTable(L);
  for (const auto& entry : *static_cast<const T*>(from)) {
    if constexpr (Map<T>) {
      Push(L, entry.first);
      Push(L, entry.second);
      SetEntry(L);
    } else {
      Push(L, entry);
      Append(L);
    }
  }
}

template <class T>
void PushPlain(lua_State* L, const void* from) {
  const T& value = *static_cast<const T*>(from);
  PushTable(L);
  const auto add = [L](const auto& key, const auto& entry) {
    Push(L, key);
    Push(L, entry);
    SetEntry(L);
  };
  if constexpr (Pair<T>) {
    add(1, value.first);
    add(2, value.second);
  } else {
    add(std::string_view("x"), value.x);
    add(std::string_view("y"), value.y);
    if constexpr (Deep<T>) add(std::string_view("z"), value.z);
  }
}

template <class T>
void PullInto(lua_State* L, int index, void* to) {
  *static_cast<T*>(to) = Pull<T>(L, index);
}
template <class T>
constexpr auto Puller() -> void (*)(lua_State*, int, void*) {
  if constexpr (std::is_const_v<T> || !std::is_default_constructible_v<T> || !std::is_copy_assignable_v<T>)
    return nullptr;
  else
    return PullInto<T>;
}

template <class T, class C = std::remove_const_t<T>>
constexpr Form MakeForm() {
  if constexpr (!Complete<C>)
    return FormOfObject<T>(Form::Object);
  else if constexpr (std::is_same_v<C, bool>)
    return {Form::Bool};
  else if constexpr (std::is_enum_v<C>)
    return MakeForm<std::underlying_type_t<C>>();
  else if constexpr (std::is_integral_v<C>)
    return {std::is_signed_v<C> ? Form::Signed : Form::Unsigned, sizeof(C)};
  else if constexpr (std::is_floating_point_v<C>)
    return {Form::Float, sizeof(C)};
  else if constexpr (std::is_same_v<C, const char*> || std::is_same_v<C, char*>)
    return {Form::Letters};
  else if constexpr (std::is_pointer_v<C>)
    return FormOfObject<std::remove_pointer_t<C>>(Form::Pointer);
  else if constexpr (std::is_same_v<C, std::string>)
    return {Form::Text};
  else if constexpr (std::is_same_v<C, std::string_view>)
    return {Form::View};
  else if constexpr (requires { Inner<C>::kind; })
    return FormOfObject<typename Inner<C>::Type>(Inner<C>::kind);
  else if constexpr (requires { typename Signature<C>::Result; })
    return {.kind = Form::Other,
            .push = [](lua_State* L, const void* from) { PushDelegate(L, *static_cast<const C*>(from)); },
            .pull = Puller<T>()};
  else if constexpr (requires(const C& c) { c.has_value(), c.value(); })
    return {.kind = Form::Other,
            .push =
                [](lua_State* L, const void* from) {
                  auto& value = *static_cast<const C*>(from);
                  value.has_value() ? Push(L, value.value()) : PushNil(L);
                },
            .pull = Puller<T>()};
  else if constexpr (Pair<C> || Point<C>)
    return {.kind = Form::Other, .push = PushPlain<C>, .pull = Puller<T>()};
  else if constexpr (Range<C> && !AMessage<C> && !ABindable<C>)
    return {.kind = Form::Other, .push = PushRange<C>, .pull = Puller<T>()};
  else if constexpr (!std::is_class_v<C>)
    return {};
  else
    return FormOfObject<T>(Form::Object);
}
template <class T>
inline constexpr Form kForm = MakeForm<T>();

template <class T>
void Push(lua_State* L, const T& value) {
  PushAs(L, kForm<const T>, std::addressof(value));
}

// ---- from the script ----
template <class T>
T* PullObject(lua_State* L, int index) {
  return static_cast<T*>(ToObject(L, index, kClass<std::remove_cv_t<T>>));
}

template <class R, class... A>
Delegate<R(A...)> PullDelegate(lua_State* L, int index, Delegate<R(A...)>*) {
  if (!IsFunction(L, index)) return {};
  return [function = std::make_shared<Function>(L, index)](A... values) -> R {
    lua_State* now = function->Begin();
    if (!now) return R();
    (Push<std::remove_cvref_t<A>>(now, values), ...);
    if constexpr (std::is_void_v<R>) {
      Function::Call(now, sizeof...(A), 0);
    } else {
      if (!Function::Call(now, sizeof...(A), 1)) return R();
      R result = Pull<R>(now, -1);
      Pop(now);
      return result;
    }
  };
}

template <class T>
T PullEntry(lua_State* L, int index, auto key) {
  PushEntry(L, index, key);
  T entry = Pull<T>(L, Top(L));
  Pop(L);
  return entry;
}

// What the script gave as a T; a default value where it gave something else.
template <class T>
T Pull(lua_State* L, int index) {
  if constexpr (std::is_same_v<T, const char*> || std::is_same_v<T, std::string_view>) {
    return KeepText(L, index);
  } else if constexpr (requires { typename Signature<T>::Result; }) {
    return PullDelegate(L, index, static_cast<T*>(nullptr));
  } else if constexpr (Pair<T>) {
    return {PullEntry<typename T::first_type>(L, index, 1), PullEntry<typename T::second_type>(L, index, 2)};
  } else if constexpr (!std::is_default_constructible_v<T>) {
    throw std::invalid_argument("a script can't make a " + std::string(TypeName<T>()));
  } else {
    T value{};
    if constexpr (requires { value = std::optional<typename T::value_type>(); }) {
      if (!IsNil(L, index)) value = Pull<typename T::value_type>(L, index);
    } else if constexpr (kForm<T>.kind != Form::Other) {
      if constexpr (kForm<T>.kind != Form::Object || AMessage<T>)
        Assign(L, index, kForm<T>, &value);
      else if constexpr (std::is_trivially_copyable_v<T>)
        if (T* object = PullObject<T>(L, index)) value = *object;
    } else if constexpr (Point<T>) {
      value.x = PullEntry<decltype(T::x)>(L, index, "x");
      value.y = PullEntry<decltype(T::y)>(L, index, "y");
      if constexpr (Deep<T>) value.z = PullEntry<decltype(T::z)>(L, index, "z");
    } else if constexpr (Map<T> && requires { value[value.begin()->first] = std::move(value.begin()->second); }) {
      if (IsTable(L, index))
        ForEach(L, index, [&](int key, int entry) {
          using K = std::remove_const_t<decltype(value.begin()->first)>;
          value[Pull<K>(L, key)] = Pull<std::remove_cvref_t<decltype(value.begin()->second)>>(L, entry);
        });
    } else if constexpr (requires { value.push_back(std::move(*value.begin())); }) {
      if (IsTable(L, index))
        ForEach(L, index, [&](int, int entry) {
          value.push_back(Pull<std::remove_cvref_t<decltype(*value.begin())>>(L, entry));
        });
    }
    return value;
  }
}

// Where the script's value for a parameter lies.
struct Argument {
  lua_State* L;
  int index;
};

// A value that is kept for the script until it is known what it shall be.
using Kept = Function;
template <class T>
bool Take(const Kept& given, T& value) {
  lua_State* L = given.Begin();
  if (!L) return false;
  bool isTaken = true;
  if constexpr (kForm<T>.kind != Form::Other)
    isTaken = Assign(L, Top(L), kForm<T>, &value);
  else
    value = Pull<T>(L, Top(L));
  Pop(L);
  return isTaken;
}

// What is given for a parameter: a value made from the script's, or for a reference the very object.
template <class A, class T = std::decay_t<A>>
struct Given {
  explicit Given(const Argument& a) : value(Pull<T>(a.L, a.index)) {}
  A Get() { return static_cast<A&&>(value); }
  T value;
};
template <class A, class T>
requires(std::is_reference_v<A> && !AMessage<T> && kForm<T>.kind == Form::Object) struct Given<A, T> {
  explicit Given(const Argument& a) : object(PullObject<T>(a.L, a.index)) {
    if (!object) throw std::invalid_argument("no " + std::string(TypeName<T>()));
  }
  A Get() { return static_cast<A&&>(*object); }
  T* object;
};

template <class R, class... A, class F>
int CallWith(lua_State* L, int first, F&& call) {
  return [&]<size_t... I>(std::index_sequence<I...>) {
    std::tuple<Given<A>...> values{Argument{L, first + int(I)}...};
    if constexpr (std::is_void_v<R>) {
      call(std::get<I>(values).Get()...);
      return 0;
    } else {
      Push<std::remove_cvref_t<R>>(L, call(std::get<I>(values).Get()...));
      return 1;
    }
  }
  (std::index_sequence_for<A...>());
}

// ---- what scripts may call ----
// The signature, "bool (KorvGame::UserDataMgr::*)(int)", is for who writes scripts.
void AddOperation(const TypeTag& type, const char* name, std::string_view signature,
                  std::function<int(lua_State*)> operation, void* (*fromBindable)(Bindable*) = nullptr);
// All of it, a line each.
std::string ListOperations();

// Makes a class's operations known to scripts, from the class's own file:
//   static const auto kScript = Script::Expose<UserDataMgr>("Instance", &UserDataMgr::Instance)("IsSelf", ...);
// In a script: UserDataMgr.Instance():IsSelf(5). What a class offers, those that derive from it have too.
template <class T>
class Expose {
 public:
  template <class M>
  Expose(const char* name, M operation) {
    (*this)(name, operation);
  }
  template <class M>
  const Expose& operator()(const char* name, M operation) const {
    Add(name, operation);
    return *this;
  }

 private:
  template <class R, class C, class... A>
  static void Add(const char* name, R (C::*operation)(A...)) {
    AddMember<R, A...>(name, operation);
  }
  template <class R, class C, class... A>
  static void Add(const char* name, R (C::*operation)(A...) const) {
    AddMember<R, A...>(name, operation);
  }
  template <class R, class... A>
  static void Add(const char* name, R (*operation)(A...)) {
    AddOperation(kTypeTag<T>, name, TypeName<decltype(operation)>(),
                 [operation](lua_State* L) { return CallWith<R, A...>(L, 1, operation); });
  }
  template <class R, class... A>
  static void AddMember(const char* name, auto operation) {
    const auto call = [operation](lua_State* L) {
      T* self = PullObject<T>(L, 1);
      if (!self) throw std::invalid_argument("no " + std::string(TypeName<T>()));
      return CallWith<R, A...>(L, 2, [&](A... a) -> R { return (self->*operation)(static_cast<A&&>(a)...); });
    };
    AddOperation(kTypeTag<T>, name, TypeName<decltype(operation)>(), call, MakeClass<T>().fromBindable);
  }
};

}  // namespace KorvGame::Script
