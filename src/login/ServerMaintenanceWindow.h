#pragma once
// The player's kingdom is closed: how long still, and the way out of the game. There is no other.

#include <string>

#include "core/Mediator.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class ServerMaintenanceWindow : public Mediated<UIPopup> {
 public:
  static constexpr const char* TitleLabel = "SprBg/Title";
  static constexpr const char* DescLabel = "SprBg/Desc";
  static constexpr const char* ConfirmBtn = "SprBg/ConfirmBtn";
  static constexpr const char* ConfirmLabel = "SprBg/ConfirmBtn/Label";

  void OnInit() override;
  void OnInitEvent() override;
  void OnMaskClick() override;
  void InitView(int seconds);

 private:
  void OnSecond(int left);
  void OnConfirm();
  Countdown _time;
  std::string _remainTime;
};

class ServerMaintenanceMediator : public WindowMediator<ServerMaintenanceMediator, ServerMaintenanceWindow> {
 public:
  ServerMaintenanceMediator();

 private:
  void HandleShow(int seconds);
};

}  // namespace KorvGame
