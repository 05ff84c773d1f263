/*
 * Reads the mine's constants from the args table when they are first needed, and does the sums
 * over the four chosen resource amounts. ReadOnce serves the constants: a field that holds 0
 * counts as unread. The amounts are reached through SelectAmtOf, the one place that ties a
 * resource's item type to its field. GetRemainAmt also needs InvestTopLimit, which MapUnionProxy
 * fills in when the reply about the invest limit arrives.
 */
#include "model/alliance/MagicMineDataMgr.h"

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "util/StrUtil.h"

namespace KorvGame {

namespace {

// kept is the caller's own field, so a value found here stays there. A row that is missing or
// holds 0 leaves it at 0 and is looked up again at the next call. A null whenMissing lets a
// missing row pass without a log.
int ReadOnce(int& kept, const char* name, const char* whenMissing, const char* whenNoNumber) {
  if (kept) return kept;
  const auto row = TableDataMgr::GetTable<ArgsTable>()->GetDataByName(name);
  if (!row && whenMissing) Debuger::LogError(whenMissing);
  if (row && !StrUtil::ReadInt(row->value(), kept)) {
    Debuger::LogError(whenNoNumber, row->value());
    // Back to 0, so that a failed conversion is neither returned nor kept and the next call tries
    // again.
    kept = 0;
  }
  return kept;
}

}  // namespace

// ---- constants ----

int MagicMineDataMgr::PowerIntoItemID() {
  HOTFIX(this);
  return ReadOnce(powerIntoItemID, "power_into_item_cfg_id", "MagicMineDataMgr data is null",
                  "MagicMineDataMgr power_into_item_cfg_id convert fail");
}

int MagicMineDataMgr::GarrisionReturnRate() {
  HOTFIX(this);
  return ReadOnce(garrisionReturnRate, "fund_garrison_reward_rate", "MagicMineDataMgr garrisionReturnRate data is null",
                  "MagicMineDataMgr fund_garrison_reward_rate convert fail");
}

int MagicMineDataMgr::PwrLimit() {
  HOTFIX(this);
  return ReadOnce(pwrLimit, "magic_max", "PwrLimit Args Data No Find magic_max", "PwrLimit magic_max convert fail {0}");
}

int MagicMineDataMgr::InvestLowerLimit() {
  HOTFIX(this);
  // No message for a missing row: the limit is then simply 0.
  return ReadOnce(investLowerLimit, "investment_limit", nullptr,
                  "MagicMineDataMgr ParseArgs() investment_limit can't convert int!");
}

void MagicMineDataMgr::SetPowerIntoItemID(int value) {
  HOTFIX(this, value);
  powerIntoItemID = value;
}

void MagicMineDataMgr::SetGarrisionReturnRate(int value) {
  HOTFIX(this, value);
  garrisionReturnRate = value;
}

void MagicMineDataMgr::SetInvestLowerLimit(int value) {
  HOTFIX(this, value);
  investLowerLimit = value;
}

int MagicMineDataMgr::PowerIntoItemCount() {
  HOTFIX(this);
  return ServerDataMgr::Instance()->GetItemInfoNum(PowerIntoItemID());
}

// ---- the choice ----

void MagicMineDataMgr::ClearData() {
  HOTFIX(this);
  // The lower limit goes with the amounts and is read again at its next use; the other constants,
  // InvestTopLimit and LoadAmt stay.
  investLowerLimit = FoodSelectAmt = WoodSelectAmt = IronSelectAmt = SilverSelectAmt = 0;
}

// Points into this object, so that setter and getter share one switch; null for an item that is
// not one of the four.
int* MagicMineDataMgr::SelectAmtOf(int type) {
  HOTFIX(this, type);
  switch (type) {
    case ItemBaseType::Food:
      return &FoodSelectAmt;
    case ItemBaseType::Wood:
      return &WoodSelectAmt;
    case ItemBaseType::Iron:
      return &IronSelectAmt;
    case ItemBaseType::Silver:
      return &SilverSelectAmt;
    default:
      return nullptr;
  }
}

void MagicMineDataMgr::SetCurSelAmt(int type, int num) {
  HOTFIX(this, type, num);
  if (int* amount = SelectAmtOf(type)) *amount = num;
}

int MagicMineDataMgr::GetCurSelAmt(int type) {
  HOTFIX(this, type);
  const int* amount = SelectAmtOf(type);
  return amount ? *amount : 0;
}

int MagicMineDataMgr::GetRemainAmt(int type) {
  HOTFIX(this, type);
  // The type's own amount is subtracted with the rest and then added back. With a limit of 1000,
  // food 300 and wood 200, food gets 1000 - 300 - 200 + 300 = 800. An unknown type adds back 0 and
  // gets what all four leave, here 500.
  return InvestTopLimit - FoodSelectAmt - WoodSelectAmt - IronSelectAmt - SilverSelectAmt + GetCurSelAmt(type);
}

std::string MagicMineDataMgr::GetSpriteName(int type) const {
  HOTFIX(this, type);
  constexpr const char* names[] = {"item_food", "item_wood", "item_iron", "item_silver"};
  // The index is the distance from Food, so the names must stand in the order of the item types
  // from Food to Silver.
  return type >= ItemBaseType::Food && type <= ItemBaseType::Silver ? names[type - ItemBaseType::Food] : "";
}

bool MagicMineDataMgr::IsSelf(int userID) const {
  HOTFIX(this, userID);
  return UserDataMgr::Instance()->IsSelf(userID);
}

}  // namespace KorvGame
