#pragma once
// The player's kingdom is closed: how long still, and the way out of the game. There is no other.

#include <string>

#include "core/Mediator.h"
#include "ui/UIBase.h"

namespace KorvGame {

class ServerMaintenanceWindow : public UIPopup {
 public:
  static constexpr const char* TitleLabel = "SprBg/Title";
  static constexpr const char* DescLabel = "SprBg/Desc";
  static constexpr const char* ConfirmBtn = "SprBg/ConfirmBtn";
  static constexpr const char* ConfirmLabel = "SprBg/ConfirmBtn/Label";

  void OnInit() override;
  void OnInitEvent() override;
  void OnPreClose() override;
  void OnMaskClick() override;
  void InitView(int seconds);

 private:
  void OnSecond(int serverTime);
  void OnConfirm();
  int _time = 0;  // shown at the next tick
  std::string _remainTime;
};

class ServerMaintenanceMediator : public BaseMediator<ServerMaintenanceMediator, ServerMaintenanceWindow> {
 public:
  ServerMaintenanceMediator();

 private:
  void HandleShow(int seconds);
  void OnPreClose();
};

}  // namespace KorvGame
