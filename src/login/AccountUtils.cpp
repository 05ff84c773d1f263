#include "login/AccountUtils.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>
#include <random>
#include <thread>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "login/AccountDataMgr.h"
#include "login/LoginService.pb.h"
#include "util/DataUtil.h"
#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/Settings.h"

namespace KorvGame {
namespace {

constexpr const char* kDeviceID = "DeviceID";

// Shared with the login service.
std::string Salt() {
  return Settings::Text("LoginSalt");
}

// What stands behind a name in /proc/cpuinfo.
std::string Processor(std::string_view name) {
  std::ifstream file("/proc/cpuinfo");
  for (std::string line; std::getline(file, line);)
    if (const size_t colon = line.find(": "); colon != line.npos && line.starts_with(name))
      return line.substr(colon + 2);
  return "";
}

std::string RandomId() {
  std::random_device random;
  std::string id;
  for (int i = 0; i < 4; ++i) id += Format("{0:x8}", uint32_t(random()));
  return id;
}

}  // namespace

PB::Login::DriveInfoParam AccountUtils::GetDriveInfo() {
  HOTFIX();
  PB::Login::DriveInfoParam info;
  if (LoginDataMgr::IsExistsAccount()) return info;
  utsname system{};
  uname(&system);
  const Engine::GraphicsDevice graphics = Engine::Screen::Device();
  info.set_devicemodel(system.machine);
  info.set_devicetype("Desktop");
  info.set_operatingsystem(Format("{0} {1}", system.sysname, system.release));
  info.set_devicecpu(Format("{0} {1} {2}", Processor("model name"), std::thread::hardware_concurrency(),
                            std::atoi(Processor("cpu MHz").c_str())));
  info.set_devicegpu(Format("{0} {1}", graphics.name, graphics.interface));
  info.set_systemmemorysize(int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20));
  info.set_graphicsmemorysize(graphics.memory);
  info.set_maxtexturesize(graphics.maxTexture);
  info.set_height(App::Get().ScreenHeight());
  info.set_width(App::Get().ScreenWidth());
  return info;
}

std::string AccountUtils::CheckDeviceID() {
  HOTFIX();
  if (Preferences::Has(kDeviceID)) return Preferences::GetText(kDeviceID);
  // A guest signs in by it, so his account still knows it when the preferences are lost.
  const auto account = LoginDataMgr::IsExistsAccount() ? LoginDataMgr::LoadAccount() : nullptr;
  std::string id = account && account->TokenType == TokenType::Default ? account->Token : "";
  if (id.empty()) id = Settings::Text("DeviceIdentifier");
  // Where the platform has no id of its own one is drawn: nobody else may have it, or guess it.
  if (id.empty() || id == "n/a") id = RandomId();
  Preferences::SetText(kDeviceID, id);
  Preferences::Save();
  return id;
}

std::string AccountUtils::GetSign(int loginType, const std::string& token) {
  HOTFIX(loginType, token);
  return DataUtil::GetMD5(std::to_string(loginType) + token + Salt());
}

std::string AccountUtils::GetScode(const std::string& token, const std::string& userID) {
  HOTFIX(token, userID);
  return DataUtil::GetMD5(token + Salt() + userID);
}

}  // namespace KorvGame
