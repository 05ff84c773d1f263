/*
 * Fills the details row of a troop list, places it below the row it belongs to, and runs the
 * arrows that open and close it. Each arrow broadcasts show or hide when tapped and listens for
 * show, by which it learns that another player's details have opened.
 */
#include "widgets/DetailItem.h"

#include "widgets/LionItem.h"

namespace KorvGame {

KORV_COMPONENT(DetailItem)

void DetailItem::Init() {
  HOTFIX(this);
  InitBase();
}

void DetailItem::RefreshView(int playerId) {
  HOTFIX(this, playerId);
  Init();
  const auto troop = SoldierDataMgr::Instance()->GetData(playerId);
  // The same troop object as last time is already drawn, so a change made inside that object isn't
  // noticed. Missing data leaves both the row and shown_ as they were.
  if (!troop || std::exchange(shown_, troop) == troop) return;

  const UITransform& card = Trans()["table/itemLion"];
  card.SetActiveSelf(troop->has_petinfo());
  if (auto* lion = troop->has_petinfo() ? card.GetComponent<LionItem>() : nullptr) {
    lion->InitTrans();
    lion->RefreshView(playerId, troop->petinfo(), true);
  }
  itemLst.Fill(Trans()["table/grid/itemSoldier"], Trans()["table/grid"],
               SoldierDataMgr::Instance()->GetProtectedData(playerId),
               [](SoldierItem& cell, auto& stack) { cell.Refresh(stack, /*exact=*/true); });
  if (auto* table = Trans()["table"].table()) {
    table->leaveOut = "avatarSpr";
    table->Reposition();
    // Measured after Reposition and without the node the layout leaves out; a height of 240.4
    // makes the background 248 high.
    const float height = WidgetBounds(table->Object(), nullptr, table->leaveOut).Size().y;
    if (Widget* back = Trans()["bg"].widget()) back->SetSize(706, int(std::lround(height + 8)));
  }
}

void DetailItem::ShowBehind(SceneObject* row, int playerId) {
  HOTFIX(this, row, playerId);
  Object()->SetActive(true);
  RefreshView(playerId);
  Object()->SetSiblingIndex(Object()->Parent()->ChildCount() - 1);  // out of the way: the row's number may change
  // With the details at 2 and the row at 5, moving the details to the end makes the row 4, so they
  // land at 5, right below it. Both must have the same parent.
  Object()->SetSiblingIndex(row->SiblingIndex() + 1);
}

void DetailArrow::Bind(const UITransform& arrow, Notice<TroopVO> show, Notice<TroopVO> hide,
                       Delegate<TroopVO()> whose) {
  HOTFIX(this, arrow, whose);
  arrow_ = arrow;
  arrow_.SetOnClick({this, [=, this] {
                       // Sent while isOpen_ still has its old value, which picks the event. The
                       // arrow hears its own show too, but the equal ID keeps it from closing.
                       GlobalEventMgr::Instance()->Broadcast(isOpen_ ? hide : show, whose());
                       SetOpen(!isOpen_);
                     }});
  // Binding a reused row again would otherwise leave the old listener in place. whose is asked at
  // each event, so the ID is the row's current one.
  heard_.Clear();
  heard_.Add(show, {this, [this, whose](const TroopVO& opened) {
                      if (opened.ID != whose().ID) SetOpen(false);
                    }});
  SetOpen(false);
}

// Turns the arrow without broadcasting, so an arrow closed by another's show sends no hide.
void DetailArrow::SetOpen(bool isOpen) {
  HOTFIX(this, isOpen);
  isOpen_ = isOpen;
  if (arrow_) arrow_.transform()->SetLocalRotation({0, 0, isOpen ? -90.f : 0.f});
}

}  // namespace KorvGame
