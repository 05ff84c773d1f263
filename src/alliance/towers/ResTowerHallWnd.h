#pragma once
// A tower's tax, and for the leader of its holders the door to sharing it out.

#include "alliance/towers/ResTowerWindows.h"
#include "model/player/ItemBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

namespace PB::Proto {
class ResTowerTaxResp;
}

class ResTowerHallWnd : public ResTowerPage {
 public:
  static constexpr std::string_view todayLabel = "detail/todayLabel", todayNumLabel = "detail/todayNumLabel",
                                    yesterdayLabel = "detail/yesterdayLabel",
                                    yesterdayNumLabel = "detail/yesterdayNumLabel", canLabel = "detail/canLabel",
                                    canNumLabel = "detail/canNumLabel", resTypeTxt = "resTypeTxt",
                                    NameLabel = "Top/NameLabel", allotBtn = "allotBtn", descLabel = "sv/descLabel",
                                    descTitle = "descTtile", sv = "sv";

  void OnInit() override;
  void Started() override;
  void InitView(const PB::Proto::ResTowerTaxResp& resp);
};

class ResTowerHallMediator : public WindowMediator<ResTowerHallMediator, ResTowerHallWnd> {
 public:
  ResTowerHallMediator();

  // As the reply said that opened the window.
  KORV_READER(std::optional<ItemBase>, Itembase, _itembase)
  KORV_READER(int, TotalNum, _totalNum)  // what there is to share out
  std::string ResIcon() const;

  void OpenWindow();

 private:
  void _rOpen(const PB::Proto::ResTowerTaxResp& resp);

  std::optional<ItemBase> _itembase;
  int _totalNum = 0;
};

}  // namespace KorvGame
