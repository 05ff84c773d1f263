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
// It is about the first request that is sent after Begin. When the server refuses that one, or the line is lost, it
// ends too; then "undo" runs.
class OpenRequest {
 public:
  bool Begin(Action undo = {});
  void End();
  bool IsOpen() const;

  // By the network, which counts the answers that it awaits: a request goes out whose answer will have this number, and
  // the server has refused that one.
  static void OnSent(int answer);
  static void OnRefused(int answer);

 private:
  void Fail();
  Subscriptions failures_;
  Action undo_;
  bool isOpen_ = false;
  int answer_ = 0;  // the number of the answer that is awaited
};

}  // namespace KorvGame
