/*
 * Carries a made-up record all the way to the screen and reads the outcome back. Thing() and
 * Owned() build the record, Show() pushes it to the game as the server's news, and Node(),
 * Words(), IdAt() and ButtonsAt() look at the model, the tile grid and the menu's choice that come
 * of it. The map has to be open before that: OpenEmptyPlain() has the server clear the land and
 * goes there, while OpenMap() leaves the kingdom as it is.
 */
#pragma once
// A new player who looks at the kingdom's map, and records that a test makes up for him.

#include "../GameTest.h"
#include "config/WorldTables.h"
#include "engine/SceneParts.h"
#include "map/BaseMapEntity.h"
#include "map/MapEntityMgr.h"
#include "map/PopUpMenuMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "services/Kingdom.h"

namespace KorvGame {

class KingdomTest : public GameTest {
 protected:
  using Record = PB::Proto::MapEntity;
  using Tile = Services::Tile;
  static constexpr Tile kHome{436, 760}, kPlain{620, 620};  // the second has no woods around it
  static constexpr int kFood = 10101, kWolves = Services::kWolvesRow, kCastle = Services::kCastleRow;

  void OpenMap() {
    if (!game) EnterCity();
    GoToMap();
  }
  // Where nothing stands but what the test puts there.
  void OpenEmptyPlain() {
    if (!game) EnterCity();
    // The land is cleared before the map opens, so that the view does not first fill with what
    // stood there.
    Do(Format("server clear {0} {1} 36", kPlain.x, kPlain.y));
    OpenMap();
    JumpTo(kPlain);
    Do("advance 1");
  }
  void JumpTo(Tile tile) {
    Notify(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(tile.x, tile.y));
    Frames(5);
  }
  void Press(const std::string& place) {
    Do("click \"" + place + "\"");
    Do("advance 1");
  }
  void Tap(Tile tile) {
    Do(Format("tile {0} {1}", tile.x, tile.y));
    Do("advance 0.6");
  }

  // The type comes from the row in WorldTable, so the row has to exist there.
  static Record Thing(int id, int row, Tile tile) {
    Record record;
    record.set_id(id);
    record.set_cfg_id(row);
    record.set_type(TableDataMgr::GetTable<WorldTable>()->GetData(row)->type());
    *record.mutable_pos() = Services::PositionOf(tile);
    return record;
  }
  static Record Owned(Record record, const std::string& name, int alliance = 0, const std::string& tag = "") {
    PB::Proto::BitPlayer& owner = *record.mutable_owner();
    owner.set_id(777);
    owner.set_name(name);
    owner.set_union_id(alliance);
    owner.set_union_name(tag);
    return record;
  }
  void Show(const Record& record) {
    PB::Proto::NewEntityResp news;
    *news.add_entitys() = record;
    Push(news);
    Frames(6);
  }

  // Below the thing's model, however deep.
  static SceneObject* Node(int id, std::string_view name) {
    // Null also stands for a model that is not loaded yet, so frames have to pass after a record
    // comes in.
    const auto* entity = MapEntityMgr::Instance()->GetMapEntity(id);
    return entity && entity->EntityObj ? Below(entity->EntityObj.Get(), name) : nullptr;
  }
  static std::string Words(int id, std::string_view name) {
    const SceneObject* node = Node(id, name);
    return node ? node->Get<SceneText>()->Text() : "(no such node)";
  }
  static int IdAt(Tile tile) {
    // 0 stands for an empty tile, so records need ids other than 0.
    const Map::TileDataPtr there = TileGridDataMgr::Instance()->Get(tile.x, tile.y);
    return there ? there->ServerID : 0;
  }
  static std::vector<int> ButtonsAt(Tile tile) {
    std::vector<int> ids;
    for (auto& button : PopUpMenuMgr::Instance()->GetMapTileFuncType({float(tile.x), float(tile.y)}))
      ids.push_back(button->id());
    return ids;
  }

 private:
  static SceneObject* Below(SceneObject* node, std::string_view name) {
    if (node->Name() == name) return node;
    for (int i = 0; i < node->ChildCount(); ++i)
      if (SceneObject* found = Below(node->Child(i), name)) return found;
    return nullptr;
  }
};

}  // namespace KorvGame
