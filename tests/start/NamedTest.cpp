// What the tables name and the compiler can't see: the models that are loaded, and the notifications that are sent.
// Paths and names that stand in the code are the business of tools/check_house.py.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "assets/ResourceMgr.h"
#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/WorldTables.h"
#include "model/events/ActivityType.h"
#include "model/map/MapEntityVO.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "model/map/TileData.h"
#include "model/player/BuffBase.h"
#include "util/BaseUtil.h"

namespace KorvGame {
namespace {

// Collects the names that stand in the config tables and asks the running game about each of them.
// One test turns rows into template paths and loads every path; the other looks for an observer of
// each notification that a button would send. Both enter the city first, and the second goes on to
// the map for the map's own buttons.
class NamedTest : public GameTest {
 protected:
  template <class T>
  static const auto& Rows() {
    return TableDataMgr::GetTable<T>()->GetAllData();
  }
  // The row's type selects the folder, and the model's name is appended. A union castle has three
  // templates: a model "X" gives X1, X2 and X3 below the union's folder, while other union
  // buildings give one path.
  static std::vector<std::string> ModelsOf(const WorldPB& row) {
    using enum Map::MapEntityType;
    using Map::UnionBuildingType;
    switch (Map::MapEntityType(row.type())) {
      case Monster:
      case SpecialMonster:
        return {MapEntityPath::Monster + row.model()};
      case ResourceTower:
      case Throne:
      case ThroneDefender:
        return {MapEntityPath::KingdomBuild + row.model()};
      case UnionBuilding: {
        const std::string path = MapEntityPath::UnionBuild + row.model();
        if (row.child() != int(UnionBuildingType::UnionCastle)) return {path};
        return {path + "1", path + "2", path + "3"};
      }
      default:
        return {MapEntityPath::Build + row.model()};
    }
  }
};

TEST_F(NamedTest, EveryModelHasItsTemplate) {
  EnterCity();
  const std::string buildings = "Prefabs/Scene/City/Build/";
  // Many rows may share a model; the set has each path loaded and reported once.
  std::set<std::string> paths;
  for (auto& row : Rows<WorldTable>())
    for (auto& path : ModelsOf(*row)) paths.insert(path);
  for (auto& row : Rows<BuildTable>()) paths.insert(buildings + row->name());
  // Walls are the one type whose model is also taken from the level rows. For the others the name
  // in the building table is checked.
  for (auto& row : Rows<BuildLvTable>())
    if (row->buildtype() == int(BuildType::Walls)) paths.insert(buildings + row->buildmodel());
  for (auto& row : Rows<LionCharacterTable>()) paths.insert(MapHUDPath::LionHead + row->icon());
  for (auto& row : Rows<BuffTable>())
    for (auto& effect : BaseUtil::ToArray(row->buffeffect(), "|"))
      if (row->objecttypes() == int(BuffObjectType::Entity) && effect != "NoEffect")
        paths.insert("Prefabs/Effect/Scene/City/" + effect);

  // Empty tables would leave the loop below nothing to check, and the test would pass without a
  // word.
  ASSERT_GT(paths.size(), 50u);
  for (auto& path : paths) EXPECT_TRUE(ResourceMgr::Instance()->Load<SceneObject>(path)) << path;
}

TEST_F(NamedTest, EveryButtonIsHeard) {
  // An empty name means that there is nothing to send, so it passes.
  const auto expectHeard = [](std::string_view name) {
    EXPECT_TRUE(name.empty() || AppFacade::Instance()->HasObserver(name)) << name;
  };
  EnterCity();
  for (auto& kind : Rows<BuildTable>()) {
    expectHeard(kind->directfunction());
    for (auto* buttons : {&kind->freebutton(), &kind->productingbutton(), &kind->buildingbutton()})
      for (int id : *buttons) expectHeard(TableDataMgr::GetTable<WorldButtonTable>()->GetData(id)->message());
  }
  for (auto& [activity, opener] : ActivityMsgMap::MsgDic) expectHeard(opener);
  // The city's names are checked before leaving it, the map's only once the map is there to
  // listen.
  GoToMap();
  for (auto& [button, notice] : MapNotifyPublic::FuncDic) expectHeard(notice.name);
}

}  // namespace
}  // namespace KorvGame
