#pragma once
// A class's own name, without its namespace: proxies and mediators are registered under it, scene objects wear it.

#include <string>

#include "util/TypeName.h"

namespace KorvGame {

template <class T>
const std::string& ClassName() {
  static const std::string name = [](std::string_view whole) {
    whole = whole.substr(0, whole.find('<'));
    const size_t scope = whole.rfind("::");
    return std::string(scope == std::string_view::npos ? whole : whole.substr(scope + 2));
  }(TypeName<T>());
  return name;
}

}  // namespace KorvGame
