#pragma once
// What the windows of bag, lord, research and lion have in common.

#include <climits>
#include <string>

#include "model/military/TroopsInfo.h"
#include "ui/UIBase.h"
#include "ui/UITransform.h"

namespace KorvGame {

// A page under a TitleBar.
class PlayerPage : public Mediated<UIFullScreen> {
 public:
  void OnInitEvent() override {
    HOTFIX(this);
    BindTitleBar();
  }
};

// The moment at which something of the server's is over.
inline int EndOf(int begin, int seconds) {
  return int(std::clamp<int64_t>(int64_t(begin) + seconds, 0, INT_MAX));
}

}  // namespace KorvGame
