// A letter to named players or to the whole alliance. Both travel as private chat.

#include "model/social/ChatProxy.h"
#include "model/social/MailNotifyPublic.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"

namespace KorvGame {

// Keeps the filtered text of both fields and hands it to the controller when Send is pressed. The
// controller decides who gets it; this class doesn't know whether the letter is for players or for
// the alliance.
class MailWriteWindow : public Mediated<UIFullScreen> {
 public:
  static constexpr Notice<> contactBtn{"contactBtn"};
  static constexpr Notice<std::string, std::string> sendBtn{"CtrlNode/sendBtn"};  // to whom, and what

  void OnInit() override;
  void Started() override;
  void SetNames(const std::string& names);  // for good: they can't be edited

 private:
  void OnNameInputChange();
  void OnContentInputChange();
  void OnInputChange(const char* field, std::string& kept);
  void OnSendBtnClick();
  void UpdateSendBtn();

  std::string _mailTarget, _mailStr;
};
KORV_COMPONENT(MailWriteWindow)

void MailWriteWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  Relay(contactBtn.name, contactBtn);
  Trans()[sendBtn.name].SetOnClick({this, &MailWriteWindow::OnSendBtnClick});
  Trans()["nameInput"].SetInputOnChange({this, &MailWriteWindow::OnNameInputChange});
  Trans()["contentInput"].SetInputOnChange({this, &MailWriteWindow::OnContentInputChange});
  Trans()["contentInput"].input()->limit = 300;
  for (const char* label : {"nameInputLabel", "contentInput/Label"})
    Trans()[label].label()->SetAlignment(LocalizationMgr::IsArabicLanguage() ? Engine::Align::Right
                                                                             : Engine::Align::Left);
  UpdateSendBtn();
}

void MailWriteWindow::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "XieMail");
  Trans()["recverLabel"].SetText(UIUtil::XLAT("Receiver") + ":");
  Trans()["contentLabel"].SetText(UIUtil::XLAT("Content") + ":");
  Trans()[sendBtn.name].SetText(UIUtil::XLAT("Send", true, true));
}

// Silent input raises no change event, so _mailTarget and the Send button are updated by hand.
// Switching off the collider stops the player from tapping into the field. An empty name leaves
// the field open for typing, which is the case when the window is opened without recipients.
void MailWriteWindow::SetNames(const std::string& names) {
  HOTFIX(this, names);
  if (names.empty()) return;
  _mailTarget = names;
  Trans()["nameInput"].input()->SetSilently(names);
  Trans()["nameInput"].boxcollider()->SetEnabled(false);
  UpdateSendBtn();
}

void MailWriteWindow::OnNameInputChange() {
  HOTFIX(this);
  OnInputChange("nameInput", _mailTarget);
}

void MailWriteWindow::OnContentInputChange() {
  HOTFIX(this);
  OnInputChange("contentInput", _mailStr);
}

// Writing back moves the cursor to the end, so it is done only when the filter has changed something.
void MailWriteWindow::OnInputChange(const char* field, std::string& kept) {
  HOTFIX(this, field, kept);
  Input* input = Trans()[field].input();
  // The reference is bound to the field's own member, so the stored text and the one on screen
  // agree after each change. The silent write keeps this handler from being called again by its
  // own correction.
  kept = StrUtil::FilterSpecialSymbols(input->Value());
  if (kept != input->Value()) input->SetSilently(kept);
  UpdateSendBtn();
}

void MailWriteWindow::UpdateSendBtn() {
  HOTFIX(this);
  UIUtil::SetBtnGray(Trans()[sendBtn.name], _mailTarget.empty() || _mailStr.empty());
}

void MailWriteWindow::OnSendBtnClick() {
  HOTFIX(this);
  // Sending comes before closing: OnPreClose empties the controller's targetNames, and OnSend
  // would then fall back to the shortened names in the field.
  Broadcast(sendBtn, _mailTarget, _mailStr);
  OnBackBtnClick();
}

// ---- its controller ----

class MailWriteMediator : public WindowMediator<MailWriteMediator, MailWriteWindow> {
 public:
  using Names = std::vector<std::string>;

  MailWriteMediator() {
    On(MailNotifyPublic::ShowUnionMailWriteWindow, &MailWriteMediator::OpenUnionWindow);
    On(MailNotifyPublic::ShowMailWriteWindow, &MailWriteMediator::OpenWindow);
    On(MailNotifyPublic::SetMailWriteInputNames, &MailWriteMediator::RefreshWindow);
    On(MailNotifyPublic::NetSendPlayerMailResult, &MailWriteMediator::OnNetResult);
    On(MailNotifyPublic::NetSendUnionMailResult, &MailWriteMediator::OnUnionNetResult);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Recipients belong to one letter; an empty list makes OnSend use what was typed.
    targetNames.clear();
    WindowMediator::OnPreClose();
  }

