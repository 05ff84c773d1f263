#pragma once
// A small model that hangs under an anchor: a name plate, a shield, an effect. It comes from the entities' pool when
// its template has loaded, and never comes once it was released or asked for anew.

#include <string>

#include "engine/SceneParts.h"

namespace KorvGame::Map {

class MapPiece : public Bindable {
 public:
  static constexpr int kTextOrder = 3;  // texts lie over all plates

  // Takes the place of the one before. "shown" may run inside the call. Nothing happens without an anchor.
  void Load(const std::string& path, SceneObject* anchor, Action shown = {});
  void Release();

  SceneObject* Object() const;                     // none until it is there
  SceneObject* Find(std::string_view path) const;  // below it
  SceneText* Text(std::string_view path) const;    // put over the plates

 private:
  Ref<SceneObject> object_;
  int ticket_ = 0;
};

// Nothing for a node that the model lacks.
void SetShown(SceneObject* node, bool isShown);

}  // namespace KorvGame::Map
