/*
 * Shows a super gift as a bar with its name and a detail with its contents, price and buy button.
 * A tap on a bar sends ShowSuperGiftPopup with the gift's id and its two states;
 * SuperGiftDetailMediator opens the popup, and ShowGift fills a bar and a detail of its own from
 * the tables. SuperGiftDetail::Refresh has to run before OnBuy can do anything, because it stores
 * the id, the price and the permission to buy. OnBuy greys the button, sends the request and sets
 * the button again if the payment fails.
 */
#include "shop/giftshop/SuperGiftDetail.h"

#include "assets/ResourceMgr.h"
#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/shop/ActivityChargeProxy.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

KORV_COMPONENT(SuperGiftBar)
KORV_COMPONENT(SuperGiftDetail)

void SuperGiftBar::OnInit() {
  HOTFIX(this);
  Trans()["btn"].SetText(UIUtil::XLAT("View", true, true));
  Trans()["btn"].SetOnClick({this, &SuperGiftBar::OnBarClick});
  Trans().Root().SetOnClick({this, &SuperGiftBar::OnBarClick});
}

void SuperGiftBar::DrawBar(const SuperGiftTable::Row& vo, bool halfGray, bool canBuy) {
  HOTFIX(this, vo, halfGray, canBuy);
  cfg = vo;
  _hasBuy = halfGray;
  _canBuy = canBuy;
  Trans()["giftName"].SetText(UIUtil::GetBoldBBCodeString(StrUtil::FormatSafe(UIUtil::XLAT(vo->giftname()), vo->lv())));
  // The colour is set for a bought gift but not taken back for another. That works because the
  // shop's page makes new bars at each refresh and the popup passes false; a bar reused after a
  // bought gift would stay grey.
  if (halfGray) UIUtil::SetUIColor<Widget>(Object(), UIUtil::deactiveColor);
  // After the greying, so that the button of a bought gift still looks usable: its popup can be
  // opened as before.
  UIUtil::SetButtonGray(Trans()["btn"], false);
}

void SuperGiftBar::HideBtn() {
  HOTFIX(this);
  Trans()["btn"].SetActiveSelf(false);
}

void SuperGiftBar::OnBarClick() {
  HOTFIX(this);
  // The whole bar takes taps too, so hiding the button is not enough to make it still. A hidden
  // button means that the gift is laid open already, on the page or in the popup, and a tap must
  // not ask for the popup again.
  if (cfg && Trans()["btn"].activeSelf())
    AppFacade::Instance()->SendNotification(NotifyPublic::ShowSuperGiftPopup, cfg->id(), _hasBuy, _canBuy);
}

void SuperGiftDetail::OnInit() {
  HOTFIX(this);
  Trans()["buyBtn"].SetOnClick({this, &SuperGiftDetail::OnBuy});
}

void SuperGiftDetail::Refresh(const SuperGiftPB& cfg, bool canBuy) {
  HOTFIX(this, cfg, canBuy);
  _canBuy = canBuy;
  _chargeId = cfg.id();
  currency = OfferLooks::PriceOf(_chargeId, cfg.currentprice());
  Trans()["tipBar"].SetText(UIUtil::XLAT(cfg.giftnote()));
  // The bonus is a text such as "300%"; the sign is removed from a copy, which leaves "300" for
  // the price function below.
  std::string percent = cfg.bonus();
  std::erase(percent, '%');
  // The original price stands between [s] marks and is struck through; after it comes the price
  // that is paid.
  Trans()["buyBtn"].SetText(Format("[s]{0}[/s]        {1}",
                                   UIUtil::ToCoinSymbolGGLocalPrice(_chargeId, cfg.originalprice(), percent),
                                   OfferLooks::PriceText(_chargeId, cfg.currentprice())));
  UIUtil::SetBtnGray(Trans()["buyBtn"], !canBuy);
  _itemlist.Fill(
      UITransform(ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Panel/Activity/MISC/GiftBlockItem")),
      Trans()["items3Line"], cfg.giftreward().items(), [](BlockView& block, auto& reward) {
        block.Object()->SetLocalScale({0.9f, 0.9f, 0.9f});
        RewardBlocks::ShowItem(block.Trans().Root(), reward.itemid(), true);
        block.SetCount(Format("×{0}", reward.count()));
      });
}

void SuperGiftDetail::ClearList() {
  HOTFIX(this);
  _itemlist.Release();
}

// After a payment the button stays grey: the goods make the page draw itself anew.
void SuperGiftDetail::OnBuy() {
  HOTFIX(this);
  // _chargeId is 0 until the first Refresh.
  if (!_chargeId || !_canBuy) return;
  UIUtil::SetBtnGray(Trans()["buyBtn"], true);
  ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::SuperGift, _chargeId, currency,
                                                   {this, [this](bool paid) {
                                                      // The grey follows _canBuy as it is when the answer
                                                      // comes, not as it was at the tap, because Refresh
                                                      // may have put another gift here during the payment.
                                                      if (!paid) UIUtil::SetBtnGray(Trans()["buyBtn"], !_canBuy);
                                                    }});
}

