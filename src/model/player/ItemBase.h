#pragma once
// An item as windows show it: its row, and how many it stands for.

#include <memory>
#include <string>

#include "config/ItemTables.h"
#include "util/Hotfix.h"

namespace KorvGame {

namespace PB::Proto {
class ItemsField;
}

enum class ItemType { propItem = 1, equipItem = 2, inventoryItem = 3 };

class ItemBase {
 public:
  ItemBase(int id, ItemType type);
  ItemBase(const PB::Proto::ItemsField& item, ItemType type);  // with its count
  ItemBase(int cfgId, int serId);                              // one piece of equipment

  int Count = 0;
  int Id() const {
    HOTFIX(this);
    return id_;
  }
  int SerId() const {
    HOTFIX(this);
    return serId_;
  }
  const std::string& Icon() const {
    HOTFIX(this);
    return icon_;
  }
  const std::shared_ptr<const ItemPB>& CfgData() const {  // none for an unknown item
    HOTFIX(this);
    return cfgData_;
  }

  std::string displayName() const;
  std::string displayDescribe() const;
  std::string GetColorDisplayName() const;  // by its quality
  int GetBagCount() const;                  // what the player holds

 private:
  void Init(int id, ItemType type);
  int id_ = 0, serId_ = 0;
  std::string icon_;
  std::shared_ptr<const ItemPB> cfgData_;
};

}  // namespace KorvGame
