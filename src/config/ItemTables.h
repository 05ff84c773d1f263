#pragma once
// Everything a player can own, and the shop that sells some of it.

#include "config/TableBase.h"
#include "config/records/ItemRecords.pb.h"

namespace KorvGame::PB::Table {

class ItemTable : public TableBase<ItemPB, ItemData, ItemTable> {
 public:
  void LoadTable(const File& tableData) override;
  void Destroy() override;

  std::string GetBuffKey(const std::string& buffName) const;  // name of the item that starts a buff
  Row GetDataByShopID(int shopID) const {
    HOTFIX(this, shopID);
    return First(Is{&ItemPB::shopid, shopID, "ShopID"});
  }
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&ItemPB::id, ID, "ID"});
  }
  Rows GetDataByTypeAndSub(int type, int subType) const {
    HOTFIX(this, type, subType);
    return All(Is{&ItemPB::type, type, "Type"}, Is{&ItemPB::subtypes, subType, "SubType"});
  }
  Rows GetDataBySub(int subType) const {
    HOTFIX(this, subType);
    return All(Is{&ItemPB::subtypes, subType, "SubType"});
  }
  int GetSubTypeByID(int id) const;

 private:
  void InitBuffDic();
  std::unordered_map<std::string, std::string> _buffDictionary;
};

class ShopTable : public TableBase<ShopPB, ShopData, ShopTable> {
 public:
  Rows GetDataByShopType(int shopType) const {
    HOTFIX(this, shopType);
    return All(Is{&ShopPB::shoptype, shopType, "ShopType"});
  }
  Rows GetDataBySubType(int subType) const {
    HOTFIX(this, subType);
    return All(Is{&ShopPB::subtype, subType, "SubType"});
  }
  int GetMoneyByPropID(int _PropID) const;  // what the first offer of an item costs; 0 when it is not sold
};

class StuffTable : public TableBase<StuffPB, StuffData, StuffTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::ItemTable, PB::Table::ItemPB, PB::Table::ShopTable, PB::Table::ShopPB, PB::Table::StuffTable,
    PB::Table::StuffPB;
}  // namespace KorvGame
