// The notice for members, and the declaration for everybody.

#include "alliance/manage/UnionSettingMediator.h"
#include "engine/Touch.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {
namespace {

// The last gate before the server for both texts. Blanks at the ends are cut before measuring, and
// a text that is empty or longer than 300 UTF-16 units is not sent; the popup then stays open,
// since only the server's answer closes it. A character outside the basic plane counts as two, so
// 150 of them fill the limit.
void SendUnionText(UnionAttrType::Type type, const std::string& typed) {
  constexpr int kLongest = 300;
  const std::string text(StrUtil::Trim(typed));
  if (!text.empty() && Utf16Length(text) <= kLongest) UnionProxy::Instance()->SendUnionAttrModifyReq(type, text);
}

}  // namespace

// Shows its text locked until Edit is pressed.
class UnionTextPopup : public Mediated<UIPopup> {
 public:
  // Declared in the shared base, so both mediators listen for the same notice, each on its own
  // popup. The name is also the button's path.
  static constexpr Notice<std::string> saveButton{"secondBgSprite/saveButton"};

  // Serves for the server's text and for what is being typed, so both pass the same filter. It
  // leaves the lock as it is.
  void SetView(const std::string& text) {
    HOTFIX(this, text);
    Retype(Trans()[input], StrUtil::FilterSpecialSymbols(text));
  }
  // The field and the Save button are switched together: while the field takes no taps there is
  // nothing to save.
  void EnableEdit(bool isUnlocked) {
    HOTFIX(this, isUnlocked);
    UIUtil::SetBoxCollider(Trans()[input].gameObject(), isUnlocked);
    UIUtil::SetBtnGray(Trans()[saveButton.name], !isUnlocked);
  }

 protected:
  static constexpr const char* input = "secondBgSprite/input";

  // To be called from a derived popup's OnInit. It wires the buttons and ends with the lock on, so
  // a new popup starts read-only.
  void InitText(const char* titleKey, CaptionStyle buttons) {
    HOTFIX(this, titleKey, buttons);
    Caption(Trans()["secondBgSprite/title"], titleKey, CaptionStyle::Bold);
    Caption(Trans()[saveButton.name], "Save", buttons);
    Caption(Trans()["secondBgSprite/editButton"], "Edit", buttons);
    Trans()[saveButton.name].SetOnClick({this, [this] { Broadcast(saveButton, TypedIn(Trans()[input])); }});
    Trans()["secondBgSprite/editButton"].SetOnClick({this, &UnionTextPopup::OnEdit});
    Trans()[input].SetInputOnChange({this, &UnionTextPopup::OnChange});
    EnableEdit(false);
  }

 private:
  void OnEdit() {
    HOTFIX(this);
    EnableEdit(true);
    // Selects the field straight after unlocking it, which spares the player a second tap.
    Engine::TouchSystem::Select(Trans()[input].gameObject());
  }
  void OnChange() {
    HOTFIX(this);
    // Filters first and then reads the field again, so the test below sees the text that is left.
    // Input made only of forbidden symbols thus counts as empty and greys Save.
    SetView(TypedIn(Trans()[input]));
    // Trimmed only for the test: three blanks stay in the field but keep Save grey. The blanks
    // themselves are cut in SendUnionText.
    UIUtil::SetBtnGray(Trans()[saveButton.name], StrUtil::Trim(TypedIn(Trans()[input])).empty());
  }
};

class UnionSetAnnouncementPopup : public UnionTextPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitText("AmendmentUnionNotice", CaptionStyle::Bold);
    Caption(Trans()["secondBgSprite/noticeLbl"], "UnionAnnouncementNum");
    if (Input* field = Trans()[input].input()) field->SetPlaceholder(UIUtil::XLAT("NoAnnouncement"));
    // This popup fetches its own text once, when it is set up, which is why its mediator has no
    // SetView call after opening.
    SetView(UnionDataMgr::Instance()->Info().announce());
  }
};
KORV_COMPONENT(UnionSetAnnouncementPopup)

class UnionSetDeclarationPopup : public UnionTextPopup {
 public:
  // Sets no text; the mediator supplies it after opening.
  void OnInit() override {
    HOTFIX(this);
    InitText("RevisionUnionDeclaration", CaptionStyle::BoldCapitals);
  }
};
KORV_COMPONENT(UnionSetDeclarationPopup)

class UnionSetAnnouncementMediator
    : public UnionSettingMediator<UnionSetAnnouncementMediator, UnionSetAnnouncementPopup> {
 public:
  UnionSetAnnouncementMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETANNOUNCEMENT_POPUP,
       &UnionSetAnnouncementMediator::OpenUnionSetAnnouncementPopup);
    On(UnionReply::AnnouncementSaved, &UnionSetAnnouncementMediator::OnSaveBtnResp);
  }

 private:
  void OnSaveBtnResp() {
    HOTFIX(this);
    CloseWithToast("AmendmentUnionNoticeSuccess");
  }
  void OpenUnionSetAnnouncementPopup() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetAnnouncementPopup, UIMgr::Layer::UI))
      Hear(UnionTextPopup::saveButton, &UnionSetAnnouncementMediator::OnSaveBtn);
  }
  void OnSaveBtn(const std::string& text) {
    HOTFIX(this, text);
    // The text is passed on raw, since SendUnionText does the trimming and the length check.
    SendUnionText(UnionAttrType::ANNOUNCEMENT, text);
  }
};
KORV_MEDIATOR(UnionSetAnnouncementMediator)

class UnionSetDeclarationMediator : public UnionSettingMediator<UnionSetDeclarationMediator, UnionSetDeclarationPopup> {
 public:
  UnionSetDeclarationMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SETDECLARATION_POPUP, &UnionSetDeclarationMediator::OpenUnionSetDeclarationPopup);
    On(UnionReply::DeclarationSaved, &UnionSetDeclarationMediator::OnSaveBtnResp);
  }

 private:
  void OnSaveBtnResp() {
    HOTFIX(this);
    CloseWithToast("RevisionUnionDeclarationSuccess");
  }
  void OpenUnionSetDeclarationPopup() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::UnionSetDeclarationPopup, UIMgr::Layer::UI))
      Hear(UnionTextPopup::saveButton, &UnionSetDeclarationMediator::OnSaveBtn);
    // Runs on each request to open, so a popup that is already there has its field replaced by the
    // stored declaration, including anything typed but not saved.
    if (View()) View()->SetView(UnionDataMgr::Instance()->Info().bugle());
  }
  void OnSaveBtn(const std::string& text) {
    HOTFIX(this, text);
    SendUnionText(UnionAttrType::BUGLE, text);
  }
};
KORV_MEDIATOR(UnionSetDeclarationMediator)

}  // namespace KorvGame
