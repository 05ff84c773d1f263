/*
 * Takes an entity from loading its asset to building its visual, running its components and ending
 * it. Load leads to Loaded and Build, which calls InitEntity, the Init of each component and
 * StartEntity in turn. Any of these may end the entity, so ticket_ and a Ref to it tell whether
 * the work still counts. Ending it without its data keeps the asset, from which Renew can build
 * again.
 */
#include "fsm/Entity.h"

#include "assets/PoolMgr.h"
#include "engine/App.h"
#include "util/BaseCalls.h"
#include "util/Debuger.h"

namespace KorvGame::Entity {

using ObjectPool::PoolMgr;

KORV_BASE_CALL(EntityBase, Destroy)

// ---- records ----

int IEntityVO::ServerID() const {
  HOTFIX(this);
  return _serverID;
}
void IEntityVO::SetServerID(int id) {
  HOTFIX(this, id);
  _serverID = id;
}
int IEntityVO::ConfigID() const {
  HOTFIX(this);
  return _configID;
}
void IEntityVO::SetConfigID(int id) {
  HOTFIX(this, id);
  _configID = id;
}

// ---- the visual ----

void EntityBase::Load() {
  HOTFIX(this);
  // Destroy raises the number too. A load with ticket 1 that answers after a Destroy finds 2 and
  // is dropped.
  const int ticket = ++ticket_;
  ResourceMgr::Instance()->LoadAsync(GetResPath(), {this, [this, ticket](AssetResource& asset) {
                                                      if (ticket == ticket_) Loaded(asset);
                                                    }});
}

void EntityBase::Loaded(AssetResource& asset) {
  HOTFIX(this, asset);
  const auto loadComplete = loadComplete_;  // building may end the entity
  asset_ = asset.resObj;
  const bool found = asset_.As<SceneObject>();
  if (found)
    Build();
  else
    Debuger::LogError("Entity ResLoad Error Path=>" + asset.path);
  // Runs from the local copy, since Destroy with the data clears the member. It reports whether
  // the asset was found, even if building ended the entity.
  loadComplete(found);
}

void EntityBase::Build() {
  HOTFIX(this);
  SceneObject* asset = asset_.As<SceneObject>();
  InstanceID = asset->InstanceId();
  EntityObj = IsUsePool ? PoolMgr::Instance()->InitPool(asset, PoolType::Entity) : asset->Copy();
  // A visual from the pool may still have the transform of its last use, so it is reset before
  // InitEntity places it.
  EntityObj->SetLocalPosition({});
  EntityObj->SetLocalRotation({});
  EntityObj->SetLocalScale({1, 1, 1});

  const Ref<EntityBase> self = this;
  // The Ref is tested first, because ticket_ cannot be read once the entity is gone.
  const auto ended = [&, ticket = ticket_] { return !self || ticket_ != ticket; };
  InitEntity();
  if (!ended()) InitComponent();
  if (!ended()) StartEntity();
}

void EntityBase::StartEntity() {
  HOTFIX(this);
}

// Without an asset it loads, with a visual it refreshes the components, and with an asset alone,
// as after Destroy(false), it builds without loading again.
void EntityBase::Renew() {
  HOTFIX(this);
  if (!asset_.As<SceneObject>())
    Load();
  else if (EntityObj)
    RefreshComponent();
  else
    Build();
}

void EntityBase::Hide() {
  HOTFIX(this);
  if (EntityObj && EntityObj->ActiveSelf()) EntityObj->SetActive(false);
}

void EntityBase::Show() {
  HOTFIX(this);
  if (EntityObj && !EntityObj->ActiveSelf()) EntityObj->SetActive(true);
}

void EntityBase::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  ++ticket_;
  // Components end before the visual goes, so they can still reach EntityObj in their own Destroy.
  DestroyAllComponent(isDestroyData);
  if (SceneObject* visual = EntityObj.Get()) {
    EntityObj = nullptr;
    if (IsUsePool)
      PoolMgr::Instance()->ReleasePool(InstanceID, visual, PoolType::Entity);
    else
      visual->Destroy();
  }
  if (!isDestroyData) return;
  asset_ = {};
  loadComplete_ = nullptr;
}

void EntityBase::KeepForNow(std::shared_ptr<void> ended) {
  HOTFIX(ended);
  // The callback does nothing; its capture holds the last reference until then.
  App::Get().CallNextFrame([ended = std::move(ended)] {});
}

// ---- components ----

void EntityBase::AddComponent(const TypeTag* type, std::shared_ptr<IEntityComponent> component) {
  HOTFIX(this, type, component);
  if (auto* before = components_.Find(type)) KeepForNow(*before);
  components_.Set(type, std::move(component));
}

void EntityBase::RemoveComponent(const TypeTag* type) {
  HOTFIX(this, type);
  const std::shared_ptr<IEntityComponent> component = components_.Get(type);
  if (!component) return;
  KeepForNow(component);
  // Ended before it is taken out, so GetComponent still finds it during its own Destroy.
  component->Destroy(true);
  components_.Remove(type);
}

// In the order they were added. One of them may remove others, or end the entity.
void EntityBase::ForComponents(void (IEntityComponent::*step)()) {
  HOTFIX(this, step);
  const Ref<EntityBase> self = this;
  // Walks over a copy, so changes to the map do not disturb the loop. A component that was removed
  // or replaced meanwhile is passed over, and one added during the loop does not get this step.
  for (const auto& [type, component] : Components(components_))
    if (self && components_.Get(type) == component) (component.get()->*step)();
}

void EntityBase::InitComponent() {
  HOTFIX(this);
  ForComponents(&IEntityComponent::Init);
}

void EntityBase::RefreshComponent() {
  HOTFIX(this);
  ForComponents(&IEntityComponent::Refresh);
}

void EntityBase::DestroyAllComponent(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  for (const auto& [type, component] : Components(components_)) {
    if (components_.Get(type) != component) continue;
    KeepForNow(component);
    component->Destroy(isDestroyData);
  }
  components_.Clear();
}

}  // namespace KorvGame::Entity
