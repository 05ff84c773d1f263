/*
 * Draws one item with a button for its use, and hands the item to ItemUse once it is to be used.
 * There are two ways in: a notification uses its item at once, without a window, while an attached
 * popup draws the item and waits for the button. Both keep the item in curData and end in
 * ProcessByType; the button's way also closes the popup.
 */
#include "player/bag/BagItemTips.h"

#include "core/Facade.h"
#include "model/player/BagNotifyPublic.h"
#include "player/bag/ItemUse.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "widgets/BlockView.h"

namespace KorvGame {

void BagItemTips::OnInit() {
  HOTFIX(this);
  Trans()["bg/staticLabel"].SetText(UIUtil::XLAT("SureToUse"));
  Relay("bg/funcBtn_3", FuncBtn);
}

void BagItemTips::RefreshView(const std::shared_ptr<ItemBase>& item) {
  HOTFIX(this, item);
  auto* block = Trans()["bg/BlockItem"].GetComponent<BlockView>();
  if (!block) return Debuger::LogError("BagItemTips has no block");
  if (!item || !item->CfgData()) return;
  block->InitBlock(item, false, 1);
  Trans()["bg/propName"].SetText(item->displayName());
  Trans()["bg/desLabel"].SetText(item->displayDescribe());
  const std::string action = ItemUse::ButtonText(*item->CfgData());
  // An empty text means that the item has no action, so the button goes.
  Trans()["bg/funcBtn_3"].SetActiveSelf(!action.empty());
  Trans()["bg/funcBtn_3"].SetText(action);
  if (action.empty()) Trans()["bg/funcBtn_1"].SetActiveSelf(false);
}
KORV_COMPONENT(BagItemTips)

KORV_MEDIATOR(BagTipsMediator)

BagTipsMediator::BagTipsMediator() {
  On(BagNotifyPublic::SHOW_USE_VIP_PROP_TIPS, &BagTipsMediator::HandleUse);
}

void BagTipsMediator::Attach(BagItemTips* popup, const std::shared_ptr<ItemBase>& item) {
  HOTFIX(this, popup, item);
  Hold(popup);
  Hear(BagItemTips::FuncBtn, &BagTipsMediator::OnFuncBtn);
  // The item is kept as well as drawn, since the button's notice carries none.
  popup->RefreshView(curData = item);
}

void BagTipsMediator::OnPreClose() {
  HOTFIX(this);
  // Let go with the window, so that no later tap can use the item of a closed popup.
  curData = nullptr;
  WindowMediator::OnPreClose();
}

void BagTipsMediator::HandleUse(const std::shared_ptr<ItemBase>& item) {
  HOTFIX(this, item);
  if (item) ProcessByType(curData = item);
}

// Takes the pointer by value: the item outlives its own use even if curData is cleared meanwhile.
void BagTipsMediator::ProcessByType(std::shared_ptr<ItemBase> item) {
  HOTFIX(this, item);
  Debuger::Log("BagTipsMediator uses {0}", item->Id());
  ItemUse::ProcessByType(*item, ItemUse::From::Elsewhere);
}

void BagTipsMediator::OnFuncBtn() {
  HOTFIX(this);
  curData ? ProcessByType(curData) : Debuger::LogError("BagTipsMediator has no item");
  ActiveClose();
}

void BagTipsMediator::ActiveClose() {
  HOTFIX(this);
  View() ? CloseView() : Debuger::LogError("BagTipsMediator has no window");
}

}  // namespace KorvGame
