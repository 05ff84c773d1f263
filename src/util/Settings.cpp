/*
 * Looks settings up by name, first in the process environment and then in a map read from a
 * preset's text file. The map is filled on first use, replaced whole by Use and changed in place
 * by Set, so a later Use drops what Set stored. A name found in neither place reads as empty text.
 */
#include "util/Settings.h"

#include <cctype>
#include <cstdlib>
#include <fstream>
#include <map>
#include <optional>

#include "engine/App.h"
#include "util/Hotfix.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

using Values = std::map<std::string, std::string>;

std::optional<Values> Read(const std::string& preset) {
  std::ifstream file(App::Get().ContentFolder() + "settings/" + preset + ".txt");
  if (!file) return std::nullopt;
  Values values;
  // Splits at the first '=', so "A = b=c" gives A the value "b=c"; of two lines with one name the
  // later wins.
  for (std::string line; std::getline(file, line);)
    if (const size_t equals = line.find('='); equals != line.npos && line[0] != '#')
      values[std::string(StrUtil::Trim(line.substr(0, equals)))] = StrUtil::Trim(line.substr(equals + 1));
  return values;
}

Values& All() {
  static Values values = Read("develop").value_or(Values());
  return values;
}

// LoginHost.Test -> KORV_LOGIN_HOST_TEST
std::string EnvironmentName(const std::string& name) {
  std::string text = "KORV";
  for (size_t i = 0; i < name.size(); ++i) {
    // A capital after a dot or another capital starts no new word: "ServerURL" becomes
    // KORV_SERVER_URL.
    if (i == 0 || (std::isupper(name[i]) && std::islower(name[i - 1]))) text += '_';
    text += name[i] == '.' ? '_' : char(std::toupper(name[i]));
  }
  return text;
}

}  // namespace

bool Settings::Use(const std::string& preset) {
  HOTFIX(preset);
  auto values = Read(preset);
  if (values) All() = std::move(*values);
  return values.has_value();
}

std::string Settings::Text(const std::string& name) {
  HOTFIX(name);
  if (const char* given = std::getenv(EnvironmentName(name).c_str())) return given;
  const auto found = All().find(name);
  return found == All().end() ? "" : found->second;
}

bool Settings::IsOn(const std::string& name) {
  HOTFIX(name);
  return Text(name) == "yes";
}

void Settings::Set(const std::string& name, const std::string& value) {
  HOTFIX(name, value);
  All()[name] = value;
}

}  // namespace KorvGame
