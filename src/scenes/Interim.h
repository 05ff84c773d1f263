#pragma once
// Stands in for what is still being built. Each class goes as soon as the real one is there: the compiler then finds
// two of the name.

#include <string>

#include "engine/Delegate.h"

namespace KorvGame::Interim {

enum class RuntimePlatform { MacEditor, MacPlayer, WindowsPlayer, WindowsEditor, IPhone, Android, Linux, Unknown };
struct BaseLoader {
  static inline RuntimePlatform Platform = RuntimePlatform::Android;
};

// What the login service says of versions.
struct VersionMgr {
  static void UpdateVersionData(const std::string&, const std::string&, const std::string&) {}
};

enum class StepEndEnum { NoUpdate, UpdateSuccess, UpdateError };
struct VersionUpdateMgr {
  static VersionUpdateMgr* Instance() {
    static VersionUpdateMgr mgr;
    return &mgr;
  }
  static bool IsCopycomplete() { return isCopied; }
  static void SetIsCopycomplete(bool value) { isCopied = value; }
  void CopyBuiltInResources(Delegate<void(bool)> callback) { callback(true); }
  void EnterCheckVersion(Delegate<void(StepEndEnum)> callback) { callback(StepEndEnum::NoUpdate); }
  static inline bool isCopied = false;
};

}  // namespace KorvGame::Interim

namespace KorvGame {
using namespace Interim;
}
