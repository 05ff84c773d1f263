/*
 * Closing an event window or popup first returns its pooled rows, then broadcasts PreClose, so
 * listeners run after the release. The helpers load row templates and switch a chest's glow.
 */
#include "events/EventWindow.h"

#include "assets/EffectMgr.h"
#include "ui/UIRenderQueue.h"

namespace KorvGame {

void EventWindow::OnPreClose() {
  HOTFIX(this);
  ReleaseToPool();
  Broadcast(PreClose);
}

void EventPopup::OnPreClose() {
  HOTFIX(this);
  ReleaseToPool();
  Broadcast(PreClose);
}

namespace EventUI {

UITransform Template(const std::string& path) {
  HOTFIX(path);
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(path);
  // A failed load is only logged; the caller then gets a transform around null.
  if (!asset) Debuger::LogError("Entity ResLoad Error {0}", path);
  return UITransform(asset);
}

void SetGlow(SceneObject* chest, bool isOn, Panel* panel, Widget* background) {
  HOTFIX(chest, isOn, panel, background);
  if (!chest) return;
  if (!isOn) return EffectMgr::Instance()->RemoveEffectUI(EffectName::UI_DailyTask, chest);
  // Holds Refs and checks them when the glow arrives. Without both panel and background the glow
  // keeps its own queue settings.
  const auto follow = [panel = Ref(panel), background = Ref(background)](SceneObject* glow) {
    auto* queue = glow->Get<UIRenderQueue>();
    if (!queue || !panel || !background) return;
    queue->TargetType = UIRenderQueue::Multi;
    queue->TargetPanel = panel;
    queue->TargetWidget = background;
    queue->OnReSet();
  };
  EffectMgr::Instance()->AddEffectUI(EffectName::UI_DailyTask, chest, {}, follow);
}

}  // namespace EventUI
}  // namespace KorvGame
