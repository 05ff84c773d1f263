#pragma once
// What a player learns of others, and what his mail looks like.

#include "config/TableBase.h"
#include "config/records/ScoutRecords.pb.h"

namespace KorvGame::PB::Table {

class ReconCostTable : public TableBase<ReconCostPB, ReconCostData> {
 protected:
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "Level";
  }
};

class ReconItemTable : public TableBase<ReconItemPB, ReconItemData> {};
class SearchGradeTable : public TableBase<SearchGradePB, SearchGradeData> {};
class WarningItemTable : public TableBase<WarningItemPB, WarningItemData> {};

class MessageGroupTable : public TableBase<MessageGroupPB, MessageGroupData> {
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
