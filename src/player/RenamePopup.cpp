/*
 * Runs the typing and confirming of a name, while derived popups decide what a change or a
 * confirmed name leads to. Typed cleans the input, OnInputNameSubmit writes the result back and
 * stores the verdict in isName, and the confirm button passes the name on only if that verdict is
 * good.
 */
#include "player/RenamePopup.h"

#include "login/RoleCreateMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

void RenamePopup::OnInit() {
  HOTFIX(this);
  Trans()["ConfirmBtn/ConfirmLbl"].SetText(UIUtil::XLAT("Confirm", true, true));
  Trans()["ChangeNameInput"].SetInputOnChange({this, &RenamePopup::OnInputNameChange});
  Trans()["ChangeNameInput"].SetInputOnSubmit({this, &RenamePopup::OnInputNameSubmit});
  Trans()["ConfirmBtn"].SetOnClick({this, &RenamePopup::OnConfirmBtnClick});
}

bool RenamePopup::MinNameValidate(const std::string& name) {
  HOTFIX(name);
  // At least three UTF-16 units: "ab" fails and "abc" passes. A character outside the basic plane
  // counts as two.
  return Utf16Length(name) > 2;
}

std::string RenamePopup::Typed() {
  HOTFIX(this);
  Input* input = Trans()["ChangeNameInput"].input();
  if (!input) return "";
  if (const std::string plain = StrUtil::FilterSpecialSymbols(input->Value()); plain != input->Value())
    input->SetSilently(plain);
  // Blanks are trimmed from the result only; the field keeps them until the name is submitted.
  return std::string(StrUtil::Trim(input->Value()));
}

void RenamePopup::CutTo(const std::string& name) {
  HOTFIX(this, name);
  ToastOfKey("GuildNameExceeds");
  if (Input* input = Trans()["ChangeNameInput"].input()) input->SetSilently(name);
}

void RenamePopup::ShowPrice() {
  HOTFIX(this);
  if (!price.IsKnown()) return;
  // The label and the gold price exclude each other: with one item held the label shows, with none
  // the price does.
  Trans()["ConfirmBtn/ConfirmLbl"].SetActiveSelf(price.Held() > 0);
  Trans()["ConfirmBtn/GoldSpr"].SetActiveSelf(price.Held() == 0);
  Trans()["ConfirmBtn/GoldSpr/GoldNumLbl"].SetText(std::to_string(price.Shown()));
}

void RenamePopup::OnInputNameSubmit() {
  HOTFIX(this);
  const std::string name = Typed();
  if (Input* input = Trans()["ChangeNameInput"].input()) input->SetSilently(name);
  isName = RoleCreateMgr::Instance()->Validate(name);
}

void RenamePopup::OnConfirmBtnClick() {
  HOTFIX(this);
  // Judges the text as it stands now, so isName can't be left from an earlier one.
  OnInputNameSubmit();
  if (isName) OnNameConfirmed(Typed());
}

}  // namespace KorvGame
