#pragma once
// Lines of the windows that tell about buildings.

#include "ui/UIBase.h"

namespace KorvGame {

// One line of a building's details.
struct DetailData {
  std::string Content;  // finished, with its colours
  std::string Key;      // of an attribute: the help text may explain it
  bool IsAttr = false;
};

class DescriptionItem : public UIBase {
 public:
  static constexpr std::string_view ItemLabel = "ItemLabel";
  void InitView(const std::string& text);
};

class DetailMiniItem : public UIBase {
 public:
  static constexpr std::string_view leftLab = "leftLab", rightLab = "rightLab";
  void Set(const std::string& left, const std::string& center, const std::string& right);  // it has no middle
};

}  // namespace KorvGame
