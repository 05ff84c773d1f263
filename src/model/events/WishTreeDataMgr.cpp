/*
 * Holds the wish counts as the server reports them. A list reply replaces everything, while the
 * reply to one wish overwrites the remaining counts and the entries of that kind. Both go through
 * SetRemaining, which keeps FreeNum in step.
 */
#include "model/events/WishTreeDataMgr.h"

#include "protocol/WishTree.pb.h"
#include "scenes/FromAbove.h"

namespace KorvGame {

KORV_FILLS(WishTreeDataMgr, Clear)

void WishTreeDataMgr::InitWishTreeData(const PB::Proto::WishTreeListResp& resp) {
  HOTFIX(this, resp);
  // Without this, kinds that are missing from the reply would keep their old counts.
  Clear();
  SetRemaining(resp.remain_total_num(), resp.remain_free_num(), resp.remain_prop_num());
  for (auto& kind : resp.usegoldinfo()) useGoldNumDic[kind.item_id()] = kind.num();
  for (auto& kind : resp.itemclickinfo()) itemClickNumDic[kind.item_id()] = kind.num();
}

void WishTreeDataMgr::UpdateWishTreeData(const PB::Proto::UseWishTreeItemResp& resp) {
  HOTFIX(this, resp);
  SetRemaining(resp.remain_total_num(), resp.remain_free_num(), resp.remain_prop_num());
  // The server sends totals, so they are assigned, not added.
  useGoldNumDic[resp.usegoldinfo().item_id()] = resp.usegoldinfo().num();
  itemClickNumDic[resp.itemclickinfo().item_id()] = resp.itemclickinfo().num();
}

void WishTreeDataMgr::Clear() {
  HOTFIX(this);
  SetRemaining(0, 0, 0);
  useGoldNumDic.clear();
  itemClickNumDic.clear();
}

void WishTreeDataMgr::SetRemaining(int total, int free, int fromStones) {
  HOTFIX(this, total, free, fromStones);
  RemainTotalNum_ = total;
  RemainFreeNum_ = free;
  RemainPropNum_ = fromStones;
  // Must come last, as UnpaidNum reads the two members set above: 2 free and 3 from stones give 5.
  FreeNum_ = UnpaidNum();
}

int WishTreeDataMgr::GetUseGoldNumData(int id) const {
  HOTFIX(this, id);
  return useGoldNumDic.contains(id) ? useGoldNumDic.at(id) : 0;
}

int WishTreeDataMgr::GetItemClickNumData(int id) const {
  HOTFIX(this, id);
  return itemClickNumDic.contains(id) ? itemClickNumDic.at(id) : 0;
}

int WishTreeDataMgr::UnpaidNum() const {
  HOTFIX(this);
  return RemainFreeNum_ + RemainPropNum_;
}

}  // namespace KorvGame
