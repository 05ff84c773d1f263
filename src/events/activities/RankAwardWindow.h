#pragma once

#include "events/EventWindow.h"
#include "model/events/ActivityType.h"

namespace KorvGame {

// What the places of the great deeds win, today or in all.
class RankAwardWindow : public EventWindow {
 public:
  void OnInit() override;
  void Started() override;
  void Refresh(int count);
  void UpdateTitle(GoldActivityBoxType type);
};

class RankAwardMediator : public WindowMediator<RankAwardMediator, RankAwardWindow> {
 public:
  static inline GoldActivityBoxType rankAward = GoldActivityBoxType::None;  // set before the window is asked for

  RankAwardMediator();
  void ShowAwardGoods();

 private:
  void OpenWnd();
};

}  // namespace KorvGame
