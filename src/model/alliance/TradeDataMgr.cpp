/*
 * Works out which resources can be sent at a given castle level and how much of each the player
 * has, by filtering the rows of TradeTable. The two methods that take the ally also store his
 * level, id, name and position, and GetResAssistTime later measures the way to that position. The
 * amounts chosen so far are in UserChosenResNumDict, which GetTopLimit sets against the caravan's
 * capacity. ResetData empties that choice and leaves the ally as he is.
 */
#include "model/alliance/TradeDataMgr.h"

#include <algorithm>
#include <climits>

#include "config/AllianceTables.h"
#include "config/AttrID.h"
#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/PlayerTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchDataCenter.h"
#include "protocol/Market.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

constexpr int kTradable = 1;

// Nothing at all means the table could not be read, while an empty list means that no row suits
// the level. The callers that return ids keep the two apart.
std::optional<TradeTable::Rows> TradeRowsAt(int castleLevel) {
  TradeTable::Rows rows = TableDataMgr::GetTable<TradeTable>()->GetAllData();
  if (rows.empty()) {
    Debuger::LogError("TradeDataMgr failed to read table:TradeTable!");
    return std::nullopt;
  }
  // Works on a local copy of the list. The limit is inclusive: at castle level 10 a row with limit
  // 10 stays and one with limit 11 goes.
  std::erase_if(rows, [&](auto& row) { return row->type() != kTradable || row->levellimit() > castleLevel; });
  return rows;
}

// Asks amountOf once for each row that passes, using the row's id as the item's number. The id is
// also stored as text, the form in which UserChosenResNumDict has its keys. An unreadable table
// gives an empty stock here, the same as no suitable rows.
template <class Amount>
TradeDataMgr::Resources TradeStockAt(int castleLevel, Amount amountOf) {
  TradeDataMgr::Resources stock;
  for (auto& row : TradeRowsAt(castleLevel).value_or(TradeTable::Rows()))
    stock.push_back({std::to_string(row->id()), row->icon(), amountOf(row->id())});
  return stock;
}

}  // namespace

TradeDataMgr::ItemIds TradeDataMgr::GetCurrentClickedPlayerTradeList() {
  HOTFIX(this);
  int level = 0, id = 0;
  std::string name;
  Vec2 tile;
  // The ally is stored only after this succeeds, so a failed lookup leaves the previous one in
  // place.
  if (!Map::MapDataUtil::GetCurrentClickedPalyerCastle(level, id, name, tile)) {
    Debuger::LogError("TradeDataMgr GetCurrentClickedPlayerTradeList() no castle was tapped");
    return nullptr;
  }
  SetAllyCastleLevel(level);
  SetAllyCastleID(id);
  SetAllyPlayerName(name);
  SetAllyCastlePos(tile);
  return GetTradeListByCasleLv(level);
}

TradeDataMgr::ItemIds TradeDataMgr::GetPlayerTradeListByCastle(const PB::Proto::CastleInfoResp& castle) {
  HOTFIX(this, castle);
  SetAllyCastleLevel(castle.level());
  SetAllyCastleID(castle.castle_id());
  SetAllyPlayerName(castle.name());
  SetAllyCastlePos({float(castle.pos_x()), float(castle.pos_y())});
  return GetTradeListByCasleLv(castle.level());
}

TradeDataMgr::ItemIds TradeDataMgr::GetTradeListByCasleLv(int level) const {
  HOTFIX(this, level);
  const auto rows = TradeRowsAt(level);
  // Null is kept for the unreadable table; a level that allows nothing gets an empty list instead.
  if (!rows) return nullptr;
  std::vector<int> ids;
  for (auto& row : *rows) ids.push_back(row->id());
  return std::make_shared<std::vector<int>>(std::move(ids));
}

TradeDataMgr::ItemIds TradeDataMgr::GetDefinedAllTradeList() const {
  HOTFIX(this);
  // The highest possible level lets every level limit pass, but rows that are not tradable are
  // still left out.
  return GetTradeListByCasleLv(INT_MAX);
}

