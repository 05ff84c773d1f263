/*
 * Declares a window whose two clouds travel between fixed begin and end places, inwards and back
 * again.
 */
#pragma once
// Two clouds that hide the change of scenes.

#include "engine/Tween.h"
#include "ui/UIBase.h"

namespace KorvGame {

class Clouding : public UIBase {
 public:
  static constexpr const char* Top = "Top";
  static constexpr const char* Bottom = "Bottom";
  static constexpr Vec3 TopBgnPos{878, 1148}, TopEndPos{-146, 132};
  // The bottom cloud's places are the top one's with both signs turned, so the two come from
  // opposite sides.
  static constexpr Vec3 BottomBgnPos{-878, -1148}, BottomEndPos{146, -132};

  void OnInit() override;
  void PlayCloudIn(Action action = {});
  void PlayCloudOut(Action action = {});
  bool IsMoving();

 private:
  void Move(const char* cloud, Vec3 from, Vec3 to, Ease ease, Action action);
};

}  // namespace KorvGame
