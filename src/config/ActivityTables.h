/*
 * Declares the event tables, each a TableBase over its own record type with the queries it needs
 * on top. Simple queries hand All or First a record field and the value it should have. Two tables
 * keep a map beside their rows instead and return references into it, so they override the base's
 * calls to keep map and rows together. The usings at the end bring tables and records into
 * KorvGame as well.
 */
#pragma once
// Events: their catalogue, the first seven days, exchanges, rewards for spending, signing in and growing, the wish
// tree.

#include "config/TableBase.h"
#include "config/records/ActivityRecords.pb.h"

namespace KorvGame::PB::Table {

class ActivityDataTable : public TableBase<ActivityDataPB, ActivityData, ActivityDataTable> {
 public:
  // Takes no state and filters nothing: the caller gets a reference to the rows of GetAllData, so
  // changes made through it reach them.
  Rows& GetDataByState() {
    HOTFIX(this);
    return GetAllData();
  }
};

class ActivitySevenTable : public TableBase<ActivitySevenPB, ActivitySevenData, ActivitySevenTable> {
 public:
  // The tasks of a tab: the day from 0, times 3, plus the tab from 0. Empty, with an error, when there is none.
  const Rows& GetDataListByArrayIndex(int arrayIndex) const;
  void Destroy() override;

 protected:
  // Files a row under its tab. A day outside 1 to 7 is left out, so such a row cannot be found by
  // tab.
  void SetMapping(const Row& data) override;

 private:
  // With subtypes from 1 to 3 the keys run from 0 to 20, for 7 days of 3 tabs.
  std::unordered_map<int, Rows> DisplayMap;
  Rows* modifyList = nullptr;  // the tab of the last row
};

class ActivityExchangeTable : public TableBase<ActivityExchangePB, ActivityExchangeData, ActivityExchangeTable> {
 public:
  // Returns a list by value, unlike the queries that read from a map.
  Rows GetDataByState(int type) const {
    HOTFIX(this, type);
    return All(Is{&ActivityExchangePB::type, type});
  }
};

class ActivityAccumulateCostTable
    : public TableBase<ActivityAccumulateCostPB, ActivityAccumulateCostData, ActivityAccumulateCostTable> {
 public:
  // Builds the map after the rows are in, since InitTypeDic reads them.
  void LoadTable(const File& tableData) override;
  void Destroy() override;
  // Must run again whenever the rows change, as GetDataByType looks only at the map.
  void InitTypeDic();
  Rows& GetDataByState() {
    HOTFIX(this);
    return GetAllData();
  }
  const Rows& GetDataByType(int type) const;  // the rewards of one event; empty when it has none

 private:
  std::unordered_map<int, Rows> _activityDic;
};

class AccumulativeSignTable : public TableBase<AccumulativeSignInPB, AccumulativeSignInData, AccumulativeSignTable> {};
class CastleLvRewardTable : public TableBase<CastleLvRewardPB, CastleLvRewardData, CastleLvRewardTable> {};

class ChristmasSignInTable : public TableBase<ChristmasSignInPB, ChristmasSignInData, ChristmasSignInTable> {
 public:
  Row GetDataId(int day) const {
    HOTFIX(this, day);
    return First(Is{&ChristmasSignInPB::day, day, "ChristmasSignInPB"});
  }
};

class GiftGradeTable : public TableBase<GiftGradePB, GiftGradeData, GiftGradeTable> {};
class PowerReward7dayTable : public TableBase<PowerReward7dayPB, PowerReward7dayData, PowerReward7dayTable> {};

class ShareRewardTable : public TableBase<ShareRewardPB, ShareRewardData, ShareRewardTable> {
 public:
  // Gives the first row, however many there are. It is null when the table is empty, so callers
  // must check.
  Row GetShareRewardData() const {
    HOTFIX(this);
    return DataList.empty() ? nullptr : DataList[0];
  }
};

class WishTreeTable : public TableBase<WishTreePB, WishTreeData, WishTreeTable> {
 public:
  Rows GetDataByLv(int Lv) const {
    HOTFIX(this, Lv);
    return All(Is{&WishTreePB::lv, Lv, "lv:"});
  }
};

class WishTreeTypeTable : public TableBase<WishTreeTypePB, WishTreeTypeData, WishTreeTypeTable> {
 public:
  // type is compared with the record's id, and several rows may share one.
  Rows GetOverviewDataByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&WishTreeTypePB::id, type, "Type"});
  }
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::ActivityDataTable, PB::Table::ActivityDataPB, PB::Table::ActivitySevenTable,
    PB::Table::ActivitySevenPB, PB::Table::ActivityExchangeTable, PB::Table::ActivityExchangePB,
    PB::Table::ActivityAccumulateCostTable, PB::Table::ActivityAccumulateCostPB, PB::Table::AccumulativeSignTable,
    PB::Table::AccumulativeSignInPB, PB::Table::CastleLvRewardTable, PB::Table::CastleLvRewardPB,
    PB::Table::ChristmasSignInTable, PB::Table::ChristmasSignInPB, PB::Table::GiftGradeTable, PB::Table::GiftGradePB,
    PB::Table::PowerReward7dayTable, PB::Table::PowerReward7dayPB, PB::Table::ShareRewardTable,
    PB::Table::ShareRewardPB, PB::Table::WishTreeTable, PB::Table::WishTreePB, PB::Table::WishTreeTypeTable,
    PB::Table::WishTreeTypePB;
}  // namespace KorvGame
