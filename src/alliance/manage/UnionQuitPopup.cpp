// Asks whether the player really means to leave his alliance.

#include "alliance/UnionWindow.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionProxy.h"

namespace KorvGame {

// Asks for confirmation and takes the player out of his alliance once the server has answered. The
// popup passes its two buttons on as notices; the mediator sends the request on one and closes on
// the other, and does the clearing when the reply comes.
class UnionQuitPopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> okBtn{"mainBg/okBtn"}, cancelBtn{"mainBg/cancelBtn"};

  void OnInit() override {
    HOTFIX(this);
    Relay(okBtn.name, okBtn);
    Relay(cancelBtn.name, cancelBtn);
    AddWayOut(cancelBtn.name);
    Caption(Trans()["mainBg/titleLab"], "QuitAlliance", CaptionStyle::BoldCapitals);
    Caption(Trans()["mainBg/attentionLabel"], "ExitConfirmation");
    Caption(Trans()["mainBg/attention2"], "QuitAlliance_Lose_Buff");
    Caption(Trans()["mainBg/okBtn/okBtnLabel"], "Determine");
    Caption(Trans()["mainBg/cancelBtn/cancelBtnLabel"], "Cancel");
  }
};
KORV_COMPONENT(UnionQuitPopup)

class UnionQuitMediator : public WindowMediator<UnionQuitMediator, UnionQuitPopup> {
 public:
  UnionQuitMediator() {
    On(UnionNotifyPublic::SHOW_UNION_QUIT_POPUP, &UnionQuitMediator::OpenWindow);
    On(UnionReply::Quit, &UnionQuitMediator::OnOkBtnResp);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The buttons are heard only after a successful opening, so one press can't send two requests
    // through doubled listeners.
    if (!OpenOnce(GameDefine::UIPathDefine::UnionQuitPopup, UIMgr::Layer::UI)) return;
    Hear(UnionQuitPopup::okBtn, &UnionQuitMediator::OnOkBtn);
    Hear(UnionQuitPopup::cancelBtn, &UnionQuitMediator::Close);
  }
  // The popup stays open and the alliance's data stays in place until the reply.
  void OnOkBtn() {
    HOTFIX(this);
    UnionProxy::Instance()->SendQuitUnionReq();
  }
  void Close() {
    HOTFIX(this);
    CloseView();
  }
  void OnOkBtnResp() {
    HOTFIX(this);
    Close();
    // The data is cleared before the main window is asked for, so that window doesn't open on the
    // alliance just left.
    UnionDataMgr::Instance()->ClearData();
    SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  }
};
KORV_MEDIATOR(UnionQuitMediator)

}  // namespace KorvGame
