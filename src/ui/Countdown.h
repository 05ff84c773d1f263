#pragma once

#include "core/Subscriptions.h"

namespace KorvGame {

class UITransform;

// Counts down to a moment of the server's clock, and so is right after a pause too. A member of a window or a row:
//
//   left_.Start(offer.end_time(), Trans()["TimeLabel"], {this, &OfferWindow::OnOver});
//
// Starting it again replaces what it counted before.
class Countdown {
 public:
  // "show" gets the seconds that are left: at once, and whenever they change. "ended" runs once, after the 0, and never
  // inside Start.
  void Start(int endTime, Delegate<void(int)> show, Action ended = {});
  void Start(int endTime, const UITransform& label, Action ended = {});  // as "1d 02:03:04"
  void Stop();
  bool IsRunning() const;
  int Left() const;

 private:
  void Tick();
  Subscriptions clock_;
  Delegate<void(int)> show_;
  Action ended_;
  int endTime_ = 0, shown_ = 0;
  bool isRunning_ = false;
};

}  // namespace KorvGame
