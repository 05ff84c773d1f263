#pragma once

#include <list>

#include "core/Subscriptions.h"

namespace KorvGame {

// A request that the player mustn't send twice, or whose success is shown before the server has agreed:
//
//   if (!claim_.Begin({this, &GiftWindow::Refresh})) return;  // one is under way
//   GiftProxy::Instance()->SendClaimReq();
//
// It is about the first request that is sent after Begin, and ends just before its answer is handled. When the server
// refuses that one, when it can't be sent or the line is lost, "undo" runs.
class OpenRequest {
 public:
  bool Begin(Action undo = {});
  void End();  // whatever comes of it
  bool IsOpen() const;

  // By the network, which numbers the requests from 1 up.
  static void OnSent(int number);
  static void OnAnswered(int number, bool isRefused);

 private:
  void Fail();
  Subscriptions failures_;
  Action undo_;
  bool isOpen_ = false;
  int number_ = 0;
};

// Several of a kind at a time, each with its own undo.
class OpenRequests {
 public:
  void Begin(Action undo);

 private:
  std::list<OpenRequest> requests_;
};

}  // namespace KorvGame