// One gift by itself, with the reason why it can't be bought, if there is one.
class SuperGiftDetailPopup : public UIPopup {
 public:
  void ShowGift(int cfgId, bool hasBuy, bool canbuy) {
    HOTFIX(this, cfgId, hasBuy, canbuy);
    const auto gift = TableDataMgr::GetTable<SuperGiftTable>()->GetData(cfgId);
    // Stays null when the gift itself is missing, so the test of type below covers both lookups.
    const auto type = gift ? TableDataMgr::GetTable<SuperGiftTypeTable>()->GetDataByType(gift->type()) : nullptr;
    auto* bar = Trans()["SuperGiftBar"].GetComponent<SuperGiftBar>();
    auto* detail = Trans()["SuperGiftDetail"].GetComponent<SuperGiftDetail>();
    if (!type || !bar || !detail) return;
    SetPopUpTitle(type->gifttypename());
    OfferLooks::ShowBanner(Trans()["Texture"], "Textures/Activity/" + type->image(), this);
    Trans()["Texture/bonus"].SetText(gift->bonus());
    Trans()["Texture/extraCoin"].SetText(Format("X{0}", gift->rewardgoldshow()));
    // The popup's bar is drawn in normal colours whatever the gift's state; the state is told by
    // the label and by the detail's button instead.
    bar->DrawBar(gift, false, true);
    bar->HideBtn();
    detail->Refresh(*gift, canbuy && !hasBuy);
    // Bought goes before everything else: with hasBuy true the label says so even if canbuy is
    // true as well. Neither of them means that an earlier gift has to be bought first, and canbuy
    // alone leaves the label empty.
    Trans()["Background/DescLabel"].SetText(hasBuy   ? UIUtil::XLAT("HasBuy")
                                            : canbuy ? ""
                                                     : UIUtil::XLAT("NeedBuyFront"));
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The detail doesn't release its rows by itself, so the popup does it before it closes.
    if (auto* detail = Trans()["SuperGiftDetail"].GetComponent<SuperGiftDetail>()) detail->ClearList();
    Broadcast(PreClose);
  }
};
KORV_COMPONENT(SuperGiftDetailPopup)

class SuperGiftDetailMediator : public WindowMediator<SuperGiftDetailMediator, SuperGiftDetailPopup> {
 public:
  SuperGiftDetailMediator() { On(NotifyPublic::ShowSuperGiftPopup, &SuperGiftDetailMediator::OpenWindow); }

 private:
  void OpenWindow(int id, bool hasBuy, bool canbuy) {
    HOTFIX(this, id, hasBuy, canbuy);
    // Unlike the popup of the daily gift, an open one is not filled with another gift: the second
    // request is logged and dropped.
    if (View()) return Debuger::LogError("SuperGiftDetailPopup is open already");
    if (OpenOnce(GameDefine::UIPathDefine::SuperGiftDetailPopup, UIMgr::Layer::UI))
      View()->ShowGift(id, hasBuy, canbuy);
  }
};
KORV_MEDIATOR(SuperGiftDetailMediator)

}  // namespace KorvGame
