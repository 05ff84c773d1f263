/*
 * Shows the gold offers as rows, along with a strip of adverts. ChargeCoinWnd fills the rows from
 * GoldGifts in ActivityDataCenter, and a row looks up its texts, icon and price by the entry's id.
 * A purchase goes from the row through ActivityChargeProxy, whose answer only frees the button;
 * the row shows as bought once it is refreshed from the store.
 */
#include "assets/ResourceMgr.h"
#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/shop/ActivityChargeProxy.h"
#include "model/shop/ActivityDataCenter.h"
#include "model/shop/ShopNotifyPublic.h"
#include "shop/giftshop/GiftShopPages.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(ChargeCoinItem)
KORV_COMPONENT(ChargeCoinWnd)

void ChargeCoinItem::OnInit() {
  HOTFIX(this);
  Trans()["BuyButton"].SetOnClick({this, &ChargeCoinItem::OnBuy});
}

void ChargeCoinItem::Refresh(const GiftState& info) {
  HOTFIX(this, info);
  const auto row = TableDataMgr::GetTable<RechargeGoldTable>()->GetData(info.id());
  // An id that the table doesn't know hides the row, so that it can't show the texts of an earlier
  // offer.
  Object()->SetActive(bool(row));
  if (!row) return;
  buyId = row->id();
  currency = OfferLooks::PriceOf(buyId, row->rechargedollar());
  Trans()["Icon"].SetSpriteName(row->icon());
  Trans()["firstLabel"].SetText(UIUtil::XLAT(row->key()));
  Trans()["firstLabel"].SetActiveSelf(!info.is_buy());
  // With a count of 500 and an extra of 100, an offer not yet bought reads 500 + 100, each
  // followed by the item's name, and a bought one just 500.
  Trans()["subText"].SetText(Format(info.is_buy() ? "{0}{1}" : "{0}{1} + {2}{1}", row->giftreward().count(),
                                    UIUtil::XLAT("ItemName5"), row->extragiftreward().count()));
  Trans()["BuyButton"].SetText(OfferLooks::PriceText(buyId, row->rechargedollar()));
  // A refresh may find the button still grey from a purchase that has had no answer.
  UIUtil::SetBtnGray(Trans()["BuyButton"], false);
}

void ChargeCoinItem::OnBuy() {
  HOTFIX(this);
  if (!buyId) return;
  UIUtil::SetBtnGray(Trans()["BuyButton"], true);
  ActivityChargeProxy::Instance()->SendPurchaseReq(
      PurchaseType::ChargeCoin, buyId, currency,
      {this, [this](bool) { UIUtil::SetBtnGray(Trans()["BuyButton"], false); }});
}

void ChargeCoinWnd::OnInit() {
  HOTFIX(this);
  const UITransform ads = Trans()["AdScrollView/Grid"];
  if (!ads) return;
  if (auto* wrap = ads.GetComponent<WrapContent>()) wrap->onFill.Add({this, &ChargeCoinWnd::OnUpdateAd});
  if (auto* centre = ads.GetComponent<CenterOnChild>())
    centre->onPicked.Add({this, [this](SceneObject* slot) { OnCenterIndex(centredAd = slot->SiblingIndex()); }});

  const char* keys[] = {"ActivityCenter_banner_txt", "FirstRechargeGift_Limit", "FirstRechargeGift_SubTitle",
                        "FirstRechargeGift_Limit"};
  const auto labels = SwitchedOn<Label>(ads.gameObject());
  // The keys go by the order in which SwitchedOn returns the labels, so a label added or moved in
  // the prefab can shift them; surplus labels keep their text.
  for (size_t i = 0; i < labels.size() && i < std::size(keys); ++i) labels[i]->SetText(UIUtil::XLAT(keys[i]));

  ads["Vip"].SetOnClick([] { AppFacade::Instance()->SendNotification(VIPNotifyPublic::SHOW_VIP_WND); });
  ads["First"].SetOnClick([] {
    if (!UserDataMgr::Instance()->IsFirstPay())
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_FIRST_RECHARGE, FirstRechargeUIFrom::Main);
  });
}

void ChargeCoinWnd::OnUpdateAd(SceneObject* slot, int wrapIndex, int realIndex) {
  HOTFIX(this, slot, wrapIndex, realIndex);
  OfferLooks::ShowBanner(UITransform(slot),
                         realIndex % AdCount ? "Textures/Activity/FLZX_shouchong" : "Textures/Activity/SC_Gold", this);
}

void ChargeCoinWnd::Show() {
  HOTFIX(this);
  Object()->SetActive(true);
  RefreshChargeCoin();
}

void ChargeCoinWnd::RefreshChargeCoin() {
  HOTFIX(this);
  // Must be read before Fill adds rows. Only the first filling scrolls to the start; later
  // refreshes leave the list where the player has it.
  const bool isFirst = _show.Empty();
  _show.Fill(UITransform(ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Panel/Activity/MISC/ChargeCoinItem")),
             Trans()["scrollViewBg/scrollView/grid"], ActivityDataCenter::Instance()->GoldGifts,
             [](ChargeCoinItem& item, auto& gift) { item.Refresh(gift); });
  if (isFirst) Nodes::ScrollToStart(Trans()["scrollViewBg/scrollView"]);
}

void ChargeCoinWnd::ReleaseItems() {
  HOTFIX(this);
  _show.Release();
}

}  // namespace KorvGame
