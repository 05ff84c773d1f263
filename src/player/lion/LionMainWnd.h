#pragma once
// The lion's own window: its level, its three characters, and the ways to its skills and its name.

#include <map>

#include "core/OpenRequest.h"
#include "model/military/TroopsInfo.h"
#include "player/PlayerWindow.h"
#include "ui/UITransform.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class LionData;

class LionMainWnd : public PlayerPage {
 public:
  void OnInit() override;
  void OnCreate() override;
  void Refresh();
  void TurnModel(float dx);
  void RestModel();

 private:
  static constexpr int changeRolePropId = 1103075;
  static int CharacterOf(int key);

  void InitModel();
  void InitCharacters();
  void ShowExp(const LionData& lion);
  void ShowSkin();
  void ShowCharacters();
  void Select(int key);
  void OnSwitch(int key);
  void OnFreeExp();

  Ref<SceneObject> LionModel;
  std::map<int, UITransform> toggles, switchBtns;  // from 1: the last digit of their character
  int activeIndex = 0;
  OpenRequest freeExp;
};

class LionMainMediator : public WindowMediator<LionMainMediator, LionMainWnd> {
 public:
  LionMainMediator();
  void HideLion(bool hide) { HOTFIX(this, hide); }  // it is drawn on a picture, which other windows simply cover

 private:
  void OpenWindow();
  void RefreshView();
};

}  // namespace KorvGame
