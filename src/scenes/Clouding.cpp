/*
 * Slides the two clouds in or out by giving each a position tween of a quarter of a second. Both
 * directions go through Move, and the caller's action travels with the bottom cloud alone, so that
 * one slide runs it once.
 */
#include "scenes/Clouding.h"

#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(Clouding)

constexpr float kSeconds = 0.25f;

void Clouding::OnInit() {
  HOTFIX(this);
  Trans().Init({Top, Bottom});
}

void Clouding::PlayCloudIn(Action action) {
  HOTFIX(this, action);
  Move(Top, TopBgnPos, TopEndPos, Ease::OutQuad, {});
  Move(Bottom, BottomBgnPos, BottomEndPos, Ease::OutQuad, std::move(action));
}

void Clouding::PlayCloudOut(Action action) {
  HOTFIX(this, action);
  Move(Top, TopEndPos, TopBgnPos, Ease::InQuad, {});
  Move(Bottom, BottomEndPos, BottomBgnPos, Ease::InQuad, std::move(action));
}

void Clouding::Move(const char* cloud, Vec3 from, Vec3 to, Ease ease, Action action) {
  HOTFIX(this, cloud, from, to, ease, action);
  auto* move = PositionTween::Make(Trans()[cloud].gameObject(), from, to, kSeconds, ease);
  // With no tween the action runs at once, so whoever waits for it isn't left waiting.
  if (!move) return action();
  move->Object()->SetLocalPosition(from);
  move->onFinished.Set(std::move(action));
  move->SetEnabled(true);
}

// The bottom cloud answers for both, since they start together and take equally long.
bool Clouding::IsMoving() {
  HOTFIX(this);
  SceneObject* cloud = Trans()[Bottom].gameObject();
  auto* move = cloud ? cloud->Get<PositionTween>() : nullptr;
  return move && move->IsEnabled();
}

}  // namespace KorvGame
