/*
 * Adds lookups by type, level, view type and name to tables whose key is ID. Those of soldiers and
 * view types scan all rows, while a name goes through an index that is filled and emptied together
 * with the rows.
 */
#pragma once
// Troops and their skills, the attributes that everything can raise, monsters, and who speaks in the guide.

#include "config/TableBase.h"
#include "config/records/SoldierRecords.pb.h"

namespace KorvGame::PB::Table {

class SoldierTable : public TableBase<SoldierPB, SoldierData, SoldierTable> {
 public:
  Row GetDataByTypeAndLv(int type, int lv) const {
    HOTFIX(this, type, lv);
    return First(Is{&SoldierPB::type, type, "Type"}, Is{&SoldierPB::lv, lv, "Lv"});
  }
  Rows GetDataByType(int type) const {
    HOTFIX(this, type);
    // No name here, so a type without rows gives an empty list and no warning, unlike the lookup
    // above.
    return All(Is{&SoldierPB::type, type});
  }
};

class SoldierSkillTable : public TableBase<SoldierSkillPB, SoldierSkillData, SoldierSkillTable> {};

class AttributeTable : public TableBase<AttributePB, AttributeData, AttributeTable> {
 public:
  Row GetDataByIndex(const std::string& index) const {
    HOTFIX(this, index);
    // The index gives the ID and GetData the row. The label has an unknown name reported before
    // null is returned.
    return ByIndex(indexMapping, index, "Index");
  }
  Rows GetDataByViewType(int viewType) const {
    HOTFIX(this, viewType);
    return All(Is{&AttributePB::viewtype, viewType, "ViewType"});
  }

 private:
  // Enters its own address in indexes_ of the table, so the object must stay where it was made.
  Index indexMapping{this, "Index"};
};

class MonsterTable : public TableBase<MonsterPB, MonsterData, MonsterTable> {};

}  // namespace KorvGame::PB::Table

// Scripts know this one without a namespace.
class NpcTable : public KorvGame::TableBase<KorvGame::PB::Table::NpcPB, KorvGame::PB::Table::NpcData, NpcTable> {};

namespace KorvGame {
using ::NpcTable;
using PB::Table::SoldierTable, PB::Table::SoldierPB, PB::Table::SoldierSkillTable, PB::Table::SoldierSkillPB,
    PB::Table::AttributeTable, PB::Table::AttributePB, PB::Table::MonsterTable, PB::Table::MonsterPB, PB::Table::NpcPB;
}  // namespace KorvGame
