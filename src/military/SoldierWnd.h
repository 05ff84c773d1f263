#pragma once

#include "widgets/DetailItem.h"

namespace KorvGame {

namespace PB::Proto {
class ReadBuildSoldierResp;
}

// The troops in a super mine, the player's own first. Its template is "UI/Panel/WorldMap/Troop Panel" (720 x 560).
class SoldierWnd : public UIBase {
 public:
  void Enabled() override;
  void Disabled() override;
  void RefreshView(const PB::Proto::ReadBuildSoldierResp& data);

 private:
  void OnShowTroopDetailItem(const TroopVO& vo);
  void OnHideTroopDetailItem(const TroopVO& vo);
  void Reposition();

  std::vector<Ref<Component>> rows_;
  Subscriptions heard_;
};

}  // namespace KorvGame
