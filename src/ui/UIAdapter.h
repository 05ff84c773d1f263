#pragma once
// On the interface's root: screens wider than a phone's show the game as a column in their middle, in a frame.

#include "engine/SceneParts.h"
#include "engine/Widget.h"
#include "util/Hotfix.h"

namespace KorvGame {

class UIAdapter : public Component {
 public:
  Ref<Camera> camera1;
  Ref<Engine::ScreenFit> m_UIRoot;

  void AdaptCamera();
  void Started() override {
    HOTFIX(this);
    AdaptCamera();
  }
  void Settings(Fields& fields) override;

 private:
  void OnFrameLoaded(class AssetResource& loaded);
};

}  // namespace KorvGame
