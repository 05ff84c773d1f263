#pragma once
// What is paid with one item or, by whoever has none, with that item's price in the shop.

#include <memory>
#include <string>

#include "config/ItemTables.h"
#include "model/military/TroopsInfo.h"

namespace KorvGame {

class ItemPrice {
 public:
  explicit ItemPrice(std::shared_ptr<const ItemPB> item = nullptr);
  static ItemPrice OfKind(int subType);  // the first of the items that do something special

  bool IsKnown() const;  // the item, and the shop's offer of it
  int Held() const;
  int Shown() const;

  // Asks with one of the two texts, of which the second names the price. What he owns is judged when he confirms.
  void Ask(const std::string& withItem, const std::string& withGold, Action paid, Action goldIsShort) const;

 private:
  std::shared_ptr<const ItemPB> itemPBData;
  std::shared_ptr<const ShopPB> shopData;
};

}  // namespace KorvGame
