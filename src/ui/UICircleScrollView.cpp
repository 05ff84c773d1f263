/*
 * Turns a touch-driven wheel of child objects and brings it to rest on one of them.
 * UIDragCircleScrollView hands a child's press, drag and click to the wheel, which makes of them a
 * momentum, an angle and a target child. Press has to come first, as it sets the flag without
 * which Drag and LateUpdated do nothing. LateUpdated then lets the wheel glide, springs it to its
 * goal and reports the stop. All of this meets in lastAngle, the turn of the whole wheel in
 * degrees, from which UpdateItemPosition places the children.
 */
#include "ui/UICircleScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/Clock.h"
#include "ui/InterpolationUtil.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

constexpr float kRadians = 0.0174533f;
constexpr float kFarthest = 80;    // degrees from the middle; beyond, a child is hidden
constexpr float kSmaller = 0.1f;   // by each place from the middle
constexpr float kRest = 0.0001f;   // world units
constexpr float kArrived = 0.05f;  // degrees

}  // namespace

KORV_COMPONENT(UICircleScrollView)
KORV_COMPONENT(UIDragCircleScrollView)

// ---- the wheel ----

void UICircleScrollView::UpdateCircleScrowll() {
  HOTFIX(this);
  childList.clear();
  for (SceneObject* child : Object()->Children())
    if (!child->IsDoomed() && (!HideInactive || child->ActiveInHierarchy())) childList.push_back(child);
  UpdateItemPosition(lastAngle);
}

// With Angle -35 child 2 lies at -70 degrees, so a turn of 70 brings it to 0, the middle.
float UICircleScrollView::TurnOf(int index) const {
  HOTFIX(this, index);
  return std::abs(Angle * index);
}

// The index must lie within childList; nothing is moved or scaled until the next
// UpdateItemPosition.
void UICircleScrollView::Center(int index) {
  HOTFIX(this, index);
  currIndex = index;
  onCenter = childList[index];
}

void UICircleScrollView::UpdateItemPosition(float turn) {
  HOTFIX(this, turn);
  for (int i = 0; i < int(childList.size()); ++i) {
    SceneObject* child = childList[i].Get();
    if (!child) continue;
    const float angle = i * Angle + turn;
    child->SetLocalPosition({CenterPosition.x + Radius * std::cos(angle * kRadians),
                             CenterPosition.y + Radius * std::sin(angle * kRadians)});
    // With Angle -35 and a turn of 70, children 0 to 4 lie between 70 and -70 degrees and show,
    // while child 5 at -105 gets scale 0. Around current child 2 the neighbours get 0.9, the next
    // ones 0.8.
    float scale = 0;
    if (std::abs(angle) <= kFarthest) {
      // Has to come before the scale, which is reckoned from currIndex.
      if (!onCenter) Center(0);
      scale = std::max(0.f, 1 - kSmaller * std::abs(currIndex - i));
    }
    child->SetLocalScale({scale, scale, scale});
  }
  onMoving(onCenter.Get());
}

void UICircleScrollView::InitCircleScrowll(int index) {
  HOTFIX(this, index);
  if (index < 0 || index >= int(childList.size())) return;
  OnItemClick(childList[index].Get());
  // Sets the turn at once instead of leaving it to the spring in LateUpdated.
  lastAngle = TurnOf(index);
  UpdateItemPosition(lastAngle);
}

void UICircleScrollView::OnItemClick(SceneObject* item) {
  HOTFIX(this, item);
  const auto at = std::find(childList.begin(), childList.end(), item);
  if (!item || at == childList.end()) return;
  childIndex = int(at - childList.begin());
  Center(childIndex);
  isChildClick = true;
}

void UICircleScrollView::Press(bool pressed) {
  HOTFIX(this, pressed);
  const Touch* touch = TouchSystem::Current();
  if (!touch || !IsActive()) return;
  // Set on release as well, so that LateUpdated settles the wheel even after a press without a
  // drag.
  mShouldMove = true;
  mPressed = pressed;
  if (pressed) {
    mMomentum = {};
    mLastPos = touch->worldPosition;
  } else if (mDragID == touch->id) {
    mDragID = kNoTouch;
  }
}

