/*
 * Sorts touches between the interface and the scene and hands those meant for the scene to
 * GameCameraMgr. Created finds the cameras and recognisers, Enabled hooks up the gesture handlers
 * and the touch filter, and Disabled takes them off again. A touch first has to pass
 * ShouldProcessTouch; the tap, drag and pinch handlers then apply their own tests before they pass
 * a gesture on. LateUpdated measures the scene camera's speed and gives GameCameraMgr its turn.
 */
#include "camera/GameCamera.h"

#include "camera/GameCameraMgr.h"
#include "engine/Clock.h"
#include "engine/Touch.h"
#include "scenes/FromAbove.h"
#include "ui/UIMgr.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_COMPONENT(GameCamera)

namespace {

// What the guide points at lets taps through to the scene, and nothing else.
bool Blocks(Vec2 point, bool isCheckGuide, auto&& isHit) {
  // With isCheckGuide a hit on the guide leaves the point free without asking isHit; otherwise the
  // guide itself blocks. Taps are tested with true, the starts of drags and pinches with false.
  return TouchSystem::Hit(point, "Guide") ? !isCheckGuide : bool(isHit());
}

}  // namespace

// ---- the rig ----

void GameCamera::Created() {
  HOTFIX(this);
  // The order matters: InitRecognizer gives the SceneCamera found here to the tap recogniser that
  // InitComponent gets.
  InitCamera();
  InitComponent();
  InitRecognizer();
  GameCameraMgr::Instance()->Start();
  _onLastClickTime = Engine::Clock::RealTime();
}

Camera* GameCamera::GetCamera(const std::string& cameraName) {
  HOTFIX(this, cameraName);
  if (SceneObject* child = Object()->Find(cameraName)) return child->Get<Camera>();
  Debuger::Log("Can't Find Transform" + cameraName);
  return nullptr;
}

void GameCamera::InitCamera() {
  HOTFIX(this);
  Camera *scene = GetCamera("SceneCamera"), *interface = UIMgr::Instance()->GetUICamera();
  if (scene && interface)
    SceneCamera = scene, FrameCamera = GameCameraMgr::FrameCamera, _uiCamera = interface;
  else
    Debuger::LogError("UICamera & SceneCamera & FrameCamera & ModelCamera Not Find");
  if (SceneCamera) _lastCameraPos = SceneCamera->Object()->Position();
}

void GameCamera::InitComponent() {
  HOTFIX(this);
  _tapRecognizer = ComUtil::GetSafeComponent<TapRecognizer>(Object());
  _dragRecognizer = ComUtil::GetSafeComponent<DragRecognizer>(Object());
  _pinchRecognizer = ComUtil::GetSafeComponent<PinchRecognizer>(Object());
}

void GameCamera::InitRecognizer() {
  HOTFIX(this);
  if (_tapRecognizer) _tapRecognizer->camera = SceneCamera;
}

void GameCamera::Enabled() {
  HOTFIX(this);
  // Makes the next tap a first one: measured from -1 at least one second has passed, more than the
  // 0.3 of a double tap.
  _lastTapTime = -1;
  AddEvent();
}
void GameCamera::Disabled() {
  HOTFIX(this);
  RemoveEvent();
}

void GameCamera::AddEvent() {
  HOTFIX(this);
  if (!_tapRecognizer || !_dragRecognizer || !_pinchRecognizer) return;
  _tapRecognizer->onGesture.Add(&GameCamera::OnTapEvent);
  _dragRecognizer->onGesture.Add(&GameCamera::OnDragEvent);
  _pinchRecognizer->onGesture.Add(&GameCamera::OnPinchEvent);
  Gestures::AddFilter(&GameCamera::ShouldProcessTouch);
}

// The recognisers go with the rig; the filter would stay.
void GameCamera::RemoveEvent() {
  HOTFIX(this);
  Gestures::RemoveFilter(&GameCamera::ShouldProcessTouch);
  if (!_tapRecognizer || !_dragRecognizer || !_pinchRecognizer) return;
  _tapRecognizer->onGesture.Remove(&GameCamera::OnTapEvent);
  _dragRecognizer->onGesture.Remove(&GameCamera::OnDragEvent);
  _pinchRecognizer->onGesture.Remove(&GameCamera::OnPinchEvent);
}

void GameCamera::LateUpdated() {
  HOTFIX(this);
  // Measured before the manager's turn, so the speed includes what the manager moved in the frame
  // before.
  CalculateCameraSpeed();
  GameCameraMgr::Instance()->LateUpdate();
}

