/*
 * Ties each table of paid goods to its row and container types and adds lookups by column, through
 * First for one row and All for a list. Products get two lookups of their own, by store id and by
 * price. RechargeActivityTable also carries state beyond its rows: a filtered list, the ids in it
 * and a mark that it is sorted, and these have to be filled, sorted and cleared together.
 */
#pragma once
// What is sold for money: products, VIP levels, subscriptions, packs, gold, month cards, and rewards for buying.

#include "config/TableBase.h"
#include "config/records/PurchaseRecords.pb.h"

namespace KorvGame::PB::Table {

class PaymentTable : public TableBase<PaymentPB, PaymentData, PaymentTable> {
 public:
  // Gives no row when the store id is unknown, so the caller has to test the result.
  Row GetBySku(const std::string& sku) const;
  int GetLevelByPrice(const std::string& cny) const;  // level of the super gift at a price in yuan, 0 for none
};

class VipTable : public TableBase<VipPB, VipData, VipTable> {};

class VipResTable : public TableBase<VipResPB, VipResData, VipResTable> {
 public:
  // Finds the row by the attribute's name in the attri column.
  Row GetDataByAttrName(const std::string& name) const {
    HOTFIX(this, name);
    return First(Is{&VipResPB::attri, name, "AttrName"});
  }
};

class SubscribeTypeTable : public TableBase<SubscribeTypePB, SubscribeTypeData, SubscribeTypeTable> {
 public:
  // Despite its name it leaves out rows whose switch is not 1. The field ends in an underscore
  // because switch is a C++ keyword.
  Rows GetAllDataLocal() const {
    HOTFIX(this);
    return All(Is{&SubscribeTypePB::switch_, 1});
  }
};

class SuperGiftTable : public TableBase<SuperGiftPB, SuperGiftData, SuperGiftTable> {
 public:
  // Many packs share a type, so this returns a list, while SuperGiftTypeTable below gives one row
  // for a type.
  Rows GetDataByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&SuperGiftPB::type, type});
  }
};

class SuperGiftTypeTable : public TableBase<SuperGiftTypePB, SuperGiftTypeData, SuperGiftTypeTable> {
 public:
  // Compares the type column and not the row's key.
  Row GetDataByType(int cfgType) const {
    HOTFIX(this, cfgType);
    return First(Is{&SuperGiftTypePB::type, cfgType});
  }
};

// This table and the three after it need no lookups beyond those of the base class.
class DiscountsGiftDailyTable
    : public TableBase<DiscountsGiftDailyPB, DiscountsGiftDailyData, DiscountsGiftDailyTable> {};
class RechargeGoldTable : public TableBase<RechargeGoldPB, RechargeGoldData, RechargeGoldTable> {};
class FirstRechargeTable : public TableBase<FirstRechargePB, FirstRechargeData, FirstRechargeTable> {};
class MonthCardTable : public TableBase<MonthCardPB, MonthCardData, MonthCardTable> {};

// Keeps a separate list of the rewards that accept any price. Reading that list may sort it, which
// is why its getter is not const.
class RechargeActivityTable
    : public TableBase<RechargeAccumulativePB, RechargeAccumulativeData, RechargeActivityTable> {
 public:
  // Rewards for any packs, fewest packs first. The table's own list.
  const Rows& GetNoLimitDataLst();
  // Empties the private list, ids and mark as well as the rows. A reference obtained from
  // GetNoLimitDataLst then shows an empty list.
  void Destroy() override;

 protected:
  // Picks out rows for the list as they arrive; rows with a fixed price are passed over here.
  void SetMapping(const Row& data) override;

 private:
  // In order of arrival until the first GetNoLimitDataLst, by rising number afterwards.
  Rows _noLimitLst;
  std::unordered_set<int> _checkDict;  // whose ids are in it
  // Set by the first GetNoLimitDataLst and reset only in Destroy, so a row added in between would
  // not be sorted in.
  bool _isSorted = false;
};

class RechargeGoldActivityTable
    : public TableBase<PurchaseGoldRewardsPB, PurchaseGoldRewardsData, RechargeGoldActivityTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::PaymentTable, PB::Table::PaymentPB, PB::Table::VipTable, PB::Table::VipPB, PB::Table::VipResTable,
    PB::Table::VipResPB, PB::Table::SubscribeTypeTable, PB::Table::SubscribeTypePB, PB::Table::SuperGiftTable,
    PB::Table::SuperGiftPB, PB::Table::SuperGiftTypeTable, PB::Table::SuperGiftTypePB,
    PB::Table::DiscountsGiftDailyTable, PB::Table::DiscountsGiftDailyPB, PB::Table::RechargeGoldTable,
    PB::Table::RechargeGoldPB, PB::Table::FirstRechargeTable, PB::Table::FirstRechargePB, PB::Table::MonthCardTable,
    PB::Table::MonthCardPB, PB::Table::RechargeActivityTable, PB::Table::RechargeAccumulativePB,
    PB::Table::RechargeGoldActivityTable, PB::Table::PurchaseGoldRewardsPB;
}  // namespace KorvGame
