#pragma once
// Bars with up to three texts: heads of lists and reports, and their rows.

#include <string>

#include "engine/Text.h"

namespace KorvGame {

class CommonHeadBar : public Component {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/CommonHeadBar";
  Ref<Label> left, center, right;

  virtual void Set(const std::string& _left, const std::string& _center, const std::string& _right);  // empty: hidden
  void Prepared() override;
};

class CommonChildBar : public CommonHeadBar {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/CommonChildBar";
  static constexpr const char* Di20 = "TY_MailDiTiao02";  // of even rows
  static constexpr const char* Di21 = "TY_MailDiTiao03";
  Ref<Sprite> BaseBg;

  void SetBaseSprite(int n);
  void Prepared() override;
};

}  // namespace KorvGame
