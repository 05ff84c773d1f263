#pragma once
// Tabs, day buttons, filter marks: of a fixed group of objects one is the current one.
//
//   tabs = std::make_unique<CheckBox>(std::vector{week, month}, CheckBox::OnActiveChange{this, &RankWindow::ShowTab});
//   tabs->Active(month);

#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame {

class CheckBox {
 public:
  using OnActiveChange = Delegate<void(SceneObject*, bool active)>;

  // Without a function the objects themselves are switched on and off. breakSameClick: to choose the current one again
  // does nothing.
  explicit CheckBox(const std::vector<SceneObject*>& gameObjects, OnActiveChange func = {}, bool breakSameClick = true);

  void Active(SceneObject* obj);
  void DeatciveAll();  // the current one stays the current one

  OnActiveChange DeactiveFuncOverride;
  Ref<SceneObject> last, cur;

 private:
  void Switch(SceneObject* object, bool on);
  std::vector<Ref<SceneObject>> _gameObjects;
  bool _breakSameClick;
};

}  // namespace KorvGame
