#pragma once
// Where a name is typed, the lord's or the lion's.

#include <string>

#include "model/military/TroopsInfo.h"
#include "player/ItemPrice.h"
#include "player/PlayerWindow.h"

namespace KorvGame {

class RenamePopup : public Mediated<UIPopup> {
 public:
  void OnInit() override;
  static bool MinNameValidate(const std::string& name);

 protected:
  virtual void OnInputNameChange() = 0;
  virtual void OnNameConfirmed(const std::string& name) = 0;  // it keeps the rules

  std::string Typed();  // without markup, and without blanks at its ends
  void CutTo(const std::string& name);
  void ShowPrice();

  ItemPrice price;

 private:
  void OnInputNameSubmit();
  void OnConfirmBtnClick();

  bool isName = false;
};

}  // namespace KorvGame
