#pragma once

#include "model/city/CityEntityVO.h"
#include "core/Mediator.h"

namespace KorvGame {

class FunctionWindow;

// Chooses the buttons of a building's ring, and sends what the pressed one stands for.
class FunctionMediator : public BaseMediator<FunctionMediator, FunctionWindow> {
 public:
  FunctionMediator();

 private:
  void HandleShowFunctionWindow(const CityEntityVOPtr& vo);
  void HandleHideFunctionWindow();
  void HandleFunctionSelect(const std::string& message);
  void InitItemView(const CityEntityVOPtr& vo);
  void AddEvent();
  void RemoveEvent();
  void OnCloseWin();

  CityEntityVOPtr _vo;  // whose buttons were chosen last
};

}  // namespace KorvGame
