#pragma once
// A wheel: its children lie on an arc, the one in the middle large. The finger turns it, and it comes to rest with one
// of them in the middle; a tap brings that one there.
//
//   wheel           UICircleScrollView               # in the template
//   wheel/item{1..5}  sprite touch UIDragCircleScrollView

#include <vector>

#include "engine/Touch.h"
#include "util/Hotfix.h"

namespace KorvGame {

class UICircleScrollView : public Component {
 public:
  Vec3 CenterPosition{-200, 0, 0};  // of the arc
  float Radius = 200;
  float Angle = -35;          // from one child to the next
  float MomentumAmount = 35;  // hundredths of a drag that go on after it
  float DampenStrength = 8;
  int MoveSpeed = 10;
  bool HideInactive = true;
  bool smoothDragStart = true;                   // without a jump by the way that made it a drag
  Callbacks<SceneObject*> onMoving, onMoveStop;  // with the child in the middle
  Ref<SceneObject> onCenter;                     // that child

  void UpdateCircleScrowll();  // after children have come or gone
  void InitCircleScrowll(int index);
  void Press(bool pressed);
  void Drag();
  void OnItemClick(SceneObject* item);
  int CurrIndex() const {
    HOTFIX(this);
    return currIndex;
  }

  void Enabled() override {
    HOTFIX(this);
    UpdateCircleScrowll();
  }
  void Disabled() override;
  void LateUpdated() override;
  void Settings(Fields& fields) override;

 private:
  static constexpr int kNoTouch = -10;
  void UpdateItemPosition(float turn);
  void MoveAbsolute(Vec3 offset);
  void Center(int index);
  float TurnOf(int index) const;

  std::vector<Ref<SceneObject>> childList;
  int childIndex = -1;  // being turned to the middle after a tap
  int currIndex = 0;
  float lastAngle = 0;
  bool isChildClick = false;
  Vec3 mMomentum, mLastPos;
  int mDragID = kNoTouch;
  bool mShouldMove = false, mPressed = false;
};

// On each child: its touches turn the wheel.
class UIDragCircleScrollView : public Component, public TouchListener {
 public:
  Ref<UICircleScrollView> scrollView;  // the nearest one above, when empty
  void OnPress(bool down) override;
  void OnDrag(Vec2 delta) override;
  void OnClick() override;
  void Settings(Fields& fields) override;

 private:
  bool _isAutoFind = false;
};

}  // namespace KorvGame
