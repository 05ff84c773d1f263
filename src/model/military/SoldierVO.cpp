/*
 * Copies the army's counters out of the soldier list reply and orders stacks by their rows in the
 * soldier table.
 */
#include "model/military/SoldierVO.h"

#include <algorithm>

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "protocol/Soldiers.pb.h"

namespace KorvGame {

CoreDataVO::CoreDataVO(const PB::Proto::SoldierListResp& Resp)
    : FoodConsumption(Resp.foodconsumption()),
      CanHealMaxNum(Resp.hospitalmaxnum()),
      CurrentHealNum(Resp.hospitalnum()),
      SoldierTotalNum(Resp.totalnum()),
      BattleTroopNum(Resp.outunit()),
      BattleTroopTotal(Resp.totalunit()),
      InCitySoldierNum(Resp.city_soldiers_num()),
      TrapCapacityTopLimit(Resp.trap_max()),
      PvtProp(Resp.pvt_prop()) {
  HOTFIX_CONSTRUCTED(this, Resp);
}

int SortUtil::SoldSortFunc(const SoldierInfo& first, const SoldierInfo& second) {
  HOTFIX(first, second);
  const auto* table = TableDataMgr::GetTable<SoldierTable>();
  const auto a = table->GetData(first.cfg_id()), b = table->GetData(second.cfg_id());
  if (!a || !b) return 0;
  // Level 5 against level 3 gives 3 - 5 = -2, so level 5 comes first; at equal levels the lower
  // sort type does.
  return a->lv() == b->lv() ? a->sorttype() - b->sorttype() : b->lv() - a->lv();
}

void SortUtil::SortSoldiers(std::vector<SoldierInfo>& stacks) {
  HOTFIX(stacks);
  // Stacks without a row move behind the others first, so that the sort below compares known ones
  // alone. Both steps are stable: equal stacks and unknown ones keep the order they came in.
  const auto unknown = std::stable_partition(stacks.begin(), stacks.end(), [](const SoldierInfo& stack) {
    return TableDataMgr::GetTable<SoldierTable>()->GetData(stack.cfg_id()) != nullptr;
  });
  std::stable_sort(stacks.begin(), unknown, [](auto& a, auto& b) { return SoldSortFunc(a, b) < 0; });
}

}  // namespace KorvGame
