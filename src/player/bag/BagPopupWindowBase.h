#pragma once
// A popup about one item, of which the player chooses a number.

#include "player/PlayerWindow.h"
#include "util/Hotfix.h"

namespace KorvGame {

class BlockView;
class CommonSliderCmp;

class BagPopupWindowBase : public Mediated<UIPopup> {
 public:
  void OnInit() override;
  void OnPreClose() override;
  virtual void RefreshView(int itemId) { HOTFIX(this, itemId); }

 protected:
  virtual void InitEvent();
  virtual void OnSliderChange(int value) { HOTFIX(this, value); }
  void Choose(int max, int value);  // also tells OnSliderChange
  int Chosen() const;

  Ref<BlockView> mBlock;
  Ref<CommonSliderCmp> mSlider;
};

}  // namespace KorvGame
