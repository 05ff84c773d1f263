// What a pack of the day holds.

#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/shop/ActivityChargeProxy.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "widgets/BlockView.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardBlocks.h"
#include "widgets/RewardLine.h"

namespace KorvGame {

class DailyGiftDetailItem : public RewardLine {
 public:
  void InitView(const PB::Table::ItemField& pair) {
    HOTFIX(this, pair);
    Show(pair.itemid(), Format("×{0}", pair.count()));
  }
};
KORV_COMPONENT(DailyGiftDetailItem)

class DailyGiftDetailPopup : public UIPopup {
 public:
  // Carries the id and the price of the gift from the popup to its mediator, which does the
  // buying.
  static constexpr Notice<int, float> BuyButtonClick{"BuyButtonClick"};

  void OnInit() override {
    HOTFIX(this);
    SetPopUpTitleText(UIUtil::XLAT("ActivityW_DailyGift_Popups_title"));
    Trans()["Extra/Title"].SetText(UIUtil::XLAT("Subscribe_Additional_Rewards"));
    Trans()["BuyButton"].SetOnClick({this, &DailyGiftDetailPopup::Onbuy});
    // Noted before ShowGift moves the button for the first time, since ShowGift needs this place
    // to put it back.
    _buttonPlace = Trans()["BuyButton"].gameObject()->LocalPosition();
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    _rewards.Release();
    _extras.Release();
  }

  void ShowGift(int cfgId, bool canBuy) {
    HOTFIX(this, cfgId, canBuy);
    const auto row = TableDataMgr::GetTable<DiscountsGiftDailyTable>()->GetData(cfgId);
    // For an unknown id the popup keeps what it showed before. In a new popup _buyId is then still
    // 0, and Onbuy does nothing.
    if (!row) return;
    _buyId = cfgId;
    currency = OfferLooks::PriceOf(cfgId, row->currentprice());
    _canBuy = canBuy;
    Trans()["Desc"].SetText(
        UIUtil::XLAT(IsMysteriousGift(cfgId) ? "Lucky_Gift_tips" : "ActivityW_DailyGift_Popups_desc"));
    Trans()["BuyButton"].SetText(OfferLooks::PriceText(cfgId, row->currentprice()));
    SetBuyBtnState(!canBuy);

    // A copy of the rewards, because entries are struck out next and the row belongs to the table.
    std::vector<PB::Table::ItemField> listed(row->giftreward().items().begin(), row->giftreward().items().end());
    std::erase_if(listed, [](auto& pair) { return pair.itemid() == kUnlistedItem; });
    _rewards.Fill(Trans()["Rewards/Grid/Item"], Trans()["Rewards/Grid"], listed,
                  [](DailyGiftDetailItem& line, auto& pair) { line.InitView(pair); });
    Nodes::ScrollToStart(Trans()["Rewards"]);

    Trans()["Extra"].SetActiveSelf(row->has_givereward());
    // A gift without extra rewards moves the button into the empty place of the Extra block. Both
    // cases set the position, because an open popup can be given another gift by a second ShowGift
    // and must get the button back.
    Trans()["BuyButton"].gameObject()->SetLocalPosition(
        row->has_givereward() ? _buttonPlace : Trans()["Extra"].gameObject()->LocalPosition());
    // Without a givereward, protobuf hands out an empty default message, so this fills in an empty
    // list and needs no check of its own.
    _extras.Fill(Trans()["Extra/List/Grid/Item"], Trans()["Extra/List/Grid"], row->givereward().items(),
                 [](BlockView& block, auto& pair) {
                   block.Object()->SetLocalScale({0.65f, 0.65f, 0.65f});
                   RewardBlocks::ShowItem(block.Trans().Root(), pair.itemid(), true);
                   block.SetCount(pair.count());
                 });
    Nodes::ScrollToStart(Trans()["Extra/List"]);
  }
  void SetBuyBtnState(bool state) {
    HOTFIX(this, state);
    UIUtil::SetBtnGray(Trans()["BuyButton"], state);
  }  // true: grey

 private:
  static constexpr int kUnlistedItem = 1101041;  // the purse of gold

  void Onbuy() {
    HOTFIX(this);
    // _buyId is 0 until ShowGift has found a row, and _canBuy is the answer the caller gave for
    // this gift.
    if (!_buyId || !_canBuy) return;
    // Grey comes before the notice, so that a second tap is discouraged while the payment runs and
    // an early failure can still give the button its colour back.
    SetBuyBtnState(true);
    Broadcast(BuyButtonClick, _buyId, currency);
  }

  int _buyId = 0;
  float currency = 0;
  bool _canBuy = false;
  Vec3 _buttonPlace;
  PoolRows<DailyGiftDetailItem> _rewards;
  PoolRows<BlockView> _extras;
};
KORV_COMPONENT(DailyGiftDetailPopup)

class DailyGiftDetailMediator : public WindowMediator<DailyGiftDetailMediator, DailyGiftDetailPopup> {
 public:
  DailyGiftDetailMediator() { On(NotifyPublic::ShowDailyGiftPopup, &DailyGiftDetailMediator::OpenWindow); }

 private:
  void OpenWindow(int id, bool canBuy) {
    HOTFIX(this, id, canBuy);
    // The listener is attached only when OpenOnce returns true, whereas the lines below run
    // whenever there is a view. A second notice therefore fills the popup that is already up,
    // without hooking the button twice.
    if (OpenOnce(GameDefine::UIPathDefine::DailyGiftDetailPopup, UIMgr::Layer::UI))
      Hear(DailyGiftDetailPopup::BuyButtonClick, &DailyGiftDetailMediator::OnBuyButtonClick);
    if (!View()) return;
    View()->Show();
    View()->ShowGift(id, canBuy);
  }
  void OnBuyButtonClick(int buyID, float currency) {
    HOTFIX(this, buyID, currency);
    ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::DailyGift, buyID, currency,
                                                     {View(), [this](bool paid) {
                                                        // The answer can come after the player has closed
                                                        // the popup, hence the check. A paid gift closes it;
                                                        // a failed payment takes the grey off, so that he
                                                        // can try again.
                                                        if (View()) paid ? CloseView() : View()->SetBuyBtnState(false);
                                                      }});
  }
};
KORV_MEDIATOR(DailyGiftDetailMediator)

}  // namespace KorvGame
