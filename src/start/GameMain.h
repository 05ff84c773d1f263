#pragma once
// Where the game begins: a component of the first scene that lives as long as the process. It settles what the build is
// told, starts the platform's services and the way into the game, and afterwards moves on what needs every frame.

#include "core/AppMode.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "util/Hotfix.h"

namespace KorvGame {

class GameMain : public Component {
 public:
  static bool UseHotFix();
  static AppMode GameMode();
  static bool UseInternal();  // purchases are test requests, and some buttons are there that players don't see

  void Created() override;
  void Started() override;
  void Updated() override;
  void Focused(bool focused) override;
  void Quitting() override;

 private:
  void InitGameSet();
  Routine PlayStartMoice();
  static void GameStart();
  void ClickEscapeBtn();

  static constexpr double _maxFocusTime = 300;
  static inline double _focusTime = 0;  // when the application last lost the focus
  static inline bool useHotFix_ = false, useInternal_ = false;
  bool isBack_ = false;  // the back key went down in this frame
};

// Keeps its object when the scene changes.
class KeepAcrossLoads : public Component {
 public:
  void Created() override;
};

}  // namespace KorvGame
