#pragma once
// The choice of a login endpoint.

#include <string>
#include <vector>

#include "core/Mediator.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class ServerListWindow : public Mediated<UIPopup> {
 public:
  static constexpr const char* ServerGrid = "ScrollView/Grid";
  static constexpr const char* ServerItem = "ScrollView/Grid/Item";

  void InitItem(const std::vector<std::string>& names);
};

// One endpoint's name, which becomes the current one when tapped.
class ServerListItem : public UIBase {
 public:
  static constexpr Notice<> ChangeCurrentServer{"ChangeCurrentServer"};  // client-wide
  static constexpr const char* ServerLabel = "ServerLabel";

  void OnInitEvent() override;
  void Init(const std::string& name);

 private:
  void OnClick();
  std::string serverName;
};

class ServerListMediator : public WindowMediator<ServerListMediator, ServerListWindow> {
 public:
  ServerListMediator();

 private:
  void HandleShow();
  void ChangeCurrentServer();
};

}  // namespace KorvGame
