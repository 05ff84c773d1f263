#pragma once

#include "config/ItemTables.h"
#include "config/WelfareType.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"
#include "widgets/BlockView.h"

namespace KorvGame {

// A row of the two lists of rewards for buying: a target, how far the player is, and one of three buttons.
class RechargeTier : public UIBase {
 public:
  void OnInit() override;
  void SetButtonState(int state);  // BillState
  void ReleasePool();

 protected:
  void ShowRewards(int tierId, const PB::Table::ItemList& rewards);
  virtual void OnGoToButtonClick() = 0;
  virtual void OnReceiveButtonClick() = 0;

 private:
  PoolRows<BlockView> _rewards;
};

// The window of such a list.
class RechargeTierWindow : public UIFullScreen {
 public:
  void OnInit() override;

 protected:
  void ShowOffer(WelfareType type);  // its title, picture and introduction
  void SetBannerTitle(const std::string& text);
};

}  // namespace KorvGame
