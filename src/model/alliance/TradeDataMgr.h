#pragma once
// Sending resources to an ally: who he is, what may be sent, how much of it has been chosen, and what the way costs.

#include <memory>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "model/city/ResSupplyDataMgr.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class CastleInfoResp;
}

class TradeDataMgr : public PlayerStore<TradeDataMgr> {
  KORV_STORED(std::string, AllyPlayerName);
  KORV_STORED(int, AllyCastleID);
  KORV_STORED(int, AllyCastleLevel);
  KORV_STORED(Vec2, AllyCastlePos);

 public:
  using ItemIds = std::shared_ptr<const std::vector<int>>;  // none, and a log line, when something is missing
  using Resources = std::vector<ResourceAssistVO>;

  OrderedMap<std::string, int> UserChosenResNumDict;  // by the item's number as text, in the order of the rows

  // Both take the ally, and give what he accepts.
  ItemIds GetCurrentClickedPlayerTradeList();
  ItemIds GetPlayerTradeListByCastle(const PB::Proto::CastleInfoResp& castle);

  ItemIds GetTradeListByCasleLv(int level) const;
  ItemIds GetDefinedAllTradeList() const;
  ItemIds GetMyselfTradeList() const;
  Resources GetTradeVOByCasleLv(int level) const;
  Resources GetUnProtectedTradeVOByCasleLv(int level) const;
  Resources GetMyselfResources() const;
  Resources GetMyselfResourcesByMarket() const;
  Resources GetUnProtectedResources() const;

  int GetTopLimit(const std::string& resType) const;  // what the other resources leave of the caravan
  void ResetData();
  bool GetMyTradeTax(float& tax) const;  // as a fraction
  int GetResAssistTime() const;
  bool IsOpenMarket() const;
};

}  // namespace KorvGame
