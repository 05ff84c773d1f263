/*
 * Moves the active state within a group: Active switches the previous object off and then the
 * chosen one on, through the caller's function if there is one.
 */
#include "ui/CheckBox.h"

#include "util/Hotfix.h"

namespace KorvGame {

CheckBox::CheckBox(const std::vector<SceneObject*>& gameObjects, OnActiveChange func, bool breakSameClick)
    : DeactiveFuncOverride(std::move(func)),
      _gameObjects(gameObjects.begin(), gameObjects.end()),
      _breakSameClick(breakSameClick) {
  HOTFIX_CONSTRUCTED(this, gameObjects, func, breakSameClick);
}

void CheckBox::Switch(SceneObject* object, bool on) {
  HOTFIX(this, object, on);
  if (!object) return;
  if (DeactiveFuncOverride)
    DeactiveFuncOverride(object, on);
  else
    object->SetActive(on);
}

void CheckBox::Active(SceneObject* obj) {
  HOTFIX(this, obj);
  // At the first choice nothing came before, so the chosen object itself is switched off and then
  // on.
  if (!last) last = obj;
  if (cur && cur == obj && _breakSameClick) return;
  cur = obj;
  // Off comes before on. When the same object is chosen again, the reverse order would leave it
  // switched off.
  Switch(last.Get(), false);
  Switch(cur.Get(), true);
  last = cur;
}

void CheckBox::DeatciveAll() {
  HOTFIX(this);
  for (auto& object : _gameObjects) Switch(object.Get(), false);
}

}  // namespace KorvGame
