/*
 * Draws a companion's card and a grid of soldiers, then lays out the table and fits the outer
 * widget around it. The order matters, since the wrap has to follow the final layout. Without a
 * companion the card is hidden.
 */
#include "widgets/TowerDisplaySoldier.h"

#include "model/military/SoldierVO.h"
#include "util/GameExtensions.h"
#include "widgets/LionItem.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(TowerDisplaySoldier)

void TowerDisplaySoldier::Draw(const PetInfoPtr& petInfo, std::optional<std::vector<PB::Proto::SoldierInfo>> list,
                               int pid, bool exact, bool lionDetail) {
  HOTFIX(this, petInfo, list, pid, exact, lionDetail);
  const UITransform& card = Trans()["table/itemLion"];
  card.SetActiveSelf(petInfo != nullptr);
  if (auto* lion = petInfo ? card.GetComponent<LionItem>() : nullptr) {
    lion->InitTrans();
    lion->RefreshView(pid, *petInfo, lionDetail);
  }
  // An empty list still fills the grid, with no cells; only an absent one skips it. The list is
  // the method's own copy, so sorting leaves the caller's order alone.
  if (list) {
    SortUtil::SortSoldiers(*list);
    goList.Fill(Trans()["table/grid/itemSoldier"], Trans()["table/grid"], *list,
                [exact](SoldierItem& cell, auto& stack) { cell.Refresh(stack, exact); });
  }
  Nodes::LayOut(Trans()["table"]);
  GameExtensions::UpdateWrapWidget(Object()->Get<Widget>());
}

}  // namespace KorvGame
