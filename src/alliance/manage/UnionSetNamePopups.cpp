// Another name, or another short name. Both cost the same.

#include "alliance/manage/UnionSettingMediator.h"
#include "net/NetSocketMgr.h"
#include "protocol/Union.pb.h"
#include "ui/Helper.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

// Cleans what is typed, and asks for the price before it tells its controller.
class UnionRenamePopup : public Mediated<UIPopup> {
 public:
  // The notice's name is also the path of its button. It carries the typed text, and is sent only
  // after the price is confirmed.
  static constexpr Notice<std::string> okBtn{"bg/okBtn"};

  void OnInit() override {
    HOTFIX(this);
    const Keys keys = TextKeys();
    Caption(Trans()["bg/title"], keys.title, CaptionStyle::Bold);
    Caption(Trans()["bg/inputLbl"], keys.input);
    Caption(Trans()["bg/noticeLbl"], keys.notice);
    Caption(Trans()["bg/okBtn/Label"], "Modify", CaptionStyle::BoldCapitals);
    Trans()["bg/input"].SetInputOnChange({this, &UnionRenamePopup::OnChange});
    Trans()["bg/input"].SetOnSelect({this, &UnionRenamePopup::RefillWhenEmpty});
    Trans()["bg/input"].SetOnDeselect({this, &UnionRenamePopup::RefillWhenEmpty});
    Trans()[okBtn.name].SetOnClick({this, &UnionRenamePopup::OnOk});
  }
  // Puts the present name back into the field and shows the price. The button starts grey because
  // nothing has been changed yet.
  void SetView(const std::string& current) {
    HOTFIX(this, current);
    Retype(Trans()["bg/input"], Cleaned(current));
    Trans()["bg/okBtn/goldSpr/goldLbl"].SetText(std::to_string(Price()));
    UIUtil::SetBtnGray(Trans()[okBtn.name], true);
  }

 protected:
  // Keys of translated texts. The one for the question must have a place for the price, which OnOk
  // puts in.
  struct Keys {
    const char *title, *input, *notice, *question;
  };
  virtual Keys TextKeys() const = 0;
  virtual std::string Current() const = 0;
  virtual int Price() const = 0;
  // Runs on the present name and on each change of the field, so it must give the same text when
  // it meets its own result again.
  virtual std::string Cleaned(std::string text) const = 0;
  // The length is counted in UTF-16 units, not in bytes: a Chinese character of three UTF-8 bytes
  // counts 1, while most emoji count 2 or more.
  virtual bool Fits(int length) const = 0;

 private:
  void OnChange() {
    HOTFIX(this);
    // The cleaned text is written back before it is judged, so the player sees exactly what is
    // measured. The button lights up if the length fits and the text differs from the present
    // name: with "Ravens" as the name, "Ravens" leaves it grey and "Raven" lights it.
    const std::string text = Cleaned(TypedIn(Trans()["bg/input"]));
    Retype(Trans()["bg/input"], text);
    UIUtil::SetBtnGray(Trans()[okBtn.name], !Fits(Utf16Length(text)) || text == Current());
  }
  // Used both on entering and on leaving the field. An emptied field gets the present name back,
  // and SetView greys the button with it.
  void RefillWhenEmpty() {
    HOTFIX(this);
    if (TypedIn(Trans()["bg/input"]).empty()) SetView(Current());
  }
  void OnOk() {
    HOTFIX(this);
    // While a change is on its way to the server a further press does nothing, so the player can't
    // be asked to pay twice.
    if (Net::IsOpen<PB::Proto::UnionAttrModifyReq>()) return;
    // The gold is tested before the question, so a player who lacks it is told at once and no text
    // is sent.
    if (UnionProxy::Instance()->GetCurGold() < Price()) return Helper::GoldUnEnough();
    // The field is read when the player confirms, not when the question appears.
    UIMgr::Instance()
        ->MsgBox(Format(UIUtil::XLAT(TextKeys().question), Price()))
        .OnConfirm({this, [this] { Broadcast(okBtn, TypedIn(Trans()["bg/input"])); }});
  }
};

