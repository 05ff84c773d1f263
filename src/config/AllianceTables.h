/*
 * Ties each alliance table to its row and container types and adds the lookups that its data
 * needs. A lookup by column wraps a field getter and the wanted value in an Is condition and
 * passes it to First for one row or to All for a list. The building plan has a text index as well,
 * and the grades are read by key through GetData. The tower calendar alone replaces LoadTable, so
 * that its row can be checked before use. The using list at the end makes tables and row types
 * available directly in KorvGame.
 */
#pragma once
// Alliances: notices, building plan, levels, gifts, grades, shop, technology, trade; and the resource towers' calendar.

#include "config/TableBase.h"
#include "config/records/AllianceRecords.pb.h"

namespace KorvGame::PB::Table {

class UnionAoonuncementTable : public TableBase<EventPromptPB, EventPromptData, UnionAoonuncementTable> {};

class UnionCityPlanTable : public TableBase<UnionCityPlanPB, UnionCityPlanData, UnionCityPlanTable> {
 public:
  // The index works with text keys, so the number is written out in decimal first: building 12 is
  // looked up as "12".
  Row GetDataByBuildID(int buildID) const {
    HOTFIX(this, buildID);
    return ByIndex(indexMapping, std::to_string(buildID), "buildID");
  }
  // Different buildings can share a type, hence a list rather than one row.
  Rows GetDataLstByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&UnionCityPlanPB::type, type, "Type"});
  }

 private:
  Index indexMapping{this, "BuildID"};
};

class UnionExpTable : public TableBase<UnionExpPB, UnionExpData, UnionExpTable> {
 public:
  Row GetDataByLevel(int level) const {
    HOTFIX(this, level);
    return First(Is{&UnionExpPB::lv, level});
  }
};

class UnionGiftTable : public TableBase<UnionGiftPB, UnionGiftData, UnionGiftTable> {};
class UnionGradeNumTable : public TableBase<UnionGradeNumPB, UnionGradeNumData, UnionGradeNumTable> {};

class UnionNormalGradeTable : public TableBase<UnionNormalGradePB, UnionNormalGradeData, UnionNormalGradeTable> {
 public:
  // Copies the row's list into a vector that the caller owns. An id without a row gives an empty
  // vector, just like a row without permissions, so the caller can't tell the two apart.
  std::vector<int> GetPermissionDataById(int id) const {
    HOTFIX(this, id);
    auto row = GetData(id);
    return row ? std::vector<int>(row->permission().begin(), row->permission().end()) : std::vector<int>();
  }
  // Works like GetPermissionDataById but reads the separate lookpermission list, so one id can
  // give different results in the two methods.
  std::vector<int> GetLookPermissionDataById(int id) const {
    HOTFIX(this, id);
    auto row = GetData(id);
    return row ? std::vector<int>(row->lookpermission().begin(), row->lookpermission().end()) : std::vector<int>();
  }
};

class UnionShopTable : public TableBase<UnionShopPB, UnionShopData, UnionShopTable> {
 public:
  // The item is not this table's key, which is "Id", so the row is found by comparing the itemid
  // column.
  Row GetDataByItemId(int itemID) const {
    HOTFIX(this, itemID);
    return First(Is{&UnionShopPB::itemid, itemID, "ItemID"});
  }

 protected:
  // Replaces the base class's choice of key column for this table.
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "Id";
  }
};

class UnionTechLevelTable : public TableBase<UnionTechLevelPB, UnionTechLevelData, UnionTechLevelTable> {
 public:
  // The argument is compared with the row's id and not with a level: passing 3 asks for the row
  // whose id is 3, whatever level that row describes.
  Row GetDataByLevelId(int levelId) const {
    HOTFIX(this, levelId);
    return First(Is{&UnionTechLevelPB::id, levelId, "levelId"});
  }
};

class UnionTechTypeTable : public TableBase<UnionTechTypePB, UnionTechTypeData, UnionTechTypeTable> {
 public:
  Row GetDataByTechId(int techId) const {
    HOTFIX(this, techId);
    return First(Is{&UnionTechTypePB::techid, techId, "techId"});
  }

 protected:
  // The key column is TechID here, the counterpart of the techid field that GetDataByTechId
  // compares.
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "TechID";
  }
};

class PermissionTable : public TableBase<UnionPermissionPB, UnionPermissionData, PermissionTable> {
 public:
  Rows GetDataByState(int state) const {
    HOTFIX(this, state);
    return All(Is{&UnionPermissionPB::state, state});
  }
};

class TradeTable : public TableBase<TradePB, TradeData, TradeTable> {
 public:
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&TradePB::id, ID, "TradePB ID"});
  }
};

// Holds a calendar of which row 0 alone is used. LoadTable renews the verdict on each load, so a
// good file makes the table usable again after a bad one.
class ActivityResTowerTable : public TableBase<ActivityResTowerPB, ActivityResTowerData, ActivityResTowerTable> {
 public:
  void LoadTable(const File& tableData) override;
  // The contest's calendar, or none when the file is not what the contest needs.
  Row GetOnlyCfg() const {
    HOTFIX(this);
    // Emptying the rows leaves _right as the last load set it, so the list is tested too before
    // element 0 is read.
    return _right && !DataList.empty() ? DataList[0] : nullptr;
  }

 private:
  bool CheckTable() const;
  // Starts out false, so GetOnlyCfg gives none until a load has passed the check.
  bool _right = false;
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::UnionAoonuncementTable, PB::Table::EventPromptPB, PB::Table::UnionCityPlanTable,
    PB::Table::UnionCityPlanPB, PB::Table::UnionExpTable, PB::Table::UnionExpPB, PB::Table::UnionGiftTable,
    PB::Table::UnionGiftPB, PB::Table::UnionGradeNumTable, PB::Table::UnionGradeNumPB, PB::Table::UnionNormalGradeTable,
    PB::Table::UnionNormalGradePB, PB::Table::UnionShopTable, PB::Table::UnionShopPB, PB::Table::UnionTechLevelTable,
    PB::Table::UnionTechLevelPB, PB::Table::UnionTechTypeTable, PB::Table::UnionTechTypePB, PB::Table::PermissionTable,
    PB::Table::UnionPermissionPB, PB::Table::TradeTable, PB::Table::TradePB, PB::Table::ActivityResTowerTable,
    PB::Table::ActivityResTowerPB;
}  // namespace KorvGame
