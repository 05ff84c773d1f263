/*
 * Sends its object round a closed path of named scene points while a separate endless routine
 * switches the flying animation on and off.
 */
#include "city/walkers/FeiLongPath.h"

#include "engine/SceneParts.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(FeiLongPath)

void FeiLongPath::Started() {
  HOTFIX(this);
  std::vector<Vec3> paths;
  // Point1 stands at both ends, so the loop closes without a jump. A missing point stops
  // everything before the flight or the routine starts.
  for (int i : {1, 2, 3, 4, 5, 6, 7, 8, 9, 1}) {
    const SceneObject* point = World::Find("Point" + std::to_string(i));
    if (!point) return Debuger::LogError("FeiLongPath Not Find Point{0}", i);
    paths.push_back(point->Position());
  }
  Object()->SetLocalPosition(paths[0]);
  PathTween* flight = PathTween::Begin(Object(), paths, 1);
  flight->world = flight->turns = true;
  flight->speed = 60;
  flight->repeat = Repeat::Loop;
  StartRoutine(Fly());
}

Routine FeiLongPath::Fly() {
  HOTFIX_ROUTINE(this);
  for (;;) {
    for (const bool isFly : {true, false}) {
      if (auto* animator = Object()->GetBelow<ModelAnimator>(true)) animator->SetBool("isFly", isFly);
      // Waits even without an animator; otherwise the endless loop would never give control back.
      co_await Seconds(isFly ? 1.f : 2.f);
    }
  }
}

}  // namespace KorvGame
