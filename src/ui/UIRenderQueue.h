#pragma once
// On an effect or a model inside a window: draws it right after one of the window's widgets, and so below what comes
// later.

#include <climits>

#include "engine/Widget.h"
#include "util/Hotfix.h"

namespace KorvGame {

class UIRenderQueue : public Component, public PanelFollower {
 public:
  enum ChangeType { Single = 0, Multi = 1 };  // what stands on this object, or also what is below it
  ChangeType TargetType = Single;
  Ref<Panel> TargetPanel;  // the nearest one above, when empty
  Ref<Widget> TargetWidget;
  int _lasetQueue = INT_MIN;  // its place in the panel's drawing order

  void OnReSet();  // behind the others that follow the same widget; also after a new target was written

  Widget* FollowedWidget() const override {
    HOTFIX(this);
    return TargetWidget.Get();
  }
  SceneObject* FollowerObject() const override {
    HOTFIX(this);
    return Object();
  }
  bool BringsChildren() const override {
    HOTFIX(this);
    return TargetType == Multi;
  }
  void SetQueue(int queue) override;

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Settings(Fields& fields) override;

 private:
  Ref<Panel> joined_;
};

}  // namespace KorvGame
