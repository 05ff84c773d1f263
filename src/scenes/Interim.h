#pragma once
// Stands in for what is still being built. Each class goes as soon as the real one is there: the compiler then finds
// two of the name.

#include "core/ChannelType.h"
#include "core/Notice.h"
#include "engine/SceneObject.h"
#include "login/LoginModel.h"
#include "net/NetNotifyPublic.h"

namespace KorvGame::Interim {

struct LoginResp {};
inline constexpr Notice<LoginResp> CONN_LOGIN_SERVER_RESP{"CONN_LOGIN_SERVER_RESP"};

struct LoginServerMgr {
  static void Init() {}
  static LoginModel GameLogin() { return login; }
  static void SetGameLogin(LoginModel value) { login = value; }
  static void SetGameServer(ServerType) {}
  static void ConnectLoginServer(Delegate<void(NetErrorType, const LoginResp*)> callback) {
    const LoginResp reply;
    callback(NetErrorType::Success, &reply);
  }
  static inline LoginModel login;
};

enum class RuntimePlatform { MacEditor, MacPlayer, WindowsPlayer, WindowsEditor, IPhone, Android, Linux, Unknown };
struct BaseLoader {
  static inline RuntimePlatform Platform = RuntimePlatform::Android;
};

struct AccountDataMgr {
  static void Init() {}
};

struct SDKMgr {
  static void Init() {}
  static void Destroy() {}
  static ChannelType Channel() { return ChannelType::Ostrel; }
};
struct OneSignalMgr {
  static void ClearOneSignalNotifications() {}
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
