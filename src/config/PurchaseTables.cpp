/*
 * Finds products by store id or price, and gathers the recharge rewards that are open to any
 * price. SetMapping collects those rewards row by row, GetNoLimitDataLst sorts them on its first
 * call, and Destroy resets both the collection and the sorted mark. The purchase tables are
 * offered to the registry at the end.
 */
#include "config/PurchaseTables.h"

#include "config/MakeTable.h"
#include "config/PurchaseType.h"

namespace KorvGame::PB::Table {

KORV_TABLE_BASE_CALLS(RechargeActivityTable)

PaymentTable::Row PaymentTable::GetBySku(const std::string& sku) const {
  HOTFIX(this, sku);
  auto row = First(Is{&PaymentPB::gpsku, sku});
  if (!row) Engine::Log::Error("sku not find---->" + sku);  // money was paid: logged even when the gate is shut
  return row;
}

int PaymentTable::GetLevelByPrice(const std::string& cny) const {
  HOTFIX(this, cny);
  // The price is compared as text, so it has to be spelled as in the table.
  auto row = First(Is{&PaymentPB::cny, cny}, Is{&PaymentPB::producttype, int(PurchaseType::SuperGift)});
  // The level is the last digit of the product's id: 1203 gives 3.
  return row ? row->id() % 10 : 0;
}

void RechargeActivityTable::SetMapping(const Row& data) {
  HOTFIX(this, data);
  // The insert succeeds only for a new id, so a reward is listed once however often its row comes
  // by.
  if (data->cny() == kAnyPrice && _checkDict.insert(data->id()).second) _noLimitLst.push_back(data);
}

const RechargeActivityTable::Rows& RechargeActivityTable::GetNoLimitDataLst() {
  HOTFIX(this);
  // Sorts once, on the first call, so the rows have to be in by then. Rewards with equal numbers
  // come in no fixed order.
  if (!std::exchange(_isSorted, true))
    std::sort(_noLimitLst.begin(), _noLimitLst.end(), [](auto& a, auto& b) { return a->number() < b->number(); });
  return _noLimitLst;
}

void RechargeActivityTable::Destroy() {
  HOTFIX(this);
  Clear();
  _noLimitLst.clear();
  _checkDict.clear();
  _isSorted = false;
}

const TablesOf<PaymentTable, VipTable, VipResTable, SubscribeTypeTable, SuperGiftTable, SuperGiftTypeTable,
               DiscountsGiftDailyTable, RechargeGoldTable, FirstRechargeTable, MonthCardTable, RechargeActivityTable,
               RechargeGoldActivityTable>
    kPurchaseTables;

}  // namespace KorvGame::PB::Table
