#pragma once

#include "model/map/TowerMediator.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"
#include "ui/UIUtil.h"

namespace KorvGame {

// One march that is coming: a row of the watch tower's list, and the head of its details.
class TowerSpyItem : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override;
  void ReleaseToPool() override;
  // With its button it names where the march goes; without, where it comes from.
  void RefreshView(const WarnPlayer& data, bool showBtn);

 private:
  void Empty();
  void ShowPlace(const char* key);
  void ShowWho(bool withLevel);
  void ShowTime(int left);
  void SetActionTypeLabel(int type);
  void SetProgressColor(int type);
  void SetSeeBtn(int type);
  void OnPosLabelClick();

  WarnPlayer curData;
  std::optional<PB::Proto::Position> posData;
  Countdown timeInfo;
};

}  // namespace KorvGame
