/*
 * Opens interface templates one after another with nobody filling them, and returns the errors
 * that appear on the way. Each passes through the same steps: open, let time pass, take a picture
 * if a folder was given, close, then check that it is gone. The error listener and the loop share
 * the current path, which is how a logged line gets its template's name. Listing the windows and
 * opening one by name rest on the same test for what a window is.
 */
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

// Pushing and popping must name the same layer, so both take it from here.
constexpr auto kLayer = UIMgr::Layer::UI;
constexpr double kFrame = 1 / 60.;

// Windows, which have a panel, the way the game opens them; rows and other parts lie on a panel of their own.
bool IsWindow(const SceneObject* asset) {
  return asset->Get<UIBase>() && asset->Get<Panel>();
}

SceneObject* Open(const std::string& path, SceneObject* asset) {
  if (IsWindow(asset)) {
    UIBase* window = UIMgr::Instance()->PushUI(path, LoadType::Resources, kLayer);
    return window ? window->Object() : nullptr;
  }
  const bool shows = asset->GetBelow<Widget>(true);  // what shows nothing stands beside the interface
  SceneObject* part = asset->Copy(shows ? UIMgr::Instance()->uiRoot() : nullptr);
  if (!part->GetBelow<Panel>(true)) part->Add<Panel>();
  part->SetActive(true);
  return part;
}

// Goes by what UIMgr holds under the path, not by the template's kind: a part was never pushed, so
// it is not found there and is destroyed directly.
void Close(const std::string& path, SceneObject* shown) {
  if (UIBase* window = UIMgr::Instance()->Find(path))
    UIMgr::Instance()->PopUI(window, kLayer);
  else
    shown->Destroy();
}

// Nobody fills the window here. A text that is empty shows its place by its node's name: "FoodLabel" as "Food".
void NameEmptyTexts(SceneObject* shown) {
  for (Label* label : shown->GetAllBelow<Label>()) {
    if (!label->Text().empty()) continue;
    std::string name = label->Object()->Name();
    // The endings are tried in turn on what is left, so "FoodLabLabel" ends as "Food". A node
    // called just "Label" keeps its name, since cutting it would leave the text empty again.
    for (const std::string_view kind : {"Label", "Lbl", "Lab"})
      if (name.size() > kind.size() && name.ends_with(kind)) name.resize(name.size() - kind.size());
    label->SetText(name);
  }
}

// Keeps all pictures in one flat folder: "UI/Shop/Row" becomes "UI.Shop.Row.png". The sheet's
// links are made here too, so they match the saved files.
std::string PictureOf(std::string path) {
  std::replace(path.begin(), path.end(), '/', '.');
  return path + ".png";
}

struct Shown {
  std::string path;
  bool part;  // of windows: a row, a bar. It stands in the middle of its picture
};

void WriteSheet(const std::string& folder, const std::vector<Shown>& all) {
  std::ofstream page(folder + "/index.html");
  page << "<!doctype html><meta charset=utf-8><title>Windows</title>\n"
          "<style>body{font:14px sans-serif;background:#20242c;color:#dde}a{color:inherit}\n"
          "figure{display:inline-block;width:300px;margin:8px;vertical-align:top;overflow-wrap:anywhere}\n"
          "img{width:100%}.part img{height:110px;object-fit:cover}</style>\n";
  for (const bool part : {false, true}) {
    page << (part ? "<h1>Parts</h1>\n" : "<h1>Windows</h1>\n");
    for (const Shown& one : all)
      if (one.part == part)
        page << "<figure" << (part ? " class=part" : "") << "><a href=\"" << PictureOf(one.path) << "\"><img src=\""
             << PictureOf(one.path) << "\"></a><figcaption>" << one.path << "</figcaption></figure>\n";
  }
}

}  // namespace

std::vector<std::string> WindowNames() {
  std::vector<std::string> names;
  for (const std::string& path : Template::All())
    if (const SceneObject* asset = path.starts_with("UI/") ? Template::Load(path) : nullptr; asset && IsWindow(asset))
      names.push_back(path.substr(path.rfind('/') + 1));
  return names;
}

// The slash makes the whole last part of the path match: "Panel" does not find "UI/ShopPanel".
// Where several windows share a name, the first listed is opened.
bool OpenBare(const std::string& name) {
  for (const std::string& path : Template::All())
    if (SceneObject* asset = path.ends_with("/" + name) ? Template::Load(path) : nullptr; asset && IsWindow(asset))
      return Open(path, asset);
  return false;
}

std::vector<std::string> ShowAllTemplates(const std::string& folder, const std::string& word) {
  std::vector<std::string> errors;
  std::vector<Shown> pictures;
  std::string path;
  // Holds path by reference, so it must be set before a template is loaded. While the tables load
  // it is still empty, and those errors begin with ": ".
  const int listener = Engine::Log::Listen([&](Engine::Log::Level level, const std::string& line) {
    if (level == Engine::Log::Level::Error) errors.push_back(path + ": " + line);
  });
  TableDataMgr::Instance()->LoadNow(App::Get().BuiltFolder() + "data/");
  if (!folder.empty()) std::filesystem::create_directories(folder);
  for (const std::string& each : Template::All()) {
    // An empty word is found in every path and so leaves none out.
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
    if (!folder.empty() && !WidgetBounds(shown.Get()).empty) {  // some only hold what comes later
      Engine::Screen::SavePicture(folder + "/" + PictureOf(path));
      pictures.push_back({path, !IsWindow(asset) && !path.starts_with("Sample/")});
    }
    Close(path, shown.Get());
    App::Get().Advance(kFrame);
    if (shown) errors.push_back(path + ": did not close");
    UIMgr::Instance()->CloseAll();  // what it opened in its turn
  }
  // The listener refers to locals of this function, so it has to go before they do.
  Engine::Log::Unlisten(listener);
  if (!folder.empty()) WriteSheet(folder, pictures);
  return errors;
}

}  // namespace KorvGame
