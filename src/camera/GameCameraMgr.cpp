/*
 * Moves and zooms the camera of the shown scene, driven by gestures, by calls from other code and
 * by one step a frame. Start takes over a new scene's camera; Init or an Open call then sets
 * limits and, through BeginZoom, lets LateUpdate work. A drag moves the camera directly, while
 * pinches and smooth moves only set targets. LateUpdate eases towards these: first the zoom, on
 * which the bounds depend, then the place, then the way back from the edge. A glide and a flight
 * exclude each other, and both run only while _lastAction is Drag.
 */
#include "camera/GameCameraMgr.h"

#include "camera/CameraArgs.h"
#include "camera/FromAbove.h"
#include "camera/GameCamera.h"
#include "engine/App.h"
#include "engine/Clock.h"
#include "scenes/SceneMgr.h"
#include "ui/FromAbove.h"
#include "ui/UIMgr.h"
#include "util/BaseCalls.h"
#include "util/ComUtil.h"

namespace KorvGame {

KORV_FILLS(GameCameraMgr, RollBackBuilding)
KORV_FILLS(GameCameraMgr, SetFrameCamera)

using GameCameraMgrBase = Singleton<GameCameraMgr>;
KORV_BASE_CALL(GameCameraMgrBase, OnDestroy)

namespace {

// Negative, since a smaller size shows the scene closer: a spread of 10 lowers the target zoom by
// 0.5.
constexpr float kPinchZoom = -0.05f;  // a unit that the fingers part
constexpr float kCloseUp = 0.5f, kBelowBuilding = 0.8f;
constexpr Rect kCity{-17.5f, -10.24f, 35, 20.48f};
constexpr Vec3 kStagePlace{0, 0, -70};

float Squared(Vec3 v) {
  return v.x * v.x + v.y * v.y + v.z * v.z;
}
// The limit applies to the squared distance, so it is about 0.03 units; as Vec2 the places are
// compared without their depth.
bool Meets(Vec2 a, Vec2 b) {  // near enough to end a flight
  return Squared(a - b) < 0.001f;
}

SceneType Scene() {
  return SceneMgr::Instance()->CurrSceneType();
}
bool IsStage() {
  return Scene() == SceneType::PVEStage && !Above::PVESceneComponent::IsChapter();
}

// The scene is seen as far as the interface reaches: on wide screens in a column.
void FitScreen() {
  if (GameCamera::SceneCamera) GameCamera::SceneCamera->SetPart(Engine::Screen::Interface().part);
}
float Aspect() {
  return GameCamera::SceneCamera ? GameCamera::SceneCamera->Aspect() : 1;
}

void SetZooms(float usual, float farthest, float nearest) {
  CameraArgs::DefaultZoomSize = usual;
  CameraArgs::MaxZoomSize = farthest;
  CameraArgs::MinZoomSize = nearest;
}

Rect Around(Vec3 center, Vec2 size) {
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

// What is left of a rectangle without its edges; at least its middle.
Rect Inside(const Rect& r, float dx, float dy) {
  // Each margin is cut to half the side, so a rectangle smaller than the view shrinks to its
  // middle and never gets a negative size. For kCity with dx 3.375 and dy 6 the result is
  // {-14.125, -4.24, 28.25, 8.48}.
  dx = std::min(dx, r.w / 2), dy = std::min(dy, r.h / 2);
  return {r.x + dx, r.y + dy, r.w - 2 * dx, r.h - 2 * dy};
}

}  // namespace

void GameCameraMgr::SetFrameCamera(Camera* camera) {
  HOTFIX(camera);
  FrameCamera = camera;
}

GameCameraMgr::GameCameraMgr() {
  HOTFIX_CONSTRUCTED(this);
  // The camera's aspect enters both the stage's zoom and the bounds, so either is worked out again
  // when the screen changes.
  App::Get().onScreenSize.Add({this, [this] {
                                 FitScreen();
                                 IsStage() ? InitStage() : RebuildCameraPositionBoundary();
                               }});
}

void GameCameraMgr::OnDestroy() {
  HOTFIX(this);
  _isInit = false;
  SetLockInput(false);
  ClearTransition();
  _lastAction = TouchAction::None;
  _cacheSceneTrans = nullptr;
  Singleton::OnDestroy();
}

// ---- scenes ----

// A new scene's camera: whatever went on in the old scene is over, and until Init there are no limits.
void GameCameraMgr::Start() {
  HOTFIX(this);
  _lastAction = TouchAction::None;
  _cacheSceneTrans = GameCamera::SceneCamera ? GameCamera::SceneCamera->Object() : nullptr;
  // Locking drops a drag or pinch that is still going on, and unlocking at once leaves the new
  // scene open to input.
  SetLockInput(true);
  SetLockInput(false);
  ClearTransition();
  OnBuildMoveEndEvent = nullptr;
  followTrans_ = nullptr;
  _isInit = _useBoundary = isCloseUp_ = false;
  _cameraVelocity = _curDragPosition = _lastDragPosition = {};
  _zoomVelocity = 0;
  MeasureUnit();
  FitScreen();
}

void GameCameraMgr::Init() {
  HOTFIX(this);
  isCloseUp_ = false;
  switch (Scene()) {
    case SceneType::City:
      UseBoundary(kCity);
      SetZooms(6, 7.5f, 3);
      break;
    case SceneType::Map:
    case SceneType::MapGuide:
      _useBoundary = false;
      SetZooms(5.5f, 6, 5);
      break;
    case SceneType::PVEStage:
      if (IsStage()) {
        InitStage();
        break;
      }
      UseBoundary(Above::PVESceneComponent::ChapterRect());
      SetZooms(7, 8, 6);
      break;
    // Other scenes keep the zoom limits and the drag and pinch switches as they were; only the
    // target zoom is set anew.
    default:
      return BeginZoom();
  }
  GameCamera::IsCanDrag = GameCamera::IsCanPinch = !IsStage();
  BeginZoom();
}

// A stage is seen whole, also on slender screens, and stands still.
void GameCameraMgr::InitStage() {
  HOTFIX(this);
  StopSlideMove();
  // Keeps at least 3.375 units in view on either side of the middle. At an aspect of 0.5625 the
  // quotient is 6, so 7 wins; at 0.45 it is 7.5.
  CameraArgs::DefaultZoomSize = std::max(7.f, 27 / (8 * Aspect()));
  if (_cacheSceneTrans) _cacheSceneTrans->SetPosition(kStagePlace);
  SetCameraSize(CameraArgs::DefaultZoomSize);
}

void GameCameraMgr::BeginZoom() {
  HOTFIX(this);
  // Only the target is set here; UpdateZoom eases the camera's size to it in the following frames.
  _targetZoom = std::clamp(CameraArgs::DefaultZoomSize, CameraArgs::MinZoomSize, CameraArgs::MaxZoomSize);
  _isInit = true;
}

void GameCameraMgr::OpenWorldMapWindow(Vec3 center, Vec2 size) {
  HOTFIX(this, center, size);
  UseBoundary(Around(center, size));
  SetZooms(6, 6, 4);
  BeginZoom();
}

void GameCameraMgr::CloseWorldMapWindow() {
  HOTFIX(this);
  _useBoundary = false;
  SetZooms(5.5f, 6, 5);
  BeginZoom();
}

// As wide as on a screen of 9:16, also on slender ones: three kingdoms side by side are seen whole.
void GameCameraMgr::OpenGlobalWorldMapWindow(Vec3 center, Vec2 size) {
  HOTFIX(this, center, size);
  // At an aspect of 0.45 the factor is 1.25, so nearest is 4.375 and farthest 4.875; from 9:16
  // upwards they stay 3.5 and 4.
  const float nearest = 3.5f * std::max(1.f, 9 / (16 * Aspect())), farthest = nearest + 0.5f;
  // Comes before UseBoundary, which works out the bounds from the current size. The view opens at
  // its farthest and then eases to the nearest.
  SetCameraSize(farthest);
  UseBoundary(Around(center, size));
  SetZooms(nearest, farthest, nearest);
  BeginZoom();
}

void GameCameraMgr::UseBoundary(const Rect& boundary) {
  HOTFIX(this, boundary);
  _useBoundary = true;
  SetBoundary(boundary);
}
void GameCameraMgr::SetBoundary(const Rect& value) {
  HOTFIX(this, value);
  _boundary = value;
  RebuildCameraPositionBoundary();
}

// Where the camera may be, so that nothing beyond the boundary is seen.
void GameCameraMgr::RebuildCameraPositionBoundary() {
  HOTFIX(this);
  const float size = Zoom();
  // The view reaches size units up and down and size * aspect to the sides, so the camera must
  // stay that far from the edges. Moves are held inside the outer bound; from the strip between
  // outer and inner, Rest brings the camera back.
  _outerBound = Inside(_boundary, size * Aspect(), size);
  _innerBound = Inside(_outerBound, CameraArgs::BoundBuffer, CameraArgs::BoundBuffer);
}

void GameCameraMgr::MeasureUnit() {
  HOTFIX(this);
  if (!GameCamera::SceneCamera) return;
  const Vec2 pixel = GameCamera::SceneCamera->ToWorld({1, 1}) - GameCamera::SceneCamera->ToWorld({0, 0});
  // Turned round because the camera goes against the finger, so that the scene goes with it.
  _moveUnit = pixel * -1;
  _originZoom = Zoom();
}

// ---- where it is ----

Vec3 GameCameraMgr::CameraPosition() const {
  HOTFIX(this);
  return _cacheSceneTrans ? _cacheSceneTrans->Position() : Vec3();
}

void GameCameraMgr::Place(Vec3 position) {
  HOTFIX(this, position);
  if (_cacheSceneTrans) _cacheSceneTrans->SetPosition({position.x, position.y, CameraPosition().z});
}

// With a boundary the place is cut off hard at the outer bound. On the map a place beyond the edge
// becomes an eased step from the present place towards that edge instead.
void GameCameraMgr::SetCameraPosition(Vec3 position, bool isEvent) {
  HOTFIX(this, position, isEvent);
  if (_useBoundary) {
    position = ComUtil::ClampWithRect(position, _outerBound);
  } else if (Scene() == SceneType::Map) {
    if (const auto edge = Above::TileGridDataMgr::ClampCameraPos(position))
      position = Ease(CameraPosition(), *edge, CameraArgs::FocusSmoothFactor);
  }
  Place(position);
  if (isEvent) OnSlideIng();
}

// _cameraVelocity carries over from frame to frame and is shared by drags, glides and flights, so
// this should run for one of them at a time.
Vec3 GameCameraMgr::Ease(Vec3 from, Vec3 to, float time) {
  HOTFIX(this, from, to, time);
  return Engine::EaseToward(from, to, _cameraVelocity, time, Engine::Clock::FrameTime());
}

float GameCameraMgr::Zoom() const {
  HOTFIX(this);
  return GameCamera::SceneCamera ? GameCamera::SceneCamera->Size() : 1;
}
void GameCameraMgr::SetCameraSize(float size) {
  HOTFIX(this, size);
  if (GameCamera::SceneCamera) GameCamera::SceneCamera->SetSize(size);
}

// ---- moves ----

void GameCameraMgr::SetTargetPosition(Vec3 target, bool isSmoothTranslation, bool lockInput) {
  HOTFIX(this, target, isSmoothTranslation, lockInput);
  // Any new target ends the return from a close-up; RollBackBuilding sets the flag again after its
  // own call.
  isReturning_ = false;
  _targetPosition = {target.x, target.y, CameraPosition().z};
  if (_useBoundary) _targetPosition = ComUtil::ClampWithRect(_targetPosition, _outerBound);
  SetIsFocusMoving(isSmoothTranslation);
  // A jump ends here and sends no slide events.
  if (!isSmoothTranslation) return SetCameraPosition(_targetPosition, false);
  OnSlideBgn();
  SetLockInput(lockInput);
  // UpdateMove runs a flight only while the last action is a drag, so without this the camera
  // would stay where it is.
  _lastAction = TouchAction::Drag;
}

// The old slide is stopped first, so its listeners hear its end before the new one begins. The
// callback is stored last and replaces one that has not run yet.
void GameCameraMgr::MoveToBuilding(Vec3 position, bool isSmoothTranslation, Action moveEndEvent) {
  HOTFIX(this, position, isSmoothTranslation, moveEndEvent);
  StopSlideMove();
  SetTargetPosition(position, isSmoothTranslation, false);
  _targetZoom = CameraArgs::DefaultZoomSize;
  OnBuildMoveEndEvent = std::move(moveEndEvent);
}

// Only the place changes at once; the size follows through UpdateZoom, which also cuts it to the
// zoom limits.
void GameCameraMgr::MoveCityCamera(Vec3 position, float size) {
  HOTFIX(this, position, size);
  StopSlideMove();
  SetTargetPosition(position, false, false);
  _targetZoom = size;
}

void GameCameraMgr::JumpToPosition(Vec3 position) {
  HOTFIX(this, position);
  MoveCityCamera(position, CameraArgs::MaxZoomSize);
}

void GameCameraMgr::LookAtBuilding(Vec3 position, float size) {
  HOTFIX(this, position, size);
  // One close-up may follow another while the camera is still on its way back.
  if (!PlaceBeforeCloseUp()) _oldPosition = CameraPosition();
  // Only the first of several close-ups may save this, since the ones after it find the boundary
  // already switched off.
  if (!isCloseUp_) hadBoundary_ = _useBoundary;
  isCloseUp_ = true;
  // Must come after PlaceBeforeCloseUp was asked, because that reads the flight flag which is
  // cleared here.
  StopSlideMove();
  _useBoundary = false;
  // With a usual zoom of 6, a size of 1 gives 3 and a size of 2 gives 6; UpdateZoom still cuts the
  // result to the limits.
  _targetZoom = CameraArgs::DefaultZoomSize * kCloseUp * size;
  SetCameraPosition({position.x, position.y - kBelowBuilding * size}, false);
}

void GameCameraMgr::RollBackBuilding() {
  HOTFIX(this);
  if (!std::exchange(isCloseUp_, false)) return;
  // The boundary is back before the target is set, so that the target is held inside it.
  _useBoundary = hadBoundary_;
  SetTargetPosition(_oldPosition, true, false);
  isReturning_ = true;
  _targetZoom = CameraArgs::DefaultZoomSize;
}

std::optional<Vec3> GameCameraMgr::PlaceBeforeCloseUp() const {
  HOTFIX(this);
  // isReturning_ stays set after arrival, so it counts only while a flight is still running.
  return isCloseUp_ || (isReturning_ && _isFocusMove) ? std::optional(_oldPosition) : std::nullopt;
}

// Whoever saw it begin hears of its end.
void GameCameraMgr::StopSlideMove() {
  HOTFIX(this);
  if (!IsTransition()) return;
  _lastAction = TouchAction::None;
  _isDrag = false;
  ClearTransition();
  OnSlideEnd();
}
// Ends a glide or flight without telling anyone; StopSlideMove is the way that also sends the end
// event.
void GameCameraMgr::ClearTransition() {
  HOTFIX(this);
  _isInertiaMove = _isFocusMove = false;
}

bool GameCameraMgr::IsTransition() const {
  HOTFIX(this);
  return _isInertiaMove || _isFocusMove;
}
void GameCameraMgr::SetIsInertiaMoving(bool value) {
  HOTFIX(this, value);
  _isInertiaMove = value;
  if (value) _isFocusMove = false;
}
void GameCameraMgr::SetIsFocusMoving(bool value) {
  HOTFIX(this, value);
  _isFocusMove = value;
  if (value) _isInertiaMove = false;
}

// ---- every frame ----

void GameCameraMgr::LateUpdate() {
  HOTFIX(this);
  // A frame without length would take back what a finger has just moved.
  if (!_isInit || !_cacheSceneTrans || IsStage() || Engine::Clock::FrameTime() <= 0) return;
  // The zoom goes first: it rebuilds the bounds and corrects the flight's target, and UpdateMove
  // relies on both.
  UpdateZoom();
  UpdateMove();
  if (!_isDrag && !_isPinch && !IsTransition()) Rest();
  OnUpdateEvent();
}

// Left to itself, it flies back to where it may stay.
void GameCameraMgr::Rest() {
  HOTFIX(this);
  const Vec3 now = CameraPosition();
  Vec3 rest = now;
  if (_useBoundary)
    rest = ComUtil::ClampWithRect(now, _innerBound);
  else if (Scene() == SceneType::Map && !followTrans_)
    rest = Above::TileGridDataMgr::ClampCameraPos(now).value_or(now);
  // The tolerance keeps a camera that has just arrived from starting another flight over a tiny
  // remainder.
  if (!Meets(rest, now)) SetTargetPosition(rest, true, false);
}

void GameCameraMgr::UpdateZoom() {
  HOTFIX(this);
  using Args = CameraArgs;
  // A pinch may pull the target into the wider buffer range; once the fingers are gone this brings
  // it back to the limits.
  if (!_isPinch) _targetZoom = std::clamp(_targetZoom, Args::MinZoomSize, Args::MaxZoomSize);
  const float zoom = Zoom();
  // True only on the way back from outside the limits, such as at 7.8 with a maximum and target of
  // 7.5.
  const bool isBeyond =
      (zoom > Args::MaxZoomSize && zoom > _targetZoom) || (zoom < Args::MinZoomSize && zoom < _targetZoom);
  const float time = isBeyond ? Args::BufferSmoothFactor : Args::ZoomSmoothFactor;
  SetCameraSize(
      time > 0 ? Engine::EaseToward(zoom, _targetZoom, _zoomVelocity, time, Engine::Clock::FrameTime(), Args::ZoomSpeed)
               : _targetZoom);
  if (Engine::NearlyEqual(Zoom(), zoom)) return;
  RebuildCameraPositionBoundary();
  // Zooming out narrows the bound. A target left outside it could never be reached, and the flight
  // would not end.
  if (IsTransition() && _useBoundary) _targetPosition = ComUtil::ClampWithRect(_targetPosition, _outerBound);
}

void GameCameraMgr::UpdateMove() {
  HOTFIX(this);
  if (_lastAction == TouchAction::Drag && IsTransition())
    _isInertiaMove ? InertiaMove() : FocusMove();
  else if (followTrans_)
    LookAtFollow();
  if (_isDrag && CameraArgs::DragSmoothFactor > 0) {
    // The drag events have already moved the camera; this eases from last frame's smoothed place
    // to where they put it.
    SetCameraPosition(Ease(_cameraPreviousDrag, CameraPosition(), CameraArgs::DragSmoothFactor), true);
    _cameraPreviousDrag = CameraPosition();
  }
  if (_useBoundary && !ComUtil::IsInRect(CameraPosition(), _outerBound)) SetCameraPosition(CameraPosition(), false);
  // A running average that halves each frame once the finger rests, so a step of 0.8 counts as 0.4
  // and then 0.2. The end of a drag uses it to forgive a short stop.
  _lastDragPosition = (_curDragPosition + _lastDragPosition) * 0.5f;
}

void GameCameraMgr::InertiaMove() {
  HOTFIX(this);
  if (Squared(_curDragPosition) < 0.0001f) {
    SetIsInertiaMoving(false);
    return OnSlideEnd();
  }
  _curDragPosition =
      Ease(_curDragPosition, _curDragPosition * CameraArgs::InertiaDamp, CameraArgs::InertiaSmoothFactor);
  // Placed without limits first, so that on the map SetCameraPosition eases back from the new
  // place and not from the old one.
  Place(CameraPosition() + _curDragPosition);
  SetCameraPosition(CameraPosition(), true);
}

void GameCameraMgr::FocusMove() {
  HOTFIX(this);
  const float time = CameraArgs::FocusSmoothFactor;
  SetCameraPosition(time > 0 ? Ease(CameraPosition(), _targetPosition, time) : _targetPosition, true);
  if (!Meets(CameraPosition(), _targetPosition)) return;
  // The flag and the lock are cleared before anyone is told, so a listener may start another
  // flight or lock the input again.
  _isFocusMove = false;
  SetLockInput(false);
  OnSlideEnd();
  OnBuildMoveEnd();
}

void GameCameraMgr::LookAtFollow() {
  HOTFIX(this);
  // Place knows no limits; in a scene with a boundary the check in UpdateMove still pulls the
  // camera inside.
  Place(followTrans_->Position() + followOffset_);
  OnSlideIng();
}

// ---- gestures ----

void GameCameraMgr::OnTapEvent(const Gesture& gesture) {
  HOTFIX(this, gesture);
  StopSlideMove();
  _lastAction = TouchAction::Tap;
  OnClickEvent(gesture.position, gesture.hit.Get());
}

void GameCameraMgr::OnDragEvent(const Gesture& gesture) {
  HOTFIX(this, gesture);
  // Ignores the rest of a drag that a lock or StopSlideMove has ended, until a new one starts.
  if (_isPinch || (gesture.phase != Gesture::Phase::Started && !_isDrag)) return;
  switch (gesture.phase) {
    case Gesture::Phase::Started:
      MeasureUnit();  // the window may have another size by now
      _lastAction = TouchAction::Drag;
      _isDrag = true;
      ClearTransition();
      _cameraPreviousDrag = CameraPosition();
      _lastDragPosition = {};
      return OnSlideBgn();
    case Gesture::Phase::Updated: {
      // _moveUnit was measured at _originZoom: if that was 6 and the zoom is now 3, a pixel moves
      // the camera half as far.
      const float scale = Zoom() / _originZoom;
      _curDragPosition.x = scale * gesture.delta.x * _moveUnit.x;
      _curDragPosition.y = scale * gesture.delta.y * _moveUnit.y;
      Place(CameraPosition() + _curDragPosition);
      return SetCameraPosition(CameraPosition(), true);
    }
    case Gesture::Phase::Ended:
      _isDrag = false;
      _lastAction = TouchAction::Drag;  // a mouse's wheel may have zoomed meanwhile
      // A last step above about 0.03 units starts a glide. Otherwise the average decides, and it
      // must exceed about 0.3 units.
      if (Squared(_curDragPosition) > 0.001f) return SetIsInertiaMoving(true);
      if (Squared(_lastDragPosition) <= 0.1f) return OnSlideEnd();
      _curDragPosition = _lastDragPosition;  // the finger stood still for a moment only
      SetIsInertiaMoving(true);
  }
}

void GameCameraMgr::OnPinchEvent(const Gesture& gesture) {
  HOTFIX(this, gesture);
  if (gesture.phase == Gesture::Phase::Started) {
    StopSlideMove();
    _lastAction = TouchAction::Pinch;
    _isPinch = true;
  } else if (_isPinch && gesture.phase == Gesture::Phase::Updated) {
    _targetZoom =
        std::clamp(_targetZoom + gesture.spread * kPinchZoom, CameraArgs::MinZoomBuffer(), CameraArgs::MaxZoomBuffer());
  } else {
    _isPinch = false;
  }
}

void GameCameraMgr::SetLockInput(bool value) {
  HOTFIX(this, value);
  LockGesture(value);
}
void GameCameraMgr::LockGesture(bool isLock) {
  HOTFIX(this, isLock);
  // Flags are dropped only on the change from open to locked; locking twice changes nothing more.
  if (isLock && _gestureEvent) _isDrag = _isPinch = false;
  _gestureEvent = !isLock;
}

// ---- who listens ----

void GameCameraMgr::OnSlideBgn() {
  HOTFIX(this);
  OnSlideBgnEvent(CameraPosition());
}
void GameCameraMgr::OnSlideIng() {
  HOTFIX(this);
  OnSlideIngEvent(CameraPosition());
}
void GameCameraMgr::OnSlideEnd() {
  HOTFIX(this);
  OnSlideEndEvent(CameraPosition());
}
void GameCameraMgr::OnBuildMoveEnd() {
  HOTFIX(this);
  // A copy is run because the callback may call MoveToBuilding, which replaces the member in the
  // middle of the call.
  const Action told = OnBuildMoveEndEvent;
  told();
  if (OnBuildMoveEndEvent == told) OnBuildMoveEndEvent = nullptr;  // else it has begun the next flight
}

// ---- conversions ----

Vec3 GameCameraMgr::SizeToUIScale() const {
  HOTFIX(this);
  // With a usual zoom of 6 the scale is 2 at a zoom of 3, and 0.8 at 7.5.
  return Vec3(1, 1, 1) * (CameraArgs::DefaultZoomSize / Zoom());
}

Vec3 GameCameraMgr::WorldPosToUIPos(Vec3 point) const {
  HOTFIX(this, point);
  const Camera* interface = UIMgr::Instance()->GetUICamera();
  return interface && GameCamera::SceneCamera ? interface->ToWorld(GameCamera::SceneCamera->ToScreen(point)) : Vec3();
}

Vec3 GameCameraMgr::ScreenPosToWorldPos(Vec3 point) const {
  HOTFIX(this, point);
  return GameCamera::SceneCamera ? GameCamera::SceneCamera->ToWorld(point) : Vec3();
}

}  // namespace KorvGame
