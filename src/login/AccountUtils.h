#pragma once
// What the login service learns of this device, and the checks that prove a request is the game's own.

#include <string>

namespace KorvGame {
namespace PB::Login {
class DriveInfoParam;
}

class AccountUtils {
 public:
  // Empty once the device has signed in: it is told only the first time.
  static PB::Login::DriveInfoParam GetDriveInfo();
  // Who has it can play as a guest of this device.
  static std::string CheckDeviceID();
  static std::string GetSign(int loginType, const std::string& token);
  static std::string GetScode(const std::string& token, const std::string& userID);
};

}  // namespace KorvGame
