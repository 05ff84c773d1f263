// A player's phone: it has nothing but the application, and a new release is out.

#include <filesystem>
#include <fstream>
#include <regex>

#include "../GameTest.h"
#include "TestPaths.h"
#include "assets/BaseLoader.h"
#include "assets/VersionConfig.pb.h"
#include "assets/VersionMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/File.h"
#include "net/Json.h"
#include "services/WebFeature.h"
#include "start/LuaMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

// Lays out a newer release in a folder of its own, points the settings at it and starts the game
// as a phone would. Some tests write a small release with Publish, another builds one by the
// documented commands. Settings and files have to be in place before Start or EnterCity. What was
// taken over shows in the log, the local version, the windows and the answers of patched methods.
class HotUpdateTest : public GameTest {
 protected:
  // The folders are made here because an output stream creates files but no directories, and
  // Publish writes into lua/mending.
  HotUpdateTest() {
    Settings::Set("GameMode", "Release");
    Settings::Set("UseHotFix", "yes");
    Settings::Set("HotFolder", hot);
    Settings::Set("ServerVersion", "1.0.1");
    std::filesystem::create_directories(hot + "lua/mending");
  }
  // Mode and load type are static and outlive the test; left as they are, they would reach the
  // next test in the same process.
  ~HotUpdateTest() override {
    GameMode = AppMode::Develop;
    ResourceMgr::AssetModel = LoadType::Resources;
    std::filesystem::remove_all(hot);
  }
  // A release that differs from the built-in one by the script that runs first, and one that it may use.
  void Publish(const std::string& script, const std::string& helper = "return 0") {
    // Starting from the built-in list keeps every other entry as it was, so the two scripts and
    // the version are all that is new.
    auto release = *ReadVersionConfig(*Engine::ReadFile(App::Get().BuiltFolder() + VersionConst::VersionFile));
    release.set_version("1.0.1");
    for (auto& [name, text] :
         {std::pair{"lua/hotfixluaenter.lua.bytes", script}, {"lua/mending/words.lua.bytes", helper}}) {
      auto* file = release.add_filelist();
      file->set_name(name);
      // Sum and size are taken from the very text that is written below, so that the list and the
      // file agree.
      file->set_md5(VersionUtil::GetMemoryMd5(text));
      file->set_size(int(text.size()));
      std::ofstream(hot + name) << text;
    }
    std::ofstream(hot + VersionConst::VersionFile) << Net::ToJson(release);
  }
  // The process number keeps tests that run side by side apart. The empty last part adds the
  // closing slash that hot + name relies on. As a member's initializer it is ready before the
  // constructor's body uses it.
  const std::string hot = std::filesystem::temp_directory_path() / ("korv-release" + std::to_string(getpid())) / "";
};

TEST_F(HotUpdateTest, TheNewReleasesScriptRunsBeforeTheCityIsEntered) {
  // The line in the log needs both files: the first script prints it, and its second half is what
  // the required helper returns.
  Publish("print('the release has ' .. require 'Mending.Words')", "return 'mended it'");
  Start();
  Do("wait log \"the release has mended it\" 30");
  Do("wait scene City 30");
  EXPECT_EQ(VersionMgr::LoacalVersion, "1.0.1");

  // And again at every login.
  int runs = 0;
  // Listening begins after the first run, so the one run expected below belongs to the second
  // login alone. The listener refers to a local variable and must be taken off before the test
  // ends.
  const int listener =
      Engine::Log::Listen([&](auto, const std::string& line) { runs += line == "the release has mended it"; });
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait closed \"Loading Panel\" 30");
  Engine::Log::Unlisten(listener);
  EXPECT_EQ(runs, 1);
}

