#pragma once
// Windows and scene objects as text files, one line a node. See docs/templates.md for how they are written.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

class Template {
 public:
  // The template at a path below content/prefabs ("UI/Frame/UIMask"); read and laid out once. It never runs a hook
  // itself: Copy it. None when there is no such file, or when it can't be read (the log says where).
  static SceneObject* Load(const std::string& path);
  // From the text itself. "included" gives the texts of templates that it uses, where they don't come from content/.
  using Texts = std::function<std::optional<std::string>(const std::string& path)>;
  static SceneObject* Parse(const std::string& name, std::string_view text, Texts included = {});
  static std::vector<std::string> All();  // every path there is, sorted
  static void Forget();                   // reads files anew when next asked for
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Template;
}  // namespace KorvGame
