/*
 * Declares the tables of the map, most of them a bare TableBase with its record type. Those with
 * methods of their own search by columns of the record, name their file, or gather rows in a fixed
 * order. The lookups build their answer from the loaded rows at each call and store nothing.
 */
#pragma once
// The map: what can stand on it, what can be done there, marches, kingdoms and their buildings.

#include "config/TableBase.h"
#include "config/records/WorldRecords.pb.h"

namespace KorvGame::PB::Table {

class WorldTable : public TableBase<WorldPB, WorldData, WorldTable> {};
class WorldResTable : public TableBase<WorldResPB, WorldResData, WorldResTable> {};
class WorldBuildTable : public TableBase<WorldBuildPB, WorldBuildData, WorldBuildTable> {};
class WorldButtonTable : public TableBase<WorldButtonPB, WorldButtonData, WorldButtonTable> {};
class WorldFuncTable : public TableBase<WorldFuncPB, WorldFuncData, WorldFuncTable> {};
class WorldIndividaulFuncTable
    : public TableBase<WorldIndividaulFuncPB, WorldIndividaulFuncData, WorldIndividaulFuncTable> {};
class WorldQueueFuncTable : public TableBase<WorldQueueFuncPB, WorldQueueFuncData, WorldQueueFuncTable> {};

class WorldQueueTable : public TableBase<WorldQueuePB, WorldQueueData, WorldQueueTable> {
 public:
  // Both conditions have to hold for the same row. The second argument is compared with the step
  // column, so pass a step, not an owner.
  Row GetDataByActionAndTargetOwner(int action, int step) const {
    HOTFIX(this, action, step);
    return First(Is{&WorldQueuePB::action, action, "Action"}, Is{&WorldQueuePB::step, step, "Step"});
  }
};

class WorldAllianceFuncTable : public TableBase<WorldAllianceFuncPB, WorldAllianceFuncData, WorldAllianceFuncTable> {
 public:
  // The file has to carry exactly this name.
  std::string TablePath() const override {
    HOTFIX(this);
    return "WorldAllianceFuncData.data";
  }
};

class GlobalWorldMapTable : public TableBase<GlobalWorldMapPB, GlobalWorldMapData, GlobalWorldMapTable> {
 public:
  // Searches the kingdom column, which needn't be the row's ID.
  Row GetDataByKingdom(int kingdom) const {
    HOTFIX(this, kingdom);
    return First(Is{&GlobalWorldMapPB::kingdom, kingdom, "Kingdom"});
  }
};

class KingdomBuildTable : public TableBase<KingdomBuildPB, KingdomBuildData, KingdomBuildTable> {
 public:
  // The resource towers in the order of their window.
  Rows GetResTowers() const {
    HOTFIX(this);
    Rows towers;
    // The order is deliberate and not ascending. An ID without a row leaves no gap: without 70004
    // the list has three rows and 70003 moves from index 2 to 1, so tell towers by ID, not by
    // position.
    for (int id : {70001, 70004, 70003, 70002})
      if (auto row = GetData(id)) towers.push_back(row);
    return towers;
  }
};

class MapAreaTable : public TableBase<MapAreaPB, MapAreaData, MapAreaTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::WorldTable, PB::Table::WorldPB, PB::Table::WorldResTable, PB::Table::WorldResPB,
    PB::Table::WorldBuildTable, PB::Table::WorldBuildPB, PB::Table::WorldButtonTable, PB::Table::WorldButtonPB,
    PB::Table::WorldFuncTable, PB::Table::WorldFuncPB, PB::Table::WorldIndividaulFuncTable,
    PB::Table::WorldIndividaulFuncPB, PB::Table::WorldQueueFuncTable, PB::Table::WorldQueueFuncPB,
    PB::Table::WorldQueueTable, PB::Table::WorldQueuePB, PB::Table::WorldAllianceFuncTable,
    PB::Table::WorldAllianceFuncPB, PB::Table::GlobalWorldMapTable, PB::Table::GlobalWorldMapPB,
    PB::Table::KingdomBuildTable, PB::Table::KingdomBuildPB, PB::Table::MapAreaTable, PB::Table::MapAreaPB;
}  // namespace KorvGame
