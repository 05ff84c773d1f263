/*
 * OnSent and OnAnswered tell every open request each number; an open one keeps the first number
 * sent after Begin and waits for its answer, which leads to End or, when refused, to Fail.
 */
#include "core/OpenRequest.h"

#include "core/SessionEvents.h"

namespace KorvGame {
namespace {

Callbacks<int> onSent;
Callbacks<int, bool> onAnswered;

}  // namespace

bool OpenRequest::Begin(Action undo) {
  HOTFIX(this, undo);
  if (std::exchange(isOpen_, true)) return false;
  undo_ = std::move(undo);
  number_ = 0;
  failures_.Add(onSent, [this](int number) {
    // 0 stands for none sent yet, so later requests don't replace the first.
    if (!number_) number_ = number;
  });
  failures_.Add(onAnswered, [this](int number, bool isRefused) {
    if (number == number_) isRefused ? Fail() : End();
  });
  failures_.Add(SessionEvents::OnStoresCleared, [this] { Fail(); });
  return true;
}

void OpenRequest::End() {
  HOTFIX(this);
  isOpen_ = false;
  undo_ = {};
  failures_.Clear();
}

bool OpenRequest::IsOpen() const {
  HOTFIX(this);
  return isOpen_;
}

void OpenRequest::OnSent(int number) {
  HOTFIX(number);
  onSent(number);
}

void OpenRequest::OnAnswered(int number, bool isRefused) {
  HOTFIX(number, isRefused);
  onAnswered(number, isRefused);
}

void OpenRequest::Fail() {
  HOTFIX(this);
  // Copied since End empties undo_, and run last, so that it finds the request closed and may
  // Begin anew.
  const Action undo = undo_;
  End();
  undo();
}

void OpenRequests::Begin(Action undo) {
  HOTFIX(this, undo);
  // Ended ones stay until now. The list never moves the others, whose listeners hold their
  // address.
  std::erase_if(requests_, [](const OpenRequest& request) { return !request.IsOpen(); });
  requests_.emplace_back().Begin(std::move(undo));
}

}  // namespace KorvGame
