#pragma once

#include <map>
#include <memory>
#include <vector>

#include "config/ItemTables.h"
#include "core/PlayerStore.h"

namespace KorvGame {

// The shop's tabs (ShopPB.SubType).
enum class ShopShowType { Supply = 1001, Battle = 1002, Dress = 1003, Other = 1004 };

// One offer: the shop's row, what it sells, and what that is paid with.
struct ShopItemVO {
  std::shared_ptr<const ShopPB> ShopInfo = std::make_shared<ShopPB>();
  std::shared_ptr<const ItemPB> ItemInfo = std::make_shared<ItemPB>(), NeedItemInfo = std::make_shared<ItemPB>();
  int CurrentNum = 0;  // what the player holds of the price item
  int BuyNum = 0;
};

// The offers of the shop that sells for gold, by tab.
class ShopDataCenter : public PlayerStore<ShopDataCenter> {
 public:
  using List = std::vector<std::shared_ptr<ShopItemVO>>;
  static constexpr int ShopViewCol = 1;
  ShopShowType TabType = ShopShowType::Supply;

  void Init();  // only the first call of a run builds the lists
  const List* GetShopList();
  const List* GetResList(ShopShowType type);  // none before Init
  int TotalCount();
  List GetShopItemVO(int index);  // a line of the list, from 1; past the end its cell is none
  // A fresh entry, listed or not; none for what can't be bought.
  std::shared_ptr<ShopItemVO> GetShopItemVOByID(int shopID) const;
  int GetNeedItemCurrentNum(int itemID) const;

 private:
  std::map<ShopShowType, List> shopDic;
};

}  // namespace KorvGame