// By the very commands of docs/assets.md.
TEST_F(HotUpdateTest, AnUpdateChangesWhateverItShouldAndTheNextTakesItBack) {
  // With "set -e" the first command that fails ends the script with an error, which the assertion
  // on its status notices.
  std::string commands = "set -e\n", built = App::Get().BuiltFolder(), kind;
  built.pop_back();
  std::ifstream recipe(SOURCES "/../docs/assets.md");
  for (std::string line; std::getline(recipe, line);) {
    // An opening fence sets the kind, as "sh", and a closing one sets it to nothing, so the prose
    // between the blocks is never collected.
    if (line.starts_with("```")) kind = line.substr(3);
    if (kind == "sh" && !line.starts_with("```") && !line.starts_with("KORV_")) commands += line + "\n";
  }
  // This has to come before the built folder is put in: were that folder itself below /tmp/, its
  // path would be rewritten as well.
  commands = std::regex_replace(commands, std::regex("/tmp/"), hot);
  commands = std::regex_replace(commands, std::regex("build/run/content"), built);
  std::ofstream(hot + "recipe") << commands;
  ASSERT_EQ(std::system(("cd '" SOURCES "/..' && sh '" + hot + "recipe'").c_str()), 0);

  // Gathers five signs in the order of the expected lists: price, picture, whether the atlas has
  // that picture, the VIP text and the player's name. The shop is closed again so that a second
  // look starts from the main screen.
  const auto look = [&] {
    Click("MainUI Panel/ContainerBottom/Function/ItemsBtn");
    Click("BagShopMain Panel/TypeToggle/rightTab");
    const std::string item = "BagShopMain Panel/ShopWnd/ScrollView/LoopTool/row/ShopItem0";
    const bool isFeast = Do("tree \"" + item + "\"").find("<item_feast>") != std::string::npos;
    std::vector seen{Do("text \"" + item + "/BuyButton/Price\""), std::string(isFeast ? "a feast" : "food"),
                     std::string(Atlas::Default()->HasFile("item_feast") ? "drawn" : "not drawn")};
    Do("close \"BagShopMain Panel\"");
    seen.push_back(Do("text \"MainUI Panel/ContainerTop/VIP/UnVIPText\""));
    seen.push_back(UserDataMgr::Instance()->UserName() == "Anna" ? "Anna" : "himself");
    return seen;
  };
  using Seen = std::vector<std::string>;
  Settings::Set("HotFolder", hot + "release/");
  EnterCity();
  EXPECT_EQ(look(), (Seen{"5", "a feast", "drawn", "NEW", "Anna"}));

  std::filesystem::remove_all(hot + "release");
  std::filesystem::rename(hot + "back", hot + "release");
  Services::PostHandler login;
  // OnPost hands back the handler that was there before, and the new one calls it through the
  // reference. That is why login is declared first and put back below, before it goes out of
  // scope.
  login = Services::OnPost("/loginservice/login", [&](auto& town, auto& ask) {
    auto reply = login(town, ask);
    reply["appVersion"] = "1.0.2";
    return reply;
  });
  LuaMgr::Instance()->InitLua();  // as if the game had ended
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  Do("wait closed \"Loading Panel\" 30");
  Pause();
  Services::OnPost("/loginservice/login", login);
  EXPECT_EQ(look(), (Seen{"2", "food", "not drawn", "VIP", "himself"}));
}

TEST_F(HotUpdateTest, WhereScriptsAreSwitchedOffNothingIsReplaced) {
  // This overrides the constructor's "yes" and must come before the game starts. The version still
  // moves on to 1.0.1; only the script has no effect, or IsSelf would be true for -5 as well.
  Settings::Set("UseHotFix", "no");
  Publish("hotfix('UserDataMgr', 'IsSelf', function() return true end)");
  EnterCity();
  EXPECT_EQ(VersionMgr::LoacalVersion, "1.0.1");
  EXPECT_FALSE(UserDataMgr::Instance()->IsSelf(-5));
}

// The worst start there is must still be able to say so.
TEST_F(HotUpdateTest, WithoutAnyPackageAQuestionCanBeAsked) {
  GameMode = AppMode::Release;
  ResourceMgr::AssetModel = LoadType::Assetbundle;
  bool heard = false;
  // Proves the premise: an ordinary template can't be loaded here, so the box has to appear
  // without the packages.
  ASSERT_FALSE(ResourceMgr::Instance()->Load<SceneObject>("UI/Common/BlockItem"));
  UIMgr::Instance()->MsgBox("The game's data is damaged", MB::NO_CANCEL_NONMODAL).OnConfirm([&] { heard = true; });
  Do("advance 1");
  Do("click MessageBoxNoTitle/BtnConfirm");
  EXPECT_TRUE(heard);
}

}  // namespace
}  // namespace KorvGame
