#pragma once

#include "model/player/ItemBase.h"
#include "player/PlayerWindow.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Asks before an item is used. Nothing opens it at present: the offers use their item at once.
class BagItemTips : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> FuncBtn{"bg/funcBtn_3"};

  void OnInit() override;
  void RefreshView(const std::shared_ptr<ItemBase>& item);
};

// Items that other windows offer are used through here, by the bag's rules.
class BagTipsMediator : public WindowMediator<BagTipsMediator, BagItemTips> {
 public:
  BagTipsMediator();
  void Attach(BagItemTips* popup, const std::shared_ptr<ItemBase>& item);  // then it is the player who sets the use off
  void ProcessByType(std::shared_ptr<ItemBase> item);
  void ActiveClose();
  void OnPreClose() override;

 private:
  void HandleUse(const std::shared_ptr<ItemBase>& item);
  void OnFuncBtn();

  std::shared_ptr<ItemBase> curData;
};

}  // namespace KorvGame
