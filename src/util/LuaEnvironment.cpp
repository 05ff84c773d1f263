/*
 * Sets up a Lua state with a chosen part of the standard libraries and the game's own functions,
 * and runs chunks in it. The constructor opens the libraries, builds "package" and "require", then
 * adds the hotfix and message functions. DoString runs a chunk; when that chunk requires a module,
 * Require asks the loaders for its text, runs it and keeps the result. Functions here that throw
 * C++ exceptions are pushed through Script::PushFunction, while those that raise Lua errors are
 * registered directly.
 */
#include "util/LuaEnvironment.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <lua.hpp>
#include <stdexcept>

#include "engine/Log.h"
#include "util/HotfixTable.h"
#include "util/Script.h"
#include "util/ScriptState.h"

namespace KorvGame {
namespace {

// May run a script's __tostring, which can raise an error; Print therefore calls it through
// lua_pcall.
int Describe(lua_State* L) {
  luaL_tolstring(L, 1, nullptr);
  return 1;
}

// The texts are made in calls of their own: an error in one must not leap over what stands here.
int Print(lua_State* L) {
  std::string line;
  for (int i = 1, count = lua_gettop(L); i <= count; ++i) {
    lua_pushcfunction(L, Describe);
    lua_pushvalue(L, i);
    const bool failed = lua_pcall(L, 1, 1, 0);
    const std::string text = Script::ToText(L, -1);
    if (failed) throw std::runtime_error(text);
    line += (i > 1 ? "\t" : "") + text;
    lua_pop(L, 1);
  }
  Engine::Log::Info(line);
  return 0;
}

// load(text, name, mode, environment): source text only.
int Load(lua_State* L) {
  size_t size = 0;
  const char* text = luaL_checklstring(L, 1, &size);
  if (luaL_loadbufferx(L, text, size, luaL_optstring(L, 2, "load"), "t") != LUA_OK) {
    // The error message is on top already; nil goes beneath it, so the script gets nil and then
    // the message.
    lua_pushnil(L);
    lua_insert(L, -2);
    return 2;
  }
  if (!lua_isnone(L, 4)) {
    lua_pushvalue(L, 4);
    lua_setupvalue(L, -2, 1);
  }
  return 1;
}

// hotfix(class, operation, function or nil)
int Hotfix(lua_State* L) {
  const char* owner = luaL_checkstring(L, 1);
  const char* operation = luaL_checkstring(L, 2);
  // 0 stands for no replacement; luaL_ref gives no 0 for a function.
  int function = 0;
  if (!lua_isnoneornil(L, 3)) {
    luaL_checktype(L, 3, LUA_TFUNCTION);
    lua_pushvalue(L, 3);
    function = luaL_ref(L, LUA_REGISTRYINDEX);
  }
  HotfixTable::Set(owner, operation, function);
  return 0;
}

// new(class, fields): a message.
int NewMessage(lua_State* L) {
  using namespace google::protobuf;
  const std::string name = "KorvGame.PB.Proto." + Script::ToText(L, 1);
  auto* descriptor = DescriptorPool::generated_pool()->FindMessageTypeByName(name);
  if (!descriptor) throw std::invalid_argument("no message " + name);
  // The pointer owns the message at once, so it is freed if filling it from the table throws.
  std::shared_ptr<Message> made(MessageFactory::generated_factory()->GetPrototype(descriptor)->New());
  Script::ToMessage(L, 2, *made);
  Script::PushHandle(L, {.owner = made, .message = made.get()});
  return 1;
}

// ---- LuaExtention ----

// Whether there is no object, or one that is gone.
int IsNull(lua_State* L) {
  // nil and a userdata without a living object give true; a table or a number gives false.
  lua_pushboolean(L, lua_isnoneornil(L, 1) || (lua_isuserdata(L, 1) && !Script::ToHandle(L, 1)));
  return 1;
}

int SetItem(lua_State* L) {
  // Makes key and value the top two entries, as lua_settable needs; a missing value becomes nil,
  // which clears the key of a plain table.
  lua_settop(L, 3);
  lua_settable(L, 1);
  return 0;
}

// CreateArray("int", 5): that many values of nothing.
int CreateArray(lua_State* L) {
  const std::string type = Script::ToText(L, 1);
  int isNumber = 0;
  // Caps the length at 1048576. Zero or less gives an empty table.
  const auto length = std::min<lua_Integer>(lua_tointegerx(L, 2, &isNumber), 1 << 20);
  if (!isNumber) throw std::invalid_argument("no length");
  lua_newtable(L);
  for (lua_Integer i = 1; i <= length; ++i) {
    if (type == "bool")
      lua_pushboolean(L, false);
    else if (type == "string")
      lua_pushliteral(L, "");
    else
      lua_pushinteger(L, 0);
    lua_rawseti(L, -2, i);
  }
  return 1;
}

int CreateList(lua_State* L) {
  lua_newtable(L);
  return 1;
}

// CreateArray isn't listed because it throws; the constructor adds it by Script::PushFunction.
constexpr luaL_Reg kExtention[] = {
    {"IsNull", IsNull}, {"SetItem", SetItem}, {"CreateList", CreateList}, {nullptr, nullptr}};

// Of the standard libraries, what can't reach files, processes or compiled chunks.
void OpenLibraries(lua_State* L) {
  const luaL_Reg libraries[] = {{LUA_GNAME, luaopen_base},          {LUA_STRLIBNAME, luaopen_string},
                                {LUA_TABLIBNAME, luaopen_table},    {LUA_MATHLIBNAME, luaopen_math},
                                {LUA_COLIBNAME, luaopen_coroutine}, {LUA_UTF8LIBNAME, luaopen_utf8}};
  // Each call sets the global, enters the library in the registry's loaded table and leaves it on
  // the stack, which is emptied afterwards.
  for (auto& [name, open] : libraries) luaL_requiref(L, name, open, 1);
  lua_settop(L, 0);
  for (const char* name : {"dofile", "loadfile"}) {
    lua_pushnil(L);
    lua_setglobal(L, name);
  }
  lua_getglobal(L, "string");
  lua_pushnil(L);
  lua_setfield(L, -2, "dump");
  lua_pop(L, 1);
  lua_register(L, "load", Load);
}

}  // namespace

LuaEnvironment::LuaEnvironment() : L_(luaL_newstate()) {
  OpenLibraries(L_);
  // The package library itself isn't opened. This table shares the registry's loaded table, so
  // scripts see the same modules as Require.
  lua_newtable(L_);  // package.loaded, which "require" looks into
  luaL_getsubtable(L_, LUA_REGISTRYINDEX, LUA_LOADED_TABLE);
  lua_setfield(L_, -2, "loaded");
  lua_setglobal(L_, "package");
  // Require finds its loaders through this address, so the object must stay where it is.
  lua_pushlightuserdata(L_, this);
  lua_pushcclosure(L_, Require, 1);
  lua_setglobal(L_, "require");

  HotfixTable::Begin();
  Script::Open(L_);
  lua_register(L_, "hotfix", Hotfix);
  for (auto& [name, function] : {luaL_Reg{"new", NewMessage}, {"print", Print}}) {
    Script::PushFunction(L_, function);
    lua_setglobal(L_, name);
  }
  lua_pushlightuserdata(L_, HotfixTable::Own());
  lua_setglobal(L_, "own");
  luaL_newlib(L_, kExtention);
  Script::PushFunction(L_, CreateArray);
  lua_setfield(L_, -2, "CreateArray");
  lua_setglobal(L_, "LuaExtention");
}

LuaEnvironment::~LuaEnvironment() {
  // The replacements are references into this state's registry, so they go before Script::Close.
  HotfixTable::Clear();
  Script::Close();
}

void LuaEnvironment::DoString(std::string_view chunk, const char* chunkName) {
  Script::EnterCall();
  // Either call reports a Lua error by its return value, so LeaveCall is reached after a failed
  // chunk too. Results of the chunk are dropped.
  const int failed = luaL_loadbufferx(L_, chunk.data(), chunk.size(), chunkName, "t") || lua_pcall(L_, 0, 0, 0);
  Script::LeaveCall();
  if (!failed) return;
  const std::string error = Script::ToText(L_, -1);
  lua_pop(L_, 1);
  throw std::runtime_error(error);
}

int LuaEnvironment::Require(lua_State* L) {
  auto* self = static_cast<LuaEnvironment*>(lua_touserdata(L, lua_upvalueindex(1)));
  const char* name = luaL_checkstring(L, 1);
  luaL_getsubtable(L, LUA_REGISTRYINDEX, LUA_LOADED_TABLE);
  // From here the name is at 1 and the loaded table at 2; a module that has already run is given
  // back without running again.
  if (lua_getfield(L, -1, name) != LUA_TNIL) return 1;
  lua_pop(L, 1);

  bool loaded = false;
  {  // nothing here may be left by an error of Lua's
    const std::string_view module = name;
    // Other characters, such as a slash, keep the name from reaching any loader.
    const bool sound = !module.empty() && std::ranges::all_of(module, [](unsigned char c) {
      return std::isalnum(c) || c == '_' || c == '.';
    });
    std::string path;
    if (sound)
      for (auto& loader : self->loaders_) {
        // Each loader starts from the plain name, as the one before may have changed the path.
        path = name;
        auto text = loader(path);
        if (!text) continue;
        // The first loader with a text decides, even if that text doesn't compile. This leaves the
        // function or the error message at 3, and the path goes to 4.
        loaded = luaL_loadbufferx(L, text->data(), text->size(), ("@" + path).c_str(), "t") == LUA_OK;
        lua_pushstring(L, path.c_str());
        break;
      }
    // Still only two entries means that nothing was loaded; message and nil give the stack the
    // same shape as a failed compile.
    if (lua_gettop(L) == 2) lua_pushfstring(L, "module '%s' not found", name), lua_pushnil(L);
  }
  if (!loaded) {
    // Drops the path or nil, so that the message is on top for lua_error.
    lua_pop(L, 1);
    return lua_error(L);
  }
  lua_pushvalue(L, 1);  // the module gets its name and path
  lua_insert(L, -2);
  lua_call(L, 2, 1);
  // A module that returns nothing is stored as true; a nil entry would make the next require run
  // it again.
  if (lua_isnil(L, -1)) {
    lua_pop(L, 1);
    lua_pushboolean(L, true);
  }
  lua_pushvalue(L, -1);
  lua_setfield(L, 2, name);
  return 1;
}

}  // namespace KorvGame
