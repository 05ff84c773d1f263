#pragma once
// Windows from templates that a test writes down, the real window manager, and a finger for them.

#include <fstream>

#include "../HeadlessApp.h"
#include "../config/Tables.h"
#include "assets/ResourceMgr.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/AppFacade.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "engine/Touch.h"
#include "ui/UIMgr.h"

namespace KorvGame {

class Windows : public HeadlessApp {
 protected:
  Windows() {
    Debuger::EnableLog = true;
    AppFacade::Instance();
    TableDataMgr::Instance();
    TableDataMgr::Source.assetsFolder = App::Get().BuiltFolder();  // for other languages
    for (ITable* table : std::initializer_list<ITable*>{
             TableDataMgr::GetTable<SoundsTable>(), TableDataMgr::GetTable<LanguageTable>(),
             TableDataMgr::GetTable<LanguagetwoTable>(), TableDataMgr::GetTable<ArgsTable>()}) {
      std::ifstream file(App::Get().BuiltFolder() + "data/" + table->FileName(), std::ios::binary);
      EXPECT_TRUE(table->Decode({std::istreambuf_iterator<char>(file), {}})) << table->FileName();
    }
    App::Get().Advance(1);  // nothing takes a click in the first half second
  }
  ~Windows() override { ResourceMgr::AssetModel = LoadType::Resources; }

  // From now on that path loads this template.
  static std::string Write(const std::string& path, std::string_view text) {
    ResourceMgr::Instance()->Load<SceneObject>(path);
    const AssetRequest request = ResourceMgr::Instance()->LoadAsync(path, nullptr);
    request->resObj = Asset(path, Template::Parse(path, text));
    return path;
  }

  // As a player taps it: what lies above it takes the touch.
  void Tap(SceneObject* node) {
    ASSERT_TRUE(node);
    Frames(2);
    auto* area = node->Get<BoxArea>();
    const Vec3 middle = area ? node->ToWorld(area->center) : node->Position();
    TapAt(Engine::Screen::Interface().ToScreen(middle));
  }
  void TapAt(Vec2 pixel) {
    TouchSystem::Down(0, pixel), Frames(2);
    TouchSystem::Up(0, pixel), Frames(2);
  }

  UIMgr* mgr = UIMgr::Instance();
};

}  // namespace KorvGame
