#pragma once
// What a build is told: content/settings/<preset>.txt, one "Name = value" a line. The environment has the last word:
// KORV_LOGIN_SALT is the setting LoginSalt. Secrets are given only there.

#include <string>

namespace KorvGame {

class Settings {
 public:
  // "develop" until another preset is chosen. False when there is none of that name; the old one stays.
  static bool Use(const std::string& preset);

  static std::string Text(const std::string& name);  // empty for what is not set
  static bool IsOn(const std::string& name);         // "yes"
  static void Set(const std::string& name, const std::string& value);
};

}  // namespace KorvGame
