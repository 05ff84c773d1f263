/*
 * Declares tables that add no lookups of their own: readers use GetData and GetAllData of the base
 * class. Two of them replace the key column, which changes what GetData takes.
 */
#pragma once
// What a player learns of others, and what his mail looks like.

#include "config/TableBase.h"
#include "config/records/ScoutRecords.pb.h"

namespace KorvGame::PB::Table {

class ReconCostTable : public TableBase<ReconCostPB, ReconCostData, ReconCostTable> {
 protected:
  std::string GetKeyName() const override {
    HOTFIX(this);
    // Must name a single int32 column, as Key is left at its default. Otherwise Init logs an error
    // and fills the list but not the dictionary, and GetData finds nothing.
    return "Level";
  }
};

class ReconItemTable : public TableBase<ReconItemPB, ReconItemData, ReconItemTable> {};
class SearchGradeTable : public TableBase<SearchGradePB, SearchGradeData, SearchGradeTable> {};
class WarningItemTable : public TableBase<WarningItemPB, WarningItemData, WarningItemTable> {};

class MessageGroupTable : public TableBase<MessageGroupPB, MessageGroupData, MessageGroupTable> {
 protected:
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "ContentType";
  }
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::ReconCostTable, PB::Table::ReconCostPB, PB::Table::ReconItemTable, PB::Table::ReconItemPB,
    PB::Table::SearchGradeTable, PB::Table::SearchGradePB, PB::Table::WarningItemTable, PB::Table::WarningItemPB,
    PB::Table::MessageGroupTable, PB::Table::MessageGroupPB;
}  // namespace KorvGame
