/*
 * Plays walking clips on figures' models and gives other components a call on every update event.
 * A controller takes the model's animator in Init and joins the binding on that model; when the
 * binding is enabled, it has its controllers start their clips again. Ticking components are on
 * the update event from Init until Destroy.
 */
#include "fsm/NpcEntity.h"

#include "engine/SceneParts.h"
#include "fsm/AIUtil.h"

namespace KorvGame::Entity {

// One that has ended stays on the model until the end of the frame, and the model may have its next owner before that.
NpcAniMonoBinding* NpcAniMonoBinding::Get(SceneObject* model) {
  HOTFIX(model);
  for (Component* c : model->Components())
    if (auto* binding = dynamic_cast<NpcAniMonoBinding*>(c); binding && binding->IsEnabled()) return binding;
  return model->Add<NpcAniMonoBinding>();
}

void NpcAniMonoBinding::End() {
  HOTFIX(this);
  // Get passes over disabled bindings, so a new owner of the model does not pick up this one.
  SetEnabled(false);
  Remove();
}

void NpcAniMonoBinding::Enabled() {
  HOTFIX(this);
  // Runs over a copy, so that a Refresh which adds a controller cannot upset the loop.
  for (const auto& [type, controller] : decltype(controllers_)(controllers_))
    if (controller) controller->Refresh();
}

NpcAnimationController::NpcAnimationController(NpcEntity* entity) : entity_(entity) {
  HOTFIX_CONSTRUCTED(this, entity);
}

void NpcAnimationController::Init() {
  HOTFIX(this);
  SceneObject* model = entity_ ? entity_->EntityObj.Get() : nullptr;
  if (!model) return;
  MAnimator = model->Get<ModelAnimator>();
  if (!MAnimator) return;
  binding_ = NpcAniMonoBinding::Get(model);
  // MAnimator has to be set by now, since AddBinding ignores a controller without one.
  binding_->AddBinding(this);
}

void NpcAnimationController::Refresh() {
  HOTFIX(this);
  ChangeAnimState();
}

void NpcAnimationController::ChangeAnimState() {
  HOTFIX(this);
  if (!MAnimator) return;
  clipName_ = AIUtil::GetAnimatorName(TileDir, 1);
  // Without a clip name, whatever plays now goes on.
  if (!clipName_.empty()) MAnimator->Play(clipName_);
}

void NpcAnimationController::Update() {
  HOTFIX(this);
}

void NpcAnimationController::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Ended in both cases; the entity and the animator are let go only with the data.
  if (binding_) binding_->End();
  binding_ = nullptr;
  if (!isDestroyData) return;
  entity_ = nullptr;
  MAnimator = nullptr;
}

void NpcTickingComponent::Init() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnUpdateEvent.Add({static_cast<IEntityComponent*>(this), &IEntityComponent::Update});
}

void NpcTickingComponent::Refresh() {
  HOTFIX(this);
}
void NpcTickingComponent::Update() {
  HOTFIX(this);
}

void NpcTickingComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Has to name the same object and method as Init did, or the event would go on calling this
  // component.
  TimeDataMgr::Instance()->OnUpdateEvent.Remove({static_cast<IEntityComponent*>(this), &IEntityComponent::Update});
  if (isDestroyData) entity_ = nullptr;
}

}  // namespace KorvGame::Entity
