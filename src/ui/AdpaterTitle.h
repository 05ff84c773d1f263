#pragma once
// Titles between two ornaments, which share the room that the text leaves.

#include "ui/UIBase.h"

namespace KorvGame {

// The banner in a window: always as wide as a screen's frame, whatever the text.
class AdpaterTitle : public FindNoder {
 public:
  static constexpr const char* SpriteLeft = "SpriteLeft";
  static constexpr const char* SpriteRight = "SpriteRight";
  static constexpr const char* LabelTitle = "LabelTitle";

  void OnInit() override;
  void SetTitle(const std::string& txt);

 private:
  void OnLabelSizeChanged();
};

// The bar over a section: keeps the width that it has in its template.
class BTBAdapter : public FindNoder {
 public:
  int offsetX = 10;  // between the text and each ornament

  void OnInit() override;
  void CalcWidth();
  void SetTitle(const std::string& content, bool inverse);  // inverse: the ornaments point the other way

 private:
  int oriW = 0;
};

}  // namespace KorvGame
