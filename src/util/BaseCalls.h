#pragma once
// What the replacement of an overridden operation may have to call: the operation as the base class has it. The base
// class names it in its own file:
//
//   KORV_BASE_CALL(UIFullScreen, OnCloseBtnClick)
//
// and a script hands it the object that it was given itself:
//
//   hotfix("WorkerWindow", "OnCloseBtnClick", function(self) base.UIFullScreen.OnCloseBtnClick(self) end)
//
// That runs the operation's own body, even if it is replaced itself.

#include "util/Script.h"

namespace KorvGame::Script {

// "Singleton<TimeDataMgr>": a class's name without namespaces; of what a template was given only the first.
std::string ShortName(std::string_view type);

void AddBaseCall(const TypeTag& type, const char* name, std::string_view signature,
                 std::function<int(lua_State*)> call);

// Templates, whose objects have no class in common, say under which name scripts find them.
template <class T, class R, class C, class... A, class F>
bool AddBaseCall(const char* name, R (C::*)(A...), F call, const TypeTag& type = kTypeTag<T>) {
  AddBaseCall(type, name, TypeName<R (*)(A...)>(), [call](lua_State* L) {
    T* self = PullObject<T>(L, 1);
    if (!self) throw std::invalid_argument("no " + std::string(TypeName<T>()));
    return CallWith<R, A...>(L, 2, [&](A... a) -> R { return call(*self, static_cast<A&&>(a)...); });
  });
  return true;
}
template <class T, class R, class C, class... A, class F>
bool AddBaseCall(const char* name, R (C::*)(A...) const, F call) {
  return AddBaseCall<T>(name, static_cast<R (C::*)(A...)>(nullptr), call);
}

}  // namespace KorvGame::Script

// A call that names the class runs its operation, whatever the object's own class has made of it.
#define KORV_BASE_CALL(Class, Name)                                                                   \
  [[maybe_unused]] static const bool kBaseCall##Class##Name = ::KorvGame::Script::AddBaseCall<Class>( \
      #Name, &Class::Name,                                                                            \
      [](Class& self, auto&&... a) -> decltype(auto) { return self.Class::Name(static_cast<decltype(a)>(a)...); });
