#pragma once
// Content of a test's own, made into packages by the real packer.

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "assets/AssetBundleManager.h"
#include "assets/BaseLoader.h"
#include "tests/HeadlessApp.h"
#include "util/Debuger.h"

namespace KorvGame {

class PackedContent : public HeadlessApp {
 protected:
  PackedContent() {
    GameMode = AppMode::Release;
    ResourceMgr::AssetModel = LoadType::Assetbundle;
    Debuger::EnableLog = true;
    Engine::Log::Echo(false);
  }
  ~PackedContent() override {
    GameMode = AppMode::Develop;
    BaseLoader::Platform = RuntimePlatform::Android;
    ResourceMgr::AssetModel = LoadType::Resources;
    Debuger::EnableLog = false;
    Engine::Log::Echo(true);
  }

  static void WriteFile(const std::filesystem::path& file, const std::string& bytes) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << bytes;
  }
  // A file of the game's content, "prefabs/UI/Row".
  void Content(const std::string& name, const std::string& bytes) { WriteFile(device + "content/" + name, bytes); }
  void Pack(const std::string& target, const std::string& version = "1.0.0") {
    const std::string command =
        "'" + App::Get().BuiltFolder() + "PackContent' '" + device + "content/' '" + target + "' android " + version;
    ASSERT_EQ(std::system(command.c_str()), 0);
  }

  const std::string device = App::Get().WritableFolder();  // the whole device folder of a phone
};

}  // namespace KorvGame
