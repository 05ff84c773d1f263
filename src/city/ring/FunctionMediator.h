#pragma once

#include "model/city/CityEntityVO.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class FunctionWindow;

// Chooses the buttons of a building's ring, and sends what the pressed one stands for.
class FunctionMediator : public WindowMediator<FunctionMediator, FunctionWindow> {
 public:
  FunctionMediator();

 private:
  void HandleShowFunctionWindow(const CityEntityVOPtr& vo);
  void HandleHideFunctionWindow();
  void HandleFunctionSelect(const std::string& message);
  void InitItemView(const CityEntityVOPtr& vo);
  void AddEvent();
  void OnPreClose() override;
  void OnRemove() override;

  CityEntityVOPtr _vo;  // whose buttons were chosen last
};

}  // namespace KorvGame