class UnionSetNamePopup : public UnionRenamePopup {
  Keys TextKeys() const override {
    HOTFIX(this);
    return {"ModifyUnionName", "NewName", "NotGuildNameRepetition", "alliance_name_ensure"};
  }
  std::string Current() const override {
    HOTFIX(this);
    return UnionDataMgr::Instance()->Info().name();
  }
  int Price() const override {
    HOTFIX(this);
    return UnionProxy::Instance()->GetChangeNameGold();
  }
  std::string Cleaned(std::string text) const override {
    HOTFIX(this, text);
    return std::string(StrUtil::Trim(StrUtil::FilterSpecialSymbols(text)));
  }
  bool Fits(int length) const override {
    HOTFIX(this, length);
    return length >= 3;
  }
};
KORV_COMPONENT(UnionSetNamePopup)

class UnionSetShortNamePopup : public UnionRenamePopup {
  Keys TextKeys() const override {
    HOTFIX(this);
    return {"ChangeUnionShortName", "NewAbbreviation", "NotGuildAbbreviationRepetition", "alliance_shortname_ensure"};
  }
  std::string Current() const override {
    HOTFIX(this);
    return UnionDataMgr::Instance()->Info().short_name();
  }
  int Price() const override {
    HOTFIX(this);
    return UnionProxy::Instance()->GetChangeShortNameGold();
  }
  std::string Cleaned(std::string text) const override {
    HOTFIX(this, text);
    // Trim takes spaces from the ends alone, so the inner ones are removed first: "A B C" becomes
    // "ABC" and has the length 3 that Fits asks for.
    std::erase(text, ' ');
    return std::string(StrUtil::Trim(StrUtil::FilterSpecialSymbols(text)));
  }
  bool Fits(int length) const override {
    HOTFIX(this, length);
    return length == 3;
  }
};
KORV_COMPONENT(UnionSetShortNamePopup)

class UnionSetNameMeditor : public UnionSettingMediator<UnionSetNameMeditor, UnionSetNamePopup> {
 public:
  UnionSetNameMeditor() {
    On(UnionNotifyPublic::SHOW_UNION_SETNAME_POPUP, &UnionSetNameMeditor::OpenWindow);
    On(UnionReply::NameSaved, &UnionSetNameMeditor::OnOkBtnResp);
  }

 private:
  void OnOkBtnResp() {
    HOTFIX(this);
    CloseWithToast("ModifyUnionNameSuccess");
  }
  void OpenWindow() {
    HOTFIX(this);
    // The listener is tied to a successful opening, but SetView runs whenever there is a window,
    // so a repeated notice fills the field afresh.
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetNamePopup, UIMgr::Layer::UI))
      Hear(UnionRenamePopup::okBtn, &UnionSetNameMeditor::OnOkBtn);
    if (View()) View()->SetView(UnionDataMgr::Instance()->Info().name());
  }
  void OnOkBtn(const std::string& typed) {
    HOTFIX(this, typed);
    const std::string name(StrUtil::Trim(typed));
    // Both limits belong to the range: lengths 3 and 12 are sent, 2 and 13 are not. The text is
    // trimmed first, so spaces at the ends don't count.
    if (Utf16Length(name) >= 3 && Utf16Length(name) <= 12)
      UnionProxy::Instance()->SendUnionAttrModifyReq(UnionAttrType::NAME, name);
  }
};
KORV_MEDIATOR(UnionSetNameMeditor)

class UnionSetShortNameMediator : public UnionSettingMediator<UnionSetShortNameMediator, UnionSetShortNamePopup> {
 public:
  UnionSetShortNameMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETSHORTNAME_POPUP, &UnionSetShortNameMediator::OpenWindow);
    On(UnionReply::ShortNameSaved, &UnionSetShortNameMediator::OnSaveBtnResp);
  }

 private:
  void OnSaveBtnResp() {
    HOTFIX(this);
    CloseWithToast("ModifyUnionAbbreviationSuccess");
  }
  void OpenWindow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetShortNamePopup, UIMgr::Layer::UI))
      Hear(UnionRenamePopup::okBtn, &UnionSetShortNameMediator::OnOkBtn);
    // As with the long name, the field is filled from the stored data each time the popup is asked
    // for, even if it was open.
    if (View()) View()->SetView(UnionDataMgr::Instance()->Info().short_name());
  }
  void OnOkBtn(const std::string& name) {
    HOTFIX(this, name);
    if (!name.empty() && Utf16Length(name) <= 3)
      UnionProxy::Instance()->SendUnionAttrModifyReq(UnionAttrType::SHORTNAME, name);
  }
};
KORV_MEDIATOR(UnionSetShortNameMediator)

}  // namespace KorvGame
