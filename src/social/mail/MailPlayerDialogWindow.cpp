// A letter that another player has written.

#include "core/NotifyPublic.h"
#include "model/social/ChatMgr.h"
#include "model/social/MailMgr.h"
#include "protocol/MailRecords.pb.h"
#include "social/mail/MailSecondaryWindowBase.h"
#include "ui/UIUtil.h"

namespace KorvGame {

// Shows the letter in its original words and lets the reader switch to a translation and back.
// Reply, sender and translation taps leave the window as notices; the mediator acts on them, and a
// translation returns through OnTranslateSwitch.
class MailPlayerDialogWindow : public MailSecondaryWindowBase {
 public:
  // Each notice serves twice: its name is the path of the node in the prefab, and the notice
  // itself is what the mediator listens to.
  static constexpr Notice<> replyBtn{"CtrlNode/replyBtn"}, icon{"icon"};
  static constexpr Notice<std::string> translateBtn{"CtrlNode/translateBtn"};

  void InitEvent() override;
  void ReFreshView(const MailBasePtr& vo) override;
  void OnTranslateSwitch(const std::string& result);  // empty: it has failed, and the next tap asks again

 private:
  void OnTranslateBtn();
  void ShowText(bool translated);

  // An empty translateResult means that there is no translation yet, and that decides whether a
  // tap asks for one or just switches the text.
  std::string toTranslate, translateResult;
  bool showTranslate = false;
};
KORV_COMPONENT(MailPlayerDialogWindow)

void MailPlayerDialogWindow::InitEvent() {
  HOTFIX(this);
  MailSecondaryWindowBase::InitEvent();
  Trans()[replyBtn.name].SetText(UIUtil::XLAT("Mail_Reply", true, true));
  Relay(replyBtn.name, replyBtn);
  Relay(icon.name, icon);
  Trans()[translateBtn.name].SetOnClick({this, &MailPlayerDialogWindow::OnTranslateBtn});
}

void MailPlayerDialogWindow::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  // These two and the title must follow the base call, which has just set them from the mail and
  // would otherwise undo the choice made here.
  Trans()[deleteBtn.name].SetActiveSelf(false);
  Trans()[shareBtn.name].SetActiveSelf(false);
  SetTitleName("Top/NameLabel", "PlayerMail");
  // The sender's name, like the letter below, is a player's own text, so it is escaped and any
  // markup in it shows as plain characters.
  Trans()["nameLabel"].SetText(EscapeMarkup(vo->mail()->from_user()));
  Trans()[icon.name].SetSpriteName(MailMgr::GetHeroIcon(vo->mail()->from_user_icon()));
  toTranslate = vo->mail()->content().str_info();
  ShowText(/*translated=*/false);
}

void MailPlayerDialogWindow::ShowText(bool translated) {
  HOTFIX(this, translated);
  showTranslate = translated;
  Content("contentLabel").SetText(EscapeMarkup(translated ? translateResult : toTranslate));
  // The two versions can differ in length, so the page is laid out after each switch.
  LayOut();
}

void MailPlayerDialogWindow::OnTranslateBtn() {
  HOTFIX(this);
  // The first tap sends the original text off. Once a translation has come, the next tap shows the
  // original, the one after it the translation, with no further request.
  translateResult.empty() ? Broadcast(translateBtn, toTranslate) : ShowText(!showTranslate);
}

void MailPlayerDialogWindow::OnTranslateSwitch(const std::string& result) {
  HOTFIX(this, result);
  // A failure leaves the text on screen as it is.
  if (result.empty()) return;
  translateResult = result;
  ShowText(/*translated=*/true);
}

class MailPlayerDialogMediator : public MailSubMediatorBase<MailPlayerDialogMediator, MailPlayerDialogWindow> {
 public:
  MailPlayerDialogMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailPlayerDialogWindow,
                            "Prefabs/UI/Panel/MailSystem/MailPlayerDialog Panel") {}

 private:
  void AddEvent() override {
    HOTFIX(this);
    MailSubMediatorBase::AddEvent();
    Hear(MailPlayerDialogWindow::replyBtn, &MailPlayerDialogMediator::OnReply);
    Hear(MailPlayerDialogWindow::icon, &MailPlayerDialogMediator::OnIcon);
    Hear(MailPlayerDialogWindow::translateBtn, &MailPlayerDialogMediator::OnTranslate);
  }
  void OnReply() {
    HOTFIX(this);
    // The writing window takes a list of names, here with the sender as its one entry; the lord's
    // details are opened by user id instead.
    SendNotification(MailNotifyPublic::ShowMailWriteWindow, std::vector{curVO->mail()->from_user()});
  }
  void OnIcon() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, curVO->mail()->from_user_id());
  }
  void OnTranslate(const std::string& text) {
    HOTFIX(this, text);
    ChatMgr::Instance()->TransAsync(text, {View(), &MailPlayerDialogWindow::OnTranslateSwitch});
  }
};
KORV_MEDIATOR(MailPlayerDialogMediator)

}  // namespace KorvGame
