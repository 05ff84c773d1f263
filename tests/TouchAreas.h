#pragma once
// What a thumb can't press safely. It needs 64 units, and must not press two things.

#include <string>
#include <vector>

#include "engine/Controls.h"
#include "engine/Touch.h"

namespace KorvGame {

// Below that node; what is off must be large enough as well, and is in nobody's way.
inline std::vector<std::string> BadTouchAreas(SceneObject* root) {
  constexpr float kLeast = 64, kRounding = 0.5f;
  std::vector<std::string> bad;
  std::vector<std::pair<SceneObject*, Rect>> pressed;
  for (auto* area : root->GetAllBelow<BoxArea>(/*inactiveToo=*/true)) {
    SceneObject* o = area->Object();
    if (!o->Get<Button>() && !o->Get<Toggle>() && !o->Get<Input>()) continue;
    const Rect box = area->Box();
    const Vec2 a = root->ToLocal(o->ToWorld(Vec2{box.x, box.y}));
    const Vec2 b = root->ToLocal(o->ToWorld(Vec2{box.x + box.w, box.y + box.h}));
    const Rect here{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
    if (std::min(here.w, here.h) < kLeast - kRounding) bad.push_back(o->FullPath() + " is small");
    if (!area->IsActive()) continue;
    for (auto& [other, there] : pressed) {
      const bool isApart = here.x + here.w < there.x + 1 || there.x + there.w < here.x + 1 ||
                           here.y + here.h < there.y + 1 || there.y + there.h < here.y + 1;
      if (!isApart && !o->IsBelow(other)) bad.push_back(o->FullPath() + " lies on " + other->FullPath());
    }
    pressed.push_back({o, here});
  }
  return bad;
}

}  // namespace KorvGame
