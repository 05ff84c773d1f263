/*
 * Shows a scrolling band of icons, one per named part, and reports a tap on one with
 * UPDATE_FORGE_EQUIP_LIST. The owner gets each icon from GetForgeItem, gives it a part and a
 * sprite, and then calls RePosition. A tap goes through the item's delegate to the window, and the
 * band takes its first position one frame after Started.
 */
#include "player/equipment/ForgeScrollWindow.h"

#include "core/AppFacade.h"
#include "model/city/ResFieldProxy.h"
#include "model/player/EquipNotifyPub.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(ForgeItem)
KORV_COMPONENT(ForgeScrollWindow)

void ForgeItem::OnInit() {
  HOTFIX(this);
  Trans()["ForgeIcon/Bg"].SetOnClick({this, &ForgeItem::OnClickSelect});
}

const UITransform& ForgeItem::ForgeIconTran() {
  HOTFIX(this);
  return Trans()["ForgeIcon"];
}

void ForgeItem::SetForgeInfo(const std::string& icon) {
  HOTFIX(this, icon);
  ForgeIconTran().SetSpriteName(icon);
}

void ForgeItem::OnClickSelect() {
  HOTFIX(this);
  // The delegate runs first because the window's handler puts out the mark on every icon, this one
  // included.
  OnClickItem(equipType);
  Trans()["ForgeIcon/Selected"].SetActiveSelf(true);
}

Vec2 ForgeItem::GetUISize() {
  HOTFIX(this);
  const BoxArea* box = Trans()["ForgeIcon/Bg"].boxcollider();
  return box ? box->size : Vec2();
}

void ForgeScrollWindow::OnInit() {
  HOTFIX(this);
  Trans()["goBack"].SetOnClick({this, &ForgeScrollWindow::ClickGoBack});
  Trans()["goForward"].SetOnClick({this, &ForgeScrollWindow::ClickGoForward});
}

void ForgeScrollWindow::Started() {
  HOTFIX(this);
  // moveGrid is read when the callback runs, so a value set later in the same frame still counts.
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, [this] {
                                                  Nodes::ScrollToStart(Trans()["scrollView"]);
                                                  MoveRelative(moveGrid);
                                                }});
}

ForgeItem* ForgeScrollWindow::GetForgeItem(const std::string& upperName) {
  HOTFIX(this, upperName);
  SceneObject *table = Trans()["scrollView/table"].gameObject(),
              *prefabBand = Trans()["scrollView/forgeListItem"].gameObject();
  if (!table || !prefabBand) return nullptr;
  SceneObject* node = table->Find(upperName);
  // The copy takes the name that Find looks for, so a later call for the same part reuses it.
  if (!node) (node = prefabBand->Copy(table))->SetName(upperName);
  node->SetActive(true);
  auto* item = node->GetOrAdd<ForgeItem>();
  item->OnClickItem = {this, &ForgeScrollWindow::OnClickItemHappen};
  // Measured until an icon gives a width; one without a box gives zero.
  if (uiSize.x == 0) uiSize = item->GetUISize();
  return item;
}

void ForgeScrollWindow::OnClickItemHappen(EquipPartID part) {
  HOTFIX(this, part);
  for (SceneObject* icon : Trans()["scrollView/table"].gameObject()->Children())
    UITransform(icon)["ForgeIcon/Selected"].SetActiveSelf(false);
  AppFacade::Instance()->SendNotification(EquipNotifyPub::UPDATE_FORGE_EQUIP_LIST, part);
}

void ForgeScrollWindow::RePosition() {
  HOTFIX(this);
  Nodes::LayOut(Trans()["scrollView/table"]);
}

void ForgeScrollWindow::ClickGoBack() {
  HOTFIX(this);
  MoveRelative(-1);
}

void ForgeScrollWindow::ClickGoForward() {
  HOTFIX(this);
  MoveRelative(1);
}

void ForgeScrollWindow::MoveRelative(int steps) {
  HOTFIX(this, steps);
  ScrollView* view = Trans()["scrollView"].scrollView();
  if (!view || !steps) return;
  // Forward moves the content left: 2 steps at a width of 80 give -160.
  view->MoveRelative({-uiSize.x * steps, 0, 0});
  view->RestrictWithinBounds(true);
}

}  // namespace KorvGame
