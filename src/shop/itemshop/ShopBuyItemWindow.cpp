// The popup through which everything of the shop is bought, wherever the wish began.

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/player/ItemBase.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "model/shop/ShopDataCenter.h"
#include "model/shop/ShopProxy.h"
#include "shop/Shortage.h"
#include "state/ServerDataMgr.h"
#include "ui/CommonSliderCmp.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "widgets/ItemRow.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

// Asks how many. For somebody who is short of something it suggests a number, and shows what he will have then.
class ShopBuyItemWindow : public UIPopup {
 public:
  // Carries the offer itself. The chosen amount travels inside it as BuyNum.
  static constexpr Notice<std::shared_ptr<ShopItemVO>> BuyButtonClick{"BuyButtonClick"};

  void OnInit() override {
    HOTFIX(this);
    slider = Trans()["CommonSlider"].GetComponent<CommonSliderCmp>();
    if (slider) slider->OnSliderChanging.Add({this, &ShopBuyItemWindow::OnSliderChange});
    Trans()["BuyButton"].SetOnClick({this, [this] {
                                       // The window opens before InitView gives it an offer, so a
                                       // tap can find none.
                                       if (itemVO) Broadcast(BuyButtonClick, itemVO);
                                     }});
    // Lives from OnInit to OnPreClose, which has to remove the same callback, or the closed window
    // would still be called.
    ServerDataMgr::Instance()->OnItemChanged.Add({this, &ShopBuyItemWindow::OnItemChanged});
    SetPopUpTitle("Shop_BuyTitle");
  }
  void OnPreClose() override {
    HOTFIX(this);
    ServerDataMgr::Instance()->OnItemChanged.Remove({this, &ShopBuyItemWindow::OnItemChanged});
    if (slider) slider->OnSliderChanging.Clear();
    Broadcast(PreClose);
  }

  void InitView(const std::shared_ptr<ShopItemVO>& vo, bool quickBuy) {
    HOTFIX(this, vo, quickBuy);
    itemVO = vo;
    _quickBuy = quickBuy;
    // Has to be reset before Choose draws, or the "after" line would be reckoned with the yield of
    // the offer shown before.
    _unitQuanity = -1;
    RewardBlocks::ShowItem(Trans()["Item/BlockItem"], vo->ItemInfo->id());
    const ItemBase item(vo->ItemInfo->id(), ItemType::propItem);
    Trans()["Item/NameLabel"].SetText(UIUtil::GetBoldBBCodeString(item.displayName()));
    Trans()["Item/DescLabel"].SetText(item.displayDescribe());
    Trans()["BuyButton/Icon"].SetSpriteName(vo->NeedItemInfo->icon());
    // Gives the window a full state with an amount of 1. If UpdateSuggestBuyNum then finds nothing
    // to go by, this is what remains.
    Choose(1);
    if (quickBuy) UpdateSuggestBuyNum();
  }

 private:
  static constexpr int kMostAtOnce = 999;

