#pragma once
// The interpreter for hot patches. Scripts see base, string, table, math, coroutine and utf8, a "require" over our own
// loaders, and what the game offers them; no files, no processes, no compiled chunks.
//
//   hotfix("UserDataMgr", "IsSelf", function(self, id) return true end)   replaces an operation; nil takes that back
//   return own                                                            in a replacement: the own body runs after all
//   base.UIFullScreen.OnCloseBtnClick(self)                               the same operation as a base class has it
//   return coroutine.create(function() coroutine.yield() end)             in place of a routine: a step a frame
//   new("GoldMineStateReq", {id = 5})                                     a message, its fields by name
//   LuaExtention.IsNull(window)                                           whether an object is gone
//
// An argument by reference is set by a further result. A forgotten or wrong result counts as 0, "", false or an empty
// list, and the log tells; where an object is needed, the own body runs after all ("return nil" gives none).
// "IsSelf(int)" names one of several operations of that name, "Singleton<TimeDataMgr>" what one class has of a
// template. A name that fits no operation is logged.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct lua_State;

namespace KorvGame {

// One at a time, on the main thread.
class LuaEnvironment {
 public:
  // Gives the text of a module, or none; sets the path to the file it tried.
  using Loader = std::function<std::optional<std::string>(std::string& filepath)>;

  LuaEnvironment();
  ~LuaEnvironment();  // every replacement is taken back first
  LuaEnvironment(const LuaEnvironment&) = delete;

  void AddLoader(Loader loader) { loaders_.push_back(std::move(loader)); }
  // Throws std::runtime_error when the chunk can't be read or fails.
  void DoString(std::string_view chunk, const char* chunkName = "chunk");

 private:
  static int Require(lua_State* L);
  lua_State* L_;
  std::vector<Loader> loaders_;
};

}  // namespace KorvGame
