/*
 * Ties each city table to its row and container types and adds lookups by column. Where a type or
 * group covers several rows the lookup goes through All and returns a list; where one row is
 * wanted it goes through First. Building levels and glory need two conditions together, because
 * neither the type nor the level picks out a row alone.
 */
#pragma once
// The city: kinds of buildings, their levels, plots and land, glory, walkers, boosts and the overview.

#include "config/TableBase.h"
#include "config/records/CityRecords.pb.h"

namespace KorvGame::PB::Table {

class BuildTable : public TableBase<BuildPB, BuildData, BuildTable> {
 public:
  // Groups buildings by their about column, so the answer is a list.
  Rows GetDataByAbout(int about) const {
    HOTFIX(this, about);
    return All(Is{&BuildPB::about, about, "About"});
  }
};

class BuildLvTable : public TableBase<BuildLvPB, BuildLvData, BuildLvTable> {
 public:
  // Both conditions have to hold for the same row: type 7 with level 3 is not met by level 3 of
  // type 8.
  Row GetDataByTypeAndLv(int type, int lv) const {
    HOTFIX(this, type, lv);
    return First(Is{&BuildLvPB::buildtype, type, "Type"}, Is{&BuildLvPB::lv, lv, "Lv"});
  }
};

class BuildPositionTable : public TableBase<BuildPositionPB, BuildPositionData, BuildPositionTable> {};
class BuildPositionGroupTable
    : public TableBase<BuildPositionGroupPB, BuildPositionGroupData, BuildPositionGroupTable> {};

class BuildGloryTable : public TableBase<BuildGloryPB, BuildGloryData, BuildGloryTable> {
 public:
  // Same pair of conditions as in BuildLvTable, but the building's type is in a field called type
  // here, not buildtype.
  Row GetDataByTypeAndLv(int type, int lv) const {
    HOTFIX(this, type, lv);
    return First(Is{&BuildGloryPB::type, type, "Type"}, Is{&BuildGloryPB::lv, lv, "Lv"});
  }
};

class CityAnimationTable : public TableBase<CityAnimationPB, CityAnimationData, CityAnimationTable> {
 public:
  Rows GetDataByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&CityAnimationPB::type, type, "Type"});
  }
};

class CityGainTable : public TableBase<CityGainPB, CityGainData, CityGainTable> {};

class BuffTable : public TableBase<BuffPB, BuffData, BuffTable> {
 public:
  // Looks a boost up by its name column, a string, where the other lookups in these tables compare
  // numbers.
  Row GetDataByName(const std::string& name) const {
    HOTFIX(this, name);
    return First(Is{&BuffPB::name, name, "Name"});
  }
};

class OverviewTable : public TableBase<OverviewPB, OverviewData, OverviewTable> {
 public:
  Rows GetOverviewDataByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&OverviewPB::type, type, "Type"});
  }
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::BuildTable, PB::Table::BuildPB, PB::Table::BuildLvTable, PB::Table::BuildLvPB,
    PB::Table::BuildPositionTable, PB::Table::BuildPositionPB, PB::Table::BuildPositionGroupTable,
    PB::Table::BuildPositionGroupPB, PB::Table::BuildGloryTable, PB::Table::BuildGloryPB, PB::Table::CityAnimationTable,
    PB::Table::CityAnimationPB, PB::Table::CityGainTable, PB::Table::CityGainPB, PB::Table::BuffTable,
    PB::Table::BuffPB, PB::Table::OverviewTable, PB::Table::OverviewPB;
}  // namespace KorvGame
