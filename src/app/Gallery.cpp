#include "app/Gallery.h"

#include <algorithm>
#include <filesystem>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/Widget.h"
#include "engine/World.h"

namespace KorvGame {

std::vector<std::string> ShowAllTemplates(const std::string& folder, const std::string& word) {
  std::vector<std::string> errors;
  std::string shown;
  const int listener = Engine::Log::Listen([&](Engine::Log::Level level, const std::string& line) {
    if (level == Engine::Log::Level::Error) errors.push_back(shown + ": " + line);
  });
  if (!folder.empty()) std::filesystem::create_directories(folder);

  SceneObject* root = World::Find("UI Root");
  if (!root) {
    root = Template::Load("UI/Frame/UI Root")->Copy();
    root->SetName("UI Root");
  }
  for (const std::string& path : Template::All()) {
    if (path.find(word) == std::string::npos || path == "UI/Frame/UI Root") continue;
    if (!path.starts_with("UI/") && !path.starts_with("Sample/")) continue;
    shown = path;
    SceneObject* asset = Template::Load(path);
    if (!asset) continue;
    SceneObject* window = asset->Copy(root);
    if (!window->GetBelow<Panel>(true)) window->Add<Panel>();
    App::Get().Advance(0.1);
    if (!folder.empty()) {
      std::string file = path;
      std::replace(file.begin(), file.end(), '/', '.');
      Engine::Screen::SavePicture(folder + "/" + file + ".png");
    }
    window->Destroy();
    App::Get().Advance(0.05);
  }
  Engine::Log::Unlisten(listener);
  return errors;
}

}  // namespace KorvGame
