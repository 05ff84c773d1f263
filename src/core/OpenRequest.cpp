#include "core/OpenRequest.h"

#include "core/SessionEvents.h"

namespace KorvGame {
namespace {

Callbacks<int> onSent, onRefused;

}  // namespace

bool OpenRequest::Begin(Action undo) {
  HOTFIX(this, undo);
  if (std::exchange(isOpen_, true)) return false;
  undo_ = std::move(undo);
  answer_ = 0;
  failures_.Add(onSent, [this](int answer) {
    if (!answer_) answer_ = answer;
  });
  failures_.Add(onRefused, [this](int answer) {
    if (answer && answer == answer_) Fail();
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

void OpenRequest::OnSent(int answer) {
  HOTFIX(answer);
  onSent(answer);
}

void OpenRequest::OnRefused(int answer) {
  HOTFIX(answer);
  onRefused(answer);
}

void OpenRequest::Fail() {
  HOTFIX(this);
  const Action undo = undo_;
  End();
  undo();
}

}  // namespace KorvGame
