/*
 * Moves its object to 0.3 of the x that the camera's slide event reports, from creation until
 * destruction.
 */
#include "city/walkers/SkyMark.h"

#include "camera/GameCameraMgr.h"

namespace KorvGame {

KORV_COMPONENT(SkyMark)

void SkyMark::Created() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnSlideIngEvent.Add({this, &SkyMark::OnSlideIng});
}

void SkyMark::Destroyed() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnSlideIngEvent.Remove({this, &SkyMark::OnSlideIng});
}

void SkyMark::OnSlideIng(Vec3 position) {
  HOTFIX(this, position);
  const float x = 0.3f * position.x;
  // An event x of 10 gives 3, while 30 would give 9, so the object stays where it was.
  if (x < limitLeft || x > limitRight) return;
  const Vec3 now = Object()->Position();
  newPosition = {x, now.y, now.z};
  Object()->SetPosition(newPosition);
}

}  // namespace KorvGame
