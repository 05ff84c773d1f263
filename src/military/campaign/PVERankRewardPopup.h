#pragma once

#include "core/Subscriptions.h"
#include "ui/UIBase.h"
#include "ui/UIUtil.h"

namespace KorvGame {

struct PVERankRewardVO;

// What each band of places gets. It shows the next list that PVEDataMgr makes.
class PVERankRewardPopup : public UIPopup, public IPoolRelease {
 public:
  void OnInit() override;
  void OnPreClose() override;
  void InitView();
  void ReleaseToPool() override;

 private:
  void ShowTiers(const std::vector<PVERankRewardVO>& tiers);
  Subscriptions heard_;
};

}  // namespace KorvGame
