#include "ui/Marquee.h"

#include <algorithm>
#include <cmath>

#include "engine/Tween.h"

namespace KorvGame {

KORV_COMPONENT(Marquee)

void Marquee::init() {
  HOTFIX(this);
  Trans()[closeBtn].SetOnClick({this, &Marquee::CloaeView});
  UIMgr::Instance()->LayerOf(UIMgr::Layer::UI).onTopChanged.Set({this, &Marquee::Place});
  Place();
}

void Marquee::AddMessage(const std::string& msg, int loopNum, float speed) {
  HOTFIX(this, msg, loopNum, speed);
  MarqueeQueue.push_back({msg, loopNum, speed});
  if (!isScrolling) StartRoutine(Scroll());
}

void Marquee::CloaeView() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::NotRemove);
}

// Nothing is read or tapped where it runs: below a window's title, or over a scene above what lies at its foot.
void Marquee::Place() {
  HOTFIX(this);
  const auto& windows = UIMgr::Instance()->LayerOf(UIMgr::Layer::UI).List();
  const bool inWindow = !windows.empty() && windows.back() && windows.back()->mUIType != UIType::None;
  Widget* ground = Trans()[strip].widget();
  auto anchors = ground->GetAnchors();
  anchors.top.relative = inWindow ? 1 : 0;
  anchors.top.offset = inWindow ? -70 : 338;
  ground->SetAnchors(anchors);
}

Routine Marquee::Scroll() {
  HOTFIX_ROUTINE(this);
  constexpr float kSlowest = 10;  // so that each one comes to its end
  isScrolling = true;
  const UITransform text = Trans()[MarqueeLbl];
  const float width = Trans()[scrollview].panel()->ClipSize().x;
  while (!MarqueeQueue.empty()) {
    marchQueue = MarqueeQueue.front();
    MarqueeQueue.pop_front();
    std::replace(marchQueue.msg.begin(), marchQueue.msg.end(), '\n', ' ');
    text.SetText(marchQueue.msg);

    // From just outside one edge to just outside the other; Arabic texts the other way round.
    const float way = (text.label()->Width() + width) * 0.5f;
    Vec3 start = text.transform()->LocalPosition();
    start.x = HasArabicLetters(marchQueue.msg) ? -way : way;
    const Vec3 end{-start.x, start.y, start.z};
    const float seconds = way / std::max(std::abs(marchQueue.speed), kSlowest);
    for (; marchQueue.loopNum > 0; --marchQueue.loopNum) {
      text.transform()->SetLocalPosition(start);
      Engine::PositionTween::Begin(text.transform(), end, seconds);
      co_await Seconds{seconds};
    }
    co_await NextFrame{};
  }
  isScrolling = false;
  CloaeView();
}

}  // namespace KorvGame
