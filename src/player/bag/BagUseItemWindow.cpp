// How many of an item are to be used. From the quick-buy window it also tells what there will be afterwards.

#include <climits>

#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/events/WishTreeProxy.h"
#include "model/military/TroopsInfo.h"
#include "model/player/BagMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/ItemBase.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "player/bag/BagPopupWindowBase.h"
#include "protocol/Records.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"
#include "util/Whole.h"
#include "widgets/BlockView.h"
#include "widgets/ItemRow.h"

namespace KorvGame {

class BagUseItemWindow : public BagPopupWindowBase {
 public:
  static constexpr Notice<int> useBtn{"useBtn"};

  void SetUnitQuantity(int quantity) {
    HOTFIX(this, quantity);
    _unitQuanity = quantity;
  }
  void RefreshView(int itemId) override;

 private:
  void InitEvent() override;
  void OnSliderChange(int value) override;
  void UpdateAfterUseNum();
  int UpdateSuggestUseNum() const;

  // Below 1 means that it is unknown: nothing is then told about afterwards, and one piece is
  // suggested.
  int _unitQuanity = -1;  // what one piece adds
};
KORV_COMPONENT(BagUseItemWindow)

void BagUseItemWindow::InitEvent() {
  HOTFIX(this);
  BagPopupWindowBase::InitEvent();
  Trans()["titleLab"].SetText(UIUtil::XLAT("Use", true, true));
  Trans()["wordLab"].SetText(UIUtil::XLAT("PropSpeedText11", true, true));
  Trans()["useBtn"].SetText(UIUtil::XLAT("Use", true, true));
  Trans()["useBtn"].SetOnClick({this, [this] { Broadcast(useBtn, Chosen()); }});
}

void BagUseItemWindow::RefreshView(int itemId) {
  HOTFIX(this, itemId);
  constexpr int kBoxesAtOnce = 20;
  const auto item = std::make_shared<ItemBase>(itemId, ItemType::propItem);
  item->Count = item->GetBagCount();
  if (mBlock) mBlock->InitBlock(item, false, 1);
  if (item->CfgData()) {
    Trans()["nameLab"].SetText(item->displayName());
    Trans()["descLab"].SetText(item->displayDescribe());
  }
  // Hidden first, because Choose below ends in OnSliderChange, which shows it again if there is
  // something to tell.
  Trans()["AfterUseNum"].SetActiveSelf(false);
  // With nothing held the slider goes to 0 of 0, which greys the button.
  if (item->Count < 1) {
    Debuger::LogError("BagUseItemWindow: item {0} is not held", itemId);
    return Choose(0, 0);
  }
  const bool isBox = item->CfgData() && item->CfgData()->invoke() == "to_drop";
  // Boxes are limited to 20 at once: of 35 held, 20 can be chosen. Choose also cuts the suggestion
  // down to this maximum.
  Choose(isBox ? std::min(item->Count, kBoxesAtOnce) : item->Count, UpdateSuggestUseNum());
}

void BagUseItemWindow::OnSliderChange(int value) {
  HOTFIX(this, value);
  UIUtil::SetBtnGray(Trans()["useBtn"], value < 1);
  if (_unitQuanity > 0) UpdateAfterUseNum();
}

void BagUseItemWindow::UpdateAfterUseNum() {
  HOTFIX(this);
  // Multiplied in 64 bits, as 50000 pieces of 50000 each would already exceed an int.
  const auto after = ItemRow::AfterText("AfterUse", int64_t(Chosen()) * _unitQuanity);
  if (!after) return;
  Trans()["AfterUseNum"].SetActiveSelf(true);
  Trans()["AfterUseNum"].SetText(*after);
}

// As many as cover what is missing.
int BagUseItemWindow::UpdateSuggestUseNum() const {
  HOTFIX(this);
  if (_unitQuanity < 1) return 1;
  const auto msg = QuickBuyUseDataMgr::Instance()->msg;
  if (!msg) Debuger::LogError("BagUseItemWindow has a unit quantity, but no request");
  // Without a request, without a need, or with more than is needed, there is no gap to fill and
  // one piece is suggested.
  if (!msg || msg->needNum < 1 || msg->ownNum > msg->needNum) return 1;
  // Rounds up, so that the gap is covered in full: needing 1000 with 300 owned and 200 a piece
  // gives (700 + 199) / 200 = 4, where 3 would leave 100 missing.
  return Whole((int64_t(msg->needNum) - msg->ownNum + _unitQuanity - 1) / _unitQuanity);
}

class BagUseItemMediator : public WindowMediator<BagUseItemMediator, BagUseItemWindow> {
 public:
  BagUseItemMediator() { On(BagNotifyPublic::ShowBagUseItemWindow, &BagUseItemMediator::HandleShowBagUseItemWindow); }

 private:
  void HandleShowBagUseItemWindow(int itemId, int unitQuantity) {
    HOTFIX(this, itemId, unitQuantity);
    curPropId = itemId;
    // Both handlers are added only on opening. For a window that is open already, just the item
    // and its quantity change.
    if (OpenOnce(GameDefine::UIPathDefine::BagUseItemPopup, UIMgr::Layer::UI)) {
      Hear(BagUseItemWindow::useBtn, &BagUseItemMediator::OnUse);
      Watch(ServerDataMgr::Instance()->OnItemChanged, &BagUseItemMediator::OnItemChanged);
    }
    if (!View()) return;
    // Must come before RefreshView, which reckons the suggestion and the amount afterwards from
    // it.
    View()->SetUnitQuantity(unitQuantity);
    View()->RefreshView(curPropId);
  }
  // Nobody is offered what he no longer holds.
  void OnItemChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Only a loss of the item shown matters here. A gain leaves the slider where the player put
    // it.
    if (id != curPropId || change >= 0 || !View()) return;
    // Some left means a new maximum and a new suggestion; none left closes the window.
    count > 0 ? View()->RefreshView(id) : CloseView();
  }
  void OnUse(const int& count) {
    HOTFIX(this, count);
    if (curPropId == 0) return Debuger::LogError("BagUseItemMediator has no item");
    if (count < 1) return;
    // This item has a request of its own; all others go to the bag's proxy as a stack of id and
    // count.
    if (curPropId == ItemBaseType::WishTreeProp) {
      WishTreeProxy::Instance()->SendUseWishTreePropReq(curPropId, count);
    } else {
      ItemsField stack;
      stack.set_item_id(curPropId);
      stack.set_count(count);
      BagMgr::Instance()->mProxy()->SendUseItemofTreasureGetItemsReq(stack);
    }
    // Closed without waiting for an answer, so one tap sends one request.
    CloseView();
  }

  int curPropId = 0;
};
KORV_MEDIATOR(BagUseItemMediator)

}  // namespace KorvGame
