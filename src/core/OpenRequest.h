#pragma once

#include "core/Subscriptions.h"

namespace KorvGame {

// A request that the player mustn't send twice, or whose success is shown before the server has agreed:
//
//   if (!claim_.Begin({this, &GiftWindow::Refresh})) return;  // one is under way
//   GiftProxy::Instance()->SendClaimReq();
//   ...
//   claim_.End();                                             // with the answer
//
// It also ends when the server refuses something or the line is lost; then "undo" runs.
class OpenRequest {
 public:
  bool Begin(Action undo = {});
  void End();
  bool IsOpen() const;

 private:
  void Fail();
  Subscriptions failures_;
  Action undo_;
  bool isOpen_ = false;
};

}  // namespace KorvGame
