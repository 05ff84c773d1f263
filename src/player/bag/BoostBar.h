#pragma once
// The bar of a boost that runs, with its "timeLabel". It is hidden without one, and hides itself at the end.

#include "model/player/BuffBase.h"
#include "player/PlayerWindow.h"
#include "ui/Countdown.h"
#include "ui/UITransform.h"
#include "util/DataUtil.h"
#include "util/Whole.h"

namespace KorvGame {

class BoostBar {
 public:
  void Show(const UITransform& bar, const BuffBase* buff) {
    HOTFIX(this, bar, buff);
    bar.SetActiveSelf(buff != nullptr);
    if (!buff) return left_.Stop();
    const auto show = [bar, total = buff->totalTime](int left) {
      bar["timeLabel"].SetText(DataUtil::SecondsFormat(left, true));
      bar.SetProgressBarValue(Fraction(total - left, total));
    };
    left_.Start(buff->endTime, {bar.gameObject(), show}, {bar.gameObject(), [bar] { bar.SetActiveSelf(false); }});
  }

 private:
  Countdown left_;
};

}  // namespace KorvGame
