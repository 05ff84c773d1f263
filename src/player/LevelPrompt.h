#pragma once
// Greets a new level, the lord's or the lion's, above all other windows. It is closed by its button or its mask.

#include "model/military/TroopsInfo.h"
#include "player/PlayerWindow.h"
#include "ui/UITransform.h"
#include "widgets/OnLineAwardItem.h"

namespace KorvGame {

class LevelPrompt : public Mediated<UIPopup> {
 public:
  void OnInitEvent() override {
    HOTFIX(this);
    Trans()["bgTexture/getBtn"].SetOnClick({this, &LevelPrompt::OnMaskClick});
  }

 protected:
  // The first pair is no item.
  void UpdateAwards(const PB::Table::KvList& reward) {
    HOTFIX(this, reward);
    for (int k = 0; k < 6; ++k) {
      const UITransform& slot = Trans()["bgTexture/awards/grid/Item" + (k ? std::to_string(k) : "")];
      slot.SetActiveSelf(k + 1 < reward.kv_size());
      if (auto* award = slot.GetComponent<OnLineAwardItem>(); award && k + 1 < reward.kv_size())
        award->UpdateView(reward.kv(k + 1));
    }
    if (Grid* grid = Trans()["bgTexture/awards/grid"].grid()) grid->Reposition();
  }

  int showlevel = 0;
};

}  // namespace KorvGame
