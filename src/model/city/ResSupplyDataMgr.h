#pragma once
// What the player can do about a shortage: for every kind of item those that he holds and those that the shop sells.
// And how much of each resource raiders could take, as the server last told.

#include <memory>
#include <string>
#include <vector>

#include "config/ItemTables.h"
#include "core/PlayerStore.h"
#include "model/player/QuickBuyMsgBody.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class GetUnProtectedResResp;
}

struct ResSupplyItemVO {
  std::shared_ptr<const ItemPB> ItemInfo;
  int ItemNum = 0;  // held
  bool IsNeedBuy = false;
  int Gold = 0;  // what one costs
};
using ResSupplyItemVOPtr = std::shared_ptr<ResSupplyItemVO>;

// The resource itself.
struct ResSupplyVO {
  std::string Icon, Name;  // a language key
  int OwnNum = 0;
};

// A resource that others are sent: number of the item, picture, amount.
struct ResourceAssistVO {
  std::string resType, icon;
  int ownQuantity = 0;
};

struct ResSpriteNameConst {
  static constexpr const char* Food = "item_food";
  static constexpr const char* Wood = "item_wood";
  static constexpr const char* Iron = "item_iron";
  static constexpr const char* Silver = "item_silver";
};

class ResSupplyDataMgr : public PlayerStore<ResSupplyDataMgr> {
 public:
  using List = std::vector<ResSupplyItemVOPtr>;

  KORV_STORED(int, TabType, ItemSubType::Food);

 public:
  void InitData();
  List InitListData(int type) const;
  ResSupplyItemVOPtr InitItemVO(const std::shared_ptr<const ItemPB>& item) const;  // none: neither held nor sold
  List* GetResList();                                                              // of the tab
  List* GetResList(int type);                                                      // sorted; none for unknown kinds
  ResSupplyItemVOPtr GetItemVOByIndex(int index);
  void UpdateItemListVO(int id, int count);
  void AddResList(int type, const ResSupplyItemVOPtr& vo);
  ResSupplyVO GetBaseItemInfo() const;
  bool IsResOpenLv(int type) const;  // BuildType

  // ---- what isn't safe: the storehouse still keeps a part of that; -1 when the server hasn't told ----
  void UpdateUnProtectedRes(const PB::Proto::GetUnProtectedResResp& resp);
  int GetUnProtectedResNum(int type, bool is_minus_box) const;  // ItemSubType or ItemBaseType

 private:
  OrderedMap<int, List> resDic;
  OrderedMap<int, int> unprotected_res;
};

}  // namespace KorvGame
