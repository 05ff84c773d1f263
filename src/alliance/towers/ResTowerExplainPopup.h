#pragma once

#include "ui/UIBase.h"

namespace KorvGame {

// The three states of a tower, and how long it must be held.
class ResTowerExplainPopup : public UIPopup {
 public:
  static constexpr std::string_view Title = "Bg/Title/Label", Table = "Bg/Content/ScrollView/table",
                                    Pro = "Bg/Content/ScrollView/table/protect",
                                    Fight = "Bg/Content/ScrollView/table/fight",
                                    Allot = "Bg/Content/ScrollView/table/allot",
                                    SheetView = "Bg/Content/ScrollView/table/Container/sheetView",
                                    rule = "Bg/Content/ScrollView/table/Container/rule";

  void SetResTowerExplain();

 private:
  static std::vector<std::vector<std::string>> HoldingTimes();
};

}  // namespace KorvGame
