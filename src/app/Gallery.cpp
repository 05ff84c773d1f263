#include "app/Gallery.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "config/TableDataMgr.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

constexpr auto kLayer = UIMgr::Layer::UI;
constexpr double kFrame = 1 / 60.;

// Windows, which have a panel, the way the game opens them; rows and other parts lie on a panel of their own.
SceneObject* Open(const std::string& path, SceneObject* asset) {
  if (asset->Get<UIBase>() && asset->Get<Panel>()) {
    UIBase* window = UIMgr::Instance()->PushUI(path, LoadType::Resources, kLayer);
    return window ? window->Object() : nullptr;
  }
  SceneObject* part = asset->Copy(UIMgr::Instance()->uiRoot());
  if (!part->GetBelow<Panel>(true)) part->Add<Panel>();
  part->SetActive(true);
  return part;
}

void Close(const std::string& path, SceneObject* shown) {
  if (UIBase* window = UIMgr::Instance()->Find(path))
    UIMgr::Instance()->PopUI(window, kLayer);
  else
    shown->Destroy();
}

// Nobody fills the window here. A text that is empty shows its place by its node's name.
void NameEmptyTexts(SceneObject* shown) {
  for (Label* label : shown->GetAllBelow<Label>())
    if (label->Text().empty()) label->SetText(label->Object()->Name());
}

std::string PictureOf(std::string path) {
  std::replace(path.begin(), path.end(), '/', '.');
  return path + ".png";
}

void WriteSheet(const std::string& folder, const std::vector<std::string>& paths) {
  std::ofstream page(folder + "/index.html");
  page << "<!doctype html><meta charset=utf-8><title>Windows</title>\n"
          "<style>figure{display:inline-block;width:240px;margin:8px;vertical-align:top}img{width:100%}</style>\n";
  for (const std::string& path : paths)
    page << "<figure><a href=\"" << PictureOf(path) << "\"><img src=\"" << PictureOf(path) << "\"></a><figcaption>"
         << path << "</figcaption></figure>\n";
}

}  // namespace

std::vector<std::string> ShowAllTemplates(const std::string& folder, const std::string& word) {
  std::vector<std::string> errors, pictures;
  std::string path;
  const int listener = Engine::Log::Listen([&](Engine::Log::Level level, const std::string& line) {
    if (level == Engine::Log::Level::Error) errors.push_back(path + ": " + line);
  });
  TableDataMgr::Instance()->LoadNow(App::Get().BuiltFolder() + "data/");
  if (!folder.empty()) std::filesystem::create_directories(folder);
  for (const std::string& each : Template::All()) {
    if (each.find(word) == std::string::npos || "Prefabs/" + each == UIFramePath::UIRoot) continue;
    if (!each.starts_with("UI/") && !each.starts_with("Sample/")) continue;
    path = each;
    SceneObject* asset = Template::Load(path);
    const Ref<SceneObject> shown = asset ? Open(path, asset) : nullptr;
    if (shown && !folder.empty()) NameEmptyTexts(shown.Get());
    App::Get().Advance(folder.empty() ? kFrame : 0.1);
    if (!shown) {
      errors.push_back(path + ": did not open");
      continue;
    }
    if (!folder.empty()) {
      Engine::Screen::SavePicture(folder + "/" + PictureOf(path));
      pictures.push_back(path);
    }
    Close(path, shown.Get());
    App::Get().Advance(kFrame);
    if (shown) errors.push_back(path + ": did not close");
  }
  Engine::Log::Unlisten(listener);
  if (!folder.empty()) WriteSheet(folder, pictures);
  return errors;
}

}  // namespace KorvGame
