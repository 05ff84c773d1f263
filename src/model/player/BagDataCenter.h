#pragma once
// The bag as its window lists it. The counts that the rest of the game reads are in ServerDataMgr.

#include <map>
#include <memory>
#include <vector>

#include "core/PlayerStore.h"
#include "model/player/ItemBase.h"
#include "protocol/Records.pb.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

enum class BagShowType { None = 0, Res = 1, Battle = 2, Box = 3, Special = 4, All = 5 };  // 1 to 4: ItemPB.PkgType

class BagDataCenter : public PlayerStore<BagDataCenter> {
 public:
  using Item = std::shared_ptr<ItemBase>;
  using List = std::vector<Item>;

  bool BInit = false;  // nothing is added before
  BagShowType curShowType = BagShowType::None;
  int totalCount = 0;  // of the shown list, when it was chosen

  void Init();
  void Release();
  void NetInitBagData(const Received<ItemsField>& items);  // the whole bag
  void UpdateItem(const Received<ItemsField>& changes);
  Item GetBagItemBaseById(int id) const;
  void SetCurShowType(BagShowType type);
  const List& GetCurShowTypeData() const;

 private:
  bool Change(const ItemsField& change);
  void AddItem(const Item& item);
  void RemoveItem(const Item& item);

  std::map<int, Item> totalItemDic;
  std::map<BagShowType, std::shared_ptr<List>> showTypeDic;
  std::shared_ptr<List> curShowList = std::make_shared<List>();
};

}  // namespace KorvGame
