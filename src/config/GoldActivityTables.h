/*
 * Ties the gold event and wheel tables to their row and container types. Their lookups return
 * lists, filtered by one column or, for the event's rewards, by three at once. The wheel's drops
 * can also be turned into item records, which is why the protocol's records are included here.
 */
#pragma once
// The gold points event and the lucky wheel.

#include "config/TableBase.h"
#include "config/records/GoldActivityRecords.pb.h"
#include "protocol/Records.pb.h"

namespace KorvGame::PB::Table {

class GoldActivityTable : public TableBase<GoldActivityPB, GoldActivityData, GoldActivityTable> {
 public:
  // Filters by the type column, in spite of the method's name.
  Rows GetDataByState(int type) const {
    HOTFIX(this, type);
    return All(Is{&GoldActivityPB::type, type});
  }
};

class GoldActivityRewardTable
    : public TableBase<GoldActivityRewardPB, GoldActivityRewardData, GoldActivityRewardTable> {
 public:
  // A row has to match all three values, and day_lv is compared with the playerlv column. With 1,
  // 2, 10, a row of type 1 and subtype 2 but playerlv 20 is left out.
  Rows GetDataByState(int type, int sub_type, int day_lv) const {
    HOTFIX(this, type, sub_type, day_lv);
    return All(Is{&GoldActivityRewardPB::type, type}, Is{&GoldActivityRewardPB::subtype, sub_type},
               Is{&GoldActivityRewardPB::playerlv, day_lv});
  }
};

class GoldTurntableDropTable : public TableBase<GoldTurntableDropPB, GoldTurntableDropData, GoldTurntableDropTable> {
 public:
  Rows GetDataByState(int type) const {
    HOTFIX(this, type);
    return All(Is{&GoldTurntableDropPB::type, type});
  }
  // What a draw has won, from the ids that the server reports.
  std::vector<Proto::ItemsField> GetItems(const std::vector<int>& ids) const;
};

class GoldTurntableRewardTable
    : public TableBase<GoldTurntableRewardPB, GoldTurntableRewardData, GoldTurntableRewardTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::GoldActivityTable, PB::Table::GoldActivityPB, PB::Table::GoldActivityRewardTable,
    PB::Table::GoldActivityRewardPB, PB::Table::GoldTurntableDropTable, PB::Table::GoldTurntableDropPB,
    PB::Table::GoldTurntableRewardTable, PB::Table::GoldTurntableRewardPB;
}  // namespace KorvGame
