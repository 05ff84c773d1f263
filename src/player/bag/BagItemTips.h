#pragma once

#include "model/player/ItemBase.h"
#include "player/PlayerWindow.h"

namespace KorvGame {

// Asks before an item is used. Nothing opens it at present: the offers use their item at once.
class BagItemTips : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> FuncBtn{"bg/funcBtn_3"};

  void OnInit() override;
  void RefreshView(const std::shared_ptr<ItemBase>& item);
};

}  // namespace KorvGame