void UICircleScrollView::Drag() {
  HOTFIX(this);
  Touch* touch = TouchSystem::Current();
  if (!touch || !IsActive() || !mShouldMove) return;
  if (mDragID == kNoTouch) mDragID = touch->id;
  touch->clicks = false;
  childIndex = -1;
  const Vec3 offset = smoothDragStart ? touch->worldDelta : touch->worldPosition - mLastPos;
  mLastPos = touch->worldPosition;
  // With MomentumAmount 35 each call adds 0.35 * 0.67, about 0.23 of the offset.
  mMomentum = Lerp(mMomentum, mMomentum + offset * (MomentumAmount * 0.01f), 0.67f);
  MoveAbsolute(offset);
}

void UICircleScrollView::MoveAbsolute(Vec3 offset) {
  HOTFIX(this, offset);
  const int count = int(childList.size());
  if (!count) return;
  const float time = Engine::Clock::TrueFrameTime();
  const auto spring = [&](float to) { lastAngle = InterpolationUtil::SpringLerp(lastAngle, to, DampenStrength, time); };
  lastAngle += Object()->World().Inverse().Turn(offset).y * time * MoveSpeed;
  // Turns run from 0 to that of the last child, 140 for five children 35 degrees apart. Past
  // either end the spring pulls back, even under the finger.
  if (lastAngle > TurnOf(count - 1)) {
    spring(TurnOf(count - 1));
    Center(count - 1);
  } else if (lastAngle < 0) {
    spring(0);
    Center(0);
  } else {
    for (int i = 0; i < count; ++i) {
      // A child within half a step, 17.5 degrees at 35, becomes the middle one; a turn exactly
      // halfway leaves the current one.
      if (std::abs(lastAngle - TurnOf(i)) >= std::abs(Angle) / 2) continue;
      if (!mPressed) spring(TurnOf(i));
      Center(i);
      break;
    }
  }
  UpdateItemPosition(lastAngle);
}

void UICircleScrollView::LateUpdated() {
  HOTFIX(this);
  if (childList.empty() || !mShouldMove) return;
  const float time = Engine::Clock::TrueFrameTime();
  if (mPressed) {
    InterpolationUtil::SpringDampen(mMomentum, DampenStrength, time);
    return;
  }
  if (mMomentum.Length() > kRest) {
    MoveAbsolute(InterpolationUtil::SpringDampen(mMomentum, DampenStrength, time));
    childIndex = -1;
    return;
  }
  const bool tapped = isChildClick && childIndex != -1;
  const float goal = TurnOf(tapped ? childIndex : currIndex);
  if (lastAngle != goal) {
    lastAngle = InterpolationUtil::SpringLerp(lastAngle, goal, DampenStrength, time);
    // A spring only draws nearer, so without this snap the exact comparison above could go on
    // holding back onMoveStop.
    if (std::abs(lastAngle - goal) < kArrived) lastAngle = goal;
    UpdateItemPosition(lastAngle);
    return;
  }
  if (tapped) return;  // whoever listens for the end has heard of the tap itself
  mMomentum = {};
  mShouldMove = isChildClick = false;
  childIndex = -1;
  onMoveStop(onCenter.Get());
}

void UICircleScrollView::Disabled() {
  HOTFIX(this);
  // Press ignores a release while inactive; a finger still counted as down would keep LateUpdated
  // from settling.
  mPressed = false;
  mDragID = kNoTouch;
}

void UICircleScrollView::Settings(Fields& fields) {
  fields("CenterPosition", CenterPosition)("Radius", Radius)("Angle", Angle)("MomentumAmount", MomentumAmount);
  fields("DampenStrength", DampenStrength)("MoveSpeed", MoveSpeed)("HideInactive", HideInactive);
  fields("smoothDragStart", smoothDragStart);
}

// ---- its children ----

void UIDragCircleScrollView::OnPress(bool down) {
  HOTFIX(this, down);
  if (down && (!scrollView || _isAutoFind)) {  // the child may have been put elsewhere
    scrollView = Object()->GetAbove<UICircleScrollView>();
    // Tells a wheel found here from one set in the template: only a found one is looked up again
    // at the next press.
    _isAutoFind = true;
  }
  if (scrollView && IsActive()) scrollView->Press(down);
}

void UIDragCircleScrollView::OnDrag(Vec2 delta) {
  HOTFIX(this, delta);
  if (scrollView && IsActive()) scrollView->Drag();
}

void UIDragCircleScrollView::OnClick() {
  HOTFIX(this);
  if (scrollView) scrollView->OnItemClick(Object());
}

void UIDragCircleScrollView::Settings(Fields& fields) {
  fields("scrollView", scrollView);
}

}  // namespace KorvGame
