#pragma once
// Runs the scripts that came with the last update and replace parts of the game.

#include <memory>
#include <optional>
#include <string>

#include "util/LuaEnvironment.h"
#include "util/Singleton.h"

namespace KorvGame {

class LuaMgr : public SingletonMB<LuaMgr> {
 public:
  void Created() override;
  void Quitting() override;

  void InitLua();
  LuaEnvironment* luaenv();
  // Runs the entry script, anew each time.
  void LoadLua();

  // The text of a module; the path becomes that of the file it was looked for in.
  static std::optional<std::string> AndroidLoader(std::string& filepath);
  static std::optional<std::string> IOSLoader(std::string& filepath);
  static std::optional<std::string> WinEditorLoader(std::string& filepath);

 private:
  std::string _mainFile = "hotfixluaenter";
  std::unique_ptr<LuaEnvironment> _luaenv;
};

}  // namespace KorvGame
