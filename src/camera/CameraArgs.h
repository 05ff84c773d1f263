#pragma once
// How the scene camera feels. Zooms are half the height that it sees, in world units; smoothing times are seconds.

#include "util/Hotfix.h"

namespace KorvGame {

struct CameraArgs {
  static inline float BoundBuffer = 0;  // how far inside the boundary it comes to rest
  static inline float DragSmoothFactor = 0.001f;
  static inline float InertiaSmoothFactor = 0.01f;
  static inline float FocusSmoothFactor = 0.3f;  // on the way to a target, and back from the map's edge
  static inline float InertiaDamp = 0.85f;       // what each frame of a glide leaves of its speed
  // These three are each scene's own.
  static inline float DefaultZoomSize = 10;
  static inline float MaxZoomSize = 12;
  static inline float MinZoomSize = 5;
  static inline float ZoomBuffer = 1;  // how far fingers may go beyond them, until they lift
  static inline float ZoomSpeed = 40;  // units a second at most
  static inline float ZoomSmoothFactor = 0.1f;
  static inline float BufferSmoothFactor = 0.2f;  // back from beyond a limit

  static float MaxZoomBuffer() {
    HOTFIX();
    return MaxZoomSize + ZoomBuffer;
  }
  static float MinZoomBuffer() {
    HOTFIX();
    return MinZoomSize - ZoomBuffer;
  }
};

}  // namespace KorvGame
