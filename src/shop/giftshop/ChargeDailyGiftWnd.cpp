/*
 * Shows the day's packs as rows, with the time left today and a free gift on the banner.
 * ChargeDailyGiftWnd fills the rows from DailyGifts, and a row keeps buyId, currency and _canBuy
 * for its clicks. Show restarts the clock and refills the rows; it runs when the shop window calls
 * it and again a frame after a new day. The page hears of new days between Enabled and Disabled,
 * which add and remove the same handler.
 */
#include "assets/ResourceMgr.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "config/WelfareType.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/city/RingButtons.h"
#include "model/events/WelfareDataMgr.h"
#include "model/shop/ActivityChargeProxy.h"
#include "model/shop/ActivityDataCenter.h"
#include "shop/giftshop/GiftShopPages.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(ChargeDailyGiftItem)
KORV_COMPONENT(ChargeDailyGiftWnd)

// ---- one pack ----

void ChargeDailyGiftItem::OnInit() {
  HOTFIX(this);
  Trans()["toBuy/BuyButton"].SetOnClick({this, &ChargeDailyGiftItem::OnBuy});
  Trans().Root().SetOnClick({this, [this] {
                               if (buyId)
                                 AppFacade::Instance()->SendNotification(NotifyPublic::ShowDailyGiftPopup, buyId,
                                                                         _canBuy);
                             }});
}

void ChargeDailyGiftItem::Disabled() {
  HOTFIX(this);
  mysteriousGifTimeInfo.Stop();
}

void ChargeDailyGiftItem::Refresh(const GiftState& info) {
  HOTFIX(this, info);
  // Comes before the returns below: the row may be about to show another pack, and the old
  // countdown would go on writing its tip and greying its button.
  mysteriousGifTimeInfo.Stop();
  Trans()["toBuy/tip"].SetText(UIUtil::XLAT("DayBuyLimit"));
  Trans()["hasBuy/hasBuyLabel"].SetText(UIUtil::XLAT("HasBuy"));
  const auto row = TableDataMgr::GetTable<DiscountsGiftDailyTable>()->GetData(info.id());
  Object()->SetActive(bool(row));
  if (!row) return;
  buyId = info.id();
  currency = OfferLooks::PriceOf(buyId, row->currentprice());
  // ShowBought reads _canBuy for the button, so it has to be set before that call.
  _canBuy = !info.is_buy();
  Trans()["Icon"].SetSpriteName(row->icon());
  Trans()["giftNameLab"].SetText(UIUtil::XLAT(row->giftname()));
  Trans()["giftDescLab"].SetText(UIUtil::XLAT(row->giftnote()));
  Trans()["toBuy/BuyButton"].SetText(OfferLooks::PriceText(buyId, row->currentprice()));
  ShowBought(info.is_buy());

  Trans()["Icon/discountSpr"].SetActiveSelf(IsMysteriousGift(buyId));
  if (!IsMysteriousGift(buyId)) return;
  Trans()["Icon/discountSpr/discountLbl"].SetText("9000%");
  const auto time = ActivityDataCenter::Instance()->MysteriousGifTime();
  // A start of 1000 and a total of 3600 end at 4600. The countdown starts last, so that a pack
  // whose time is up can override the state that ShowBought has just set.
  mysteriousGifTimeInfo.Start(time->StartTime() + time->TotalTime(), {this, &ChargeDailyGiftItem::ShowMysteriousTime});
}

void ChargeDailyGiftItem::ShowBought(bool isBought) {
  HOTFIX(this, isBought);
  Trans()["hasBuy"].SetActiveSelf(isBought);
  Trans()["toBuy"].SetActiveSelf(!isBought);
  // Follows _canBuy and not isBought, so after a failed purchase a pack that has meanwhile expired
  // stays grey.
  UIUtil::SetBtnGray(Trans()["toBuy/BuyButton"], !_canBuy);
}

void ChargeDailyGiftItem::ShowMysteriousTime(int left) {
  HOTFIX(this, left);
  Trans()["toBuy/tip"].SetText(left > 0 ? DataUtil::SecondsFormat(left, true) : UIUtil::XLAT("ActivityFinished"));
  if (left > 0) return;
  _canBuy = false;
  UIUtil::SetBtnGray(Trans()["toBuy/BuyButton"], true);
}

