#pragma once
// Asks who shall read a report: the alliance, or for gold the whole kingdom.

#include "model/social/MailBase.h"
#include "ui/UIBase.h"

namespace KorvGame {

class MailShareSubEnsurePopup : public UIPopup {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/MailSystem/MailShareSubEnsure Popup";

  void OnInit() override;
  void SetMailData(const MailBasePtr& vo);

 private:
  void OnConfirm();

  MailBasePtr _vo;
  int _cost = 500;
};

}  // namespace KorvGame
