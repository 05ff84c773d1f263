#include "core/OpenRequest.h"

#include "core/SessionEvents.h"

namespace KorvGame {

bool OpenRequest::Begin(Action undo) {
  HOTFIX(this, undo);
  if (std::exchange(isOpen_, true)) return false;
  undo_ = std::move(undo);
  failures_.Add(SessionEvents::OnRefused, [this](int) { Fail(); });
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

void OpenRequest::Fail() {
  HOTFIX(this);
  const Action undo = undo_;
  End();
  undo();
}

}  // namespace KorvGame
