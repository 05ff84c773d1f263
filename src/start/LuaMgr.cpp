/*
 * Owns the one Lua environment and supplies it with module texts. Created makes it only when hot
 * fixes are on; LoadLua then adds the loader that fits the platform and requires the entry module.
 * The loaders turn a module name into a file path and return the text, or nothing if it can't be
 * had. luaenv() makes an environment on demand, even with hot fixes off.
 */
#include "start/LuaMgr.h"

#include <fstream>
#include <iterator>

#include "assets/BaseLoader.h"
#include "config/TableDataMgr.h"
#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "start/GameMain.h"
#include "util/DateTime.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

// "UI.MainWin" becomes "ui/mainwin": script files need lower-case names wherever the file system
// tells the cases apart.
std::string FilePath(std::string module) {
  for (char& c : module) c = c == '.' ? '/' : char(std::tolower(static_cast<unsigned char>(c)));
  return module;
}

// Binary mode leaves the bytes as they are, which the check against the manifest relies on. An
// empty file gives an empty text; only one that can't be opened gives nothing.
std::optional<std::string> Read(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(file), {});
}

// On the phones. What an update has brought runs only as the version manifest knows it.
std::optional<std::string> Load(std::string& filepath, bool isUpdated) {
  const std::string name = "lua/" + FilePath(filepath) + ".lua.bytes";
  // The caller's path is replaced before the file is read, so it names the place that was tried
  // even when nothing is returned.
  filepath = (isUpdated ? BaseLoader::GetDevicePath() : PathUtil::streamingAssetsPath()) + name;
  auto text = Read(filepath);
  if (!text) {
    Engine::Log::Error("no path for-->" + filepath);
  } else if (isUpdated && !TableDataMgr::Source.isIntact(name, *text)) {
    Engine::Log::Error("Not the script that the manifest names: " + filepath);
    TableDataMgr::Source.onDamaged();
    text.reset();
  }
  return text;
}

}  // namespace

void LuaMgr::Created() {
  HOTFIX(this);
  if (GameMain::UseHotFix()) InitLua();
}

void LuaMgr::InitLua() {
  HOTFIX(this);
  _luaenv.reset();  // there is one at a time
  _luaenv = std::make_unique<LuaEnvironment>();
}

LuaEnvironment* LuaMgr::luaenv() {
  HOTFIX(this);
  if (!_luaenv) InitLua();
  return _luaenv.get();
}

void LuaMgr::LoadLua() {
  HOTFIX(this);
  if (!GameMain::UseHotFix() || !_luaenv) return;
  const double begin = Engine::Clock::RealTime();
  switch (BaseLoader::Platform) {
    case RuntimePlatform::WindowsEditor:
    case RuntimePlatform::MacEditor:
      _luaenv->AddLoader(WinEditorLoader);
      break;
    case RuntimePlatform::Android:
      _luaenv->AddLoader(AndroidLoader);
      break;
    case RuntimePlatform::IPhone:
      _luaenv->AddLoader(IOSLoader);
      break;
    default:
      break;
  }
  // Lua's require skips a module that is already in package.loaded, so the entry is removed to
  // make it run again. Modules that the entry itself requires stay loaded unless the scripts clear
  // them.
  _luaenv->DoString(Format("package.loaded['{0}'] = nil", _mainFile));
  _luaenv->DoString(Format("require '{0}'", _mainFile));
  Engine::Log::Info(DateTime::Now().Text(/*withMilliseconds=*/true).substr(11) + "]]fix lua code cost time----->" +
                    FormatArg(Engine::Clock::RealTime() - begin).Text());
}

std::optional<std::string> LuaMgr::AndroidLoader(std::string& filepath) {
  HOTFIX(filepath);
  // A Release build reads the device folder and checks the manifest; a Develop build reads the
  // scripts in the package without that check.
  return Load(filepath, GameMain::GameMode() == AppMode::Release);
}

std::optional<std::string> LuaMgr::IOSLoader(std::string& filepath) {
  HOTFIX(filepath);
  return Load(filepath, /*isUpdated=*/true);
}

std::optional<std::string> LuaMgr::WinEditorLoader(std::string& filepath) {
  HOTFIX(filepath);
  filepath = App::Get().ContentFolder() + "Lua/" + FilePath(filepath) + ".lua";
  auto text = Read(filepath);
  if (!text) Debuger::LogError("not file--->" + filepath);
  return text;
}

void LuaMgr::Quitting() {
  HOTFIX(this);
  _luaenv.reset();
}

}  // namespace KorvGame
