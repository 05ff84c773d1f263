/*
 * Ties the lion and equipment tables to their row and container types. The equipment tables search
 * the id column through First, while a lion skill's level is found by working out its key from
 * skill and level and passing that to GetData. The remaining lion tables add no lookups to what
 * the base class offers.
 */
#pragma once
// The lion, and the lord's equipment.

#include <algorithm>
#include <climits>

#include "config/TableBase.h"
#include "config/records/CompanionRecords.pb.h"

namespace KorvGame::PB::Table {

class LionTypeTable : public TableBase<LionTypePB, LionTypeData, LionTypeTable> {};
class LionLvTable : public TableBase<LionLvPB, LionLvData, LionLvTable> {};
class LionCharacterTable : public TableBase<LionCharacterPB, LionCharacterData, LionCharacterTable> {};
class LionCharacterLvTable : public TableBase<LionCharacterLvPB, LionCharacterLvData, LionCharacterLvTable> {};
class LionSkillTypeTable : public TableBase<LionSkillTypePB, LionSkillTypeData, LionSkillTypeTable> {};

class LionSkillLvTable : public TableBase<LionSkillLvPB, LionSkillLvData, LionSkillLvTable> {
 public:
  // The key is the skill's number with the level behind it in at least two digits: 703, 712, 7100.
  Row GetDataByIdAndLevel(int id, int level) const {
    HOTFIX(this, id, level);
    // The shift grows until it exceeds the level: level 3 keeps 100 and gives 7 * 100 + 3 = 703,
    // while level 100 needs 1000 and gives 7100. For the highest int levels it reaches
    // 10,000,000,000, hence 64 bits.
    int64_t shift = 100;
    while (shift <= level) shift *= 10;
    // Capping the shift at INT_MAX keeps the product within 64 bits for any id. The clamp then
    // brings the sum into int range before the cast, so a negative result becomes key 0 and a huge
    // one INT_MAX.
    return GetData(int(std::clamp<int64_t>(id * std::min<int64_t>(shift, INT_MAX) + level, 0, INT_MAX)));
  }
};

class EquipPartTable : public TableBase<EquipPartPB, EquipPartData, EquipPartTable> {
 public:
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&EquipPartPB::id, ID, "EquipPartPB ID"});
  }
};

class EquipLvTable : public TableBase<EquipLvPB, EquipLvData, EquipLvTable> {
 public:
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&EquipLvPB::id, ID, "EquipLV ID"});
  }
};

class EquipGroupTable : public TableBase<EquipGroupPB, EquipGroupData, EquipGroupTable> {
 public:
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&EquipGroupPB::id, ID, "EquipGroupPB ID"});
  }
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::LionTypeTable, PB::Table::LionTypePB, PB::Table::LionLvTable, PB::Table::LionLvPB,
    PB::Table::LionCharacterTable, PB::Table::LionCharacterPB, PB::Table::LionCharacterLvTable,
    PB::Table::LionCharacterLvPB, PB::Table::LionSkillTypeTable, PB::Table::LionSkillTypePB,
    PB::Table::LionSkillLvTable, PB::Table::LionSkillLvPB, PB::Table::EquipPartTable, PB::Table::EquipPartPB,
    PB::Table::EquipLvTable, PB::Table::EquipLvPB, PB::Table::EquipGroupTable, PB::Table::EquipGroupPB;
}  // namespace KorvGame