TradeDataMgr::ItemIds TradeDataMgr::GetMyselfTradeList() const {
  HOTFIX(this);
  const int level = Map::MapDataUtil::GetMyselfCastleLevel();
  // -1 is how the map says it does not know the castle. Passed on as a level it would be compared
  // with the limits and hide the failure behind an ordinary list.
  if (level != -1) return GetTradeListByCasleLv(level);
  Debuger::LogError("TradeDataMgr GetMyselfTradeList() the map doesn't know the player's castle");
  return nullptr;
}

TradeDataMgr::Resources TradeDataMgr::GetTradeVOByCasleLv(int level) const {
  HOTFIX(this, level);
  return TradeStockAt(level, [](int item) { return ServerDataMgr::Instance()->GetItemInfoBaseNum(item); });
}

TradeDataMgr::Resources TradeDataMgr::GetUnProtectedTradeVOByCasleLv(int level) const {
  HOTFIX(this, level);
  // A negative unprotected amount is shown as 0.
  return TradeStockAt(
      level, [](int item) { return std::max(0, ResSupplyDataMgr::Instance()->GetUnProtectedResNum(item, false)); });
}

TradeDataMgr::Resources TradeDataMgr::GetMyselfResources() const {
  HOTFIX(this);
  // Takes the level from the player's own data, not from the map as GetMyselfTradeList does, so it
  // needs no check for an unknown castle.
  return GetTradeVOByCasleLv(UserDataMgr::Instance()->CastleLv());
}

TradeDataMgr::Resources TradeDataMgr::GetMyselfResourcesByMarket() const {
  HOTFIX(this);
  return GetMyselfResources();
}

TradeDataMgr::Resources TradeDataMgr::GetUnProtectedResources() const {
  HOTFIX(this);
  return GetUnProtectedTradeVOByCasleLv(UserDataMgr::Instance()->CastleLv());
}

int TradeDataMgr::GetTopLimit(const std::string& resType) const {
  HOTFIX(this, resType);
  // The resource asked about is left out of the sum, so its own present amount does not lower its
  // limit. With a capacity of 1000, 300 chosen of another resource and 200 of this one, the answer
  // is 700, not 500. If the others already exceed the capacity it is 0.
  int64_t room = UserDataMgr::Instance()->GetHeroAttr(AttrID::TransportVol);
  for (auto& [other, amount] : UserChosenResNumDict)
    if (other != resType) room -= amount;
  return int(std::max<int64_t>(0, room));
}

void TradeDataMgr::ResetData() {
  HOTFIX(this);
  UserChosenResNumDict.Clear();
}

bool TradeDataMgr::GetMyTradeTax(float& tax) const {
  HOTFIX(this, tax);
  // Set first, so that a caller who ignores the result finds -1 and not an old value.
  tax = -1;
  int value = 0;
  const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(AttrID::TransportTax);
  if (!row || !ServerDataMgr::Instance()->GetHeroAttrByID(AttrID::TransportTax, value)) {
    Debuger::LogError("TradeDataMgr GetMyTradeTax() the tax is not known");
    return false;
  }
  // A percent attribute is stored in ten-thousandths: 500 becomes 0.05. Any other is passed on
  // unscaled.
  tax = row->ispercent() == 1 ? value / 10000.f : float(value);
  return true;
}

// Measures to the ally stored last, so one of the two methods that take him must have run before.
int TradeDataMgr::GetResAssistTime() const {
  HOTFIX(this);
  return MapMarchDataCenter::Instance()->CalcTransportResourcesTime(Map::TileGridDataMgr::Instance()->SelfCastlePos(),
                                                                    AllyCastlePos());
}

bool TradeDataMgr::IsOpenMarket() const {
  HOTFIX(this);
  const auto market = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::Market));
  // A market whose config_id has no row counts as no market and is logged as such; one at level 0
  // is merely not open.
  const auto level = market ? TableDataMgr::GetTable<BuildLvTable>()->GetData(market->config_id()) : nullptr;
  if (!level) Debuger::Log("TradeDataMgr IsOpenMarket() there is no market");
  return level && level->lv() > 0;
}

}  // namespace KorvGame
