/*
 * Turns the two ticks of the popup into chat notices that carry the mail's record. OnInit fills in
 * the labels and the price; SetMailData has to come before the player confirms, as OnConfirm sends
 * nothing without a mail. Gold is compared with the price here but not taken.
 */
#include "social/mail/MailShareSubEnsurePopup.h"

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/social/ChatNotifyPublic.h"
#include "protocol/MailRecords.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_COMPONENT(MailShareSubEnsurePopup)

void MailShareSubEnsurePopup::OnInit() {
  HOTFIX(this);
  Trans()["Title"].SetText(UIUtil::XLAT("Share_Mail_Title", true, true));
  Trans()["worldLabel"].SetText(UIUtil::XLAT("Share_Country"));
  Trans()["allianceLabel"].SetText(UIUtil::XLAT("Share_Union"));
  Trans()["BtnConfirm"].SetText(UIUtil::XLAT("Confirm", true, true));
  Trans()["BtnCancel"].SetText(UIUtil::XLAT("Cancel", true, true));
  // Alliance number 0 means the player is in none, so that choice is hidden.
  for (const char* node : {"allianceBox", "allianceLabel"})
    Trans()[node].SetActiveSelf(UserDataMgr::Instance()->UnionID() != 0);
  // Without a configured price _cost keeps its default of 500 and the label is left as it is.
  if (const auto gold = Helper::FindArgs("Share_Country"))
    Trans()["worldLabel/Sprite/Label"].SetText(std::to_string(_cost = *gold));
  Trans()["BtnConfirm"].SetOnClick({this, &MailShareSubEnsurePopup::OnConfirm});
  Trans()["BtnCancel"].SetOnClick({this, &MailShareSubEnsurePopup::OnMaskClick});
  AddWayOut("BtnCancel");
}

void MailShareSubEnsurePopup::SetMailData(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  _vo = vo;
}

// It closes first, so that the shop, should it open, covers the report and not this.
void MailShareSubEnsurePopup::OnConfirm() {
  HOTFIX(this);
  const bool toKingdom = Trans()["worldBox"].toggle()->Value(), toAlliance = Trans()["allianceBox"].toggle()->Value();
  OnMaskClick();
  if (!_vo) return;
  auto* facade = AppFacade::Instance();
  // With 300 gold and a price of 500 the shop opens in place of the kingdom's share; an alliance
  // tick is still served below.
  if (toKingdom && UserDataMgr::Instance()->GetItemInfo(ItemBaseType::Gold) < _cost)
    facade->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  else if (toKingdom)
    facade->SendNotification(ChatNotifyPublic::ShareFightReportInWorld, *_vo->mail());
  if (toAlliance) facade->SendNotification(ChatNotifyPublic::ShareFightReport, *_vo->mail());
}

}  // namespace KorvGame
