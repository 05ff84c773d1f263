#pragma once
// Between the scene and the screen. Cameras and what they see list themselves here while they live; the frame draws
// the scene beneath the interface.

#include <string_view>
#include <vector>

#include "engine/Canvas.h"

namespace KorvGame::Engine {

// A sprite, a text or a cloud of particles in the scene.
class SceneDrawable {
 public:
  SceneDrawable();
  SceneDrawable(const SceneDrawable&) = delete;
  virtual ~SceneDrawable();

  virtual const SceneObject* DrawnObject() const = 0;  // where it stands; none while there is nothing to draw
  virtual int SortingLayer() const { return 0; }       // see SortingLayerIndex
  virtual int SortingOrder() const { return 0; }       // within the layer; then the one further away goes first
  virtual bool IsSolid() const { return false; }       // faces the viewer however the object is turned
  virtual void DrawScene(Geometry& geometry) = 0;      // in the object's own units; kept until Redraw
  void Redraw();                                       // looks different now, or has another order

 private:
  friend class ScenePass;
  struct Kept;
  std::unique_ptr<Kept> kept_;
};

class SceneCamera {
 public:
  SceneCamera();
  SceneCamera(const SceneCamera&) = delete;
  virtual ~SceneCamera();

  virtual bool Look(View& view) const = 0;                   // false while switched off
  virtual int CameraDepth() const { return 0; }              // cameras draw from the lowest to the highest
  virtual Color Background() const { return {0, 0, 0, 0}; }  // alpha 0: draws over what is there
  virtual bool Sees(const SceneObject& object) const = 0;    // by the object's layer
};

// The place of a sorting layer among the others; unknown names share that of "Default".
int SortingLayerIndex(std::string_view name);

}  // namespace KorvGame::Engine