void GameCamera::CalculateCameraSpeed() {
  HOTFIX();
  const float seconds = Engine::Clock::TrueFrameTime();
  // A frame without time would divide by zero. _lastCameraPos is left alone then, so the movement
  // counts in the next measured frame. Two units in 0.05 seconds give 40.
  if (!SceneCamera || seconds <= 0) return;
  const Vec3 now = SceneCamera->Object()->Position();
  CameraSpeed = (now - _lastCameraPos).Length() / seconds;
  _lastCameraPos = now;
}

float GameCamera::Radius() {
  HOTFIX();
  if (!SceneCamera) return 0;
  const float high = SceneCamera->Size() * _radiusRatio;
  return std::hypot(high, high * SceneCamera->Aspect() * _radiusRatio);
}

// ---- whose a touch is ----

bool GameCamera::ShouldProcessTouch(int fingerIndex, Vec2 point) {
  HOTFIX(fingerIndex, point);
  return _uiCamera && !IsUIEvent(point, true);
}

bool GameCamera::IsUIEvent(Vec2 point, bool isCheckGuide) {
  HOTFIX(point, isCheckGuide);
  return _uiCamera && Blocks(point, isCheckGuide, [&] { return TouchSystem::Hit(point, "UI"); });
}

bool GameCamera::IsFrameEvent(Vec2 point, bool isCheckGuide) {
  HOTFIX(point, isCheckGuide);
  return FrameCamera && Blocks(point, isCheckGuide, [&] { return FrameCamera->Pick(point, "Frame"); });
}

bool GameCamera::IsPlaceEvent(Vec2 point) {
  HOTFIX(point);
  return _uiCamera && TouchSystem::Hit(point, "Place");
}

// Like a button, what stands in the scene hears a double tap once: the second would close what the first has opened.
bool GameCamera::IsSecondTap(const Gesture& gesture) {
  HOTFIX(gesture);
  constexpr double kDoubleTap = 0.3;  // seconds
  constexpr float kSamePlace = 40;    // units
  // Both exchanges run before any return, so a tap is measured against the one just before, even a
  // refused one: of three taps on the same thing, 0.2 seconds apart, only the first counts.
  const double now = Engine::Clock::RealTime(), since = now - std::exchange(_lastTapTime, now);
  const Gesture before = std::exchange(_lastTap, gesture);
  if (since > kDoubleTap || (gesture.position - before.position).Length() > kSamePlace * Engine::Screen::UnitPixels())
    return false;
  // What lies there only since the first has moved the camera, or led into a land, gets no tap either.
  return before.hit.SameAs(gesture.hit) || !(before.hit == SceneCamera->Pick(before.position));
}

void GameCamera::OnTapEvent(const Gesture& gesture) {
  HOTFIX(gesture);
  const Vec2 p = gesture.position;
  // IsSecondTap stands last because it records the tap: one that the interface took must not
  // become the first of a pair.
  if (!IsCanTap || IsUIEvent(p, true) || IsFrameEvent(p, true) || IsPlaceEvent(p) || IsSecondTap(gesture)) return;
  if (Above::NewbieGuideDataMgr::IsShowMask()) {
    const double now = Engine::Clock::RealTime();
    // Only a tap that is let through restarts the wait, so constant tapping under the mask cannot
    // put the next one off for ever.
    if (now - _onLastClickTime <= _intervalTime) return;
    _onLastClickTime = now;
  }
  GameCameraMgr::Instance()->OnTapEvent(gesture);
}

// A gesture stays with whom it began, wherever the fingers go, and its end always counts.
bool GameCamera::IsForScene(const Gesture& gesture, bool isAllowed) {
  HOTFIX(gesture, isAllowed);
  // Comes before the other tests, so that an end arrives even when dragging was forbidden or the
  // mask came up meanwhile. GameCameraMgr can therefore get an end without its start.
  if (gesture.phase == Gesture::Phase::Ended) return true;
  if (!isAllowed || Above::NewbieGuideDataMgr::IsShowMask()) return false;
  const Vec2 p = gesture.position;
  return gesture.phase == Gesture::Phase::Updated || !(IsUIEvent(p, false) || IsFrameEvent(p, false));
}

void GameCamera::OnDragEvent(const Gesture& gesture) {
  HOTFIX(gesture);
  if (IsForScene(gesture, IsCanDrag)) GameCameraMgr::Instance()->OnDragEvent(gesture);
}

void GameCamera::OnPinchEvent(const Gesture& gesture) {
  HOTFIX(gesture);
  // Only the start of a pinch is refused over a place; a drag may begin there.
  if (gesture.phase == Gesture::Phase::Started && IsPlaceEvent(gesture.position)) return;
  if (IsForScene(gesture, IsCanPinch)) GameCameraMgr::Instance()->OnPinchEvent(gesture);
}

}  // namespace KorvGame
