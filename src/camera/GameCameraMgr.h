#pragma once
// The one controller of the scene's camera, in the city, on the map and in the stages: it follows the player's fingers,
// keeps to the scene's boundary, flies to targets, and tells the scenes of taps and slides.
//
//   GameCameraMgr::Instance()->OnClickEvent.Add({this, &CityMediator::OnClick});
//   GameCameraMgr::Instance()->MoveToBuilding(farm->Position, /*isSmoothTranslation=*/true);

#include "engine/Gesture.h"
#include "engine/SceneParts.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {

enum class TouchAction { None = 0, Tap = 1, Drag = 2, Pinch = 3 };

class GameCameraMgr : public Singleton<GameCameraMgr> {
 public:
  GameCameraMgr();
  void OnDestroy() override;

  Callbacks<Vec2, SceneObject*> OnClickEvent;  // the place on the screen in pixels; the object there, or none
  // With the camera's position. A slide is a drag with the glide after it, or a flight to a target.
  Callbacks<Vec3> OnSlideBgnEvent, OnSlideIngEvent, OnSlideEndEvent;
  Callbacks<> OnUpdateEvent;  // every frame, once the camera has moved

  // ---- by scenes, once they stand ----
  void Init();  // the limits of the scene that is shown; the stages do it for each of their two views
  void OpenWorldMapWindow(Vec3 center, Vec2 size);
  void CloseWorldMapWindow();
  void OpenGlobalWorldMapWindow(Vec3 center, Vec2 size);

  // ---- moves ----
  void SetTargetPosition(Vec3 target, bool isSmoothTranslation, bool lockInput);
  // moveEndEvent runs at the end of the next flight, once.
  void MoveToBuilding(Vec3 position, bool isSmoothTranslation, Action moveEndEvent = {});
  void MoveCityCamera(Vec3 position, float size);  // at once
  void JumpToPosition(Vec3 position);              // at once, seeing as much as it may
  // A close-up of a building in the city, which may show what lies beyond the boundary. RollBackBuilding returns to
  // where the player was before the first of several close-ups, and does nothing without one: so every window that
  // took one may call it however it is closed.
  void LookAtBuilding(Vec3 position, float size = 1);  // size: in ordinary houses
  void RollBackBuilding();
  std::optional<Vec3> PlaceBeforeCloseUp() const;  // none once the camera is back
  void StopSlideMove();
  void ClearTransition();

  bool IsTransition() const;  // it glides or flies
  KORV_READER(bool, IsInertiaMoving, _isInertiaMove)
  void SetIsInertiaMoving(bool value);
  KORV_READER(bool, IsFocusMoving, _isFocusMove)
  void SetIsFocusMoving(bool value);
  KORV_READER(Rect, Boundary, _boundary)  // what may be seen, where the scene has a boundary
  void SetBoundary(const Rect& value);
  void SetLockInput(bool value);  // true ends the drag or pinch that is going on

  // Followed while no glide or flight runs.
  KORV_PROPERTY(Ref<SceneObject>, FollowTrans, followTrans_)
  KORV_PROPERTY(Vec3, FollowOffset, followOffset_)

  // ---- between the scene, the screen and the interface ----
  Vec3 SizeToUIScale() const;                  // of interface parts that lie on the scene
  Vec3 WorldPosToUIPos(Vec3 point) const;      // where the interface has that point of the scene
  Vec3 ScreenPosToWorldPos(Vec3 point) const;  // pixels

  // ---- by the camera's rig, GameCamera ----
  void Start();
  void OnTapEvent(const Gesture& gesture);
  void OnDragEvent(const Gesture& gesture);
  void OnPinchEvent(const Gesture& gesture);
  void LateUpdate();

  static inline Ref<Camera> FrameCamera;  // draws the frame beside the game on wide screens; none elsewhere
  static void SetFrameCamera(Camera* camera);

 private:
  void InitStage();
  void BeginZoom();
  void UseBoundary(const Rect& boundary);
  void RebuildCameraPositionBoundary();
  void MeasureUnit();
  Vec3 CameraPosition() const;
  void Place(Vec3 position);  // wherever that is; the camera keeps its depth
  void SetCameraPosition(Vec3 position, bool isEvent);
  Vec3 Ease(Vec3 from, Vec3 to, float time);  // this frame's step
  float Zoom() const;
  void SetCameraSize(float size);
  void Rest();
  void LookAtFollow();
  void UpdateZoom();
  void UpdateMove();
  void InertiaMove();
  void FocusMove();
  void LockGesture(bool isLock);
  void OnSlideBgn();
  void OnSlideIng();
  void OnSlideEnd();
  void OnBuildMoveEnd();

  Action OnBuildMoveEndEvent;
  Ref<SceneObject> followTrans_;
  Vec3 followOffset_;
  TouchAction _lastAction = TouchAction::None;
  Ref<SceneObject> _cacheSceneTrans;
  bool _isInit = false, _gestureEvent = false;
  Rect _boundary, _innerBound, _outerBound;
  bool _useBoundary = false;
  Vec3 _targetPosition, _lastDragPosition, _curDragPosition;
  Vec2 _moveUnit;  // how far the camera goes for a pixel, at the zoom _originZoom
  Vec3 _cameraPreviousDrag, _cameraVelocity;
  Vec3 _oldPosition;  // before the close-up
  bool isCloseUp_ = false, isReturning_ = false, hadBoundary_ = false;
  bool _isDrag = false, _isInertiaMove = false, _isFocusMove = false, _isPinch = false;
  float _targetZoom = 0, _originZoom = 0, _zoomVelocity = 0;
};

}  // namespace KorvGame
