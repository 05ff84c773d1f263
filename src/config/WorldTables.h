#pragma once
// The map: what can stand on it, what can be done there, marches, kingdoms and their buildings.

#include "config/TableBase.h"
#include "config/records/WorldRecords.pb.h"

namespace KorvGame::PB::Table {

class WorldTable : public TableBase<WorldPB, WorldData> {};
class WorldResTable : public TableBase<WorldResPB, WorldResData> {};
class WorldBuildTable : public TableBase<WorldBuildPB, WorldBuildData> {};
class WorldButtonTable : public TableBase<WorldButtonPB, WorldButtonData> {};
class WorldFuncTable : public TableBase<WorldFuncPB, WorldFuncData> {};
class WorldIndividaulFuncTable : public TableBase<WorldIndividaulFuncPB, WorldIndividaulFuncData> {};
class WorldQueueFuncTable : public TableBase<WorldQueueFuncPB, WorldQueueFuncData> {};

class WorldQueueTable : public TableBase<WorldQueuePB, WorldQueueData> {
 public:
  Row GetDataByActionAndTargetOwner(int action, int step) const {
    HOTFIX(this, action, step);
    return First(Is{&WorldQueuePB::action, action, "Action"}, Is{&WorldQueuePB::step, step, "Step"});
  }
};

class WorldAllianceFuncTable : public TableBase<WorldAllianceFuncPB, WorldAllianceFuncData> {
 public:
  std::string TablePath() const override {
    HOTFIX(this);
    return "WorldAllianceFuncData.data";
  }
};

class GlobalWorldMapTable : public TableBase<GlobalWorldMapPB, GlobalWorldMapData> {
 public:
  Row GetDataByKingdom(int kingdom) const {
    HOTFIX(this, kingdom);
    return First(Is{&GlobalWorldMapPB::kingdom, kingdom, "Kingdom"});
  }
};

class KingdomBuildTable : public TableBase<KingdomBuildPB, KingdomBuildData> {
 public:
  // The resource towers in the order of their window.
  Rows GetResTowers() const {
    HOTFIX(this);
    Rows towers;
    for (int id : {70001, 70004, 70003, 70002})
      if (auto row = GetData(id)) towers.push_back(row);
    return towers;
  }
};

class MapAreaTable : public TableBase<MapAreaPB, MapAreaData> {};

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
