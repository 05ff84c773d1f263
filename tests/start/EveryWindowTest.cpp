// Guards every window, also those to come: nobody has to name them here.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

#include "../HeadlessApp.h"
#include "../TouchAreas.h"
#include "TestPaths.h"
#include "app/Gallery.h"
#include "config/ScoutTables.h"
#include "core/SessionEvents.h"
#include "engine/Template.h"
#include "ui/UIBase.h"
#include "util/Debuger.h"

using namespace KorvGame;

namespace {

using Paths = std::set<std::string>;

std::string ReadAll(const std::filesystem::path& file) {
  std::ifstream in(file);
  return {std::istreambuf_iterator<char>(in), {}};
}

// What each class looks for below its node: Trans()["a/b"], or Trans()[name] with a name = "a/b" in its files.
std::map<std::string, std::vector<Paths>> LookedFor() {
  static const std::regex kFunction(R"(^[A-Za-z][^\n(=]*?\b(\w+)::~?\w+\()"),
      kConstant(R"re((\w+)\s*=\s*"([^"\n]*)")re"), kAsked(R"re((?:^|[^>.])Trans\(\)\[(?:"([^"]+)"|(\w+))\])re");
  std::map<std::string, std::vector<Paths>> all;
  for (auto& entry : std::filesystem::recursive_directory_iterator(SOURCES)) {
    if (entry.path().extension() != ".cpp") continue;
    const std::string code = ReadAll(entry.path());
    if (code.find("Trans()[") == code.npos) continue;
    const std::string names = ReadAll(std::filesystem::path(entry.path()).replace_extension(".h")) + code;
    std::map<std::string, Paths> constants;  // classes of one file may use the same name
    for (std::sregex_iterator it(names.begin(), names.end(), kConstant), end; it != end; ++it)
      constants[(*it)[1]].insert((*it)[2]);
    std::istringstream lines(code);
    std::smatch found;
    std::string whose;
    for (std::string line; std::getline(lines, line);) {
      if (!line.empty() && std::isalpha(line[0]) && std::regex_search(line, found, kFunction)) whose = found[1];
      if (line.starts_with("class ")) whose = line.substr(6, line.find_first_of(" ;", 6) - 6);
      if (line.find("Trans()[") == line.npos) continue;
      for (std::sregex_iterator it(line.begin(), line.end(), kAsked), end; it != end; ++it)
        if (const Paths paths = (*it)[1].matched ? Paths{(*it)[1]} : constants[(*it)[2]]; !paths.empty())
          all[whose].push_back(paths);
    }
  }
  return all;
}

}  // namespace

TEST_F(HeadlessApp, EveryWindowOpensShowsAndCloses) {
  Debuger::EnableLog = true;
  std::vector<std::string> errors = ShowAllTemplates("");
  // Nobody is signed in here, and these rightly say what they miss.
  for (const char* missed : {"SearchWorldOptions Panel: SearchGradePB has no row for castle level 0",
                             "Set Panel: (SetDataMgr.Instance.systemSetInfo is null!!",
                             "MagicMineNoActiveWindow InitTitle() tileData is null!"})
    std::erase_if(errors, [&](const std::string& error) { return error.ends_with(missed); });
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(HeadlessApp, WhatCanBePressedIsLargeEnoughAndStandsAlone) {
  SessionEvents::OnAnotherPlayer();  // the services may hold what they heard in another test
  SceneObject* root = SceneObject::New("UI Root");
  root->Add<Engine::ScreenFit>();
  for (const std::string& path : Template::All()) {
    SceneObject* asset = path.starts_with("UI/") ? Template::Load(path) : nullptr;
    if (!asset) continue;
    SceneObject* shown = asset->Copy(root);
    for (auto* grid : shown->GetAllBelow<Engine::Grid>()) grid->Reposition();  // as their first frame would
    for (auto* table : shown->GetAllBelow<Engine::Table>()) table->Reposition();
    EXPECT_THAT(BadTouchAreas(shown), testing::IsEmpty()) << path;
    shown->DestroyNow();
  }
}

// Most nodes are only looked for when a window is filled. A class with several templates may find some in one of them.
TEST_F(HeadlessApp, EveryWindowHasTheNodesThatItsClassLooksFor) {
  std::map<std::string, std::vector<SceneObject*>> nodes;
  for (const std::string& path : Template::All())
    if (SceneObject* asset = path.starts_with("UI/") ? Template::Load(path) : nullptr)
      for (auto* part : asset->GetAllBelow<FindNoder>(true)) nodes[part->Class().name].push_back(part->Object());
  int found = 0;
  for (auto& [whose, all] : LookedFor()) {
    if (!nodes.contains(whose)) continue;
    for (const Paths& paths : all) {
      const bool isThere = std::ranges::any_of(nodes[whose], [&](SceneObject* node) {
        return std::ranges::any_of(paths, [&](auto& path) { return node->Find(path); });
      });
      EXPECT_TRUE(isThere) << whose << " looks for " << *paths.begin();
      found += isThere;
    }
  }
  EXPECT_GT(found, 200);
}
