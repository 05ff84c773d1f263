#pragma once

#include <map>

#include "core/PlayerStore.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class UseWishTreeItemResp;
class WishTreeListResp;
}  // namespace PB::Proto

// The rows of WishTreeTypeTable.
enum class WishItemType { Food = 1, Wood = 2, Iron = 3, Silver = 4 };

// The wishes that are left today, and those that were made.
class WishTreeDataMgr : public PlayerStore<WishTreeDataMgr> {
 public:
  void InitWishTreeData(const PB::Proto::WishTreeListResp& resp);
  void UpdateWishTreeData(const PB::Proto::UseWishTreeItemResp& resp);
  void Clear();
  int GetUseGoldNumData(int id) const;    // wishes of that kind for gold
  int GetItemClickNumData(int id) const;  // all wishes of that kind
  int UnpaidNum() const;                  // left that cost no gold

  bool isShowUseGoldTip = true;  // he is asked once in a run

  KORV_STORED(int, RemainTotalNum);
  KORV_STORED(int, RemainFreeNum);
  KORV_STORED(int, RemainPropNum);  // from wish stones
  KORV_STORED(int, FreeNum);        // what the overview shows

 private:
  void SetRemaining(int total, int free, int fromStones);

  std::map<int, int> useGoldNumDic, itemClickNumDic;
};

}  // namespace KorvGame
