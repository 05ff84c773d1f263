#pragma once
// The tip that unfolds in the bag's list, under the row of the tapped item.

#include <memory>

#include "model/military/TroopsInfo.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"

namespace KorvGame {

class BlockView;
class ItemBase;

class BagItemTips2 : public UIBase {
 public:
  void OnInit() override;
  void Disabled() override;
  void RefreshView(const BlockView& block);
  float BottomY();  // in its table

 private:
  void UseBtnClick();
  void HandleBuffTimer();
  void Block(bool isBlocked);

  std::shared_ptr<ItemBase> data;
  Vec3 leftPos;        // of the arrow, under the first column
  Countdown timeInfo;  // of a boost that forbids this one
};

}  // namespace KorvGame
