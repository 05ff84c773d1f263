/*
 * Keeps the component in its panel's follower list for as long as it is enabled. joined_ remembers
 * the panel that was entered, so Disabled leaves that one even when TargetPanel was changed in
 * between.
 */
#include "ui/UIRenderQueue.h"

#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(UIRenderQueue)

void UIRenderQueue::Settings(Fields& fields) {
  fields("TargetType", TargetType, {"Single", "Multi"})("TargetPanel", TargetPanel)("TargetWidget", TargetWidget);
}

void UIRenderQueue::Created() {
  HOTFIX(this);
  if (!TargetPanel) TargetPanel = Object()->GetAbove<Panel>();
}

void UIRenderQueue::Enabled() {
  HOTFIX(this);
  joined_ = TargetPanel;
  if (joined_) joined_->Followers().push_back(this);
}

void UIRenderQueue::Disabled() {
  HOTFIX(this);
  if (joined_) std::erase(joined_->Followers(), this);
  joined_ = nullptr;
}

void UIRenderQueue::OnReSet() {
  HOTFIX(this);
  // Leaving first and joining again puts this at the end of the list.
  Disabled();
  if (IsActive()) Enabled();
}

// The panel draws what stands here at that place of its own accord.
void UIRenderQueue::SetQueue(int queue) {
  HOTFIX(this, queue);
  _lasetQueue = queue;
}

}  // namespace KorvGame
