#pragma once
// A class's own name, without its namespace: proxies and mediators are registered under it, scene objects wear it.

#include <string>
#include <string_view>

namespace KorvGame {

template <class T>
const std::string& ClassName() {
  static const std::string name = [](std::string_view whole) {  // "... [with T = KorvGame::Thing; ...]"
    whole.remove_prefix(whole.find("T = ") + 4);
    whole = whole.substr(0, whole.find_first_of(";]<"));
    const size_t scope = whole.rfind("::");
    return std::string(scope == std::string_view::npos ? whole : whole.substr(scope + 2));
  }(__PRETTY_FUNCTION__);
  return name;
}

}  // namespace KorvGame
