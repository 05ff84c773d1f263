#pragma once
// What the quick-buy window offers for one kind of item: all that the player holds, and all that the shop sells.
// One row of it.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/ItemTables.h"
#include "core/PlayerStore.h"
#include "model/player/QuickBuyMsgBody.h"

namespace KorvGame {

struct QuickBuyUseVO {
  std::shared_ptr<const ItemPB> ItemInfo;
  std::string Desc;
  int Gold = 0;
  int PurchaseType = 0;  // 1: buy; 2: buy and use; 0: the shop doesn't know it
  int ItemNum = 0;       // held
  bool IsNeedBuy = false;
};

class QuickBuyUseDataMgr : public PlayerStore<QuickBuyUseDataMgr> {
 public:
  // The last request; it outlives the window. The windows that use and buy read it, to show what there will be.
  std::shared_ptr<QuickBuyMsgBody> msg;

  void Init() { HOTFIX(this); }
  std::string GetSubjectForSubType(int subType) const;  // the name of what such items add to; empty when unknown
  int GetBaseResID(int subType) const;                  // its id; -1 without such items, -2 when they add to nothing
  std::vector<QuickBuyUseVO> GetShoppingItems(int subType) const;
  std::vector<QuickBuyUseVO> GetOpenShoppingItems(int subType) const;
  std::optional<QuickBuyUseVO> InitItemVO(
      const std::shared_ptr<const ItemPB>& item) const;  // none: neither held nor sold
  std::vector<int> GetOpenShoppingSubTypes() const;
};

}  // namespace KorvGame
