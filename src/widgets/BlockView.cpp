/*
 * Draws an item into a square and turns touches on it into messages. InitBlock stores the item and
 * the touch mode, then hands over to UpdateItemBase, which only draws; the touch handlers send the
 * stored data. Until InitBlock has run both mode flags are false and touches do nothing. A click
 * goes out as a notification, while a hold broadcasts BlockPressed and BlockReleased with a
 * callback through which the listener decides whether the block lights up or darkens.
 */
#include "widgets/BlockView.h"

#include "assets/PoolMgr.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "ui/ConstColor.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "widgets/ItemRow.h"

namespace KorvGame {

KORV_COMPONENT(BlockView)

BlockView* BlockView::GetBlockItem() {
  HOTFIX();
  SceneObject* block = ResourceMgr::Instance()->LoadObject("Prefabs/UI/Common/BlockItem", PoolType::UI);
  return block ? block->Get<BlockView>() : nullptr;
}
BlockView* BlockView::GetBlockItem(int propId) {
  HOTFIX(propId);
  BlockView* block = GetBlockItem();
  // Neither clickable nor pressable, so this block is for display.
  if (block) block->InitBlock(std::make_shared<ItemBase>(propId, ItemType::propItem), false, 1);
  return block;
}

void BlockView::OnInit() {
  HOTFIX(this);
  Selected(false);
  const UITransform& root = Trans().Root();
  root.SetOnPress({this, &BlockView::OnPress});
  root.SetOnRelease({this, &BlockView::OnRelease});
  root.SetOnClick({this, &BlockView::OnCkick});
}

void BlockView::InitBlock(std::shared_ptr<ItemBase> itemBase, bool isCircle, int realIndex, bool canClick,
                          bool usePress) {
  HOTFIX(this, itemBase, isCircle, realIndex, canClick, usePress);
  Index = realIndex;
  data = std::move(itemBase);
  _canClick = canClick;
  // A click wins over a hold: with both asked for, _canPress stays false and no tip opens.
  _canPress = usePress && !canClick;
  if (auto* box = Object()->Get<BoxArea>()) box->SetEnabled(_canClick || _canPress);
  Selected(false);
  // The parameter was moved from above and is null by now, so the member has to be passed; the
  // parameter would hide the block.
  UpdateItemBase(data, isCircle);
}

void BlockView::UpdateItemBase(const std::shared_ptr<ItemBase>& itemBase, bool isCircle) {
  HOTFIX(this, itemBase, isCircle);
  const auto row = itemBase ? itemBase->CfgData() : nullptr;
  // No item, or one without a config row, hides the whole block; the next valid item shows it
  // again.
  Object()->SetActive(bool(row));
  if (!row) return;
  Trans()[Icon].SetActiveSelf(true);
  ItemRow::ShowIcon(Trans()[Icon], itemBase->Icon());
  Trans()[Quality].SetActiveSelf(true);
  Trans()[Quality].SetSpriteName(DataUtil::GetPropQualityName(row->quality(), isCircle));
  SetCount(itemBase->Count);
  Trans()[ValueBg].SetActiveSelf(!row->artfont().empty());
  Trans()[ValueBg].SetText(UIUtil::GetBoldBBCodeString(row->artfont()));
}

void BlockView::SetCount(int count) {
  HOTFIX(this, count);
  // Counts below 1 become an empty text, which the overload below takes as a reason to hide the
  // count: 0 shows nothing, 1 shows a number.
  SetCount(count < 1 ? "" : UIUtil::GetBoldBBCodeString(DataUtil::NumberFormat(count)));
}
void BlockView::SetCount(const std::string& count) {
  HOTFIX(this, count);
  // The label is a child of this background and disappears with it.
  Trans()[CountBg].SetActiveSelf(!count.empty());
  Trans()[CountLab].SetText(count);
}

void BlockView::SetGray(bool gray) {
  HOTFIX(this, gray);
  UIUtil::SetUIColor<Sprite>(Object(), gray ? Color{0, 0, 0, 1} : Color{});
  if (Trans()[ValueBg].activeSelf())
    Trans()[ValueBg].SetColor(gray ? Color{0.5f, 0.5f, 0.5f, 1} : ConstColor::LightYellow);
}

void BlockView::Selected(bool isSelected) {
  HOTFIX(this, isSelected);
  Trans()[HighLightSpr].SetActiveSelf(isSelected);
}

// ---- touches ----

void BlockView::OnPress() {
  HOTFIX(this);
  if (!_canPress) return;
  // BlockTipsMediator leaves the callback alone while another tip is open, so a second held block
  // stays dark.
  GlobalEventMgr::Instance()->Broadcast(BlockPressed, data, Object(), {this, [this](bool lit) {
                                                                         if (lit) Selected(true);
                                                                       }});
}
void BlockView::OnRelease() {
  HOTFIX(this);
  if (!_canPress) return;
  GlobalEventMgr::Instance()->Broadcast(BlockReleased, data, {this, [this](bool dark) {
                                                                if (dark) Selected(false);
                                                              }});
}
void BlockView::OnReleasePress() {
  HOTFIX(this);
  PressState = false;
  Selected(false);
}

void BlockView::OnCkick() {
  HOTFIX(this);
  // A hold has no such check for data, because the tip's OpenWindow turns a null item away itself.
  if (!_canClick || !data) return;
  Selected(true);
  AppFacade::Instance()->SendNotification(BagNotifyPublic::BagBlockClick, Ref<BlockView>(this));
}

}  // namespace KorvGame