 private:
  bool OpenFor(bool isUnionMail);
  void OpenWindow(const Names& names);
  void OpenUnionWindow();
  void RefreshWindow(const Names& names);
  static std::string CheckNames(const Names& names);
  void OnContact();
  void OnSend(const std::string& inputNames, const std::string& msg);
  void OnSendUnion(const std::string& rxs, const std::string& msg);
  void OnNetResult(bool flag);
  void OnUnionNetResult(int sentNum);

  bool unionMail = false;
  Names targetNames;  // given by whoever opened it; empty: they are typed
};
KORV_MEDIATOR(MailWriteMediator)

bool MailWriteMediator::OpenFor(bool isUnionMail) {
  HOTFIX(this, isUnionMail);
  if (View()) Debuger::Log("view exist!");
  // When OpenOnce returns false neither the mode nor the handlers change, so an open letter keeps
  // its kind and isn't subscribed to twice.
  if (!OpenOnce("Prefabs/UI/Panel/MailSystem/MailWrite Panel", UIMgr::Layer::UI)) return false;
  unionMail = isUnionMail;
  View()->Trans()[MailWriteWindow::contactBtn.name].SetActiveSelf(!unionMail);
  Hear(MailWriteWindow::contactBtn, &MailWriteMediator::OnContact);
  // The window sends the same notice for both kinds of letter; the handler chosen now decides
  // which request goes out.
  Hear(MailWriteWindow::sendBtn, unionMail ? &MailWriteMediator::OnSendUnion : &MailWriteMediator::OnSend);
  return true;
}

void MailWriteMediator::OpenWindow(const Names& names) {
  HOTFIX(this, names);
  if (!OpenFor(/*isUnionMail=*/false)) return;
  // The full list is kept apart from the text on screen, which CheckNames may cut short.
  targetNames = names;
  View()->SetNames(CheckNames(names));
}

void MailWriteMediator::OpenUnionWindow() {
  HOTFIX(this);
  // This name is a label and not an address; OnSendUnion ignores it. It also fills the recipient
  // field, without which the Send button would stay grey.
  if (OpenFor(/*isUnionMail=*/true)) View()->SetNames(UIUtil::XLAT("mail_AlliedLetters"));
}

void MailWriteMediator::RefreshWindow(const Names& names) {
  HOTFIX(this, names);
  // An empty choice keeps the earlier recipients.
  if (names.empty()) return;
  targetNames = names;
  if (View() && !unionMail) View()->SetNames(CheckNames(names));
}

std::string MailWriteMediator::CheckNames(const Names& names) {
  HOTFIX(names);
  if (names.size() < 2) return names.empty() ? "" : names[0];
  // For display only: Ann, Bob and Cid become "Ann Bob...", while two names stand in full.
  return names[0] + " " + names[1] + (names.size() > 2 ? "..." : "");
}

void MailWriteMediator::OnContact() {
  HOTFIX(this);
  SendNotification(MailNotifyPublic::ShowContactsWindow);
}

void MailWriteMediator::OnSend(const std::string& inputNames, const std::string& msg) {
  HOTFIX(this, inputNames, msg);
  if (inputNames.empty()) return ToastOfKey("Chat_input_empty");
  // Typed names are split at spaces, so "Ann Bob" gives two recipients. The list starts with one
  // empty entry so that back() is valid for the first character.
  Names typed(1);
  for (const char c : inputNames) c == ' ' ? void(typed.emplace_back()) : typed.back().push_back(c);
  // Recipients given by the opener or chosen later win over the field, which may show only two of
  // them.
  ChatProxy::Instance()->Send_SendPrivateChatReq(StrUtil::ForceUTF8Encode(msg),
                                                 targetNames.empty() ? typed : targetNames);
}

void MailWriteMediator::OnSendUnion(const std::string& rxs, const std::string& msg) {
  HOTFIX(this, rxs, msg);
  ChatProxy::Instance()->Send_UnionPrivateChatReq(StrUtil::ForceUTF8Encode(msg));
}

// These two answer letters that were sent as mail, through MailProxy.
void MailWriteMediator::OnNetResult(bool flag) {
  HOTFIX(this, flag);
  // A failure is reported even if the window is gone; success without a window passes in silence.
  if (!flag) return void(UIMgr::Instance()->MsgBox(UIUtil::XLAT("MailSys02"), MB::CONFIRM));
  if (!View()) return;
  ToastOfKey("MailSys01");
  View()->OnBackBtnClick();
}

void MailWriteMediator::OnUnionNetResult(int sentNum) {
  HOTFIX(this, sentNum);
  // A count of 25 closes the letter and is named in the message; 0 or less is merely logged and
  // leaves the window as it is.
  if (sentNum < 1) return Debuger::LogError("The letter to the alliance has reached nobody");
  if (View()) View()->OnBackBtnClick();
  UIMgr::Instance()->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("SucceedSentUnionMail"), sentNum), MB::CONFIRM);
}

}  // namespace KorvGame
