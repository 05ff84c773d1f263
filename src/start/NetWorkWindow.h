#pragma once
// What the player sees of the network: a spinner while he waits, and the reconnection with a way out.

#include "ui/UIBase.h"

namespace KorvGame {

class NetWorkWindow : public UIBase {
 public:
  static constexpr const char* Waiting = "Waiting";
  static constexpr const char* Reconnect = "Reconnect";
  static constexpr const char* ReconnectContent = "Reconnect/Content";
  static constexpr const char* CancelBtn = "Reconnect/CancelBtn";
  static constexpr const char* CancelLabel = "Reconnect/CancelBtn/Label";
  static constexpr Notice<> OnCancelClick{"OnCancelClick"};

  void OnInit() override;
  void ShowWaiting();
  void HideWaiting();
  void ShowReconnect(int count);
  void HideReconnect();

 private:
  void Cancel();
  bool _isShowWaiting = false;
};

}  // namespace KorvGame
