#pragma once
// Opens the picker of faces, below a chat's input bar.

#include "ui/WindowMediator.h"

namespace KorvGame {

class ChatExPageBase;

class ChatExtendWindow : public UIPopup {
 public:
  void OnInit() override;
  void Updated() override;
  void OnPreClose() override;
  void InitView();

 private:
  std::shared_ptr<ChatExPageBase> mExFace;
};

class ChatExtendMediator : public WindowMediator<ChatExtendMediator, ChatExtendWindow> {
 public:
  bool OpenWindow();  // false when nothing was opened
};

}  // namespace KorvGame
