/*
 * Fills the blocks of a report with rows copied from a pattern node. The two gain parts go through
 * the same item list and divide it by postype: 0 goes to the resources, other values to the props,
 * and ids the item table doesn't know to neither. Each part switches itself on, adds its rows,
 * fits its height to them and then hides if its grid has no children.
 */
#include "social/mail/MailGainParts.h"

#include <algorithm>

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/BlockView.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(MailResDetailItem)
KORV_COMPONENT(MailResGainPart)
KORV_COMPONENT(MailPropGainPart)

void MailPart::OnInit() {
  HOTFIX(this);
  // With the pivot at the top, a change of height moves the lower edge and leaves the head where
  // it is.
  Object()->GetOrAdd<Widget>()->SetPivot(Pivot::Top);
}

void MailPart::SetTitle(const std::string& text) {
  HOTFIX(this, text);
  Trans()["head"].SetText(text);
}

UITransform MailPart::AddRow(const UITransform& pattern, const UITransform& parent) {
  HOTFIX(pattern, parent);
  return UITransform(Nodes::Copy(pattern, parent));
}

std::string MailPart::RowBackground(int position) {
  HOTFIX(position);
  return position % 2 ? CommonChildBar::Di21 : CommonChildBar::Di20;
}

void MailPart::Fit() {
  HOTFIX(this);
  // The layouts place the rows first; the widget is wrapped around them afterwards and would
  // otherwise take their old places.
  for (SceneObject* child : Object()->Children())
    if (auto* layout = child->Get<Engine::ChildLayout>()) layout->Reposition();
  GameExtensions::UpdateWrapWidget(Object()->Get<Widget>());
}

void MailResDetailItem::Set(int n, const std::string& icon, const std::string& left, const std::string& center,
                            const std::string& right) {
  HOTFIX(this, n, icon, left, center, right);
  Set(left, center, right);
  SetBaseSprite(n);
  UITransform(Object())["Icon"].SetSpriteName(icon);
}

std::vector<PB::Proto::ItemsField> MailResGainPart::ById(const MailItems& items) {
  HOTFIX(items);
  std::vector sorted(items.begin(), items.end());
  std::ranges::stable_sort(sorted, {}, &PB::Proto::ItemsField::item_id);
  return sorted;
}

void MailResGainPart::DrawPart(const MailItems& items) {
  HOTFIX(this, items);
  // An earlier draw without rows may have hidden the part.
  Object()->SetActive(true);
  int position = 0;
  for (auto& item : ById(items)) {
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id());
    if (row && row->postype() == 0)
      if (auto* line = AddRow(Trans()["item"], Trans()["grid"]).GetComponent<MailResDetailItem>())
        line->Set(position, row->icon(), UIUtil::XLAT(row->name()), "", DataUtil::NumberFormat(item.count()));
    ++position;
  }
  Fit();
  Object()->SetActive(Trans()["grid"].gameObject()->ChildCount() > 0);
}

void MailPropGainPart::DrawPart(const MailItems& items, int firstNum) {
  HOTFIX(this, items, firstNum);
  Object()->SetActive(true);
  // Keeps the order of the list, unlike the resources, because firstNum counts from its beginning.
  for (int i = 0; i < items.size(); ++i) {
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(items[i].item_id());
    if (!row || row->postype() == 0) continue;
    const UITransform node = AddRow(Trans()["BlockItem"], Trans()["grid"]);
    auto* block = node.GetComponent<BlockView>();
    if (!block) continue;
    node.gameObject()->SetLocalScale({0.8f, 0.8f, 0.8f});
    block->InitBlock(std::make_shared<ItemBase>(items[i].item_id(), ItemType::propItem), /*isCircle=*/false, 1,
                     /*canClick=*/false, /*usePress=*/true);
    block->SetCount(items[i].count());
    // The index counts skipped items too: with firstNum 2 and a resource, a prop and a prop, just
    // the first prop is tagged.
    node["firstKillTag"].SetActiveSelf(i < firstNum);
  }
  Fit();
  Object()->SetActive(Trans()["grid"].gameObject()->ChildCount() > 0);
}

}  // namespace KorvGame
