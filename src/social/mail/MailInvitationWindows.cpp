// Invitations of an alliance: to move the city beside its leader's, and to join.

#include "model/alliance/UnionNotifyPublic.h"
#include "model/alliance/UnionProxy.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "model/social/ForeignText.h"
#include "protocol/MailRecords.pb.h"
#include "social/mail/MailSecondaryWindowBase.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

// Turns the second parameter of the mail into an alliance id and, when that is the player's own
// alliance, asks the server for its leader's tile. The answer comes back as LeaderPosResp through
// MailInvitedTransferMediator, and UpdatePosInfo keeps it until the button is tapped. A player of
// another alliance, or of none, gets a message box instead of a request.
class MailInvitedTransferWnd : public MailSecondaryWindowBase {
 public:
  enum class ErrorMoveCondition { SelfNoAlliance = 1, AllianceOutOfDate = 2 };

  void InitEvent() override;
  void ReFreshView(const MailBasePtr& vo) override;
  void UpdatePosInfo(const PB::Proto::Position& pos);

 private:
  static void ShowTips(ErrorMoveCondition why);
  void OnTransferClick();

  std::optional<PB::Proto::Position> _posData;  // the leader's tile, once the server has told it
};
KORV_COMPONENT(MailInvitedTransferWnd)

void MailInvitedTransferWnd::InitEvent() {
  HOTFIX(this);
  MailSecondaryWindowBase::InitEvent();
  Trans()["TransferBtn"].SetText(UIUtil::XLAT("Go", true, true));
  Trans()["TransferBtn"].SetOnClick({this, &MailInvitedTransferWnd::OnTransferClick});
}

void MailInvitedTransferWnd::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  ShowSender("tiao/from", *vo);
  const auto& report = vo->mail()->content().params_report();
  // Parameter 0 fills the message and parameter 1 holds the alliance id. With any other count the
  // body is neither written nor laid out, and no tile is asked for.
  if (report.params_size() != 2) return;
  Content("MainContent")
      .SetText(StrUtil::FormatSafe(ForeignText::OfKey(report.content()), EscapeMarkup(report.params(0))));
  LayOut();

  int inviting;
  // The id travels as text. One that can't be read, or is 0, names no alliance, so the button goes
  // away.
  if (!StrUtil::ReadInt(report.params(1), inviting) || inviting == 0)
    return Trans()["TransferBtn"].SetActiveSelf(false);
  const int own = UserDataMgr::Instance()->UnionID();
  if (inviting == own) return UnionProxy::Instance()->SendLeaderPosReq(inviting, /*isMove=*/false);
  // With an invitation from alliance 7, a player of alliance 7 has already returned above, one of
  // alliance 9 gets AllianceOutOfDate, and one whose UnionID is 0 gets SelfNoAlliance.
  ShowTips(own ? ErrorMoveCondition::AllianceOutOfDate : ErrorMoveCondition::SelfNoAlliance);
}

void MailInvitedTransferWnd::ShowTips(ErrorMoveCondition why) {
  HOTFIX(why);
  const char* key = why == ErrorMoveCondition::AllianceOutOfDate ? "Ally_Trans_Old_Ally" : "Ally_Trans_No_Ally";
  UIMgr::Instance()->MsgBox(UIUtil::XLAT(key), MB::CONFIRM);
}

void MailInvitedTransferWnd::UpdatePosInfo(const PB::Proto::Position& pos) {
  HOTFIX(this, pos);
  _posData = pos;
}

void MailInvitedTransferWnd::OnTransferClick() {
  HOTFIX(this);
  // A tap before the server's answer has come does nothing.
  if (!_posData) return;
  // A leader at (100, 200) gives (99, 201), the tile diagonally next to it.
  const auto place = PlaceOnMap(_posData->x() - 1, _posData->y() + 1);  // beside the leader's city
  // Set before the notification goes out, so that its receivers already find the mark on the
  // place.
  place->IsInvitedMoveCity = true;
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, place);
}

class MailInvitedTransferMediator : public MailSubMediatorBase<MailInvitedTransferMediator, MailInvitedTransferWnd> {
 public:
  MailInvitedTransferMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowAllianceInviteTransfer,
                            "Prefabs/UI/Panel/MailSystem/MailInvitedTransfer Panel") {
    On(UnionNotifyPublic::LeaderPosResp, &MailInvitedTransferMediator::UpdatePosInfo);
  }

 private:
  void UpdatePosInfo(const PB::Proto::Position& pos) {
    HOTFIX(this, pos);
    // The answer can arrive when no window is open, and is then dropped.
    if (View()) View()->UpdatePosInfo(pos);
  }
};
KORV_MEDIATOR(MailInvitedTransferMediator)

// No mail opens this one: invitations to join are answered in the alliance's own list.
class MailAllianceInviteWnd : public MailSecondaryWindowBase {
 public:
  void Started() override {
    HOTFIX(this);
    Content("AllianceNode/AgreeBtn").SetText(UIUtil::XLAT("Agree", true, true));
    Content("AllianceNode/RefuseBtn").SetText(UIUtil::XLAT("Refuse", true, true));
    Content("AllianceNode/MemberBtn").SetText(UIUtil::XLAT("Member", true, true));
  }
};
KORV_COMPONENT(MailAllianceInviteWnd)

}  // namespace KorvGame
