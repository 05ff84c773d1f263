#include "engine/Routine.h"
#include "engine/Tween.h"
#include "engine/Widget.h"
#include "util/Hotfix.h"

namespace KorvGame {

// On the picture of a victory or a defeat: whenever that is shown it pops in, stays a while and fades.
class MarchResultEffect : public Component {
 public:
  void Created() override {
    HOTFIX(this);
    tex = Object()->GetBelow<TextureView>();
  }
  void Enabled() override {
    HOTFIX(this);
    if (tex) tex->SetAlpha(0);  // until it pops in
    StartRoutine(Play());
  }

 private:
  Routine Play() {
    HOTFIX_ROUTINE(this);
    co_await Seconds(0.05f);
    ScaleTween::Make(Object(), {4, 4, 4}, {1, 1, 1}, 1, Ease::OutBack)->Play();
    if (tex) {
      tex->SetAlpha(0.2f);
      AlphaTween::Begin(tex->Object(), 1, 0.7f, Ease::InOutCirc);
    }
    co_await Seconds(3);
    ScaleTween::Begin(Object(), {1.1f, 1.1f, 1.1f}, 1, Ease::OutBack);
    if (tex) AlphaTween::Begin(tex->Object(), 0, 1, Ease::InOutCirc);
  }

  Ref<TextureView> tex;
};
KORV_COMPONENT(MarchResultEffect)

}  // namespace KorvGame