void ChargeDailyGiftItem::OnBuy() {
  HOTFIX(this);
  if (!buyId) return;
  UIUtil::SetBtnGray(Trans()["toBuy/BuyButton"], true);
  // By the time of the answer this row may show another pack, or the goods may have come.
  auto onResult = [this, id = buyId](bool paid) {
    // If a refresh has already marked the pack as bought, hasBuy is on and a false answer doesn't
    // undo it.
    if (id == buyId) ShowBought(paid || Trans()["hasBuy"].activeSelf());
  };
  ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::DailyGift, buyId, currency, {this, onResult});
}

// ---- the page ----

void ChargeDailyGiftWnd::OnInit() {
  HOTFIX(this);
  OfferLooks::ShowBanner(Trans()["AdScrollView/Grid/Texture"], "Textures/Activity/FLZX_TeHui", this);
  // The labels hold their text keys until now and are overwritten with the translations, so a
  // second run would look up translated text. Empty labels are skipped.
  for (Label* label : SwitchedOn<Label>(Trans()["AdScrollView/Grid"].gameObject()))
    if (!label->Text().empty()) label->SetText(UIUtil::XLAT(label->Text()));
  Trans()["scrollViewBg/scrollView/coneSpr/titleLbl"].SetText(UIUtil::XLAT("Lucky_Gift_txt"));
  Trans()["scrollViewBg/bottomSpr/jumpBtn/jumpLbl"].SetText(UIUtil::XLAT("Button127"));
  Trans()["scrollViewBg/bottomSpr/subscriptionLbl"].SetText(UIUtil::XLAT("Discount_Subscribe_txt"));
  Trans()["scrollViewBg/bottomSpr/jumpBtn"].SetOnClick([] { Notify(CityNotifyPublic::WB_DING_YUE, nullptr); });
  Trans()["AdScrollView/Grid/Texture/FreeAwardSpr"].SetOnClick([] {
    // Once the free gift is drawn, a click on it does nothing.
    if (!WelfareDataMgr::Instance()->GetFreeDailyDealData()->isdraw())
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SIGNINDAILY, int(WelfareType::FreeDailyDealGift));
  });
}

void ChargeDailyGiftWnd::Enabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnNextDayEvent.Add({this, &ChargeDailyGiftWnd::OnNextDay});
  // On the first opening there are no rows yet and Show fills them, so this extra refresh is for a
  // page that comes back.
  if (!_show.Empty()) OnNextDay();  // which may have come while the page was covered
}

void ChargeDailyGiftWnd::Disabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnNextDayEvent.Remove({this, &ChargeDailyGiftWnd::OnNextDay});
  _remainTime.Stop();
}

// A frame later the store has heard of the new day too.
void ChargeDailyGiftWnd::OnNextDay() {
  HOTFIX(this);
  // The page may be closed or switched off within that frame, hence the test of IsActive: Show
  // would switch it on again.
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, [this] {
                                                  if (IsActive()) Show();
                                                }});
}

void ChargeDailyGiftWnd::Show() {
  HOTFIX(this);
  Object()->SetActive(true);
  RefreshTime();
  RefreshDailyGift();
}

void ChargeDailyGiftWnd::RefreshTime() {
  HOTFIX(this);
  _remainTime.Start(TimeDataMgr::GetTodayEndTime(), Trans()["AdScrollView/remainTime"]);
}

void ChargeDailyGiftWnd::RefreshDailyGift() {
  HOTFIX(this);
  const auto& gifts = ActivityDataCenter::Instance()->DailyGifts;
  // Compared before Fill adds rows: going from 5 rows to 6 packs scrolls to the start, while an
  // equal or smaller number keeps the position.
  const bool hasGrown = gifts.size() > _show.Rows().size();
  _show.Fill(
      UITransform(ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Panel/Activity/MISC/ChargeDailyGiftItem")),
      Trans()["scrollViewBg/scrollView/grid"], gifts,
      [](ChargeDailyGiftItem& item, auto& gift) { item.Refresh(gift); });
  if (hasGrown) Nodes::ScrollToStart(Trans()["scrollViewBg/scrollView"]);
  UpdateFreeAward(WelfareDataMgr::Instance()->GetFreeDailyDealData()->isdraw());
}

// A state of true means drawn. The shop window also calls this directly when news of the free gift
// comes.
void ChargeDailyGiftWnd::UpdateFreeAward(bool state) {
  HOTFIX(this, state);
  OfferLooks::ShowPresent(Trans()["AdScrollView/Grid/Texture/FreeAwardSpr"],
                          Trans()["AdScrollView/Grid/Texture/RecvLabel"], state);
}

void ChargeDailyGiftWnd::ReleaseItems() {
  HOTFIX(this);
  _show.Release();
}

}  // namespace KorvGame
