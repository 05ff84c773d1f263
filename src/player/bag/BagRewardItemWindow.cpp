/*
 * Lists each granted item in a row with its picture, name and number. The rows come from a pool:
 * every refresh gives the old ones back before it takes new ones, and closing gives back the rest.
 * The button only closes the window and asks for nothing.
 */
#include "player/bag/BagRewardItemWindow.h"

#include "model/military/TroopsInfo.h"
#include "model/player/ItemBase.h"
#include "ui/UIMgr.h"
#include "widgets/BlockView.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

KORV_COMPONENT(BagRewardGridItem)
KORV_COMPONENT(BagRewardItemWindow)

void BagRewardGridItem::Draw(const ItemsField& item) {
  HOTFIX(this, item);
  const UITransform row(Object());
  // Made from the id alone, so the number granted is written from the record and not from this
  // item.
  const auto shown = std::make_shared<ItemBase>(item.item_id(), ItemType::propItem);
  if (auto* block = row["BlockItem"].GetComponent<BlockView>()) block->InitBlock(shown, false, 1);
  row["propName"].SetText(shown->displayName());
  row["propNum"].SetText(std::to_string(item.count()));
}

void BagRewardItemWindow::OnInit() {
  HOTFIX(this);
  Trans()["titleLab"].SetText(UIUtil::XLAT("CongratsGain"));
  Trans()["ensureBtn"].SetText(UIUtil::XLAT("Receive"));
  Trans()["ensureBtn"].SetOnClick({this, [this] { UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI); }});
}

void BagRewardItemWindow::RefreshView(const Received<ItemsField>& list) {
  HOTFIX(this, list);
  // Without this, the rows of an earlier list would stay in the grid above the new ones.
  ReleaseToPool();
  for (const ItemsField& item : list)
    if (auto* row =
            TakeFromPool<BagRewardGridItem>(BagRewardGridItem::PrefabPath, Trans()["scrollView/grid"].gameObject()))
      row->Draw(item);
  Nodes::ShowFromStart(Trans()["scrollView/grid"], Trans()["scrollView"]);
}

void BagRewardItemWindow::ReleaseToPool() {
  HOTFIX(this);
  UIUtil::ReleaseUIObj(Trans()["scrollView/grid"].gameObject());
}

void BagRewardItemWindow::OnPreClose() {
  HOTFIX(this);
  // Done before the base closes the window, while its rows are still at hand.
  ReleaseToPool();
  Mediated::OnPreClose();
}

}  // namespace KorvGame
