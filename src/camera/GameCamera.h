#pragma once
// On the camera's rig of every scene: finds the cameras, keeps gestures from the scene that belong to the interface,
// and measures how fast the camera moves. What it knows belongs to the scene that is shown, and is asked for without
// it.

#include "engine/Gesture.h"
#include "engine/SceneParts.h"

namespace KorvGame {

class GameCamera : public Component {
 public:
  static inline Ref<Camera> SceneCamera;  // none between scenes
  static inline float CameraSpeed = 0;    // units a second
  static inline Ref<Camera> FrameCamera;
  static inline bool IsCanTap = true, IsCanDrag = true, IsCanPinch = true;
  static float Radius();  // how far from the camera things are near enough to be kept

  Camera* GetCamera(const std::string& cameraName);
  static bool IsUIEvent(Vec2 point, bool isCheckGuide);
  static bool IsFrameEvent(Vec2 point, bool isCheckGuide);
  static bool IsPlaceEvent(Vec2 point);
  static bool ShouldProcessTouch(int fingerIndex, Vec2 point);

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void LateUpdated() override;

 private:
  void InitCamera();
  void InitComponent();
  void InitRecognizer();
  void AddEvent();
  void RemoveEvent();
  static bool IsSecondTap(const Gesture& gesture);
  static bool IsForScene(const Gesture& gesture, bool isAllowed);
  static void OnTapEvent(const Gesture& gesture);
  static void OnDragEvent(const Gesture& gesture);
  static void OnPinchEvent(const Gesture& gesture);
  static void CalculateCameraSpeed();

  static constexpr float _radiusRatio = 2;
  static constexpr double _intervalTime = 1;  // seconds between taps while the guide covers the scene
  static inline double _onLastClickTime = 0;
  static inline Gesture _lastTap;
  static inline double _lastTapTime = -1;
  static inline Ref<Camera> _uiCamera;
  static inline Vec3 _lastCameraPos;
  static inline Ref<TapRecognizer> _tapRecognizer;
  static inline Ref<DragRecognizer> _dragRecognizer;
  static inline Ref<PinchRecognizer> _pinchRecognizer;
};

}  // namespace KorvGame
