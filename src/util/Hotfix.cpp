#include "util/Hotfix.h"

#include <lua.hpp>
#include <map>
#include <thread>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include "util/HotfixTable.h"
#include "util/ScriptState.h"

// The linker's names for where the slots begin and end.
extern "C" [[gnu::weak, gnu::visibility("hidden")]] KorvGame::HotfixSlot __start_hotfix_slots[], __stop_hotfix_slots[];

namespace KorvGame {
namespace {

struct Replacement {
  std::string owner;       // "UserDataMgr", or more of its full name
  std::string parameters;  // "(int)"; empty for every operation of the name
  int function;            // in the script's registry
};

std::map<std::string, std::vector<Replacement>, std::less<>> sReplacements;  // by the operation's own name
int sGeneration = 1;
std::thread::id sMainThread;

// A signature taken apart: "int KorvGame::Lord::Wound(int, bool &) const". Of a template's operation "given" is the
// template's first type: "static T *KorvGame::Singleton<KorvGame::Lord>::Instance() [T = KorvGame::Lord]".
struct Operation {
  std::string_view owner, name, parameters, given;
  std::string_view heir{};  // the class that a template was made for, when it calls that Self
};

std::string_view FirstType(std::string_view list) {
  return list.substr(0, list.find_first_of(",>]"));
}

Operation TakeApart(std::string_view signature) {
  const auto [begin, open] = PartsOf(signature);
  size_t close = open;
  for (int brackets = 0; close < signature.size(); ++close) {
    if (signature[close] == '(') ++brackets;
    if (signature[close] == ')' && --brackets == 0) break;
  }
  const std::string_view whole = signature.substr(begin, open - begin);
  Operation operation{.name = whole, .parameters = signature.substr(open, close + 1 - open)};
  const size_t scope = whole.rfind("::");
  if (scope == whole.npos) return operation;
  operation.name = whole.substr(scope + 2);
  operation.owner = whole.substr(0, scope);
  if (operation.owner.ends_with('>')) {
    operation.given = FirstType(whole.substr(whole.find('<') + 1));
    operation.owner = whole.substr(0, whole.find('<'));
  }
  if (operation.name == "HotfixMade") {  // in place of the constructor
    operation.owner = FirstType(signature.substr(signature.find("T = ", close) + 4));
    operation.name = operation.owner.substr(operation.owner.rfind("::") + 2);
    operation.parameters = "()";
  }
  constexpr std::string_view kSelf = "Self = ";
  if (const size_t at = signature.find(kSelf, close); at != signature.npos)
    operation.heir = FirstType(signature.substr(at + kSelf.size()));
  return operation;
}

// Scripts write "(const std::string&)" with whatever blanks they like.
bool SameParameters(std::string a, std::string b) {
  std::erase(a, ' ');
  std::erase(b, ' ');
  return a == b;
}

// Whether "Lord" or "City::Lord" names KorvGame::City::Lord.
bool Names(std::string_view name, std::string_view whole) {
  return whole.ends_with(name) && (whole.size() == name.size() || whole[whole.size() - name.size() - 1] == ':');
}
// Whether a class has an operation itself, besides the one that it inherits.
bool HasOwn(std::string_view owner, std::string_view name) {
  const std::string whole = " " + std::string(owner) + "::" + std::string(name) + "(";
  return std::any_of(__start_hotfix_slots, __stop_hotfix_slots, [&](const HotfixSlot& slot) {
    return std::string_view(slot.Signature()).find(whole) != std::string_view::npos;
  });
}

// "Singleton" stands for all of them, "Singleton<Lord>" for one.
bool Names(std::string_view name, const Operation& operation) {
  const size_t bracket = name.find('<');
  if (bracket == name.npos)
    return Names(name, operation.owner) || (Names(name, operation.heir) && !HasOwn(operation.heir, operation.name));
  const std::string_view given = name.substr(bracket + 1, name.size() - bracket - 2);
  return Names(name.substr(0, bracket), operation.owner) && Names(given, operation.given);
}

bool IsFor(const Replacement& replacement, const Operation& operation) {
  return Names(replacement.owner, operation) &&
         (replacement.parameters.empty() || SameParameters(replacement.parameters, std::string(operation.parameters)));
}

bool FitsAnySlot(const Replacement& replacement, std::string_view name) {
  return std::any_of(__start_hotfix_slots, __stop_hotfix_slots, [&](const HotfixSlot& slot) {
    const std::string_view signature = slot.Signature();
    if (signature.find(name) == signature.npos) return false;  // which is soon said
    const Operation operation = TakeApart(signature);
    return operation.name == name && IsFor(replacement, operation);
  });
}

// Which parameters the operation sets for its caller: "(int, bool&)" gives {false, true}.
std::vector<bool> ByReference(std::string_view parameters) {
  std::vector<bool> list;
  if (parameters.size() <= 2) return list;
  parameters = parameters.substr(1, parameters.size() - 2);
  int depth = 0;
  for (size_t begin = 0, i = 0; i <= parameters.size(); ++i) {
    const char c = i < parameters.size() ? parameters[i] : ',';
    depth += (c == '<' || c == '(') - (c == '>' || c == ')');
    if (c != ',' || depth) continue;
    std::string_view one = parameters.substr(begin, i - begin);
    one.remove_prefix(std::min(one.size(), one.find_first_not_of(' ')));
    list.push_back(one.ends_with('&') && !one.ends_with("&&") && !one.starts_with("const "));
    begin = i + 1;
  }
  return list;
}

std::string_view sPassed;  // see HotfixPass

// What the last replacement gave, until HotfixGiven takes it.
struct {
  const char* signature;
  bool isMissing;
} sGiven;

const char kOwn = 0;  // its address is what scripts know as "own"

}  // namespace

// ---- the table of replacements ----

void HotfixTable::Begin() {
  sMainThread = std::this_thread::get_id();
}

void* HotfixTable::Own() {
  return const_cast<char*>(&kOwn);
}

void HotfixTable::Set(std::string owner, std::string_view operation, int function) {
  const size_t bracket = std::min(operation.find('('), operation.size());
  Replacement fresh{std::move(owner), std::string(operation.substr(bracket)), function};
  const std::string name(operation.substr(0, bracket));
  if (function && !FitsAnySlot(fresh, name))
    Engine::Log::Error("There is no " + fresh.owner + "." + name + fresh.parameters + " to replace");
  auto& list = sReplacements[name];
  std::erase_if(list, [&](auto& old) { return old.owner == fresh.owner && old.parameters == fresh.parameters; });
  if (function) list.push_back(std::move(fresh));
  std::erase_if(sReplacements, [](auto& entry) { return entry.second.empty(); });
  ++sGeneration;
  HotfixSlot::sActive = !sReplacements.empty();
}

void HotfixTable::Clear() {
  HotfixSlot::sActive = false;
  sReplacements.clear();
  ++sGeneration;
}

HotfixPass::HotfixPass(std::string_view operation) {
  sPassed = operation;
}
HotfixPass::~HotfixPass() {
  sPassed = {};
}

// ---- a slot ----

bool HotfixSlot::Lookup() {
  std::atomic_thread_fence(std::memory_order_acquire);  // what Begin wrote before the first replacement
  if (std::this_thread::get_id() != sMainThread) return false;
  if (!sPassed.empty() && TakeApart(signature_).name == sPassed) {
    sPassed = {};
    return false;
  }
  if (generation_ == sGeneration) return replacement_;
  generation_ = sGeneration;
  replacement_ = 0;
  const Operation operation = TakeApart(signature_);
  if (auto it = sReplacements.find(operation.name); it != sReplacements.end())
    for (auto& one : it->second)
      if (IsFor(one, operation)) replacement_ = one.function;
  return replacement_;
}

bool RunHotfix(HotfixSlot& slot, const Script::Form* const* forms, const void* const* arguments, int count) {
  lua_State* L = Script::sState.L;
  const int top = lua_gettop(L);
  luaL_checkstack(L, count + LUA_MINSTACK, nullptr);
  Script::EnterCall();
  lua_rawgeti(L, LUA_REGISTRYINDEX, slot.Replacement());
  for (int i = 0; i < count; ++i) Script::PushAs(L, *forms[i], arguments[i]);
  const bool ran = lua_pcall(L, count, LUA_MULTRET, 0) == LUA_OK;
  if (!ran) Engine::Log::Error("Replacement of " + std::string(slot.Signature()) + ": " + Script::ToText(L, -1));
  if (!ran || lua_touserdata(L, top + 1) == &kOwn) {
    lua_settop(L, top);
    Script::LeaveCall();
    return false;
  }
  // Further results are for the arguments by reference, in their order. The object itself is no parameter.
  const auto byReference = ByReference(TakeApart(slot.Signature()).parameters);
  const int self = count - int(byReference.size());
  int result = top + 1 + (HotfixKindOf(slot.Signature()) != HotfixKind::Void);
  for (size_t i = 0; i < byReference.size() && result <= lua_gettop(L); ++i)
    if (const int at = int(i) + self; byReference[i] && at >= 0 && at < count)
      result += Script::Assign(L, result, *forms[at], const_cast<void*>(arguments[at]));
  sGiven = {slot.Signature(), lua_gettop(L) == top};
  lua_settop(L, top + 1);  // HotfixGiven takes it and leaves the call
  return true;
}

HotfixGiven::HotfixGiven() : L(Script::sState.L), signature_(sGiven.signature), isMissing_(sGiven.isMissing) {}

HotfixGiven::~HotfixGiven() {
  lua_pop(L, 1);
  Script::LeaveCall();
}

bool HotfixGiven::Fits(const Script::Form& form) const {
  return !isMissing_ && Script::Fits(L, -1, form);
}

void HotfixGiven::Refuse(bool needsObject, const char* why) {
  if (isMissing_) why = "it has no result";
  Engine::Log::Error("Replacement of " + std::string(signature_) + ": " + why);
  if (needsObject) throw HotfixNoObject();
  lua_pop(L, 1);
  lua_pushnil(L);
}

void KeepThisFrame(std::shared_ptr<void> value) {
  Engine::App::Get().CallNextFrame([value] {});
}

namespace {
Engine::Routine GoOn(std::shared_ptr<Script::Function> routine) {
  while (routine->Resume()) co_await Engine::NextFrame{};
}
}  // namespace

Engine::Routine HotfixRoutine() {
  struct Given : HotfixGiven {
    auto Keep() { return std::make_shared<Script::Function>(L, -1); }
  };
  return GoOn(Given().Keep());
}

}  // namespace KorvGame
