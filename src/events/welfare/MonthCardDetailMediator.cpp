/*
 * Shows one month card in a popup and sends the requests to buy it or draw from it. A card arrives
 * with SHOW_MONTHCARD_DETAIL, the mediator opens the popup if needed, and InitView stores the card
 * before its parts are drawn from it. Taps travel back as notices with the card's ID, and the
 * mediator turns them into requests. The popup does not change the card itself: a later
 * MONTHCARD_DETAIL_UPDATE makes the mediator fetch the card again and redraw it, provided that
 * card is the one on show.
 */
#include "events/welfare/MonthCardDetailMediator.h"

#include "config/PurchaseType.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareProxy.h"
#include "model/events/WelfareVO.h"
#include "model/shop/ActivityChargeProxy.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(MonthCardDetailItem)
KORV_COMPONENT(MonthCardDetailPopup)
KORV_MEDIATOR(MonthCardDetailMediator)

void MonthCardDetailItem::InitView(const PB::Table::ItemField& item) {
  HOTFIX(this, item);
  Show(item.itemid(), std::to_string(item.count()));
}

// ---- the popup ----

void MonthCardDetailPopup::OnInit() {
  HOTFIX(this);
  Trans()["Receive"].SetOnClick({this, [this] {
                                   if (card) Broadcast(ReceiveBtnClick, card->ID);
                                 }});
  Trans()["Buy"].SetOnClick({this, [this] {
                               if (!card) return;
                               // Greyed before the broadcast, so that a purchase that fails at
                               // once can still enable the button again afterwards.
                               SetBtnEnable(false);
                               Broadcast(BuyBtnClick, card->ID, card->Data->price());
                             }});
}

// Listeners hear PreClose while the reward lines are still in place.
void MonthCardDetailPopup::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose);
  _rewards.Release();
}

// The title is set here and not in UpdateView, which expects a new state of the card already on
// show.
void MonthCardDetailPopup::InitView(const std::shared_ptr<MonthCardVO>& vo) {
  HOTFIX(this, vo);
  SetPopUpTitle(vo->Data->desc());
  UpdateView(vo);
}

// The card must be stored first, because the three steps after it read it without a null check.
void MonthCardDetailPopup::UpdateView(const std::shared_ptr<MonthCardVO>& vo) {
  HOTFIX(this, vo);
  card = vo;
  InitDesc();
  InitItem();
  InitBtn();
}

void MonthCardDetailPopup::InitDesc() {
  HOTFIX(this);
  const std::string detail = UIUtil::XLAT("Welfare_MonthCardDetail_desc");
  // A bought card shows the detail text alone, in colour. Otherwise a line is put in front of it:
  // both texts form one template, where {0} takes the gold and the added {1} takes the detail on
  // the second line.
  Trans()["Desc"].SetText(card->IsBuy ? Format("[FBA846]{0}[-]", detail)
                                      : StrUtil::FormatSafe(UIUtil::XLAT("Welfare_MonthCard_get_desc_p1") + "\n{1}",
                                                            card->Data->gold(), detail));
}

void MonthCardDetailPopup::InitItem() {
  HOTFIX(this);
  _rewards.Fill(Trans()["Rewards/Grid/Item"], Trans()["Rewards/Grid"], card->Data->reward().items(),
                [](MonthCardDetailItem& line, auto& item) { line.InitView(item); });
  Nodes::ScrollToStart(Trans()["Rewards"]);
}

// Shows either Buy or Receive, depending on IsBuy. A bought card returns early, so its price is
// not written.
void MonthCardDetailPopup::InitBtn() {
  HOTFIX(this);
  Trans()["Buy"].SetActiveSelf(!card->IsBuy);
  Trans()["Receive"].SetActiveSelf(card->IsBuy);
  if (card->IsBuy) return OfferLooks::ShowReceive(Trans()["Receive"], card->IsReceive, card->IsReceive);
  Trans()["Buy"].SetText(OfferLooks::PriceText(card->ID, card->Data->price()));
  // An earlier tap may have left the button grey, for this card or for the one shown before it.
  SetBtnEnable(true);
}

void MonthCardDetailPopup::SetBtnEnable(bool enable) {
  HOTFIX(this, enable);
  UIUtil::SetBtnGray(Trans()["Buy"], !enable);
}

// ---- its controller ----

MonthCardDetailMediator::MonthCardDetailMediator() {
  On(NotifyPublic::SHOW_MONTHCARD_DETAIL, &MonthCardDetailMediator::HandleShow);
  On(NotifyPublic::MONTHCARD_DETAIL_UPDATE, &MonthCardDetailMediator::HandleUpdate);
}

void MonthCardDetailMediator::HandleShow(const std::shared_ptr<MonthCardVO>& card) {
  HOTFIX(this, card);
  if (!card) return;
  // The notices are hooked up just when the popup is newly opened. If it is open already, the line
  // below puts the new card into it.
  if (OpenOnce(GameDefine::UIPathDefine::MonthCardDetailPopup, UIMgr::Layer::UI)) {
    Hear(MonthCardDetailPopup::BuyBtnClick, &MonthCardDetailMediator::OnBuyBtnClick);
    Hear(MonthCardDetailPopup::ReceiveBtnClick, &MonthCardDetailMediator::OnReceiveBtnClick);
  }
  if (View()) View()->InitView(card);
}

void MonthCardDetailMediator::HandleUpdate(int id) {
  HOTFIX(this, id);
  const auto card = WelfareDataMgr::Instance()->GetMonthCardVO(id);
  // The popup may be closed or show another card by now. An update for card 2 must not replace
  // card 1 on the screen.
  if (card && View() && View()->card && View()->card->ID == id) View()->UpdateView(card);
}

void MonthCardDetailMediator::OnBuyBtnClick(int id, const std::string& price) {
  HOTFIX(this, id, price);
  ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::MonthCard, id, OfferLooks::PriceOf(id, price),
                                                   {this, [this](bool paid) {
                                                      // A failed payment may be reported after the popup
                                                      // was closed, so the view is looked up again at that
                                                      // time.
                                                      if (!paid && View()) View()->SetBtnEnable(true);
                                                    }});
}

// Uses no view, so the card list can call it directly while the popup is closed.
void MonthCardDetailMediator::OnReceiveBtnClick(int id) {
  HOTFIX(this, id);
  WelfareProxy::Instance()->SendMonthCardDrawReq(id);
}

}  // namespace KorvGame
