/*
 * Ties the research and lord tables to their row and container types and adds lookups by column.
 * The research stages are the exception: GetID and GetMaxId walk or index the row list itself, so
 * they depend on the order of its rows. Stages have to be listed with rising ids and rising
 * upgrade points for both answers to be right.
 */
#pragma once
// Research, and the lord's talents, skills and levels.

#include "config/TableBase.h"
#include "config/records/LordRecords.pb.h"

namespace KorvGame::PB::Table {

class TechTypeTable : public TableBase<TechTypePB, TechTypeData, TechTypeTable> {
 public:
  Row GetDataByTechId(int techId) const {
    HOTFIX(this, techId);
    return First(Is{&TechTypePB::techid, techId, "techId"});
  }

 protected:
  // The key column of this table is TechID, the counterpart of the techid field compared above.
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "TechID";
  }
};

class TechLevelTable : public TableBase<TechLevelPB, TechLevelData, TechLevelTable> {
 public:
  // The number is matched against the row's id, so a bare level within a technology is not enough
  // to find its row.
  Row GetDataByLevelId(int levelId) const {
    HOTFIX(this, levelId);
    return First(Is{&TechLevelPB::id, levelId, "levelId"});
  }
};

class techtreeTable : public TableBase<techtreePB, techtreeData, techtreeTable> {
 public:
  int GetID(int num) const;  // the stage that so many researched levels reach; 0 before the first
  // Takes the last row's id without comparing any others, so the highest stage has to come last.
  // An empty table answers 1.
  int GetMaxId() const {
    HOTFIX(this);
    return DataList.empty() ? 1 : DataList.back()->id();
  }
};

class TechtreeResTable : public TableBase<TechtreeResPB, TechtreeResData, TechtreeResTable> {
 public:
  Row GetDataByAttrName(const std::string& name) const {
    HOTFIX(this, name);
    return First(Is{&TechtreeResPB::attri, name, "AttrName"});
  }
};

class TalentGroupTypeTable : public TableBase<TalentGroupTypePB, TalentGroupTypeData, TalentGroupTypeTable> {};
class TalentTechLevelTable : public TableBase<TalentTechLevelPB, TalentTechLevelData, TalentTechLevelTable> {};

class TalentTechTypeTable : public TableBase<TalentTechTypePB, TalentTechTypeData, TalentTechTypeTable> {
 public:
  // One tree holds many talents, so the rows come back as a list.
  Rows GetDataByTalentTree(int treeID) const {
    HOTFIX(this, treeID);
    return All(Is{&TalentTechTypePB::tree, treeID, "treeID"});
  }
};

class ClickableSkillTable : public TableBase<ClickableSkillPB, ClickableSkillData, ClickableSkillTable> {
 public:
  // Several skills can share a type, so this gives a list as well.
  Rows GetOverviewDataByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&ClickableSkillPB::type, type, "Type"});
  }
};

class HeroExpTable : public TableBase<HeroExpPB, HeroExpData, HeroExpTable> {};

// Remembers the id of each stage passed and stops at the first one that needs more than num. With
// stages 1, 2 and 3 at 10, 20 and 30 points, 25 gives 2, exactly 20 also gives 2, and 5 gives 0.
// Defined outside the class in a header, it has to be inline.
inline int techtreeTable::GetID(int num) const {
  HOTFIX(this, num);
  int reached = 0;
  for (const Row& row : DataList) {
    // Stopping here is right only while upgrade points rise from row to row; a lower one further
    // down would never be seen.
    if (row->upgradepoint() > num) break;
    reached = row->id();
  }
  return reached;
}

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::TechTypeTable, PB::Table::TechTypePB, PB::Table::TechLevelTable, PB::Table::TechLevelPB,
    PB::Table::techtreeTable, PB::Table::techtreePB, PB::Table::TechtreeResTable, PB::Table::TechtreeResPB,
    PB::Table::TalentGroupTypeTable, PB::Table::TalentGroupTypePB, PB::Table::TalentTechLevelTable,
    PB::Table::TalentTechLevelPB, PB::Table::TalentTechTypeTable, PB::Table::TalentTechTypePB,
    PB::Table::ClickableSkillTable, PB::Table::ClickableSkillPB, PB::Table::HeroExpTable, PB::Table::HeroExpPB;
}  // namespace KorvGame
