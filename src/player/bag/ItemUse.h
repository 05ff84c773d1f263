#pragma once
// What using an item does: it depends on its row's Type and Subtypes alone.

#include <string>

#include "model/military/TroopsInfo.h"
#include "util/Script.h"

namespace KorvGame {

namespace PB::Table {
class ItemPB;
}  // namespace PB::Table
using PB::Table::ItemPB;

class ItemBase;
class ItemUse {
 public:
  enum Type { Consumable = 1, Material = 2, NoUse = 3, Function = 4 };  // ItemPB.Type
  enum class From { Bag, Elsewhere };                                   // from elsewhere fewer items work

  static void ProcessByType(const ItemBase& item, From from);
  static void UseBuff(const ItemBase& item, From from);  // asks first when it would replace a boost that runs
  static bool IsBuffItem(const ItemPB& row);
  static std::string ButtonText(const ItemPB& row);  // empty for what can't be used, or not at present

 private:
  static void UseFunction(const ItemPB& row, From from);
  static void Compose(int materialId);
  static bool IsOfUse(const ItemPB& row);  // somebody can still learn from it; the wishing tree stands
};

}  // namespace KorvGame
