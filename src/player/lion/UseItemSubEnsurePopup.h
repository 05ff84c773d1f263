#pragma once
// Asks before something is paid with one item or, by whoever has none, with its price in gold.

#include <memory>
#include <optional>
#include <string>

#include "model/military/TroopsInfo.h"
#include "model/player/ItemBase.h"
#include "player/PlayerWindow.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class UseItemSubEnsurePopup : public Mediated<UIPopup> {
 public:
  Callbacks<> OnConfirmOverride;

  void OnInit() override;
  void InitView(int itemId);
  void ResetDesc(const std::string& desc);

 private:
  void Onconfirm();
  void ActiveClose();

  std::shared_ptr<ItemBase> item;
  std::optional<int> price;  // none: the shop doesn't sell it
};

class UseItemSubEnsureMediator : public WindowMediator<UseItemSubEnsureMediator, UseItemSubEnsurePopup> {
 public:
  UseItemSubEnsureMediator();
  void ResetDesc(const std::string& desc);  // in place of the item's own

 private:
  void OpenWindow(int itemId, const Action& action);
};

}  // namespace KorvGame
