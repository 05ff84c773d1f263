#pragma once
// Decoration of the map's ground: its models, and the copies of each that come and go as the camera moves.

#include <vector>

#include "engine/SceneParts.h"

namespace KorvGame {

// On each model.
class CONPrefab : public Component {
 public:
  int Layer = 0;
  int ID = 0;
  float TileCountX = 0, TileCountY = 0;  // how many tiles its picture covers
  Ref<ScenePicture> SprRenderer;

  void Prepared() override;
  void Settings(Fields& fields) override;
  virtual void CalculateTiles();
};

class TerrianPool {
 public:
  TerrianPool(SceneObject* model, int max, int id);
  TerrianPool(const TerrianPool&) = delete;
  ~TerrianPool();  // with all copies

  const int terrianId;  // its decoration

  SceneObject* Prototype() const;
  SceneObject* Allocate();  // shown, below the map's root; none once the prototype is gone
  void Release(SceneObject* copy);
  void ReleaseAll();
  void ClearInActiveLimit();
  void Clear();
  SceneObject* AddChild(SceneObject* parent);

 private:
  SceneObject* Copy(const SceneObject* of) const;  // hidden
  Ref<SceneObject> m_Prototype;
  std::vector<Ref<SceneObject>> m_InActivePool, m_ActivePool;  // the last one released is taken first
  int m_limitmax;
};

}  // namespace KorvGame