  // How many the player can pay for, rounded down and kept within 0 and 999: with 2500 in hand and
  // a price of 300 it is 8. A price of 0 or less gives 999 and avoids dividing by zero; without an
  // offer the result is -1.
  int GetMaxBuyNum() const {
    HOTFIX(this);
    if (!itemVO) return -1;
    const auto& price = itemVO->ShopInfo->needitem();
    return price.count() > 0
               ? std::clamp(ServerDataMgr::Instance()->GetItemInfoNum(price.itemid()) / price.count(), 0, kMostAtOnce)
               : kMostAtOnce;
  }
  void Choose(int64_t amount) {
    HOTFIX(this, amount);
    // When not even one can be paid, least falls to 0 along with most. Otherwise std::clamp would
    // be given a lower bound above the upper one, which is undefined.
    const int most = GetMaxBuyNum(), least = std::min(1, most);
    if (slider) {
      slider->SetMaxValue(most);
      slider->SetMinValue(least);
      slider->SetDefaultValue(int(std::clamp<int64_t>(amount, least, most)));
    }
    // The argument doesn't matter, because the drawing reads the slider's current value.
    OnSliderChange(0);
  }
  void OnItemChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // More or less of the means of payment moves the maximum. The chosen amount is kept as far as
    // it still fits: 8 becomes 5 when only 5 can be paid.
    if (itemVO && id == itemVO->NeedItemInfo->id()) Choose(itemVO->BuyNum);
  }
  void OnSliderChange(int value) {
    HOTFIX(this, value);
    if (!itemVO) return;
    UpdateQuantityAndCost();
    UpdateAfterBuyNum();
  }

  void UpdateQuantityAndCost() {
    HOTFIX(this);
    // Written into the shared offer, where the mediator reads it when buying. Without a slider the
    // amount is 0, and OnBuyButtonClick then sends no request.
    const int amount = itemVO->BuyNum = slider ? slider->CurrentValue() : 0;
    Trans()["AmountLabel"].SetText(UIUtil::GetBoldBBCodeString(
        LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT("Quantity"), Format("[f5f0b7]{0}[-]", amount))));
    // Multiplied in 64 bits: 999 pieces at 3,000,000 make 2,997,000,000, more than an int holds.
    Trans()["BuyButton/Price"].SetText(DataUtil::NumberFormat(int64_t(amount) * itemVO->ShopInfo->needitem().count()));
    Trans()["BuyButton/Price"].SetColor(
        Shortage::PriceColor(amount > 0 && Shortage::CanPay(*itemVO->ShopInfo, amount)));
  }
  void UpdateSuggestBuyNum() {
    HOTFIX(this);
    const auto msg = QuickBuyUseDataMgr::Instance()->msg;
    if (!msg) return Debuger::LogError("UpdateSuggestBuyNum QuickBuyUseDataMgr.Instance.msg is null!");
    const auto& yields = itemVO->ItemInfo->params().items();
    if (yields.empty()) return Debuger::LogError("UpdateSuggestBuyNum itemVO.ItemInfo.Params.Items is null!");
    // Stored before Choose is called, because the "after" line drawn there needs it. Only the
    // first entry of the yields counts.
    _unitQuanity = yields[0].count();
    const int64_t missing = int64_t(msg->needNum) - msg->ownNum;
    // Rounds up, so that the purchase covers the lack: 1000 needed and 350 owned leave 650, and at
    // 100 apiece (650 + 99) / 100 gives 7. If more is owned than needed, the result can drop below
    // 1, and Choose lifts it to the least amount.
    Choose(msg->needNum >= 1 && _unitQuanity > 0 ? (missing + _unitQuanity - 1) / _unitQuanity : 1);
  }
  void UpdateAfterBuyNum() {
    HOTFIX(this);
    // Shown only for a quick purchase whose yield is known; 7 pieces of 100 add 700. With no text
    // the label is hidden.
    const auto after = _quickBuy && _unitQuanity > 0
                           ? ItemRow::AfterText("AfterBuy", int64_t(itemVO->BuyNum) * _unitQuanity)
                           : std::nullopt;
    Trans()["AfterBuyLabel"].SetActiveSelf(bool(after));
    if (after) Trans()["AfterBuyLabel"].SetText(*after);
  }

  std::shared_ptr<ShopItemVO> itemVO;
  bool _quickBuy = false;
  int _unitQuanity = -1;  // what one of it yields of the thing that is short
  Ref<CommonSliderCmp> slider;
};
KORV_COMPONENT(ShopBuyItemWindow)

class ShopBuyItemMediator : public WindowMediator<ShopBuyItemMediator, ShopBuyItemWindow> {
 public:
  ShopBuyItemMediator() { On(NotifyPublic::SHOW_SHOP_BUY_ITEM, &ShopBuyItemMediator::HandleShowShopBuyItemWindow); }

 private:
  void HandleShowShopBuyItemWindow(int shopID, bool quickBuy) {
    HOTFIX(this, shopID, quickBuy);
    if (!shopID) return;
    if (OpenOnce(GameDefine::UIPathDefine::ShopBuyItemPanel, UIMgr::Layer::UI))
      Hear(ShopBuyItemWindow::BuyButtonClick, &ShopBuyItemMediator::OnBuyButtonClick);
    if (!View()) return;
    RaiseView();
    // Looked up after the window is open. If there is no such offer the window closes again, even
    // one that was showing another offer.
    if (const auto offer = ShopDataCenter::Instance()->GetShopItemVOByID(shopID))
      View()->InitView(offer, quickBuy);
    else
      CloseView();
  }
  void OnBuyButtonClick(const std::shared_ptr<ShopItemVO>& vo) {
    HOTFIX(this, vo);
    // Checked once more at the tap, against what the player owns now. An amount of 0, when he
    // can't pay for a single one, also ends in the message about what is short.
    if (vo->BuyNum < 1 || !Shortage::CanPay(*vo->ShopInfo, vo->BuyNum)) return Shortage::Tell(*vo->ShopInfo);
    ItemsField bought;
    // The id of the offer in the shop, not that of the item it contains.
    bought.set_item_id(vo->ShopInfo->id());
    bought.set_count(vo->BuyNum);
    ShopProxy::Instance()->SendBuyItemReq(bought);
    // Closes without waiting for the server's answer.
    CloseView();
  }
};
KORV_MEDIATOR(ShopBuyItemMediator)

}  // namespace KorvGame
